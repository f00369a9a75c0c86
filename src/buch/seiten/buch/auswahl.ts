/** The panel in which the user decides what goes into the book. */
import type { Welt } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { hilfe, klappe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { mehrfachfeld } from '../../../kern/seiten/felder/wahlgruppe.ts';
import { nurEinmal } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import type { Rueckmeldung } from '../../../kern/seiten/rueckmeldung.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import {
  hilfeZu,
  type Optionen,
  optionen,
  SCHALTER,
  type Schalter,
} from '../../regeln/rizirevov/schalter.ts';
import { unterschied } from '../../regeln/rizirevov/unterschied.ts';
import { VORLAGEN } from '../../regeln/rizirevov/vorlagen.ts';
import { MAX_NAME, type Zusammenstellung } from '../../regeln/rizirevov/zusammenstellungen.ts';

/** `gewaehlt` hears of every change. */
export function auswahl(welt: Welt, antwort: Rueckmeldung, gewaehlt: (wahl: Optionen) => void) {
  // The choice as it stands now. It starts from the same `optionen()` that the preview draws
  // first, so both agree before anything is clicked. It is replaced with every change and not
  // altered in place.
  let wahl = optionen();
  // Every change passes through here, whether from one switch or a whole set. The old message goes
  // before `gewaehlt` runs, because the redraw may set a new one.
  const uebernehmen = (neue: Optionen) => {
    wahl = neue;
    antwort.status('');
    gewaehlt(wahl);
  };
  const geaendert = h('p', { class: 'hilfe', role: 'status' });
  // On a phone the book lies far below the button.
  const anwenden = ({ name, optionen: vorlage }: Pick<Zusammenstellung, 'name' | 'optionen'>) => {
    // The difference has to be worked out before `uebernehmen`, which makes `vorlage` the current
    // choice and would leave nothing to compare.
    geaendert.textContent = `„${name}“: ${unterschied(wahl, vorlage)}`;
    // Setting `checked` from code fires no change event, so the boxes follow silently and the book
    // is redrawn once, not once per box. `element` is declared further down, but this runs only on
    // a click, when it exists.
    for (const kasten of element.querySelectorAll<HTMLInputElement>('[name=schalter]')) {
      kasten.checked = vorlage[kasten.value as keyof Optionen];
    }
    // The set itself becomes the current choice. A switch flipped later spreads it into a new
    // object, so the set stays as it was.
    uebernehmen(vorlage);
    geaendert.scrollIntoView({ block: 'nearest' });
  };
  const eigene = h('div', { class: 'eigene-auswahlen' });
  // Builds the whole list anew and hands itself on, so that each delete button can reload the list
  // it stands in.
  const eigeneLaden = async () => {
    const gespeicherte = await daten().rizirevovZusammenstellungen();
    eigene.replaceChildren(...eigeneAuswahlen(gespeicherte, anwenden, eigeneLaden));
  };
  const { feld, knopf, eingabe } = namensfeld();
  const speichern = async () => {
    antwort.status('');
    const ergebnis = await daten().rizirevovZusammenstellungSpeichern(eingabe.value, wahl);
    // A refused name stays in the field to be corrected; it is emptied only after saving has
    // worked.
    if (!ergebnis.ok) return antwort.fehler(ergebnis.fehler);
    antwort.status(
      'Die Auswahl ist gespeichert. Du findest sie bei jeder Reise unter „Meine Zusammenstellungen“.',
    );
    eingabe.value = '';
    await eigeneLaden();
  };
  const element = h(
    'form',
    {
      class: 'buch-auswahl',
      novalidate: true,
      onsubmit: (ereignis: Event) => {
        // Without this the browser would submit the form itself and load the page anew. The Enter
        // key in the name field comes this way too.
        ereignis.preventDefault();
        nurEinmal(knopf, speichern);
      },
    },
    hilfe(
      'Titelseite und Seitenzahlen hat jede Ausgabe. Alles andere wählst du hier, nachdem die Reise fertig ist. Aus derselben Reise kannst du mehrere Ausgaben machen.',
    ),
    h('h2', { text: 'Fertige Zusammenstellungen' }),
    knopfreihe(VORLAGEN.map((vorlage) => vorlagenknopf(vorlage, anwenden))),
    geaendert,
    hilfe(VORLAGEN.map(({ name, text }) => [h('strong', { text: name }), `: ${text} `])),
    eigene,
    schalterklappe(welt, wahl, (key, an) => uebernehmen({ ...wahl, [key]: an })),
    feld,
  );
  // Without them the panel is still of use.
  eigeneLaden().catch(() => {});
  return element;
}

