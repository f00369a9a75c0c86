import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import { alsListe, type Werte } from '../../../kern/regeln/werte.ts';
import { formularLesen } from '../../../kern/seiten/formular/index.ts';
import type { Artwechselvorschau } from '../../daten/artwechsel.ts';
import type { FahrzeugGeladen } from '../../daten/fahrzeuge.ts';
import type { Kennungstreffer } from '../../regeln/kennungen.ts';
import { inGespeicherterFolge } from '../../regeln/ungezeigtes.ts';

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
  /** A suitability point that is typed and not yet added. */
  eigenerPunkt: string;
}

export interface Rueckfrage {
  readonly treffer: readonly Kennungstreffer[];
  readonly text: string;
}

/** What another subsystem asks in the form of a new vehicle, and where that leads on to. */
export interface Anlageschritt {
  readonly element: HTMLElement;
  readonly artGewaehlt: (art: string) => unknown;
  /** Nothing when the vehicle's own page comes next. */
  readonly danach: (fahrzeugId: string) => { adresse: string; meldung: string } | null;
}

/** The open form, as its saving sees it. */
export interface Formular {
  readonly element: HTMLFormElement;
  readonly zustand: Formularzustand;
  /** Nothing for a new vehicle. */
  readonly geladen: FahrzeugGeladen | null;
  readonly schritt: Anlageschritt | undefined;
  readonly zeichne: () => void;
}

export function anfangszustand(geladen: FahrzeugGeladen | null): Formularzustand {
  return {
    art: geladen?.fahrzeug.art ?? '',
    werte: { ...geladen?.aktuell.werte },
    fehler: {},
    vorschau: null,
    gelesen: false,
    rueckfrage: null,
    trotzdem: false,
    vorbelegt: {},
    eignungFehler: '',
    eigenerPunkt: '',
  };
}

/** Takes the entries from the page into the state. */
export function lesen(f: Formular): void {
  const { art: _, ...eingaben } = formularLesen(f.element);
  f.zustand.eigenerPunkt = f.element.querySelector<HTMLInputElement>('#eigener-punkt')?.value ?? '';
  for (const [key, wert] of Object.entries(eingaben)) {
    f.zustand.werte[key] = Array.isArray(wert)
      ? inGespeicherterFolge([...wert, ...ohneKaestchen(f, key)], f.geladen?.aktuell.werte[key])
      : wert;
  }
}

/** What has no box was never unticked: a point of a kind that is only looked at, say. */
function ohneKaestchen({ element, zustand }: Formular, key: string): string[] {
  const kaestchen = element.querySelectorAll<HTMLInputElement>(`[name="${key}"]`);
  const gezeigt = Array.from(kaestchen, ({ value }) => value);
  return alsListe(zustand.werte[key])
    .map(String)
    .filter((glied) => !gezeigt.includes(glied));
}
