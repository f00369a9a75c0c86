import { AustauschFehler } from './fehler.ts';
import { leereZeilenWeg, MAX_SPALTEN, MAX_ZEILEN } from './tabelle.ts';

/** In the first line Excel names the separator, and then shows the line to nobody. */
const SEP_ZEILE = /^\uFEFF?"?sep=([^\r\n])"?(?:\r\n?|\n|$)/i;

/** Rows of a CSV text with semicolons, commas or tabs; rows without content are left out. */
export function csvLesen(text: string): string[][] {
  const [vorspann = '', genannt] = SEP_ZEILE.exec(text) ?? /^\uFEFF?/.exec(text) ?? [];
  const inhalt = text.slice(vorspann.length);
  const trenner = genannt ?? trennzeichen(inhalt);
  const zeilen: string[][] = [];
  let zeile: string[] = [];
  let ort = 0;
  // Up to and including the end: behind a last separator stands one more, empty field.
  while (ort <= inhalt.length) {
    const { wert, ende } = feldLesen(inhalt, ort, trenner);
    if (zeile.length < MAX_SPALTEN) zeile.push(wert);
    ort = ende + 1;
    if (inhalt[ende] === trenner) continue;
    if (inhalt[ende] === '\r' && inhalt[ort] === '\n') ort++;
    zeilen.push(zeile);
    zeile = [];
    if (zeilen.length > MAX_ZEILEN && ende < inhalt.length) throw zuVieleZeilen();
  }
  return leereZeilenWeg(zeilen);
}

/** The most frequent separator of the first line that is not empty; the semicolon, then the tab, wins a tie. */
function trennzeichen(text: string): string {
  const anzahl = { ';': 0, '\t': 0, ',': 0 };
  let imZitat = false;
  for (const zeichen of text.replace(/^\s*[\r\n]/, '')) {
    if (zeichen === '"') imZitat = !imZitat;
    if (imZitat) continue;
    if (zeichen === '\r' || zeichen === '\n') break;
    if (zeichen === ';' || zeichen === '\t' || zeichen === ',') anzahl[zeichen]++;
  }
  const erster = anzahl['\t'] > anzahl[';'] ? '\t' : ';';
  return anzahl[','] > anzahl[erster] ? ',' : erster;
}

type Feld = { wert: string; ende: number };

/** The field at `ort`: what stands in quotes at its start, then everything up to its end. */
function feldLesen(text: string, ort: number, trenner: string): Feld {
  const zitat = text[ort] === '"' ? zitatLesen(text, ort + 1) : { wert: '', ende: ort };
  const ende = feldende(text, zitat.ende, trenner);
  return { wert: zitat.wert + text.slice(zitat.ende, ende), ende };
}

/** Text up to the closing quote, with doubled quotes made single; `ende` is behind that quote. */
function zitatLesen(text: string, anfang: number): Feld {
  let wert = '';
  let ort = anfang;
  for (;;) {
    const quote = text.indexOf('"', ort);
    if (quote < 0) return { wert: wert + text.slice(ort), ende: text.length };
    wert += text.slice(ort, quote);
    if (text[quote + 1] !== '"') return { wert, ende: quote + 1 };
    wert += '"';
    ort = quote + 2;
  }
}

function feldende(text: string, anfang: number, trenner: string): number {
  let ende = anfang;
  while (ende < text.length) {
    const zeichen = text[ende];
    if (zeichen === trenner || zeichen === '\r' || zeichen === '\n') break;
    ende++;
  }
  return ende;
}

function zuVieleZeilen(): AustauschFehler {
  return new AustauschFehler(
    'zu_gross',
    `Die Tabelle hat mehr als ${MAX_ZEILEN} Zeilen. Bitte in kleinere Dateien teilen.`,
  );
}
