/*
 * Plays lendings between two accounts through the calls of a running service: Anna owns the
 * vehicles, Kim borrows one. Before each test a new service starts, both sign in and Anna's
 * records are sent. The service asks the variable jetzt for the time, so a test moves the clock by
 * assigning to it. Most tests then go through verliehen, which invites, accepts and jumps to the
 * first day of use. Results are read from the answers, or from Anna's own records by way of
 * saetzeVon.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { BREITE, kameranotizen } from '../src/papiere/beispiele/foto.ts';
import { Testdienst } from './beispiele/dienst.ts';

/**
 * The amount is text with a decimal comma, as someone types it. Where an entry is captured from a
 * form it has to arrive as 1234.5; an entry in a returned packet carries a number instead.
 */
const OELFILTER = {
  ...{ art: 'kosten', gruppe: 'instandhaltung', bezeichnung: 'Ölfilter', betrag: '1234,5' },
};
const ANNA = 'anna@example.org';
const KIM = 'kim@example.org';
const TAG = 86_400_000;
/**
 * Noon of the first day of use. That is two hours ahead of the clock that verliehen sets, yet
 * inside the lending, so entries with this time are accepted.
 */
const ERSTELLT = '2026-07-10T12:00:00.000Z';

let dienst: Testdienst;
let jetzt: number;
let anna: string;
let kim: string;

type Json = Record<string, unknown>;
type Satz = Json & { id: string };
type Antwort = { status: number; json: Json };

/**
 * Binds a token once and gives back a caller. Without a body the key is left out altogether,
 * because spreading undefined adds nothing.
 */
const als = (token: string) => (ruf: string, body?: object) =>
  dienst.rufen(ruf, { token, ...(body && { body }) });
/**
 * The token is looked up at the moment of the call. A plain als(anna) here would be fixed when the
 * module loads, before beforeEach has signed anybody in.
 */
const annaRuft = (ruf: string, body?: object) => als(anna)(ruf, body);
const kimRuft = (ruf: string, body?: object) => als(kim)(ruf, body);

beforeEach(async () => {
  // Nine days before the usual lending begins, so that a new invitation starts out in the future.
  jetzt = Date.parse('2026-07-01T10:00:00Z');
  dienst = await Testdienst.starten({ jetzt: () => jetzt });
  [anna, kim] = [await dienst.anmelden(ANNA), await dienst.anmelden(KIM)];
  await abgleichen(anna, {
    fahrzeuge: [{ id: 'fz-1', art: 'segelboot' }, { id: 'fz-2' }],
    eintraege: [
      { id: 'en-1', fahrzeugId: 'fz-1', nr: 1, werte: { bezeichnung: 'Möwe' }, '@geheim': 'v1.x' },
      { id: 'en-2', fahrzeugId: 'fz-2', nr: 1, werte: { bezeichnung: 'Anhänger' } },
    ],
    komponenten: [
      { id: 'k-motor', fahrzeugId: 'fz-1' },
      { id: 'k-fremd', fahrzeugId: 'fz-2' },
    ],
    zaehler: [{ id: 'z-motor', fahrzeugId: 'fz-1', komponenteId: 'k-motor', art: 'stunden' }],
    zaehlerstaende: [stand('zs-1', 'z-motor', 100)],
    fristen: [{ id: 'f-1', fahrzeugId: 'fz-1' }],
    kosten: [{ id: 'ko-1', fahrzeugId: 'fz-1' }],
    dokumente: [
      { id: 'do-1', fahrzeugId: 'fz-1' },
      { id: 'do-2', fahrzeugId: 'fz-1' },
      { id: 'do-beleg', fahrzeugId: 'fz-1', kostenId: 'ko-1' },
      { id: 'do-schaden', fahrzeugId: 'fz-1', vorgangId: 'vg-1' },
    ],
    dateien: [
      { id: 'da-schaden', dokumentId: 'do-schaden', name: 'Ausweis des Zeugen' },
      { id: 'da-1', dokumentId: 'do-1', name: 'Handbuch' },
      { id: 'da-2', dokumentId: 'do-2', name: 'Kaufvertrag' },
    ],
    verlaeufe: [
      verlauf('kosten', 'ko-1', {
        gruppe: 'fix',
        betrag: 50,
        rhythmus: 'monatlich',
        datum: '2026-01-01',
      }),
    ],
  });
  // One byte is enough as content. A file that is refused later is thus refused because of the
  // lending and not because nothing was uploaded.
  for (const id of ['da-1', 'da-2', 'da-schaden']) {
    await dienst.rufen(`PUT /datei?tabelle=dateien&id=${id}`, {
      token: anna,
      body: Uint8Array.of(7),
    });
  }
});
afterEach(() => dienst.beenden());

test('a lending from the invitation to its end, as both sides see it', async () => {
  const { id, code } = await einladen({ planAb: '2026-07-05' });
  // The owner can't accept her own invitation. The borrower may send the same code twice and gets
  // the same lending both times, so a repeated request does no harm.
  expect((await annehmen(anna, code)).status).toBe(400);
  expect((await annehmen(kim, code)).json).toMatchObject({ id });
  expect((await annehmen(kim, code)).json).toMatchObject({ id });
  const lagen: unknown[] = [];
  // A day lasts from its first hour east of New Zealand to its last one west of Samoa.
  for (const um of ['04T09:59', '04T10:00', '09T09:59', '09T10:00', '21T11:59', '21T12:00']) {
    // The first day begins where clocks are 14 hours ahead of UTC: 5 July starts there on 4 July
    // at 10:00Z. The last one ends where they are 12 hours behind: 20 July is over there on 21
    // July at 12:00Z. Each border is tried one minute before and exactly on it.
    jetzt = Date.parse(`2026-07-${um}Z`);
    const { json } = await kimRuft('GET /freigabe/liste');
    const [erhalten] = json['erhalten'] as Json[];
    const sicht = await kimRuft(`GET /geteilt/fahrzeug?freigabe=${id}`);
    const eintrag = await kimRuft('POST /geteilt/erfassen', { freigabe: id, ...OELFILTER });
    lagen.push([um, erhalten?.['status'], sicht.status, eintrag.status]);
  }
  // While the lending is only planned, looking gives 200 but writing 403; in use both are allowed,
  // and outside both are refused. Comparing all rows at once shows the whole timetable when one is
  // wrong.
  expect(lagen).toEqual([
    ['04T09:59', 'wartet', 403, 403],
    ['04T10:00', 'planung', 200, 403],
    ['09T09:59', 'planung', 200, 403],
    ['09T10:00', 'aktiv', 200, 200],
    ['21T11:59', 'aktiv', 200, 200],
    ['21T12:00', 'abgelaufen', 403, 403],
  ]);
  // The name comes from the entry en-1, as the vehicle's own record holds none.
  expect((await annaRuft('GET /freigabe/liste')).json).toMatchObject({
    gegeben: [{ name: 'Möwe', email: KIM, gastName: 'Kim', status: 'abgelaufen', papiere: null }],
    erhalten: [],
  });
});

