/** The views of the rotation that lie above the pages. */
import { aufbauen } from '../../../karte/seiten/kartenansicht/index.ts';
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { leer } from '../../../kern/seiten/bloecke.ts';
import { frischePosition, gpsHorchen } from '../../../kern/seiten/geraet/position.ts';
import { h } from '../../../kern/seiten/h.ts';
import type { AnsichtId } from '../../regeln/cockpitWechsel/index.ts';
import { KEIN_EINTRAG, letzteEintraege } from '../eintragszeile.ts';
import { kartenHorcher } from '../gps/karte.ts';
import { logbuchOeffnen } from '../kopf.ts';
import type { Cockpitdaten } from '../laden.ts';
import { reisekartenOptionen } from '../reisekarte.ts';

/**
 * A panel does not know whether it is visible; whoever lays it on top sets `hidden` on its element
 * and then calls `gezeigt`.
 */
export interface Tafel {
  readonly element: HTMLElement;
  /** It fills the screen: header and dots give way, and it brings their buttons itself. */
  readonly ganz?: boolean;
  /** Called whenever it has come into view, and so has a size. */
  readonly gezeigt?: () => void;
}

const LETZTE = 12;
const OHNE_NETZ =
  'Kein Internet. Die Karte zeigt, was als Offline-Karte im Gerät ist. Die GPS-Position bleibt sichtbar.';

/** `zurueck` shows the current page of the cockpit again. */
export function tafelnBauen(c: Cockpitdaten, zurueck: () => void): Map<AnsichtId, Tafel> {
  const tafeln = new Map<AnsichtId, Tafel>();
  // With the rotation switched off nothing counts as chosen, so the result is an empty map and no
  // chart is built for nothing.
  const gewaehlt = (ansicht: AnsichtId) => c.wechsel.an && c.wechsel.ansichten.includes(ansicht);
  if (gewaehlt('karte')) tafeln.set('karte', kartentafel(c, zurueck));
  if (gewaehlt('ereignisse')) tafeln.set('ereignisse', ereignistafel(c));
  return tafeln;
}

/**
 * Both ways out without a chart leave `ganz` unset: they bring no buttons, so the header and the
 * dots have to stay usable.
 */
function kartentafel({ id, wasser, mob, wechselKd }: Cockpitdaten, zurueck: () => void): Tafel {
  // Each call also registers the listeners of an offline hint. Just one of the returns below runs,
  // so a panel gets one hint.
  const tafel = (inhalt: HTMLElement) =>
    h('div', { class: 'kartentafel' }, offlineHinweis(), inhalt);
  if (!wechselKd?.ok) return { element: tafel(leer('Die Karte ist gerade nicht verfügbar.')) };
  const karte = aufbauen({
    ...reisekartenOptionen(wechselKd),
    eingebettet: true,
    eingebettetKnoepfe: [
      ...(wasser ? [{ element: mob.knopf(id, 'knopf klein mob-taste') }] : []),
      { text: 'Logbuch', beiTipp: () => logbuchOeffnen(id) },
      { text: 'Hauptmenü', href: '#/auswahl' },
      { text: 'Zurück', beiTipp: zurueck },
    ],
  });
  // Checked before anything is registered, because a failed build gives an error text and no chart
  // that could be destroyed or fed with positions.
  if ('fehler' in karte) return { element: tafel(leer(karte.fehler)) };
  beimVerlassen(() => karte.zerstoeren());
  gpsHorchen(kartenHorcher(karte, id));
  // Hands over the position known now, so that the chart need not wait for the next GPS report.
  karte.position(frischePosition());
  // Runs at every appearance and not just the first, so `start` is called again each time the
  // rotation comes round. The size is taken here because a hidden element has none.
  const gezeigt = () => {
    karte.start();
    karte.groesse();
  };
  return { element: tafel(karte.element), ganz: true, gezeigt };
}

function offlineHinweis(): HTMLElement {
  // `navigator.onLine` tells only whether the device has a network connection. On a Wi-Fi without
  // internet access the hint can therefore stay hidden.
  const hinweis = h('p', { class: 'ohne-netz', hidden: navigator.onLine, text: OHNE_NETZ });
  // The second argument sets the state instead of flipping it, so two equal events in a row do no
  // harm.
  const auffrischen = () => hinweis.toggleAttribute('hidden', navigator.onLine);
  for (const art of ['online', 'offline']) {
    addEventListener(art, auffrischen);
    // The window outlives the page. Without this, each rebuilt cockpit would leave two listeners
    // behind that hold on to its old hint.
    beimVerlassen(() => removeEventListener(art, auffrischen));
  }
  return hinweis;
}

function ereignistafel({ lb }: Cockpitdaten): Tafel {
  const zeilen = letzteEintraege(lb, LETZTE).map(({ wann, was }) =>
    h('li', null, h('strong', { text: wann }), ' ', h('span', { text: was })),
  );
  // An empty logbook gives the placeholder text instead of an empty list.
  const liste = zeilen.length > 0 ? h('ol', null, zeilen) : leer(KEIN_EINTRAG);
  const titel = h('h2', { text: 'Letzte Ereignisse' });
  return { element: h('div', { class: 'ereignistafel' }, titel, liste) };
}
