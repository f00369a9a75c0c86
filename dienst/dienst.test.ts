/*
 * Drives a running service through its calls, as a device would, and checks status and JSON of the
 * answers. Before each test a new service starts and Anna signs in; her token goes with every call
 * made through rufen, while dienst.rufen is for calls without a token or with somebody else's. The
 * clock is a variable that tests push forward, so that codes, limits and sign-ins run out without
 * waiting. Where the sender must vary or stored rows must be seen, tests go beneath the calls and
 * use Datenbank, versuchZaehlen and the sign-in handlers directly. The last test sends every call
 * but signing out as another account and compares Anna's data before and after.
 */
import { createHash } from 'node:crypto';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { type Angaben, Testdienst } from './beispiele/dienst.ts';
import { Datenbank } from './datenbank.ts';
import { RUFE } from './dienst.ts';
import { Geheimnisse } from './geheimnisse.ts';
import { anmeldung, versuchZaehlen } from './rufe/anmeldung.ts';

const ANNA = 'anna@example.org';
const BEN = 'ben@example.org';
const MINUTE = 60_000;
const TAG = 24 * 60 * MINUTE;
const lang = 'x'.repeat(250_000);

let dienst: Testdienst;
/**
 * It is shared by all tests and not set back between them. A test may count only from where the
 * clock stands, not from this date.
 */
let jetzt = Date.parse('2026-07-01T10:00:00Z');
let token = '';

/**
 * The token is read at the moment of the call, since it changes before each test. What a test
 * passes comes later in the object and so wins, also another token.
 */
const rufen = (ruf: string, angaben: Angaben = {}) => dienst.rufen(ruf, { token, ...angaben });
/**
 * Gives the JSON alone: a test that needs the status has to use rufen.
 */
const senden = (...eintraege: object[]) =>
  rufen('POST /abgleich/senden', { body: { eintraege } }).then(({ json }) => json);

beforeEach(async () => {
  // The clock is handed over as a function, so a service that already runs sees each change of the
  // variable. Anna is an admin from the start, on which the test of the roles rests.
  dienst = await Testdienst.starten({
    jetzt: () => jetzt,
    ersteAdmins: [ANNA],
    urspruenge: ['https://app.example.org'],
  });
  token = await dienst.anmelden(ANNA);
});
afterEach(() => dienst.beenden());

