import type { Feld } from '../../../kern/regeln/feld.ts';
import { alsListe, istTafel, nurText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import type { Komponentenstand } from '../komponente.ts';
import { merkmalVon, merkmalWert } from '../komponenten/merkmale.ts';
import { nurTexte } from '../texte.ts';
import { istStrom, STROM } from './stoffe.ts';

/** The first supply lives in the values themselves; a run that names no supply ran on it. */
export const ERSTE_VERSORGUNG = 'v1';
export const MAX_WEITERE = 10;

/** One way for a consumer to run: a substance from tanks, or electricity at a voltage. */
export interface Versorgung {
  readonly id: string;
  readonly nr: number;
  readonly stoff: string | null;
  readonly strom: boolean;
  readonly quellen: readonly string[];
  readonly spannung: string | null;
}

export type Verbrauchsbasis = 'fuellstand' | 'stunden';

/** The supply values as the history compares and names them. */
export const ANZEIGE_FELDER: readonly Feld[] = [
  { key: 'verbraucher', label: 'Verbraucher', typ: 'text' },
  { key: 'stoff', label: 'Stoff', typ: 'text' },
  { key: 'quellen', label: 'Quelle (Tank)', typ: 'text' },
  { key: 'spannung', label: 'Spannung', typ: 'text' },
  { key: 'weitere', label: 'Weitere Versorgungen', typ: 'text' },
  { key: 'verbrauchAus', label: 'Verbrauch rechnen aus', typ: 'text' },
  { key: 'fuellstand', label: 'Füllstand (l)', typ: 'zahl' },
];

type Angaben = Rohwerte | null | undefined;

export function versorgungenListe(werte: Angaben): Versorgung[] {
  if (werte?.['verbraucher'] !== 'ja') return [];
  const hatErste = nurText(werte['stoff']) !== '' || quellenErste(werte).length > 0;
  const erste = hatErste ? [versorgungAus({ ...werte, id: ERSTE_VERSORGUNG }, 1)] : [];
  return [...erste, ...weitereVersorgungen(werte['weitere'], erste.length + 1)];
}

/** The stored further supplies, counted on from `ab`. */
export function weitereVersorgungen(weitere: unknown, ab = 2): Versorgung[] {
  return alsListe(weitere)
    .filter(istTafel)
    .filter((zeile) => nurText(zeile['stoff']))
    .map((zeile, i) => versorgungAus(zeile, ab + i));
}

export function quellenErste(werte: Angaben): string[] {
  return nurTexte(werte?.['quellen']);
}

/** The tanks of all supplies, each once. */
export function quellenIds(werte: Angaben): string[] {
  return [...new Set(versorgungenListe(werte).flatMap(({ quellen }) => quellen))];
}

export function versorgungName({ stoff, strom, spannung }: Versorgung): string {
  if (!strom) return stoff ?? '';
  return spannung ? `${STROM} ${spannung}` : STROM;
}

/** Whoever draws from one of the tanks, hidden and removed components too. */
export function verbraucherVon<K extends Komponentenstand>(
  liste: readonly K[],
  tankIds: string | readonly string[],
): K[] {
  const tanks = new Set([tankIds].flat());
  return liste.filter(({ aktuell }) => quellenIds(aktuell.werte).some((id) => tanks.has(id)));
}

/** The capacity as it was written down, such as „80 l“. */
export function tankinhalt(werte: Angaben): string | null {
  const zeile = merkmalVon(werte, 'Tankinhalt');
  return zeile && merkmalWert(zeile);
}

export function verbrauchAus(werte: Angaben): Verbrauchsbasis {
  return werte?.['verbrauchAus'] === 'stunden' ? 'stunden' : 'fuellstand';
}

function versorgungAus(zeile: Rohwerte, nr: number): Versorgung {
  const strom = istStrom(zeile['stoff']);
  return {
    id: nurText(zeile['id']) || `v${nr}`,
    nr,
    stoff: nurText(zeile['stoff']) || null,
    strom,
    quellen: strom ? [] : quellenErste(zeile),
    spannung: (strom && nurText(zeile['spannung'])) || null,
  };
}
