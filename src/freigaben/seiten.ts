export { seiteFreigaben } from './seiten/freigaben.ts';
export { seiteGeteilt } from './seiten/geteilt.ts';
export { seiteKontrolle } from './seiten/kontrolle.ts';
