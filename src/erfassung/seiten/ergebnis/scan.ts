import * as Pdf from '../../../austausch/regeln/pdf/index.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Sitzung } from '../sitzung.ts';

/** A record takes one file: a single photo as it is, several as a PDF with a page for each. */
export async function scan({ fotos }: Sitzung, name: string): Promise<File | null> {
  const [erstes, ...weitere] = fotos;
  if (!erstes) return null;
  if (!weitere.length) {
    const { bild } = erstes;
    return new File([bild], `${name}.jpg`, { type: bild.type || 'image/jpeg' });
  }
  const pdf = Pdf.neu({ titel: name, datum: daten().jetzt() });
  for (const { bild } of fotos) {
    pdf.zusammen(GANZE_SEITE);
    const bytes = new Uint8Array(await bild.arrayBuffer());
    if (!pdf.bild(bytes, { maxH: GANZE_SEITE })) throw new Error('Ein Foto passt in kein PDF.');
  }
  return new File([pdf.bytes()], `${name}.pdf`, { type: 'application/pdf' });
}

/** In points: what a page has room for. */
const GANZE_SEITE = 700;
