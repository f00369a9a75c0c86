/*
 * Adds up a consumer's operating hours by supply, by source of current or for one tank, and
 * estimates how long a tank will last. Two rules hold for all the sums: `liefAuf` decides which
 * supply a run belongs to, and `stundenVon` drops unfinished runs and rounds. The estimate in
 * `nachtanken` stands apart and works on hours handed to it.
 */
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import type { Reichweite } from '../tanken/tankwerte.ts';
import { runde, summe, text } from '../zahlen.ts';
import { ERSTE_VERSORGUNG, type Versorgung, versorgungName } from './versorgungen.ts';

/** What the supplies need to know of a run. */
export interface Laufangaben {
  readonly stopp?: string | null;
  readonly stunden?: number | null;
  readonly versorgungId?: string | null;
  readonly stromQuelle?: string | null;
}

export interface Laufzeit {
  readonly id: string;
  readonly name: string;
  readonly stunden: number;
  /** The hours by source of current. */
  readonly jeQuelle: Readonly<Record<string, number>>;
}

export interface Laufzeiten {
  readonly liste: readonly Laufzeit[];
  /** The hours on supplies that the consumer no longer has. */
  readonly ohneVersorgung: number;
}

export interface Nachtanken {
  readonly rest: number;
  readonly warnung: boolean;
  readonly text: string;
}

/** The hours of one consumer's finished runs by supply. */
export function laufzeiten(laeufe: readonly Laufangaben[], vl: readonly Versorgung[]): Laufzeiten {
  // A supply without runs keeps its place in the list with 0 hours.
  const liste = vl.map((versorgung) => {
    const eigene = beendete(laeufe).filter((lauf) => liefAuf(lauf, [versorgung]));
    // Runs that name no source form a group of their own, which is dropped below. The hours in
    // `jeQuelle` can therefore add up to less than `stunden`.
    const quellen = [...gruppiere(eigene, ({ stromQuelle }) => stromQuelle)];
    return {
      id: versorgung.id,
      name: versorgungName(versorgung),
      stunden: stundenVon(eigene),
      jeQuelle: Object.fromEntries(
        quellen.flatMap(([quelle, gruppe]) => (quelle ? [[quelle, stundenVon(gruppe)]] : [])),
      ),
    };
  });
  // With supplies v1 and v4, a run on v2 lands here instead of vanishing from the totals.
  return { liste, ohneVersorgung: stundenVon(laeufe.filter((lauf) => !liefAuf(lauf, vl))) };
}

export function stundenAmTank(
  laeufe: readonly Laufangaben[],
  vl: readonly Versorgung[],
  tankId: string,
): number {
  // Two supplies may share the tank; filtering the runs once against both keeps a run from
  // counting twice.
  const amTank = vl.filter(({ quellen }) => quellen.includes(tankId));
  return stundenVon(laeufe.filter((lauf) => liefAuf(lauf, amTank)));
}

/** How long the tank of a consumer will still last. Without a range in hours nothing is guessed. */
export function nachtanken(o: {
  readonly name: string;
  readonly reichweite?: readonly Reichweite[] | null;
  readonly stundenSeitTanken?: number | null;
  readonly laeuftSeitStunden?: number | null;
}): Nachtanken | null {
  // The range must carry the consumer's own name and be in operating hours; one in another unit is
  // passed over.
  const reicht = o.reichweite?.find(
    ({ name, einheit, wert }) => name === o.name && einheit === 'Betriebsstunden' && istZahl(wert),
  );
  if (!reicht || !istZahl(o.stundenSeitTanken)) return null;
  const laeuft = istZahl(o.laeuftSeitStunden) ? o.laeuftSeitStunden : 0;
  // A range of 12 hours, 9.5 since refuelling and 1 in the present run leave 1.5.
  const rest = reicht.wert - o.stundenSeitTanken - laeuft;
  // An overdrawn tank is reported as 0, never as a negative rest.
  if (rest <= 0) return { rest: 0, warnung: true, text: TANK_LEER };
  return {
    rest: runde(rest, 1),
    warnung: false,
    text: `Reicht noch etwa ${text(rest)} Betriebsstunden, dann nachtanken.`,
  };
}

const TANK_LEER = 'Der Tank ist nach den Betriebsstunden voraussichtlich leer. Bitte nachtanken.';

function liefAuf(lauf: Laufangaben, vl: readonly Versorgung[]): boolean {
  // `||` also sends an empty id to the first supply, not only a missing one.
  return vl.some(({ id }) => id === (lauf.versorgungId || ERSTE_VERSORGUNG));
}

function beendete(laeufe: readonly Laufangaben[]): Laufangaben[] {
  return laeufe.filter(({ stopp, stunden }) => stopp && istZahl(stunden));
}

function stundenVon(laeufe: readonly Laufangaben[]): number {
  // Rounding removes the noise of binary fractions: 0.1 + 0.2 becomes 0.3.
  return runde(summe(beendete(laeufe).map(({ stunden }) => stunden ?? 0)), 2);
}
