/*
 * Drives the pages for trips, crew, kinds and changes of responsibility in a browser. A test
 * prepares data through `tuer`, opens an address, fills in the form and taps, and then reads the
 * visible text or the stored values. The clock is a test clock that shows 15.06.2026, 12:00 until
 * a test moves it, so the expected times are exact. Several tests change data behind an open form
 * to see what saving it does. Saving runs asynchronously, hence the polling after a tap.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { positionsdienst } from '../../anwendung/beispiele/position.ts';
import { anBord, laufendeReise } from '../../anwendung/beispiele/reise.ts';
import {
  ausfuellen,
  finde,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
  wurzel,
} from '../../anwendung/beispiele/seiten.ts';
import { angelegt, idVon, neuePerson, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { meldungAbholen } from '../../kern/seiten/zustand.ts';

let uhr: Uhr;
let tuer: Daten;

/**
 * These days lie after the date of the test clock, so a trip with them is still planned and not
 * under way.
 */
const JULI = { vonDatum: '2026-07-01', bisDatum: '2026-07-10' };

// Clock and data are made anew, so no test sees what another has stored or how far it moved the
// time. The clock comes first because the data layer takes its time from it.
beforeEach(() => {
  uhr = new Uhr();
  tuer = neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt }));
});

/** Taps the button and gives the message that it leaves for the next page. */
async function absenden(text = 'Speichern'): Promise<string> {
  // A changed address is the sign that saving has succeeded. The helper therefore does not suit a
  // tap that is refused, since the page then stays and the poll runs out.
  const bisher = location.hash;
  knopf(text).click();
  await expect.poll(() => location.hash).not.toBe(bisher);
  // The message is fetched before the next page opens, as that page could otherwise collect and
  // show it first.
  const meldung = meldungAbholen();
  await oeffnen(location.hash);
  return meldung;
}

/**
 * Leaves out the option with the empty value, which is the prompt to choose and not a real choice.
 */
const optionen = (name: string) => texte(`[name=${name}] option:not([value=""])`);

// Checks both sides of the limit. The licence is valid until 10.07.2026: a trip that ends on that
// day is allowed, and one that ends on 11.07.2026 is not.
test('a trip is allowed while the licence lasts, and not a day longer', async () => {
  const auto = await angelegt(tuer, 'auto', 'Kombi');
  const anna = await neuePerson(tuer, 'Anna');
  const art = await idVon(tuer.nachweisartAusVorschlag('DE_FEV_FUEHRERSCHEIN_EU'));
  const datei = new File(['x'], 'scan.jpg');
  await tuer.nachweisAnlegen('person', anna, art, { gueltigBis: '2026-07-10', datei });
  await tuer.anforderungAnlegen(auto, { bezeichnung: 'Führerschein Klasse B', artIds: [art] });

  await oeffnen(`#/aktivitaet/neu?fahrzeug=${auto}`);
  knopf('Vorschläge übernehmen (Urlaub, Törn, Ausfahrt, Wasserski, Segeln, Rallye)').click();
  // The button offers six suggestions, but the form lists just the three that suit a car.
  await expect.poll(() => optionen('artId')).toEqual(['Ausfahrt', 'Rallye', 'Urlaub']);
  const artId = finde('[name=artId] option:last-child').value;
  ausfuellen({ ...JULI, bezeichnung: 'Alpen', artId, verantwortlichId: anna });
  expect(await absenden()).toBe('Aktivität angelegt. Die Prüfung steht unten.');
  // A function and not a value, because the same places are read again after the trip has been
  // changed.
  const befund = () => texte('.pruefgruppe .urteil .chip, .pruefkasten .befund');
  expect(befund()).toEqual([
    'Erlaubt',
    'Führerschein Klasse B: Führerschein (EU-Kartenführerschein) mit Scan, gültig bis 10.07.2026.',
  ]);

  // Only the end moves, by one day, so the changed verdict can come from nothing else.
  await oeffnen(`${location.hash}/aendern`);
  ausfuellen({ bisDatum: '2026-07-11' });
  await absenden();
  expect(befund()).toEqual([
    'Nicht erlaubt',
    'Führerschein Klasse B: Der Nachweis gilt nur bis 10.07.2026, das Ende des Zeitraums ist 11.07.2026.',
  ]);
});

