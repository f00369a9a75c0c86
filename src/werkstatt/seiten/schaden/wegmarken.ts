/*
 * Holds the addresses and the breadcrumb trail of the damage report pages, so that form and lists
 * link to the same places.
 */
import { fahrzeugAdresse } from '../../../fahrzeuge/seiten/krumen.ts';
import { KR_FUNKTIONEN } from '../../../kern/seiten/krumen.ts';
import { type Krume, krumen } from '../../../kern/seiten/rahmen.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import type { Fahrzeugangaben } from '../../regeln/schadensbericht/bericht.ts';

export const UNTER_SCHADEN: readonly Krume[] = [
  ...KR_FUNKTIONEN,
  ['Schadensbericht', '#/schadensbericht'],
];

export function berichtAdresse(id: string): string {
  return `#/schadensbericht/${enc(id)}`;
}

export function berichteAdresse(fahrzeugId: string): string {
  return fahrzeugAdresse(fahrzeugId, 'schadensberichte');
}

/**
 * The id is that of the vehicle, not of a report. The last crumb has no address, since it names
 * the page the user is on.
 */
export function berichtKrumen({ id, name }: Fahrzeugangaben, hier: string): HTMLElement {
  return krumen([...UNTER_SCHADEN, [name, berichteAdresse(id)], [hier]]);
}