test.each([
  ['an unknown vehicle', { fahrzeugId: 'fz-9' }, 'fahrzeugId'],
  ['one of the own address', { email: ANNA }, 'email'],
  ['a period that is over', { ab: '2026-06-01' }, 'ab'],
  ['exclusions that are no identifiers', { ausnahmen: ['x'.repeat(1000)] }, 'ausnahmen'],
])('an invitation for %s is refused', async (_, angaben, feld) => {
  // The later spread wins, so a row spoils one field of an invitation that is otherwise in order.
  // The field named in the answer proves that it was refused for this and nothing else.
  const antwort = await annaRuft('POST /freigabe/einladen', { ...EINLADUNG, ...angaben });
  expect(antwort).toMatchObject({ status: 400, json: { feld } });
});

test('a longer lending takes the place of the running one without a new code; another person has to wait', async () => {
  const id = await verliehen();
  jetzt = Date.parse('2026-07-12T10:00:00Z');
  const zeitraum = { ab: '2026-07-18', bis: '2026-07-25' };
  const fremde = { ...EINLADUNG, ...zeitraum, email: 'carla@example.org' };
  // The running lending lasts until 20 July and this one would begin on the 18th. For somebody
  // else the overlap is an error in the start date.
  expect((await annaRuft('POST /freigabe/einladen', fremde)).json).toMatchObject({ feld: 'ab' });
  const erhaltene = async () =>
    ((await kimRuft('GET /freigabe/liste')).json['erhalten'] as Json[]).map((f) =>
      ['id', 'ab', 'bis', 'status'].map((name) => f[name]),
    );
  // For the same person the overlap extends what is there: the identifier and the start on 10 July
  // stay, and the end moves from 20 to 25 July. Kim does not accept anything again.
  await einladen(zeitraum);
  expect(await erhaltene()).toEqual([[id, '2026-07-10', '2026-07-25', 'aktiv']]);
  // With other rights a lending can't simply be extended. A new one with its own identifier takes
  // over the whole period, and the old one is shown as revoked; it too is active without being
  // accepted.
  const nurLesen = await einladen({ ...zeitraum, rechte: 'lesen' });
  expect(await erhaltene()).toEqual([
    [nurLesen.id, '2026-07-10', '2026-07-25', 'aktiv'],
    [id, '2026-07-10', '2026-07-25', 'widerrufen'],
  ]);
});

test('a vehicle that joins a lending hides as much as the first one, or does not join', async () => {
  const id = await verliehen();
  const dazu = (anzahl: number) =>
    annaRuft('POST /freigabe/dazu', {
      ...{ freigabe: id, fahrzeugId: 'fz-2' },
      ausnahmen: Array.from({ length: anzahl }, (_, i) => `do-${i}`),
    });
  // Fifty exclusions are the most that pass. The refused attempt comes first, since the vehicle
  // would already have joined after the successful one. Most of these identifiers belong to no
  // document, which does not matter here.
  expect((await dazu(51)).status).toBe(400);
  expect((await dazu(50)).status).toBe(200);
});

test('who has sold a vehicle shows it to nobody, and again when that was a mistake', async () => {
  const id = await verliehen();
  // One code is made by the owner and one by the borrower, because both must follow the state of
  // the vehicle.
  const codes = [
    (await annaRuft('POST /kontrolle/erstellen', { fahrzeugId: 'fz-1', stunden: 24 })).json['code'],
    (await kimRuft('POST /geteilt/kontrolle', { freigabe: id, stunden: 24 })).json['code'],
  ];
  // Gives three statuses in a fixed order: the borrower's view, the owner's code, the borrower's
  // code.
  const gezeigtFuer = async () => [
    (await kimRuft(`GET /geteilt/fahrzeug?freigabe=${id}`)).status,
    ...(await Promise.all(
      codes.map(async (code) => (await dienst.rufen(`GET /kontrolle/lesen?code=${code}`)).status),
    )),
  ];
  expect(await gezeigtFuer()).toEqual([200, 200, 200]);
  const boot = { id: 'fz-1', art: 'segelboot' };
  await abgleichen(anna, { fahrzeuge: [{ ...boot, abgabe: { datum: '2026-07-10' } }] });
  // The borrower is told that he may not look (403), while the codes answer as if they did not
  // exist (404).
  expect(await gezeigtFuer()).toEqual([403, 404, 404]);
  expect((await kimRuft('GET /freigabe/liste')).json['erhalten']).toMatchObject([
    { status: 'abgelaufen' },
  ]);
  // Sending the record again without abgabe undoes the sale. The same lending and the same codes
  // work again, so a sale may hide them but must not end them for good.
  await abgleichen(anna, { fahrzeuge: [boot] });
  expect(await gezeigtFuer()).toEqual([200, 200, 200]);
});

