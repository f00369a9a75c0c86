// Printed forms with captions and typed values, as offices and clubs hand them out.
import { type Papier, tabelle } from '../papier.ts';

export type Formular = Omit<Papier, 'seiten'> & {
  /** In millimetres. */
  readonly format: readonly [breite: number, hoehe: number];
  readonly farbe?: string;
  readonly kopf: readonly string[];
  readonly titel: string;
  readonly untertitel?: string;
  /** Captions beside their values in a table, or small above them in boxes, some a row. */
  readonly felder: readonly (readonly [beschriftung: string, wert: string])[];
  /**
   * Chooses the layout: with 3 the boxes form a grid of three equal columns, so seven fields take
   * three rows; left out or 0, the fields become a table.
   */
  readonly jeReihe?: number;
  readonly text?: string;
  readonly schluss?: string;
  /**
   * In points, ten if left out. It does not follow the format, so a small sheet may need a smaller
   * size.
   */
  readonly groesse?: number;
};

/**
 * The insets are shares of the page: on 148 by 210 mm they leave about 12.6 mm above and 10.4 mm
 * at the left. The pre-line rule turns the line feeds in kopf, text and the boxes into line
 * breaks; without it they would run together.
 */
const STIL = `
  .f{position:absolute;inset:6% 7%;line-height:1.3} .f p{white-space:pre-line;line-height:inherit}
  .f h2{font-size:150%;margin:.5em 0 0;line-height:1.2} .f small{font:normal 68% 'Nimbus Sans';color:#4a5560}
  .f table{font-size:inherit;border-collapse:collapse;margin:1em 0;width:100%}
  .f td{padding:.25em .8em .25em 0;border-bottom:.1mm solid #9aa;vertical-align:top}
  .f td:first-child{font-size:80%;color:#4a5560;width:44%}
  .f .kaesten{display:grid;margin:1em 0;border:.15mm solid #677} .f .kaesten p{border:.1mm solid #9aa;padding:.2em .6em}`;

export function formular(f: Formular): Papier {
  const { name, artId, schrift, werte, format, jeReihe } = f;
  const [breite, hoehe] = format;
  const kaesten = f.felder.map(([titel, wert]) => `<p><small>${titel}</small>\n${wert}</p>`);
  // Optional texts that are missing leave an empty paragraph and not the word „undefined“.
  const inhalt = `<style>${STIL}</style>
    <div style="position:absolute;inset:0;background:${f.farbe ?? '#fbfaf6'}"></div>
    <div class="f" style="font-size:${f.groesse ?? 10}pt">
      <p>${f.kopf.join('\n')}</p><h2>${f.titel}</h2><p>${f.untertitel ?? ''}</p>
      ${jeReihe ? `<div class="kaesten" style="grid-template-columns:repeat(${jeReihe},1fr)">${kaesten.join('')}</div>` : tabelle(f.felder)}
      <p>${f.text ?? ''}</p><p style="margin-top:1.6em">${f.schluss ?? ''}</p>
    </div>`;
  return { name, artId, schrift, werte, seiten: [{ breite, hoehe, inhalt }] };
}
