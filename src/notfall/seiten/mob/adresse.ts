/*
 * Gives the address of an event's `mob` page.
 */
import { satzAdresse } from '../../../kern/seiten/wegweiser.ts';

export function berichtAdresse(ereignisId: string): string {
  return satzAdresse('ereignis', ereignisId, 'mob');
}
