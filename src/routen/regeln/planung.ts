/** What planning a route starts from. Only road vehicles are planned for. */
import type { Benannt } from '../../aktivitaeten/regeln/aktivitaet.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import type { Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import { type Ortstand, positionVon, standVon } from '../../orte/regeln/saetze.ts';
import type { Planort } from './ort.ts';
import * as Routen from './routen/index.ts';

/**
 * Told apart by moeglich: only after checking it can the stops, the errors and the request be
 * read.
 */
export type Planung = KeinePlanung | Strassenplanung;

interface Planungsgrundlage {
  readonly welt: Welt;
  readonly start: Planort | null;
  readonly ziel: Planort | null;
  /** Why nothing is planned on the water, and the link to the goal that is offered instead. */
  readonly grund: string | null;
  readonly navi: { readonly link: string; readonly name: string } | null;
}

export interface KeinePlanung extends Planungsgrundlage {
  readonly moeglich: false;
}

export interface Strassenplanung extends Planungsgrundlage {
  readonly moeglich: true;
  readonly via: readonly Planort[];
  readonly maxVia: number;
  /** The vehicle's, and the labels of the measures that it lacks. */
  readonly werte: Werte;
  readonly fehlend: readonly string[];
  /** What stops the planning; there is a request only without any. */
  readonly fehler: readonly string[];
  readonly anfrage: Routen.Plananfrage | null;
}

export const KEINE_PLANUNG = 'Für dieses Fahrzeug gibt es keine Routenplanung.';

/**
 * Off the road it ends early with keinePlanung. On the road it gathers start, stops and goal with
 * their positions and lets planungAnfrage check them against the values of the vehicle.
 */
export function planungVon(a: AktivitaetGeladen, orte: readonly Ortstand[], werte: Werte): Planung {
  const planort = ({ id, name }: Benannt): Planort => {
    const position = positionVon(standVon(orte, id)?.aktuell.werte ?? {});
    // The nulls come first so that a position found for the place overwrites them. A place without
    // one is kept, because its name is still needed.
    return { id, name, breite: null, laenge: null, ...position };
  };
  const { welt } = a.fahrzeug;
  const start = a.startOrt && planort(a.startOrt);
  const ziel = a.zielOrt && planort(a.zielOrt);
  if (welt !== 'land') return keinePlanung(welt, start, ziel, 'das Ziel');
  const { vonDatum, bisDatum } = a.aktuell.werte;
  const via = a.zwischenziele.map(planort);
  // The limit of stops depends on the dates of the trip, and so does the text that explains it
  // below.
  const maxVia = Routen.maxZwischenziele(vonDatum, bisDatum);
  const { anfrage, fehlend, ...geprueft } = Routen.planungAnfrage(start, ziel, via, werte, maxVia);
  const grenze = Routen.zwischenzielGrenzeText(via.length, vonDatum, bisDatum);
  // The general message about too many stops gives way to the one that fits the dates. It is
  // recognised by its opening words, so both wordings must change together. Without a text from
  // zwischenzielGrenzeText the general message stays.
  const fehler = geprueft.fehler.map(
    (text) => (text.startsWith('Es sind höchstens') && grenze) || text,
  );
  const grundlage = { welt, start, ziel, grund: null, navi: null };
  return { ...grundlage, moeglich: true, via, maxVia, werte, fehlend, fehler, anfrage };
}

/**
 * dasZiel is put into the sentence for the user, so that the same text serves a whole trip and a
 * single day.
 */
export function keinePlanung(
  welt: Welt,
  start: Planort | null,
  ziel: Planort | null,
  dasZiel: 'das Ziel' | 'das Ziel dieses Tages',
): KeinePlanung {
  const grundlage = { moeglich: false, welt, start, ziel } as const;
  // Only on the water is there a reason and a link; other kinds of vehicle get neither.
  if (welt !== 'wasser') return { ...grundlage, grund: null, navi: null };
  // Without a goal, or without a link for it, navi is null while the reason is still given.
  const link = ziel && Routen.navigationsLink(ziel.breite, ziel.laenge, ziel.name);
  return {
    ...grundlage,
    grund: `Für Wasserfahrzeuge plant Drovalin keine Route. Du kannst ${dasZiel} in einer Navigations-App deines Geräts öffnen.`,
    navi: link ? { link, name: ziel.name } : null,
  };
}
