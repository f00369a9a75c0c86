/*
 * Checks what a device makes of the service's answers about lendings, shared vehicles and control
 * codes, without a network. angemeldet gives a signed-in device whose sender is a mock, so a test
 * can set the answer, change it midway and read what was sent. A refusal by the service comes from
 * abgelehnt and has a status; a bare TypeError stands for no network.
 */
import { expect, test, vi } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import {
  angelegt,
  gelungen,
  idVon,
  neueTuer,
  offenesFach,
} from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';

type Antwort = Record<string, unknown> | Error;

const DIENST = 'https://dienst.example';
const VERLIEHEN = {
  ...{ id: 'fg-1', fahrzeugId: 'fz-1', name: 'Möwe', email: 'kim@example.org' },
  ...{ planAb: '2026-06-10', ab: '2026-06-20', bis: '2026-06-30', status: 'eingeladen' },
};

/** A signed-in device, and a service that gives the same answer to every call. */
async function angemeldet(antwort: Antwort) {
  // An Error given as the answer becomes a rejected call. The four parameters are named so that
  // mock.calls has their types when a test reads them.
  const gesendet = vi.fn((_url: string, _methode: string, _token: string, _inhalt: unknown) =>
    antwort instanceof Error ? Promise.reject(antwort) : Promise.resolve(antwort),
  );
  const tuer = neueTuer(undefined, { geheimfach: offenesFach(), kontoAnfrage: gesendet });
  // Address, token and e-mail are written straight to the device, which then counts as signed in
  // without asking for a code.
  await tuer.rcSchreiben({
    ...{ kontoDienstUrl: DIENST, kontoToken: 'zeichen', kontoEmail: 'anna@example.org' },
  });
  return { tuer, gesendet };
}

/**
 * `feld` is the form field that the service means; freigabeFehler puts the message beside it if it
 * knows the field.
 */
function abgelehnt(status: number, feld?: string): Error {
  return Object.assign(new Error('Das geht nicht.'), { status, feld });
}

async function belegung(tuer: Daten) {
  return (await tuer.rcGeraet()).verleihBelegung;
}

test('the list keeps on the device when own vehicles are lent out, and nothing else does', async () => {
  const { tuer, gesendet } = await angemeldet({
    ok: true,
    gegeben: [
      VERLIEHEN,
      { ...VERLIEHEN, id: 'fg-2', status: 'widerrufen' },
      { ...VERLIEHEN, id: 'fg-3', status: 'abgelaufen' },
      'kein Verleih',
    ],
  });
  // The text among the four entries is dropped from the list. Of the three lendings only fg-1 is
  // kept on the device, as the others are revoked or expired.
  const { fahrzeugId, ab, bis, email } = VERLIEHEN;
  const gemerkt = [{ fahrzeugId, ab, bis, email }];
  const liste = gelungen(await tuer.freigabeListe());
  expect(liste.gegeben.map(({ vorgang }) => vorgang)).toEqual(['fg-1', 'fg-2', 'fg-3']);
  expect([liste.erhalten, liste.erhaltenDa, liste.verleih]).toEqual([[], false, null]);
  expect(await belegung(tuer)).toEqual(gemerkt);

  // An answer without a list, no network and a 503 all leave the kept periods alone; otherwise one
  // failed call would wipe them.
  for (const ausfall of [{}, new TypeError('Failed to fetch'), abgelehnt(503)]) {
    gesendet.mockImplementation(() =>
      ausfall instanceof Error ? Promise.reject(ausfall) : Promise.resolve(ausfall),
    );
    expect(await tuer.freigabeListe()).toMatchObject({ ok: false });
    expect(await belegung(tuer)).toEqual(gemerkt);
  }
  // One of the two lists is enough for a valid answer. The missing `gegeben` counts as empty and
  // clears what was kept, while erhaltenDa tells that `erhalten` was really there.
  gesendet.mockResolvedValue({ ok: true, erhalten: [] });
  expect(await tuer.freigabeListe()).toMatchObject({ ok: true, erhaltenDa: true });
  expect(await belegung(tuer)).toEqual([]);
});

// The 401 names `code`, a field that freigabeFehler knows, and still has to end as a lost sign-in:
// the status is looked at before the field.
test.each<[string, Error, object]>([
  ['a known field', abgelehnt(400, 'gastName'), { fehler: { gastName: 'Das geht nicht.' } }],
  ['an unknown field', abgelehnt(400, 'kennzeichen'), { fehler: { allgemein: 'Das geht nicht.' } }],
  ['no answer', new TypeError('Failed to fetch'), { offline: true }],
  ['a sign-in that has ended', abgelehnt(401, 'code'), { abgelaufen: true }],
])('a refusal that names %s', async (_, fehler, erwartet) => {
  const { tuer } = await angemeldet(fehler);
  expect(await tuer.freigabeWiderrufen('fg-1')).toMatchObject({ ok: false, ...erwartet });
  expect(await tuer.istAngemeldet()).toBe(!('abgelaufen' in erwartet));
});

