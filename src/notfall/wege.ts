import { weg } from '../kern/seiten/wegweiser.ts';
import { seiteMobBericht } from './seiten/mob/bericht.ts';
import { mobSeite } from './seiten/mob/suchseite.ts';

export const notfallWege = [
  weg('aktivitaet/:id/cockpit/mob/:ereignisId', ({ id, ereignisId }) => mobSeite(id, ereignisId)),
  weg('ereignis/:id/mob', ({ id }) => seiteMobBericht(id)),
];
