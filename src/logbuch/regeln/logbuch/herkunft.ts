/** Who made an entry, and where its time and its position came from. */

import {
  gemeinteMinute,
  lokaleDatumZeit,
  MINUTE_MS,
  minutenNummer,
  weltMinute,
  zeitpunkteAusOrtszeit,
  zweistellig,
} from '../../../kern/regeln/zeit.ts';

export const QUELLEN = {
  nutzer: 'Nutzer',
  app: 'App',
  dienst: 'Dienst',
  fahrzeug: 'Fahrzeug',
} as const;

export const ZEIT_HERKUNFT = {
  geraet: 'automatisch (Gerätezeit)',
  gps: 'automatisch (GPS)',
  hand: 'von Hand',
  app: 'von der App gesetzt',
} as const;

export const POSITION_HERKUNFT = { gps: 'automatisch (GPS)', hand: 'von Hand' } as const;

export type Quelle = keyof typeof QUELLEN;
export type ZeitHerkunft = keyof typeof ZEIT_HERKUNFT;
export type PositionHerkunft = keyof typeof POSITION_HERKUNFT;

export interface MitHerkunft {
  readonly quelle?: unknown;
  readonly quelleName?: unknown;
  readonly zeitHerkunft?: unknown;
  readonly breite?: unknown;
  readonly laenge?: unknown;
  readonly positionQuelle?: unknown;
}

const ZONE = /^[+-]\d\d:\d\d$/;

/**
 * A moment that has happened: the clock of its place, which is shown, and its instant, which alone is
 * compared. A plan has no zone, and so its instant is that of the same clock time here.
 */
export interface Zeitmarke {
  readonly zeitpunkt: string;
  readonly geschehen: string;
}

interface Zeitangabe {
  readonly zeitHerkunft?: unknown;
  readonly erstelltAm?: unknown;
  readonly zeitzone?: unknown;
}

/**
 * When an entry happened, as an instant, or as the local time of one that is still to come. Shown is the
 * clock of the place, but that may be set back on the way, so nothing is put in order by it: what the
 * device's clock has dated happened when it was entered, and any other time keeps the zone of then.
 */
export function geschehen({ zeitHerkunft, erstelltAm, zeitzone }: Zeitangabe, lokal: string) {
  if (ZONE.test(String(zeitzone))) return `${lokal}${zeitzone}`;
  return zeitHerkunft === 'geraet' && erstelltAm ? String(erstelltAm) : lokal;
}

/** The instant of the minute that the entry shows, in milliseconds; nothing for what is no time. */
export function geschehenMs(angaben: Zeitangabe, lokal: string): number | null {
  const ms = weltMinute(geschehen(angaben, lokal)) * MINUTE_MS;
  return Number.isFinite(ms) ? ms : null;
}

/**
 * The zone to keep with a time that was typed. What is entered at home about a day abroad is meant by
 * the clock of that day: that of the nearest entry of the same date, and only without one that of here.
 */
export function getippteZone(
  zeit: string,
  jetzt: string,
  marken: readonly Zeitmarke[],
): { zeitzone: string | null } {
  const amTag = marken.filter(({ zeitpunkt }) => zeitpunkt.slice(0, 10) === zeit.slice(0, 10));
  const dort = zoneUm(zeit, amTag);
  const hier = hiesigeZone(zeit, jetzt);
  const vorhin = weltMinute(jetzt) - weltMinute(zeit + (hier.zeitzone ?? ''));
  // Whoever has just crossed a border reads the time from the clock in his hand.
  if (!dort || (vorhin >= 0 && vorhin <= 60)) return hier;
  return { zeitzone: weltMinute(zeit + dort) <= weltMinute(jetzt) ? dort : null };
}

/** The instant of a plan, as soon as something has happened: it goes by the clock of that place. */
export function geplantesGeschehen(lokal: string, marken: readonly Zeitmarke[]): string {
  return lokal + (zoneUm(lokal, marken) ?? '');
}

/** What the clock of the place showed at an instant: that of the nearest entry. */
export function ortszeit(ms: number, marken: readonly Zeitmarke[]): string {
  const abstand = ({ geschehen }: Zeitmarke) => Math.abs(weltMinute(geschehen) * MINUTE_MS - ms);
  const [naechste] = marken.toSorted((a, b) => abstand(a) - abstand(b));
  const versatz = naechste && versatzMinuten(naechste);
  return versatz === undefined || !Number.isFinite(versatz)
    ? lokaleDatumZeit(ms)
    : new Date(ms + versatz * MINUTE_MS).toISOString().slice(0, 16);
}

/**
 * The zone to keep with the instant of a tap, or with a time that was typed where nothing else tells
 * it. A plan has none: it holds by the clock of wherever one is then.
 */
export function hiesigeZone(zeit: string, jetzt: string): { zeitzone: string | null } {
  const minute = gemeinteMinute(zeit, jetzt);
  if (!(minute <= weltMinute(jetzt))) return { zeitzone: null };
  return { zeitzone: zone(-new Date(minute * MINUTE_MS).getTimezoneOffset()) };
}

