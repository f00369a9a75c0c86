import { weg } from '../kern/seiten/wegweiser.ts';
import { ereignisartFormular } from './seiten/arten/formular.ts';
import { seiteEreignisarten } from './seiten/arten/liste.ts';
import { ereignisFormular } from './seiten/ereignis/formular.ts';
import { seiteEreignis } from './seiten/ereignis/seite.ts';
import { schnellknoepfeFormular } from './seiten/schnellknoepfe.ts';
import { abschnittFormular } from './seiten/tag/formular.ts';
import { tankvorgangFormular } from './seiten/tanken/formular.ts';
import { wechselFormular } from './seiten/wechsel/formular.ts';
import { seiteWechsel } from './seiten/wechsel/seite.ts';

export const logbuchWege = [
  weg('aktivitaet/:id/tag/neu', ({ id }) => abschnittFormular('neu', id)),
  weg('tagesabschnitt/:id/aendern', ({ id }) => abschnittFormular('aendern', id)),
  weg('tagesabschnitt/:id/ereignis/neu', ({ id }) => ereignisFormular('neu', id)),
  weg('tagesabschnitt/:id/nachtragen', ({ id }) => ereignisFormular('nachtragen', id)),
  weg('ereignis/:id', ({ id }) => seiteEreignis(id)),
  weg('ereignis/:id/aendern', ({ id }) => ereignisFormular('aendern', id)),
  weg('ereignis/:id/tanken', ({ id }) => tankvorgangFormular(id)),
  weg('wechsel/:id', ({ id }) => seiteWechsel(id)),
  weg('wechsel/:id/aendern', ({ id }) => wechselFormular(id)),
  weg('ereignisarten', seiteEreignisarten),
  weg('ereignisart/neu', () => ereignisartFormular()),
  weg('ereignisart/:id/aendern', ({ id }) => ereignisartFormular(id)),
  weg('schnellknoepfe/:artId', ({ artId }) => schnellknoepfeFormular(artId)),
];
