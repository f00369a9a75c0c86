/** What is steered by ends with the arrival: from another harbour it would mislead. */
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { fahrtenAus } from '../../../logbuch/regeln/reisezeit.ts';
import type * as Seemann from '../../regeln/seemann/index.ts';

/** Nothing is written, so that it goes on where the arrival was the wrong button. */
const geltungDaten = abschnitt({
  async kreuzenJetzt(aktivitaetId: string): Promise<Seemann.Kreuzstand | null> {
    const stand = await this.kreuzenLesen(aktivitaetId);
    const vorbei = stand?.aktiv && (await angekommenSeit(this, aktivitaetId, stand.seitMs));
    return vorbei ? null : stand;
  },

  async steuerkursJetzt(aktivitaetId: string): Promise<Seemann.Steuerkurs | null> {
    const kurs = await this.steuerkursLesen(aktivitaetId);
    const gesetztMs = Date.parse(kurs?.geaendertAm ?? '');
    return kurs && !(await angekommenSeit(this, aktivitaetId, gesetztMs)) ? kurs : null;
  },
});

type GeltungDaten = typeof geltungDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends GeltungDaten {}
}

async function angekommenSeit(tuer: Daten, aktivitaetId: string, ms: number): Promise<boolean> {
  const [ereignisse, arten] = await Promise.all([
    tuer.ereignisStaende(aktivitaetId),
    tuer.ereignisartenListe(),
  ]);
  return fahrtenAus(ereignisse, arten, 'wasser').some(
    ({ beginnt, geschehen }) => !beginnt && Date.parse(geschehen) > ms,
  );
}
