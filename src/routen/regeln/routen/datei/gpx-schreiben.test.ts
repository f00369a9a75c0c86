/*
 * Checks the GPX writer against its exact text and reads that text back, so that writer and reader
 * agree on points and names.
 */
import { expect, test } from 'vitest';
import * as Routen from '../index.ts';

test('a route is written as GPX 1.1 and comes back as it was', () => {
  const punkte = [
    { breite: 53.544312, laenge: 9.966421, name: 'Wedel & "Schulau" <Fähre>' },
    { breite: -0.5, laenge: -180 },
  ];
  const text = Routen.gpx("Rund um's Kap", punkte);
  expect(text).toBe(`<?xml version="1.0" encoding="UTF-8"?>
<gpx version="1.1" creator="Drovalin" xmlns="http://www.topografix.com/GPX/1/1">
  <metadata><name>Rund um's Kap</name></metadata>
  <rte>
    <name>Rund um's Kap</name>
    <rtept lat="53.544312" lon="9.966421"><name>Wedel &amp; &quot;Schulau&quot; &lt;Fähre&gt;</name></rtept>
    <rtept lat="-0.5" lon="-180"></rtept>
  </rte>
</gpx>
`);
  expect(Routen.lesen(text)).toMatchObject({
    ok: true,
    format: 'gpx',
    wegart: 'route',
    name: "Rund um's Kap",
    punkte,
  });
});

test('what XML and GPX forbid does not get into the file', () => {
  // 5e-7 is below the limit of 1e-6 and is written as 0. The two control characters go, while the
  // ship, a surrogate pair, stays.
  const text = Routen.gpx('', [{ breite: 5e-7, laenge: 9, name: 'Steg\u000B 4\u0000 🚢' }]);
  // An empty name falls back to Route, once in the metadata and once in rte.
  expect(text.match(/<name>Route<\/name>/g)).toHaveLength(2);
  expect(text).toContain('<rtept lat="0" lon="9"><name>Steg 4 🚢</name></rtept>');
});
