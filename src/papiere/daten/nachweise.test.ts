/*
 * Checks proofs from creation to the overview of what runs out, with a person and a taken-over
 * kind of identity card ready for each test. The expected states depend on today's date in
 * `neueTuer`: an end on 2026-06-14 has passed and one on 2026-06-16 has not, so today must be the
 * 15th or 16th of that month. Moving that date breaks the counts here.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { angelegt, idVon, neuePerson, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';

let tuer: Daten;
let anna: string;
let pass: string;

beforeEach(async () => {
  tuer = neueTuer();
  anna = await neuePerson(tuer, 'Anna');
  pass = await idVon(tuer.nachweisartAusVorschlag('DE_PAUSWG_PERSONALAUSWEIS'));
});

// The end is one day before the issue in the first row. In the second, 30 February also sorts
// before the issue date, but the message must speak of the invalid date.
test.each([
  [
    { ausgestelltAm: '2026-05-10', gueltigBis: '2026-05-09' },
    { gueltigBis: 'Das Ablaufdatum liegt vor dem Ausstellungsdatum.' },
  ],
  [
    { ausgestelltAm: '2026-05-10', gueltigBis: '2026-02-30' },
    { gueltigBis: 'Bitte ein gültiges Datum eingeben.' },
  ],
  [{ datei: new File([], 'leer.pdf') }, { datei: 'Diese Datei ist leer.' }],
])('a proof with %o is refused', async (roh, fehler) => {
  expect(await tuer.nachweisAnlegen('person', anna, pass, roh)).toEqual({ ok: false, fehler });
  // A refusal must leave no record behind.
  expect(await tuer.speicher.anzahl('nachweise')).toBe(0);
});

test('a proof needs its owner and a visible kind for such owners', async () => {
  const impfung = await idVon(tuer.nachweisartAusVorschlag('EU_TOLLWUTIMPFUNG'));
  // Hides the kind for the attempts below. The second one, with an unknown person, therefore
  // breaks two rules, and the missing owner is the one reported.
  await tuer.nachweisartAendern(pass, { bezeichnung: 'Ausweis', ausgeblendet: 'ja' });
  const versuche = [
    [anna, ''],
    ['pe-weg', pass],
    [anna, impfung],
    [anna, pass],
  ] as const;
  // Each attempt is refused before a write, so running them at once does not mix them up.
  const antworten = await Promise.all(
    versuche.map(([id, art]) => tuer.nachweisAnlegen('person', id, art, {})),
  );
  expect(antworten.map((antwort) => !antwort.ok && antwort.fehler)).toEqual([
    { artId: 'Bitte zuerst die Art des Nachweises wählen.' },
    { allgemein: 'Dazu wurde nichts gefunden.' },
    { artId: 'Diese Art gilt nicht hierfür.' },
    { artId: 'Diese Art ist ausgeblendet.' },
  ]);
});

test('a full device is said at the scan, any other failure rejects', async () => {
  const anlegen = () => tuer.nachweisAnlegen('person', anna, pass, { datei: new Blob(['x']) });
  // Lack of room is known here by the name of the exception, as its message is empty.
  vi.spyOn(tuer.speicher, 'mehrereSpeichern')
    .mockRejectedValueOnce(new DOMException('', 'QuotaExceededError'))
    .mockRejectedValueOnce(new Error('Kaputt.'));
  expect(await anlegen()).toEqual({
    ok: false,
    fehler: { datei: 'Auf diesem Gerät ist nicht genug Speicherplatz frei.' },
  });
  await expect(anlegen()).rejects.toThrow('Kaputt.');
  // Neither of the two failed attempts may leave a scan that takes room.
  expect(await tuer.scansBelegung()).toEqual({ anzahl: 0, bytes: 0 });
});

test('a change carries the scan and the values of dropped rows along', async () => {
  // A `Blob` has no name, which is why the stored `dateiName` falls back to `Datei`. Its content
  // is 4 bytes long.
  const datei = new Blob(['Scan'], { type: 'image/png' });
  const id = await idVon(
    tuer.nachweisAnlegen('person', anna, pass, { nummer: 'L1', z1: 'Berg', datei }),
  );
  // No `felder` are sent, so the kind has no rows afterwards. It is hidden as well, which must not
  // stop changes to proofs that exist.
  await tuer.nachweisartAendern(pass, { bezeichnung: 'Ausweis', ausgeblendet: 'ja' });
  // Trimmed, the number is the old one, so no entry is written. The next change therefore has `nr`
  // 2 and not 3.
  expect(await tuer.nachweisAendern(id, { nummer: ' L1 ' })).toEqual({
    ok: true,
    id,
    geaendert: false,
  });
  // Just the number is sent; `z1` and the file values must come over from the entry before.
  await tuer.nachweisAendern(id, { nummer: 'L2' });
  expect((await tuer.nachweisLaden(id))?.aktuell).toMatchObject({
    nr: 2,
    werte: { nummer: 'L2', z1: 'Berg', dateiName: 'Datei', dateiTyp: 'image/png', dateiGroesse: 4 },
  });
  expect(await tuer.scansBelegung()).toEqual({ anzahl: 1, bytes: 4 });
});

test('a form that stood open undoes nothing that another window changed meanwhile', async () => {
  // Keeps the first entry, as a form would that was opened before the phone number was added.
  const gezeigt = (await tuer.personLaden(anna))?.aktuell;
  await tuer.personAendern(anna, { bezeichnung: 'Anna', telefon: '0431 123' });
  // The empty phone equals what the form showed, so it is no change by this user. Compared with
  // the current entry instead, it would delete 0431 123.
  await tuer.personAendern(anna, { bezeichnung: 'Anna Berg', telefon: '' }, gezeigt);
  expect((await tuer.personLaden(anna))?.aktuell).toMatchObject({
    nr: 3,
    werte: { bezeichnung: 'Anna Berg', telefon: '0431 123' },
  });
});

test('a renewed proof is silent, but not one for another country or another illness', async () => {
  const auto = await angelegt(tuer, 'auto', 'Bulli');
  // Empty keys are filled in order: Land becomes `z1` and Gekauft am `z2`.
  const felder = [
    { key: '', label: 'Land', typ: 'text', papier: '' },
    { key: '', label: 'Gekauft am', typ: 'datum', papier: '' },
  ];
  const art = { bezeichnung: 'Vignette', gehoertZu: 'fahrzeug', hatAblauf: 'ja', felder };
  const vignette = await idVon(tuer.nachweisartAnlegen(art));
  // Each purchase differs in number and in the date row, so neither may decide whether one proof
  // renews another. The text row `z1` does.
  const kaufen = (z1: string, gueltigBis: string, nummer: string) =>
    tuer.nachweisAnlegen('fahrzeug', auto, vignette, { z1, z2: gueltigBis, gueltigBis, nummer });
  const zahlen = async () => (await tuer.nachweisUebersicht())[auto];
  await kaufen('Österreich', '2026-06-16', 'A1');
  await kaufen('Schweiz', '2027-01-31', 'B1');
  // A1 ends soon and counts. The Swiss one runs longer but is for another country, so it does not
  // silence A1.
  expect(await zahlen()).toEqual({ abgelaufen: 0, bald: 1, unbekannt: 0 });
  // A2 has the same country and a later end, so A1 is renewed and the count falls from 1 to 0.
  await kaufen('Österreich', '2026-08-16', 'A2');
  expect(await zahlen()).toEqual({ abgelaufen: 0, bald: 0, unbekannt: 0 });
});

test('the papers of a lender are listed and counted among the own proofs, worst first', async () => {
  const boot = await angelegt(tuer, 'motorboot', 'Möwe');
  const hu = await idVon(tuer.nachweisartAusVorschlag('DE_HAUPTUNTERSUCHUNG'));
  // One valid, one expired and one without an end. The valid one renews the expired one.
  for (const gueltigBis of ['2027-01-01', '2026-06-14', '']) {
    await tuer.nachweisAnlegen('fahrzeug', boot, hu, { gueltigBis });
  }
  await tuer.nachweisAnlegen('person', anna, pass, { gueltigBis: '2030-01-01' });
  const datei = {
    name: 'police.pdf',
    mime: 'application/pdf',
    groesse: 1,
    inhalt: new Blob(['P']),
  };
  const police = {
    art: { bezeichnung: 'Police', hatAblauf: true },
    werte: { gueltigBis: '2026-07-01' },
    datei,
  };
  // Papers of a lender lie in a setting under the id of the vehicle. The first entry is
  // deliberately not a paper: it must not break the list, and it appears there with an empty name.
  await tuer.einstellungSchreiben({
    id: `leihpapiere-${boot}`,
    am: '2026-06-01',
    papiere: ['Unsinn', police],
  });

  const liste = await tuer.nachweiseListe('fahrzeug', boot);
  expect(liste.map(({ art, status }) => `${nameVon(art)} ${status.status}`)).toEqual([
    'Police bald',
    'Hauptuntersuchung (HU) unbekannt',
    ' unbefristet',
    'Hauptuntersuchung (HU) gueltig',
    // Renewed, so it presses nobody any more.
    'Hauptuntersuchung (HU) abgelaufen',
  ]);
  // The expired inspection is renewed and the nameless paper is open-ended, so neither counts.
  // What remains is the policy as `bald` and the inspection without an end as `unbekannt`.
  expect(await tuer.nachweisUebersicht()).toEqual({
    [boot]: { abgelaufen: 0, bald: 1, unbekannt: 1 },
    [anna]: { abgelaufen: 0, bald: 0, unbekannt: 0 },
  });
  // The number is the place in `papiere`, where the unusable entry holds 0 and the policy 1.
  // Skipping bad entries while numbering would shift it.
  expect(await tuer.leihPapierDatei(boot, 1)).toEqual(datei);
  expect(await tuer.leihPapierStand(boot)).toEqual({
    da: true,
    am: '2026-06-01',
    anzahl: 2,
    vollstaendig: true,
    status: null,
  });
});
