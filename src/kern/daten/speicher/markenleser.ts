import { eintritte } from '../nacheinander.ts';
import { ALLES, type Marken, markenId } from './marken.ts';
import { ohneSchluessel, Spiegel, type Spiegelstand } from './spiegel.ts';

type Gelesene = Map<string, Promise<Marken | undefined>>;

/** After a tap its page is built anew, and the tap is not over before. */
const NACHKLANG_MS = 100;
const BLICK_MS = 20;
/** A page that never comes to its end must not hold up the synchronisation for ever. */
const LAENGSTENS_MS = 2000;

/**
 * A page asks for marks a hundred times, so they are held like all else. Those who ask together, or
 * in one go, share one look at the marks that name the subjects of each write.
 */
export class Markenleser {
  private readonly holen: (id: string) => Promise<Marken | undefined>;
  private readonly spiegel = new Spiegel<Gelesene>({
    marken: () => this.holen(markenId(ALLES)),
    alles: async () => new Map(),
    erneuert: ohneSchluessel,
  });
  private zuege = 0;
  private letzterZugMs = Number.NEGATIVE_INFINITY;
  private blick: { eintritte: number; stand: Promise<Spiegelstand<Gelesene>> } | null = null;

  constructor(holen: (id: string) => Promise<Marken | undefined>) {
    this.holen = holen;
  }

  async lesen(thema: string): Promise<Marken | undefined> {
    const { inhalt: gelesene } = await this.nachsehen();
    const lesung = gelesene.get(thema) ?? this.holen(markenId(thema));
    gelesene.set(thema, lesung);
    lesung.catch(() => gelesene.delete(thema));
    return lesung;
  }

  async inEinemZug<E>(arbeit: () => Promise<E>): Promise<E> {
    this.vergessen();
    this.zuege++;
    try {
      return await arbeit();
    } finally {
      this.zuege--;
      this.letzterZugMs = performance.now();
    }
  }

  /** Waits until no page or tap is at work in this window, though not for ever, nor where nobody looks. */
  async vortritt(): Promise<void> {
    const bis = performance.now() + LAENGSTENS_MS;
    const besetzt = () => this.zuege > 0 || performance.now() - this.letzterZugMs < NACHKLANG_MS;
    while (!document.hidden && besetzt() && performance.now() < bis) {
      await new Promise((weiter) => setTimeout(weiter, BLICK_MS));
    }
  }

  /** The next one who asks looks again. */
  vergessen(): void {
    this.blick = null;
  }

  private nachsehen(): Promise<Spiegelstand<Gelesene>> {
    if (this.zuege === 0 || this.blick?.eintritte !== eintritte) {
      this.blick = { eintritte, stand: this.spiegel.lesen() };
      this.blick.stand.catch(() => this.vergessen());
    }
    return this.blick.stand;
  }
}
