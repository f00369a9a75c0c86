/** How each stretch of a trip was made: under sail, under engine, or with both. */
import type { WegPunkt } from '../../../karte/regeln/weg.ts';
import { LUECKE_MS } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { alsListe, istTafel } from '../../../kern/regeln/werte.ts';
import { istZahl, runden } from '../../../kern/regeln/zahl.ts';
import { STUNDE_MS } from '../../../kern/regeln/zeit.ts';
import { nenntGennaker, type Segelstand, segelNach, unterSegel } from '../segeln/ereignis.ts';
import { meter, SM_M } from './geometrie.ts';

/**
 * Cuts a trip at the instants where engine, sails, status or a change by hand switch, decides one
 * mode for each span and joins equal neighbours to sections. The result of fahrtAbschnitte carries
 * no distance: the caller measures it with wegSm and adds it as sm before fahrtSummen totals time
 * and miles by mode. A section without sm counts as zero miles.
 */
export const FAHRTARTEN = [
  { wert: 'segeln', label: 'Segeln' },
  { wert: 'motor', label: 'Motorfahrt' },
  { wert: 'motorsegeln', label: 'Motorsegeln' },
] as const;

export type Fahrtart = (typeof FAHRTARTEN)[number]['wert'];

/** All instants are milliseconds since 1970. */
export interface Fahrtabschnitt {
  readonly von: number;
  readonly bis: number;
  readonly art: Fahrtart;
  /** A change by hand decided its mode. */
  readonly geaendert: boolean;
  readonly sm?: number;
}

export type Fahrtaenderung = { readonly von: number; readonly bis: number; readonly art: string };

export interface Fahrtangaben {
  /**
   * A run whose bis is null is still going and lasts until endeMs.
   */
  readonly motor: readonly { readonly von: number; readonly bis: number | null }[];
  readonly segel: readonly Segelwechsel[];
  readonly status: readonly { readonly ms: number; readonly unterwegs: boolean }[];
  readonly endeMs: number;
  readonly aenderungen: readonly Fahrtaenderung[];
}

interface Segelwechsel {
  readonly ms: number;
  readonly wirkung: string;
  readonly ids: readonly string[];
  /** Of the event's kind. */
  readonly name: string;
}

/** Motor-sailing counts in the hours of both. */
export type Fahrtsummen = Record<Fahrtart, { readonly ms: number; readonly sm: number }> & {
  readonly motorStunden: number;
  readonly segelStunden: number;
};

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    [id: `fahrtart-${string}`]: {
      readonly id: string;
      readonly aktivitaetId: string;
      readonly liste: readonly Fahrtaenderung[];
      readonly geaendertAm: string;
    };
  }
}

export const KUERZESTER_MS = 60_000;

export function fahrtartVon(wert: unknown): Fahrtart | null {
  return FAHRTARTEN.find((art) => art.wert === wert)?.wert ?? null;
}

/** A stored list may have come with a file: what has no span is left out. */
export function fahrtaenderungenAus(gespeichert: unknown): Fahrtaenderung[] {
  // An unknown art is kept as text here; fahrtAbschnitte then gives its span no mode.
  return alsListe(gespeichert)
    .filter(istTafel)
    .flatMap(({ von, bis, art }) =>
      istZahl(von) && istZahl(bis) ? { von, bis, art: String(art) } : [],
    );
}

export function fahrtAbschnitte(angaben: Fahrtangaben): Fahrtabschnitt[] {
  const segel = zustandUeberZeit<Segelwechsel, Segelstand>(angaben.segel, {}, (stand, wechsel) =>
    segelNach(stand, { ...wechsel, segelIds: wechsel.ids, gennaker: nenntGennaker(wechsel.name) }),
  );
  // Starts as true, so before the first status, or without one, the boat counts as under way.
  const unterwegs = zustandUeberZeit(angaben.status, true, (_, status) => status.unterwegs);
  const abschnitte: Fahrtabschnitt[] = [];
  for (const [von, bis] of spannen(angaben)) {
    // Runs begin and end on span borders, so a run covers a span wholly or not at all.
    const motor = angaben.motor.some((lauf) => lauf.von <= von && (lauf.bis ?? bis) >= bis);
    const ermittelt = unterwegs(von) ? antrieb(unterSegel(segel(von)), motor) : null;
    // The last matching entry in the list wins, whatever its start. With motor from 10:00 to 12:00
    // followed in the list by segeln from 11:00 to 11:30, that half hour is segeln.
    const vonHand = angaben.aenderungen.findLast((eine) => eine.von <= von && eine.bis > von);
    // A change by hand also applies while the boat is not under way, and one with an unknown art
    // removes the span instead of falling back to the computed mode.
    const art = vonHand ? fahrtartVon(vonHand.art) : ermittelt;
    if (!art) continue;
    const geaendert = !!vonHand;
    const davor = abschnitte.at(-1);
    // Only spans that touch are joined, and those set by hand stay apart from computed ones of the
    // same mode.
    const setztFort = davor?.bis === von && davor.art === art && davor.geaendert === geaendert;
    if (setztFort) abschnitte.pop();
    abschnitte.push({ von: setztFort ? davor.von : von, bis, art, geaendert });
  }
  // Filtered after joining, so two touching spans of 40 seconds in one mode survive as 80 seconds;
  // exactly one minute stays.
  return abschnitte.filter(({ von, bis }) => bis - von >= KUERZESTER_MS);
}

