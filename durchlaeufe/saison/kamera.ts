// Renews the pictures of the manual, from the scenes that the seasons show.
import { existsSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import type { Page } from 'playwright';
import type { Kamera } from './nutzer.ts';

const ORDNER = 'public/handbuch';

/** As large as a phone, and dense enough for the PDF: every device stores all of them. */
export const FORMAT = { breite: 400, hoehe: 720, dichte: 1.5 };

/** A map fades its tiles in by the clock, which stands nearly still. */
const style = '.leaflet-tile { opacity: 1 !important }';

export function kamera(seite: Page): Kamera {
  return async (bild, ab) => {
    if (ab) await nachOben(seite, ab);
    await fertigGezeichnet(seite);
    const neu = await seite.screenshot({
      type: 'jpeg',
      quality: 65,
      animations: 'disabled',
      style,
    });
    const datei = `${ORDNER}/${bild}.jpg`;
    const alt = existsSync(datei) ? await readFile(datei) : null;
    if (!alt || !(await gleich(seite, alt, neu))) await writeFile(datei, neu);
  };
}

async function nachOben(seite: Page, text: string | RegExp): Promise<void> {
  const stelle = seite.getByText(text).filter({ visible: true }).first();
  await stelle.evaluate((e) => {
    e.scrollIntoView({ block: 'start' });
    scrollBy(0, -8);
  });
}

async function fertigGezeichnet(seite: Page): Promise<void> {
  await seite.waitForFunction(
    () =>
      [...document.images].every(
        (b) => b.complete || b.getBoundingClientRect().top > innerHeight,
      ) &&
      !document.querySelector('.leaflet-tile:not(.leaflet-tile-loaded)') &&
      !/Wird (geladen|gelesen) …|Karte wird gezeichnet …/.test(document.body.textContent),
  );
  await seite.evaluate(() => {
    (document.activeElement as HTMLElement | null)?.blur();
    return document.fonts.ready;
  });
  await seite.waitForTimeout(300);
}

/** To the eye: another browser draws letters a little differently, and that renews no file. */
async function gleich(seite: Page, alt: Buffer, neu: Buffer): Promise<boolean> {
  return seite.evaluate(
    async (dateien) => {
      const punkte = dateien.map(async (datei) => {
        const bytes = Uint8Array.from(atob(datei), (c) => c.charCodeAt(0));
        const bild = await createImageBitmap(new Blob([bytes]));
        const flaeche = new OffscreenCanvas(bild.width, bild.height).getContext('2d');
        flaeche?.drawImage(bild, 0, 0);
        return flaeche?.getImageData(0, 0, bild.width, bild.height).data ?? [];
      });
      const [a = [], b = []] = await Promise.all(punkte);
      if (a.length !== b.length) return false;
      // A word is a few strong differences, another colour many weak ones.
      let stark = 0;
      let schwach = 0;
      for (let i = 0; i < a.length; i++) {
        const unterschied = Math.abs((a[i] ?? 0) - (b[i] ?? 0));
        if (unterschied > 96) stark++;
        else if (unterschied > 16) schwach++;
      }
      return stark < 60 && schwach < a.length / 100;
    },
    [alt, neu].map((datei) => datei.toString('base64')),
  );
}
