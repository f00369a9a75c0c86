import type { Wegpunkt } from '../punkt.ts';

/** Writes a route as GPX 1.1, the format that navigation programs and devices read. */
export function gpx(name: string, punkte: readonly Wegpunkt[]): string {
  const titel = `<name>${maskiert(name || 'Route')}</name>`;
  const zeilen = [
    '<?xml version="1.0" encoding="UTF-8"?>',
    '<gpx version="1.1" creator="Drovalin" xmlns="http://www.topografix.com/GPX/1/1">',
    `  <metadata>${titel}</metadata>`,
    '  <rte>',
    `    ${titel}`,
    ...punkte.map(punktZeile),
    '  </rte>',
    '</gpx>',
  ];
  return `${zeilen.join('\n')}\n`;
}

function punktZeile({ breite, laenge, name }: Wegpunkt): string {
  const inhalt = name ? `<name>${maskiert(name)}</name>` : '';
  return `    <rtept lat="${gpxGrad(breite)}" lon="${gpxGrad(laenge)}">${inhalt}</rtept>`;
}

/** GPX knows no exponents, which JavaScript writes for values that mean less than a hand's breadth. */
export function gpxGrad(wert: number): string {
  return Math.abs(wert) < 1e-6 ? '0' : String(wert);
}

/** Drops what XML forbids (a pasted name may hold it) and no other program would read. */
function maskiert(text: string): string {
  return text
    .replace(/[^\t\n\r\u0020-\uFFFD]/g, '')
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('"', '&quot;');
}
