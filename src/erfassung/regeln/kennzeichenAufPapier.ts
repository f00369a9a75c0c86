import type { Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { kennungenVon, kennungNorm } from '../../fahrzeuge/regeln/kennungen.ts';
import type { Seite } from './erfassung/seite.ts';

/** A plate is written in up to four parts, such as B - AB 123. */
const TEILE = 4;

/** The one vehicle whose plate, or other identifier, stands on a paper; nothing where several do. */
export function fahrzeugLautPapier(
  seiten: readonly Seite[],
  fahrzeuge: readonly Fahrzeugstand[],
): string | null {
  const genannte = new Set(seiten.flatMap(({ zeilen }) => zeilen).flatMap(wortfolgen));
  const gemeinte = fahrzeuge.filter(({ aktuell }) =>
    // Of figures alone an invoice is full.
    kennungenVon(aktuell.werte).some((kennung) => /\p{L}/u.test(kennung) && genannte.has(kennung)),
  );
  return gemeinte.length === 1 ? (gemeinte[0]?.fahrzeug.id ?? null) : null;
}

/** All that a few neighbouring words can spell. */
function wortfolgen({ woerter }: Seite['zeilen'][number]): string[] {
  // A caption can stand so close that both are read as one word: „Kennz.:KI-SP“.
  const worte = woerter
    .flatMap(({ t }) => t.split(':'))
    .map((wort) => kennungNorm(wort).replace(/[^\p{L}\d]/gu, ''))
    .filter(Boolean);
  return worte.flatMap((_, i) =>
    Array.from({ length: TEILE }, (_, n) => worte.slice(i, i + n + 1).join('')),
  );
}
