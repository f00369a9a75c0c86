/** Binds the one rotation of the application to the cockpit that is shown. */

import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { h } from '../../../kern/seiten/h.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import * as CockpitWechsel from '../../regeln/cockpitWechsel/index.ts';
import { type Blaetterer, cockpitSeiteNr } from '../blaettern.ts';
import type { Cockpitdaten } from '../laden.ts';
import { type Tafel, tafelnBauen } from './tafeln.ts';

type AnsichtId = CockpitWechsel.AnsichtId;

/**
 * One tap can fire pointerdown, touchstart and mousedown in turn, so the handler for these must
 * bear several calls for a single gesture.
 */
const EINGABEN = ['pointerdown', 'touchstart', 'mousedown', 'keydown', 'wheel'];

/**
 * The id that startansicht saw last. It outlives a rebuild of the page, and wechselStoppen leaves
 * it alone, so the same id can be recognised when its cockpit is built again.
 */
let wechselAkt: string | null = null;
/**
 * The callbacks of the cockpit on show, or null between two cockpits. A call that arrives while it
 * is null then does nothing.
 */
let gebunden: { zeigen(ansicht: AnsichtId): void; pausiert(): boolean } | null = null;

/**
 * Made once for the module. It reaches a cockpit only through `gebunden`, so a rebuild swaps the
 * binding and keeps the rotation's own state.
 */
const wechselSteuerung = CockpitWechsel.steuerung(
  {
    jetzt: jetztMs,
    setzeZeitgeber: (aufgabe, ms) => setTimeout(aufgabe, ms),
    loescheZeitgeber: (zeitgeber) => clearTimeout(zeitgeber),
    sichtbar: () => !document.hidden,
    pausiert: () => gebunden?.pausiert() ?? false,
  },
  (ansicht) => gebunden?.zeigen(ansicht),
);

/**
 * Building does not start the rotation: the caller puts `flaeche` into the page and then calls
 * `starten` with the cockpit's element.
 */
export function cockpitWechselAufbauen(
  c: Cockpitdaten,
  seiten: Blaetterer,
  pausiert: () => boolean,
) {
  const tafeln = tafelnBauen(c, () => seiten.seiteWaehlen(cockpitSeiteNr(), false));
  const flaeche = h(
    'div',
    { class: 'cockpit-tafeln', role: 'group', 'aria-label': 'Weitere Ansicht des Cockpits' },
    [...tafeln.values()].map(({ element }) => element),
  );
  // Freshly built panels are not hidden yet, so all of them are put away before the area is handed
  // out.
  auflegen(null);
  return { flaeche, verbergen: () => auflegen(null), starten };

  function starten(cockpit: HTMLElement): void {
    // Looked up anew at each question, so a field that gains or loses focus needs no listener of
    // its own to pause the rotation.
    const tippt = () => !!cockpit.querySelector(':is(input, textarea, select):focus');
    gebunden = { zeigen: (id) => zeigen(id, true), pausiert: () => pausiert() || tippt() };
    beimVerlassen(wechselStoppen);
    for (const art of EINGABEN) {
      // Capture hears the input even if a control inside stops the event from bubbling; passive
      // promises not to cancel it, so scrolling need not wait.
      cockpit.addEventListener(art, wechselSteuerung.eingabe, { capture: true, passive: true });
    }
    const ansicht = wechselSteuerung.starten(c.wechsel, startansicht(c));
    // The first view appears without the soft change. If the rotation does not run, the cockpit
    // stays on the page it has.
    if (ansicht && wechselSteuerung.laeuft()) zeigen(ansicht, false);
  }

  // A page goes before a panel. A view that has neither, such as a panel that was not built,
  // leaves the display as it is.
  function zeigen(id: AnsichtId, weich: boolean): void {
    const seite = seiteVon(id);
    const tafel = tafeln.get(id);
    if (seite !== null) seiten.seiteWaehlen(seite, weich);
    else if (tafel) auflegen(tafel);
  }

  // At most one panel is visible; null puts all away. While one lies on top, the pages below are
  // inert and take neither focus nor taps.
  function auflegen(tafel: Tafel | null): void {
    flaeche.hidden = !tafel;
    flaeche.toggleAttribute('data-ganz', !!tafel?.ganz);
    seiten.seitenEl.inert = !!tafel;
    // With null the right side is undefined, which no element equals, so every panel is hidden.
    for (const { element } of tafeln.values()) element.hidden = element !== tafel?.element;
    // Has to come last: until the area and the panel are both unhidden, the panel has no size to
    // measure.
    tafel?.gezeigt?.();
  }
}

function wechselStoppen(): void {
  wechselSteuerung.anhalten();
  gebunden = null;
}

/** A rebuilt cockpit goes on where it was; a page that the user has chosen by hand comes first. */
function startansicht({ id, wechsel }: Cockpitdaten): AnsichtId | null {
  // Must be read before the next line overwrites `wechselAkt`, or every cockpit would pass for the
  // former one.
  const bisher = id === wechselAkt ? wechselSteuerung.aktuell() : null;
  wechselAkt = id;
  // Null means there is nothing to resume. A panel is resumed as it is, since no page number can
  // speak against it.
  if (!bisher || seiteVon(bisher) === null) return bisher;
  // If the rotation stood on the view of page 0 and the user has since turned to page 2, the view
  // with `seite` 2 wins. If no view of the rotation has that page, the former one goes on.
  return wechsel.ansichten.find((ansicht) => seiteVon(ansicht) === cockpitSeiteNr()) ?? bisher;
}

/**
 * Null stands for a panel as well as for an unknown view. Page 0 is a real page, so callers
 * compare with null and do not test for truth.
 */
function seiteVon(ansicht: AnsichtId): number | null {
  return CockpitWechsel.ansichtHolen(ansicht)?.seite ?? null;
}
