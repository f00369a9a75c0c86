import { neueId, praefixVon } from '../../../kern/regeln/kennung.ts';
import { istDateiinhalt } from '../../../kern/regeln/klon.ts';

/** New identifiers by the old ones. */
export type Kennungskarte = ReadonlyMap<string, string>;

export function neueKennung(id: string): string {
  return neueId(idPraefix(id));
}

/** What stands before the first hyphen, or a stand-in for an identifier without one. */
export function idPraefix(id: string): string {
  return praefixVon(id)?.slice(0, -1) ?? 'x';
}

/** A copy in which every identifier of the map is replaced, as a value and as a key. */
export function idErsetzen<T>(wert: T, karte: Kennungskarte): T {
  if (typeof wert === 'string') return (karte.get(wert) ?? wert) as T;
  if (typeof wert !== 'object' || wert === null || istDateiinhalt(wert)) return wert;
  if (Array.isArray(wert)) return wert.map((glied) => idErsetzen(glied, karte)) as T;
  return Object.fromEntries(
    Object.entries(wert).map(([schluessel, inhalt]) => [
      karte.get(schluessel) ?? schluessel,
      idErsetzen(inhalt, karte),
    ]),
  ) as T;
}
