/** The book as a PDF. It gets photos and maps as JPEG bytes, for it reads nothing itself. */
import * as Pdf from '../../../austausch/regeln/pdf/index.ts';
import { alsDateiname } from '../../../kern/regeln/dateiname.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt, gekuerzt } from '../../../kern/regeln/werte.ts';
import { type Buch, type Buchbesuch, titelZeilen } from './bauen.ts';
import type { Zeile } from './reise.ts';
import { type Bucheintrag, type Buchtag, eintragstext } from './tage.ts';
import { stoerungstext } from './zahlen.ts';

/** More would make a file that nobody can send. The page shows all. */
export const MAX_BILDER_PDF = 60;

/** JPEG bytes by the identifier of their entry. */
export type Fotos = Readonly<Record<string, Uint8Array>>;

/**
 * An empty beschriftung is allowed: the picture then stands with its unterschrift alone.
 */
export interface Buchkarte {
  readonly bytes: Uint8Array;
  readonly beschriftung: string;
}

/**
 * Under `tage` the key is the tagId of the day. A map that is null or has no entry here is not an
 * error: where it is wanted, a note takes its place and ohneKarte goes up.
 */
export interface Buchkarten {
  readonly reise?: Buchkarte | null;
  readonly tage?: Readonly<Record<string, Buchkarte | null>>;
}

/**
 * Writable, because Buchsatz counts while it sets the parts. The figures are complete only once
 * the whole book has been set.
 */
export interface Bildzahlen {
  bilder: number;
  /** Photos that a note stands in for. */
  ohneBild: number;
  /** Photos left out for space. */
  zuViele: number;
  karten: number;
  ohneKarte: number;
}

interface Ausgabe {
  /** The local date and time of the output. */
  readonly datum?: string | null;
  readonly karten?: Buchkarten | null;
  /**
   * Takes the place of the footer made from the title and the printing date, even when it is
   * empty: only null or undefined fall back.
   */
  readonly fuss?: string;
}

const FOTO_HOEHE = 230;
const KARTE_HOEHE = 250;
/** With the caption, and a map with the lines that explain it. */
const FOTO_PLATZ = FOTO_HOEHE + 20;
const KARTE_PLATZ = KARTE_HOEHE + 56;

/**
 * Entries are measured at this size but set without one, so it has to agree with the size that
 * `absatz` takes by default, or the count of lines is off.
 */
const GROESSE = 10;
/**
 * Serves only to estimate how much room to ask for; the document itself sets the lines.
 */
const ZEILENHOEHE = 13.5;
/** A list up to this length stays on one page, and of a longer one at least so much. */
const BEISAMMEN = 8;

const LEISE = { grau: true };
const KLEIN = { groesse: 8, grau: true };

/** The fonts lack them: each would print as two question marks. */
const EMOJI =
  /(?![©®™])\p{Extended_Pictographic}|\p{Emoji_Modifier}|\p{Regional_Indicator}|\u200d|\ufe0f/gu;

/**
 * The calls run in the order of the printed book. The counts are read last, when each picture and
 * map has been tried.
 */
export function pdf(
  gebaut: Buch,
  fotos?: Fotos | null,
  ctx?: Ausgabe | null,
): Bildzahlen & { bytes: Uint8Array<ArrayBuffer> } {
  // Comes first, so that the footer is measured, and all parts are set, from the text that is
  // really printed.
  const buch = ohneEmojis(gebaut);
  const datum = ctx?.datum;
  const fuss = ctx?.fuss ?? fusszeile(buch);
  const dokument = Pdf.neu({ fuss, titel: `Rizirevov ${buch.titel}`, datum });
  const satz = new Buchsatz(dokument, buch, fotos ?? {}, ctx?.karten ?? {});
  titelei(dokument, buch, datum);
  satz.zeilen('Die Reise', buch.steckbrief);
  satz.zeilen('Auf einen Blick', buch.zahlen);
  if (buch.uebersichtskarte) satz.uebersichtskarte();
  // Without `ruder` the rows are undefined, `zeilen` takes its empty default, and heading and hint
  // are both left out. The same holds for Motorlaufzeiten and Kosten.
  satz.zeilen('Zeiten am Ruder', buch.ruder?.zeilen, buch.ruder?.hinweis);
  satz.zeilen('Motorlaufzeiten', buch.motoren?.zeilen, buch.motoren?.hinweis);
  for (const { titel, zeilen, hinweis } of buch.abschnitte) satz.zeilen(titel, zeilen, hinweis);
  satz.absaetze('Störungen', buch.stoerungen.map(stoerungstext));
  // The switch goes along because an empty list alone does not tell a day without entries from
  // entries that are switched off.
  for (const tag of buch.tage) satz.tag(tag, buch.optionen.eintraege);
  satz.orte(buch.besuche);
  satz.zeilen('Kosten', buch.kosten?.zeilen);
  satz.schlussnotiz();
  return { bytes: dokument.bytes(), ...satz.zahlen };
}

