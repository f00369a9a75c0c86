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
  /**
   * Writes a batch with a file in it. A full device is a refusal that the user can act on, and so is
   * a file that was changed or deleted since it was chosen.
   */
  async speichernWennPlatz(eintraege: readonly Schreibeintrag[], rat = ''): Promise<Absage | null> {
    const gelesene = await Promise.all(eintraege.map(mitInhalt)).catch(() => null);
    if (!gelesene) return absage({ datei: DATEI_FORT });
    try {
      await this.speicher.mehrereSpeichern(gelesene);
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

const DATEI_FORT = 'Diese Datei lässt sich nicht mehr lesen. Bitte wähle sie noch einmal.';

/** A chosen file is only a reference, and a private window would store it as one. */
async function mitInhalt(eintrag: Schreibeintrag): Promise<Schreibeintrag> {
  const inhalt = 'inhalt' in eintrag.objekt ? eintrag.objekt.inhalt : null;
  if (!(inhalt instanceof Blob)) return eintrag;
  const gelesen = new Blob([await inhalt.arrayBuffer()], { type: inhalt.type });
  return { ...eintrag, objekt: { ...eintrag.objekt, inhalt: gelesen } } as Schreibeintrag;
}
