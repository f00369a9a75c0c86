import { istPositiv, istZahl } from '../../../kern/regeln/zahl.ts';
import { text } from '../zahlen.ts';
import { type Einheit, type Gruppe, kmZuSm, reihenfolge } from './einheiten.ts';

/** What the consumption of one refuelling and the average of many have in common. */
interface Kennzahlen {
  readonly km?: number | null;
  readonly lProKm?: number | null;
  readonly lProSm?: number | null;
  readonly einzeln: readonly { name: string; stunden?: number; lProStunde?: number }[];
}

/** The lines by operating hour and by distance, those of the chosen unit first. */
export function einheitenZeilen(v: Kennzahlen, einheit: Einheit | null | undefined): string[] {
  const km = v.km ?? 0;
  const entfernung = (liter: number | null | undefined, weit: number, mass: string) =>
    istPositiv(v.lProKm) && istZahl(liter)
      ? [`Entfernung: ${text(liter, 2)} l je ${mass} (${text(weit)} ${mass}).`]
      : [];
  const zeilen: Record<Gruppe, string[]> = {
    stunde: v.einzeln.flatMap(stundenZeile),
    km: entfernung(v.lProKm, km, 'km'),
    sm: entfernung(v.lProSm, kmZuSm(km), 'sm'),
    tag: [],
  };
  return reihenfolge(einheit).flatMap((gruppe) => zeilen[gruppe]);
}

function stundenZeile({ name, stunden, lProStunde }: Kennzahlen['einzeln'][number]): string[] {
  if (!istZahl(stunden)) return [];
  return istZahl(lProStunde)
    ? [`${name}: ${text(lProStunde, 2)} l je Betriebsstunde (${text(stunden)} Betriebsstunden).`]
    : [`${name}: ${text(stunden)} Betriebsstunden in dieser Zeit.`];
}
