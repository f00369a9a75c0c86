/*
 * Reads a photo through the reading service in place of the engine on the device. The photo is
 * shrunk, encoded and handed to the caller's `senden`, so nothing here knows about accounts or
 * consent. The answer becomes pages, and the same copy that was sent is turned upright to match
 * them. A refusal ends as a `Lesedienstfehler` whose `art` tells the page what to do about it.
 */
import { base64Von } from '../../../kern/daten/huelle/index.ts';
import { type Dienstantwort, seitenAusLesedienst } from '../../regeln/erfassung/index.ts';
import { alsJpeg, begrenzt, bildLaden, ganzesBild, stiftFuer, zeichnen } from './bildflaeche.ts';
import type { Fortschritt } from './dateien.ts';
import type { Lesung } from './lesen.ts';

export type Dienstfehler = 'zustimmung' | 'anmeldung' | 'dienst';

export type Dienstergebnis =
  | { readonly ok: true; readonly antwort: Dienstantwort }
  | {
      readonly ok: false;
      readonly art: Dienstfehler;
      readonly fehler: string;
      readonly status?: number;
    };

/** Why the reading service read nothing. */
export class Lesedienstfehler extends Error {
  readonly art: Dienstfehler;

  constructor(art: Dienstfehler, text: string) {
    super(text);
    this.art = art;
  }
}

const GROESSE = 2200;

/** Has a smaller copy of the photo read by the service, and turns it upright as the answer says. */
export async function lesenLesedienst(
  blob: Blob,
  fortschritt: Fortschritt | undefined,
  senden: (base64: string) => Promise<Dienstergebnis | null | undefined>,
): Promise<Lesung & { readonly reihen: Lesung['seite'] }> {
  fortschritt?.('Bild wird vorbereitet …');
  const bild = await bildLaden(blob);
  const ganz = ganzesBild(bild);
  // A longer side of 4400 gives the factor 0.5; a photo within 2200 keeps its size.
  const kopie = zeichnen(bild, ganz, begrenzt(ganz, GROESSE));
  bild.close();
  const base64 = await alsBase64(kopie);
  fortschritt?.('Das Foto wird zum Lesen gesendet …');
  const ergebnis = await senden(base64);
  // No answer at all is treated like a failure: it becomes `dienst` with the general text, which
  // also replaces an empty `fehler`.
  if (!ergebnis?.ok) {
    const text = ergebnis?.fehler || 'Der Lesedienst hat nicht geantwortet.';
    throw new Lesedienstfehler(ergebnis?.art ?? 'dienst', text);
  }
  fortschritt?.('Text wird ausgewertet …');
  const groesse = { breite: kopie.width, hoehe: kopie.height };
  const { seite, weitere, winkel, breite, hoehe } = seitenAusLesedienst(ergebnis.antwort, groesse);
  const aufrecht = new OffscreenCanvas(breite, hoehe);
  const stift = stiftFuer(aufrecht);
  stift.translate(breite / 2, hoehe / 2);
  // The canvas turns clockwise, so the minus undoes the angle found: at 90 a copy of 40 by 20
  // fills a surface of 20 by 40.
  stift.rotate((-winkel * Math.PI) / 180);
  stift.drawImage(kopie, -kopie.width / 2, -kopie.height / 2);
  return {
    seite,
    weitere,
    reihen: weitere[0],
    bild: await alsJpeg(aufrecht),
    breite,
    hoehe,
    drehung: winkel,
    ausschnitt: { x: 0, y: 0, b: breite, h: hoehe, ganz: true },
    quelle: 'lesedienst',
  };
}

async function alsBase64(flaeche: OffscreenCanvas): Promise<string> {
  try {
    const jpeg = await alsJpeg(flaeche, 0.92);
    // A browser that can't encode the wanted type hands back PNG instead of failing, hence the
    // look at the type.
    if (jpeg.type !== 'image/jpeg') throw new Error(jpeg.type);
    return await base64Von(jpeg);
  } catch {
    throw new Error('Das Bild konnte nicht vorbereitet werden.');
  }
}
