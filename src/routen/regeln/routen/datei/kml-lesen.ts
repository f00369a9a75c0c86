import { type Geometrie, type Wegpunkt, wegpunkt } from '../punkt.ts';
import { dekodiert, elemente, elementText, ohneKommentare } from './xml.ts';

type Weg = { art: 'linie' | 'aufzeichnung'; punkte: Wegpunkt[] };

/** KML knows no routes: its lines and recorded tracks are tracks, its points are marks. */
export function kmlLesen(datei: string): Geometrie {
  const text = ohneKommentare(datei);
  const wege: Weg[] = [];
  const marken: Wegpunkt[] = [];
  for (const { inhalt } of elemente(text, 'Placemark')) {
    wege.push({ art: 'linie', punkte: linienpunkte(inhalt) });
    wege.push({ art: 'aufzeichnung', punkte: aufgezeichnetePunkte(inhalt) });
    const name = elementText(inhalt, 'name');
    for (const stelle of elemente(inhalt, 'Point')) {
      const [punkt] = koordinaten(stelle.inhalt, name);
      if (punkt) marken.push(punkt);
    }
  }
  return { name: dokumentname(text), route: [], spur: aneinandergehaengt(wege), marken };
}

function linienpunkte(placemark: string): Wegpunkt[] {
  const punkte: Wegpunkt[] = [];
  for (const { inhalt } of elemente(placemark, 'LineString')) {
    for (const punkt of koordinaten(inhalt)) punkte.push(punkt);
  }
  return punkte;
}

function aufgezeichnetePunkte(placemark: string): Wegpunkt[] {
  const punkte: Wegpunkt[] = [];
  for (const { inhalt } of elemente(placemark, 'gx:coord')) {
    const [laenge, breite] = dekodiert(inhalt).split(' ');
    const punkt = wegpunkt(breite, laenge);
    if (punkt) punkte.push(punkt);
  }
  return punkte;
}

/**
 * Some programs write a recording twice, with its times and as a line: read one behind the other it
 * would be twice as long. A line that comes again as a line is another round.
 */
function aneinandergehaengt(wege: readonly Weg[]): Wegpunkt[] {
  const ersteArt = new Map<string, Weg['art']>();
  return wege.flatMap(({ art, punkte }) => {
    const verlauf = JSON.stringify(punkte);
    const erste = ersteArt.get(verlauf) ?? art;
    ersteArt.set(verlauf, erste);
    return art === erste ? punkte : [];
  });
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
