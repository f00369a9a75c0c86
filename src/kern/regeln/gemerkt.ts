/**
 * A function that computes once for each frozen object: what the store holds stays the very same
 * object until it is written. All callers share the result, so nobody may change it.
 */
export function gemerkt<W extends object, E>(rechnen: (wert: W) => E): (wert: W) => E {
  const ergebnisse = new WeakMap<W, E>();
  return (wert) => {
    const ergebnis = ergebnisse.get(wert) ?? rechnen(wert);
    if (Object.isFrozen(wert)) ergebnisse.set(wert, ergebnis);
    return ergebnis;
  };
}
