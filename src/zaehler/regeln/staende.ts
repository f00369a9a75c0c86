/**
 * The readings of a counter. Whom to ask about them:
 *
 * | question                                                     | answer                               |
 * | ------------------------------------------------------------ | ------------------------------------ |
 * | What does it show now?                                       | `neuesterStand` of the data door     |
 * | What did somebody read off it last?                          | `letzteAblesung` in `schaetzung.ts`  |
 * | What did it show at the end of a day?                        | `standAm` in `schaetzung.ts`         |
 * | What did it show at a moment, as at the pump?                | `standUm` in `ablesezeit.ts`         |
 * | Which of its readings has no later look refuted?             | `geltende` in `schaetzung.ts`        |
 * | How far has the vehicle come, whichever counter measured it? | `fortlaufend` in `folge.ts`          |
 * | Which of several counters is in use?                         | `zaehlerInGebrauch` in `gebrauch.ts` |
 * | What does it show after several devices have counted?        | `nachgezaehlt` in `nachzaehlen.ts`   |
 */

import { absage, type Ergebnis, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { pruefeWerte } from '../../kern/regeln/pruefung.ts';
import type { Satz } from '../../kern/regeln/saetze.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import type { Lauf } from './lauf.ts';
import type { Kurzstand } from './zaehler.ts';

/**
 * The queue of all who write a reading or the document of runs, held from reading the newest number
 * to the end of the transaction. A stop writes both, so both have the one queue of that document.
 */
export const ZAEHLERSCHLANGE = 'motorlaeufe';

export type Standquelle = 'hand' | 'schalter' | 'korrektur' | 'gps';

/** Final once written. The newest of a counter is the one with the highest `nr`, whatever its date. */
export interface Zaehlerstand extends Satz {
  readonly zaehlerId: string;
  readonly nr: number;
  readonly wert: number;
  readonly datum: string;
  readonly notiz: string | null;
  /** Older and imported readings may lack it. */
  readonly quelle?: string;
  /** The run whose stop or correction wrote it. */
  readonly laufId?: string;
  /** What that added here. The value alone doesn't tell it once another device has counted too. */
  readonly plus?: number;
  /** When the engine ran whose hours these are. */
  readonly start?: string;
  readonly stopp?: string;
  /** The run that another device had begun within it. */
  readonly wieder?: Pick<Lauf, 'id' | 'start'>;
  /** Up to when it holds, where it came from a borrower, and so later. A run has its `stopp`. */
  readonly gelesenUm?: string;
  /** Of a borrower's by GPS: the kilometres of each ten minutes, by the first of them since 1970. */
  readonly gefahren?: Readonly<Record<string, number>>;
  /** All that the owner gets of that: when the last were driven, which may be long before their take-over. */
  readonly zuletztGefahren?: string;
  /** Of a borrower's: all that had run since the reading before, and no run of its own. */
  readonly seither?: true;
  readonly erstelltAm: string;
  readonly vomBesitzer?: string;
  /** The owner of a borrowed vehicle has not taken it, and why: then it doesn't count here either. */
  readonly nichtAngenommen?: true;
  readonly nichtWeil?: string;
  /** The borrower who took the reading, and what he noted. */
  readonly gast?: { readonly name: string; readonly anmerkung?: string };
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    zaehlerstaende: Zaehlerstand;
  }
}

export const FELDER_STAND: readonly Feld[] = [
  { key: 'wert', label: 'Zählerstand', typ: 'zahl', tausender: true },
  { key: 'datum', label: 'Abgelesen am', typ: 'datum' },
  { key: 'notiz', label: 'Notiz', typ: 'text' },
];

export interface Ablesung {
  readonly wert: number;
  readonly datum: string;
  readonly notiz: string | null;
  readonly quelle: Standquelle;
  readonly laufId?: string;
  readonly plus?: number;
  readonly start?: string;
  readonly stopp?: string;
  /** The run that another device had begun within it. */
  readonly wieder?: Pick<Lauf, 'id' | 'start'>;
  readonly gefahren?: Zaehlerstand['gefahren'];
}

export function zaehltMit({ nichtAngenommen }: Zaehlerstand): boolean {
  return !nichtAngenommen;
}

export function kurzstand(stand: Zaehlerstand | null): Kurzstand | null {
  return stand && { wert: stand.wert, datum: stand.datum, quelle: stand.quelle || 'hand' };
}

/** Builds the reading after `letzter`; its writer holds `ZAEHLERSCHLANGE` since it read that one. */
export function neuerStand(
  zaehlerId: string,
  letzter: Zaehlerstand | null,
  ablesung: Ablesung,
  jetzt: string,
): Zaehlerstand {
  const nr = (letzter?.nr ?? 0) + 1;
  return { id: neueId('zs'), zaehlerId, nr, ...ablesung, erstelltAm: jetzt };
}

/** An hour meter shows hundredths and more: 102.125 is no six figures there. */
function felderFuer(roh: Rohwerte | null | undefined, einheit: string): readonly Feld[] {
  const genau = einheit === 'h' && /^\s*\d+\.\d{3}\s*$/.test(String(roh?.['wert']));
  return genau ? FELDER_STAND.map((feld) => ({ ...feld, tausender: false })) : FELDER_STAND;
}

/** A reading by hand: never in the future, never below the last. Its date may be an earlier one. */
export function pruefeAblesung(
  roh: Rohwerte | null | undefined,
  letzte: Zaehlerstand | null,
  einheit: string,
  heute: string,
): Ergebnis<{ ablesung: Ablesung }> {
  const jahr = Number(heute.slice(0, 4));
  const { werte, fehler } = pruefeWerte(felderFuer(roh, einheit), roh, jahr, {
    ohneBezeichnung: true,
  });
  const { wert, notiz } = werte;
  const datum = String(werte['datum'] ?? heute);
  if (typeof wert !== 'number') fehler['wert'] ??= 'Bitte den Zählerstand eingeben.';
  else if (letzte && wert < letzte.wert) fehler['wert'] = zuNiedrig(letzte, einheit);
  if (datum > heute) fehler['datum'] = 'Das Datum liegt in der Zukunft.';
  if (typeof wert !== 'number' || hatMeldung(fehler)) return absage(fehler);
  return {
    ok: true,
    ablesung: { wert, datum, notiz: notiz ? String(notiz) : null, quelle: 'hand' },
  };
}

function zuNiedrig({ wert, datum }: Zaehlerstand, einheit: string): string {
  const letzter = `${Hilfen.zahl(wert)} ${einheit} vom ${Hilfen.datum(datum)}`;
  return `Der Stand ist niedriger als der letzte Eintrag (${letzter}). Zählerstände steigen. Wurde der Zähler getauscht, lege einen neuen Zähler an.`;
}
