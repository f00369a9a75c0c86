import type { Ortung } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';

export interface Mitschriftart<T> {
  lesen(aktivitaetId: string): Promise<T>;
  speichern(aktivitaetId: string, stand: T): Promise<void>;
  neu(): T;
  weiter(stand: T, fix: Ortung, welt: string, zaehlt: boolean): T;
  zusammen(live: T, gespeichert: T): T;
  /** A new last position alone is not worth a write. */
  geaendert(alt: T, neu: T): boolean;
}

interface Live<T> {
  readonly aktivitaetId: string;
  stand: T;
  welt: string;
  zaehlt: boolean;
  ungesichert: boolean;
  gesichertMs: number;
  /** The newest write, and whether it still waits for the one before. */
  schreibt: Promise<void> | null;
  wartet: boolean;
}

const SICHERN_MS = 20_000;

/** One record of one activity that grows with every fix. It is newer than its stored version. */
export class Mitschrift<T> {
  private readonly art: Mitschriftart<T>;
  private live: Live<T> | null = null;

  constructor(art: Mitschriftart<T>) {
    this.art = art;
  }

  von(aktivitaetId: string): T | null {
    return this.liveVon(aktivitaetId)?.stand ?? null;
  }

  /** Reads the store only for another activity than the one that is live. */
  async vorbereiten(aktivitaetId: string, welt: string, zaehlt: boolean): Promise<void> {
    const bisher = this.liveVon(aktivitaetId) ?? (await this.gelesen(aktivitaetId));
    this.live = Object.assign(bisher, { welt, zaehlt });
  }

  punkt(fix: Ortung | null): void {
    const { live } = this;
    if (!live || !fix) return;
    const alt = live.stand;
    live.stand = this.art.weiter(alt, fix, live.welt, live.zaehlt);
    // Whoever looks at a vehicle that lies may be far from it, and others would measure on from there.
    live.ungesichert ||= live.zaehlt && this.art.geaendert(alt, live.stand);
    this.sichern(false);
  }

  /** Never fails: what could not be written stays unsaved and goes with the next attempt. */
  async sichern(sofort: boolean): Promise<void> {
    const { live } = this;
    if (!live) return;
    // A clock that was set back must not hold the saves up.
    if (live.ungesichert && (sofort || Math.abs(jetztMs() - live.gesichertMs) >= SICHERN_MS)) {
      live.gesichertMs = jetztMs();
      if (!live.wartet) live.schreibt = this.schreiben(live);
    }
    await live.schreibt;
  }

  /** Under way also when only the last position has moved. */
  ganzSichern(): Promise<void> {
    if (this.live?.zaehlt) this.live.ungesichert = true;
    return this.sichern(true);
  }

  /** Takes in what another device has brought. A failing read leaves the record as it is. */
  async nachlesen(aktivitaetId: string): Promise<void> {
    const live = this.liveVon(aktivitaetId);
    const gespeichert = live && (await this.art.lesen(aktivitaetId).catch(() => null));
    if (gespeichert) live.stand = this.art.zusammen(live.stand, gespeichert);
  }

  /** Joins what was measured before it counted, as if another device had recorded it. */
  nachtragen(fixe: readonly Ortung[]): void {
    const { art, live } = this;
    if (!live) return;
    const { welt, zaehlt } = live;
    const dazu = fixe.reduce((stand, fix) => art.weiter(stand, fix, welt, zaehlt), art.neu());
    live.stand = art.zusammen(live.stand, dazu);
    live.ungesichert ||= zaehlt;
  }

  ersetzen(aktivitaetId: string, stand: T): void {
    const live = this.liveVon(aktivitaetId);
    if (live) live.stand = stand;
  }

  vergessen(): void {
    this.live = null;
  }

  /** Takes the state when its turn has come: on a slow disk no row of outdated writes builds up. */
  private async schreiben(live: Live<T>): Promise<void> {
    live.wartet = true;
    await live.schreibt;
    live.wartet = false;
    live.ungesichert = false;
    await this.art.speichern(live.aktivitaetId, live.stand).catch(() => {
      live.ungesichert = true;
    });
  }

  private liveVon(aktivitaetId: string): Live<T> | null {
    return this.live?.aktivitaetId === aktivitaetId ? this.live : null;
  }

  private async gelesen(aktivitaetId: string) {
    const [stand] = await Promise.all([this.art.lesen(aktivitaetId), this.sichern(true)]);
    return {
      aktivitaetId,
      stand,
      ungesichert: false,
      gesichertMs: 0,
      schreibt: null,
      wartet: false,
    };
  }
}
