/*
 * Builds the breadcrumbs and addresses of the logbook pages. The address functions differ only in
 * the kind of record they pass to satzAdresse.
 */
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { aktivitaetKrume, KR_AKTIVITAETEN } from '../../aktivitaeten/seiten/krumen.ts';
import { type Krume, krumen } from '../../kern/seiten/rahmen.ts';
import { satzAdresse } from '../../kern/seiten/wegweiser.ts';
import type { Tag } from '../regeln/geladen.ts';
import { tagText } from '../regeln/logbuch/index.ts';

/**
 * The given crumbs follow the activity, so callers pass only what lies below it.
 */
export function logbuchKrumen(a: AktivitaetGeladen, mehr: readonly Krume[]): HTMLElement {
  return krumen([...KR_AKTIVITAETEN, aktivitaetKrume(a), ...mehr]);
}

/**
 * Text first, then address: the pair serves as a crumb and can be spread into link.
 */
export function tagKrume(tag: Tag): readonly [string, string] {
  return [tagText(tag.aktuell.werte), tagAdresse(tag.objekt.id)];
}

export function tagAdresse(id: string, unterseite?: string): string {
  return satzAdresse('tagesabschnitt', id, unterseite);
}

export function ereignisAdresse(id: string, unterseite?: string): string {
  return satzAdresse('ereignis', id, unterseite);
}

export function wechselAdresse(id: string, unterseite?: string): string {
  return satzAdresse('wechsel', id, unterseite);
}
