import { weg } from '../kern/seiten/wegweiser.ts';
import { seiteSichern } from './seiten/sicherung/erstellen.ts';
import { seiteEinstellungenSicherung } from './seiten/sicherung/uebersicht.ts';
import { seiteWiederherstellen } from './seiten/sicherung/wiederherstellen.ts';
import { seiteExport } from './seiten/tabellen/export.ts';
import { seiteImport } from './seiten/tabellen/import.ts';

export const austauschWege = [
  weg('einstellungen/sicherung', seiteEinstellungenSicherung),
  weg('einstellungen/sichern', seiteSichern),
  weg('einstellungen/wiederherstellen', seiteWiederherstellen),
  weg('einstellungen/import', seiteImport),
  weg('einstellungen/export', seiteExport),
  // TODO(austausch): giving a vehicle away, taking one over
];
