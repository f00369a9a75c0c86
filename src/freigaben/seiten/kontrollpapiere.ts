/*
 * Builds the block in which an owner makes control codes for his vehicles and revokes those that
 * still hold. A code that was made is remembered through kontrollcodeMerken, and neuerKontrollcode
 * puts it between the form and the list when the block is built. A successful revocation clears
 * that memory again.
 */
import { rcZeit } from '../../checks/seiten/rcZeit.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { block, eintraege, fehlerzeile, zeile } from '../../kern/seiten/bloecke.ts';
import { auswahlFeld } from '../../kern/seiten/felder/index.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { ausfuehren, kleinformular } from '../../routen/seiten/bausteine.ts';
import type { EigenesFahrzeug } from '../daten/eigeneFahrzeuge.ts';
import type { Kontrollcode } from '../regeln/dienstliste.ts';
import * as Freigaben from '../regeln/freigaben.ts';
import { alsWahl, angemeldet, bedingung } from './bausteine.ts';
import { kontrollcodeMerken, kontrollcodeVergessen, neuerKontrollcode } from './kontrollcode.ts';

/** Short-lived codes for somebody who checks the papers, and those that hold now. */
export function kontrollFreigabe(
  codes: readonly Kontrollcode[],
  eigene: readonly EigenesFahrzeug[],
): HTMLElement {
  const fahrzeug = auswahlFeld('kontrolle-fahrzeug', 'Fahrzeug', alsWahl(eigene), eigene[0]?.id);
  // Read when the block is built, not when the answer comes: if the user has moved on by then, the
  // code still belongs to this page, and neuerKontrollcode shows it only where the hash is equal.
  const adresse = location.hash;
  const formular: HTMLFormElement = kleinformular({
    klasse: 'formular',
    felder: { fahrzeugId: fahrzeug, stunden: gueltigkeit() },
    knopf: ['Code erzeugen', 'knopf'],
    // The function uses formular inside its own initializer. That works because it runs on
    // submission, when the constant has its value.
    speichern: async (werte) => {
      const antwort = await angemeldet(formular, daten().kontrolleErstellen(werte));
      // An id that is not in eigene gives undefined, and neuerKontrollcode would then word the
      // code as a borrower's and leave out the share button.
      const name = eigene.find(({ id }) => id === werte.fahrzeugId)?.name;
      if (antwort.ok) kontrollcodeMerken({ ...antwort, fahrzeug: name, adresse });
      return antwort;
    },
  });
  formular.querySelector('button')?.toggleAttribute('disabled', eigene.length === 0);
  return block(
    'Kontroll-Freigabe per Code',
    bedingung(Freigaben.TEXT_KONTROLLE),
    formular,
    neuerKontrollcode(),
    eintraege(codes.filter(({ status }) => status === 'aktiv').map(geltender)),
  );
}

/** How long a new code shall hold. */
export function gueltigkeit() {
  const stunden = Freigaben.KONTROLLE_STUNDEN.map(({ wert, label }) => ({
    wert: String(wert),
    label,
  }));
  return auswahlFeld('kontrolle-stunden', 'Gültig für', stunden, 24);
}

function geltender({ id, name, laeuftAb }: Kontrollcode): Kind {
  // One error line for each code: ausfuehren gets it, and it is returned right after its row, so
  // that a message stands below the code it concerns.
  const fehler = fehlerzeile();
  const widerrufen = async () => {
    const antwort = await daten().kontrolleWiderrufen(id);
    if (antwort.ok) kontrollcodeVergessen();
    return antwort;
  };
  const knopf = aktionsknopf('Widerrufen', 'knopf leise klein', () =>
    ausfuehren(fehler, widerrufen(), () => 'Der Kontroll-Code ist widerrufen.'),
  );
  return [zeile({ titel: name, angaben: [`gilt bis ${rcZeit(laeuftAb)}`], rechts: knopf }), fehler];
}
