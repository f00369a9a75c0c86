import { alsTafel } from '../../../kern/regeln/werte.ts';
import { kanonisch } from '../dienstform/kanonisch.ts';

/** What comes of a value that two have changed, each in another way, since it was `basis`. */
type Regel = (frueher: unknown, spaeter: unknown, basis: unknown) => unknown;

/**
 * Lays two tables together that both come from the table `basis`. What only one of them has changed
 * comes from there. For what both have changed the field has its rule, or else the later value counts.
 */
export function feldweise(regeln: Readonly<Record<string, Regel>> = {}): Regel {
  return (frueher, spaeter, basis) => {
    const vorher = alsTafel(basis);
    // What one of them lacks it has not deleted: it may be sealed there, and what is cleared is empty.
    const eine = { ...vorher, ...alsTafel(frueher) };
    const andere = { ...vorher, ...alsTafel(spaeter) };
    const namen = Object.keys({ ...eine, ...andere });
    return Object.fromEntries(
      namen.map((name) => [
        name,
        geaendertes(eine[name], andere[name], vorher[name], regeln[name] ?? dasSpaetere),
      ]),
    );
  };
}

function geaendertes(frueher: unknown, spaeter: unknown, basis: unknown, regel: Regel): unknown {
  if (gleich(spaeter, basis)) return frueher;
  if (gleich(frueher, basis) || gleich(frueher, spaeter)) return spaeter;
  return regel(frueher, spaeter, basis);
}

function dasSpaetere(_: unknown, spaeter: unknown): unknown {
  return spaeter;
}

function gleich(a: unknown, b: unknown): boolean {
  return kanonisch(a) === kanonisch(b);
}
