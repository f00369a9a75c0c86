import { gemeinsam } from './gemeinsam.ts';
import { ALLES, letzteMarke, type Marken, markenId } from './marken.ts';

type Gelesene = Map<string, Promise<Marken | undefined>>;

/**
 * A page asks for marks a hundred times. Those who ask together share one look at the mark that
 * every marked write renews, and while that one stands, so do the marks of every subject.
 */
export class Markenleser {
  private readonly holen: (id: string) => Promise<Marken | undefined>;
  private stand: { readonly marke: string; readonly gelesene: Gelesene } | null = null;
  private readonly gelesene = gemeinsam(() => this.nachsehen());

  constructor(holen: (id: string) => Promise<Marken | undefined>) {
    this.holen = holen;
  }

  async lesen(thema: string): Promise<Marken | undefined> {
    const gelesene = await this.gelesene();
    const lesung = gelesene.get(thema) ?? this.holen(markenId(thema));
    gelesene.set(thema, lesung);
    lesung.catch(() => gelesene.delete(thema));
    return lesung;
  }

  private async nachsehen(): Promise<Gelesene> {
    const marke = letzteMarke(await this.holen(markenId(ALLES)));
    if (!marke || this.stand?.marke !== marke) this.stand = { marke, gelesene: new Map() };
    return this.stand.gelesene;
  }
}
