// Numbers as people type them and as pages show them.
import * as Hilfen from '../../../src/kern/regeln/hilfen/index.ts';
import { mitKomma, runden } from '../../../src/kern/regeln/zahl.ts';

/** One figure: what it is called on which page, what stands there, and what is true. */
export interface Angabe {
  readonly thema: Thema;
  readonly was: string;
  readonly steht: string | undefined;
  /** Nothing where nobody can know it. */
  readonly richtig: readonly [wert: number, einheit: string] | undefined;
}

type Thema = keyof typeof SPIELRAUM;

/** By how much of its value a figure may differ: what satellites and pumps measure is never exact. */
const SPIELRAUM = { Strecken: 0.02, Zähler: 0.0003, Verbrauch: 0.02 };

/** What stands behind these words, or on the next line. */
export function nach(text: string, worte: string): string | undefined {
  return text.split(`\n${worte}`)[1]?.trim().split('\n')[0];
}

export function stimmt({ thema, steht, richtig }: Angabe): boolean {
  if (steht === undefined || richtig === undefined) return steht === richtig;
  const [wert, einheit] = richtig;
  const [zahl = '', , komma = ''] = /\d[\d.]*(,(\d+))?/.exec(steht) ?? [];
  const stelle = 10 ** -komma.length;
  const gelesen = Number(zahl.replaceAll('.', '').replace(',', '.'));
  return (
    steht.includes(` ${einheit}`) && Math.abs(gelesen - wert) <= stelle + wert * SPIELRAUM[thema]
  );
}

export function inWorten({ thema, was, steht = 'nichts', richtig }: Angabe): string {
  const wahr = richtig ? Hilfen.zahlMit(...richtig) : 'nichts';
  return `${thema}: ${was}: ${steht}, richtig ${wahr}`;
}

export function zahltext(wert: number): string {
  return mitKomma(runden(wert, 1));
}
