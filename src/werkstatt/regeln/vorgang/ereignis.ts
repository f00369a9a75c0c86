import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { alsText, einzeilig } from '../../../kern/regeln/werte.ts';
import { mitAuslassung } from '../text.ts';

const MAX_TITEL = 80;

/** The case for a fault in the logbook: a text too long for a title is kept as its description. */
export function ausEreignis(
  text: unknown,
  datum: string | null | undefined,
  zeit: string | null | undefined,
  heute: string,
): { bezeichnung: string; beschreibung: string; gemeldetAm: string } {
  const kurz = einzeilig(text);
  return {
    bezeichnung: mitAuslassung(kurz, MAX_TITEL) || ersatztitel(datum, zeit),
    beschreibung: kurz.length > MAX_TITEL ? alsText(text) : '',
    gemeldetAm: datum && datum <= heute ? datum : heute,
  };
}

function ersatztitel(datum?: string | null, zeit?: string | null): string {
  if (!datum) return 'Störung unterwegs';
  return `Störung unterwegs (${Hilfen.datum(datum)}${zeit ? `, ${zeit} Uhr` : ''})`;
}
