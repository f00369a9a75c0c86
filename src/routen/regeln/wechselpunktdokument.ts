/*
 * Turns the stored document of a route's waypoint additions into typed values and gives the id it
 * belongs to. Each field is checked by itself, and a missing document takes the same path as one
 * without these fields.
 */
import type { Dokument } from '../../kern/regeln/saetze.ts';
import { istTafel } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import * as Routen from './routen/index.ts';

/** What the user has added to the waypoints of one route; the route itself never changes. */
export interface Wechselpunktangaben extends Routen.WpEingaberegel {
  readonly namen: Routen.WpNamen;
  readonly eigene: readonly Routen.Handpunkt[];
}

export const WP_HAND_MAX = 50;

export function wechselpunktDokId(routeId: string) {
  return `wechselpunkte-${routeId}` as const;
}

export function wechselpunktangaben(dok: Dokument | null): Wechselpunktangaben {
  // Object.entries would throw on undefined, so a missing or unusable `namen` becomes an empty
  // table first.
  const namen = Object.entries(istTafel(dok?.['namen']) ? dok['namen'] : {});
  return {
    namen: Object.fromEntries(
      namen.filter((paar): paar is [string, string] => typeof paar[1] === 'string'),
    ),
    eigene: Routen.handpunkte(dok?.['eigene']),
    ...wpDokRegel(dok),
  };
}

function wpDokRegel(dok: Dokument | null): Routen.WpEingaberegel {
  return {
    abstandSm: zahlOderNull(dok?.['abstandSm']),
    knickGrad: zahlOderNull(dok?.['knickGrad']),
  };
}
