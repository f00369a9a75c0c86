/** Fetched weather as the device keeps it, and whether it still fits what is planned. */
import type { Dokument } from '../../kern/regeln/saetze.ts';
import type { GueltigeRoute } from './ansicht.ts';
import { routeAbfahrt } from './route.ts';
import * as Routen from './routen/index.ts';
import { hatPosition } from './routen/punkt.ts';

/** What the weather was fetched for. */
export interface Wetterauftrag {
  readonly abfahrt: string;
  readonly geschwindigkeitKmh: number;
  readonly regel?: Routen.Wetterregel;
  readonly messpunkte: readonly Routen.Messpunkt[];
  readonly mitMeer: boolean;
  readonly windEinheit: Routen.Tempoeinheit;
}

export interface Wetterdokument extends Dokument, Wetterauftrag {
  readonly abgerufenAm: string;
  /** One for each point, cut to the hours around the arrival there. */
  readonly antworten: readonly Routen.Punktantwort[];
}

export interface Wetterstand
  extends Pick<Wetterdokument, 'abgerufenAm' | 'abfahrt' | 'mitMeer' | 'windEinheit'> {
  readonly ok: true;
  /** It was fetched for the route as it stands. */
  readonly aktuell: boolean;
  readonly versatzMin: number;
  readonly zeilen: readonly Routen.Wetterzeile[];
  readonly schwerste: Routen.Schwerste;
  readonly vergleich: readonly { versatzMin: number; schwerste: Routen.Schwerste }[];
}

/** The departures that are compared, in minutes from the planned one. */
const VERGLEICH_VERSATZ = [-120, -60, 0, 60, 120];

export function wetterDokId(routeId: string) {
  return `wetter-${routeId}` as const;
}

export function etappeWetterDokId(abschnittId: string) {
  return `wetter-etappe-${abschnittId}` as const;
}

/** A document from a backup may be anything; what cannot be read counts as not fetched. */
export function istWetterdokument(dok: Dokument | null): dok is Wetterdokument {
  if (!dok) return false;
  const { messpunkte, antworten, abfahrt } = dok;
  const listen =
    Array.isArray(messpunkte) && messpunkte.every(hatPosition) && Array.isArray(antworten);
  return listen && Routen.zeitMs(String(abfahrt)) !== null;
}

export function ausgewertet(dok: Wetterdokument, versatzMin: number) {
  const abfahrtMs = Routen.zeitMs(dok.abfahrt) ?? 0;
  return Routen.auswerten(dok.messpunkte, abfahrtMs, versatzMin, dok.antworten, dok.mitMeer);
}

export function wetterstandAus(
  dok: Wetterdokument,
  route: GueltigeRoute,
  versatzMin: number,
): Wetterstand {
  const { abgerufenAm, abfahrt, mitMeer, windEinheit } = dok;
  return {
    ...{ ok: true, abgerufenAm, abfahrt, mitMeer, windEinheit, versatzMin },
    ...ausgewertet(dok, versatzMin),
    aktuell: wetterAktuell(dok, route),
    vergleich: VERGLEICH_VERSATZ.map((minuten) => ({
      versatzMin: minuten,
      schwerste: ausgewertet(dok, minuten).schwerste,
    })),
  };
}

export function geholtFuer(
  dok: Wetterdokument,
  abfahrt: string | null,
  kmh: number | null,
  regel: Routen.Wetterregel,
): boolean {
  const gleichSchnell = kmh !== null && Math.abs(kmh - dok.geschwindigkeitKmh) < 0.001;
  return dok.abfahrt === abfahrt && gleichSchnell && sameRegel(dok.regel, regel);
}

export function routenKmh({ werte }: GueltigeRoute): number | null {
  return Routen.geschwindigkeitKmh(werte.geschwindigkeit, werte.einheit);
}

function wetterAktuell(dok: Wetterdokument, route: GueltigeRoute): boolean {
  const dieselbe = dok['routeId'] === route.id && dok['laengeKm'] === route.laengeKm;
  return (
    dieselbe && geholtFuer(dok, routeAbfahrt(route.werte), routenKmh(route), route.wetterRegel)
  );
}

function sameRegel(a: Routen.Wetterregel | undefined, b: Routen.Wetterregel): boolean {
  return a?.art === b.art && a.abstand === b.abstand && a.einheit === b.einheit;
}
