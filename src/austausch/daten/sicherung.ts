import { abschnitt } from '../../kern/daten/daten.ts';
import { DATEI_TABELLEN } from '../../kern/regeln/tabellen.ts';
import {
  type Erinnerung,
  erinnerung,
  SICHERUNG_STANDARD,
  type SicherungDokument,
  type SicherungInfo,
} from '../regeln/erinnerung.ts';
import { jeZaehltabelle, ZAEHL_TABELLEN, type Zahlen } from '../regeln/zaehltabellen.ts';

/** The files on this device and the size that they state together. */
export interface Dateiumfang {
  readonly dateien: number;
  readonly dateiBytes: number;
}

export type Geraetezahlen = Zahlen & Dateiumfang;

/** When the last backup was made, when to remind of the next, and what there is to back up. */
const sicherungDaten = abschnitt({
  async sicherungInfo(): Promise<SicherungInfo> {
    const [dokument, fahrzeuge, personen, tiere] = await Promise.all([
      this.einstellungLesen('sicherung'),
      this.speicher.anzahl('fahrzeuge'),
      this.speicher.anzahl('personen'),
      this.speicher.anzahl('tiere'),
    ]);
    const { letzteSicherung, erinnerungTage } = { ...SICHERUNG_STANDARD, ...dokument };
    return { letzte: letzteSicherung, erinnerungTage, hatDaten: fahrzeuge + personen + tiere > 0 };
  },

  async sicherungEinstellen(
    aenderung: Partial<Pick<SicherungDokument, 'letzteSicherung' | 'erinnerungTage'>>,
  ): Promise<void> {
    await this.einstellungAendern('sicherung', (bisher) => ({
      ...SICHERUNG_STANDARD,
      ...bisher,
      ...aenderung,
    }));
  },

  /** Asked with every main menu, so it only counts. */
  async sicherungErinnerung(): Promise<Erinnerung> {
    return erinnerung(await this.sicherungInfo(), this.heute());
  },

  async sicherungZahlen(): Promise<Geraetezahlen> {
    const [anzahlen, umfang] = await Promise.all([
      Promise.all(ZAEHL_TABELLEN.map(([tabelle]) => this.speicher.anzahl(tabelle))),
      this.sicherungUmfang(),
    ]);
    return { ...jeZaehltabelle((_, stelle) => anzahlen[stelle] ?? 0), ...umfang };
  },

  /** What a backup grows by when it takes the files along. */
  async sicherungUmfang(): Promise<Dateiumfang> {
    const { alle } = await this.dateienZaehlen(...DATEI_TABELLEN);
    return { dateien: alle.anzahl, dateiBytes: alle.bytes };
  },
});

type SicherungDaten = typeof sicherungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SicherungDaten {}
}
