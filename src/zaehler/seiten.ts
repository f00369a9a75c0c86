export { verbraucherEinschaltenFormular } from './seiten/einschalten.ts';
export { standFormular, zaehlerFormular } from './seiten/formulare.ts';
export { laufKorrigierenFormular, motorFrageFormular } from './seiten/motoren/formulare.ts';
export { seiteMotoren } from './seiten/motoren/seiteMotoren.ts';
export { seiteZaehler } from './seiten/zaehler.ts';
