/** Values found by the captions that a paper prints for them. */

import { type Box, hoeheVon, median, mitteY, type Wort } from './seite.ts';
import { abstand, normal } from './texte.ts';
import type { Reihe, Zelle } from './zellen.ts';

/**
 * A caption that begins with a word: the role of its values, and over how many words it goes. One
 * without a role is there to end other values, and so that nobody takes what belongs to it.
 */
export type Schild = {
  readonly rolle: string;
  readonly laenge: number;
  /** Counts in the middle of a cell too, where any other is a word of a sentence. */
  readonly ueberall?: boolean;
};
export type Schildersuche = (woerter: readonly Wort[], ab: number) => Schild | null;

export type Fund = {
  readonly rolle: string;
  readonly text: string;
  /** That of the word that was read worst. */
  readonly konf: number;
  /** What stands right below it, as if it went on there. */
  readonly weiter: string;
  /** Where its caption stands, with all that is written close to it. */
  readonly b: Box;
  /** How far to the right of its caption it begins, in heights of its writing. */
  readonly versatz: number;
};

/** Whether a text can be a value of the role at all. */
export type Passt = (rolle: string, text: string) => boolean;

/** Words of a cell up to the next caption, behind their own one or in front of the first. */
type Stueck = { readonly rolle?: string; readonly zelle: Zelle; readonly woerter: readonly Wort[] };
type Ort = (reihe: readonly Stueck[], i: number, r: number) => readonly Wort[];