describe('signing in', () => {
  // The service under test puts the code into its answer, so no mail has to be read.
  const code = async (email = BEN) =>
    (await dienst.rufen('POST /konto/code-anfordern', { body: { email } })).json[
      'entwicklungsCode'
    ] as string;
  const pruefen = (zahl: string, email = BEN) =>
    dienst.rufen('POST /konto/code-pruefen', { body: { email, code: zahl, geraet: 'Tablet' } });
  // A code that surely differs from the right one, even where that happens to be 000000.
  const falsch = (zahl: string) => (zahl === '000000' ? '000001' : '000000');

  test('a code counts once, for ten minutes, and only the newest', async () => {
    const [alter, neuer] = [await code(), await code()];
    // Two codes drawn by chance may be equal, and then the older one is right as well. Where they
    // differ, this wrong try must not spoil the newer code, which is used below.
    if (alter !== neuer) expect((await pruefen(alter)).status).toBe(400);
    // One millisecond before the end the code still counts. Further down it is refused after
    // exactly ten minutes, so the end itself no longer belongs to the time.
    jetzt += 10 * MINUTE - 1;
    expect((await pruefen(neuer)).json).toMatchObject({ email: BEN, passwortGesetzt: false });
    expect((await pruefen(neuer)).json).toMatchObject({ ok: false, feld: 'code' });
    const spaeter = await code();
    jetzt += 10 * MINUTE;
    expect((await pruefen(spaeter)).status).toBe(400);
  });

  test('after five wrong tries the right code is worth nothing', async () => {
    const richtig = await code();
    // These use up all tries of the code, so that the sixth is refused although its code is right.
    for (let i = 0; i < 5; i++) await pruefen(falsch(richtig));
    expect((await pruefen(richtig)).status).toBe(400);
  });

  test('a password that somebody else typed for the address falls with his code', async () => {
    const fremd = { email: BEN, passwort: 'das des Fremden' };
    // The code in this answer is left unused. The owner of the address asks for one of his own
    // below, and signing in with that drops the password that was waiting.
    await dienst.rufen('POST /konto/registrieren', { body: fremd });
    expect((await pruefen(await code())).json['passwortGesetzt']).toBe(false);
    const versuch = { ...fremd, geraet: 'fremdes Gerät' };
    expect((await dienst.rufen('POST /konto/anmelden', { body: versuch })).status).toBe(400);
  });

  test('a password that another device typed stays out, also with its code', async () => {
    // Here the very code of the registration is used, but pruefen signs in as "Tablet" and the
    // password was typed on a device of another name. The sign-in succeeds and the password is not
    // taken over.
    const body = { email: BEN, passwort: 'das des Fremden', geraet: 'fremdes Gerät' };
    const { json } = await dienst.rufen('POST /konto/registrieren', { body });
    const angemeldet = await pruefen(String(json['entwicklungsCode']));
    expect(angemeldet.json).toMatchObject({ ok: true, passwortGesetzt: false });
  });

  test('a token that is none lets nobody send much', async () => {
    // Nine million characters, and still the answer is 401 and not 413: the token decides before
    // the size of the packet does.
    const body = { eintraege: [{ tabelle: 'orte', nutzlast: 'x'.repeat(9_000_000) }] };
    const ruf = { token: 'ausgedacht', body };
    expect((await dienst.rufen('POST /abgleich/senden', ruf)).status).toBe(401);
  });

  // Registers and confirms under the same device name, the one that pruefen sends. Only so can the
  // password be taken over at all, as the test above shows with two different names.
  const registrieren = async (passwort: string) => {
    const { json } = await dienst.rufen('POST /konto/registrieren', {
      body: { email: BEN, passwort, geraet: 'Tablet' },
    });
    return pruefen(String(json['entwicklungsCode']));
  };
  const mitPasswort = (passwort: string) =>
    dienst.rufen('POST /konto/anmelden', { body: { email: BEN, passwort, geraet: 'Tablet' } });

  test('a password signs in, and a code replaces none that stands', async () => {
    await registrieren('das erste Passwort');
    // The second code signs in as well, but the password that came with it is dropped, for the
    // account already has one.
    await registrieren('ein zweites Passwort');
    expect((await mitPasswort('ein zweites Passwort')).status).toBe(400);
    expect((await mitPasswort('das erste Passwort')).json).toMatchObject({ passwortGesetzt: true });
  });

  test('with a code an account that stands gets no password', async () => {
    // This makes the account by code alone, so it stands without a password. A registration
    // afterwards must not add one, or whoever typed it could come in later.
    await dienst.anmelden(BEN);
    expect((await registrieren('das des Fremden')).json).toMatchObject({ passwortGesetzt: false });
    expect((await mitPasswort('das des Fremden')).status).toBe(400);
  });

  test('who was signed out does not come back with a password that he has set', async () => {
    const [handy, tablet] = [await dienst.anmelden(BEN, 'Handy'), await dienst.anmelden(BEN)];
    const passwort = 'das des Finders';
    await dienst.rufen('POST /konto/passwort-setzen', { token: handy, body: { passwort } });
    expect((await mitPasswort(passwort)).status).toBe(200);
    // The call takes the identifier of a device, not its name, so it is looked up in the list
    // first. The tablet does the asking, also when it signs itself out in the end.
    const abmelden = async (name: string) => {
      const { json } = await dienst.rufen('GET /konto/geraete', { token: tablet });
      const geraete = json['geraete'] as { kennung: string; name: string }[];
      const body = { kennung: geraete.find((geraet) => geraet.name === name)?.kennung };
      return (await dienst.rufen('POST /konto/geraet-abmelden', { token: tablet, body })).json;
    };
    // The phone set the password, so signing it out removes the password too. Otherwise its finder
    // could sign in again at once, as he did a moment ago.
    expect(await abmelden('Handy')).toMatchObject({ passwortEntfernt: true });
    expect((await mitPasswort(passwort)).status).toBe(400);
    // The tablet signs itself out. The password is already gone and nothing else hangs on it, so
    // both flags are false.
    expect(await abmelden('Drovalin 2.0.151 #00000001')).toMatchObject({
      ...{ passwortEntfernt: false, weitereAbgemeldet: false },
    });
  });

  test('who signs a device out ends with it what was signed in with a password elsewhere', async () => {
    // Both of these are signed in by code. The two below use the password, and that difference
    // decides who is still signed in at the end.
    const [handy, laptop] = [await dienst.anmelden(BEN, 'Handy'), await dienst.anmelden(BEN, 'PC')];
    const passwort = 'das des Finders';
    await dienst.rufen('POST /konto/passwort-setzen', { token: handy, body: { passwort } });
    const [fremdes, eigenes] = [await mitPasswort(passwort), await mitPasswort(passwort)].map(
      ({ json }) => String(json['token']),
    );
    // The caller is himself signed in with the password that is about to fall, and has to outlast
    // his own call.
    const { json } = await dienst.rufen('GET /konto/geraete', { token: String(eigenes) });
    const geraete = json['geraete'] as { kennung: string; name: string }[];
    const body = { kennung: geraete.find(({ name }) => name === 'Handy')?.kennung };
    const antwort = await dienst.rufen('POST /konto/geraet-abmelden', {
      token: String(eigenes),
      body,
    });
    expect(antwort.json).toMatchObject({ weitereAbgemeldet: true });
    const status = [handy, fremdes, eigenes, laptop].map(
      async (wer) => (await dienst.rufen('GET /konto/ich', { token: String(wer) })).status,
    );
    // In order: the phone was signed out by name; the other password sign-in fell with it; the
    // caller keeps his; the PC came in by code and is left alone.
    expect(await Promise.all(status)).toEqual([401, 401, 200, 200]);
  });

  test('an address with a sign that cuts it off is nobody’s', async () => {
    // Cut off at the null sign this would read as Anna's address, and a code for her would be
    // given to somebody else. So besides the refusal the answer must hold no code.
    const body = { email: `${ANNA}\0@example.org` };
    const { status, json } = await dienst.rufen('POST /konto/code-anfordern', { body });
    expect([status, json['entwicklungsCode']]).toEqual([400, undefined]);
  });

  test('a code that has expired leaves nothing behind', async () => {
    // The service needs a folder here, so that a second Datenbank can open the same data and look
    // at the rows while the service runs.
    const ordner = await mkdtemp(join(tmpdir(), 'dienst-'));
    const mit = await Testdienst.starten({ ordner, jetzt: () => jetzt });
    try {
      // Ben's code is ten minutes old when Anna asks for hers, and is cleared away by then. Hers
      // has run out as well after the second round, but still stands, since no request came after
      // it.
      for (const email of [BEN, ANNA]) {
        await mit.rufen('POST /konto/code-anfordern', { body: { email } });
        jetzt += 10 * MINUTE;
      }
      const db = new Datenbank(ordner);
      expect(db.alle('SELECT email FROM anmeldecodes')).toEqual([{ email: ANNA }]);
      db.schliessen();
    } finally {
      // The service has to let go of its files before the folder is removed.
      await mit.beenden();
      await rm(ordner, { recursive: true });
    }
  });

  test.each([
    ['POST /konto/code-anfordern', { email: BEN }, 200],
    ['POST /konto/anmelden', { email: BEN, passwort: 'geraten', geraet: 'x' }, 400],
  ])('%s is slowed down after ten in an hour, for this address alone', async (ruf, body, sonst) => {
    // What is passed replaces fields of the row, so the same call can be made for another address.
    const status = async (mehr = {}) =>
      (await dienst.rufen(ruf, { body: { ...body, ...mehr } })).status;
    for (let i = 0; i < 10; i++) expect(await status()).toBe(sonst);
    expect(await status()).toBe(429);
    expect(await status({ email: 'carla@example.org' })).toBe(sonst);
    // The clock stood still during the tries, so all of them are exactly an hour old now.
    // bremsePruefen deletes what is an hour old or older, and the count starts again from nothing.
    jetzt += 60 * MINUTE;
    expect(await status()).toBe(sonst);
  });

  test('a stranger uses up no other’s codes, and many together cause no flood of them', () => {
    // No service is started: the limits depend on where a call comes from, and only a direct call
    // lets the test choose that.
    const db = new Datenbank(null);
    // Gives a function and does not run it, for toThrow has to call it by itself. Hence the second
    // pair of brackets in the loops.
    const anfordern = (woher: string) => () => {
      const ruf = { db, jetzt: () => jetzt, werte: { email: BEN }, woher };
      versuchZaehlen(ruf, '/konto/code-anfordern');
    };
    for (const fremder of ['a', 'b']) {
      for (let i = 0; i < 10; i++) anfordern(fremder)();
      expect(anfordern(fremder)).toThrow('zu viele Versuche');
    }
    // The two others have used up their own ten each, yet Ben still gets all of his.
    for (let i = 0; i < 10; i++) anfordern('ben')();
    // Thirty requests for this address have gone through by now. This sender has made none of them
    // and is refused at his first, so there is also a limit for the address as a whole.
    expect(anfordern('c')).toThrow('zu viele Versuche');
    db.schliessen();
  });

  test('a stranger who tries codes uses up no try of the owner, and gets more with no other code', async () => {
    const db = new Datenbank(null);
    const umgebung = { db, jetzt: () => jetzt, geheim: new Geheimnisse('x'), anbieter: {} };
    // Counts the try and then runs the handler from the table, in this order, so a try over the
    // limit never reaches the code. The sender stands for the device as well, in "wer".
    const rufenVon = async (woher: string, pfad: `/${string}`, werte: object = {}) => {
      const eigenes = { werte: { email: BEN, geraet: 'x', ...werte }, woher, wer: woher };
      const ruf = { ...umgebung, ...eigenes, suche: new URLSearchParams() };
      versuchZaehlen(ruf, pfad);
      return (await anmeldung[`POST ${pfad}`]?.(ruf)) as Record<string, unknown>;
    };
    const neuerCode = async (woher = 'ben') => {
      // One millisecond on, so that no two codes bear the same instant.
      jetzt += 1;
      return String((await rufenVon(woher, '/konto/code-anfordern'))['entwicklungsCode']);
    };
    const versuchen = (woher: string, zahl: string) =>
      rufenVon(woher, '/konto/code-pruefen', { code: zahl });
    let richtig = await neuerCode();
    // One more than the five tries that a code allows.
    for (let i = 0; i < 6; i++) {
      await expect(versuchen('fremd', falsch(richtig))).rejects.toThrow('stimmt nicht');
    }
    // He has the right code now, but his tries for it are used up, and the answer does not tell
    // him that it was right.
    await expect(versuchen('fremd', richtig)).rejects.toThrow('stimmt nicht');
    // Ben's own five are still there after the seven of the stranger. Each of these fails for the
    // wrong number and not for a limit.
    for (let i = 0; i < 5; i++) {
      await expect(versuchen('ben', falsch(richtig))).rejects.toThrow('stimmt nicht');
    }
    // After five slips of his own he needs another code, and it is worth as much as the first.
    richtig = await neuerCode();
    // A new code gives the stranger new tries, but his count for the hour goes on: six, one and
    // three make ten.
    for (let i = 0; i < 3; i++) {
      await expect(versuchen('fremd', falsch(richtig))).rejects.toThrow('stimmt nicht');
    }
    // His eleventh try in the hour is held up before the code is looked at, so even the right one
    // does not help. Ben has made only five and comes in with the same code.
    await expect(versuchen('fremd', richtig)).rejects.toThrow('zu viele Versuche');
    expect(await versuchen('ben', richtig)).toMatchObject({ email: BEN });
    db.schliessen();
  });

  test('a sign-in lasts half a year from its last use', async () => {
    // Three times 170 days are 510, far more than half a year. The sign-in is still good because
    // each use starts the time anew; then 181 days without one end it.
    for (let i = 0; i < 3; i++) {
      jetzt += 170 * TAG;
      expect((await rufen('GET /konto/ich')).status).toBe(200);
    }
    jetzt += 181 * TAG;
    expect((await rufen('GET /konto/ich')).status).toBe(401);
  });

  test('a device that signs in again is listed once, and another can sign it out', async () => {
    // The two names differ in the version but share the sign after the hash, and by that they
    // count as one device. The second sign-in replaces the first, whose token is worth nothing
    // from then on.
    const tablet = await dienst.anmelden(ANNA, 'Drovalin 2.0.150 #0badcafe');
    const neu = await dienst.anmelden(ANNA, 'Drovalin 2.0.151 #0badcafe');
    expect((await rufen('GET /konto/ich', { token: tablet })).status).toBe(401);
    const { json } = await rufen('GET /konto/geraete');
    const geraete = json['geraete'] as { kennung: string; name: string; eigenes: boolean }[];
    expect(geraete.map(({ name, eigenes }) => [name, eigenes])).toEqual([
      ['Drovalin 2.0.151 #0badcafe', false],
      ['Drovalin 2.0.151 #00000001', true],
    ]);
    // The first in the list is the other device, as the comparison above has made sure; taking the
    // own one would end the token that the next calls need.
    const body = { kennung: geraete[0]?.kennung };
    expect((await rufen('POST /konto/geraet-abmelden', { body })).status).toBe(200);
    expect((await rufen('GET /konto/ich', { token: neu })).status).toBe(401);
    // The identifier is known no longer, so the second time is a refusal that names the field, not
    // a silent success.
    const nochmal = await rufen('POST /konto/geraet-abmelden', { body });
    expect(nochmal).toMatchObject({ status: 404, json: { feld: 'kennung' } });
  });
});

