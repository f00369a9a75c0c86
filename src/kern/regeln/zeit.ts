/**
 * Text forms of time. All are of fixed width, so their text order is their time order, and the
 * whole system compares them as text.
 */

export const MINUTE_MS = 60_000;
export const STUNDE_MS = 3_600_000;
export const TAG_MS = 86_400_000;

/** The calendar date of an instant on this device, such as 2026-03-09. */
export function lokalesDatum(instant: string | number): string {
  const d = new Date(instant);
  return `${d.getFullYear()}-${zweistellig(d.getMonth() + 1)}-${zweistellig(d.getDate())}`;
}

/** Date and time of day of an instant on this device, such as 2026-03-09T09:05. */
export function lokaleDatumZeit(instant: string | number): string {
  return `${lokalesDatum(instant)}T${uhrzeit(instant)}`;
}

/** The time of day of an instant on this device, such as 09:05. */
export function uhrzeit(instant: string | number): string {
  const d = new Date(instant);
  return `${zweistellig(d.getHours())}:${zweistellig(d.getMinutes())}`;
}

/** Whether the text names a real day of the calendar in the form 2026-03-09. */
export function istDatum(text: string): boolean {
  const teile = /^(\d{4})-(\d{2})-(\d{2})$/.exec(text);
  if (!teile) return false;
  const [jahr, monat, tag] = teile.slice(1).map(Number) as [number, number, number];
  return monat >= 1 && monat <= 12 && tag >= 1 && tag <= tageImMonat(jahr, monat);
}

/** What is wrong with a date as it was typed; a date field makes the year 0026 of two digits. */
export function datumMeldung(
  text: string,
  keins = 'Bitte ein gültiges Datum eingeben.',
): string | null {
  if (/^0\d{3}-/.test(text)) {
    return 'Bitte das Jahr mit allen vier Ziffern eingeben, zum Beispiel 2026.';
  }
  return istDatum(text) ? null : keins;
}

export function istUhrzeit(text: string): boolean {
  return /^([01]\d|2[0-3]):[0-5]\d$/.test(text);
}

/** Minutes since 1970 of a local date-time, counted without time zones; not a number if it is none. */
export function minutenNummer(lokal: string | null | undefined): number {
  const teile = /^(\d{4})-(\d{2})-(\d{2})T(\d{2}):(\d{2})$/.exec(lokal ?? '');
  if (!teile) return Number.NaN;
  const [jahr = 0, monat = 0, tag, stunde, minute] = teile.slice(1).map(Number);
  return Date.UTC(jahr, monat - 1, tag, stunde, minute) / MINUTE_MS;
}

/**
 * Minutes since 1970 of an instant, or of a local date-time on this device. Only by them do times of
 * several time zones, or of the doubled hour in October, compare; what is no time comes first.
 */
export function weltMinute(zeit: string | null | undefined): number {
  const ms = Date.parse(zeit ?? '');
  return Number.isNaN(ms) ? Number.NEGATIVE_INFINITY : Math.floor(ms / MINUTE_MS);
}

/** The instants of a local date and time: two in the hour that comes twice, none for what does not exist. */
export function zeitpunkteAusOrtszeit(datum: unknown, zeit: unknown): string[] {
  if (!istDatum(String(datum)) || !istUhrzeit(String(zeit))) return [];
  const erster = new Date(`${datum}T${zeit}`);
  const zweiter = new Date(erster.getTime() + STUNDE_MS);
  const doppelt = lokaleDatumZeit(zweiter.getTime()) === `${datum}T${zeit}`;
  return (doppelt ? [erster, zweiter] : [erster]).map((instant) => instant.toISOString());
}

/**
 * The minute that a local time means to whoever writes it down: in October, of the two hours with the
 * same times, the later one as soon as it has come.
 */
export function gemeinteMinute(lokal: string, jetzt: string): number {
  const erste = weltMinute(lokal);
  const zweite = erste + 60;
  const doppelt = zweite <= weltMinute(jetzt) && lokaleDatumZeit(zweite * MINUTE_MS) === lokal;
  return doppelt ? zweite : erste;
}

/** Whole days from one calendar date to another; nothing when either is unreadable. */
export function tageZwischen(a: unknown, b: unknown): number | null {
  const tage = (minutenNummer(`${b}T00:00`) - minutenNummer(`${a}T00:00`)) / (24 * 60);
  return Number.isNaN(tage) ? null : tage;
}

/** The calendar date so many days later. */
export function addTage(datum: string, tage: number): string {
  return new Date(minutenNummer(`${datum}T00:00`) * MINUTE_MS + tage * TAG_MS)
    .toISOString()
    .slice(0, 10);
}

/** The date so many months later; a day that the month lacks becomes its last. */
export function addMonate(datum: unknown, monate: number): string | null {
  const teile = /^(\d{4})-(\d{2})-(\d{2})$/.exec(typeof datum === 'string' ? datum : '');
  if (!teile) return null;
  const ziel = Number(teile[1]) * 12 + Number(teile[2]) - 1 + monate;
  const jahr = Math.floor(ziel / 12);
  const monat = (ziel % 12) + 1;
  const tag = Math.min(Number(teile[3]), tageImMonat(jahr, monat));
  return `${String(jahr).padStart(4, '0')}-${zweistellig(monat)}-${zweistellig(tag)}`;
}

export function tageImMonat(jahr: number, monat: number): number {
  const schaltjahr = (jahr % 4 === 0 && jahr % 100 !== 0) || jahr % 400 === 0;
  if (monat === 2) return schaltjahr ? 29 : 28;
  return [4, 6, 9, 11].includes(monat) ? 30 : 31;
}

export function zweistellig(zahl: number): string {
  return String(zahl).padStart(2, '0');
}
