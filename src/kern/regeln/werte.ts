// The values of records, and how to read them from whatever a form or a file hands over.

/** What a field of a record can hold once it has been checked. */
export type Wert = string | number | boolean | null | Wert[] | { [schluessel: string]: Wert };
export type Werte = { [schluessel: string]: Wert };

/** Values as a form hands them over: texts as typed, lists, chosen files. */
export type Rohwerte = { readonly [schluessel: string]: unknown };

/** The input as text without white space at its ends; a missing value counts as empty. */
export function alsText(wert: unknown): string {
  return wert === null || wert === undefined ? '' : String(wert).trim();
}

/** The text with one blank for every run of white space, and none at its ends. */
export function einzeilig(text: unknown): string {
  return alsText(text).replace(/\s+/g, ' ');
}

/** Cuts a text to a length without leaving half an emoji, on which `encodeURIComponent` throws. */
export function gekuerzt(text: string, laenge: number): string {
  return text.slice(0, laenge).replace(/\p{Surrogate}/gu, '');
}

export function textOderNull(wert: unknown): string | null {
  return alsText(wert) || null;
}

export function alsListe(wert: unknown): readonly unknown[] {
  return Array.isArray(wert) ? wert : [];
}

/** A map of values by key: neither a list nor nothing. */
export function istTafel(wert: unknown): wert is Record<string, unknown> {
  return typeof wert === 'object' && wert !== null && !Array.isArray(wert);
}

export function ohneFelder<T extends object>(tafel: T, felder: ReadonlySet<string>): T {
  return Object.fromEntries(Object.entries(tafel).filter(([feld]) => !felder.has(feld))) as T;
}

/** The map, or an empty one in place of anything else. */
export function alsTafel(wert: unknown): Readonly<Record<string, unknown>> {
  return istTafel(wert) ? wert : {};
}

/** The parts that are there, as in „Störung, seit 03.11.2026“. */
export function aufgezaehlt(
  teile: readonly (string | null | undefined | false)[],
  zwischen = ', ',
): string {
  return teile.filter(Boolean).join(zwischen);
}

/** A text without the blanks around it; whatever is no text counts as empty. */
export function nurText(wert: unknown): string {
  return typeof wert === 'string' ? wert.trim() : '';
}