test('only an admin changes the roles, and everybody with one reads them', async () => {
  const ben = await dienst.anmelden(BEN);
  const eintrag = { email: BEN, name: 'Ben', funktion: 'entwickler' };
  // A body is added only where one is given, for the calls that read have none.
  const status = async (ruf: string, wer: string, body?: object) =>
    (await dienst.rufen(ruf, { token: wer, ...(body && { body }) })).status;
  expect(await status('POST /rolle/setzen', ben, eintrag)).toBe(403);
  expect(await status('GET /rolle/liste', ben)).toBe(403);
  expect(await status('POST /rolle/setzen', token, { ...eintrag, funktion: 'chef' })).toBe(400);
  expect(await status('POST /rolle/setzen', token, eintrag)).toBe(200);
  expect((await dienst.rufen('GET /konto/stufe', { token: ben })).json['rolle']).toBe('entwickler');
  // The new role lets Ben read the list at once with the token he already has, but still not
  // change it, as the next line shows.
  expect(await status('GET /rolle/liste', ben)).toBe(200);
  expect(await status('POST /rolle/entfernen', ben, eintrag)).toBe(403);
  // Without any admin nobody could make one.
  const selbst = { email: ANNA, name: 'Anna', funktion: 'entwickler' };
  // Anna is the only admin here, so she may neither take a lesser role nor remove herself.
  for (const ruf of ['setzen', 'entfernen'])
    expect(await status(`POST /rolle/${ruf}`, token, selbst)).toBe(400);
  expect(await status('POST /rolle/setzen', token, { ...eintrag, funktion: 'admin' })).toBe(200);
  // The same change that was refused above goes through now, because Ben has become an admin in
  // the line before.
  expect(await status('POST /rolle/setzen', token, selbst)).toBe(200);
});

