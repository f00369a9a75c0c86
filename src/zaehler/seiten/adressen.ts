import { fahrzeugAdresse } from '../../fahrzeuge/seiten/krumen.ts';
import type { Krume } from '../../kern/seiten/rahmen.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { komponentenAdresse, wegZu } from '../../komponenten/seiten/krumen.ts';
import type { Bezug } from '../../werkstatt/regeln/bezug.ts';
import type { ZaehlerGeladen } from '../daten/zaehler.ts';

export function zaehlerAdresse(id: string): string {
  return `#/zaehler/${enc(id)}`;
}

/** The page of the component that a counter hangs on, else that of its vehicle. */
export function besitzerAdresse({ fahrzeug, komponente }: Bezug): string {
  return komponente ? komponentenAdresse(komponente.id) : fahrzeugAdresse(fahrzeug.id);
}

export function zaehlerKrumen(geladen: ZaehlerGeladen): Krume[] {
  return [...wegZu(geladen), [geladen.bezeichnung, zaehlerAdresse(geladen.zaehler.id)]];
}

export function motorenAdresse(fahrzeugId: string, aktivitaetId?: string | null): string {
  return `#/motoren/${enc(fahrzeugId)}${aktivitaetId ? `?aktivitaet=${enc(aktivitaetId)}` : ''}`;
}

/** What the forms behind the engines page need to find their way back to it. */
export function rueckweg(fahrzeugId: string, aktivitaetId?: string | null): string {
  return `?fahrzeug=${enc(fahrzeugId)}${aktivitaetId ? `&aktivitaet=${enc(aktivitaetId)}` : ''}`;
}
