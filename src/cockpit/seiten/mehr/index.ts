import { h, type Kind } from '../../../kern/seiten/h.ts';
import type { Bedienung } from '../bedienung.ts';
import type { Cockpitdaten } from '../laden.ts';
import { ablaufBlock } from './ablauf.ts';
import { fussBauen } from './fuss.ts';
import { nachtankenWarnung, schalterLeiste } from './schalter.ts';

/** The third page: casting off and mooring, the switches, and the end of the day. */
export function mehrSeite(c: Cockpitdaten, b: Bedienung): Kind {
  return h(
    'div',
    { class: 'cockpit-mehr' },
    h(
      'div',
      { class: 'cockpit-schalten' },
      ablaufBlock(c, b),
      schalterLeiste(c, b),
      nachtankenWarnung(c),
    ),
    fussBauen(c, b),
  );
}
