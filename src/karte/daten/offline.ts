/*
 * Plans the offline map of an activity and keeps a record of the tiles fetched for it. Planning
 * takes the points from the map data and computes the tiles from them; after fetching, the caller
 * reports the new keys, which are merged into one settings document per activity. Releasing
 * empties that document and returns the keys that may go. An emptied document and a missing one
 * both read as no offline map.
 */
import { NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { type Kachelplan, type KeinPlan, planung } from '../regeln/karte/index.ts';
import {
  KARTE_DOK,
  type Kartenpunkte,
  kartenpunkte,
  keysVon,
  type Offlinekarte,
} from '../regeln/kartenablage.ts';

/** Which tiles an activity needs and has fetched. The tiles themselves are the `Kartenablage`'s. */
const offlineDaten = abschnitt({
  async kartePunkte(aktivitaetId: string): Promise<Ergebnis & Kartenpunkte> {
    const kd = await this.kartenDaten(aktivitaetId);
    // A refusal also carries an empty list of points, so the result has the same fields either
    // way.
    return kd.ok ? { ok: true, ...kartenpunkte(kd) } : { ...kd, quelle: null, punkte: [] };
  },

  async kartePlanen(
    aktivitaetId: string,
    stufe: string,
  ): Promise<(Kachelplan | KeinPlan) & Partial<Pick<Kartenpunkte, 'quelle'>>> {
    const gefunden = await this.kartePunkte(aktivitaetId);
    if (!gefunden.ok) return { ok: false, grund: gefunden.fehler['allgemein'] ?? NICHT_GEFUNDEN };
    return { ...planung(gefunden.punkte, stufe), quelle: gefunden.quelle };
  },

  async karteInfo(aktivitaetId: string): Promise<Offlinekarte | null> {
    const dok = await this.einstellungLesen(`${KARTE_DOK}${aktivitaetId}`);
    const keys = keysVon(dok);
    // Releasing leaves a document without keys behind, so the number of keys decides, not whether
    // a document exists.
    return keys.length > 0 ? { ...(dok as Offlinekarte), keys } : null;
  },

  async karteMerken(
    aktivitaetId: string,
    stufe: string,
    neueKeys: readonly string[],
    neueBytes: number,
  ): Promise<{ ok: true; anzahl: number; bytes: number }> {
    const id = `${KARTE_DOK}${aktivitaetId}` as const;
    // Filled inside the callback and read after it, because the totals are known only once the
    // former document has been read.
    let summe = { anzahl: 0, bytes: 0 };
    await this.einstellungAendern(id, (bisher) => {
      const alteKeys = keysVon(bisher);
      // The set counts a tile fetched again only once: keys A and B, then B and C, make three.
      const keys = [...new Set([...alteKeys, ...neueKeys])];
      // Former bytes count only while there are former keys, and an unreadable number counts as 0,
      // so the sum never becomes NaN.
      const alteBytes = (alteKeys.length > 0 && Number(bisher?.['bytes'])) || 0;
      summe = { anzahl: keys.length, bytes: alteBytes + neueBytes };
      return { id, aktivitaetId, stufe, ...summe, geladenAm: this.jetzt(), keys };
    });
    return { ok: true, ...summe };
  },

  /** Gives the keys that no other activity needs; the caller deletes those tiles. */
  async karteFreigeben(aktivitaetId: string): Promise<{ ok: true; keys: string[] }> {
    const id = `${KARTE_DOK}${aktivitaetId}` as const;
    let keys: string[] = [];
    await this.einstellungAendern(id, async (bisher) => {
      if (!bisher) return null;
      const alle = await this.speicher.woBeginnt('einstellungen', 'id', KARTE_DOK);
      // The activity's own document is left out, or none of its keys would ever be free. If it
      // holds A and B and another activity holds B, only A is returned.
      const gebraucht = new Set(alle.filter((dok) => dok.id !== id).flatMap(keysVon));
      keys = keysVon(bisher).filter((key) => !gebraucht.has(key));
      return { id, aktivitaetId, keys: [], anzahl: 0, bytes: 0, geladenAm: this.jetzt() };
    });
    return { ok: true, keys };
  },
});

type OfflineDaten = typeof offlineDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends OfflineDaten {}
}
