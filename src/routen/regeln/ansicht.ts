/** The route of an activity as every page reads it. Computed for each call, never stored. */
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import type { Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { istAusgeblendet } from '../../kern/regeln/ausblenden.ts';
import type { VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import type { Ortstand } from '../../orte/regeln/saetze.ts';
import { type Geplant, geplantAus } from './geplant.ts';
import { type Planung, planungVon } from './planung.ts';
import {
  type Route,
  type Routenstand,
  type Routenwerte,
  routeAbfahrt,
  routenwerte,
} from './route.ts';
import * as Routen from './routen/index.ts';
import type { Wechselpunktangaben } from './wechselpunktdokument.ts';

/**
 * `ok` is fixed to true, so callers can tell the view from a refusal by that one field.
 */
export interface Routenansicht {
  readonly ok: true;
  readonly aktivitaet: {
    readonly id: string;
    readonly name: string;
    readonly welt: Welt;
    readonly vonDatum: string;
    readonly vonZeit: string | null;
    readonly geplanteStrecke: number | null;
    readonly storniert: boolean;
  };
  /** The current values of its vehicle. */
  readonly fahrzeug: Werte;
  /**
   * `null` when there is no route or every one is hidden; the rest of the view is there all the
   * same.
   */
  readonly route: GueltigeRoute | null;
  readonly planung: Planung;
  /** Newest first. */
  readonly fruehere: readonly FruehereRoute[];
}

export interface GueltigeRoute
  extends Pick<Route, 'id' | 'format' | 'dateiName' | 'laengeKm' | 'punkte' | 'anzahlGelesen'> {
  readonly aktuell: VerlaufEintrag;
  /** With the proposed speed where the route has none of its own. */
  readonly werte: Routenwerte;
  readonly tempo: Routen.Tempovorschlag;
  readonly wegart: Routen.Wegart | null;
  readonly fahrplan: Routen.Fahrplan;
  readonly geplant: Geplant | null;
  readonly wetterRegel: Routen.Wetterregel;
  /**
   * True only if the route has both a kind and a distance of its own; one without the other does
   * not count.
   */
  readonly regelEigene: boolean;
  readonly messpunkte: readonly Routen.Messpunkt[];
  /** Only on the water. */
  readonly wechselpunkte?: Routen.Wechselpunkte;
}

export interface FruehereRoute extends Pick<Route, 'id' | 'format' | 'laengeKm' | 'erstelltAm'> {
  readonly name: string;
}

interface Ansichtsteile {
  /** Newest first. */
  readonly routen: readonly Routenstand[];
  readonly orte: readonly Ortstand[];
  readonly fahrzeug: Werte;
  readonly live: Routen.Livetempo | null;
  /**
   * With `null` the view has no `wechselpunkte` key at all.
   */
  readonly wechselpunkte: Wechselpunktangaben | null;
}

/** After a synchronisation two can be visible; the newer one counts. */
export function gueltigeRoute(routen: readonly Routenstand[]): Routenstand | null {
  // Takes the first visible one, so it relies on the list being sorted newest first. In another
  // order an older route could win.
  return routen.find((stand) => !istAusgeblendet(stand)) ?? null;
}

/**
 * Puts the view together from what the caller has already loaded. It reads no store itself and
 * changes none of its input.
 */
export function routeAnsichtBauen(a: AktivitaetGeladen, teile: Ansichtsteile): Routenansicht {
  const { bezeichnung: name, vonDatum, vonZeit, geplanteStrecke } = a.aktuell.werte;
  const { welt } = a.fahrzeug;
  const storniert = a.status === 'storniert';
  const gueltige = gueltigeRoute(teile.routen);
  // `fruehere` is whatever is not the valid route, hidden ones and a second visible one included.
  // Without a valid route it holds the whole list. The names come from the current values, while
  // format, length and creation date come from the stored object.
  return {
    ok: true,
    aktivitaet: { id: a.aktivitaet.id, name, welt, vonDatum, vonZeit, geplanteStrecke, storniert },
    fahrzeug: teile.fahrzeug,
    route: gueltige && berechnet(gueltige, welt, teile),
    planung: planungVon(a, teile.orte, teile.fahrzeug),
    fruehere: teile.routen
      .filter((stand) => stand !== gueltige)
      .map(({ objekt: { id, format, laengeKm, erstelltAm }, aktuell }) => {
        return { id, name: routenwerte(aktuell.werte).bezeichnung, format, laengeKm, erstelltAm };
      }),
  };
}

/**
 * The order matters: the speed is settled first, because the weather rule, the timetable and the
 * weather points are all worked out from `werte`. Taking `eigene` for one of them would make it
 * disagree with the others when the speed is only proposed.
 */
function berechnet(stand: Routenstand, welt: Welt, teile: Ansichtsteile): GueltigeRoute {
  // Stored routes without a `wegart` get `null`, so the field is always there in the view.
  const { id, format, dateiName, laengeKm, punkte, anzahlGelesen, wegart = null } = stand.objekt;
  const eigene = routenwerte(stand.aktuell.werte);
  const tempo = Routen.tempoVorschlag(eigene, teile.fahrzeug, welt, teile.live);
  // Number and unit are replaced together, since a speed from one source with the unit of another
  // would be wrong. Without a proposal the route's own values stay untouched.
  const werte = tempo.wert
    ? { ...eigene, geschwindigkeit: tempo.wert, einheit: tempo.einheit }
    : eigene;
  const wetterRegel = Routen.wetterRegel(werte, welt);
  const wp = teile.wechselpunkte;
  return {
    ...{ id, format, wegart, dateiName, laengeKm, punkte, anzahlGelesen },
    werte,
    tempo,
    wetterRegel,
    aktuell: stand.aktuell,
    fahrplan: Routen.fahrplan(punkte, { ...werte, abfahrt: routeAbfahrt(werte) }),
    geplant: stand.objekt.quelle === 'here' ? geplantAus(stand.objekt) : null,
    regelEigene: !!(werte.wetterArt && werte.wetterAbstand),
    messpunkte: Routen.messpunkte(punkte, werte.geschwindigkeit, werte.einheit, wetterRegel),
    ...(wp && { wechselpunkte: Routen.wechselpunkte(punkte, wegart, wp.namen, wp.eigene, wp) }),
  };
}
