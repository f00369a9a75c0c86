/*
 * Draws the card for tacking in the cockpit: a waiting plan with a button to start it, or a
 * running one with its countdown. The state itself is kept in `lauf.ts`; the buttons here call it
 * and return the text to be told. While the card is up, a timer redraws the countdown each second
 * from that shared state, until the page is left.
 */
import { aktivitaetAdresse } from '../../../../aktivitaeten/seiten/krumen.ts';
import { beimVerlassen } from '../../../../kern/seiten/ablauf/zyklus.ts';
import { textSetzen } from '../../../../kern/seiten/h.ts';
import { jetztMs } from '../../../../kern/seiten/zustand.ts';
import * as Seemann from '../../../regeln/seemann/index.ts';
import { abgesagt, type Bedienung } from '../../bedienung.ts';
import { fragekarte } from '../../karten/karte.ts';
import {
  kreuzBeenden,
  kreuzFaelligMelden,
  kreuzStarten,
  kreuzVerwahren,
  kreuzZaehlen,
} from './lauf.ts';

const TAKT_MS = 1000;
/**
 * Milliseconds: a buzz of 400, a pause of 200, a buzz of 400.
 */
const VIBRATION = [400, 200, 400];

/** The plan that waits, or the countdown to the next turn. */
export function kreuzKarte(
  id: string,
  z: Seemann.Kreuzstand | null,
  b: Bedienung,
): HTMLElement | null {
  if (!z) return null;
  const weitere = [
    b.wegKnopf(aktivitaetAdresse(id, 'cockpit/kreuzen'), 'Ändern', 'taste leise'),
    b.taste('Beenden', 'taste leise', async () => {
      await kreuzBeenden(id);
      return { text: 'Kreuzen beendet.' };
    }),
  ];
  if (!z.aktiv) {
    const jetztStarten = async () => {
      // The waiting plan itself serves as the form values for the start.
      const ergebnis = await kreuzStarten(id, z);
      return ergebnis.ok ? { text: 'Kreuzen gestartet.' } : abgesagt(ergebnis);
    };
    const starten = b.taste('Jetzt starten', 'taste', jetztStarten, { schreibtHeute: true });
    return fragekarte('Kreuzen geplant', Seemann.kreuzPlanText(z), starten, weitere);
  }
  const name = Seemann.manoeverName(z);
  // Counting can find that the tacking no longer holds; that answer is told as its end, not as a
  // refusal.
  const gefahren = b.taste(`${name} gefahren`, 'taste', async () =>
    (await kreuzZaehlen(id)).ok ? { text: `${name} gezählt.` } : { text: 'Kreuzen beendet.' },
  );
  return mitCountdown(fragekarte('Kreuzen', schlagText(z), gefahren, weitere), z);
}

/**
 * On the third leg of a single tack without a known next course this gives "Schlag 3, einmalig".
 */
function schlagText(z: Seemann.Kreuzlauf): string {
  const naechster = Seemann.kreuzNaechsterKurs(z);
  const danach = naechster === null ? '' : `, danach ${Seemann.kursText(naechster)}`;
  return `Schlag ${z.schlag}${danach}${z.wiederholt ? '' : ', einmalig'}`;
}

/** `z` is the very state that the fixes move on. */
function mitCountdown(karte: HTMLElement, z: Seemann.Kreuzlauf): HTMLElement {
  const anzeige = karte.querySelector('strong');
  const zeichnen = () => {
    const rest = Seemann.kreuzRest(z, jetztMs());
    if (!rest || !anzeige) return;
    karte.classList.toggle('dringend', rest.faellig);
    // The order matters: the call marks the leg as announced, so it may only run once the turn is
    // due. It answers true once per leg, which keeps the phone from buzzing every second or again
    // after a rebuild.
    if (rest.faellig && kreuzFaelligMelden(z)) {
      karte.setAttribute('role', 'alert');
      navigator.vibrate?.(VIBRATION);
    }
    textSetzen(anzeige, rest.text);
  };
  const zeitgeber = setInterval(zeichnen, TAKT_MS);
  // Hiding the page may be the last chance to save the miles of this leg. Both this listener and
  // the timer live outside the card, so they have to be removed on leaving or they would pile up
  // with each build.
  document.addEventListener('visibilitychange', kreuzVerwahren);
  beimVerlassen(() => {
    clearInterval(zeitgeber);
    document.removeEventListener('visibilitychange', kreuzVerwahren);
  });
  karte.classList.add('kreuzen');
  // Draws once right away; the timer alone would leave the countdown out for the first second.
  zeichnen();
  return karte;
}
