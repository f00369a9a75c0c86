/*
 * Takes the network away, then asks the manual for a picture on its page and for the images inside
 * the PDF that it saves.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { VERSION } from '../src/kern/regeln/programm/version.ts';
import { gehe, mitAnwendung, tippen } from './bordmittel.ts';

test('without a network the manual has its pictures, on the page and in the PDF', async () => {
  await mitAnwendung(async ({ seite, netz, offlineBereit }) => {
    await offlineBereit();
    await netz(false);
    await gehe(seite, '#/handbuch/wachgeraet');
    const bild = seite.locator('figure img');
    await bild.scrollIntoViewIfNeeded();
    // The natural width stays 0 until a picture has loaded, so a missing one fails here.
    await expect.poll(() => bild.evaluate((b: HTMLImageElement) => b.naturalWidth)).toBe(600);
    await gehe(seite, '#/handbuch?sprache=en');
    const [datei] = await Promise.all([
      seite.waitForEvent('download'),
      tippen(seite.getByRole('button', { name: 'Save manual as PDF' })),
    ]);
    expect(datei.suggestedFilename()).toBe(`Drovalin_Manual_${VERSION}.pdf`);
    // Latin-1 turns each byte into one character, so the binary file can be searched as text.
    const pdf = (await readFile(await datei.path())).toString('latin1');
    expect(pdf.match(/\/Subtype \/Image/g)).toHaveLength(33);
  });
});
