import { geaendertSeit, letzteMarke, type Marken } from './marken.ts';

/**
 * Holds something in memory that stands in the store, and renews it object by object. Every read
 * compares the marks first, so it sees every write before it, from whichever window.
 */
export class Spiegel<Inhalt> {
  private stand: { readonly marke: string; readonly inhalt: Inhalt } | null = null;
  private laufend: Promise<unknown> = Promise.resolve();
  private wartend: Promise<{ marke: string; inhalt: Inhalt }> | null = null;
  private readonly quelle: Spiegelquelle<Inhalt>;

  constructor(quelle: Spiegelquelle<Inhalt>) {
    this.quelle = quelle;
  }

  /** Those who ask before a renewal has begun share it; a running one may be too old for them. */
  lesen(): Promise<{ marke: string; inhalt: Inhalt }> {
    if (this.wartend) return this.wartend;
    const lesung = this.laufend.then(() => {
      this.wartend = null;
      return this.erneuern();
    });
    this.wartend = lesung;
    this.laufend = lesung.catch(() => {});
    return lesung;
  }

  /** The marks come first: what is written after them is read once more the next time. */
  private async erneuern(): Promise<{ marke: string; inhalt: Inhalt }> {
    const marken = await this.quelle.marken();
    const ids = this.stand && geaendertSeit(marken, this.stand.marke);
    if (this.stand && ids?.length === 0) return this.stand;
    const inhalt =
      this.stand && ids
        ? await this.quelle.erneuert(this.stand.inhalt, ids)
        : await this.quelle.alles();
    this.stand = { marke: letzteMarke(marken), inhalt };
    return this.stand;
  }
}

export interface Spiegelquelle<Inhalt> {
  marken(): Promise<Marken | undefined>;
  alles(): Promise<Inhalt>;
  erneuert(bisher: Inhalt, ids: readonly string[]): Promise<Inhalt>;
}
