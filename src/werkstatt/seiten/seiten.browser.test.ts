/*
 * Walks through the workshop pages in a browser: deadlines, faults, jobs, components, addresses
 * and reports. The tests begin with a car whose odometer and clock are set, so that due dates and
 * distances can be worked out by hand. Some steps go through the forms, others through tuer, which
 * stands for data that already exists or for a second window. What counts is what the pages show
 * afterwards and what is stored.
 */
import { expect, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import {
  absenden,
  ausfuellen,
  finde,
  gemeldet,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
} from '../../anwendung/beispiele/seiten.ts';
import { angelegt, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';

/**
 * The expected results rest on these two figures: today is 20.02.2026 and the odometer stands at
 * 22,000 km.
 */
async function auto() {
  const uhr = new Uhr('2026-02-20T12:00');
  const tuer = neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt }));
  const fz = await angelegt(tuer, 'auto', 'Kombi');
  const zaehlerId = await idVon(
    tuer.zaehlerAnlegen(fz, null, 'strecke', { bezeichnung: 'Kilometerstand' }),
  );
  await idVon(tuer.zaehlerStandEintragen(zaehlerId, { wert: '22000' }));
  return { tuer, fz, zaehlerId };
}

/**
 * Headings of the sections that have the columns as a later sibling, that is, the notices above
 * the vehicle's own details. It is a function because the page changes between calls.
 */
const vorDemFahrzeug = () => texte('main > section:has(~ .spalten) > h2');

test('an oil change falls due by its counter, shows in the list, and is done', async () => {
  const { tuer, fz, zaehlerId } = await auto();
  await oeffnen(`#/fahrzeug/${fz}/frist/neu`);
  // Numbers are typed the German way, with a point for thousands and a comma for decimals. The
  // interval is one month or 10,000 km, whichever comes first.
  await absenden({
    bezeichnung: 'Ölwechsel',
    kalenderWert: '1',
    zaehlerId,
    zaehlerWert: '10.000',
    vorwarnTage: '7',
    vorwarnZaehler: '500',
    zuletztAm: '2026-01-31',
    zuletztStand: '12345,6',
  });
  await gemeldet('Frist angelegt.');
  // Read after the message, when the app has moved on from the form to the page of the new
  // deadline.
  const frist = location.hash;
  const stand = () => texte('.chip, .statuszeile');
  // One month after 31.01. is 28.02., as February has no 31st; that is 8 days away and still
  // outside the 7 days of warning. By distance it is due at 12,345.6 + 10,000 = 22,345.6 km, which
  // leaves 345.6 km and is inside the 500 km. So the counter alone causes "Bald fällig".
  expect(stand()).toEqual([
    'Bald fällig',
    'Zeit: fällig am 28.02.2026 (in 8 Tagen)',
    'Zähler: fällig bei 22.345,6 km, noch 345,6 km',
  ]);

  // 22,346 − 22,345.6 gives 0.4 km over the limit, while by date the deadline is still running.
  // One of the two is enough to make it overdue.
  await tuer.zaehlerStandEintragen(zaehlerId, { wert: '22346' });
  await oeffnen('#/fahrzeuge');
  expect(texte('.chip')).toEqual(['1 Frist überfällig']);
  await oeffnen(`#/fahrzeug/${fz}`);
  expect(vorDemFahrzeug()).toEqual(['Fristen']);
  expect(finde(`a[href="${frist}"]`).textContent).toBe(
    'Ölwechsel Zähler: um 0,4 km überschritten (fällig war bei 22.345,6 km) Überfällig',
  );

  await oeffnen(`${frist}/erledigt`);
  // No date is given, so the form's own date counts, which is today. One month on is 20.03.2026,
  // 28 days away.
  await absenden({ zaehlerstand: '22.400' });
  await gemeldet('Erledigt eingetragen.');
  expect(stand().slice(0, 2)).toEqual(['In Ordnung', 'Zeit: fällig am 20.03.2026 (in 28 Tagen)']);
  await oeffnen(`#/fahrzeug/${fz}`);
  expect(vorDemFahrzeug()).toEqual([]);
  // The reading was typed into the form of the deadline and nowhere else, so it must have been
  // passed on to the counter.
  expect(finde(`a[href="#/zaehler/${zaehlerId}"]`).textContent).toContain('22.400 km');
});

