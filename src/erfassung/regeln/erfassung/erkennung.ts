import type { Art } from './arten/art.ts';
import { ARTEN, artName, artVon, kleinText } from './artentabelle.ts';
import { type Kandidaten, zuPruefen } from './kandidat.ts';
import { mrzLesen } from './maschinenzeile.ts';
import { mitteY, type Seite } from './seite.ts';
import { abstand, normal, normalText } from './texte.ts';
import { type Reihe, reihenVon } from './zellen.ts';

export type Treffer = { readonly artId: string; readonly punkte: number };

export type Seitenergebnis = {
  readonly artId: string | null;
  readonly felder: Kandidaten;
  /** What the page looks like, best first, also where the kind was given. */
  readonly treffer: readonly Treffer[];
  readonly zeilen?: number;
};

export type Leseoptionen = {
  readonly artId?: string | null;
  readonly heute?: string;
  readonly extraText?: string;
};

/** From so many points on a page counts as a document of the kind. */
const SCHWELLE = 4;
/** What a title counts, and of how many of its letters one may be misread. */
const TITEL = 10;
const LETTERN_JE_FEHLER = 5;

/** The kinds that the page can be, best first. */
export function artErkennen(seite: Seite, extraText = ''): Treffer[] {
  // Seen from the side, a row is read in pieces: only in their places they make a text.
  const zellen = reihenVon(seite);
  const reihen = zellen.map((reihe) => reihe.map(({ text }) => text).join(' '));
  // A title stands above all else, with nothing before it.
  const titel = obereHaelfte(zellen).flatMap((reihe) => [
    reihe[0]?.text,
    reihe.map(({ text }) => text).join(' '),
  ]);
  const alleine = new Set(titel.map(normal));
  const text = [kleinText(seite), normalText(reihen.join('\n')), extraText].join('\n');
  const buchstaben = text.replace(/[^a-z0-9]/g, '');
  const zonenart = artLautZone(seite);
  return Object.entries(ARTEN)
    .map(([artId, art]) => {
      let punkte = summe(art.erkennung.filter(([muster]) => muster.test(text)));
      if (artId === zonenart) punkte += 6;
      punkte += titelpunkte(art, alleine);
      punkte += unscharfePunkte(art, buchstaben, punkte < SCHWELLE);
      return { artId, punkte };
    })
    .filter(({ punkte }) => punkte >= SCHWELLE)
    .sort((a, b) => b.punkte - a.punkte);
}

/** Reads a page as the given kind, or as the one that it looks like. */
export function seiteLesen(
  seite: Seite,
  { artId, heute = new Date().toISOString().slice(0, 10), extraText }: Leseoptionen = {},
): Seitenergebnis {
  const treffer = artErkennen(seite, extraText);
  const gelesen = artId || treffer[0]?.artId;
  const art = artVon(gelesen);
  if (!gelesen || !art) return { artId: null, felder: {}, treffer };
  const felder = art.lesen(seite, { heute });
  const [aussehen] = treffer;
  const andere = aussehen && !treffer.some((einer) => einer.artId === gelesen);
  return {
    artId: gelesen,
    felder: andere
      ? mitZweifel(felder, `Das sieht nach „${artName(aussehen.artId)}“ aus.`)
      : felder,
    treffer,
    zeilen: seite.zeilen.length,
  };
}

/** Somebody has chosen the kind before he took the photo, and took one of another paper. */
function mitZweifel(felder: Kandidaten, warum: string): Kandidaten {
  return Object.fromEntries(
    Object.entries(felder).map(([rolle, kandidaten]) => {
      return [rolle, kandidaten.map((einer) => zuPruefen(einer, warum))];
    }),
  );
}

function artLautZone({ zeilen }: Seite): string | null {
  const zone = mrzLesen(zeilen.map(({ text }) => text));
  if (!zone) return null;
  return zone.pass ? 'DE_PASSG_REISEPASS' : 'DE_PAUSWG_PERSONALAUSWEIS';
}

function obereHaelfte(reihen: readonly Reihe[]): readonly Reihe[] {
  const hoehen = reihen.flat().map(mitteY);
  const mitte = (Math.min(...hoehen) + Math.max(...hoehen)) / 2;
  return reihen.filter((reihe) => reihe.some((zelle) => mitteY(zelle) <= mitte));
}

/** The more letters of it are right, the better: the two parts of a certificate differ in a single one. */
function titelpunkte({ titel = [] }: Art, alleine: ReadonlySet<string>): number {
  let punkte = 0;
  for (const name of titel.map(normal)) {
    const erlaubt = Math.floor(name.length / LETTERN_JE_FEHLER);
    for (const text of alleine) {
      if (Math.abs(text.length - name.length) > erlaubt) continue;
      const fehler = abstand(text, name);
      if (fehler <= erlaubt) punkte = Math.max(punkte, TITEL - fehler);
    }
  }
  return punkte;
}

/** The words that count even when blanks tear them apart, and misread where nothing else tells more. */
function unscharfePunkte({ unscharf = [] }: Art, buchstaben: string, verlesen: boolean): number {
  return unscharf
    .filter(([wort, fehler]) => naehe(buchstaben, wort, verlesen ? fehler : 0))
    .reduce((bisher, [, , punkte]) => bisher + punkte, 0);
}

/** Whether the word stands somewhere in the text with at most so many wrong letters. */
function naehe(text: string, wort: string, fehler: number): boolean {
  if (text.includes(wort)) return true;
  if (!fehler) return false;
  // Of which letters a stretch has too many or too few: each wrong one counts twice. That is known
  // at once for the next stretch, and few are worth a closer look.
  const bilanz = new Int16Array(128);
  let ungleich = 0;
  const buchen = (zeichen: number, um: number) => {
    const bisher = bilanz[zeichen] ?? 0;
    bilanz[zeichen] = bisher + um;
    ungleich += Math.abs(bisher + um) - Math.abs(bisher);
  };
  for (let i = 0; i < wort.length; i++) buchen(wort.charCodeAt(i), 1);
  for (let i = 0; i < text.length; i++) {
    const ab = i + 1 - wort.length;
    buchen(text.charCodeAt(i), -1);
    if (ab > 0) buchen(text.charCodeAt(ab - 1), 1);
    if (ab < 0 || ungleich > 2 * fehler) continue;
    if (abstand(text.slice(ab, i + 1), wort) <= fehler) return true;
  }
  return false;
}

function summe(muster: readonly (readonly [RegExp, number])[]): number {
  return muster.reduce((bisher, [, punkte]) => bisher + punkte, 0);
}
