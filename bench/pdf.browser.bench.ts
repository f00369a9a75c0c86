/*
 * Times how long a travel book takes to become the bytes of a PDF. One picture is drawn beforehand
 * and used again for each photo, so drawing and JPEG encoding stay out of the time.
 */
import { expect, test } from 'vitest';
import * as Pdf from '../src/austausch/regeln/pdf/index.ts';
import { messe } from './messen.ts';

const SEITEN = 200;
const BILDER = 60;

const NOTIZ = [
  'Früh ausgelaufen, Wind aus Südwest mit fünf bis sechs, in Böen sieben; das Groß gerefft.',
  'Mittags vor der Schleuse gewartet, danach 38,50 € für Liegeplatz, Strom und Wasser bezahlt.',
  'Am Abend die Bilge geprüft und den Ölstand der Maschine notiert.',
].join(' ');

test('a travel book of 200 pages with 60 pictures', async (kontext) => {
  const foto = await fotografiert();
  // An extra build outside the clock supplies the size for the remark: 8,430,000 bytes read as 8.4
  // MB.
  const { groesse } = reisebuch(foto);
  const bemerkung = `${(groesse / 1e6).toFixed(1)} MB`;
  await messe(kontext, 'PDF of 200 pages with 60 pictures', 9, () => reisebuch(foto), bemerkung);
});

function reisebuch(foto: Uint8Array): { groesse: number } {
  const dokument = Pdf.neu({ fuss: 'Drovalin', titel: 'Reise' });
  // The page count is looked at between days, and a day can add more than one page. The check for
  // exactly 200 below therefore depends on the amount of text: a longer note can overshoot it, or
  // end the book before 60 pictures are in.
  for (let tag = 1; dokument.seitenAnzahl() < SEITEN; tag++) {
    dokument.abschnitt(`Tag ${tag}`).zeile('Route', 'Kiel → Marstal').zeile('Notiz', NOTIZ);
    for (let i = 0; i < 8; i++) dokument.absatz(`${i + 8}:00  Eintrag ${i}: ${NOTIZ}`);
    const spalten = [
      { titel: 'Datum', breite: 70 },
      { titel: 'Ort', breite: 160 },
      { titel: 'Notiz' },
    ];
    dokument.tabelle(spalten, [['04.05.2026', 'Marstal', NOTIZ]]);
    if (dokument.bilderAnzahl() < BILDER) dokument.bild(foto, { unterschrift: `Foto ${tag}` });
  }
  expect([dokument.seitenAnzahl(), dokument.bilderAnzahl()]).toEqual([SEITEN, BILDER]);
  return { groesse: dokument.bytes().length };
}

/** A picture as large as the photos of a travel book are after shrinking. */
async function fotografiert(): Promise<Uint8Array> {
  const flaeche = new OffscreenCanvas(1400, 1050);
  const stift = flaeche.getContext('2d');
  if (!stift) throw new Error('No drawing surface');
  // Colours and places follow from `i` alone, without chance, so each run draws the same picture.
  for (let i = 0; i < 20_000; i++) {
    stift.fillStyle = `hsl(${(i * 137) % 360} 60% 50%)`;
    stift.fillRect((i * 211) % 1400, (i * 307) % 1050, 24, 24);
  }
  const blob = await flaeche.convertToBlob({ type: 'image/jpeg', quality: 0.82 });
  return new Uint8Array(await blob.arrayBuffer());
}