test('an old bill leads from the deadline to a finished job, with all that was typed', async () => {
  const { tuer, fz, zaehlerId } = await auto();
  // The last completion is dated 31.01.2026 at 20,000 km; the bill entered below is older than
  // that.
  const frist = await idVon(
    tuer.fristAnlegen(fz, null, {
      bezeichnung: 'Ölwechsel',
      kategorie: 'wartung',
      zaehlerId,
      zaehlerWert: 10_000,
      zuletztAm: '2026-01-31',
      zuletztStand: 20_000,
    }),
  );
  await oeffnen(`#/frist/${frist}/erledigt`);
  ausfuellen({ zaehlerstand: '9.500', notiz: 'Rechnung 17' });
  // With the date the form starts with there is no link to a finished job. It appears once the
  // date is set to 2024, before the last known completion.
  expect(texte('.gruppe a')).toEqual([]);
  ausfuellen({ datum: '2024-05-03' });
  // Follows the link's hash in place of a click. The fields filled in so far have to arrive in the
  // form for the job.
  await oeffnen(finde<HTMLAnchorElement>('.gruppe a').hash);
  await absenden({ ausfuehrung: 'werkstatt' });
  await gemeldet('Die Arbeit steht als erledigt in der Werkstatt.');
  // The note and the reading end up together in erledigtNotiz, because the reading of an old bill
  // does not become the deadline's current state.
  expect((await tuer.vorgaengeListe(fz)).map(({ aktuell }) => aktuell.werte)).toMatchObject([
    {
      bezeichnung: 'Ölwechsel',
      status: 'erledigt',
      erledigtAm: '2024-05-03',
      erledigtNotiz: 'Rechnung 17. Zählerstand 9.500 km',
    },
  ]);
  // The deadline keeps its later completion; the old bill must not push it back.
  expect((await tuer.fristLaden(frist))?.letzte).toMatchObject({ zaehlerstand: 20_000 });
});

test('a counter can be taken from a deadline, although its limit is then out of sight', async () => {
  const { tuer, fz, zaehlerId } = await auto();
  const roh = {
    bezeichnung: 'Öl',
    kategorie: 'wartung',
    kalenderWert: 12,
    zaehlerId,
    zaehlerWert: 100,
  };
  await oeffnen(`#/frist/${await idVon(tuer.fristAnlegen(fz, null, roh))}/aendern`);
  // Only the counter is cleared. The limit of 100 is not touched by the test, yet it must not stop
  // the form from being saved.
  await absenden({ zaehlerId: '' });
  await gemeldet('Gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.');
  expect(texte('dd')[0]).toBe('alle 12 Monate');
});

test('a fault on a promised vehicle: report, decide, hand to a workshop, finish, open again', async () => {
  const { tuer, fz } = await auto();
  // A running trip with this car is what makes it promised, and so brings up the .versprochen
  // notice further down.
  await laufendeReise(tuer, { fahrzeugId: fz });
  await oeffnen('#/adressen/neu');
  await absenden({ bezeichnung: 'Autohaus Nord', art: 'werkstatt', telefon: '+49 (0) 40/123-45' });
  await gemeldet('Adresse angelegt.');
  const adresse = location.hash;
  await oeffnen(`#/fahrzeug/${fz}/stoerung/neu`);
  // reparierenBis is the day before the clock's date, so the fault is overdue from the moment it
  // is reported.
  await absenden({
    bezeichnung: 'Bremse schleift',
    auswirkung: 'nicht',
    reparierenBis: '2026-02-19',
  });
  await gemeldet('Störung gemeldet.');
  const vorgang = location.hash;
  expect(texte('.statuszeile')).toEqual([
    'Die Frist ist vorbei (19.02.2026), der Vorgang ist noch offen.',
  ]);
  // From "+49 (0) 40/123-45" the bracketed zero and the separators have to go, or the number could
  // not be dialled with the country code.
  expect(finde('.anruf').getAttribute('href')).toBe('tel:+494012345');
  // The field names begin with 'vg-bh', the kennung that behebung.ts gives the block. Choosing a
  // country changes the phone numbers, and the place goes into the search for a workshop.
  ausfuellen({ 'vg-bh-land': 'ch', 'vg-bh-ort': 'Bern' });
  expect(texte('.rufnummern .anruf').slice(0, 4)).toEqual(['144', '117', '118', '+49 89 22 22 22']);
  expect(finde<HTMLAnchorElement>('.behebung [target]').search).toBe('?query=Autowerkstatt%20Bern');

  knopf('Trotzdem nutzen').click();
  await gemeldet('Festgehalten: „Sommertörn“ wird trotzdem genutzt.');
  expect(texte('.versprochen p')).toContain(
    'Trotzdem nutzen, festgehalten am 20.02.2026, 12:00 Uhr',
  );
  await oeffnen(`#/fahrzeug/${fz}`);
  // Using the car anyway does not remove the warning; it stays and says that the decision is
  // recorded.
  expect(vorDemFahrzeug()).toEqual([
    'Das Fahrzeug ist nicht einsatzfähig, aber versprochen',
    'Werkstatt',
  ]);
  expect(texte('.versprochen p')).toContain('Trotzdem nutzen ist festgehalten.');
  await oeffnen('#/werkstatt');
  expect(texte('.fahrzeug-hinweise > *')).toEqual([
    '1 offener Vorgang',
    '1 Vorgang: nicht einsatzfähig',
  ]);

  await oeffnen(`${vorgang}/arbeit`);
  // The hash of the address page ends in the id, and the form wants the bare id.
  await absenden({ ausfuehrung: 'werkstatt', adresseId: adresse.replace('#/adresse/', '') });
  await gemeldet('Aus der Störung ist eine Arbeit geworden.');
  // The repair help is gone because behebungZu answers null for a case that is no longer an open
  // fault.
  expect([texte('.behebung'), texte('dd').at(-1)]).toEqual([[], 'Autohaus Nord (Werkstatt)']);
  await oeffnen(`${vorgang}/erledigt`);
  await absenden({ notiz: 'Beläge neu' });
  await gemeldet('Erledigt eingetragen.');
  expect(texte('.versprochen')).toEqual([]);
  await oeffnen(adresse);
  expect(texte('.eintrag')).toEqual(['Bremse schleift an: Kombi Erledigt']);
  // A finished case cannot be edited, even when its address is opened directly.
  await oeffnen(`${vorgang}/aendern`);
  expect(texte('h1')).toEqual(['Dieser Vorgang ist erledigt. Öffne ihn zuerst wieder.']);
  await oeffnen(vorgang);
  knopf('Wieder öffnen').click();
  await gemeldet('Der Vorgang ist wieder offen.');
  // Reopening brings the warning back, so finishing the job did not erase how badly the car is
  // affected.
  expect(texte('.versprochen')).toHaveLength(1);
});

