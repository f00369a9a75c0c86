import { TAG_MS } from '../../../kern/regeln/zeit.ts';

/** Spreadsheets count days from 1899-12-30; 1970-01-01 is this day. */
const TAG_1970 = 25_569;
const LETZTER_TAG = 2_958_465;

/** 2026-11-03 as 03.11.2026; empty when the text doesn't begin with a date. */
export function iso2Datum(iso: string): string {
  const datum = datumsteile(iso);
  return datum ? `${datum.tag}.${datum.monat}.${datum.jahr}` : '';
}

export function isoZuSerial(iso: string): number | null {
  const datum = datumsteile(iso);
  if (!datum) return null;
  // Not Date.UTC(jahr, …): it takes the years 0 to 99 for 1900 to 1999.
  const tag = new Date(0).setUTCFullYear(+datum.jahr, +datum.monat - 1, +datum.tag);
  return tag / TAG_MS + TAG_1970;
}

export function serialZuIso(serial: number): string | null {
  const tag = Math.floor(serial);
  if (!(tag >= 1 && tag <= LETZTER_TAG)) return null;
  return new Date((tag - TAG_1970) * TAG_MS).toISOString().slice(0, 10);
}

/** Whether a number format of a workbook shows a date; `code` is what the workbook defines for it. */
export function istDatumFormat(id: number, code: string | undefined): boolean {
  const eingebaut = EINGEBAUTE_DATUMSFORMATE.some(([von, bis]) => id >= von && id <= bis);
  return eingebaut || /[dyhs]/i.test((code ?? '').replace(FESTER_TEXT, ''));
}

const EINGEBAUTE_DATUMSFORMATE = [
  [14, 22],
  [27, 36],
  [45, 47],
  [50, 58],
] as const;

/** Quoted text, a character that is escaped, pads or fills, or a section in brackets such as a colour. */
const FESTER_TEXT = /"[^"]*"|[\\_*].|\[[^[\]]*\]/g;

function datumsteile(iso: string): { jahr: string; monat: string; tag: string } | null {
  const [, jahr, monat, tag] = /^(\d{4})-(\d{2})-(\d{2})/.exec(iso) ?? [];
  return jahr && monat && tag ? { jahr, monat, tag } : null;
}
