/*
 * Draws how far and in which direction the vehicle lies from the centre of its watch, as a square
 * SVG with north at the top. Distance and bearing come from the rules, and one scale serves the
 * circle and the vehicle alike. Without a fix only the circle, its centre and the N are drawn.
 */
import * as Wache from '../../regeln/wache/index.ts';

const SVG = 'http://www.w3.org/2000/svg';
const SEITE = 260;
const MITTE = SEITE / 2;
const RAND = 12;

/** Centre, radius and vehicle, north up. */
export function wacheBild(
  { wachepos, radius }: Wache.Bewacht<Pick<Wache.Wachstand, 'wachepos' | 'radius'>>,
  fix: Wache.Ort | null,
): SVGSVGElement {
  const strecke = [wachepos.breite, wachepos.laenge, fix?.breite ?? 0, fix?.laenge ?? 0] as const;
  const d = fix ? Wache.meter(...strecke) : 0;
  const richtung = fix ? (Wache.richtungGrad(...strecke) * Math.PI) / 180 : 0;
  // The larger of radius and distance, plus 15 %, fills the space from centre to margin. With
  // radius 20 and distance 80 that is 118 / 92, about 1.28 units per metre: the circle shrinks to
  // 26 and the vehicle lies 103 from the centre, still in the picture.
  const masstab = (MITTE - RAND) / (Math.max(radius, d) * 1.15);
  const x = MITTE + Math.sin(richtung) * d * masstab;
  // Minus, because y grows downwards in SVG: bearing 0 must lead up.
  const y = MITTE - Math.cos(richtung) * d * masstab;
  const bild = element('svg', {
    viewBox: `0 0 ${SEITE} ${SEITE}`,
    class: 'wache-bild',
    role: 'img',
    'aria-label': `Lage zum Mittelpunkt: ${Wache.abstandText(d)}, Radius ${radius} m`,
  });
  const norden = element('text', { x: MITTE, y: 14, 'text-anchor': 'middle', 'font-size': 14 });
  norden.textContent = 'N';
  bild.append(
    element('circle', { class: 'wache-radius', cx: MITTE, cy: MITTE, r: radius * masstab }),
    element('circle', { class: 'wache-mitte', cx: MITTE, cy: MITTE, r: 5 }),
    ...(fix
      ? [
          element('line', { class: 'wache-weg', x1: MITTE, y1: MITTE, x2: x, y2: y }),
          element('circle', { class: 'wache-hier', cx: x, cy: y, r: 7 }),
        ]
      : []),
    norden,
  );
  return bild;
}

function element<N extends keyof SVGElementTagNameMap>(
  name: N,
  merkmale: Record<string, string | number>,
): SVGElementTagNameMap[N] {
  // An element made without the SVG namespace would not be drawn.
  const neu = document.createElementNS(SVG, name);
  for (const [merkmal, wert] of Object.entries(merkmale)) neu.setAttribute(merkmal, String(wert));
  return neu;
}
