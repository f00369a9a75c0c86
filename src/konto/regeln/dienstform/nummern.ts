import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { alsText } from '../../../kern/regeln/werte.ts';

/**
 * Two devices may each have given the next number to an entry of the same object. Then the entries
 * of that object are numbered anew by the time they were made, so that the last one is its current
 * state. Gives copies of those whose number changes.
 */
export function nummernNeu<E extends Satz>(
  eintraege: readonly E[],
  feld = 'objektId',
): (E & { readonly nr: number })[] {
  const gruppen = gruppiere(eintraege, (eintrag) => Reflect.get(eintrag, feld) as unknown);
  return [...gruppen.values()]
    .filter((gruppe) => new Set(gruppe.map(nrVon)).size < gruppe.length)
    .flatMap((gruppe) =>
      gruppe
        .sort(nachEntstehung)
        .flatMap((eintrag, i) => (nrVon(eintrag) === i + 1 ? [] : [{ ...eintrag, nr: i + 1 }])),
    );
}

function nachEntstehung(a: Satz, b: Satz): number {
  return (
    vergleicheTexte(entstehung(a), entstehung(b)) ||
    Number(nrVon(a)) - Number(nrVon(b)) ||
    vergleicheTexte(a.id, b.id)
  );
}

function entstehung(eintrag: Satz): string {
  return alsText(Reflect.get(eintrag, 'erstelltAm'));
}

function nrVon(eintrag: Satz): unknown {
  return Reflect.get(eintrag, 'nr');
}
