export { seiteMobBericht } from './seiten/mob/bericht.ts';
