import { weg } from '../kern/seiten/wegweiser.ts';
import { seiteRoute } from './seiten/route/seite.ts';

export const routenWege = [weg('aktivitaet/:id/route', ({ id }) => seiteRoute(id))];
