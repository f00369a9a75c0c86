/*
 * Adds two methods to the shared `Daten` object: one fetches the weather along a route, the other
 * reads back what was kept. Fetching starts from the route view, turns back with a reason when
 * speed or departure is missing, and hands the rest to `wetterHolen`, which stores the result.
 * Reading finds that document by the same `wetterDokId(route.id)`, so both must build the key
 * alike.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Absage } from '../../kern/regeln/ergebnis.ts';
import type { Routenansicht } from '../regeln/ansicht.ts';
import { routeAbfahrt, routeFehler } from '../regeln/route.ts';
import {
  istWetterdokument,
  routenKmh,
  type Wetterstand,
  wetterDokId,
  wetterstandAus,
} from '../regeln/wetter.ts';
import { ausserhalbDerPrognose, type Wetterabruf, wetterHolen } from './wetterHolen.ts';

/** The weather along the valid route. It is kept on the device, so it is there without a network. */
const routenwetterDaten = abschnitt({
  async wetterAbrufen(aktivitaetId: string): Promise<Wetterabruf> {
    const ansicht = await this.routeAnsicht(aktivitaetId);
    if (!ansicht.ok) return ansicht;
    const { route, aktivitaet } = ansicht;
    if (!route) return routeFehler('Es gibt noch keine Route. Lies zuerst eine Routendatei ein.');
    const geschwindigkeitKmh = routenKmh(route);
    // Past this check `fahrplan` is known to be ok, so `dauerMin` can be read further down.
    if (!route.fahrplan.ok || !geschwindigkeitKmh) {
      return routeFehler(
        'Bitte zuerst die Reisegeschwindigkeit der Route eintragen.',
        'geschwindigkeit',
      );
    }
    const abfahrt = routeAbfahrt(route.werte);
    if (!abfahrt) {
      return routeFehler(
        'Bitte Datum und Uhrzeit der Abfahrt eintragen. Das Wetter gilt für die Ankunftszeit an jedem Punkt.',
        'abfahrtDatum',
      );
    }
    // The duration counts too: a trip of 10 hours that began 30 hours ago ended 20 hours ago,
    // which is still within the one day allowed.
    const ausserhalb = ausserhalbDerPrognose(this, 'Die Fahrt', abfahrt, route.fahrplan.dauerMin);
    if (ausserhalb) return routeFehler(ausserhalb, 'abfahrtDatum');
    return wetterHolen(this, aktivitaet.welt, {
      id: wetterDokId(route.id),
      routeId: route.id,
      aktivitaetId,
      abfahrt,
      geschwindigkeitKmh,
      laengeKm: route.laengeKm,
      regel: route.wetterRegel,
      messpunkte: route.messpunkte,
    });
  },

  /** The stored weather for a departure so many minutes later. Who has the route view hands it in. */
  async wetterStand(
    reise: string | Routenansicht,
    versatzMin = 0,
  ): Promise<Wetterstand | Absage | { ok: false; keins: true }> {
    const ansicht = typeof reise === 'string' ? await this.routeAnsicht(reise) : reise;
    if (!ansicht.ok) return ansicht;
    const { route } = ansicht;
    const dok = route && (await this.einstellungLesen(wetterDokId(route.id)));
    // A missing route and a missing or unusable document both end as `keins`, so a caller can tell
    // "nothing stored" from a refusal of the view.
    if (!route || !istWetterdokument(dok)) return { ok: false, keins: true };
    return wetterstandAus(dok, route, versatzMin);
  },
});

type RoutenwetterDaten = typeof routenwetterDaten;
declare module '../../kern/daten/daten.ts' {
  // Merging the types lets `this` and other callers see both methods on `Daten`.
  interface Daten extends RoutenwetterDaten {}
}
