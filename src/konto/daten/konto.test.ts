/*
 * Signs devices in and out at one running test service and checks what they keep, show and report,
 * with a working network, with none, and with one that answers wrongly. The service starts once
 * and is shared by the tests, while beforeEach supplies a fresh device. Tests that need their own
 * clock or requests build a device through neuesGeraet and pass the replacement in. Late answers
 * are played by zuSpaet, which holds one request back until another account has signed in.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { Testdienst } from '../../../dienst/beispiele/dienst.ts';
import { gelungen, neueTuer, offenesFach } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import type { DatenOptionen } from '../../kern/daten/daten.ts';
import { kontoAnfrageStandard } from './anfrage.ts';

/**
 * The service starts with this address among its first admins, which is why the role tests expect
 * 'admin' for it.
 */
const ANNA = 'anna@example.org';
const KEINE_ANTWORT = { allgemein: 'Der Dienst hat nicht geantwortet.' };

let dienst: Testdienst;
let geraet: Daten;

beforeAll(async () => {
  dienst = await Testdienst.starten({ ersteAdmins: [ANNA] });
});
afterAll(() => dienst.beenden());
beforeEach(async () => {
  geraet = await neuesGeraet();
});

/**
 * The options are spread last, so a test can replace the storage too. The address is saved with a
 * /konto/ tail, and so passes through the same check as one typed on a page.
 */
async function neuesGeraet(optionen: DatenOptionen = {}): Promise<Daten> {
  const tuer = neueTuer(undefined, { geheimfach: offenesFach(), ...optionen });
  gelungen(await tuer.kontoDienstSpeichern(`${dienst.adresse}/konto/`));
  return tuer;
}

/**
 * The test service hands the code back in its answer, so no mail has to be read.
 */
async function anmelden(tuer: Daten, email = ANNA): Promise<void> {
  const { entwicklungsCode } = gelungen(await tuer.kontoCodeAnfordern({ email }));
  gelungen(await tuer.kontoCodePruefen({ email, code: entwicklungsCode }));
}

test('a device signs in, is listed, and is signed out by another one', async () => {
  const zweites = await neuesGeraet();
  await anmelden(geraet);
  await anmelden(zweites);
  const liste = await geraet.kontoGeraete();
  if (!liste.ok) throw new Error(liste.fehler);
  const anderes = liste.geraete.find(({ eigenes }) => !eigenes);
  expect(anderes?.name).toBe(await zweites.kontoGeraetName());
  expect(await geraet.kontoGeraetAbmelden(anderes?.kennung)).toMatchObject({ ok: true });
  // Written before the device asks about its session, to show that the refusal takes the sign-in
  // and leaves the keyword.
  await zweites.rcSchreiben({ geheimWort: 'ein Schlüsselwort' });
  expect(await zweites.kontoSitzungPruefen()).toMatchObject({
    angemeldet: false,
    abgelaufen: true,
  });
  // The service has ended the sign-in, and nothing else.
  expect(await zweites.rcGeraet()).toMatchObject({ geheimWort: 'ein Schlüsselwort' });
  expect((await zweites.kontoEinstellung()).angemeldet).toBe(false);
});

test('a new device learns at its sign-in that the others have a keyword', async () => {
  await anmelden(geraet, 'cleo@example.org');
  // Cleo signs in nowhere else in these tests, so this device finds no earlier one. Once it has a
  // keyword and has run the synchronisation, the second device is told 'erstesWort' instead.
  expect(await geraet.abgleichRuhe()).toBe('erster');
  await geraet.geheimWortSetzen('Sturmvogel 7');
  gelungen(await geraet.abgleichAusfuehren());
  const zweites = await neuesGeraet();
  await anmelden(zweites, 'cleo@example.org');
  expect(await zweites.abgleichRuhe()).toBe('erstesWort');
});

test('no page sees the token', async () => {
  await anmelden(geraet);
  const { kontoToken } = await geraet.rcGeraet();
  expect(kontoToken).toHaveLength(43);
  // The whole object is searched as text, so a token in a field added later would be found as
  // well.
  expect(JSON.stringify(await geraet.kontoEinstellung())).not.toContain(kontoToken);
});

