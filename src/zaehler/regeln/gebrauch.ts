import { gleichText, vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import type { Zaehlereintrag } from './zaehler.ts';

/** What is measured. Only hours on the vehicle itself are told apart by their name. */
export type Messstelle = Pick<Zaehlereintrag, 'art' | 'komponenteId'> & {
  readonly bezeichnung?: string;
};

/** The odometer of the vehicle. */
export const TACHO: Messstelle = { art: 'strecke', komponenteId: null };

/** A counter, as far as it matters which one is in use. */
export type Messend = Required<Messstelle> & Pick<Zaehlereintrag, 'zaehler' | 'stand'>;

/** The counter that is read now: the one answer for runs, deadlines, tanks and the cockpit. */
export function zaehlerInGebrauch<Z extends Messend>(
  liste: readonly Z[],
  stelle: Messstelle,
): Z | null {
  return zaehlerreihe(liste, stelle).at(-1) ?? null;
}

/** The user has said that a distance counter takes the place of none: it may be that of the trailer. */
export function zaehltDaneben({ zaehler }: Messend): boolean {
  return zaehler.loestAb === false;
}

/**
 * A counter and those that have taken its place, the one in use last. One that was there already at `ab`
 * stands beside it.
 */
export function mitNachfolgern<Z extends Messend>(
  zaehler: Z,
  liste: readonly Z[],
  ab = zaehler.zaehler.erstelltAm,
): Z[] {
  const spaetere = liste.filter(
    (z) => z !== zaehler && z.zaehler.erstelltAm > ab && !zaehltDaneben(z),
  );
  return zaehlerreihe([zaehler, ...spaetere], zaehler);
}

/**
 * The counters that have measured there in turn. A new hour meter replaces the one before, a distance
 * counter only where the user says so; of several that one is in use that was read last, then the higher.
 */
export function zaehlerreihe<Z extends Messend>(liste: readonly Z[], stelle: Messstelle): Z[] {
  const gleiche = liste.filter((zaehler) => misst(zaehler, stelle));
  const nachAlter = gleiche.toSorted((a, b) =>
    vergleicheTexte(a.zaehler.erstelltAm, b.zaehler.erstelltAm),
  );
  if (stelle.art === 'stunden') return nachAlter;
  const ersatz = nachAlter.findLastIndex(({ zaehler }) => zaehler.loestAb);
  const [gelesener] = gleiche
    .filter((zaehler) => nachAlter.indexOf(zaehler) >= ersatz)
    .sort(
      (a, b) =>
        vergleicheTexte(b.stand?.datum ?? '', a.stand?.datum ?? '') ||
        (b.stand?.wert ?? 0) - (a.stand?.wert ?? 0),
    );
  return gelesener ? nachAlter.slice(0, nachAlter.indexOf(gelesener) + 1) : [];
}

function misst({ art, komponenteId, bezeichnung }: Messend, stelle: Messstelle): boolean {
  const nebeneinander = art === 'stunden' && !komponenteId;
  return (
    art === stelle.art &&
    komponenteId === stelle.komponenteId &&
    (!nebeneinander || gleichText(bezeichnung, stelle.bezeichnung))
  );
}
