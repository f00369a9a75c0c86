/** What an event that ends a drive is called, and one with which the journey goes on. */
import { alsText } from '../../../kern/regeln/werte.ts';

export const ZIEL_EREIGNISSE: readonly string[] = ['ankunft', 'anlegen', 'anker werfen'];
export const WEITER_EREIGNISSE: readonly string[] = ['abfahrt', 'ablegen', 'anker lichten'];

export function istZielEreignis(name: unknown): boolean {
  return ZIEL_EREIGNISSE.includes(alsText(name).toLowerCase());
}

export function istWeiterEreignis(name: unknown): boolean {
  return WEITER_EREIGNISSE.includes(alsText(name).toLowerCase());
}

export function beginntOderEndetFahrt(name: unknown): boolean {
  return istZielEreignis(name) || istWeiterEreignis(name);
}