// Wasserski does not exist for a car, so the choice cannot survive the change of vehicle. The form
// for a plan then asks again, while the start without a plan falls back to a preset kind.
test('another vehicle brings its kinds and its word for the one responsible', async () => {
  const { fahrzeugId } = await laufendeReise(tuer);
  const auto = await angelegt(tuer, 'auto', 'Kombi');
  const gewaehlt = () => texte('[name=artId] option:checked');
  for (const [adresse, danach] of [
    ['#/aktivitaet/neu', '– bitte wählen –'],
    ['#/logbuch/start', 'Ausfahrt'],
  ]) {
    await oeffnen(`${adresse}?fahrzeug=${fahrzeugId}`);
    // The last option is Wasserski, as the next line makes sure before the vehicle is changed.
    ausfuellen({ artId: finde('[name=artId] option:last-child').value });
    expect(gewaehlt()).toEqual(['Wasserski']);
    ausfuellen({ fahrzeugId: auto });
    expect(gewaehlt()).toEqual([danach]);
    expect(finde('[name=verantwortlichId]').labels?.[0]?.textContent).toBe('Fahrer');
  }
});

// The vehicle leaves on 15.06.2026, before the trip begins in July, and there is no other one to
// choose.
test('a trip whose vehicle is given away says that it needs another one', async () => {
  const { id, fahrzeugId } = await laufendeReise(tuer, JULI);
  await tuer.fahrzeugAbgeben(fahrzeugId, { datum: '2026-06-15', grund: 'verkauft' });
  await oeffnen(`#/aktivitaet/${id}/aendern`);
  knopf('Speichern').click();
  await expect.poll(() => texte('.fehler').join()).toContain('Es gibt noch kein Fahrzeug.');
});

test('a trip that arrived without its vehicle, crew and responsibility still opens', async () => {
  // The record is written directly and not through the form, so it can point to a vehicle that
  // does not exist and lack crew and responsibility.
  const werte = { bezeichnung: 'Fremd', fahrzeugId: 'fz-weg', tierIds: 'Bello', ...JULI };
  const { id } = await tuer.mitVerlaufAnlegen('aktivitaeten', 'aktivitaet', 'ak', werte);
  await oeffnen(`#/aktivitaet/${id}`);
  expect(texte('h1')).toEqual(['Fremd']);
  expect(texte('summary')).toContain('Wer war wann verantwortlich (0)');
  // The position service has to be in place before the page for a change is opened.
  positionsdienst();
  await oeffnen(`#/aktivitaet/${id}/cockpit/wechsel`);
  expect(texte('.leer p').join()).toContain('Es gibt keine andere Person');
});

// The deadline carries the effect `sperre` and falls due by the end of the trip, so the button to
// override appears as soon as the trip is no longer cancelled.
test('the lock of a deadline is overridden on request, but not on a cancelled trip', async () => {
  const { id, fahrzeugId } = await laufendeReise(tuer, JULI);
  await tuer.fristAnlegen(fahrzeugId, null, {
    bezeichnung: 'Abnahme',
    kategorie: 'wartung',
    kalenderWert: 12,
    zuletztAm: '2025-07-10',
    wirkung: 'sperre',
  });
  await oeffnen(`#/aktivitaet/${id}/stornieren`);
  ausfuellen({ grund: 'Wetter' });
  await absenden();
  expect(wurzel.textContent).toContain('Storniert am 15.06.2026, 12:00 Uhr. Grund: Wetter');
  // Checks one pattern for three actions, so the test fails if even one of them is still offered
  // on the cancelled trip.
  expect(wurzel.textContent).not.toMatch(/ausdrücklich übergehen|Person hinzufügen|Angaben ändern/);

  knopf('Wiederherstellen').click();
  await expect.poll(() => texte('.meldung')).toEqual(['Die Aktivität ist wieder geplant.']);
  // The button asks for confirmation first. The answer is given in advance, and for one question
  // only, so no dialog holds up the test.
  vi.spyOn(globalThis, 'confirm').mockReturnValueOnce(true);
  knopf('Sperre ausdrücklich übergehen').click();
  await expect
    .poll(() => texte('.befund'))
    .toContain('Die Sperre wurde ausdrücklich übergangen am 15.06.2026, 12:00 Uhr.');
});

