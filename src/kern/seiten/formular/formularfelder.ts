import type { Meldungen } from '../../regeln/ergebnis.ts';
import { type Feld, optWert } from '../../regeln/feld.ts';
import { klappe } from '../bloecke.ts';
import { feldElement } from '../felder/index.ts';
import { h } from '../h.ts';
import { ersetzenUm } from './ersetzenUm.ts';
import { fehlerkasten, fehlerZeigen, nurAnFeldern } from './fehlerkasten.ts';
import { type Feldgruppe, feldgruppe } from './feldgruppe.ts';
import { formularLesen } from './lesen.ts';
import { listenfeld } from './listenfelder.ts';
import type { Formularzustand } from './zustand.ts';

export interface Feldangaben {
  /** Asked anew at every drawing, so that fields come and go with the values. */
  readonly gruppen: (zustand: Formularzustand) => readonly Feldgruppe[];
  /** The fields whose change draws the form anew at once. */
  readonly neuzeichnenBei?: readonly string[];
  /** Called after such a change and before the drawing; may change the values. `wert` is that of the control. */
  readonly nachAenderung?: (key: string, zustand: Formularzustand, wert: string) => void;
}

/** The fields inside a form element: drawn from the state, read back into it. */
export function formularfelder(
  formular: HTMLFormElement,
  zustand: Formularzustand,
  angaben: Feldangaben,
) {
  let gezeichnet: readonly Feld[] = [];
  let amZeichnen = false;
  return { lesen, zeichnen, absagen };

  function lesen(): void {
    // Until the drawing is done, the page still shows the state before.
    if (!amZeichnen) Object.assign(zustand.werte, formularLesen(formular));
  }

  /** A control named here is left in place, with all that the user is doing in it. */
  function zeichnen(bleibt?: Element): void {
    amZeichnen = true;
    const gruppen = angaben.gruppen(zustand);
    gezeichnet = gruppen.flatMap((gruppe) => gruppe.felder);
    const neu = h('form', null, fehlerkasten(zustand.fehler), gruppen.map(gruppenblock));
    amZeichnen = false;
    ersetzenUm(formular, neu, bleibt);
  }

  function absagen(fehler: Meldungen): void {
    // The form stayed usable: what was typed while it was saving is kept.
    lesen();
    zustand.fehler = nurAnFeldern(fehler, gezeichnet);
    zeichnen();
    fehlerZeigen(formular);
  }

  function gruppenblock(gruppe: Feldgruppe): HTMLElement {
    const { titel, hinweis, felder, klappbar } = gruppe;
    if (!titel || !klappbar) return feldgruppe(gruppe, felder.map(element));
    const faltung = klappe(titel, feldgruppe({ hinweis }, felder.map(element)));
    // Once it is on the page, opening and closing is the user's.
    const bisher = formular.isConnected
      ? [...formular.querySelectorAll('details')].find((d) => d.firstChild?.textContent === titel)
      : undefined;
    faltung.open =
      felder.some(({ key }) => zustand.fehler[key]) ||
      (bisher?.open ?? felder.some(({ key }) => String(zustand.werte[key] ?? '')));
    return faltung;
  }

  function element(feld: Feld): HTMLElement {
    const { key } = feld;
    const beiAenderung = angaben.neuzeichnenBei?.includes(key)
      ? (ereignis: Event) => geaendert(key, ereignis.currentTarget as HTMLInputElement)
      : undefined;
    return (
      listenfeld({ formular, zustand, lesen, zeichnen }, feld) ??
      feldElement(feld, zustand.werte[key], zustand.fehler[key], beiAenderung)
    );
  }

  function geaendert(key: string, steuerung: HTMLInputElement): void {
    lesen();
    const eingabe = zustand.werte[key];
    angaben.nachAenderung?.(key, zustand, steuerung.value);
    verwaisteLeeren();
    zustand.fehler = {};
    const tippt = steuerung.matches(TIPPFELDER) && zustand.werte[key] === eingabe;
    zeichnen(tippt ? steuerung : undefined);
    if (!steuerung.isConnected) fokussieren(key, zustand.fokusWert ?? steuerung.value);
    zustand.fokusWert = null;
  }

  /** A choice that the change took from its list must not be saved unseen. */
  function verwaisteLeeren(): void {
    const bietet = (feld: Feld | undefined, wert: unknown) =>
      feld?.optionen?.some((option) => optWert(option) === wert) ?? false;
    for (const feld of angaben.gruppen(zustand).flatMap((gruppe) => gruppe.felder)) {
      const wert = zustand.werte[feld.key];
      const vorher = gezeichnet.find(({ key }) => key === feld.key);
      if (feld.typ === 'auswahl' && bietet(vorher, wert) && !bietet(feld, wert)) {
        zustand.werte[feld.key] = '';
      }
    }
  }

  function fokussieren(key: string, wert: string): void {
    const steuerungen = [
      ...formular.querySelectorAll<HTMLInputElement>(`[name="${CSS.escape(key)}"]`),
    ];
    const ziel =
      steuerungen.find((steuerung) => steuerung.value === wert) ??
      steuerungen.find((steuerung) => steuerung.checked) ??
      steuerungen[0];
    ziel?.focus({ preventScroll: true });
  }
}

/** Controls in which a new drawing would lose the caret, a half-typed date or the keyboard. */
const TIPPFELDER = 'textarea, input:not([type=radio], [type=checkbox], [type=file])';
