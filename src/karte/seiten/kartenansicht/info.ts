/*
 * Writes the strip of text that tells where one is, how far along the route, and what is lacking
 * on the map. `infoleiste` builds the elements once and hands back `infoZeichnen`, which reads the
 * shared state afresh at each call; nothing here watches for changes. The lines fall into two
 * blocks, one that follows the fixes and one with hints and the legend. Each block is replaced
 * only when its text has changed, which keeps links in place.
 */
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import { istKurswechselArt, positionText } from '../../../logbuch/regeln/logbuch/index.ts';
import { verspaetungText, wegGefahrenKm } from '../../regeln/karte/index.ts';
import type { Karteninhalt } from '../../regeln/kartendaten.ts';
import { abzeichen } from './pin.ts';
import { kmText, NAH_DER_ROUTE_KM, routenlage, verspaetung, type Zustand } from './zustand.ts';

/**
 * In kilometres: 0.03 reads as exactly on the route, while 0.05 is already given as a distance.
 */
const AUF_DER_ROUTE_KM = 0.05;
const WARNEN_AB_KACHELN = 4;

/** The strip below the map: one line, and all the rest when it is tapped. */
export function infoleiste(z: Zustand, beimKlappen: (offen: boolean) => void) {
  const [unterwegs, hinweise] = [h('div'), h('div')];
  const koerper = h('div', { class: 'kv-info-koerper', hidden: true, tabindex: 0 });
  const kurz = h('span');
  const kopf = h(
    'button',
    {
      type: 'button',
      class: 'kv-info-kopf',
      'aria-expanded': 'false',
      onclick: () => {
        // `toggleAttribute` tells whether `hidden` is set afterwards, so its opposite means open.
        const offen = !koerper.toggleAttribute('hidden');
        kopf.ariaExpanded = `${offen}`;
        beimKlappen(offen);
      },
    },
    kurz,
    h('span', { class: 'kv-pfeil', text: '  ▲' }),
  );
  koerper.append(unterwegs, hinweise);

  function infoZeichnen(): void {
    // Worked out once and used twice, so the head line and the hint below always name the same
    // distance.
    const gefahrenKm = wegGefahrenKm(z.kd.weg);
    kurz.textContent = kopfzeile(z, gefahrenKm);
    kopf.ariaLabel = `${kurz.textContent} – Angaben zur Karte, antippen zum Auf- und Zuklappen`;
    // Kept apart from the hints because its text can change with each fix. In one common block,
    // every such change would replace the links of the hints as well.
    erneuern(unterwegs, [absatz(positionszeile(z)), routenzeile(z)]);
    erneuern(hinweise, [...hinweiszeilen(z, gefahrenKm), legende(z.kd)]);
  }

  return { element: h('div', { class: 'kv-info', role: 'status' }, kopf, koerper), infoZeichnen };
}

function kopfzeile(z: Zustand, gefahrenKm: number): string {
  const streuung = streuungText(z);
  const gefahren = gefahrenKm > 0 ? ` · gefahren ${kmText(gefahrenKm)} km` : '';
  // An empty accuracy drops its brackets too, and a way of 0 km is not mentioned.
  return `${ortText(z)}${streuung && ` (${streuung})`}${gefahren}`;
}

function positionszeile(z: Zustand): string {
  const streuung = streuungText(z);
  return z.position ? `Position ${ortText(z)} (GPS${streuung && `, ${streuung}`})` : ortText(z);
}

function routenzeile(z: Zustand): HTMLElement | null {
  // Null when no place on the route can be given, and then the whole line is left out.
  const lage = routenlage(z);
  if (!lage || !z.kd.route) return null;
  const { km, abstandKm } = lage;
  const abstand =
    abstandKm < AUF_DER_ROUTE_KM
      ? 'genau auf der Route'
      : `${kmText(abstandKm)} km neben der Route`;
  // Null when there is nothing to compare. Zero minutes is a result and gets its text, hence the
  // test against null further down.
  const minuten = verspaetung(z, jetztMs());
  return absatz(
    `Auf der Route bei km ${kmText(km)} von ${kmText(z.kd.route.laengeKm)}, ${abstand}`,
    minuten !== null && `, ${verspaetungText(minuten)}`,
    abstandKm > NAH_DER_ROUTE_KM && ' (zu weit weg für einen Zeitvergleich)',
  );
}

