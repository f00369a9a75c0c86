/*
 * Runs whole captures in the browser, from the choice of a file to what is stored, with an engine
 * that returns prepared text instead of reading pixels. The helpers share the variable gelesen:
 * the engine looks at it at each reading, so a test sets it before the photo or the marking that
 * should give this text. A usual test opens a page with erfassen, takes a photo, waits for the
 * result page and then corrects or saves. Tests about timing hold back a picture with
 * bilderAufhalten and let it go later. After each test the capture, the engine and an open dialog
 * are cleared away.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  dateienWaehlen,
  finde,
  folge,
  gemeldet,
  knopf,
  neueSeiten,
  oeffnen,
  setze,
  texte,
  weiterMit,
} from '../../anwendung/beispiele/seiten.ts';
import { angelegt, neuePerson, neueTuer, VollerSpeicher } from '../../anwendung/beispiele/tuer.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { GERAET_VOLL } from '../../kern/regeln/ergebnis.ts';
import { eingabeMerken, formularOffen } from '../../kern/seiten/ablauf/eingabe.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { amDienst, dienstworte } from '../beispiele/dienst.ts';
import { foto, motorEntfernen, motorStellen } from '../beispiele/motor.ts';
import { beenden } from '../daten/motor/index.ts';
import { blatt } from '../regeln/beispiele/blatt.ts';
import { sitzung, sitzungBeenden } from './sitzung.ts';

/**
 * The tile's title and its description follow each other without a space, because the text of the
 * whole link is compared.
 */
const KACHEL =
  'Dokument erfassenAusweis, Führerschein, Schein oder Rechnung fotografieren, die Angaben werden gelesen';
const SPEICHERN = 'Angaben sind richtig, speichern';
/**
 * Two engines with two numbers share one figure for the power, which is why the message after the
 * save speaks of dividing it. The last line is the identifier by which the boat is found again.
 */
const BOOTSSCHEIN = `
Internationaler Bootsschein
Bootsname: SEESTERN
Länge ü.a.: 8,50 Breite: 2,95
Anzahl/Fabrikat: 2 NORDKRAFT
Motor-Nr.: 1234567, 1234568
kW: 220 Innenborder
12345-M`;
/**
 * The two dates stand without a caption. The name and the given name follow captions, so they can
 * be reported as read by „Beschriftung“.
 */
const AUSWEIS = `
PERSONALAUSWEIS
Name/Surname/Nom
MÜLLER
Vornamen/Given names
ERIKA
Geburtsort
ULM AN DER DONAU
12.08.1974
30.04.2031`;
const RECHNUNG = 'Werft Berger\nRechnungsdatum 05.06.2026\nGesamtbetrag 1.234,56';

/**
 * Shared by the helpers and the engine; a change takes effect at the next reading, also in the
 * middle of a test.
 */
let gelesen = '';

// Questions asked through confirm get a yes, since nobody is there to answer them.
beforeEach(() => {
  vi.spyOn(globalThis, 'confirm').mockReturnValue(true);
});

// The running capture sits in a variable of its module and would otherwise reach into the next
// test, where its photos would count as unsaved.
afterEach(async () => {
  sitzungBeenden();
  await beenden();
  motorEntfernen();
  document.querySelector('dialog')?.remove();
});

/** Opens a page of the application, whose engine reads this text from every photo. */
async function erfassen(adresse: string, text: string, tuer = neueTuer()) {
  // The pages and the engine must be in place before the address opens. The engine gets a function
  // and not a finished sheet, so that it sees later values of gelesen.
  neueSeiten(tuer);
  gelesen = text;
  motorStellen(() => blatt(gelesen));
  await oeffnen(adresse);
  return tuer;
}

/**
 * Without an argument the text stays as it was. The input without the capture attribute is the one
 * that takes existing files.
 */
async function fotografieren(text = gelesen): Promise<void> {
  gelesen = text;
  dateienWaehlen('input[type=file]:not([capture])', await foto(800, 1000));
}

/**
 * The reading ends at some later time and changes the address by itself, so the address is polled
 * first; zeige then lets the page be built before its heading is compared.
 */
async function ergebnisDa(): Promise<void> {
  await expect.poll(() => location.hash).toBe('#/erfassung/ergebnis');
  await zeige();
  expect(texte('h1')).toEqual(['Das habe ich gelesen']);
}