/** In heights of the larger writing: the next row, and one that has room for a line between them. */
const ABSTAND = 3.5;
/** The next line of the same text. */
const ZEILE = 2.8;
/** Two columns are further apart. */
const NAH = 3;
const FLUCHT = 1.5;
/** Of so many letters one may be misread. */
const LETTERN_JE_FEHLER = 7;
const MAX_WOERTER = 7;
const UNGEWISS = 40;
/** Where another order explains nearly as much of a form, nobody can tell which one it keeps to. */
const DEUTLICH = 0.8;
const FREMDZEICHEN = /[^\p{L}\p{M}\d.,:;'’/()&+€%*=-]/u;
/** „1.“, „[a]“ or „C.1.1“ */
const NUMMERIERUNG = /^[[({]?[\da-z]{1,2}(?:\.\d)*[\])}.]+$|^[A-Z](?:\.\d)+\.?$|^\d$/i;

/**
 * Finds captions by their wording, given for each role with commas between them. Behind a stroke they
 * may say it once more in English.
 */
export function wortlaut(texte: Readonly<Record<string, string>>): Schildersuche {
  const liste = Object.entries(texte).flatMap(([rolle, alle]) =>
    alle.split(',').map((text) => ({ rolle, form: normal(text) })),
  );
  const vergleichen = (text: string, laenge: number) =>
    liste.flatMap(({ rolle, form }) => {
      const fehler = verlesen(normal(text), form);
      return fehler === null ? [] : { rolle, laenge, fehler };
    });
  return (woerter, ab) => {
    let bisher = '';
    const treffer = woerter.slice(ab, ab + MAX_WOERTER).flatMap(({ t }, i) => {
      const [vorStrich = ''] = t.split('/');
      const text = bisher + t;
      const deutsch = vorStrich === t ? [] : vergleichen(bisher + vorStrich, 0);
      const folgtStrich = woerter[ab + i + 1]?.t.startsWith('/');
      const mitUebersetzung = uebersetzung(woerter, ab + i) - ab;
      bisher = text;
      return [
        ...vergleichen(text, folgtStrich ? mitUebersetzung : i + 1),
        ...deutsch.map((eines) => ({ ...eines, laenge: mitUebersetzung })),
      ];
    });
    const [bestes] = treffer.sort((a, b) => a.fehler - b.fehler || b.laenge - a.laenge);
    if (!bestes) return null;
    const danach = woerter[ab + bestes.laenge]?.t ?? '';
    // „Datum der Prüfung“ is none of „Datum“.
    if (/^(?:der|des|für)$/.test(danach)) return { rolle: '', laenge: bestes.laenge };
    // „Länge (m)“
    const einheit = /^\(.*\):?$/.test(danach);
    return { ...bestes, laenge: bestes.laenge + Number(einheit) };
  };
}

/** Each caption for itself: its value stands behind it, beside it or below it. */
export function jeSchild(reihen: readonly Reihe[], suche: Schildersuche, passt: Passt): Fund[] {
  const zerlegt = zerlegen(reihen, suche);
  return funde(zerlegt, passt, [dahinter, daneben, darunter(zerlegt)]);
}

/** Only what stands behind a caption, or beside it where nothing does. */
export function nebenSchild(reihen: readonly Reihe[], suche: Schildersuche, passt: Passt): Fund[] {
  const ort: Ort = (reihe, i) =>
    dahinter(reihe, i).length ? dahinter(reihe, i) : daneben(reihe, i);
  return funde(zerlegen(reihen, suche), passt, [ort]);
}

/** What stands in the row above a caption. */
export function ueberSchild(reihen: readonly Reihe[], suche: Schildersuche, passt: Passt): Fund[] {
  const zerlegt = zerlegen(reihen, suche);
  return funde(zerlegt, passt, [darueber(zerlegt)]);
}

/**
 * A form keeps to one order, so the one counts in which most captions have a value that suits them.
 * On some the captions stand below a line on which the value is written.
 */
export function imFormular(
  reihen: readonly Reihe[],
  suche: Schildersuche,
  passt: Passt,
  { aufLinien = false } = {},
): Fund[] {
  const zerlegt = zerlegen(reihen, suche);
  const senkrecht = aufLinien ? [darunter(zerlegt), darueber(zerlegt)] : [darunter(zerlegt)];
  const [beste = [], zweite = []] = [
    funde(zerlegt, passt, inDerReihe(zerlegt)),
    ...senkrecht.map((ort) => inEinerFlucht(funde(zerlegt, passt, [ort]))),
  ].sort((a, b) => gewicht(b) - gewicht(a));
  if (gewicht(zweite) <= DEUTLICH * gewicht(beste)) return beste;
  return beste.map((fund) => ({ ...fund, konf: Math.min(UNGEWISS, fund.konf) }));
}

/**
 * Above or below its caption each value of a form begins at the same distance from its left edge. What
 * begins elsewhere belongs to another field, or is the end of a value whose beginning was not read.
 */
function inEinerFlucht(alle: Fund[]): Fund[] {
  const ueblich = median(alle.map(({ versatz }) => versatz));
  const fluchtende = alle.filter(({ versatz }) => Math.abs(versatz - ueblich) < FLUCHT);
  const gewohnheit = alle.length >= 5 && fluchtende.length > 0.7 * alle.length;
  return gewohnheit ? fluchtende : alle;
}

/**
 * Behind a caption or beside it, as most of them have it that have only one of the two. Where the
 * value stands beside it, what stands behind is its translation.
 */
function inDerReihe(zerlegt: readonly Stueck[][]): Ort[] {
  const nurDort = (ort: Ort, nichtDort: Ort) =>
    zerlegt.flatMap((reihe, r) =>
      reihe.filter(({ rolle }, i) => {
        return rolle && ort(reihe, i, r).length && !nichtDort(reihe, i, r).length;
      }),
    ).length;
  const meistDaneben = nurDort(daneben, dahinter) > nurDort(dahinter, daneben);
  return meistDaneben ? [daneben, dahinter] : [dahinter, daneben];
}

/** Any word can be a name; a date beside its caption says more. */
function gewicht(funde: readonly Fund[]): number {
  return funde.reduce((summe, { text }) => summe + (/\d/.test(text) ? 3 : 1), 0);
}

function funde(zerlegt: readonly Stueck[][], passt: Passt, orte: readonly Ort[]): Fund[] {
  return zerlegt.flatMap((reihe, r) =>
    reihe.flatMap(({ rolle, zelle }, i) => {
      const texte = rolle
        ? orte.map((ort) => {
            const woerter = ort(reihe, i, r);
            return { woerter, ...alsText(woerter) };
          })
        : [];
      const fund = texte.find(({ text }) => text && rolle && passt(rolle, text));
      if (!fund || !rolle) return [];
      const { woerter, text, konf } = fund;
      const [erstes = zelle] = woerter;
      const versatz = (erstes.b.x0 - zelle.b.x0) / hoeheVon(erstes);
      return { rolle, text, konf, weiter: fortsetzung(zerlegt, woerter), b: zelle.b, versatz };
    }),
  );
}

/** Words right below a value, of its size and at its left edge, that no caption claims. */
function fortsetzung(zerlegt: readonly Stueck[][], woerter: readonly Wort[]): string {
  const [erstes] = woerter;
  if (!erstes) return '';
  const r = zerlegt.findIndex((reihe) => reihe.some((eines) => eines.woerter.includes(erstes)));
  const [reihe = [], naechste = []] = zerlegt.slice(r, r + 2);
  const i = naechste.findIndex(
    ({ woerter: [anderes] }) =>
      anderes &&
      Math.abs(anderes.b.x0 - erstes.b.x0) < hoeheVon(erstes) &&
      gleichGross(anderes, erstes),
  );
  const stueck = naechste[i];
  if (!stueck || stueck.rolle !== undefined) return '';
  // Where captions stand beside their values, what stands to its left is its caption.
  const nebenSchild = reihe[reihe.findIndex((eines) => eines.woerter.includes(erstes)) - 1];
  const davor = naechste[i - 1];
  const hatSchild = davor && (nebenSchild?.rolle !== undefined || davor.rolle !== undefined);
  return hatSchild ? '' : alsText(stueck.woerter).text;
}

function gleichGross(eines: Wort, anderes: Wort): boolean {
  const [a, b] = [hoeheVon(eines), hoeheVon(anderes)];
  const nah = Math.abs(mitteY(eines) - mitteY(anderes)) < ZEILE * Math.max(a, b);
  return nah && Math.max(a, b) < 1.3 * Math.min(a, b);
}

function zerlegen(reihen: readonly Reihe[], suche: Schildersuche): Stueck[][] {
  return reihen.map((reihe) => {
    const alle = reihe.flatMap((zelle) => stuecke(zelle, suche));
    return alle.map((eines, i) => (gehtWeiter(eines, alle[i + 1]) ? angeschnitten(eines) : eines));
  });
}

/** Close behind it stands what no caption claims. A date is complete, whatever follows. */
function gehtWeiter({ woerter }: Stueck, naechstes: Stueck | undefined): boolean {
  const [letztes, folgendes] = [woerter.at(-1), naechstes?.woerter[0]];
  if (!letztes || !folgendes || naechstes?.rolle !== undefined) return false;
  const nah = folgendes.b.x0 - letztes.b.x1 < NAH * hoeheVon(letztes);
  return nah && !/^\d\d?\.\d\d?\.\d{2,4}$/.test(letztes.t);
}

function angeschnitten(stueck: Stueck): Stueck {
  const woerter = stueck.woerter.map((wort) => ({ ...wort, konf: Math.min(UNGEWISS, wort.konf) }));
  return { ...stueck, woerter };
}

function stuecke(zelle: Zelle, suche: Schildersuche): Stueck[] {
  const gefunden: { rolle?: string; zelle: Zelle; woerter: Wort[] }[] = [];
  const { woerter } = zelle;
  let nummeriert = true;
  for (let i = 0; i < woerter.length; ) {
    const wort = woerter[i] as Wort;
    const schild = suche(woerter, i);
    const mitDoppelpunkt = schild && woerter[i + schild.laenge - 1]?.t.endsWith(':');
    const hinterWert =
      gefunden.at(-1)?.rolle !== undefined &&
      /\d$/.test(woerter[i - 1]?.t ?? '') &&
      wort.t.length > 4;
    const gilt = schild && (nummeriert || mitDoppelpunkt || hinterWert || schild.ueberall);
    nummeriert &&= NUMMERIERUNG.test(wort.t);
    if (gilt) gefunden.push({ rolle: schild.rolle, zelle, woerter: [] });
    else {
      if (!gefunden.length) gefunden.push({ zelle, woerter: [] });
      gefunden.at(-1)?.woerter.push(wort);
    }
    i += gilt ? schild.laenge : 1;
  }
  const [erstes, zweites] = gefunden;
  const nurNummer = zweites && erstes?.woerter.every(({ t }) => NUMMERIERUNG.test(t));
  return erstes?.rolle === undefined && nurNummer ? gefunden.slice(1) : gefunden;
}

/** Where the words that translate a caption end: with a colon, before a number, or with their cell. */
function uebersetzung(woerter: readonly Wort[], ab: number): number {
  const ende = woerter.findIndex(({ t }, i) => i >= ab && /:$|^\d/.test(t));
  if (ende < 0) return woerter.length;
  return woerter[ende]?.t.endsWith(':') ? ende + 1 : ende;
}

/** How many letters of the caption were misread; nothing for another text. */
function verlesen(text: string, schild: string): number | null {
  if (text === schild) return 0;
  if (text.length > 4 && gleichAussehend(text) === gleichAussehend(schild)) return 1;
  const erlaubt = Math.floor(schild.length / LETTERN_JE_FEHLER);
  // A caption is not the beginning of a longer one.
  if (!erlaubt || Math.abs(text.length - schild.length) > 1) return null;
  const fehler = abstand(text, schild);
  return fehler <= erlaubt ? fehler : null;
}

/** What looks alike is the same: „Vomame“, „Geburtsdatuni“ */
function gleichAussehend(text: string): string {
  return text
    .replaceAll('rn', 'm')
    .replaceAll('ni', 'm')
    .replace(/[l1]/g, 'i')
    .replaceAll('0', 'o');
}

function dahinter(reihe: readonly Stueck[], i: number): readonly Wort[] {
  return reihe[i]?.woerter ?? [];
}

/** Beside a caption stands only what has none of its own. */
function daneben(reihe: readonly Stueck[], i: number): readonly Wort[] {
  const naechstes = reihe[i + 1];
  return (naechstes?.rolle === undefined && naechstes?.woerter) || [];
}

function darunter(zerlegt: readonly Stueck[][]): Ort {
  return (reihe, i, r) => inSpalte(reihe, i, zerlegt.slice(r + 1));
}

function darueber(zerlegt: readonly Stueck[][]): Ort {
  return (reihe, i, r) => inSpalte(reihe, i, zerlegt.slice(0, r).reverse());
}

/** The nearest row of the column, which is as wide as up to the next caption. */
function inSpalte(
  reihe: readonly Stueck[],
  i: number,
  andere: readonly (readonly Stueck[])[],
): readonly Wort[] {
  const b = reihe[i]?.zelle.b;
  if (!b) return [];
  const hoehe = hoeheVon({ b });
  const naechste = reihe.slice(i + 1).find(({ zelle }) => zelle.b.x0 > b.x1);
  const grenze = naechste ? naechste.zelle.b.x0 - hoehe : Number.POSITIVE_INFINITY;
  const rechts = Math.max(b.x1, Math.min(grenze, b.x1 + 3 * hoehe));
  for (const eine of andere) {
    const erstes = eine.find(({ zelle }) => zelle.b.x0 < rechts && zelle.b.x1 > b.x0);
    if (!erstes) continue;
    const groesste = Math.max(hoehe, hoeheVon(erstes.zelle));
    const weit = Math.abs(mitteY(erstes.zelle) - mitteY({ b })) > ABSTAND * groesste;
    return weit || erstes.rolle !== undefined ? [] : erstes.woerter;
  }
  return [];
}

function alsText(woerter: readonly Wort[]): { text: string; konf: number } {
  const text = woerter
    .map(({ t }) => t)
    .join(' ')
    .replace(/^(?:[\s:.,;=]|[–-](?!\d))+|[\s:;,–-]+$/g, '');
  // What another reading has seen is no second opinion, and no value has a question mark in it.
  const ungewiss = woerter.some(({ t, ergaenzt }) => ergaenzt || FREMDZEICHEN.test(t));
  const konf = Math.min(ungewiss ? UNGEWISS : 100, ...woerter.map((wort) => wort.konf));
  return { text, konf };
}
