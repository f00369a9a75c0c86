/** The planning of one day, on the page of that day. */

import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { entwurf } from '../../../kern/seiten/ablauf/entwurf.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, block, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { bekannte, fakten } from '../../../kern/seiten/fakten.ts';
import { reihenfolgeElement } from '../../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { tagAdresse } from '../../../logbuch/seiten/krumen.ts';
import { dauerText } from '../../regeln/routen/index.ts';
import {
  type Tagesplanung,
  type Tagesroutenansicht,
  ZU_VIELE_ZWISCHENZIELE,
} from '../../regeln/tagplanung.ts';
import type { Tagesroute } from '../../regeln/tagroute.ts';
import { geplantText, kmText } from '../../regeln/texte.ts';
import { achtung, ausfuehren, gpxKnopf } from '../bausteine.ts';
import { planknopf, WAS_HINAUSGEHT, warnungen, wasFehlt, zurNavigation } from '../planung.ts';

/**
 * Shows the route planning of a single day: the ordered intermediate goals, the plan button and,
 * once a route exists, its facts, warnings and GPX file. The goals are edited in a local list that
 * counts as a draft until it is stored, either by its own button or by planning. Planning
 * therefore runs in two steps: a changed list is stored first, and the route is requested only if
 * that worked. Where no planning is possible, at most a link to the navigation app is left.
 */
const TITEL = 'Route des Tages';

/**
 * Cancelled and hidden days show nothing at all. The check of planung.moeglich also narrows the
 * type, so the code after it may rely on the fields of a possible planning.
 */
export function tagRouteBlock({
  tagId,
  storniert,
  ausgeblendet,
  planung,
  route,
}: Tagesroutenansicht): Kind {
  if (storniert || ausgeblendet) return null;
  if (!planung.moeglich) return planung.navi && block(TITEL, zurNavigation(planung));
  const fehler = fehlerzeile();
  const ziele = zwischenziele(tagId, planung);
  // A failed save is passed on as the result instead of calling tagRoutePlanen. Otherwise the day
  // would be planned with the goals stored before, not with those on the screen.
  const planen = () =>
    ausfuehren(
      fehler,
      ziele
        .sichern()
        .then((gesichert) => (gesichert.ok ? daten().tagRoutePlanen(tagId) : gesichert)),
      (neue) => `Tag geplant: ${geplantText(neue)}.`,
    );
  return block(
    TITEL,
    hilfe(
      'Drovalin plant nur diesen Tag, von seinem Start über die Zwischenziele zu seinem Ziel, und rechnet mit den Maßen und Gewichten deines Fahrzeugs. ',
      `${WAS_HINAUSGEHT} Eine neue Planung ersetzt die frühere dieses Tages. Die Route der ganzen Aktivität bleibt unberührt.`,
    ),
    absatz(
      'Start und Ziel: ',
      h('strong', { text: `${planung.start?.name ?? '?'} → ${planung.ziel?.name ?? '?'}` }),
    ),
    ziele.element,
    wasFehlt(planung),
    planknopf(route ? 'Tag neu planen' : 'Tag planen', planung, planen),
    fehler,
    route && geplanteRoute(tagId, route, fehler),
  );
}

/** The goals that were put in order and not yet stored count for the planning, and for no other action. */
function zwischenziele(tagId: string, { via, viaOptionen, maxVia }: Tagesplanung) {
  // This line belongs to the goals alone; the error that planning reports goes to the line of
  // tagRouteBlock, even when it stems from storing the goals.
  const fehler = fehlerzeile();
  // Stored goals that are no longer offered are collected here and appended to the options, so
  // that they keep a name in the list. With A and B stored and A and C on offer, B lands here and
  // the options become A, C, B.
  const nichtMehrZurWahl = via.filter(({ id }) => !viaOptionen.some(({ wert }) => wert === id));
  // Two lists are compared from here on: gespeichert is what the store is known to hold, liste is
  // what the user sees. A failed save leaves gespeichert alone, so the change still counts as
  // open.
  let gespeichert = via.map(({ id }) => id);
  let liste = gespeichert;
  // The order counts as well as the content: "a,b" against "b,a" is a change, since the goals are
  // driven in that order.
  const anders = () => liste.join() !== gespeichert.join();
  const schluessel = `tagvia-${tagId}`;
  // The callback offers a draft only while the list differs from the stored one. A draft that
  // comes back replaces the stored order, and this has to happen before the element below is given
  // its list.
  liste = entwurf(schluessel, () => (anders() ? liste : undefined)) ?? liste;
  const setzen = async () => {
    const ergebnis = await daten().tagViaSetzen(tagId, liste);
    if (ergebnis.ok) gespeichert = liste;
    return ergebnis;
  };
  const speichern = () => ausfuehren(fehler, setzen(), ({ anzahl }) => gespeichertText(anzahl));
  const element = [
    reihenfolgeElement({
      schluessel,
      label: 'Zwischenziele dieses Tages',
      hilfe: `Bis zu ${maxVia} Zwischenziele an diesem Tag. Zwischenziel 1 wird zuerst angefahren, mit „Hoch“ und „Runter“ änderst du die Reihenfolge. Start ist das Ziel des Vortags. Die Orte brauchen eine Position.`,
      optionen: [
        ...viaOptionen,
        ...nichtMehrZurWahl.map(({ id, name }) => ({ wert: id, label: name })),
      ],
      liste,
      maxFn: () => maxVia,
      maxText: () => ZU_VIELE_ZWISCHENZIELE,
      // An earlier error spoke of the list as it was, so the first change to the list clears it.
      onChange: (neu) => {
        liste = neu;
        fehler.textContent = '';
      },
    }),
    knopfreihe(aktionsknopf('Zwischenziele speichern', 'knopf leise', speichern)),
    fehler,
  ];
  // An unchanged list counts as success without a write, which lets planning go straight on.
  const sichern = async (): Promise<Ergebnis> => (anders() ? setzen() : { ok: true });
  return { element, sichern };
}

/**
 * Zero gets a sentence of its own, because an emptied list is a valid thing to store and also
 * calls for a new planning.
 */
function gespeichertText(anzahl: number): string {
  if (anzahl === 0)
    return 'Keine Zwischenziele für diesen Tag. Plane den Tag neu, damit die Route das berücksichtigt.';
  return `${Hilfen.pluralisiert(anzahl, 'Zwischenziel', 'Zwischenziele')} für diesen Tag gespeichert. Plane den Tag neu, damit die Route sie berücksichtigt.`;
}

/**
 * The error line comes from the caller, so a failed GPX export shows up in the same place as a
 * failed planning. An outdated route stays visible and usable, with a notice added above its
 * warnings.
 */
function geplanteRoute(tagId: string, route: Tagesroute, fehler: HTMLElement): Kind {
  return [
    fakten(
      bekannte(
        ['Länge', kmText(route.laengeKm)],
        ['Fahrzeit', route.dauerMin && dauerText(route.dauerMin)],
        ['Geplant am', route.am && `${Hilfen.zeitpunkt(route.am)} Uhr`],
      ),
    ),
    route.veraltet &&
      achtung(
        'Start, Ziel oder Zwischenziele dieses Tages sind seit der Planung andere. Plane den Tag neu.',
      ),
    h('h3', { text: 'Warnungen der Planung' }),
    warnungen(route),
    knopfreihe(
      verweis('Karte des Tages ansehen', tagAdresse(tagId, 'karte')),
      gpxKnopf(() => daten().tagRouteGpx(tagId), fehler),
    ),
  ];
}
