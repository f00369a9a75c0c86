import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Leihpaar } from '../../konto/regeln/geheim/index.ts';
import type { Schluesselstatus } from '../regeln/papiere.ts';

export type Schluesselergebnis =
  | { readonly ok: true; readonly status: Schluesselstatus }
  | { readonly ok: false; readonly fehler?: string };

const leihschluesselDaten = abschnitt({
  /**
   * Agrees with the service on the one key pair of this account, so that what is sealed for it opens
   * on all its devices. With `neu` another pair takes the place of one that this device can't open.
   */
  async leihSchluesselSichern({ neu = false } = {}): Promise<Schluesselergebnis> {
    const { einigen } = await import('./leihschluessel/einigung.ts');
    return nacheinander('leihschluessel', () => einigen(this, neu));
  },
});

type LeihschluesselDaten = typeof leihschluesselDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LeihschluesselDaten {
    /** The pair sent last: without an answer nobody knows yet whether the service took it. */
    leihPaarGesendet?: Leihpaar;
    /** The keyword and the block that it is known to open. */
    leihBlockGeprueft?: string;
  }
}
