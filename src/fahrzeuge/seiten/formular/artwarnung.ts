/*
 * Tells the user what choosing another kind of vehicle would do and asks for a tick as
 * confirmation. The form state decides what appears: a hint while the kind is unchanged, a waiting
 * line until the preview has arrived, and then the full warning. The preview supplies the facts,
 * while the tick is written back into the state.
 */
import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import type { Artwechselvorschau } from '../../daten/artwechsel.ts';
import type { Welt } from '../../regeln/fahrzeugarten/index.ts';
import type { Formularzustand } from './zustand.ts';

/**
 * The order of this table is also the order in which `welten` names them.
 */
const WELTEN: readonly (readonly [Welt, string])[] = [
  ['land', 'Land'],
  ['wasser', 'Wasser'],
  ['luft', 'Luft'],
];

/** What the form of a vehicle says about its kind, and about choosing another one. */
export function artHinweis(zustand: Formularzustand, bisherigeArt: string): HTMLElement {
  return h('div', { class: 'arthinweis' }, inhalt(zustand, bisherigeArt));
}

function inhalt(zustand: Formularzustand, bisherigeArt: string): HTMLElement {
  // This comparison comes first, so a preview left over from another choice is not shown once the
  // user is back at the old kind.
  if (zustand.art === bisherigeArt) {
    return hilfe(
      'Hast du die falsche Fahrzeugart gewählt? Wähle oben die richtige. Vor dem Speichern siehst du, was sich ändert. Nichts geht verloren.',
    );
  }
  return zustand.vorschau ? artwarnung(zustand, zustand.vorschau) : hilfe('Einen Moment …');
}

/** What the other kind would change, to be confirmed before it is saved. */
function artwarnung(zustand: Formularzustand, vorschau: Artwechselvorschau): HTMLElement {
  const { alt, neu, entfallen, neuFelder } = vorschau;
  return h(
    'section',
    { class: 'hinweis artwarnung', role: 'alert' },
    absatz(h('strong', { text: `Fahrzeugart ändern: ${alt.name} → ${neu.name}` })),
    entfallen.length > 0 && [
      absatz(
        'Diese Angaben gibt es bei der neuen Art nicht. Sie bleiben gespeichert und sind nur ausgeblendet. Wechselst du zurück, sind sie wieder da:',
      ),
      h(
        'ul',
        null,
        entfallen.map(({ label, wert }) => h('li', { text: `${label}: ${wert}` })),
      ),
    ],
    neuFelder.length > 0 && absatz(`Neu dazu kommen: ${neuFelder.join(', ')}.`),
    folgen(vorschau).map((text) => absatz(text)),
    hilfe('Der frühere Stand bleibt im Verlauf des Fahrzeugs sichtbar.'),
    bestaetigung(zustand),
  );
}

function bestaetigung(zustand: Formularzustand): HTMLElement {
  // An error filed under `gelesen` marks the box and adds a message, whose id the box names so
  // that screen readers connect the two.
  const fehler = zustand.fehler['gelesen'];
  return h(
    'div',
    { class: fehler ? 'feld hat-fehler' : 'feld' },
    h(
      'label',
      { class: 'wahl-zeile' },
      h('input', {
        type: 'checkbox',
        checked: zustand.gelesen,
        'aria-invalid': fehler && 'true',
        'aria-describedby': fehler && 'gelesen-fehler',
        onchange: (ereignis: Event) => {
          // The tick is kept in the state, from which `checked` is read, so it survives the form
          // being drawn again.
          zustand.gelesen = (ereignis.currentTarget as HTMLInputElement).checked;
        },
      }),
      h('span', { text: 'Ich habe die Hinweise gelesen und will die Fahrzeugart ändern.' }),
    ),
    fehler && h('p', { class: 'fehler', id: 'gelesen-fehler', role: 'alert', text: fehler }),
  );
}

function folgen({
  alt,
  neu,
  weltWechsel,
  ereignisse,
  anforderungen,
}: Artwechselvorschau): string[] {
  const texte = [
    weltWechsel
      ? `Der Wechsel geht zwischen ${welten(alt.welt, neu.welt)}. Status, Ereignisse und Cockpit-Knöpfe richten sich danach nach der neuen Art.`
      : 'Ereignisse und Cockpit-Knöpfe richten sich danach nach der neuen Art.',
  ];
  // One event needs its own sentence, because verb and pronoun change with the number too. With
  // none, no sentence is added.
  if (ereignisse === 1) {
    texte.push(
      '1 bereits erfasstes Ereignis im Logbuch gehört nicht mehr zur neuen Art. Es bleibt erhalten und wird markiert.',
    );
  } else if (ereignisse > 1) {
    texte.push(
      `${ereignisse} bereits erfasste Ereignisse im Logbuch gehören nicht mehr zur neuen Art. Sie bleiben erhalten und werden markiert.`,
    );
  }
  // Requirements are mentioned only when the world changes: two of them and a change from one land
  // kind to another add nothing.
  if (weltWechsel && anforderungen > 0) {
    const anzahl = pluralisiert(anforderungen, 'Anforderung', 'Anforderungen');
    texte.push(`Es gibt ${anzahl} an Skipper oder Fahrer. Bitte prüfe sie nach dem Wechsel.`);
  }
  return texte;
}

/** Such as „Land und Wasser“, whatever the direction. */
function welten(...beteiligte: Welt[]): string {
  // Filtering the table instead of the arguments fixes the order: called with `wasser` and `land`,
  // it still gives „Land und Wasser“.
  return WELTEN.filter(([welt]) => beteiligte.includes(welt))
    .map(([, name]) => name)
    .join(' und ');
}
