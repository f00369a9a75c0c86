/*
 * Reads GPX by searching the text for elements, after comments are taken out so that a point
 * inside one does not count. The points of several routes are joined in file order, and so are
 * those of several tracks.
 */
import { type Geometrie, type Wegpunkt, wegpunkt } from '../punkt.ts';
import { attributLeser, elemente, elementText, ersterInhalt, ohneKommentare } from './xml.ts';

const breite = attributLeser('lat');
const laenge = attributLeser('lon');

/** The author of a file has a name of his own, and it stands behind that of the route. */
const AB_AUTOR = /<author(?!\w).*/is;

export function gpxLesen(datei: string): Geometrie {
  const text = ohneKommentare(datei);
  return {
    name: routenname(text),
    route: punkte(text, 'rtept'),
    spur: punkte(text, 'trkpt'),
    marken: punkte(text, 'wpt'),
  };
}

function routenname(text: string): string | null {
  for (const ebene of ['metadata', 'rte', 'trk']) {
    // Metadata that names only its author has no name left after the cut, so the search moves on
    // to rte and then trk.
    const name = elementText(ersterInhalt(text, ebene).replace(AB_AUTOR, ''), 'name');
    if (name) return name;
  }
  return null;
}

function punkte(text: string, element: string): Wegpunkt[] {
  const gelesen: Wegpunkt[] = [];
  for (const { attribute, inhalt } of elemente(text, element)) {
    const punkt = wegpunkt(breite(attribute), laenge(attribute), elementText(inhalt, 'name'));
    if (punkt) gelesen.push(punkt);
  }
  return gelesen;
}
