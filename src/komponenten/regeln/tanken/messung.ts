import { istPositiv, istZahl } from '../../../kern/regeln/zahl.ts';
import { TAG_MS } from '../../../kern/regeln/zeit.ts';
import { jeStrecke } from '../verbrauch/einheiten.ts';
import { gemeinsam, type Spanne } from '../verbrauch/spanne.ts';
import { runde } from '../zahlen.ts';
import { reichweite } from './reichweite.ts';
import type { Tankstand, Tankverbrauch } from './tankwerte.ts';

/** What the counters have counted from one moment to another; nothing where nobody can know it. */
export interface Messung {
  readonly km: readonly Spanne[];
  /** By consumer. */
  readonly stunden: Readonly<Record<string, readonly Spanne[]>>;
  /** The names of the other tanks from which a consumer drew as well, by consumer and tank. */
  readonly andereTanks?: Readonly<Record<string, Readonly<Record<string, string>>>>;
  /** A borrower had the vehicle, and nobody knows what he has filled up. */
  readonly verliehen?: boolean;
}

export type Tankzeit = Pick<Tankstand, 'zeit' | 'geschehen' | 'vorgang'>;

/** Measures for these consumers of a tank, until now where no end is named. */
export type Messen = (verbraucher: readonly string[], von: Tankzeit, bis?: Tankzeit) => Messung;

/** A consumption with what it was measured by, which tells how far those of other tanks overlap with it. */
export type Tankungsverbrauch = Tankverbrauch & {
  readonly gemessen?: Messung & { readonly tage: readonly Spanne[] };
};

/**
 * The same litres, measured anew: readings, runs and times may have been corrected since they were
 * reckoned. `bis` is the instant up to which they were used, where it is known. Nothing is left of them
 * where the readings of a borrower have come only afterwards.
 */
export function neuGemessen(
  verbrauch: Tankverbrauch,
  messen: Messen,
  bis?: string | null,
): Tankungsverbrauch | null {
  const bisMs = Date.parse(bis ?? verbrauch.bis);
  // No date where a file holds nonsense.
  const vonMs = new Date(bisMs - verbrauch.tage * TAG_MS).getTime();
  if (Number.isNaN(vonMs)) return verbrauch;
  const moment = (zeit: string, ms: number) => ({ zeit, geschehen: new Date(ms).toISOString() });
  const messung = messen(
    verbrauch.einzeln.map(({ id }) => id),
    { ...moment(verbrauch.von, vonMs), vorgang: verbrauch.vonVorgang },
    moment(verbrauch.bis, bisMs),
  );
  if (messung.verliehen) return null;
  const tage = [{ zaehler: 'tage', von: vonMs / TAG_MS, bis: bisMs / TAG_MS }];
  return { ...mitMessung(verbrauch, messung), gemessen: { ...messung, tage } };
}

/** The level of a tank, with the consumption and the range of now. */
export function tankstandGemessen(stand: Tankstand, messen: Messen): Tankstand {
  const { verbrauch: alt, fuellstand, zeit, geschehen } = stand;
  if (!alt) return stand;
  const verbrauch = neuGemessen(alt, messen, alt.bis === zeit ? geschehen : null);
  // Another tank that kept it from being known may have been taken off the engine since.
  const erwuenscht = stand.reichweite || alt.auchAus;
  return { ...stand, verbrauch, reichweite: erwuenscht ? reichweite(fuellstand, verbrauch) : null };
}

/**
 * The consumption in every unit that the counters allow. Whoever has the exact litres hands them in. Pages
 * divide by the days as they are kept, or the average of a single refuelling would be another one.
 */
export function mitMessung(
  verbrauch: Tankverbrauch,
  { km, stunden, andereTanks = {} }: Messung,
  liter = verbrauch.liter,
  tage = verbrauch.tage,
): Tankverbrauch {
  const { km: _km, lProKm: _lProKm, lProSm: _lProSm, auchAus: _auchAus, ...uebriges } = verbrauch;
  const gefahren = gemeinsam(km);
  const auchAus = [
    ...new Set(verbrauch.einzeln.flatMap(({ id }) => Object.keys(andereTanks[id] ?? {}))),
  ];
  const geteilt = auchAus.length > 0;
  const jeTag = istZahl(liter) && istPositiv(tage) && { lProTag: runde(liter / tage, 2) };
  const strecke = gefahren > 0 && jeStrecke(liter, gefahren);
  return {
    ...uebriges,
    ...jeTag,
    ...(geteilt && { auchAus }),
    ...(geteilt && strecke ? { km: strecke.km } : strecke),
    einzeln: verbrauch.einzeln.map(({ stunden: _stunden, lProStunde: _lProStunde, ...alt }) => {
      const anteil = { ...alt, ...('lProTag' in alt && jeTag) };
      const gelaufen = gemeinsam(stunden[anteil.id] ?? []);
      // More hours than have passed are none: the meter, which ran from nought, was read in between.
      const moeglich = gelaufen > 0 && gelaufen <= (verbrauch.tage + 1) * 24;
      if (anteil.aus !== 'stunden' || !moeglich) return anteil;
      return {
        ...anteil,
        stunden: runde(gelaufen, 2),
        ...(!verbrauch.summe && !geteilt && { lProStunde: runde(liter / gelaufen, 2) }),
      };
    }),
  };
}
