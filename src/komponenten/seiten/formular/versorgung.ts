// The questions on supply. All are voluntary, and what is not answered is never guessed.
import { type Feld, JA_NEIN } from '../../../kern/regeln/feld.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { kleinerKnopf } from '../../../kern/seiten/felder/bausteine.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { feldgruppe } from '../../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import * as Tanken from '../../regeln/tanken/index.ts';
import { istStrom, MAX_STOFF, verbrauchAus } from '../../regeln/versorgung/index.ts';
import { spannungswahl, stoffwahl, tankwahl } from './auswahl.ts';
import { weitereElement } from './weitere.ts';
import { type Formular, frage, STOFF_NEU } from './zustand.ts';

const OFFEN = '– noch nicht angegeben –';

export function tankfragen(f: Formular): HTMLElement {
  // A tank is not offered electricity as its content.
  const stoffe = stoffwahl(f, f.zustand.werte['stoff']).filter((stoff) => !istStrom(stoff));
  // Taken from `gezeigt`, not from `werte`, so the hint tells how the stored level came about and
  // does not react to what is being typed. Without a kind of level, `zuletzt` stays empty and the
  // sentence is left out.
  const art = Tanken.tankwerte(f.zustand.gezeigt).fuellstandArt;
  const zuletzt = art === 'angegeben' ? 'von dir angegeben' : art && Tanken.FUELLSTAND_WORT[art];
  return feldgruppe(
    { titel: 'Inhalt des Tanks' },
    stofffrage(f, stoffe, {
      label: 'Was ist drin?',
      hilfe:
        'Zum Beispiel Diesel oder Gas. Wie viel hineinpasst, trägst du unten bei den technischen Merkmalen als „Tankinhalt“ ein (in Litern).',
    }),
    frage(f, {
      key: 'fuellstand',
      label: 'Füllstand jetzt (Liter)',
      typ: 'zahl',
      einheit: 'l',
      hilfe: `Gib den Stand einmal an, wenn du ihn kennst. Danach rechnet die App bei „Tanken“ weiter. Voll getankt setzt den Tank auf seinen Tankinhalt.${zuletzt ? ` Zuletzt: ${zuletzt}.` : ''}`,
    }),
  );
}

/**
 * The follow-up questions are drawn only after a „ja“. Choosing an answer runs an empty change
 * through `aendern`, which is enough to read the choice and draw the matching questions. Answers
 * to questions that vanish remain in `werte`.
 */
export function verbraucherfragen(f: Formular): HTMLElement {
  const { werte, weitere, fehler } = f.zustand;
  const strom = istStrom(werte['stoff']);
  // The basis for the calculation is asked as soon as one supply is not electricity. With
  // electricity as the main supply and gas in a further row, `strom` is true but `some` finds the
  // gas, so the question appears. A row without a chosen substance does not count.
  const ausTank = !strom || weitere.some(({ stoff }) => stoff && !istStrom(stoff));
  return feldgruppe(
    {
      titel: 'Verbrauch und Versorgung (freiwillig)',
      hinweis:
        'Eine kurze Frage: Verbraucht dieses Teil etwas, zum Beispiel Diesel, Gas oder Strom? Dann kann Drovalin zeigen, woher es versorgt wird. Du kannst die Frage auch offen lassen und später beantworten.',
    },
    frage(f, VERBRAUCHER, () => f.aendern(() => {}, '[name="verbraucher"]:checked')),
    werte['verbraucher'] === 'ja' && [
      stofffrage(f, stoffwahl(f, werte['stoff']), { label: 'Was verbraucht es?' }),
      strom ? spannungsfrage(f) : quellenfrage(f),
      weitereElement(f),
      ausTank && feldElement(BASIS, verbrauchAus(werte), fehler[BASIS.key]),
    ],
  );
}

/**
 * The empty value is an option in its own right, so an answer can be taken back to open.
 */
const VERBRAUCHER: Feld = {
  key: 'verbraucher',
  label: 'Ist es ein Verbraucher?',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: [...JA_NEIN, { wert: '', label: 'Noch offen' }],
};

/**
 * Drawn with `feldElement` directly and not with `frage`, because its value is worked out by
 * `verbrauchAus` and not taken as it stands from `werte`.
 */
