import { eingefroren } from '../../regeln/klon.ts';
import { gruppiere } from '../../regeln/listen.ts';
import type { Satz } from '../../regeln/saetze.ts';
import type { VerlaufEintrag } from '../../regeln/verlauf.ts';
import type { Marken } from './marken.ts';
import type { Speicher } from './speicher.ts';
import { Spiegel } from './spiegel.ts';
import { verlaeufeLesen } from './staende.ts';

/** Enough for the logbook of a long trip, and far less than all. */
const MAX_EREIGNISSE = 5000;

/**
 * The histories of the events that were read last. Every tap shows the whole trip again, and reading
 * its events one by one each time would make the last tap of a trip far slower than the first.
 */
export class Ereignisverlaeufe {
  private readonly speicher: Speicher;
  private readonly spiegel: Spiegel<Map<string, readonly VerlaufEintrag[]>>;

  constructor(speicher: Speicher, marken: () => Promise<Marken | undefined>) {
    this.speicher = speicher;
    this.spiegel = new Spiegel({
      marken,
      alles: async () => new Map(),
      // A copy: who still reads the older data must not put it into the newer.
      erneuert: async (bisher, ids) => new Map([...bisher].filter(([id]) => !ids.includes(id))),
    });
  }

  async lesen(ereignisse: readonly Satz[]): Promise<VerlaufEintrag[]> {
    const { inhalt: bekannt } = await this.spiegel.lesen();
    const fehlende = ereignisse.filter(({ id }) => !bekannt.has(id));
    const vorhandene = ereignisse.flatMap(({ id }) => bekannt.get(id) ?? []);
    const gelesen = await verlaeufeLesen(this.speicher, fehlende, 'ereignis');
    if (fehlende.length <= MAX_EREIGNISSE) {
      if (bekannt.size + fehlende.length > MAX_EREIGNISSE) bekannt.clear();
      for (const [id, eintraege] of gruppiere(gelesen, ({ objektId }) => objektId)) {
        bekannt.set(id, eingefroren(eintraege));
      }
    }
    return vorhandene.concat(gelesen);
  }
}
