/*
 * Times two pieces of route work in the browser: reading a very long GPX text and choosing weather
 * points along a long track. Each test builds its input before the measured function and checks
 * one result first, so an input that is refused can't pass for a fast one.
 */
import { expect, test } from 'vitest';
import * as Routen from '../src/routen/regeln/routen/index.ts';
import { messe } from './messen.ts';

const DATEI_ZEICHEN = 20 * 1024 * 1024;

/** A recorded track as a GPX file just below the longest that is read, with a mark now and then. */
function aufzeichnung(): string {
  const zeilen = ['<gpx version="1.1"><trk><trkseg>'];
  const ende = '</trkseg></trk></gpx>';
  // Counts from the opening and closing text on, so the limit holds for the whole file and not
  // just its points.
  let zeichen = (zeilen[0]?.length ?? 0) + ende.length;
  for (let i = 0; ; i++) {
    const breite = (53 + Math.sin(i / 5000) + Math.sin(i / 70) * 0.001).toFixed(7);
    const laenge = (9 + i * 0.00004).toFixed(7);
    const zeit = new Date(Date.UTC(2026, 4, 4) + i * 1000).toISOString();
    const marke = `<wpt lat="${breite}" lon="${laenge}"><name>Tonne ${i}</name></wpt>`;
    const punkt = `<trkpt lat="${breite}" lon="${laenge}"><ele>2.0</ele><time>${zeit}</time></trkpt>`;
    const zeile = `${punkt}${i % 1000 ? '' : marke}\n`;
    zeichen += zeile.length;
    // Tested before the push, so the line that would cross the limit is left out.
    if (zeichen > DATEI_ZEICHEN) return zeilen.join('') + ende;
    zeilen.push(zeile);
  }
}

test('a GPX file of 20 MB', async ({ task }) => {
  const text = aufzeichnung();
  const route = Routen.lesen(text);
  expect(route).toMatchObject({ ok: true, wegart: 'spur' });
  const punkte = route.ok ? route.anzahlGelesen : 0;
  await messe(
    { task },
    'read a GPX file of 20 MB',
    7,
    () => Routen.lesen(text),
    `${punkte} points`,
  );
});

test('weather points every 100 m', async ({ task }) => {
  const punkte = Array.from({ length: 800 }, (_, i) => ({
    breite: 40 + (27 * i) / 799,
    laenge: 10,
    km: (3000 * i) / 799,
  }));
  // 3,000 km at 0.1 km would ask for about 30,000 points, so the expected length shows that the
  // upper limit takes hold.
  const waehlen = () =>
    Routen.messpunkte(punkte, 6, 'kn', { art: 'strecke', abstand: 0.1, einheit: 'km' });
  expect(waehlen()).toHaveLength(Routen.MAX_MESSPUNKTE_REGEL);
  await messe({ task }, 'choose weather points', 7, waehlen, 'every 100 m on 3,000 km');
});