const BASIS: Feld = {
  key: 'verbrauchAus',
  label: 'Verbrauch rechnen aus',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: Tanken.VERBRAUCH_AUS,
  hilfe:
    'Bei „Tanken“ rechnet die App den Verbrauch aus dem Füllstand (Liter je Tag) oder aus den Betriebsstunden (Liter je Betriebsstunde). Hängen mehrere Verbraucher am selben Tank, gibt der Füllstand nur die Summe.',
};

/**
 * Shared by tank and consumer, which differ in the substances offered and in the texts. „Neuer
 * Stoff …“ is appended in both cases.
 */
function stofffrage(f: Formular, stoffe: string[], texte: Pick<Feld, 'label' | 'hilfe'>): Kind {
  const { werte } = f.zustand;
  const optionen = [...stoffe, { wert: STOFF_NEU, label: 'Neuer Stoff …' }];
  // Runs inside `aendern`, after the reading, so `werte` already holds the new choice. With
  // electricity the tank question is no longer drawn and could not overwrite the old tanks, so
  // they are cleared here.
  const gewaehlt = () => {
    if (istStrom(werte['stoff'])) werte['quellen'] = [];
  };
  // The focus goes to the input for a new name if it was drawn, else to the selection.
  // `querySelector` takes the first match in document order, and the selection stands before the
  // input; the `:not(:has(…))` keeps it from matching while the input is there.
  const element = frage(
    f,
    { key: 'stoff', typ: 'auswahl', optionen, leerText: OFFEN, ...texte },
    () => f.aendern(gewaehlt, '#f-neuerStoff, .feld:not(:has(#f-neuerStoff)) #f-stoff'),
  );
  // The input is placed inside the field of the selection, directly after its control, and only
  // while „Neuer Stoff …“ is chosen.
  if (werte['stoff'] === STOFF_NEU) element.querySelector('.eingabe')?.after(neuerStoff(f));
  return element;
}

/**
 * Not a described field but a plain input, found again by its `name` when the form is read. Its
 * value is set from the state so that the typed name survives a redraw. `eingabeAus` passes the
 * name on only while `STOFF_NEU` is chosen.
 */
function neuerStoff({ zustand }: Formular): HTMLElement {
  const eingabe = h('input', {
    type: 'text',
    id: 'f-neuerStoff',
    name: 'neuerStoff',
    autocomplete: 'off',
    maxlength: MAX_STOFF,
    'aria-label': 'Name des neuen Stoffs',
    placeholder: 'Name des neuen Stoffs, zum Beispiel Wasserstoff',
    value: String(zustand.werte['neuerStoff'] ?? ''),
  });
  return h('div', { class: 'eingabe' }, eingabe);
}

function spannungsfrage(f: Formular): HTMLElement {
  // No change handler is given, so a choice does not redraw the form; it is picked up at the next
  // reading.
  return frage(f, {
    key: 'spannung',
    label: 'Welche Spannung?',
    typ: 'auswahl',
    optionen: spannungswahl(f, f.zustand.werte['spannung']),
    leerText: OFFEN,
    hilfe:
      'Woher der Strom kommt (Batterie, Landstrom, Generator, Wechselrichter), wählst du beim Einschalten. Eine Spannung, die fehlt, legst du unter „Spannungen“ an.',
  });
}

function quellenfrage(f: Formular): HTMLElement {
  const optionen = tankwahl(f, f.zustand.werte['quellen']);
  const element = frage(f, {
    key: 'quellen',
    label: 'Woher kommt es? (Tank)',
    typ: 'mehrfach',
    optionen,
    hilfe:
      'Mehrere Tanks sind möglich, zum Beispiel ein Motor an zwei Tanks. Zwei Verbraucher dürfen am selben Tank hängen.',
    leerText:
      'An diesem Fahrzeug gibt es noch keinen Tank. Lege zuerst einen an (Hauptkomponente, Art „Tank“). Die Quelle lässt sich danach nachtragen.',
  });
  // The wording follows the number of tanks on offer: with none it is the first one, from one
  // upwards a further one.
  const text = optionen.length > 0 ? 'Weiteren Tank anlegen' : 'Tank anlegen';
  // The button parks the whole form state after reading it, which is what the hint about kept
  // entries relies on.
  element.append(
    h('div', null, kleinerKnopf(text, f.tankAnlegen)),
    hilfe(' Deine Eingaben hier bleiben erhalten. Nach dem Speichern des Tanks kommst du zurück.'),
  );
  return element;
}
