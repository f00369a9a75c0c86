/*
 * Builds the row of switches for engines and consumers and the refuelling warnings below it. The
 * cockpit data decides the form: in the mode `sammel` one link to the engines page stands for the
 * engines, otherwise each engine has its own button. Consumers follow as single buttons.
 */
import { h, type Kind } from '../../../kern/seiten/h.ts';
import * as Motoren from '../../../zaehler/regeln/motoren/index.ts';
import type { Schaltereintrag } from '../../../zaehler/regeln/schaltereintrag.ts';
import { motorenAdresse } from '../../../zaehler/seiten/adressen.ts';
import {
  motorKnopf,
  motorSchalten,
  verbraucherSchalten,
} from '../../../zaehler/seiten/schalter.ts';
import type { Bedienung } from '../bedienung.ts';
import type { Cockpitdaten } from '../laden.ts';
import { vorabMelden } from '../meldung.ts';

export function schalterLeiste(c: Cockpitdaten, b: Bedienung): HTMLElement | null {
  const schalter = (eintrag: Schaltereintrag, schalten: typeof motorSchalten) => {
    // `knopf` is declared only on the next line; that works because `tipp` runs on a tap, when the
    // button exists. The sentence is shown at that button before the page is built anew.
    const tipp = () => schalten(eintrag, c.id, (satz) => vorabMelden(knopf, satz));
    const knopf: HTMLElement = motorKnopf(eintrag, '', () => b.bewacht(tipp, true), c.ortsuhr);
    return b.anmelden(knopf);
  };
  const leiste = Motoren.leiste(c.motoren);
  const verbraucher = c.verbraucher.filter(({ imCockpit }) => imCockpit);
  // Names the group and tells whether there is one: engines alone give "Motoren", both kinds
  // "Motoren und Verbraucher", neither an empty title and so no row.
  const titel = [leiste.gesamt > 0 && 'Motoren', verbraucher.length > 0 && 'Verbraucher']
    .filter(Boolean)
    .join(' und ');
  if (!titel) return null;
  return h(
    'div',
    { class: 'schalterleiste', role: 'group', 'aria-label': titel },
    leiste.modus === 'sammel'
      ? sammelschalter(c, b, leiste)
      : c.motoren.map((motor) => schalter(motor, motorSchalten)),
    verbraucher.map((einer) => schalter(einer, verbraucherSchalten)),
  );
}

/**
 * Goes through all consumers, also those that `imCockpit` keeps out of the row of switches.
 */
export function nachtankenWarnung({ verbraucher }: Cockpitdaten): Kind {
  return verbraucher.map(
    ({ name, nachtanken }) =>
      nachtanken?.warnung && h('p', { class: 'nachtanken', text: `${name}: ${nachtanken.text}` }),
  );
}

function sammelschalter(c: Cockpitdaten, b: Bedienung, { laufen, text }: Motoren.Leiste): Kind {
  const klasse = `motorknopf ${laufen > 0 ? 'laeuft' : 'aus'}`;
  const link = b.wegKnopf(motorenAdresse(c.a.fahrzeug.id, c.id), '', klasse);
  link?.append(h('strong', { text: 'Motoren' }), ' ', h('span', { text }));
  return link;
}
