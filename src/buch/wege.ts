import { weg } from '../kern/seiten/wegweiser.ts';
import { seiteRizirevov } from './seiten/buch/seite.ts';
import { seiteReisebuecher } from './seiten/reisebuecher.ts';

export const buchWege = [
  weg('rizirevov', seiteReisebuecher),
  weg('rizirevov/:id', ({ id }) => seiteRizirevov(id)),
];
