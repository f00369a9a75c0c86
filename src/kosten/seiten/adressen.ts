import { aktivitaetAdresse } from '../../aktivitaeten/seiten/krumen.ts';
import { fahrzeugAdresse } from '../../fahrzeuge/seiten/krumen.ts';
import { KR_FUNKTIONEN } from '../../kern/seiten/krumen.ts';
import type { Krume } from '../../kern/seiten/rahmen.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';

/** The start of the trail of every page of costs. */
export const KR_KOSTEN: readonly Krume[] = [...KR_FUNKTIONEN, ['Kosten', '#/kosten']];

export function kostenAdresse(fahrzeugId: string): string {
  return fahrzeugAdresse(fahrzeugId, 'kosten');
}

export function stammAdresse(fahrzeugId: string): string {
  return fahrzeugAdresse(fahrzeugId, 'kostenstamm');
}

export function postenAdresse(id: string): string {
  return `#/kosten/${enc(id)}`;
}

export function reisekasseAdresse(aktivitaetId: string): string {
  return aktivitaetAdresse(aktivitaetId, 'reisekasse');
}

/** The form of a new post, with what it is to begin with. */
export function neuerPostenAdresse(
  fahrzeugId: string,
  vorgaben: Readonly<Record<string, string>> = {},
): string {
  const paare = Object.entries(vorgaben).map(([name, wert]) => `${name}=${enc(wert)}`);
  return `${kostenAdresse(fahrzeugId)}/neu${paare.length > 0 ? '?' : ''}${paare.join('&')}`;
}
