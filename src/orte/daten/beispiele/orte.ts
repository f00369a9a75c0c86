import { gelungen } from '../../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../../daten.ts';
import * as Ortssuche from '../../regeln/ortssuche.ts';

/** One item of the geocoder's answer: a place in Bavaria, unless the address says otherwise. */
export function fund(name: string, adresse: Record<string, unknown> = {}, lat = '50', lon = '11') {
  const address = { country: 'Deutschland', country_code: 'de', state: 'Bayern', ...adresse };
  return { osm_type: 'node', osm_id: 7, name, lat, lon, address };
}

export const FRANKREICH = { country: 'Frankreich', country_code: 'fr', state: 'Grand Est' };

export function treffer(...angaben: Parameters<typeof fund>): Ortssuche.Treffer {
  const [erster] = Ortssuche.kandidaten([fund(...angaben)]);
  if (!erster) throw new Error('no hit');
  return erster;
}

/** Creates a checked place and gives its identifier. */
export async function gepruefterOrt(tuer: Daten, ...angaben: Parameters<typeof fund>) {
  return gelungen(await tuer.ortAusTreffer(treffer(...angaben))).id;
}

/** An event of today; at the given position, or at none. */
export async function ereignis(
  tuer: Daten,
  aktivitaetId: string,
  art: string,
  position?: { breite: number; laenge: number },
): Promise<string> {
  await tuer.ereignisartenAusVorschlaegen();
  await tuer.wasserArtenSichern();
  return gelungen(await tuer.ereignisSchnell(aktivitaetId, art, { position })).id;
}

export const WESTEN = {
  art: 'ausruestung',
  bezeichnung: 'Westen',
  pflichtAusruestung: 'Rettungsweste',
};
