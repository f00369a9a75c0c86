/*
 * Looks up the stored copies, one settings document for a vehicle, whose key is `PAPIER_DOK`
 * followed by the vehicle's identifier. The lists are built anew at each call with today's date.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { alsListe, alsText } from '../../kern/regeln/werte.ts';
import {
  type Besitzerpapier,
  PAPIER_DOK,
  type Papierscan,
  type Papierstand,
  papiereAlsNachweise,
} from '../regeln/papiere.ts';

/** Reads the papers that the owners of borrowed vehicles passed on to this device. */
const leihPapiereDaten = abschnitt({
  async leihPapiere(fahrzeugId: string): Promise<Besitzerpapier[]> {
    const dok = await this.einstellungLesen(`${PAPIER_DOK}${fahrzeugId}`);
    return papiereAlsNachweise(dok, fahrzeugId, this.heute());
  },

  async alleLeihPapiere(): Promise<Besitzerpapier[]> {
    const doks = await this.speicher.woBeginnt('einstellungen', 'id', PAPIER_DOK);
    // The vehicle's identifier is what remains of the key once the prefix is cut off.
    return doks.flatMap((dok) =>
      papiereAlsNachweise(dok, dok.id.slice(PAPIER_DOK.length), this.heute()),
    );
  },

  // `platz` is the position in the list from `leihPapiere`; a position outside it, or a paper
  // without a file, gives null.
  async leihPapierDatei(fahrzeugId: string, platz: number): Promise<Papierscan | null> {
    return (await this.leihPapiere(fahrzeugId))[platz]?.datei ?? null;
  },

  async leihPapierStand(fahrzeugId: string): Promise<Papierstand> {
    const [dok, geraet] = await Promise.all([
      this.einstellungLesen(`${PAPIER_DOK}${fahrzeugId}`),
      this.einstellungLesen('geraet'),
    ]);
    // Without a document `da` is false and `anzahl` 0, yet `vollstaendig` is true, as only an
    // explicit false denies it. Ask `da` first.
    return {
      da: dok !== null,
      am: alsText(dok?.['am']) || null,
      anzahl: alsListe(dok?.['papiere']).length,
      vollstaendig: dok?.['vollstaendig'] !== false,
      status: geraet?.leihPapierStatus ?? null,
    };
  },
});

type LeihPapiereDaten = typeof leihPapiereDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LeihPapiereDaten {}
}
