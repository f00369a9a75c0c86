import { abschnitt } from '../../kern/daten/daten.ts';
import { istZahl } from '../../kern/regeln/zahl.ts';
import { zeitmarkeVon } from '../../logbuch/regeln/reisezeit.ts';
import type { Sichtung } from '../regeln/fahrt/index.ts';

/** The departure with which a vehicle is under way. */
export interface Abfahrt {
  readonly id: string;
  /** It was tapped on this device, or this one is known to go along. */
  readonly anBord: boolean;
  /** Where and when it was, if that was noted. */
  readonly wo: Sichtung | null;
}

const anBordDaten = abschnitt({
  async abfahrtJetzt(fahrzeugId: string): Promise<Abfahrt | null> {
    const ereignis = await this.offeneAbfahrt(fahrzeugId);
    if (!ereignis) return null;
    const { id, aktivitaetId, abschnittId } = ereignis;
    const staende = await this.ereignisStaende(aktivitaetId, abschnittId);
    const stand = staende.find(({ objekt }) => objekt.id === id);
    if (!stand) return null;
    const { geraetId, breite, laenge } = stand.aktuell.werte;
    const hier = !geraetId || geraetId === (await this.geraetKennung());
    const zeitMs = Date.parse(zeitmarkeVon(stand).geschehen);
    return {
      id,
      anBord: hier || (await this.einstellungLesen('geraet'))?.anBord === id,
      wo: istZahl(breite) && istZahl(laenge) ? { breite, laenge, zeitMs } : null,
    };
  },

  /** This device goes along until the vehicle arrives. */
  async anBordMerken(abfahrtId: string): Promise<void> {
    await this.rcSchreiben({ anBord: abfahrtId });
  },
});

type AnBordDaten = typeof anBordDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AnBordDaten {}
}

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    /** The newest departure of which this device is known to be aboard. */
    readonly anBord?: string;
  }
}
