export { seiteRoute } from './seiten/route/seite.ts';