test('what the owner calls her boat after the end, the borrower never learns', async () => {
  const id = await verliehen();
  await kimRuft('POST /geteilt/kontrolle', { freigabe: id, stunden: 168 });
  // A vehicle is renamed by adding an entry with a higher number, not by changing the old one. Its
  // time is that of the moved clock, which is what sets a name given during the lending apart from
  // one given after it.
  const umbenennen = async (nr: number, bezeichnung: string) => {
    const eintrag = { id: `en-1${nr}`, fahrzeugId: 'fz-1', nr, werte: { bezeichnung } };
    await abgleichen(anna, {
      eintraege: [{ ...eintrag, erstelltAm: new Date(jetzt).toISOString() }],
    });
  };
  // Joins the names of lendings given, lendings received and control codes. Each side gets two
  // here: Kim his lending and his code, Anna the lending she gave and the code made for it.
  const namen = async (ruft: typeof kimRuft) => {
    const { gegeben, erhalten, kontrollen } = (await ruft('GET /freigabe/liste')).json;
    return [gegeben, erhalten, kontrollen].flatMap((liste) =>
      (liste as Json[]).map((f) => f['name']),
    );
  };
  await umbenennen(2, 'Lachmöwe');
  expect(await namen(kimRuft)).toEqual(['Lachmöwe', 'Lachmöwe']);
  await annaRuft('POST /freigabe/widerrufen', { id });
  // The next name must be later than the end of the lending; at the very same instant the two
  // could not be told apart by time.
  jetzt += 1000;
  await umbenennen(3, 'Zu verkaufen');
  expect(await namen(kimRuft)).toEqual(['Lachmöwe', 'Lachmöwe']);
  expect(await namen(annaRuft)).toEqual(['Zu verkaufen', 'Zu verkaufen']);
});

test('no name of a vehicle keeps its borrower from the list of his lendings', async () => {
  await verliehen();
  // Turning this object into text throws in JavaScript, as neither of its two conversion methods
  // can be called. The list therefore has to check the type of a name before using it. Number 9
  // makes this the newest entry.
  const werte = { bezeichnung: { toString: 1, valueOf: 1 } };
  await abgleichen(anna, { eintraege: [{ id: 'en-9', fahrzeugId: 'fz-1', nr: 9, werte }] });
  expect((await kimRuft('GET /freigabe/liste')).status).toBe(200);
});

describe('what is shown', () => {
  // Sorted, so that the order in which the service sends the records plays no part.
  const gezeigt = (json: Json) =>
    (json['datensaetze'] as { id: string }[]).map(({ id }) => id).sort();

  test('the borrower sees the vehicle without receipts, exclusions, sealed parts and costs', async () => {
    const id = await verliehen({ ausnahmen: ['do-2'], fixAnteil: true });
    const { json } = await kimRuft(`GET /geteilt/fahrzeug?freigabe=${id}`);
    const technik = ['f-1', 'k-motor', 'z-motor', 'zs-1'];
    const papiere = ['da-1', 'do-1', 'da-schaden', 'do-schaden'];
    // Missing are the excluded do-2 with its file da-2, the cost ko-1 with its history and its
    // receipt do-beleg, and all that belongs to fz-2. The papers of the workshop case stay visible
    // to a borrower, unlike to the holder of a control code.
    expect(gezeigt(json)).toEqual([...papiere, 'en-1', ...technik, 'fz-1'].sort());
    // The entry en-1 itself is shown, so its identifier proves nothing about the sealed part. The
    // search goes through the whole answer instead.
    expect(JSON.stringify(json)).not.toContain('v1.x');
    // Of the costs just a yearly sum gets through, since fixAnteil was set: 50 a month from 1
    // January make 600 for 2026.
    expect(json).toMatchObject({ phase: 'nutzung', inhalt: 2, fixJahre: { 2026: 600 } });
    const datei = async (d: string) =>
      (await kimRuft(`GET /geteilt/datei?freigabe=${id}&id=${d}`)).status;
    // Excluding a document also closes its file, even to somebody who knows the identifier.
    expect([await datei('da-1'), await datei('da-2'), await datei('da-schaden')]).toEqual([
      200, 404, 200,
    ]);
  });

  test('a control code shows the papers but those of workshop cases, and ends with the lending', async () => {
    const id = await verliehen({ ausnahmen: ['do-2'] });
    const kontrolle = await kimRuft('POST /geteilt/kontrolle', { freigabe: id, stunden: 168 });
    // From here 168 hours would reach to 24 July, but the lending is over on 21 July at 12:00Z.
    // The code is cut to the last millisecond before that.
    jetzt = Date.parse('2026-07-17T09:00:00Z');
    const spaete = await kimRuft('POST /geteilt/kontrolle', { freigabe: id, stunden: 168 });
    expect(spaete.json['laeuftAb']).toBe('2026-07-21T11:59:59.999Z');
    // Back to the moment at which the first code was made.
    jetzt = Date.parse('2026-07-10T10:00:00Z');
    const lesen = (code: unknown) => dienst.rufen(`GET /kontrolle/lesen?code=${code}`);
    const { code } = kontrolle.json;
    // Whoever checks the boat gets the vehicle, its entry and the plain papers. Technical records
    // are left out, and so is do-schaden, because it belongs to a case.
    expect(gezeigt((await lesen(code)).json)).toEqual(['da-1', 'do-1', 'en-1', 'fz-1']);
    const datei = async (d: string) =>
      (await dienst.rufen(`GET /kontrolle/datei?code=${code}&id=${d}`)).status;
    expect([await datei('da-1'), await datei('da-2'), await datei('da-schaden')]).toEqual([
      200, 404, 404,
    ]);
    await annaRuft('POST /freigabe/widerrufen', { id });
    expect((await lesen(code)).status).toBe(404);
    const { kontrollen } = (await annaRuft('GET /freigabe/liste')).json;
    // Two codes were made under this lending. Finding one revoked is not enough: neither may still
    // count as active.
    expect((kontrollen as Json[]).map(({ status }) => status)).toContain('widerrufen');
    expect((kontrollen as Json[]).map(({ status }) => status)).not.toContain('aktiv');
  });

  test('a control code that was taken back shows nothing any more, and only that one', async () => {
    const freigabe = await verliehen();
    const annas = () => annaRuft('POST /kontrolle/erstellen', { fahrzeugId: 'fz-1', stunden: 24 });
    const kims = () => kimRuft('POST /geteilt/kontrolle', { freigabe, stunden: 24 });
    const [eigener, bleibender, geliehener, zweiter] = [
      (await annas()).json,
      (await annas()).json,
      (await kims()).json,
      (await kims()).json,
    ];
    // Tries both ways to use a code, as reading the papers and fetching a file are separate calls.
    const lesen = async ({ code }: Json) => [
      (await dienst.rufen(`GET /kontrolle/lesen?code=${code}`)).status,
      (await dienst.rufen(`GET /kontrolle/datei?code=${code}&id=da-1`)).status,
    ];
    // The owner may take back her own code and also the one the borrower made for her boat. The
    // borrower can end his own but gets 400 for hers, and that code has to go on working.
    for (const [ruft, { id }, status] of [
      [kimRuft, bleibender, 400],
      [annaRuft, eigener, 200],
      [annaRuft, geliehener, 200],
      [kimRuft, zweiter, 200],
    ] as const) {
      expect((await ruft('POST /kontrolle/widerrufen', { id })).status).toBe(status);
    }
    expect(await lesen(bleibender)).toEqual([200, 200]);
    for (const code of [eigener, geliehener, zweiter])
      expect(await lesen(code)).toEqual([404, 404]);
  });

  test('nobody else learns where a photo was taken', async () => {
    const foto = kameranotizen();
    // Replaces the single byte from the setup with a photo that carries camera notes.
    await dienst.rufen('PUT /datei?tabelle=dateien&id=da-1', { token: anna, body: foto });
    const id = await verliehen();
    const { code } = (await kimRuft('POST /geteilt/kontrolle', { freigabe: id, stunden: 1 })).json;
    const bytes = async (ruf: string, token = kim) => (await dienst.rufen(ruf, { token })).bytes;
    // The owner gets back exactly the bytes she stored, so the position is removed when a file is
    // handed to others and not when it is saved.
    expect(await bytes('GET /datei?tabelle=dateien&id=da-1', anna)).toEqual(foto);
    for (const pfad of [`/geteilt/datei?freigabe=${id}`, `/kontrolle/datei?code=${code}`]) {
      const fremd = await bytes(`GET ${pfad}&id=da-1`);
      // An equal length shows that the notes are overwritten in place and not cut out. The bytes
      // are then read as text to search them for the latitude.
      expect(fremd).toHaveLength(foto.length);
      expect(new TextDecoder().decode(fremd)).not.toContain(BREITE);
    }
  });

  test('a control code is made only for an own vehicle, and not for the copy of a borrowed one', async () => {
    // This record is Kim's own in the database; just the mark geliehen tells that the boat belongs
    // to somebody else.
    await abgleichen(kim, { fahrzeuge: [{ id: 'fz-kopie', geliehen: { freigabeId: 'fg-1' } }] });
    const kontrolle = { fahrzeugId: 'fz-kopie', stunden: 24 };
    expect((await kimRuft('POST /kontrolle/erstellen', kontrolle)).status).toBe(400);
  });

  test('whoever guesses codes is slowed down', async () => {
    const lesen = () => dienst.rufen('GET /kontrolle/lesen?code=ABCDEFGH');
    // Ten wrong codes get the ordinary answer, the eleventh is stopped before it can be one more
    // guess.
    for (let i = 0; i < 10; i++) expect((await lesen()).status).toBe(404);
    expect((await lesen()).status).toBe(429);
    // The limit used up above does not count for invitations: ten more tries are answered normally
    // before this call is slowed down too.
    for (let i = 0; i < 10; i++) expect((await annehmen(kim, 'ABCDEFGHJK')).status).toBe(400);
    expect((await annehmen(kim, 'ABCDEFGHJK')).status).toBe(429);
  });
});

