import { vi } from 'vitest';
import type { Seite } from '../regeln/erfassung/index.ts';

/**
 * Puts an engine into the page that reads what the test says, given the characters it is allowed,
 * whether it reads a page or only a part of one, and whether it looks for single lines.
 * Gives the function that starts it.
 */
export function motorStellen(
  lesung: (zeichen: string, ganzeSeite: boolean, verstreut: boolean) => string | Seite,
) {
  vi.spyOn(caches, 'open').mockRejectedValue(new Error('No cache'));
  const createWorker = vi.fn(async () => {
    let zeichen = 'alle';
    let verstreut = false;
    return {
      terminate: async () => {},
      async setParameters(neu: { tessedit_char_whitelist: string; tessedit_pageseg_mode: string }) {
        zeichen = neu.tessedit_char_whitelist || 'alle';
        verstreut = neu.tessedit_pageseg_mode === '11';
      },
      async recognize(_bild: Blob, _wahl: object, ausgabe?: object) {
        await new Promise((weiter) => setTimeout(weiter, 5));
        return { data: ergebnis(lesung(zeichen, Boolean(ausgabe), verstreut)) };
      },
    };
  });
  Object.assign(globalThis, { Tesseract: { createWorker } });
  return createWorker;
}

export function motorEntfernen(): void {
  Reflect.deleteProperty(globalThis, 'Tesseract');
}

/** A white sheet with one red corner. */
export async function foto(breite = 40, hoehe = 20): Promise<File> {
  const flaeche = new OffscreenCanvas(breite, hoehe);
  const stift = flaeche.getContext('2d');
  if (!stift) throw new Error('no drawing surface');
  stift.fillStyle = '#fff';
  stift.fillRect(0, 0, breite, hoehe);
  stift.fillStyle = '#f00';
  stift.fillRect(0, 0, breite / 4, hoehe / 4);
  return new File([await flaeche.convertToBlob()], 'foto.png', { type: 'image/png' });
}

function ergebnis(gelesen: string | Seite) {
  if (typeof gelesen === 'string') return { text: gelesen };
  const lines = gelesen.zeilen.map(({ woerter }) => {
    return { words: woerter.map(({ t, konf, b }) => ({ text: t, confidence: konf, bbox: b })) };
  });
  const text = gelesen.zeilen.map((zeile) => zeile.text).join('\n');
  return { text, confidence: 90, blocks: [{ paragraphs: [{ lines }] }] };
}