export function dateiName({ titel }: Pick<Buch, 'titel'>, endung = '.pdf'): string {
  return `Rizirevov_${alsDateiname(titel) || 'Reise'}${endung}`;
}

/**
 * Going through JSON reaches every nested string at once and leaves the given book untouched. It
 * holds only while a Buch is plain data: a Map or Set in it would come back as an empty object. A
 * title of nothing but emojis ends up empty and gets the fallback.
 */
function ohneEmojis(buch: Buch): Buch {
  const ohne: Buch = JSON.parse(JSON.stringify(buch).replace(EMOJI, ''));
  return { ...ohne, titel: ohne.titel.trim() || 'Rizirevov' };
}

function titelei(dokument: Pdf.Dokument, buch: Buch, datum?: string | null): void {
  const { titel, untertitel, druckDatum } = buch;
  // The row already has a name, so only the date itself is kept as its value.
  const ausdruck: Zeile = ['Ausdruck', druckDatum.replace('Ausgedruckt am ', '')];
  dokument
    .titelseite({
      kopf: 'Rizirevov',
      titel,
      untertitel,
      zeilen: [...titelZeilen(buch), ...(druckDatum ? [ausdruck] : [])],
      fuss: aufgezaehlt(['Erstellt mit Drovalin', Hilfen.datum(datum)], ' am '),
    })
    .titel(titel, untertitel);
}

/** A long title gives way to the date of the printing and to the page number beside it. */
function fusszeile({ titel, druckDatum }: Buch): string {
  const mit = (text: string) => aufgezaehlt([`Drovalin · Rizirevov ${text}`, druckDatum], ' · ');
  // Measures the whole footer, date included, at size 8 and keeps 80 units free at the side. The
  // loop below tries the title with its ellipsis, one code unit shorter each time, and ends at
  // length 0 even if nothing fits.
  const passt = (text: string) => Pdf.breite(mit(text), 8) <= Pdf.nutzB - 80;
  if (passt(titel)) return mit(titel);
  let laenge = titel.length;
  while (laenge > 0 && !passt(`${titel.slice(0, laenge)}…`)) laenge--;
  return mit(`${gekuerzt(titel, laenge).trimEnd()}…`);
}

/** Sets the parts of a book one below the other and counts its pictures. */
class Buchsatz {
  readonly zahlen: Bildzahlen = { bilder: 0, ohneBild: 0, zuViele: 0, karten: 0, ohneKarte: 0 };
  readonly #dokument: Pdf.Dokument;
  readonly #fotos: Fotos;
  readonly #karten: Buchkarten;
  readonly #kandidaten: ReadonlySet<string>;

  constructor(dokument: Pdf.Dokument, { bildIds }: Buch, fotos: Fotos, karten: Buchkarten) {
    this.#dokument = dokument;
    this.#fotos = fotos;
    this.#karten = karten;
    // The first 60 in the order of the book win. `#eintrag` asks this set, so a photo beyond it
    // takes up neither room nor a note.
    this.#kandidaten = new Set(bildIds.slice(0, MAX_BILDER_PDF));
    // With 75 identifiers 60 are kept and 15 are too many. The identifiers must differ, for a
    // repeated one makes the set smaller and would be counted here.
    this.zahlen.zuViele = bildIds.length - this.#kandidaten.size;
  }

  zeilen(titel: string, zeilen: readonly Zeile[] = [], hinweis?: string | null): void {
    if (zeilen.length === 0) return;
    this.#dokument.abschnitt(titel);
    this.#liste(zeilen);
    if (hinweis) this.#dokument.absatz(hinweis, KLEIN);
  }

  absaetze(titel: string, absaetze: readonly string[]): void {
    if (absaetze.length === 0) return;
    this.#dokument.abschnitt(titel);
    for (const absatz of absaetze) this.#dokument.absatz(absatz);
  }

  uebersichtskarte(): void {
    this.#dokument.abschnitt('Karte der Reise');
    this.#karte(this.#karten.reise, 'Karte der Reise');
  }

