/** What the planning service is asked, and how its warnings read. Names never go out. */

import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { gekuerzt, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { hatPosition, type Position } from './punkt.ts';
import { positiv, zahl } from './zahl.ts';
import { MAX_ZWISCHENZIELE } from './zwischenziele.ts';

/**
 * Positions here hold coordinates alone, because planungAnfrage builds them through nurPosition. A
 * measure that is not known has no key in fahrzeug.
 */
export interface Plananfrage {
  readonly von: Position;
  readonly nach: Position;
  readonly via: readonly Position[];
  /** Metres, kilograms and the number of axles. */
  readonly fahrzeug: Readonly<Record<string, number>>;
}

/**
 * An empty titel or grund is allowed: planungWarnungText puts a general text for the one and
 * leaves out the brackets of the other.
 */
export interface Planwarnung {
  readonly code: string;
  readonly stufe: 'kritisch' | 'hinweis';
  readonly titel: string;
  readonly grund: string;
  readonly ort: Position | null;
}

/** A missing one never stops the planning; the service then does not check it. */
export const PLAN_PFLICHT = [
  { key: 'hoehe', label: 'Höhe' },
  { key: 'breite', label: 'Breite' },
  { key: 'laenge', label: 'Länge' },
  { key: 'gesamtgewicht', label: 'Zulässiges Gesamtgewicht' },
] as const;

export const PLAN_HINWEIS =
  'Die Warnungen sind nur so gut wie die Straßendaten. Maße und Gewichte schützen dort, wo die Straßendaten die Beschränkung kennen. Achte unterwegs auf Schilder, Brücken und Tunnel. Die Verantwortung bleibt beim Fahrer.';

const OHNE_POSITION = 'braucht eine Position (Ort der Aktivität ändern, dann Position eintragen).';
const MAX_NAME_IM_LINK = 60;

/**
 * Collects all the errors instead of stopping at the first, so they can be shown together. Missing
 * measures go into fehlend and leave ok untouched.
 */
export function planungAnfrage(
  start: unknown,
  ziel: unknown,
  via: readonly unknown[],
  werte: Rohwerte,
  maxVia?: number | null,
): { ok: boolean; fehler: string[]; anfrage: Plananfrage | null; fehlend: string[] } {
  const [von, nach] = [nurPosition(start), nurPosition(ziel)];
  // Stops without a position drop out here; the shorter list is what reveals them below.
  const stationen = via.flatMap((ort) => nurPosition(ort) ?? []);
  // A caller can lower the limit but not raise it, and a maxVia of 0 stays 0.
  const grenze = Math.min(maxVia ?? MAX_ZWISCHENZIELE, MAX_ZWISCHENZIELE);
  // Only stops with a position count towards the limit: of three stops with one invalid, two
  // remain, and a limit of 2 is kept.
  const fehler = [
    !von && `Der Startort ${OHNE_POSITION}`,
    !nach && `Der Zielort ${OHNE_POSITION}`,
    stationen.length < via.length && 'Ein Zwischenziel hat keine Position.',
    stationen.length > grenze &&
      `Es sind höchstens ${pluralisiert(grenze, 'Zwischenziel', 'Zwischenziele')} möglich.`,
  ].filter((text) => text !== false);
  const { fahrzeug, fehlend } = masse(werte);
  const anfrage = von && nach && !fehler.length ? { von, nach, via: stationen, fahrzeug } : null;
  return { ok: anfrage !== null, fehler, anfrage, fehlend };
}

export function planungWarnungText({ code, stufe, titel, grund }: Planwarnung): string {
  const vorweg = stufe === 'kritisch' ? 'Achtung' : 'Hinweis';
  const warum = grund ? ` (${grund})` : '';
  switch (code) {
    case 'violatedVehicleRestriction':
      return `${vorweg}: Auf der Strecke gibt es eine Beschränkung, die zu deinem Fahrzeug nicht passt (zum Beispiel eine Brücke, die niedriger ist als dein Fahrzeug, oder eine Gewichtsgrenze). Prüfe die Stelle.${warum}`;
    case 'violatedBlockedRoad':
      return `${vorweg}: Ein Teil der Strecke ist gesperrt.`;
    case 'currentWeightExceedsLimit':
      return `${vorweg}: Das Gewicht des Fahrzeugs ist größer als die Grenze auf einem Abschnitt.`;
    default:
      return `${vorweg}: ${titel || 'Hinweis des Routen-Dienstes'}${warum}`;
  }
}

/** Opens a goal in a navigation application of the device. */
export function navigationsLink(
  breite: unknown,
  laenge: unknown,
  name?: string | null,
): string | null {
  // The arguments are unknown, so this check ensures that only numbers within range enter the
  // link.
  if (!hatPosition({ breite, laenge })) return null;
  // Shortening comes before encoding, since a cut afterwards could split a sequence such as
  // %C3%BC.
  const titel = name ? `(${encodeURIComponent(gekuerzt(name, MAX_NAME_IM_LINK))})` : '';
  return `geo:${breite},${laenge}?q=${breite},${laenge}${titel}`;
}

/**
 * Copies the two coordinates into a new object, which leaves a name or any other field behind.
 */
export function nurPosition(ort: unknown): Position | null {
  return hatPosition(ort) ? { breite: ort.breite, laenge: ort.laenge } : null;
}

function masse(werte: Rohwerte) {
  const fahrzeug: Record<string, number> = {};
  const fehlend: string[] = [];
  for (const { key, label } of PLAN_PFLICHT) {
    const wert = positiv(werte[key]);
    if (wert) fahrzeug[key] = wert;
    else fehlend.push(label);
  }
  // Axles are optional and never reported as missing. The comparison precedes the rounding, so 0.6
  // is left out rather than sent as 1, and 2.4 becomes 2.
  const achsen = zahl(werte['achsen']) ?? 0;
  if (achsen >= 1) fahrzeug['achsen'] = Math.round(achsen);
  return { fahrzeug, fehlend };
}
