/*
 * Leads the text of a file through fixed steps: size, format, reader, choice of way, names from
 * marks, preparation of the points. The readers share one result type, so the steps after them do
 * not depend on the format. A step that finds nothing usable ends in a Lesefehler with a message,
 * and callers tell both results apart by ok.
 */
import type { Geometrie, Routenpunkt, Wegpunkt } from '../punkt.ts';
import { punkteAufbereiten } from '../strecke.ts';
import { FORMATE, type Format, formatErkennen, ohneBom } from './format.ts';
import { geojsonLesen } from './geojson-lesen.ts';
import { gpxLesen } from './gpx-lesen.ts';
import { kmlLesen } from './kml-lesen.ts';
import { nachMarkenBenennen } from './marken.ts';

/** Where the way comes from: route points, a track or line, or marks in file order. */
export type Wegart = 'route' | 'spur' | 'wegpunkte';

export type GeleseneRoute = {
  ok: true;
  format: Format;
  wegart: Wegart;
  name: string | null;
  punkte: Routenpunkt[];
  /** Measured on all points of the file, before thinning. */
  laengeKm: number;
  /**
   * Counts the points of the chosen way before thinning, so it can be larger than the length of
   * punkte.
   */
  anzahlGelesen: number;
  hinweise: string[];
};

export type Lesefehler = { ok: false; fehler: string };

type Weg = { wegart: Wegart; punkte: Wegpunkt[]; marken: Wegpunkt[]; hinweise: string[] };

/**
 * Counted in UTF-16 units of the text, not in bytes on disk.
 */
export const MAX_DATEI_ZEICHEN = 20 * 1024 * 1024;
export const ZU_GROSS = 'Die Datei ist zu groß (über 20 MB).';

const LESER: Record<Format, (text: string) => Geometrie> = {
  gpx: gpxLesen,
  kml: kmlLesen,
  geojson: geojsonLesen,
};

/** Reads a GPX, KML or GeoJSON file that a navigation or map application wrote. Never throws. */
export function lesen(
  datei: string | null | undefined,
  dateiname = '',
): GeleseneRoute | Lesefehler {
  const text = ohneBom(datei ?? '');
  if (text.length > MAX_DATEI_ZEICHEN) return fehler(ZU_GROSS);
  const format = formatErkennen(text, dateiname);
  if (!format) {
    return fehler(
      'Dieses Format kenne ich nicht. Drovalin liest Routen als GPX, KML oder GeoJSON.',
    );
  }
  const geometrie = geometrieLesen(text, format);
  if (!geometrie) {
    const label = FORMATE.find(({ wert }) => wert === format)?.label;
    return fehler(`Die Datei lässt sich nicht lesen. Ist es wirklich eine ${label}-Datei?`);
  }
  const weg = wegWaehlen(geometrie);
  if (!weg) return fehler('In der Datei steht keine Route mit mindestens zwei Punkten.');
  // Marks are matched against all points that were read; only then does punkteAufbereiten supply
  // punkte and laengeKm.
  return {
    ok: true,
    format,
    wegart: weg.wegart,
    name: geometrie.name,
    ...punkteAufbereiten(nachMarkenBenennen(weg.punkte, weg.marken)),
    anzahlGelesen: weg.punkte.length,
    hinweise: weg.hinweise,
  };
}

function geometrieLesen(text: string, format: Format): Geometrie | null {
  // A reader may throw, as JSON.parse does on broken text. The null lets lesen answer with a
  // message that names the format.
  try {
    return LESER[format](text);
  } catch {
    return null;
  }
}

/** A planned route goes before a recorded track, and both before single marks. */
function wegWaehlen({ route, spur, marken }: Geometrie): Weg | null {
  // One point is no way: a file with one route point and a track of two or more points gives the
  // track.
  if (route.length >= 2) {
    const hinweise = spur.length
      ? ['Die Datei enthält Route und Spur. Übernommen wurde die Route.']
      : [];
    return { wegart: 'route', punkte: route, marken, hinweise };
  }
  if (spur.length >= 2) return { wegart: 'spur', punkte: spur, marken, hinweise: [] };
  if (marken.length >= 2) {
    const hinweis =
      'Die Datei enthält nur Wegpunkte. Sie bilden in der Reihenfolge der Datei die Route.';
    // The marks are the way itself here, so none are handed on to name its points.
    return { wegart: 'wegpunkte', punkte: marken, marken: [], hinweise: [hinweis] };
  }
  return null;
}

function fehler(text: string): Lesefehler {
  return { ok: false, fehler: text };
}