describe('what a borrower sends back', () => {
  let id: string;
  // Reads id when called, so a test can switch to another lending by assigning to it. The answer
  // holds one result for each entry, in the order sent.
  const zurueck = async (...eintraege: object[]) => {
    const { json } = await kimRuft('POST /geteilt/zurueck', { freigabe: id, eintraege });
    return (json['ergebnisse'] as { ok: boolean }[]).map(({ ok }) => ok);
  };
  const staende = async (...liste: object[]) =>
    (await kimRuft('POST /geteilt/staende', { freigabe: id, staende: liste })).json['staende'];
  // A new part k-neu below the owner's engine, together with its first entry ke-1. The argument
  // changes just the values inside werte; for other fields the tests spread the result and
  // overwrite them.
  const teil = (werte: object = {}) => ({
    ...{ schluessel: 'ke:ke-1', typ: 'komponente', komponenteId: 'k-neu', id: 'ke-1' },
    ...{ parentId: 'k-motor', art: null, erstelltAm: ERSTELLT, teilErstelltAm: ERSTELLT },
    werte: { bezeichnung: 'Impeller', ...werte },
  });

  // Runs after the outer beforeEach, so the lending is made in the new service and the clock
  // stands on 10 July at 10:00Z.
  beforeEach(async () => {
    id = await verliehen();
  });

  test('becomes records of the owner with the name of the borrower, each only once', async () => {
    const vorgang = {
      ...{ schluessel: 've:vl-2', typ: 'vorgang', id: 'vg-1', versionId: 'vl-2' },
      ...{ komponenteId: 'k-neu', erstelltAm: ERSTELLT },
      werte: {
        ...{ art: 'stoerung', status: 'offen', bezeichnung: 'Pumpe leckt', auswirkung: 'keine' },
        gemeldetAm: '2026-07-10',
      },
    };
    const erledigung = {
      ...{ schluessel: 'du:du-1', typ: 'erledigung', id: 'du-1', fristId: 'f-1' },
      ...{ datum: '2026-07-10', zaehlerstand: 101.5, erstelltAm: ERSTELLT },
    };
    // The case names k-neu, which arrives in the same packet, so the part stands before it.
    const alle = [teil(), vorgang, erledigung];
    expect(await zurueck(...alle)).toEqual([true, true, true]);
    const { seq } = (await annaRuft('GET /abgleich/stand')).json;
    // A device that got no answer sends everything again. That must count as success, and the
    // unchanged seq proves that nothing was written a second time.
    expect(await zurueck(...alle)).toEqual([true, true, true]);
    expect((await annaRuft('GET /abgleich/stand')).json['seq']).toBe(seq);
    const saetze = await saetzeVon(anna);
    // The packet names no vehicle. The service takes it from the lending and adds who made the
    // entry.
    expect(saetze.get('k-neu')).toMatchObject({ fahrzeugId: 'fz-1', gast: { name: 'Kim' } });
    expect(saetze.get('ke-1')).toMatchObject({ nr: 1, werte: { bezeichnung: 'Impeller' } });
    expect(saetze.get('vl-2')).toMatchObject({ objektId: 'vg-1', gast: { name: 'Kim' } });
    expect(saetze.get('du-1')).toMatchObject({ fristId: 'f-1', zaehlerstand: 101.5 });
  });

  // The rows try to reach another vehicle, to overwrite or delete what the owner made, or to send
  // values that are empty, negative or far too long. The word constructor is a name that ordinary
  // JavaScript objects inherit, so a careless lookup by that key would find something.
  test.each([
    ['a part of another vehicle', { ...teil(), parentId: 'k-fremd' }],
    ['a part without a name', teil({ bezeichnung: '' })],
    ['the identifier of a part of the owner', { ...teil(), komponenteId: 'k-motor' }],
    ['an identifier that is none', { ...teil(), komponenteId: 'constructor' }],
    [
      'the deletion of a part of the owner',
      { typ: 'loeschen', tabelle: 'komponenten', id: 'k-motor' },
    ],
    [
      'a completion at a reading below zero',
      {
        ...{ typ: 'erledigung', id: 'du-1', fristId: 'f-1', datum: '2026-07-10' },
        ...{ zaehlerstand: -5, erstelltAm: ERSTELLT },
      },
    ],
    [
      'a cost with a whole letter for its place',
      {
        ...{ typ: 'kosten', id: 'ko-2', versionId: 'vl-9', erstelltAm: ERSTELLT },
        werte: { ...OELFILTER, betrag: 5, ortText: 'x'.repeat(5000) },
      },
    ],
    ['an unknown kind', { typ: 'constructor' }],
  ])('is refused when it is %s, and the rest is taken', async (_, falsches) => {
    const { seq } = (await annaRuft('GET /abgleich/stand')).json;
    // Refused on its own first, with seq unchanged, and then next to a good part. One bad entry
    // must neither leave a trace nor hold up the others.
    expect(await zurueck({ schluessel: 'x', ...falsches })).toEqual([false]);
    expect((await annaRuft('GET /abgleich/stand')).json['seq']).toBe(seq);
    expect(await zurueck({ schluessel: 'x', ...falsches }, teil())).toEqual([false, true]);
  });

  test('leaves alone what an older version of the application does not know', async () => {
    const werte = { bezeichnung: 'Tank', stoff: 'Diesel', fuellstand: 50 };
    const stand = { komponenteId: 'k-motor', nr: 1, werte, erstelltAm: '2026-07-01T10:00:00.000Z' };
    await abgleichen(anna, { komponenteneintraege: [{ id: 'ke-0', ...stand }] });
    // The borrower's entry lacks fuellstand because his application doesn't know it. A missing
    // field means unknown and not emptied: the new entry takes 50 over from the owner's last one
    // and changes only the name.
    const neu = { ...teil({ bezeichnung: 'Haupttank', stoff: 'Diesel' }), typ: 'komponentenstand' };
    expect(await zurueck({ ...neu, komponenteId: 'k-motor' })).toEqual([true]);
    expect((await saetzeVon(anna)).get('ke-1')).toMatchObject({
      nr: 2,
      werte: { ...werte, bezeichnung: 'Haupttank' },
    });
  });

  test('is known again in the next lending of the boat', async () => {
    await zurueck(teil());
    await annaRuft('POST /freigabe/widerrufen', { id });
    // From here the helpers speak for the second lending. The same part comes under another
    // lending, so it has to be recognised by its own identifiers.
    id = await verliehen();
    const { seq } = (await annaRuft('GET /abgleich/stand')).json;
    expect(await zurueck(teil())).toEqual([true]);
    expect((await annaRuft('GET /abgleich/stand')).json['seq']).toBe(seq);
  });

  test('waits while the owner has no such vehicle', async () => {
    // A deletion has to name the state it builds on. It is sent by hand here, since abgleichen can
    // only write records.
    const basis = (await staendeVon(anna)).get('fz-1');
    const eintraege = [{ tabelle: 'fahrzeuge', id: 'fz-1', basis, geloescht: true }];
    await annaRuft('POST /abgleich/senden', { eintraege });
    const senden = () => kimRuft('POST /geteilt/zurueck', { freigabe: id, eintraege: [teil()] });
    // The whole call is refused, not the single entry. Once the vehicle is back, the same packet
    // goes through, so nothing is lost by waiting.
    expect((await senden()).status).toBe(403);
    await abgleichen(anna, { fahrzeuge: [{ id: 'fz-1', art: 'segelboot' }] });
    expect((await senden()).json).toMatchObject({ ergebnisse: [{ ok: true }] });
  });

  test('can be taken back while the owner has not built on it', async () => {
    const weg = {
      schluessel: 'weg:komponenten/k-neu',
      typ: 'loeschen',
      tabelle: 'komponenten',
      id: 'k-neu',
    };
    await zurueck(teil());
    await abgleichen(anna, { fristen: [{ id: 'f-2', fahrzeugId: 'fz-1', komponenteId: 'k-neu' }] });
    // The owner's deadline f-2 now hangs on the part, so taking it back would leave the deadline
    // without its target.
    expect(await zurueck(weg)).toEqual([false]);
    // A record is replaced as a whole: f-2 without komponenteId no longer points at the part.
    await abgleichen(anna, { fristen: [{ id: 'f-2', fahrzeugId: 'fz-2' }] });
    // An older version counts as well: number 0 lies below the version 1 that ko-1 already has,
    // and still keeps the part from being deleted. Moved to ko-anderswo, a cost the owner doesn't
    // have, the same version is no longer in the way.
    const posten = { id: 'vl-9', objektTyp: 'kosten', nr: 0, werte: { komponenteId: 'k-neu' } };
    await abgleichen(anna, { verlaeufe: [{ ...posten, objektId: 'ko-1' }] });
    expect(await zurueck(weg)).toEqual([false]);
    await abgleichen(anna, { verlaeufe: [{ ...posten, objektId: 'ko-anderswo' }] });
    expect(await zurueck(weg)).toEqual([true]);
    // The first entry of the part goes with it.
    expect([...(await saetzeVon(anna)).keys()]).not.toContain('ke-1');
  });

  test('stays with the owner once the lending is over', async () => {
    await zurueck(teil());
    await annaRuft('POST /freigabe/widerrufen', { id });
    jetzt += 1000;
    const weg = { schluessel: 'weg:komponenten/k-neu', typ: 'loeschen', tabelle: 'komponenten' };
    // Kim added this part himself, but the right to take it back ends with the lending. Entries
    // made in time may still arrive after it.
    expect(await zurueck({ ...weg, id: 'k-neu' })).toEqual([false]);
    expect([...(await saetzeVon(anna)).keys()]).toContain('k-neu');
  });

  test('engine hours are added to the owner’s counter once, whatever the borrower’s own says', async () => {
    const lauf = {
      ...{ id: 'zs-2', zaehlerId: 'z-kims', komponenteId: 'k-motor', art: 'stunden' },
      ...{ wert: 2.5, plus: 2.5, datum: '2026-07-10', quelle: 'schalter', notiz: '' },
    };
    // Kim's device counts on a counter of its own that stands at 2.5. The service finds the
    // owner's by component and kind and adds just the difference: 100 + 2.5 = 102.5, as reading
    // number 2 of z-motor.
    const angenommen = { id: 'zs-2', ok: true, zaehlerId: 'z-motor', nr: 2, wert: 102.5 };
    expect(await staende(lauf)).toEqual([angenommen]);
    const zuNiedrig = { ...lauf, id: 'zs-3', wert: 99, plus: null, quelle: 'hand' };
    // Sent again, the first run gets the same answer and is not added twice. The reading by hand
    // gives no difference, so its value of 99 is taken as it stands and is lower than 102.5.
    expect(await staende(lauf, zuNiedrig)).toEqual([
      angenommen,
      { id: 'zs-3', ok: false, grund: expect.stringContaining('niedriger') },
    ]);
    const strecke = { ...lauf, id: 'zs-4', zaehlerId: 'z-km', komponenteId: null, art: 'strecke' };
    const neu = { zaehlerId: 'z-km', nr: 1, wert: 12.5 };
    // The vehicle has no counter for distance yet. So the borrower's is taken over with its own
    // identifier, and the reading becomes its first one.
    expect(await staende({ ...strecke, wert: 12.5, plus: null })).toMatchObject([neu]);
  });

  test('hours are taken back only by who has added them', async () => {
    const lauf = { zaehlerId: 'z-motor', wert: 0, datum: '2026-07-10', notiz: 'Im Sturm' };
    const gelaufen = (id: string, plus: number) =>
      staende({ ...lauf, id, plus, quelle: plus < 0 ? 'korrektur' : 'schalter' });
    // The counter stands at 100, but none of those hours are Kim's, so he can't take one off. Then
    // 100 + 3 = 103 and 103 - 2 = 101. Of his three hours one is left, and another two are too
    // many.
    expect(await gelaufen('zs-2', -1)).toMatchObject([{ ok: false }]);
    expect(await gelaufen('zs-3', 3)).toMatchObject([{ wert: 103 }]);
    expect(await gelaufen('zs-4', -2)).toMatchObject([{ wert: 101 }]);
    expect(await gelaufen('zs-5', -2)).toMatchObject([{ ok: false }]);
    expect((await saetzeVon(anna)).get('zs-3')).toMatchObject({
      gast: { name: 'Kim', anmerkung: 'Im Sturm' },
    });
  });

  // The last column is what the older version appends to the note. It has to be gone from what the
  // owner reads. A note by hand may contain similar words of the borrower's own, as in the second
  // row, and stays whole.
  test.each([
    ['gps', 'GPS-Strecke 40 km (Luftlinie von Punkt zu Punkt, 7 Punkte)', ' in „Beim Anwalt“'],
    ['hand', 'Abgelesen in „Kiel“', ''],
  ])(
    'an older version names the trip of a reading by %s, and the owner never reads it',
    async (quelle, anmerkung, reise) => {
      const strecke = { zaehlerId: 'z-km', art: 'strecke', wert: 40, datum: '2026-07-10', quelle };
      const plus = quelle === 'gps' ? 40 : null;
      await staende({ ...strecke, id: 'zs-2', plus, notiz: anmerkung + reise });
      expect((await saetzeVon(anna)).get('zs-2')).toMatchObject({ gast: { anmerkung } });
    },
  );

  test.each([
    ['a month', 4464, 100],
    ['no real drive', 5001, 140],
  ])('kilometres that the owner has read off already, driven in %s', async (_, zehner, wert) => {
    // The 40 kilometres are spread evenly over the keys, so the parts add up to 40 in both rows
    // and just their number differs.
    const gefahren = Object.fromEntries(
      Array.from({ length: zehner }, (_, i) => [29_000_000 + i * 10, 40 / zehner]),
    );
    const strecke = {
      zaehlerId: 'z-motor',
      wert: 40,
      plus: 40,
      datum: '2026-07-10',
      quelle: 'gps',
    };
    await staende({ ...strecke, id: 'zs-2', gefahren });
    // In the first row the distance lies before the owner's reading of 100 and is already in it,
    // so the counter stays. With 5001 parts the breakdown is not accepted, and the full difference
    // counts: 100 + 40 = 140.
    expect((await saetzeVon(anna)).get('zs-2')).toMatchObject({ wert });
  });

  test('a part of the borrower moves with him, and not back once the owner has moved it', async () => {
    const um = (minute: number) => ({ erstelltAm: `2026-07-10T09:0${minute}:00.000Z` });
    // Each move is a new entry on the same part k-neu, with its own identifier and minute; ziel
    // overwrites the place that teil gives.
    const zug = (nr: number, ziel: object) => ({
      ...{ ...teil(), ...um(nr), ...ziel, schluessel: `ke:${nr}`, id: `ke-z${nr}` },
      verschoben: { von: 'unter Motor', nach: 'direkt am Fahrzeug' },
    });
    const platz = async () => (await saetzeVon(anna)).get('k-neu');
    await zurueck({ ...teil(), ...um(0), teilErstelltAm: um(0).erstelltAm });
    expect(await platz()).toMatchObject({ parentId: 'k-motor' });
    await zurueck(zug(1, { parentId: null, art: 'sonstiges' }));
    expect(await platz()).toMatchObject({ parentId: null, art: 'sonstiges' });
    // Without gast the copy counts as the owner's own entry. It is dated 09:05, later than both
    // moves by Kim.
    const { gast: _, ...eigener } = (await saetzeVon(anna)).get('ke-z1') as Satz;
    await abgleichen(anna, {
      komponenteneintraege: [{ ...eigener, ...um(5), id: 'ke-anna', nr: 3 }],
    });
    // Kim's second move is from 09:02 and so older than Anna's entry. It is accepted as an entry,
    // which keeps his device from sending it again, but the part stays where she left it.
    expect(await zurueck(zug(2, { parentId: 'k-motor', art: null }))).toEqual([true]);
    expect(await platz()).toMatchObject({ parentId: null });
  });

  test('readings of one packet stand one after the other, also by their time', async () => {
    const lauf = {
      zaehlerId: 'z-motor',
      wert: 1,
      plus: 1,
      datum: '2026-07-10',
      quelle: 'schalter',
    };
    // Neither reading brings a time, and zs-b is sent first although it sorts after zs-a. The
    // order of the packet must therefore decide, not the identifier.
    await staende({ ...lauf, id: 'zs-b' }, { ...lauf, id: 'zs-a' });
    const saetze = await saetzeVon(anna);
    const [erste, zweite] = ['zs-b', 'zs-a'].map((zs) => String(saetze.get(zs)?.['erstelltAm']));
    // Strictly later, as equal times would leave the order open. If a reading were missing, its
    // time would not be a number and the comparison would fail.
    expect(Date.parse(zweite ?? '')).toBeGreaterThan(Date.parse(erste ?? ''));
  });

  test('a typed entry is known by its name, and not by its values', async () => {
    const erfassen = async (kennung: string) =>
      (await kimRuft('POST /geteilt/erfassen', { freigabe: id, ...OELFILTER, kennung })).json['id'];
    const erste = await erfassen('a');
    // The values are the same in all three calls. The same name means the same entry, another name
    // a second one.
    expect(await erfassen('a')).toBe(erste);
    expect(await erfassen('b')).not.toBe(erste);
  });

  test('an entry typed again after a lost answer is one entry, a later one another, also without a name', async () => {
    const erfassen = () => kimRuft('POST /geteilt/erfassen', { freigabe: id, ...OELFILTER });
    const erste = (await erfassen()).json['id'];
    // Without a name, equal values sent shortly after each other count as a repetition. An hour
    // later they are a new entry, for somebody may well buy the same filter twice.
    expect((await erfassen()).json['id']).toBe(erste);
    jetzt += 3_600_000;
    expect((await erfassen()).json['id']).not.toBe(erste);
    const { json } = await kimRuft(`GET /geteilt/fahrzeug?freigabe=${id}`);
    const eigener = { art: 'kosten', titel: 'Ölfilter', betrag: 1234.5, ausgeblendet: false };
    expect(json['eigene']).toMatchObject([eigener, eigener]);
  });

  // The lending holds from 9 July 10:00Z to 21 July 12:00Z, and the time of making decides, not
  // that of arrival. A time that lies ahead of the arrival can't be right; then the arrival
  // counts, so the clock of 2027 passes on 15 July and fails on 22 July.
  test.each([
    ['on the first day', '2026-07-10T05:00Z', '2026-07-15T10:00Z', true],
    ['while it was planned', '2026-07-09T05:00Z', '2026-07-15T10:00Z', false],
    ['on the last day, and arrives weeks later', '2026-07-20T20:00Z', '2026-08-19T10:00Z', true],
    ['after the end', '2026-07-21T13:00Z', '2026-07-22T10:00Z', false],
    ['by a clock that is fast', '2027-01-01T00:00Z', '2026-07-15T10:00Z', true],
    ['by such a clock, after the end', '2027-01-01T00:00Z', '2026-07-22T10:00Z', false],
  ])('belongs to the lending when it was made in it: %s', async (_, gemacht, angekommen, gilt) => {
    jetzt = Date.parse(angekommen);
    const lauf = { zaehlerId: 'z-motor', wert: 1, plus: 1, datum: gemacht.slice(0, 10) };
    expect(await zurueck({ ...teil(), erstelltAm: gemacht })).toEqual([gilt]);
    // Times in this form compare as text. The rows with the fast clock leave out the reading,
    // whose date would also lie in 2027.
    if (gemacht < '2027') {
      expect(await staende({ ...lauf, id: 'zs-2', erstelltAm: gemacht })).toMatchObject([
        { ok: gilt },
      ]);
    }
  });

  test('ends with the minute in which the owner takes the boat back', async () => {
    jetzt = Date.parse('2026-07-12T14:00Z');
    await annaRuft('POST /freigabe/widerrufen', { id });
    jetzt += TAG;
    // Both entries arrive a day after the boat was taken back at 14:00Z. Only when they were made
    // differs: one minute after it is too late, one minute before it still belongs to the lending.
    expect(await zurueck({ ...teil(), erstelltAm: '2026-07-12T14:01Z' })).toEqual([false]);
    expect(await zurueck({ ...teil(), erstelltAm: '2026-07-12T13:59Z' })).toEqual([true]);
  });

  test('still arrives for thirty days after the end', async () => {
    // Thirty days after 21 July 12:00Z is 20 August 12:00Z, so two hours are left. A day later
    // even a packet without entries is refused.
    jetzt = Date.parse('2026-08-20T10:00:00Z');
    expect(await zurueck(teil())).toEqual([true]);
    jetzt += TAG;
    const spaet = await kimRuft('POST /geteilt/zurueck', { freigabe: id, eintraege: [] });
    expect(spaet.status).toBe(403);
  });
});

