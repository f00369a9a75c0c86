/** Distance and driving time. The cockpit's day closing writes both into the text of an event. */
import type { Zeitspanne } from '../../../cockpit/regeln/fahrt/index.ts';
import type { Welt } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { dauer } from '../../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { dezimal } from '../../../kern/regeln/zahl.ts';

export interface Fahrt {
  readonly wert: number;
  readonly einheit: 'km' | 'sm';
  readonly min: number;
}

type Fahrteintrag = Pick<Fahrt, 'wert'> & { readonly spanne: Zeitspanne | null };

/** The best choice among the entries up to one: the last that it takes, and the choice before that. */
interface Auswahl<F> {
  readonly bis: Zeitspanne;
  readonly wert: number;
  readonly eintrag: F;
  readonly davor: Auswahl<F> | undefined;
}

/** Distances of different units are never converted: each has its own sum. */
export interface Fahrtsumme {
  readonly km: number;
  readonly sm: number;
  readonly min: number;
}

/** What a day closing has noted; nothing for any other text, and not without both parts. */
export function fahrtAusText(text: string): Fahrt | null {
  if (!text.trim().startsWith('Geschwindigkeit (Tagesabschluss)')) return null;
  const [, zahl, einheit] = /Strecke ([\d.,]*\d) (km|sm)/.exec(text) ?? [];
  const [, stunden = 0, minuten] = /Fahrzeit (?:(\d+) h )?(\d+) min/.exec(text) ?? [];
  const wert = Number(zahl?.replaceAll('.', '').replace(',', '.'));
  if (!Number.isFinite(wert) || !minuten) return null;
  return {
    wert,
    einheit: einheit as Fahrt['einheit'],
    min: Number(stunden) * 60 + Number(minuten),
  };
}

/** Two devices never measure one way alike: by this, several entries of about the length of one outweigh it. */
const GETEILT = 0.95;

/**
 * Two devices that had not met may both have entered a drive, and ended it at different times. Of the
 * entries that overlap those count that together have seen most, rather several than one, so that each day
 * keeps its own.
 */
export function ohneDoppelte<F extends Fahrteintrag>(eintraege: readonly F[]): F[] {
  const nachEnde = eintraege
    .flatMap((eintrag) => (eintrag.spanne ? [{ eintrag, ...eintrag.spanne }] : []))
    .sort((a, b) => a.schlussMs - b.schlussMs);
  const beste: Auswahl<F>[] = [];
  for (const { eintrag, ...bis } of nachEnde) {
    const davor = beste.findLast((eine) => folgt(bis, eine.bis));
    const wert = (davor?.wert ?? 0) + eintrag.wert ** GETEILT;
    const ohne = beste.at(-1);
    beste.push(ohne && ohne.wert > wert ? { ...ohne, bis } : { bis, wert, eintrag, davor });
  }
  const gewaehlt = new Set<F>();
  for (let eine = beste.at(-1); eine; eine = eine.davor) gewaehlt.add(eine.eintrag);
  return eintraege.filter((eintrag) => !eintrag.spanne || gewaehlt.has(eintrag));
}

/** At the change of the watch both devices record for a while. */
function folgt(danach: Zeitspanne, davor: Zeitspanne): boolean {
  const laengen = [danach, davor].map(({ startMs, schlussMs }) => schlussMs - startMs);
  return davor.schlussMs - danach.startMs <= Math.min(...laengen) / 5;
}

export function fahrtsumme(fahrten: readonly Fahrt[]): Fahrtsumme {
  const summe = { km: 0, sm: 0, min: 0 };
  for (const { wert, einheit, min } of fahrten) {
    summe[einheit] += wert;
    summe.min += min;
  }
  return summe;
}

export function streckenText({ km, sm }: Fahrtsumme, welt: Welt): string {
  const teile = [km > 0 && `${dezimal(km, 1)} km`, sm > 0 && `${dezimal(sm, 1)} sm`];
  return aufgezaehlt(teile, ' und ') || (welt === 'wasser' ? '0 sm' : '0 km');
}

export function fahrtText(summe: Fahrtsumme, welt: Welt): string {
  return `${streckenText(summe, welt)} in ${dauer(summe.min)}`;
}
