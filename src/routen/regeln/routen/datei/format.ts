export type Format = 'gpx' | 'kml' | 'geojson';

export const FORMATE: readonly { wert: Format; label: string }[] = [
  { wert: 'gpx', label: 'GPX' },
  { wert: 'kml', label: 'KML' },
  { wert: 'geojson', label: 'GeoJSON' },
];

const ENDUNGEN: readonly [string, Format][] = [
  ['.gpx', 'gpx'],
  ['.kml', 'kml'],
  ['.geojson', 'geojson'],
  ['.json', 'geojson'],
];

/** Tells the format of a route file. What stands in it goes before what it is called. */
export function formatErkennen(text: string, dateiname: string): Format | null {
  const inhalt = ohneBom(text).trim();
  if (!inhalt) return null;
  if (inhalt.startsWith('{')) return 'geojson';
  if (/<gpx\W/i.test(inhalt)) return 'gpx';
  if (/<kml\W/i.test(inhalt)) return 'kml';
  const name = dateiname.toLowerCase();
  return ENDUNGEN.find(([endung]) => name.endsWith(endung))?.[1] ?? null;
}

/** Some programs begin their files with a byte-order mark. */
export function ohneBom(text: string): string {
  return text.startsWith('\uFEFF') ? text.slice(1) : text;
}