/**
 * Gives the lines below a field one by one: how sure the reading is, where it came from, and what
 * is wrong with the value.
 */
function stand(rolle: string): string[] {
  return texte(`#f-${rolle}-stand > *`);
}

test('a boat certificate becomes a boat with two engines, and only once', async () => {
  const tuer = await erfassen('#/neu', BOOTSSCHEIN);
  finde('[name=art][value=motorboot]').click();
  await expect.poll(() => texte('h2')).toContain('Scan und von Hand vervollständigen');
  // This name differs from SEESTERN on the certificate, so the list further down shows that the
  // typed name wins.
  setze('[name=bezeichnung]', 'Unsere Kleine');
  setze('[name=scan-art]', 'DE_IBS');
  await weiterMit('Dokument scannen');

  expect(texte('main p')).toContain(
    'Gescannt wird Internationaler Bootsschein für ein neues Fahrzeug.',
  );
  // The photo gives the certificate's text that erfassen set at the start.
  await fotografieren();
  await ergebnisDa();
  await weiterMit(SPEICHERN);
  await gemeldet(
    'Fahrzeug angelegt und Nachweis gespeichert. 2 Motoren wurden als Komponenten angelegt. Die Leistung steht auf dem Schein einmal für alle Motoren und wurde aufgeteilt. Bitte prüfe sie bei den Motoren.',
  );
  expect((await tuer.fahrzeugListe()).map(nameVon)).toEqual(['Unsere Kleine']);

  // The capture ended with the save, so this one knows nothing of the boat and has to find it by
  // its identifier.
  await oeffnen('#/erfassung/neu');
  await fotografieren();
  await ergebnisDa();
  // The save is refused and the page stays, so the button is clicked directly and the message is
  // polled.
  knopf(SPEICHERN).click();
  await expect
    .poll(() => texte('.fehler').join())
    .toContain('Es gibt schon ein Fahrzeug mit der Kennung „12345-M“: „Unsere Kleine“.');
  // The second paper joins the existing boat: one vehicle, but two proofs.
  await weiterMit('Bei „Unsere Kleine“ ablegen');
  await gemeldet('Nachweis gespeichert.');
  expect(await tuer.fahrzeugListe()).toHaveLength(1);
  expect(await tuer.staende('nachweise', 'nachweis')).toHaveLength(2);

  // Sold and bought back.
  const [boot] = await tuer.fahrzeugListe();
  // A vehicle that was handed over no longer takes the paper. The button to file it there is gone,
  // and creating a new one is the single way offered.
  await tuer.fahrzeugAbgeben(boot?.fahrzeug.id ?? '', { grund: 'verkauft', datum: '2026-06-15' });
  await oeffnen('#/erfassung/neu');
  await fotografieren();
  await ergebnisDa();
  knopf(SPEICHERN).click();
  await expect.poll(() => texte('.fehler button')).toEqual(['Trotzdem neu anlegen']);
  await weiterMit('Trotzdem neu anlegen');
  // With alle the list also holds the boat that was handed over, hence two.
  expect(await tuer.fahrzeugListe({ alle: true })).toHaveLength(2);
});

test('what is corrected reaches the new vehicle, its engines and the kinds it can be', async () => {
  await erfassen('#/erfassung/neu', 'Zulassungsbescheinigung Teil I\nD.1 NORDKRAFT');
  await fotografieren();
  await ergebnisDa();
  expect(finde('[name=fahrzeugart]').value).toBe('auto');
  // A word where a number belongs is refused at the save, and the reason appears at the field
  // itself.
  setze('[name=plaetze]', 'vier');
  knopf(SPEICHERN).click();
  await expect.poll(() => stand('plaetze').join()).toContain('Bitte eine Zahl eingeben');
  // The kind of document decides which kinds of vehicle can be chosen: motorboot is on offer once
  // the paper is a boat certificate.
  setze('[name=art]', 'DE_IBS');
  await expect.poll(() => texte('[name=fahrzeugart] [value=motorboot]')).toHaveLength(1);
  // A corrected value is passed on to what will be created: the boat's name to the vehicle's name,
  // and the count of engines to the engines.
  setze('[name=bootsname]', 'Seestern');
  await expect.poll(() => finde('#f-bezeichnung').value).toBe('Seestern');
  setze('[name=motorAnzahl]', '3');
  await expect.poll(() => finde('[name=motoren]').value).toBe('3');
});

