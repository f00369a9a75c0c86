import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));
const handbuch = teil(() => import('./seiten/handbuch/index.ts'));

export const buchWege = [
  weg('rizirevov', (s) => s.seiteReisebuecher()),
  weg('rizirevov/:id', (s, { id }) => s.seiteRizirevov(id)),
  // The manual reads the segments itself: a damaged address must not keep anybody from its help.
  handbuch('handbuch', (s, _, teile) => s.seiteHandbuch(teile[1]), { alles: true }),
];
