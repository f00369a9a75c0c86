import { type Belegung, belegung } from '../regeln/belegung.ts';
import { type Absage, absage, istQuotaFehler, KEIN_PLATZ } from '../regeln/ergebnis.ts';
import type { DATEI_TABELLEN } from '../regeln/tabellen.ts';
import { abschnitt } from './daten.ts';
import type { Schreibeintrag } from './speicher/index.ts';

export interface Schreibweise {
  /** On a full device it goes on in memory. Nobody may be told that it is saved. */
  readonly auchOhnePlatz?: boolean | undefined;
}

type Dateitabelle = (typeof DATEI_TABELLEN)[number];

const platzDaten = abschnitt({
  /** Writes a batch with a file in it. A full device is a refusal that the user can act on. */
  async speichernWennPlatz(eintraege: readonly Schreibeintrag[], rat = ''): Promise<Absage | null> {
    try {
      await this.speicher.mehrereSpeichern(eintraege);
      return null;
    } catch (fehler) {
      if (!istQuotaFehler(fehler)) throw fehler;
      return absage({
        datei: `${KEIN_PLATZ} ${rat}`.trim(),
      });
    }
  },

  /**
   * For what the application prepares by itself, and for an emergency: without room it goes on in
   * memory, and on the device as soon as there is some. Nobody may be told that it is saved.
   */
  async speichernSobaldPlatz(eintraege: readonly Schreibeintrag[]): Promise<void> {
    await this.speicher.mehrereSpeichern(eintraege).catch((fehler) => {
      if (!istQuotaFehler(fehler)) throw fehler;
      this.speicher.nachholen(eintraege);
    });
  },

  /** For a preparation that the next page repeats. */
  async vorbereitenWennPlatz(schritt: () => Promise<unknown>): Promise<void> {
    await schritt().catch((fehler) => {
      if (!istQuotaFehler(fehler)) throw fehler;
    });
  },

  /** What goes on in memory is then lost with this window. */
  geraetVoll(): boolean {
    return this.speicher.voll;
  },

  /**
   * A record can arrive from another device before its content: it counts among `alle`, and takes
   * no room `hier` until then. Only the records know their sizes; a `Blob` in them stays unread.
   */
  async dateienZaehlen(...tabellen: Dateitabelle[]): Promise<{ alle: Belegung; hier: Belegung }> {
    const dateien = (await Promise.all(tabellen.map((name) => this.speicher.alle(name)))).flat();
    return { alle: belegung(dateien), hier: belegung(dateien.filter(({ inhalt }) => inhalt)) };
  },
});

type PlatzDaten = typeof platzDaten;
declare module './daten.ts' {
  interface Daten extends PlatzDaten {}
}