test('a component shows its own deadlines and cases; the vehicle shows all, and whose they are', async () => {
  const { tuer, fz } = await auto();
  const motor = await idVon(tuer.komponenteAnlegen(fz, null, 'motor', { bezeichnung: 'Diesel' }));
  await tuer.vorgangAnlegen(fz, null, 'stoerung', { bezeichnung: 'Beule', auswirkung: 'keine' });
  await oeffnen(`#/komponente/${motor}/arbeit/neu`);
  await absenden({ bezeichnung: 'Riemen', ausfuehrung: 'selbst' });
  await gemeldet('Arbeit eingetragen.');
  await oeffnen(`#/komponente/${motor}/frist/neu`);
  await absenden({ bezeichnung: 'Filter', kalenderWert: '12' });
  await gemeldet('Frist angelegt.');
  // Picks the rows by the class for their status, which deadlines and cases have in common.
  const zeilen = () => texte('.eintrag[class*="status-"] strong');
  await oeffnen(`#/komponente/${motor}`);
  expect(zeilen()).toEqual(['Filter', 'Riemen']);
  await oeffnen(`#/fahrzeug/${fz}`);
  expect(zeilen()).toEqual(['Filter', 'Beule', 'Riemen']);
  // Filter and Riemen hang on the engine and say so; Beule belongs to the car itself and has no
  // such note.
  expect(texte('.eintrag-text > span').filter((text) => text === 'an: Diesel')).toHaveLength(2);
  const ausbau = { bezeichnung: 'Diesel', ausgebautAm: tuer.heute() };
  await idVon(tuer.komponenteAendern(motor, ausbau));
  await oeffnen(`#/fahrzeug/${fz}`);
  // Once the engine is out, its deadline leaves the active rows but stays readable in the fold for
  // resting deadlines.
  expect(zeilen()).not.toContain('Filter');
  expect(texte('details')).toContainEqual(expect.stringMatching(/^Ruhende Fristen \(1\).*Filter/));
});

