import { eingefroren } from '../../regeln/klon.ts';
import { gruppiere } from '../../regeln/listen.ts';
import type { Satz } from '../../regeln/saetze.ts';
import type { Marken } from './marken.ts';
import { GEHALTEN, type Gehalten, schluesselVon } from './schema.ts';
import type { Speicher } from './speicher.ts';
import { Spiegel } from './spiegel.ts';
import { eintraegeLesen } from './staende.ts';

/** Enough for the logbook of a long trip, and far less than all. */
const MAX_SCHLUESSEL = 5000;

/** The records of one store that were read last, by their key. A write drops the keys it concerns. */
export class Vorrat {
  private readonly speicher: Speicher;
  private readonly tabelle: Gehalten;
  private readonly spiegel: Spiegel<Map<string, readonly Satz[]>>;
  private geschrieben: { readonly marke: string; readonly satz: Satz } | null = null;

  constructor(speicher: Speicher, tabelle: Gehalten, marken: () => Promise<Marken | undefined>) {
    this.speicher = speicher;
    this.tabelle = tabelle;
    this.spiegel = new Spiegel({
      marken,
      alles: async () => new Map(),
      // A copy: who still reads the older data must not put it into the newer.
      erneuert: async (bisher, schluessel) => {
        const uebrige = new Map(bisher);
        for (const veraltet of schluessel) uebrige.delete(veraltet);
        return uebrige;
      },
    });
  }

  async lesen(schluessel: readonly string[]): Promise<Satz[]> {
    const { marke, inhalt: bekannt } = await this.spiegel.lesen();
    if (this.geschrieben?.marke === marke) {
      bekannt.set(this.geschrieben.satz.id, [this.geschrieben.satz]);
    }
    const vorhandene = schluessel.map((s) => bekannt.get(s));
    const fehlende = schluessel.filter((_, i) => !vorhandene[i]);
    const gelesen = gruppiere(await this.nachlesen(fehlende), (satz) =>
      schluesselVon(this.tabelle, satz),
    );
    if (fehlende.length <= MAX_SCHLUESSEL) {
      if (bekannt.size + fehlende.length > MAX_SCHLUESSEL) bekannt.clear();
      for (const s of fehlende) bekannt.set(s, eingefroren(gelesen.get(s) ?? []));
    }
    return schluessel.flatMap((s, i) => vorhandene[i] ?? gelesen.get(s) ?? []);
  }

  /** Who writes all that a key holds need not read it. If the write fails, its mark never stands. */
  schreibt(satz: Satz, marke: string): void {
    if (GEHALTEN[this.tabelle] !== 'id' || !schluesselVon(this.tabelle, satz)) return;
    this.geschrieben = { marke, satz: eingefroren(satz) };
  }

  private async nachlesen(schluessel: readonly string[]): Promise<Satz[]> {
    const { speicher, tabelle } = this;
    if (schluessel.length === 0) return [];
    if (tabelle === 'verlaeufe') return eintraegeLesen(speicher, schluessel);
    return speicher.woEines(tabelle, GEHALTEN[tabelle], schluessel);
  }
}
