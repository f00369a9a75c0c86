// The service has one thread. What takes long is done in short rounds, between which all others have
// their turn, and only one such work has a round at a time.
import { setImmediate as naechsteRunde } from 'node:timers/promises';

const RUNDE_MS = 10;

let vorige: Promise<unknown> = Promise.resolve();

export function anDerReihe(): Promise<unknown> {
  vorige = vorige.then(() => naechsteRunde());
  return vorige;
}

/** Makes one from each, when it is asked for. */
export function* jeweils<A, B>(liste: Iterable<A>, machen: (eines: A) => B): Generator<B, void> {
  for (const eines of liste) yield machen(eines);
}

/** What is read bit by bit, each time as much as a round allows. A step may also come to nothing. */
export async function* inRunden<E>(folge: Iterable<E | null>): AsyncGenerator<E[]> {
  const schritte = folge[Symbol.iterator]();
  for (let fertig = false; !fertig; ) {
    await anDerReihe();
    const stapel: E[] = [];
    const ende = performance.now() + RUNDE_MS;
    while (!fertig && performance.now() < ende) {
      const schritt = schritte.next();
      fertig = schritt.done === true;
      if (!schritt.done && schritt.value !== null) stapel.push(schritt.value);
    }
    yield stapel;
  }
}