test('a member is added with a time of presence, and the skipper keeps the role', async () => {
  const { id } = await laufendeReise(tuer, JULI);
  const personId = await neuePerson(tuer, 'Ben');
  await oeffnen(`#/aktivitaet/${id}/besatzung/neu`);
  // Anna is on board already, so Ben is the only one left to add.
  expect(optionen('personId')).toEqual(['Ben']);
  ausfuellen({ personId, dabeiBisDatum: '2026-07-05' });
  await absenden();
  expect(texte('[aria-label=Besatzung] .eintrag')).toEqual([
    'Anna Skipper verantwortlich',
    'Ben Crew, dabei bis 05.07.2026',
  ]);
  // Opens the first entry, which is Anna's, and saves it untouched. The answer that nothing
  // changed shows that the form read her role back correctly.
  await oeffnen(finde<HTMLAnchorElement>('[aria-label=Besatzung] .eintrag').hash);
  expect(await absenden()).toBe('Es gab keine Änderung.');
});

test('a kind takes its ticks from the tree, a group standing for all below it', async () => {
  await oeffnen('#/aktivitaetsart/neu');
  ausfuellen({ bezeichnung: 'Angeln' });
  // The order of the taps matters: the first clears the whole tree, the second ticks the group for
  // water, and the third takes the motorboat out of it again.
  for (const knoten of ['alle', 'wasser', 'motorboot']) finde(`[value=${knoten}]`).click();
  expect(await absenden()).toBe('Art angelegt.');
  expect(texte('.eintrag')).toEqual(['Angeln Gilt für: Wasserfahrzeug außer Motorboot']);
  // Saving the untouched form must report no change, which shows that the ticks are restored from
  // the stored form as they were set.
  await oeffnen(finde<HTMLAnchorElement>('.eintrag').hash);
  expect(await absenden()).toBe('Es gab keine Änderung.');
});

// The form is opened first and the member is removed behind it, so the form still holds the old
// state when it is saved.
test('a form of the crew that stood open does not bring back who has left meanwhile', async () => {
  const { id } = await laufendeReise(tuer, JULI);
  const { besatzungId } = await anBord(tuer, id, 'Ben');
  await oeffnen(`#/besatzung/${besatzungId}/aendern`);
  await tuer.besatzungAendern(besatzungId, {
    rolle: 'crew',
    entfernt: 'ja',
    dabeiBisDatum: '2026-07-05',
  });
  // The start of 6 July is checked against the end of 5 July that was stored meanwhile, so it is
  // refused although this form never showed that end.
  ausfuellen({ dabeiVonDatum: '2026-07-06' });
  knopf('Speichern').click();
  await expect.poll(() => texte('.fehler').join()).toContain('Das Ende liegt vor dem Beginn.');
  ausfuellen({ dabeiVonDatum: '2026-07-02' });
  // The next tap must wait until the refused attempt has released the button.
  await expect.poll(() => knopf('Speichern').ariaBusy).toBeNull();
  await absenden();
  // All three values have to be there: the removal and the end from the change behind the form,
  // and the start from the form itself.
  expect((await tuer.besatzungLaden(besatzungId))?.mitglied.aktuell.werte).toMatchObject({
    entfernt: 'ja',
    dabeiVonDatum: '2026-07-02',
    dabeiBisDatum: '2026-07-05',
  });
});

