import { absage, type Ergebnis, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { pruefeWerte } from '../../kern/regeln/pruefung.ts';
import type { Satz } from '../../kern/regeln/saetze.ts';
import { nachNr, neuester } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { runden } from '../../kern/regeln/zahl.ts';
import { STUNDE_MS } from '../../kern/regeln/zeit.ts';
import type { Kurzstand, Zaehler } from './zaehler.ts';

/**
 * The queue of all who write a reading or the document of runs, held from reading the newest number
 * to the end of the transaction. A stop writes both, so both have the one queue of that document.
 */
export const ZAEHLERSCHLANGE = 'motorlaeufe';

export type Standquelle = 'hand' | 'schalter' | 'korrektur' | 'gps';

/** Final once written. The newest of a counter is the one with the highest `nr`, whatever its date. */
export interface Zaehlerstand extends Satz {
  readonly zaehlerId: string;
  readonly nr: number;
  readonly wert: number;
  readonly datum: string;
  readonly notiz: string | null;
  /** Older and imported readings may lack it. */
  readonly quelle?: string;
  /** The run whose stop or correction wrote it. */
  readonly laufId?: string;
  /** What that added here. The value alone doesn't tell it once another device has counted too. */
  readonly plus?: number;
  readonly erstelltAm: string;
  readonly vomBesitzer?: string;
  /** The owner of a borrowed vehicle has not taken it, and why: then it doesn't count here either. */
  readonly nichtAngenommen?: true;
  readonly nichtWeil?: string;
  /** The borrower who took the reading, and what he noted. */
  readonly gast?: { readonly name: string; readonly anmerkung?: string };
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    zaehlerstaende: Zaehlerstand;
  }
}

export const FELDER_STAND: readonly Feld[] = [
  { key: 'wert', label: 'Zählerstand', typ: 'zahl', tausender: true },
  { key: 'datum', label: 'Abgelesen am', typ: 'datum' },
  { key: 'notiz', label: 'Notiz', typ: 'text' },
];

export interface Ablesung {
  readonly wert: number;
  readonly datum: string;
  readonly notiz: string | null;
  readonly quelle: Standquelle;
  readonly laufId?: string;
  readonly plus?: number;
}

export function zaehltMit({ nichtAngenommen }: Zaehlerstand): boolean {
  return !nichtAngenommen;
}

/**
 * Whether somebody has read it off the counter. What the application has added itself, for a run or by
 * GPS, is an estimate: it holds until the next reading, whatever that says.
 */
export function istAbgelesen({ quelle }: Pick<Zaehlerstand, 'quelle'>): boolean {
  return (quelle || 'hand') === 'hand';
}

/** The instant up to which a reading holds all that ran. One that is entered later has no time of day. */
export function abgelesenMs({ datum, erstelltAm }: Zaehlerstand): number {
  return Math.min(Date.parse(erstelltAm), Date.parse(`${datum}T24:00`));
}

export function letzteAblesung(staende: readonly Zaehlerstand[]): Zaehlerstand | null {
  return neuester(staende.filter((stand) => zaehltMit(stand) && istAbgelesen(stand)));
}

/** The readings that count, without the estimates that the next look at the counter has refuted. */
export function geltende(staende: readonly Zaehlerstand[]): Zaehlerstand[] {
  let gelesen = Number.POSITIVE_INFINITY;
  return staende
    .filter(zaehltMit)
    .sort((a, b) => nachNr(b, a))
    .filter((stand) => {
      if (istAbgelesen(stand)) gelesen = Math.min(gelesen, stand.wert);
      return istAbgelesen(stand) || stand.wert <= gelesen;
    })
    .reverse();
}

