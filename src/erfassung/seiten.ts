export { zeige } from './seiten/index.ts';
