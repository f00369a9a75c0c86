// Readings that a borrower took of the owner's counters, and what the owner's answer makes of them.

import { istTafel } from '../../../kern/regeln/werte.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import type { Zaehlerstand } from '../../../zaehler/regeln/staende.ts';
import type { Zaehler } from '../../../zaehler/regeln/zaehler.ts';

/** As it travels: what an engine ran counts by `plus`, what was read off by `wert`. */
export interface Rueckstand extends Pick<Zaehlerstand, 'id' | 'zaehlerId' | 'wert' | 'datum'> {
  readonly komponenteId: string | null;
  readonly art: Zaehler['art'];
  /** Whose the counter is: one of the owner's is never made anew. */
  readonly vomBesitzer: boolean;
  readonly plus: number | null;
  readonly quelle: string;
  readonly notiz: string;
}

/** Taken readings have the counter, the number and the value that the owner has now. */
export type Standantwort =
  | { readonly ok: true; readonly zaehlerId: string; readonly nr: number; readonly wert: number }
  | { readonly ok: false };

/** By the reading. */
export type Standantworten = ReadonlyMap<string, Standantwort>;

/** `staende` are all of the counter in the order of their numbers. */
export function offeneStaende(zaehler: Zaehler, staende: readonly Zaehlerstand[]): Rueckstand[] {
  return staende.flatMap((stand, i) => {
    if (!istOffen(stand)) return [];
    const { id, wert, datum, quelle = 'hand', notiz } = stand;
    // Readings that were taken before the hours were kept tell them by the one before.
    const plus = stand.plus ?? wert - (staende[i - 1]?.wert ?? 0);
    return [
      {
        ...{ id, zaehlerId: zaehler.id, komponenteId: zaehler.komponenteId, art: zaehler.art },
        vomBesitzer: Boolean(zaehler.vomBesitzer),
        ...{ wert, plus: abgelesen(stand) ? null : runden(plus, 2) },
        ...{ datum, quelle, notiz: notiz ?? '' },
      },
    ];
  });
}

/**
 * The readings of a counter after the answer, all of them with the owner's counter. He may have read
 * or run it too: what still waits then goes on from his latest value and number, for its next `plus`
 * is counted from there.
 */
export function nachAntwort(
  staende: readonly Zaehlerstand[],
  antworten: Standantworten,
  freigabeId: string,
): Zaehlerstand[] {
  const angenommene = staende.flatMap(({ id }) => {
    const antwort = antworten.get(id);
    return antwort?.ok ? [antwort] : [];
  });
  const [erste] = angenommene;
  if (!erste) return staende.map((stand) => abgelehnt(stand, antworten));
  let [nr, versatz] = [0, 0];
  return staende.map((stand) => {
    const antwort = antworten.get(stand.id);
    if (antwort?.ok) {
      nr = antwort.nr;
      versatz = antwort.wert - stand.wert;
      const { zaehlerId, wert } = antwort;
      return { ...stand, zaehlerId, nr, wert, vomBesitzer: freigabeId };
    }
    const { zaehlerId } = erste;
    if (!istOffen(stand) || antwort) return { ...abgelehnt(stand, antworten), zaehlerId };
    if (abgelesen(stand)) versatz = 0;
    nr = Math.max(nr + 1, stand.nr);
    return { ...stand, zaehlerId, nr, wert: runden(stand.wert + versatz, 2) };
  });
}

export function standantworten(roh: unknown): Standantworten | null {
  if (!Array.isArray(roh)) return null;
  return new Map(
    roh.filter(istTafel).flatMap(({ id, ok, zaehlerId, nr, wert }): [string, Standantwort][] => {
      if (typeof id !== 'string') return [];
      if (ok === false) return [[id, { ok }]];
      const ganz = typeof zaehlerId === 'string' && Number.isInteger(nr) && Number.isFinite(wert);
      if (ok !== true || !ganz) return [];
      return [[id, { ok, zaehlerId, nr: Number(nr), wert: Number(wert) }]];
    }),
  );
}

/** Neither the owner's nor refused by him. */
export function istOffen({ vomBesitzer, nichtAngenommen }: Zaehlerstand): boolean {
  return !vomBesitzer && !nichtAngenommen;
}

function abgelesen({ quelle = 'hand' }: Zaehlerstand): boolean {
  return quelle === 'hand';
}

function abgelehnt(stand: Zaehlerstand, antworten: Standantworten): Zaehlerstand {
  return antworten.get(stand.id)?.ok === false ? { ...stand, nichtAngenommen: true } : stand;
}
