/*
 * Carries an alarm from one device to another in three ways: over a shared account, as a photo of
 * a QR code, and through the live camera. The first two tests raise a real alarm with `ueberBord`
 * and read it on a second device. The third packs an emergency call itself, lets `filmVon` draw
 * the code into a video file and starts the browser with that file as its camera. `HIER` is the
 * position behind all three.
 */
import { randomUUID } from 'node:crypto';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import * as QrNotruf from '../src/notfall/regeln/qrNotruf/index.ts';
import {
  type Anwendung,
  anmelden,
  gehe,
  mitAnwendung,
  mitZweitemGeraet,
  moduleDa,
  tippen,
} from './bordmittel.ts';
import { reiseAnlegen } from './reise.ts';

/**
 * The latitude is chosen to come out even in minutes: 0.20575 × 60 = 12.345, which the other
 * device shows as 54° 12,345' N.
 */
const HIER = { breite: 54.20575, laenge: 8.5, genauigkeit: 5 };

test('a person over board opens the script on the other device, which tells that it has called', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    await mitZweitemGeraet(anwendung, async (zweite) => {
      // Both devices sign in to the same account before the alarm is raised, as that is what
      // connects them.
      for (const eine of [seite, zweite]) await anmelden(eine, 'kim@example.org');
      await ueberBord(anwendung);
      await zweite.getByRole('heading', { name: 'PERSON ÜBER BORD · Möwe' }).waitFor();
      await zweite.getByText("Position 54° 12,345' N").waitFor();
      await tippen(zweite.getByRole('button', { name: 'Notruf abgesetzt' }));
      await zweite.getByText('Notruf als abgesetzt vermerkt um').waitFor();
      await gehe(zweite, '#/einstellungen');
      await zweite.getByText('PERSON ÜBER BORD · Notruf öffnen').waitFor();
      await tippen(seite.getByRole('button', { name: 'Notruf', exact: true }));
      // The boat hears of it with one of its next questions.
      await expect
        .poll(async () => {
          // Each round closes the view and opens it again, which is why it is already opened once
          // before the poll. Waiting for the position keeps the count from being taken before the
          // view is drawn.
          await tippen(seite.getByRole('button', { name: 'Schließen' }));
          await tippen(seite.getByRole('button', { name: 'Notruf', exact: true }));
          await seite.getByText('Position:').waitFor();
          return seite.getByText('Notruf ist als abgesetzt vermerkt').count();
        })
        .toBe(1);
    });
  });
});

test('without a network another device reads the alarm from the screen', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite, netz } = anwendung;
    await ueberBord(anwendung);
    await netz(false);
    await tippen(seite.getByRole('button', { name: 'QR-Code mit den Notrufdaten zeigen' }));
    const foto = await seite.getByRole('img', { name: 'QR-Code mit den Notrufdaten' }).screenshot();
    await mitZweitemGeraet(anwendung, async (zweite) => {
      await moduleDa(zweite);
      // The second device must have its modules and a service worker in control before it goes
      // offline, because afterwards nothing can be loaded from the server.
      await zweite.waitForFunction(() => navigator.serviceWorker.controller !== null);
      await zweite.context().setOffline(true);
      await gehe(zweite, '#/scan');
      const feld = zweite.getByLabel('Oder Foto vom Code aufnehmen');
      await feld.setInputFiles({ name: 'code.png', mimeType: 'image/png', buffer: foto });
      await zweite.getByRole('heading', { name: 'PERSON ÜBER BORD · Möwe' }).waitFor();
      await tippen(zweite.getByRole('button', { name: 'Notruf abgesetzt' }));
      await zweite.getByText('Auf diesem Gerät gemerkt.').waitFor();
    });
  });
});

