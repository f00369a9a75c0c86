/** The waypoints of change on the route page, each with its courses and its own name. */
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  absatz,
  block,
  eintraege,
  fehlerzeile,
  hilfe,
  klappe,
  zeile,
} from '../../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { positionText } from '../../../logbuch/regeln/logbuch/index.ts';
import type { GueltigeRoute } from '../../regeln/ansicht.ts';
import * as Routen from '../../regeln/routen/index.ts';
import { ausfuehren, kleinformular } from '../bausteine.ts';
import { handpunktKlappe, regelKlappe } from './formulare.ts';

/** A file may have 800, each with its form, and the weather stands below them. */
const JE_GRUPPE = 25;

/** The groups that are unfolded, by route and place, so that saving a name folds none of them. */
const offeneGruppen = new Set<string>();

export function wechselpunkteBereich(
  aktivitaetId: string,
  { id: routeId, wechselpunkte: wp, wegart }: GueltigeRoute,
): Kind {
  // Without waypoint data the whole block is left out.
  if (!wp) return null;
  const spur = wegart === 'spur';
  // When no waypoint list is possible, the points entered by hand are still shown without courses,
  // so that they can be deleted.
  const ohneListe = wp.hand.map(({ id, name, breite, laenge }) =>
    zeile({
      titel: name || 'Wechselpunkt von Hand',
      angaben: [positionText(breite, laenge)],
      rechts: loeschknopf(aktivitaetId, id),
    }),
  );
  return block(
    'Wechselpunkte',
    wp.moeglich
      ? [
          hilfe(
            spur
              ? 'Das sind deine Wechselpunkte von Hand. '
              : 'Die Routenpunkte der Datei und deine Wechselpunkte von Hand sind die Wechselpunkte. ',
            'Der Soll-Kurs ist der Kurs in Grad von Punkt zu Punkt. Der Name aus der Datei ist vorgegeben, du kannst ihn ändern (leer lassen = Name aus der Datei). Im Cockpit meldet die App den nächsten Wechselpunkt mit Abstand und Soll-Kurs.',
          ),
          liste(aktivitaetId, routeId, wp.liste),
          !spur && regelKlappe(aktivitaetId, wp),
        ]
      : [hilfe(wp.grund), eintraege(ohneListe)],
    wp.handErlaubt && handpunktKlappe(aktivitaetId, !wp.moeglich),
  );
}

/** The first ones stand open; the others are folded in groups, each built when it is unfolded. */
function liste(
  aktivitaetId: string,
  routeId: string,
  punkte: readonly Routen.Wechselpunkt[],
): Kind {
  // 60 points give three groups: 1 to 25, 26 to 50 and 51 to 60. An empty list gives no group at
  // all.
  return Array.from({ length: Math.ceil(punkte.length / JE_GRUPPE) }, (_, i) => {
    const gruppe = punkte.slice(i * JE_GRUPPE, (i + 1) * JE_GRUPPE);
    const halte = () => {
      const zeilen = gruppe.map((punkt) => eintrag(aktivitaetId, routeId, punkt));
      return h('ol', { class: 'route-halte' }, zeilen);
    };
    // The set merges equal numbers, so a last group with one point reads "Wechselpunkt 26" and not
    // "26 bis 26".
    const nummern = new Set([gruppe[0]?.nr, gruppe.at(-1)?.nr]);
    const titel = `Wechselpunkt ${[...nummern].join(' bis ')}`;
    // The key contains the route, so the folds remembered for one route do not open groups of
    // another.
    return i === 0 ? halte() : gefaltet(`${routeId} ${i}`, titel, halte);
  });
}

function gefaltet(schluessel: string, titel: string, inhalt: () => HTMLElement): HTMLElement {
  const offen = offeneGruppen.has(schluessel);
  // A group remembered as open is filled right away; a folded one stays empty until it is
  // unfolded.
  const element = klappe(titel, offen && inhalt());
  element.open = offen;
  element.addEventListener('toggle', () => {
    offeneGruppen[element.open ? 'add' : 'delete'](schluessel);
    // The toggle event also fires when open was set by the code above, and on each later
    // unfolding. Looking for the list first keeps the content from being added twice.
    if (element.open && !element.querySelector('ol')) element.append(inhalt());
  });
  return element;
}

function eintrag(aktivitaetId: string, routeId: string, punkt: Routen.Wechselpunkt): HTMLElement {
  const { id, nr, index, name } = punkt;
  // A name from the file is shown only as a placeholder. An empty field thus means that the point
  // has no name of its own, and saving another point's form does not turn file names into own
  // ones.
  const feld = kontoFeld(`wp-name-${nr}`, 'Eigener Name', 'text', punkt.eigenerName ? name : '', {
    maxlaenge: Routen.WP_NAME_MAX,
    platzhalter: punkt.dateiName ?? `Punkt ${nr}`,
  });
  return h(
    'li',
    null,
    h('strong', { text: `${nr} · ${name}` }),
    absatz(auskunft(punkt)),
    kleinformular({
      schluessel: `${routeId} ${id ?? index}`,
      klasse: 'route-name',
      felder: { name: feld },
      knopf: ['Name speichern', 'knopf leise klein'],
      // A point entered by hand is addressed by its id, one from the file by its index, because
      // the displayed number shifts when points are added or deleted. The route id goes along so
      // that a name typed for a replaced route is refused instead of landing on the new one.
      speichern: (roh) =>
        id
          ? daten().wechselpunktHandBenennen(aktivitaetId, id, roh.name)
          : daten().wechselpunktBenennen(aktivitaetId, index, roh.name, routeId),
    }),
    id && loeschknopf(aktivitaetId, id),
  );
}

function auskunft({
  hand,
  breite,
  laenge,
  kursHin,
  distanzHinSm,
  kursWeiter,
  anzahl,
}: Routen.Wechselpunkt): string {
  // The courses are compared with null because 0 is a real course, due north, and would be lost in
  // a plain truth test. The first point has no course towards it and skips that part; the last has
  // none onwards and is named as the goal.
  return [
    hand && `von Hand eingetragen, ${positionText(breite, laenge)}`,
    kursHin !== null &&
      `Soll-Kurs hin ${Routen.gradText(kursHin)}, ${Routen.smText(distanzHinSm ?? 0)} sm vom vorigen Wechselpunkt`,
    kursWeiter === null ? 'Ziel der Route' : `danach Soll-Kurs ${Routen.gradText(kursWeiter)}`,
    anzahl > 1 && `${anzahl} Punkte an derselben Stelle zu einem zusammengefasst`,
  ]
    .filter(Boolean)
    .join(' · ');
}

/** The first tap only asks. As it counts as one that wrote, a double tap does not delete. */
function loeschknopf(aktivitaetId: string, id: string): Kind {
  const fehler = fehlerzeile();
  let gefragt = false;
  const knopf = aktionsknopf('Löschen', 'knopf gefahr klein', async () => {
    // The second tap deletes and the state then flips back, so after a failed attempt the button
    // asks again before another try. The error line returned beside the button belongs to this
    // point alone.
    if (gefragt) await ausfuehren(fehler, daten().wechselpunktHandLoeschen(aktivitaetId, id));
    gefragt = !gefragt;
    knopf.textContent = gefragt ? 'Wirklich löschen?' : 'Löschen';
  });
  return [knopf, fehler];
}
