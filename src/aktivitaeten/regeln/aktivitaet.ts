import type { Feld } from '../../kern/regeln/feld.ts';
import type { Objekt, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { alsListe, alsText, textOderNull, type Werte } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';

/** Local dates and times of day; without a time the whole day counts. */
export type Zeitraum = {
  readonly vonDatum: string;
  readonly vonZeit?: string | null;
  readonly bisDatum: string;
  readonly bisZeit?: string | null;
};

export type AktivitaetWerte = {
  bezeichnung: string;
  artId: string | null;
  fahrzeugId: string;
  vonDatum: string;
  vonZeit: string | null;
  bisDatum: string;
  bisZeit: string | null;
  /** The area as free text, from earlier versions; no rule is tested against it. */
  gebiet: string | null;
  gebietId: string | null;
  geplanteStrecke: number | null;
  geplanteStunden: number | null;
  startOrtId: string | null;
  zielOrtId: string | null;
  zwischenzielIds: string[];
  tierIds: string[];
  notiz: string | null;
  /** Whether a trip runs or is over follows from the clock and is never stored. */
  status: 'geplant' | 'storniert';
  stornoGrund: string | null;
  stornoAm: string | null;
  sperreUebergangenAm: string | null;
};

export interface AktivitaetEintrag extends VerlaufEintrag {
  readonly werte: AktivitaetWerte;
}

/** What is named on a page and linked by its identifier. */
export interface Benannt {
  readonly id: string;
  readonly name: string;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    aktivitaeten: Objekt;
  }
}

export const NICHT_GEFUNDEN = 'Diese Aktivität wurde nicht gefunden.';
export const IST_STORNIERT = 'Diese Aktivität ist storniert. Stelle sie zuerst wieder her.';
export const ENDE_VOR_BEGINN = 'Das Ende liegt vor dem Beginn.';

/** What counts as a change of an activity, and how its history names it. */
export const AKT_FELDER: readonly Feld[] = [
  { key: 'bezeichnung', label: 'Name', typ: 'text' },
  { key: 'artId', label: 'Art', typ: 'text' },
  { key: 'fahrzeugId', label: 'Fahrzeug', typ: 'text' },
  { key: 'vonDatum', label: 'Von (Datum)', typ: 'datum' },
  { key: 'vonZeit', label: 'Von (Uhrzeit)', typ: 'zeit' },
  { key: 'bisDatum', label: 'Bis (Datum)', typ: 'datum' },
  { key: 'bisZeit', label: 'Bis (Uhrzeit)', typ: 'zeit' },
  { key: 'gebiet', label: 'Gebiet (Text)', typ: 'text' },
  { key: 'gebietId', label: 'Gebiet', typ: 'text' },
  { key: 'geplanteStrecke', label: 'Geplante Strecke', typ: 'zahl' },
  { key: 'geplanteStunden', label: 'Geplante Betriebsstunden', typ: 'zahl' },
  { key: 'startOrtId', label: 'Start', typ: 'text' },
  { key: 'zielOrtId', label: 'Ziel', typ: 'text' },
  { key: 'zwischenzielIds', label: 'Zwischenziele', typ: 'mehrfach' },
  { key: 'tierIds', label: 'Tiere', typ: 'mehrfach' },
  { key: 'notiz', label: 'Notiz', typ: 'text' },
  { key: 'status', label: 'Status', typ: 'text' },
  { key: 'stornoGrund', label: 'Grund der Stornierung', typ: 'text' },
  { key: 'sperreUebergangenAm', label: 'Sperre übergangen am', typ: 'text' },
];

export function aktivitaetEintrag(eintrag: VerlaufEintrag): AktivitaetEintrag {
  return { ...eintrag, werte: aktivitaetWerte(eintrag.werte) };
}

/** Stored values in their types, whatever an older version or a file left; other keys stay. */
export function aktivitaetWerte(werte: Werte): AktivitaetWerte {
  const text = (key: string) => textOderNull(werte[key]);
  const kennungen = (key: string) => alsListe(werte[key]).map(alsText);
  return {
    ...werte,
    bezeichnung: text('bezeichnung') ?? '',
    artId: text('artId'),
    fahrzeugId: text('fahrzeugId') ?? '',
    vonDatum: text('vonDatum') ?? '',
    vonZeit: text('vonZeit'),
    bisDatum: text('bisDatum') ?? '',
    bisZeit: text('bisZeit'),
    gebiet: text('gebiet'),
    gebietId: text('gebietId'),
    geplanteStrecke: zahlOderNull(werte['geplanteStrecke']),
    geplanteStunden: zahlOderNull(werte['geplanteStunden']),
    startOrtId: text('startOrtId'),
    zielOrtId: text('zielOrtId'),
    zwischenzielIds: kennungen('zwischenzielIds'),
    tierIds: kennungen('tierIds'),
    notiz: text('notiz'),
    status: werte['status'] === 'storniert' ? 'storniert' : 'geplant',
    stornoGrund: text('stornoGrund'),
    stornoAm: text('stornoAm'),
    sperreUebergangenAm: text('sperreUebergangenAm'),
  };
}
