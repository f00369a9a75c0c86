/** The report of a damage for the insurer: its form, its check, its text and its PDF. */
export { labelVon } from '../../../kern/regeln/feld.ts';
export { type Abschnitt, type Berichtstext, bauen } from './bauen.ts';
export { ARTEN, felder, leer, VERLETZTE } from './felder.ts';
export { dateiName, MAX_BILDER_PDF, pdf } from './pdf.ts';
export { pruefen } from './pruefen.ts';
export { stoerungAus, vorschlag } from './stoerung.ts';
export { TEXT_BELEGE, TEXT_EINLEITUNG, TEXT_KEIN_EU } from './texte.ts';
