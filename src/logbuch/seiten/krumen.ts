import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { aktivitaetAdresse, KR_AKTIVITAETEN } from '../../aktivitaeten/seiten/krumen.ts';
import { type Krume, krumen } from '../../kern/seiten/rahmen.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import type { Tag } from '../regeln/geladen.ts';
import { tagText } from '../regeln/logbuch/index.ts';

export function logbuchKrumen(a: AktivitaetGeladen, mehr: readonly Krume[]): HTMLElement {
  return krumen([...KR_AKTIVITAETEN, aktivitaetKrume(a), ...mehr]);
}

export function aktivitaetKrume(a: AktivitaetGeladen): readonly [string, string] {
  return [a.aktuell.werte.bezeichnung, aktivitaetAdresse(a.aktivitaet.id)];
}

export function tagKrume(tag: Tag): readonly [string, string] {
  return [tagText(tag.aktuell.werte), tagAdresse(tag.objekt.id)];
}

export function tagAdresse(id: string, unterseite?: string): string {
  return adresse('tagesabschnitt', id, unterseite);
}

export function ereignisAdresse(id: string, unterseite?: string): string {
  return adresse('ereignis', id, unterseite);
}

export function wechselAdresse(id: string, unterseite?: string): string {
  return adresse('wechsel', id, unterseite);
}

function adresse(art: string, id: string, unterseite?: string): string {
  return `#/${art}/${enc(id)}${unterseite ? `/${unterseite}` : ''}`;
}
