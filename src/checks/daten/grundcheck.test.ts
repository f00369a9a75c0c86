/*
 * Tests how a vehicle is compared with what its home country requires. The Daten under test is
 * complete, while the research service is played and the clock can be moved on. Usually biber()
 * prepares a boat with a home and an answer, the test starts a check, then changes the vehicle,
 * its home or the time, and reads the view again. The answer of the service stays as it was, and
 * the comparison follows the present entries.
 */
import { expect, test } from 'vitest';
import { angelegt, gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { gepruefterOrt } from '../../orte/daten/beispiele/orte.ts';
import { rechercheantwort, tuerMitDienst } from '../beispiele/recherche.ts';

/**
 * The text holds name, amount and reference between bars: "Rettungsweste | 1 | je Person" asks for
 * one life jacket per person.
 */
const anforderung = (requirement: string, proofKey = 'Ausrüstung') => ({
  requirement,
  proofKey,
  subjectKey: 'vehicle',
  subjectType: 'Fahrzeug',
});

/**
 * A home takes two steps: a berth is created at the place, then the vehicle is assigned to it. A
 * second call moves the vehicle to the new berth.
 */
async function zuhause(tuer: Daten, fahrzeugId: string, ortId: string): Promise<void> {
  const standortId = await idVon(tuer.standortAnlegen(ortId, { bezeichnung: 'Steg 3' }));
  gelungen(await tuer.fahrzeugStandortSetzen(fahrzeugId, standortId));
}

/** The motor boat Biber, at home in Kappeln, without seats. */
async function biber() {
  const umgebung = await tuerMitDienst();
  const { tuer, dienst } = umgebung;
  // The service looks this function up at each call, so a test can put another answer in its place
  // before it starts a check.
  dienst.antwort = () => ({
    antwort: rechercheantwort(anforderung('Rettungsweste | 1 | je Person')),
  });
  const id = await angelegt(tuer, 'motorboot', 'Biber');
  // Without further details the place lies in Germany, which the tests rely on as the first home
  // country.
  await zuhause(tuer, id, await gepruefterOrt(tuer, 'Kappeln'));
  return { ...umgebung, id };
}

test('an answer is asked for once and compared anew with every entry', async () => {
  const { tuer, id, anfragen, uhr } = await biber();
  const check = gelungen(await tuer.grundcheckStarten(id));
  // Reads the view anew at each call, so the same check can be seen before and after a change to
  // the boat.
  const zeile = async () => (await tuer.grundcheckAnsicht(id))?.zeilen[0];
  expect(await zeile()).toMatchObject({
    status: 'unklar',
    text: '„Rettungsweste“: 1 je Person. Am Fahrzeug sind die Plätze nicht eingetragen, deshalb lässt sich die Menge nicht rechnen.',
  });
  // Thirty hours alone do not make a check out of date. The changes to the boat further down do.
  uhr.weiter({ stunden: 30 });
  expect((await tuer.grundcheckAnsicht(id))?.gewaehlt).toMatchObject({
    id: check.id,
    veraltet: false,
    land: 'Deutschland',
  });
  // Four seats at one jacket per person make four, and four are entered, hence "4 von 4".
  gelungen(await tuer.fahrzeugAendern(id, { bezeichnung: 'Biber', plaetze: '4' }));
  const westen = { bezeichnung: 'Rettungsweste', anzahl: '4' };
  gelungen(await tuer.komponenteAnlegen(id, null, 'sonstiges', westen));
  expect(await zeile()).toMatchObject({
    status: 'vorhanden',
    text: '„Rettungsweste“: 4 von 4 (1 je Person, 4 Plätze) eingetragen.',
  });
  expect((await tuer.grundcheckAnsicht(id))?.checks).toMatchObject([{ veraltet: true }]);
  // The row has changed from "unklar" to "vorhanden" without a second request to the service.
  expect(anfragen).toHaveLength(1);
  expect(anfragen[0]).toMatchObject({ art: 'grund', anfrage: { persons: [] } });
  expect((await tuer.grundcheckListe(id)).map((satz) => satz.id)).toEqual([check.id]);
  // The check must not turn up among the rules.
  expect(await tuer.regelnListe()).toEqual([]);
  // A check belongs to its vehicle, so its id finds nothing when another boat is asked for.
  const anderes = await angelegt(tuer, 'motorboot', 'Otter');
  expect((await tuer.grundcheckAnsicht(anderes, check.id))?.gewaehlt).toBeNull();
});

test('a paper that expires is missing from the next day on', async () => {
  const { tuer, dienst, id, uhr } = await biber();
  const hu = anforderung('Hauptuntersuchung | 1 | je Fahrzeug', 'Papier');
  dienst.antwort = () => ({ antwort: rechercheantwort(hu) });
  gelungen(await tuer.grundcheckStarten(id));
  const artId = await idVon(tuer.nachweisartAusVorschlag('DE_HAUPTUNTERSUCHUNG'));
  const datei = new File(['x'], 'hu.jpg');
  // Valid until today still counts today. The clock then moves on by one day, and the same paper
  // is missing.
  await tuer.nachweisAnlegen('fahrzeug', id, artId, { gueltigBis: tuer.heute(), datei });
  const status = async () => (await tuer.grundcheckAnsicht(id))?.zeilen[0]?.status;
  expect(await status()).toBe('vorhanden');
  uhr.weiter({ stunden: 24 });
  expect(await status()).toBe('fehlt');
});

test('the home country is that of the area, else that of the place, or it says why there is none', async () => {
  const { tuer, id } = await biber();
  expect(await tuer.heimatland(id)).toMatchObject({
    land: 'Deutschland',
    herkunft: 'gebiet',
    standortName: 'Steg 3',
  });
  // These places are entered by hand and have no area from a map, so the country can only come
  // from the place itself.
  const ungeprueft = async (land: string) => {
    const ort = { bezeichnung: `Hafen ${land}`, land };
    await zuhause(tuer, id, await idVon(tuer.ortAnlegen(ort)));
    return tuer.heimatland(id);
  };
  expect(await ungeprueft('Dänemark')).toMatchObject({ land: 'Dänemark', herkunft: 'ort' });
  // With no country the name is typed as "Hafen " with a blank at its end. The message shows it
  // without the blank.
  expect(await ungeprueft('')).toMatchObject({
    land: null,
    grund: expect.stringContaining('„Hafen“ ist das Land nicht bekannt'),
  });
  // Without a home the view still comes, with the reason and no request, and a start is refused
  // for want of data.
  gelungen(await tuer.fahrzeugStandortSetzen(id, null));
  expect(await tuer.grundcheckAnsicht(id)).toMatchObject({
    heimat: { grund: 'Es ist noch kein Heimatstandort gewählt.' },
    anfrage: null,
    fehler: [expect.stringContaining('Heimatland')],
  });
  expect(await tuer.grundcheckStarten(id)).toMatchObject({ ok: false, art: 'daten' });
});

test('a check of the former home country says so and keeps the names confirmed for it', async () => {
  const { tuer, id } = await biber();
  gelungen(await tuer.grundcheckStarten(id));
  gelungen(await tuer.komponenteAnlegen(id, null, 'sonstiges', { bezeichnung: 'Schwimmweste' }));
  // Confirmed for Germany while the boat is still at home there. The addition in brackets does not
  // keep it from matching the plain "Rettungsweste" of the answer.
  const punkt = { art: 'ausruestung', punkt: 'Rettungsweste (100 N)', land: 'Deutschland' };
  gelungen(await tuer.grundcheckZuordnen(id, { ...punkt, ziel: 'Schwimmweste' }));
  const ort = await gepruefterOrt(
    tuer,
    'Aarhus',
    { country: 'Dänemark', country_code: 'dk' },
    '56',
  );
  await zuhause(tuer, id, ort);
  const ansicht = await tuer.grundcheckAnsicht(id);
  // The check was made for Germany, so the names confirmed for Germany still apply to it after the
  // move to Denmark. The one Schwimmweste is therefore counted.
  expect(ansicht?.gewaehlt).toMatchObject({ landWechsel: true, veraltet: true });
  expect(ansicht?.zeilen[0]).toMatchObject({ zugeordnet: ['Schwimmweste'], ist: 1 });
});

test('a name is confirmed for the kind and the country, and only one that is entered', async () => {
  const { tuer, id } = await biber();
  // Rettungsweste is entered as well, so that the last case below fails because the names are
  // equal and not because the entry is missing.
  for (const bezeichnung of ['Schwimmweste', 'Rettungsweste', 'Ring']) {
    gelungen(await tuer.komponenteAnlegen(id, null, 'sonstiges', { bezeichnung }));
  }
  // The doubled and outer blanks and the brackets are gone in what is stored, as the list further
  // down shows.
  const punkt = { art: 'x', punkt: ' Rettungsweste  (100 N)', land: ' Deutschland ' };
  // "schwimmweste" fails by its small first letter alone: the name has to be written just as it is
  // entered.
  const faelle: [object, string][] = [
    [{ land: '' }, 'Das Land des Checks ist nicht bekannt.'],
    [{ punkt: '(100 N)' }, 'Der Punkt hat keinen Namen.'],
    [{ ziel: ' ' }, 'Bitte wähle aus, wie dieser Punkt bei dir heißt.'],
    [
      { ziel: 'schwimmweste' },
      '„schwimmweste“ ist am Fahrzeug nicht eingetragen. Wähle einen Eintrag aus der Liste.',
    ],
    [{ ziel: 'Rettungsweste' }, 'Das ist schon derselbe Name. Eine Zuordnung ist nicht nötig.'],
  ];
  for (const [p, allgemein] of faelle) {
    // The case is spread last over a valid assignment, so each one fails for the field it
    // replaces.
    const ergebnis = await tuer.grundcheckZuordnen(id, { ...punkt, ziel: 'Ring', ...p });
    expect(ergebnis, allgemein).toMatchObject({ ok: false, fehler: { allgemein } });
  }
  // Three at once, with one name twice: no write may be lost, and the repeated name is kept once.
  await Promise.all(
    ['Schwimmweste', 'Ring', 'Ring'].map((ziel) => tuer.grundcheckZuordnen(id, { ...punkt, ziel })),
  );
  expect(await tuer.zuordnungenListe()).toMatchObject([
    { punkt: 'Rettungsweste', namen: ['Schwimmweste', 'Ring'], land: 'Deutschland' },
  ]);
  gelungen(await tuer.grundcheckZuordnungAufheben(id, { ...punkt, ziel: 'Ring' }));
  expect(await tuer.zuordnungenListe()).toMatchObject([{ namen: ['Schwimmweste'] }]);
  // Without a target, what is left for this point goes, and no empty entry stays behind.
  gelungen(await tuer.grundcheckZuordnungAufheben(id, punkt));
  expect(await tuer.zuordnungenListe()).toEqual([]);
});

test('a vehicle that is given away, or whose lending has ended, is not checked any more', async () => {
  const { tuer, id, anfragen } = await biber();
  const satz = await tuer.speicher.holen('fahrzeuge', id);
  // Written straight into the store to set a state of lending directly. It starts from the vehicle
  // as first read, so the end date of one call does not linger in the next.
  const leihe = async (geliehen: object) =>
    tuer.speicher.speichern('fahrzeuge', { ...satz, geliehen } as never);
  await leihe({ freigabeId: 'fr-1', beendetAm: '2026-06-01' });
  expect(await tuer.grundcheckStarten(id)).toMatchObject({ ok: false, art: 'leihe' });
  // A lending that has ended is noticed before the service is asked.
  expect(anfragen).toEqual([]);
  await leihe({ freigabeId: 'fr-1' });
  gelungen(await tuer.grundcheckStarten(id));
  // While the lending runs, its id goes along with the request.
  expect(anfragen).toMatchObject([{ freigabe: 'fr-1' }]);
  // This copy has no lending in it, so the refusal comes from the handing over alone.
  await tuer.speicher.speichern('fahrzeuge', { ...satz, abgabe: {} } as never);
  expect(await tuer.grundcheckStarten(id)).toMatchObject({
    fehler: { allgemein: 'Dieses Fahrzeug ist abgegeben.' },
  });
});
