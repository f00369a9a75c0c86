import type { Besitzertyp, Zeile } from '../nachweise.ts';
import type { Quelle } from './quellen.ts';

export const GEPRUEFT_AM = '2026-11-03';

/** How far the details of a suggestion were verified against its source. */
export const PRUEFSTATUS = {
  geprueft: 'Geprüft',
  teilweise: 'Teilweise geprüft',
  offen: 'Noch nicht geprüft',
} as const;

export type Pruefstatus = keyof typeof PRUEFSTATUS;

export type Vorschlag = {
  /** Never changes: kinds that were taken over and the reading of photos name it. */
  id: string;
  name: string;
  gehoertZu: Besitzertyp;
  land: 'DE' | 'EU';
  hatAblauf: boolean;
  gemeinsam: Record<string, { label: string; papier?: string }>;
  ohne: string[];
  felder: Zeile[];
  quelle: Quelle | null;
  pruefstatus: Pruefstatus;
  geprueftAm: string | null;
  hinweis: string;
};

/** Rows get their keys by position, so new ones only ever join at the end. */
type Zeilenangabe = readonly [label: string, papier?: string, typ?: Zeile['typ']];

export type Angaben = Pick<Vorschlag, 'id' | 'name' | 'hinweis'> &
  Partial<
    Pick<Vorschlag, 'land' | 'hatAblauf' | 'gemeinsam' | 'ohne' | 'quelle' | 'pruefstatus'>
  > & {
    readonly zeilen?: readonly Zeilenangabe[];
  };

export function vorschlag(gehoertZu: Besitzertyp, { zeilen = [], ...angaben }: Angaben): Vorschlag {
  const { pruefstatus = 'offen' } = angaben;
  return {
    gehoertZu,
    land: 'DE',
    hatAblauf: false,
    gemeinsam: {},
    ohne: [],
    quelle: null,
    ...angaben,
    felder: zeilen.map(([label, papier = '', typ = 'text'], i) => ({
      key: `z${i + 1}`,
      label,
      typ,
      papier,
    })),
    pruefstatus,
    geprueftAm: pruefstatus === 'offen' ? null : GEPRUEFT_AM,
  };
}
