/** The one worker in which the engine reads. It is started once and serves every photo. */

import type Tesseract from 'tesseract.js';
import type { Erkennung } from '../../regeln/erfassung/index.ts';
import { bereitmachen, type Fortschritt, motorAdresse } from './dateien.ts';

type Arbeiter = Tesseract.Worker;

/** Reads only the lines of the networks, which is what the German data is made for. */
const NUR_ZEILENLESER = 1;

/** How the engine looks for text on a picture, in its own numbers. */
const ABSAETZE = '3';
const VERSTREUT = '11';

let arbeiter: Arbeiter | null = null;
let wirdGeladen: Promise<Arbeiter> | null = null;
let schlange: Promise<unknown> = Promise.resolve();

/** Whoever asks while the worker starts gets the same one; after a failure the next try begins anew. */
export function starten(fortschritt?: Fortschritt): Promise<Arbeiter> {
  wirdGeladen ??= laden(fortschritt).catch((fehler) => {
    wirdGeladen = null;
    throw fehler;
  });
  return wirdGeladen;
}

export async function beenden(): Promise<void> {
  const bisheriger = arbeiter;
  arbeiter = null;
  wirdGeladen = null;
  await bisheriger?.terminate();
}

/**
 * Reads a grey picture. With `nurZeichen` the engine sees no other characters in it. Where the text is
 * `verstreut`, it looks for single lines in place of paragraphs.
 */
export function erkennen(
  bild: Blob,
  { mitAufbau = false, nurZeichen = '', verstreut = false } = {},
): Promise<Erkennung> {
  return ungeteilt(async (motor) => {
    await motor.setParameters({
      tessedit_char_whitelist: nurZeichen,
      tessedit_pageseg_mode: (verstreut ? VERSTREUT : ABSAETZE) as Tesseract.PSM,
    });
    const ausgabe = mitAufbau ? { blocks: true, text: true } : undefined;
    const { data } = await motor.recognize(bild, {}, ausgabe);
    return data;
  });
}

/**
 * Several readings can ask at once, but the settings belong to the worker: one is served after the
 * other. A worker that failed is not used again, whatever it was set to.
 */
function ungeteilt<T>(aufgabe: (motor: Arbeiter) => Promise<T>): Promise<T> {
  const ergebnis = schlange.then(async () => {
    const motor = await starten();
    try {
      return await aufgabe(motor);
    } catch (fehler) {
      await beenden();
      throw fehler;
    }
  });
  schlange = ergebnis.catch(() => {});
  return ergebnis;
}

async function laden(fortschritt?: Fortschritt): Promise<Arbeiter> {
  await bereitmachen(fortschritt);
  const { createWorker } = await skriptLaden();
  fortschritt?.('Erkennung wird gestartet …');
  arbeiter = await new Promise<Arbeiter>((fertig, gescheitert) => {
    createWorker('deu', NUR_ZEILENLESER, {
      workerPath: motorAdresse('worker.min.js'),
      corePath: motorAdresse(),
      langPath: motorAdresse(),
      gzip: true,
      cacheMethod: 'none',
      workerBlobURL: false,
      // Without it a failure would be thrown into the page, and a missing file waited for for ever.
      errorHandler: (grund) => gescheitert(new Error(String(grund))),
    }).then(fertig, (grund) => gescheitert(new Error(String(grund))));
  });
  return arbeiter;
}

/** The loader brings the engine's entry object into the page. */
function skriptLaden(): Promise<typeof Tesseract> {
  const vorhanden = () => (globalThis as { Tesseract?: typeof Tesseract }).Tesseract;
  return new Promise((fertig, gescheitert) => {
    const entscheiden = () => {
      const da = vorhanden();
      if (da) fertig(da);
      else gescheitert(new Error('Die Texterkennung konnte nicht geladen werden.'));
    };
    if (vorhanden()) return entscheiden();
    const skript = document.createElement('script');
    skript.src = motorAdresse('tesseract.min.js');
    skript.addEventListener('load', entscheiden);
    skript.addEventListener('error', entscheiden);
    document.head.append(skript);
  });
}