test('a name that is marked, or a person who came meanwhile, asks whose paper it is', async () => {
  // The photo shows just the heading, so there is no name to compare and the person starts as
  // „neu“.
  const tuer = await erfassen('#/erfassung/neu', 'PERSONALAUSWEIS');
  await fotografieren();
  await ergebnisDa();
  expect(finde('[name=person]').value).toBe('neu');
  // Marking reads the picture once more, so the new text must be set before the rectangle is
  // drawn.
  gelesen = 'MÜLLER';
  knopf('Stelle auf dem Bild markieren').click();
  await ziehen([0.1, 0.5], [0.6, 0.6]);
  document.querySelector<HTMLElement>('dialog .knopf')?.click();
  await expect.poll(() => finde('[name=nachname]').value).toBe('MÜLLER');

  // In another window.
  await neuePerson(tuer, 'Erika Müller');
  knopf(SPEICHERN).click();
  const waehlen = 'Bitte wähle, zu welcher Person das Dokument gehört.';
  await expect.poll(() => texte('.meldung')).toEqual([waehlen]);
  // Still one person: the save stopped before it created anything.
  expect(await tuer.personenListe()).toHaveLength(1);
  expect(finde('[name=person]').value).toBe('?');

  // Nobody is called Berg, so the choice returns to „neu“; the marked Müller then brings the
  // question back.
  setze('[name=nachname]', 'Berg');
  await expect.poll(() => finde('[name=person]').value).toBe('neu');
  gelesen = 'Müller';
  knopf('Stelle auf dem Bild markieren').click();
  await ziehen([0.1, 0.5], [0.6, 0.6]);
  document.querySelector<HTMLElement>('dialog .knopf')?.click();
  await expect.poll(() => finde('[name=person]').value).toBe('?');
});

test('what the user types stays with the next photo and goes with another kind', async () => {
  const tuer = neueTuer();
  const id = await neuePerson(tuer, 'Erika Müller');
  await erfassen('#/erfassung/neu', AUSWEIS, tuer);
  await fotografieren();
  await ergebnisDa();
  expect(stand('nachname')).toEqual(['✓ Sicher gelesen · Beschriftung']);
  // The name fits a stored person, yet the page does not pick her by itself. It asks, and the save
  // is refused until there is an answer.
  expect(finde('[name=person]').value).toBe('?');
  knopf(SPEICHERN).click();
  const waehlen = 'Bitte wähle, zu welcher Person das Dokument gehört.';
  await expect.poll(() => texte('[role=alert]')).toContain(waehlen);

  // A year of two digits is completed, here 31 to 2031, and the value now counts as given by the
  // user.
  setze('[name=gueltigBis]', '01.03.31');
  expect(finde('[name=gueltigBis]').value).toBe('01.03.2031');
  expect(stand('gueltigBis')[0]).toBe('✓ Sicher gelesen · Von dir');
  // Of a misread date exactly one digit could be put right; this one was typed.
  setze('[name=gueltigBis]', '31.04.2031');
  expect(finde('[name=gueltigBis]').value).toBe('31.04.2031');
  expect(stand('gueltigBis')).toContain(
    'Das ist kein gültiges Datum. Bitte als Tag.Monat.Jahr eintragen.',
  );
  setze('[name=gueltigBis]', '01.03.2031');
  // Anna Müller fits nobody stored, so the open question turns into a new person.
  setze('[name=vorname]', 'Anna');
  await expect.poll(() => finde('[name=person]').value).toBe('neu');
  await folge('Weitere Seite aufnehmen');
  expect(texte('h1')).toEqual(['Weitere Seite (Seite 2)']);
  await fotografieren();
  await ergebnisDa();
  expect(texte('figcaption')).toEqual(['Seite 1 von 2', 'Seite 2 von 2']);
  // The second photo again says ERIKA, but what was typed by hand outlasts a further reading.
  expect(finde('[name=vorname]').value).toBe('Anna');

  // The licence has a field for classes that the identity card lacks. Going there and back drops
  // the typed Anna, and the name is filled from the reading again.
  setze('[name=art]', 'DE_SPFV_SBF');
  await expect.poll(() => texte('#f-klassen-stand')).toHaveLength(1);
  setze('[name=art]', 'DE_PAUSWG_PERSONALAUSWEIS');
  await expect.poll(() => texte('#f-klassen-stand')).toHaveLength(0);
  expect(finde('[name=vorname]').value).toBe('Erika');
  // An id in the choice files the proof with that person, and the save leads to her page.
  setze('[name=person]', id);
  await weiterMit(SPEICHERN);
  await gemeldet('Nachweis gespeichert.');
  expect(location.hash).toBe(`#/person/${id}`);
});

