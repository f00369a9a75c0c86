import { alsPgm, grauNormal, grauwerte } from '../../regeln/erfassung/grau.ts';
import { bogenAus } from '../../regeln/erfassung/schriftbogen.ts';

// Runs in a worker: to look at each of ten million pixels several times takes half a second.
addEventListener('message', ({ data: bild }: MessageEvent<ImageBitmap>) => {
  const { width, height } = bild;
  const stift = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true });
  if (!stift) throw new Error('No drawing surface.');
  stift.drawImage(bild, 0, 0);
  const grau = grauwerte(grauNormal(stift.getImageData(0, 0, width, height)));
  const bogen = bogenAus(grau);
  postMessage({ bild: alsPgm(bogen.bild), plaetze: bogen.plaetze });
});
