import { ALLES, letzteMarke, type Marken, markenId } from './marken.ts';

type Gelesene = Map<string, Promise<Marken | undefined>>;

/**
 * A page asks for marks a hundred times. Those who ask together share one look at the mark that
 * every marked write renews, and while that one stands, so do the marks of every subject.
 */
export class Markenleser {
  private readonly holen: (id: string) => Promise<Marken | undefined>;
  private stand: { readonly marke: string; readonly gelesene: Gelesene } | null = null;
  private wartend: Promise<Gelesene> | null = null;

  constructor(holen: (id: string) => Promise<Marken | undefined>) {
    this.holen = holen;
  }

  async lesen(thema: string): Promise<Marken | undefined> {
    this.wartend ??= Promise.resolve().then(() => this.nachsehen());
    const gelesene = await this.wartend;
    const lesung = gelesene.get(thema) ?? this.holen(markenId(thema));
    gelesene.set(thema, lesung);
    lesung.catch(() => gelesene.delete(thema));
    return lesung;
  }

  /** A look that has begun may be too old for who asks now. */
  private async nachsehen(): Promise<Gelesene> {
    this.wartend = null;
    const marke = letzteMarke(await this.holen(markenId(ALLES)));
    if (!marke || this.stand?.marke !== marke) this.stand = { marke, gelesene: new Map() };
    return this.stand.gelesene;
  }
}