test('all that is wrong is told at once, and asks nobody', async () => {
  const kontoAnfrage = vi.fn();
  const tuer = await neuesGeraet({ kontoAnfrage });
  expect(await tuer.kontoCodePruefen({ email: 'anna@', code: '12345' })).toEqual({
    ok: false,
    fehler: {
      email: 'Das ist keine gültige E-Mail-Adresse.',
      code: 'Der Code besteht aus sechs Ziffern.',
    },
  });
  expect(await tuer.kontoLoeschen({ bestaetigung: 'weg' })).toMatchObject({
    fehler: { bestaetigung: 'Zum Löschen bitte das Wort LÖSCHEN eintippen.' },
  });
  // Covers both calls above and the saving of the address in neuesGeraet, since all of them went
  // through this device.
  expect(kontoAnfrage).not.toHaveBeenCalled();
});

test('without a network the device signs out, and keeps nothing secret', async () => {
  let netz = true;
  const tuer = await neuesGeraet({
    kontoAnfrage: (...anfrage) =>
      netz ? kontoAnfrageStandard(...anfrage) : Promise.reject(new TypeError('Failed to fetch')),
  });
  await anmelden(tuer);
  await tuer.rcSchreiben({ geheimWort: 'ein Schlüsselwort', leihSchluessel: { privat: 'p' } });
  netz = false;
  expect(await tuer.kontoSitzungPruefen()).toMatchObject({ ok: false, offline: true });
  // The service could not be told, which serverAbgemeldet reports, but the device finishes its own
  // part regardless.
  expect(await tuer.kontoAbmelden()).toEqual({ ok: true, serverAbgemeldet: false });
  expect(await tuer.geheimfach.alles()).toEqual({});
});

test('a network that answers with a page of its own changes nothing, and no success is told', async () => {
  let fremd = false;
  const tuer = await neuesGeraet({
    kontoAnfrage: (...anfrage) => (fremd ? Promise.resolve({}) : kontoAnfrageStandard(...anfrage)),
  });
  await anmelden(tuer);
  expect(await tuer.rolleAktualisieren()).toEqual({ rolle: 'admin', geaendert: true });
  // Taken after the role has been noted, so the comparison at the end covers the role and its time
  // along with the sign-in.
  const vorher = await tuer.rcGeraet();
  fremd = true;
  // Carries every field the four calls need, so that none fails on its input before a request is
  // made. The lower-case 'löschen' passes the check of the confirmation for the same reason.
  const wer = { email: ANNA, code: '123456', passwort: 'zehn Zeichen' };
  for (const antwort of [
    await tuer.kontoCodeAnfordern(wer),
    await tuer.kontoCodePruefen(wer),
    await tuer.kontoAnmelden(wer),
    await tuer.kontoPasswortSetzen(wer),
    await tuer.kontoLoeschen({ bestaetigung: 'löschen' }),
  ]) {
    expect(antwort).toMatchObject({ ok: false, fehler: KEINE_ANTWORT });
  }
  // Forced, because the role was noted a moment ago and would otherwise be returned without
  // asking.
  expect(await tuer.rolleAktualisieren(true)).toEqual({ rolle: 'admin', geaendert: false });
  expect(await tuer.kontoSitzungPruefen()).toMatchObject({ ok: false, angemeldet: true });
  expect(await tuer.rcGeraet()).toEqual(vorher);
});

