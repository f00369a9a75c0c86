/** What stands on the map as a badge, and what it tells when tapped. */
import type { Point } from 'leaflet';
import { datum } from '../../../kern/regeln/hilfen/index.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import * as Routen from '../../../routen/regeln/routen/index.ts';
import { hatPosition } from '../../../routen/regeln/routen/punkt.ts';
import { uhrText } from '../../../routen/regeln/texte.ts';
import { GERAETEZEIT } from '../../../routen/regeln/wettertexte.ts';
import { ortAussehen } from '../../regeln/aussehen.ts';
import { verspaetungText, wetterPunktText } from '../../regeln/karte/index.ts';
import type { Karteninhalt, Kartenort, Kartenwetter } from '../../regeln/kartendaten.ts';
import { aussehen, filtern } from '../../regeln/kartenEreignisse.ts';
import { kmText, NAH_DER_ROUTE_KM, routenlage, type Zustand } from './zustand.ts';

/**
 * Plain data without functions: `Kartenblatt` compares weather badges as JSON, and a change in
 * anything JSON leaves out would not be drawn. The heights used below are 800 for planning
 * warnings, 200 for weather events, 150 for change points, 120 for weather points moved aside and
 * 100 for other events.
 */
export interface Marke {
  readonly ort: Routen.Position;
  readonly symbol: string;
  readonly klasse: string;
  readonly groesse: number;
  /** A higher one lies above a lower one. */
  readonly hoehe?: number;
  /** It makes room for another one at the same place. */
  readonly daneben?: boolean;
  readonly titel: string;
  readonly kopf: string;
  readonly zeilen?: readonly (string | null | false)[];
}

/**
 * A weather point counts as passed only when it lies more than this far behind, so that an
 * uncertain fix does not mark it too early.
 */
const VORBEI_KM = 0.5;
/**
 * Screen pixels between two centres; from 36 on, both badges stay at their places.
 */
const AUFEINANDER_PX = 36;

export function planmarken({ kd, wechselpunkte }: Zustand): Marke[] {
  return [
    ...kd.planOrte.map(ortsmarke),
    ...routenenden(kd),
    ...((wechselpunkte && kd.route?.wechselpunkte?.map(wechselmarke)) || []),
    ...(kd.route?.warnstellen.flatMap(warnmarke) ?? []),
  ];
}

/** One that a change point would cover on the screen stands beside its place. */
export function wettermarken(z: Zustand, aufDemSchirm: (ort: Routen.Position) => Point): Marke[] {
  const { wetter, route } = z.kd;
  // Without weather, or where the view shows no weather points, the list is empty, and setting it
  // clears old badges.
  if (!wetter || !z.wetterpunkte) return [];
  const lage = routenlage(z);
  // At km 12 of the route the limit is 11.5: a point at km 11.4 is passed, one at 11.8 is not. Too
  // far from the route, or with no place on it, the limit is -Infinity and no point counts as
  // passed.
  const geschafftKm = lage && lage.abstandKm <= NAH_DER_ROUTE_KM ? lage.km - VORBEI_KM : -Infinity;
  // Empty while change points are not shown, so no weather point makes room for a badge that
  // nobody sees.
  const belegte = (z.wechselpunkte && route?.wechselpunkte?.map(aufDemSchirm)) || [];
  return wetter.zeilen.filter(hatPosition).map((zeile) => {
    const hier = aufDemSchirm(zeile);
    const daneben = belegte.some((punkt) => punkt.distanceTo(hier) < AUFEINANDER_PX);
    const marke = wettermarke(zeile, wetter, zeile.km < geschafftKm);
    // Height 120 keeps it below the change point with 150, which holds the exact place.
    return daneben ? { ...marke, daneben, hoehe: 120 } : marke;
  });
}

export function ereignismarken({ kd, wahl }: Zustand): Marke[] {
  return filtern(kd.ereignisse, wahl).map((ereignis) => {
    const { artName, zeit, ortName, text, istWetter } = ereignis;
    // Takes the first six characters of the date text. Without a time `join` leaves a blank at the
    // end, which `trim` removes.
    const wann = [datum(ereignis.datum).slice(0, 6), zeit && `${zeit} Uhr`].join(' ').trim();
    return {
      ort: ereignis,
      ...aussehen(artName),
      groesse: 28,
      hoehe: istWetter ? 200 : 100,
      titel: `${artName} ${wann}`,
      kopf: `${artName} · ${wann}`,
      zeilen: [ortName, text],
    };
  });
}

