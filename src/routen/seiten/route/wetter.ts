/** The weather along the route, and whether an earlier or a later departure would be the better one. */
import { verantwortlichenNameNach } from '../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import type { Welt } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { zeige, zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import {
  absatz,
  block,
  hilfe,
  klappe,
  knopfreihe,
  leer,
  warnkarte,
} from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import { daten, melden, wurzel } from '../../../kern/seiten/zustand.ts';
import type { Wetterabruf } from '../../daten/wetterHolen.ts';
import type { GueltigeRoute, Routenansicht } from '../../regeln/ansicht.ts';
import * as Routen from '../../regeln/routen/index.ts';
import { versatzText } from '../../regeln/texte.ts';
import type { Wetterstand } from '../../regeln/wetter.ts';
import { GERAETEZEIT } from '../../regeln/wettertexte.ts';
import { absageText, achtung, warteknopf } from '../bausteine.ts';
import { routeAngabenSichern } from './angaben.ts';
import { vergleich } from './vergleich.ts';
import { wetterKarte } from './wetterkarte.ts';

/** By activity, the minutes from the planned departure for which the cards are shown. */
export const routeVersatz = new Map<string, number>();

export function wetterBereich(
  { aktivitaet: { id, welt } }: Routenansicht,
  { fahrplan }: GueltigeRoute,
  stand: Wetterstand | null,
): HTMLElement {
  const wasser = welt === 'wasser';
  // The hint tells apart two reasons for having no weather: it was not fetched yet, or there is no
  // timetable with a departure to fetch it for.
  const nochKeins =
    fahrplan.ok && fahrplan.abfahrt
      ? 'Noch kein Wetter geholt.'
      : 'Für das Wetter brauche ich Reisegeschwindigkeit, Datum und Uhrzeit der Abfahrt. Trage sie oben ein und speichere.';
  const knopftext = `Wetter${wasser ? ' und Tide' : ''} abrufen`;
  const bereich = block(
    wasser ? 'Wetter, Wellen und Tide' : 'Wetter',
    knopfreihe(warteknopf(knopftext, 'Wird geholt …', 'knopf leise', () => abrufen(id))),
    !navigator.onLine &&
      achtung(
        'Dieses Gerät meldet gerade kein Netz. Das Abrufen braucht Netz, ein früher geholter Stand bleibt sichtbar.',
      ),
    stand ? geholtes(id, stand) : leer(nochKeins),
    erklaerung(welt),
  );
  // The heading differs on water, but this label stays the same, because abrufen finds the block
  // by it after the redraw. Change both together.
  bereich.ariaLabel = 'Wetter';
  return bereich;
}

/**
 * Saves what is typed in the route fields before fetching, so that the forecast goes by the speed
 * and departure now on the screen. If saving is refused, nothing is fetched and the page is not
 * redrawn, so the entries and their error texts stay.
 */
async function abrufen(aktivitaetId: string): Promise<void> {
  // Taken before the first wait, to tell later whether the user is still on this page.
  const adresse = location.hash;
  const gesichert = await routeAngabenSichern();
  if (!gesichert.ok) return kurzMeldung(absageText(gesichert));
  const abruf = await daten().wetterAbrufen(aktivitaetId);
  const satz = abrufText(abruf);
  // An answer that comes after the user has left is only told in a short message. Redrawing or
  // scrolling would disturb the page now open.
  if (location.hash !== adresse) return kurzMeldung(satz);
  melden(satz, { gelungen: abruf.ok });
  await zeige();
  // The weather stands several screens down; the user stays there, and the message comes to him.
  const bereich = wurzel().querySelector('[aria-label="Wetter"]');
  // The redraw has to be finished before this, since the block and the message are looked up in
  // the new page. after() moves the existing message element below the heading instead of copying
  // it; with no message an empty text goes there.
  bereich?.querySelector('h2')?.after(wurzel().querySelector('.meldung') ?? '');
  bereich?.scrollIntoView();
}

/**
 * Unanswered points take precedence and leave the other remarks out: 5 points with 2 unanswered
 * are reported as 3 fetched.
 */
