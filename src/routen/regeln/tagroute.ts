/** The planned route of one day of a road vehicle, apart from the routes of the activity. */

import type { Dokument } from '../../kern/regeln/saetze.ts';
import { alsListe, textOderNull } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import type { Tagesorte } from './etappen/orte.ts';
import { type Geplant, geplantAus } from './geplant.ts';
import { punkteAufbereiten, type Routenpunkt } from './routen/index.ts';
import { hatPosition } from './routen/punkt.ts';

export interface Tagesroute extends Geplant {
  readonly punkte: readonly Routenpunkt[];
  /** As the service gave it, and as the stored points measure. */
  readonly laengeKm: number;
  readonly kmEnde: number;
  /** As the places were called when it was planned. */
  readonly startName: string | null;
  readonly zielName: string | null;
  readonly viaNamen: readonly string[];
  /** Start, goal or stops are others now; it no longer counts for the day. */
  readonly veraltet: boolean;
}

export const NICHT_GEPLANT = 'Für diesen Tag ist noch keine Route geplant. Bitte plane den Tag.';

export function tagRouteDokId(abschnittId: string) {
  return `tagroute-${abschnittId}` as const;
}

/** The stops that are chosen for the day, in the order of travel. */
export function tagViaListe(dok: Dokument | null | undefined): string[] {
  return texte(dok?.['viaOrtIds']);
}

/** The document may come from another device or a backup, so nothing of it is taken unseen. */
export function tagRouteAufbereiten(
  dok: Dokument | null | undefined,
  orte: Tagesorte,
): Tagesroute | null {
  const gespeicherte = alsListe(dok?.['punkte']).filter(hatPosition);
  if (!dok || gespeicherte.length < 2) return null;
  const { punkte, laengeKm: kmEnde } = punkteAufbereiten(gespeicherte);
  const damals = [dok['startOrtId'], dok['zielOrtId'], ...texte(dok['planViaOrtIds'])];
  const jetzt = [orte.startOrtId, orte.zielOrtId, ...tagViaListe(dok)];
  return {
    ...geplantAus(dok),
    punkte,
    laengeKm: zahlOderNull(dok['laengeKm']) ?? kmEnde,
    kmEnde,
    startName: textOderNull(dok['startName']),
    zielName: textOderNull(dok['zielName']),
    viaNamen: texte(dok['viaNamen']),
    veraltet: JSON.stringify(damals) !== JSON.stringify(jetzt),
  };
}

export function texte(liste: unknown): string[] {
  return alsListe(liste).filter(
    (glied): glied is string => typeof glied === 'string' && glied !== '',
  );
}