test('a name that lost its dots in one way of reading has them from the other', async () => {
  await erfassen('#/erfassung/neu', '');
  // The engine that erfassen set up is taken away and ended, so that the next reading starts with
  // the one below.
  motorEntfernen();
  await beenden();
  // Only the first Ü is replaced, which is the one in MÜLLER. The spelling with the dots must come
  // from the reading with verstreut set.
  const ohnePunkte = blatt(AUSWEIS.replace('Ü', 'U'));
  motorStellen((_, __, verstreut) => (verstreut ? blatt(AUSWEIS) : ohnePunkte));
  await fotografieren();
  await ergebnisDa();
  expect(finde('[name=nachname]').value).toBe('Müller');
  expect(stand('nachname')).toEqual(['✓ Sicher gelesen · Beschriftung']);
});

test('the kind of document that was chosen is there again after a look at the manual', async () => {
  const tuer = neueTuer();
  const person = `#/person/${await neuePerson(tuer, 'Erika Muster')}`;
  await erfassen(person, '', tuer);
  // „neu“ is the last option of the list, so the default would not give the same value by chance.
  setze('[name=scan-art]', 'neu');
  await oeffnen('#/handbuch');
  // Going back takes effect a little later, so the address is awaited before the page is built and
  // its choice compared.
  history.back();
  await expect.poll(() => location.hash).toBe(person);
  await zeige();
  expect(finde('[name=scan-art]').value).toBe('neu');
});

test('a document that Drovalin learns is known and read the next time', async () => {
  const tuer = neueTuer();
  const id = await neuePerson(tuer, 'Erika Muster');
  // One line each for the holder, the name of the document and its number. The last is what the
  // marked place is to teach.
  const angelschein = 'Erika Muster\nFischereischein Nordland\n4711';
  await erfassen(`#/person/${id}`, angelschein, tuer);
  setze('[name=scan-art]', 'neu');
  await weiterMit('Dokument scannen');
  expect(texte('h1')).toEqual(['Dokument erfassen']);
  await fotografieren();
  await ergebnisDa();
  setze('[aria-label="Name des Dokuments"]', 'Angelschein');
  knopf('Als neues Dokument anlegen').click();
  await expect.poll(() => texte('h2')).toContain('Welche Angaben stehen auf diesem Dokument?');
  // The new kind gets a field for the number. It begins as not read, because nobody has shown yet
  // where it stands.
  setze('[name=neues-feld]', 'nummer');
  knopf('Angabe hinzufügen').click();
  await expect.poll(() => stand('nummer')[0]).toBe('○ Nicht gelesen');

  gelesen = '4711';
  knopf('Stelle auf dem Bild markieren').click();
  const lesen = document.querySelector<HTMLElement>('dialog .knopf');
  // Pressed without a rectangle, the button asks for one and leaves the dialog open, so the same
  // button serves again after the drawing.
  lesen?.click();
  const kopf = () => document.querySelector('dialog > p')?.textContent;
  expect(kopf()).toBe('Bitte zuerst ein Rechteck ziehen.');
  await ziehen([0.1, 0.5], [0.6, 0.6]);
  lesen?.click();
  await expect.poll(() => finde('[name=nummer]').value).toBe('4711');
  await weiterMit(SPEICHERN);
  await gemeldet('Nachweis gespeichert.');
  // Recognition keeps the title line in small letters.
  const arten = (await tuer.einstellungLesen('erfassungsarten'))?.arten ?? {};
  // The first line names the holder, so it is not kept.
  expect(Object.values(arten).map(({ schluessel }) => schluessel)).toEqual([
    ['fischereischein nordland'],
  ]);

  await oeffnen('#/erfassung/neu');
  // The first eight readings give the title, by which the kind is recognised, and the later ones a
  // number. It is 4712 and not 4711, so a value kept from the first document could not pass for a
  // reading.
  let gelesenes = 0;
  motorEntfernen();
  await beenden();
  motorStellen(() => blatt(gelesenes++ < 8 ? 'Fischereischein Nordland' : '4712'));
  await fotografieren();
  await ergebnisDa();
  expect(texte('[name=art] option:checked')).toEqual(['Angelschein']);
  await expect.poll(() => finde('[name=nummer]').value).toBe('4712');
  // A value from a learned place is shown as one to check, even though it was found.
  expect(stand('nummer')[0]).toBe('⚠ Bitte prüfen · Gelernte Stelle');
  // It names nobody, and no field could.
  knopf(SPEICHERN).click();
  await expect
    .poll(() => texte('.fehler'))
    .toContain('Bitte wähle, zu welcher Person das Dokument gehört.');
});

