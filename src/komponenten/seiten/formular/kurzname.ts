/*
 * Keeps the short name in step with the name by listeners on both fields. Whether it still follows
 * is held in `zustand.kurzAuto`, outside the controls.
 */
import { alsText } from '../../../kern/regeln/werte.ts';
import { kurznameVorschlag } from '../../regeln/komponenten/index.ts';
import type { Formularzustand } from './zustand.ts';

/** An engine's short name follows its name until the user types one of his own. */
export function kurznameVorschlagen(formular: HTMLElement, zustand: Formularzustand): void {
  const name = formular.querySelector<HTMLInputElement>('#f-bezeichnung');
  const kurz = formular.querySelector<HTMLInputElement>('#f-kurzname');
  if (!name || !kurz) return;
  const folgen = () => {
    if (zustand.kurzAuto) kurz.value = kurznameVorschlag(name.value);
  };
  // Decided once, from the values first shown: „MOSTB“ for „Motor Steuerbord“ goes on following,
  // „STB“ does not.
  zustand.kurzAuto ??= istVorschlag(zustand.gezeigt['kurzname'], zustand.gezeigt['bezeichnung']);
  if (kurz.value === '') folgen();
  name.addEventListener('input', folgen);
  kurz.addEventListener('input', () => {
    // Emptying the field, or typing the suggestion itself, makes it follow again.
    zustand.kurzAuto = istVorschlag(kurz.value, name.value);
  });
  kurz.addEventListener('change', () => {
    kurz.value = kurz.value.trim().toUpperCase();
  });
}

function istVorschlag(kurzname: unknown, bezeichnung: unknown): boolean {
  return ['', kurznameVorschlag(bezeichnung)].includes(alsText(kurzname).toUpperCase());
}