describe('sealed papers', () => {
  const SCHLUESSEL = { oeffentlich: 'o', privat: null };
  const kopie = { fingerabdruck: 'fp', huelle: 'h', anzahl: 1, dateien: 1, vollstaendig: true };

  test('two devices of the owner never mix their files', async () => {
    const id = await verliehen();
    await kimRuft('POST /leihschluessel', { ...SCHLUESSEL, fingerabdruck: 'kims' });
    const auftrag = { freigabe: id, fahrzeugId: 'fz-1', fingerabdruck: 'kims', stand: null };
    // Once Kim's key is known, the owner's device gets the order to seal the papers for it. The
    // null tells that nothing has been sent so far.
    expect((await annaRuft('GET /leihpapier/auftraege')).json['auftraege']).toMatchObject([
      auftrag,
    ]);
    // A second sign-in to the same account has its own token, by which the service can keep the
    // uploads of the two devices apart.
    const tablet = await dienst.anmelden(ANNA, 'Drovalin #00000002');
    const hochladen = (token: string, byte: number) =>
      dienst.rufen(`PUT /leihpapier/datei?freigabe=${id}&stand=s&nr=0`, {
        token,
        body: Uint8Array.of(byte),
      });
    await hochladen(anna, 1);
    await hochladen(tablet, 2);
    const senden = (token: string, inhalt: string) =>
      als(token)('POST /leihpapier', { freigabe: id, stand: 's', inhalt, ...kopie });
    // Both devices have uploaded a file with the same number under the same stand. The first to
    // send the papers settles it, and the tablet is refused.
    expect((await senden(anna, 'von 1')).status).toBe(200);
    expect((await senden(tablet, 'von 2')).status).toBe(400);
    const papiere = (await kimRuft(`GET /geteilt/papiere?freigabe=${id}`)).json;
    expect(papiere).toMatchObject({ vorhanden: true, stand: 's', inhalt: 'von 1' });
    const datei = await kimRuft(`GET /geteilt/papierdatei?freigabe=${id}&nr=0`);
    // The tablet uploaded its byte 2 later, yet the file must fit the papers that were taken, and
    // those are from the first device.
    expect([...datei.bytes]).toEqual([1]);
  });

  test('another device’s key is replaced only by who knows it', async () => {
    const setzen = async (fingerabdruck: string, ersetzt?: string) =>
      (await kimRuft('POST /leihschluessel', { ...SCHLUESSEL, fingerabdruck, ersetzt })).status;
    // The calls run one after another. A second key is refused unless the call names the one it
    // replaces, so a device can't push out the other's key unknowingly.
    expect([await setzen('a'), await setzen('b'), await setzen('b', 'a')]).toEqual([200, 400, 200]);
  });

  test('a newer version of a returned proof goes on waiting when the older one was fetched', async () => {
    const id = await verliehen();
    const senden = (inhalt: string) =>
      kimRuft('POST /geteilt/nachweis', {
        ...{ freigabe: id, id: 'nw-1', fingerabdruck: 'fp', huelle: 'h', inhalt, datei: false },
      });
    const wartende = async () =>
      ((await annaRuft('GET /leihzurueck')).json['nachweise'] as Json[]).map((n) => n['inhalt']);
    // The confirmation gives the identifier but no version. It must therefore count for the
    // version listed last, and a newer one that came in between keeps waiting.
    const abholen = () => annaRuft('POST /leihzurueck/abgeholt', { freigabe: id, id: 'nw-1' });
    await senden('alt');
    expect(await wartende()).toEqual(['alt']);
    await senden('neu');
    await abholen();
    expect(await wartende()).toEqual(['neu']);
    await abholen();
    expect(await wartende()).toEqual([]);
  });
});

