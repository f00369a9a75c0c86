/** Messages for the user by field key; `allgemein` holds what belongs to no single field. */
export type Meldungen = Record<string, string>;

export type Absage<Mehr = unknown> = { ok: false; fehler: Meldungen } & Mehr;

/**
 * The answer of every operation that a user's input can make fail. Only a failure of the store or
 * of the platform rejects; wrong input never does.
 */
export type Ergebnis<Erfolg = unknown, Mehr = unknown> = ({ ok: true } & Erfolg) | Absage<Mehr>;

export function absage(fehler: Meldungen): Absage {
  return { ok: false, fehler };
}

export function hatMeldung(fehler: Meldungen): boolean {
  return Object.keys(fehler).length > 0;
}
