import type { Empfaenger } from './erfassung/arten/art.ts';

/** Draws the block that leads from a form or a page to a capture whose result belongs there. */
export type Scanbereich = (angaben: Scanangaben) => HTMLElement;

export type Scanangaben = {
  readonly gehoertZu: Empfaenger;
  readonly welt?: string;
  readonly fahrzeugArt?: string;
  readonly fahrzeugId?: string;
  readonly personId?: string;
  readonly kostenGruppe?: string;
  readonly bezeichnung?: string;
  /** The kind that stands chosen. */
  readonly artId?: string;
  readonly titel?: string;
  readonly hilfe?: string;
  readonly knopfText?: string;
  /** Runs before the page is left. */
  readonly vorher?: () => void;
};
