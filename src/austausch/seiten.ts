export { seiteSichern } from './seiten/sicherung/erstellen.ts';
export { seiteEinstellungenSicherung } from './seiten/sicherung/uebersicht.ts';
export { seiteWiederherstellen } from './seiten/sicherung/wiederherstellen.ts';
export { seiteExport } from './seiten/tabellen/export.ts';
export { seiteImport } from './seiten/tabellen/import.ts';
export { seiteAbgeben, seiteAbgebenWahl } from './seiten/uebergabe/abgeben.ts';
export { seiteUebergabe } from './seiten/uebergabe/uebergabe.ts';
export { seiteUebernehmen } from './seiten/uebergabe/uebernehmen.ts';