test('a reading goes on when its page is left, and disturbs nobody who is busy', async () => {
  await erfassen('#/erfassung/neu', RECHNUNG);
  // Holds the picture back, so that the page can be left while the reading is still running.
  const weiterlesen = bilderAufhalten();
  await fotografieren();
  await oeffnen('#/personen/neu');
  setze('[name=bezeichnung]', 'Anna');
  // Marks the form as being filled in. When the reading ends, the page must stay and keep Anna.
  eingabeMerken();
  weiterlesen();
  await expect.poll(() => sitzung()?.lesestand.laeuft).toBe(false);
  expect(finde('[name=bezeichnung]').value).toBe('Anna');
  // The news that was held back appears with the next page, and the tile then leads to the waiting
  // result.
  await oeffnen('#/funktionen');
  expect(texte('.meldung').join()).toContain('Das Dokument ist gelesen.');
  await folge(KACHEL);
  await ergebnisDa();
  expect(finde('[name=lieferant]').value).toBe('Werft Berger');

  await weiterMit('Verwerfen');
  expect(texte('h1')).toEqual(['Dokument erfassen']);
  const zweites = bilderAufhalten();
  await fotografieren();
  await oeffnen('#/funktionen');
  await folge(KACHEL);
  // The line on the capture page tells of the running reading even after the page was left and
  // opened again.
  expect(texte('.lesestand')[0]).not.toBe('');
  // Nothing is being typed here, so the result page opens by itself once the picture is let go.
  await oeffnen('#/funktionen');
  zweites();
  await ergebnisDa();
});

test('Back leads out of a capture and loses nothing, and after the save passes no empty page', async () => {
  const tuer = neueTuer();
  await angelegt(tuer, 'motorboot', 'Möwe');
  await erfassen('#/funktionen', RECHNUNG, tuer);
  await oeffnen('#/erfassung/neu');
  await fotografieren();
  await ergebnisDa();
  setze('[name=rechnungsnummer]', '4711');
  // Back skips the capture page and lands where the user came from. The typed number waits in the
  // capture until it is opened again.
  history.back();
  await expect.poll(() => location.hash).toBe('#/funktionen');
  await oeffnen('#/erfassung/neu');
  await ergebnisDa();
  expect(finde('[name=rechnungsnummer]').value).toBe('4711');
  await folge('Weitere Seite aufnehmen');
  await fotografieren();
  await ergebnisDa();
  await weiterMit(SPEICHERN);
  await gemeldet('Kostenposten eingetragen. Die Rechnung hängt als Beleg daran.');
  // The two photos of the invoice are stored as one PDF.
  const [beleg] = await tuer.speicher.alle('dateien');
  expect(beleg).toMatchObject({ mime: 'application/pdf' });
  // After the save, Back must not reach the result page, whose capture is over.
  history.back();
  await expect.poll(() => location.hash).toBe('#/funktionen');
});

test('the licence of another person asks whose it is, and the page says what will happen', async () => {
  const tuer = neueTuer();
  const anna = await neuePerson(tuer, 'Anna Berg');
  // The scan starts from Anna's page, but the card names Erika Müller. The page that led here
  // therefore does not settle whose paper it is.
  await erfassen(`#/person/${anna}`, AUSWEIS, tuer);
  await weiterMit('Dokument scannen');
  await fotografieren();
  await ergebnisDa();
  expect(finde('[name=person]').value).toBe('?');
  expect(texte('main p').join()).toContain('passen nicht zu „Anna Berg“');
  // Each choice changes the sentence about what the save will do; choosing Anna is allowed, with a
  // remark that the names differ.
  setze('[name=person]', 'neu');
  expect(texte('main p').join()).toContain('Aus diesem Dokument wird eine neue Person angelegt.');
  setze('[name=person]', anna);
  expect(texte('main p').join()).toContain('wird bei „Anna Berg“ abgelegt, obwohl');
});

