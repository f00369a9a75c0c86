/*
 * Looks up a place name with the search service and turns the untyped answer into a short list of
 * hits. `suchen` tidies the name, has the caller's function fetch the address from `anfrageUrl`
 * and passes the answer to `kandidaten`, which drops whatever lacks a name, country or valid
 * position. A chosen hit then goes through `kette` to give its areas from the country downwards.
 */
import { ORTSSUCHE } from '../../kern/regeln/programm/bau.ts';
import { alsListe, alsTafel, einzeilig, istTafel, type Rohwerte } from '../../kern/regeln/werte.ts';
import { runden } from '../../kern/regeln/zahl.ts';
import type { Kettenglied } from './gebiete/index.ts';

export const DIENST = ORTSSUCHE;

const MAX_TREFFER = 10;
/**
 * The order decides: the first of these parts that is filled names a hit without a name of its
 * own.
 */
const ORTSTEILE = ['city', 'town', 'village', 'hamlet', 'municipality', 'suburb', 'city_district'];

export interface Treffer {
  readonly schluessel: string;
  readonly name: string;
  /** Tells hits of the same name apart. */
  readonly label: string;
  readonly land: string;
  readonly landCode: string | null;
  readonly region: string | null;
  readonly kreis: string | null;
  readonly gemeinde: string | null;
  readonly breite: number;
  readonly laenge: number;
}

export type Suchergebnis =
  | { readonly ok: true; readonly kandidaten: Treffer[] }
  | { readonly ok: false; readonly grund: 'zukurz' | 'leer' | 'netz'; readonly text: string };

/** Never rejects: a search that fails says why. */
export async function suchen(
  suche: string,
  holeJson: (url: string) => Promise<unknown>,
): Promise<Suchergebnis> {
  const name = einzeilig(suche);
  if (name.length < 2) {
    const text = 'Bitte mindestens zwei Buchstaben des Ortsnamens eingeben.';
    return { ok: false, grund: 'zukurz', text };
  }
  // The `await` has to stay inside the `try`, or a rejected fetch would escape the `catch`. An
  // answer without usable hits is no error and ends as `leer`.
  try {
    const treffer = kandidaten(await holeJson(anfrageUrl(name)));
    if (treffer.length > 0) return { ok: true, kandidaten: treffer };
    const text = `Zu „${name}“ hat die Suche keinen Ort gefunden. Prüfe die Schreibweise oder lege den Ort ohne Prüfung an.`;
    return { ok: false, grund: 'leer', text };
  } catch {
    const text =
      'Die Ortssuche braucht Netz und ist gerade nicht erreichbar. Du kannst den Ort ohne Prüfung anlegen. Das Gebiet bleibt dann unklar, und die Prüfung kann später nachgeholt werden.';
    return { ok: false, grund: 'netz', text };
  }
}

/** The name is all that leaves the device. */
export function anfrageUrl(suche: string): string {
  const name = encodeURIComponent(einzeilig(suche));
  return `${DIENST}?format=jsonv2&addressdetails=1&limit=${MAX_TREFFER}&accept-language=de&q=${name}`;
}

export function kandidaten(antwort: unknown): Treffer[] {
  // Entries that are no objects or yield no hit become empty lists and vanish. Of equal labels the
  // first stays, as the user could not tell them apart, and the cut comes last so that duplicates
  // take no places.
  return alsListe(antwort)
    .flatMap((eintrag) => (istTafel(eintrag) && trefferAus(eintrag)) || [])
    .filter(({ label }, i, alle) => alle.findIndex((frueher) => frueher.label === label) === i)
    .slice(0, MAX_TREFFER);
}

/**
 * The order runs from large to small, and a missing level is left out. The municipality is not
 * part of the chain.
 */
export function kette({ land, landCode, region, kreis }: Treffer): Kettenglied[] {
  const glieder: Kettenglied[] = [{ ebene: 'land', name: land, code: landCode || null }];
  if (region) glieder.push({ ebene: 'region', name: region });
  if (kreis) glieder.push({ ebene: 'kreis', name: kreis });
  return glieder;
}

function trefferAus(eintrag: Rohwerte): Treffer | null {
  const adresse = alsTafel(eintrag['address']);
  const erstes = (...keys: string[]) => keys.map((key) => text(adresse[key])).find(Boolean) ?? null;
  const name = text(eintrag['name']) || erstes(...ORTSTEILE);
  const land = erstes('country');
  const breite = grad(eintrag['lat'], 90);
  const laenge = grad(eintrag['lon'], 180);
  if (!name || !land || breite === null || laenge === null) return null;
  const region = erstes('state');
  // A district named like its region, or a municipality named like the place, would only repeat
  // itself in the label, so it becomes null.
  const kreis = wennAnders(erstes('county', 'state_district'), region);
  const gemeinde = wennAnders(erstes('municipality', 'city', 'town', 'village'), name);
  return {
    schluessel: text(eintrag['osm_type']) + text(eintrag['osm_id']),
    name,
    label: [name, gemeinde, kreis, region, land].filter(Boolean).join(', '),
    land,
    landCode: erstes('country_code')?.toUpperCase() ?? null,
    region,
    kreis,
    gemeinde,
    breite,
    laenge,
  };
}

/**
 * Case is ignored, so `BAYERN` equals `Bayern`.
 */
function wennAnders(name: string | null, anderer: string | null): string | null {
  return name?.toLowerCase() === anderer?.toLowerCase() ? null : name;
}

function grad(wert: unknown, grenze: number): number | null {
  // An empty text must become NaN, because `Number('')` is 0 and would put the place on the
  // equator or the prime meridian. NaN fails the comparison below and gives null, as does 91
  // against a limit of 90.
  const zahl = Number(text(wert) || Number.NaN);
  return Math.abs(zahl) <= grenze ? runden(zahl, 5) : null;
}

function text(wert: unknown): string {
  return typeof wert === 'string' || typeof wert === 'number' ? einzeilig(wert) : '';
}
