/** The calendar that picks one day of a trip. It spans the trip, not the time around today. */
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { tageImMonat, zweistellig } from '../../kern/regeln/zeit.ts';
import { tageSpanne } from './routen/index.ts';

export interface Logbuchtag {
  readonly id: string;
  readonly datum: string;
}

export interface Zelle {
  readonly tag: number;
  readonly datum: string;
  /** Its number in the trip. */
  readonly nr: number | null;
  /** Only a day of the trip that the logbook has is `aktiv` and can be chosen. */
  readonly art: 'aktiv' | 'frei' | 'ausserhalb';
  readonly id: string | null;
  readonly gewaehlt: boolean;
  readonly heute: boolean;
}

export interface Monat {
  readonly titel: string;
  readonly wochen: readonly (readonly (Zelle | null)[])[];
}

export const WOCHENTAGE = ['Mo', 'Di', 'Mi', 'Do', 'Fr', 'Sa', 'So'];
export const MONATE = [
  'Januar',
  'Februar',
  'März',
  'April',
  'Mai',
  'Juni',
  'Juli',
  'August',
  'September',
  'Oktober',
  'November',
  'Dezember',
];

/** A mistyped year makes a trip of centuries. */
const MAX_MONATE = 36;

export function mehrtaegig(von: string, bis: string): boolean {
  return reiseTage(von, bis) > 1;
}

export function reiseTage(von: string, bis: string): number {
  return tageSpanne(von, bis) ?? 0;
}

export function tagNummer(von: string, bis: string, datum: string): number | null {
  const nr = tageSpanne(von, datum);
  return nr !== null && nr <= reiseTage(von, bis) ? nr : null;
}

/** The day that was chosen, else today's, else the earliest. */
export function standard(
  tage: readonly Logbuchtag[],
  heute: string,
  gewaehltId?: string | null,
): string | null {
  const folge = tage.toSorted((a, b) => vergleicheTexte(a.datum, b.datum));
  const tag =
    folge.find(({ id }) => id === gewaehltId) ?? folge.find(({ datum }) => datum === heute);
  return (tag ?? folge[0])?.id ?? null;
}

/** Such as „Tag 3 von 7 · Mi 30.12.2026“. */
export function knopfText(
  nr: number | null,
  anzahl: number,
  wochentag: string,
  datumText: string,
): string {
  const welcher = nr ? `Tag ${nr}${anzahl ? ` von ${anzahl}` : ''}` : 'Tag';
  return `${welcher} · ${wochentag ? `${wochentag} ` : ''}${datumText}`;
}

/** The months of the trip; of a very long one those around the chosen day. */
export function monate(
  von: string,
  bis: string,
  tage: readonly Logbuchtag[],
  gewaehltId: string | null,
  heute: string,
): Monat[] {
  if (!reiseTage(von, bis)) return [];
  const ids = new Map(tage.toReversed().map(({ id, datum }) => [datum, id]));
  const zelle = (datum: string, tag: number): Zelle => {
    const [nr, id] = [tagNummer(von, bis, datum), ids.get(datum) ?? null];
    const inDerReise = id ? 'aktiv' : 'frei';
    const gewaehlt = id !== null && id === gewaehltId;
    return {
      tag,
      datum,
      nr,
      art: nr ? inDerReise : 'ausserhalb',
      id,
      gewaehlt,
      heute: datum === heute,
    };
  };
  const [erster, letzter] = [monatsnummer(von), monatsnummer(bis)];
  const mitte = monatsnummer(tage.find(({ id }) => id === gewaehltId)?.datum ?? von);
  const anzahl = Math.min(letzter - erster + 1, MAX_MONATE);
  const beginn = Math.max(erster, Math.min(mitte - MAX_MONATE / 2, letzter - anzahl + 1));
  return Array.from({ length: anzahl }, (_, i) => monat(beginn + i, zelle));
}

function monat(nummer: number, zelle: (datum: string, tag: number) => Zelle): Monat {
  const [jahr, imJahr] = [Math.floor(nummer / 12), (nummer % 12) + 1];
  const datum = (tag: number) =>
    `${String(jahr).padStart(4, '0')}-${zweistellig(imJahr)}-${zweistellig(tag)}`;
  const leere = (new Date(datum(1)).getUTCDay() + 6) % 7;
  const tage = tageImMonat(jahr, imJahr);
  const wochen = Array.from({ length: Math.ceil((leere + tage) / 7) }, (_, woche) =>
    WOCHENTAGE.map((_name, spalte) => {
      const tag = woche * 7 + spalte - leere + 1;
      return tag >= 1 && tag <= tage ? zelle(datum(tag), tag) : null;
    }),
  );
  return { titel: `${MONATE[imJahr - 1]} ${jahr}`, wochen };
}

function monatsnummer(datum: string): number {
  return Number(datum.slice(0, 4)) * 12 + Number(datum.slice(5, 7)) - 1;
}
