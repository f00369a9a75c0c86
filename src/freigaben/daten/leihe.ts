import { istVerkauft, TEXT_ABGEGEBEN } from '../../fahrzeuge/regeln/abgabe.ts';
import type { Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Tabelle } from '../../kern/regeln/tabellen.ts';
import { neuester } from '../../kern/regeln/verlauf.ts';
import { alsTafel, alsText } from '../../kern/regeln/werte.ts';
import {
  istEigenes,
  leihInfo,
  TEXT_LEIHE_VORBEI,
  TEXT_VOM_BESITZER,
  TEXT_VOR_DER_LEIHE,
} from '../regeln/leihe.ts';
import { darfMitnutzen, leiheVorbei, vorDerLeihe } from '../regeln/leihzeit.ts';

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

  /**
   * Why nothing more can be entered on a vehicle, or on what belongs to it: it is sold, or its lending is
   * over. Costs go on: the invoice of a sold one comes late, and those of a trip are counted when the
   * borrowed one is back.
   */
  async nurLesbar(
    tabelle: Tabelle,
    id: string,
    { kosten = tabelle === 'kosten' } = {},
  ): Promise<Meldungen | null> {
    const fahrzeug = await this.fahrzeugZu(tabelle, id);
    if (istVerkauft(fahrzeug)) return kosten ? null : { allgemein: TEXT_ABGEGEBEN };
    if (!leiheVorbei(fahrzeug, this.heute())) return null;
    const posten = tabelle === 'kosten' ? neuester(await this.verlaufVon('kosten', id)) : null;
    return posten?.werte['aktivitaetId'] ? null : { allgemein: TEXT_LEIHE_VORBEI };
  },

  /** Why a record can't be changed here: for that reason, or because it is the owner's. */
  async leihSperre(tabelle: Tabelle, id: string): Promise<Meldungen | null> {
    const vorbei = await this.nurLesbar(tabelle, id);
    if (vorbei) return vorbei;
    return (await this.vomBesitzer(tabelle, id)) ? { allgemein: TEXT_VOM_BESITZER } : null;
  },

  /** Whether the borrower may enter something for the owner today. */
  async leihSchreibbar(fahrzeugId: string): Promise<boolean> {
    return darfMitnutzen(await this.speicher.holen('fahrzeuge', fahrzeugId), this.heute());
  },

  /** What the borrower has to know before he changes something that he made in an earlier lending. */
  async leihHinweis(
    tabelle: 'komponenten' | 'kosten' | 'nachweise' | 'vorgaenge',
    id: string,
  ): Promise<string | null> {
    const fahrzeug = await this.fahrzeugZu(tabelle, id);
    if (!fahrzeug || !darfMitnutzen(fahrzeug, this.heute())) return null;
    const satz = await this.speicher.holen(tabelle, id);
    if (!satz || !vorDerLeihe(fahrzeug, satz.erstelltAm)) return null;
    const { komponenteId } =
      tabelle === 'kosten'
        ? (neuester(await this.verlaufVon(tabelle, id))?.werte ?? {})
        : alsTafel(satz);
    const teil = await this.speicher.holen('komponenten', alsText(komponenteId));
    // What hangs on a part of his own never went home.
    return teil && istEigenes(teil) ? null : TEXT_VOR_DER_LEIHE;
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
