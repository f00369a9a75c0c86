/** A route of an activity: points that never change, and values with a history. */

import { AUSGEBLENDET } from '../../kern/regeln/ausblenden.ts';
import { type Absage, absage, hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import { alsListe, type Rohwerte, textOderNull, type Werte } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import * as Routen from './routen/index.ts';
import { hatPosition } from './routen/punkt.ts';

export interface Route extends Objekt, Partial<Planungsangaben> {
  readonly aktivitaetId: string;
  readonly fahrzeugId: string;
  readonly format: Routen.Format;
  readonly dateiName: string | null;
  readonly punkte: readonly Routen.Routenpunkt[];
  readonly laengeKm: number;
  readonly anzahlGelesen: number;
  readonly wegart?: Routen.Wegart | null;
}

/** What a planned route has and one from a file has not. */
export interface Planungsangaben {
  readonly quelle: 'here';
  readonly warnungen: readonly Routen.Planwarnung[];
  readonly geplantAm: string;
  readonly dauerMin: number | null;
  readonly fehlendeAngaben: readonly string[];
}

/**
 * Unlike those of a Route, these fields are writable: pruefeRoute adjusts some of them after
 * reading the input.
 */
export type Routenwerte = {
  bezeichnung: string;
  /** The user's own; a proposal is never stored. */
  geschwindigkeit: number | null;
  einheit: Routen.Tempoeinheit | null;
  abfahrtDatum: string | null;
  abfahrtZeit: string | null;
  wetterArt: Routen.Wetterregel['art'] | null;
  wetterAbstand: number | null;
  wetterEinheit: Routen.Wetterregel['einheit'] | null;
  notiz: string | null;
  ausgeblendet: 'ja' | 'nein';
};

export type Routenstand = Stand<Route>;

/**
 * Adds the routes to the shared list of record types, so that the name 'routen' stands for Route
 * there.
 */
declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    routen: Route;
  }
}

export const ROUTE_FEHLT = 'Diese Route wurde nicht gefunden.';
export const MAX_ROUTENNAME = 120;

export const LEERE_WERTE: Routenwerte = {
  bezeichnung: 'Route',
  geschwindigkeit: null,
  einheit: null,
  abfahrtDatum: null,
  abfahrtZeit: null,
  wetterArt: null,
  wetterAbstand: null,
  wetterEinheit: null,
  notiz: null,
  ausgeblendet: 'nein',
};

/**
 * The fields that pruefeRoute has checked one by one. Name and hiding are not among them:
 * pruefeRoute deals with those itself, and routeVerlaufFelder adds them for the history.
 */
export function routeFelder(): Feld[] {
  const einheiten = ['km', 'sm', { wert: 'h', label: 'Stunden' }];
  return [
    { key: 'geschwindigkeit', label: 'Reisegeschwindigkeit', typ: 'zahl' },
    {
      key: 'einheit',
      label: 'Einheit der Geschwindigkeit',
      typ: 'auswahl',
      optionen: Routen.EINHEITEN,
    },
    { key: 'abfahrtDatum', label: 'Abfahrt (Datum)', typ: 'datum' },
    { key: 'abfahrtZeit', label: 'Abfahrt (Uhrzeit)', typ: 'zeit' },
    {
      key: 'wetterArt',
      label: 'Wetterpunkte: Abstand nach',
      typ: 'auswahl',
      optionen: Routen.WETTER_ARTEN,
    },
    { key: 'wetterAbstand', label: 'Wetterpunkte: Abstand', typ: 'zahl' },
    { key: 'wetterEinheit', label: 'Wetterpunkte: Einheit', typ: 'auswahl', optionen: einheiten },
    { key: 'notiz', label: 'Notiz', typ: 'text' },
  ];
}

export function routeVerlaufFelder(): Feld[] {
  return [{ key: 'bezeichnung', label: 'Name', typ: 'text' }, ...routeFelder(), AUSGEBLENDET];
}

/** A record from a backup may be anything, and every page of its trip reads it. */
export function routeGelesen(route: Route): Route {
  // Drops points without a position or a finite km. Number.isFinite converts nothing, so a km
  // stored as the text "12" is dropped too.
  const punkte = alsListe(route.punkte).filter(
    (punkt): punkt is Routen.Routenpunkt =>
      hatPosition(punkt) && 'km' in punkt && Number.isFinite(punkt.km),
  );
  // An unreadable length is replaced by the km of the last point left, or by 0 when none is left.
  // An unknown format becomes 'gpx'.
  return {
    ...route,
    punkte,
    laengeKm: zahlOderNull(route.laengeKm) ?? punkte.at(-1)?.km ?? 0,
    format: Routen.FORMATE.find(({ wert }) => wert === route.format)?.wert ?? 'gpx',
    dateiName: textOderNull(route.dateiName),
  };
}

/**
 * Fills in only the keys that are missing; a key that is present wins even when its value is null.
 */
export function routenwerte(werte: Werte): Routenwerte {
  return { ...LEERE_WERTE, ...werte };
}

/**
 * Date and time are needed together; one alone is no departure.
 */