// The form sends a new name but knows nothing of the two other changes, and both have to outlast
// it.
test('a form of a kind that stood open keeps what was hidden and assigned meanwhile', async () => {
  const id = await idVon(tuer.aktivitaetsartAnlegen({ bezeichnung: 'Angeln' }));
  await oeffnen(`#/aktivitaetsart/${id}/aendern`);
  const zuordnung = { wasser: 'ja' };
  await tuer.aktivitaetsartAendern(id, { bezeichnung: 'Angeln', ausgeblendet: 'ja', zuordnung });
  ausfuellen({ bezeichnung: 'Fischen' });
  await absenden();
  expect(texte('.eintrag')).toEqual(['Fischen Gilt für: Wasserfahrzeug ausgeblendet']);
});

// The loan runs from 14 to 16 June and so covers the clock's 15 June. This form has no field for a
// first day, so the check has to use today.
test('a start without a plan tells that the vehicle is lent, though it asks for no first day', async () => {
  const { fahrzeugId } = await laufendeReise(tuer, JULI);
  const verleih = { fahrzeugId, email: 'ben@example.org', ab: '2026-06-14', bis: '2026-06-16' };
  await tuer.rcSchreiben({ verleihBelegung: [verleih] });
  await oeffnen('#/logbuch/start');
  knopf('Speichern').click();
  await expect.poll(() => texte('.fehlerkasten').join()).toContain('an ben@example.org verliehen.');
});

