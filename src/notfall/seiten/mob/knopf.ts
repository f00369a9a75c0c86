import { MOB_NAME } from '../../../cockpit/regeln/segeln/index.ts';
import { abgesagt } from '../../../cockpit/seiten/bedienung.ts';
import { cockpitMelden, vorabMelden } from '../../../cockpit/seiten/meldung.ts';
import { mobAdresse } from '../../../cockpit/seiten/seemannschaft/manoever/karten.ts';
import { manoeverMessung } from '../../../cockpit/seiten/seemannschaft/manoever/lauf.ts';
import { absage, gescheitertText } from '../../../kern/regeln/ergebnis.ts';
import { istZweiteHaelfte, tippSchreibt } from '../../../kern/seiten/ablauf/doppeltipp.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import * as Vollbild from '../../../kern/seiten/geraet/vollbild.ts';
import { h } from '../../../kern/seiten/h.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
import { position as ortstext, uhr } from '../../regeln/mob/grundlage.ts';
import { bootsposition } from './boot.ts';
import { mobAufzeichnen } from './lauf.ts';
import { mobAlarmieren } from './meldung.ts';

/**
 * One press for the whole application: the cockpit may be built anew while it is stored, with a new
 * button. It shares no guard with the other buttons, of which one may be waiting for the network.
 */
let loestAus = false;

/** A device can hang, and nobody may stand before a button that does nothing. */
const GEDULD_MS = 3000;
const WARTET =
  'Das Speichern dauert noch. Warte nicht darauf: Den Notruf findest du unter „Notfunk“.';

export function mobKnopf(aktivitaetId: string, klasse = 'taste mob-taste'): HTMLButtonElement {
  const knopf = h('button', { type: 'button', class: klasse, text: MOB_NAME });
  knopf.addEventListener('click', () => druecken(aktivitaetId, knopf));
  // A wet thumb slides, and no browser calls that a click.
  knopf.addEventListener('pointerup', ({ pointerType, clientX, clientY }) => {
    const darauf = knopf.contains(document.elementFromPoint(clientX, clientY));
    if (pointerType === 'touch' && darauf && !istZweiteHaelfte()) druecken(aktivitaetId, knopf);
  });
  return knopf;
}

async function druecken(aktivitaetId: string, knopf: HTMLElement): Promise<void> {
  // With the address changed, the search page is on its way and this button only still to be seen.
  if (loestAus || location.hash.includes('/cockpit/mob/')) return;
  loestAus = true;
  tippSchreibt();
  knopf.setAttribute('aria-busy', 'true');
  // A browser allows it only within the tap itself.
  Vollbild.an();
  try {
    await ausloesen(aktivitaetId, knopf);
  } finally {
    knopf.removeAttribute('aria-busy');
    loestAus = false;
  }
}

async function ausloesen(aktivitaetId: string, knopf: HTMLElement): Promise<void> {
  const position = bootsposition();
  // What the radio call needs, and the plotter, as long as nothing else has kept it.
  const wo = position ? ` Gedrückt um ${uhr(jetztMs())} Uhr, ${ortstext(position)}.` : '';
  const warten = setTimeout(() => vorabMelden(knopf, WARTET + wo), GEDULD_MS);
  const messung = manoeverMessung();
  const ergebnis = await daten()
    .inEinemZug(() => daten().personUeberBord(aktivitaetId, { position, ...messung }))
    .catch((fehler) => absage({ allgemein: gescheitertText(fehler) }));
  clearTimeout(warten);
  reiterWahl.set(aktivitaetId, 'cockpit');
  if (!ergebnis.ok) {
    const { text, ...art } = abgesagt(ergebnis);
    cockpitMelden({ text: text + wo, ...art });
    return zeige().catch(() => {});
  }
  const { id } = ergebnis;
  location.hash = mobAdresse(aktivitaetId, id);
  if (position) {
    daten()
      .manoeverBedingungen(id, position)
      .catch(() => {});
  }
  mobAufzeichnen(aktivitaetId, id, position);
  mobAlarmieren(id);
}
