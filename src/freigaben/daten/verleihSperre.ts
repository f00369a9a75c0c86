import { abschnitt } from '../../kern/daten/daten.ts';
import { belegtText } from '../regeln/belegung.ts';

/** Keeps the owner from planning with a vehicle that is lent out, without asking the network. */
const verleihSperreDaten = abschnitt({
  /** Nothing when the vehicle is free, otherwise the message. */
  async verleihSperre(werte: {
    readonly fahrzeugId: string;
    readonly vonDatum: string | null;
    readonly bisDatum: string | null;
  }): Promise<string | null> {
    const belegung = (await this.einstellungLesen('geraet'))?.verleihBelegung ?? [];
    const offene = belegung.filter(({ bis }) => bis >= this.heute());
    return belegtText(offene, werte.fahrzeugId, werte.vonDatum, werte.bisDatum);
  },
});

type VerleihSperreDaten = typeof verleihSperreDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends VerleihSperreDaten {}
}
