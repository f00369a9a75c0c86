import { ALLES, type Marken, markenId } from './marken.ts';
import { ohneSchluessel, Spiegel } from './spiegel.ts';

/**
 * A page asks for marks a hundred times, so they are held like all else. Those who ask together
 * share one look at the marks that name the subjects of each write.
 */
export class Markenleser {
  private readonly holen: (id: string) => Promise<Marken | undefined>;
  private readonly spiegel = new Spiegel<Map<string, Promise<Marken | undefined>>>({
    marken: () => this.holen(markenId(ALLES)),
    alles: async () => new Map(),
    erneuert: ohneSchluessel,
  });

  constructor(holen: (id: string) => Promise<Marken | undefined>) {
    this.holen = holen;
  }

  async lesen(thema: string): Promise<Marken | undefined> {
    const { inhalt: gelesene } = await this.spiegel.lesen();
    const lesung = gelesene.get(thema) ?? this.holen(markenId(thema));
    gelesene.set(thema, lesung);
    lesung.catch(() => gelesene.delete(thema));
    return lesung;
  }
}
