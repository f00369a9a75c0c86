import { labelVon } from '../../../kern/regeln/feld.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { koordinate } from '../../../kern/regeln/hilfen/zahlen.ts';
import { aufgezaehlt, einzeilig } from '../../../kern/regeln/werte.ts';
import { mitAuslassung } from '../text.ts';
import { ARTEN, leer, type Schadenwerte } from './felder.ts';

const MAX_HERGANG_STOERUNG = 200;

/** The entry of the logbook that opened a case. */
interface Logbucheintrag {
  readonly datum?: string | null;
  readonly zeit?: string | null;
  readonly ortName?: string | null;
  readonly breite?: number | null;
  readonly laenge?: number | null;
}

/** What a report can take over from a fault: when and where it happened. */
export function vorschlag(
  ereignis?: Logbucheintrag | null,
  vorgangWerte?: { readonly gemeldetAm?: string | null } | null,
): Schadenwerte {
  if (!ereignis?.datum) return leer({ datum: vorgangWerte?.gemeldetAm ?? '' });
  return leer({ datum: ereignis.datum, zeit: ereignis.zeit ?? '', ort: ortVon(ereignis) });
}

/** The fault that a report opens in the workshop. A report alone never restricts a vehicle. */
export function stoerungAus(werte?: Partial<Schadenwerte> | null) {
  const { schadenart, datum, hergang } = leer(werte);
  const art = (labelVon(ARTEN, schadenart) ?? 'Schaden').replace(/\s*\(.*/, '');
  return {
    bezeichnung: `Schaden: ${aufgezaehlt([art, Hilfen.datum(datum)])}`,
    beschreibung: mitAuslassung(einzeilig(hergang), MAX_HERGANG_STOERUNG),
    auswirkung: 'keine',
    gemeldetAm: datum,
  };
}

function ortVon({ ortName, breite, laenge }: Logbucheintrag): string {
  if (ortName) return ortName;
  if (typeof breite !== 'number' || typeof laenge !== 'number') return '';
  return `Position ${koordinate(breite)} / ${koordinate(laenge)}`;
}
