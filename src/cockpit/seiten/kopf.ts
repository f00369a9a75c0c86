/** What stays in its place on all three pages. */
import { nameSchonDrin } from '../../kern/regeln/hilfen/index.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { h } from '../../kern/seiten/h.ts';
import { notfunkKnopf } from '../../kern/seiten/notfunk.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import type { Cockpitdaten } from './laden.ts';

/**
 * Only the button from `mob` depends on the vehicle: outside the water world its place holds false
 * instead of an element.
 */
export function kopfBauen({ id, wasser, mob }: Cockpitdaten): HTMLElement {
  return h(
    'header',
    { class: 'cockpit-kopf' },
    notfunkKnopf('taste notfall'),
    h('a', { class: 'taste', href: '#/auswahl', text: 'Hauptmenü' }),
    wasser && mob.knopf(id),
    h('button', {
      type: 'button',
      class: 'taste',
      text: 'Logbuch',
      onclick: () => logbuchOeffnen(id),
    }),
  );
}

export function logbuchOeffnen(aktivitaetId: string): Promise<void> {
  // The tab is chosen before the redraw, so that the page built next can already find the choice.
  reiterWahl.set(aktivitaetId, 'logbuch');
  return zeige();
}

export function titelBauen({ a }: Cockpitdaten): HTMLElement {
  const name = a.aktuell.werte.bezeichnung;
  // False when the title already contains the vehicle's name, so that it is not read twice.
  const fahrzeug = !nameSchonDrin(name, a.fahrzeug.name) && h('small', { text: a.fahrzeug.name });
  return h('h1', { class: 'cockpit-titel' }, h('strong', { text: name }), ' ', fahrzeug);
}

/** The status and a running engine beside the dots; a screen reader has them on the first page. */
export function fussleisteBauen(c: Cockpitdaten, punkte: HTMLElement): HTMLElement {
  // One running engine gives "Motor läuft", two give "2 Motoren", and none gives no light.
  const laufen = c.motoren.filter(({ laeuft }) => laeuft).length;
  const leuchte = (text: string, klasse: string) =>
    h('span', { class: `leuchte ${klasse}`, 'aria-hidden': 'true', text });
  // The text of the first light comes from the status but its class from `gpsInFahrt`, so the two
  // can differ.
  return h(
    'div',
    { class: 'cockpit-fussleiste' },
    c.status && leuchte(c.status.stand.name, c.gpsInFahrt ? 'in-fahrt' : 'liegt'),
    punkte,
    laufen > 0 && leuchte(laufen === 1 ? 'Motor läuft' : `${laufen} Motoren`, 'laeuft'),
  );
}
