import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { hatStatus } from '../../fahrzeuge/regeln/status/index.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { gpsPunkt, zuUngenau } from '../../kern/regeln/ortung/gpspunkt.ts';
import { istZahl } from '../../kern/regeln/zahl.ts';
import { MINUTE_MS } from '../../kern/regeln/zeit.ts';
import { zeitmarkeVon } from '../../logbuch/regeln/reisezeit.ts';
import type { Ereignisstand } from '../../logbuch/regeln/saetze.ts';
import type { Sichtung } from '../regeln/fahrt/index.ts';

/** The departure with which a vehicle is under way; of an aircraft also its landing, for it may fly on untapped. */
export interface Abfahrt {
  readonly id: string;
  readonly gelandet: boolean;
  /** It was tapped on this device, or nobody knows on which. */
  readonly hier: boolean;
  /** What is known, or was said, of another one; nothing if neither. */
  readonly anBord: boolean | null;
  readonly zeitMs: number;
  /** Where it was, if that is known well enough. */
  readonly wo: Sichtung | null;
}

const anBordDaten = abschnitt({
  async abfahrtJetzt({ aktivitaet, fahrzeug }: AktivitaetGeladen): Promise<Abfahrt | null> {
    const offene = await this.offeneAbfahrt(fahrzeug.id);
    const ereignis = hatStatus(fahrzeug.welt)
      ? offene
      : await this.letzterFlugeintrag(aktivitaet.id);
    if (!ereignis) return null;
    const { id, aktivitaetId, abschnittId } = ereignis;
    const staende = await this.ereignisStaende(aktivitaetId, abschnittId);
    const stand = staende.find(({ objekt }) => objekt.id === id);
    if (!stand) return null;
    const { geraetId, breite, laenge, positionGenauigkeit } = stand.aktuell.werte;
    const hier = !geraetId || geraetId === (await this.geraetKennung());
    const gesagt = (await this.einstellungLesen('geraet'))?.anBord;
    const zeitMs = getipptMs(stand);
    const wo =
      istZahl(breite) && istZahl(laenge)
        ? gpsPunkt({ breite, laenge, zeitMs, genauigkeit: positionGenauigkeit })
        : null;
    return {
      ...{ id, gelandet: id !== offene?.id, hier, zeitMs },
      anBord: hier || (gesagt?.abfahrtId === id ? gesagt.ja : null),
      wo: wo && !zuUngenau(wo) ? wo : null,
    };
  },

  /** Whether this device goes along until the vehicle arrives. */
  async anBordMerken(abfahrtId: string, ja: boolean): Promise<void> {
    await this.rcSchreiben({ anBord: { abfahrtId, ja } });
  },
});

/** An entry keeps the minute in which it happened, mostly that in which it was entered. */
function getipptMs(stand: Ereignisstand): number {
  const minuteMs = Date.parse(zeitmarkeVon(stand).geschehen);
  const eingegebenMs = Date.parse(stand.objekt.erstelltAm);
  return Math.min(Math.max(eingegebenMs, minuteMs), minuteMs + MINUTE_MS);
}

type AnBordDaten = typeof anBordDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AnBordDaten {}
}

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    /** The newest departure of which it is known whether this device goes along. */
    readonly anBord?: { readonly abfahrtId: string; readonly ja: boolean };
  }
}
