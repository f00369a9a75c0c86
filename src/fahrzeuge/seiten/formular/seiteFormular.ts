/*
 * Draws the page on which a vehicle is made or changed. What the user enters is gathered in one
 * `zustand` object: `lesen` takes the fields into it, and `zeichne` builds everything but the
 * choice of the kind anew from it. An entry that was not read before drawing is therefore lost.
 * `speichern` works on the same state through `f` and has refusals shown by `f.zeichne`.
 */
import type { Scanangaben, Scanbereich } from '../../../erfassung/regeln/scanbereich.ts';
import { NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { fehlerSeite } from '../../../kern/seiten/ablauf/fehlerseite.ts';
import { fehlerzeile, hilfe } from '../../../kern/seiten/bloecke.ts';
import { fehlerkasten, formularMitKnopf } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { abbrechen } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { fahrzeugnamen } from '../../regeln/bestand.ts';
import * as Fahrzeugarten from '../../regeln/fahrzeugarten/index.ts';
import { listenauswahl } from '../../regeln/fahrzeuglisten.ts';
import { KENNUNG_FELDER } from '../../regeln/kennungen.ts';
import { zuordnungWahl } from '../../regeln/zuordnung.ts';
import { fahrzeugAdresse, WEG_FAHRZEUGE } from '../krumen.ts';
import { artwahl } from './artwahl.ts';
import { artHinweis } from './artwarnung.ts';
import { eignungspunktZeile } from './eignungspunkt.ts';
import { type Fahrzeugwahl, fahrzeugfelder } from './felder.ts';
import { rueckfrageBox } from './rueckfrage.ts';
import { speichern } from './speichern.ts';
import { vorbelegen } from './vorbelegen.ts';
import {
  type Anlageschritt,
  anfangszustand,
  type Formular,
  type Formularzustand,
  lesen,
} from './zustand.ts';

type Ausgang = Pick<Formular, 'geladen' | 'schritt'>;

/** Changes a vehicle; without an identifier it makes a new one. */
export async function seiteFormular(
  id: string | null,
  schritt?: Anlageschritt,
  scanBereich?: Scanbereich,
): Promise<void> {
  // The list comes before the vehicle because `fahrzeugLaden` below needs the names made from it;
  // the role depends on neither and loads alongside.
  const [staende, rolle] = await Promise.all([
    daten().fahrzeugListe({ alle: true }),
    daten().rolle(),
  ]);
  const geladen = id === null ? null : await daten().fahrzeugLaden(id, fahrzeugnamen(staende));
  if (id !== null && !geladen) return nichtGefunden('Fahrzeug nicht gefunden');
  const wahl = { hauptfahrzeuge: zuordnungWahl(id, staende), listen: listenauswahl(staende, id) };
  fahrzeugformular({ geladen, schritt }, wahl, rolle !== null, scanBereich);
}

function fahrzeugformular(
  neu: Ausgang,
  wahl: Fahrzeugwahl,
  vomHersteller: boolean,
  scanBereich?: Scanbereich,
): void {
  const klasse = neu.geladen ? 'formular aendern' : 'formular';
  // `f` is declared further down, so the arrow may run only after this function has got there,
  // when a save starts.
  const { formular, knopf, bisher } = formularMitKnopf(() => speichern(f), halten, { klasse });
  // Its entries go with the state of the vehicle that they were made in.
  const { geladen, schritt, zustand } = bisher ?? { ...neu, zustand: anfangszustand(neu.geladen) };
  const alteArt = geladen?.fahrzeug.art ?? '';
  const f: Formular = { element: formular, zustand, geladen, schritt, zeichne };
  const artFehler = fehlerzeile();
  const arten = formular.appendChild(artwahl(alteArt, zustand.art, artFehler, artWaehlen));
  // Kept entries bring their kind along without `artWaehlen` running, so the step learns of it
  // here.
  if (bisher) schritt?.artGewaehlt(zustand.art);
  const titel = geladen ? 'Angaben ändern' : 'Fahrzeug anlegen';
  zeichne();
  seite(
    titel,
    [krumen([...WEG_FAHRZEUGE, [titel]]), h('h1', { text: titel }), formular],
    leiste(abbrechen(geladen ? fahrzeugAdresse(geladen.fahrzeug.id) : '#/fahrzeuge'), knopf),
  );

  function halten(): Ausgang & { zustand: Formularzustand } {
    // What stands only in the fields so far has to be in the state before it is kept.
    lesen(f);
    return { geladen, schritt, zustand };
  }

  /** The choice of the kind stays in place, with the focus that may be in it. */
  function zeichne(): void {
    const { art, fehler, rueckfrage } = zustand;
    artFehler.textContent = fehler['art'] ?? '';
    artFehler.hidden = !fehler['art'];
    const oben = h(
      'div',
      null,
      !art &&
        hilfe(
          'Wähle zuerst die Fahrzeugart. Dann erscheinen die passenden Felder. Nur die Bezeichnung ist Pflicht.',
        ),
      fehlerkasten(fehler),
      rueckfrage && rueckfrageBox(rueckfrage, !geladen, { kennungAendern, trotzdem }),
    );
    const unten = h(
      'div',
      null,
      geladen && artHinweis(zustand, alteArt),
      art && !geladen && scanBereich?.(scanangaben()),
      art && schritt?.element,
      art && fahrzeugfelder(zustand, wahl, eignungspunkt),
    );
    // The spread copies the live list, which would otherwise shrink during the removal and make
    // the loop skip elements.
    for (const teil of [...formular.children]) if (teil !== arten) teil.remove();
    arten.before(...oben.childNodes);
    arten.after(...unten.childNodes);
  }

  function scanangaben(): Scanangaben {
    const { art, werte } = zustand;
    const welt = Fahrzeugarten.art(art)?.welt ?? '';
    return {
      gehoertZu: 'fahrzeug',
      welt: welt === 'luft' ? '' : welt,
      fahrzeugArt: art,
      // Read after `vorher`: the name is mostly typed when the button already stands there.
      get bezeichnung() {
        // Works as long as `lesen` fills this `werte` object in place; a replaced object would
        // leave an old name here.
        return alsText(werte['bezeichnung']);
      },
      vorher: () => lesen(f),
    };
  }

  function artWaehlen(art: string, unterwegs: boolean): void {
    lesen(f);
    // Besides `art`, these belong to the kind chosen before: a confirmation of the old notes must
    // not count for the new kind.
    Object.assign(zustand, { art, fehler: {}, eignungFehler: '', gelesen: false, vorschau: null });
    // Runs after `lesen`, so that it compares what the user typed, and before `zeichne`, so that
    // the fields show the suggestions.
    if (!geladen) vorbelegen(zustand);
    schritt?.artGewaehlt(art);
    zeichne();
    if (!geladen && !unterwegs) fokussieren('#f-bezeichnung');
    // Going back to the old kind needs no preview. The request is not awaited, so its failure has
    // to be caught here.
    if (geladen && art !== alteArt) vorschauLaden(geladen.fahrzeug.id, art).catch(fehlerSeite);
  }

  /** An answer for a kind that is no longer chosen is dropped. */
  async function vorschauLaden(fahrzeugId: string, art: string): Promise<void> {
    const vorschau = await daten().artWechselVorschau(fahrzeugId, art);
    if (zustand.art !== art || !vorschau.ok) return;
    zustand.vorschau = vorschau;
    // The user may be typing below by now, so nothing else is drawn anew.
    formular.querySelector('.arthinweis')?.replaceWith(artHinweis(zustand, alteArt));
  }

  function eignungspunkt(): HTMLElement {
    return eignungspunktZeile(zustand, vomHersteller, async (name) => {
      const ergebnis = await daten().eignungAnlegen(name);
      // Fields may have been edited during the request, and `zeichne` would lose that.
      // `eigenerPunkt` is emptied after the reading, which would otherwise bring the typed name
      // back.
      lesen(f);
      zustand.eigenerPunkt = '';
      zustand.eignungFehler = ergebnis.ok ? '' : (ergebnis.fehler['name'] ?? NICHT_GEKLAPPT);
      if (ergebnis.ok) {
        const bisher = zustand.werte['eignung'];
        // Adds the new point to the chosen ones: `['a']` and the id `b` give `['a', 'b']`, no list
        // at all gives `['b']`.
        zustand.werte['eignung'] = [...(Array.isArray(bisher) ? bisher : []), ergebnis.id];
      }
      zeichne();
      fokussieren('#eigener-punkt');
    });
  }

  function kennungAendern(): void {
    lesen(f);
    zustand.rueckfrage = null;
    // Takes the consent back, so that the next save does not carry an earlier yes over to another
    // identifier.
    zustand.trotzdem = false;
    zeichne();
    // Looked up after `zeichne`, which builds the fields anew. Of the joined selectors, the first
    // match in the document gets the focus.
    formular.querySelector<HTMLElement>(KENNUNG_FELDER.map((key) => `#f-${key}`).join())?.focus();
  }

  function trotzdem(): void {
    zustand.trotzdem = true;
    // Unlike `submit()`, this checks the fields and fires the submit event. The flag has to be set
    // by then, because `schreiben` takes it from the state.
    formular.requestSubmit();
  }

  function fokussieren(auswahl: string): void {
    formular.querySelector<HTMLElement>(auswahl)?.focus({ preventScroll: true });
  }
}
