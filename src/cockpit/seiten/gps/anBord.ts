/**
 * Whether this device is aboard of the vehicle that it shows. Whoever looks at a trip from ashore records
 * nothing of it: his positions would go into the way and the miles of those who are under way.
 */
import { gpsPunkt, LUECKE_MS, zuUngenau } from '../../../kern/regeln/ortung/gpspunkt.ts';
import type { GpsFix } from '../../../kern/regeln/ortung/position.ts';
import { tippSchreibt } from '../../../kern/seiten/ablauf/doppeltipp.ts';
import { gpsFix } from '../../../kern/seiten/geraet/position.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Abfahrt } from '../../daten/anBord.ts';
import * as Fahrt from '../../regeln/fahrt/index.ts';
import { gpsZeichnen } from '../live/zeichnen.ts';

interface Aufzeichnung {
  /** The way that is known so far, since an instant. */
  readonly wegSeit: (abMs: number) => readonly Fahrt.Sichtung[];
  readonly nachholen: (fixe: readonly GpsFix[]) => void;
}

interface Lage {
  readonly abfahrt: Abfahrt;
  readonly aufzeichnung: Aufzeichnung;
  /** Nothing while it has not shown. */
  anBord: boolean | null;
  /** It holds until the vehicle arrives, or the user says otherwise. */
  entschieden: boolean;
}

/** None while nobody has said that the vehicle has set off. */
let lage: Lage | null = null;
/** Where this device itself was in the last minutes. */
let eigene: readonly GpsFix[] = [];
let bewegung = Fahrt.neu();

export function anBordVergessen(): void {
  lage = null;
  eigene = [];
  bewegung = Fahrt.neu();
}

export function anBordVorbereiten(abfahrt: Abfahrt | null, aufzeichnung: Aufzeichnung): void {
  const bisher = lage?.abfahrt.id === abfahrt?.id ? lage : null;
  // What was decided here is newer than what a page has read.
  const bekannt = bisher?.entschieden ? bisher.anBord : (abfahrt?.anBord ?? null);
  lage = abfahrt && {
    ...{ abfahrt, aufzeichnung },
    anBord: bekannt ?? bisher?.anBord ?? null,
    entschieden: bekannt !== null,
  };
}

/** With each fix, before all that asks. */
export function anBordPruefen(): void {
  const punkt = gpsPunkt(gpsFix);
  if (!gpsFix || !punkt || zuUngenau(punkt)) return;
  const { zeitMs } = gpsFix;
  const davor = eigene.filter((fix) => fix.zeitMs < zeitMs && zeitMs - fix.zeitMs <= LUECKE_MS);
  eigene = [...davor, gpsFix];
  bewegung = Fahrt.punkt(bewegung, gpsFix, '', false);
  if (!lage || lage.entschieden) return;
  const { abfahrt, aufzeichnung } = lage;
  const fahrzeug = Fahrt.gesehenSeit(abfahrt.wo, aufzeichnung.wegSeit(abfahrt.zeitMs));
  lage.anBord = Fahrt.faehrtMit(eigene, fahrzeug);
  if (!lage.anBord) return;
  aufzeichnung.nachholen(davor);
  anBordSagen(true);
}

/** On a full device only this window knows it. */
function anBordSagen(ja: boolean): void {
  if (!lage) return;
  Object.assign(lage, { anBord: ja, entschieden: true });
  daten()
    .anBordMerken(lage.abfahrt.id, ja)
    .catch(() => {});
  gpsZeichnen();
}

export function anBordUmschalten(): void {
  tippSchreibt();
  if (istAnBord() === null) lage?.aufzeichnung.nachholen(eigene);
  anBordSagen(!istAnBord());
}

export function istAnBord(): boolean | null {
  return lage ? lage.anBord : true;
}

/** Another device has said that the vehicle has set off. Only the user can know better than what shows. */
export function abfahrtAnderswo(): boolean {
  return !!lage && !lage.abfahrt.hier;
}

/** Whoever steers sees his speed before it is clear that he is aboard. */
export function tempoVorher(jetztMs: number): Partial<Fahrt.Werte> {
  if (istAnBord() !== null) return {};
  return { aktuellKmh: Fahrt.werte(bewegung, jetztMs).aktuellKmh };
}

export function nurAnBord(haken: () => void): () => void {
  return () => {
    if (istAnBord()) haken();
  };
}

/** Also before it is clear: no turn can be measured afterwards. */
export function nichtVonLand(haken: () => void): () => void {
  return () => {
    if (istAnBord() !== false) haken();
  };
}
