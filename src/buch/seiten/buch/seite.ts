/*
 * Loads one trip and joins the preview of its book with the panel for choosing and the buttons for
 * output. A choice runs from the panel through `gewaehlt` into the preview, and the buttons ask
 * the preview what it shows at the moment. All three speak through one `rueckmeldung`, which
 * therefore has to exist first, and the preview before the buttons.
 */
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { h, textSetzen } from '../../../kern/seiten/h.ts';
import { KR_FUNKTIONEN } from '../../../kern/seiten/krumen.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { rueckmeldung } from '../../../kern/seiten/rueckmeldung.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { satzAdresse } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Optionen } from '../../regeln/rizirevov/schalter.ts';
import { TEXT_EINLEITUNG, TEXT_MIT_KARTEN } from '../../regeln/rizirevov/texte.ts';
import { ausgabeknoepfe } from './ausgabe.ts';
import { auswahl } from './auswahl.ts';
import { vorschau } from './vorschau.ts';

/** One trip's book as it will be printed, below all that can be chosen for it. */
export async function seiteRizirevov(id: string): Promise<void> {
  const reise = await daten().rizirevovLaden(id);
  if (!reise) return nichtGefunden('Reise nicht gefunden');
  const antwort = rueckmeldung();
  // Draws itself with the default choice straight away, so the panel need not report anything at
  // the start.
  const buch = vorschau(reise, antwort);
  const einleitung = hilfe(TEXT_EINLEITUNG);
  const gewaehlt = (wahl: Optionen) => {
    // One kind of map is enough to change the introduction.
    const mitKarten = wahl.uebersichtskarte || wahl.tageskarten;
    textSetzen(einleitung, mitKarten ? TEXT_MIT_KARTEN : TEXT_EINLEITUNG);
    // The text stands when this returns; the promise for the pictures is not awaited here.
    buch.zeichnen(wahl);
  };
  seite(
    `Rizirevov: ${reise.titel}`,
    [
      krumen([...KR_FUNKTIONEN, ['Rizirevov', '#/rizirevov'], [reise.titel]]),
      h(
        'section',
        { class: 'steuerung nur-bildschirm' },
        h('h1', { text: 'Rizirevov' }),
        einleitung,
        auswahl(reise.welt, antwort, gewaehlt),
        ausgabeknoepfe(id, buch, antwort),
        antwort.zeilen,
      ),
      buch.element,
    ],
    leiste(verweis('Zur Reise', satzAdresse('aktivitaet', id))),
  );
}
