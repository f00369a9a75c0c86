/** The manual: its chapters in German and English, its PDF and the help on the pages. */
export { BILDER } from './bloecke.ts';
export { HILFEN, hilfeFuer } from './hilfen.ts';
export { KAPITEL, kapitel } from './kapitel.ts';
export { dateiName, pdf } from './pdf.ts';
export { SPRACHEN, STANDARD_SPRACHE, sprache } from './sprache.ts';
export { inhaltsliste } from './titel.ts';
export { UI, ui } from './ui.ts';
