/*
 * Draws the choice of what changes and who takes over, and keeps its state in two mutable posts,
 * one for the helm and one for the responsibility. A tap on a box or a person alters a post and
 * then has the whole element drawn again from that state. The caller gets the element and the same
 * two posts, and reads them when saving. It should ask for the gaps first, because only an empty
 * answer means that each ticked post has a person.
 */
import { hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { anhaengen, h, type Kind } from '../../../kern/seiten/h.ts';
import { verantwortlichenName } from '../../regeln/aktivitaeten/index.ts';
import type { Mitglied } from '../../regeln/besatzung.ts';
import type { AktivitaetGeladen } from '../../regeln/geladen.ts';
import * as Rudergaenger from '../../regeln/rudergaenger.ts';
import { ruderKandidaten, verantwortungKandidaten } from '../../regeln/uebergabe.ts';
import { esFehlt, fett } from '../bausteine.ts';
import { alsStellvertreter, keinStellvertreter, neuerStellvertreter } from './formular.ts';

/** The helm or the responsibility: whether it changes, and to whom. */
interface Posten {
  readonly name: string;
  readonly frage: string;
  readonly ohneWahl: string;
  readonly ohneKandidaten: string;
  readonly kandidaten: readonly Mitglied[];
  /** Makes others on board candidates too. */
  readonly weitere?: readonly Kind[];
  /**
   * Whether this post is to change. It can be true while no person is chosen yet, which counts as
   * a gap.
   */
  an: boolean;
  /**
   * Always one of the objects from kandidaten, as the buttons compare by identity.
   */
  neu: Mitglied | null;
}

export interface Wechselwahl {
  readonly element: HTMLElement;
  readonly ruder: Readonly<Posten>;
  readonly skipper: Readonly<Posten>;
  /** What the user has yet to choose; empty when nothing is missing. */
  luecken(): string;
}

/** What changes and who takes over, each with one tap. On land only the driver can change. */
export function wechselwahl(
  a: AktivitaetGeladen,
  jetzt: string,
  wennVollstaendig: () => void,
): Wechselwahl {
  const wort = verantwortlichenName(a.fahrzeug.welt);
  const { ruder, skipper } = vorwahl(a, jetzt, wort);
  const beide = [ruder, skipper];
  const element = h('div', { class: 'wechselwahl' });
  zeichnen();
  // These are the live posts and not copies, so later taps show through to the caller. The
  // Readonly types only keep it from assigning to them.
  return { element, ruder, skipper, luecken };

  function luecken(): string {
    if (!ruder.an && !skipper.an) {
      return `Bitte ankreuzen, was wechselt: Rudergänger, ${wort} oder beide.`;
    }
    // With both posts ticked and only the helm filled, just the sentence for the responsibility
    // comes back.
    return beide.flatMap(({ an, neu, ohneWahl }) => (an && !neu ? ohneWahl : [])).join(' ');
  }

  function zeichnen(): void {
    const steuerungen = () => [...element.querySelectorAll<HTMLElement>('[data-wahl]')];
    // Redrawing throws away the focused control, so its data-wahl key is remembered to find the
    // successor. Without this a keyboard user would lose the place after each tap.
    const fokus = steuerungen().find((eine) => eine === document.activeElement)?.dataset['wahl'];
    const niemand = beide.every(({ kandidaten }) => kandidaten.length === 0);
    element.replaceChildren();
    // Only watercraft get the boxes. Elsewhere the buttons for persons follow directly, or a hint
    // if there is no candidate at all.
    anhaengen(element, [
      Rudergaenger.nurWasser(a.fahrzeug.welt)
        ? [
            h(
              'div',
              { class: 'wechselposten' },
              beide.map((posten) => kasten(posten, zeichnen)),
            ),
            niemand && niemandDa(a),
          ]
        : niemand && keinStellvertreter(a),
      beide.map((posten) => posten.an && personen(posten, zeichnen)),
    ]);
    steuerungen()
      .find(({ dataset }) => dataset['wahl'] === fokus)
      ?.focus({ preventScroll: true });
    // Does not fire on the first drawing, since the preselection ticks a post but names no person.
    if (!luecken()) wennVollstaendig();
  }
}

/**
 * Ticks exactly one post: the helm if someone can take it, otherwise the responsibility. One helm
 * candidate gives ruder on and skipper off; none gives the reverse, even if the skipper has no
 * candidates either.
 */
function vorwahl(a: AktivitaetGeladen, jetzt: string, wort: string) {
  const kandidaten = ruderKandidaten(a, jetzt);
  const ruder: Posten = {
    name: Rudergaenger.NAME,
    frage: 'Wer steht jetzt am Ruder?',
    ohneWahl: 'Bitte wählen, wer jetzt am Ruder steht.',
    ohneKandidaten: 'Es ist niemand sonst dabei, der ans Ruder könnte.',
    kandidaten,
    an: kandidaten.length > 0,
    neu: null,
  };
  const skipper: Posten = {
    name: wort,
    frage: `Wer ist jetzt ${wort}?`,
    ohneWahl: `Bitte wählen, wer jetzt ${wort} ist.`,
    ohneKandidaten: `Es gibt keinen Stellvertreter, der ${wort} werden könnte.`,
    kandidaten: verantwortungKandidaten(a),
    weitere: alsStellvertreter(a),
    an: !ruder.an,
    neu: null,
  };
  return { ruder, skipper };
}

function kasten(posten: Posten, zeichnen: () => void): HTMLElement {
  const moeglich = posten.kandidaten.length > 0;
  const haken = h('input', {
    type: 'checkbox',
    checked: posten.an,
    disabled: !moeglich,
    'data-wahl': posten.name,
    onchange: () => {
      posten.an = haken.checked;
      // Clears the person on ticking and unticking alike, so an unticked post cannot carry an
      // earlier choice into the saved change.
      posten.neu = null;
      zeichnen();
    },
  });
  return h(
    'div',
    null,
    h('label', { class: 'wahl-zeile' }, haken, h('span', { text: posten.name })),
    !moeglich && [hilfe(posten.ohneKandidaten), knopfreihe(posten.weitere)],
  );
}

function personen(posten: Posten, zeichnen: () => void): Kind {
  const knoepfe = posten.kandidaten.map((mitglied) => {
    // Identity is enough, because the candidates are fetched once in vorwahl and redrawing uses
    // the same objects. Tapping the chosen person again takes the choice back.
    const gewaehlt = posten.neu === mitglied;
    return h(
      'button',
      {
        type: 'button',
        class: gewaehlt ? 'knopf' : 'knopf leise',
        'aria-pressed': String(gewaehlt),
        'data-wahl': `${posten.name} ${mitglied.person.id}`,
        onclick: () => {
          posten.neu = gewaehlt ? null : mitglied;
          zeichnen();
        },
      },
      fett(mitglied.person.name),
      ' ',
      h('span', null, mitglied.rolleText, gewaehlt && ' – gewählt'),
    );
  });
  const reihe = { class: 'personenwahl', role: 'group', 'aria-label': posten.frage };
  // Without candidates this gives false and no heading appears; kasten then explains why and
  // offers the further buttons.
  return (
    knoepfe.length > 0 && [
      h('h2', { text: posten.frage }),
      h('div', reihe, knoepfe),
      knopfreihe(posten.weitere),
    ]
  );
}

function niemandDa(a: AktivitaetGeladen): HTMLElement | null {
  return esFehlt([
    'Es gibt niemanden für einen Wechsel. Füge zuerst eine Person hinzu.',
    neuerStellvertreter(a),
  ]);
}
