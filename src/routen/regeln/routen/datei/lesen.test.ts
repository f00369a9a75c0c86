/*
 * Tests the way from a file's text to its named points through the index, so that format
 * detection, readers, choice of way and naming run together. gelesen turns a refusal into a thrown
 * error, so a good file that is refused fails with the reason; refusals are tested on the raw
 * result. The small helpers build GPX fragments and shrink points to short texts.
 */
import { readFileSync } from 'node:fs';
import { describe, expect, test } from 'vitest';
import * as Routen from '../index.ts';

const ROUTE_UND_SPUR = 'Die Datei enthält Route und Spur. Übernommen wurde die Route.';
const NUR_WEGPUNKTE =
  'Die Datei enthält nur Wegpunkte. Sie bilden in der Reihenfolge der Datei die Route.';
const KEINE_ROUTE = 'In der Datei steht keine Route mit mindestens zwei Punkten.';
const UNBEKANNT = 'Dieses Format kenne ich nicht. Drovalin liest Routen als GPX, KML oder GeoJSON.';

function gelesen(text: string, dateiname?: string): Routen.GeleseneRoute {
  const ergebnis = Routen.lesen(text, dateiname);
  if (!ergebnis.ok) throw new Error(ergebnis.fehler);
  return ergebnis;
}

/** The points of a way as short texts: latitude, longitude and name. */
function weg(text: string): string[] {
  return gelesen(text).punkte.map((p) =>
    [p.breite, p.laenge, p.name].filter((x) => x != null).join(' '),
  );
}

const rtept = (lat: string | number, lon: string | number, name = '') =>
  `<rtept lat="${lat}" lon="${lon}"><name>${name}</name></rtept>`;
const trkpt = (lat: number, lon: number) => `<trkpt lat="${lat}" lon="${lon}"/>`;
const wpt = (lat: number, lon: number, name: string) =>
  `<wpt lat="${lat}" lon="${lon}"><name>${name}</name></wpt>`;

describe('files that gpsbabel wrote', () => {
  const schulau = 'Schulauer Fährhaus & Willkomm-Höft';
  test.each([
    ['gpsbabel-route-und-spur.gpx', 'route', 'Törn nach Wedel', 19.768, 'Hafen', 'Wedel'],
    ['gpsbabel-wegpunkte.gpx', 'wegpunkte', null, 19.694, 'Landungsbrücken', schulau],
    ['gpsbabel-linie.kml', 'spur', 'GPS device', 19.902, 'Landungsbrücken', schulau],
    ['gpsbabel-aufzeichnung.kml', 'spur', 'GPS device', 19.902, 'Landungsbrücken', schulau],
    ['gpsbabel-linie.geojson', 'spur', 'Aufzeichnung', 19.902, 'Landungsbrücken', schulau],
  ])('%s is read', (datei, wegart, name, laengeKm, start, ziel) => {
    const text = readFileSync(new URL(`beispiele/${datei}`, import.meta.url), 'utf8');
    const route = gelesen(text);
    expect(route).toMatchObject({ format: datei.split('.')[1], wegart, name, laengeKm });
    expect(route.punkte[0]).toMatchObject({ km: 0, name: start });
    expect(route.punkte.at(-1)).toMatchObject({ km: laengeKm, name: ziel });
  });
});

// Content goes before the file name, so GPX text named x.kml is still gpx. The tag gpxdata does
// not count as gpx, because a non-word character must follow the name. Blank text gives null
// whatever the file is called.
test.each([
  ['\uFEFF <?xml version="1.0"?><GPX version="1.1">', 'x.kml', 'gpx'],
  ['<gpxdata/><kml xmlns="x">', '', 'kml'],
  ['\uFEFF{"type":"Point"}', 'x.gpx', 'geojson'],
  ['keine Marke', 'Tour.GPX', 'gpx'],
  ['keine Marke', 'tour.json', 'geojson'],
  ['keine Marke', 'tour.txt', null],
  [' \n', 'tour.gpx', null],
])('the format of %j named %j is %s', (text, dateiname, format) => {
  expect(Routen.formatErkennen(text, dateiname)).toBe(format);
});

// The broken JSON starts with a brace, so the message speaks of GeoJSON despite the name x.gpx.
// The limit is 20 * 1024 * 1024 = 20,971,520 characters, and 20,971,521 blanks are one too many.
// Size is checked before format, or the blanks would be refused as unknown.
test.each([
  ['an empty file', '', 'x.gpx', UNBEKANNT],
  ['an unknown format', 'a;b;c', 'x.csv', UNBEKANNT],
  [
    'broken JSON in a file called GPX',
    '{"type":',
    'x.gpx',
    'Die Datei lässt sich nicht lesen. Ist es wirklich eine GeoJSON-Datei?',
  ],
  ['a single waypoint', `<gpx>${wpt(53, 9, 'A')}</gpx>`, '', KEINE_ROUTE],
  ['text beyond 20 MB', ' '.repeat(20_971_521), 'x.gpx', 'Die Datei ist zu groß (über 20 MB).'],
])('%s is refused with its reason', (_, text, dateiname, fehler) => {
  expect(Routen.lesen(text, dateiname)).toEqual({ ok: false, fehler });
});

