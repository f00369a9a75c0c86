/** One day as its planning sees it: where it leads, what stops the planning, and what is stored. */
import type { Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import type { Tag } from '../../logbuch/regeln/geladen.ts';
import { type Etappenbasis, planOrtIds, tagOrte } from './etappenbasis.ts';
import type { Planort } from './ort.ts';
import { type KeinePlanung, keinePlanung, type Strassenplanung } from './planung.ts';
import { MAX_ZWISCHENZIELE_TAG as maxVia, planungAnfrage } from './routen/index.ts';
import { hatPosition } from './routen/punkt.ts';
import type { Tagesroute } from './tagroute.ts';

/**
 * Both answers about the day stand side by side and are looked up apart from each other, so
 * `route` can hold a stored route while `planung` says that none can be planned.
 */
export interface Tagesroutenansicht {
  readonly ok: true;
  readonly tagId: string;
  readonly aktivitaetId: string;
  readonly welt: Welt;
  readonly datum: string;
  readonly storniert: boolean;
  readonly ausgeblendet: boolean;
  readonly planung: KeinePlanung | Tagesplanung;
  readonly route: Tagesroute | null;
}

export interface Tagesplanung extends Strassenplanung {
  /** The places of the activity's own plan first. */
  readonly viaOptionen: readonly Wahl[];
}

export const ZU_VIELE_ZWISCHENZIELE = `Für einen Tag sind höchstens ${maxVia} Zwischenziele möglich.`;

/**
 * The stored route is looked up by the id of the day, and `null` says that there is none.
 */
export function tagesroutenansicht(b: Etappenbasis, tag: Tag): Tagesroutenansicht {
  const { id: aktivitaetId, welt, storniert } = b.ansicht.aktivitaet;
  return {
    ok: true,
    tagId: tag.objekt.id,
    aktivitaetId,
    welt,
    datum: tag.aktuell.werte.datum,
    storniert,
    ausgeblendet: tag.ausgeblendet,
    planung: tagRoutePlanung(b, tag),
    route: b.tagRouten.get(tag.objekt.id) ?? null,
  };
}

/**
 * Only `land` gets past the first check. After that the day counts as plannable even with
 * obstacles: they go into `fehler`, and `anfrage` stays `null` until that list is empty.
 */
function tagRoutePlanung(b: Etappenbasis, tag: Tag): KeinePlanung | Tagesplanung {
  const { aktivitaet, fahrzeug: werte } = b.ansicht;
  const { welt } = aktivitaet;
  const { start, ziel } = tagOrte(b, tag);
  if (welt !== 'land') return keinePlanung(welt, start, ziel, 'das Ziel dieses Tages');
  const gewaehlt = b.tagVia.get(tag.objekt.id) ?? [];
  // A chosen id without a known place stays in the list, without a position, so that `hindernisse`
  // reports it instead of the stop vanishing unnoticed.
  const via = gewaehlt.map(
    (id) => b.orte.get(id) ?? { id, name: 'unbekannter Ort', breite: null, laenge: null },
  );
  const fehler = hindernisse(start, ziel, via);
  // Runs even where there are obstacles, because `fehlend` is shown either way.
  const { anfrage, fehlend } = planungAnfrage(start, ziel, via, werte, maxVia);
  return {
    moeglich: true,
    welt,
    grund: null,
    navi: null,
    start,
    ziel,
    via,
    maxVia,
    werte,
    fehlend,
    fehler,
    viaOptionen: viaOptionen(b, gewaehlt),
    anfrage: fehler.length ? null : anfrage,
  };
}

/**
 * Each check gives a text or `false`, and the filter at the end keeps the texts. All obstacles are
 * thus reported at once, in the order of travel.
 */
function hindernisse(
  start: Planort | null,
  ziel: Planort | null,
  via: readonly Planort[],
): string[] {
  // Asked through `some`, the check yields a mere boolean, and `ort` keeps its type in both
  // branches.
  const ohnePosition = (was: string, ort: Planort) =>
    [ort].some(hatPosition)
      ? false
      : `${was} „${ort.name}“ hat keine Position. Trage sie beim Ort ein.`;
  const ende = (was: string, ort: Planort | null) =>
    ort
      ? ohnePosition(`Der ${was}`, ort)
      : `Für diesen Tag ist kein ${was} bekannt. Trage ihn bei „Tag ändern“ ein.`;
  // Two unknown places are equal too, but `ende` already reports each of them, hence the test for
  // `null`.
  const aufDerStelle = start !== null && start === ziel && via.length === 0;
  return [
    ende('Startort', start),
    ende('Zielort', ziel),
    aufDerStelle &&
      'Start und Ziel dieses Tages sind derselbe Ort. Mit mindestens einem Zwischenziel geht auch eine Rundfahrt.',
    ...via.map((ort) => ohnePosition('Das Zwischenziel', ort)),
    via.length > maxVia && ZU_VIELE_ZWISCHENZIELE,
  ].filter((text) => typeof text === 'string');
}

/**
 * A hidden place is offered only while it is chosen. Sorting is stable: places of the plan move to
 * the front (1 - 0 puts `y` before `x`), and within both groups the order of `b.orte` remains.
 */
function viaOptionen(b: Etappenbasis, gewaehlt: readonly string[]): Wahl[] {
  const plan = planOrtIds(b.lb);
  return [...b.orte.values()]
    .filter((ort) => hatPosition(ort) && (!ort.ausgeblendet || gewaehlt.includes(ort.id)))
    .sort((x, y) => Number(plan.includes(y.id)) - Number(plan.includes(x.id)))
    .map(({ id, name }) => ({ wert: id, label: name }));
}
