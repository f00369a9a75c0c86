/*
 * Brings the stored records of a borrowed vehicle into line with a delivery. The raw delivery is
 * parsed into records by table, the local counterparts are read, and the difference between the
 * two yields one list to write and one to delete. Reading, comparing, writing and deleting form a
 * single task for the queues, because the difference holds just for the state it was computed
 * from. The rules are imported when they are first needed.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { alleNacheinander, VERWEISSCHLANGE } from '../../kern/daten/nacheinander.ts';
import { type Schreibeintrag, schreibeintrag } from '../../kern/daten/speicher/index.ts';
import type { Satz as Datensatz } from '../../kern/regeln/saetze.ts';
import { KOMPONENTENSCHLANGE } from '../../komponenten/regeln/komponente.ts';
import { ZAEHLERSCHLANGE } from '../../zaehler/regeln/staende.ts';
import type { Satz } from '../regeln/datensaetze.ts';
import type { Bestand, Leihtabelle } from '../regeln/leihinhalt/index.ts';

/** Years of readings take seconds to write, in which every page would wait: it goes between two of these. */
const STAPEL = 500;

const leihinhaltDaten = abschnitt({
  /** Makes the owner's records of a borrowed vehicle the same here as in a delivery of the service. */
  async leihInhaltUebernehmen(fahrzeugId: string, freigabeId: string, roh: unknown): Promise<void> {
    const { leihSaetze, leihUnterschied } = await import('../regeln/leihinhalt/index.ts');
    const empfangen = leihSaetze(roh, this.datenraumId);
    const schlangen = [KOMPONENTENSCHLANGE, ZAEHLERSCHLANGE, VERWEISSCHLANGE];
    await alleNacheinander(schlangen, async () => {
      // Reading belongs inside the queued task: were it done before, another task of these queues
      // could change records that the difference has already judged.
      const hier = await bestandLesen(this, fahrzeugId, empfangen);
      // Tells the comparison which delivered main identifiers are already taken by vehicles on
      // this device.
      const gleiche = await this.speicher.woEines('fahrzeuge', 'id', await hauptIds(empfangen));
      const fahrzeugIds = gleiche.map(({ id }) => id);
      const ziel = { fahrzeugId, freigabeId, datenraumId: this.datenraumId, fahrzeugIds };
      const { schreiben, loeschen } = leihUnterschied(empfangen, hier, ziel);
      const eintraege = schreiben.map(
        ({ tabelle, objekt }): Schreibeintrag => schreibeintrag(tabelle, objekt as never),
      );
      // A part comes after its entries, so no page ever meets one without values.
      const geordnete = eintraege.toReversed();
      // With 1200 entries the batches are 0 to 499, 500 to 999 and 1000 to 1199. An empty list
      // writes nothing.
      for (let von = 0; von < geordnete.length; von += STAPEL) {
        await this.speicher.vortritt();
        await this.speicher.mehrereSpeichern(geordnete.slice(von, von + STAPEL));
      }
      // Deleting comes last, so if saving a batch rejects, the old records are still there.
      if (loeschen.length > 0) await this.speicher.mehrereLoeschen(loeschen);
    });
  },
});

type LeihinhaltDaten = typeof leihinhaltDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LeihinhaltDaten {}
}

/**
 * All that hangs on the vehicle, and whatever else has the identifier of a delivered record, also in
 * another store.
 */
async function bestandLesen(
  { speicher }: Daten,
  fahrzeugId: string,
  empfangen: ReadonlyMap<string, readonly Satz[]>,
): Promise<Bestand> {
  const { LEIH_HAUPT, LEIH_ANHANG } = await import('../regeln/leihinhalt/index.ts');
  // A table that the delivery doesn't mention counts as empty.
  const mitGleicherId = (tabelle: Leihtabelle): Promise<Datensatz[]> =>
    speicher.woEines(
      tabelle,
      'id',
      (empfangen.get(tabelle) ?? []).map(({ id }) => id),
    );
  const gelieferte = await hauptIds(empfangen);
  const bestand = new Map<Leihtabelle, Satz[]>();
  const merken = (tabelle: Leihtabelle, saetze: readonly Datensatz[]) => {
    // A record can turn up in both queries, by its vehicle and by its identifier; keying by
    // identifier keeps it once.
    const verschiedene = new Map(saetze.map((satz) => [satz.id, satz as unknown as Satz]));
    bestand.set(tabelle, [...verschiedene.values()]);
  };
  // The main tables go first, as the identifiers found here are needed to look up what hangs on
  // them.
  for (const tabelle of LEIH_HAUPT) {
    const [eigene, gleiche] = await Promise.all([
      speicher.wo(tabelle, 'fahrzeugId', fahrzeugId),
      speicher.woEines(tabelle, 'id', gelieferte),
    ]);
    merken(tabelle, [...eigene, ...gleiche]);
  }
  const hiesige = [...bestand.values()].flat().map(({ id }) => id);
  // Delivered identifiers count as parents even if no main record here has them, so entries left
  // without their parent are found too.
  const eltern = [...new Set([...hiesige, ...gelieferte])];
  for (const [tabelle, feld] of Object.entries(LEIH_ANHANG) as [Leihtabelle, never][]) {
    const [anhaenge, gleiche] = await Promise.all([
      speicher.woEines(tabelle, feld, eltern),
      mitGleicherId(tabelle),
    ]);
    merken(tabelle, [...anhaenge, ...gleiche]);
  }
  return bestand;
}

async function hauptIds(empfangen: ReadonlyMap<string, readonly Satz[]>): Promise<string[]> {
  const { LEIH_HAUPT } = await import('../regeln/leihinhalt/index.ts');
  return LEIH_HAUPT.flatMap((tabelle) => (empfangen.get(tabelle) ?? []).map(({ id }) => id));
}
