import { serialZuIso } from './datum.ts';
import { spalteIndex } from './spalten.ts';
import { type Lesezelle, leereZeilenWeg, MAX_SPALTEN, MAX_ZEILEN } from './tabelle.ts';
import { attribute, elemente, erstesElement, textInnen, xmlEntschaerfen, zelltext } from './xml.ts';

/** What the cells of every sheet refer to. */
export type Mappenangaben = {
  /** Texts that cells name by their number. */
  texte: readonly string[];
  /** Numbers of the cell styles that show a date. */
  datumsstile: ReadonlySet<number>;
  /** Days from the usual first day of all dates to the one of this workbook. */
  tageVersatz: number;
};

/** The rows of a sheet in which something stands, from top to bottom. */
export function blattLesen(xml: string, angaben: Mappenangaben): Lesezelle[][] {
  const zeilen: Lesezelle[][] = [];
  let index = -1;
  for (const { kopf, inhalt } of elemente(xml, 'row')) {
    const nummer = Number(attribute(kopf).get('r') ?? Number.NaN);
    index = Number.isInteger(nummer) ? nummer - 1 : index + 1;
    if (inhalt && index >= 0 && index < 2 * MAX_ZEILEN) zeilen[index] = zeileLesen(inhalt, angaben);
  }
  // Rows that the sheet leaves out are holes in the list, which filtering passes over.
  return leereZeilenWeg(zeilen);
}

function zeileLesen(xml: string, angaben: Mappenangaben): Lesezelle[] {
  const zeile: Lesezelle[] = [];
  let letzteSpalte = -1;
  for (const { kopf, inhalt } of elemente(xml, 'c')) {
    const merkmale = attribute(kopf);
    const bezug = merkmale.get('r');
    const spalte = bezug === undefined ? letzteSpalte + 1 : spalteIndex(bezug);
    if (spalte === null) continue;
    letzteSpalte = spalte;
    if (spalte >= MAX_SPALTEN) continue;
    while (zeile.length < spalte) zeile.push('');
    zeile[spalte] = zellwert(merkmale, inhalt, angaben);
  }
  return zeile;
}

function zellwert(
  merkmale: ReadonlyMap<string, string>,
  xml: string,
  angaben: Mappenangaben,
): Lesezelle {
  const typ = merkmale.get('t');
  if (typ === 'inlineStr') return textInnen(erstesElement(xml, 'is')?.inhalt ?? '');

  const wert = erstesElement(xml, 'v')?.inhalt;
  if (!wert) return '';
  switch (typ) {
    case 's':
      return angaben.texte[Number(wert)] ?? '';
    case 'str':
      return zelltext(wert);
    case 'b':
      return wert === '1' ? 'Ja' : 'Nein';
    case 'e':
      return '';
    case 'd':
      return wert.slice(0, 'JJJJ-MM-TT'.length);
    default:
      return zahlOderDatum(wert, Number(merkmale.get('s') ?? 0), angaben);
  }
}

function zahlOderDatum(wert: string, stil: number, angaben: Mappenangaben): Lesezelle {
  const zahl = wert.trim() ? Number(wert) : Number.NaN;
  if (!Number.isFinite(zahl)) return xmlEntschaerfen(wert);
  if (!angaben.datumsstile.has(stil)) return zahl;
  return serialZuIso(zahl + angaben.tageVersatz) ?? zahl;
}
