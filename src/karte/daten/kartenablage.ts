import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { GERAET_VOLL, istQuotaFehler, meldungVon } from '../../kern/regeln/ergebnis.ts';
import { type Kachel, keyVon, QUELLE, urlVon, urlZuKey } from '../regeln/karte/index.ts';
import { type Abruf, CACHE_NAME, leererAbruf } from '../regeln/kartenablage.ts';

type Kachelcache = Pick<Cache, 'match' | 'put' | 'delete'>;
export type Hole = (url: string) => Promise<Response>;

export interface Ablageoptionen {
  readonly oeffnen?: () => Promise<Kachelcache>;
  readonly hole?: Hole;
  readonly pauseMs?: number;
  readonly parallel?: number;
}

export interface Abrufoptionen {
  readonly fortschritt?: (fertig: number, gesamt: number) => void;
  /** Asked before each tile. */
  readonly abbrechen?: () => boolean;
}

/** What the workers of one fetch share. */
interface Lauf extends Abrufoptionen {
  readonly cache: Kachelcache;
  readonly offen: Kachel[];
  readonly gesamt: number;
  readonly abruf: Abruf;
  fertig: number;
  fehlerInFolge: number;
}

const MAX_FEHLER_IN_FOLGE = 5;
const ZEITGRENZE_MS = 15_000;
/** A tile is the same whoever asks for it. */
const JEDE_FASSUNG = { ignoreVary: true };
const KEIN_NETZ =
  'Die Kacheln konnten nicht geholt werden. Vermutlich ist kein Netz da oder der Kartenserver antwortet nicht. Bereits geholte Kacheln bleiben erhalten.';

/** The tiles on this device, by their address. They can be fetched again, so no backup has them. */
export class Kartenablage {
  static readonly CACHE_NAME = CACHE_NAME;

  readonly oeffnen: () => Promise<Kachelcache>;
  readonly hole: Hole;
  readonly pauseMs: number;
  readonly parallel: number;

  constructor(optionen: Ablageoptionen = {}) {
    this.oeffnen = optionen.oeffnen ?? cacheOeffnen;
    this.hole = optionen.hole ?? kachelAnfragen;
    this.pauseMs = optionen.pauseMs ?? QUELLE.pauseMs;
    this.parallel = optionen.parallel || QUELLE.parallel;
  }

  async hat(url: string): Promise<boolean> {
    return Boolean(await this.eintrag(url).catch(() => null));
  }

  /** Never fails: a map then takes the tile from the network. */
  async blob(url: string): Promise<Blob | null> {
    return this.eintrag(url)
      .then((antwort) => antwort?.blob() ?? null)
      .catch(() => null);
  }

  /** How many of these tiles are really here; browsers clear caches when room runs short. */
  async vorhanden(keys: readonly string[]): Promise<number> {
    const da = await Promise.all(adressenVon(keys).map((url) => this.hat(url)));
    return da.filter(Boolean).length;
  }

  async holen(kacheln: readonly Kachel[], optionen: Abrufoptionen = {}): Promise<Abruf> {
    const gesamt = kacheln.length;
    if (gesamt > QUELLE.maxKacheln) {
      return gescheitert(`Das sind mehr als ${QUELLE.maxKacheln} Kacheln auf einmal.`);
    }
    const [offen, abruf] = [[...kacheln], leererAbruf()];
    try {
      const cache = await this.oeffnen();
      const lauf = { ...optionen, cache, offen, gesamt, abruf, fertig: 0, fehlerInFolge: 0 };
      // The limits are those of the device: a fetch in a second window waits for this one.
      await nacheinander(CACHE_NAME, () =>
        Promise.all(Array.from({ length: this.parallel }, () => this.arbeiten(lauf))),
      );
    } catch (fehler) {
      offen.length = 0;
      return gescheitert(meldungVon(fehler) || 'Die Kacheln konnten nicht abgelegt werden.');
    }
    if (abruf.ok && !abruf.abgebrochen && abruf.fehler > 0) {
      abruf.grund = `${abruf.fehler} von ${gesamt} Kacheln konnten nicht geholt werden.`;
    }
    return abruf;
  }