test('what is wrong is told before anything is sent', async () => {
  const { tuer, gesendet } = await angemeldet({ ok: true });
  // In turn: no e-mail, nine letters where the code accepted below has ten, no amount, and 200
  // hours.
  for (const [antwort, feld] of [
    [await tuer.freigabeEinladen({}), 'email'],
    [await tuer.freigabeAnnehmen({ code: 'ABCDE-FGHJ' }), 'code'],
    [await tuer.geteiltErfassen('fg-1', 'kosten', {}), 'betrag'],
    [await tuer.geteiltKontrolle('fg-1', 200), 'stunden'],
  ] as const) {
    expect(antwort).toMatchObject({ ok: false, fehler: { [feld]: expect.any(String) } });
  }
  // Stands before the two valid calls, which do send.
  expect(gesendet).not.toHaveBeenCalled();
  // Blanks and small letters are put right before sending, and hours left out become 24.
  await tuer.freigabeAnnehmen({ code: ' abcde fghjk' });
  await tuer.geteiltKontrolle('fg-1');
  expect(gesendet.mock.calls.map(([, , , inhalt]) => inhalt)).toEqual(
    expect.arrayContaining([{ code: 'ABCDEFGHJK' }, { freigabe: 'fg-1', stunden: 24 }]),
  );
});

const SATZ = { tabelle: 'fahrzeuge', id: 'fz-1', nutzlast: '{"id":"fz-1","art":"motorboot"}' };

// Missing rights fall back to reading, a missing phase to use, a missing version to 0, and the
// year whose sum is no number is left out. An empty list of records and a 403 both mean that the
// lending is over; an answer of another shape does not.
test.each<[string, Antwort, object]>([
  [
    'the least that the service must say',
    { ok: true, datensaetze: [SATZ], fixJahre: { 2026: 900, 2027: 'viel' } },
    { ok: true, rechte: 'lesen', phase: 'nutzung', inhalt: 0, fixJahre: { 2026: 900 } },
  ],
  ['records without a vehicle', { ok: true, datensaetze: [] }, { ok: false, beendet: true }],
  ['a lending that is over', abgelehnt(403), { ok: false, beendet: true }],
  ['a page in place of the service', {}, { ok: false, beendet: undefined }],
])('the owner’s vehicle from %s', async (_, antwort, erwartet) => {
  const { tuer } = await angemeldet(antwort);
  const { ok, ...rest } = await tuer.geteiltLaden('fg-1');
  // The leading `beendet` gives the key a value where the answer has none; one that is there
  // overwrites it.
  expect({ beendet: undefined, ...rest, ok }).toMatchObject(erwartet);
});

test('a control needs no account: nothing of this device goes along, and nothing stays', async () => {
  const { tuer, gesendet } = await angemeldet({ ok: true, datensaetze: [SATZ], laeuftAb: 'bald' });
  const vorher = await tuer.rcGeraet();
  const anderer = 'https://anderer.example';
  // The path after the host falls away, and "abcd-efgh" becomes ABCDEFGH.
  const gelesen = await tuer.kontrolleLesen(`${anderer}/konto/`, 'abcd-efgh');
  expect(gelesen).toMatchObject({ ok: true, code: 'ABCDEFGH', dienstUrl: anderer });
  // The third value is the token. It is empty although this device is signed in, since the call
  // goes to another service.
  expect(gesendet.mock.lastCall).toEqual([
    `${anderer}/kontrolle/lesen?code=ABCDEFGH`,
    'GET',
    '',
    null,
  ]);
  expect(await tuer.rcGeraet()).toEqual(vorher);
  // Calls without `antwort` leave the mock as it is; they are refused before anything is sent.
  const fehler = async (dienst: string, code: string, antwort?: Error | object) => {
    if (antwort instanceof Error) gesendet.mockRejectedValue(antwort);
    else if (antwort) gesendet.mockResolvedValue(antwort as Record<string, unknown>);
    return Reflect.get(await tuer.kontrolleLesen(dienst, code), 'fehler');
  };
  expect(await fehler('', 'ABCDEFGH')).toBe(
    'Im Link fehlt die Adresse des Dienstes oder sie ist ungültig.',
  );
  expect(await fehler(anderer, 'ABCD')).toMatch(/^Der Kontroll-Code hat 8 Zeichen/);
  expect(await fehler(anderer, 'ABCDEFGH', abgelehnt(404))).toBe('Dieser Code gilt nicht (mehr).');
  // Without a list of records it was not the service that answered; with an empty one it did, but
  // there is no vehicle to show.
  expect(await fehler(anderer, 'ABCDEFGH', {})).toBe('Der Dienst hat nicht geantwortet.');
  expect(await fehler(anderer, 'ABCDEFGH', { ok: true, datensaetze: [] })).toBe(
    'Dieses Fahrzeug wird nicht mehr geteilt.',
  );
  expect(await tuer.kontrolleDatei(anderer, 'ABCD', 'da-1')).toMatchObject({
    fehler: 'Der Link ist ungültig.',
  });
});

