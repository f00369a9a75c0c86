/** What can be made of a book: a file, a print. */
import { ablage } from '../../../karte/seiten/ablage.ts';
import { meldungVon } from '../../../kern/regeln/ergebnis.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { dateiSpeichern } from '../../../kern/seiten/dateien/dateiausgabe.ts';
import { h } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import type { Rueckmeldung } from '../../../kern/seiten/rueckmeldung.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Buchdatei } from '../../daten/ausgabe.ts';
import type { Vorschau } from './vorschau.ts';

const BILDER_FEHLEN = 'Der Druck beginnt, sobald alle Fotos und Karten da sind …';

/**
 * The buttons share one `antwort`, so whichever is pressed last speaks in the same place. The book
 * is handed over as the live preview and not as a copy: what is chosen is asked for when a button
 * is pressed.
 */
export function ausgabeknoepfe(
  reiseId: string,
  buch: Vorschau,
  antwort: Rueckmeldung,
): HTMLElement | null {
  return knopfreihe(
    aktionsknopf('PDF erzeugen', 'knopf', () => pdfErzeugen(reiseId, buch, antwort)),
    aktionsknopf('Drucken', 'knopf leise', () => drucken(buch, antwort)),
    h('button', {
      type: 'button',
      class: 'knopf leise',
      text: 'Karten neu zeichnen',
      onclick: () => {
        // Cleared before the redraw, because redrawing may at once set its own status about the
        // maps, which clearing afterwards would wipe out.
        antwort.status('');
        buch.kartenNeuZeichnen();
      },
    }),
  );
}

/** It takes a while. Whoever has left the page meanwhile learns of the end where he is. */
async function pdfErzeugen(reiseId: string, buch: Vorschau, antwort: Rueckmeldung): Promise<void> {
  antwort.status('Das PDF wird erzeugt …');
  // Asked anew after the waiting, since the page can be left while the PDF is being made.
  const nochDa = () => buch.element.isConnected;
  try {
    const pdf = await daten().rizirevovPdf(reiseId, buch.wahl(), { ablage: ablage() });
    if (!pdf.ok) return nochDa() ? antwort.fehler(pdf.fehler) : kurzMeldung(pdf.fehler);
    dateiSpeichern(pdf.bytes, pdf.name, pdf.mime);
    // `status` is called here without its object, so it must not rely on `this`.
    (nochDa() ? antwort.status : kurzMeldung)(gespeichertText(pdf));
  } catch (fehler) {
    // With the page still there the error goes on to the caller; after leaving, a short message is
    // what remains.
    if (nochDa()) throw fehler;
    kurzMeldung(meldungVon(fehler));
  }
}

async function drucken(buch: Vorschau, antwort: Rueckmeldung): Promise<void> {
  antwort.status(BILDER_FEHLEN);
  await buch.druckfertig();
  antwort.vorbei(BILDER_FEHLEN);
  // `print()` takes whatever the window shows by now, which would be another page if the user had
  // moved on.
  if (buch.element.isConnected) print();
}

/**
 * With `bilder` 0 the bracket falls away, and with `ohneBild` 0 the second sentence, so a book
 * without photos gets just the file name.
 */
function gespeichertText({ name, bilder, ohneBild }: Buchdatei): string {
  const fotos = bilder > 0 ? ` (${pluralisiert(bilder, 'Foto', 'Fotos')})` : '';
  const fehlen = pluralisiert(ohneBild, 'Foto liegt', 'Fotos liegen');
  const satz = `Das PDF ist gespeichert: ${name}${fotos}.`;
  return ohneBild > 0 ? `${satz} ${fehlen} nicht auf diesem Gerät.` : satz;
}
