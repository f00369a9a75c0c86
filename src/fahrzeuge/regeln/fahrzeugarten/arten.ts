import type { Werte } from '../../../kern/regeln/werte.ts';
import {
  ANHAENGER,
  BOOT,
  BOOTSTRAILER,
  type Feldliste,
  FLUGZEUG,
  LAND,
  LAND_PKW,
  LAND_WOHNMOBIL,
  MOTORRAD,
} from './feldlisten.ts';

export type Welt = 'land' | 'wasser' | 'luft';

/** The field whose value identifies a vehicle of a kind to the outside. */
export type Kennungsfeld = 'kennzeichen' | 'registriernummer';

/** A built-in node of the tree of vehicle kinds. Its identifier never changes. */
export interface Artvorlage {
  readonly id: string;
  readonly name: string;
  readonly welt: Welt;
  readonly eltern: string;
  readonly kennung?: Kennungsfeld;
  readonly felder: Feldliste;
  /** Values that a new vehicle of the kind starts with. */
  readonly vorgabe?: Werte;
  /** The node only orders the tree: no new vehicle can have it as its kind. */
  readonly gruppe?: boolean;
}

/** The identifier of the root, which stands above the worlds and is not a stored node. */
export const WURZEL = 'alle';

/** The three worlds, which a user can neither change nor delete. */
export const GRUPPEN_KNOTEN: readonly Artvorlage[] = [
  welt('land', 'Landfahrzeug'),
  welt('wasser', 'Wasserfahrzeug'),
  welt('luft', 'Luftfahrzeug'),
];

const GRUPPE = { gruppe: true };
const OHNE_ANTRIEB = { vorgabe: { antrieb: 'ohne' } };

/** The built-in kinds; their order is the order among siblings. */
export const ARTEN: readonly Artvorlage[] = [
  landart('auto', 'Auto', LAND_PKW),
  landart('motorrad', 'Motorrad', MOTORRAD),
  landart('transporter', 'Transporter', LAND),
  landart('lkw', 'Lkw', LAND),
  landart('wohnmobil', 'Wohnmobil', LAND_WOHNMOBIL),
  landart('wohnwagen', 'Wohnwagen', ANHAENGER, OHNE_ANTRIEB),
  landart('anhaenger', 'Anhänger', ANHAENGER, OHNE_ANTRIEB),
  landart('bootstrailer', 'Bootstrailer', BOOTSTRAILER, OHNE_ANTRIEB),
  bootsart('wasser', 'boot', 'Boot', GRUPPE),
  bootsart('boot', 'motorboot', 'Motorboot'),
  bootsart('boot', 'segelboot', 'Segelboot', GRUPPE),
  bootsart('segelboot', 'segelboot-monohull', 'Segelboot Monohull'),
  bootsart('segelboot', 'segelboot-katamaran', 'Segelboot Katamaran'),
  bootsart('segelboot', 'segelboot-jolle', 'Segelboot Jolle oder Kleinboot'),
  bootsart('boot', 'schlauchboot', 'Schlauchboot oder RIB'),
  bootsart('boot', 'jetski', 'Jetski'),
  bootsart('boot', 'hausboot', 'Hausboot'),
  bootsart('boot', 'beiboot', 'Beiboot oder Dinghy'),
  bootsart('boot', 'paddelboot', 'Paddel- oder Ruderboot', OHNE_ANTRIEB),
  bootsart('boot', 'wasser-sonstiges', 'Sonstiges Wasserfahrzeug'),
  {
    id: 'flugzeug',
    name: 'Flugzeug',
    welt: 'luft',
    eltern: 'luft',
    kennung: 'registriernummer',
    felder: FLUGZEUG,
  },
];

function welt(id: Welt, name: string): Artvorlage {
  return { id, name, welt: id, eltern: WURZEL, felder: [], gruppe: true };
}

type Besonderes = Pick<Artvorlage, 'gruppe' | 'vorgabe'>;

function landart(id: string, name: string, felder: Feldliste, mehr?: Besonderes): Artvorlage {
  return { id, name, welt: 'land', eltern: 'land', kennung: 'kennzeichen', felder, ...mehr };
}

function bootsart(eltern: string, id: string, name: string, mehr?: Besonderes): Artvorlage {
  return { id, name, welt: 'wasser', eltern, kennung: 'registriernummer', felder: BOOT, ...mehr };
}
