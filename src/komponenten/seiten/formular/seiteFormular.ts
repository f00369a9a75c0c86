/*
 * Draws the component form and carries its state from opening to saving. The chosen entry of
 * `VORHABEN` supplies title, start state and save call, while the code around the form is shared.
 * What the user types lives in the DOM until `lesen` copies it into `zustand`, and `zeichnen`
 * rebuilds the fields from `zustand`, so reading has to come before a redraw. `aendern` keeps that
 * order for changes, and a refused save comes back through it as well.
 */
import { inGespeicherterFolge } from '../../../fahrzeuge/regeln/ungezeigtes.ts';
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import {
  angefangenes,
  fehlerZeigen,
  formularLesen,
  formularMitKnopf,
  nachDemSpeichern,
  nichtGespeichert,
} from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { abbrechen } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { nurTexte } from '../../regeln/texte.ts';
import { entwurfAbholen, fuerTankParken } from './entwurf.ts';
import { komponentenfelder } from './felder.ts';
import { kurznameVorschlagen } from './kurzname.ts';
import { merkmaleLesen } from './merkmale.ts';
import { aenderungVon, neueHauptkomponente, neuesTeil, type Vorhaben } from './vorhaben.ts';
import { weitereLesen } from './weitere.ts';
import { eingabeAus, type Formular, type Formularzustand, type Listen } from './zustand.ts';

const VORHABEN = { 'neu-haupt': neueHauptkomponente, 'neu-teil': neuesTeil, aendern: aenderungVon };

/** `id` names the vehicle of a new main component, the parent of a new part, or what is changed. */
export async function seiteKomponentenFormular(
  modus: keyof typeof VORHABEN,
  id: string,
): Promise<void> {
  const [vorhaben, merkmale, einheiten, stoffe, spannungen] = await Promise.all([
    VORHABEN[modus](id),
    daten().merkmaleListe(),
    daten().einheitenListe(),
    daten().stoffeListe(),
    daten().spannungenListe(),
  ]);
  // Null means that the vehicle, the parent or the component itself could not be loaded.
  if (!vorhaben) return nichtGefunden('Nicht gefunden');
  const { komponenten } = vorhaben;
  komponentenformular(vorhaben, { merkmale, einheiten, stoffe, spannungen, komponenten });
}

function komponentenformular(vorhaben: Vorhaben, listen: Listen): void {
  const klasse = 'formular formular-komponente';
  const { formular, knopf, bisher } = formularMitKnopf(speichern, halten, { klasse });
  // A parked draft wins over the kept state, and both win over the fresh start state. The
  // functions below change this one object in place.
  const zustand = entwurfAbholen() ?? bisher ?? vorhaben.anfang;
  const f: Formular = { zustand, listen, aendern, tankAnlegen };
  zeichnen();
  seite(
    vorhaben.titel,
    [krumen(vorhaben.krumen), h('h1', { text: vorhaben.titel }), vorhaben.intro, formular],
    leiste(vorhaben.ausweg ?? abbrechen(vorhaben.zurueck), knopf),
  );

  function zeichnen(): void {
    formular.replaceChildren(...h('div', null, komponentenfelder(f, vorhaben)).childNodes);
    if (zustand.art === 'motor') kurznameVorschlagen(formular, zustand);
  }

  function halten(): Formularzustand {
    lesen();
    return zustand;
  }

  function lesen(): void {
    // The kind has its own place in `zustand` and must not slip in among `werte`.
    const { art: _, ...eingaben } = formularLesen(formular);
    const rest = weitereLesen(eingaben, zustand);
    if (rest['quellen']) {
      rest['quellen'] = inGespeicherterFolge(nurTexte(rest['quellen']), zustand.gezeigt['quellen']);
    }
    // Only keys that were read are overwritten, so an answer whose question is not drawn at
    // present keeps its earlier value.
    Object.assign(zustand.werte, rest);
    zustand.merkmale = merkmaleLesen(formular);
  }

  function aendern(aenderung: () => void, fokus?: string): void {
    lesen();
    aenderung();
    zeichnen();
    // The redraw has replaced the element that had the focus, so it is looked up again by
    // selector.
    if (fokus) formular.querySelector<HTMLElement>(fokus)?.focus();
  }

  function tankAnlegen(): void {
    lesen();
    fuerTankParken(zustand, vorhaben.fahrzeugId);
  }

  async function speichern(): Promise<boolean> {
    lesen();
    const gefragt = formular.querySelector('[name="bleibt"]');
    // The question counts only if it is on the page; then nothing is sent until it is answered.
    if (gefragt && !zustand.werte['bleibt']) {
      zeigeAbsage({ bleibt: 'Bitte wählen: „Bleibt am Fahrzeug“ oder „Gehört mir“.' });
      return false;
    }
    const roh = { ...eingabeAus(zustand), ...angefangenes(formular) };
    const ergebnis = await vorhaben.speichern(roh, zustand);
    const { zurueck, folgt } = vorhaben;
    // The user may have left while the save was running. A form that is no longer in the page
    // cannot show messages at its fields, so the refusal is reported separately.
    if (ergebnis.ok) await nachDemSpeichern(formular, ergebnis.meldung, zurueck, folgt);
    else if (formular.isConnected) zeigeAbsage(ergebnis.fehler);
    else nichtGespeichert(ergebnis.fehler);
    return ergebnis.ok;
  }

  function zeigeAbsage(fehler: Meldungen): void {
    // Setting the messages inside `aendern` keeps the typed entries. `fehlerZeigen` has to follow,
    // because the redraw creates the fields it works on.
    aendern(() => {
      zustand.fehler = fehler;
    });
    fehlerZeigen(formular);
  }
}
