/*
 * Holds the one-pass thinning to a direct recursive one that starts again for each tolerance. Both
 * get the same generated way, and the kept points must agree in value and order. Two further cases
 * cover the limits: a way that just fits, and more named points than there is room for.
 */
import { expect, test } from 'vitest';
import { MAX_PUNKTE, vereinfachen, type Wegpunkt } from './index.ts';

/** A wandering way that always comes out the same. */
function irrweg(anzahl: number, benannt: (nummer: number) => boolean = () => false): Wegpunkt[] {
  let saat = 4711;
  let richtung = 0;
  // This one object is moved on at each step, so the list needs copies; otherwise all its entries
  // would end up as the last position.
  const punkt = { breite: 53, laenge: 9 };
  return Array.from({ length: anzahl }, (_, nummer) => {
    // The product stays below 2^53, so the sequence is exact and the same in each run. Each turn
    // is at most 0.4 radians either way.
    saat = (saat * 48271) % 2147483647;
    richtung += (saat / 2147483647 - 0.5) * 0.8;
    punkt.breite += Math.cos(richtung) * 0.0003;
    punkt.laenge += Math.sin(richtung) * 0.0005;
    return benannt(nummer) ? { ...punkt, name: `P${nummer}` } : { ...punkt };
  });
}

/** The textbook way: thin the whole list anew with every tolerance until few enough are left. */
function schulbuch(punkte: Wegpunkt[], maxAnzahl: number): Wegpunkt[] {
  const breite = punkte.reduce((s, p) => s + p.breite, 0) / punkte.length;
  const jeGrad = 111.32 * Math.cos((breite * Math.PI) / 180);
  const eben = punkte.map((p) => ({ x: p.laenge * jeGrad, y: p.breite * 110.574 }));
  const abstand = (i: number, a: number, b: number) => {
    const [p, q, r] = [eben[i], eben[a], eben[b]];
    if (!p || !q || !r) throw new Error('no such point');
    const [dx, dy] = [r.x - q.x, r.y - q.y];
    // When both ends coincide, the divisor 1 avoids 0 / 0 and the distance is measured to that
    // shared point.
    const anteil = ((p.x - q.x) * dx + (p.y - q.y) * dy) / (dx * dx + dy * dy || 1);
    const t = Math.max(0, Math.min(1, anteil));
    return Math.hypot(p.x - q.x - t * dx, p.y - q.y - t * dy);
  };
  const inneres = (von: number, bis: number, toleranz: number): number[] => {
    // Index 0 can mean "none found", because the search starts at von + 1.
    let mitte = 0;
    let weiteste = toleranz;
    for (let i = von + 1; i < bis; i++) {
      const d = abstand(i, von, bis);
      // Strictly greater: of equally far points the first wins, as in stueck.
      if (d > weiteste) [mitte, weiteste] = [i, d];
    }
    if (!mitte) return [];
    return [...inneres(von, mitte, toleranz), mitte, ...inneres(mitte, bis, toleranz)];
  };
  const letzter = punkte.length - 1;
  const feste = [...punkte.keys()].filter((i) => i === 0 || i === letzter || punkte[i]?.name);
  // Start and factor must match the constants in vereinfachen.ts, or the kept points differ. The
  // loop ends only if the fixed points fit into maxAnzahl, so it can't be used for too many named
  // ones.
  for (let toleranz = 0.002; ; toleranz *= 1.6) {
    const bleibt = new Set(
      feste.flatMap((p, i) => [p, ...inneres(p, feste[i + 1] ?? p, toleranz)]),
    );
    if (bleibt.size <= maxAnzahl) return punkte.filter((_, i) => bleibt.has(i));
  }
}

test.each([
  ['a wandering way', irrweg(4000), MAX_PUNKTE],
  ['a way that hardly needs thinning', irrweg(801), MAX_PUNKTE],
  ['a way with named points', irrweg(3000, (i) => i % 7 === 3), MAX_PUNKTE],
  ['a few points only', irrweg(500), 5],
  ['the ends only', irrweg(50), 2],
])('thinning %s keeps the points that the textbook keeps', (_, punkte, maxAnzahl) => {
  expect(vereinfachen(punkte, maxAnzahl)).toEqual(schulbuch(punkte, maxAnzahl));
});

test('as many points as allowed stay as they are', () => {
  const punkte = irrweg(MAX_PUNKTE);
  expect(vereinfachen(punkte, MAX_PUNKTE)).toEqual(punkte);
});

test('named points stay even when they are too many', () => {
  // The 1000 odd points and the two ends make 1002 fixed points, over the limit of 800, so no
  // unnamed point between the ends may stay.
  const punkte = irrweg(2001, (i) => i % 2 === 1);
  const erwartet = punkte.filter((p, i) => p.name || i === 0 || i === 2000);
  expect(vereinfachen(punkte, MAX_PUNKTE)).toEqual(erwartet);
});
