/*
 * Puts the rule, the warning and the status of a deadline into German text. Nothing is judged anew
 * here: the sentences follow the parts that berechne has worked out, and their wording turns on
 * the sign of tage and rest. The unit comes from the caller and may be missing, in which case it
 * is passed on as undefined.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { pluralisiert, zahlMit } from '../../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import type { Zaehlereintrag } from '../../../zaehler/regeln/zaehler.ts';
import type { Fristwerte } from './frist.ts';
import type { Faelligkeit, Kalenderteil, Zaehlerteil } from './rechnen.ts';
import type { Friststatus } from './status.ts';

export interface Statuszeile {
  readonly text: string;
  /**
   * That of the single criterion, which may be better than the status of the whole deadline.
   */
  readonly status: Faelligkeit;
}

/** One sentence for each criterion of a deadline, the calendar first. */
export function fristZeilen(
  { kalender, zaehler, grund }: Friststatus,
  einheit?: string,
): Statuszeile[] {
  const zeilen: Statuszeile[] = [];
  if (kalender) zeilen.push({ text: `Zeit: ${kalenderText(kalender)}`, status: kalender.status });
  if (zaehler)
    zeilen.push({ text: `Zähler: ${zaehlerText(zaehler, einheit)}`, status: zaehler.status });
  // statusZu gives a reason of its own when there is no completion and hence neither part; without
  // this line the list would be empty and the reason lost.
  return zeilen.length === 0 && grund ? [{ text: grund, status: 'unbekannt' }] : zeilen;
}

/** Such as „alle 2 Jahre oder alle 30.000 km (Zähler: Kilometerstand), was zuerst eintritt“. */
export function regelText(werte: Fristwerte, zaehler: Zaehlereintrag | null): string {
  const { kalenderWert, kalenderEinheit, zaehlerId, zaehlerWert } = werte;
  const [eins, viele] = kalenderEinheit === 'jahre' ? ['Jahr', 'Jahre'] : ['Monat', 'Monate'];
  const zeit = kalenderWert ? `alle ${pluralisiert(kalenderWert, eins, viele)}` : '';
  const name = zaehler ? ` (Zähler: ${zaehler.bezeichnung})` : '';
  // Needs both the counter's id and a limit above zero. If the counter itself wasn't found, the
  // amount still appears, but without its name.
  const menge =
    zaehlerId && zaehlerWert ? `alle ${zahlMit(zaehlerWert, zaehler?.einheit)}${name}` : '';
  // The closing words only make sense with two limits. With one, it stands alone; with none, the
  // text is empty.
  return zeit && menge ? `${zeit} oder ${menge}, was zuerst eintritt` : zeit || menge;
}

/**
 * A warning is named only where its criterion exists, so days without a calendar limit are left
 * out. Zero days are still stated, whereas a counter warning of null is not.
 */
export function vorwarnungText(werte: Fristwerte, einheit?: string): string {
  const { kalenderWert, vorwarnTage, zaehlerId, vorwarnZaehler } = werte;
  const teile = [
    !!kalenderWert && tageText(vorwarnTage ?? 0),
    !!zaehlerId && typeof vorwarnZaehler === 'number' && zahlMit(vorwarnZaehler, einheit),
  ];
  return aufgezaehlt(teile, ' und ') || 'keine';
}

export function tageText(n: number): string {
  return pluralisiert(n, 'Tag', 'Tage');
}

/**
 * The dative, needed after „seit“ and „in“: „in 3 Tagen“, but „3 Tage“ from tageText.
 */
export function tageDativ(n: number): string {
  return pluralisiert(n, 'Tag', 'Tagen');
}

/**
 * The unknown case has to leave first, since only the others have a date. A tage of -2 is negated
 * and reads „seit 2 Tagen überfällig“.
 */
function kalenderText(teil: Kalenderteil): string {
  if (teil.status === 'unbekannt') return teil.grund;
  const am = Hilfen.datum(teil.faelligAm);
  if (teil.tage < 0) return `seit ${tageDativ(-teil.tage)} überfällig (war am ${am})`;
  return teil.tage === 0 ? 'heute fällig' : `fällig am ${am} (in ${tageDativ(teil.tage)})`;
}

/**
 * A rest of -20 with faelligBei 350 reads as exceeded by 20, due at 350. A rest of exactly 0 still
 * reads as due, in line with einstufen.
 */
function zaehlerText(teil: Zaehlerteil, einheit?: string): string {
  if (teil.status === 'unbekannt') return teil.grund;
  const bei = zahlMit(teil.faelligBei, einheit);
  const abstand = zahlMit(Math.abs(teil.rest), einheit);
  return teil.rest < 0
    ? `um ${abstand} überschritten (fällig war bei ${bei})`
    : `fällig bei ${bei}, noch ${abstand}`;
}