describe('an answer that comes after the next sign-in', () => {
  /** Signs Anna in and asks; the answer to that comes only once Ben is signed in in her place. */
  async function zuSpaet<E>(pfad: string, fragen: (tuer: Daten) => Promise<E>) {
    const uhr = new Uhr();
    const offene: { ja: (antwort: unknown) => void; nein: (fehler: unknown) => void }[] = [];
    const tuer = await neuesGeraet({
      jetzt: uhr.jetzt,
      // Only the first request to this path is held. Once one is waiting, everything goes through,
      // so the sign-out and Ben's sign-in are not blocked by it.
      kontoAnfrage: (...anfrage) =>
        offene.length > 0 || !anfrage[0].endsWith(pfad)
          ? kontoAnfrageStandard(...anfrage)
          : new Promise((ja, nein) => void offene.push({ ja, nein })),
    });
    await anmelden(tuer);
    const ergebnis = fragen(tuer);
    // The question must have left the device before Anna signs out, or it would not be asked in
    // her name.
    await expect.poll(() => offene).toHaveLength(1);
    await tuer.kontoAbmelden();
    // kontoStufe tells sign-ins apart by kontoSeit, so the clock has to move between the two.
    uhr.weiter({ minuten: 1 });
    await anmelden(tuer, 'ben@example.org');
    // The pending result travels inside an object. Returned on its own it would be awaited here,
    // and the test could never settle it.
    return { tuer, ergebnis, ...offene[0] };
  }

  test('a refusal ends the sign-in that it was for, not the one that stands', async () => {
    const { tuer, nein, ergebnis } = await zuSpaet('/konto/ich', (t) => t.kontoSitzungPruefen());
    nein?.(Object.assign(new Error('Abgelaufen.'), { status: 401 }));
    expect(await ergebnis).toMatchObject({ angemeldet: true, email: 'ben@example.org' });
    expect((await tuer.kontoEinstellung()).angemeldet).toBe(true);
  });

  test('a role belongs to who asked for it', async () => {
    const { tuer, ja, ergebnis } = await zuSpaet('/konto/stufe', (t) => t.kontoStufe());
    // An admin role for Anna that arrives while Ben is signed in: kontoStufe finds another
    // kontoSeit and writes nothing.
    ja?.({ ok: true, rolle: 'admin' });
    await ergebnis;
    expect(await tuer.rolle()).toBeNull();
  });
});

test('the role is asked for twice a day, and never taken over by the next account', async () => {
  const uhr = new Uhr();
  const kontoAnfrage = vi.fn(kontoAnfrageStandard);
  const tuer = await neuesGeraet({ jetzt: uhr.jetzt, kontoAnfrage });
  await anmelden(tuer);
  const fragen = () =>
    kontoAnfrage.mock.calls.filter(([url]) => url.endsWith('/konto/stufe')).length;
  await tuer.rolleAktualisieren();
  // 719 minutes after the first answer it still counts. One minute later the age is exactly twelve
  // hours, which is no longer below the limit, so the second request goes out.
  uhr.weiter({ minuten: 12 * 60 - 1 });
  await tuer.rolleAktualisieren();
  expect(fragen()).toBe(1);
  uhr.weiter({ minuten: 1 });
  await tuer.rolleAktualisieren();
  expect(fragen()).toBe(2);
  await anmelden(tuer, 'ben@example.org');
  expect(await tuer.rolle()).toBeNull();
});

test("another service's address signs out, the same one doesn't", async () => {
  await anmelden(geraet);
  const { dienstUrl } = await geraet.kontoEinstellung();
  expect(await geraet.kontoDienstSpeichern(dienstUrl)).toEqual({ ok: true, abgemeldet: false });
  // Null selects the built-in address, which differs from that of the test service, so the sign-in
  // is dropped.
  expect(await geraet.kontoDienstSpeichern(null)).toEqual({ ok: true, abgemeldet: true });
  expect(await geraet.kontoEinstellung()).toMatchObject({
    eigeneAdresse: false,
    angemeldet: false,
  });
});

// Each row pairs an answer with the expected message, and an empty message means the connection is
// good. In the third row the tables are reported missing too, yet only the database is named, as
// nothing can be said of tables without it.
test.each([
  [{ ok: true, dienst: 'drovalin-konto', entwicklung: true, mail: false, abgleich: true }, ''],
  [
    { ok: true, dienst: 'etwas anderes' },
    'Unter dieser Adresse läuft kein Konto-Dienst von Drovalin.',
  ],
  [
    { ok: true, dienst: 'drovalin-konto', datenbank: false, tabellen: false, pepper: false },
    'Der Dienst läuft, aber die Datenbank ist nicht verbunden und das Geheimnis PASSWORT_PEPPER fehlt oder ist zu kurz.',
  ],
  [null, 'Der Dienst antwortet nicht. Prüfe die Adresse und das Netz.'],
])('the test of the connection reads %o', async (antwort, fehler) => {
  // The null row stands for a request that fails, not for a service that answers null.
  const holeJson = () => (antwort ? Promise.resolve(antwort) : Promise.reject(new Error('503')));
  const tuer = await neuesGeraet({ holeJson });
  expect(await tuer.kontoVerbindung()).toMatchObject({ ok: !fehler, fehler });
});