/** What the application has counted for the days after a reading, since somebody read the counter last. */
export function gezaehltNach(
  bisher: readonly Zaehlerstand[],
  { wert, datum }: Zaehlerstand,
): Ablesung | null {
  let plus = 0;
  const gezaehlte = bisher.filter(zaehltMit).sort(nachNr);
  gezaehlte.forEach((stand, i) => {
    if (istAbgelesen(stand)) plus = 0;
    else if (stand.datum > datum) plus += stand.wert - (gezaehlte[i - 1]?.wert ?? 0);
  });
  const letzter = gezaehlte.at(-1);
  if (!letzter || runden(plus, 2) <= 0) return null;
  const quelle = letzter.quelle === 'gps' ? 'gps' : 'schalter';
  const notiz = 'Seit dem abgelesenen Stand gezählt';
  return {
    wert: runden(wert + plus, 2),
    datum: letzter.datum,
    notiz,
    quelle,
    plus: runden(plus, 2),
  };
}

/** No counter gains more in an hour, … */
const HOECHSTENS_JE_STUNDE = { stunden: 1, strecke: 100 };
/** … and after so many hours on end none runs for more than a tenth of the time. */
const AM_STUECK = 96;

/**
 * By how much the application had been wrong when somebody read the counter: ahead of it, or behind one
 * that nobody had read before. What can have run since that one began is no such leap, and neither is
 * what nobody switched on, as long as it is no more than was counted.
 */
export function verschiebung(
  bisher: readonly Zaehlerstand[],
  ablesung: Zaehlerstand,
  art: Zaehler['art'],
): number {
  const [erster, ...weitere] = bisher.filter(zaehltMit).sort(nachNr);
  if (!erster) return 0;
  const gezaehlt = (weitere.at(-1) ?? erster).wert;
  const sprung = ablesung.wert - gezaehlt;
  if (sprung < 0) return sprung;
  if (letzteAblesung(bisher)) return 0;
  const stunden = (Date.parse(ablesung.erstelltAm) - Date.parse(erster.erstelltAm)) / STUNDE_MS;
  const gelaufen = Math.min(stunden, AM_STUECK + stunden / 10) * HOECHSTENS_JE_STUNDE[art];
  return sprung > Math.max(gelaufen - gezaehlt, gezaehlt) ? sprung : 0;
}

export function kurzstand(stand: Zaehlerstand | null): Kurzstand | null {
  return stand && { wert: stand.wert, datum: stand.datum, quelle: stand.quelle || 'hand' };
}

/** Builds the reading after `letzter`; its writer holds `ZAEHLERSCHLANGE` since it read that one. */
export function neuerStand(
  zaehlerId: string,
  letzter: Zaehlerstand | null,
  ablesung: Ablesung,
  jetzt: string,
): Zaehlerstand {
  const nr = (letzter?.nr ?? 0) + 1;
  return { id: neueId('zs'), zaehlerId, nr, ...ablesung, erstelltAm: jetzt };
}

/** A reading by hand: never in the future, never below the last. Its date may be an earlier one. */
export function pruefeAblesung(
  roh: Rohwerte | null | undefined,
  letzte: Zaehlerstand | null,
  einheit: string,
  heute: string,
): Ergebnis<{ ablesung: Ablesung }> {
  const jahr = Number(heute.slice(0, 4));
  const { werte, fehler } = pruefeWerte(FELDER_STAND, roh, jahr, { ohneBezeichnung: true });
  const { wert, notiz } = werte;
  const datum = String(werte['datum'] ?? heute);
  if (typeof wert !== 'number') fehler['wert'] ??= 'Bitte den Zählerstand eingeben.';
  else if (letzte && wert < letzte.wert) fehler['wert'] = zuNiedrig(letzte, einheit);
  if (datum > heute) fehler['datum'] = 'Das Datum liegt in der Zukunft.';
  if (typeof wert !== 'number' || hatMeldung(fehler)) return absage(fehler);
  return {
    ok: true,
    ablesung: { wert, datum, notiz: notiz ? String(notiz) : null, quelle: 'hand' },
  };
}

function zuNiedrig({ wert, datum }: Zaehlerstand, einheit: string): string {
  const letzter = `${Hilfen.zahl(wert)} ${einheit} vom ${Hilfen.datum(datum)}`;
  return `Der Stand ist niedriger als der letzte Eintrag (${letzter}). Zählerstände steigen. Wurde der Zähler getauscht, lege einen neuen Zähler an.`;
}
