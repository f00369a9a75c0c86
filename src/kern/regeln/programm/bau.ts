/**
 * The settings of the build, empty or a default when it was built without. They are Vite's environment
 * values: set in the environment of the build or in a file `.env.local`.
 */

/** Where the newest version of the Android app is named: the address of a JSON file. */
export const VERSIONSDATEI = import.meta.env.VITE_VERSIONSDATEI ?? '';

/** What the address of every new version's package begins with: https, with a slash at its end. */
export const LINK_ANFANG = import.meta.env.VITE_LINK_ANFANG ?? '';

/** The search endpoint of a geocoder that answers as Nominatim does; the public one by default. */
export const ORTSSUCHE =
  import.meta.env.VITE_ORTSSUCHE || 'https://nominatim.openstreetmap.org/search';
/** The map service that searches for workshops; it must answer `/search?query=…`. */
export const KARTENSUCHE = import.meta.env.VITE_KARTENSUCHE || 'https://www.openstreetmap.org';

/** The services for weather and for waves and water level; both must answer as Open-Meteo does. */
export const WETTERDIENST = import.meta.env.VITE_WETTERDIENST || 'https://api.open-meteo.com';
export const MEERDIENST = import.meta.env.VITE_MEERDIENST || 'https://marine-api.open-meteo.com';

/**
 * The account service of a device that has no address of its own. The default leads nowhere; an
 * address relative to the page fits whatever server the page comes from.
 */
export const KONTODIENST = vollstaendig(
  import.meta.env.VITE_KONTODIENST || 'https://konto.drovalin.invalid',
);

/** The servers of the street tiles and of the sea marks, and where their attributions lead. */
export const KACHELSERVER = import.meta.env.VITE_KACHELSERVER || 'https://tile.openstreetmap.org';
export const KACHEL_NACHWEIS =
  import.meta.env.VITE_KACHEL_NACHWEIS || 'https://www.openstreetmap.org/copyright';
export const SEEZEICHENSERVER =
  import.meta.env.VITE_SEEZEICHENSERVER || 'https://tiles.openseamap.org';
export const SEEZEICHEN_NACHWEIS =
  import.meta.env.VITE_SEEZEICHEN_NACHWEIS || 'https://www.openseamap.org';

function vollstaendig(adresse: string): string {
  return adresse.startsWith('.') ? new URL(adresse, location.href).href : adresse;
}
