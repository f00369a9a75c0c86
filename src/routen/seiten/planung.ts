/** What the planning of an activity and that of a day show alike. */

import { mitKomma } from '../../kern/regeln/zahl.ts';
import { absatz, hilfe, knopfreihe, warnkarte } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import type { Geplant } from '../regeln/geplant.ts';
import type { KeinePlanung, Strassenplanung } from '../regeln/planung.ts';
import * as Routen from '../regeln/routen/index.ts';
import { achtung, warteknopf } from './bausteine.ts';

/**
 * Supplies the parts that the planning of a whole activity and that of a single day both place on
 * their pages. Before planning, wasFehlt names the obstacles and gaps and planknopf starts the
 * work; afterwards warnungen presents what the plan brought. Errors block the planning, whereas
 * missing vehicle details only lead to a notice, before and after.
 */
export const WAS_HINAUSGEHT =
  'Start, Ziel, Zwischenziele und die Maße gehen dafür an den Konto-Dienst und an den Routen-Dienst HERE.';

/**
 * Without a goal to hand over nothing is shown, not even the reason.
 */
export function zurNavigation({ grund, navi }: KeinePlanung): Kind {
  if (!navi) return null;
  const text = `Ziel „${navi.name}“ in der Navigations-App öffnen`;
  return [hilfe(grund), knopfreihe(h('a', { class: 'knopf leise', href: navi.link, text }))];
}

export function wasFehlt({ fehler, fehlend }: Strassenplanung): Kind {
  return [
    fehler.length > 0 && achtung(fehler.join(' ')),
    fehlend.length > 0 &&
      achtung(
        `Am Fahrzeug fehlen: ${fehlend.join(', ')}. Diese Angaben werden nicht geprüft. Trage sie beim Fahrzeug ein, damit die Warnungen stimmen.`,
      ),
  ];
}

export function planknopf(
  text: string,
  { fehler }: Strassenplanung,
  planen: () => Promise<void>,
): Kind {
  const knopf = warteknopf(text, 'Wird geplant …', 'knopf leise', planen);
  // Only errors lock the button. Missing vehicle details stay out of this on purpose of the notice
  // above it: the plan is still possible, just less thoroughly checked.
  knopf.disabled = fehler.length > 0;
  return knopfreihe(knopf);
}

/**
 * The missing details come from the finished plan and not from the vehicle as it is now, so they
 * tell what this very plan left unchecked.
 */
export function warnungen({ warnungen: liste, fehlend }: Geplant): Kind {
  return [
    liste.length > 0
      ? liste.map(warnung)
      : absatz(
          'Für die eingetragenen Maße und Gewichte hat der Routen-Dienst auf dieser Strecke keine Beschränkung gefunden.',
        ),
    fehlend.length > 0 &&
      achtung(`Nicht geprüft, weil sie am Fahrzeug fehlten: ${fehlend.join(', ')}.`),
    hilfe(Routen.PLAN_HINWEIS),
  ];
}

function warnung(w: Routen.Planwarnung): HTMLElement {
  // Four decimals of latitude are about eleven metres, enough to find the spot: 52.51631 is cut to
  // 52.5163 before the comma is put in.
  const grad = (wert: number) => mitKomma(wert.toFixed(4));
  return warnkarte(
    w.stufe === 'kritisch' ? 'gefahr' : 'neutral',
    null,
    absatz(Routen.planungWarnungText(w)),
    w.ort && hilfe(`Stelle: ${grad(w.ort.breite)} / ${grad(w.ort.laenge)}`),
  );
}
