/*
 * Saves the vehicle form and settles what happens next. `speichern` reads the page, stops an
 * unconfirmed change of kind and sends the rest through `schreiben`; the answer goes to `weiter`
 * on success and to `absagen` on a refusal. What `absagen` puts into the shared state is then
 * shown by `f.zeichne`.
 */
import type { Absage } from '../../../kern/regeln/ergebnis.ts';
import {
  aenderungsmeldung,
  angefangenes,
  fehlerZeigen,
  nachDemSpeichern,
  nichtGespeichert,
} from '../../../kern/seiten/formular/index.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Kennungstreffer } from '../../regeln/kennungen.ts';
import { fahrzeugAdresse } from '../krumen.ts';
import { type Formular, lesen } from './zustand.ts';

interface Gespeichert {
  readonly id: string;
  readonly geaendert?: boolean;
  readonly artGeaendert?: boolean;
}

/** Tells whether all is stored. */
export async function speichern(f: Formular): Promise<boolean> {
  const { element, zustand, geladen } = f;
  lesen(f);
  // A new vehicle has no old kind, so this is false for it and no confirmation is asked.
  const artwechsel = geladen !== null && zustand.art !== geladen.fahrzeug.art;
  if (artwechsel && !zustand.gelesen) {
    const gelesen = 'Bitte zuerst die Hinweise zur neuen Fahrzeugart lesen und bestätigen.';
    zustand.fehler = { gelesen };
    f.zeichne();
    // Comes after `zeichne`, which replaces the elements that are looked up here.
    zeigen(element, '.arthinweis', '.artwarnung input');
    return false;
  }
  zustand.rueckfrage = null;
  const ergebnis = await schreiben(f, artwechsel);
  // A stored vehicle goes to `weiter` even if the page was left meanwhile. A refusal can be drawn
  // only while the form is in the document.
  if (ergebnis.ok) await weiter(f, ergebnis);
  else if (element.isConnected) absagen(f, ergebnis);
  else nichtGespeichert(ergebnis.fehler);
  return ergebnis.ok;
}

function absagen(
  f: Formular,
  { fehler, doppelt }: Absage & { doppelt?: readonly Kennungstreffer[] },
): void {
  const { element, zustand } = f;
  // The form stayed usable: what was typed while it was saving is kept.
  lesen(f);
  // The text about a double goes into the question instead, not into the errors.
  zustand.fehler = doppelt ? {} : fehler;
  zustand.rueckfrage = doppelt ? { treffer: doppelt, text: fehler['allgemein'] ?? '' } : null;
  f.zeichne();
  if (doppelt) zeigen(element, '.rueckfrage', '.rueckfrage');
  else fehlerZeigen(element);
}

function schreiben({ element, zustand, geladen }: Formular, artwechsel: boolean) {
  const { art, trotzdem } = zustand;
  // A copy, so that what `angefangenes` adds is sent without getting into the state.
  const werte = { ...zustand.werte, ...angefangenes(element) };
  if (!geladen) return daten().fahrzeugAnlegen(art, werte, { trotzdem });
  const optionen = { trotzdem, stand: geladen.aktuell.id };
  return daten().fahrzeugAendern(geladen.fahrzeug.id, werte, artwechsel ? art : null, optionen);
}

function weiter({ element, geladen, schritt }: Formular, ergebnis: Gespeichert): Promise<void> {
  const meldung = geladen ? geaendertText(ergebnis) : 'Fahrzeug angelegt.';
  // The step is asked only while the form is still shown; without its answer the way leads to the
  // vehicle's own page.
  const folge = element.isConnected ? schritt?.danach(ergebnis.id) : null;
  const adresse = folge?.adresse ?? fahrzeugAdresse(ergebnis.id);
  return nachDemSpeichern(element, folge?.meldung ?? meldung, adresse, Boolean(folge));
}

function geaendertText({ geaendert = false, artGeaendert }: Gespeichert): string {
  return artGeaendert
    ? 'Gespeichert. Die Fahrzeugart ist geändert, der frühere Stand bleibt im Verlauf sichtbar.'
    : aenderungsmeldung({ geaendert });
}

/** Brings a section to the middle of the screen, and what has to be answered there in any case. */
function zeigen(formular: HTMLElement, bereich: string, frage: string): void {
  formular.querySelector(bereich)?.scrollIntoView({ block: 'center' });
  formular.querySelector<HTMLElement>(frage)?.focus();
}
