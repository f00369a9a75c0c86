import { winkel } from '../../../cockpit/regeln/seemann/geometrie.ts';
import { WEG_LUECKE_MS, type WegPunkt } from '../../../karte/regeln/weg.ts';
import { NAHE_KM } from '../etappen/strecke.ts';
import { abstandKm, kursNach } from '../routen/entfernung.ts';
import { loteAufRoute, type Routenlage } from '../routen/lot.ts';
import type { Position, Routenpunkt } from '../routen/punkt.ts';
import { punktBeiKm } from '../routen/strecke.ts';
import { HAFEN_KM } from './passagen.ts';

/** What a day is to travel of the route, between two of its kilometres. */
export interface Tagesstueck {
  readonly vonKm: number;
  readonly bisKm: number;
}

/** About a kilometre tells where a vehicle is heading, and neither how it tacks nor how it swings at anchor. */
const ZULETZT_KM = 0.9;
/** Legs that meet at a corner are one way, and the nearer of them counts. */
const BEISAMMEN_KM = 2;

/** Where on its route a vehicle is, and whether it is known to have come the way that the route leads. */
export interface Fahrtlage extends Routenlage {
  readonly folgtRoute: boolean;
}

/**
 * Where a vehicle is on its route. The way out and the way home may lie side by side: it is on the leg that
 * leads the way it has gone for the last kilometre, and where that leaves two, on today's. Nothing where that
 * leaves two as well.
 */
export function stelleUnterwegs(
  punkte: readonly Routenpunkt[],
  weg: readonly WegPunkt[],
  ort: Position,
  zeitMs: number,
  heute: Tagesstueck = { vonKm: 0, bisKm: Number.POSITIVE_INFINITY },
): Fahrtlage | null {
  const woher = zuletzt(weg, ort, zeitMs / 1000);
  const fuehrtHierher = ({ km }: Routenlage) => {
    if (woher === null) return true;
    if (!woher) return Math.abs(km - heute.vonKm) <= BEISAMMEN_KM;
    const bei = (stelle: number) => punktBeiKm(punkte, stelle) ?? ort;
    const kurs = kursNach(bei(km - ZULETZT_KM), bei(km + ZULETZT_KM));
    return Math.abs(winkel(kursNach(woher, ort), kurs)) < 90;
  };
  const istHeute = ({ km }: Routenlage) =>
    km >= heute.vonKm - HAFEN_KM && km <= heute.bisKm + HAFEN_KM;
  const neben = nebenan(loteAufRoute(punkte, ort), BEISAMMEN_KM);
  const moegliche = wennMoeglich(
    nebenan(wennMoeglich(neben, fuehrtHierher), HAFEN_KM / 2),
    istHeute,
  );
  const [naechste, ...andere] = moegliche.toSorted((a, b) => a.abstandKm - b.abstandKm);
  const unklar = andere.some(({ km }) => Math.abs(km - (naechste?.km ?? 0)) > BEISAMMEN_KM);
  if (!naechste || (unklar && naechste.abstandKm <= NAHE_KM)) return null;
  return { ...naechste, folgtRoute: woher !== null && fuehrtHierher(naechste) };
}

/** Along the route of one day, what was driven on the days before is no part of it. */
export function wegAmTag(weg: readonly WegPunkt[], datum: string | undefined): readonly WegPunkt[] {
  const ab = Date.parse(`${datum}T00:00`) / 1000;
  return weg.filter(([, , sekunden]) => sekunden >= ab);
}

/**
 * Where it was about a kilometre ago. Null where it has come from further away unseen, and nothing where it
 * has not gone so far yet.
 */
function zuletzt(
  weg: readonly WegPunkt[],
  ort: Position,
  sekunden: number,
): Position | null | undefined {
  let danach = { ...ort, sekunden };
  for (let i = weg.length - 1; i >= 0; i--) {
    const [breite, laenge, um] = weg[i] as WegPunkt;
    const hier = { breite, laenge, sekunden: um };
    const ungesehen = (danach.sekunden - um) * 1000 > WEG_LUECKE_MS;
    if (ungesehen && abstandKm(hier, danach) >= ZULETZT_KM) return null;
    if (abstandKm(hier, ort) >= ZULETZT_KM) return hier;
    danach = hier;
  }
  return undefined;
}

/** Those that lie hardly further away than the nearest. */
function nebenan(lote: readonly Routenlage[], spielraumKm: number): readonly Routenlage[] {
  const naechstes = Math.min(...lote.map((lot) => lot.abstandKm));
  return lote.filter((lot) => lot.abstandKm <= 2 * naechstes + spielraumKm);
}

function wennMoeglich(
  lote: readonly Routenlage[],
  gilt: (lot: Routenlage) => boolean,
): readonly Routenlage[] {
  const geltende = lote.filter(gilt);
  return geltende.length > 0 ? geltende : lote;
}
