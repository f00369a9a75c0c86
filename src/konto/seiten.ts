export { seiteEntwickler } from './seiten/entwickler/entwickler.ts';
export {
  auchMitEigenerAdresse,
  nurEntwickler,
  seiteNurEntwickler,
} from './seiten/entwickler/nurEntwickler.ts';
export { seiteRollen } from './seiten/entwickler/rollen.ts';
export { seiteKonto } from './seiten/konto.ts';
