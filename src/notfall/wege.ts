/*
 * Ties paths to their pages. The module with the pages is imported dynamically, and each entry
 * picks its function from it and passes on path parameters such as id.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

export const notfallWege = [
  weg('ereignis/:id/mob', (s, { id }) => s.seiteMobBericht(id)),
  weg('aktivitaet/:id/wache', (s, { id }) => s.seiteWache(id)),
  weg('notruf/:kennung', (s, { kennung }) => s.seiteNotruf(kennung)),
  weg('wiederfinden', (s) => s.seiteWiederfinden()),
  weg('scan', (s) => s.seiteScan()),
  weg('notfunk', (s) => s.seiteNotfunk()),
  weg('notfunk/:reise', (s, { reise }) => s.seiteNotfunk(reise)),
  weg('einstellungen/notrufe', (s) => s.seiteEinstellungenNotrufe()),
];