describe('records', () => {
  // A packet entry for one vehicle. The basis 0 says that the sender knows no earlier version.
  // What is passed goes into the text of the record, not into the entry around it.
  const fahrzeug = (mehr: object = {}) => ({
    tabelle: 'fahrzeuge',
    id: 'fz-1',
    basis: 0,
    nutzlast: JSON.stringify({ id: 'fz-1', ...mehr }),
  });

  test('a change counts on top of the latest one, else the own version goes back', async () => {
    // Both are made on top of nothing. The first is stored as change 1; the second still has basis
    // 0, so it is turned down and gets the stored text back.
    const [eins, zwei] = [fahrzeug({ art: 'auto' }), fahrzeug({ art: 'boot' })];
    expect(await senden(eins)).toMatchObject({ angenommen: [{ id: 'fz-1', seq: 1 }] });
    expect(await senden(zwei)).toMatchObject({
      angenommen: [],
      konflikte: [{ id: 'fz-1', seq: 1, nutzlast: eins.nutzlast }],
    });
    // With basis 1 it builds on the latest change, so the deletion is accepted and becomes change
    // 2.
    const weg = { tabelle: 'fahrzeuge', id: 'fz-1', basis: 1, geloescht: true };
    expect(await senden(weg)).toMatchObject({ angenommen: [{ seq: 2 }], konflikte: [] });
    const { json } = await rufen('GET /abgleich/aenderungen?seit=1');
    const marke = { tabelle: 'fahrzeuge', id: 'fz-1', seq: 2, geloescht: true };
    // Compared as a whole: a deleted record comes as a mark without any text, and the change
    // before it is not listed.
    expect(json).toEqual({ ok: true, eintraege: [marke], weiter: false, bis: 2, seq: 2 });
  });

  test('many changes come page by page, each record once', async () => {
    // Each sign takes two bytes in UTF-8, so a record has about 400 kB and all twelve nearly 5 MB,
    // more than one page holds.
    const text = 'ä'.repeat(200_000);
    for (let i = 0; i < 12; i++) {
      const id = `fz-${i}`;
      await senden({ tabelle: 'fahrzeuge', id, basis: 0, nutzlast: JSON.stringify({ id, text }) });
    }
    const ids: string[] = [];
    let [seit, seiten, weiter] = [0, 0, true];
    while (weiter) {
      const { json } = await rufen(`GET /abgleich/aenderungen?seit=${seit}`);
      ids.push(...(json['eintraege'] as { id: string }[]).map(({ id }) => id));
      // The next page goes on behind the last change that this one covers. If "bis" stood still
      // while "weiter" is true, the loop would not end.
      [seit, weiter] = [Number(json['bis']), Boolean(json['weiter'])];
      seiten++;
    }
    expect(seiten).toBeGreaterThan(1);
    // The order is that of writing. A record that came on two pages, or on none, would break the
    // comparison.
    expect(ids).toEqual(Array.from({ length: 12 }, (_, i) => `fz-${i}`));
  });

  test.each([
    ['another identifier', { nutzlast: '{"id":"fz-2"}' }],
    ['no object', { nutzlast: '["fz-1"]' }],
    ['no JSON', { nutzlast: 'fz-1' }],
    ['an unknown table', { tabelle: 'datenraeume' }],
    ['a note in plain', fahrzeug({ werte: { liste: [{ notiz: 'geheim' }] } })],
  ])('a packet with %s is refused as a whole', async (_, fehler) => {
    // A faultless entry that stands before the bad one. It must not be kept either, so the number
    // of changes is still 0 afterwards.
    const gut = { ...fahrzeug(), id: 'fz-0', nutzlast: '{"id":"fz-0"}' };
    expect(await senden(gut, { ...fahrzeug(), ...fehler })).toMatchObject({ ok: false });
    expect((await rufen('GET /abgleich/stand')).json['seq']).toBe(0);
  });

  // The first is a short text, but nests 200,000 arrays. The second has few values, but five texts
  // of 250,000 characters, 1.25 million in all. Each breaks a different limit.
  test.each([
    ['as many tiny values', `{"eintraege":${'['.repeat(200_000)}${']'.repeat(200_000)}}`],
    [
      'as more text than a packet has',
      JSON.stringify({ eintraege: Array.from({ length: 5 }, () => ({ nutzlast: lang })) }),
    ],
  ])('what would hold up all others is refused before it is read: %s', async (_, body) => {
    // Sent with fetch, because the body is already text and has to arrive exactly as it stands.
    const { status } = await fetch(`${dienst.adresse}/abgleich/senden`, {
      ...{ method: 'POST', body },
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
    });
    expect(status).toBe(413);
  });

  test('clearing takes records, files and backups, and gives a new epoch', async () => {
    await senden(fahrzeug());
    await rufen('PUT /datei?tabelle=dateien&id=da-1', { body: Uint8Array.of(1, 2) });
    const vorher = (await rufen('GET /abgleich/stand')).json;
    // Without the typed confirmation nothing is cleared. The same call with it follows.
    expect((await rufen('POST /abgleich/leeren', { body: {} })).status).toBe(400);
    await rufen('POST /abgleich/leeren', { body: { bestaetigung: 'LÖSCHEN' } });
    const nachher = (await rufen('GET /abgleich/stand')).json;
    // The numbers start again from 0, so a device could take its old ones for valid. The new epoch
    // tells it that they belong to something that is gone.
    expect(nachher).toMatchObject({
      seq: 0,
      epoche: expect.not.stringMatching(String(vorher['epoche'])),
    });
    expect((await rufen('GET /datei/liste')).json['dateien']).toEqual([]);
  });

  test('who began before the clearing is stopped, unless his version does not say so', async () => {
    const { epoche } = (await rufen('GET /abgleich/stand')).json;
    await rufen('POST /abgleich/leeren', { body: { bestaetigung: 'LÖSCHEN' } });
    // Tries all three ways that name an epoch: sending, fetching changes and storing a file. An
    // empty text stands for a version that names none: the field is left out of the body and stays
    // empty in the address.
    const versuche = async (gemeinte: string) => {
      const eintraege = [fahrzeug()];
      const body = gemeinte ? { epoche: gemeinte, eintraege } : { eintraege };
      const antworten = [
        await rufen('POST /abgleich/senden', { body }),
        await rufen(`GET /abgleich/aenderungen?seit=0&epoche=${gemeinte}`),
        await rufen(`PUT /datei?tabelle=dateien&id=da-1&epoche=${gemeinte}`, {
          body: Uint8Array.of(1),
        }),
      ];
      // The field that a refusal names, or else the status. So a stop because of the epoch can be
      // told from any other.
      return antworten.map(({ status, json }) => json['feld'] ?? status);
    };
    expect(await versuche(String(epoche))).toEqual(['epoche', 'epoche', 'epoche']);
    expect(await versuche('')).toEqual([200, 200, 200]);
  });
});

