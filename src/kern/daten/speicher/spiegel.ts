import { gemeinsam } from './gemeinsam.ts';
import { geaendertSeit, letzteMarke, type Marken } from './marken.ts';

/**
 * Holds something in memory that stands in the store, and renews it object by object. Every read
 * compares the marks first, so it sees every write before it, from whichever window.
 */
export class Spiegel<Inhalt> {
  private stand: Spiegelstand<Inhalt> | null = null;
  readonly lesen = gemeinsam(() => this.erneuern());
  private readonly quelle: Spiegelquelle<Inhalt>;

  constructor(quelle: Spiegelquelle<Inhalt>) {
    this.quelle = quelle;
  }

  get leer(): boolean {
    return this.stand === null;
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

/** Renews a map by forgetting. A copy: who still reads older data must not put it into the newer. */
export async function ohneSchluessel<W>(
  bisher: ReadonlyMap<string, W>,
  schluessel: readonly string[],
): Promise<Map<string, W>> {
  const uebrige = new Map(bisher);
  for (const veraltet of schluessel) uebrige.delete(veraltet);
  return uebrige;
}