test('the result waits for a photo that was taken meanwhile, and so does the save', async () => {
  await erfassen('#/erfassung/neu', RECHNUNG);
  await fotografieren();
  await expect.poll(() => texte('.lesestand')[0]).toMatch(/Lage/);
  // The first photo is still being read when the second is added, so the result must wait for
  // both.
  const zweites = bilderAufhalten();
  await fotografieren();
  // Half a second gives a result page that opens too early the time to show itself.
  await new Promise((weiter) => setTimeout(weiter, 500));
  expect(texte('h1')).toEqual(['Dokument erfassen']);
  zweites();
  await ergebnisDa();
  expect(texte('figcaption')).toEqual(['Seite 1 von 2', 'Seite 2 von 2']);
  // Nothing but this page holds the photos, so no update may load it anew.
  expect(formularOffen()).toBe(true);

  const weiterlesen = bilderAufhalten();
  await folge('Weitere Seite aufnehmen');
  await fotografieren();
  await weiterMit('Zurück zum Ergebnis');
  // The third photo is still held, and a save now would leave it out, so it is refused.
  knopf(SPEICHERN).click();
  expect(texte('[role=alert]').join()).toContain('Ein weiteres Foto wird noch gelesen.');
  weiterlesen();
  await expect.poll(() => texte('figcaption')).toHaveLength(3);

  // The first opening is held and fails; the second try meets a file that is no picture and fails
  // as well. The user is on the result page by then, so the failure comes as a short message.
  const scheitern = bilderAufhalten();
  await folge('Weitere Seite aufnehmen');
  dateienWaehlen('input[type=file]:not([capture])', new File(['x'], 'x.jpg'));
  await weiterMit('Zurück zum Ergebnis');
  scheitern();
  await expect
    .poll(() => document.getElementById('kurzmeldung')?.textContent)
    .toMatch(/^Das Lesen hat nicht geklappt: /);
});

test('the engine is free for the next photo when a capture was given up', async () => {
  let lesungen = 0;
  await erfassen('#/erfassung/neu', '');
  motorEntfernen();
  await beenden();
  // Each reading raises the counter, so it shows whether the engine goes on working for a capture
  // that was given up.
  motorStellen(() => `${lesungen++}`);
  await fotografieren();
  await expect.poll(() => lesungen).toBeGreaterThan(0);
  await oeffnen('#/erfassung/neu');
  knopf('Verwerfen').click();
  const bisher = lesungen;
  await new Promise((weiter) => setTimeout(weiter, 500));
  // One more is allowed, for a reading that had already begun when the button was pressed.
  expect(lesungen).toBeLessThanOrEqual(bisher + 1);
});

test('a receipt without room keeps the photo, and the next try brings only the receipt', async () => {
  const speicher = new VollerSpeicher();
  const tuer = neueTuer(speicher);
  const fahrzeugId = await angelegt(tuer, 'motorboot', 'Möwe');
  await erfassen('#/erfassung/neu', RECHNUNG, tuer);
  await fotografieren();
  await ergebnisDa();
  // The device runs full during the save: the cost post gets through, but its receipt does not.
  speicher.voll = true;
  speicher.platzFuer = 2;
  knopf(SPEICHERN).click();
  await expect.poll(() => texte('.meldung')[0]).toMatch(/noch nicht als Beleg gespeichert/);
  speicher.voll = false;
  await weiterMit(SPEICHERN);
  await gemeldet('Kostenposten eingetragen. Die Rechnung hängt als Beleg daran.');
  // Two saves, one post: the second try adds the receipt to the post of the first instead of
  // creating another.
  const posten = await speicher.alle('kosten');
  expect(posten.map((einer) => einer.fahrzeugId)).toEqual([fahrzeugId]);
});