// A way needs two points, so a single route point gives way to the track. A single track point is
// still enough for the hint about route and track. Points of two rte elements count together: 2 +
// 1 = 3.
test.each([
  [
    'two route points before a track',
    rtept(1, 1) + rtept(2, 2) + trkpt(3, 3),
    'route',
    2,
    [ROUTE_UND_SPUR],
  ],
  ['a track when the route has one point', rtept(1, 1) + trkpt(3, 3) + trkpt(4, 4), 'spur', 2, []],
  [
    'marks when there is nothing else',
    wpt(1, 1, 'A') + wpt(2, 2, 'B'),
    'wegpunkte',
    2,
    [NUR_WEGPUNKTE],
  ],
  [
    'the points of all routes in file order',
    `<rte>${rtept(1, 1)}${rtept(2, 2)}</rte><rte>${rtept(3, 3)}</rte>`,
    'route',
    3,
    [],
  ],
])('the way is %s', (_, inhalt, wegart, anzahlGelesen, hinweise) => {
  expect(gelesen(`<gpx>${inhalt}</gpx>`)).toMatchObject({ wegart, anzahlGelesen, hinweise });
});

test('the name of a GPX route comes from the file, the route or the track, in this order', () => {
  const punkte = rtept(1, 1, 'Punkt') + rtept(2, 2);
  const spur = '<trk><name>Spur</name></trk>';
  const mitName = `<rte><name>Elbe</name>${punkte}</rte>${spur}`;
  expect(gelesen(`<gpx><metadata><name>Törn</name></metadata>${mitName}</gpx>`).name).toBe('Törn');
  const ohneName = '<metadata><author><name>Anna</name></author></metadata>';
  expect(gelesen(`<gpx>${ohneName}${mitName}</gpx>`).name).toBe('Elbe');
  expect(gelesen(`<gpx>${spur}${rtept(1, 1)}${rtept(2, 2)}</gpx>`).name).toBe('Spur');
});

test('GPX points are read as other programs write them and dropped when they are no position', () => {
  // The commented point, the letters, 90.1, the missing longitude and -180.5 give no point, while
  // 90 and -180 are just within range. A decimal comma is read, and 53.1234567 is rounded to six
  // places. An escaped ampersand is decoded only once, CDATA text not at all. The last rtept has
  // no closing tag and still counts.
  const text = `<gpx>
    <!-- <rtept lat="1" lon="1"/> -->
    <RTEPT lon = '9,5' lat = '53,1234567'><name>A &amp; B &#228;&#xdf; &amp;lt;</name></RTEPT>
    <rtept lat="53.2" lon="9.6"><desc/><name><![CDATA[Brücke <3 &amp;]]></name></rtept>
    <rtept lat="abc" lon="9"/><rtept lat="90.1" lon="9"/><rtept lat="9"/><rtept lat="1" lon="-180.5"/>
    <rtept lat="90" lon="-180" />
    <rtept lat="53.3" lon="9.7">`;
  expect(weg(text)).toEqual([
    '53.123457 9.5 A & B äß &lt;',
    '53.2 9.6 Brücke <3 &amp;',
    '90 -180',
    '53.3 9.7',
  ]);
});

test('names are cut to 80 characters without leaving half an emoji', () => {
  // The ship takes two UTF-16 units, so 79 + 2 = 81. A plain cut at 80 would leave half of it; the
  // whole emoji goes and 79 letters stay.
  const text = `<gpx>${rtept(1, 1, 'x'.repeat(90))}${rtept(2, 2, `${'x'.repeat(79)}🚢`)}</gpx>`;
  expect(gelesen(text).punkte.map((p) => p.name)).toEqual(['x'.repeat(80), 'x'.repeat(79)]);
});

test('KML lines and recorded positions make the way, points are its marks', () => {
  const text = `<kml><Document><name>Reise</name>
    <Placemark><name>Hafen</name><Point><coordinates> 9.5,53.5,0 </coordinates></Point></Placemark>
    <Placemark><name>Linie</name><MultiGeometry>
      <LineString><coordinates>9.5,53.5,0
        9.6,53.6 9.7, 53.7</coordinates></LineString>
      <Polygon><LinearRing><coordinates>1,1 2,2 3,3</coordinates></LinearRing></Polygon>
    </MultiGeometry></Placemark>
    <Placemark><gx:Track><gx:coord>9.8 53.8 12</gx:coord></gx:Track></Placemark></Document></kml>`;
  expect(gelesen(text)).toMatchObject({ name: 'Reise', wegart: 'spur' });
  // The blank in "9.7, 53.7" splits it into two tuples, neither of them a position. The polygon is
  // no LineString and adds nothing. The recorded position follows the line, and Hafen names the
  // first point.
  expect(weg(text)).toEqual(['53.5 9.5 Hafen', '53.6 9.6', '53.8 9.8']);
});

