import { neueId } from '../../regeln/kennung.ts';
import { FASSUNG } from '../../regeln/programm/fassung.ts';
import type { Satz } from '../../regeln/saetze.ts';

/**
 * What the store notes for itself lies among the settings under this prefix. Reading a whole store
 * leaves it out and a restore does not take it in, so it reaches no backup and no other device.
 */
export const MERK = '~merk:';

/** Renewed when all data is cleared or replaced. */
export const BESTAND_ID = `${MERK}bestand`;

/** The subject whose marks name the other subjects that each write concerned, also when there are none. */
export const ALLES = 'alles';

/** The subject of all that is derived from the days and events of an activity. */
export const LOGBUCH = 'logbuch';

/**
 * The last writes to one subject, oldest first, each with the objects that it concerned. While a
 * subject has no marks, nothing that is held of it counts.
 */
export interface Marken extends Satz {
  /** The version that has written them. Those from before the first published one left it out. */
  readonly fassung?: string;
  readonly folge: readonly { readonly marke: string; readonly ids: readonly string[] }[];
}

/** Whoever has missed more writes than this, or a larger one, reads everything anew. */
const MAX_FOLGE = 40;
const MAX_IDS = 100;

/** A subject is the logbook, a kind of object, or a store that is held in memory. */
export function markenId(thema: string): string {
  return `${MERK}marken:${thema}`;
}

/** A store may be named like a kind of object. */
export function vorratsthema(tabelle: string): string {
  return `vorrat:${tabelle}`;
}

/** Before the identifier of an activity: all that was derived from it. */
export const ABGELEITET = `${MERK}abgeleitet:`;

/** Before the name of a kind of object: the copy of its current states. */
export const ABSCHRIFT = `${MERK}abschrift:`;

/** Before the identifier of a counter: its newest reading. */
export const NEUESTER_STAND = `${MERK}stand:`;

export function ohneMerk<S extends Satz>(saetze: readonly S[]): S[] {
  return saetze.filter(({ id }) => !String(id).startsWith(MERK));
}

/** Marks that nobody has seen yet. */
export function neueMarken(id: string): Marken {
  return markenAb(id, neueId('ma'));
}

export function markenAb(id: string, marke: string): Marken {
  return { id, fassung: FASSUNG, folge: [{ marke, ids: [] }] };
}

export function vonDieserFassung(marken: Marken | undefined): boolean {
  return marken?.fassung === FASSUNG;
}

export function markenWeiter(
  id: string,
  bisher: Marken | undefined,
  marke: string,
  ids: string[],
): Marken {
  if (ids.length > MAX_IDS) return neueMarken(id);
  const folge = [...folgeVon(bisher), { marke, ids }].slice(-MAX_FOLGE);
  return { id, fassung: FASSUNG, folge };
}

export function letzteMarke(marken: Marken | undefined): string {
  return folgeVon(marken).at(-1)?.marke ?? '';
}

/** The objects written since a mark; nothing when that is no longer known. */
export function geaendertSeit(marken: Marken | undefined, marke: string | null): string[] | null {
  const folge = folgeVon(marken);
  const stelle = folge.findIndex((schritt) => schritt.marke === marke);
  return stelle < 0 ? null : [...new Set(folge.slice(stelle + 1).flatMap(({ ids }) => ids))];
}

/** Whether a mark is unknown, or lies so far back that it soon will be. */
export function baldVergessen(marken: Marken | undefined, marke: string | null): boolean {
  return !folgeVon(marken)
    .slice(-MAX_FOLGE / 2)
    .some((schritt) => schritt.marke === marke);
}

function folgeVon(marken: Marken | undefined): Marken['folge'] {
  return marken?.folge ?? [];
}
