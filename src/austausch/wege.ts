import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

export const austauschWege = [
  weg('einstellungen/sicherung', (s) => s.seiteEinstellungenSicherung()),
  weg('einstellungen/sichern', (s) => s.seiteSichern()),
  weg('einstellungen/wiederherstellen', (s) => s.seiteWiederherstellen()),
  weg('einstellungen/import', (s) => s.seiteImport()),
  weg('einstellungen/export', (s) => s.seiteExport()),
  // TODO(austausch): giving a vehicle away, taking one over
];
