// Readings that a borrower took of the owner's counters, and what the owner's answer makes of them.

import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { istTafel, nurText } from '../../../kern/regeln/werte.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import { ohneReise } from '../../../zaehler/regeln/gpsnotiz.ts';
import type { Lauf } from '../../../zaehler/regeln/lauf.ts';
import { istSeither } from '../../../zaehler/regeln/nachzaehlen.ts';
import { abgelesenMs, istAbgelesen, istGezaehlt } from '../../../zaehler/regeln/schaetzung.ts';
import { type Zaehlerstand, zaehltMit } from '../../../zaehler/regeln/staende.ts';
import type { Zaehler } from '../../../zaehler/regeln/zaehler.ts';

/** As it travels: what an engine ran counts by `plus`, what was read off by `wert`. */
export interface Rueckstand
  extends Pick<Zaehlerstand, 'id' | 'zaehlerId' | 'wert' | 'datum' | 'erstelltAm'>,
    Pick<Zaehlerstand, 'laufId' | 'stopp' | 'wieder' | 'seither' | 'gelesenUm' | 'gefahren'> {
  readonly komponenteId: string | null;
  readonly art: Zaehler['art'];
  /** Whose the counter is: one of the owner's is never made anew. */
  readonly vomBesitzer: boolean;
  readonly plus: number | null;
  readonly quelle: string;
  readonly notiz: string;
  /** When the engine was started whose hours these are. */
  readonly start?: string;
}

/** Taken readings have the counter, the number and the value that the owner has now. */
export type Standantwort =
  | { readonly ok: true; readonly zaehlerId: string; readonly nr: number; readonly wert: number }
  | { readonly ok: false; readonly grund?: string };

/** By the reading. */
export type Standantworten = ReadonlyMap<string, Standantwort>;

/** `staende` are all of the counter in the order of their numbers. */
export function offeneStaende(
  zaehler: Zaehler,
  staende: readonly Zaehlerstand[],
  laeufe: readonly Lauf[] = [],
): Rueckstand[] {
  return staende.filter(zaehltMit).flatMap((stand, i, zaehlende) => {
    if (!istOffen(stand)) return [];
    const { id, wert, datum, quelle = 'hand', notiz, erstelltAm } = ohneReise(stand);
    const { laufId, stopp, wieder, gefahren } = stand;
    const start = stand.start ?? startZu(stand, laeufe);
    const gelesen = istAbgelesen(stand);
    return [
      {
        ...{ id, zaehlerId: zaehler.id, komponenteId: zaehler.komponenteId, art: zaehler.art },
        vomBesitzer: Boolean(zaehler.vomBesitzer),
        ...{ wert, plus: gelesen ? null : runden(plusVon(stand, zaehlende[i - 1]), 2) },
        ...{ datum, quelle, notiz: notiz ?? '', erstelltAm, ...(start && { start }) },
        ...(laufId && { laufId }),
        ...(stopp && { stopp }),
        ...(wieder && { wieder }),
        ...(gefahren && { gefahren }),
        ...(istSeither(stand) && { seither: true as const }),
        // Of a run its stop tells it.
        ...(!istGezaehlt(stand) && { gelesenUm: gelesenUm(stand) }),
      },
    ];
  });
}

/**
 * The readings of a counter after the answer, all of them with the owner's counter. He may have read
 * or run it too, and some may have been refused: what still waits then goes on from the latest value
 * and number that count, for its next `plus` is counted from there.
 */
export function nachAntwort(
  staende: readonly Zaehlerstand[],
  antworten: Standantworten,
  freigabeId: string,
): Zaehlerstand[] {
  const erste = [...antworten].find(
    ([id, antwort]) => antwort.ok && staende.some((stand) => stand.id === id),
  )?.[1];
  const zaehlerId = erste?.ok ? erste.zaehlerId : null;
  let [davor, letzter] = [undefined, undefined] as (Zaehlerstand | undefined)[];
  return staende.map((alt) => {
    const stand = zaehlerId ? { ...alt, zaehlerId } : alt;
    const antwort = antworten.get(stand.id);
    if (!zaehltMit(stand)) return stand;
    const plus = plusVon(stand, davor);
    davor = alt;
    if (antwort?.ok === false) return abgelehnt(stand, antwort.grund);
    if (antwort?.ok) {
      const { nr, wert } = antwort;
      letzter = { ...stand, nr, wert, vomBesitzer: freigabeId };
    } else if (stand.vomBesitzer) letzter = stand;
    else {
      const nr = Math.max((letzter?.nr ?? 0) + 1, stand.nr);
      const wert = istAbgelesen(stand) ? stand.wert : runden((letzter?.wert ?? 0) + plus, 2);
      letzter = { ...stand, nr, wert };
    }
    return letzter;
  });
}

/** When the engine was started whose hours a reading added. */
export function startZu({ id, laufId }: Zaehlerstand, laeufe: readonly Lauf[]): string | undefined {
  return laeufe.find((lauf) => lauf.id === laufId || lauf.standId === id)?.start;
}

/** What an engine ran and was refused, counted anew behind all that counts. */
export function wiederOffen(
  staende: readonly Zaehlerstand[],
  gehoertDazu: (stand: Zaehlerstand) => boolean,
): Zaehlerstand[] {
  let letzter = staende.findLast(zaehltMit);
  return staende
    .filter((stand) => !zaehltMit(stand) && !istAbgelesen(stand) && gehoertDazu(stand))
    .toSorted((a, b) => vergleicheTexte(a.erstelltAm, b.erstelltAm))
    .map(({ nichtAngenommen: _, nichtWeil: __, ...stand }) => {
      const wert = runden((letzter?.wert ?? 0) + (stand.plus ?? 0), 2);
      letzter = { ...stand, wert, nr: (letzter?.nr ?? 0) + 1 };
      return letzter;
    });
}

export function standantworten(roh: unknown): Standantworten | null {
  if (!Array.isArray(roh)) return null;
  return new Map(
    roh.filter(istTafel).flatMap(({ id, ok, grund, ...neu }): [string, Standantwort][] => {
      if (typeof id !== 'string') return [];
      if (ok === false) return [[id, { ok, grund: nurText(grund) }]];
      const { zaehlerId, nr, wert } = neu;
      const ganz = typeof zaehlerId === 'string' && Number.isInteger(nr) && Number.isFinite(wert);
      if (ok !== true || !ganz) return [];
      return [[id, { ok, zaehlerId, nr: Number(nr), wert: Number(wert) }]];
    }),
  );
}

/** Nothing where a file has brought a reading without its day. */
function gelesenUm(stand: Zaehlerstand): string | undefined {
  const ms = abgelesenMs(stand);
  return Number.isNaN(ms) ? undefined : new Date(ms).toISOString();
}

/** Neither the owner's nor refused by him. */
export function istOffen({ vomBesitzer, nichtAngenommen }: Zaehlerstand): boolean {
  return !vomBesitzer && !nichtAngenommen;
}

/** Readings that were taken before the hours were kept tell them by the one before. */
function plusVon({ plus, wert }: Zaehlerstand, davor: Zaehlerstand | undefined): number {
  return plus ?? wert - (davor?.wert ?? 0);
}

/** It leaves its place in the row to the owner's next one. */
function abgelehnt(stand: Zaehlerstand, grund?: string): Zaehlerstand {
  const nr = -Date.parse(stand.erstelltAm) || -stand.nr;
  return { ...stand, nr, nichtAngenommen: true, ...(grund && { nichtWeil: grund }) };
}
