import { eingefroren } from '../../regeln/klon.ts';
import { gruppiere } from '../../regeln/listen.ts';
import type { Satz } from '../../regeln/saetze.ts';
import type { Marken } from './marken.ts';
import { GEHALTEN, type Gehalten, schluesselVon } from './schema.ts';
import type { Speicher } from './speicher.ts';
import { ohneSchluessel, Spiegel } from './spiegel.ts';
import { vieleLesen } from './viele.ts';

/** Enough for the logbook of a long trip, and far less than all. */
const MAX_SCHLUESSEL = 5000;
const MAX_SAETZE = 20_000;

/** The records of some keys, read together. */
type Lesung = Promise<ReadonlyMap<string | null, readonly Satz[]>>;

/** The records of one store that were read last, by their key. A write drops the keys it concerns. */
export class Vorrat {
  private readonly speicher: Speicher;
  private readonly tabelle: Gehalten;
  private readonly spiegel: Spiegel<Map<string, Lesung>>;
  private geschrieben: { readonly marke: string; readonly satz: Satz } | null = null;

  constructor(speicher: Speicher, tabelle: Gehalten, marken: () => Promise<Marken | undefined>) {
    this.speicher = speicher;
    this.tabelle = tabelle;
    this.spiegel = new Spiegel<Map<string, Lesung>>({
      marken,
      alles: async () => new Map(),
      erneuert: ohneSchluessel,
    });
  }

  async lesen(schluessel: readonly string[]): Promise<Satz[]> {
    const { marke, inhalt: bekannt } = await this.spiegel.lesen();
    if (this.geschrieben?.marke === marke) {
      const { satz } = this.geschrieben;
      bekannt.set(satz.id, Promise.resolve(new Map([[satz.id, [satz]]])));
    }
    const vorhandene = schluessel.map((s) => bekannt.get(s));
    const neue = this.nachlesen(
      schluessel.filter((_, i) => !vorhandene[i]),
      bekannt,
    );
    const lesungen = [...new Set(vorhandene.map((lesung) => lesung ?? neue))];
    const gelesen = new Map(await Promise.all(lesungen.map(async (l) => [l, await l] as const)));
    return schluessel.flatMap((s, i) => gelesen.get(vorhandene[i] ?? neue)?.get(s) ?? []);
  }

  /** Who writes all that a key holds need not read it. If the write fails, its mark never stands. */
  schreibt(satz: Satz, marke: string): void {
    if (GEHALTEN[this.tabelle] !== 'id' || !schluesselVon(this.tabelle, satz)) return;
    this.geschrieben = { marke, satz: eingefroren(satz) };
  }

  /** Known from its beginning, so that the blocks of a page share one reading. */
  private nachlesen(schluessel: readonly string[], bekannt: Map<string, Lesung>): Lesung {
    const { speicher, tabelle } = this;
    const lesung = vieleLesen(speicher, tabelle, GEHALTEN[tabelle], schluessel).then((saetze) => {
      if (saetze.length > MAX_SAETZE) bekannt.clear();
      return gruppiere(saetze.map(eingefroren), (satz) => schluesselVon(tabelle, satz));
    });
    if (bekannt.size + schluessel.length > MAX_SCHLUESSEL) bekannt.clear();
    if (schluessel.length > MAX_SCHLUESSEL) return lesung;
    for (const s of schluessel) bekannt.set(s, lesung);
    lesung.catch(() => bekannt.clear());
    return lesung;
  }
}
