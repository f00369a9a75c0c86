/** Days and minutes are counted on the UTC calendar, so no change of the clocks can move a date. */

import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import {
  gemeinteMinute,
  lokalesDatum,
  minutenNummer as minutenSeit1970,
  TAG_MS,
  weltMinute,
} from '../../../kern/regeln/zeit.ts';
import type { AbschnittWerte } from '../saetze.ts';

/** The longest period whose days are prepared, both ends included. */
export const MAX_TAGE = 366;

/** An entry that lies more minutes than these before now is a back-entry. */
export const NACHTRAG_MINUTEN = 5;

const NACHT_MINUTEN = 12 * 60;

export const WOCHENTAGE: readonly string[] = ['So', 'Mo', 'Di', 'Mi', 'Do', 'Fr', 'Sa'];

/** Days since 1 January 1970; NaN for a text of another form. */
export function tagNummer(datum: unknown): number {
  const [, jahr, monat, tag] = /^(\d{4})-(\d{2})-(\d{2})$/.exec(String(datum)) ?? [];
  return Math.round(Date.UTC(Number(jahr), Number(monat) - 1, Number(tag)) / TAG_MS);
}

function datumVonNummer(nummer: number): string {
  return new Date(nummer * TAG_MS).toISOString().slice(0, 10);
}

/** NaN unless the text is a local date-time and nothing more. */
export function minutenNummer(zeitpunkt: string | null | undefined): number {
  return zeitpunkt?.length === 16 ? minutenSeit1970(zeitpunkt) : Number.NaN;
}

export function wochentag(datum: unknown): string {
  return WOCHENTAGE[new Date(tagNummer(datum) * TAG_MS).getUTCDay()] ?? '';
}

/** Such as „Di 03.11.2026“. */
export function tagText({ datum }: { readonly datum?: unknown }): string {
  return `${wochentag(datum)} ${Hilfen.datum(String(datum))}`.trim();
}

export function tageImZeitraum(von: unknown, bis: unknown): { tage: string[]; zuLang: boolean } {
  const erster = tagNummer(von);
  const anzahl = tagNummer(bis) - erster + 1;
  if (!(anzahl > 0 && anzahl <= MAX_TAGE)) return { tage: [], zuLang: anzahl > MAX_TAGE };
  const tage = Array.from({ length: anzahl }, (_, i) => datumVonNummer(erster + i));
  return { tage, zuLang: false };
}

/** The values of a day for each date of the activity's period that has none yet. */
export function fehlendeTage(
  aktivitaet: Rohwerte,
  vorhanden: readonly string[],
): { zuLang: boolean; neu: AbschnittWerte[] } {
  const { tage, zuLang } = tageImZeitraum(aktivitaet['vonDatum'], aktivitaet['bisDatum']);
  const uhrzeit = (key: string) => (aktivitaet[key] ? String(aktivitaet[key]) : null);
  const neu = tage
    .filter((datum) => !vorhanden.includes(datum))
    .map((datum) => ({
      ...leererTag(datum),
      beginnZeit: datum === tage[0] ? uhrzeit('vonZeit') : null,
      endeZeit: datum === tage.at(-1) ? uhrzeit('bisZeit') : null,
    }));
  return { zuLang, neu };
}

export function leererTag(datum: string): AbschnittWerte {
  const leer = { beginnZeit: null, endeZeit: null, von: null, nach: null, notiz: null };
  return { datum, ...leer, ausgeblendet: 'nein' };
}

export function ausserhalbVon(aktivitaet: Rohwerte, datum: string): boolean {
  return datum < String(aktivitaet['vonDatum']) || datum > String(aktivitaet['bisDatum']);
}

/** `jetzt` is an instant or the local time; only an instant knows the two times of the doubled hour. */
export function zeitpunktArt(
  datum: unknown,
  zeit: unknown,
  jetzt: string,
): 'jetzt' | 'nachtrag' | 'zukunft' | 'unklar' {
  const alter = weltMinute(jetzt) - gemeinteMinute(`${datum}T${zeit}`, jetzt);
  if (!Number.isFinite(alter)) return 'unklar';
  if (alter > NACHTRAG_MINUTEN) return 'nachtrag';
  return alter < -NACHTRAG_MINUTEN ? 'zukunft' : 'jetzt';
}

/**
 * The day that a time typed without a date means: today, and for one that is still to come the evening
 * before, while that is near and belongs to the trip. Otherwise there is none.
 */
export function tagDerUhrzeit(
  zeit: string | null | undefined,
  jetzt: string,
  aktivitaet: Rohwerte,
): string | null {
  const heute = lokalesDatum(jetzt);
  if (zeitpunktArt(heute, zeit, jetzt) !== 'zukunft') return heute;
  const gestern = datumVonNummer(tagNummer(heute) - 1);
  const alter = weltMinute(jetzt) - weltMinute(`${gestern}T${zeit}`);
  return alter < NACHT_MINUTEN && !ausserhalbVon(aktivitaet, gestern) ? gestern : null;
}

export type CockpitSperre = 'storniert' | 'geplant' | 'vorbei';

/** The cockpit writes only on the days of a period that has not been cancelled. */
export function cockpitMoeglich(
  aktivitaet: Rohwerte,
  heute: string,
): { moeglich: true; grund: null } | { moeglich: false; grund: CockpitSperre } {
  if (aktivitaet['status'] === 'storniert') return { moeglich: false, grund: 'storniert' };
  if (heute < String(aktivitaet['vonDatum'])) return { moeglich: false, grund: 'geplant' };
  if (heute > String(aktivitaet['bisDatum'])) return { moeglich: false, grund: 'vorbei' };
  return { moeglich: true, grund: null };
}

export function hatAbschluss(tag: Rohwerte): boolean {
  return !!(tag['zielTatsaechlich'] || tag['abschlussNotiz']);
}