test('on a full device nothing that was read is lost, and the page says what helps', async () => {
  const tuer = neueTuer();
  await angelegt(tuer, 'motorboot', 'Möwe');
  await erfassen('#/erfassung/neu', RECHNUNG, tuer);
  await fotografieren();
  await ergebnisDa();
  // The refusal has the name that browsers use when storage is exhausted; the page must turn it
  // into the text for a full device.
  vi.spyOn(tuer.speicher, 'mehrereSpeichern').mockRejectedValue(
    new DOMException('', 'QuotaExceededError'),
  );
  knopf(SPEICHERN).click();
  await expect.poll(() => texte('.fehler').join()).toContain(GERAET_VOLL);
  // The button is no longer busy, so the user can free some room and try again.
  expect(knopf(SPEICHERN).ariaBusy).toBeNull();
});

test('a file that is no picture is refused in German, and the page stays', async () => {
  await erfassen('#/erfassung/neu', '');
  dateienWaehlen('input[type=file]:not([capture])', new File(['x'], 'x.jpg'));
  // The reason follows in German, and the line invites another try instead of leaving the page.
  await expect
    .poll(() => texte('.lesestand')[0])
    .toBe(
      'Das Lesen hat nicht geklappt: Das Bild konnte nicht gelesen werden. Du kannst es noch einmal versuchen.',
    );
});

test('a camera that is granted after the page was left goes off, and two taps give one', async () => {
  await erfassen('#/erfassung/neu', '');
  // Holds a track for every stream that was granted; bewilligen holds the answers still to be
  // given. The test thus decides when the camera is allowed.
  const spuren: { readonly stop: ReturnType<typeof vi.fn> }[] = [];
  const bewilligen: (() => void)[] = [];
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(
    () =>
      new Promise((fertig) => {
        bewilligen.push(() => {
          const strom = new MediaStream();
          const spur = { stop: vi.fn() };
          spuren.push(spur);
          vi.spyOn(strom, 'getTracks').mockReturnValue([spur as unknown as MediaStreamTrack]);
          fertig(strom);
        });
      }),
  );
  // True stands for a camera still on. After two taps and two grants the list is false, true: the
  // first is stopped and the second stays.
  const an = () => spuren.map(({ stop }) => stop.mock.calls.length === 0);
  const warten = () => new Promise((weiter) => setTimeout(weiter, 20));
  knopf('Mit der Kamera aufnehmen').click();
  knopf('Mit der Kamera aufnehmen').click();
  // The list is emptied here, so that the loop at the end answers just the third request.
  for (const bewilligt of bewilligen.splice(0)) bewilligt();
  await warten();
  expect(an()).toEqual([false, true]);
  expect(texte('.kamera button')).toEqual(['Aufnehmen', 'Kamera schließen']);
  // A photo chosen as a file also turns the running camera off and removes its buttons.
  await fotografieren();
  expect(an()).toEqual([false, false]);
  expect(texte('.kamera button')).toEqual([]);
  knopf('Mit der Kamera aufnehmen').click();
  // The page is left before the grant. The stream that arrives afterwards must be stopped at once,
  // or the camera would stay on with no page to close it.
  await oeffnen('#/funktionen');
  for (const bewilligt of bewilligen) bewilligt();
  await warten();
  expect(an()).toEqual([false, false, false]);
});

