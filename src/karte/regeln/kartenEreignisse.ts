/**
 * Which events of the logbook a map shows. Kept is what the user switched off, so a new kind
 * appears by itself. The choice of an activity stands in place of the general one.
 */

import { artSchluessel as schluessel } from '../../fahrzeuge/regeln/status/index.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import type { Dokument } from '../../kern/regeln/saetze.ts';
import { alsListe, istTafel } from '../../kern/regeln/werte.ts';
import { type Aussehen, BEKANNT, SONSTIGES } from './aussehen.ts';

export { BEKANNT, schluessel };

export interface Wahl {
  readonly aus: readonly string[];
  /** Null only in a stored choice that says nothing about them. */
  readonly seezeichen: boolean | null;
}

export interface Kartenwahl {
  readonly generell: Wahl;
  readonly aktivitaet: Wahl | null;
  readonly eigene: boolean;
  readonly wirksam: Wahl;
}

export interface Artwahl {
  readonly schluessel: string;
  readonly name: string;
  readonly anzahl: number;
  readonly an: boolean;
}

type Ereignisse<E = { readonly artName: string }> = readonly E[] | null | undefined;

export const DOK_GENERELL = 'kartenwahl';

/** Written in a fixed rhythm, these would fill the map of a long trip. */
export const STANDARD_AUS: readonly string[] = ['geschwindigkeit'];

export function dokJeAktivitaet(aktivitaetId: string) {
  return `${DOK_GENERELL}-${aktivitaetId}` as const;
}

export function aussehen(artName: unknown): Aussehen {
  const key = schluessel(artName);
  return (Object.hasOwn(BEKANNT, key) && BEKANNT[key]) || SONSTIGES;
}

export function wechselName(art: string, welt: string): string {
  if (art === 'ruder') return 'Rudergängerwechsel';
  if (welt === 'wasser') return 'Skipperwechsel';
  return welt === 'land' ? 'Fahrerwechsel' : 'Wechsel des Verantwortlichen';
}

export function lesen(dok: unknown): Wahl | null {
  if (!istTafel(dok)) return null;
  const { aus, seezeichen } = dok;
  return {
    aus: [...new Set(alsListe(aus).map(schluessel).filter(Boolean))],
    seezeichen: typeof seezeichen === 'boolean' ? seezeichen : null,
  };
}

export function standard(): Wahl {
  return { aus: [...STANDARD_AUS], seezeichen: true };
}

export function wirksam(generell: Wahl | null, jeAktivitaet: Wahl | null): Wahl {
  return {
    aus: [...(jeAktivitaet ?? generell ?? standard()).aus],
    seezeichen: jeAktivitaet?.seezeichen ?? generell?.seezeichen ?? true,
  };
}

export function sichtbar(artName: unknown, wahl?: Wahl | null): boolean {
  return !wahl?.aus.includes(schluessel(artName));
}

export function filtern<E extends { readonly artName: string }>(
  ereignisse: Ereignisse<E>,
  wahl?: Wahl | null,
): E[] {
  return (ereignisse ?? []).filter(({ artName }) => sichtbar(artName, wahl));
}

/** The kinds that occur, and those that are off without occurring: they can be switched on again. */
export function artenListe(ereignisse: Ereignisse, wahl?: Wahl | null): Artwahl[] {
  const jeArt = gruppiere(ereignisse ?? [], ({ artName }) => schluessel(artName));
  return [...new Set([...jeArt.keys(), ...(wahl?.aus ?? [])])]
    .filter(Boolean)
    .sort()
    .map((key) => ({
      schluessel: key,
      name: jeArt.get(key)?.[0]?.artName ?? nameZu(key),
      anzahl: jeArt.get(key)?.length ?? 0,
      an: sichtbar(key, wahl),
    }));
}

export function umschalten(wahl: Wahl, artName: unknown, an: boolean): Wahl {
  const key = schluessel(artName);
  const andere = wahl.aus.filter((ausgeschaltet) => ausgeschaltet !== key);
  return { aus: an ? andere : [...andere, key], seezeichen: wahl.seezeichen };
}

export function dokument<Id extends string>(
  id: Id,
  { aus, seezeichen }: Wahl,
  aktivitaetId: string | null | undefined,
  jetzt: string,
): Dokument & { readonly id: Id } {
  const bezug = aktivitaetId ? { aktivitaetId } : {};
  return { id, aus: [...aus], seezeichen, geaendertAm: jetzt, ...bezug };
}

function nameZu(key: string): string {
  return Object.hasOwn(BEKANNT, key) ? key.charAt(0).toUpperCase() + key.slice(1) : key;
}
