/*
 * Builds the row in which one value read from a document is shown and corrected. A correction goes
 * from the input through vonHand into s.felder, comes back through anzeige in its display form,
 * and is then reported to the caller. Status, source and doubts are drawn separately by zeichnen,
 * which reads s.felder afresh. feldzeile doesn't call it itself, so the caller has to do so once
 * after building the row and again whenever values or doubts change.
 */
import { mitKomma } from '../../../kern/regeln/zahl.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import {
  type Angabe,
  type Bedenken,
  datumAnzeige,
  datumLesen,
  NICHT_GELESEN,
} from '../../regeln/erfassung/index.ts';
import type { Feldwert, Sitzung } from '../sitzung.ts';
import { markieren } from './markieren.ts';
import { datumsartVon } from './nachlesen.ts';

/**
 * Keyed by the status of a field value; a new status needs its text here.
 */
const STATUS_TEXT = {
  sicher: '✓ Sicher gelesen',
  unsicher: '⚠ Bitte prüfen',
  fehlt: '○ Nicht gelesen',
};

/** Of a place that only the layout gave there is nothing to say. */
const QUELLE_TEXT: Readonly<Record<string, string>> = {
  mrz: 'Maschinenzeile',
  marke: 'Feldnummer',
  beschriftung: 'Beschriftung',
  muster: 'Muster',
  lernen: 'Gelernte Stelle',
  tabelle: 'Tabelle',
  hand: 'Von dir',
};

export type Feldzeile = {
  readonly element: HTMLElement;
  /** Draws all but the input, which may have the focus. */
  zeichnen(bedenken: readonly Bedenken[]): void;
};

/** One value that was read, to be corrected, with how sure it is and where it comes from. */
export function feldzeile(s: Sitzung, angabe: Angabe, geaendert: () => void): Feldzeile {
  const { rolle, label, typ, papier } = angabe;
  const id = `f-${rolle}`;
  const eingabe = h('input', {
    id,
    name: rolle,
    type: 'text',
    autocomplete: 'off',
    inputmode: typ === 'zahl' && 'decimal',
    'aria-describedby': `${id}-stand`,
    value: anzeige(angabe, s.felder[rolle]),
    onchange: () => {
      // Stored first, then shown again in its normal form, and reported last, so that the caller
      // already finds the new value in s.felder. The event comes when the input is left or
      // confirmed, not at each key.
      s.felder[rolle] = vonHand(angabe, eingabe.value);
      eingabe.value = anzeige(angabe, s.felder[rolle]);
      geaendert();
    },
  });
  const stand = h('div', { class: 'lesefeld-stand', id: `${id}-stand` });
  const element = h(
    'div',
    { class: 'feld lesefeld' },
    h('label', { for: id, text: papier ? `${label} (Feld ${papier})` : label }),
    h('div', { class: 'eingabe' }, eingabe),
    stand,
    h('button', {
      type: 'button',
      class: 'knopf leise klein',
      'aria-label': `Stelle auf dem Bild markieren: ${label}`,
      text: 'Stelle auf dem Bild markieren',
      onclick: () => markieren(s, angabe),
    }),
  );
  return { element, zeichnen };

  function zeichnen(bedenken: readonly Bedenken[]): void {
    // A role without an entry is drawn as not read.
    const { status, quelle, hinweis } = s.felder[rolle] ?? NICHT_GELESEN;
    const eigene = bedenken.filter((eines) => eines.rolle === rolle);
    // One doubt about this role is enough for a warning, even if the value itself was read with
    // certainty.
    element.dataset['zustand'] = status === 'sicher' && !eigene.length ? 'gut' : 'warnung';
    const woher = QUELLE_TEXT[quelle];
    stand.replaceChildren(
      h('p', { class: 'lesestatus', 'data-status': status }, [
        STATUS_TEXT[status],
        woher && ` · ${woher}`,
      ]),
      ...(hinweis ? [h('p', { class: 'hilfe', text: hinweis })] : []),
      ...eigene.map(({ text, hell }) => h('p', { class: hell ? 'hilfe' : 'fehler', text })),
      ...(typ === 'datum'
        ? [
            h('p', {
              class: 'hilfe',
              text: 'Schreibe das Datum als Tag.Monat.Jahr, zum Beispiel 12.08.1964.',
            }),
          ]
        : []),
    );
  }
}

/**
 * Dates are stored in ISO form when they could be read, and turned into the display form here. A
 * number that was read gets its comma through mitKomma, while one typed by the user is shown
 * exactly as typed.
 */
function anzeige({ typ }: Angabe, feld: Feldwert | undefined): string {
  const wert = feld?.wert ?? '';
  if (typ === 'datum') return datumAnzeige(wert);
  return typ === 'zahl' && feld?.quelle !== 'hand' ? mitKomma(wert) : wert;
}

function vonHand({ rolle, typ }: Angabe, eingabe: string): Feldwert {
  const text = eingabe.trim();
  const datum = typ === 'datum' ? datumLesen(text, datumsartVon(rolle), daten().heute()) : null;
  // A date that datumLesen had to correct, or couldn't read, stays as the typed text instead of an
  // ISO date. The mark „hand“ lets the value survive ergebnisAufbauen, and that holds for an
  // emptied field as well: it stays empty rather than being filled again from the pages.
  return {
    // What the reader would put right was typed, not misread: only the user knows which day he means.
    wert: (!datum?.korrigiert && datum?.iso) || text,
    status: text ? 'sicher' : 'fehlt',
    hinweis: text && 'Von dir eingetragen.',
    quelle: 'hand',
    konf: 100,
    hand: true,
  };
}
