/**
 * Whether this device is aboard of the vehicle that it shows. Whoever looks at a trip from ashore records
 * nothing of it: his positions would go into the way and the miles of those who are under way.
 */
import { gpsFix } from '../../../kern/seiten/geraet/position.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Abfahrt } from '../../daten/anBord.ts';
import * as Fahrt from '../../regeln/fahrt/index.ts';
import { gpsZeichnen } from '../live/zeichnen.ts';

interface Lage {
  readonly abfahrt: Abfahrt;
  /** Where the way ends that is known so far. */
  readonly wegende: () => Fahrt.Sichtung | null;
  /** Nothing until it shows. */
  anBord: boolean | null;
  /** Known, and no longer asked until the vehicle arrives. */
  gewiss: boolean;
}

/** None while nobody has said that the vehicle has set off. */
let lage: Lage | null = null;
/** How this device itself moves. */
let bewegung = Fahrt.neu();

export function anBordVergessen(): void {
  lage = null;
  bewegung = Fahrt.neu();
}

export function anBordVorbereiten(abfahrt: Abfahrt | null, wegende: Lage['wegende']): void {
  const bisher = lage?.abfahrt.id === abfahrt?.id ? lage : null;
  const gewiss = abfahrt?.anBord || !!bisher?.gewiss;
  lage = abfahrt && { abfahrt, wegende, gewiss, anBord: gewiss || (bisher?.anBord ?? null) };
}

/** With each fix, before all that asks. Where nothing is known of the vehicle, this device tells where it is. */
export function anBordPruefen(): void {
  if (!gpsFix) return;
  bewegung = Fahrt.punkt(bewegung, gpsFix, '', false);
  if (!lage || lage.gewiss) return;
  const { aktuellKmh } = Fahrt.werte(bewegung, gpsFix.zeitMs);
  const gesehen = [lage.abfahrt.wo, lage.wegende()]
    .filter((eine) => eine !== null)
    .sort((a, b) => b.zeitMs - a.zeitMs)[0];
  lage.anBord = gesehen ? Fahrt.faehrtMit(gpsFix, aktuellKmh, gesehen) : true;
  if (gesehen && lage.anBord) anBordSagen();
}

/** It holds until the vehicle arrives. On a full device only this window knows it. */
export function anBordSagen(): void {
  if (!lage) return;
  Object.assign(lage, { anBord: true, gewiss: true });
  daten()
    .anBordMerken(lage.abfahrt.id)
    .catch(() => {});
  gpsZeichnen();
}

export function istAnBord(): boolean | null {
  return lage ? lage.anBord : true;
}

/** Whether it has yet to show, or to be said. */
export function anBordFraglich(): boolean {
  return !!lage && !lage.gewiss;
}

export function nurAnBord(haken: () => void): () => void {
  return () => {
    if (istAnBord()) haken();
  };
}