/**
 * Stands below the tests that use it, which works because they run after the module has loaded. A
 * table for test.each at the top level could not use it, since it is built before this line.
 */
const EINLADUNG = {
  ...{ fahrzeugId: 'fz-1', email: KIM, ab: '2026-07-10', bis: '2026-07-20' },
  ...{ nachweisArt: 'SBF See', rechte: 'mitnutzen', gastName: 'Kim', bestaetigt: true },
};

async function einladen(angaben: object = {}): Promise<{ id: string; code: string }> {
  const { json } = await annaRuft('POST /freigabe/einladen', { ...EINLADUNG, ...angaben });
  // The status is not checked. After a refused invitation both values are the text undefined, and
  // the test fails at a later step.
  return { id: String(json['id']), code: String(json['entwicklungsCode']) };
}

function annehmen(wer: string, code: string): Promise<Antwort> {
  return als(wer)('POST /freigabe/annehmen', { code });
}

/** Lent to Kim, on the first day of use. */
async function verliehen(angaben: object = {}): Promise<string> {
  const { id, code } = await einladen(angaben);
  await annehmen(kim, code);
  // The time is fixed and does not follow other dates in angaben. A second call in the same test
  // also sets the clock back to it.
  jetzt = Date.parse('2026-07-10T10:00:00Z');
  return id;
}

