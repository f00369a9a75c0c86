/*
 * Asks for an optional reason and cancels an activity. The activity is loaded first for the
 * breadcrumbs and the way back, and a missing one ends on the not-found page.
 */
import type { Feld } from '../../../kern/regeln/feld.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { aktivitaetFehlt, unterAktivitaet } from '../krumen.ts';

const GRUND: Feld = {
  key: 'grund',
  label: 'Grund',
  typ: 'text',
  hilfe: 'Freiwillig, zum Beispiel „Wetter“ oder „Fahrzeug defekt“',
};

export async function stornoFormular(id: string): Promise<void> {
  const a = await daten().aktivitaetLaden(id);
  if (!a) return aktivitaetFehlt();
  // The spread title stays in the breadcrumbs, while the titel after it replaces the page's
  // heading. Where the form leads after saving also comes from the spread.
  einfachFormular({
    ...unterAktivitaet(a, 'Stornieren'),
    titel: 'Aktivität stornieren',
    werte: {},
    intro: absatz(
      'Die Aktivität wird nicht gelöscht. Sie bekommt den Status „storniert“ und bleibt mit allem Drumherum erhalten. Du kannst sie später wiederherstellen.',
    ),
    gruppen: () => [{ felder: [GRUND] }],
    speichern: (werte) => daten().aktivitaetStornieren(id, werte['grund']),
    meldung: () => 'Die Aktivität ist storniert.',
  });
}
