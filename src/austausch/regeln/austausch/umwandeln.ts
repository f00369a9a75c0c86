import { type Feld, type Option, optLabel, optWert } from '../../../kern/regeln/feld.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import { zweistellig } from '../../../kern/regeln/zeit.ts';
import { serialZuIso } from './datum.ts';
import { type Mass, massVon } from './einheiten.ts';
import { norm } from './namensform.ts';
import type { Lesezelle } from './tabelle.ts';

/** What tells how a cell is meant. */
type Zielfeld = Pick<Feld, 'key' | 'typ' | 'einheit' | 'optionen'>;

/**
 * A cell as the text that the check of a field expects. What cannot be read so is handed on as it
 * is, for the check to refuse with its message.
 */
export function wertUmwandeln(
  feld: Zielfeld,
  zelle: Lesezelle | null | undefined,
  jahr = new Date().getFullYear(),
): string {
  const wert = typeof zelle === 'string' ? ohneFormelschutz(zelle.trim()) : (zelle ?? '');
  if (wert === '') return '';
  switch (feld.typ) {
    case 'zahl':
    case 'ganzzahl':
      return zahlText(feld, wert);
    case 'datum':
      return datumText(wert, jahr);
    case 'auswahl':
      return auswahlText(feld, String(wert));
    default:
      return String(wert);
  }
}

function ohneFormelschutz(text: string): string {
  return text.replace(/^'(?=[=+\-@])/, '');
}

/** A number as people write it in tables, such as 3.080 kg, ca. 4,85 m, 22 ft or 1,234.5. */
function zahlText({ typ, einheit }: Zielfeld, zelle: Lesezelle): string {
  if (typeof zelle === 'number') return String(zelle);
  const wert = zelle.replace(/(?<=\d)\s*½/, ',5');
  const lauf = ZAHLENLAUF.exec(wert.replace(LUECKE, ''))?.[0];
  const mass = einheit ? massVon(wert, einheit) : OHNE_MASS;
  if (lauf === undefined || !mass) return zelle;
  const ganz = typ === 'ganzzahl';
  const zahl = mitDezimalpunkt(lauf, ganz || mass.tausender);
  const rest = kleinereEinheit(wert);
  if (mass.faktor !== 1 || rest) return String(runden((Number(zahl) + rest) * mass.faktor, 2));
  return ganz ? zahl.replace(/(?<=\d)\.0+$/, '') : zahl;
}

const OHNE_MASS: Mass = { faktor: 1, tausender: false };

/** Boats are 32 ft 6 in long, or 32'6", or 9 m 90, and weigh 3 t 500 kg: so many parts of a unit follow. */
const GETEILT: readonly (readonly [muster: RegExp, teile: number])[] = [
  [/^(?:['′’´]|ft|feet|fuß|fuss)\s*(\d+(?:[.,]\d+)?)\s*(?:["″]|''|´´|in|inch|zoll|$)/i, 12],
  [/^m\s*(\d{2}(?=\s*(?:cm|$))|\d(?=\s*cm))/i, 100],
  [/^t\s*(\d{1,3})\s*kg/i, 1000],
];

function kleinereEinheit(text: string): number {
  const hinterDerZahl = text.replace(/^\D*[\d.,]+\s*/, '');
  for (const [muster, teile] of GETEILT) {
    const rest = muster.exec(hinterDerZahl)?.[1];
    if (rest) return Number(rest.replace(',', '.')) / teile;
  }
  return 0;
}

/** Blanks, the Swiss mark between thousands, and the points and commas behind a word as in „ca.“ */
const LUECKE = /\s|(?<=\d)['’](?=\d{3})|(?<=\p{L})[.,]+/gu;
const ZAHLENLAUF = /-?[.,]*\d[\d.,]*/;

/** Of two marks the last one is the decimal sign; a single point may stand between thousands. */
function mitDezimalpunkt(lauf: string, gross: boolean): string {
  const punkte = lauf.split('.').length - 1;
  const kommas = lauf.split(',').length - 1;
  if (punkte > 0 && kommas > 0) {
    return lauf.lastIndexOf(',') > lauf.lastIndexOf('.')
      ? lauf.replaceAll('.', '').replace(',', '.')
      : lauf.replaceAll(',', '');
  }
  if (kommas > 0) return kommas > 1 ? lauf.replaceAll(',', '') : lauf.replace(',', '.');
  const tausender = punkte > 1 || (gross && /^\d{1,3}\.\d{3}$/.test(lauf));
  return tausender ? lauf.replaceAll('.', '') : lauf;
}

/** A date in ISO form. A cell with a year alone holds a number, and no day of the year 1905. */
function datumText(wert: Lesezelle, jahr: number): string {
  if (typeof wert === 'number') {
    const istJahr = Number.isInteger(wert) && wert >= 1900 && wert <= 2100;
    return (istJahr ? null : serialZuIso(wert)) ?? String(wert);
  }
  const iso = /^(\d{4})-(\d{1,2})-(\d{1,2})(?:[T ]|$)/.exec(wert);
  if (iso) return isoDatum(iso[1], iso[2], iso[3]);
  const deutsch = /^(\d{1,2})[./-](\d{1,2})[./-](\d{4}|\d{2})(?:[ ,]|$)/.exec(wert);
  return deutsch ? isoDatum(vierstellig(deutsch[3] ?? '', jahr), deutsch[2], deutsch[1]) : wert;
}

function isoDatum(jahr = '', monat = '', tag = ''): string {
  return `${jahr}-${zweistellig(Number(monat))}-${zweistellig(Number(tag))}`;
}

/** Two digits up to next year's belong to this century, the others to the last. */
function vierstellig(jahr: string, heuer: number): string {
  if (jahr.length === 4) return jahr;
  return Number(jahr) <= (heuer % 100) + 1 ? `20${jahr}` : `19${jahr}`;
}

/** The option that a cell names by value, by label, or by the beginning of its label. */
function auswahlText({ key, optionen = [] }: Zielfeld, text: string): string {
  const name = norm(text);
  if (name === '') return '';
  const gleich = optionen.find((o) => norm(optWert(o)) === name || norm(optLabel(o)) === name);
  if (gleich !== undefined) return optWert(gleich);
  const kraftstoff = key === 'kraftstoff' && KRAFTSTOFF_SYN.get(name);
  if (kraftstoff) return kraftstoff;
  const beginntSo = (option: Option) => norm(optLabel(option)).startsWith(name);
  const anfang = name.length >= KUERZESTER_ANFANG ? optionen.find(beginntSo) : undefined;
  return anfang === undefined ? text : optWert(anfang);
}

const KUERZESTER_ANFANG = 3;

const KRAFTSTOFF_SYN: ReadonlyMap<string, string> = new Map(
  Object.entries({
    Benzin: ['super', 'otto', 'e10', 'e5', 'ottokraftstoff'],
    'Autogas (LPG)': ['lpg', 'autogas', 'gas'],
    'Erdgas (CNG)': ['cng', 'erdgas'],
    Elektro: ['strom', 'elektrisch', 'electric', 'ev'],
    Diesel: ['dieselkraftstoff'],
    Hybrid: ['plugin', 'phev'],
    Wasserstoff: ['h2'],
  }).flatMap(([wert, woerter]) => woerter.map((wort) => [wort, wert] as const)),
);
