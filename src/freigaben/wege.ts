/*
 * Maps the addresses for lendings and control papers to their pages; seiten.ts is imported
 * dynamically through teil, while the redirect from 'freigaben' needs no page.
 */
import { weg as sofort, teil, weiterleiten } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

export const freigabenWege = [
  weg('verleih', (s) => s.seiteFreigaben()),
  weg('kontrollpapiere', (s) => s.seiteFreigaben('kontrolle')),
  // An older address, which bookmarks still have.
  sofort('freigaben', () => weiterleiten('#/verleih')),
  weg('geteilt/:id', (s, { id }) => s.seiteGeteilt(id)),
  weg('kontrolle', (s, _, [, code, dienst]) => s.seiteKontrolle(code, dienst), { alles: true }),
];
