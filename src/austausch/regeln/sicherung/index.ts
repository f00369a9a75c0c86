/** The container file: one JSON header and any number of files, open or locked with a keyword. */
export { auspacken } from './auspacken.ts';
export { bauen, FORMAT, type Inhalt } from './bauen.ts';
export { beschaedigt, Dateifehler, type Dateifehlercode } from './fehler.ts';
export type { Ausgepackt, Dateien, Kopf } from './nutzlast.ts';
export { sha256 } from './pruefsumme.ts';
export { RUNDEN } from './schluessel.ts';
export { beginntMitKennung, istVerschluesselt } from './vorspann.ts';