  async loeschen(keys: readonly string[]): Promise<number> {
    const cache = await this.oeffnen().catch(() => null);
    let anzahl = 0;
    for (const url of adressenVon(keys)) {
      if (await cache?.delete(url, JEDE_FASSUNG)) anzahl++;
    }
    return anzahl;
  }

  private async eintrag(url: string): Promise<Response | undefined> {
    return (await this.oeffnen()).match(url, JEDE_FASSUNG);
  }

  private async arbeiten(lauf: Lauf): Promise<void> {
    for (let kachel = naechste(lauf); kachel; kachel = naechste(lauf)) {
      if (await lauf.cache.match(urlVon(kachel), JEDE_FASSUNG)) {
        lauf.abruf.schon++;
        lauf.abruf.urls.push(keyVon(kachel));
      } else {
        verbuchen(lauf, await this.ablegen(lauf, kachel).catch(gescheitertWegen));
        if (this.pauseMs > 0) await new Promise((weiter) => setTimeout(weiter, this.pauseMs));
      }
      lauf.fertig++;
      try {
        lauf.fortschritt?.(lauf.fertig, lauf.gesamt);
      } catch {
        // A display that fails is no reason to lose the map.
      }
    }
  }

  private async ablegen({ cache, abruf }: Lauf, kachel: Kachel): Promise<boolean> {
    const antwort = await this.hole(urlVon(kachel));
    // That is how the server says that there are no marks here.
    if (kachel.ebene === 'see' && antwort.status === 404) return true;
    const bytes = antwort.ok ? (await antwort.clone().blob()).size : 0;
    if (bytes === 0) return false;
    await cache.put(urlVon(kachel), antwort);
    abruf.neu++;
    abruf.bytes += bytes;
    abruf.urls.push(keyVon(kachel));
    abruf.frische.push(keyVon(kachel));
    return true;
  }
}

/** The time limit spans the body too: a server that never answers must not hold a fetch for ever. */
export async function kachelAnfragen(url: string): Promise<Response> {
  if (typeof globalThis.fetch !== 'function') throw new Error('Kein Netz verfügbar.');
  return fetch(url, {
    mode: 'cors',
    credentials: 'omit',
    signal: AbortSignal.timeout(ZEITGRENZE_MS),
  });
}

async function cacheOeffnen(): Promise<Kachelcache> {
  if (!globalThis.caches) throw new Error('Dieses Gerät kann keine Karten im Gerät ablegen.');
  return caches.open(CACHE_NAME);
}

function naechste({ offen, abruf, abbrechen }: Lauf): Kachel | undefined {
  if (!abruf.ok || offen.length === 0) return undefined;
  abruf.abgebrochen ||= Boolean(abbrechen?.());
  return abruf.abgebrochen ? undefined : offen.shift();
}

function gescheitertWegen(fehler: unknown): 'voll' | false {
  return istQuotaFehler(fehler) && 'voll';
}

function verbuchen(lauf: Lauf, gelungen: boolean | 'voll'): void {
  lauf.fehlerInFolge = gelungen === true ? 0 : lauf.fehlerInFolge + 1;
  if (gelungen !== true) lauf.abruf.fehler++;
  if (gelungen !== 'voll' && lauf.fehlerInFolge < MAX_FEHLER_IN_FOLGE) return;
  lauf.abruf.ok = false;
  lauf.abruf.grund = gelungen === 'voll' ? GERAET_VOLL : KEIN_NETZ;
}

function gescheitert(grund: string): Abruf {
  return { ...leererAbruf(), ok: false, grund };
}

function adressenVon(keys: readonly string[]): string[] {
  return keys.flatMap((key) => urlZuKey(key) ?? []);
}
