/*
 * Works out what to show about the shore power of a visit: the time connected, the amount bought
 * and the moment when bought time ends. landstromInfo starts from a result with empty fields and
 * fills it step by step, returning early where a value is missing. The countdown from restzeit is
 * added only while there is no finished stay.
 */
import type { Wahl } from '../../../kern/regeln/feld.ts';
import { zahl } from '../../../kern/regeln/hilfen/index.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { lokaleDatumZeit, MINUTE_MS, weltMinute } from '../../../kern/regeln/zeit.ts';
import { type Aufenthalt, dauerText, type Moment, millisekunden, momentVon } from './aufenthalt.ts';

/** What a coin machine sells. */
export const LANDSTROM_AUTOMAT: readonly Wahl[] = [
  { wert: 'zeit', label: 'Zeit (in Stunden)' },
  { wert: 'kwh', label: 'Strom (in kWh)' },
];

export interface Landstrom {
  /** How long it was connected: the stay, once there is a departure. */
  readonly zeit: string | null;
  readonly automat: 'zeit' | 'kwh' | null;
  readonly menge: number | null;
  readonly mengeText: string | null;
  /** When the bought time runs out. */
  readonly aus: Moment | null;
  readonly restMinuten: number | null;
  readonly restText: string | null;
  readonly abgelaufen: boolean;
}

/** `jetzt` is an instant or the local time; an empty one ends the count. */
export function landstromInfo(
  werte: Werte | null | undefined,
  aufenthalt: Aufenthalt | null | undefined,
  jetzt: string,
): Landstrom | null {
  if (werte?.['landstrom'] !== 'ja') return null;
  const { landstromAutomat, landstromMenge } = werte;
  const automat =
    landstromAutomat === 'zeit' || landstromAutomat === 'kwh' ? landstromAutomat : null;
  const menge = typeof landstromMenge === 'number' ? landstromMenge : null;
  const info: Landstrom = {
    zeit: aufenthalt?.text ?? null,
    automat,
    menge,
    mengeText: null,
    aus: null,
    restMinuten: null,
    restText: null,
    abgelaufen: false,
  };
  if (automat === null || menge === null) return info;
  if (automat === 'kwh') return { ...info, mengeText: `${zahl(menge)} kWh gekauft` };
  const gekauft = { ...info, mengeText: `${dauerText(menge * 60)} gekauft` };
  // The visit's own date and time come first; without them the count starts at the arrival of the
  // stay.
  const beginn = momentVon(werte) ?? aufenthalt?.von;
  const ende = new Date(
    beginn ? millisekunden(beginn) + Math.round(menge * 60 * MINUTE_MS) : Number.NaN,
  );
  // An unreadable start or a huge amount gives an invalid date, on which toISOString would throw.
  if (Number.isNaN(ende.getTime())) return gekauft;
  const [datum = '', zeit = ''] = lokaleDatumZeit(ende.toISOString()).split('T');
  return { ...gekauft, aus: { datum, zeit }, ...(!aufenthalt && restzeit(ende, jetzt)) };
}

function restzeit(ende: Date, jetzt: string): Partial<Landstrom> {
  // Both sides are whole minutes. With the end at 00:30, 00:29 leaves 1 minute and 00:30 leaves 0,
  // which already counts as run out.
  const minuten = Math.round(ende.getTime() / MINUTE_MS) - weltMinute(jetzt);
  if (!Number.isFinite(minuten)) return {};
  return minuten > 0
    ? { restMinuten: minuten, restText: `Noch ${dauerText(minuten)}` }
    : { abgelaufen: true, restText: 'Die gekaufte Zeit ist abgelaufen.' };
}
