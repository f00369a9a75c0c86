export { seiteRizirevov } from './seiten/buch/seite.ts';
export { seiteReisebuecher } from './seiten/reisebuecher.ts';
