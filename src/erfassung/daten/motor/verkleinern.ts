// Runs in a worker: the first drawing of a photo of fifty million pixels takes half a second, in
// which the page could answer no finger.
addEventListener('message', ({ data }: MessageEvent<{ bild: ImageBitmap; faktor: number }>) => {
  const { bild, faktor } = data;
  const flaeche = new OffscreenCanvas(bild.width * faktor, bild.height * faktor);
  const stift = flaeche.getContext('2d');
  if (!stift) throw new Error('No drawing surface.');
  stift.imageSmoothingQuality = 'high';
  stift.drawImage(bild, 0, 0, flaeche.width, flaeche.height);
  const kleines = flaeche.transferToImageBitmap();
  postMessage(kleines, { transfer: [kleines] });
});
