import { abschnitt } from '../../kern/daten/daten.ts';
import { DB_VERSION } from '../../kern/daten/speicher/index.ts';
import { VERSION } from '../../kern/regeln/programm/version.ts';
import { lokaleDatumZeit } from '../../kern/regeln/zeit.ts';
import * as Sicherung from '../regeln/sicherung/index.ts';
import { einpacken } from '../regeln/sicherungsbestand.ts';
import type { Sicherungskopf } from '../regeln/sicherungskopf.ts';
import { jeZaehltabelle, type Zahlen } from '../regeln/zaehltabellen.ts';

export interface FertigeSicherung {
  /** The file. It refers to the stored contents instead of copying them. */
  readonly bytes: Blob;
  readonly name: string;
  readonly groesse: number;
  readonly zahlen: Zahlen;
  /** How many contents of files are in it. */
  readonly dateien: number;
  /** How many records of files had no content to take along. */
  readonly ohneInhalt: number;
  readonly mitDateien: boolean;
  readonly verschluesselt: boolean;
  readonly erstelltAm: string;
}

export const sichernDaten = abschnitt({
  /** Puts all data into one file. It counts as a backup only once the user has given it out. */
  async sicherungErzeugen({
    mitDateien = false,
    schluessel = '',
  }: {
    readonly mitDateien?: boolean;
    readonly schluessel?: string;
  } = {}): Promise<FertigeSicherung> {
    // On a full device a backup matters most.
    await this.vorbereitenWennPlatz(() => this.abgleichLueckenNennen());
    const bestand = await this.speicher.alleTabellen();
    const { tabellen, inhalte, ohneInhalt } = einpacken(bestand, mitDateien);
    const erstelltAm = this.jetzt();
    const kopf: Sicherungskopf = {
      format: Sicherung.FORMAT,
      app: VERSION,
      dbVersion: DB_VERSION,
      erstelltAm,
      mitDateien,
      tabellen,
      zaehlung: Object.fromEntries(
        Object.entries(tabellen).map(([tabelle, saetze]) => [tabelle, saetze.length]),
      ),
    };
    const bytes = await Sicherung.bauen(kopf, inhalte, schluessel);
    return {
      bytes,
      name: dateiname(erstelltAm),
      groesse: bytes.size,
      zahlen: jeZaehltabelle((tabelle) => tabellen[tabelle]?.length ?? 0),
      dateien: inhalte.length,
      ohneInhalt,
      mitDateien,
      verschluesselt: schluessel !== '',
      erstelltAm,
    };
  },
});

type SichernDaten = typeof sichernDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SichernDaten {}
}

function dateiname(erstelltAm: string): string {
  const zeit = lokaleDatumZeit(erstelltAm).replace('T', '_').replace(':', '-');
  return `Drovalin-Sicherung_${zeit}.dvsicherung`;
}
