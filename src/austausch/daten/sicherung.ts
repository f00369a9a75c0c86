import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { DATEI_TABELLEN } from '../../kern/regeln/tabellen.ts';
import {
  type Erinnerung,
  erinnerung,
  SICHERUNG_STANDARD,
  type SicherungDokument,
  type SicherungInfo,
} from '../regeln/erinnerung.ts';
import { jeZaehltabelle, ZAEHL_TABELLEN, type Zahlen } from '../regeln/zaehltabellen.ts';

/** The device's numbers of records, and of files with the size that they state together. */
export type Geraetezahlen = Zahlen & { readonly dateien: number; readonly dateiBytes: number };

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
    await nacheinander('sicherung', async () => {
      const bisher = await this.einstellungLesen('sicherung');
      await this.einstellungSchreiben({ ...SICHERUNG_STANDARD, ...bisher, ...aenderung });
    });
  },

  /** Asked with every main menu, so it only counts. */
  async sicherungErinnerung(): Promise<Erinnerung> {
    return erinnerung(await this.sicherungInfo(), this.heute());
  },

  async sicherungZahlen(): Promise<Geraetezahlen> {
    const [anzahlen, dateien] = await Promise.all([
      Promise.all(ZAEHL_TABELLEN.map(([tabelle]) => this.speicher.anzahl(tabelle))),
      Promise.all(DATEI_TABELLEN.map((tabelle) => this.speicher.alle(tabelle))),
    ]);
    const groessen = dateien.flat().map(({ groesse }) => groesse || 0);
    return {
      ...jeZaehltabelle((_, stelle) => anzahlen[stelle] ?? 0),
      dateien: groessen.length,
      dateiBytes: groessen.reduce((summe, groesse) => summe + groesse, 0),
    };
  },
});

type SicherungDaten = typeof sicherungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SicherungDaten {}
}
