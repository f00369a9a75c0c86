import { GERAET_VOLL, istQuotaFehler, meldungVon, NICHT_GEKLAPPT } from '../../regeln/ergebnis.ts';
import { h } from '../h.ts';
import { kurzMeldung } from '../kurzMeldung.ts';
import { istNotseite } from '../notfunk.ts';
import { kopf } from '../rahmen.ts';
import { teileVon } from '../wegweiser.ts';
import { laeuft, wurzel } from '../zustand.ts';

const HAUPTMENUE = '#/auswahl';

/** What the user sees when something failed. Needs no data, so that a failed start can show it. */
export function fehlerSeite(fehler?: unknown): void {
  wurzel().replaceChildren(
    kopf(),
    h(
      'main',
      { class: 'inhalt fehlerseite' },
      h('h1', { text: 'Das hat nicht geklappt' }),
      h('p', { text: meldungVon(fehler) || 'Es ist ein unbekannter Fehler aufgetreten.' }),
      h(
        'p',
        null,
        h('a', { class: 'knopf', href: HAUPTMENUE, text: 'Zum Hauptmenü', onclick: neuStarten }),
      ),
    ),
  );
}

/**
 * For a write that fails on the page in sight. A full device can do all but write, and what is typed
 * or shown there may be needed.
 */
export function schreibfehler(fehler: unknown): void {
  if (istQuotaFehler(fehler)) kurzMeldung(GERAET_VOLL);
  else fehlerSeite(fehler);
}

/**
 * For what fails behind the page in sight, begun before somebody went there. Nobody who steers back to
 * a person in the water, or reads a distress call aloud, loses his page for it.
 */
export function fehlerDahinter(fehler: unknown): void {
  if (istNotseite(teileVon(location.hash))) kurzMeldung(meldungVon(fehler) || NICHT_GEKLAPPT);
  else schreibfehler(fehler);
}

/**
 * The link alone does nothing when the main menu itself failed, or the start: then no address
 * changes, or nobody listens. A new start leads there.
 */
function neuStarten(ereignis: Event): void {
  if (laeuft() && location.hash !== HAUPTMENUE) return;
  ereignis.preventDefault();
  location.hash = HAUPTMENUE;
  location.reload();
}
