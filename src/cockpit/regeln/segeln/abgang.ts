/** A sail that has left the boat is not up, though nobody has struck it. */
import { alsText } from '../../../kern/regeln/werte.ts';
import { TAG_MS } from '../../../kern/regeln/zeit.ts';
import type { KomponenteMitEintraegen } from '../../../komponenten/regeln/komponente.ts';
import { AUSGEBAUT, type Segelereignis } from './ereignis.ts';
import { istSegel } from './segel.ts';

export function abgaenge(
  komponenten: readonly KomponenteMitEintraegen[],
  jetztMs: number,
): Segelereignis[] {
  return komponenten
    .filter(({ komponente }) => istSegel(komponente))
    .map((stand) => ({
      ms: abgangMs(stand) ?? Infinity,
      wirkung: AUSGEBAUT,
      segelIds: [stand.komponente.id],
    }))
    .filter(({ ms }) => ms <= jetztMs);
}

/** Of a removal only the day is known, unless it was entered on it. */
function abgangMs({ komponente, eintraege, aktuell }: KomponenteMitEintraegen): number | null {
  const tag = alsText(aktuell.werte['ausgebautAm']);
  if (tag) {
    const davor = eintraege.findLastIndex(({ werte }) => !werte['ausgebautAm']);
    const eingetragen = Date.parse(eintraege[davor + 1]?.erstelltAm ?? '');
    const beginn = Date.parse(`${tag}T00:00`);
    return Math.min(Math.max(eingetragen, beginn), beginn + TAG_MS);
  }
  const ausgeblendet = eintraege.findLast(({ sichtbarkeit }) => sichtbarkeit === 'ausgeblendet');
  return komponente.ausgeblendet && ausgeblendet ? Date.parse(ausgeblendet.erstelltAm) : null;
}
