/**
 * Whether this device is aboard of the vehicle that it shows. Whoever looks at a trip from ashore records
 * nothing of it: his positions would go into the way and the miles of those who are under way.
 */
import { gpsPunkt, LUECKE_MS, zuUngenau } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { GPS_FRISCH_MS, type GpsFix } from '../../../kern/regeln/ortung/position.ts';
import { TAG_MS } from '../../../kern/regeln/zeit.ts';
import { tippSchreibt } from '../../../kern/seiten/ablauf/doppeltipp.ts';
import { frischePosition, gpsFix } from '../../../kern/seiten/geraet/position.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
import { luftlinieKm } from '../../../routen/regeln/etappen/strecke.ts';
import { HAFEN_KM } from '../../../routen/regeln/unterwegs/passagen.ts';
import type { Abfahrt } from '../../daten/anBord.ts';
import * as Fahrt from '../../regeln/fahrt/index.ts';
import { gpsZeichnen } from '../live/zeichnen.ts';

interface Aufzeichnung {
  readonly welt: string;
  /** Where the vehicle was seen since its departure, the latest last. */
  readonly gesehen: () => readonly Fahrt.Sichtung[];
  readonly nachtragen: (weg: readonly Fahrt.Sichtung[]) => void;
}

interface Lage {
  readonly abfahrt: Abfahrt;
  readonly aufzeichnung: Aufzeichnung;
  anBord: boolean | null;
  /** It holds until the vehicle arrives, or the user says otherwise. */
  entschieden: boolean;
}

/** Enough for each curve, and a day of it is small. */
const TAKT_MS = 5000;

/** None while nobody has said that the vehicle has set off. */
let lage: Lage | null = null;
/** Where this device was since it looks at a trip, until all of that is recorded. */
let eigene: readonly GpsFix[] = [];
let reise: string | null = null;
let bewegung = Fahrt.neu();

export function anBordVergessen(): void {
  lage = null;
  reise = null;
  bewegung = Fahrt.neu();
}

export function anBordVorbereiten(
  aktivitaetId: string,
  abfahrt: Abfahrt | null,
  aufzeichnung: Aufzeichnung,
): void {
  if (reise !== aktivitaetId) eigene = [];
  reise = aktivitaetId;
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
  merken(gpsFix);
  bewegung = Fahrt.punkt(bewegung, gpsFix, '', false);
  if (!lage || lage.entschieden) return;
  lage.anBord = mitfahrt(lage).anBord;
  if (lage.anBord) anBordSagen(true);
}

/** Whoever looks again after a while may have come there without the vehicle. */
function merken(fix: GpsFix): void {
  const davor = eigene.filter(({ zeitMs }) => zeitMs < fix.zeitMs && fix.zeitMs - zeitMs < TAG_MS);
  const seitMs = fix.zeitMs - (davor.at(-1)?.zeitMs ?? 0);
  if (lage?.anBord || seitMs > LUECKE_MS) eigene = [fix];
  else if (seitMs >= TAKT_MS) eigene = [...davor, fix];
}

function mitfahrt({ abfahrt, aufzeichnung: { welt, gesehen } }: Lage) {
  const seither = eigene.filter(({ zeitMs }) => zeitMs >= abfahrt.zeitMs);
  return Fahrt.mitfahrt(seither, gesehen(), welt);
}

/** On a full device only this window knows it. */
function anBordSagen(ja: boolean): void {
  if (!lage) return;
  if (ja) lage.aufzeichnung.nachtragen(mitfahrt(lage).weg);
  Object.assign(lage, { anBord: ja, entschieden: true });
  daten()
    .anBordMerken(lage.abfahrt.id, ja)
    .catch(() => {});
  gpsZeichnen();
}

export function anBordUmschalten(): void {
  tippSchreibt();
  anBordSagen(!istAnBord());
}

export function istAnBord(): boolean | null {
  return lage ? lage.anBord : true;
}

/**
 * A device ashore is no place to reckon from, nor is one that lies still elsewhere and may be there: but where
 * the vehicle was seen last, if it was. Nothing for who goes along.
 */
export function fahrzeugAnderswo(): { readonly zuletzt: Fahrt.Sichtung | undefined } | null {
  if (!lage || lage.anBord || lage.abfahrt.gelandet) return null;
  const gesehen = lage.aufzeichnung.gesehen();
  const faehrt = (Fahrt.werte(bewegung, jetztMs()).aktuellKmh ?? 0) >= Fahrt.MIN_FAHR_KMH;
  const dabei = lage.anBord === null && (faehrt || liegtDaneben(gesehen));
  return dabei ? null : { zuletzt: gesehen.at(-1) };
}

/** Where the vehicle has set off it soon lies no more: who lives there waits for it at home. */
function liegtDaneben(gesehen: readonly Fahrt.Sichtung[]): boolean {
  const [start, dort] = [gesehen[0], gesehen.at(-1)];
  const liegtDort =
    (luftlinieKm(start, dort) ?? 0) > HAFEN_KM || jetztMs() - (dort?.zeitMs ?? 0) <= GPS_FRISCH_MS;
  return liegtDort && (luftlinieKm(frischePosition(), dort) ?? Infinity) <= HAFEN_KM;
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