test.each(['#/logbuch/start', '#/schnellstart/aktivitaet'])(
  'a start at %s after midnight is one of the new day, as today was the end',
  async (adresse) => {
    const personId = await neuePerson(tuer, 'Anna');
    const fahrzeugId = await angelegt(tuer, 'auto', 'Kombi');
    await tuer.schnellstartPerson({ personId });
    await tuer.schnellstartFahrzeug({ fahrzeugId });
    // The page opens two minutes before midnight with 15 June as its end. It is sent one minute
    // after midnight with the end untouched, so both start and end must move to 16 June; otherwise
    // the trip would end before it begins.
    uhr.stellen('2026-06-15T23:58');
    await oeffnen(adresse);
    uhr.stellen('2026-06-16T00:01');
    finde('[type=submit]').click();
    await expect.poll(() => location.hash).toMatch(/^#\/aktivitaet\/ak-/);
    const [reise] = await tuer.aktivitaetenListe();
    expect(reise?.aktuell.werte).toMatchObject({ vonDatum: '2026-06-16', bisDatum: '2026-06-16' });
  },
);

// The second vehicle is stored while the page still names the first. The trip must take the one
// the user sees.
test('the guide starts with the vehicle that it names, whatever a second window has chosen since', async () => {
  await tuer.schnellstartPerson({ personId: await neuePerson(tuer, 'Anna') });
  const fahrzeugId = await angelegt(tuer, 'auto', 'Kombi');
  await tuer.schnellstartFahrzeug({ fahrzeugId });
  await oeffnen('#/schnellstart/aktivitaet');
  await tuer.schnellstartFahrzeug({ fahrzeugId: await angelegt(tuer, 'motorrad', 'Blitz') });
  finde('[type=submit]').click();
  await expect.poll(() => location.hash).toMatch(/^#\/aktivitaet\/ak-/);
  expect((await tuer.aktivitaetenListe())[0]?.aktuell.werte).toMatchObject({ fahrzeugId });
});

test('the form of the responsibility offers the deputies and records a typed moment', async () => {
  const { id } = await laufendeReise(tuer, JULI);
  const { personId } = await anBord(tuer, id, 'Ben', { rolle: 'stellvertreter' });
  await anBord(tuer, id, 'Cleo');
  await oeffnen(`#/aktivitaet/${id}/verantwortung`);
  // Anna is responsible already and Cleo is no deputy, so Ben alone is offered.
  expect(optionen('personId')).toEqual(['Ben (Stellvertreter)']);
  // Only the date is typed. The time keeps what the form offered for a trip yet to begin, which is
  // why the change is recorded for 00:00.
  ausfuellen({ personId, abDatum: '2026-07-03' });
  expect(await absenden()).toContain('Der Wechsel ist festgehalten. Befähigung von Ben: Unklar');
  expect(texte('.abfolge li')).toContain(
    'ab 03.07.2026, 00:00 Uhr: Ben (Befähigung beim Wechsel: Unklar)',
  );
});

/**
 * Opens the page for a change on a trip that is under way, with Ben as a deputy. The position
 * service starts before the page opens, and its handle is returned so that a test can send
 * positions itself.
 */
async function wechselseite() {
  const gps = positionsdienst();
  const { id } = await laufendeReise(tuer);
  await anBord(tuer, id, 'Ben', { rolle: 'stellvertreter' });
  await oeffnen(`#/aktivitaet/${id}/cockpit/wechsel`);
  return { gps, id };
}

// Ten minutes pass between opening the page at 12:00 and saving. The message must name 12:10, the
// moment of the tap, and not the time at which the page was drawn.
test('a change holds from the tap on, at the position of that moment', async () => {
  const { gps, id } = await wechselseite();
  finde('[data-wahl=Skipper]').click();
  knopf('Wechsel festhalten').click();
  expect(texte('.fehlerkasten')).toEqual([
    'Bitte wählen, wer jetzt am Ruder steht. Bitte wählen, wer jetzt Skipper ist.',
  ]);
  // Now a person is tapped for both posts; the selector matches the beginning of the value,
  // because the earlier attempt lacked a choice of person for either post.
  for (const posten of ['Rudergänger', 'Skipper']) finde(`button[data-wahl^=${posten}]`).click();
  uhr.weiter({ minuten: 10 });
  // The position is sent after the clock has moved on, so that it belongs to the moment of the
  // change.
  gps.fix({ breite: 54.5, laenge: 10.25 });
  expect(wurzel.textContent).toContain('gespeichert: 54,50000° N, 10,25000° O (GPS).');
  await expect.poll(() => knopf('Wechsel festhalten').ariaBusy).toBeNull();
  expect(await absenden('Wechsel festhalten')).toBe(
    'Ben ist ab 12:10 Uhr Skipper. Befähigung von Ben: Unklar (geprüft am 15.06.2026, 12:10 Uhr). Das ist ein Hinweis, der Wechsel ist nicht gesperrt. Ben steht ab 12:10 Uhr am Ruder. Position gespeichert.',
  );
  // Two posts changed hands in one go, yet just one section of the day may exist for the trip.
  expect(await tuer.speicher.wo('tagesabschnitte', 'aktivitaetId', id)).toHaveLength(1);
});

// A position from GPS is at hand, but the change is dated 11:00, an hour before the clock's time,
// so that position must not be used.
test('a forgotten change takes no position from now, and half a position is refused', async () => {
  const { gps } = await wechselseite();
  gps.fix({ breite: 54.5, laenge: 10.25 });
  finde('[aria-pressed]').click();
  ausfuellen({ abZeit: '11:00', breite: '54,1' });
  knopf('Wechsel festhalten').click();
  await expect
    .poll(() => texte('.fehlerkasten').join())
    .toContain('Bitte auch die Länge eingeben.');
  // Emptying the latitude leaves no position at all, which is allowed; a latitude without a
  // longitude was not.
  ausfuellen({ breite: '' });
  expect(await absenden('Wechsel festhalten')).toBe(
    'Ben steht ab 11:00 Uhr am Ruder. Nachgetragen. Ohne Position festgehalten.',
  );
});

test('a change that is refused after its page was left is told all the same', async () => {
  const { id } = await wechselseite();
  finde('[aria-pressed]').click();
  // The trip is cancelled behind the open page, so the save that follows is bound to be refused.
  await tuer.aktivitaetStornieren(id);
  knopf('Wechsel festhalten').click();
  // Emptying the root stands for leaving the page before the answer arrives. The message is then
  // looked for in the whole body, since the page has no place for it any more.
  wurzel.replaceChildren();
  await expect
    .poll(() => document.body.textContent)
    .toContain('Nicht gespeichert. Diese Aktivität ist storniert.');
});
