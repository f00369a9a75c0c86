/*
 * Sorts boats into four size classes by length. The classes are searched from small to large and
 * the first whose limit admits the length wins, so the table must stay in ascending order.
 */
import { art, gehoertZu } from './baum.ts';

export interface Groessenklasse {
  readonly id: string;
  readonly name: string;
  readonly text: string;
}

interface Klassengrenze extends Groessenklasse {
  /** In metres. */
  readonly bis: number;
  /**
   * Decides the exact limit: 6 m is still klein and 9 m still mittel, but 15 m is already
   * sehrgross.
   */
  readonly grenzeGehoertDazu: boolean;
}

export const GROESSENKLASSEN: readonly Klassengrenze[] = [
  { id: 'klein', name: 'Klein', text: 'bis 6 m', bis: 6, grenzeGehoertDazu: true },
  { id: 'mittel', name: 'Mittel', text: '6 bis 9 m', bis: 9, grenzeGehoertDazu: true },
  { id: 'gross', name: 'Groß', text: '9 bis 15 m', bis: 15, grenzeGehoertDazu: false },
  {
    id: 'sehrgross',
    name: 'Sehr groß',
    text: 'ab 15 m',
    bis: Number.POSITIVE_INFINITY,
    grenzeGehoertDazu: false,
  },
];

/** The size class of a boat by its length. Dinghies have none, nor has anything on land or in the air. */
export function groessenklasse(artId: string, laenge: unknown): Groessenklasse | null {
  // Text may use a decimal comma: '6,5' becomes 6.5 and lands in mittel.
  const meter =
    typeof laenge === 'number' ? laenge : Number(String(laenge ?? '').replace(',', '.'));
  const hatKlasse = art(artId)?.welt === 'wasser' && !gehoertZu(artId, 'beiboot');
  if (!hatKlasse || !Number.isFinite(meter) || meter <= 0) return null;
  const klasse = GROESSENKLASSEN.find(
    ({ bis, grenzeGehoertDazu }) => meter < bis || (grenzeGehoertDazu && meter === bis),
  );
  // Copies the descriptive properties only, so the limits stay out of the result.
  return klasse ? { id: klasse.id, name: klasse.name, text: klasse.text } : null;
}
