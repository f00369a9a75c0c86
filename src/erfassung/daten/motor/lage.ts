import {
  type ErkanntesWort,
  type Erkennung,
  erkannteZeilen,
} from '../../regeln/erfassung/index.ts';
import { erkennen } from './arbeiter.ts';
import {
  type Ausschnitt,
  aufbereiten,
  ausschnittFinden,
  begrenzt,
  ganzesBild,
  zeichnen,
} from './bildflaeche.ts';
import type { Fortschritt } from './dateien.ts';

/** How the writing lies on a photo. */
export type Lage = {
  readonly ausschnitt: Ausschnitt;
  /** The quarter turns, clockwise in degrees, that bring it upright. */
  readonly drehung: number;
  readonly punkte: number;
};

type Wertung = (ergebnis: Erkennung) => number;

const PROBE = 1300;
const GENAU = 2400;
/** From so many points on a reading is surely upright. */
const EINDEUTIG = 220;
/** Below so many the writing may be too small for a probe, … */
const KLEINE_SCHRIFT = 80;
/** … and below so many the document may have been cut out wrongly. */
export const ZWEIFELHAFT = 150;

/** A `blatt` is nothing but the document. */
export async function lageFinden(
  bild: ImageBitmap,
  schritt: Fortschritt,
  { blatt = false } = {},
): Promise<Lage> {
  const ausschnitt = blatt ? ganzesBild(bild) : await ausschnittFinden(bild);
  let beste: Lage = { ausschnitt, drehung: 0, punkte: Number.NEGATIVE_INFINITY };
  for (const [i, drehung] of [0, 90, 270, 180].entries()) {
    schritt(`Lage wird gesucht (${i + 1} von 4) …`);
    beste = besser(beste, await probe(bild, ausschnitt, drehung, PROBE, lageWert));
    if (beste.punkte > EINDEUTIG) return beste;
  }
  if (beste.punkte < KLEINE_SCHRIFT) {
    schritt('Lage wird genauer geprüft …');
    beste = await besteVon(bild, ausschnitt, [0, 90, 270], GENAU, genauerWert);
  }
  if (beste.punkte < ZWEIFELHAFT && !ausschnitt.ganz) {
    schritt('Lage wird im ganzen Bild gesucht …');
    const ganz = await besteVon(bild, ganzesBild(bild), [270, 90, 0, 180], PROBE, lageWert);
    beste = besser(beste, ganz);
  }
  return beste;
}

async function besteVon(
  bild: ImageBitmap,
  ausschnitt: Ausschnitt,
  drehungen: readonly number[],
  groesse: number,
  wertung: Wertung,
): Promise<Lage> {
  let beste: Lage = { ausschnitt, drehung: 0, punkte: Number.NEGATIVE_INFINITY };
  for (const drehung of drehungen) {
    beste = besser(beste, await probe(bild, ausschnitt, drehung, groesse, wertung));
  }
  return beste;
}

async function probe(
  bild: ImageBitmap,
  ausschnitt: Ausschnitt,
  drehung: number,
  groesse: number,
  wertung: Wertung,
): Promise<Lage> {
  const flaeche = zeichnen(bild, ausschnitt, begrenzt(ausschnitt, groesse), drehung);
  const ergebnis = await erkennen(await aufbereiten(flaeche), { mitAufbau: true });
  const punkte = wertung(ergebnis) + 2 * (ergebnis.confidence ?? 0);
  return { ausschnitt, drehung, punkte };
}

function besser(bisher: Lage, neue: Lage): Lage {
  return neue.punkte > bisher.punkte ? neue : bisher;
}

/** Long words that lie flat and were surely read: of a page that lies on its side there are none. */
export function lageWert(ergebnis: Erkennung): number {
  const lange = woerterVon(ergebnis).filter(({ text }) => text.length >= 3);
  const flache = lange.filter(({ bbox }) => bbox.x1 - bbox.x0 > bbox.y1 - bbox.y0);
  const anteil = flache.length / (lange.length || 1);
  const sichere = lange.filter(
    ({ text, confidence }) => confidence > 55 && /[A-Za-zÄÖÜäöüß]{4}/.test(text),
  );
  return gewicht(sichere) * anteil * anteil;
}

/** Counts also the fillers of a machine-readable zone. */
function genauerWert(ergebnis: Erkennung): number {
  const woerter = woerterVon(ergebnis);
  const zone = woerter.filter(({ text }) => text.includes('<<')).length;
  const sichere = woerter.filter(({ text, confidence }) => text.length >= 4 && confidence > 40);
  return gewicht(sichere) + 30 * zone;
}

function gewicht(woerter: readonly ErkanntesWort[]): number {
  return woerter.reduce(
    (summe, { text, confidence }) => summe + (text.length * confidence) / 100,
    0,
  );
}

function woerterVon(ergebnis: Erkennung): ErkanntesWort[] {
  return erkannteZeilen(ergebnis).flat();
}