describe('files and backups', () => {
  test('a file of 20 MiB comes back to the byte, and one byte more is refused', async () => {
    // The bytes repeat after 251, which does not divide the usual block sizes. A block that got
    // lost, doubled or swapped would therefore show in the comparison.
    const inhalt = new Uint8Array(20 * 1024 * 1024).map((_, i) => i % 251);
    const pfad = '/datei?tabelle=nachweisdateien&id=nd-1';
    // This table takes files only when they are marked as encrypted. The same bytes pass with the
    // mark in the next line, and it comes back as a header.
    expect((await rufen(`PUT ${pfad}`, { body: inhalt })).status).toBe(400);
    expect((await rufen(`PUT ${pfad}&verschluesselt=1`, { body: inhalt })).status).toBe(200);
    const zurueck = await rufen(`GET ${pfad}`);
    expect(zurueck.kopf.get('x-verschluesselt')).toBe('1');
    expect(Buffer.compare(zurueck.bytes, inhalt)).toBe(0);
    // 20 MiB are 20,971,520 bytes, and they were accepted above. This is one more.
    const zuGross = await rufen(`PUT ${pfad}&verschluesselt=1`, {
      body: new Uint8Array(inhalt.length + 1),
    });
    expect(zuGross.status).toBe(413);
    expect((await rufen('GET /datei?tabelle=dateien&id=fehlt')).status).toBe(404);
    expect((await rufen('GET /gesundheit')).status).toBe(200);
  });

  test('only a backup that arrived whole pushes out an older one', async () => {
    // Goes through the three steps of a backup: announce size and checksum, send the one part,
    // finish. With another checksum passed in, the content no longer fits what was announced, as
    // if it had been damaged on the way.
    const sichern = async (inhalt: string, summe = sha256(inhalt)) => {
      const { json } = await rufen('POST /sicherung/anfangen', {
        body: { groesse: inhalt.length, summe, app: 'Drovalin' },
      });
      const daten = Buffer.from(inhalt).toString('base64');
      await rufen('POST /sicherung/teil', { body: { id: json['id'], nr: 0, daten } });
      // A minute lies between two backups, so that it is clear which one is older.
      jetzt += MINUTE;
      return (await rufen('POST /sicherung/fertig', { body: { id: json['id'] } })).status;
    };
    // The third pushes out the first, since two are kept.
    for (const inhalt of ['eins', 'zwei', 'drei']) expect(await sichern(inhalt)).toBe(200);
    expect(await sichern('vier', sha256('etwas anderes'))).toBe(400);
    const { json } = await rufen('GET /sicherung/liste');
    const liste = json['sicherungen'] as { id: string; summe: string }[];
    // The one that failed has taken no place: both whole ones are still there, the newer first.
    expect(liste.map(({ summe }) => summe)).toEqual([sha256('drei'), sha256('zwei')]);
    const teil = await rufen(`GET /sicherung/teil?id=${liste[0]?.id}&nr=0`);
    expect(Buffer.from(String(teil.json['daten']), 'base64').toString()).toBe('drei');
  });
});

