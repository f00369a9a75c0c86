/*
 * Builds the report of one case on a single PDF object: each call adds the next piece, so the
 * order of the calls is the order in the document, and `bytes()` comes last to hand out the
 * result. The texts of the tables come from akte.ts, the pictures from the caller. Map, addenda
 * and photos get a heading only when there are any.
 */
import * as Pdf from '../../../austausch/regeln/pdf/index.ts';
import { VERSION } from '../../../kern/regeln/programm/version.ts';
import { aufgezaehlt, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { ablauf, nachtraege, zusammenfassung } from './akte.ts';
import { istUebung } from './fall.ts';
import type { Strecke } from './weg.ts';

export interface Berichtsangaben {
  readonly werte: Rohwerte;
  readonly strecke: Strecke;
  readonly fahrzeug?: string | null;
  readonly aktivitaet?: string | null;
  readonly karte?: { readonly bytes: Uint8Array; readonly beschriftung: string } | null;
  readonly fotos: readonly { readonly name: string; readonly bytes: Uint8Array }[];
  /** The moment of writing. */
  readonly datum: string;
}

/** The report for insurer and authorities, as a PDF. */
export function bericht(o: Berichtsangaben): Uint8Array<ArrayBuffer> {
  const { werte, karte, fotos, datum } = o;
  const titel = `Person über Bord${istUebung(werte) ? ' – Übung' : ''}`;
  const pdf = Pdf.neu({ fuss: `Drovalin ${VERSION} · ${titel}`, titel, datum });
  pdf.titel(titel, aufgezaehlt([o.fahrzeug, o.aktivitaet], ' · '));
  pdf.abschnitt('Angaben');
  for (const [name, wert] of zusammenfassung(werte, o.strecke)) pdf.zeile(name, wert);
  pdf
    .abschnitt('Ablauf')
    .tabelle(
      [{ titel: 'Zeitpunkt', breite: 120 }, { titel: 'Was' }, { titel: 'Position', breite: 170 }],
      ablauf(werte),
    );
  if (karte) {
    pdf.abschnitt('Karte').bild(karte.bytes, { maxH: 330, unterschrift: karte.beschriftung });
  }
  const spaeter = nachtraege(werte);
  if (spaeter.length > 0) {
    pdf
      .abschnitt('Nachträge nach dem Ende')
      .tabelle([{ titel: 'Am', breite: 120 }, { titel: 'Änderung' }], spaeter);
  }
  if (fotos.length > 0) pdf.abschnitt('Fotos');
  for (const { name, bytes } of fotos) {
    // `bild` tells whether it could take the picture. If it could not, a line with the name stands
    // in its place, so that the reader still learns of the photo.
    if (!pdf.bild(bytes, { maxH: 260, unterschrift: name })) {
      pdf.absatz(`Foto nicht im PDF (kein JPEG): ${name}`);
    }
  }
  return pdf
    .abschnitt('Hinweis')
    .absatz(
      'Zeiten und Positionen stammen vom GPS und der Uhr des Geräts. Alle Punkte des Wegs stehen in der GPX-Datei.',
    )
    .bytes();
}
