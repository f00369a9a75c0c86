/*
 * Shows the technical features as editable rows and reads them back from the page. Adding and
 * removing change `zustand.merkmale` inside `aendern`, while typing stays in the controls until
 * `merkmaleLesen` collects it. The class names of the inputs tie the two directions together, so
 * they must change in both.
 */
import type { Feld } from '../../../kern/regeln/feld.ts';
import { auswahlliste, kleinerKnopf, zeileneditor } from '../../../kern/seiten/felder/bausteine.ts';
import { h } from '../../../kern/seiten/h.ts';
import { merkmalzeilen } from '../../regeln/komponenten/index.ts';
import { nachName, sichtbareNamen } from '../../regeln/offeneListe.ts';
import {
  angebot,
  EINHEIT_NEU,
  type Formular,
  LEERES_MERKMAL,
  type Merkmaleingabe,
} from './zustand.ts';

const VORSCHLAEGE = 'merkmal-namen';

/** The technical features, one row each. */
export function merkmaleElement(f: Formular, feld: Feld): HTMLElement {
  const { zustand, listen, aendern } = f;
  const namen = sichtbareNamen(listen.merkmale).map((name) => h('option', { value: name }));
  return zeileneditor(feld, zustand.fehler[feld.key], {
    klasse: 'zeilen',
    zeilen: zustand.merkmale.map((zeile, i) => merkmalzeile(f, zeile, i)),
    darunter: h('datalist', { id: VORSCHLAEGE }, namen),
    hinzuText: 'Merkmal hinzufügen',
    // The same `LEERES_MERKMAL` object is pushed each time, so a row must be replaced and never
    // changed in place.
    hinzu: () =>
      aendern(() => zustand.merkmale.push(LEERES_MERKMAL), '.merkmalzeile:last-child .m-name'),
  });
}

export function merkmaleLesen(formular: HTMLElement): Merkmaleingabe[] {
  // Rows come in page order, empty ones included. For a new unit `einheit` holds `EINHEIT_NEU` and
  // `neueEinheit` the typed name.
  return [...formular.querySelectorAll('.merkmalzeile')].map((zeile) => {
    const text = (klasse: string) => zeile.querySelector<HTMLInputElement>(klasse)?.value ?? '';
    return {
      name: text('.m-name'),
      wert: text('.m-wert'),
      einheit: text('.m-einheit'),
      neueEinheit: text('.m-neu'),
      bezug: text('.m-bezug'),
    };
  });
}

function merkmalzeile(f: Formular, zeile: Merkmaleingabe, index: number): HTMLElement {
  const { zustand, listen, aendern } = f;
  const nr = index + 1;
  const eingabe = (klasse: string, was: string, value: string, placeholder = was) =>
    h('input', {
      type: 'text',
      class: klasse,
      autocomplete: 'off',
      placeholder,
      'aria-label': `${was} ${nr}`,
      value,
    });
  const name = eingabe('m-name', 'Merkmal', zeile.name);
  const neu = eingabe('m-neu', 'Neue Einheit', zeile.neueEinheit);
  const bezug = eingabe('m-bezug', 'Bezugsgröße', zeile.bezug, 'Bezugsgröße (zum Beispiel 100 km)');
  // Units that the component already has stay on offer in each row, even if the list no longer
  // shows them.
  const getragene = merkmalzeilen(zustand.gezeigt).map((alte) => alte.einheit);
  const einheiten = angebot(listen.einheiten, [zeile.einheit, ...getragene]);
  const einheit = auswahlliste(
    { class: 'm-einheit', 'aria-label': `Einheit ${nr}`, onchange: einheitGewaehlt },
    [...einheiten, { wert: EINHEIT_NEU, label: 'Neue Einheit …' }],
    zeile.einheit,
    '– keine Einheit –',
  );
  neu.hidden = zeile.einheit !== EINHEIT_NEU;
  name.setAttribute('list', VORSCHLAEGE);
  name.addEventListener('change', vorschlagen);
  // `index` is the row's place when it was built, so the rows must be built anew after each
  // removal.
  const entfernen = () =>
    aendern(() => zustand.merkmale.splice(index, 1), '[data-feld="merkmale"] ~ .hinzu');
  return h(
    'div',
    { class: 'zeile-edit merkmalzeile' },
    name,
    eingabe('m-wert', 'Wert', zeile.wert),
    einheit,
    neu,
    bezug,
    kleinerKnopf('Entfernen', entfernen),
  );

  function einheitGewaehlt(): void {
    neu.hidden = einheit.value !== EINHEIT_NEU;
    if (!neu.hidden) neu.focus();
  }

  /** A known feature brings its unit and reference quantity, but never over the user's own. */
  function vorschlagen(): void {
    const merkmal = nachName(listen.merkmale, name.value);
    // One filled field is enough to stop both suggestions: with „kg“ chosen, the reference
    // quantity stays empty too.
    if (!merkmal || merkmal.ausgeblendet || einheit.value || bezug.value) return;
    // A select given a value that it does not offer would end up with nothing chosen, so then only
    // the reference quantity is filled in.
    if (einheiten.includes(merkmal.einheit)) einheit.value = merkmal.einheit;
    bezug.value = merkmal.bezug;
  }
}
