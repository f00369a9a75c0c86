/*
 * Fetches the service's file list page by page into one map, keyed by table and id, for a run to
 * compare with what the device holds. A page that fails rejects the whole call, so a partial list
 * is never taken for the full one.
 */
import type { Daten } from '../../../kern/daten/daten.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import { schluessel } from '../../regeln/abgleich.ts';
import { dienstFrage, KEINE_ANTWORT } from '../dienstfrage.ts';

/** A file as the service lists it. */
export interface Dienstdatei {
  readonly groesse: number;
  readonly verschluesselt: boolean;
  /** Another one with each package of positions. */
  readonly am: string | null;
}

/** All files of the service after a place in its list. */
export async function listeLesen(tuer: Daten, nach: string): Promise<Map<string, Dienstdatei>> {
  const liste = new Map<string, Dienstdatei>();
  for (let ab = nach; ; ) {
    const pfad = `/datei/liste?nach=${encodeURIComponent(ab)}`;
    const { dateien, weiter, nach: naechstes } = await dienstFrage(tuer, 'GET', pfad);
    // A page that promises more must name a new place. Without this check, a place equal to `ab`
    // would ask for the same page for ever.
    const stehtStill = weiter && (typeof naechstes !== 'string' || naechstes === ab);
    if (!Array.isArray(dateien) || stehtStill) throw new Error(KEINE_ANTWORT);
    for (const datei of dateien.filter(istTafel)) {
      const { tabelle, id, groesse, verschluesselt, am } = datei;
      liste.set(schluessel(String(tabelle), String(id)), {
        groesse: Number(groesse),
        verschluesselt: verschluesselt === true,
        am: typeof am === 'string' ? am : null,
      });
    }
    if (!weiter) return liste;
    ab = String(naechstes);
  }
}