function ortsmarke(ort: Kartenort): Marke {
  const { rolle, name, nr } = ort;
  const was = {
    start: 'Start',
    ziel: 'Ziel',
    zwischen: nr ? `Zwischenziel ${nr}` : 'Zwischenziel',
  };
  // The name alone if there is no number. A stop with number 2 and the name Hafen gets the title
  // "2: Hafen" and the heading "Zwischenziel 2: Hafen".
  const titel = nr ? `${nr}: ${name}` : name;
  return { ort, ...ortAussehen(ort), groesse: 30, titel, kopf: `${was[rolle]}: ${name}` };
}

/** The ends of the route stand in for a start or a goal that has no position. */
function routenenden({ route, planOrte }: Karteninhalt): Marke[] {
  // A route with fewer than two points has no two ends to mark.
  if (!route || route.punkte.length < 2) return [];
  const enden = [
    { rolle: 'start', ort: route.punkte[0], titel: 'Start der Route' },
    { rolle: 'ziel', ort: route.punkte.at(-1), titel: 'Ziel der Route' },
  ];
  // Each end is decided by itself: if only the start is among the planned places, the goal of the
  // route is still marked.
  return enden.flatMap(({ rolle, ort, titel }) =>
    ort && !planOrte.some((geplant) => geplant.rolle === rolle)
      ? { ort, ...ortAussehen({ rolle }), groesse: 30, titel, kopf: titel, zeilen: [route.name] }
      : [],
  );
}

function wechselmarke(ort: Routen.Wechselpunkt): Marke {
  // No course to the point means that line is dropped, and the distance with it. No course onward
  // marks the last point, which is then named as the goal.
  const { nr, name, kursHin, distanzHinSm, kursWeiter } = ort;
  return {
    ort,
    symbol: `${nr}`,
    klasse: 'kv-wp',
    groesse: 26,
    hoehe: 150,
    titel: `Wechselpunkt ${nr}: ${name}`,
    kopf: `Wechselpunkt ${nr} · ${name}`,
    zeilen: [
      kursHin !== null &&
        `Soll-Kurs hin ${Routen.gradText(kursHin)}, ${Routen.smText(distanzHinSm ?? 0)} sm`,
      kursWeiter === null ? 'Ziel der Route' : `danach Soll-Kurs ${Routen.gradText(kursWeiter)}`,
    ],
  };
}

function warnmarke(warnung: Routen.Planwarnung): Marke[] {
  const { ort } = warnung;
  const titel = 'Warnung der Planung';
  const zeilen = [Routen.planungWarnungText(warnung), Routen.PLAN_HINWEIS];
  const bild = { symbol: '!', klasse: 'kv-warnung', groesse: 32, hoehe: 800 };
  // A warning without a place gives an empty list, which `flatMap` in `planmarken` swallows.
  return ort ? [{ ort, ...bild, titel, kopf: titel, zeilen }] : [];
}

/**
 * Being passed changes the colour class and the heading but not the forecast lines, which stay
 * readable.
 */
function wettermarke(zeile: Routen.Wetterzeile, wetter: Kartenwetter, vorbei: boolean): Marke {
  const { nr, name, etaMs, km } = zeile;
  // An offset of 0 or none adds nothing. Otherwise the popup says that the delay is already
  // counted into the arrival time.
  const versatz = wetter.versatzMin ? ` (${verspaetungText(wetter.versatzMin)} eingerechnet)` : '';
  return {
    ort: zeile,
    symbol: `${nr}`,
    klasse: vorbei ? 'kv-vorbei' : 'kv-wetterpunkt',
    groesse: 30,
    titel: `Wetterpunkt ${nr}${name ? `: ${name}` : ''}`,
    kopf: `Punkt ${nr}${name ? ` · ${name}` : ''}${vorbei ? ' (schon vorbei)' : ''}`,
    zeilen: [
      `Ankunft ca. ${uhrText(etaMs, jetztMs())}${versatz}, km ${kmText(km)}`,
      wetterPunktText(zeile, wetter.windEinheit, jetztMs()).join(', ') ||
        'Dafür gibt es kein Wetter.',
      'Prognose, kein Messwert.',
      zeile.tide && GERAETEZEIT,
    ],
  };
}
