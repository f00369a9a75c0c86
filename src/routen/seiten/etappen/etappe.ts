/** One day as a stage, on the page of that day. */
import { gescheitertText } from '../../../kern/regeln/ergebnis.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { block, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { fakten } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { neuerPostenAdresse } from '../../../kosten/seiten/adressen.ts';
import { istStorniert } from '../../../logbuch/regeln/absagen.ts';
import type { Tag, TagGeladen } from '../../../logbuch/regeln/geladen.ts';
import { tagAdresse } from '../../../logbuch/seiten/krumen.ts';
import { routeFehler } from '../../regeln/route.ts';
import { kostenTextEtappe, streckeTextEtappe, wetterTextEtappe } from '../../regeln/texte.ts';
import type { Etappe } from '../../regeln/zusammenfassung.ts';
import { ausfuehren } from '../bausteine.ts';
import { startZielNodes } from './zusammenfassung.ts';

/**
 * Builds the block for one day: its facts on start, goal, distance, weather and costs, followed by
 * actions unless the activity is cancelled. The actions fetch or remove the day's weather through
 * daten() and link to a new cost entry or to the travel check. A wetterGrund plays two parts: it
 * locks the fetch button, and with the source 'unklar' it is also spelled out below the facts.
 */
export function etappeBlock(z: Etappe, { abschnitt, aktivitaet: a }: TagGeladen): HTMLElement {
  const { id } = a.aktivitaet;
  // Vehicle, activity and day are fixed here for both cost links, which differ only in the group
  // they pass.
  const posten = (gruppe: string) =>
    neuerPostenAdresse(a.fahrzeug.id, { aktivitaet: id, tag: z.id, gruppe });
  const bereich = block(
    'Etappe: Start, Ziel, Wetter und Kosten',
    fakten([
      { label: 'Start und Ziel', text: startZielNodes(z) },
      { label: 'Strecke', text: streckeTextEtappe(z.strecke) },
      { label: 'Wetter', text: wetterTextEtappe(z.wetter) },
      { label: 'Kosten', text: kostenTextEtappe(z.kosten) },
    ]),
    z.wetter.quelle === 'unklar' &&
      z.wetterGrund &&
      hilfe(`Das Wetter lässt sich noch nicht holen. ${z.wetterGrund}`),
    !istStorniert(a) && [
      wetterKnoepfe(z, abschnitt),
      knopfreihe(
        verweis('Kosten für diesen Tag eintragen', posten('variabel')),
        verweis('Ausgabe der Reisekasse eintragen', posten('reisekasse')),
        verweis('Reisecheck für diesen Tag', `#/reisecheck/${enc(id)}/tag/${enc(z.id)}`),
      ),
    ],
  );
  bereich.ariaLabel = 'Etappe';
  return bereich;
}

/**
 * Fetching and removing share one error line, while the status line has the role 'status' so that
 * screen readers can announce the progress of a fetch.
 */
function wetterKnoepfe({ id, wetter, wetterGrund }: Etappe, { aktuell }: Tag): Kind {
  const fehler = fehlerzeile();
  const status = h('p', { class: 'hilfe route-zeile', role: 'status' });
  const holen = async () => {
    status.textContent = 'Die App holt das Wetter für die Punkte dieses Tages …';
    // A rejected call is turned into a failed result here, so ausfuehren receives the same kind of
    // outcome whether the service refused or the call itself broke off.
    const abruf = daten()
      .etappeWetterAbrufen(id)
      .catch((grund) => routeFehler(gescheitertText(grund)));
    await ausfuehren(fehler, abruf, ({ punkte, ohneWetter }) => {
      // The addition appears only when some points got no value: 5 points with 2 of them empty
      // read "5 Punkte, bei 2 ohne Wert", while 0 leaves it out.
      const ohneWert = ohneWetter ? `, bei ${ohneWetter} ohne Wert` : '';
      return `Das Wetter ist geholt (${pluralisiert(punkte, 'Punkt', 'Punkte')}${ohneWert}).`;
    });
    // The progress text has to go once ausfuehren is through, since its result is shown elsewhere
    // and the line would still speak of a running fetch.
    status.textContent = '';
  };
  // All current values are sent along and only wetterHand is blanked. The spread has to come
  // first, or the old entry would overwrite the blank one.
  const entfernen = () =>
    ausfuehren(
      fehler,
      daten().abschnittAendern(id, { ...aktuell.werte, wetterHand: '' }, aktuell),
      () => 'Das Wetter von Hand ist entfernt.',
    );
  const knopf = aktionsknopf(
    wetter.quelle === 'online' ? 'Wetter neu holen' : 'Wetter online holen',
    'knopf leise',
    holen,
  );
  // Only null leaves the button usable; a reason of any kind locks it.
  knopf.disabled = wetterGrund !== null;
  return [
    fehler,
    status,
    knopfreihe(
      knopf,
      wetter.quelle === 'hand' &&
        aktionsknopf('Wetter von Hand entfernen', 'knopf leise', entfernen),
      verweis('Orte oder Wetter von Hand ändern', tagAdresse(id, 'aendern')),
    ),
  ];
}
