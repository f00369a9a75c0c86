/*
 * Ties the addresses for backup, restore, import, export and handover to the pages they open. One
 * loader serves every route, and each route picks its page function from the loaded module.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

/**
 * The import stands inside a function, so building the table does not load the pages.
 */
const weg = teil(() => import('./seiten.ts'));

export const austauschWege = [
  weg('einstellungen/sicherung', (s) => s.seiteEinstellungenSicherung()),
  weg('einstellungen/sichern', (s) => s.seiteSichern()),
  weg('einstellungen/wiederherstellen', (s) => s.seiteWiederherstellen()),
  weg('einstellungen/import', (s) => s.seiteImport()),
  weg('einstellungen/export', (s) => s.seiteExport()),
  weg('abgeben', (s) => s.seiteAbgebenWahl()),
  weg('fahrzeug/:id/abgeben', (s, { id }) => s.seiteAbgeben(id)),
  weg('fahrzeug/:id/uebergabe', (s, { id }) => s.seiteUebergabe(id)),
  weg('einstellungen/uebernehmen', (s) => s.seiteUebernehmen()),
];
