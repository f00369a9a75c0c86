/**
 * Where in the tree of vehicle kinds an event kind or an activity kind applies. Only the nodes that
 * differ from the one above are stored, so a kind added later follows its group.
 */
import {
  baum,
  kinder,
  knoten,
  vorfahren,
  WURZEL,
} from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { alsTafel } from '../../../kern/regeln/werte.ts';

export type Zuordnung = Record<string, 'ja' | 'nein'>;

/** Only nodes that exist, in the order of the tree, the root always among them. */
export function zuordnungNormal(roh: unknown): Zuordnung {
  const eintraege = gueltige(roh);
  const normal: Zuordnung = { [WURZEL]: eintraege.size > 0 ? 'nein' : 'ja' };
  for (const { id } of baum(true)) {
    const wert = eintraege.get(id);
    if (wert) normal[id] = wert;
  }
  return normal;
}

/** Asked for every kind at every tap, so it walks up from the vehicle kind, not through the tree. */
export function ereignisartGilt(zuordnung: unknown, fahrzeugartId: string): boolean {
  const eintraege = gueltige(zuordnung);
  const pfad = vorfahren(fahrzeugartId);
  if (eintraege.size === 0) return pfad.length > 0;
  return pfad.map((id) => eintraege.get(id)).find(Boolean) === 'ja';
}

/** The ticked nodes of the visible tree. */
export function auswahlAusZuordnung(zuordnung: unknown): string[] {
  return sichtbareKnoten().filter((id) => ereignisartGilt(zuordnung, id));
}

/** The smallest assignment that gives these ticks. What the user cannot see keeps its entry. */
export function zuordnungAusAuswahl(auswahl: readonly unknown[], bisher?: unknown): Zuordnung {
  const alt = zuordnungNormal(bisher);
  const sichtbar = new Set(sichtbareKnoten());
  const neu: Zuordnung = {};
  for (const { id } of baum(true)) {
    const an = auswahl.includes(id);
    if (!sichtbar.has(id)) {
      if (alt[id]) neu[id] = alt[id];
    } else if (id === WURZEL || an !== auswahl.includes(knoten(id)?.eltern)) {
      neu[id] = an ? 'ja' : 'nein';
    }
  }
  return neu;
}

/** A changed tick takes along everything below it that the user had not set apart. */
export function auswahlUmschalten(auswahl: readonly string[], id: string, an: boolean): string[] {
  const gewaehlt = new Set(auswahl);
  const umschalten = (stelle: string): void => {
    if (gewaehlt.has(stelle) === an) return;
    if (an) gewaehlt.add(stelle);
    else gewaehlt.delete(stelle);
    for (const kind of kinder(stelle)) if (!kind.ausgeblendet) umschalten(kind.id);
  };
  umschalten(id);
  return sichtbareKnoten().filter((stelle) => gewaehlt.has(stelle));
}

/** Such as: Segelboot außer Segelboot Katamaran. */
export function zuordnungText(zuordnung: unknown): string {
  const auswahl = new Set<unknown>(auswahlAusZuordnung(zuordnung));
  const abweichend = (an: boolean) =>
    baum()
      .filter(({ id }) => auswahl.has(id) === an && auswahl.has(knoten(id)?.eltern) !== an)
      .map(({ name }) => name)
      .join(', ');
  const [teile, ausnahmen] = [abweichend(true), abweichend(false)];
  if (!teile) return 'Keine Fahrzeugart';
  return ausnahmen ? `${teile} außer ${ausnahmen}` : teile;
}

/** Exactly these nodes and everything below them. */
export function zuordnungFuerKnoten(ids: readonly string[]): Zuordnung {
  return zuordnungNormal({ [WURZEL]: 'nein', ...Object.fromEntries(ids.map((id) => [id, 'ja'])) });
}

function gueltige(roh: unknown): Map<string, 'ja' | 'nein'> {
  return new Map(
    Object.entries(alsTafel(roh)).flatMap(([id, wert]) =>
      knoten(id) && (wert === 'ja' || wert === 'nein') ? [[id, wert] as const] : [],
    ),
  );
}

function sichtbareKnoten(): string[] {
  return baum().map(({ id }) => id);
}
