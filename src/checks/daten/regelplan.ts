// From the requirements that a place or an area gets to the records that are written for them.
import type { Daten } from '../../kern/daten/daten.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { neuerVerlaufEintrag, type Stand } from '../../kern/regeln/verlauf.ts';
import { alsText, type Werte } from '../../kern/regeln/werte.ts';
import { type Regel, standVon } from '../../orte/regeln/saetze.ts';
import * as ReisecheckRegeln from '../regeln/reisecheckRegeln/index.ts';
import type { Checkbereiche } from './regelbestand.ts';

/**
 * The records in speichern are not yet written. The caller gathers those of all targets and saves
 * them together.
 */
interface Zielplan {
  readonly ziel: ReisecheckRegeln.Ziel;
  readonly plan: ReisecheckRegeln.Plan;
  readonly speichern: readonly Schreibeintrag[];
}

/**
 * Plans one target: finds its area, lets fortschreiben sort the requirements into new and changed
 * rules, and turns both into records. A new area comes before the rules that refer to it.
 */
export function zielPlanen(
  tuer: Daten,
  ziel: ReisecheckRegeln.Ziel,
  p: {
    readonly bereiche: Checkbereiche;
    readonly regeln: ReadonlyMap<string, readonly Stand<Regel>[]>;
    readonly datum: string | null;
    readonly checkId: string;
    readonly jetzt: string;
  },
): Zielplan {
  const { id: gebietId, speichern } = zielgebiet(tuer, ziel, p.bereiche, p.jetzt);
  // An area that is only now being created has no entry, so fortschreiben starts with no existing
  // rules.
  const vorhandene = p.regeln.get(gebietId) ?? [];
  // A rule that is dated later than today would keep out every check to come.
  const heute = tuer.heute();
  // The later date is blanked only in the copy for this comparison. The stored entry keeps it
  // until a follow-up state brings another date.
  const plan = ReisecheckRegeln.fortschreiben(
    vorhandene.map(({ objekt, aktuell: { nr, werte } }) => ({
      id: objekt.id,
      nr,
      werte: alsText(werte['pruefDatum']) > heute ? { ...werte, pruefDatum: null } : werte,
    })),
    ziel.anforderungen.map((a) => ReisecheckRegeln.regelWerte(a, p.datum, p.checkId)),
  );
  const neue = plan.anlegen.flatMap((werte) => neueRegel(tuer, gebietId, werte, p.jetzt));
  // standVon takes the rule from vorhandene, with its real values, and not from the copy with the
  // blanked date.
  const geaenderte = plan.aendern.flatMap(({ id, werte }) =>
    folgestand(standVon(vorhandene, id), werte, p.jetzt),
  );
  return { ziel, plan, speichern: [...speichern, ...neue, ...geaenderte] };
}

/** The area that takes the rules. A place gets its own with the first of them. */
function zielgebiet(
  tuer: Daten,
  { typ, id, name }: ReisecheckRegeln.Ziel,
  { orte, gebiete }: Checkbereiche,
  jetzt: string,
): { id: string; speichern: readonly Schreibeintrag[] } {
  // An area is its own target and needs no further record.
  if (typ === 'gebiet') return { id, speichern: [] };
  // The country comes from the places of this trip; a place that is not among them gives null.
  const landId = orte.find((ort) => ort.id === id)?.landId ?? null;
  const gebiet = tuer.ortGebietAbgleichen(gebiete, id, name, landId, jetzt, true);
  return { id: gebiet.id ?? '', speichern: gebiet.speichern };
}

/**
 * A rule takes two records: the object that ties it to its area, and a first history entry with
 * number 1 and no predecessor.
 */
function neueRegel(
  { datenraumId }: Daten,
  gebietId: string,
  werte: Werte,
  jetzt: string,
): Schreibeintrag[] {
  const id = neueId('rg');
  return [
    { tabelle: 'regeln', objekt: { id, datenraumId, erstelltAm: jetzt, gebietId } },
    { tabelle: 'verlaeufe', objekt: neuerVerlaufEintrag('regel', id, 1, werte, null, jetzt) },
  ];
}

/**
 * A change overwrites nothing: it adds an entry with the next number that points to the id of the
 * one before, so number 1 is followed by number 2.
 */
function folgestand(regel: Stand<Regel> | null, werte: Werte, jetzt: string): Schreibeintrag[] {
  if (!regel) return [];
  const { objektId, nr, id, werte: bisher } = regel.aktuell;
  // The new values lie over the old ones, so fields that the check does not mention survive.
  const neu = { ...bisher, ...werte };
  const objekt = neuerVerlaufEintrag('regel', objektId, nr + 1, neu, id, jetzt);
  return [{ tabelle: 'verlaeufe', objekt }];
}
