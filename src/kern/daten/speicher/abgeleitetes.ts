import { eingefroren } from '../../regeln/klon.ts';
import { abgeschlossen, bereichAb, ergebnisVon } from './anfrage.ts';
import { markenLesen } from './folgen.ts';
import { ABGELEITET, geaendertSeit, LOGBUCH, type Marken, markenId } from './marken.ts';
import type { Ableitung } from './speicher.ts';
import { ohneSchluessel, Spiegel } from './spiegel.ts';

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
    const { marke, inhalt: blaetter } = await this.spiegel.lesen();
    const fehlende = ids.filter((id) => blaetter.get(id)?.[name] === undefined);
    const neue = fehlende.length > 0 ? eingefroren(await ableiten(fehlende)) : [];
    for (const [i, id] of fehlende.entries()) {
      blaetter.set(id, { ...blaetter.get(id), id: ABGELEITET + id, [name]: neue[i] });
    }
    // Nobody waits for it, and a full device only means computing again after the next start.
    if (neue.length > 0) this.behalten(marke, fehlende, blaetter).catch(() => {});
    return ids.map((id) => blaetter.get(id)?.[name] as D);
  }

  /** Keeps what no write has concerned since the computing began. */
  private async behalten(marke: string, ids: string[], blaetter: Map<string, Blatt>) {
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
