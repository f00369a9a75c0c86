/** Distances, departures and stages in words. */
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { runden, zehntel } from '../../kern/regeln/zahl.ts';
import { MINUTE_MS } from '../../kern/regeln/zeit.ts';
import type { Strecke, Tageskosten } from './etappen/index.ts';
import type { Geplant } from './geplant.ts';
import * as Routen from './routen/index.ts';
import type { Tageswetter } from './zusammenfassung.ts';

export function kmText(km: number): string {
  return Hilfen.zahlMit(runden(km, 1), 'km');
}

/**
 * Miles are worked out from the unrounded kilometres, so that two roundings do not add up.
 */
export function streckeText(km: number, welt: string): string {
  const meilen = Hilfen.zahlMit(runden(km / Routen.KM_PRO_SM, 1), 'sm');
  return welt === 'wasser' ? `${kmText(km)} (${meilen})` : kmText(km);
}

/**
 * Takes minutes and prints hours without rounding them: -120 becomes „2 h früher“.
 */
export function versatzText(minuten: number): string {
  if (minuten === 0) return 'geplant';
  return `${Math.abs(minuten) / 60} h ${minuten < 0 ? 'früher' : 'später'}`;
}

/** The time of day, with its date when that is not the date of the reference. */
export function uhrText(ms: number, bezugMs: number): string {
  // `sekText` gets the time in seconds but the reference in milliseconds.
  return `${Routen.sekText(ms / 1000, bezugMs)} Uhr`;
}

/** The end of a sentence about a travel time; empty while no departure is known. */
export function ankunftNach(minuten: number, abfahrt: string | null): string {
  // The departure is also the reference, so an arrival after midnight carries its date: 23:00 plus
  // 120 minutes is 1:00 on the next day. The text brings its own comma and can be appended as it
  // is.
  const abfahrtMs = Routen.zeitMs(abfahrt);
  return abfahrtMs === null
    ? ''
    : `, Ankunft ${uhrText(abfahrtMs + minuten * MINUTE_MS, abfahrtMs)}`;
}

/** Such as „150 km, etwa 2 h 05 min, 1 Warnung“. */
export function geplantText({
  laengeKm,
  dauerMin,
  warnungen: { length },
}: Pick<Geplant, 'dauerMin' | 'warnungen'> & { laengeKm: number }): string {
  // A duration of 0 counts as unknown and is left out.
  const dauer = dauerMin ? `, etwa ${Routen.dauerText(dauerMin)}` : '';
  const warnungen = length ? Hilfen.pluralisiert(length, 'Warnung', 'Warnungen') : 'keine Warnung';
  return `${kmText(laengeKm)}${dauer}, ${warnungen}`;
}

/** What is left to do about the speed of a new route. */
export function tempoSatz({ eigen, wert, einheit, herkunft }: Routen.Tempovorschlag): string {
  // The order matters: a speed of one's own leaves nothing to do, and only then does a missing one
  // or 0 ask for an entry.
  if (eigen) return '';
  if (!wert) return 'Trage jetzt die Reisegeschwindigkeit ein (am Fahrzeug ist keine hinterlegt).';
  const woher = herkunft === 'fahrzeug' ? 'aus dem Fahrzeug' : 'gemessen';
  return `Die Reisegeschwindigkeit ist vorbelegt (${zehntel(wert)} ${Routen.einheitText(einheit)}, ${woher}). Prüfe sie.`;
}

/**
 * Any kind other than `route` is worded as a straight line.
 */
export function streckeTextEtappe(strecke: Strecke | null): string {
  if (!strecke) return 'unklar (Start- oder Zielort mit Position fehlt)';
  const wie = strecke.art === 'route' ? 'auf der Route' : 'Luftlinie zwischen den Orten';
  return `${kmText(strecke.km)} (${wie})`;
}

/**
 * The count decides, not the sum: entries that add up to 0 still show an amount. With three
 * entries, one of them matched by date, the bracket reads „3 Posten, 1 nach Datum zugeordnet“.
 */
export function kostenTextEtappe({ summe, anzahl, nachDatum }: Tageskosten): string {
  if (anzahl === 0) return 'keine Kosten eingetragen';
  const zugeordnet = nachDatum ? `, ${nachDatum} nach Datum zugeordnet` : '';
  return `${Hilfen.euro(summe)} (${anzahl} Posten${zugeordnet})`;
}

/**
 * Weather entered by hand is never marked as outdated. Fetched weather stays visible when it is,
 * with a note.
 */
export function wetterTextEtappe({
  quelle,
  text,
  aktuell,
  abgerufenAm,
  grund,
}: Tageswetter): string {
  if (quelle === 'hand') return `von Hand: ${text}`;
  if (quelle === 'unklar') return grund ? `unklar: ${grund}` : 'unklar';
  const veraltet = aktuell
    ? ''
    : ', Orte, Uhrzeit oder Geschwindigkeit haben sich seitdem geändert';
  return `${text} (online geholt am ${Hilfen.zeitpunkt(abgerufenAm)} Uhr${veraltet})`;
}
