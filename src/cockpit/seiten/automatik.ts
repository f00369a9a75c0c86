/** The entries that write themselves in the rhythm of this device while cockpit or map is open. */
import type { Wettereintrag } from '../../karte/daten/wetter.ts';
import { letztesWetterMs, wetterFaellig } from '../../karte/regeln/karte/index.ts';
import { jedeMinute } from '../../kern/seiten/ablauf/zeitgeber.ts';
import { frischePosition } from '../../kern/seiten/geraet/position.ts';
import { daten, jetztMs } from '../../kern/seiten/zustand.ts';
import type { Ereigniszeile } from '../../logbuch/regeln/zeilen.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';
import { istAnBord } from './gps/anBord.ts';
import { gpsFahrt } from './gps/aufzeichnung.ts';
import { sichtbareEreignisse } from './laden.ts';
import { wetterErfolg, wetterHolen } from './wetter.ts';

export interface Automatik {
  readonly id: string;
  /** As they were loaded with the page. */
  readonly ereignisse: readonly Pick<Ereigniszeile, 'artName' | 'datum' | 'zeit' | 'geschehen'>[];
  /** Minutes; 0 means off. */
  readonly wetterRhythmus: number;
  readonly zeichnetAuf: boolean;
}

/** Instants by activity. They outlive a page, so that a new build tries nothing sooner. */
const fahrtVersuch = new Map<string, number>();
const fahrtErfolg = new Map<string, number>();
const wetterVersuch = new Map<string, number>();

/** Shows nothing and leaves the page as it is. */
export function fahrtAutoPlanen(automatik: Automatik, seiteEl: Element): void {
  const { id, ereignisse, wetterRhythmus, zeichnetAuf } = automatik;
  if (wetterRhythmus <= 0 || !zeichnetAuf) return;
  jedeMinute(seiteEl, 7000, async () => {
    if (!istAnBord()) return;
    const { abgeschlossen, tagKmh } = Fahrt.werte(gpsFahrt.von(id), jetztMs());
    if (abgeschlossen || tagKmh === null) return;
    const letzte = juengste(Fahrt.letzterEintragMs(ereignisse), fahrtErfolg.get(id));
    if (!Fahrt.faellig(wetterRhythmus, letzte, fahrtVersuch.get(id) ?? null, jetztMs())) return;
    fahrtVersuch.set(id, jetztMs());
    const neueste = Fahrt.letzterEintragMs(await ereignisseJetzt(id));
    if (!Fahrt.faellig(wetterRhythmus, neueste, null, jetztMs())) return;
    await gpsFahrt.ganzSichern();
    const wunsch = { fahrt: gpsFahrt.von(id), position: frischePosition() };
    if ((await daten().fahrtEintragen(id, wunsch)).ok) fahrtErfolg.set(id, jetztMs());
  });
}

/** The cockpit opens first. */
export function fahrtTagePlanen(id: string, seiteEl: Element): void {
  jedeMinute(seiteEl, 9000, async () => void (await fahrtTageNachtragen(id)));
}

/** The figures of an evening on which nobody has closed the day. Tells whether there were any. */
export async function fahrtTageNachtragen(id: string): Promise<boolean> {
  const live = gpsFahrt.von(id);
  if (!live) return daten().fahrtTageNachtragen(id);
  if (Fahrt.offeneFahrten(live, jetztMs()).length === 0) return false;
  await gpsFahrt.ganzSichern();
  // Under way the recording goes on meanwhile.
  return daten()
    .fahrtTageNachtragen(id)
    .finally(() => gpsFahrt.nachlesen(id));
}

/** Goes on after a success until its page is left or built anew. A failure is silent. */
export function wetterAutoPlanen(
  automatik: Automatik,
  seiteEl: Element,
  beiErfolg: (eintrag: Wettereintrag) => void,
): void {
  const { id, ereignisse, wetterRhythmus } = automatik;
  if (wetterRhythmus <= 0) return;
  jedeMinute(seiteEl, 5000, async () => {
    // A map that stays open sees the vehicle depart and arrive.
    if (!automatik.zeichnetAuf || !istAnBord()) return;
    const letzte = juengste(letztesWetterMs(ereignisse), wetterErfolg.get(id));
    const faellig = wetterFaellig(wetterRhythmus, letzte, wetterVersuch.get(id), jetztMs());
    if (!faellig || !frischePosition()) return;
    wetterVersuch.set(id, jetztMs());
    const neuestes = letztesWetterMs(await ereignisseJetzt(id));
    if (!wetterFaellig(wetterRhythmus, neuestes, null, jetztMs())) return;
    const eintrag = await wetterHolen(id, true);
    if (eintrag.ok && seiteEl.isConnected) beiErfolg(eintrag);
  });
}

/** Another window keeps the same rhythm, and may have made the entry a second ago. */
async function ereignisseJetzt(id: string): Promise<Ereigniszeile[]> {
  const logbuch = await daten().logbuchLaden(id);
  return logbuch ? sichtbareEreignisse(logbuch) : [];
}

function juengste(geladen: number | null, gemerkt: number | undefined): number | null {
  return gemerkt === undefined ? geladen : Math.max(geladen ?? gemerkt, gemerkt);
}