async function abgleichen(token: string, saetze: Record<string, readonly Satz[]>): Promise<void> {
  // The service wants to know which state of a record a change builds on: its current seq, or 0
  // for a new one. Without asking first, changing a known record would look like a conflict.
  // Identifiers have to be unique across the tables, as the map has no other key.
  const stand = await staendeVon(token);
  const eintraege = Object.entries(saetze).flatMap(([tabelle, liste]) =>
    liste.map((satz) => ({
      ...{ tabelle, id: satz.id, basis: stand.get(satz.id) ?? 0 },
      nutzlast: JSON.stringify(satz),
    })),
  );
  // The answer is not looked at, so a refused record shows only in what the test reads afterwards.
  await als(token)('POST /abgleich/senden', { eintraege });
}

async function staendeVon(token: string): Promise<Map<string, number>> {
  const { json } = await als(token)('GET /abgleich/aenderungen?seit=0');
  return new Map((json['eintraege'] as { id: string; seq: number }[]).map((e) => [e.id, e.seq]));
}

async function saetzeVon(token: string): Promise<Map<string, Json>> {
  const { json } = await als(token)('GET /abgleich/aenderungen?seit=0');
  const eintraege = json['eintraege'] as { id: string; nutzlast?: string }[];
  // An entry without nutzlast has no content to parse and is left out, so a deleted record is
  // simply missing from the map.
  return new Map(
    eintraege.flatMap(({ id, nutzlast }) => (nutzlast ? [[id, JSON.parse(nutzlast)]] : [])),
  );
}

function stand(id: string, zaehlerId: string, wert: number) {
  // Number 1 is fixed, so this serves for the first reading of a counter. It is dated before the
  // lending, so that what the borrower adds comes after it.
  return { id, zaehlerId, nr: 1, wert, datum: '2026-06-01', quelle: 'hand', erstelltAm: ERSTELLT };
}

function verlauf(objektTyp: string, objektId: string, werte: object) {
  // The identifier is built from the object's, which leaves room for one version per object; ko-1
  // gets vl-ko-1.
  return { id: `vl-${objektId}`, objektTyp, objektId, nr: 1, werte, erstelltAm: ERSTELLT };
}
