import type { Wahl } from '../../../kern/regeln/feld.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';

/** A list in which something stands chosen: an empty entry would only be a way to choose nothing. */
export function auswahl(
  key: string,
  label: string,
  optionen: readonly Wahl[],
  wert: string,
  gewaehlt: (wert: string) => unknown,
): HTMLElement {
  const feld = { key, label, typ: 'auswahl', optionen } as const;
  const element = feldElement(feld, wert, null, (ereignis) =>
    gewaehlt((ereignis.currentTarget as HTMLSelectElement).value),
  );
  if (wert) element.querySelector('option[value=""]')?.remove();
  return element;
}
