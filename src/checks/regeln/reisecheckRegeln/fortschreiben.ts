import { gleicheWerte } from '../../../kern/regeln/verlauf.ts';
import { alsText, type Werte } from '../../../kern/regeln/werte.ts';
import { ist, regelQuellen, schluessel } from './regel.ts';

export interface Bestandsregel {
  readonly id: string;
  readonly nr: number;
  readonly werte: Werte;
}

export interface Plan {
  readonly anlegen: readonly Werte[];
  readonly aendern: readonly { readonly id: string; readonly werte: Werte }[];
  /** How many requirements find their rule as it should be. */
  readonly gleich: number;
}

/**
 * What a check changes in the rules of one area. A newer rule stays, one that the user switched off
 * stays off, and those that the check no longer names keep their date.
 */
export function fortschreiben(vorhandene: readonly Bestandsregel[], neue: readonly Werte[]): Plan {
  const bisherige = new Map(
    vorhandene.filter(({ werte }) => ist(werte)).map((regel) => [schluessel(regel.werte), regel]),
  );
  const plan = { anlegen: [] as Werte[], aendern: [] as { id: string; werte: Werte }[], gleich: 0 };
  const genannte = new Set<string>();
  for (const werte of neue) {
    const key = schluessel(werte);
    if (genannte.has(key)) continue;
    genannte.add(key);
    const regel = bisherige.get(key);
    const fort = { ...werte, gilt: regel?.werte['gilt'] === 'nein' ? 'nein' : 'ja' };
    if (!regel) plan.anlegen.push(werte);
    else if (istNeuer(regel.werte, werte) || sagtDasselbe(regel.werte, fort)) plan.gleich++;
    else plan.aendern.push({ id: regel.id, werte: fort });
  }
  return plan;
}

function istNeuer(a: Werte, b: Werte): boolean {
  return alsText(a['pruefDatum']) > alsText(b['pruefDatum']);
}

/** Another check of the same day that says the same is no news. */
function sagtDasselbe(bisher: Werte, neu: Werte): boolean {
  const quellen = regelQuellen(bisher['quellen']);
  return gleicheWerte({ ...bisher, quellen, checkId: null }, { ...neu, checkId: null });
}
