import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import type { Werte } from '../../../kern/regeln/feld.ts';
import type { Artwechselvorschau } from '../../daten/artwechsel.ts';
import type { Kennungstreffer } from '../../regeln/kennungen.ts';

/** What the vehicle form holds while its page is shown. */
export interface Formularzustand {
  /** Empty until a kind is chosen. */
  art: string;
  /** The entries as the user left them, also of fields that the present kind lacks. */
  werte: Record<string, unknown>;
  fehler: Meldungen;
  /** What the chosen kind would change; nothing until the answer is there. */
  vorschau: Artwechselvorschau | null;
  /** The user has confirmed the notes on the change of kind. */
  gelesen: boolean;
  rueckfrage: Rueckfrage | null;
  /** The user wants to save although another vehicle has the same identifier. */
  trotzdem: boolean;
  /** The values that came with the chosen kind. */
  vorbelegt: Werte;
  eignungFehler: string;
}

export interface Rueckfrage {
  readonly treffer: readonly Kennungstreffer[];
  readonly text: string;
}
