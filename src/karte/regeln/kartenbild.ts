/** The map of a trip or of one of its days as a picture for documents: what goes on it, and where. */
import { datum, zeitpunkt } from '../../kern/regeln/hilfen/index.ts';
import { lokalesDatum } from '../../kern/regeln/zeit.ts';
import type { Position } from '../../routen/regeln/routen/punkt.ts';
import * as Karte from './karte/index.ts';
import { alsPaar, type Kartendaten, type Karteninhalt, type Kartenort } from './kartendaten.ts';
import { aussehen, filtern } from './kartenEreignisse.ts';

type Linie = readonly (readonly [breite: number, laenge: number])[];

export interface Bildmarke extends Position {
  /** One to three characters. */
  readonly symbol: string;
  readonly farbe: string;
}

export interface Bildinhalt {
  readonly titel?: string;
  readonly route?: Linie | null;
  readonly wegStuecke?: readonly Linie[];
  readonly planOrte?: readonly Kartenort[];
  readonly marker?: readonly Bildmarke[];
  readonly see?: boolean;
  /** How near the picture may come: a trip needs its surroundings. */
  readonly maxZoom?: number;
}

export interface Bilddaten extends Required<Omit<Bildinhalt, 'maxZoom'>> {
  readonly ok: true;
  /** How many of the marked events have their position from the GPS, and how many have not. */
  readonly auto: number;
  readonly hand: number;
  readonly welt: string;
}

export interface KeinBild {
  readonly ok: false;
  readonly grund: string;
}

/** The part of the world that a picture shows; `links` and `oben` in pixels of the whole map. */
export interface Bildausschnitt {
  readonly z: number;
  readonly links: number;
  readonly oben: number;
  readonly breite: number;
  readonly hoehe: number;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Datei {
    /** A picture of a map. It lies among the photos of events and belongs to none. */
    readonly kartenbild?: true;
    readonly hatHintergrund?: boolean;
    readonly beschriftung?: string;
    /** What was hidden when it was drawn, and so is not on it. */
    readonly verborgen?: readonly string[];
  }
}

const AEQUATOR_KM = 40_075;
const MAX_ZOOM = 15;
/** What is drawn keeps this share of the picture; the rest is for the badges and the labels. */
const FUELLUNG = 0.82;

export function kartenbildId(aktivitaetId: string, tagId?: string | null): string {
  return `kb-${aktivitaetId}-${tagId || 'reise'}`;
}

export function kartenbildKennung(aktivitaetId: string, tagId?: string | null): string {
  return `karte:${aktivitaetId}:${tagId || 'reise'}`;
}

export function bilddaten(kd: Kartendaten, titel = kd.aktivitaet.name): Bilddaten {
  const { route, planOrte, wahl, aktivitaet } = kd;
  const gezeigte = filtern(kd.ereignisse, wahl.wirksam);
  const auto = gezeigte.filter(({ positionQuelle }) => positionQuelle === 'gps').length;
  return {
    ok: true,
    titel,
    route: route && route.punkte.length >= 2 ? route.punkte.map(alsPaar) : null,
    wegStuecke: Karte.wegStuecke(kd.weg),
    planOrte,
    marker: gezeigte.map(({ breite, laenge, artName }) => {
      const { symbol, farbe } = aussehen(artName);
      return { breite, laenge, symbol, farbe };
    }),
    see: aktivitaet.welt === 'wasser' && Boolean(wahl.wirksam.seezeichen),
    auto,
    hand: gezeigte.length - auto,
    welt: aktivitaet.welt,
  };
}

/** Events and way of one date, with the route and the places planned for it. */
export function tagesbilddaten(
  kd: Kartendaten,
  tag: { readonly nr: number; readonly datum: string },
  geplant: Pick<Karteninhalt, 'route' | 'planOrte'> | null,
): Bilddaten {
  const punkte = kd.weg.punkte.filter(([, , s]) => lokalesDatum(s * 1000) === tag.datum);
  const desTages = {
    ...kd,
    route: geplant?.route ?? null,
    planOrte: geplant?.planOrte ?? [],
    ereignisse: kd.ereignisse.filter((ereignis) => ereignis.datum === tag.datum),
    weg: { punkte, verworfen: 0 },
  };
  return bilddaten(desTages, `Tag ${tag.nr || ''}, ${datum(tag.datum)}`);
}

export function beschriftung({ auto, hand }: Bilddaten, quelle: string | null, jetzt: string) {
  return [
    `Karte vom ${zeitpunkt(jetzt)} Uhr.`,
    auto + hand > 0
      ? `Positionen der Ereignisse: ${auto} automatisch (GPS), ${hand} von Hand.`
      : 'Keine Ereignisse mit Position.',
    quelle ? `${quelle}.` : 'Ohne Kartenhintergrund (kein Internet, keine Offline-Karte).',
    'Informationskarte, keine amtliche Karte.',
  ].join(' ');
}

/** The closest section that holds everything; nothing when there is nothing to show. */
export function bildausschnitt(
  { route, wegStuecke = [], planOrte = [], marker = [], maxZoom = MAX_ZOOM }: Bildinhalt,
  breite: number,
  hoehe: number,
): Bildausschnitt | null {
  const rahmen = Karte.grenzen([
    ...[route ?? [], ...wegStuecke].flat().map(([b, l]) => ({ breite: b, laenge: l })),
    ...planOrte,
    ...marker,
  ]);
  if (!rahmen) return null;
  const a = Karte.kachelKomma(rahmen.nord, rahmen.west, 0);
  const b = Karte.kachelKomma(rahmen.sued, rahmen.ost, 0);
  const weltPx = FUELLUNG * Math.min(breite / (b.x - a.x), hoehe / (b.y - a.y));
  const z = Math.max(0, Math.min(maxZoom, Math.floor(Math.log2(weltPx / Karte.KACHEL_PX))));
  const rand = (von: number, bis: number, px: number) =>
    Math.round(((von + bis) * Karte.KACHEL_PX * 2 ** z - px) / 2);
  return { z, links: rand(a.x, b.x, breite), oben: rand(a.y, b.y, hoehe), breite, hoehe };
}

export function imBild({ z, links, oben }: Bildausschnitt, breite: number, laenge: number) {
  const { x, y } = Karte.kachelKomma(breite, laenge, z);
  return [x * Karte.KACHEL_PX - links, y * Karte.KACHEL_PX - oben] as const;
}

export function bildkacheln({ z, links, oben, breite, hoehe }: Bildausschnitt): Karte.Kachel[] {
  const nummern = (von: number, px: number) => {
    const erste = Math.floor(von / Karte.KACHEL_PX);
    return Array.from(
      { length: Math.ceil((von + px) / Karte.KACHEL_PX) - erste },
      (_, i) => erste + i,
    );
  };
  return nummern(links, breite)
    .flatMap((x) => nummern(oben, hoehe).map((y) => ({ z, x, y })))
    .filter(Karte.aufDerKarte);
}

/** A round distance and how long it is in the middle of the picture, up to a fifth of its width. */
export function massstab({ z, oben, breite, hoehe }: Bildausschnitt): { km: number; px: number } {
  const weltPx = Karte.KACHEL_PX * 2 ** z;
  const kmJePx = AEQUATOR_KM / weltPx / Math.cosh(Math.PI * (1 - (2 * oben + hoehe) / weltPx));
  const hoechstens = (kmJePx * breite) / 5;
  const zehner = 10 ** Math.floor(Math.log10(hoechstens));
  const km = zehner * ([5, 2].find((mal) => mal * zehner <= hoechstens) ?? 1);
  return { km, px: km / kmJePx };
}
