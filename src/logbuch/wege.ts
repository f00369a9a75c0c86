/*
 * Binds the addresses of the logbook to the functions in seiten.ts that build their pages.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

/**
 * The import stands inside a function, so evaluating this module does not yet load the pages.
 */
const weg = teil(() => import('./seiten.ts'));

/**
 * The handlers read parameters by the name after the colon, so :id and :artId must match on both
 * sides. With 'neu' the id is that of the parent: an activity for a day, a day for an event.
 */
export const logbuchWege = [
  weg('aktivitaet/:id/tag/neu', (s, { id }) => s.abschnittFormular('neu', id)),
  weg('tagesabschnitt/:id/aendern', (s, { id }) => s.abschnittFormular('aendern', id)),
  weg('tagesabschnitt/:id/ereignis/neu', (s, { id }) => s.ereignisFormular('neu', id)),
  weg('tagesabschnitt/:id/nachtragen', (s, { id }) => s.ereignisFormular('nachtragen', id)),
  weg('ereignis/:id', (s, { id }) => s.seiteEreignis(id)),
  weg('ereignis/:id/aendern', (s, { id }) => s.ereignisFormular('aendern', id)),
  weg('ereignis/:id/tanken', (s, { id }) => s.tankvorgangFormular(id)),
  weg('wechsel/:id', (s, { id }) => s.seiteWechsel(id)),
  weg('wechsel/:id/aendern', (s, { id }) => s.wechselFormular(id)),
  weg('ereignisarten', (s) => s.seiteEreignisarten()),
  weg('ereignisart/neu', (s) => s.ereignisartFormular()),
  weg('ereignisart/:id/aendern', (s, { id }) => s.ereignisartFormular(id)),
  weg('schnellknoepfe/:artId', (s, { artId }) => s.schnellknoepfeFormular(artId)),
];
