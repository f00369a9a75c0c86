// Consumption is computed in every unit that can be; the user only chooses which one comes first.

import { KM_PRO_SM } from '../../../kern/regeln/ortung/erde.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import { runde as gerundet } from '../zahlen.ts';

export const SM_IN_KM = KM_PRO_SM;
export const DOKUMENT = 'verbrauch-einheit';

export const EINHEITEN = [
  { wert: 'auto', label: 'Automatisch (Betriebsstunden, sonst Entfernung, sonst Tag)' },
  { wert: 'stunde', label: 'Liter je Betriebsstunde (l/h)' },
  { wert: 'km', label: 'Liter je Kilometer (l/km)' },
  { wert: 'sm', label: 'Liter je Seemeile (l/sm)' },
  { wert: 'tag', label: 'Liter je Tag (l/Tag)' },
] as const;

export type Einheit = (typeof EINHEITEN)[number]['wert'];
export type Gruppe = Exclude<Einheit, 'auto'>;

const ALLE: readonly Gruppe[] = ['stunde', 'km', 'sm', 'tag'];

export type EinheitDokument = {
  readonly id: string;
  readonly werte?: { readonly einheit?: unknown };
};

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    'verbrauch-einheit': EinheitDokument;
  }
}

export function istEinheit(w: unknown): w is Einheit {
  return EINHEITEN.some(({ wert }) => wert === w);
}

export function einheitAus(dok: EinheitDokument | null | undefined): Einheit {
  return istEinheit(dok?.werte?.einheit) ? dok.werte.einheit : 'auto';
}

export function dokumentSetzen(
  dok: EinheitDokument | null | undefined,
  wert: unknown,
): EinheitDokument {
  const bisher = istTafel(dok?.werte) ? dok.werte : {};
  return { id: DOKUMENT, werte: { ...bisher, einheit: istEinheit(wert) ? wert : 'auto' } };
}

/** The groups that are there, the chosen one first. */
export function reihenfolge(einheit: Einheit | null | undefined, vorhanden = ALLE): Gruppe[] {
  const folge = ALLE.toSorted((a, b) => Number(b === einheit) - Number(a === einheit));
  return folge.filter((gruppe) => vorhanden.includes(gruppe));
}

export function kmZuSm(km: number): number {
  return km / SM_IN_KM;
}

/** The distance between two readings of the counter, if it has grown. */
export function strecke(alt: unknown, neu: unknown): number | null {
  return istZahl(alt) && istZahl(neu) && neu > alt ? runde(neu - alt) : null;
}

export function runde(x: number, stellen = 2): number {
  return gerundet(x, stellen);
}

/** The consumption over a distance in both its units. */
export function jeStrecke(liter: number, km: number) {
  return { km: runde(km), lProKm: runde(liter / km, 3), lProSm: runde(liter / kmZuSm(km), 3) };
}
