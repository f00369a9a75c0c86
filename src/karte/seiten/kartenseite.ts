/*
 * Starts the positioning, builds the map and puts it on the screen, or shows an ordinary page with
 * the error text if building fails. On success the order matters: the clean-up is registered, the
 * last position handed over and the element given to the page before `start` runs. Callers must be
 * ready for null.
 */
import { beimVerlassen } from '../../kern/seiten/ablauf/zyklus.ts';
import { warnzeile } from '../../kern/seiten/bloecke.ts';
import { frischePosition, gpsStarten } from '../../kern/seiten/geraet/position.ts';
import { h } from '../../kern/seiten/h.ts';
import { seite } from '../../kern/seiten/rahmen.ts';
import { vollbildSeite } from '../../kern/seiten/vollbildSeite.ts';
import { aufbauen, type Kartenansicht, type Kartenoptionen } from './kartenansicht/index.ts';
import { kartenKrumen } from './krumen.ts';

/** Shows a map as the whole page until that is left; gives nothing when it could not be built. */
export function kartenseite(
  titel: string,
  aktivitaet: { readonly id: string; readonly name: string },
  optionen: Kartenoptionen,
): Kartenansicht | null {
  gpsStarten();
  const karte = aufbauen(optionen);
  if ('fehler' in karte) {
    seite(titel, [
      kartenKrumen(aktivitaet, [titel]),
      h('h1', { text: titel }),
      warnzeile('gefahr', karte.fehler),
    ]);
    return null;
  }
  beimVerlassen(() => karte.zerstoeren());
  karte.position(frischePosition());
  vollbildSeite(`${titel} – ${aktivitaet.name}`, karte.element);
  karte.start();
  return karte;
}
