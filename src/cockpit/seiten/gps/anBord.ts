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
  /** Nothing until it shows. Once it is true it holds until the vehicle arrives. */
  anBord: boolean | null;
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
  const bisher = lage?.abfahrt.id === abfahrt?.id ? lage?.anBord : null;
  lage = abfahrt && { abfahrt, wegende, anBord: abfahrt.anBord || (bisher ?? null) };
}

/** With each fix, before all that asks. */
export function anBordPruefen(): void {
  if (!gpsFix) return;
  bewegung = Fahrt.punkt(bewegung, gpsFix, '', false);
  if (!lage || lage.anBord) return;
  const { aktuellKmh } = Fahrt.werte(bewegung, gpsFix.zeitMs);
  const [gesehen = null] = [lage.abfahrt.wo, lage.wegende()]
    .filter((eine) => eine !== null)
    .sort((a, b) => b.zeitMs - a.zeitMs);
  lage.anBord = Fahrt.faehrtMit(gpsFix, aktuellKmh, gesehen);
  if (lage.anBord) anBordSagen();
}

/** On a full device only this window knows it. */
export function anBordSagen(): void {
  if (!lage) return;
  lage.anBord = true;
  daten()
    .anBordMerken(lage.abfahrt.id)
    .catch(() => {});
  gpsZeichnen();
}

export function istAnBord(): boolean | null {
  return lage ? lage.anBord : true;
}

export function nurAnBord(haken: () => void): () => void {
  return () => {
    if (istAnBord()) haken();
  };
}