test('a distress call noted by another device waits for its alarm, and keeps its first instant', async () => {
  const notiz = { kennung: 'er-1', geraet: 'boot', um: 1000 };
  await rufen('POST /mob/abgesetzt', { body: notiz });
  // The note came before its alarm, so the entry stands without data but already keeps the
  // instant.
  expect((await rufen('GET /mob/lage')).json['lagen']).toMatchObject([
    { kennung: 'er-1', daten: null, abgesetztAm: 1000 },
  ]);
  const alarm = { kennung: 'er-1', geraet: 'boot', daten: { name: 'Möwe' } };
  // The alarm is new although an entry with its identifier exists, for that was only the note.
  // Sent once more, it is not new.
  expect((await rufen('POST /mob/melden', { body: alarm })).json['neu']).toBe(true);
  expect((await rufen('POST /mob/melden', { body: alarm })).json['neu']).toBe(false);
  // A later note for the same call. The list below still shows 1000, so the first instant stays.
  await rufen('POST /mob/abgesetzt', { body: { kennung: 'er-1', um: 2000 } });
  await rufen('POST /mob/beenden', { body: { kennung: 'er-1' } });
  expect((await rufen('GET /mob/lage')).json['lagen']).toMatchObject([
    { daten: { name: 'Möwe' }, abgesetztAm: 1000, beendet: true },
  ]);
  // Twelve hours later the call, which has ended, is no longer listed.
  jetzt += 12 * 60 * MINUTE;
  expect((await rufen('GET /mob/lage')).json['lagen']).toEqual([]);
});

test('an alarm keeps only what belongs to it', async () => {
  // Builds 4000 objects one inside the other under a field that an alarm does not have.
  let tief: unknown = {};
  for (let i = 0; i < 4000; i++) tief = { tief };
  // The latitude is a text and the number of persons is negative, so both are stored as null. The
  // field for an exercise is missing and becomes false. The name is kept.
  const daten = { name: 'Möwe', breite: 'N', personen: -1, tief };
  await rufen('POST /mob/melden', { body: { kennung: 'er-1', geraet: 'boot', daten } });
  const { json } = await rufen('GET /mob/lage');
  expect(json['lagen']).toMatchObject([
    { daten: { name: 'Möwe', breite: null, personen: null, uebung: false } },
  ]);
  expect(JSON.stringify(json)).not.toContain('tief');
});

test("an answer that can't be written is a refusal, and the service goes on", async () => {
  // An object that holds itself: JSON.stringify throws on it, so the failure comes only when the
  // answer is written, after the outside service has replied.
  const endlos: Record<string, unknown> = {};
  endlos['route'] = endlos;
  const mit = await Testdienst.starten({ anbieter: { strassen: async () => endlos } });
  try {
    const kaputt = await mit.rufen('POST /route/planen', { token: await mit.anmelden(ANNA) });
    expect([kaputt.status, kaputt.json['ok']]).toEqual([500, false]);
    // A failure at that point must end this one answer only and not the whole process.
    expect((await mit.rufen('GET /gesundheit')).status).toBe(200);
  } finally {
    await mit.beenden();
  }
});

test('a watch hears of its end from afar, with its next life sign or position', async () => {
  const geraet = 'boot';
  const position = { geraet, alarmAm: 5000, daten: 'v1.xyz' };
  expect((await rufen('POST /wache/position', { body: position })).json['beendet']).toBe(false);
  expect((await rufen('GET /wache/lage')).json['lagen']).toMatchObject([position]);
  const ende = { geraet, von: 'tablet', vonName: '', namen: {}, seit: 4000, alarmAm: 5000 };
  await rufen('POST /wache/fernende', { body: ende });
  // The device that keeps watch is told of the end in the answer to its own next message. That
  // position is not listed again, although it has just been sent.
  expect((await rufen('POST /wache/position', { body: position })).json['beendet']).toBe(true);
  expect((await rufen('GET /wache/lage')).json['lagen']).toEqual([]);
  const lebt = async (seit: number) =>
    (await rufen('POST /wache/lebt', { body: { geraet, seit } })).json['beendet'];
  // The watch since 4000 is the one that was ended. One that began at 6000 is later than that end,
  // so it goes on.
  expect([await lebt(4000), await lebt(6000)]).toEqual([true, false]);
});

