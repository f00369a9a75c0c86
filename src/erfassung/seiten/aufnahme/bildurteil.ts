/*
 * Names the faults of a camera picture while it is still live. A frame is shrunk, turned into grey
 * levels and measured for brightness, glare, sharpness and the share that the document fills; each
 * measure beyond its limit adds a sentence. The order of the sentences matters, because the camera
 * page shows only the first.
 */
import { type Bild, dokumentBereich } from '../../regeln/erfassung/index.ts';

const BREITE = 160;

/** What keeps a picture of the camera from being read, the most important first. */
export function bildUrteil(video: HTMLVideoElement): string[] {
  // A video of 1920 by 1080 becomes 160 by 90. The video must already have its size, or the height
  // is NaN.
  const hoehe = Math.max(1, Math.round((BREITE * video.videoHeight) / video.videoWidth));
  const stift = new OffscreenCanvas(BREITE, hoehe).getContext('2d', { willReadFrequently: true });
  if (!stift) return [];
  stift.drawImage(video, 0, 0, BREITE, hoehe);
  return urteilUeber(stift.getImageData(0, 0, BREITE, hoehe));
}

export function urteilUeber(bild: Bild): string[] {
  const grau = Float32Array.from(
    { length: bild.width * bild.height },
    (_, i) =>
      0.299 * (bild.data[i * 4] ?? 0) +
      0.587 * (bild.data[i * 4 + 1] ?? 0) +
      0.114 * (bild.data[i * 4 + 2] ?? 0),
  );
  const helligkeit = mittel(grau);
  const spiegelnde = grau.filter((stufe) => stufe >= 250).length / grau.length;
  // Where no document is found this is undefined, and neither sentence about the distance is
  // given.
  const anteil = dokumentBereich(bild)?.anteil;
  const maengel = [
    helligkeit < 70 && 'Zu dunkel. Bitte mehr Licht.',
    helligkeit > 215 && 'Zu hell. Bitte etwas abschatten.',
    spiegelnde > 0.05 && 'Spiegelung. Bitte das Dokument leicht kippen oder das Licht wechseln.',
    schaerfe(grau, bild) < 120 && 'Unscharf. Bitte ruhig halten.',
    anteil !== undefined && anteil < 0.28 && 'Zu weit weg. Bitte näher heran.',
    anteil !== undefined && anteil > 0.9 && 'Zu nah. Das ganze Dokument soll im Bild sein.',
  ];
  return maengel.filter((mangel) => mangel !== false);
}

/** How much neighbouring points differ: the variance of the Laplacian. */
function schaerfe(grau: Float32Array, { width, height }: Bild): number {
  // The outermost points are left out, as they lack a neighbour on one side.
  const kanten: number[] = [];
  const bei = (i: number) => grau[i] ?? 0;
  for (let y = 1; y < height - 1; y++) {
    for (let x = 1; x < width - 1; x++) {
      const i = y * width + x;
      kanten.push(4 * bei(i) - bei(i - 1) - bei(i + 1) - bei(i - width) - bei(i + width));
    }
  }
  // Mean of the squares minus square of the mean: an even area gives 0, sharp print a high value.
  return mittel(kanten.map((kante) => kante * kante)) - mittel(kanten) ** 2;
}

function mittel(zahlen: Float32Array | readonly number[]): number {
  let summe = 0;
  for (const zahl of zahlen) summe += zahl;
  return summe / (zahlen.length || 1);
}