export function wegSm(punkte: readonly WegPunkt[], von: number, bis: number): number {
  // Points carry seconds, the borders milliseconds. Both ends are included, so a point on a border
  // serves both neighbouring sections and no distance between them is lost.
  const eigene = punkte.filter((punkt) => punkt[2] * 1000 >= von && punkt[2] * 1000 <= bis);
  const weg = eigene.reduce((summe, [breite, laenge, sekunden], i) => {
    const davor = eigene[i - 1];
    // Across a longer gap the way is unknown, so it adds no distance.
    if (!davor || (sekunden - davor[2]) * 1000 > LUECKE_MS) return summe;
    return summe + meter(davor[0], davor[1], breite, laenge);
  }, 0);
  return runden(weg / SM_M, 2);
}

export function fahrtSummen(abschnitte: readonly Fahrtabschnitt[]): Fahrtsummen {
  const summe = (art: Fahrtart) => {
    const eigene = abschnitte.filter((abschnitt) => abschnitt.art === art);
    const sm = eigene.reduce((bisher, { sm = 0 }) => bisher + sm, 0);
    return { ms: eigene.reduce((ms, { von, bis }) => ms + bis - von, 0), sm: runden(sm, 2) };
  };
  const [segeln, motor, motorsegeln] = [summe('segeln'), summe('motor'), summe('motorsegeln')];
  // One hour of segeln, half of motor and half of motorsegeln give 1.5 sail hours and 1 engine
  // hour, more together than the 2 hours elapsed.
  const stunden = ({ ms }: { ms: number }) => runden((ms + motorsegeln.ms) / STUNDE_MS, 2);
  return {
    segeln,
    motor,
    motorsegeln,
    motorStunden: stunden(motor),
    segelStunden: stunden(segeln),
  };
}

/** The stretches of time in which nothing changes. */
function spannen({ motor, segel, status, aenderungen, endeMs }: Fahrtangaben): [number, number][] {
  // The set drops equal instants, which would otherwise yield spans of no length.
  const alle = new Set([
    ...[...motor, ...aenderungen].flatMap(({ von, bis }) => [von, bis ?? endeMs]),
    ...[...segel, ...status].map(({ ms }) => ms),
  ]);
  // With borders 0, 60 and 90 and an end of 80, the spans are 0 to 60 and 60 to 80.
  const grenzen = [...alle].filter((ms) => ms < endeMs).sort((a, b) => a - b);
  return grenzen.map((von, i) => [von, grenzen[i + 1] ?? endeMs]);
}

/** The state at an instant, after all events up to it. Instants are asked in rising order. */
function zustandUeberZeit<E extends { readonly ms: number }, Z>(
  ereignisse: readonly E[],
  anfang: Z,
  danach: (zustand: Z, ereignis: E) => Z,
): (ms: number) => Z {
  // A sorted copy, because the function below consumes it while the caller's list must stay whole.
  const offene = ereignisse.toSorted((a, b) => a.ms - b.ms);
  let zustand = anfang;
  return (ms) => {
    const spaeter = offene.findIndex((ereignis) => ereignis.ms > ms);
    // Events up to ms are removed and folded into the state, so an earlier instant asked later
    // would get the newer state. When no later event is found, the index is -1 and all that remain
    // are applied.
    zustand = offene.splice(0, spaeter < 0 ? offene.length : spaeter).reduce(danach, zustand);
    return zustand;
  };
}

/**
 * Null means that neither drives the boat, and the span gets no section.
 */
function antrieb(segel: boolean, motor: boolean): Fahrtart | null {
  if (segel) return motor ? 'motorsegeln' : 'segeln';
  return motor ? 'motor' : null;
}
