import { eingefroren } from '../../regeln/klon.ts';
import { abgeschlossen, bereichAb, ergebnisVon } from './anfrage.ts';
import { markenLesen } from './folgen.ts';
import { ABGELEITET, geaendertSeit, LOGBUCH, type Marken, markenId } from './marken.ts';
import type { Ableitung } from './speicher.ts';
import { ohneSchluessel, Spiegel, type Spiegelstand } from './spiegel.ts';

/** All that was derived from one activity, by the name of the derivation. */
type Blatt = { readonly id: string; readonly [name: string]: unknown };

const MARKEN = markenId(LOGBUCH);

/**
 * What was derived from the logbooks of activities: in memory, and on the device for the next
 * start. The writes drop it (`folgen.ts`); it is computed again when somebody asks.
 */
export class Abgeleitetes {
  private readonly db: () => IDBDatabase;
  private readonly marken: () => Promise<Marken | undefined>;
  /** What is being computed, by the name of the derivation and the activity. */
  private readonly unterwegs = new Map<string, Promise<unknown>>();
  private readonly spiegel = new Spiegel<Map<string, Blatt>>({
    marken: () => this.marken(),
    alles: async () => {
      const ablage = this.db().transaction('einstellungen').objectStore('einstellungen');
      const blaetter: Blatt[] = await ergebnisVon(ablage.getAll(bereichAb(ABGELEITET)));
      return new Map(blaetter.map((b) => [b.id.slice(ABGELEITET.length), eingefroren(b)]));
    },
    erneuert: ohneSchluessel,
  });

  constructor(db: () => IDBDatabase, marken: () => Promise<Marken | undefined>) {
    this.db = db;
    this.marken = marken;
  }

  async lesen<D>(name: string, ids: readonly string[], ableiten: Ableitung<D>): Promise<D[]> {
    for (;;) {
      const stand = await this.spiegel.lesen();
      const fehlende = ids.filter((id) => stand.inhalt.get(id)?.[name] === undefined);
      // A page asks several times at once, and each would read the logbooks of all the years.
      const laufende = fehlende.flatMap((id) => this.unterwegs.get(name + id) ?? []);
      if (laufende.length === 0) {
        if (fehlende.length > 0) await this.ergaenzen(stand, name, fehlende, ableiten);
        return ids.map((id) => stand.inhalt.get(id)?.[name] as D);
      }
      await Promise.allSettled(laufende);
    }
  }

  private async ergaenzen<D>(
    { marke, inhalt }: Spiegelstand<Map<string, Blatt>>,
    name: string,
    ids: readonly string[],
    ableiten: Ableitung<D>,
  ): Promise<void> {
    const arbeit = ableiten(ids).then(async (ergebnis) => {
      const neue = eingefroren(ergebnis);
      const eintragen = (blaetter: Map<string, Blatt>, ausser: readonly string[] = []) => {
        for (const [i, id] of ids.entries()) {
          if (ausser.includes(id)) continue;
          blaetter.set(id, { ...blaetter.get(id), id: ABGELEITET + id, [name]: neue[i] });
        }
      };
      eintragen(inhalt);
      // A write to any activity meanwhile has put another map in the place of this one.
      const { inhalt: heutiger } = await this.spiegel.lesen();
      if (heutiger !== inhalt) {
        eintragen(heutiger, geaendertSeit(await this.marken(), marke) ?? ids);
      }
    });
    for (const id of ids) this.unterwegs.set(name + id, arbeit);
    await arbeit.finally(() => {
      for (const id of ids) this.unterwegs.delete(name + id);
    });
    // Nobody waits for it, and a full device only means computing again after the next start.
    this.behalten(marke, ids, inhalt).catch(() => {});
  }

  /** Keeps what no write has concerned since the computing began. */
  private async behalten(marke: string, ids: readonly string[], blaetter: Map<string, Blatt>) {
    const vorgang = this.db().transaction('einstellungen', 'readwrite', { durability: 'relaxed' });
    const schreiben = async () => {
      const veraltet = geaendertSeit(await markenLesen(vorgang, MARKEN), marke) ?? ids;
      for (const id of ids) {
        if (!veraltet.includes(id)) vorgang.objectStore('einstellungen').put(blaetter.get(id));
      }
    };
    await Promise.all([schreiben(), abgeschlossen(vorgang, 'Speichern abgebrochen.')]);
  }
}
