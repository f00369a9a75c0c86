/** The alarm of a person over board as a QR code: the way to another device without a network. */
import encoder from 'qrcode-generator';
import { alsListe } from '../../../kern/regeln/werte.ts';
import { type Notruf, notrufLesen } from '../notruf.ts';

/** Kind and version of the text. Codes of older versions of the application stay readable. */
export const VORSATZ = 'DVNOT1:';

const SVG = 'http://www.w3.org/2000/svg';
const RUHEZONE = 4;

export function packen({ kennung, geraet, daten: d }: Notruf): string {
  const werte = [
    kennung,
    geraet,
    ...[d.name, d.rufzeichen, d.mmsi, d.atis].map((text) => text || ''),
    d.ms || null,
    zahlOderNull(d.breite),
    zahlOderNull(d.laenge),
    d.personen || 0,
    d.uebung ? 1 : 0,
    d.art || '',
    zahlOderNull(d.genauigkeit),
  ];
  // Readers disagree on everything that is not ASCII.
  const ascii = JSON.stringify(werte).replace(
    /[\u0080-\uFFFF]/g,
    (zeichen) => `\\u${zeichen.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
  return VORSATZ + ascii;
}

export function lesen(inhalt: unknown): Notruf | null {
  const text = String(inhalt ?? '');
  if (!text.startsWith(VORSATZ)) return null;
  const werte = alsListe(gelesen(text.slice(VORSATZ.length)));
  if (werte.length < 11) return null;
  const [kennung, geraet, name, rufzeichen, mmsi, atis, ms, breite, laenge, ...uebrige] = werte;
  const [personen, uebung, art, genauigkeit] = uebrige;
  const boot = { art, name, rufzeichen, mmsi, atis, personen };
  const daten = { ...boot, ms, breite, laenge, genauigkeit, uebung: uebung === 1 };
  const notruf = notrufLesen({ kennung, geraet, daten });
  return notruf as Notruf | null;
}

/** The modules of the code in the smallest size that holds the text. */
export function felder(inhalt: string): {
  anzahl: number;
  dunkel(zeile: number, spalte: number): boolean;
} {
  const code = encoder(0, 'M');
  code.addData(inhalt);
  code.make();
  return { anzahl: code.getModuleCount(), dunkel: (zeile, spalte) => code.isDark(zeile, spalte) };
}

/** Black on white, also in a dark display theme. */
export function bild(doc: Document, inhalt: string): SVGSVGElement {
  const { anzahl, dunkel } = felder(inhalt);
  const seite = anzahl + 2 * RUHEZONE;
  const stellen = Array.from({ length: anzahl }, (_, i) => i);
  const pfad = stellen
    .flatMap((zeile) =>
      stellen
        .filter((spalte) => dunkel(zeile, spalte))
        .map((spalte) => `M${spalte + RUHEZONE} ${zeile + RUHEZONE}h1v1h-1z`),
    )
    .join('');
  const svg = element(doc, 'svg', {
    viewBox: `0 0 ${seite} ${seite}`,
    'shape-rendering': 'crispEdges',
    role: 'img',
    'aria-label': 'QR-Code mit den Notrufdaten',
  });
  svg.append(
    element(doc, 'rect', { width: `${seite}`, height: `${seite}`, fill: '#fff' }),
    element(doc, 'path', { d: pfad, fill: '#000' }),
  );
  return svg;
}

function element<N extends keyof SVGElementTagNameMap>(
  doc: Document,
  name: N,
  merkmale: Record<string, string>,
): SVGElementTagNameMap[N] {
  const neu = doc.createElementNS(SVG, name);
  for (const [merkmal, wert] of Object.entries(merkmale)) neu.setAttribute(merkmal, wert);
  return neu;
}

function zahlOderNull(wert: unknown): number | null {
  return typeof wert === 'number' && Number.isFinite(wert) ? wert : null;
}

function gelesen(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    return null;
  }
}
