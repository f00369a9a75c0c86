/** The manual as a PDF. It gets the pictures as JPEG bytes, for it reads nothing itself. */
import * as Pdf from '../../../austausch/regeln/pdf/index.ts';
import { COPYRIGHT } from '../../../kern/regeln/programm/texte.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { type Blockansicht, type Kapitelansicht, kapitel } from './kapitel.ts';
import { sprache } from './sprache.ts';
import { inhaltsliste } from './titel.ts';
import { ui } from './ui.ts';

/** JPEG bytes by the identifier of the picture. */
export type Bilder = Readonly<Record<string, Uint8Array | undefined>>;

/**
 * What may vary from one printing to the next. Without a version the title page has no version
 * line and the file name ends in an underscore.
 */
export interface Ausgabe {
  readonly version?: string;
  readonly datum?: string;
  /** The one chapter to print, in place of the whole manual. */
  readonly nur?: string | null;
}

/**
 * The finished file with its name and the result of the picture count; `bilder` and `ohneBild` add
 * up to the picture blocks that were set.
 */
export interface Handbuchdatei {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly name: string;
  readonly bilder: number;
  /** Pictures that a note stands in for. */
  readonly ohneBild: number;
}

/** A smaller picture is better than a page that ends early, as long as its words can be read. */
const BILD_HOEHE = { maxH: 260, minH: 190 };
const ZWISCHENTITEL = { groesse: 11, fett: true };
/** A sub-heading with its air and the first lines below it. */
const TITEL_HOEHE = 60;

/**
 * Sets the document from top to bottom in one pass, either one chapter under its own title or the
 * title pages followed by the chapters in the order of `inhaltsliste`. No argument is required:
 * the language falls back to German, and without pictures each place gets the note.
 */
export function pdf(s?: unknown, bilder?: Bilder | null, ctx?: Ausgabe | null): Handbuchdatei {
  const { version = '', datum, nur } = ctx ?? {};
  const u = ui(s);
  // Null stands for the whole manual, both when no chapter is asked for and when the identifier is
  // unknown.
  const einzeln = nur ? kapitel(nur, s) : null;
  const dokument = Pdf.neu({
    fuss: aufgezaehlt([u.fuss, version], ' · '),
    titel: `Drovalin ${u.titel}`,
    datum,
  });
  // One instance serves the whole document, so its counts run on from chapter to chapter.
  const satz = new Kapitelsatz(dokument, bilder ?? {}, u.bildFehlt);
  if (einzeln) {
    dokument.titel(einzeln.titel, aufgezaehlt(['Drovalin', version], ' · '));
    satz.kapitel(einzeln);
  } else {
    titelei(dokument, s, version);
    for (const { id, nr, titel } of inhaltsliste(s)) {
      dokument.abschnitt(`${nr}. ${titel}`);
      satz.kapitel(kapitel(id, s));
    }
  }
  const name = einzeln ? einzelName(s, version) : dateiName(s, version);
  // The counts are copied here, so this has to come after the last chapter is set.
  return { bytes: dokument.bytes(), name, ...satz.zahlen };
}

export function dateiName(s?: unknown, version = ''): string {
  return `${ui(s).dateiName}${alsNamensteil(version)}.pdf`;
}

function einzelName(s: unknown, version: string): string {
  const anfang = sprache(s) === 'en' ? 'Drovalin_Watch-device_' : 'Drovalin_Wachgeraet_';
  return `${anfang}${alsNamensteil(version)}.pdf`;
}

/**
 * A run of other characters becomes a single underscore: "2.0.151 beta/1" gives "2.0.151_beta_1".
 * The point stays, for it divides the parts of the version.
 */
function alsNamensteil(version: string): string {
  return version.replace(/[^A-Za-z0-9.]+/g, '_');
}

/**
 * Sets the title page, then the heading, the introduction and the contents. The contents carry
 * chapter numbers and no page numbers; they match the section headings because `pdf` takes both
 * from `inhaltsliste` with the same language.
 */
function titelei(dokument: Pdf.Dokument, s: unknown, version: string): void {
  const { titel, untertitel, einleitung, inhalt, stand } = ui(s);
  dokument
    .titelseite({
      kopf: 'Drovalin',
      titel,
      untertitel,
      zeilen: version ? [[stand.trimEnd(), version]] : [],
      fuss: COPYRIGHT,
    })
    .titel(titel, untertitel)
    .absatz(einleitung, { grau: true })
    .abschnitt(inhalt);
  for (const eintrag of inhaltsliste(s)) dokument.absatz(`${eintrag.nr}. ${eintrag.titel}`);
}

/** Sets chapters one below the other and counts their pictures. */
class Kapitelsatz {
  /**
   * Each picture block raises exactly one of the two.
   */
  readonly zahlen = { bilder: 0, ohneBild: 0 };
  readonly #dokument: Pdf.Dokument;
  readonly #bilder: Bilder;
  readonly #fehlt: string;

  constructor(dokument: Pdf.Dokument, bilder: Bilder, fehlt: string) {
    this.#dokument = dokument;
    this.#bilder = bilder;
    this.#fehlt = fehlt;
  }

  /**
   * A chapter that is null sets nothing and raises no count.
   */
  kapitel(ansicht: Kapitelansicht | null): void {
    for (const block of ansicht?.bloecke ?? []) this.#block(block);
  }

  #block(block: Blockansicht): void {
    switch (block.typ) {
      case 'p':
        this.#dokument.absatz(block.text);
        break;
      case 'kopf':
        // The room is asked for before the gap and the heading are set, so that the 60 covers both
        // and the lines that follow. Asked for later, a heading could be left alone at the foot of
        // a page.
        this.#dokument.zusammen(TITEL_HOEHE).abstand(8).absatz(block.text, ZWISCHENTITEL);
        break;
      case 'hinweis':
        this.#dokument.absatz(block.text, { fett: true });
        break;
      case 'liste':
        for (const punkt of block.punkte) this.#dokument.absatz(`• ${punkt}`);
        break;
      case 'schritte':
        // The numbers start again at 1 in each block of steps, for `entries` counts from 0 within
        // the block.
        for (const [i, punkt] of block.punkte.entries()) {
          this.#dokument.absatz(`${i + 1}. ${punkt}`);
        }
        break;
      case 'bild':
        this.#bild(block.bild, block.text);
        break;
    }
  }

  /**
   * Places one picture with its caption, or the note in its place. A missing entry and bytes that
   * `bild` turns down end the same way, so one bad picture does not stop the printing. The caption
   * goes with the picture and is not printed beside the note.
   */
  #bild(id: string, unterschrift: string): void {
    const bytes = this.#bilder[id];
    if (bytes && this.#dokument.abstand(4).bild(bytes, { ...BILD_HOEHE, unterschrift })) {
      this.zahlen.bilder++;
      return;
    }
    this.zahlen.ohneBild++;
    this.#dokument.absatz(this.#fehlt, { grau: true, groesse: 8 });
  }
}
