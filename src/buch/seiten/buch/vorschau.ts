import { bilderDruckfertig } from '../../../kern/seiten/dateien/druckfertig.ts';
import { anhaengen, h } from '../../../kern/seiten/h.ts';
import type { Rueckmeldung } from '../../../kern/seiten/rueckmeldung.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { type Buch, bauen } from '../../regeln/rizirevov/bauen.ts';
import type { Rohreise } from '../../regeln/rizirevov/reise.ts';
import { type Optionen, optionen } from '../../regeln/rizirevov/schalter.ts';
import { buchbilder } from './bilder.ts';
import { buchblatt } from './blatt.ts';

export type Vorschau = ReturnType<typeof vorschau>;

/** The book on the page, drawn anew with every change of what goes into it. */
export function vorschau(reise: Rohreise, antwort: Rueckmeldung) {
  const element = h('article', { class: 'block druckblatt reisebuch' });
  const bilder = buchbilder(reise, antwort);
  let buch: Buch;
  const zeichnen = (wahl: Optionen) => {
    buch = bauen(reise, wahl, { datum: daten().jetztLokal() });
    anOrt(element, () => {
      element.replaceChildren();
      anhaengen(element, buchblatt(buch, bilder));
    });
    return bilder.holen(buch);
  };
  zeichnen(optionen());
  return {
    element,
    zeichnen,
    wahl: () => buch.optionen,
    kartenNeuZeichnen(): void {
      bilder.kartenVergessen();
      zeichnen(buch.optionen);
    },
    /** Waits for the pictures of what the book shows by then, and dates it to the printing. */
    async druckfertig(): Promise<void> {
      let gezeigtes: Buch;
      do {
        gezeigtes = buch;
        await bilder.holen(buch);
      } while (gezeigtes !== buch);
      zeichnen(buch.optionen);
      await bilderDruckfertig(element);
    },
  };
}

/** Whoever reads on while the text above him changes keeps the line that he is at. */
function anOrt(blatt: HTMLElement, zeichnen: () => void): void {
  const stellen = () =>
    [...blatt.querySelectorAll<HTMLElement>('[data-stelle]')].map(
      (stelle) => [stelle.dataset['stelle'], stelle.getBoundingClientRect().top] as const,
    );
  const gelesen = blatt.getBoundingClientRect().top < 0 ? stellen() : [];
  zeichnen();
  const davor = gelesen.filter(([, oben]) => oben <= 0);
  if (davor.length === 0) return;
  const neue = new Map(stellen());
  const [stelle, vorher = 0] = davor.findLast(([name]) => neue.has(name)) ?? [];
  scrollBy(0, (neue.get(stelle) ?? vorher) - vorher);
}
