import { geaendertSeit, letzteMarke, type Marken } from './marken.ts';

/**
 * Holds something in memory that stands in the store, and renews it object by object. Every read
 * compares the marks first, so it sees every write before it, from whichever window.
 */
export class Spiegel<Inhalt> {
  private stand: Spiegelstand<Inhalt> | null = null;
  private laufend: Promise<unknown> = Promise.resolve();
  private wartend: Promise<Spiegelstand<Inhalt>> | null = null;
  private readonly quelle: Spiegelquelle<Inhalt>;

  constructor(quelle: Spiegelquelle<Inhalt>) {
    this.quelle = quelle;
  }

  /** Those who ask before a renewal has begun share it; a running one may be too old for them. */
  lesen(): Promise<Spiegelstand<Inhalt>> {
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
  private async erneuern(): Promise<Spiegelstand<Inhalt>> {
    // Before the marks, or its own might be newer than they are.
    this.stand ??= (await this.quelle.anfang?.()) ?? null;
    const marken = await this.quelle.marken();
    const ids = this.stand && geaendertSeit(marken, this.stand.marke);
    if (this.stand && ids?.length === 0) return this.stand;
    const inhalt =
      this.stand && ids
        ? await this.quelle.erneuert(this.stand.inhalt, ids)
        : await this.quelle.alles();
    this.stand = { marke: letzteMarke(marken), inhalt };
    this.quelle.danach?.(this.stand, marken);
    return this.stand;
  }
}

export interface Spiegelstand<Inhalt> {
  readonly marke: string;
  readonly inhalt: Inhalt;
}

export interface Spiegelquelle<Inhalt> {
  /** What an earlier run has left on the device. */
  anfang?(): Promise<Spiegelstand<Inhalt> | null>;
  marken(): Promise<Marken | undefined>;
  alles(): Promise<Inhalt>;
  erneuert(bisher: Inhalt, ids: readonly string[]): Promise<Inhalt>;
  /** Follows every renewal. */
  danach?(stand: Spiegelstand<Inhalt>, marken: Marken | undefined): void;
}