test('the service reads only after a yes to this photo, and the device where it fails', async () => {
  // Looked up at every call, so the test changes what the service answers between photos: words
  // first, then a failure given as a number.
  let antwort: unknown = dienstworte(blatt(RECHNUNG));
  const { tuer, rufe } = await amDienst(() => antwort);
  // The device reads other words than the service, so the fields tell which of the two did the
  // reading.
  await erfassen('#/erfassung/neu', 'Rechnung vom Gerät', tuer);
  await expect.poll(() => texte('.lesedienst button')).toEqual(['Ich stimme zu']);
  knopf('Ich stimme zu').click();
  await expect.poll(() => texte('.lesedienst button')).toEqual(['Zustimmung widerrufen']);

  // The general consent is not enough: each photo brings its own question, and after „Abbrechen“
  // nothing has been sent.
  await fotografieren();
  await expect.poll(() => texte('[role=alertdialog] button')).toHaveLength(3);
  knopf('Abbrechen').click();
  const stand = () => texte('.lesestand')[0];
  await expect.poll(stand).toBe('Abgebrochen. Das Foto wurde nicht gesendet.');
  expect(rufe).not.toContain('/lesen/senden');

  // With an expired login the reading stops and the user decides; the device takes over after a
  // press on the button.
  antwort = 401;
  await fotografieren();
  await expect.poll(() => texte('[role=alertdialog] button')).toHaveLength(3);
  knopf('Foto senden und lesen').click();
  await expect.poll(stand).toMatch(/^Deine Anmeldung ist abgelaufen/);
  knopf('Stattdessen auf dem Gerät lesen').click();
  await ergebnisDa();
  // The device's text names no supplier, so the empty field shows that the service had no part in
  // it.
  expect(finde('[name=lieferant]').value).toBe('');

  antwort = dienstworte(blatt(RECHNUNG));
  await folge('Weitere Seite aufnehmen');
  await fotografieren();
  await expect.poll(() => texte('[role=alertdialog] button')).toHaveLength(3);
  knopf('Foto senden und lesen').click();
  await ergebnisDa();
  // The amount 1.234,56 on the invoice stands in the field without the dot between the thousands.
  expect(finde('[name=betrag]').value).toBe('1234,56');

  // Unlike the expired login, this failure needs no decision: the device reads at once, and a note
  // says that the service was not used.
  antwort = 503;
  await folge('Weitere Seite aufnehmen');
  await fotografieren();
  await expect.poll(() => texte('[role=alertdialog] button')).toHaveLength(3);
  knopf('Foto senden und lesen').click();
  await ergebnisDa();
  expect(texte('.hinweis').join()).toContain('Der Lesedienst wurde nicht benutzt: ');
});

test('only the makers can forget the learned places', async () => {
  const { tuer } = await amDienst(() => 503);
  // One place is stored beforehand, so the count on the page must be 1 and the button must be
  // there.
  await tuer.erfassungVorlageMerken('DE_UBI', 'nummer', { x0: 0, y0: 0, x1: 1, y1: 1 });
  await erfassen('#/erfassung-lernen', '', tuer);
  expect(texte('h1')).toEqual(['Nicht verfügbar']);
  // The role is written while the page stands, so the page is opened again to be built for a
  // maker.
  await tuer.rcSchreiben({ rolle: 'entwickler' });
  await oeffnen('#/erfassung-lernen');
  expect(texte('main p')).toContain(
    'Gemerkt sind 1 Stellen (nur Lage auf dem Dokument, keine Personendaten).',
  );
  knopf('Gelernte Stellen zurücksetzen').click();
  await gemeldet('Gelernte Stellen zurückgesetzt.');
  expect(texte('main p')).toContain('Es ist nichts gemerkt.');
});

/** The next picture opens only when the function that this gives is called. */
function bilderAufhalten(): () => void {
  // The executor of a promise runs at once, so weiter already holds the real function when it is
  // returned.
  let weiter = () => {};
  const gehalten = new Promise<never>((_, gescheitert) => {
    // It is then tried a second time.
    weiter = () => gescheitert(new Error('Later.'));
  });
  // Without this a rejection that nobody awaits would be reported as an error of the run.
  gehalten.catch(() => {});
  // Applies to one call; later pictures, and the second try for this one, open as usual.
  vi.spyOn(globalThis, 'createImageBitmap').mockImplementationOnce(() => gehalten);
  return weiter;
}

/** Draws with the finger, from and to fractions of the picture. */
async function ziehen(...orte: readonly (readonly [number, number])[]): Promise<void> {
  const flaeche = document.querySelector<HTMLElement>('.markierflaeche');
  const bild = flaeche?.querySelector('img');
  if (!flaeche || !bild) throw new Error('no picture to draw on');
  // Before it is decoded the picture may have no size, and all fractions would fall on the same
  // point.
  await bild.decode();
  // The browser refuses to capture a pointer that does not exist, and these events come from a
  // script.
  vi.spyOn(flaeche, 'setPointerCapture').mockImplementation(() => {});
  const { left, top, width, height } = bild.getBoundingClientRect();
  for (const [i, [x, y]] of orte.entries()) {
    // With a left edge of 20 and a width of 400, the fraction 0.6 gives 260. The first place
    // presses down, the later ones move.
    const ort = { clientX: left + x * width, clientY: top + y * height };
    flaeche.dispatchEvent(new PointerEvent(i ? 'pointermove' : 'pointerdown', ort));
  }
  flaeche.dispatchEvent(new PointerEvent('pointerup'));
}
