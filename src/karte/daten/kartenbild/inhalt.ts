/*
 * Paints the content of a map picture over its background: route, track pieces, badges, title,
 * credit and scale bar. The exported function turns positions into pixels of the section and hands
 * them to small helpers that share one canvas context. What is drawn later covers what came
 * before, so the order of calls decides what stays visible. The helpers leave their font, colours
 * and alignment behind, while the text baseline is set once at the start and holds for every text.
 */
import { zahlMit } from '../../../kern/regeln/hilfen/index.ts';
import { ortAussehen, ROUTENFARBE, WEGFARBE } from '../../regeln/aussehen.ts';
import * as Bild from '../../regeln/kartenbild.ts';
import type { Stift } from './hintergrund.ts';

const SCHRIFT = '"Atkinson Hyperlegible Next Variable", system-ui, sans-serif';
const TINTE = '#14212c';
const RAND = 12;

/** Lines, badges and labels, large enough to be read when the picture is printed a page wide. */
export function inhaltZeichnen(
  stift: Stift,
  ausschnitt: Bild.Bildausschnitt,
  { titel, route, wegStuecke = [], planOrte = [], marker = [] }: Bild.Bildinhalt,
  nachweis: string,
): void {
  const ort = (breite: number, laenge: number) => Bild.imBild(ausschnitt, breite, laenge);
  const pfad = (punkte: NonNullable<typeof route>) => punkte.map((punkt) => ort(...punkt));
  stift.textBaseline = 'middle';
  // The route is 7 px wide and the track above it 5 px, so where both coincide the route still
  // shows as a 1 px edge on either side.
  if (route) linie(stift, pfad(route), ROUTENFARBE, 7);
  for (const stueck of wegStuecke) linie(stift, pfad(stueck), WEGFARBE, 5);
  for (const marke of marker) abzeichen(stift, ort(marke.breite, marke.laenge), marke, 16);
  // Drawn after the other markers and larger than them, so a planned place covers a marker at the
  // same spot.
  for (const geplant of planOrte) {
    abzeichen(stift, ort(geplant.breite, geplant.laenge), ortAussehen(geplant), 19);
  }
  if (titel) schild(stift, titel, 28, 'left', RAND);
  // The plate is 16 * 1.6 = 25.6 px high, so an offset of 26 lets it end at the lower margin.
  if (nachweis) schild(stift, nachweis, 16, 'right', ausschnitt.hoehe - RAND - 26);
  massstab(stift, ausschnitt);
}

function linie(
  stift: Stift,
  punkte: readonly (readonly [number, number])[],
  farbe: string,
  dicke: number,
): void {
  stift.beginPath();
  // On an empty path the first lineTo only sets the starting point, so the first place needs no
  // moveTo. An empty list draws nothing.
  for (const punkt of punkte) stift.lineTo(...punkt);
  stift.lineJoin = 'round';
  stift.lineCap = 'round';
  stift.strokeStyle = farbe;
  stift.lineWidth = dicke;
  stift.stroke();
}

function abzeichen(
  stift: Stift,
  [x, y]: readonly [number, number],
  { symbol, farbe }: Pick<Bild.Bildmarke, 'symbol' | 'farbe'>,
  radius: number,
): void {
  const scheibe = (r: number, fuellung: string) => {
    stift.beginPath();
    stift.arc(x, y, r, 0, 2 * Math.PI);
    stift.fillStyle = fuellung;
    stift.fill();
  };
  // The white disc has to come first: the coloured one covers all but a ring of 3 px, which sets
  // the badge off from lines and map.
  scheibe(radius + 3, '#ffffff');
  scheibe(radius, farbe);
  // At radius 16 a single character gets 20 px and a longer symbol 14.4 px. The last argument of
  // fillText then squeezes whatever is still wider than 28 px.
  stift.font = `700 ${radius * (symbol.length > 1 ? 0.9 : 1.25)}px ${SCHRIFT}`;
  stift.textAlign = 'center';
  stift.fillStyle = '#ffffff';
  stift.fillText(symbol, x, y + 1, radius * 1.75);
}

/** A text on white, at the left or the right edge. */
function schild(stift: Stift, text: string, px: number, seite: 'left' | 'right', oben: number) {
  const luft = px * 0.4;
  const platz = stift.canvas.width - 2 * RAND;
  stift.font = `600 ${px}px ${SCHRIFT}`;
  // Measuring depends on the font set just before. Text too long for the picture limits the plate
  // to the space between the margins and is squeezed into it, not cut off.
  const breite = Math.min(platz, stift.measureText(text).width + 2 * luft);
  const links = seite === 'left' ? RAND : RAND + platz - breite;
  stift.fillStyle = 'rgb(255 255 255 / 90%)';
  stift.fillRect(links, oben, breite, px * 1.6);
  stift.fillStyle = TINTE;
  stift.textAlign = 'left';
  stift.fillText(text, links + luft, oben + px * 0.85, breite - 2 * luft);
}

function massstab(stift: Stift, ausschnitt: Bild.Bildausschnitt): void {
  const { km, px } = Bild.massstab(ausschnitt);
  const unten = ausschnitt.hoehe - RAND;
  // The plate is 28.8 px high and starts 34 px above the margin, so it ends just above the bar.
  schild(stift, km < 1 ? zahlMit(km * 1000, 'm') : zahlMit(km, 'km'), 18, 'left', unten - 34);
  // Filled with the ink colour that the plate's text has left in the context, so this has to
  // follow that call.
  stift.fillRect(RAND, unten - 5, px, 5);
}
