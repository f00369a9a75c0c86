/*
 * Builds a hidden section of tick boxes and the button that shows or hides it. The section is
 * filled anew from the shared state at each opening, so counts and ticks are those of that moment.
 * A tick first writes its value into the state through its own handler; then the same change event
 * bubbles up to the section, which calls `geaendert`. The caller therefore finds the new choice
 * already in place. Saving a choice for later is a separate step, offered just where the options
 * bring a store for it.
 */
import { NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { artenListe, aussehen, umschalten } from '../../regeln/kartenEreignisse.ts';
import { kartenknopf } from './leiste.ts';
import { abzeichen } from './pin.ts';
import type { Wahlspeicher, Zustand } from './zustand.ts';

const TITEL = 'Ereignisse auf der Karte';

/** The choice of what the map shows, and the button that opens it. Every tick acts at once. */
export function ereignispanel(z: Zustand, geaendert: () => void) {
  const element = h('section', {
    class: 'kv-panel',
    'aria-label': TITEL,
    hidden: true,
    onchange: geaendert,
    // Key presses bubble up from the boxes and buttons inside, so Escape closes the panel while
    // the focus is within it.
    onkeydown: ({ key }: KeyboardEvent) => key === 'Escape' && schliessen(),
  });
  const knopf = kartenknopf('Ereignisse', () => (element.hidden ? oeffnen() : schliessen()));
  knopf.ariaExpanded = 'false';

  function oeffnen(): void {
    // Filled before it is shown, since data or choice may have changed while it was closed.
    panelZeichnen();
    element.hidden = false;
    knopf.ariaExpanded = 'true';
  }

  function schliessen(): void {
    element.hidden = true;
    knopf.ariaExpanded = 'false';
    // The focused element may have just been hidden with the panel; keyboard users go on from the
    // button that opened it.
    knopf.focus();
  }

  function panelZeichnen(): void {
    const { wahlSpeichern } = z.opt;
    element.replaceChildren(
      h(
        'div',
        null,
        routenpunkte(z),
        arten(z),
        z.kd.aktivitaet.welt === 'wasser' && seezeichen(z),
        wahlSpeichern && speichern(z, wahlSpeichern),
        kartenknopf('Schließen', schliessen),
      ),
    );
  }

  return { element, knopf };
}

function routenpunkte(z: Zustand): Kind {
  const schalter = (name: 'wetterpunkte' | 'wechselpunkte', text: string) =>
    haken(text, z[name], (an) => {
      z[name] = an;
    });
  // A switch is offered just for points that exist. With weather rows but no change points the
  // list holds one box; with neither, the whole group is left out, heading included.
  const vorhandene = [
    z.kd.wetter?.zeilen.length ? [schalter('wetterpunkte', 'Wetterpunkte')] : [],
    z.kd.route?.wechselpunkte?.length ? [schalter('wechselpunkte', 'Wechselpunkte')] : [],
  ].flat();
  if (vorhandene.length === 0) return null;
  return [
    h('h2', { text: 'Punkte der Route' }),
    vorhandene,
    hilfe(
      'Liegen ein Wetterpunkt und ein Wechselpunkt an derselben Stelle, steht der Wetterpunkt daneben.',
    ),
  ];
}

function arten(z: Zustand): Kind {
  const zeilen = artenListe(z.kd.ereignisse, z.wahl).map(({ name, schluessel, anzahl, an }) => {
    const { klasse, symbol } = aussehen(schluessel);
    const text = h('span', { text: anzahl > 0 ? `${name} (${anzahl})` : name });
    return haken([abzeichen(klasse, symbol), text], an, (zeigen) => {
      // Starts from the choice as it is at the tick, not as it was when the list was drawn, so
      // several ticks in a row add up.
      z.wahl = umschalten(z.wahl, schluessel, zeigen);
    });
  });
  return [
    h('h2', { text: TITEL }),
    zeilen.length > 0
      ? zeilen
      : hilfe('In dieser Aktivität gibt es noch keine Einträge mit Position.'),
  ];
}

function seezeichen(z: Zustand): Kind {
  return [
    haken('Seezeichen (Tonnen, Leuchtfeuer, Häfen)', Boolean(z.wahl.seezeichen), (an) => {
      z.wahl = { ...z.wahl, seezeichen: an };
    }),
    hilfe(
      'Nur zur Information. Keine amtliche Karte, keine Wassertiefen. Sie ersetzen weder deine Sorgfaltspflicht noch amtliche nautische Unterlagen.',
    ),
  ];
}

function speichern(z: Zustand, speicher: Wahlspeicher): Kind {
  const status = h('p', {
    class: 'hilfe',
    role: 'status',
    text: z.eigeneWahl
      ? 'Für diese Aktivität gilt eine eigene Auswahl.'
      : 'Es gilt deine Vorauswahl für alle Aktivitäten.',
  });
  // `wofuer` picks the method of the store and also decides whether the choice counts as the
  // activity's own.
  const knopf = (text: string, wofuer: keyof Wahlspeicher, erfolg: string) =>
    kartenknopf(text, async () => {
      try {
        await speicher[wofuer](z.wahl);
        // Reached once the store has accepted the choice. After a failure the flag keeps its
        // value, and the ticks stay in force on the map.
        z.eigeneWahl = wofuer === 'aktivitaet';
        status.textContent = erfolg;
      } catch {
        status.textContent = NICHT_GEKLAPPT;
      }
    });
  return [
    knopf(
      'Nur für diese Aktivität speichern',
      'aktivitaet',
      'Gespeichert: gilt für diese Aktivität.',
    ),
    knopf(
      'Als Vorauswahl für alle Aktivitäten speichern',
      'generell',
      'Gespeichert: gilt als Vorauswahl für alle Aktivitäten.',
    ),
    status,
  ];
}

function haken(beschriftung: Kind, checked: boolean, setzen: (an: boolean) => void): HTMLElement {
  const kasten: HTMLInputElement = h('input', {
    type: 'checkbox',
    checked,
    // Reads the box when it changes; by then the browser has already set the new value.
    onchange: () => setzen(kasten.checked),
  });
  return h('label', { class: 'kv-haken' }, kasten, beschriftung);
}
