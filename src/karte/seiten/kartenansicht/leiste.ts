/*
 * Builds the row of buttons above the map from the options of the page and the actions of the
 * view. Links lead away, and buttons call back into the view that passed them in. Only the weather
 * button has a course of its own: it fetches, reports the outcome and then has the map read its
 * data again.
 */
import { NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { tippSchreibt } from '../../../kern/seiten/ablauf/doppeltipp.ts';
import { h } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import type { Kartenknopf, Kartenoptionen } from './zustand.ts';

const KNOPF = 'knopf leise klein';

export interface Leistenteile {
  readonly folgen: HTMLElement;
  readonly ereignisse: HTMLElement | null;
  readonly alles: () => void;
  readonly meldung: (text: string) => void;
  readonly aktualisieren: () => Promise<void>;
}

/** Small buttons: two rows on a phone, else one, which scrolls sideways if it must. */
export function kartenleiste(opt: Kartenoptionen, teile: Leistenteile): HTMLElement {
  // Inside another page the page's own buttons take the place of the way back, so `zurueck` has no
  // effect there.
  const { eingebettet, eingebettetKnoepfe = [], zurueck, beiZurueck, offline, wetterJetzt } = opt;
  return h(
    'div',
    { class: 'kv-leiste' },
    eingebettet
      ? eingebettetKnoepfe.map(fremderKnopf)
      : zurueck && h('a', { class: KNOPF, href: zurueck, text: 'Zurück', onclick: beiZurueck }),
    teile.folgen,
    kartenknopf('Alles zeigen', teile.alles),
    wetterJetzt && wetterknopf(wetterJetzt, teile),
    offline && h('a', { class: KNOPF, href: offline, text: 'Offline-Karte' }),
    teile.ereignisse,
  );
}

export function kartenknopf(text: string, onclick: () => unknown): HTMLButtonElement {
  return h('button', { type: 'button', class: KNOPF, text, onclick });
}

function fremderKnopf(knopf: Kartenknopf): HTMLElement {
  // The field that is present decides the kind, with `element` before `href`. A finished element
  // is used as it is, without the button classes.
  if ('element' in knopf) return knopf.element;
  if ('href' in knopf) return h('a', { class: KNOPF, href: knopf.href, text: knopf.text });
  return kartenknopf(knopf.text, knopf.beiTipp);
}

/** Whatever goes wrong, the map stays: somebody may be steering by it. */
function wetterknopf(
  wetterJetzt: NonNullable<Kartenoptionen['wetterJetzt']>,
  { meldung, aktualisieren }: Leistenteile,
): HTMLElement {
  const knopf = kartenknopf('Wetter jetzt', async () => {
    tippSchreibt();
    // Blocks a second tap while the first request runs. A rejected request becomes null, so the
    // button is always released again.
    knopf.disabled = true;
    const antwort = await wetterJetzt().catch(() => null);
    knopf.disabled = false;
    // The answer's own text if it went well, else its general error, and the stock sentence if
    // there was no answer or no such error.
    const satz = (antwort?.ok ? antwort.text : antwort?.fehler['allgemein']) ?? NICHT_GEKLAPPT;
    // The user may have left the map during the request. The message line is gone with it, so the
    // sentence goes to the short message, and nothing is read again.
    if (!knopf.isConnected) return kurzMeldung(satz);
    meldung(satz);
    if (antwort?.ok) await aktualisieren();
  });
  return knopf;
}
