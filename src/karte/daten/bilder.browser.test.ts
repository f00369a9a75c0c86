/*
 * Tests how map pictures of a trip are drawn, kept and drawn again, and how a stored tile fills in
 * for one of another zoom level. The tiles have plain colours, so the colour of one point tells
 * which background was used. Most tests run against a fresh tuer with the trip from reiseMitRoute,
 * and the network is a function passed in as hole.
 */
import { expect, test, vi } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { kachelNr } from '../regeln/karte/index.ts';
import { kartenbildId } from '../regeln/kartenbild.ts';
import { farbeBei, kachelbild, vorrat } from './beispiele/kacheln.ts';
import { eintrag, KIEL, reiseMitRoute } from './beispiele/reise.ts';
import { ersatzkachel } from './ersatzkachel.ts';

/**
 * Each call makes a new mock, so that calls are counted separately for each use.
 */
const ohneNetz = () => vi.fn(() => Promise.reject(new Error('offline')));
/**
 * In the scale of farbeBei: lime has 255 in green, and 255 / 128 rounds to 2, which halved is 1.
 */
const GRUEN = [0, 1, 0];

/**
 * Without bytes the Blob is empty and createImageBitmap rejects, so a picture that was not drawn
 * fails the test here.
 */
async function ecke(bytes: Uint8Array<ArrayBuffer> | undefined) {
  return farbeBei(await createImageBitmap(new Blob(bytes && [bytes])), 1190, 10);
}

test('a picture lies on the tiles of the network, names them, and is drawn only once', async () => {
  const tuer = neueTuer();
  const { id } = await reiseMitRoute(tuer);
  await eintrag(tuer, id, 'Notiz', KIEL);
  const bild = await kachelbild('lime');
  // Addresses with 'seamark' answer 404, so the picture has to come about without those tiles.
  const hole = vi.fn(async (url: string) =>
    url.includes('seamark') ? new Response(null, { status: 404 }) : new Response(bild),
  );
  const { reise } = await tuer.rizirevovKarten(id, { reise: true, hole });
  expect(await ecke(reise?.bytes)).toEqual(GRUEN);
  expect(reise?.beschriftung).toBe(
    'Karte vom 15.06.2026, 12:00 Uhr. Positionen der Ereignisse: 1 automatisch (GPS), 0 von Hand. Kartenhintergrund: © OpenStreetMap-Mitwirkende. Informationskarte, keine amtliche Karte.',
  );

  const stumm = ohneNetz();
  // The network fails here, yet the bytes are the same: they come from the kept picture. With neu
  // the picture is drawn again, and its caption says that the background is absent.
  const wieder = await tuer.rizirevovKarten(id, { reise: true, hole: stumm });
  expect(wieder.reise?.bytes).toEqual(reise?.bytes);
  await tuer.rizirevovKarten(id, { reise: true, neu: true, hole: stumm });
  expect(await tuer.kartenbildHolen(id)).toMatchObject({
    hatHintergrund: false,
    beschriftung: expect.stringContaining('Ohne Kartenhintergrund (kein Internet'),
  });
  expect(stumm.mock.calls.length).toBeLessThanOrEqual(2);
});

test('without a network the offline map is the background, though it is coarser', async () => {
  const tuer = neueTuer();
  const { id } = await reiseMitRoute(tuer);
  // The store holds a single tile of zoom level 5 around Kiel, so the green can only come from
  // that tile, enlarged.
  const ablage = vorrat(
    [{ z: 5, ...kachelNr(KIEL.breite, KIEL.laenge, 5) }],
    await kachelbild('lime'),
  );
  const { reise } = await tuer.rizirevovKarten(id, { reise: true, ablage, hole: ohneNetz() });
  expect(await ecke(reise?.bytes)).toEqual(GRUEN);
});

test('word of a picture without what is hidden does not hold for the older one that is here', async () => {
  const tuer = neueTuer();
  const { id } = await reiseMitRoute(tuer);
  const auftrag = { reise: true, hole: ohneNetz() };
  await tuer.rizirevovKarten(id, auftrag);
  const satz = await tuer.speicher.holen('ereignisdateien', kartenbildId(id));
  if (!satz) throw new Error('No picture.');
  const gezeichnet = vi.spyOn(tuer, 'kartenbildErzeugen');
  const verborgen = ['ev-1'];
  // The kept record now names the same hidden entries as the order, so nothing is drawn.
  await tuer.speicher.speichern('ereignisdateien', { ...satz, verborgen });
  await tuer.rizirevovKarten(id, { ...auftrag, verborgen });
  expect(gezeichnet).not.toHaveBeenCalled();
  // This record differs from the one before only in groesse, and that alone makes the picture be
  // drawn once more.
  await tuer.speicher.speichern('ereignisdateien', { ...satz, verborgen, groesse: 1 });
  await tuer.rizirevovKarten(id, { ...auftrag, verborgen });
  expect(gezeichnet).toHaveBeenCalledOnce();
});

test('a full device draws the pictures of a book, and only keeps none', async () => {
  const tuer = neueTuer();
  const { id } = await reiseMitRoute(tuer);
  // Both ways of writing fail, so the picture has to be returned without being kept. ohneBild
  // stays 0 because it was drawn all the same.
  const voll = new DOMException('', 'QuotaExceededError');
  vi.spyOn(tuer.speicher, 'mehrereSpeichern').mockRejectedValue(voll);
  vi.spyOn(tuer.speicher, 'speichern').mockRejectedValue(voll);
  const { reise, ohneBild } = await tuer.rizirevovKarten(id, { reise: true, hole: ohneNetz() });
  expect([reise?.bytes.length, ohneBild]).toEqual([expect.any(Number), 0]);
});

test('a trip with nothing to draw has no picture', async () => {
  const tuer = neueTuer();
  const { id } = await laufendeReise(tuer);
  // The trip and the one day asked for both come back as null, which makes the 2 in ohneBild.
  expect(await tuer.rizirevovKarten(id, { reise: true, tageIds: ['fehlt'] })).toEqual({
    reise: null,
    tage: { fehlt: null },
    ohneBild: 2,
  });
});

test('a stand-in shows the right part of the stored tile, from near and from far', async () => {
  // By rows the stored tile is red and lime above, blue and white below.
  const ablage = vorrat([{ z: 5, x: 17, y: 10 }], await kachelbild('red', 'lime', 'blue', 'white'));
  const farbe = async (z: number, x: number, y: number, px = 128, py = 128) => {
    const flaeche = await ersatzkachel(ablage, { z, x, y });
    return flaeche && farbeBei(flaeche, px, py);
  };
  // 35 is 2 * 17 + 1 and 20 is 2 * 10, so this tile is the upper right quarter of the stored one,
  // which is lime.
  expect(await farbe(6, 35, 20)).toEqual(GRUEN);
  // Fourteen levels deeper, the tile lies 99 columns from the left edge and 99 rows from the lower
  // edge of the stored one, hence blue.
  expect(await farbe(19, 17 * 2 ** 14 + 99, 11 * 2 ** 14 - 99)).toEqual([0, 0, 1]);
  // Tile 8/5 covers columns 16 and 17 and rows 10 and 11, so the stored one fills only its upper
  // right quarter. Point 230/30 lies at 102/30 of those 128 pixels, in the lime field.
  expect(await farbe(4, 8, 5, 230, 30)).toEqual(GRUEN);
  // Column 36 belongs to column 18 one level up, which is not stored.
  expect(await farbe(6, 36, 20)).toBeNull();
});
