import { type Absage, absage, istQuotaFehler, KEIN_PLATZ } from '../regeln/ergebnis.ts';
import { abschnitt } from './daten.ts';
import type { Schreibeintrag } from './speicher/index.ts';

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
});

type PlatzDaten = typeof platzDaten;
declare module './daten.ts' {
  interface Daten extends PlatzDaten {}
}