function vorlagenknopf(
  vorlage: (typeof VORLAGEN)[number],
  anwenden: (wahl: (typeof VORLAGEN)[number]) => void,
): HTMLElement {
  return h('button', {
    type: 'button',
    class: 'knopf leise',
    title: vorlage.text,
    text: vorlage.name,
    onclick: () => anwenden(vorlage),
  });
}

function eigeneAuswahlen(
  gespeicherte: readonly Zusammenstellung[],
  anwenden: (wahl: Zusammenstellung) => void,
  neuLaden: () => Promise<void>,
): HTMLElement[] {
  // With nothing saved the heading is left out as well, and deleting the last set makes it
  // disappear.
  if (gespeicherte.length === 0) return [];
  const zeilen = gespeicherte.map((eine) => {
    const { id, name } = eine;
    const loeschen = aktionsknopf('Löschen', 'knopf leise klein', async () => {
      await daten().rizirevovZusammenstellungLoeschen(id);
      await neuLaden();
    });
    // Each row has the same visible word on its button, so the name of the set is added for screen
    // readers.
    loeschen.ariaLabel = `Zusammenstellung ${name} löschen`;
    const nehmen = {
      type: 'button',
      class: 'knopf leise',
      text: name,
      onclick: () => anwenden(eine),
    };
    return h('li', null, h('button', nehmen), ' ', loeschen);
  });
  return [h('h2', { text: 'Meine Zusammenstellungen' }), h('ul', null, zeilen)];
}

/** Open at first. Folded by a heading that stays in sight, it leaves the screen to the book. */
function schalterklappe(
  welt: Welt,
  wahl: Optionen,
  umgelegt: (key: Schalter['key'], an: boolean) => void,
): HTMLElement {
  // One listener serves all boxes: the value of a box is the key of its switch.
  const onchange = ({ target }: Event) => {
    const { value, checked } = target as HTMLInputElement;
    umgelegt(value as Schalter['key'], checked);
  };
  // Where `ruderzeiten` is not offered, a set can still carry it in the choice; there is just no
  // box to show it.
  const angebotene = SCHALTER.filter(({ key }) => key !== 'ruderzeiten' || welt === 'wasser');
  // Only the keys that are switched on remain: `uebersichtskarte: true, tageskarten: false` gives
  // `['uebersichtskarte']`.
  const gesetzte = Object.entries(wahl).flatMap(([key, an]) => (an ? key : []));
  const gruppen = [...gruppiere(angebotene, ({ gruppe }) => gruppe)].map(([label, schalter]) =>
    mehrfachfeld(
      {
        key: 'schalter',
        label,
        typ: 'mehrfach',
        optionen: schalter.map((einer) => ({
          wert: einer.key,
          label: einer.label,
          hilfe: hilfeZu(einer),
        })),
      },
      gesetzte,
      null,
      onchange,
    ),
  );
  const element = klappe('Was soll ins Buch?', h('div', { class: 'schaltergruppen' }, gruppen));
  element.open = true;
  element.addEventListener('toggle', () => {
    // Folding takes away much height. If the top edge is already above the window, say at -300,
    // the panel is brought back into view; at 120 nothing moves. Opening never scrolls.
    if (!element.open && element.getBoundingClientRect().top < 0) element.scrollIntoView();
  });
  return element;
}

function namensfeld() {
  const beschriftung = 'Diese Auswahl speichern unter';
  const angaben = { platzhalter: 'Name der Zusammenstellung', maxlaenge: MAX_NAME };
  const { feld, eingabe } = kontoFeld('auswahl-name', beschriftung, 'text', '', angaben);
  eingabe.ariaLabel = angaben.platzhalter;
  // A submit button, so that a click and the Enter key take the same path through `onsubmit`. It
  // is returned by itself because the form passes it to `nurEinmal`.
  const knopf = h('button', { type: 'submit', class: 'knopf leise', text: 'Auswahl speichern' });
  return { feld: h('div', { class: 'speichern-unter' }, feld, knopf), knopf, eingabe };
}
