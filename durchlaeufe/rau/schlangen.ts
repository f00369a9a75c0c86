import { AsyncLocalStorage } from 'node:async_hooks';

/**
 * Stands in for the locks of the browser and watches who takes which inside which. So two orders
 * show even when their operations never happen to meet, and a task that would wait for ever fails.
 */
export class Schlangen {
  /** An operation may swallow the failure, so it is noted here as well. */
  readonly maengel = new Set<string>();
  private readonly gehalten = new AsyncLocalStorage<readonly string[]>();
  private readonly enden = new Map<string, Promise<unknown>>();
  /** For each kind of queue those that were taken inside it. */
  private readonly innere = new Map<string, Set<string>>();

  async request<T>(name: string, aufgabe: () => Promise<T>): Promise<T> {
    const aussen = this.gehalten.getStore() ?? [];
    if (aussen.includes(name)) this.scheitern(`queue taken twice: ${artVon(name)}`);
    for (const aeussere of aussen) this.merken(artVon(aeussere), artVon(name));
    const ergebnis = (this.enden.get(name) ?? Promise.resolve()).then(() =>
      this.gehalten.run([...aussen, name], aufgabe),
    );
    this.enden.set(
      name,
      ergebnis.catch(() => {}),
    );
    return ergebnis;
  }

  private merken(aussen: string, innen: string): void {
    // Several of one kind, as the events of a tank, are taken under a common queue.
    if (aussen === innen) return;
    if (this.fuehrt(innen, aussen)) this.scheitern(`queues in two orders: ${aussen}, ${innen}`);
    this.innere.set(aussen, (this.innere.get(aussen) ?? new Set<string>()).add(innen));
  }

  private scheitern(mangel: string): never {
    this.maengel.add(mangel);
    throw new Error(mangel);
  }

  private fuehrt(von: string, zu: string): boolean {
    return von === zu || [...(this.innere.get(von) ?? [])].some((art) => this.fuehrt(art, zu));
  }
}

function artVon(name: string): string {
  return name.replace(/-[0-9a-f-]{36}/g, '');
}
