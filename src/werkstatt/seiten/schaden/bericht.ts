/*
 * Shows a damage report as a sheet for screen and print, with buttons to save it as PDF, print it,
 * change it or hide it. Schadensbericht.bauen turns the loaded report into title, sections and
 * receipts, and the page only lays these out. The receipts bring their own element plus two
 * functions: one loads the pictures once the page stands, the other lets printing wait for them.
 */
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { dateiSpeichern } from '../../../kern/seiten/dateien/dateiausgabe.ts';
import { fakten } from '../../../kern/seiten/fakten.ts';
import { h } from '../../../kern/seiten/h.ts';
import { meldeknopf } from '../../../kern/seiten/meldeknopf.ts';
import { leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { type Rueckmeldung, rueckmeldung } from '../../../kern/seiten/rueckmeldung.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Bericht } from '../../regeln/schadensbericht/bericht.ts';
import * as Schadensbericht from '../../regeln/schadensbericht/index.ts';
import type { Bilderzahlen } from '../../regeln/schadensbericht/pdf.ts';
import { belegeAbschnitt } from './belege.ts';
import { berichtAdresse, berichteAdresse, berichtKrumen } from './wegmarken.ts';

export async function seiteSchadensbericht(id: string): Promise<void> {
  const geladen = await daten().schadensberichtLaden(id);
  if (!geladen) return nichtGefunden('Bericht nicht gefunden');
  const { bericht, fahrzeug } = geladen;
  const buch = Schadensbericht.bauen(geladen);
  // Created before the page because the controls need druckfertig as well. It can be passed on
  // bare, since it works on enclosed variables and not on this.
  const belege = belegeAbschnitt(geladen, buch.belege);
  seite(
    buch.titel,
    [
      berichtKrumen(fahrzeug, 'Bericht'),
      bericht.ausgeblendet &&
        h('p', { class: 'hinweis nur-bildschirm', text: 'Dieser Bericht ist ausgeblendet.' }),
      steuerung(bericht, belege.druckfertig),
      h(
        'article',
        { class: 'block druckblatt' },
        h(
          'header',
          null,
          h('h2', { text: buch.titel }),
          buch.untertitel && absatz(buch.untertitel),
        ),
        buch.abschnitte.map(abschnitt),
        belege.element,
        h('p', { class: 'hilfe nur-druck', text: Schadensbericht.TEXT_KEIN_EU }),
      ),
    ],
    leiste(verweis('Zurück', berichteAdresse(fahrzeug.id))),
  );
  // Has to come after seite, which puts the rows into the page; rows outside it are skipped.
  belege.bilderZeigen();
}

/**
 * The note TEXT_KEIN_EU stands here for the screen and once more at the foot of the sheet for
 * print, because this whole section is marked nur-bildschirm.
 */
function steuerung({ id, ausgeblendet }: Bericht, druckfertig: () => Promise<void>): HTMLElement {
  const antwort = rueckmeldung();
  const drucken = async () => {
    await druckfertig();
    // Preparing the pictures can take a while, and print() prints whatever page is open by then,
    // so nothing is printed once the user has left. element is declared further down, but this
    // runs only on a click, when it is set.
    if (element.isConnected) print();
  };
  const element = h(
    'section',
    { class: 'steuerung nur-bildschirm' },
    h('h1', { text: 'Schadensbericht' }),
    hilfe(Schadensbericht.TEXT_KEIN_EU),
    knopfreihe(
      aktionsknopf('PDF erzeugen', 'knopf', () => pdfErzeugen(id, antwort)),
      aktionsknopf('Drucken', 'knopf leise', drucken),
      verweis('Ändern', `${berichtAdresse(id)}/aendern`),
      meldeknopf(ausgeblendet ? 'Wieder einblenden' : 'Ausblenden', 'knopf leise', {
        // The same button hides and shows again: it sends the opposite of the state the page was
        // drawn with, and label and message follow that same state.
        tun: () => daten().schadensberichtAusblenden(id, !ausgeblendet),
        meldung: () =>
          ausgeblendet
            ? 'Der Bericht ist wieder eingeblendet.'
            : 'Der Bericht ist ausgeblendet. Er bleibt gespeichert.',
      }),
    ),
    antwort.zeilen,
  );
  return element;
}

function abschnitt({ titel, zeilen }: Schadensbericht.Abschnitt): HTMLElement | null {
  // A section without lines is left out entirely, so no heading stands alone on the sheet.
  if (zeilen.length === 0) return null;
  return h(
    'section',
    null,
    h('h3', { text: titel }),
    fakten(zeilen.map(([label, text]) => ({ label, text }))),
  );
}

/**
 * Failure comes in two ways: a rejected call is wrapped in an error with a readable message and
 * thrown on to the button, while a refusal with ok false is shown in the answer line. The progress
 * callback rewrites that line for each photo.
 */
async function pdfErzeugen(id: string, antwort: Rueckmeldung): Promise<void> {
  antwort.status('Das PDF wird erzeugt …');
  const pdf = await daten()
    .schadensberichtPdf(id, (nummer, anzahl) =>
      antwort.status(`Das PDF wird erzeugt … Foto ${nummer} von ${anzahl}`),
    )
    .catch((cause: unknown) => {
      // The original error stays attached as cause, so the reason is not lost behind the general
      // message.
      throw new Error('Das PDF konnte nicht erzeugt werden.', { cause });
    });
  if (!pdf.ok) return antwort.fehler(pdf.fehler);
  dateiSpeichern(pdf.bytes, pdf.name, pdf.mime);
  antwort.status(gespeichertText(pdf));
}

/**
 * Tells how many photos went in and how many did not. With bilder 3 and ohneBild 1 the name is
 * followed by '(3 Fotos)' and a second sentence about the one missing. With both at 0 only the
 * name is given.
 */
function gespeichertText({ name, bilder, ohneBild }: Bilderzahlen & { name: string }): string {
  const fotos = bilder > 0 ? ` (${pluralisiert(bilder, 'Foto', 'Fotos')})` : '';
  const satz = `Das PDF ist gespeichert: ${name}${fotos}.`;
  if (ohneBild === 0) return satz;
  return `${satz} ${pluralisiert(ohneBild, 'Foto fehlt', 'Fotos fehlen')} (nicht auf diesem Gerät oder kein JPEG).`;
}
