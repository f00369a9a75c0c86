/** The lines of a day: its own events, and the changes of who is responsible and who steers. */

import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import * as Rudergaenger from '../../aktivitaeten/regeln/rudergaenger.ts';
import * as Segeln from '../../cockpit/regeln/segeln/index.ts';
import { alsText, textOderNull } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import { logbuchText } from '../../notfall/regeln/mob/akte.ts';
import { UNBEKANNT } from '../../orte/regeln/saetze.ts';
import * as Logbuch from './logbuch/index.ts';
import type { Ereignisart, Ereignisstand, EreignisWerte } from './saetze.ts';

/**
 * What each kind of line fills in, so that lines of different origin can be ordered and shown
 * alike; `art` in the extending types tells them apart.
 */
interface Zeilenbasis {
  readonly id: string;
  readonly artName: string;
  readonly datum: string;
  readonly zeit: string;
  /**
   * For an event it is derived from the stored values by `ereignisZeit`, for an automatic line it
   * is the `ab` of the change.
   */
  readonly zeitpunkt: string;
  /** What puts the lines in order: an instant, or a local time that is still to come. */
  readonly geschehen: string;
  readonly text: string | null;
  readonly ausgeblendet: boolean;
  readonly nachgetragen: boolean;
  readonly nachgetragenAm: string | null;
  readonly hatFoto: boolean;
  /** Corrected afterwards; the answers to a button are no correction. */
  readonly geaendert: boolean;
  readonly breite: number | null;
  readonly laenge: number | null;
  readonly positionQuelle: string | null;
  readonly quelle: Logbuch.Quelle;
  readonly quelleName: string | null;
  readonly zeitHerkunft: string | null;
}

export interface Ereigniszeile extends Zeilenbasis {
  readonly art: 'ereignis';
  readonly erstelltAm: string;
  /**
   * Gathered from all entries of the event, from the first to the current one; entries without
   * such a change add nothing.
   */
  readonly positionAenderungen: readonly Logbuch.PositionAenderung[];
  /** Its kind no longer applies to the vehicle. */
  readonly fremdeArt: boolean;
  /**
   * Null unless the stored status is 'laeuft' and the event is not hidden.
   */
  readonly manoeverLauf: ManoeverLauf | null;
  readonly ortName: string | null;
  readonly ortNameQuelle: string | null;
  readonly zielOrtId: string | null;
}

/** A measurement that is still running. */
export interface ManoeverLauf {
  readonly art: string | null;
  readonly startMs: number | null;
  readonly kursVor: number | null;
  readonly geschwVor: number | null;
  readonly mob: boolean;
}

export interface Wechselzeile extends Zeilenbasis {
  readonly art: 'wechsel';
  readonly notiz: string | null;
  readonly pruefung: Logbuch.WechselPruefung | null;
}

export interface Ruderzeile extends Zeilenbasis {
  readonly art: 'ruder';
  readonly aktivitaetId: string;
  /**
   * Fixed to null, as is `pruefung`, so that both kinds of automatic line have the same two fields
   * and can be read without telling them apart first.
   */
  readonly notiz: null;
  readonly pruefung: null;
}

export type Logbuchzeile = Ereigniszeile | Wechselzeile | Ruderzeile;

/** What a line says of its kind. */
export type Artangaben = ReadonlyMap<string, { readonly name: string; readonly fremd: boolean }>;

export function artangaben(
  arten: readonly Ereignisart[],
  fahrzeugartId: string | null,
): Artangaben {
  // Keyed by the id of the kind, so that `ereigniszeile` can look up each event by its `artId`.
  return new Map(
    arten.map(({ objekt, aktuell: { werte } }) => {
      // Without a vehicle kind there is nothing to compare with, so no event kind counts as
      // foreign then.
      const fremd = !!fahrzeugartId && !Logbuch.ereignisartGilt(werte.zuordnung, fahrzeugartId);
      return [objekt.id, { name: alsText(werte.bezeichnung), fremd }];
    }),
  );
}

/**
 * Flattens an event and its entries into one line. The shown values come from the current entry
 * alone, while `geaendert` and `positionAenderungen` need the whole list. For `geaendert`, entries
 * with the source 'aktion' are left out: one typed entry plus two from an action give 1 and no
 * correction, a second typed entry gives 2 and sets it.
 */
