/*
 * Offers the deletion of everything synchronised at the service, in a fold-out that asks for a
 * typed confirmation word. The word is passed on together with the address, and the answer decides
 * between an error at the field and a closing message.
 */
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, klappe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { meldenUndGehen } from '../../../kern/seiten/formular/index.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Konto from '../../regeln/konto.ts';
import { nurDort } from '../nurDort.ts';
import { absageZeigen } from './bausteine.ts';

/**
 * Heading and button share this text, and the steps for a forgotten keyword quote it word for
 * word, so a new wording has to be carried over there.
 */
const TITEL = 'Abgeglichene Daten beim Dienst löschen';

export function leerenBlock(email: string): HTMLElement {
  const wort = kontoFeld('ko-leeren', `Zur Bestätigung ${Konto.LOESCH_WORT} eintippen`, 'text');
  const leeren = async () => {
    wort.tel.textContent = '';
    // The typed word is not compared here but goes on as entered; a wrong one comes back as a
    // refusal and is shown in the field's own error line.
    const antwort = await daten().abgleichLeeren({ bestaetigung: wort.eingabe.value, email });
    if (!antwort.ok) return absageZeigen(wort.tel, antwort);
    const meldung =
      'Beim Dienst sind die abgeglichenen Daten und die Sicherungen gelöscht. Auf diesem Gerät ist nichts verändert. Der nächste Abgleich schickt wieder alles hin.';
    await meldenUndGehen(wort.feld, meldung, location.hash);
  };
  return klappe(
    TITEL,
    absatz(
      'Das löscht beim Dienst alle abgeglichenen Daten und alle Sicherungen. Dein Konto bleibt. Auf diesem Gerät ändert sich nichts.',
    ),
    nurDort(),
    wort.feld,
    knopfreihe(aktionsknopf(TITEL, 'knopf gefahr', leeren)),
  );
}
