/*
 * Loads the activity, then its route view, then the weather, and draws the route page once all
 * three are there. With a route, two columns show the route, its waypoints and any planning
 * warnings beside the timetable, the weather and the earlier routes; without one, only planning
 * and reading in a file are offered. Taking up an earlier route stores that choice, forgets the
 * departure shift kept for the activity and draws the page again, so the blocks start from freshly
 * loaded data.
 */
import {
  aktivitaetAdresse,
  aktivitaetFehlt,
  cockpitKrumen,
} from '../../../aktivitaeten/seiten/krumen.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  block,
  eintraege,
  klappe,
  knopfreihe,
  spalten,
  zeile,
} from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { GueltigeRoute, Routenansicht } from '../../regeln/ansicht.ts';
import { dauerText } from '../../regeln/routen/index.ts';
import { ankunftNach, kmText } from '../../regeln/texte.ts';
import { warnungen } from '../planung.ts';
import { wechselpunkteBereich } from '../wechselpunkte/bereich.ts';
import { routeBereich } from './angaben.ts';
import { einlesenBereich, planenBereich } from './neu.ts';
import { routeVersatz, wetterBereich } from './wetter.ts';

const TITEL = 'Route und Wetter';

/** The valid route of an activity with all that is computed from it, and the ways to another one. */
export async function seiteRoute(id: string): Promise<void> {
  const a = await daten().aktivitaetLaden(id);
  const ansicht = a && (await daten().routeAnsicht(a));
  // A missing activity and a route view that is not ok end on the same page, so everything below
  // can rely on both.
  if (!a || !ansicht?.ok) return aktivitaetFehlt();
  // The shift is undefined until another departure has been chosen in the comparison. Reading it
  // on each load is what lets that choice take effect on a redraw.
  const wetter = await daten().wetterStand(ansicht, routeVersatz.get(id));
  const { route, aktivitaet } = ansicht;
  seite(
    TITEL,
    [
      cockpitKrumen(a, TITEL),
      h('h1', { text: TITEL }),
      route &&
        knopfreihe(
          verweis('Karte ansehen', aktivitaetAdresse(id, 'karte')),
          verweis('Offline-Karte holen', aktivitaetAdresse(id, 'karte/offline')),
        ),
      planenBereich(ansicht),
      route
        ? spalten(
            [
              routeBereich(ansicht, route),
              wechselpunkteBereich(id, route),
              route.geplant && block('Warnungen der Planung', warnungen(route.geplant)),
            ],
            [
              fahrplanBereich(route),
              wetterBereich(ansicht, route, wetter.ok ? wetter : null),
              fruehereRouten(ansicht),
              !aktivitaet.storniert && einlesenBereich(ansicht),
            ],
          )
        : einlesenBereich(ansicht),
    ],
    leiste(verweis('Zurück zur Aktivität', aktivitaetAdresse(id))),
  );
}

function fahrplanBereich({ fahrplan, messpunkte }: GueltigeRoute): Kind {
  // No block appears at all when the timetable could not be calculated.
  if (!fahrplan.ok) return null;
  const halte = messpunkte.map(({ nr, name, km, minuten }) =>
    h(
      'li',
      null,
      h('strong', { text: `${nr} · ${name ?? 'Punkt'}` }),
      ' ',
      h(
        'span',
        null,
        `km ${Hilfen.zahl(km)}, nach ${dauerText(minuten)}`,
        mitFetterUhrzeit(ankunftNach(minuten, fahrplan.abfahrt)),
      ),
    ),
  );
  return block('Fahrplan', h('ol', { class: 'route-halte' }, halte));
}

/**
 * The capture group keeps the matched part in the result, so ", Ankunft 09:00 Uhr" splits into ",
 * Ankunft ", "09:00 Uhr" and an empty rest. Index 1 is therefore the part from the first digit on.
 * A text without digits stays one plain piece.
 */
function mitFetterUhrzeit(text: string): Kind {
  return text.split(/(\d.*)/).map((teil, i) => (i === 1 ? h('time', { text: teil }) : teil));
}

function fruehereRouten({ aktivitaet: { id }, fruehere }: Routenansicht): Kind {
  const verwenden = async (routeId: string) => {
    await daten().routeVerwenden(id, routeId);
    // The shift was chosen for the weather of the former route, so the page returns to the planned
    // departure.
    routeVersatz.delete(id);
    // The list is detached once the user has moved to another page, and that page must not be
    // redrawn. The closure may use liste before its declaration because it runs only on a click.
    if (liste?.isConnected) await zeige();
  };
  const liste = eintraege(
    fruehere.map((route) =>
      zeile({
        titel: route.name,
        angaben: [`${kmText(route.laengeKm)}, ${route.format.toUpperCase()}`],
        rechts: aktionsknopf('Diese Route verwenden', 'knopf leise klein', () =>
          verwenden(route.id),
        ),
      }),
    ),
  );
  return liste && klappe(`Frühere Routen (${fruehere.length})`, liste);
}
