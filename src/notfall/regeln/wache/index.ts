/** The watch over a vehicle that lies or stands: three fixes in a row outside its radius alarm. */
import { istZahl } from '../../../kern/regeln/zahl.ts';
import { meter, richtungGrad } from './abstand.ts';
import type { Bewacht, Wachalarm, Wachart, Wachfix, Wachstand } from './dokument.ts';
import { RADIEN, radiusVerlangen } from './radius.ts';

export {
  abstandText,
  type Himmelsrichtung,
  himmelsrichtung,
  meter,
  RICHTUNG_WORT,
  richtungGrad,
} from './abstand.ts';
export type * from './dokument.ts';
export { eigeneGilt, istWachdokument } from './fassungen.ts';
export { HALTE_MS, type Haltelage, halteSteuerung, SCHARF_MS } from './halten.ts';
export { alarmLesen, lesen, spurLesen } from './lesen.ts';
export {
  MAX_RADIUS,
  MIN_RADIUS,
  RADIEN,
  radiusOk,
  radiusVerlangen,
  radiusVorschlag,
} from './radius.ts';
export { AKKU_WARNUNG, STROM_WEG_MS, stromPruefen } from './strom.ts';

export const PUNKTE_FUER_ALARM = 3;
/** A fix worse than this says neither that the vehicle is here nor that it is gone. */
export const MAX_UNGENAU_M = 100;
export const AUSFALL_MS = 15 * 60_000;
export const LEBEN_ABSTAND_MS = 5 * 60_000;
export const LEBEN_NOCHMAL_MS = 60_000;

export interface Wachpunkt<W> {
  readonly wache: W;
  readonly abstand: number | null;
  readonly richtung?: number;
  readonly ausserhalb: boolean;
  readonly neuerAlarm: boolean;
}

export function id(aktId: string): `wache-${string}` {
  return `wache-${aktId}`;
}

/** Nothing is watched under way. */
export function artFuer(welt: string, statusId: string): Wachart | null {
  if (welt === 'wasser' && statusId === 'vor-anker') return 'anker';
  return ['stillstand', 'festgemacht'].includes(statusId) ? 'standort' : null;
}

export function neu(
  art: Wachart,
  fix: Partial<Wachfix> | null | undefined,
  radius: number,
  optionen: {
    readonly zeitMs?: number;
    readonly ton?: boolean;
    readonly ueberwachen?: boolean;
  } = {},
): Bewacht<Wachstand> {
  if (!Object.hasOwn(RADIEN, art)) throw new Error('Unbekannte Art der Wache.');
  if (!istZahl(fix?.breite) || !istZahl(fix.laenge)) {
    throw new Error('Ohne Position kann die Wache nicht starten.');
  }
  radiusVerlangen(radius);
  const seit = optionen.zeitMs ?? Date.now();
  return {
    art,
    an: true,
    wachepos: { breite: fix.breite, laenge: fix.laenge },
    radius: Math.round(radius),
    seit,
    letzterPunktMs: seit,
    ton: optionen.ton !== false,
    ueberwachen: optionen.ueberwachen === true,
    zaehler: 0,
    alarm: null,
  };
}

/** The activity that a watch belongs to. */
export function aktIdVon(dokumentId: string): string {
  return dokumentId.replace(/^wache-/, '');
}

export function punkt<W extends Wachstand>(
  w: W | null | undefined,
  fix: Wachfix | null | undefined,
): Wachpunkt<W | null | undefined> {
  if (!w?.an || !w.wachepos || !fix) {
    return { wache: w, abstand: null, ausserhalb: false, neuerAlarm: false };
  }
  const { breite, laenge } = fix;
  const { wachepos: mitte } = w;
  const zeitMs = fix.zeitMs ?? Date.now();
  const abstand = meter(mitte.breite, mitte.laenge, breite, laenge);
  const richtung = richtungGrad(mitte.breite, mitte.laenge, breite, laenge);
  const ungenau = istZahl(fix.genauigkeit) ? fix.genauigkeit : 0;
  const ergebnis = (aenderung: Partial<Wachstand>, ausserhalb: boolean, neuerAlarm = false) => ({
    wache: { ...w, letzterPunktMs: zeitMs, ...aenderung },
    abstand,
    richtung,
    ausserhalb,
    neuerAlarm,
  });
  if (ungenau > MAX_UNGENAU_M) return ergebnis({}, false);
  if (abstand - ungenau <= w.radius) return ergebnis({ zaehler: 0 }, false);
  const zaehler = w.zaehler + 1;
  const hier = { abstand: Math.round(abstand), breite, laenge };
  // A running alarm follows the vehicle, and keeps the time that names it.
  if (w.alarm) return ergebnis({ zaehler, alarm: { ...w.alarm, ...hier } }, true);
  if (zaehler < PUNKTE_FUER_ALARM) return ergebnis({ zaehler }, true);
  const alarm: Wachalarm = { zeitMs, ...hier };
  return ergebnis({ zaehler, alarm }, true, true);
}

export function hatMitte<W extends Pick<Wachstand, 'wachepos'>>(w: W): w is Bewacht<W> {
  return w.wachepos !== undefined;
}

/** The tone ends, the watch goes on. */
export function quittieren<W extends Wachstand>(w: W): W {
  return w.alarm ? { ...w, alarm: { ...w.alarm, quittiert: true } } : w;
}

/** Somebody has silenced its alarm, and it raises no other: the vehicle is guarded no longer. */
export function istStill({ an, alarm }: Pick<Wachstand, 'an' | 'alarm'>): boolean {
  return an && alarm?.quittiert === true;
}

/** The same watch once more, with the same centre. */
export function vonVorn(w: Bewacht, zeitMs: number): Bewacht {
  const { id, waechter, geraetName, art, wachepos, radius, ton, ueberwachen } = w;
  const neue = neu(art, wachepos, radius, { zeitMs, ton, ueberwachen });
  return { ...neue, id, waechter, ...(geraetName && { geraetName }) };
}

export function ausschalten<W extends Wachstand & { readonly geraetName?: string }>(
  w: W,
): Omit<W, 'geraetName'> {
  const { geraetName: _, ...rest } = w;
  return { ...rest, an: false, alarm: null, zaehler: 0 };
}

/** A warning only: a silent device says nothing of the vehicle. */
export function wachterAusgefallen(w: Partial<Wachstand> | null, jetztMs: number): boolean {
  if (!w?.an || !w.ueberwachen) return false;
  return jetztMs - (w.letzterPunktMs ?? w.seit ?? 0) > AUSFALL_MS;
}