test('an alarm of before a sign-out is listed again only with its next position', async () => {
  const position = { geraet: 'boot', alarmAm: 5000, daten: 'v1.xyz' };
  const lagen = async () => (await rufen('GET /wache/lage')).json['lagen'];
  await rufen('POST /wache/position', { body: position });
  // The sign-out is of a watch since 4000, and the alarm came at 5000, so it is still listed. With
  // 6000 below the alarm lies before and leaves the list.
  await rufen('POST /wache/ab', { body: { geraet: 'boot', seit: 4000 } });
  expect(await lagen()).toHaveLength(1);
  await rufen('POST /wache/ab', { body: { geraet: 'boot', seit: 6000 } });
  expect(await lagen()).toEqual([]);
  // Unlike an end from afar, a sign-out does not stop the alarm: its next position is accepted and
  // brings it back.
  expect((await rufen('POST /wache/position', { body: position })).json['beendet']).toBe(false);
  expect(await lagen()).toHaveLength(1);
});

test('a restart keeps sign-ins and what the admins have entered', async () => {
  const ordner = await mkdtemp(join(tmpdir(), 'dienst-'));
  const starten = () => Testdienst.starten({ ordner, ersteAdmins: [ANNA] });
  try {
    const vorher = await starten();
    const wer = { token: await vorher.anmelden(ANNA) };
    const eintrag = { email: ANNA, name: 'Anna', funktion: 'admin' };
    await vorher.rufen('POST /rolle/setzen', { ...wer, body: eintrag });
    // The first service must have ended before another one opens the same folder.
    await vorher.beenden();
    const nachher = await starten();
    // One call shows both: the old token is still accepted, and the list holds exactly the entry
    // made before the restart.
    expect((await nachher.rufen('GET /rolle/liste', wer)).json['rollen']).toEqual([eintrag]);
    await nachher.beenden();
  } finally {
    await rm(ordner, { recursive: true });
  }
});

test('an outside service that is missing is named; a usable answer of one is kept', async () => {
  const frage = (quelle: string) => ({ art: 'tag', anfrage: { start: 'Kiel' }, quelle });
  // The service that every test gets is started without outside services, so there is none to ask.
  const ohne = await rufen('POST /check/senden', { body: frage('frisch') });
  expect(ohne).toMatchObject({
    status: 503,
    json: { error: expect.stringContaining('Recherche') },
  });
  const brauchbar = { result: { requirements: [{ requirement: 'Licht an' }] } };
  // The second answer has a text where the result should be an object, so it can't be used.
  const antworten = [brauchbar, { result: 'gestört' }];
  const recherche = async () => antworten.shift() ?? {};
  const mit = await Testdienst.starten({ anbieter: { recherche } });
  try {
    const wer = { token: await mit.anmelden(ANNA) };
    const alte = () => mit.rufen('POST /check/senden', { ...wer, body: frage('gespeichert') });
    // Nothing has been asked yet, so no stored answer is found.
    expect((await alte()).status).toBe(404);
    for (const _ of [1, 2])
      await mit.rufen('POST /check/senden', { ...wer, body: frage('frisch') });
    // Both answers have been fetched by now. The unusable second one has not replaced the first.
    expect((await alte()).json).toMatchObject({ antwort: brauchbar, gespeichert: true });
  } finally {
    await mit.beenden();
  }
});

test('an answer about a vehicle at home is found on the next day too, one about a trip by its days', async () => {
  const recherche = async () => ({ result: { requirements: [{ requirement: 'Licht an' }] } });
  const mit = await Testdienst.starten({ anbieter: { recherche } });
  try {
    const wer = { token: await mit.anmelden(ANNA) };
    const fragen = async (art: string, start: string, quelle: string) => {
      // The question bears its day as start and end. In one kind of question the day must not
      // count when a stored answer is looked up, in the other it must.
      const body = { art, quelle, anfrage: { trip: { start, end: start }, land: 'DE' } };
      return (await mit.rufen('POST /check/senden', { ...wer, body })).status;
    };
    for (const art of ['grund', 'reise']) await fragen(art, '2026-06-15', 'frisch');
    // Asked on the 15th and found on the 16th, while the trip with the same two days gives 404.
    expect(await fragen('grund', '2026-06-16', 'gespeichert')).toBe(200);
    expect(await fragen('reise', '2026-06-16', 'gespeichert')).toBe(404);
  } finally {
    await mit.beenden();
  }
});

// Only an origin that was named when the service started gets in; a page from the own machine is
// refused like any other.
test.each([
  ['http://127.0.0.1:1', 403, null],
  ['https://example.com', 403, null],
  ['https://app.example.org', 200, 'https://app.example.org'],
])('a page from %s gets %i', async (origin, status, erlaubt) => {
  const antwort = await dienst.rufen('GET /gesundheit', { kopf: { Origin: origin } });
  expect(antwort.status).toBe(status);
  if (status === 403) expect(antwort.json['error']).toContain('App-Adresse');
  // The header names the very origin that asked, and is missing on a refusal.
  expect(antwort.kopf.get('access-control-allow-origin')).toBe(erlaubt);
});

