// Photographs a drawn paper as a phone would. The same paper always gives the same photo.
import { wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import type { Blatt } from './papier.ts';

/**
 * One way of taking the picture. Whatever is left out has no effect: no filter, no light, no
 * grain.
 */
type Weg = {
  /** How the paper lies before the lens, as CSS; `weite` is its longer side. */
  readonly lage?: (weite: number) => string;
  /**
   * The paper lies across, so the frame is computed with its sides swapped.
   */
  readonly quer?: true;
  /** Folded in the middle, the lower half a little up. */
  readonly geknickt?: true;
  /**
   * Acts on the whole scene, table included, not on the paper alone.
   */
  readonly filter?: string;
  /** Light and shadow over everything. */
  readonly licht?: string;
  /**
   * Strength of the grain in steps of brightness, on the scale from 0 to 255.
   */
  readonly rauschen?: number;
};

const WEGE = {
  straight: { lage: () => 'rotate(.6deg)' },
  'from the side': {
    // The distance grows with the paper, so a card and a large sheet are distorted alike. An A4
    // sheet is about 1123 px long, which puts the lens at about 2919 px.
    lage: (weite) => `perspective(${2.6 * weite}px) rotateX(14deg) rotateY(-17deg) rotate(-2deg)`,
  },
  dark: {
    lage: () => 'rotate(-1.5deg)',
    filter: 'brightness(.42) sepia(.35) blur(.25px)',
    licht: 'linear-gradient(200deg, rgb(0 0 0/0) 30%, rgb(0 0 0/.45))',
    rauschen: 14,
  },
  creased: { lage: () => 'rotate(1deg)', geknickt: true },
  turned: { lage: () => 'rotate(91deg)', quer: true },
  glaring: {
    lage: (weite) => `perspective(${4 * weite}px) rotateX(8deg) rotate(1deg)`,
    licht: 'radial-gradient(ellipse 24% 14% at 62% 40%, rgb(255 255 255/.82), rgb(255 255 255/0))',
  },
} satisfies Record<string, Weg>;

/**
 * Taken from the table itself, so a new way gets its name here without further work; satisfies
 * checks the entries yet keeps their keys.
 */
export type Wegname = keyof typeof WEGE;

/** Nobody folds a card. */
export function wegeFuer({ hoehe }: Blatt): Wegname[] {
  const alle = Object.keys(WEGE) as Wegname[];
  return hoehe > KARTENHOEHE ? alle : alle.filter((weg) => weg !== 'creased');
}

const KARTENHOEHE = 54;
/**
 * CSS counts 96 pixels to the inch of 25.4 mm, about 3.78 per millimetre.
 */
const PIXEL_JE_MM = 96 / 25.4;
const LANGE_SEITE = 3200;
const TISCHE = [
  'repeating-linear-gradient(3deg, #6b4a2c 0 9px, #62432a 9px 13px, #70502f 13px 24px)',
  'repeating-linear-gradient(90deg, #8d8f92 0 2px, #85878b 2px 4px)',
  'linear-gradient(30deg, #2c3036, #3b4048)',
];

export async function fotografiert(
  blatt: Blatt,
  schrift: string,
  wegname: Wegname,
  saat: number,
): Promise<Blob> {
  // The wider type is needed because the single entries do not all have every field.
  const weg: Weg = WEGE[wegname];
  const breite = blatt.breite * PIXEL_JE_MM;
  const hoehe = blatt.hoehe * PIXEL_JE_MM;
  const rahmen = bildrahmen(weg.quer ? [hoehe, breite] : [breite, hoehe]);
  // The seed picks the table in turn: 4 gives a remainder of 1 and so the second one.
  const tisch = TISCHE[saat % TISCHE.length];
  const szene = `<div style="position:relative;overflow:hidden;width:${rahmen.breite}px;height:${rahmen.hoehe}px;background:${tisch};filter:${weg.filter ?? 'none'}">
    <style>*{font-variant-ligatures:none!important} p,table,h1{margin:0;padding:0} p{white-space:pre;line-height:1.15}</style>
    <div style="position:absolute;left:${(rahmen.breite - breite) / 2}px;top:${(rahmen.hoehe - hoehe) / 2}px;width:${breite}px;height:${hoehe}px;transform:${weg.lage?.(Math.max(breite, hoehe)) ?? 'none'}">
      ${weg.geknickt ? haelften(blatt, schrift) : papier(blatt, schrift)}
    </div>
    <div style="position:absolute;inset:0;background:${weg.licht ?? 'none'}"></div>
  </div>`;
  const flaeche = await gezeichnet(szene, rahmen);
  // Grain comes last and on the finished pixels, since it belongs to the camera and not to the
  // paper.
  if (weg.rauschen) verrauschen(flaeche, weg.rauschen, saat);
  return flaeche.convertToBlob({ type: 'image/jpeg', quality: 0.85 });
}

/** A photo of three to four around the paper, with some of the table. */
function bildrahmen([breite, hoehe]: readonly [number, number]) {
  const [kurz, lang] = [Math.min(breite, hoehe), Math.max(breite, hoehe)];
  // The longer side of the frame must hold the paper both ways, with 16 % to spare. For A4, 210 ×
  // 297, a third more than the short side is 280, so 297 decides: 344.5 high and 258.4 wide. A
  // square paper gets an upright frame.
  const weite = 1.16 * Math.max(lang, (kurz * 4) / 3);
  return breite > hoehe
    ? { breite: weite, hoehe: (weite * 3) / 4 }
    : { breite: (weite * 3) / 4, hoehe: weite };
}

function papier({ inhalt }: Blatt, schrift: string, stil = ''): string {
  return `<div style="position:absolute;inset:0;background:#fbfaf6;color:#1d1f24;font-family:'${schrift}';${stil}">${inhalt}</div>`;
}

function haelften(blatt: Blatt, schrift: string): string {
  // Both halves hold the whole paper and each is clipped to its part, so the text runs on across
  // the fold. Only the lower one is shaded, darkest at the fold and fading by 62 % of the height.
  const schatten = (winkel: number) =>
    `<div style="position:absolute;inset:0;background:linear-gradient(${winkel}deg, rgb(0 0 0/0) 50%, rgb(0 0 0/.3) 50%, rgb(0 0 0/.04) 62%)"></div>`;
  const mitSchatten = { ...blatt, inhalt: blatt.inhalt + schatten(180) };
  // Height is in millimetres and the distance in pixels, so the factor 12 means a little over
  // three times the height of the paper.
  const tiefe = `perspective(${blatt.hoehe * 12}px)`;
  return [
    papier(blatt, schrift, `clip-path:inset(0 0 50% 0);transform:${tiefe} rotateX(-7deg)`),
    papier(mitSchatten, schrift, `clip-path:inset(50% 0 0 0);transform:${tiefe} rotateX(9deg)`),
  ].join('');
}

async function gezeichnet(
  szene: string,
  { breite, hoehe }: ReturnType<typeof bildrahmen>,
): Promise<OffscreenCanvas> {
  // Scales the longer side of the frame to 3200 pixels, whatever the size of the paper, so a card
  // shows far more pixels per millimetre than a sheet.
  const mass = LANGE_SEITE / Math.max(breite, hoehe);
  // Markup inside an SVG has to be well-formed XML. The papers are written as loose HTML, so they
  // are parsed as that and serialised anew further down.
  const wurzel = new DOMParser().parseFromString(szene, 'text/html').body.firstElementChild;
  if (!wurzel) throw new Error('Nothing to draw.');
  const [b, h] = [Math.round(breite * mass), Math.round(hoehe * mass)];
  // Size in target pixels, viewBox in CSS pixels: the browser enlarges the scene before it draws
  // it, so letters stay sharp instead of being blown up.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${b}" height="${h}" viewBox="0 0 ${breite} ${hoehe}"><foreignObject width="100%" height="100%">${new XMLSerializer().serializeToString(wurzel)}</foreignObject></svg>`;
  const bild = new Image();
  // An SVG shown as an image loads nothing from outside, so the typefaces must be installed on the
  // machine; otherwise another one is drawn in their place.
  bild.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`;
  await bild.decode();
  const flaeche = new OffscreenCanvas(b, h);
  flaeche.getContext('2d')?.drawImage(bild, 0, 0);
  return flaeche;
}

function verrauschen(flaeche: OffscreenCanvas, staerke: number, saat: number): void {
  const stift = flaeche.getContext('2d');
  if (!stift) return;
  const { zahl } = wuerfel(saat);
  const bild = stift.getImageData(0, 0, flaeche.width, flaeche.height);
  for (let i = 0; i < bild.data.length; i += 4) {
    // One step for red, green and blue together gives grey grain without colour. With a strength
    // of 14, a draw of 0 darkens the pixel by 14.
    const stufe = zahl(2 * staerke) - staerke;
    // The pixel array clamps by itself, so a sum below 0 or above 255 stays at the end of the
    // scale. Opacity, the fourth value, is left alone.
    for (const kanal of [0, 1, 2]) bild.data[i + kanal] = (bild.data[i + kanal] ?? 0) + stufe;
  }
  stift.putImageData(bild, 0, 0);
}
