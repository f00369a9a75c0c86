/*
 * Runs the reading in a real browser, with the engine replaced and photos made for the purpose.
 * The first tests cover the shared worker: its queue, its settings and its new start after a
 * failure. The later ones follow a photo from opening to the upright result, on the device and
 * through the service.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { foto, motorEntfernen, motorStellen } from '../../beispiele/motor.ts';
import { beenden, lesen, lesenLesedienst, mrzLesen, rechteckLesen } from './index.ts';

const ALLES = { x0: 0, y0: 0, x1: 1, y1: 1 };

afterEach(async () => {
  // The worker lives in module state and would outlast the test, so it is ended before the engine
  // is taken away.
  await beenden();
  motorEntfernen();
  vi.restoreAllMocks();
});

test('the characters of the zone hold for its reading alone, and one worker serves all', async () => {
  const gestartet = motorStellen((zeichen) => zeichen);
  const bild = await foto();
  // Asked for at the same moment, both readings set their own characters on one worker. Without
  // the queue in `ungeteilt` the second could change them before the first has read.
  const [zone, feld] = await Promise.all([mrzLesen(bild), rechteckLesen(bild, ALLES)]);
  expect(zone).toEqual(['ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789<']);
  expect(feld).toBe('alle');
  expect(gestartet).toHaveBeenCalledTimes(1);
});

test('a zone that could not be read leaves no limit behind', async () => {
  motorStellen((zeichen) => {
    if (zeichen !== 'alle') throw new Error('No memory');
    return zeichen;
  });
  const bild = await foto();
  await expect(mrzLesen(bild)).rejects.toThrow('No memory');
  // The failed reading ended its worker, so this one starts another and sets its parameters
  // afresh.
  expect(await rechteckLesen(bild, ALLES)).toBe('alle');
});

test('after a failed start the next reading tries it again', async () => {
  const starten = motorStellen((zeichen) => zeichen);
  // Rejects with a bare string, which `laden` wraps in an Error; `starten` then forgets the failed
  // promise, so the second reading loads again.
  starten.mockRejectedValueOnce('Network error');
  const bild = await foto();
  await expect(rechteckLesen(bild, ALLES)).rejects.toThrow('Network error');
  expect(await rechteckLesen(bild, ALLES)).toBe('alle');
});

test('what is no picture is refused in German', async () => {
  motorStellen((zeichen) => zeichen);
  const text = new Blob(['kein Bild'], { type: 'image/jpeg' });
  await expect(lesen(text)).rejects.toThrow('Das Bild konnte nicht gelesen werden.');
});

test('a photo of a huge size is made smaller before it is read', async () => {
  // 8000 is over `RIESIG`, so the factor is 4000 / 8000 = 0.5 and a quarter of the width is 1000
  // pixels, not 2000.
  motorStellen(() => '');
  const { ausschnitt } = await lesen(await foto(8000, 400));
  // The red quarter, now of 4000 pixels, with its margin.
  expect(ausschnitt.b).toBeLessThan(1100);
});

test('a photo that the service found lying on its side comes back upright', async () => {
  // The word's first corner is at the top right and its text runs downwards, a turn of 90 degrees.
  // Turned back, (x, y) lands at (y, 40 - x): (40, 0) goes to (0, 0) and (30, 20) to (20, 10).
  const antwort = { woerter: [{ t: 'Anna', v: [40, 0, 40, 20, 30, 20, 30, 0] }] };
  const gesendet = vi.fn(async () => ({ ok: true, antwort }) as const);
  const lesung = await lesenLesedienst(await foto(), undefined, gesendet);
  expect(gesendet).toHaveBeenCalledWith(expect.stringMatching(/^\/9j\//));
  expect(lesung).toMatchObject({ breite: 20, hoehe: 40, drehung: 90, quelle: 'lesedienst' });
  expect(lesung.seite.zeilen[0]?.b).toEqual({ x0: 0, y0: 0, x1: 20, y1: 10 });
  const bild = await createImageBitmap(lesung.bild);
  const stift = new OffscreenCanvas(20, 40).getContext('2d');
  stift?.drawImage(bild, 0, 0);
  // The red corner, left above before, is left below now.
  const farbe = (x: number, y: number) => stift?.getImageData(x, y, 1, 1).data.slice(0, 3);
  // Index 1 is the green channel, low in red and high in white; the wide limits leave room for
  // JPEG losses.
  expect(farbe(1, 38)?.[1]).toBeLessThan(90);
  expect(farbe(1, 1)?.[1]).toBeGreaterThan(200);
});

test('why the service read nothing reaches the page', async () => {
  const senden = async () => ({ ok: false, art: 'anmeldung', fehler: 'Abgelaufen.' }) as const;
  const bild = await foto();
  await expect(lesenLesedienst(bild, undefined, senden)).rejects.toMatchObject({
    art: 'anmeldung',
    message: 'Abgelaufen.',
  });
  await expect(lesenLesedienst(bild, undefined, async () => null)).rejects.toMatchObject({
    art: 'dienst',
    message: 'Der Lesedienst hat nicht geantwortet.',
  });
});
