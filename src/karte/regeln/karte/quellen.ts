/** Where tiles come from and how they are named. A change of source is made here alone. */
import {
  KACHEL_NACHWEIS,
  KACHELSERVER,
  SEEZEICHEN_NACHWEIS,
  SEEZEICHENSERVER,
} from '../../../kern/regeln/programm/bau.ts';

export interface Kachel {
  readonly z: number;
  readonly x: number;
  readonly y: number;
  /** Sea marks: a transparent layer above the streets. */
  readonly ebene?: 'see';
}

export const KACHEL_PX = 256;

/** Its limits are hard and hold for the sea marks too: the default server is meant for light use. */
export const QUELLE = {
  name: 'OpenStreetMap, Standard-Kacheln',
  url: `${KACHELSERVER}/{z}/{x}/{y}.png`,
  nachweis: '© OpenStreetMap-Mitwirkende',
  nachweisLink: KACHEL_NACHWEIS,
  minZoom: 2,
  maxZoom: 19,
  kachelBytes: 20_000,
  maxKacheln: 300,
  parallel: 2,
  pauseMs: 250,
} as const;

export const SEE_QUELLE = {
  name: 'OpenSeaMap, Seezeichen',
  url: `${SEEZEICHENSERVER}/seamark/{z}/{x}/{y}.png`,
  nachweis: '© OpenSeaMap-Mitwirkende',
  nachweisLink: SEEZEICHEN_NACHWEIS,
  minZoom: 9,
  maxZoom: 18,
} as const;

export function kachelUrl(z: number, x: number, y: number): string {
  return eingesetzt(QUELLE.url, { z, x, y });
}

export function seeKachelUrl(z: number, x: number, y: number): string {
  return eingesetzt(SEE_QUELLE.url, { z, x, y });
}

export function kachelKey(z: number, x: number, y: number): string {
  return `${z}/${x}/${y}`;
}

export function urlVon({ z, x, y, ebene }: Kachel): string {
  return ebene === 'see' ? seeKachelUrl(z, x, y) : kachelUrl(z, x, y);
}

export function keyVon({ z, x, y, ebene }: Kachel): string {
  return `${ebene === 'see' ? 'see/' : ''}${kachelKey(z, x, y)}`;
}

/** Keys come back with a backup; one that names no tile has no address. */
export function urlZuKey(key: string): string | null {
  const [, see, z, x, y] = /^(see\/)?(\d+)\/(\d+)\/(\d+)$/.exec(key) ?? [];
  return z ? (see ? seeKachelUrl : kachelUrl)(Number(z), Number(x), Number(y)) : null;
}

export function seeKacheln(kacheln: readonly Kachel[]): Kachel[] {
  return kacheln
    .filter(({ z }) => z >= SEE_QUELLE.minZoom && z <= SEE_QUELLE.maxZoom)
    .map(({ z, x, y }) => ({ z, x, y, ebene: 'see' }));
}

function eingesetzt(vorlage: string, { z, x, y }: Kachel): string {
  return vorlage.replace('{z}', `${z}`).replace('{x}', `${x}`).replace('{y}', `${y}`);
}
