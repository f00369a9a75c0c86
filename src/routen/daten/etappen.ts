/*
 * Builds the stages of a trip from the logbook, the route view, the places, the visits and the
 * planned route of each day. The base that gathers them is the common ground: summary, place
 * choices and weather all start from it, and it can be handed on so that one request does not read
 * it twice. The rules derive start, goal and departure from it, and the weather of a day goes
 * through a separate fetch that gets the finished measuring points.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { TAG_FEHLT } from '../../logbuch/regeln/absagen.ts';
import type { LogbuchGeladen, Tag } from '../../logbuch/regeln/geladen.ts';
import type { Reiseauswertung } from '../../orte/daten/besuche/auswertung.ts';
import * as Etappen from '../regeln/etappen/index.ts';
import {
  type Etappenbasis,
  etappenbasisAus,
  tagIn,
  tagOrte,
  tagPlan,
  tagRegel,
} from '../regeln/etappenbasis.ts';
import { type Ortoptionen, ortoptionenAus } from '../regeln/ortoptionen.ts';
import { routeFehler } from '../regeln/route.ts';
import { tagRouteDokId } from '../regeln/tagroute.ts';
import { etappeWetterDokId } from '../regeln/wetter.ts';
import { type Reisezusammenfassung, tageszeile } from '../regeln/zusammenfassung.ts';
import { ausserhalbDerPrognose, type Wetterabruf, wetterHolen } from './wetterHolen.ts';

/** An activity by its identifier, or as much of it as the caller has read already. */
export type Etappenquelle = string | LogbuchGeladen | Etappenbasis;

/** The days of a trip as stages. Nothing of it is stored but the fetched weather. */
const etappenDaten = abschnitt({
  // Takes an identifier, a loaded logbook or a finished base, and reads just what is still
  // missing.
  async etappenBasis(reise: Etappenquelle): Promise<Etappenbasis | null> {
    const lb = typeof reise === 'string' ? await this.logbuchLaden(reise) : reise;
    // Only the finished base has a field lb, so this check tells it from a logbook. A trip that
    // was not found leaves here as null.
    if (!lb || 'lb' in lb) return lb;
    // The documents come back in the order of the days, because Promise.all keeps the order of its
    // input. Hidden days are included, so both lists have the same length.
    const [ansicht, orte, besuche, dokumente] = await Promise.all([
      this.routeAnsicht(lb.aktivitaet),
      this.mitVerlaufListe('orte', 'ort'),
      this.besucheAlleSammeln(lb.aktivitaet.aktivitaet.id),
      Promise.all(
        lb.abschnitte.map(({ objekt }) => this.einstellungLesen(tagRouteDokId(objekt.id))),
      ),
    ]);
    // A refused route view means no base, and callers see the same null as for a missing trip.
    return ansicht.ok ? etappenbasisAus({ lb, ansicht, orte, besuche, dokumente }) : null;
  },

  /** A day with the stage base of its activity. */
  async etappeLaden(abschnittId: string): Promise<{ basis: Etappenbasis; tag: Tag } | null> {
    const satz = await this.speicher.holen('tagesabschnitte', abschnittId);
    // In a damaged backup it can be a number, and that is no trip.
    const basis = satz && (await this.etappenBasis(alsText(satz.aktivitaetId)));
    // The day is looked up in the base and not taken from the record just read, so it has passed
    // through the same loading as the other days.
    const tag = basis && tagIn(basis, abschnittId);
    return basis && tag ? { basis, tag } : null;
  },

  async etappeOrtOptionen(
    aktivitaetId: string,
    gewaehlt: readonly unknown[],
    abschnittId: string | null = null,
  ): Promise<Ortoptionen> {
    const basis = await this.etappenBasis(aktivitaetId);
    return basis ? ortoptionenAus(basis, gewaehlt, abschnittId) : { optionen: [], nurPlan: false };
  },

  /** Who has asked for the evaluation of the trip already hands it in. */
  async reiseZusammenfassung(
    reise: Etappenquelle,
    opts: { readonly fixEin?: boolean } = {},
    ausgewertet?: Promise<Reiseauswertung | null>,
  ): Promise<Reisezusammenfassung | null> {
    // An absent trip and an absent evaluation both end in null.
    const basis = await this.etappenBasis(reise);
    if (!basis) return null;
    const { aktivitaet, abschnitte } = basis.lb;
    // Reads the weather under the same document id that fetching uses, so a change to that id has
    // to reach both.
    const zeileVon = async (tag: Tag) =>
      tageszeile(basis, tag, await this.einstellungLesen(etappeWetterDokId(tag.objekt.id)));
    // Hidden days get no line and so no share in the totals. An evaluation already under way is
    // awaited instead of started again, and then opts has no effect.
    const [tage, allePosten, auswertung] = await Promise.all([
      Promise.all(abschnitte.filter(({ ausgeblendet }) => !ausgeblendet).map(zeileVon)),
      this.kostenAlleSammeln(),
      ausgewertet ?? this.reiseAuswertung(aktivitaet, opts),
    ]);
    if (!auswertung) return null;
    // The costs of all activities are read, so this filter is what keeps those of other trips out
    // of the sums.
    const posten = allePosten
      .map(({ aktuell }) => aktuell)
      .filter(({ werte }) => werte['aktivitaetId'] === aktivitaet.aktivitaet.id);
    // The items are matched to the finished day lines, which is why the lines have to be complete
    // before this step.
    const { zeilen, ...summen } = Etappen.zusammenfassung({
      tage,
      kosten: Etappen.kostenAnTage(posten, tage),
    });
    return { ok: true, tage: zeilen, ...summen, gesamt: auswertung.gesamt };
  },

  async etappeWetterAbrufen(abschnittId: string): Promise<Wetterabruf> {
    const etappe = await this.etappeLaden(abschnittId);
    if (!etappe) return routeFehler(TAG_FEHLT);
    const { basis, tag } = etappe;
    // Departure and speed come from the plan of the day; if one is missing, grund may say why and
    // then replaces the general message below.
    const { abfahrt, kmh, grund } = tagPlan(basis, tag);
    const { start, ziel, startOrtId, zielOrtId } = tagOrte(basis, tag);
    const regel = tagRegel(basis);
    const messpunkte = Etappen.wetterMesspunkte(start, ziel, kmh, 'kmh', regel);
    // No speed, a speed of 0, no departure or no points: in each case there is nothing to ask the
    // service for.
    if (!abfahrt || !kmh || messpunkte.length === 0) {
      return routeFehler(grund ?? 'Für diesen Tag lassen sich keine Wetterpunkte rechnen.');
    }
    // A departure the forecast cannot cover is refused before any request goes out.
    const ausserhalb = ausserhalbDerPrognose(this, 'Dieser Tag', abfahrt);
    if (ausserhalb) return routeFehler(ausserhalb);
    // Start, goal, departure, speed and rule go along with the points, so the fetch gets the
    // conditions that the points were worked out from.
    return wetterHolen(this, basis.ansicht.aktivitaet.welt, {
      id: etappeWetterDokId(abschnittId),
      abschnittId,
      aktivitaetId: tag.objekt.aktivitaetId,
      abfahrt,
      geschwindigkeitKmh: kmh,
      startOrtId,
      zielOrtId,
      regel,
      messpunkte,
    });
  },
});

type EtappenDaten = typeof etappenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends EtappenDaten {}
}
