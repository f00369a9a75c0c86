import { weg } from '../kern/seiten/wegweiser.ts';
import { seiteSichern } from './seiten/sicherung/erstellen.ts';
import { seiteEinstellungenSicherung } from './seiten/sicherung/uebersicht.ts';
import { seiteWiederherstellen } from './seiten/sicherung/wiederherstellen.ts';

export const austauschWege = [
  weg('einstellungen/sicherung', seiteEinstellungenSicherung),
  weg('einstellungen/sichern', seiteSichern),
  weg('einstellungen/wiederherstellen', seiteWiederherstellen),
  // TODO(austausch): import and export of tables, giving a vehicle away, taking one over
];
