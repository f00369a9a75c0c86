// The service has one thread and one memory for all. Whoever asks has his turn after the others, however
// much he asks for, and what takes long is done in short rounds, between which all have their turn.
import { setImmediate as naechsteRunde } from 'node:timers/promises';

export const RUNDE_MS = 10;
/** About as many characters are made before they are fetched. */
const STAPEL = 100_000;
/**
 * So many requests of one go on at a time, each with what it sends or gets in memory. Files have places of
 * their own: in a bad network they hang for minutes, and an alarm must not wait for them.
 */
const PLAETZE = { datei: 8, sonst: 50 } as const;

/** What waits for its turn, by who asks. The next one stands first. */
const wartende = new Map<string, (() => void)[]>();
const plaetze = new Map<string, { belegt: number; readonly wartende: (() => void)[] }>();

export function anDerReihe(wer: string): Promise<void> {
  return new Promise((beginnen) => {
    const seine = wartende.get(wer);
    if (seine) {
      seine.push(beginnen);
      return;
    }
    wartende.set(wer, [beginnen]);
    if (wartende.size === 1) void reihum();
  });
}

/** Goes on for as long as anybody waits. */
async function reihum(): Promise<void> {
  for (const [wer, seine] of wartende) {
    await naechsteRunde();
    wartende.delete(wer);
    seine.shift()?.();
    if (seine.length > 0) wartende.set(wer, seine);
  }
}

export async function mitPlatz<E>(
  wer: string,
  art: keyof typeof PLAETZE,
  arbeit: () => Promise<E>,
): Promise<E> {
  const schluessel = `${art} ${wer}`;
  const seine = plaetze.get(schluessel) ?? { belegt: 0, wartende: [] };
  plaetze.set(schluessel, seine);
  if (seine.belegt < PLAETZE[art]) seine.belegt++;
  else await new Promise<void>((beginnen) => seine.wartende.push(beginnen));
  try {
    return await arbeit();
  } finally {
    const naechster = seine.wartende.shift();
    if (naechster) naechster();
    else if (--seine.belegt === 0) plaetze.delete(schluessel);
  }
}

/** Makes one from each, when it is asked for. */
export function* jeweils<A, B>(liste: Iterable<A>, machen: (eines: A) => B): Generator<B, void> {
  for (const eines of liste) yield machen(eines);
}

/** Makes one from each, in several steps. */
export function* schrittweise<A, B>(
  liste: Iterable<A>,
  machen: (eines: A) => Generator<null, B>,
): Generator<B | null, void> {
  for (const eines of liste) yield yield* machen(eines);
}

/** Takes all steps, each time as many as a round allows. */
export async function erledigen(wer: string, schritte: Iterable<unknown>): Promise<void> {
  for await (const _ of inRunden(
    wer,
    jeweils(schritte, () => null),
  ));
}

/** Texts that are made bit by bit, each time as many as a round allows. A step may also come to nothing. */
export async function* inRunden(
  wer: string,
  texte: Iterable<string | null>,
): AsyncGenerator<string[]> {
  const schritte = texte[Symbol.iterator]();
  for (let fertig = false; !fertig; ) {
    await anDerReihe(wer);
    const stapel: string[] = [];
    const ende = performance.now() + RUNDE_MS;
    for (let laenge = 0; !fertig && laenge < STAPEL && performance.now() < ende; ) {
      const schritt = schritte.next();
      fertig = schritt.done === true;
      if (schritt.done || schritt.value === null) continue;
      stapel.push(schritt.value);
      laenge += schritt.value.length;
    }
    yield stapel;
  }
}
