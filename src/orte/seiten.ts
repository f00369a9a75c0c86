export { besuchAendernFormular, besuchFormular } from './seiten/besuche/formulare.ts';
export { benanntFormular, standortFormular } from './seiten/formulare.ts';
export { heimatstandortFormular } from './seiten/heimatstandort.ts';
export { seiteBenanntListe } from './seiten/listen.ts';
export { seiteOrtSuche } from './seiten/ortSuche.ts';
export { regelFormular } from './seiten/regeln/formular.ts';
export { seiteBenannt } from './seiten/seiteBenannt.ts';
