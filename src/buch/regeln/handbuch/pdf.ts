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

export interface Ausgabe {
  readonly version?: string;
  readonly datum?: string;
  /** The one chapter to print, in place of the whole manual. */
  readonly nur?: string | null;
}

export interface Handbuchdatei {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly name: string;
  readonly bilder: number;
  /** Pictures that a note stands in for. */
  readonly ohneBild: number;
}

const BILD_HOEHE = 260;
/** With the caption below it. */
const BILD_PLATZ = BILD_HOEHE + 20;
const ZEILENHOEHE = 1.35;
const ABSATZ = { groesse: 10 };
const ZWISCHENTITEL = { groesse: 11, fett: true };

export function pdf(s?: unknown, bilder?: Bilder | null, ctx?: Ausgabe | null): Handbuchdatei {
  const { version = '', datum, nur } = ctx ?? {};
  const u = ui(s);
  const einzeln = nur ? kapitel(nur, s) : null;
  const dokument = Pdf.neu({
    fuss: aufgezaehlt([u.fuss, version], ' · '),
    titel: `Drovalin ${u.titel}`,
    datum,
  });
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
  return { bytes: dokument.bytes(), name, ...satz.zahlen };
}

export function dateiName(s?: unknown, version = ''): string {
  return `${ui(s).dateiName}${alsNamensteil(version)}.pdf`;
}

function einzelName(s: unknown, version: string): string {
  const anfang = sprache(s) === 'en' ? 'Drovalin_Watch-device_' : 'Drovalin_Wachgeraet_';
  return `${anfang}${alsNamensteil(version)}.pdf`;
}

function alsNamensteil(version: string): string {
  return version.replace(/[^A-Za-z0-9.]+/g, '_');
}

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

/** Something that is set at once, and whether it belongs on one page with what follows. */
interface Stueck {
  readonly hoehe: number;
  readonly haelt: boolean;
  setzen(): void;
}

/** Sets chapters one below the other and counts their pictures. */
class Kapitelsatz {
  readonly zahlen = { bilder: 0, ohneBild: 0 };
  readonly #dokument: Pdf.Dokument;
  readonly #bilder: Bilder;
  readonly #fehlt: string;

  constructor(dokument: Pdf.Dokument, bilder: Bilder, fehlt: string) {
    this.#dokument = dokument;
    this.#bilder = bilder;
    this.#fehlt = fehlt;
  }

  /** No list is torn apart, none stands without its heading, and no picture far from its text. */
  kapitel(ansicht: Kapitelansicht | null): void {
    const bloecke = ansicht?.bloecke ?? [];
    const stuecke = bloecke.flatMap((block, i) => this.#stuecke(block, bloecke[i + 1], i === 0));
    for (const [i, stueck] of stuecke.entries()) {
      if (!stuecke[i - 1]?.haelt) this.#dokument.zusammen(hoeheBeisammen(stuecke, i));
      stueck.setzen();
    }
  }

  #stuecke(block: Blockansicht, danach?: Blockansicht, anfang = false): Stueck[] {
    const vorBild = danach?.typ === 'bild';
    const fuehrtHin = anfang || vorBild || istListe(danach);
    switch (block.typ) {
      case 'p':
        return [this.#absatz(block.text, ABSATZ, fuehrtHin)];
      case 'kopf':
        return [this.#luft(8), this.#absatz(block.text, ZWISCHENTITEL, true)];
      case 'hinweis':
        return [this.#absatz(block.text, { ...ABSATZ, fett: true }, fuehrtHin)];
      case 'liste':
      case 'schritte':
        return block.punkte.map((punkt, i) => {
          const marke = block.typ === 'liste' ? '•' : `${i + 1}.`;
          const letzter = i === block.punkte.length - 1;
          return this.#absatz(`${marke} ${punkt}`, ABSATZ, !letzter || vorBild);
        });
      case 'bild':
        return [this.#luft(4), this.#bild(block.bild, block.text)];
      default:
        return [];
    }
  }

  #absatz(text: string, schrift: { groesse: number; fett?: boolean }, haelt: boolean): Stueck {
    const zeilen = Pdf.umbrechen(text, Pdf.nutzB, schrift.groesse, schrift.fett).length;
    return {
      hoehe: zeilen * schrift.groesse * ZEILENHOEHE + 3,
      haelt,
      setzen: () => this.#dokument.absatz(text, schrift),
    };
  }

  #luft(hoehe: number): Stueck {
    return { hoehe, haelt: true, setzen: () => this.#dokument.abstand(hoehe) };
  }

  #bild(id: string, unterschrift: string): Stueck {
    const bytes = this.#bilder[id];
    return {
      hoehe: bytes ? BILD_PLATZ : 0,
      haelt: false,
      setzen: () => {
        if (bytes && this.#dokument.bild(bytes, { maxH: BILD_HOEHE, unterschrift })) {
          this.zahlen.bilder++;
          return;
        }
        this.zahlen.ohneBild++;
        this.#dokument.absatz(this.#fehlt, { grau: true, groesse: 8 });
      },
    };
  }
}

function hoeheBeisammen(stuecke: readonly Stueck[], ab: number): number {
  const ende = stuecke.findIndex(({ haelt }, i) => i >= ab && !haelt);
  return stuecke.slice(ab, ende + 1).reduce((summe, { hoehe }) => summe + hoehe, 0);
}

function istListe(block?: Blockansicht): boolean {
  return block?.typ === 'liste' || block?.typ === 'schritte';
}