export function routeAbfahrt({ abfahrtDatum, abfahrtZeit }: Routenwerte): string | null {
  return abfahrtDatum && abfahrtZeit ? `${abfahrtDatum}T${abfahrtZeit}` : null;
}

export function routeFehler(text: string, feld = 'allgemein'): Absage {
  return absage({ [feld]: text });
}

/** Keeps only what every file system takes. */
export function gpxDateiname(titel: string, ersatz: string): string {
  // „Bozen – Verona 2/3“ loses the dash and the slash, and each run of spaces becomes one hyphen:
  // Bozen-Verona-23.gpx. If nothing is left, ersatz is the name.
  const kern = titel.replace(/[^\wÄÖÜäöüß -]+/g, '').trim();
  return `${kern.replace(/\s+/g, '-') || ersatz}.gpx`;
}

/**
 * First each field is checked for itself, then the values are adjusted, and then the rules between
 * fields are applied. The values are returned even when there are errors.
 */
export function pruefeRoute(roh: Rohwerte, jahr: number): Pruefung {
  const bezeichnungFehler = 'Bitte der Route einen Namen geben.';
  const allgemein = pruefeWerte(routeFelder(), roh, jahr, { bezeichnungFehler });
  const werte = routenwerte(allgemein.werte);
  // Hiding is not among the checked fields, so it is taken from the raw input, and only as 'ja'.
  if (roh['ausgeblendet'] === 'ja') werte.ausgeblendet = 'ja';
  // A spacing by time is reckoned in hours, whatever unit was sent along.
  if (werte.wetterArt === 'zeit') werte.wetterEinheit = 'h';
  // A unit left over without rule and distance means nothing and is cleared.
  if (!werte.wetterArt && werte.wetterAbstand === null) werte.wetterEinheit = null;
  // If a weather field could not be read, its value says nothing about the others, and regelFehler
  // would add a misleading second message.
  const regelLesbar = !Object.keys(allgemein.fehler).some((key) => key.startsWith('wetter'));
  // Later entries replace earlier ones for the same field, so the errors of the single fields come
  // last and win.
  const fehler = {
    ...(werte.bezeichnung.length > MAX_ROUTENNAME && {
      bezeichnung: `Bitte höchstens ${MAX_ROUTENNAME} Zeichen eingeben.`,
    }),
    ...(!allgemein.fehler['geschwindigkeit'] && tempoFehler(werte)),
    ...(werte.abfahrtZeit &&
      !werte.abfahrtDatum && { abfahrtDatum: 'Bitte auch das Datum der Abfahrt eingeben.' }),
    ...(regelLesbar && regelFehler(werte)),
    ...allgemein.fehler,
  };
  return { ok: !hatMeldung(fehler), werte, fehler };
}

function tempoFehler({ geschwindigkeit, einheit }: Routenwerte): Meldungen {
  // Without a speed a chosen unit does no harm.
  if (geschwindigkeit === null) return {};
  if (!einheit)
    return { einheit: 'Bitte wählen, ob die Geschwindigkeit in Knoten oder km/h gemeint ist.' };
  if (geschwindigkeit === 0)
    return { geschwindigkeit: 'Die Geschwindigkeit muss größer als 0 sein.' };
  // The limit itself still passes: 80 knots are accepted, 81 are not.
  const [grenze, wort] = einheit === 'kn' ? [80, 'Knoten'] : [300, 'km/h'];
  if (geschwindigkeit <= grenze) return {};
  return { geschwindigkeit: `Das ist sehr schnell (über ${grenze} ${wort}). Bitte prüfen.` };
}

function regelFehler({ wetterArt, wetterAbstand, wetterEinheit }: Routenwerte): Meldungen {
  // No rule at all is fine, but a distance without a rule is not.
  if (!wetterArt) {
    if (wetterAbstand === null) return {};
    return { wetterArt: 'Bitte wählen, ob der Abstand nach Entfernung oder nach Fahrzeit gilt.' };
  }
  if (wetterAbstand === null) return { wetterAbstand: 'Bitte den Abstand eingeben.' };
  if (wetterAbstand === 0) return { wetterAbstand: 'Der Abstand muss größer als 0 sein.' };
  // The unit needs no check here, since pruefeRoute has already set it to hours. Negative values
  // fall under the minimum as well.
  if (wetterArt === 'zeit') {
    return wetterAbstand < 0.1
      ? { wetterAbstand: 'Der Abstand muss mindestens 0,1 Stunden sein.' }
      : {};
  }
  if (wetterEinheit !== 'km' && wetterEinheit !== 'sm')
    return { wetterEinheit: 'Bitte km oder sm wählen.' };
  // Compared in km so that one minimum serves both units: 0.05 sm are about 0.093 km and fall
  // short of 100 m.
  const km = wetterEinheit === 'sm' ? wetterAbstand * Routen.KM_PRO_SM : wetterAbstand;
  return km < Routen.MIN_SCHRITT_KM
    ? { wetterAbstand: 'Der Abstand muss mindestens 100 m sein.' }
    : {};
}
