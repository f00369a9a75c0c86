/*
 * Writes a case as GPX text: marks for the fall, the sightings and the end, then one track through
 * the points in the order given. Waypoints stand ahead of the track because the GPX 1.1 schema
 * fixes that sequence.
 */
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { gpxGrad } from '../../../routen/regeln/routen/datei/gpx-schreiben.ts';
import { bergung, hatOrt, type Stelle, sichtungen, start } from './fall.ts';
import type { MobPunkt } from './weg.ts';

/** Way and marked places as GPX 1.1, for the chart programs of those who look into the case. */
export function gpx(w: Rohwerte, punkte: readonly MobPunkt[]): string {
  return [
    '<?xml version="1.0" encoding="UTF-8"?>',
    '<gpx version="1.1" creator="Drovalin" xmlns="http://www.topografix.com/GPX/1/1">',
    ...marke(start(w), 'Person über Bord'),
    ...sichtungen(w).flatMap(({ person, ...boot }, i) => [
      ...marke(boot, `Gesichtet ${i + 1}`),
      ...marke(person, `Person ${i + 1}`),
    ]),
    ...marke(bergung(w), 'Wieder an Bord'),
    '<trk><name>Weg des Boots</name><trkseg>',
    ...punkte.map(([breite, laenge, ms]) => stelle('trkpt', { breite, laenge, ms })),
    '</trkseg></trk></gpx>',
  ].join('\n');
}

/**
 * An event without a position gets no mark, so the fallback of 0 in `stelle` never puts one at 0,
 * 0.
 */
function marke(wo: Stelle | null | undefined, name: string): string[] {
  return hatOrt(wo) ? [stelle('wpt', wo, `<name>${name}</name>`)] : [];
}

function stelle(art: string, { breite = 0, laenge = 0, ms }: Stelle, mehr = ''): string {
  const zeit = ms === undefined ? '' : `<time>${new Date(ms).toISOString()}</time>`;
  // The schema also wants the time ahead of the name.
  return `<${art} lat="${gpxGrad(breite)}" lon="${gpxGrad(laenge)}">${zeit}${mehr}</${art}>`;
}
