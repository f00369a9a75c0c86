import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

export const erfassungWege = [
  // One route for its few pages: all but the first stand only while something is being captured.
  weg('erfassung', (s, _, teile) => s.zeige(teile), { alles: true }),
  weg('erfassung-lernen', (s) => s.nurEntwickler(s.seiteGelernteStellen)),
];
