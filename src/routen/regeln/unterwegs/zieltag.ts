import type { Tag } from '../../../logbuch/regeln/geladen.ts';
import { luftlinieKm } from '../etappen/strecke.ts';
import { istRueckfahrt } from '../etappen/verlassen.ts';
import { type Etappenbasis, istEintaegig, tagOrte } from '../etappenbasis.ts';
import { HAFEN_KM } from './passagen.ts';

/**
 * The day whose goal counts today. That of the day on which one cast off holds until arrival, past
 * midnight too; `seit` is when, by the clock of the place, or nothing for who is not under way. The way
 * home from a day trip has no goal.
 */
export function zieltag(b: Etappenbasis, heute: string, seit: string | null): Tag | undefined {
  const von = seit?.slice(0, 10) ?? heute;
  const tage = b.lb.abschnitte.filter(({ ausgeblendet, aktuell: { werte } }) => {
    return !ausgeblendet && werte.datum >= von && werte.datum <= heute;
  });
  const tag = tage.find((einer) => fuehrtNochZumZiel(b, einer, seit)) ?? tage.at(-1);
  return tag && istEintaegig(b.lb) && fuehrtZurueck(b, tag) ? undefined : tag;
}

/** Whoever casts off at the goal of the day has reached it, unless the day also began there. */
function fuehrtNochZumZiel(b: Etappenbasis, tag: Tag, seit: string | null): boolean {
  const { start, ziel } = tagOrte(b, tag);
  const dort = (ort: unknown) => imSelbenHafen(ort, ziel);
  const abfahrt = tag.ereignisse.filter((zeile) => zeile.zeitpunkt.slice(0, 16) === seit);
  return !!ziel && (dort(start) || !abfahrt.some(dort));
}

function fuehrtZurueck(b: Etappenbasis, tag: Tag): boolean {
  const { start, ziel } = tagOrte(b, tag);
  if (!ziel || imSelbenHafen(start, ziel)) return false;
  return istRueckfahrt(ziel, b.besuche.get(tag.aktuell.werte.datum) ?? [], tag.ereignisse);
}

function imSelbenHafen(ort: unknown, ziel: unknown): boolean {
  return (luftlinieKm(ort, ziel) ?? Infinity) <= HAFEN_KM;
}