/**
 * The zone to keep with what the device's clock has dated, if any: it happened when it was entered. Only
 * a form that lay open shows an earlier time, and means that.
 */
export function geraetezone(zeit: string, jetzt: string): { zeitzone?: string | null } {
  return zeit === lokaleDatumZeit(jetzt) ? {} : hiesigeZone(zeit, jetzt);
}

/**
 * The zone to keep with a corrected time. It is meant by the clock that the entry shows: that of another
 * country, however far the correction goes, and in the doubled hour the nearer one of the two.
 */
export function zoneDerKorrektur(
  alt: Zeitmarke,
  neu: string,
  jetzt: string,
): { zeitzone: string | null } {
  const dort = fremdeZone(alt);
  if (dort) return { zeitzone: dort };
  const vorher = weltMinute(alt.geschehen);
  const [datum, zeit] = neu.split('T');
  const hier = zeitpunkteAusOrtszeit(datum, zeit).map(
    (einer) => hiesigeZone(einer, jetzt).zeitzone,
  );
  const weg = (zeitzone: string | null) => Math.abs(weltMinute(neu + (zeitzone ?? '')) - vorher);
  const [naechste = null] = hier.sort((a, b) => weg(a) - weg(b));
  return { zeitzone: naechste };
}

export function quelleNormal(code: unknown): Quelle {
  return steht(code, QUELLEN) ? code : 'nutzer';
}

export function zeitHerkunftNormal(code: unknown): ZeitHerkunft | null {
  return steht(code, ZEIT_HERKUNFT) ? code : null;
}

export function quelleText(code: unknown, geraetename?: unknown): string {
  const text = QUELLEN[quelleNormal(code)];
  return code === 'fahrzeug' && geraetename ? `${text} (${geraetename})` : text;
}

export function zeitHerkunftText(code: unknown): string {
  return steht(code, ZEIT_HERKUNFT) ? ZEIT_HERKUNFT[code] : 'nicht festgehalten';
}

export function positionHerkunftText(code: unknown): string {
  return POSITION_HERKUNFT[code === 'gps' ? 'gps' : 'hand'];
}

export function herkunftZeilen(eintrag: MitHerkunft): [label: string, wert: string][] {
  const zeilen: [string, string][] = [
    ['Quelle', quelleText(eintrag.quelle, eintrag.quelleName)],
    ['Datum und Uhrzeit', zeitHerkunftText(eintrag.zeitHerkunft)],
  ];
  if (typeof eintrag.breite === 'number' && typeof eintrag.laenge === 'number') {
    zeilen.push(['Position', positionHerkunftText(eintrag.positionQuelle)]);
  }
  return zeilen;
}

/** The same for the margin of a line: „Nutzer · Gerätezeit · GPS“. */
export function herkunftKnapp(eintrag: MitHerkunft): string {
  const wert = (text: string) => /^automatisch \((.+)\)$/.exec(text)?.[1] ?? text;
  return herkunftZeilen(eintrag)
    .map(([, text]) => wert(text))
    .join(' · ');
}

export function herkunftKurz(eintrag: MitHerkunft): string {
  return herkunftZeilen(eintrag)
    .map(([label, wert]) => `${label}: ${wert}`)
    .join(' · ');
}

/** The zone of the nearest moment, if it was another one than this device had then. */
function zoneUm(lokal: string, marken: readonly Zeitmarke[]): string | null {
  const abstand = ({ zeitpunkt }: Zeitmarke) =>
    Math.abs(minutenNummer(zeitpunkt) - minutenNummer(lokal));
  const [naechste] = marken.toSorted((a, b) => abstand(a) - abstand(b));
  return naechste ? fremdeZone(naechste) : null;
}

/** The zone of a moment, if it was another one than this device had then. */
function fremdeZone(marke: Zeitmarke): string | null {
  const minuten = versatzMinuten(marke);
  return minuten === -new Date(marke.geschehen).getTimezoneOffset() ? null : zone(minuten);
}

/** How far the clock of the place was ahead of world time. */
function versatzMinuten({ zeitpunkt, geschehen }: Zeitmarke): number {
  // The entry may have been saved in the minute after the tap.
  return Math.round((minutenNummer(zeitpunkt) - weltMinute(geschehen)) / 15) * 15;
}

/** Nothing for what is no number of minutes. */
function zone(minuten: number): string | null {
  if (!Number.isFinite(minuten)) return null;
  const betrag = Math.abs(minuten);
  const uhr = [Math.floor(betrag / 60), betrag % 60].map(zweistellig).join(':');
  return `${minuten < 0 ? '-' : '+'}${uhr}`;
}

function steht<T extends object>(code: unknown, vokabular: T): code is keyof T {
  return typeof code === 'string' && Object.hasOwn(vokabular, code);
}
