// Letters of workshops, on A4: the same parts, arranged as each firm likes them.
import { type Papier, tabelle } from '../papier.ts';

type Paare = readonly (readonly [beschriftung: string, wert: string])[];

/**
 * As werte comes from the caller, sums and numbers on the page have to be matched to it there.
 */
export type Rechnung = Pick<Papier, 'name' | 'schrift' | 'werte' | 'nieSicher'> & {
  readonly kopf: {
    readonly name: string;
    readonly zeilen: readonly string[];
    readonly stil?: string;
  };
  /**
   * One line of the address each; pre-line in STIL makes the breaks.
   */
  readonly kunde: readonly string[];
  readonly titel: string;
  /** Captions beside their values, above them in one row, above them in boxes, or in running text. */
  readonly anordnung: 'neben' | 'reihe' | 'kaesten' | 'text';
  readonly angaben: Paare;
  readonly fahrzeug?: Paare;
  readonly anrede?: string;
  /**
   * The first row holds the headings and is set bold with a rule below. The last two columns are
   * aligned right, so unit price and amount belong there.
   */
  readonly posten: readonly (readonly string[])[];
  /**
   * The total goes last: in the table, that row is set bold below a rule.
   */
  readonly summen: Paare;
  /** Sums in one row below their captions, as large dealers print them. */
  readonly summenReihe?: true;
  readonly schluss?: string;
  readonly fuss?: readonly string[];
};

/**
 * The rules pick rows and cells by position, first, last or last two, so the order of the data
 * decides how it looks.
 */
const STIL = `
  .r{position:absolute;inset:14mm 16mm 10mm 22mm;font-size:10pt;line-height:1.3}
  .r p{line-height:inherit;white-space:pre-line} .r table{border-collapse:collapse;font-size:inherit}
  .r td{padding:.6mm 2mm .6mm 0;vertical-align:top;text-align:left}
  .r .name{font-size:19pt;font-weight:bold;line-height:1.2}
  .r .absender{font-size:6.5pt;text-decoration:underline;margin:8mm 0 2mm}
  .r .anschrift{min-height:24mm}
  .r .neben{position:absolute;right:0;top:30mm}
  .r .reihe{width:100%;margin:3mm 0} .r .reihe tr:first-child{font-size:7.5pt;color:#444}
  .r .kaesten{display:flex;flex-wrap:wrap;border:.3mm solid #333;margin:3mm 0}
  .r .kaesten p{flex:1 1 30%;border:.1mm solid #777;padding:1mm 2mm} .r small{font-size:7pt;color:#444}
  .r h2{font-size:14pt;margin:6mm 0 2mm}
  .r .posten{width:100%;margin:5mm 0 3mm} .r .posten tr:first-child{font-weight:bold;border-bottom:.3mm solid #333}
  .r .posten td:nth-last-child(-n+2),.r .summen td:last-child{text-align:right}
  .r .summen{margin-left:auto} .r .summen tr:last-child{font-weight:bold;border-top:.3mm solid #333}
  .r .fuss{position:absolute;bottom:0;left:0;right:0;display:flex;justify-content:space-between;font-size:6.5pt;border-top:.2mm solid #777;padding-top:1.5mm}`;

export function rechnung(r: Rechnung): Papier {
  const { name, schrift, werte, nieSicher, kopf } = r;
  // The small sender's line takes the name and just the last of the head's lines, so the address
  // should stand there. The details of „neben“ are positioned at the right edge and come before
  // the title; the other arrangements flow after it.
  const inhalt = `<style>${STIL}</style><div class="r">
    <div style="${kopf.stil ?? ''}"><p class="name">${kopf.name}</p><p>${kopf.zeilen.join('\n')}</p></div>
    <p class="absender">${[kopf.name, ...kopf.zeilen.slice(-1)].join(' · ')}</p>
    <p class="anschrift">${r.kunde.join('\n')}</p>
    ${r.anordnung === 'neben' ? angaben(r) : ''}
    <h2>${r.titel}</h2>
    ${r.anordnung === 'neben' ? '' : angaben(r)}
    ${r.fahrzeug ? reihe(r.fahrzeug) : ''}
    <p>${r.anrede ?? ''}</p>
    ${tabelle(r.posten, 'posten')}
    ${r.summenReihe ? reihe(r.summen) : tabelle(r.summen, 'summen')}
    <p style="margin-top:6mm">${r.schluss ?? ''}</p>
    <div class="fuss">${(r.fuss ?? []).map((spalte) => `<p>${spalte}</p>`).join('')}</div>
  </div>`;
  // The key nieSicher is added just when it is set, so that it is otherwise absent and not
  // undefined.
  return {
    name,
    artId: 'DE_RECHNUNG',
    schrift,
    seiten: [{ breite: 210, hoehe: 297, inhalt }],
    werte,
    ...(nieSicher && { nieSicher }),
  };
}

/**
 * What matches none of the three tests is set in boxes, so a new arrangement needs its own branch
 * here. In running text each pair becomes one line, caption and value parted by a space.
 */
function angaben({ anordnung, angaben }: Rechnung): string {
  if (anordnung === 'neben') return tabelle(angaben, 'neben');
  if (anordnung === 'reihe') return reihe(angaben);
  if (anordnung === 'text') return `<p>${angaben.map((paar) => paar.join(' ')).join('\n')}</p>`;
  const kaesten = angaben.map(([titel, wert]) => `<p><small>${titel}</small>\n${wert}</p>`);
  return `<div class="kaesten">${kaesten.join('')}</div>`;
}

/**
 * Turns pairs into two rows: Datum/3.4. and Nummer/17 become the row Datum, Nummer above the row
 * 3.4., 17. Details, vehicle and sums all use it.
 */
function reihe(paare: Paare): string {
  return tabelle([paare.map(([titel]) => titel), paare.map(([, wert]) => wert)], 'reihe');
}
