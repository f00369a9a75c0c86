import type { Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { AUSGEBLENDET, istAusgeblendet } from '../../kern/regeln/ausblenden.ts';
import type { Feld, Wahl } from '../../kern/regeln/feld.ts';
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import { ereignisartGilt } from '../../logbuch/regeln/logbuch/zuordnung.ts';
import { alsWahl } from '../../orte/regeln/namen.ts';
import { VORSCHLAEGE_ARTEN, zuordnungVorschlag } from './aktivitaeten/vokabular.ts';

export type Aktivitaetsart = Stand<Objekt>;

export interface Artenkontext {
  readonly arten: readonly Aktivitaetsart[];
  /** Those that are not given away. */
  readonly fahrzeuge: readonly Fahrzeugstand[];
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    aktivitaetsarten: Objekt;
  }
}

/** The kind of a trip that is started without planning. */
export const VORGABE_ART = 'Ausfahrt';

export const AKTART_FELDER: readonly Feld[] = [
  { key: 'bezeichnung', label: 'Name der Art', typ: 'text' },
  AUSGEBLENDET,
];

export const AKTIVITAETSART_FELDER: readonly Feld[] = [
  ...AKTART_FELDER,
  { key: 'zuordnung', label: 'Gilt für Fahrzeugarten', typ: 'text' },
];

export function heisst(art: Aktivitaetsart, name: string): boolean {
  return nameVon(art).toLowerCase() === name.toLowerCase();
}

/** A hidden kind counts as there: the user has put it away on purpose. */
export function fehlendeVorschlaege(arten: readonly Aktivitaetsart[]): string[] {
  return VORSCHLAEGE_ARTEN.filter((name) => !arten.some((art) => heisst(art, name)));
}

/** The suggested kinds from before there were assignments, each with the nodes it would get. */
export function ohneZuordnung(arten: readonly Aktivitaetsart[]) {
  return arten.flatMap((art) => {
    const knoten = zuordnungVorschlag(nameVon(art));
    return knoten && !art.aktuell.werte['zuordnung'] ? [{ art, knoten }] : [];
  });
}

export function giltFuer({ aktuell }: Aktivitaetsart, fahrzeugartId: string): boolean {
  return ereignisartGilt(aktuell.werte['zuordnung'], fahrzeugartId);
}

export function passendeArten(
  arten: readonly Aktivitaetsart[],
  fahrzeugartId: string | null | undefined,
  behalten: readonly unknown[] = [],
): Aktivitaetsart[] {
  return arten.filter(
    (art) =>
      behalten.includes(art.objekt.id) ||
      (!istAusgeblendet(art) && (!fahrzeugartId || giltFuer(art, fahrzeugartId))),
  );
}

export function fahrzeugIn(ctx: Artenkontext, fahrzeugId: unknown): Fahrzeugstand | undefined {
  return ctx.fahrzeuge.find(({ fahrzeug }) => fahrzeug.id === fahrzeugId);
}

/** The kinds to choose from for a vehicle; the one to keep is among them whether it fits or not. */
export function aktivitaetsartOptionen(
  ctx: Artenkontext,
  fahrzeugId: unknown,
  behalteId?: string | null,
): Wahl[] {
  const fahrzeugartId = fahrzeugIn(ctx, fahrzeugId)?.fahrzeug.art;
  return passendeArten(ctx.arten, fahrzeugartId, [behalteId]).map(alsWahl);
}

/** The default kind where it can be chosen for the vehicle, otherwise the empty text. */
export function vorgabeAktivitaetsart(ctx: Artenkontext, fahrzeugId: unknown): string {
  const id = ctx.arten.find((art) => heisst(art, VORGABE_ART))?.objekt.id;
  return aktivitaetsartOptionen(ctx, fahrzeugId).find(({ wert }) => wert === id)?.wert ?? '';
}