test('the camera reads the code from a dim and tilted screen, and is released after it', async () => {
  const daten = {
    art: 'motorboot',
    name: 'Möwe',
    rufzeichen: 'DA5678',
    mmsi: '211123456',
    atis: '',
  };
  const fall = {
    ms: Date.now(),
    breite: HIER.breite,
    laenge: HIER.laenge,
    genauigkeit: 5,
    personen: 2,
    uebung: false,
  };
  const kennung = `er-${randomUUID()}`;
  const notruf = { kennung, geraet: `ge-${randomUUID()}`, daten: { ...daten, ...fall } };
  const ordner = await mkdtemp(join(tmpdir(), 'film-'));
  const film = join(ordner, 'code.y4m');
  // The film has to be complete before the browser starts, since it is handed over as an option of
  // `mitAnwendung`.
  await writeFile(film, filmVon(QrNotruf.felder(QrNotruf.packen(notruf))));
  await mitAnwendung(
    async ({ seite, kontext }) => {
      await kontext.grantPermissions(['camera']);
      await gehe(seite, '#/scan');
      // This keeps a handle on the stream while the camera runs. The tracks can then still be
      // asked for their state when the page has moved on and the video element may be gone.
      const kamera = await seite.waitForFunction(() => document.querySelector('video')?.srcObject);
      await seite.getByRole('heading', { name: 'PERSON ÜBER BORD · Möwe' }).waitFor();
      const spuren = await kamera.evaluate((strom) =>
        (strom as MediaStream).getTracks().map(({ readyState }) => readyState),
      );
      expect(spuren).toEqual(['ended']);
    },
    { film },
  );
  await rm(ordner, { recursive: true });
});

/** A picture of the code as a phone sees it at night: grey on grey, and turned. */
function filmVon({ anzahl, dunkel }: ReturnType<typeof QrNotruf.felder>): Buffer {
  // Width and height in pixels, the side of one module in pixels, and the turn in radians: 0.2 is
  // about 11.5 degrees.
  const [breite, hoehe, modul, winkel] = [640, 480, 5, 0.2];
  const helligkeit = Buffer.alloc(breite * hoehe, 30);
  for (let i = 0; i < helligkeit.length; i++) {
    const [x, y] = [(i % breite) - breite / 2, Math.floor(i / breite) - hoehe / 2];
    const [sin, cos] = [Math.sin(winkel), Math.cos(winkel)];
    // Each pixel is turned back around the middle of the picture to find the module it shows. At
    // the very middle `x` and `y` are 0, so a code of 45 modules gives column and row 22.
    const spalte = Math.floor((x * cos + y * sin) / modul + anzahl / 2);
    const zeile = Math.floor((y * cos - x * sin) / modul + anzahl / 2);
    // The smaller and the larger of the two indices are enough to test both directions at once.
    const [vorn, hinten] = [Math.min(zeile, spalte), Math.max(zeile, spalte)];
    const aufDemCode = vorn >= 0 && hinten < anzahl;
    // Four light modules around the code form the quiet zone that a QR reader needs. Dark modules
    // get 50, light ones 110, and the surroundings keep 30.
    if (vorn >= -4 && hinten < anzahl + 4) {
      helligkeit[i] = aufDemCode && dunkel(zeile, spalte) ? 50 : 110;
    }
  }
  // In 4:2:0 the two colour planes together take half as many bytes as the brightness, here
  // 153600, and 128 means no colour.
  const farbe = Buffer.alloc((breite * hoehe) / 2, 128);
  const bild = [Buffer.from('FRAME\n'), helligkeit, farbe];
  const kopf = Buffer.from(`YUV4MPEG2 W${breite} H${hoehe} F10:1 Ip A1:1 C420jpeg\n`);
  return Buffer.concat([kopf, ...bild, ...bild]);
}

/** A trip of today with the boat „Möwe“, and the press in its cockpit. */
async function ueberBord({ seite, kontext }: Anwendung): Promise<void> {
  // Permission and position must be set before the press, so that the alarm can take up the
  // position at once.
  await kontext.grantPermissions(['geolocation']);
  await kontext.setGeolocation({ latitude: HIER.breite, longitude: HIER.laenge, accuracy: 5 });
  await moduleDa(seite);
  await reiseAnlegen(seite);
  await tippen(seite.getByRole('button', { name: 'Person über Bord' }));
  await seite.getByText('Seit dem Sturz').waitFor();
}
