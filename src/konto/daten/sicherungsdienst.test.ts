/*
 * Runs backup, emptying and deletion against a real test service that is started once for all
 * tests here. Before each test a new device signs in with an address of its own, so the tests
 * share the service but no account. `netz` stands between the service and the device: it gets the
 * path and the genuine answer and returns what the device is to see. The request has reached the
 * service by then, so a falsified answer shows what the device believes, not what the service has
 * done.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { Testdienst } from '../../../dienst/beispiele/dienst.ts';
import { gelungen, neuePerson, neueTuer, offenesFach } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { MAX_SICHERUNG_BYTES } from '../regeln/abgleich.ts';
import { kontoAnfrageStandard } from './anfrage.ts';

const WORT = 'Notfallwort';

let dienst: Testdienst;
let tuer: Daten;
/** What the network makes of an answer. */
let netz: (pfad: string, antwort: object) => object;

beforeAll(async () => {
  dienst = await Testdienst.starten();
});
afterAll(() => dienst.beenden());
beforeEach(async () => {
  // Reset before the sign-in below, which would otherwise run through whatever the test before has
  // left in `netz`.
  netz = (_, antwort) => antwort;
  tuer = neueTuer(undefined, {
    geheimfach: offenesFach(),
    // The arrow function looks up `netz` at each request, so a test can exchange it while the
    // device is running.
    kontoAnfrage: async (url, methode, token, body) =>
      netz(new URL(url).pathname, await kontoAnfrageStandard(url, methode, token, body)),
  });
  await tuer.starten();
  gelungen(await tuer.kontoDienstSpeichern(dienst.adresse));
  const email = `${crypto.randomUUID()}@example.org`;
  const { entwicklungsCode } = gelungen(await tuer.kontoCodeAnfordern({ email }));
  gelungen(await tuer.kontoCodePruefen({ email, code: entwicklungsCode }));
});

test('a backup goes to the service in parts and comes back whole', async () => {
  // A UUID has 36 characters, so the note is 1,440,000 characters long. That makes the backup big
  // enough for the three parts expected below.
  await neuePerson(tuer, 'Anna', { notiz: crypto.randomUUID().repeat(40_000) });
  expect(await tuer.sicherungZumDienst('kurz')).toMatchObject({
    fehler: { schluessel: 'Das Schlüsselwort braucht mindestens 8 Zeichen.' },
  });
  const texte: string[] = [];
  const gesichert = gelungen(await tuer.sicherungZumDienst(WORT, (text) => texte.push(text)));
  expect(gesichert.zahlen).toMatchObject({ personen: 1 });
  expect(texte.at(-1)).toBe('Hochladen: Teil 3 von 3 …');
  const [sicherung] = gelungen(await tuer.sicherungListeVomDienst()).sicherungen;
  const geladen = gelungen(await tuer.sicherungVomDienstLaden(sicherung?.id ?? ''));
  expect(geladen.bytes).toHaveLength(gesichert.groesse);
  const gelesen = await tuer.sicherungLesen(geladen.bytes, WORT);
  expect(gelesen.kopf.tabellen['personen']).toHaveLength(1);

  const id = sicherung?.id ?? '';
  // Only the parts are falsified. The list still comes through as it is, so the size and checksum
  // to compare with are the true ones.
  const verfaelscht = (daten: string) => (pfad: string, antwort: object) =>
    pfad === '/sicherung/teil' ? { ...antwort, daten } : antwort;
  // Four base64 characters stand for three bytes. Three such parts give 9 bytes, far fewer than
  // the list states, and the length check refuses them.
  netz = verfaelscht('AAAA');
  expect(await tuer.sicherungVomDienstLaden(id)).toMatchObject({
    fehler: { allgemein: expect.stringContaining('nicht vollständig') },
  });
  // Here the first four characters are exchanged for four others. The length stays right, so only
  // the checksum can notice it.
  netz = (pfad, antwort) =>
    pfad === '/sicherung/teil'
      ? { daten: String(Reflect.get(antwort, 'daten')).replace(/^..../, 'AAAA') }
      : antwort;
  expect(await tuer.sicherungVomDienstLaden(id)).toMatchObject({
    fehler: { allgemein: expect.stringContaining('beschädigt') },
  });
  netz = (_, antwort) => antwort;
  gelungen(await tuer.sicherungVomDienstLoeschen(id));
  expect(await tuer.sicherungVomDienstLaden(id)).toMatchObject({
    fehler: { allgemein: 'Diese Sicherung gibt es beim Dienst nicht mehr.' },
  });
});

