import {
  artVon,
  type Box,
  type Modus,
  mitKleinem,
  type Seite,
  type Spalte,
  seiteAusErkennung,
  seiteLesen,
  seiteVonWoertern,
  spaltenVon,
  vomBogen,
  type Wort,
  type Zeile,
} from '../../regeln/erfassung/index.ts';
import { erkennen, starten } from './arbeiter.ts';
import {
  type Ausschnitt,
  alsJpeg,
  aufbereiten,
  begrenzt,
  bildLaden,
  ganzesBild,
  geradeGezogen,
  schriftbogen,
  zeichnen,
} from './bildflaeche.ts';
import type { Fortschritt } from './dateien.ts';
import { lageFinden, ZWEIFELHAFT } from './lage.ts';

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
/** As sharp as most photos are. */
const SCHARF = 4000;
/** Enlarged more, writing only gets blurred. */
const GROESSTE = 2.2;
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
  const foto = await bildLaden(blob);
  let bild = foto;
  try {
    await starten(fortschritt);
    const blatt = await geradeGezogen(foto);
    let lage = blatt && (await lageFinden(blatt, schritt, { blatt: true }));
    if (blatt && lage && lage.punkte >= ZWEIFELHAFT) bild = blatt;
    else {
      blatt?.close();
      lage = await lageFinden(foto, schritt);
    }
    const { ausschnitt, drehung } = lage;
    const gezeichnet = (was: Ausschnitt, groesse = GROESSE) =>
      zeichnen(bild, was, begrenzt(was, groesse), drehung);
    schritt('Text wird gelesen …');
    const flaeche = gezeichnet(ausschnitt);
    // Encoded while the engine reads, so that the result needs not wait for it.
    const jpeg = alsJpeg(flaeche);
    jpeg.catch(() => {});
    const erste = await seiteVon(flaeche);
    // What two ways of reading agree on is hardly ever misread.
    schritt('Text wird ein zweites Mal gelesen …');
    const lesungen = [erste, await seiteVon(flaeche, { modus: 'flach', verstreut: true })];
    const spalten = spaltenVon(erste);
    if (lesungen.some(istFormular)) {
      schritt('Jedes Feld wird einzeln gelesen …');
      lesungen.push(await felderLesen(gezeichnet(ausschnitt, SCHARF), erste));
    } else if (spalten.length > 1) {
      schritt('Jede Spalte wird einzeln gelesen …');
      lesungen.push(await spaltenLesen(gezeichnet(ausschnitt, SCHARF), spalten, erste));
    }
    const [seite = erste, ...weitere] = lesungen.map((eine) => mitKleinem(eine, lesungen));
    const wege: [Ausschnitt, Modus][] = [
      [ganzesBild(bild), 'binaer'],
      [ausschnitt, 'gruen'],
    ];
    for (const [i, [was, modus]] of wege.entries()) {
      if ([seite, ...weitere].some(istStark)) break;
      schritt(`Noch einmal mit anderer Bildaufbereitung (${i + 1} von ${wege.length}) …`);
      weitere.push(await seiteVon(gezeichnet(was), { modus }));
    }
    const { width: breite, height: hoehe } = flaeche;
    return { seite, weitere, bild: await jpeg, breite, hoehe, drehung, ausschnitt };
  } finally {
    foto.close();
    bild.close();
  }
}

async function seiteVon(
  flaeche: OffscreenCanvas,
  { modus, verstreut }: { modus?: Modus; verstreut?: boolean } = {},
): Promise<Seite> {
  const grau = await aufbereiten(flaeche, modus);
  const ergebnis = await erkennen(grau, { mitAufbau: true, verstreut });
  return seiteAusErkennung(ergebnis, flaeche.width, flaeche.height);
}

/** In a folded paper the rows of its pages run into each other, and the writing is small. */
async function spaltenLesen(
  flaeche: OffscreenCanvas,
  spalten: readonly Spalte[],
  { breite, hoehe }: Seite,
): Promise<Seite> {
  const mass = flaeche.width / breite;
  const zeilen: Zeile[] = [];
  for (const { x0, x1 } of spalten) {
    const spalte = { x: x0 * mass, y: 0, b: (x1 - x0) * mass, h: flaeche.height };
    const faktor = Math.min(GROESSTE, GROESSE / Math.max(spalte.b, spalte.h));
    const gelesen = await seiteVon(zeichnen(flaeche, spalte, faktor));
    const zurueck = ({ b }: Wort): Box => {
      const [x, y] = [
        (wert: number) => x0 + wert / faktor / mass,
        (wert: number) => wert / faktor / mass,
      ];
      return { x0: x(b.x0), x1: x(b.x1), y0: y(b.y0), y1: y(b.y1) };
    };
    for (const { woerter } of gelesen.zeilen) {
      zeilen.push(seiteVonWoertern(woerter.map((wort) => ({ ...wort, b: zurueck(wort) }))));
    }
  }
  return { breite, hoehe, zeilen };
}

/** The papers of vehicles are full of small boxes, and a paper that nobody knows may be one of them. */
function istFormular(seite: Seite): boolean {
  const art = artVon(seiteLesen(seite).artId);
  return !art || art.gehoertZu === 'fahrzeug';
}

async function felderLesen(flaeche: OffscreenCanvas, { breite, hoehe }: Seite): Promise<Seite> {
  const mass = breite / flaeche.width;
  const { bild, plaetze } = await schriftbogen(flaeche);
  const gelesen = await erkennen(bild, { mitAufbau: true, verstreut: true });
  return vomBogen(seiteAusErkennung(gelesen), plaetze, { breite, hoehe, mass });
}

/** An invoice has fewer fields than that: there all of them are enough. */
function istStark(seite: Seite): boolean {
  const { artId, felder } = seiteLesen(seite);
  const moeglich = artVon(artId)?.angaben.length ?? STARK;
  return Object.keys(felder).length >= Math.min(STARK, moeglich);
}