function hinweiszeilen({ kd, opt, zaehler }: Zustand, gefahrenKm: number) {
  // Each entry below is a line or a value that stands for none. The weather warning asks for
  // `aktuell === false`, so weather without that field raises none. The hint to fetch weather
  // needs a route and is left out where only the route of a day is shown.
  const { route, wetter, nurRoute, veraltet } = kd;
  // The sentence appears in any case, the link only if the page has named a route page.
  const mitWeg = (satz: string, text: string) =>
    hilfe(satz, opt.routeSeite && verweis(text, opt.routeSeite, 'kv-link'));
  const warnung = (text: string) => h('p', { class: 'kv-hinweis', text });
  return [
    !route && nurRoute && mitWeg('Für diesen Tag ist noch keine Route geplant. ', 'Zum Tag'),
    !route && !nurRoute && mitWeg('Es gibt noch keine Route. ', 'Route einlesen'),
    route && nurRoute && absatz(`Tagesroute ${route.name}: ${kmText(route.laengeKm)} km`),
    veraltet &&
      warnung('Start oder Ziel des Tages sind seit der Planung andere. Plane den Tag neu.'),
    gefahrenKm > 0 &&
      absatz(`Gefahrener Weg: ${kmText(gefahrenKm)} km (Luftlinie von Punkt zu Punkt)`),
    route &&
      !wetter &&
      !nurRoute &&
      mitWeg('Für die Route ist noch kein Wetter geholt. ', 'Wetter holen'),
    wetter?.aktuell === false &&
      warnung(
        'Das Wetter der Route gehört zu einer früheren Abfahrt oder Geschwindigkeit. Hole es auf der Seite Route und Wetter neu.',
      ),
    zaehler.fehlt >= WARNEN_AB_KACHELN &&
      zaehler.lokal === 0 &&
      warnung(
        'Kartenkacheln fehlen hier (kein Netz und keine Offline-Karte für dieses Gebiet). Die Linien und Punkte stimmen trotzdem.',
      ),
  ];
}

/**
 * Change points and course changes are explained only when the data holds some; the other signs
 * are listed regardless. Events count here even if they are switched off on the map.
 */
function legende({ route, ereignisse }: Karteninhalt): HTMLElement {
  const eintrag = (bild: HTMLElement, wort: string) => h('span', null, bild, ` ${wort} `);
  const zeichen = (symbol: string, klasse: string, wort: string) =>
    eintrag(abzeichen(klasse, symbol), wort);
  return h(
    'p',
    { class: 'kv-legende' },
    zeichen('S', 'kv-start', 'Start'),
    zeichen('Z', 'kv-ziel', 'Ziel'),
    zeichen('1', 'kv-wetterpunkt', 'Wetterpunkt'),
    zeichen('W', 'kv-wetterjetzt', 'Wetter jetzt'),
    zeichen('!', 'kv-art-stoerung', 'Störung'),
    zeichen('M', 'kv-art-motor', 'Motor'),
    Boolean(route?.wechselpunkte?.length) && zeichen('1', 'kv-wp', 'Wechselpunkt'),
    ereignisse.some(({ artName }) => istKurswechselArt(artName)) &&
      zeichen('KW', 'kv-art-kurs', 'Kurswechsel'),
    zeichen('•', 'kv-art-sonst', 'anderes Ereignis'),
    eintrag(h('span', { class: 'kv-linie kv-soll' }), 'Soll-Kurs (geplant)'),
    eintrag(h('span', { class: 'kv-linie kv-gefahren' }), 'gefahren'),
  );
}

function ortText({ position, opt }: Zustand): string {
  if (position) return positionText(position.breite, position.laenge);
  return opt.gpsText?.() ?? 'Position wird gesucht …';
}

function streuungText({ position }: Zustand): string {
  // A missing accuracy becomes NaN and gives an empty text, which the callers use to drop their
  // brackets. A value of 7.6 gives ±8 m, and 0 still gives ±0 m.
  const meter = position?.genauigkeit ?? Number.NaN;
  return Number.isFinite(meter) ? `±${Math.round(meter)} m` : '';
}

/** A fix comes every second; a link that is replaced under the finger cannot be tapped. */
function erneuern(ziel: HTMLElement, zeilen: readonly (HTMLElement | null | undefined | false)[]) {
  // Only the text is compared. A change that does not show in the words, such as another link
  // target, leaves the old nodes standing. The new nodes are spread into a list first, because
  // `childNodes` shrinks while they are moved.
  const neu = h('div', null, zeilen);
  if (neu.textContent !== ziel.textContent) ziel.replaceChildren(...neu.childNodes);
}
