// Lendings are reckoned in whole days, and the service doesn't know where on earth the boat is. So a day
// begins here with its first hour in the east, and ends with its last one in the west.
const STUNDE = 3_600_000;

/** The earliest and the latest date that an instant has anywhere. */
export function tageUm(zeitpunkt: number): readonly [frueh: string, spaet: string] {
  return [weltdatum(zeitpunkt - 12 * STUNDE), weltdatum(zeitpunkt + 14 * STUNDE)];
}

/** The last instant of a day. */
export function endeVon(tag: string): number {
  return Date.parse(`${tag}T23:59:59.999-12:00`);
}

function weltdatum(zeitpunkt: number): string {
  return new Date(zeitpunkt).toISOString().slice(0, 10);
}