test('before a lending an owner sees his own plans, other lendings and what falls due', async () => {
  const { tuer, gesendet } = await angemeldet({ ok: true, gegeben: [] });
  const [boot, auto] = [
    await angelegt(tuer, 'motorboot', 'Möwe'),
    await angelegt(tuer, 'auto', 'Golf'),
  ];
  // The car is with Kim from 20 to 30 June. The answer is set only now because it needs the car's
  // id.
  const gegeben = [{ ...VERLIEHEN, fahrzeugId: auto }];
  gesendet.mockResolvedValue({ ok: true, gegeben });
  await laufendeReise(tuer, {
    ...{ bezeichnung: 'Törn Ostsee', fahrzeugId: boot },
    ...{ vonDatum: '2026-06-18', bisDatum: '2026-06-20' },
  });
  // Done last on 2025-06-25 and due after a year, it falls on 2026-06-25, inside the period asked
  // for.
  gelungen(
    await tuer.fristAnlegen(auto, null, {
      ...{ bezeichnung: 'HU', kalenderWert: '1', kalenderEinheit: 'jahre' },
      ...{ kategorie: 'pruefung', zuletztAm: '2025-06-25' },
    }),
  );
  const zeitraum = { ab: '2026-06-20', bis: '2026-06-30', email: 'ben@example.org' };
  const texte = async (roh: object) =>
    (await tuer.verleihPruefen({ ...zeitraum, ...roh })).liste.map(({ text }) => text);

  // With several vehicles each text starts with the vehicle's name; with a single one, as at the
  // end, it does not.
  expect(await texte({ fahrzeugIds: [auto, boot] })).toEqual([
    expect.stringMatching(/^Golf: Das Fahrzeug ist vom 20\.06\.2026 bis 30\.06\.2026 schon an kim/),
    expect.stringMatching(/^Golf: Frist wird fällig: HU /),
    expect.stringMatching(/^Möwe: Eigene Planung: „Törn Ostsee“/),
  ]);
  // The trip ends on 20 June, so it is in the way of a lending from the 20th but not of one from
  // the 21st.
  expect(await texte({ fahrzeugId: boot, ab: '2026-06-21' })).toEqual([]);
  // Out of the network the lending to Kim is not told, but the deadline from the device's own
  // records is.
  gesendet.mockRejectedValue(new TypeError('Failed to fetch'));
  expect(await texte({ fahrzeugId: auto })).toEqual([expect.stringMatching(/^Frist wird fällig/)]);
});

test('an owner chooses among the proofs that a vehicle asks for, and leaves out what he names', async () => {
  const { tuer } = await angemeldet({ ok: true });
  const boot = await angelegt(tuer, 'motorboot', 'Möwe');
  expect(await tuer.verleihNachweisarten(boot)).toEqual([
    'Führerschein',
    'Bootsführerschein',
    'Anderer Nachweis',
  ]);
  const link = { quelle: 'link', art: 'sonstiges', link: 'werft.example' };
  const heizung = await idVon(
    tuer.komponenteAnlegen(boot, null, 'sonstiges', { bezeichnung: 'Heizung' }),
  );
  await tuer.dokumentAnlegen(boot, heizung, { ...link, bezeichnung: 'Anleitung' });
  await tuer.dokumentAnlegen(boot, null, { ...link, bezeichnung: 'Kaufvertrag' });
  // Papers of a component count among those of its vehicle. The vehicle's own paper stands first
  // here, though it was added last.
  expect((await tuer.verleihDokumente(boot)).map(({ name }) => name)).toEqual([
    'Kaufvertrag',
    'Anleitung',
  ]);
});
