/** The weather of here and now as an entry, by a tap or by the rhythm. */
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import type { Wettereintrag } from '../../karte/daten/wetter.ts';
import { istQuotaFehler, KEIN_PLATZ, NICHT_GEKLAPPT } from '../../kern/regeln/ergebnis.ts';
import { tippSchreibt } from '../../kern/seiten/ablauf/doppeltipp.ts';
import { frischePosition } from '../../kern/seiten/geraet/position.ts';
import { h } from '../../kern/seiten/h.ts';
import { kurzMeldung } from '../../kern/seiten/kurzMeldung.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import { daten, jetztMs } from '../../kern/seiten/zustand.ts';
import { abgesagt, type Bedienung, cockpitArbeitet, imCockpit } from './bedienung.ts';
import { endeMitnehmen } from './letzterTag.ts';
import { cockpitMelden, type Meldung } from './meldung.ts';
import { spaeteAntwortZeigen } from './neuZeichnen.ts';

const WIRD_GEHOLT = 'Wetter wird geholt …';

/** The activities whose weather is on its way. */
const unterwegs = new Set<string>();

/** When this device last wrote the weather, by activity. The rhythm counts from there. */
export const wetterErfolg = new Map<string, number>();

export async function wetterHolen(aktivitaetId: string, automatisch = false) {
  const eintrag = await daten().wetterJetzt(aktivitaetId, frischePosition(), { automatisch });
  if (eintrag.ok) wetterErfolg.set(aktivitaetId, jetztMs());
  return eintrag;
}

export async function wetterAusloesen(aktivitaetId: string, knopf: HTMLElement): Promise<Meldung> {
  knopf.textContent = WIRD_GEHOLT;
  const eintrag = await wetterHolen(aktivitaetId);
  return eintrag.ok ? wetterMeldung(eintrag) : abgesagt(eintrag);
}

/**
 * The service may take long to answer, and a tack does not wait: this button holds back no other. What
 * became of it is told when it comes, wherever the user is by then.
 */
export function wetterKnopf(a: AktivitaetGeladen, b: Bedienung, name: string): HTMLButtonElement {
  const { id } = a.aktivitaet;
  const knopf = h('button', {
    type: 'button',
    class: 'taste',
    text: unterwegs.has(id) ? WIRD_GEHOLT : name,
  });
  knopf.addEventListener('click', async () => {
    if (cockpitArbeitet() || unterwegs.has(id)) return;
    tippSchreibt();
    reiterWahl.set(id, 'cockpit');
    unterwegs.add(id);
    await endeMitnehmen(a).catch(() => {});
    const meldung = await wetterAusloesen(id, knopf).catch(nichtGeschrieben);
    unterwegs.delete(id);
    if (cockpitArbeitet() || !imCockpit(id)) return kurzMeldung(meldung.text);
    cockpitMelden(meldung);
    await spaeteAntwortZeigen(id);
  });
  return b.anmelden(knopf);
}

/** As for every button, a full device does not end the recording with the error page. */
function nichtGeschrieben(fehler: unknown): Meldung {
  return { text: istQuotaFehler(fehler) ? KEIN_PLATZ : NICHT_GEKLAPPT, art: 'absage' };
}

export function wetterMeldung({ zeit, text }: Wettereintrag, automatisch = false): Meldung {
  const anfang = automatisch ? 'Wetter automatisch gespeichert, ' : 'Wetter gespeichert, ';
  const bericht = text.replace(/^Wetter( \(automatisch\))?: /, '');
  return { text: `${anfang}${zeit} Uhr. ${bericht}`, art: 'kurz' };
}
