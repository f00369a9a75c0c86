/**
 * Held from the look at a component or a cost post to the write of a record that names it, and by
 * whoever deletes one. No other queue is taken inside it.
 */
export const VERWEISSCHLANGE = 'verweise';

const ketten = new Map<string, Promise<unknown>>();

/** How many tasks have had their turn here. Each must see what the one before it wrote elsewhere. */
export let eintritte = 0;

/**
 * Runs tasks of one name one after another, in the order of their calls, in all windows of the
 * application: whoever reads, changes and writes back holds the name from the read to the write.
 * Different names do not wait for each other.
 *
 * A task must not call `nacheinander` with the name it already holds, itself or through another
 * operation: the inner call would wait for the outer task to end, and both would wait for ever. A
 * task may hold a second name because everybody takes them in one order: components, places, runs
 * with readings, costs, then the object itself, and last `VERWEISSCHLANGE`.
 */
export async function nacheinander<T>(schluessel: string, aufgabe: () => Promise<T>): Promise<T> {
  const sperren = globalThis.navigator?.locks;
  const eintreten = () => {
    eintritte++;
    return aufgabe();
  };
  if (sperren) return await sperren.request(`drovalin:${schluessel}`, eintreten);
  return nacheinanderHier(schluessel, eintreten);
}

/** Holds all the names for one task, taking them in the given order. */
export function alleNacheinander<T>(
  schluessel: readonly string[],
  aufgabe: () => Promise<T>,
): Promise<T> {
  const [erster, ...weitere] = schluessel;
  return erster === undefined
    ? aufgabe()
    : nacheinander(erster, () => alleNacheinander(weitere, aufgabe));
}

/** Without locks of the platform the order holds within this window. */
function nacheinanderHier<T>(schluessel: string, aufgabe: () => Promise<T>): Promise<T> {
  const ergebnis = (ketten.get(schluessel) ?? Promise.resolve()).then(aufgabe);
  const ende = ergebnis.catch(() => {});
  ketten.set(schluessel, ende);
  ende.then(() => {
    if (ketten.get(schluessel) === ende) ketten.delete(schluessel);
  });
  return ergebnis;
}
