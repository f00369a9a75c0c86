// npm run bilder: lives both seasons with a camera in the hand.
import { test } from 'vitest';
import { mitAnwendung } from './bordmittel.ts';
import { sichern, wiederherstellen } from './saison/handgriffe.ts';
import { FORMAT, kamera } from './saison/kamera.ts';
import { type Datei, Nutzer } from './saison/nutzer.ts';
import * as Boot from './saison/segelboot.ts';
import { recherche, weltEinrichten } from './saison/welt.ts';
import * as Wohnmobil from './saison/wohnmobil.ts';

/** A slow clock: the pictures of a busy machine show the same minute as those of a quick one. */
const GANG = 0.01;

test('the pictures of the manual', async () => {
  const nachSommer = await unterwegs(Boot.SOMMER, Boot.sommer);
  await unterwegs(Wohnmobil.HERBST, async (n, anwendung) => {
    await wiederherstellen(n, nachSommer);
    await Wohnmobil.alsZweitesFahrzeug(n);
    await Wohnmobil.herbst(n, anwendung);
    return sichern(n);
  });
});

function unterwegs(zeit: string, tun: typeof Boot.sommer): Promise<Datei> {
  return mitAnwendung(
    async (anwendung) => {
      await weltEinrichten(anwendung, zeit, GANG);
      return tun(new Nutzer(anwendung.seite, kamera(anwendung.seite)), anwendung);
    },
    { ...FORMAT, anbieter: { recherche } },
  );
}
