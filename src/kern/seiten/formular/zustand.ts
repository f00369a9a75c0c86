import type { Meldungen } from '../../regeln/ergebnis.ts';

/** What a form holds while its page is shown. */
export interface Formularzustand {
  /** The values by field key, as the user left them. */
  werte: Record<string, unknown>;
  fehler: Meldungen;
  /** The value of the control that gets the focus after the next redraw. */
  fokusWert?: string | null;
}
