import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { artSchluessel, regelFuer } from './regeln.ts';
import { ANFANG, hatStatus, statusName } from './zustaende.ts';

export interface Statusereignis {
  readonly id?: string;
  readonly artName: string;
  /** A local date and time. */
  readonly zeitpunkt?: string | null;
  readonly erstelltAm?: string | null;
  readonly ausgeblendet?: boolean;
}

/** The values of the event kinds: by trimmed lower-case name, or from whoever knows them. */
export type ArtenNachName =
  ReadonlyMap<string, Rohwerte> | ((name: string) => Rohwerte | null | undefined);

export interface Stand {
  readonly welt: string;
  /** Set by the last event with a rule; none while there is no such event. */
  readonly status: string | null;
  /** The name of the status in effect. */
  readonly name: string;
  readonly seit: string | null;
  readonly durch: string | null;
  readonly unbekannt: boolean;
  /** The status in effect: the computed one, else the one every vehicle starts with. */
  readonly wirksam: string | null;
}

/**
 * The status that a vehicle's events lead to, by the time they carry. Whether an event was allowed
 * when it was entered plays no part, so a late entry or a mended time sets everything right.
 */
export function rechnen(
  ereignisse: readonly (Statusereignis | null | undefined)[],
  arten: ArtenNachName,
  welt: string,
  jetzt: string,
): Stand {
  const regelVon = (ereignis: Statusereignis) => regelFuer(artWerte(arten, ereignis), welt);
  const letztes = hatStatus(welt)
    ? inZeitfolge(ereignisse, jetzt).findLast((ereignis) => regelVon(ereignis) !== null)
    : undefined;
  const status = (letztes && regelVon(letztes)?.danach) ?? null;
  const wirksam = status ?? ANFANG.get(welt) ?? null;
  return {
    welt,
    status,
    name: statusName(welt, wirksam),
    seit: letztes?.zeitpunkt ?? null,
    durch: letztes?.artName ?? null,
    unbekannt: status === null,
    wirksam,
  };
}

/** Default rules apply to names that no kind has. */
function artWerte(arten: ArtenNachName, { artName }: Statusereignis): Rohwerte {
  const werte = typeof arten === 'function' ? arten(artName) : arten.get(artSchluessel(artName));
  return werte ?? { bezeichnung: artName };
}

/** The visible events up to now. Within one minute the one entered later comes later. */
function inZeitfolge(
  ereignisse: readonly (Statusereignis | null | undefined)[],
  jetzt: string,
): Statusereignis[] {
  const bis = minute(jetzt);
  return ereignisse
    .flatMap((ereignis) => {
      const zeit = minute(ereignis?.zeitpunkt);
      if (!ereignis || ereignis.ausgeblendet || zeit === null) return [];
      return bis !== null && zeit > bis ? [] : [{ ereignis, zeit }];
    })
    .sort(
      (a, b) =>
        vergleicheTexte(a.zeit, b.zeit) ||
        vergleicheTexte(a.ereignis.erstelltAm ?? '', b.ereignis.erstelltAm ?? ''),
    )
    .map(({ ereignis }) => ereignis);
}

function minute(zeitpunkt: string | null | undefined): string | null {
  return /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}/.exec(zeitpunkt ?? '')?.[0] ?? null;
}
