import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import {
  geloesteZuordnungen,
  type Zuordnung,
  zuordnungMeldung,
  zuordnungVon,
  zuordnungWahl,
} from '../regeln/zuordnung.ts';

/** Which vehicles travel with which. */
const zuordnungDaten = abschnitt({
  /** Nothing when the vehicle can belong to the wished one, otherwise the message. */
  async zuordnungPruefen(
    eigeneId: string | null,
    wunschId: string | null | undefined,
  ): Promise<string | null> {
    if (!wunschId) return null;
    return zuordnungMeldung(eigeneId, wunschId, await this.fahrzeugListe({ alle: true }));
  },

  async fahrzeugZuordnung(id: string): Promise<Zuordnung | null> {
    return zuordnungVon(id, await this.fahrzeugListe({ alle: true }));
  },

  async zuordnungAuswahl(eigeneId: string | null = null): Promise<Wahl[]> {
    return zuordnungWahl(eigeneId, await this.fahrzeugListe({ alle: true }));
  },

  /** Gives the names of the vehicles that no longer belong to this one. */
  async zuordnungenLoesen(hauptId: string): Promise<string[]> {
    return nacheinander('fahrzeuge', async () => {
      const geloeste = geloesteZuordnungen(hauptId, await this.fahrzeugListe(), this.jetzt());
      await this.speicher.mehrereSpeichern(
        geloeste.map(({ eintrag }) => ({ tabelle: 'eintraege', objekt: eintrag })),
      );
      return geloeste.map(({ name }) => name);
    });
  },
});

type ZuordnungDaten = typeof zuordnungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ZuordnungDaten {}
}
