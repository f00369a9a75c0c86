/** The waypoints of change on the route page, each with its courses and its own name. */
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { block, eintraege, hilfe, zeile } from '../../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { positionText } from '../../../logbuch/regeln/logbuch/index.ts';
import type { GueltigeRoute } from '../../regeln/ansicht.ts';
import * as Routen from '../../regeln/routen/index.ts';
import { ausfuehren, fehlerzeile, kleinformular } from '../bausteine.ts';
import { handpunktKlappe, regelKlappe } from './formulare.ts';

export function wechselpunkteBereich(
  aktivitaetId: string,
  { wechselpunkte: wp, wegart }: GueltigeRoute,
): Kind {
  if (!wp) return null;
  const spur = wegart === 'spur';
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
          h(
            'ol',
            { class: 'route-halte' },
            wp.liste.map((punkt) => eintrag(aktivitaetId, punkt)),
          ),
          !spur && regelKlappe(aktivitaetId, wp),
        ]
      : [hilfe(wp.grund), eintraege(ohneListe)],
    wp.handErlaubt && handpunktKlappe(aktivitaetId, !wp.moeglich),
  );
}

function eintrag(aktivitaetId: string, punkt: Routen.Wechselpunkt): HTMLElement {
  const { id, nr, index, name } = punkt;
  const feld = kontoFeld(`wp-name-${nr}`, 'Eigener Name', 'text', punkt.eigenerName ? name : '', {
    maxlaenge: Routen.WP_NAME_MAX,
    platzhalter: punkt.dateiName ?? `Punkt ${nr}`,
  });
  return h(
    'li',
    null,
    h('strong', { text: `${nr} · ${name}` }),
    h('p', { text: auskunft(punkt) }),
    kleinformular({
      klasse: 'route-name',
      felder: { name: feld },
      knopf: ['Name speichern', 'knopf leise klein'],
      speichern: (roh) =>
        id
          ? daten().wechselpunktHandBenennen(aktivitaetId, id, roh.name)
          : daten().wechselpunktBenennen(aktivitaetId, index, roh.name),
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
    if (gefragt) await ausfuehren(fehler, daten().wechselpunktHandLoeschen(aktivitaetId, id));
    gefragt = !gefragt;
    knopf.textContent = gefragt ? 'Wirklich löschen?' : 'Löschen';
  });
  return [knopf, fehler];
}
