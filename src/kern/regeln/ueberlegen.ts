/** A form that stood open while another window wrote changes only what its user changed. */

import { gleich } from './verlauf.ts';
import type { Rohwerte, Werte } from './werte.ts';

/**
 * What a user changed in an older state, laid over the state that is current by now, so that two
 * people who change different fields of one object both keep their change. Values that make sense
 * only `zusammen`, such as an amount and its unit, all come from the user once he changed one.
 */
export function aenderungenUeberlegen(
  aktuell: Werte,
  geladen: Werte,
  neu: Werte,
  zusammen: readonly (readonly string[])[] = [],
): Werte {
  const ergebnis: Werte = { ...aktuell };
  const unberuehrt = (key: string) => gleich(geladen[key], neu[key]);
  for (const key of new Set([...Object.keys(geladen), ...Object.keys(neu)])) {
    if ((zusammen.find((keys) => keys.includes(key)) ?? [key]).every(unberuehrt)) continue;
    const wert = neu[key];
    if (wert === undefined) delete ergebnis[key];
    else ergebnis[key] = wert;
  }
  return ergebnis;
}

/**
 * For values that depend on each other: checks the input of a form that showed `gezeigt`, and then
 * once more what comes of it over the current state, since two sound changes may not go together.
 */
export function pruefeUeberlegt<P extends { readonly ok: boolean; readonly werte: Werte }>(
  pruefen: (roh: Rohwerte) => P,
  roh: Rohwerte,
  aktuell: Werte,
  gezeigt: Werte | undefined,
): P {
  const eigene = pruefen(roh);
  if (!eigene.ok || !gezeigt) return eigene;
  return pruefen(aenderungenUeberlegen(aktuell, gezeigt, { ...gezeigt, ...eigene.werte }));
}