/** Ben knows every identifier of Anna's, and each call takes them in all the places it has. */
test("no call reaches another account's data", async () => {
  // Everything that Anna can list, read with her token. The time that some answers carry is taken
  // out, for it says nothing about her data.
  const stand = async () => {
    const lesen = [
      '/konto/ich',
      '/konto/geraete',
      '/abgleich/stand',
      '/abgleich/aenderungen?seit=0',
    ];
    lesen.push('/datei/liste', '/sicherung/liste', '/mob/lage', '/wache/lage', '/rolle/liste');
    lesen.push('/freigabe/liste', '/leihschluessel', '/leihpapier/auftraege', '/leihzurueck');
    const antworten = await Promise.all(lesen.map((pfad) => rufen(`GET ${pfad}`)));
    return antworten.map(({ json: { jetzt: _, ...json } }) => json);
  };
  const satz = { tabelle: 'dateien', id: 'da-1', basis: 0, nutzlast: '{"id":"da-1"}' };
  await senden(satz);
  // This one byte is the mark of her file, as the text of the backup is that of her backup: the
  // checks in the loop look for both in what Ben gets.
  await rufen('PUT /datei?tabelle=dateien&id=da-1', { body: Uint8Array.of(7) });
  const begonnen = await rufen('POST /sicherung/anfangen', {
    body: { groesse: 4, summe: sha256('eins'), app: 'Drovalin' },
  });
  const id = String(begonnen.json['id']);
  const daten = Buffer.from('eins').toString('base64');
  await rufen('POST /sicherung/teil', { body: { id, nr: 0, daten } });
  await rufen('POST /sicherung/fertig', { body: { id } });
  await rufen('POST /mob/melden', { body: { kennung: 'er-1', geraet: 'boot', daten: {} } });
  await rufen('POST /wache/position', { body: { geraet: 'boot', alarmAm: 5, daten: 'v1.x' } });
  await senden({ ...satz, tabelle: 'fahrzeuge', id: 'fz-1', nutzlast: '{"id":"fz-1"}' });
  await rufen('POST /leihschluessel', { body: { oeffentlich: 'o', fingerabdruck: 'f' } });
  const freigabe = await verliehen();
  const kontrolle = await rufen('POST /kontrolle/erstellen', {
    body: { fahrzeugId: 'fz-1', stunden: 1 },
  });
  const ids = [id, 'da-1', freigabe, String(kontrolle.json['id'])];
  const vorher = await stand();
  // The second answer is the list of her devices, so the order of the paths above matters here.
  const [, geraete] = vorher as unknown as [unknown, { geraete: [{ kennung: string }] }];

  // Ben's device has the same name as one of Anna's. Signing it in must not push out hers in the
  // other account.
  const ben = await dienst.anmelden(BEN, 'Drovalin 2.0.151 #00000001');
  // Signing out would end Ben's token, and all later calls would be refused for that alone. So it
  // is left out, and deleting his account comes last.
  const enden = ['POST /konto/abmelden', 'POST /konto/loeschen'];
  // A call that is added to RUFE is tried here by itself. If it takes its input under a new name,
  // that name has to be added to the body, or the call fails before it reaches any data.
  for (const ruf of [...RUFE.filter((r) => !enden.includes(r)), 'POST /konto/loeschen']) {
    for (const eigene of ids) {
      // One round takes the identifier of Anna's device, the others that of her distress call, for
      // different calls read the same field.
      const kennung = eigene === id ? geraete.geraete[0].kennung : 'er-1';
      const angaben = { ...satz, id: eigene, kennung, geraet: 'boot', nr: 0, eintraege: [satz] };
      const leihe = { freigabe, fahrzeugId: 'fz-1', stunden: 1, staende: [], art: 'kilometer' };
      const papiere = {
        stand: 's',
        fingerabdruck: 'f',
        huelle: 'h',
        inhalt: 'i',
        anzahl: 1,
        dateien: 0,
      };
      const zeiten = { alarmAm: 5, seit: 5, um: 5 };
      const person = { email: ANNA, name: 'x', funktion: 'admin', passwort: 'zehn Zeichen' };
      // One body for all calls, with the fields of each. Where names meet, the later part wins, so
      // the empty data at the end replaces any from before.
      const body = {
        ...leihe,
        ...papiere,
        ...angaben,
        ...zeiten,
        ...person,
        daten: {},
        bestaetigung: 'LÖSCHEN',
      };
      const { json, bytes } = await dienst.rufen(
        `${ruf}?tabelle=dateien&id=${eigene}&nr=0&seit=0&stand=s&freigabe=${freigabe}`,
        {
          token: ben,
          ...(ruf.startsWith('POST') && { body }),
          ...(ruf.startsWith('PUT') && { body: Uint8Array.of(9) }),
        },
      );
      // The name of the call goes along as the message, so that a failure tells which one gave
      // something away.
      expect(JSON.stringify(json), ruf).not.toContain(daten);
      expect([...bytes], ruf).not.toEqual([7]);
    }
  }
  // Nothing of Anna's was changed, removed or added either, though Ben wrote under the same
  // identifiers.
  expect(await stand()).toEqual(vorher);
});

/** A share of Anna's that Carla has taken. */
async function verliehen(): Promise<string> {
  // A third account, so that the borrower is neither the owner nor the one who tries all calls.
  const email = 'carla@example.org';
  const zeitraum = { ab: '2026-07-01', bis: '2026-07-20' };
  const { json } = await rufen('POST /freigabe/einladen', {
    body: { ...zeitraum, fahrzeugId: 'fz-1', email, nachweisArt: 'SBF See', bestaetigt: true },
  });
  // The invitation is for an address, so it is taken with a sign-in of that address. The code
  // comes from the answer of the call before.
  await dienst.rufen('POST /freigabe/annehmen', {
    token: await dienst.anmelden(email),
    body: { code: json['entwicklungsCode'] },
  });
  return String(json['id']);
}

/**
 * The checksum as lowercase hex digits, in the form in which a backup is announced and listed.
 */
function sha256(text: string): string {
  return createHash('sha256').update(text).digest('hex');
}
