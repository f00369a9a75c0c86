/** The estimated arrival, on the page of a day and after casting off. */
import { verantwortlichenNameNach } from '../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import * as Fahrt from '../../../cockpit/regeln/fahrt/index.ts';
import { anzeige } from '../../../kern/seiten/anzeige.ts';
import { block, hilfe } from '../../../kern/seiten/bloecke.ts';
import { bekannte, type Fakt, fakten } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import { dauerText as etaDauerText } from '../../../orte/regeln/reiseorte/index.ts';
import type { Ankunft } from '../../regeln/ankunft.ts';
import type { Schaetzung } from '../../regeln/etappen/index.ts';

const TITEL = 'Voraussichtliche Ankunft';

/**
 * Null gives no block at all, while a failed result still gives one that states its reason.
 */
export function etaBlock(res: Ankunft | null): Kind {
  if (!res) return null;
  const bereich = block(`${TITEL} (ETA)`, fakten(etaZeilen(res)), etaHinweise(res));
  bereich.ariaLabel = TITEL;
  return bereich;
}

/**
 * Failure comes on two levels. Without `res.ok` there is no goal to name, so the bare title is the
 * label; where only `eta.ok` is false, the label still names the goal.
 */
function etaZeilen(res: Ankunft): Fakt[] {
  if (!res.ok) return [{ label: TITEL, text: `unklar: ${res.grund}` }];
  const { eta } = res;
  const label = `${TITEL} in ${res.zielName}`;
  if (!eta.ok) return [{ label, text: `unklar: ${eta.grund}` }];
  const { zweit, aktuellKmh } = eta;
  // Without an arrival time `wann` gives a duration, and the added word keeps it from being read
  // as a clock time.
  const ankunft = h(
    'strong',
    { class: 'route-ankunft' },
    wann(eta),
    eta.etaMs === null && ' Fahrzeit',
  );
  // The speed is compared with null, not tested for truth, so that 0 still gets its text. `zweit`
  // is an object or missing, so `&&` is enough there.
  return bekannte(
    [label, [ankunft, h('span', { class: 'hilfe route-leise', text: womit(eta) })]],
    [
      `Strecke (${eta.art === 'luftlinie' ? 'Luftlinie' : 'auf der Route'}) und Fahrzeit`,
      `ca. ${Fahrt.streckeEinheitText(eta.km, anzeige.einheit)}, ${etaDauerText(eta.fahrzeitMin)}`,
    ],
    ['Zum Vergleich', zweit && wann(zweit) + womit(zweit)],
    [
      'Aktuell',
      aktuellKmh !== null &&
        `${etaGeschwText(aktuellKmh)} (nur zur Anzeige, nicht in der Rechnung)`,
    ],
  );
}

/**
 * The hints hang on `res.ok` alone, so they and the closing sentence also stand below an estimate
 * that is unclear.
 */
function etaHinweise(res: Ankunft): Kind {
  if (!res.ok) return null;
  const schluss = `Das ist eine Hilfestellung und keine rechtliche Aussage. Die letzte Verantwortung hat ${verantwortlichenNameNach('der', res.welt)}.`;
  return hilfe([...res.eta.hinweise, schluss].join(' '));
}

function wann({ etaMs, fahrzeitMin }: Schaetzung): string {
  return `ca. ${etaMs === null ? etaDauerText(fahrzeitMin) : etaZeitText(etaMs)}`;
}

/**
 * The leading space lets the text follow directly on that of `wann`, as the comparison row joins
 * them.
 */
function womit({ herkunftText, kmh }: Schaetzung): string {
  return ` (${herkunftText}, ${etaGeschwText(kmh)})`;
}

function etaZeitText(ms: number): string {
  return Fahrt.uhrText(ms, jetztMs());
}

function etaGeschwText(kmh: number): string {
  return Fahrt.geschwindigkeitText(kmh, anzeige.einheit);
}
