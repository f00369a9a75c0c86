/** The weather of here and now as an entry, by a tap or by the rhythm. */
import type { Wettereintrag } from '../../karte/daten/wetter.ts';
import { frischePosition } from '../../kern/seiten/geraet/position.ts';
import { daten, jetztMs } from '../../kern/seiten/zustand.ts';
import { abgesagt } from './bedienung.ts';
import type { Meldung } from './meldung.ts';

/** When this device last wrote the weather, by activity. The rhythm counts from there. */
export const wetterErfolg = new Map<string, number>();

export async function wetterHolen(aktivitaetId: string, automatisch = false) {
  const eintrag = await daten().wetterJetzt(aktivitaetId, frischePosition(), { automatisch });
  if (eintrag.ok) wetterErfolg.set(aktivitaetId, jetztMs());
  return eintrag;
}

export async function wetterAusloesen(aktivitaetId: string, knopf: HTMLElement): Promise<Meldung> {
  knopf.textContent = 'Wetter wird geholt …';
  const eintrag = await wetterHolen(aktivitaetId);
  return eintrag.ok ? wetterMeldung(eintrag) : abgesagt(eintrag);
}

export function wetterMeldung({ zeit, text }: Wettereintrag, automatisch = false): Meldung {
  const anfang = automatisch ? 'Wetter automatisch gespeichert, ' : 'Wetter gespeichert, ';
  const bericht = text.replace(/^Wetter( \(automatisch\))?: /, '');
  return { text: `${anfang}${zeit} Uhr. ${bericht}`, art: 'kurz' };
}