test('the fault of an engine that was taken out holds the car back until somebody says that it is done', async () => {
  const { tuer, fz } = await auto();
  const werte = { bezeichnung: 'Diesel' };
  const motor = await idVon(tuer.komponenteAnlegen(fz, null, 'motor', werte));
  const schaden = { bezeichnung: 'Kolbenfresser', auswirkung: 'nicht' };
  // The engine takes its parts along.
  const kolben = await idVon(
    tuer.komponenteAnlegen(fz, motor, 'sonstiges', { bezeichnung: 'Kolben' }),
  );
  // The fault hangs on the piston, not on the engine. Taking out the engine must still raise the
  // question about it.
  await tuer.vorgangAnlegen(fz, kolben, 'stoerung', schaden);
  await oeffnen(`#/komponente/${motor}/aendern`);
  await absenden({ ausgebautAm: '2026-02-19' });
  // Saving the removal does not settle the fault by itself; it takes this answer to bring the car
  // back to 'ok'.
  knopf('Ja, mit dem Ausbau erledigt').click();
  await gemeldet('Die Störung ist erledigt.');
  expect((await tuer.vorgangWarnung(fz)).stufe).toBe('ok');
});

test('a change form that stood open undoes nothing that another window changed', async () => {
  const { tuer, fz, zaehlerId } = await auto();
  const oel = {
    bezeichnung: 'Öl',
    kategorie: 'wartung',
    kalenderWert: 12,
    zaehlerId,
    zaehlerWert: 9,
  };
  const frist = await idVon(tuer.fristAnlegen(fz, null, oel));
  await oeffnen(`#/frist/${frist}/aendern`);
  // Stands for the other window: it saves while the form opened above still shows the old values.
  await tuer.fristAendern(frist, {
    ...oel,
    wirkung: 'sperre',
    kalenderWert: 2,
    kalenderEinheit: 'jahre',
  });
  await absenden({ kalenderWert: '6' });
  // wirkung survives from the other window. The unit does not: the 6 was typed next to months, and
  // combined with the 'jahre' saved meanwhile it would mean six years. Value and unit therefore go
  // together.
  expect((await tuer.fristLaden(frist))?.aktuell.werte).toMatchObject({
    wirkung: 'sperre',
    kalenderWert: 6,
    kalenderEinheit: 'monate',
  });

  const werft = { bezeichnung: 'Werft', art: 'werkstatt' };
  const adresseId = await idVon(tuer.adresseAnlegen(werft));
  await oeffnen(`#/adresse/${adresseId}/aendern`);
  await tuer.adresseAendern(adresseId, { ...werft, ort: 'Kiel' });
  await absenden({ plz: '24103' });
  // The two windows changed different fields, so both changes must be there.
  expect((await tuer.adresseLaden(adresseId))?.aktuell.werte).toMatchObject({
    ort: 'Kiel',
    plz: '24103',
  });

  const leck = { bezeichnung: 'Leck', auswirkung: 'nicht' };
  const vorgang = await idVon(tuer.vorgangAnlegen(fz, null, 'stoerung', leck));
  await oeffnen(`#/vorgang/${vorgang}/aendern`);
  // Here the other window changes the kind of the case, from fault to job, while the form was
  // opened for a fault.
  await tuer.vorgangZuArbeit(vorgang, { ausfuehrung: 'werkstatt', adresseId });
  await absenden({ beschreibung: 'Am Kühler' });
  expect((await tuer.vorgangLaden(vorgang))?.aktuell.werte).toMatchObject({
    art: 'arbeit',
    adresseId,
    beschreibung: 'Am Kühler',
  });

  const glas = { schadenart: 'glas', datum: '2026-02-19', hergang: 'Steinschlag' };
  const bericht = await idVon(tuer.schadensberichtAnlegen(fz, null, glas));
  await oeffnen(`#/schadensbericht/${bericht}/aendern`);
  // Moves the report to another case and adds a witness. The open form still holds the case it was
  // opened with, and sending it must not move the report back.
  await tuer.schadensberichtAendern(bericht, vorgang, { ...glas, zeugen: 'Anna' });
  await absenden({ ort: 'A7' });
  expect((await tuer.schadensberichtLaden(bericht))?.bericht).toMatchObject({
    vorgangId: vorgang,
    werte: { zeugen: 'Anna', ort: 'A7' },
  });
});

test('values of the wrong type from a file take no page down', async () => {
  const { tuer, fz } = await auto();
  const leck = { bezeichnung: 'Leck', auswirkung: 'keine' };
  const id = await idVon(tuer.vorgangAnlegen(fz, null, 'stoerung', leck));
  // Writes straight into the store, in place of an import, so that a number sits where the pages
  // expect text.
  for (const eintrag of await tuer.speicher.wo('verlaeufe', 'objektId', id)) {
    const werte = { ...eintrag.werte, bezeichnung: 7 };
    await tuer.speicher.speichern('verlaeufe', { ...eintrag, werte });
  }
  await oeffnen(`#/vorgang/${id}`);
  expect(texte('h1')).toEqual(['7']);
});
