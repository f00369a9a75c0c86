/** The building blocks that the capture screens draw their pages with. */

export { zeigeSeite as neuZeichnen } from './ablauf/zyklus.ts';
export { h } from './h.ts';
export { krumen, seite } from './rahmen.ts';
export { daten, melden } from './zustand.ts';
