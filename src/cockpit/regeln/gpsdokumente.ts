/** The three documents in which a device keeps what it recorded on one activity. */
import type { Weg } from '../../karte/regeln/weg.ts';
import { gpsPunkt } from '../../kern/regeln/ortung/gpspunkt.ts';
import { alsListe, istTafel } from '../../kern/regeln/werte.ts';
import { istZahl } from '../../kern/regeln/zahl.ts';
import { type Spur, spurNeu } from '../../routen/regeln/routen/index.ts';
import { type Einzelfahrt, neu, type Stand, type Stelle } from './fahrt/index.ts';

/**
 * Gives the GPS documents of an activity their ids and shapes, and turns stored recordings back
 * into complete values. Both readers lay the stored fields over a fresh state, so a missing field
 * takes its default, and then test the figures. One that fails discards the whole recording for a
 * fresh state, while a bad entry in a drive's lists costs only that entry.
 */
type GpsDokument<Inhalt> = Inhalt & {
  readonly id: string;
  readonly aktivitaetId: string;
  readonly geaendertAm: string;
};

declare module '../../kern/regeln/saetze.ts' {
  interface Dokumente {
    [id: `gpsspur-${string}`]: GpsDokument<{ readonly spur?: Partial<Spur> }>;
    [id: `gpsfahrt-${string}`]: GpsDokument<{ readonly fahrt?: Partial<Stand> }>;
    [id: `gpsweg-${string}`]: GpsDokument<{ readonly weg?: Partial<Weg> }>;
  }
}

/**
 * Without `as const` the result would widen to string and no longer match its key pattern in
 * Dokumente.
 */
export function gpsSpurId(aktivitaetId: string) {
  return `gpsspur-${aktivitaetId}` as const;
}

export function gpsFahrtId(aktivitaetId: string) {
  return `gpsfahrt-${aktivitaetId}` as const;
}

export function wegDokId(aktivitaetId: string) {
  return `gpsweg-${aktivitaetId}` as const;
}

/** A document may have come with a file, and one damaged figure would spoil every later sum. */
export function spurGelesen(gespeichert?: Partial<Spur>): Spur {
  const spur = { ...spurNeu(), ...gespeichert };
  const { km, punkte, verworfen, luecken, ab, mi } = spur;
  // The table test comes first, since Object.values throws on null or undefined.
  const heil = istTafel(mi) && [km, punkte, verworfen, luecken, ab].every(istZahl);
  return heil && Object.values(mi).every(istZahl)
    ? { ...spur, letzter: gpsPunkt(spur.letzter) }
    : spurNeu();
}

export function fahrtGelesen(gespeichert?: Partial<Stand>): Stand {
  const fahrt = { ...neu(), ...gespeichert };
  const { km, fahrMs, luecken, verworfen, vorausMs, startMs, schlussMs } = fahrt;
  // Both instants may rightly be null; the 0 stands in for the test only, and the null is kept.
  return [km, fahrMs, luecken, verworfen, vorausMs, startMs ?? 0, schlussMs ?? 0].every(istZahl)
    ? {
        ...fahrt,
        stellen: stellenGelesen(fahrt.stellen),
        vorige: alsListe(fahrt.vorige)
          .filter(istEinzelfahrt)
          .map((eine) => ({ ...eine, stellen: stellenGelesen(eine.stellen) })),
        letzter: gpsPunkt(fahrt.letzter),
        // Older versions have not kept it, and their last drive would never end.
        bewegtMs: fahrt.bewegtMs ?? (startMs === null ? null : startMs + fahrMs),
        bezug: gpsPunkt(fahrt.bezug),
      }
    : neu();
}

/**
 * Tests the four figures alone; the list of stellen is filtered afterwards by fahrtGelesen.
 */
function istEinzelfahrt(tag: unknown): tag is Einzelfahrt {
  return (
    istTafel(tag) && [tag['startMs'], tag['schlussMs'], tag['km'], tag['fahrMs']].every(istZahl)
  );
}

/** Older versions have kept none. */
function stellenGelesen(stellen: unknown): Stelle[] {
  // An entry holds instant, kilometres and driving time, in that order.
  return alsListe(stellen).filter(
    (eine): eine is Stelle => alsListe(eine).length === 3 && alsListe(eine).every(istZahl),
  );
}
