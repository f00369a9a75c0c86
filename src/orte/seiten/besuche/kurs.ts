import type { Kind } from '../../../kern/seiten/h.ts';
import { wegZumFehlenden } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { reiseAdresse } from './bausteine.ts';

/** Only money that was changed tells the rate of a currency, and a trip can do without. */
export async function hatKurs(aktivitaetId: string, waehrung: string): Promise<boolean> {
  return (await daten().kasseInfo(aktivitaetId, waehrung)).rechnung.kurs !== null;
}

export function kursFehlt(waehrung: string): string {
  return `Für ${waehrung} kennt die App noch keinen Kurs.`;
}

/** The way to the kitty, from a form with amounts in that currency; `ohneKasse` tells how to do without. */
export function wegZumKurs(aktivitaetId: string, waehrung: string, ohneKasse: string): Kind {
  const kasse = `${reiseAdresse(aktivitaetId)}/kasse/neu?waehrung=${enc(waehrung)}`;
  return [
    `${kursFehlt(waehrung)} Er entsteht, wenn du getauschtes Geld in die Kasse einträgst. Danach geht es hier weiter, mit allem, was du schon eingegeben hast. `,
    wegZumFehlenden('Geld in die Kasse', kasse),
    ` ${ohneKasse}`,
  ];
}
