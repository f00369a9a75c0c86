// What the pages of watches share.
import { wachhindernis } from '../../../cockpit/seiten/live/wache.ts';
import { liveZeichnen } from '../../../cockpit/seiten/live/zeichnen.ts';
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import { datum } from '../../../kern/regeln/hilfen/index.ts';
import { lokaleDatumZeit } from '../../../kern/regeln/zeit.ts';
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { absatz, hilfe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { h, textSetzen } from '../../../kern/seiten/h.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
import {
  aktIdVon,
  type Haltelage,
  halteSteuerung,
  istStill,
  type Wachdokument,
} from '../../regeln/wache/index.ts';

/**
 * One running watch, ready for display. In the rows of wachenListe the name is never empty,
 * because those without one are dropped.
 */
export interface Wachzeile {
  readonly aktId: string;
  readonly dok: Wachdokument;
  readonly name: string;
  /** This device keeps it. */
  readonly hier: boolean;
}

/**
 * Twelve hours, 43,200,000 ms. An alarm of exactly that age no longer counts in stilleAlarme.
 */
const GEMELDET_MS = 12 * 3_600_000;

const BESCHRIFTUNG: Readonly<Record<Haltelage, string>> = {
  ruhe: 'Wache auf dem anderen Gerät beenden',
  scharf: 'Noch einmal drücken und halten',
  halten: 'Halten … 5 Sekunden',
};

/** The running watches of all devices whose vehicle is known here. Never fails. */
export async function wachenListe(): Promise<Wachzeile[]> {
  try {
    const geraetId = await daten().geraetKennung();
    // The names are looked up side by side. A single lookup that rejects makes Promise.all reject,
    // and the whole list comes back empty.
    const zeilen = (await daten().laufendeWachen()).map(async (dok) => {
      const aktId = aktIdVon(dok.id);
      const name = (await daten().wacheNamen(aktId))?.fahrzeug ?? '';
      return { aktId, dok, name, hier: dok.waechter === geraetId };
    });
    return (await Promise.all(zeilen)).filter(({ name }) => name);
  } catch {
    return [];
  }
}

/**
 * Alarms that only the records of the watches tell. Their devices say nothing of a position: mostly
 * they lack the keyword. One that nobody has ended for so long tells of a device that is gone.
 */
export function stilleAlarme(wachen: readonly Wachzeile[]): Wachzeile[] {
  // Only the presence of an alarm is tested, so one that has been acknowledged counts too.
  return wachen.filter(
    ({ dok: { alarm }, hier }) => alarm && !hier && jetztMs() - alarm.zeitMs < GEMELDET_MS,
  );
}

export function wachenKasten(liste: readonly Wachzeile[]): HTMLElement | null {
  if (liste.length === 0) return null;
  const zeilen = liste.map((zeile) => {
    const href = `#/aktivitaet/${enc(zeile.aktId)}/wache`;
    const element = h('a', { class: 'knopf leise', href });
    // The link stays in place and just its text is renewed, so a tap in progress is not lost.
    liveZeichnen(() => textSetzen(element, wachtext(zeile)));
    return element;
  });
  return h('div', { class: 'wachen', role: 'status' }, zeilen);
}

/**
 * The order decides: a watch that is still is reported as such even if a hindrance applies too,
 * and the plain line appears only when neither does.
 */
function wachtext({ dok, name, hier }: Wachzeile): string {
  if (istStill(dok)) return `${name} wird nicht mehr bewacht · Wache neu setzen`;
  const hindernis = wachhindernis(dok, hier);
  if (hindernis) return `Die Wache von ${name} ${hindernis} · ansehen`;
  // Relies on the exact opening words of wacheSeitText. If they change there, they have to change
  // here, or they would stand in the middle of this line.
  const seit = wacheSeitText(dok.seit).replace('Aktiviert am', 'seit');
  return `Wache an: ${name} · ${seit} · Ort ansehen`;
}

export function wacheSeitText(ms: number): string {
  // The last five characters are shown as the time, so this text has to end in hours and minutes,
  // such as 14:05.
  const lokal = lokaleDatumZeit(new Date(ms).toISOString());
  return `Aktiviert am ${datum(lokal)}, ${lokal.slice(-5)} Uhr`;
}

export function wacheOhneOrtText(): string {
  return 'Der Abstellort ist hier nicht lesbar. Gib auf beiden Geräten im Konto dasselbe Schlüsselwort ein und gleiche ab.';
}

/** Ends a watch that guards somebody else's sleep, so it takes more than one tap. */
export function haltKnopf(
  tun: () => void,
  klein = false,
  zeigeLage?: (lage: Haltelage) => void,
): HTMLButtonElement {
  // The callback uses `knopf`, which is declared further down, so no state may be reported while
  // the control is being set up. The button therefore gets its resting label itself.
  const steuerung = halteSteuerung((lage) => {
    knopf.textContent = BESCHRIFTUNG[lage];
    knopf.dataset['lage'] = lage;
    zeigeLage?.(lage);
  }, tun);
  const taste = (ereignis: KeyboardEvent, aktion: () => void) => {
    if (ereignis.key !== 'Enter' && ereignis.key !== ' ') return;
    // Keeps the space bar from scrolling the page and the key from raising a click of its own.
    ereignis.preventDefault();
    // A key held down keeps sending keydown events; only the first is a press.
    if (!ereignis.repeat) aktion();
  };
  const knopf = h('button', {
    type: 'button',
    class: klein ? 'knopf leise klein halten' : 'knopf leise halten',
    text: BESCHRIFTUNG.ruhe,
    onpointerdown: (ereignis: PointerEvent) => {
      if (ereignis.button !== 0) return;
      // With the pointer captured, its release reaches the button even if the finger has slid off
      // it.
      knopf.setPointerCapture(ereignis.pointerId);
      steuerung.druecken();
    },
    onpointerup: steuerung.loslassen,
    onpointercancel: steuerung.abbrechen,
    onkeydown: (ereignis: KeyboardEvent) => taste(ereignis, steuerung.druecken),
    onkeyup: (ereignis: KeyboardEvent) => taste(ereignis, steuerung.loslassen),
    onblur: steuerung.abbrechen,
    // A long touch would otherwise open the context menu in the middle of the hold.
    oncontextmenu: (ereignis: Event) => ereignis.preventDefault(),
  });
  return knopf;
}

/**
 * The seconds are mere words here and in BESCHRIFTUNG; the timing lies with halteSteuerung, and
 * the texts have to agree with it.
 */
export function fernHinweis(): HTMLElement {
  return hilfe(
    'Einmal drücken, dann innerhalb von 3 Sekunden noch einmal drücken und 5 Sekunden halten. Aus der Ferne kannst du die Wache nicht wieder einschalten.',
  );
}

/** Android's battery saving would put a watch to sleep. Shows only where that is so. */
export function wacheAkkuWarnung(): HTMLElement | null {
  if (!Huelle.istHuelle()) return null;
  const kasten = warnkarte(
    'gefahr',
    'Achtung: Die Wache ist so nicht zuverlässig!',
    absatz(
      'Android schränkt den Akku für Drovalin ein. Bei dunklem Bildschirm kommen Alarm und Meldungen dann verspätet oder gar nicht. Tippe auf den Knopf, dann auf „Akku“ und wähle „Nicht eingeschränkt“.',
    ),
    h('button', {
      type: 'button',
      class: 'knopf',
      text: 'Zur Akku-Einstellung',
      onclick: () => Huelle.akkuEinstellungen(),
    }),
  );
  // Hidden until the first answer is in, so the warning does not flash up where it does not apply.
  kasten.hidden = true;
  const pruefen = async () => {
    // Any answer other than a plain true, such as an unknown state, keeps the warning hidden.
    kasten.hidden = (await Huelle.akkuEingeschraenkt()) !== true;
  };
  // Whoever returns from the settings makes the page visible again, and the check is repeated. The
  // document outlives the page, so the listener has to go with it.
  document.addEventListener('visibilitychange', pruefen);
  beimVerlassen(() => document.removeEventListener('visibilitychange', pruefen));
  pruefen();
  return kasten;
}