function abrufText(abruf: Wetterabruf): string {
  if (!abruf.ok) return absageText(abruf);
  const { punkte, ohneWetter, ohneMeer, ohneAntwort, vorbei } = abruf;
  if (ohneAntwort) {
    return `Wetter für ${punkte - ohneAntwort} Punkte geholt. Für ${ohneAntwort} Punkte kam keine Antwort. Ein früher geholter Stand bleibt dort erhalten.`;
  }
  // Points whose time is over are taken off the total, so 5 points with 1 over give 4. Remarks
  // with a count of 0 are falsy and filtered out before joining.
  return [
    `Wetter für ${punkte - vorbei} Punkte geholt.`,
    vorbei &&
      `Für ${Hilfen.pluralisiert(vorbei, 'Punkt', 'Punkte')} gibt es keine neue Prognose mehr, dort bleibt der frühere Stand erhalten.`,
    ohneWetter && `Für ${ohneWetter} Punkte gab es kein Wetter.`,
    ohneMeer &&
      `Wellen und Wasserstand gab es für ${ohneMeer} Punkte nicht, dort liefert das Modell nichts.`,
  ]
    .filter(Boolean)
    .join(' ');
}

function geholtes(aktivitaetId: string, stand: Wetterstand): Kind {
  const { abgerufenAm, abfahrt, windEinheit, versatzMin } = stand;
  // The comparison counts its shifts from the departure stored with the weather, the same one that
  // the line above it names. If that departure were replaced by the one now entered, the row times
  // would no longer fit the values.
  const geplantMs = Routen.zeitMs(abfahrt) ?? 0;
  // The shift must be stored before the redraw, because the page reads it from the map when it
  // loads the weather state. Choosing the planned departure stores 0.
  const waehlen = (minuten: number) => {
    routeVersatz.set(aktivitaetId, minuten);
    return zeigeAnOrt();
  };
  // An outdated state is still shown, with a warning above it. The note on device time stands here
  // only when no point has a tide, as each card with tide times carries that note itself.
  return [
    hilfe(
      `Geholt am ${Hilfen.zeitpunkt(abgerufenAm)} Uhr für Abfahrt ${Hilfen.zeitpunkt(abfahrt)} Uhr. Wind in ${Routen.einheitText(windEinheit)}.`,
    ),
    !stand.aktuell &&
      warnkarte(
        'gefahr',
        null,
        absatz(
          'Dieser Stand gehört zu einer früheren Abfahrt, Geschwindigkeit, Route oder einem anderen Abstand der Wetterpunkte. Hole das Wetter neu, sonst stimmen die Ankunftszeiten nicht.',
        ),
      ),
    h('h3', { text: 'Abfahrt früher oder später' }),
    vergleich(stand, geplantMs, waehlen),
    h('h3', { text: `Punkte der Route (Abfahrt ${versatzText(versatzMin)})` }),
    !stand.zeilen.some(({ tide }) => tide?.hoch ?? tide?.niedrig) && hilfe(GERAETEZEIT),
    h(
      'div',
      { class: 'wetter-karten' },
      stand.zeilen.map((zeile) => wetterKarte(zeile, stand)),
    ),
  ];
}

function erklaerung(welt: Welt): HTMLElement {
  // The sentence on tides exists only for water. Elsewhere the entry is false, and the mapping
  // below passes it on without making a list item.
  const saetze = [
    `Wetter, Wellen und Wasserstand sind Prognosen und Modellwerte von Open-Meteo, keine Messwerte und keine Garantie. Drovalin navigiert nicht und trifft keine Aussage, ob eine Fahrt sicher ist. Das entscheidet ${verantwortlichenNameNach('der', welt)}.`,
    'Die Ankunftszeiten rechnen mit gleichbleibender Geschwindigkeit entlang der Route, ohne Strömung, Schleusen und Pausen.',
    welt === 'wasser' &&
      'Der Wasserstand ist ein Modellwert pro Stunde. Hoch- und Niedrigwasser sind daraus gerechnet und können um etwa eine halbe Stunde abweichen, in Häfen, Flussmündungen und Küstennähe auch mehr. Vor einer Ein- oder Ausfahrt gelten die amtlichen Gezeitentafeln. Auf Meeren ohne nennenswerte Gezeiten zeigt die App keine Hoch- und Niedrigwasser.',
    'Eine Prognose gibt es für die nächsten 16 Tage, Wellen für 8 Tage.',
  ];
  return klappe(
    'Was diese Zahlen bedeuten',
    h(
      'ul',
      null,
      saetze.map((text) => text && h('li', { text })),
    ),
  );
}
