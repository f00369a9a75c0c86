/*
 * Goes backwards: for each pixel of the straight sheet it works out the place on the photo and
 * mixes the colour there, so the result has no holes. The corners must run around the sheet, a to
 * b along the top and d to c along the bottom. The photo is only read.
 */
import type { Ecken, Punkt } from './blattecken.ts';
import type { Bild } from './dokumentbereich.ts';

/** The sheet with these corners as it would lie straight before the lens, in red, green, blue, alpha. */
export function entzerrt(bild: Bild, ecken: Ecken) {
  const [a, b, c, d] = ecken;
  // Opposite sides differ in a slanted photo, so their mean counts: 400 above and 380 below give
  // 390.
  const width = Math.round((laenge(a, b) + laenge(d, c)) / 2);
  const height = Math.round((laenge(a, d) + laenge(b, c)) / 2);
  const data = new Uint8ClampedArray(width * height * 4);
  const ort = abbildung(ecken, width, height);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      // A pixel's centre lies half a pixel inside it, while mischen counts from centre to centre.
      const [qx, qy] = ort(x + 0.5, y + 0.5);
      mischen(bild, qx - 0.5, qy - 0.5, data, (y * width + x) * 4);
    }
  }
  return { data, width, height };
}

/** Where on the photo a point of the straight sheet lies: the projection that keeps all lines straight. */
function abbildung([a, b, c, d]: Ecken, breite: number, hoehe: number) {
  const [dx1, dy1] = [b[0] - c[0], b[1] - c[1]];
  const [dx2, dy2] = [d[0] - c[0], d[1] - c[1]];
  // Both are 0 for a parallelogram; then g and h are 0 too, and w stays 1 everywhere.
  const [sx, sy] = [a[0] - b[0] + c[0] - d[0], a[1] - b[1] + c[1] - d[1]];
  const nenner = dx1 * dy2 - dx2 * dy1;
  const g = (sx * dy2 - dx2 * sy) / nenner;
  const h = (dx1 * sy - sx * dy1) / nenner;
  return (x: number, y: number): Punkt => {
    const [u, v] = [x / breite, y / hoehe];
    const w = g * u + h * v + 1;
    const px = a[0] + (b[0] - a[0] + g * b[0]) * u + (d[0] - a[0] + h * d[0]) * v;
    const py = a[1] + (b[1] - a[1] + g * b[1]) * u + (d[1] - a[1] + h * d[1]) * v;
    return [px / w, py / w];
  };
}

/** The colour between four pixels. */
function mischen(bild: Bild, x: number, y: number, ziel: Uint8ClampedArray, ab: number): void {
  const { data, width, height } = bild;
  // Stops one short of the edge so that a right neighbour exists: at width 100, x = 99.4 gives x0
  // = 98 and fx = 1, which is the last pixel.
  const x0 = Math.min(width - 2, Math.max(0, Math.floor(x)));
  const y0 = Math.min(height - 2, Math.max(0, Math.floor(y)));
  const fx = Math.min(1, Math.max(0, x - x0));
  const fy = Math.min(1, Math.max(0, y - y0));
  const oben = (y0 * width + x0) * 4;
  const unten = oben + width * 4;
  for (let farbe = 0; farbe < 4; farbe++) {
    const bei = (i: number) => data[i + farbe] ?? 0;
    const o = bei(oben) + fx * (bei(oben + 4) - bei(oben));
    const u = bei(unten) + fx * (bei(unten + 4) - bei(unten));
    ziel[ab + farbe] = o + fy * (u - o);
  }
}

function laenge([ax, ay]: Punkt, [bx, by]: Punkt): number {
  return Math.hypot(bx - ax, by - ay);
}
