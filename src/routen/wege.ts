/*
 * Maps one address pattern to the route page, loaded by dynamic import.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

export const routenWege = [weg('aktivitaet/:id/route', (s, { id }) => s.seiteRoute(id))];
