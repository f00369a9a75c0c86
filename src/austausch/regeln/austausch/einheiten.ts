import type { Lesezelle } from './tabelle.ts';

/** How a number in one unit becomes one in that of the field. */
export interface Mass {
  readonly faktor: number;
  /** Its figures run into thousands, so that a single point may stand between them. */
  readonly tausender: boolean;
}

interface Einheit {
  readonly woerter: string;
  readonly wert: number;
  readonly tausender?: true;
}

/** The units of each quantity, by the value of one of them. */
const GROESSEN: readonly (readonly Einheit[])[] = [
  [
    { woerter: 'm meter', wert: 1 },
    { woerter: 'dm dezimeter', wert: 0.1 },
    { woerter: 'cm zentimeter', wert: 0.01, tausender: true },
    { woerter: 'mm millimeter', wert: 0.001, tausender: true },
    { woerter: "ft feet foot fuß fuss ' ′ ’ ´", wert: 0.3048 },
    { woerter: `in inch zoll " '' ″ ´´`, wert: 0.0254 },
  ],
  [
    { woerter: 'kg kilo kilogramm', wert: 1, tausender: true },
    { woerter: 't to tonne tonnen', wert: 1000 },
    { woerter: 'g gramm', wert: 0.001, tausender: true },
    { woerter: 'lb lbs', wert: 0.45359237, tausender: true },
  ],
  [
    { woerter: 'km/h kmh', wert: 1 },
    { woerter: 'm/s', wert: 3.6 },
    { woerter: 'kn kt kts knoten', wert: 1.852 },
    { woerter: 'mph', wert: 1.609344 },
  ],
];

const GROESSE_VON = new Map(
  GROESSEN.flatMap((groesse) => {
    const einheiten = new Map(
      groesse.flatMap((einheit) => einheit.woerter.split(' ').map((wort) => [wort, einheit])),
    );
    return [...einheiten.keys()].map((wort) => [wort, einheiten] as const);
  }),
);

/** What stands right behind the first number of a text. */
const DANEBEN =
  /^\D*\d(?:[\d.,]|\s+(?=\d)|['’](?=\d{3}))*\s*(["″]|['′’´]{1,2}|\p{L}+(?:\/\p{L}+)?)/u;

/** The measure of a cell for a field in `ziel`; null for a unit that says nothing about the field. */
export function massVon(text: string, ziel: string): Mass | null {
  const groesse = GROESSE_VON.get(ziel);
  const wort = einheitNeben(text) || ziel;
  const [einheit, feldeinheit] = [groesse?.get(wort), groesse?.get(ziel)];
  if (!einheit || !feldeinheit) return wort === ziel ? { faktor: 1, tausender: false } : null;
  return { faktor: einheit.wert / feldeinheit.wert, tausender: einheit.tausender === true };
}

/** The unit in a cell that the application can't convert into the one of the field. */
export function fremdeEinheit(zelle: unknown, ziel: string | undefined): string | null {
  if (!ziel || typeof zelle !== 'string' || massVon(zelle, ziel)) return null;
  return DANEBEN.exec(zelle)?.[1] ?? null;
}

/** „Länge (ft)“ or „Länge in ft“: such a heading holds for every number below it without a unit. */
export function mitSpalteneinheit(
  zelle: Lesezelle | null | undefined,
  titel: unknown,
  ziel: string,
): Lesezelle | null | undefined {
  const genannt = /(?:[([]\s*|\sin\s+)([^\s()[\]]+)\s*[)\]]?\s*$/i.exec(String(titel ?? ''))?.[1];
  const einheit = genannt?.toLowerCase() ?? '';
  if (einheit === ziel || !GROESSE_VON.get(ziel)?.has(einheit)) return zelle;
  const text = typeof zelle === 'number' ? String(zelle).replace('.', ',') : zelle;
  return text && /\d/.test(text) && !einheitNeben(text) ? `${text} ${einheit}` : zelle;
}

function einheitNeben(text: string): string {
  return DANEBEN.exec(text)?.[1]?.toLowerCase() ?? '';
}
