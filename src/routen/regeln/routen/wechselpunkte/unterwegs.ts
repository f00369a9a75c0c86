/** Which waypoint of change lies behind and which ahead, and what the cockpit says of them. */
import { KM_PRO_SM } from '../../../../kern/regeln/ortung/erde.ts';
import { runden, zehntel } from '../../../../kern/regeln/zahl.ts';
import { kursText as gradText } from '../../../../logbuch/regeln/logbuch/position.ts';
import type { Fahrtlage } from '../../unterwegs/stelle.ts';
import { abstandKm, kursNach } from '../entfernung.ts';
import type { Position } from '../punkt.ts';
import type { Wechselpunkt } from './wechselpunkte.ts';

export { gradText };

export const WP_ERREICHT_SM = 0.1;
export const WP_NAEHERT_SM = 2;

/** A boat this near to the line has joined the route. */
const AUF_DER_ROUTE_KM = 2;
/** Whoever has reached a waypoint may turn about it, but not go back so far. */
const UMKREIS_KM = 1;

/** How far a route is sailed. */
export interface Wegstand {
  readonly km: number;
  /** The place in the list of the last waypoint that lies behind. */
  readonly passiert: number;
  readonly erreicht: Wechselpunkt | null;
}

export interface NaechsterWechselpunkt extends Wechselpunkt {
  readonly abstandSm: number;
  /** From the position, not along the leg. */
  readonly kursZu: number;
  readonly naehert: boolean;
}

/**
 * Behind lies each waypoint on whose following leg the boat is, however wide it rounded it, and the one
 * that it has just reached.
 */
export function wpWeiter(
  liste: readonly Wechselpunkt[],
  bisher: Wegstand | null,
  stelle: Fahrtlage,
  { breite, laenge }: Position,
): Wegstand {
  const km = kmAufRoute(liste, bisher, stelle);
  const ebenKm = liste[bisher?.passiert ?? 0]?.km ?? 0;
  const hinter = wpStartIndex(liste, ebenKm <= km + UMKREIS_KM ? Math.max(km, ebenKm) : km);
  // Reached is only what lies near along the route: other legs may come by here too.
  const bisHier = liste.filter((punkt) => (punkt.km ?? 0) <= stelle.km + UMKREIS_KM);
  const abHier = Math.max(bisher?.passiert ?? hinter, wpStartIndex(liste, km - UMKREIS_KM));
  const { passiert, erreicht } = wpPassiert(bisHier, Math.min(hinter, abHier), breite, laenge);
  return {
    km,
    passiert: Math.max(hinter, passiert),
    erreicht: erreicht ?? bisher?.erreicht ?? null,
  };
}

/**
 * What lies behind comes again only for who sails along there once more. Who has reached the last waypoint
 * and leaves the route has finished it.
 */
function kmAufRoute(
  liste: readonly Wechselpunkt[],
  bisher: Wegstand | null,
  { km, abstandKm: abseitsKm, folgtRoute }: Fahrtlage,
): number {
  const bisherKm = bisher?.km ?? 0;
  if (abseitsKm <= AUF_DER_ROUTE_KM) return folgtRoute ? km : Math.max(km, bisherKm);
  const erreicht = bisher?.erreicht;
  return erreicht?.nr === liste.length ? (erreicht.km ?? bisherKm) : bisherKm;
}

/** The last waypoint at or before a distance along the route. */
export function wpStartIndex(liste: readonly Wechselpunkt[], kmAufRoute: number): number {
  return Math.max(
    0,
    liste.findLastIndex(({ km }) => km !== null && km <= kmAufRoute),
  );
}

/**
 * The lowest waypoint in reach is passed, and with it those in reach that follow it directly. A
 * round trip comes by the same spots again: a later waypoint whose reach overlaps that of the last
 * passed one waits for its turn.
 */
export function wpPassiert(
  liste: readonly Wechselpunkt[],
  passiert: number,
  breite: number,
  laenge: number,
): { passiert: number; erreicht: Wechselpunkt | null } {
  const position = { breite, laenge };
  const letzter = liste[passiert];
  const kannDranSein = (punkt: Position, i: number) =>
    i === passiert + 1 || (i > passiert && !(letzter && sm(letzter, punkt) <= 2 * WP_ERREICHT_SM));
  let index = liste.findIndex(
    (punkt, i) => wpInReichweite(punkt, position) && kannDranSein(punkt, i),
  );
  if (index < 0) return { passiert, erreicht: null };
  while (wpInReichweite(liste[index + 1], position)) index += 1;
  return { passiert: index, erreicht: liste[index] ?? null };
}

export function wpNaechster(
  liste: readonly Wechselpunkt[],
  passiert: number,
  breite: number,
  laenge: number,
): NaechsterWechselpunkt | null {
  const punkt = liste[passiert + 1];
  if (!punkt) return null;
  const position = { breite, laenge };
  const abstand = sm(position, punkt);
  const kursZu = kursNach(position, punkt);
  return { ...punkt, abstandSm: runden(abstand, 1), kursZu, naehert: abstand <= WP_NAEHERT_SM };
}

/** The course to steer is that of the leg, whatever the bearing from the position. */
export function wpMeldung(
  info: NaechsterWechselpunkt | null,
  kursJetzt: number | null,
  erreicht: Wechselpunkt | null,
): string {
  const saetze: string[] = [];
  if (erreicht) {
    const { name, kursWeiter } = erreicht;
    const weiter =
      kursWeiter === null ? 'das war der letzte' : `neuer Soll-Kurs ${gradText(kursWeiter)}`;
    saetze.push(`Wechselpunkt ${name} erreicht, ${weiter}.`);
  }
  if (info) {
    const welcher = info.naehert ? 'Gleich Wechselpunkt' : 'Nächster Wechselpunkt';
    const soll = `Soll-Kurs ${gradText(info.kursHin ?? info.kursZu)}`;
    const jetzt = kursJetzt === null ? '' : `, Kurs jetzt ${gradText(kursJetzt)}`;
    saetze.push(`${welcher} ${info.name} in ${smText(info.abstandSm)} sm, ${soll}${jetzt}.`);
  }
  return saetze.join(' ');
}

export function smText(meilen: number): string {
  return zehntel(meilen);
}

function wpInReichweite(punkt: Position | undefined, position: Position): boolean {
  return !!punkt && sm(punkt, position) <= WP_ERREICHT_SM;
}

function sm(von: Position, nach: Position): number {
  return abstandKm(von, nach) / KM_PRO_SM;
}