  tag(tag: Buchtag, mitEintraegen: boolean): void {
    const { kopf, zeilen, notiz, abschluss, ereignisse } = tag;
    // False where no map is wanted, null or undefined where a wanted one is missing.
    const karte = tag.karte && this.#karten.tage?.[tag.tagId];
    this.#dokument.abschnitt(kopf);
    // Asked for before the rows, so that they stay with their map: six rows need 6 × 13.5 + 306 =
    // 387.
    if (karte) this.#dokument.zusammen(zeilen.length * ZEILENHOEHE + KARTE_PLATZ);
    this.#liste(zeilen);
    // Depends on the wish and not on the map, so that a missing one is told and counted.
    if (tag.karte) this.#karte(karte || null, `Karte: ${kopf}`);
    if (notiz) this.#dokument.absatz(notiz, LEISE);
    if (abschluss) this.#dokument.absatz(`Tagesabschluss: ${abschluss}`, LEISE);
    if (mitEintraegen && ereignisse.length === 0) {
      this.#dokument.absatz('Keine Einträge an diesem Tag.', LEISE);
    }
    for (const eintrag of ereignisse) this.#eintrag(eintrag);
  }

  orte(besuche: readonly Buchbesuch[]): void {
    if (besuche.length === 0) return;
    const spalten = [
      { titel: 'Datum', breite: 70 },
      { titel: 'Ort', breite: 160 },
      { titel: 'Notiz' },
    ];
    this.#dokument
      .abschnitt('Orte')
      .zusammen(5 * ZEILENHOEHE)
      .tabelle(
        spalten,
        besuche.map(({ datum, ort, notiz }) => [Hilfen.datum(datum), ort, notiz]),
      );
  }

  schlussnotiz(): void {
    const { zuViele } = this.zahlen;
    if (zuViele === 0) return;
    this.#dokument.absatz(
      `Aus Platzgründen sind nicht alle Fotos im PDF. Die Seite in Drovalin zeigt alle (${zuViele} weitere).`,
      KLEIN,
    );
  }

  #liste(zeilen: readonly Zeile[]): void {
    if (zeilen.length === 0) return;
    // Three rows ask for 40.5; twenty ask for 8 × 13.5 = 108 and may then run on to the next page.
    this.#dokument.zusammen(Math.min(zeilen.length, BEISAMMEN) * ZEILENHOEHE);
    for (const zeile of zeilen) this.#dokument.zeile(...zeile);
  }

  /**
   * Each call raises exactly one of the two counts. A map whose bytes `bild` does not take ends in
   * the same note as a missing one.
   */
  #karte(karte: Buchkarte | null | undefined, unterschrift: string): void {
    if (karte) this.#dokument.zusammen(KARTE_PLATZ).abstand(4);
    if (karte && this.#dokument.bild(karte.bytes, { maxH: KARTE_HOEHE, unterschrift })) {
      this.zahlen.karten++;
      if (karte.beschriftung) this.#dokument.absatz(karte.beschriftung, KLEIN).abstand(4);
      return;
    }
    this.zahlen.ohneKarte++;
    this.#dokument.absatz(
      '(Keine Karte: keine Route, kein Weg und keine Ereignisse mit Position, oder die Karte lässt sich nicht zeichnen.)',
      KLEIN,
    );
  }

  #eintrag(eintrag: Bucheintrag): void {
    const { wann, art, zusatz, bildId } = eintrag;
    const text = `${wann && `${wann}  `}${art}${eintragstext(eintrag)}`;
    // An entry whose photo fell to the limit is set as if it had none; zuViele has counted it
    // already.
    const mitFoto = bildId !== null && this.#kandidaten.has(bildId);
    const foto = mitFoto && this.#fotos[bildId];
    // Small print is taken as two lines without being measured. Three lines of text with small
    // print and a photo ask for 5 × 13.5 + 250 = 317.5.
    const zeilen = Pdf.umbrechen(text, Pdf.nutzB, GROESSE).length + (zusatz ? 2 : 0);
    // An entry stays with its photo and its small print, unless it tells a long story.
    if (zeilen <= 2 * BEISAMMEN) {
      this.#dokument.zusammen(zeilen * ZEILENHOEHE + (foto ? FOTO_PLATZ : 0));
    }
    this.#dokument.absatz(text);
    if (zusatz) this.#dokument.absatz(zusatz, KLEIN);
    if (mitFoto) this.#foto(foto || null, aufgezaehlt([art, eintrag.zeit]));
  }

  /**
   * Counts a photo as shown only after `bild` has taken it; absent and unreadable ones both get
   * the note.
   */
  #foto(foto: Uint8Array | null, unterschrift: string): void {
    if (foto && this.#dokument.bild(foto, { maxH: FOTO_HOEHE, unterschrift })) {
      this.zahlen.bilder++;
      return;
    }
    this.zahlen.ohneBild++;
    this.#dokument.absatz('(Foto liegt nicht auf diesem Gerät oder ist nicht lesbar.)', KLEIN);
  }
}