export function ereigniszeile(stand: Ereignisstand, arten: Artangaben): Ereigniszeile {
  const { objekt, aktuell, eintraege } = stand;
  const { werte } = aktuell;
  // May find nothing; the line then carries the name `UNBEKANNT` and does not count as foreign, so
  // the event is still listed.
  const art = arten.get(werte.artId);
  const zeitpunkt = Logbuch.ereignisZeit(werte);
  return {
    art: 'ereignis',
    id: objekt.id,
    artName: art?.name ?? UNBEKANNT,
    datum: werte.datum,
    zeit: werte.zeit,
    zeitpunkt,
    geschehen: Logbuch.geschehen({ ...werte, erstelltAm: objekt.erstelltAm }, zeitpunkt),
    text: ereignisText(werte),
    ausgeblendet: werte.ausgeblendet === 'ja',
    nachgetragen: werte.nachgetragen === 'ja',
    nachgetragenAm: werte.nachgetragenAm ?? null,
    erstelltAm: objekt.erstelltAm,
    hatFoto: !!werte.dateiName,
    geaendert: eintraege.filter(({ quelle }) => quelle !== 'aktion').length > 1,
    positionAenderungen: eintraege.flatMap(({ positionAenderung }) => positionAenderung ?? []),
    fremdeArt: !!art?.fremd,
    manoeverLauf: manoeverLauf(werte),
    ortName: werte.ortName ?? null,
    ortNameQuelle: werte.ortNameQuelle ?? null,
    zielOrtId: werte.zielOrtId ?? null,
    breite: zahlOderNull(werte.breite),
    laenge: zahlOderNull(werte.laenge),
    positionQuelle: werte.positionQuelle ?? null,
    quelle: Logbuch.quelleNormal(werte.quelle),
    quelleName: werte.quelleName ?? null,
    zeitHerkunft: Logbuch.zeitHerkunftNormal(werte.zeitHerkunft),
  };
}

/** The changes live in the records of the activity; only the loaded logbook has them as lines. */
export function automatischeZeilen(a: AktivitaetGeladen): (Wechselzeile | Ruderzeile)[] {
  // In both mappings the shared fields are spread first and the fields of the kind follow.
  // `ausgeblendet` and `geaendert` have to be set here, because `automatisch` does not supply
  // them.
  const wechsel = Logbuch.wechselEreignisse(a.verantwortung).map(
    (einer): Wechselzeile => ({
      ...automatisch(einer),
      art: 'wechsel',
      id: einer.verantwortungId,
      artName: Logbuch.WECHSEL_ART,
      notiz: einer.notiz,
      pruefung: einer.pruefung,
      ausgeblendet: einer.ausgeblendet,
      geaendert: einer.geaendert,
    }),
  );
  // A change of who steers has no note, no check and no hidden or corrected state in its line, so
  // these are constants.
  const ruder = Rudergaenger.wechselEreignisse(a.rudergaengerStart, a.rudergaenger).map(
    (einer): Ruderzeile => ({
      ...automatisch(einer),
      art: 'ruder',
      id: einer.rudergaengerId,
      aktivitaetId: a.aktivitaet.id,
      artName: Rudergaenger.ART,
      notiz: null,
      pruefung: null,
      ausgeblendet: false,
      geaendert: false,
    }),
  );
  // Grouped by kind, not by time: whoever mixes these with event lines has to sort by `geschehen`.
  return [...wechsel, ...ruder];
}

/**
 * The part that both kinds of change share. Here `nachgetragen` follows from the presence of
 * `nachgetragenAm`, whereas an event stores a flag of its own. The `as const` keeps 'nutzer' a
 * literal type; widened to string it would no longer fit `quelle` of the line.
 */
function automatisch(wechsel: Logbuch.Wechselereignis | Rudergaenger.Ruderereignis) {
  const { datum, zeit, text, nachgetragenAm, breite, laenge, positionQuelle } = wechsel;
  return {
    datum,
    zeit,
    zeitpunkt: wechsel.ab,
    geschehen: wechsel.geschehen,
    text,
    nachgetragen: !!nachgetragenAm,
    nachgetragenAm,
    hatFoto: false,
    breite,
    laenge,
    positionQuelle,
    quelle: 'nutzer' as const,
    quelleName: null,
    zeitHerkunft: wechsel.zeitHerkunft,
  };
}

/**
 * Joins the typed text and the two computed summaries with a dot between them. Empty parts drop
 * out first, so a text with one summary gives two parts and one separator, and three empty parts
 * give null instead of an empty string.
 */
function ereignisText(werte: EreignisWerte): string | null {
  const teile = [werte.text, Segeln.zusammenfassung(werte), logbuchText(werte)];
  return teile.filter(Boolean).join(' · ') || null;
}

/**
 * Reads the running measurement out of the loosely typed extra values of the event. Each value is
 * converted on its own, so one that is missing becomes null without discarding the rest.
 */
function manoeverLauf(werte: EreignisWerte): ManoeverLauf | null {
  if (werte['endeStatus'] !== 'laeuft' || werte.ausgeblendet === 'ja') return null;
  return {
    art: textOderNull(werte['endeArt']),
    startMs: zahlOderNull(werte['startMs']),
    kursVor: zahlOderNull(werte['kursVor']),
    geschwVor: zahlOderNull(werte['geschwVor']),
    mob: !!werte['mob'],
  };
}
