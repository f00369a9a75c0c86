import {
  artVon,
  type Modus,
  type Seite,
  seiteAusErkennung,
  seiteLesen,
  seitenVereinen,
  seiteVonWoertern,
} from '../../regeln/erfassung/index.ts';
import { erkennen, starten } from './arbeiter.ts';
import {
  type Ausschnitt,
  alsJpeg,
  aufbereiten,
  begrenzt,
  bildLaden,
  ganzesBild,
  zeichnen,
} from './bildflaeche.ts';
import type { Fortschritt } from './dateien.ts';
import { lageFinden } from './lage.ts';

export type Lesung = {
  readonly seite: Seite;
  /** The same photo read in other ways. */
  readonly weitere: readonly Seite[];
  /** What was read, in colour and upright: places on it are fractions of this picture. */
  readonly bild: Blob;
  readonly breite: number;
  readonly hoehe: number;
  readonly drehung: number;
  readonly ausschnitt: Ausschnitt;
  readonly quelle?: 'lesedienst';
};

const GROESSE = 2400;
/** A page from which so many fields were read needs no other way. */
const STARK = 6;

/**
 * Reads a photo on the device. It is never sent anywhere. Where `erwuenscht` says that nobody waits
 * for it any more, it ends with the step that it is at: the next photo needs the engine.
 */
export async function lesen(
  blob: Blob,
  fortschritt?: Fortschritt,
  erwuenscht = () => true,
): Promise<Lesung> {
  const schritt: Fortschritt = (text) => {
    if (!erwuenscht()) throw new Error('Das Lesen wurde abgebrochen.');
    fortschritt?.(text);
  };
  schritt('Bild wird geöffnet …');
  const bild = await bildLaden(blob);
  try {
    await starten(fortschritt);
    const { ausschnitt, drehung } = await lageFinden(bild, schritt);
    const gezeichnet = (was: Ausschnitt) => zeichnen(bild, was, begrenzt(was, GROESSE), drehung);
    schritt('Text wird gelesen …');
    const flaeche = gezeichnet(ausschnitt);
    // Encoded while the engine reads, so that the result needs not wait for it.
    const jpeg = alsJpeg(flaeche);
    jpeg.catch(() => {});
    const seite = await mitHaelften(flaeche, await seiteVon(flaeche), schritt);
    const wege: [Ausschnitt, Modus][] = [
      [ganzesBild(bild), 'binaer'],
      [ganzesBild(bild), 'gruen'],
      [ausschnitt, 'gruen'],
    ];
    const weitere: Seite[] = [];
    let stark = istStark(seite);
    for (const [i, [was, modus]] of wege.entries()) {
      if (stark) break;
      schritt(`Noch einmal mit anderer Bildaufbereitung (${i + 1} von ${wege.length}) …`);
      const gelesen = await seiteVon(gezeichnet(was), modus);
      weitere.push(gelesen);
      stark = istStark(gelesen);
    }
    const { width: breite, height: hoehe } = flaeche;
    return { seite, weitere, bild: await jpeg, breite, hoehe, drehung, ausschnitt };
  } finally {
    bild.close();
  }
}

async function seiteVon(flaeche: OffscreenCanvas, modus?: Modus): Promise<Seite> {
  const ergebnis = await erkennen(await aufbereiten(flaeche, modus), { mitAufbau: true });
  return seiteAusErkennung(ergebnis, flaeche.width, flaeche.height);
}

/** In an opened booklet the rows of both pages run into each other, so each is read by itself too. */
async function mitHaelften(
  flaeche: OffscreenCanvas,
  ganze: Seite,
  schritt: Fortschritt,
): Promise<Seite> {
  const { width, height } = flaeche;
  const breit = width > 1.25 * height;
  if (!breit && ganze.zeilen.length >= 3) return ganze;
  schritt('Beide Seiten werden einzeln gelesen …');
  const [b, h] = breit ? [width / 2, height] : [width, height / 2];
  let seite = ganze;
  for (const haelfte of [0, 1]) {
    const [x, y] = breit ? [b * haelfte, 0] : [0, h * haelfte];
    const gelesen = await seiteVon(zeichnen(flaeche, { x, y, b, h }, 1));
    const zeilen = gelesen.zeilen.map(({ woerter }) =>
      seiteVonWoertern(
        woerter.map((wort) => {
          const { x0, y0, x1, y1 } = wort.b;
          return { ...wort, b: { x0: x0 + x, y0: y0 + y, x1: x1 + x, y1: y1 + y } };
        }),
      ),
    );
    seite = seitenVereinen(seite, { breite: width, hoehe: height, zeilen });
  }
  return seite;
}

/** An invoice has fewer fields than that: there all of them are enough. */
function istStark(seite: Seite): boolean {
  const { artId, felder } = seiteLesen(seite);
  const moeglich = artVon(artId)?.angaben.length ?? STARK;
  return Object.keys(felder).length >= Math.min(STARK, moeglich);
}
