/*
 * Drives the logbook pages in the browser, from filling in a form to the text a person reads
 * afterwards. Each test first calls reise, which sets up a trip and connects the pages to its
 * door, then opens pages by their address. tippen is for a press that must succeed and abgelehnt
 * for a save that must be refused. Where the pages do not show enough, a test writes or reads
 * through the same door directly.
 */
import { expect, test, vi } from 'vitest';
import { positionsdienst } from '../../anwendung/beispiele/position.ts';
import { anBord } from '../../anwendung/beispiele/reise.ts';
import {
  ausfuellen,
  fakt,
  finde,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
  wurzel,
} from '../../anwendung/beispiele/seiten.ts';
import { gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { gpsStarten } from '../../kern/seiten/geraet/position.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import { artNamens, unterwegs } from '../daten/beispiele/logbuch.ts';

async function reise(werte: Rohwerte = {}) {
  const fahrt = await unterwegs(werte);
  neueSeiten(fahrt.tuer);
  return { ...fahrt, gps: positionsdienst() };
}

/** Nobody listens to the address here, so the page that a form leads to is built by hand. */
async function tippen(text: string, meldung: string): Promise<void> {
  // Address and button are remembered before the click, because both may be different afterwards.
  const [adresse, taste] = [location.hash, knopf(text)];
  taste.click();
  // A press ends in one of two ways: the address changes, or the page is redrawn and the old
  // button leaves the document. Waiting for just one of them would hang on the other.
  await expect.poll(() => location.hash !== adresse || !taste.isConnected).toBe(true);
  // If the button is still there, only the address has changed, so the new page has to be opened
  // here.
  if (taste.isConnected) await oeffnen(location.hash);
  // Compares the whole list, so a second message would fail the test too.
  expect(texte('.meldung')).toEqual([meldung]);
}

/**
 * A refused form stays open with its values. That lets a test correct one field afterwards and
 * save again.
 */
async function abgelehnt(meldung: string): Promise<void> {
  knopf('Speichern').click();
  await expect.poll(() => finde('form').textContent).toContain(meldung);
}

const KORRIGIERT = 'Gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.';

test('a departure is entered, refused the second time, and back-entered with its real time', async () => {
  const { tuer, uhr, id, heute } = await reise();
  const artId = await artNamens(tuer, 'Abfahrt');
  // The clock is set so that the entry with device time can be told apart from the later one.
  uhr.stellen('2026-06-15T14:05');
  reiterWahl.set(id, 'logbuch');
  await oeffnen(`#/aktivitaet/${id}`);
  // The period runs from 14.06.2026 to 16.06.2026, which makes 3 days.
  await tippen('Tage aus dem Zeitraum vorbereiten (3)', '3 Tage vorbereitet.');
  const formular = `#/tagesabschnitt/${await heute()}/ereignis/neu`;
  await oeffnen(formular);
  ausfuellen({ artId });
  await tippen('Speichern', 'Ereignis eingetragen.');
  expect(fakt('Datum und Uhrzeit')).toBe('automatisch (Gerätezeit)');
  // One minute later, the time of back-entering reads 14:06 and cannot be mistaken for the
  // departure at 14:05.
  uhr.weiter({ minuten: 1 });
  await oeffnen(formular);
  // The departure is still on offer while the vehicle is under way, so the refusal below comes
  // from saving and not from a missing choice.
  expect(texte('[name=artId] option')).toEqual([
    '– bitte wählen –',
    'Abfahrt',
    'Ankunft',
    'Notiz',
    'Störung',
  ]);
  ausfuellen({ artId });
  await abgelehnt('„Abfahrt“ geht jetzt nicht, das Fahrzeug hat den Status „In Fahrt“');
  // The same form goes through once it has a time of its own, 13:00, which lies before the
  // departure that put the vehicle under way.
  ausfuellen({ zeit: '13:00' });
  await tippen('Speichern', 'Ereignis eingetragen.');
  await oeffnen(`#/aktivitaet/${id}`);
  // The order follows the time of the event: 13:00 stands first although it was entered last.
  expect(texte('.logbuch a')).toEqual([
    '13:00 Uhr – Abfahrt Nutzer · von Hand Nachgetragen am 15.06.2026, 14:06 Uhr',
    '14:05 Uhr – Abfahrt Nutzer · Gerätezeit',
  ]);
});

test('the form takes the fresh position and a known name; moving it later needs a reason', async () => {
  const { tuer, gps, heute } = await reise();
  // The place lies 0.0005 degrees of latitude north of the fix below. One degree is about 111 km,
  // so that is about 56 m, the distance the form names.
  await tuer.ortAnlegen({ bezeichnung: 'Kiel', positionBreite: 54.3205, positionLaenge: 10.14 });
  gpsStarten();
  // The accuracy of 7.6 is rounded to 8 m, in the form as well as on the page of the event.
  gps.fix({ breite: 54.32, laenge: 10.14, genauigkeit: 7.6 });
  await oeffnen(`#/tagesabschnitt/${await heute()}/ereignis/neu`);
  expect(wurzel.textContent).toContain(
    '(Genauigkeit etwa 8 m). Die App kennt diesen Ort (56 m entfernt)',
  );
  ausfuellen({
    text: 'Reifen platt',
    artId: await artNamens(tuer, 'Störung'),
    auswirkung: 'nicht',
  });
  await tippen('Speichern', 'Ereignis eingetragen. Die Störung steht auch in der Werkstatt.');
  expect(['Text', 'Ort', 'Position'].map(fakt)).toEqual([
    'Reifen platt',
    'Kiel',
    '54,32000° N, 10,14000° O, per GPS (Genauigkeit etwa 8 m)',
  ]);
  await oeffnen(`${location.hash}/aendern`);
  // Only the latitude changes, typed with a decimal comma. The sentence at the end still shows
  // both coordinates before and after.
  ausfuellen({ breite: '54,33' });
  await abgelehnt('Bitte schreibe, warum die Position geändert wird.');
  ausfuellen({ positionWarum: 'Tunnel' });
  await tippen('Speichern', KORRIGIERT);
  expect(texte('[aria-label="Änderungen der Position"] li')).toEqual([
    'Position geändert am 15.06.2026, 12:00 von Anna: 54,32000° N, 10,14000° O → 54,33000° N, 10,14000° O. Grund: Tunnel.',
  ]);
});

test('saving an untouched form changes nothing: not a proposal, not the lines of a text', async () => {
  const { tuer, tipp, geladen } = await reise();
  await tuer.ortAnlegen({ bezeichnung: 'Kiel', positionBreite: 54.32, positionLaenge: 10.14 });
  const position = { breite: 54.32, laenge: 10.14 };
  // The line break is there on purpose: a form that lost it would see a changed text and save a
  // new state.
  const { id } = gelungen(await tipp('Notiz', { position, text: 'Los\nNavigation zu: Laboe' }));
  await oeffnen(`#/ereignis/${id}/aendern`);
  await tippen('Speichern', 'Es gab keine Änderung.');
  // Saving without a change must not count as confirming the proposed place.
  expect(fakt('Ort')).toBe('Kiel (Vorschlag der App, noch nicht von dir bestätigt)');
  await oeffnen(`#/ereignis/${id}/aendern`);
  // A name typed by hand changes the source of the name alone; the position keeps its source
  // 'gps'.
  ausfuellen({ ortName: 'Hörn' });
  await tippen('Speichern', KORRIGIERT);
  expect((await geladen(id)).aktuell.werte).toMatchObject({
    ortNameQuelle: 'hand',
    positionQuelle: 'gps',
  });
});

test('a photo is said to stay on the device only while that is true, and markup is no picture', async () => {
  const { tuer, tipp, heute } = await reise();
  // The content is the same markup each time. Only the declared type differs, and it decides
  // whether a picture is shown.
  const foto = async (type: string) =>
    gelungen(await tipp('Notiz', { datei: new File(['<svg/>'], 'bild', { type }) })).id;
  // Case is ignored because the words may begin a sentence or stand inside one.
  const versprochen = async (adresse: string) => {
    await oeffnen(adresse);
    return /bleibt nur auf diesem Gerät/i.test(wurzel.textContent);
  };
  const seiten = [
    `#/tagesabschnitt/${await heute()}/nachtragen`,
    `#/ereignis/${await foto('image/png')}`,
  ];
  for (const adresse of seiten) expect(await versprochen(adresse)).toBe(true);
  // From here on the account counts as signed in, and the same two pages have to drop the promise.
  await tuer.rcSchreiben({ kontoToken: 'angemeldet' });
  for (const adresse of seiten) expect(await versprochen(adresse)).toBe(false);
  // The page of the PNG entry was opened last in the loop, so this is its picture.
  expect(finde('main img').alt).toBe('Foto zum Ereignis');
  await oeffnen(`#/ereignis/${await foto('image/svg+xml')}`);
  expect(wurzel.querySelector('main img')).toBeNull();
});

test('a day is added, checked, closed and changed, also from a form that has become stale', async () => {
  const { tuer, id } = await reise();
  const kiel = gelungen(await tuer.ortAnlegen({ bezeichnung: 'Kiel' })).id;
  await oeffnen(`#/aktivitaet/${id}/tag/neu`);
  ausfuellen({ datum: '2026-06-20' });
  await tippen('Speichern', 'Tag ergänzt.');
  // Saving has led to the page of the new day, whose address is needed for the steps below.
  const tag = location.hash;
  expect(wurzel.textContent).toContain(
    'außerhalb des Zeitraums der Aktivität (14.06.2026 bis 16.06.2026)',
  );
  await tippen('Prüfung jetzt festhalten', 'Die Prüfung ist für diesen Tag festgehalten.');
  expect(texte('.log-chips .chip')).toEqual(['Befähigung: Unklar', 'Fristen: keine betroffen']);
  await oeffnen(`${tag}/abschluss`);
  ausfuellen({ zielTatsaechlich: 'Laboe' });
  await tippen(
    'Speichern',
    'Tagesabschluss gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.',
  );
  // The form is opened first and the note is written behind its back. Saving the stale form must
  // keep that note and the destination from the closing, and change only the starting place.
  await oeffnen(`${tag}/aendern`);
  await tuer.abschnittAendern(tag.replace('#/tagesabschnitt/', ''), {
    datum: '2026-06-20',
    notiz: 'von nebenan',
  });
  ausfuellen({ startOrtId: kiel });
  await tippen('Speichern', KORRIGIERT);
  expect(['Notiz', 'Tatsächliches Ziel'].map(fakt)).toEqual(['von nebenan', 'Laboe']);
  // The history compares with the state just before, so the foreign note does not appear as a
  // change made by this form.
  expect(texte('.verlauf li li')[0]).toBe('Startort des Tages: nicht angegeben → Kiel');
});

test('what was checked for a day names dates as people write them', async () => {
  const { tuer, fahrzeugId, personId, heute } = await reise();
  // Two dates are prepared that fall just after the day being checked, 15.06.2026: the licence
  // ends on 17.06.2026, and the check last done on 2025-06-16 is due after one year, on
  // 16.06.2026.
  const art = await idVon(tuer.nachweisartAusVorschlag('DE_FEV_FUEHRERSCHEIN_EU'));
  const datei = new File(['x'], 'scan.jpg');
  await tuer.nachweisAnlegen('person', personId, art, { gueltigBis: '2026-06-17', datei });
  await tuer.anforderungAnlegen(fahrzeugId, { bezeichnung: 'Klasse B', artIds: [art] });
  await tuer.fristAnlegen(fahrzeugId, null, {
    ...{ bezeichnung: 'Gasprüfung', kategorie: 'pruefung', zuletztAm: '2025-06-16' },
    ...{ kalenderWert: '1', kalenderEinheit: 'jahre' },
  });
  await oeffnen(`#/tagesabschnitt/${await heute()}`);
  await tippen('Prüfung jetzt festhalten', 'Die Prüfung ist für diesen Tag festgehalten.');
  expect(texte('.pruefkasten .befund')).toEqual([
    expect.stringMatching(/^Klasse B: .* gültig bis 17\.06\.2026\.$/),
    expect.stringContaining('Zeit: fällig am 16.06.2026'),
  ]);
});

test('a day is closed and read although its speed entry and its estimate fail', async () => {
  const { tuer, heute } = await reise();
  // Both calls are made to reject. Closing the day must still report success, and the page that
  // follows must still be drawn with its events.
  vi.spyOn(tuer, 'fahrtTagAbschliessen').mockRejectedValue(new Error('kaputt'));
  vi.spyOn(tuer, 'etaZumZiel').mockRejectedValue(new Error('kaputt'));
  await oeffnen(`#/tagesabschnitt/${await heute()}/abschluss`);
  ausfuellen({ zielTatsaechlich: 'Laboe' });
  await tippen(
    'Speichern',
    'Tagesabschluss gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.',
  );
  expect(texte('h2')).toContain('Ereignisse');
});

test('the logbook of a cancelled activity can be read and offers no way to write', async () => {
  const { tuer, id, tipp } = await reise();
  // The note is entered before the cancellation, so that there is something to read on all three
  // pages.
  const notiz = gelungen(await tipp('Notiz'));
  await tuer.aktivitaetStornieren(id);
  for (const [adresse, bereich] of [
    [`#/aktivitaet/${id}`, '[aria-label="Logbuch"]'],
    [`#/tagesabschnitt/${notiz.abschnittId}`, 'main'],
    [`#/ereignis/${notiz.id}`, 'main'],
  ] as const) {
    await oeffnen(adresse);
    expect(finde(bereich).textContent).toContain('Notiz');
    // The area itself may hold no button at all; in the bar only those with the class 'leise' are
    // allowed.
    expect(texte(`${bereich} .knopf, .leiste .knopf:not(.leise)`)).toEqual([]);
  }
});

test('a change of the responsible person is corrected from its line in the logbook', async () => {
  const { tuer, id, heute } = await reise();
  const ben = await anBord(tuer, id, 'Ben', { rolle: 'stellvertreter' });
  // The change is entered for 12:00 and corrected to 11:15 below. The page then shows both times.
  await tuer.verantwortungWechseln(id, ben.personId, { abDatum: '2026-06-15', abZeit: '12:00' });
  await oeffnen(`#/tagesabschnitt/${await heute()}`);
  // The address is taken from the line itself, which checks that the logbook links to the change.
  await oeffnen(`${finde<HTMLAnchorElement>('.logbuch a').hash}/aendern`);
  ausfuellen({ abZeit: '11:15' });
  await tippen('Speichern', KORRIGIERT);
  expect(['Zeitpunkt', 'Ursprünglicher Zeitpunkt', 'Tag'].map(fakt)).toEqual([
    '15.06.2026, 11:15 Uhr',
    '15.06.2026, 12:00 Uhr',
    'Mo 15.06.2026',
  ]);
});

test('a kind is made from a template for boats, and opens as it was saved', async () => {
  const { tuer } = await reise();
  await oeffnen('#/ereignisart/neu');
  ausfuellen({ bezeichnung: 'Bunkern', vorlage: 'tanken', gilt: 'land' });
  // The template had already ticked the question menge and this fill takes it away again, hence
  // the refusal. Filling it once more below puts it back.
  ausfuellen({ gilt: 'luft', fragen: 'menge' });
  await abgelehnt('„Füllstand setzen“ braucht die Frage');
  ausfuellen({ fragen: 'menge' });
  await tippen('Speichern', 'Art angelegt.');
  expect(wurzel.textContent).toContain(
    'Gilt für: Alle Fahrzeuge außer Landfahrzeug, Luftfahrzeug · Festhalten: Ort und Zeit',
  );
  // Opening and saving without a touch must find no difference, so each stored value has to
  // survive the way into the form and back.
  await oeffnen(`#/ereignisart/${await artNamens(tuer, 'Bunkern')}/aendern`);
  await tippen('Speichern', 'Es gab keine Änderung.');
});

test('a kind that the whole logbook relies on gets another name only after a yes', async () => {
  const { tuer } = await reise();
  const id = await artNamens(tuer, 'Abfahrt');
  await oeffnen(`#/ereignisart/${id}/aendern`);
  ausfuellen({ bezeichnung: 'Los geht’s' });
  // Two attempts, because having been asked once must not count as the yes.
  for (let tipp = 0; tipp < 2; tipp++) await abgelehnt('Bitte bestätigen');
  expect(await artNamens(tuer, 'Abfahrt')).toBe(id);
  ausfuellen({ umbenennen: 'ja' });
  await tippen('Speichern', 'Gespeichert.');
  // The id is the same as before, so the kind was renamed and not replaced.
  expect(await artNamens(tuer, 'Los geht’s')).toBe(id);
});

test('what a kind need not have is folded away until it is used, or refused', async () => {
  const { tuer } = await reise();
  // Gives the open state of the folded parts in the order of the page.
  const offen = () => [...wurzel.querySelectorAll('details')].map(({ open }) => open);
  await oeffnen('#/ereignisart/neu');
  expect(offen()).toEqual([false, false]);
  ausfuellen({ bezeichnung: 'Bunkern', giltImStatus: 'in-fahrt', gilt: 'land' });
  // Filling in a field does not unfold its part. The refusal does, so that the field it complains
  // about can be seen.
  expect(offen()).toEqual([false, false]);
  await abgelehnt('in welchen Status das Ereignis das Fahrzeug bringt');
  expect(offen()).toEqual([false, true]);
  ausfuellen({ danachStatus: 'in-fahrt' });
  await tippen('Speichern', 'Art angelegt.');
  await oeffnen(`#/ereignisart/${await artNamens(tuer, 'Bunkern')}/aendern`);
  // The second part now starts open because the saved kind uses it.
  expect(offen()).toEqual([false, true]);
});

test('refused quick buttons leave the count of the device alone', async () => {
  const { tuer } = await reise();
  await oeffnen('#/schnellknoepfe/auto');
  // The count 1 is valid by itself. Only the note, which is already on button 1, makes the form
  // fail.
  ausfuellen({ geraet: '1', s2: 'f:notiz' });
  await abgelehnt('„Notiz“ liegt schon auf Knopf 1.');
  // The count is written after the buttons have been accepted, so the refusal leaves no trace of
  // it.
  expect(await tuer.geraetEinstellungen()).toMatchObject({ knoepfeGesetzt: false });
  // Emptying these places leaves s1 and s3, hence 2 assigned buttons, of which the limit of 1
  // shows one.
  ausfuellen({ s2: '', s4: '', s5: '' });
  await tippen(
    'Speichern',
    'Gespeichert. Für diese Art sind 2 Knöpfe belegt, auf diesem Gerät stehen davon 1 im Cockpit, dazu „Sonstige Ereignisse“.',
  );
  // The array must match in length too, so exactly one button is visible on this device.
  expect((await tuer.schnellknoepfeFuerFahrzeugart('auto')).knoepfe).toMatchObject([
    { name: 'Notiz' },
  ]);
});
