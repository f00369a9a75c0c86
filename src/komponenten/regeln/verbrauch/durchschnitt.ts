import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { istPositiv, istZahl } from '../../../kern/regeln/zahl.ts';
import type { Tankverbrauch } from '../tanken/tankwerte.ts';
import { summe, tageText, text } from '../zahlen.ts';
import { type Einheit, jeStrecke, runde } from './einheiten.ts';
import { einheitenZeilen } from './zeilen.ts';

export interface Durchschnitt {
  readonly liter: number;
  readonly tage: number;
  readonly anzahl: number;
  readonly lProTag: number;
  readonly km: number | null;
  readonly lProKm: number | null;
  readonly lProSm: number | null;
  readonly einzeln: readonly { id: string; name: string; stunden: number; lProStunde: number }[];
}

/** Distance and hours count only when every refuelling has them: nothing is estimated. */
export function durchschnitt(liste: readonly (Tankverbrauch | null)[]): Durchschnitt | null {
  const gezaehlt = liste.flatMap((v) => (v && istZahl(v.liter) && istPositiv(v.tage) ? [v] : []));
  if (gezaehlt.length === 0) return null;
  const liter = summe(gezaehlt.map((v) => v.liter));
  const tage = summe(gezaehlt.map((v) => v.tage));
  const strecken = gezaehlt.map((v) => v.km);
  return {
    liter: runde(liter),
    tage: runde(tage, 3),
    anzahl: gezaehlt.length,
    lProTag: runde(liter / tage),
    ...(strecken.every(istPositiv)
      ? jeStrecke(liter, summe(strecken))
      : { km: null, lProKm: null, lProSm: null }),
    einzeln: gezaehlt.some((v) => v.summe) ? [] : jeVerbraucher(gezaehlt, liter),
  };
}

export function durchschnittZeilen(d: Durchschnitt | null, einheit?: Einheit | null): string[] {
  if (!d) return [];
  const aus = `Durchschnitt aus ${pluralisiert(d.anzahl, 'Tankung', 'Tankungen')}`;
  return [
    `Verbrauch in dieser Aktivität: ${text(d.liter)} l in ${tageText(d.tage)} (${text(d.lProTag, 2)} l je Tag, ${aus}).`,
    ...einheitenZeilen(d, einheit),
  ];
}

function jeVerbraucher(liste: readonly Tankverbrauch[], liter: number): Durchschnitt['einzeln'] {
  const mitStunden = liste.flatMap((v) => v.einzeln).filter(({ stunden }) => istPositiv(stunden));
  return [...gruppiere(mitStunden, ({ id }) => id)]
    .filter(([, anteile]) => anteile.length === liste.length)
    .map(([id, anteile]) => {
      const stunden = summe(anteile.map((anteil) => anteil.stunden ?? 0));
      const name = anteile[0]?.name ?? '';
      return { id, name, stunden: runde(stunden), lProStunde: runde(liter / stunden) };
    });
}
