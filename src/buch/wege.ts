import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

export const buchWege = [
  weg('rizirevov', (s) => s.seiteReisebuecher()),
  weg('rizirevov/:id', (s, { id }) => s.seiteRizirevov(id)),
];
