/*
 * Builds the card for one point of the route from its forecast row, with the whole weather state
 * at hand for units and for the worst values. The card decides once which kinds of value peak at
 * this point and passes that test to the parts for air and sea. All of them write their lines
 * through one helper, which leaves out empty lines and highlights the marked ones.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import * as Routen from '../../regeln/routen/index.ts';
import { uhrText } from '../../regeln/texte.ts';
import type { Wetterstand } from '../../regeln/wetter.ts';
import { ausRichtung, GERAETEZEIT, gezeitName, mitWert } from '../../regeln/wettertexte.ts';
import { ungetrennt } from '../bausteine.ts';

/** Says whether a kind of value has its worst of the whole route at this point. */
type AmSchwersten = (was: keyof Routen.Schwerste) => boolean;

/** The weather of one point at the arrival there. What is the worst of the route stands out. */
export function wetterKarte(zeile: Routen.Wetterzeile, stand: Wetterstand): HTMLElement {
  const { nr, name, etaMs, km, wetter, meer, tide } = zeile;
  // If the worst gusts are at point 3, only the card with number 3 answers true for them. The
  // value must be above 0, so a route without any rain has no point highlighted for rain.
  const hier: AmSchwersten = (was) =>
    stand.schwerste[was]?.nr === nr && stand.schwerste[was].wert > 0;
  // High and low water are merged and put in order of time, whichever comes first; a missing one
  // drops out.
  const gezeiten = [tide?.hoch, tide?.niedrig]
    .flatMap((g) => g ?? [])
    .sort((a, b) => a.sek - b.sek);
  // Sea values are mentioned only if the state includes them at all; a point without them then
  // gets a hint. Tide times are in seconds, hence the factor 1000.
  return h(
    'article',
    { class: 'wetter-karte' },
    h(
      'h4',
      null,
      ungetrennt(
        `${nr} · ${name ?? 'Punkt'} · ${uhrText(etaMs, jetztMs())} · km ${Hilfen.zahl(km)}`,
      ),
    ),
    wetter
      ? luft(wetter, Routen.einheitText(stand.windEinheit), hier)
      : hilfe('Für diese Zeit liegen keine Wetterdaten vor.'),
    stand.mitMeer &&
      (meer
        ? see(meer, hier)
        : hilfe('Wellen und Wasserstand: für diesen Punkt liefert das Modell nichts.')),
    gezeiten.map((g) =>
      absatz(`${gezeitName(g)} ${uhrText(g.sek * 1000, jetztMs())} (${Hilfen.zahl(g.hoehe)} m)`),
    ),
    gezeiten.length > 0 && hilfe(GERAETEZEIT),
  );
}

function luft(w: Routen.Wetter, einheit: string, hier: AmSchwersten): Kind {
  // The fallback word keeps the sky line present even without any data, unlike wind and rain,
  // which vanish when empty.
  const himmel = aufgezaehlt([w.himmel ?? 'unbekannt', mitWert(w.temperatur, (n) => `${n} °C`)]);
  const wind = aufgezaehlt([
    mitWert(w.wind, (n) => `${n} ${einheit}${ausRichtung(w.windRichtung)}`),
    mitWert(w.boeen, (n) => `Böen ${n} ${einheit}`),
  ]);
  const regen = aufgezaehlt([
    mitWert(w.regenMm, (n) => `${n} mm`),
    mitWert(w.regenWahrscheinlichkeit, (n) => `Wahrscheinlichkeit ${n} %`),
  ]);
  // The gust peak highlights the whole wind line, steady wind included.
  return [
    angabe('Himmel', himmel),
    angabe('Wind', wind, hier('boeen')),
    angabe('Regen', regen, hier('regen')),
  ];
}

function see(m: Routen.Meer, hier: AmSchwersten): Kind {
  // Built beforehand because the period appears only inside the wave text, never as a line of its
  // own.
  const periode = mitWert(m.wellenPeriode, (n) => `, Periode ${n} s`);
  return [
    angabe(
      'Welle',
      mitWert(m.welle, (n) => `${n} m${ausRichtung(m.wellenRichtung)}${periode}`),
      hier('welle'),
    ),
    angabe(
      'Wasserstand (Modell)',
      mitWert(m.wasserstand, (n) => aufgezaehlt([`${n} m`, m.trend])),
    ),
  ];
}

function angabe(label: string, text: string, amSchwersten = false): Kind {
  const attribute = amSchwersten
    ? { 'data-zustand': 'warnung', title: 'Höchster Wert der Route' }
    : null;
  return (
    text &&
    h('p', attribute, h('span', { class: 'wetter-label', text: `${label}: ` }), ungetrennt(text))
  );
}
