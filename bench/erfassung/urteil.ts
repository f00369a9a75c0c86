// Compares what capture shows with what stands on the paper.
import type { Sitzung } from '../../src/erfassung/seiten/sitzung.ts';
import type { Papier } from './papier.ts';

export const URTEILE = [
  'right, sure',
  'right, marked',
  'wrong, marked',
  'missing',
  'WRONG AND SURE',
] as const;
export type Urteil = (typeof URTEILE)[number];
export type Befund = { readonly rolle: string; readonly wert: string; readonly urteil: Urteil };

/**
 * Judges each value that is shown, whatever kind capture took the paper for, and each value of the
 * paper that the fields of its kind ask for.
 */
export function urteilen(
  papier: Papier,
  { felder }: Pick<Sitzung, 'felder'>,
  gefragt: readonly string[],
): Befund[] {
  const gezeigt = Object.keys(felder).filter((rolle) => felder[rolle]?.wert);
  const verlangt = gefragt.filter((rolle) => papier.werte[rolle]);
  return [...new Set([...verlangt, ...gezeigt])]
    .filter((rolle) => rolle !== UNBEURTEILT)
    .map((rolle) => {
      const { wert = '', status } = felder[rolle] ?? {};
      const sicher = status === 'sicher';
      return { rolle, wert, urteil: wert ? urteil(papier, rolle, wert, sicher) : 'missing' };
    });
}

/** The table of classes with dates and codes is one text whose parts nobody can tell right or wrong. */
const UNBEURTEILT = 'klassenDetails';

function urteil(
  { werte, nieSicher }: Papier,
  rolle: string,
  wert: string,
  sicher: boolean,
): Urteil {
  const richtig = [werte[rolle] ?? []].flat().some((form) => gleich(form, wert));
  if (richtig && !(sicher && nieSicher?.includes(rolle))) {
    return sicher ? 'right, sure' : 'right, marked';
  }
  return sicher ? 'WRONG AND SURE' : 'wrong, marked';
}

/** Capitals and spaces make no difference to a reader, nor do zeros behind the point of a number. */
function gleich(a: string, b: string): boolean {
  return vergleichbar(a) === vergleichbar(b);
}

function vergleichbar(text: string): string {
  const klein = text.trim().replace(/\s+/g, ' ').toLocaleLowerCase('de');
  return /^\d+\.\d+$/.test(klein) ? String(Number(klein)) : klein;
}
