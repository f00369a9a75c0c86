/*
 * Works out how near a deadline is to falling due, by calendar and by counter. berechne has each
 * part count from the last completion on its own, and the worse of the two gives the overall
 * status. Both parts end in einstufen, which sees only what is left, be it days or counter units.
 * Today's date comes in with the input, so the same input gives the same result.
 */
import { runden } from '../../../kern/regeln/zahl.ts';
import { addMonate, tageZwischen } from '../../../kern/regeln/zeit.ts';
import type { Fristwerte } from './frist.ts';

export type Faelligkeit = 'ueberfaellig' | 'bald' | 'unbekannt' | 'ok';

export const STATUS_TEXT: Readonly<Record<Faelligkeit, string>> = {
  ueberfaellig: 'Überfällig',
  bald: 'Bald fällig',
  ok: 'In Ordnung',
  unbekannt: 'Angaben fehlen',
};

type Bekannt = Exclude<Faelligkeit, 'unbekannt'>;

/**
 * Checking status for 'unbekannt' tells the two shapes apart: one has a date and days, the other
 * only a reason. tage is negative once the date has passed.
 */
export type Kalenderteil =
  | { readonly status: Bekannt; readonly faelligAm: string; readonly tage: number }
  | {
      readonly status: 'unbekannt';
      readonly faelligAm: null;
      readonly tage: null;
      readonly grund: string;
    };

export type Zaehlerteil =
  | { readonly status: Bekannt; readonly faelligBei: number; readonly rest: number }
  | { readonly status: 'unbekannt'; readonly grund: string };

/** A part is null where the deadline has no such criterion. */
export interface Berechnung {
  readonly status: Faelligkeit;
  readonly kalender: Kalenderteil | null;
  readonly zaehler: Zaehlerteil | null;
}

interface Lage {
  readonly werte: Partial<Fristwerte>;
  readonly letzte: { readonly datum: string; readonly zaehlerstand?: number | null };
  readonly stand?: { readonly wert: number } | null;
  readonly heute: string;
}

const ZURUECKGEFALLEN =
  'Der Zählerstand liegt weit unter dem der letzten Erledigung. Bitte neu ablesen.';

/**
 * The position is the rank. 'unbekannt' stands above 'ok' so that a good part can't hide missing
 * data, but below 'bald', so that a known warning still shows.
 */
const NACH_RANG: readonly unknown[] = ['ok', 'unbekannt', 'bald', 'ueberfaellig'];

/** The higher, the worse. */
export function rang(status: unknown): number {
  // A part that is null has no status; indexOf then gives -1, which is raised to 0, the rank of
  // 'ok'.
  return Math.max(0, NACH_RANG.indexOf(status));
}

/** The worse part decides: whatever falls due first. */
export function berechne(lage: Lage): Berechnung {
  const kalender = nachKalender(lage);
  const zaehler = nachZaehler(lage);
  // On a tie the calendar part is taken. If that is null, the counter part can only be 'ok', which
  // the fallback below gives as well.
  const schlechter = rang(zaehler?.status) > rang(kalender?.status) ? zaehler : kalender;
  return { status: schlechter?.status ?? 'ok', kalender, zaehler };
}

function nachKalender({ werte, letzte, heute }: Lage): Kalenderteil | null {
  if (!werte.kalenderWert) return null;
  // 2 years become 24 months; any unit but 'jahre' counts as months.
  const monate = werte.kalenderWert * (werte.kalenderEinheit === 'jahre' ? 12 : 1);
  const faelligAm = addMonate(letzte.datum, monate);
  const tage = tageZwischen(heute, faelligAm);
  if (faelligAm === null || tage === null) {
    const grund = 'Das Datum der letzten Erledigung ist nicht lesbar.';
    return { status: 'unbekannt', faelligAm: null, tage: null, grund };
  }
  return { status: einstufen(tage, werte.vorwarnTage ?? 0), faelligAm, tage };
}

function nachZaehler({ werte, letzte, stand }: Lage): Zaehlerteil | null {
  const grenze = alsZahl(werte.zaehlerWert);
  // Covers a limit of zero as well as a missing one.
  if (!werte.zaehlerId || !grenze) return null;
  const jetzt = alsZahl(stand?.wert);
  if (jetzt === null) return { status: 'unbekannt', grund: 'Es gibt noch keinen Zählerstand.' };
  const damals = alsZahl(letzte.zaehlerstand);
  if (damals === null) {
    return { status: 'unbekannt', grund: 'Der Zählerstand bei der letzten Erledigung fehlt.' };
  }
  // A device that hasn't heard of a reading counts on from the one before; nothing would fall due for years.
  if (damals - jetzt > grenze) return { status: 'unbekannt', grund: ZURUECKGEFALLEN };
  // Done at 250 with a limit of 100, it falls due at 350; at a present 345, 5 are left, which is
  // 'bald' with a warning of 10.
  const faelligBei = damals + grenze;
  // Rounding removes the residue of decimal fractions, which could otherwise tip a rest of zero
  // below it. The || 0 turns minus zero into plain zero.
  const rest = runden(faelligBei - jetzt, 2) || 0;
  return { status: einstufen(rest, alsZahl(werte.vorwarnZaehler)), faelligBei, rest };
}

/**
 * Overdue begins below zero, not at it. On the due day, 0 days left with a warning of 0 is 'bald';
 * a counter without a warning stays 'ok' at 0 and then turns overdue at once.
 */
function einstufen(rest: number, vorwarnung: number | null): Bekannt {
  if (rest < 0) return 'ueberfaellig';
  return vorwarnung !== null && rest <= vorwarnung ? 'bald' : 'ok';
}

/** A file from elsewhere may hold a number as text, and two texts would be joined, not added. */
function alsZahl(wert: number | string | null | undefined): number | null {
  // Null and undefined become words that don't parse, and so end as null. Of a text, the leading
  // number counts: '250 h' gives 250.
  const zahl = Number.parseFloat(String(wert));
  return Number.isFinite(zahl) ? zahl : null;
}
