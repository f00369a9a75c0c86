/*
 * Sets a finished report as a PDF: title, sections, then documents with their photos, and a
 * closing note on its origin. `pdf` writes strictly from top to bottom, and `belegeSetzen` counts
 * on the way which photos were placed, replaced by a note or left out. These counts are returned
 * along with the bytes.
 */
import * as Pdf from '../../../austausch/regeln/pdf/index.ts';
import { alsDateiname } from '../../../kern/regeln/dateiname.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { lokalesDatum } from '../../../kern/regeln/zeit.ts';
import type { Berichtstext } from './bauen.ts';
import type { Beleg } from './bericht.ts';

/**
 * Counts photos actually placed; one that is missing or unusable takes up none of the 30.
 */
export const MAX_BILDER_PDF = 30;

/** A photo with its name above and its caption below, in points; and the heading before the first. */
const FOTO_HOEHE = 270;
const TITEL_HOEHE = 30;

const KLEIN = { groesse: 8, grau: true };

/** JPEG bytes by the identifier of their document. */
type Bilder = Readonly<Record<string, Uint8Array>>;

export interface Bilderzahlen {
  bilder: number;
  /** Pictures that a note stands in for. */
  ohneBild: number;
  /** Pictures left out for space. */
  zuViele: number;
}

export function pdf(
  buch: Berichtstext,
  bilder?: Bilder | null,
  ctx?: { readonly datum?: string | null } | null,
): Bilderzahlen & { bytes: Uint8Array<ArrayBuffer> } {
  const datum = ctx?.datum;
  const dokument = Pdf.neu({ fuss: `Drovalin · ${buch.titel}`, titel: buch.titel, datum });
  dokument.titel(buch.titel, buch.untertitel);
  for (const { titel, zeilen } of buch.abschnitte) {
    // Vehicle and event may come without rows, and would otherwise leave a bare heading.
    if (zeilen.length > 0) dokument.abschnitt(titel);
    for (const [name, wert] of zeilen) dokument.zeile(name, wert);
  }
  const zahlen = belegeSetzen(dokument, buch.belege, bilder ?? {});
  // The time stamp is turned into the local day first, since shortly after midnight the day in UTC
  // can still be the one before.
  const am = datum ? ` am ${Hilfen.datum(lokalesDatum(datum))}` : '';
  dokument
    .abstand(10)
    .absatz(
      `Erstellt mit Drovalin${am}. Eigenes Formular, kein Europäischer Unfallbericht.`,
      KLEIN,
    );
  return { bytes: dokument.bytes(), ...zahlen };
}

export function dateiName({ titel }: Pick<Berichtstext, 'titel'>, endung = '.pdf'): string {
  // The title's own prefix is removed so the word does not appear twice. If no usable character is
  // left of the name, "Fahrzeug" takes its place.
  const name = alsDateiname(titel.replace(/^Schadensbericht:?\s*/, ''));
  return `Schadensbericht_${name || 'Fahrzeug'}${endung}`;
}

function belegeSetzen(
  dokument: Pdf.Dokument,
  belege: readonly Beleg[],
  bilder: Bilder,
): Bilderzahlen {
  const zahlen = { bilder: 0, ohneBild: 0, zuViele: 0 };
  for (const [index, { id, bezeichnung, art, istBild }] of belege.entries()) {
    const bytes = bilder[id];
    const voll = zahlen.bilder >= MAX_BILDER_PDF;
    // Room is requested before heading and name are written, as both belong to the photo below:
    // 300 points for the first document, 270 for later ones.
    if (bytes && !voll) dokument.abstand(6).zusammen(FOTO_HOEHE + (index === 0 ? TITEL_HOEHE : 0));
    if (index === 0) dokument.abschnitt('Belege und Fotos');
    dokument.absatz(art ? `${bezeichnung} (${art})` : bezeichnung);
    if (!istBild) continue;
    // Tested before the bytes, so once the limit is reached a missing photo counts as left out too
    // and gets no note of its own.
    if (voll) zahlen.zuViele++;
    else if (bytes && dokument.bild(bytes, { unterschrift: bezeichnung })) zahlen.bilder++;
    else {
      zahlen.ohneBild++;
      dokument.absatz('(Das Foto liegt nicht auf diesem Gerät oder ist kein JPEG.)', KLEIN);
    }
  }
  if (zahlen.zuViele > 0) {
    dokument.absatz(
      `Aus Platzgründen sind nicht alle Fotos im PDF (${zahlen.zuViele} weitere). Die Seite in Drovalin zeigt alle.`,
      KLEIN,
    );
  }
  return zahlen;
}
