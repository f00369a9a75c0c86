export { seiteReisecheckAktivitaet } from './seiten/aktivitaet.ts';
export { seiteGrundcheck } from './seiten/grundcheck.ts';
export { seiteReisecheck } from './seiten/uebersicht.ts';
export { seiteReisecheckDienst } from './seiten/zustimmung.ts';
