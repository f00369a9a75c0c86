import type { Coords, DoneCallback, GridLayer } from 'leaflet';
import { dateiAdresse } from '../../../kern/seiten/dateien/dateiadresse.ts';
import { h } from '../../../kern/seiten/h.ts';
import { gespeicherterLink } from '../../../kern/seiten/verweis.ts';
import { ersatzkachel, type Kachelvorrat } from '../../daten/ersatzkachel.ts';
import { KACHEL_PX, type Kachel, QUELLE, SEE_QUELLE, urlVon } from '../../regeln/karte/index.ts';
import type { Leaflet } from './baustein.ts';

/** Street tiles that came from the device, were asked of the network, and are missing. */
export interface Kachelzaehler {
  lokal: number;
  netz: number;
  fehlt: number;
}

/** The place of one tile on the map, for as long as the widget shows it. */
interface Platz {
  readonly element: HTMLElement;
  readonly kachel: Kachel;
  readonly vorbei: AbortSignal;
}

/** With one bar of signal a request neither answers nor fails. */
const GEDULD_MS = 1500;

/** Takes every tile from the device first and from the network second. */
export function kachelSchicht(
  L: Leaflet,
  ablage: Kachelvorrat,
  zaehler: Kachelzaehler,
  beiAenderung?: (() => void) | null,
  see = false,
): GridLayer {
  const { minZoom, maxZoom, nachweis, nachweisLink } = see ? SEE_QUELLE : QUELLE;
  const offene = new WeakMap<HTMLElement, AbortController>();
  const zaehlen = (was: keyof Kachelzaehler) => {
    if (see) return;
    zaehler[was]++;
    // A tile from the device takes back a warning that missing ones have raised.
    if (was !== 'netz' && zaehler.fehlt > 0) beiAenderung?.();
  };

  class Schicht extends L.GridLayer {
    override createTile({ z, x, y }: Coords, fertig: DoneCallback): HTMLElement {
      const element = h('div', { class: 'kv-kachel' });
      const ende = new AbortController();
      offene.set(element, ende);
      const kachel: Kachel = see ? { z, x, y, ebene: 'see' } : { z, x, y };
      fuellen({ element, kachel, vorbei: ende.signal }, ablage, zaehlen).finally(() => {
        if (!ende.signal.aborted) fertig(undefined, element);
      });
      return element;
    }
  }

  return new Schicht({
    minZoom,
    maxZoom,
    noWrap: true,
    tileSize: KACHEL_PX,
    zIndex: see ? 5 : 1,
    attribution: gespeicherterLink(nachweisLink, nachweis).outerHTML,
  }).on('tileunload', ({ tile }) => offene.get(tile)?.abort());
}

async function fuellen(
  platz: Platz,
  ablage: Kachelvorrat,
  zaehlen: (was: keyof Kachelzaehler) => void,
): Promise<void> {
  const blob = await ablage.blob(urlVon(platz.kachel)).catch(() => null);
  if (platz.vorbei.aborted) return;
  zaehlen(blob ? 'lokal' : 'netz');
  const geladen = await (blob ? ausDemGeraet(platz, blob) : ausDemNetz(platz, ablage, zaehlen));
  if (!geladen && !platz.vorbei.aborted) zaehlen('fehlt');
}

async function ausDemGeraet(platz: Platz, blob: Blob): Promise<boolean> {
  const adresse = dateiAdresse(blob);
  return bildLaden(platz, adresse).finally(() => URL.revokeObjectURL(adresse));
}

/** A stand-in lies under the picture, which covers it if it comes after all. */
async function ausDemNetz(
  platz: Platz,
  ablage: Kachelvorrat,
  zaehlen: (was: 'lokal') => void,
): Promise<boolean> {
  const antwort = bildLaden(platz, urlVon(platz.kachel));
  if (platz.kachel.ebene === 'see' || (await rechtzeitig(antwort))) return antwort;
  const ersatz = platz.vorbei.aborted ? null : await ersatzkachel(ablage, platz.kachel);
  if (!ersatz) return antwort;
  platz.element.prepend(ersatz);
  zaehlen('lokal');
  return true;
}

function bildLaden({ element, vorbei }: Platz, adresse: string): Promise<boolean> {
  return new Promise((ende) => {
    const aufgeben = () => {
      bild.removeAttribute('src');
      bild.remove();
      ende(false);
    };
    const bild = h('img', {
      alt: '',
      role: 'presentation',
      referrerpolicy: 'strict-origin-when-cross-origin',
      onload: () => ende(true),
      onerror: aufgeben,
      src: adresse,
    });
    vorbei.addEventListener('abort', aufgeben);
    element.append(bild);
  });
}

function rechtzeitig(antwort: Promise<boolean>): Promise<boolean> {
  return new Promise((ende) => {
    const uhr = setTimeout(ende, GEDULD_MS, false);
    antwort.then(ende).finally(() => clearTimeout(uhr));
  });
}
