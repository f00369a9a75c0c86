import { gleichText, vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import type { Zaehlereintrag } from './zaehler.ts';

/** What is measured. Only hours on the vehicle itself are told apart by their name. */
export type Messstelle = Pick<Zaehlereintrag, 'art' | 'komponenteId'> & {
  readonly bezeichnung?: string;
};

/** The odometer of the vehicle. */
export const TACHO: Messstelle = { art: 'strecke', komponenteId: null };

/** A counter, as far as it matters which one is in use. */
export type Messend = Required<Messstelle> &
  Pick<Zaehlereintrag, 'zaehler' | 'stand'> &
  Partial<Pick<Zaehlereintrag, 'gelesenMs'>>;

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
  const spaetere = liste.filter((z) => z !== zaehler && z.zaehler.erstelltAm > ab);
  if (zaehler.art === 'stunden') return zaehlerreihe([zaehler, ...spaetere], zaehler);
  const reihe = [zaehler];
  for (const einer of nachAlter(spaetere)) {
    if (misst(einer, zaehler) && loestAb(einer, { ...reihe.at(-1) })) reihe.push(einer);
  }
  return reihe;
}

/**
 * Whether a distance counter has taken the place of an earlier one. Where the user was never asked, on the
 * vehicle, one that is read beside it has not; and for a component nobody is asked.
 */
function loestAb(
  { zaehler, komponenteId, stand }: Messend,
  { gelesenMs = 0 }: Partial<Messend>,
): boolean {
  const ungefragt = !komponenteId && !!stand && gelesenMs <= Date.parse(zaehler.erstelltAm);
  return zaehler.loestAb ?? ungefragt;
}

/**
 * The counters that have measured there in turn. A new hour meter replaces the one before, a distance
 * counter only where the user says so; of several that one is in use that was read last, then the higher.
 */
export function zaehlerreihe<Z extends Messend>(liste: readonly Z[], stelle: Messstelle): Z[] {
  const gleiche = liste.filter((zaehler) => misst(zaehler, stelle));
  const alle = nachAlter(gleiche);
  if (stelle.art === 'stunden') return alle;
  const ersatz = alle.findLastIndex(({ zaehler }) => zaehler.loestAb);
  const [gelesener] = gleiche
    .filter((zaehler) => alle.indexOf(zaehler) >= ersatz)
    .sort(
      (a, b) =>
        vergleicheTexte(b.stand?.datum ?? '', a.stand?.datum ?? '') ||
        (b.stand?.wert ?? 0) - (a.stand?.wert ?? 0),
    );
  return gelesener ? alle.slice(0, alle.indexOf(gelesener) + 1) : [];
}

function nachAlter<Z extends Messend>(liste: readonly Z[]): Z[] {
  return liste.toSorted((a, b) => vergleicheTexte(a.zaehler.erstelltAm, b.zaehler.erstelltAm));
}

function misst({ art, komponenteId, bezeichnung }: Messend, stelle: Messstelle): boolean {
  const nebeneinander = art === 'stunden' && !komponenteId;
  return (
    art === stelle.art &&
    komponenteId === stelle.komponenteId &&
    (!nebeneinander || gleichText(bezeichnung, stelle.bezeichnung))
  );
}
