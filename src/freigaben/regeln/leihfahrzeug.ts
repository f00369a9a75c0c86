/** How a borrowed vehicle looks in the borrower's own list. */
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { alsText, type Werte } from '../../kern/regeln/werte.ts';
import type { Sicht } from './sicht.ts';

/** They name other vehicles of the owner. */
const FREMDE_VERWEISE = ['hauptfahrzeugId', 'zugfahrzeuge', 'bootsliste'];

/** The owner's kind, else the first below it or of its world; nothing without any kind. */
export function leihArt(artId: string | null, welt: string): string | null {
  const art = artId ? Fahrzeugarten.art(artId) : null;
  if (art && !art.gruppe) return art.id;
  const alle = Fahrzeugarten.alle(true);
  const darunter = alle.find(({ id }) => art && Fahrzeugarten.gehoertZu(id, art.id));
  return (darunter ?? alle.find((eine) => eine.welt === welt) ?? alle[0])?.id ?? null;
}

export function leihWerteAusSicht({ fahrzeug }: Sicht): Werte {
  const werte = Object.fromEntries(
    Object.entries(fahrzeug.check.werte).filter(
      ([name, wert]) => !FREMDE_VERWEISE.includes(name) && istWert(wert),
    ),
  ) as Werte;
  const bezeichnung = fahrzeug.bezeichnung || alsText(werte['bezeichnung']);
  return { ...werte, bezeichnung: bezeichnung || 'Geliehenes Fahrzeug' };
}

/** Another person's device could send anything. */
function istWert(wert: unknown): boolean {
  if (Array.isArray(wert)) return wert.every((glied) => typeof glied === 'string');
  return wert === null || ['string', 'number'].includes(typeof wert);
}
