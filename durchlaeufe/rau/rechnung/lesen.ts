// Numbers as people type them and as pages show them.
import * as Hilfen from '../../../src/kern/regeln/hilfen/index.ts';
import { mitKomma, runden } from '../../../src/kern/regeln/zahl.ts';

/** One figure: what it is called on which page, what stands there, and what is true. */
export interface Angabe {
  readonly thema: keyof typeof SPIELRAUM;
  readonly was: string;
  readonly steht: string | undefined;
  /** Nothing where nobody can know it. */
  readonly richtig: readonly [wert: number, einheit: string] | undefined;
  /** A small rest of something long is no more exact than that. */
  readonly von?: number;
}

/** By how much of its value a figure may differ: what satellites and pumps measure is never exact. */
export const SPIELRAUM = {
  Strecken: 0.005,
  Zähler: 0.0002,
  Verbrauch: 0.02,
  Geld: 0,
  Fristen: 0.005,
  Routen: 0.01,
};

/** What stands behind these words, or on the next line. */
export function nach(text: string, worte: string): string | undefined {
  return text.split(`\n${worte}`)[1]?.trim().split('\n')[0];
}

export function stimmt({ thema, steht, richtig, von }: Angabe): boolean {
  if (steht === undefined || richtig === undefined) return steht === richtig;
  const [wert, einheit] = richtig;
  const gelesen = zahlIn(steht);
  return (
    gelesen.einheit.startsWith(einheit) &&
    Math.abs(gelesen.wert - wert) <= gelesen.stelle + (von ?? wert) * SPIELRAUM[thema]
  );
}

export function inWorten({ thema, was, steht = 'nichts', richtig }: Angabe): string {
  return `${thema}: ${was}: ${steht}, richtig ${richtig ? Hilfen.zahlMit(...richtig) : 'nichts'}`;
}

export function zahltext(wert: number): string {
  return mitKomma(runden(wert, 2));
}

export function geldtext(euro: number): string {
  return mitKomma(euro.toFixed(2));
}

/** With points between its thousands. */
export function zahlAus(text: string): number {
  return Number(text.replaceAll('.', '').replace(',', '.'));
}

/** The first number, with what its last digit counts. A span of time is read in hours. */
function zahlIn(text: string): { wert: number; stelle: number; einheit: string } {
  const [dauer, stunden = 0, minuten] = /^(?:(\d+) h )?(\d+) min/.exec(text) ?? [];
  if (dauer) return { wert: Number(stunden) + Number(minuten) / 60, stelle: 1 / 60, einheit: 'h' };
  const [, ganze = '', komma = '', einheit = ''] = /(-?\d[\d.]*)(?:,(\d+))? (.*)/.exec(text) ?? [];
  return { wert: zahlAus(`${ganze},${komma}`), stelle: 10 ** -komma.length, einheit };
}