test('a backup that is too large is never sent', async () => {
  const { bytes, ...uebrige } = await tuer.sicherungErzeugen();
  // Only the stated size is raised, to one byte above the limit. Rounded for the message both
  // sizes read 8 MB, which is why the text names the same figure twice.
  tuer.sicherungErzeugen = async () => ({ ...uebrige, bytes, groesse: MAX_SICHERUNG_BYTES + 1 });
  expect(await tuer.sicherungZumDienst(WORT)).toMatchObject({
    fehler: {
      allgemein: expect.stringMatching(/zu groß für den Dienst \(8 MB, erlaubt sind 8 MB/),
    },
  });
});

test('emptying the service leaves the device, and the next run sends everything again', async () => {
  await neuePerson(tuer, 'Anna');
  // The number sent by the first run is kept. When the run after the emptying reaches it again, no
  // record has been taken for already sent.
  const { gesendet } = gelungen(await tuer.abgleichAusfuehren());
  expect(await tuer.abgleichLeeren({ bestaetigung: 'weg' })).toMatchObject({ ok: false });
  // A page in place of the service has emptied nothing.
  netz = () => ({});
  expect(await tuer.abgleichLeeren({ bestaetigung: 'loeschen' })).toMatchObject({ ok: false });
  expect((await tuer.abgleichLesen()).letzter).not.toBeNull();
  netz = (_, antwort) => antwort;
  gelungen(await tuer.abgleichLeeren({ bestaetigung: ' loeschen ' }));
  expect(await tuer.abgleichLesen()).toMatchObject({ letzter: null, epoche: null, konflikte: [] });
  expect(gelungen(await tuer.abgleichAusfuehren())).toMatchObject({ gesendet });
});

test('all data is deleted here only when the service has deleted its part', async () => {
  await neuePerson(tuer, 'Anna');
  const wort = { bestaetigung: 'LÖSCHEN' };
  netz = () => ({});
  expect(await tuer.allesLoeschenMitDienst(wort)).toMatchObject({ ok: false });
  expect(await tuer.speicher.anzahl('personen')).toBe(1);
  netz = (_, antwort) => antwort;
  // The token is read now because the deletion takes it off the device. At the end it serves to
  // ask the service whether the sign-in is over there too.
  const { kontoToken: token, kontoEmail } = await tuer.rcGeraet();
  // The page was built for somebody who is no longer signed in here.
  const anderes = { ...wort, email: 'ben@example.org' };
  const tun = ['allesLoeschenMitDienst', 'abgleichLeeren', 'kontoLoeschen'] as const;
  for (const was of tun) {
    expect(await tuer[was](anderes)).toMatchObject({
      fehler: {
        allgemein: expect.stringContaining(`ist auf diesem Gerät ${kontoEmail} angemeldet`),
      },
    });
  }
  expect(await tuer.speicher.anzahl('personen')).toBe(1);
  gelungen(await tuer.allesLoeschenMitDienst({ ...wort, email: kontoEmail ?? '' }));
  expect(await tuer.speicher.anzahl('personen')).toBe(0);
  expect(await tuer.istAngemeldet()).toBe(false);
  expect(await dienst.rufen('GET /konto/ich', { token: token ?? '' })).toMatchObject({
    status: 401,
  });
});
