import { type Geometrie, type Wegpunkt, wegpunkt } from './punkt.ts';
import { dekodiert, elemente, elementText, ohneKommentare } from './xml.ts';

/** KML knows no routes: its lines and recorded tracks are tracks, its points are marks. */
export function kmlLesen(datei: string): Geometrie {
  const text = ohneKommentare(datei);
  const spur: Wegpunkt[] = [];
  const marken: Wegpunkt[] = [];
  for (const { inhalt } of elemente(text, 'Placemark')) {
    for (const linie of elemente(inhalt, 'LineString')) {
      for (const punkt of koordinaten(linie.inhalt)) spur.push(punkt);
    }
    for (const stelle of elemente(inhalt, 'gx:coord')) {
      const [laenge, breite] = dekodiert(stelle.inhalt).split(' ');
      const punkt = wegpunkt(breite, laenge);
      if (punkt) spur.push(punkt);
    }
    const name = elementText(inhalt, 'name');
    for (const stelle of elemente(inhalt, 'Point')) {
      const [punkt] = koordinaten(stelle.inhalt, name);
      if (punkt) marken.push(punkt);
    }
  }
  return { name: dokumentname(text), route: [], spur, marken };
}

/** The name before the first placemark is that of the document or folder. */
function dokumentname(text: string): string | null {
  const ende = text.search(/<Placemark(?!\w)/i);
  return elementText(ende === -1 ? text : text.slice(0, ende), 'name') || null;
}

/** The valid positions of a `coordinates` text: tuples of longitude, latitude and height. */
function* koordinaten(inhalt: string, name?: string): Generator<Wegpunkt> {
  for (const [tupel] of elementText(inhalt, 'coordinates').matchAll(/\S+/g)) {
    const [laenge, breite] = tupel.split(',');
    const punkt = wegpunkt(breite, laenge, name);
    if (punkt) yield punkt;
  }
}