test('GeoJSON lines make the way, positions are its marks, other geometries are passed over', () => {
  const feature = (type: string, coordinates: unknown, name?: string) => ({
    type: 'Feature',
    properties: name ? { name } : null,
    geometry: { type, coordinates },
  });
  const features = [
    feature(
      'MultiPoint',
      [
        [9.5, 53.5],
        ['x', 1],
      ],
      'Hafen',
    ),
    feature(
      'Polygon',
      [
        [
          [1, 1],
          [2, 2],
          [1, 1],
        ],
      ],
      'Fläche',
    ),
    feature(
      'MultiLineString',
      [
        [
          [9.5, 53.5, 3],
          [9.6, 53.6],
        ],
        [['9,7', '53,7'], [200, 1], null],
      ],
      'Weg',
    ),
    { type: 'Feature', geometry: null },
    {
      type: 'GeometryCollection',
      geometries: [{ type: 'LineString', coordinates: [[9.8, 53.8]] }],
    },
    null,
  ];
  const text = JSON.stringify({ type: 'FeatureCollection', features });
  // Hafen belongs to points and Fläche to a polygon, so Weg is the first name from a line.
  expect(gelesen(text).name).toBe('Weg');
  expect(weg(text)).toEqual(['53.5 9.5 Hafen', '53.6 9.6', '53.7 9.7', '53.8 9.8']);
  expect(gelesen(JSON.stringify({ type: 'FeatureCollection', name: 'Alle', features })).name).toBe(
    'Alle',
  );
});

describe('names from marks', () => {
  // One degree of latitude is about 111.195 km, so grad(10) lies 10 km north of the equator.
  const grad = (km: number) => km / 111.195;
  const benannt = (spur: [number, number][], marken: string) =>
    gelesen(`<gpx>${spur.map(([b, l]) => trkpt(b, l)).join('')}${marken}</gpx>`).punkte.map(
      (p) => p.name ?? '',
    );

  test('a mark names the nearest point within half a kilometre', () => {
    const spur: [number, number][] = [
      [0, 0],
      [grad(10), 0],
      [grad(20), 0],
    ];
    // The first mark is 0.499 km from the second point and names it; the other is 0.51 km from the
    // third, which is too far.
    expect(benannt(spur, wpt(grad(10.499), 0, 'nah') + wpt(grad(20.51), 0, 'fern'))).toEqual([
      '',
      'nah',
      '',
    ]);
  });

  test('the first mark wins, and a later one does not move on to another point', () => {
    const spur: [number, number][] = [
      [0, 0],
      [grad(0.3), 0],
      [grad(5), 0],
    ];
    // The mark without a name is passed over, so A takes the first point. B is 0.1 km from that
    // point and 0.2 km from the second; as its nearest is taken, B is dropped.
    expect(benannt(spur, wpt(0, 0, '') + wpt(0, 0, 'A') + wpt(grad(0.1), 0, 'B'))).toEqual([
      'A',
      '',
      '',
    ]);
  });

  test('where a way ends at its start, the mark names the end', () => {
    expect(
      benannt(
        [
          [1, 1],
          [2, 2],
          [1, 1],
        ],
        wpt(1, 1, 'Hafen'),
      ),
    ).toEqual(['', '', 'Hafen']);
  });

  test('the nearest of many points is found, also across the date line', () => {
    // Ten rows of 70 points, 0.003 degrees apart. Each row runs east from 179.9 to 180.107, which
    // is wrapped to -179.893.
    const spur = Array.from({ length: 700 }, (_, i): [number, number] => {
      const laenge = 179.9 + (i % 70) * 0.003;
      return [Math.floor(i / 70) * 0.003, laenge > 180 ? laenge - 360 : laenge];
    });
    const marken = Array.from({ length: 40 }, (_, i) => ({
      breite: i * 0.0007,
      laenge: -180 + i * 0.0029,
    }));
    const erwartet = spur.map(() => '');
    // A plain search over all points gives what the box search must find: lastIndexOf takes the
    // later of equal distances, and ||= lets the first mark keep its point.
    marken.forEach((m, i) => {
      const km = spur.map(([b, l]) => Routen.entfernungKm(m.breite, m.laenge, b, l));
      const naechster = km.lastIndexOf(Math.min(...km));
      if ((km[naechster] ?? 1) <= 0.5) erwartet[naechster] ||= `M${i}`;
    });
    // Without enough named points, two nearly empty lists could agree and prove little.
    expect(new Set(erwartet).size).toBeGreaterThan(20);
    const text = marken.map((m, i) => wpt(m.breite, m.laenge, `M${i}`)).join('');
    expect(benannt(spur, text)).toEqual(erwartet);
  });
});
