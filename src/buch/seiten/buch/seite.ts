import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { KR_FUNKTIONEN } from '../../../kern/seiten/krumen.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { rueckmeldung } from '../../../kern/seiten/rueckmeldung.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { satzAdresse } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { TEXT_EINLEITUNG } from '../../regeln/rizirevov/texte.ts';
import { ausgabeknoepfe } from './ausgabe.ts';
import { auswahl } from './auswahl.ts';
import { vorschau } from './vorschau.ts';

/** One trip's book as it will be printed, below all that can be chosen for it. */
export async function seiteRizirevov(id: string): Promise<void> {
  const reise = await daten().rizirevovLaden(id);
  if (!reise) return nichtGefunden('Reise nicht gefunden');
  const antwort = rueckmeldung();
  const buch = vorschau(reise, antwort);
  seite(
    `Rizirevov: ${reise.titel}`,
    [
      krumen([...KR_FUNKTIONEN, ['Rizirevov', '#/rizirevov'], [reise.titel]]),
      h(
        'section',
        { class: 'steuerung nur-bildschirm' },
        h('h1', { text: 'Rizirevov' }),
        hilfe(TEXT_EINLEITUNG),
        auswahl(reise.welt, antwort, buch.zeichnen),
        ausgabeknoepfe(id, buch, antwort),
        antwort.zeilen,
      ),
      buch.element,
    ],
    leiste(verweis('Zur Reise', satzAdresse('aktivitaet', id))),
  );
}
