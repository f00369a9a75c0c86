import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { mitKomma, runden } from '../../../kern/regeln/zahl.ts';
import type { FrischePosition } from '../../../kern/seiten/geraet/position.ts';
import type { Position } from '../../../routen/regeln/routen/index.ts';
import type { Kachelvorrat } from '../../daten/ersatzkachel.ts';
import { aufRoute, type Routenlage, verspaetungMin } from '../../regeln/karte/index.ts';
import type { Karteninhalt, Kartenroute, Kartenwetter } from '../../regeln/kartendaten.ts';
import { standard, type Wahl } from '../../regeln/kartenEreignisse.ts';
import type { Kachelzaehler } from './kachelschicht.ts';

export interface Kartenoptionen {
  readonly ablage: Kachelvorrat;
  readonly kd: Karteninhalt;
  readonly zurueck?: string;
  readonly beiZurueck?: () => void;
  /** The addresses of the offline map, and of the page that brings route and weather. */
  readonly offline?: string;
  readonly routeSeite?: string;
  /** The weather points for a delay in minutes. */
  readonly wetterNeu?: (versatzMin: number) => Promise<Wetterzeilen | null>;
  readonly wetterJetzt?: () => Promise<Ergebnis<{ text: string }>>;
  readonly neuLaden?: () => Promise<Karteninhalt | null>;
  /** Stands in place of the position while there is none. */
  readonly gpsText?: () => string;
  /** Where on the route a position lies, by the way so far; without this option the nearest leg counts. */
  readonly stelle?: (route: Kartenroute, position: Position) => Routenlage | null;
  readonly wahlSpeichern?: Wahlspeicher;
  /** Inside another page, which brings its own way back among its buttons. */
  readonly eingebettet?: boolean;
  readonly eingebettetKnoepfe?: readonly Kartenknopf[];
  readonly positionTitel?: string;
  /** The trip is over: where its reader is now says nothing about it. */
  readonly vergangen?: boolean;
  readonly startZoom?: number;
}

export type Wetterzeilen = Pick<Kartenwetter, 'zeilen' | 'versatzMin'>;

export interface Wahlspeicher {
  aktivitaet(wahl: Wahl): Promise<unknown>;
  generell(wahl: Wahl): Promise<unknown>;
}

export type Kartenknopf =
  | { readonly element: HTMLElement }
  | { readonly text: string; readonly href: string }
  | { readonly text: string; readonly beiTipp: () => void };

/** What the parts of one view share. Choice and switches outlive new data, but not the view. */
export interface Zustand {
  readonly opt: Kartenoptionen;
  readonly zaehler: Kachelzaehler;
  kd: Karteninhalt;
  position: FrischePosition | null;
  folgen: boolean;
  wahl: Wahl;
  eigeneWahl: boolean;
  wetterpunkte: boolean;
  wechselpunkte: boolean;
}

/** Further from the route than this, it says nothing about where the vehicle is. */
export const NAH_DER_ROUTE_KM = 3;

export function anfangszustand(opt: Kartenoptionen): Zustand {
  return {
    opt,
    zaehler: { lokal: 0, netz: 0, fehlt: 0 },
    kd: opt.kd,
    position: null,
    folgen: !opt.vergangen,
    wahl: opt.kd.wahl?.wirksam ?? standard(),
    eigeneWahl: opt.kd.wahl?.eigene ?? false,
    wetterpunkte: true,
    wechselpunkte: true,
  };
}

export function routenlage({ opt, kd: { route }, position }: Zustand): Routenlage | null {
  if (!route || !position) return null;
  if (opt.stelle) return opt.stelle(route, position);
  return aufRoute(route.punkte, position.breite, position.laenge);
}

export function verspaetung(z: Zustand, jetztMs: number): number | null {
  return verspaetungMin({ ...z.kd.route, position: routenlage(z), jetztMs });
}

export function kmText(km: number): string {
  return mitKomma(runden(km, 1));
}
