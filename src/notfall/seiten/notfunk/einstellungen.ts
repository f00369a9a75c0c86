/*
 * Draws the settings page with one checkbox for each of the two emergency buttons. The stored
 * choice is read once before drawing. Each change is saved at once, without a save button, and
 * then the page is drawn again; if saving or drawing fails, `wahlGescheitert` takes over.
 */
import { wahlGescheitert, zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { einstellungenSeite } from '../../../kern/seiten/einstellungenSeite.ts';
import { kaestchen } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Notrufknopf } from '../../daten/notfunk/einstellung.ts';

export async function seiteEinstellungenNotrufe(): Promise<void> {
  const an = await daten().notrufeEinstellung();
  // `knopf` is the key for both directions: it picks the starting state from `an` and names the
  // setting that `notrufeSetzen` writes.
  const haken = (knopf: Notrufknopf, text: string, erklaerung: string) => {
    const { eingabe, zeile } = kaestchen(text, an[knopf]);
    eingabe.addEventListener('change', () => {
      // The page that follows shows the header with the new choice.
      daten().notrufeSetzen(knopf, eingabe.checked).then(zeige).catch(wahlGescheitert);
    });
    return h('div', { class: 'feld' }, zeile, hilfe(erklaerung));
  };
  einstellungenSeite('Notrufe', [], '#/einstellungen', [
    absatz('Mit Haken ist der Knopf zu sehen, ohne Haken nicht. Das gilt nur für dieses Gerät.'),
    haken(
      'notfunk',
      'Notfunk',
      'Sprechzettel für den Funknotruf. Steht oben auf den Seiten, auf der Startseite und im Cockpit. Für den Sprechzettel braucht es ein angelegtes Boot.',
    ),
    haken(
      'scan',
      'Notruf-Code scannen',
      'Übernimmt den QR-Code eines anderen Geräts. Steht auf der Startseite und im Hauptmenü.',
    ),
  ]);
}
