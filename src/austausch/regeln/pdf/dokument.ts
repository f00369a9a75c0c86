import { linieBefehl, type Schrift, textBefehl } from './befehle.ts';
import { type Bildangaben, bild } from './bild.ts';
import { dateiSchreiben } from './datei.ts';
import { nutzB, rand, rechteKante } from './masse.ts';
import { Seitenfluss } from './seitenfluss.ts';
import { type Spalte, tabelle } from './tabelle.ts';
import { alsText, breite, type Druckwert } from './text.ts';
import { type Titelseite, titelseite } from './titelseite.ts';
import { umbrechen } from './umbrechen.ts';

/** Footer text of every page, title in the file's information, and creation time (ISO timestamp). */
export type Optionen = { fuss?: Druckwert; titel?: Druckwert; datum?: string | null };

const GROESSE = 10;
const ZEILENABSTAND = 1.35;
const NAMENSPALTE = 130;
/** Between the footer and the number of the page. */
const ZAEHLERABSTAND = 12;

export function neu(optionen: Optionen = {}): Dokument {
  return new Dokument(optionen);
}

/** An A4 document that grows downwards; `bytes` may be asked at any time and more than once. */
export class Dokument {
  readonly #optionen: Optionen;
  readonly #fluss = new Seitenfluss();

  constructor(optionen: Optionen) {
    this.#optionen = optionen;
  }

  /** Must be the first operation, since it stands at fixed heights. */
  titelseite(o: Titelseite): this {
    titelseite(this.#fluss, o);
    return this;
  }

  titel(text: Druckwert, untertitel?: Druckwert): this {
    const fluss = this.#fluss;
    const passt = breite(text, 20, true) <= nutzB;
    for (const zeile of passt ? [text] : umbrechen(text, nutzB, 20, true)) {
      fluss.platz(50);
      fluss.text(rand.links, fluss.y - 20, zeile, { groesse: 20, fett: true });
      fluss.y -= 28;
    }
    if (alsText(untertitel)) {
      const zeilen = umbrechen(untertitel, nutzB, GROESSE);
      for (const [i, zeile] of zeilen.entries()) {
        fluss.text(rand.links, fluss.y - GROESSE, zeile, { groesse: GROESSE, grau: true });
        fluss.y -= i < zeilen.length - 1 ? GROESSE * ZEILENABSTAND : 16;
      }
    }
    fluss.linie(rand.links, fluss.y - 4, rechteKante, fluss.y - 4, 0.3);
    fluss.y -= 16;
    return this;
  }

  abschnitt(text: Druckwert): this {
    const fluss = this.#fluss;
    fluss.platz(40);
    fluss.kopf(30, () => {
      fluss.text(rand.links, fluss.y - 21, text, { groesse: 12, fett: true });
      fluss.y -= 30;
    });
    return this;
  }

  absatz(text: Druckwert, o: Partial<Schrift> = {}): this {
    const fluss = this.#fluss;
    const groesse = o.groesse || GROESSE;
    const zeilenhoehe = groesse * ZEILENABSTAND;
    for (const zeile of umbrechen(text, nutzB, groesse, o.fett)) {
      fluss.platz(zeilenhoehe);
      if (zeile) fluss.text(rand.links, fluss.y - groesse, zeile, { ...o, groesse });
      fluss.y -= zeilenhoehe;
    }
    fluss.y -= 3;
    return this;
  }

  /** A name in its fixed column and its value beside it. */
  zeile(name: Druckwert, wert: Druckwert): this {
    const fluss = this.#fluss;
    const namen = umbrechen(name, NAMENSPALTE - 8, GROESSE, true);
    const werte = umbrechen(alsText(wert) || '–', nutzB - NAMENSPALTE, GROESSE);
    const zeilenhoehe = GROESSE * ZEILENABSTAND;
    for (let i = 0; i < Math.max(namen.length, werte.length); i++) {
      fluss.platz(zeilenhoehe);
      const y = fluss.y - GROESSE;
      if (namen[i]) fluss.text(rand.links, y, namen[i], { groesse: GROESSE, fett: true });
      if (werte[i]) fluss.text(rand.links + NAMENSPALTE, y, werte[i], { groesse: GROESSE });
      fluss.y -= zeilenhoehe;
    }
    return this;
  }

  abstand(punkte: number): this {
    this.#fluss.kopfSetzen();
    this.#fluss.y -= punkte;
    this.#fluss.platz(0);
    return this;
  }

  /** Begins a new page unless the next so many points fit on this one together. */
  zusammen(punkte: number): this {
    this.#fluss.platz(punkte);
    return this;
  }

  tabelle(spalten: readonly Spalte[], zeilen: readonly (readonly Druckwert[])[]): this {
    tabelle(this.#fluss, spalten, zeilen);
    return this;
  }

  /** Answers false and changes nothing when the bytes are not a JPEG that a PDF can hold. */
  bild(bytes: Uint8Array, o: Bildangaben = {}): boolean {
    return bild(this.#fluss, bytes, o);
  }

  bilderAnzahl(): number {
    return this.#fluss.bilder.length;
  }

  seitenAnzahl(): number {
    return this.#fluss.seiten.length;
  }

  /** The finished file; the footers go into a copy of the pages, so the document can grow on. */
  bytes(): Uint8Array<ArrayBuffer> {
    this.#fluss.kopfSetzen();
    const { seiten, bilder } = this.#fluss;
    return dateiSchreiben({
      seiten: seiten.map((seite, i) => ({
        ...seite,
        befehle: [...seite.befehle, ...this.#fuss(i + 1, seiten.length)],
      })),
      bilder,
      titel: alsText(this.#optionen.titel) || 'Dokument',
      datum: this.#optionen.datum,
    });
  }

  #fuss(seite: number, seiten: number): string[] {
    const schrift = { groesse: 8, grau: true };
    const linie = rand.unten - 14;
    const grundlinie = rand.unten / 2;
    const zaehler = `Seite ${seite} von ${seiten}`;
    const zaehlerX = rechteKante - breite(zaehler, schrift.groesse);
    const platz = zaehlerX - rand.links - ZAEHLERABSTAND;
    const fuss = passend(alsText(this.#optionen.fuss), platz, schrift.groesse);
    return [
      linieBefehl(rand.links, linie, rechteKante, linie, 0.7),
      textBefehl(rand.links, grundlinie, fuss, schrift),
      textBefehl(zaehlerX, grundlinie, zaehler, schrift),
    ];
  }
}

/** The text, or as much of it as fits with an ellipsis. */
function passend(text: string, platz: number, groesse: number): string {
  if (breite(text, groesse) <= platz) return text;
  let laenge = text.length;
  while (laenge > 0 && breite(`${text.slice(0, laenge)}…`, groesse) > platz) laenge--;
  return `${text.slice(0, laenge).trimEnd()}…`;
}
