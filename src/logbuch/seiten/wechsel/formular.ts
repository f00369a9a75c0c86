/*
 * Corrects when a change of responsibility took place, along with its note and whether the logbook
 * hides it. The stored change is translated into the keys of the form, edited there and saved
 * together with the values that were shown. Cancelling and saving both lead back to the page of
 * the change.
 */
import { ausblendenFeld } from '../../../kern/regeln/ausblenden.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { aenderungsmeldung, einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { felderMit, WECHSEL_FELDER } from '../../regeln/felder.ts';
import { WECHSEL_ART } from '../../regeln/logbuch/index.ts';
import { logbuchKrumen, wechselAdresse } from '../krumen.ts';

const FELDER: readonly Feld[] = [
  ...felderMit(WECHSEL_FELDER, 'abDatum', 'abZeit'),
  { key: 'notiz', label: 'Notiz', typ: 'text', hilfe: 'Freiwillig.' },
  ausblendenFeld(
    'Ausblenden löscht den Wechsel nicht. Er bleibt in der Verantwortung der Aktivität.',
    'Im Logbuch ausblenden?',
  ),
];

export async function wechselFormular(id: string): Promise<void> {
  const geladen = await daten().wechselLaden(id);
  if (!geladen) return nichtGefunden('Wechsel nicht gefunden');
  const { datum, zeit, notiz, ausgeblendet } = geladen.wechsel;
  // The form uses other keys than the stored change, and its choice field works with `ja` and
  // `nein` instead of a boolean. The keys here must match those in `FELDER`, or a field would open
  // empty.
  const gezeigt = {
    abDatum: datum,
    abZeit: zeit,
    notiz,
    ausgeblendet: ausgeblendet ? 'ja' : 'nein',
  };
  const titel = 'Wechsel ändern';
  einfachFormular({
    titel,
    krumen: logbuchKrumen(geladen.aktivitaet, [[WECHSEL_ART, wechselAdresse(id)], [titel]]),
    zurueck: wechselAdresse(id),
    intro: absatz(
      'Korrigiere, wann der Wechsel wirklich war. Er muss nach dem vorherigen und vor dem nächsten Wechsel liegen. Die Verantwortung der Aktivität folgt der Korrektur. Der frühere Zeitpunkt bleibt im Verlauf.',
    ),
    werte: gezeigt,
    gruppen: () => [{ felder: FELDER }],
    // `gezeigt` is also the state before the edit, so old and new values arrive under the same
    // keys.
    speichern: (werte) => daten().wechselAendern(id, werte, gezeigt),
    meldung: aenderungsmeldung,
    danach: () => wechselAdresse(id),
  });
}
