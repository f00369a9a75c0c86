import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import { enc, satzAdresse } from '../../../kern/seiten/wegweiser.ts';

export function suchAdresse(aktivitaetId: string, ereignisId: string): string {
  return aktivitaetAdresse(aktivitaetId, `cockpit/mob/${enc(ereignisId)}`);
}

export function berichtAdresse(ereignisId: string): string {
  return satzAdresse('ereignis', ereignisId, 'mob');
}
