export { seiteMobBericht } from './seiten/mob/bericht.ts';
export { seiteEinstellungenNotrufe } from './seiten/notfunk/einstellungen.ts';
export { seiteNotfunk } from './seiten/notfunk/seite.ts';
export { seiteNotruf } from './seiten/notruf/seite.ts';
export { seiteScan } from './seiten/scan/seite.ts';
export { seiteWache } from './seiten/wache/seite.ts';
export { seiteWiederfinden } from './seiten/wiederfinden/seite.ts';
