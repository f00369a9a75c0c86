/*
 * Builds the box with the map of where a watched vehicle was left. The caller gets an empty
 * element and a start function, and start has to run after the element is in the page. It loads
 * the map module, reads what is planned around the vehicle, and swaps the finished map into the
 * box. A failure on the way puts a help text there instead.
 */
import type { Karteninhalt } from '../../../karte/regeln/kartendaten.ts';
import { ablage } from '../../../karte/seiten/ablage.ts';
import { aufbauen, bausteinLaden } from '../../../karte/seiten/kartenansicht/index.ts';
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Bewacht, Wachart } from '../../regeln/wache/index.ts';

/** Where the vehicle was left. The box is filled once it stands in the page. */
export function wacheOrtKarte({ art, wachepos }: Bewacht, aktId: string) {
  const element = h('div', { class: 'wache-karte' });
  return { element, start };

  async function start(): Promise<void> {
    try {
      await bausteinLaden();
      const reise = await reiseAufKarte(aktId, art);
      const karte = aufbauen({
        ablage: ablage(),
        kd: { ...reise, weg: null },
        eingebettet: true,
        eingebettetKnoepfe: [],
        positionTitel: 'Abstellort',
        startZoom: 15,
        routeSeite: `#/aktivitaet/${enc(aktId)}/route`,
        gpsText: () => 'Abstellort',
      });
      // Loading and reading take time, and the page may have been left meanwhile. The map is then
      // neither shown nor started.
      if (!element.isConnected) return;
      if ('fehler' in karte) {
        element.replaceChildren(hilfe(karte.fehler));
        return;
      }
      element.replaceChildren(karte.element);
      beimVerlassen(() => karte.zerstoeren());
      karte.position({ ...wachepos, genauigkeit: null });
      karte.start();
    } catch {
      element.replaceChildren(hilfe('Die Karte konnte nicht geladen werden.'));
    }
  }
}

/** What is planned around the vehicle. Its place is shown even where that cannot be read. */
export async function reiseAufKarte(aktId: string, art: Wachart): Promise<Karteninhalt> {
  const kd = await daten()
    .kartenDaten(aktId)
    .catch(() => null);
  if (kd?.ok) return kd;
  // With no usable answer, the kind of watch decides: 'anker' gives 'wasser', anything else
  // 'land', with no places and no events.
  const welt = art === 'anker' ? 'wasser' : 'land';
  return { aktivitaet: { id: aktId, welt }, planOrte: [], ereignisse: [] };
}
