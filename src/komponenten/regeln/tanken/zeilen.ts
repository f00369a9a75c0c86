// The German lines that pages and logbook show for a tank.

import { istPositiv, istZahl } from '../../../kern/regeln/zahl.ts';
import { type Einheit, type Gruppe, reihenfolge } from '../verbrauch/einheiten.ts';
import { einheitenZeilen } from '../verbrauch/zeilen.ts';
import { tageText, text } from '../zahlen.ts';
import type { Tankergebnis } from './berechnen.ts';
import type { Fuellstandart, Reichweite, Tankverbrauch, Tankwerte } from './tankwerte.ts';

export const VERBRAUCH_AUS = [
  { wert: 'fuellstand', label: 'Aus dem Füllstand (Liter je Tag)' },
  { wert: 'stunden', label: 'Aus den Betriebsstunden (Liter je Betriebsstunde)' },
] as const;

/**
 * Keyed by `Fuellstandart`, so a new kind without a word here does not compile.
 */
export const FUELLSTAND_WORT: Readonly<Record<Fuellstandart, string>> = {
  angegeben: 'angegeben',
  voll: 'voll getankt',
  gerechnet: 'nur gerechnet',
  leer: 'entleert',
};

export function zeilen(erg: Tankergebnis, tankName: string): string[] {
  // Without a level to set there is no line at all, rather than one that says so.
  if (!erg.setzen) return [];
  return [`Füllstand ${tankName}: ${text(erg.fuellstand)} l (${FUELLSTAND_WORT[erg.art]}).`];
}

export function tankZeile(
  t: Pick<Tankwerte, 'fuellstand' | 'fuellstandArt' | 'fuellstandZeit'>,
): string {
  if (!istZahl(t.fuellstand)) return 'Füllstand noch nicht angegeben';
  // Turns a time ending in `T08:30` into one ending in ` 08:30 Uhr`. Without a time the comma goes
  // too, and only the kind stays in the brackets.
  const wann = t.fuellstandZeit ? `, ${t.fuellstandZeit.replace('T', ' ')} Uhr` : '';
  // `tankwerte` gives null for a kind it does not know; such a level reads as stated.
  const wie = FUELLSTAND_WORT[t.fuellstandArt ?? 'angegeben'];
  return `Füllstand ${text(t.fuellstand)} l (${wie}${wann})`;
}

/** A consumption from a file may lack its numbers; a line that needs them drops out. */
export function verbrauchZeilen(
  v: Tankverbrauch | null | undefined,
  einheit?: Einheit | null,
): string[] {
  if (!v) return [];
  const jeTag = `${text(v.lProTag, 2)} l je Tag${v.summe ? ', Summe aller Verbraucher' : ''}`;
  // Built before its numbers are checked, and used only if all three pass below.
  const gesamt = `Verbrauch seit dem letzten Stand: ${text(v.liter)} l in ${tageText(v.tage)} (${jeTag}).`;
  // The lines by unit do not depend on that check: they can appear even where the total drops out.
  return [
    ...([v.liter, v.tage, v.lProTag].every(istZahl) ? [gesamt] : []),
    ...einheitenZeilen(v, einheit),
  ];
}

/** One line for lists, in the first unit that is known. */
export function verbrauchKurz(
  v: Tankverbrauch | null | undefined,
  einheit?: Einheit | null,
): string | null {
  if (!v) return null;
  // An empty text stands for an unknown rate, which lets the search for a unit below pass over it.
  const je = (liter: number | undefined, mass: string) =>
    istPositiv(liter) ? `${text(liter, 2)} l je ${mass}` : '';
  const texte: Record<Gruppe, string> = {
    stunde: v.einzeln
      .flatMap(({ lProStunde, name }) => {
        // Counts all consumers, not just those with a known rate: with two of them and one rate,
        // the name still shows whose rate it is.
        const wer = v.einzeln.length > 1 ? ` (${name})` : '';
        return istZahl(lProStunde) ? [`${text(lProStunde, 2)} l je Betriebsstunde${wer}`] : [];
      })
      .join(', '),
    km: je(v.lProKm, 'km'),
    sm: je(v.lProSm, 'sm'),
    tag: istZahl(v.lProTag)
      ? `${text(v.lProTag, 2)} l je Tag${v.summe ? ' (Summe aller Verbraucher)' : ''}`
      : '',
  };
  // The chosen unit is tried first, then the rest in their fixed order. With `sm` chosen that is
  // sm, stunde, km, tag, so where `lProSm` is missing the hours are shown if they are known.
  // `auto` matches no group and leaves the order as it is.
  const gruppe = reihenfolge(einheit).find((eine) => texte[eine]);
  return gruppe ? `Verbrauch: ${texte[gruppe]}` : null;
}

/**
 * `tankwerte` checks only that the entries are objects, so `wert` can be missing despite its type;
 * such an entry gives no line, while the others keep theirs.
 */
export function reichweiteZeilen(r: readonly Reichweite[] | null | undefined): string[] {
  return (r ?? [])
    .filter((e) => istZahl(e.wert))
    .map((e) => `Reichweite ${e.name}: etwa ${text(e.wert)} ${e.einheit}.`);
}
