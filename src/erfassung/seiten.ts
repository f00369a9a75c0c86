export { nurEntwickler } from '../konto/seiten/entwickler/nurEntwickler.ts';
export { seiteGelernteStellen } from './seiten/gelernteStellen.ts';
export { zeige } from './seiten/index.ts';
