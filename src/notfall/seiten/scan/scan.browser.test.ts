/*
 * Plays out the loss of a camera on the scan page, with canvas streams in place of a real one. The
 * second stream must replace the first and must end when the page is left.
 */
import { expect, test, vi } from 'vitest';
import { neueSeiten, oeffnen } from '../../../anwendung/beispiele/seiten.ts';

test('a camera that was taken away while the phone was locked is opened again', async () => {
  const stroeme: MediaStream[] = [];
  const kamera = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async () => {
    const flaeche = document.createElement('canvas');
    flaeche.getContext('2d');
    const strom = flaeche.captureStream();
    stroeme.push(strom);
    return strom;
  });
  // Gives -1 until the video shows one of the listed streams.
  const zuSehen = () => stroeme.indexOf(document.querySelector('video')?.srcObject as MediaStream);
  neueSeiten();
  await oeffnen('#/scan');
  await expect.poll(zuSehen).toBe(0);
  for (const spur of stroeme[0]?.getTracks() ?? []) spur.stop();
  await expect.poll(zuSehen).toBe(1);
  expect(stroeme[1]?.active).toBe(true);
  await oeffnen('#/auswahl');
  expect(stroeme[1]?.active).toBe(false);
  kamera.mockRestore();
});
