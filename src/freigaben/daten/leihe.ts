import type { Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Tabelle } from '../../kern/regeln/tabellen.ts';
import { leihInfo } from '../regeln/leihe.ts';

const LEIHE_ZU_ENDE =
  'Die Leihe dieses Fahrzeugs ist zu Ende. Online-Checks gibt es nur, solange die Freigabe gilt. Du kannst alles weiter lesen.';

/** Borrowed vehicles, and the guards by which the records of their owner refuse changes. */
const leihDaten = abschnitt({
  leihInfo,

  /** Those whose lending has ended too. */
  async leihFahrzeuge(): Promise<Fahrzeugstand[]> {
    return (await this.fahrzeugListe({ alle: true })).filter(({ fahrzeug }) => fahrzeug.geliehen);
  },

  async vomBesitzer(tabelle: Tabelle, id: string): Promise<boolean> {
    const satz = await this.speicher.holen(tabelle, id);
    return Boolean(satz && Reflect.get(satz, 'vomBesitzer'));
  },

  /** Whether the borrower may enter something for the owner today. */
  async leihSchreibbar(fahrzeugId: string): Promise<boolean> {
    const leihe = leihInfo(await this.speicher.holen('fahrzeuge', fahrzeugId));
    if (!leihe || leihe.beendet || leihe.rechte !== 'mitnutzen') return false;
    return !leihe.ab || this.heute() >= leihe.ab;
  },

  /** The lending through which an online check of the vehicle runs. */
  async leihCheckWeg(
    fahrzeugId: string,
  ): Promise<{ freigabeId: string | null } | { fehler: string }> {
    const leihe = leihInfo(await this.speicher.holen('fahrzeuge', fahrzeugId));
    return leihe?.beendet ? { fehler: LEIHE_ZU_ENDE } : { freigabeId: leihe?.freigabeId ?? null };
  },
});

type LeihDaten = typeof leihDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LeihDaten {}
}
