import type { Eintrag } from '../../regeln/verlauf.ts';
import type { Kind } from '../h.ts';

/** What the ground needs from the subsystems. The top hands it down once, before the first page. */
export interface Haken {
  /** Once, when the data door is there. */
  readonly beimStart: readonly (() => void)[];
  /** Once, when the first page stands or has failed: it would wait for all that these read. */
  readonly nachErsterSeite: readonly (() => void)[];
  /** Reads what pages draw without waiting, before each of them. None of these may fail. */
  readonly zumLesen: readonly (() => Promise<void>)[];
  /** After the old page is released; gets the segments of the new address. */
  readonly vorJederSeite: readonly ((teile: readonly string[]) => void)[];
  /** After a page was drawn, and not after the error page. */
  readonly nachJederSeite: readonly (() => void)[];
  /** With every fix, and with every failure of the position watch; the page's own listeners follow. */
  readonly beiPosition: readonly (() => void)[];
  readonly beiPositionsfehler: readonly (() => void)[];
  /** Puts the context help after the heading of a page. */
  readonly hilfeKasten?: (ueberschrift: HTMLElement) => void;
  /** What a history says about an entry beyond its changed fields. */
  readonly verlaufZusatz?: (eintrag: Eintrag) => Kind;
}

const KEINE: Haken = {
  beimStart: [],
  nachErsterSeite: [],
  zumLesen: [],
  vorJederSeite: [],
  nachJederSeite: [],
  beiPosition: [],
  beiPositionsfehler: [],
};

export let haken = KEINE;

export function hakenSetzen(neue: Partial<Haken>): void {
  haken = { ...KEINE, ...neue };
}

/** One that fails is reported and cancels no other: a camera must go off, a track must go on. */
export function alleRufen<A extends unknown[]>(
  liste: Iterable<(...angaben: A) => void>,
  ...angaben: A
): void {
  for (const rufen of liste) {
    try {
      rufen(...angaben);
    } catch (fehler) {
      reportError(fehler);
    }
  }
}
