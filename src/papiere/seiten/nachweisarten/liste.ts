/*
 * Draws the list of proof kinds, sorted into the groups of ARTEN_GRUPPEN, with links in the foot
 * bar to the suggestions and to the form for a new kind. The kinds are loaded once on opening; the
 * page filters that one list per group and hands the hits to artZeile, which builds the linked
 * row.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import {
  absatz,
  ausgeblendetChip,
  block,
  eintraege,
  leer,
  zeile,
} from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { KR_STAMM } from '../../../kern/seiten/krumen.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Nachweisart } from '../../regeln/nachweisart.ts';
import { ARTEN_GRUPPEN, artAdresse, herkunftText } from './bausteine.ts';

export async function seiteNachweisarten(): Promise<void> {
  const arten = await daten().nachweisartenListe();
  seite(
    'Nachweisarten',
    [
      krumen([...KR_STAMM, ['Nachweisarten']]),
      h('h1', { text: 'Nachweisarten' }),
      absatz(
        'Die Liste ist offen. Du legst eigene Arten an oder übernimmst Vorschläge. Alles bleibt änderbar.',
      ),
      arten.length === 0 &&
        leer(
          'Noch keine Art. Übernimm Vorschläge für Deutschland und die EU oder lege eine eigene Art an.',
        ),
      ARTEN_GRUPPEN.map(({ gehoertZu, titel }) => {
        const eigene = arten.filter(({ aktuell }) => aktuell.werte['gehoertZu'] === gehoertZu);
        // A group without kinds yields false instead of a block, so its title does not stand over
        // nothing. artZeile is passed to map directly and would receive the index if it gained a
        // second parameter.
        return eigene.length > 0 && block(titel, eintraege(eigene.map(artZeile)));
      }),
    ],
    leiste(
      verweis('Vorschläge', '#/nachweisarten/vorschlaege'),
      verweis('Eigene Art anlegen', '#/nachweisart/neu', 'knopf'),
    ),
  );
}

function artZeile(art: Nachweisart): HTMLElement {
  const anzahl = Hilfen.pluralisiert(art.anzahlNachweise, 'Nachweis', 'Nachweise');
  return zeile({
    href: artAdresse(art.objekt.id),
    titel: nameVon(art),
    angaben: [`${herkunftText(art.aktuell.werte)}, ${anzahl}`],
    rechts: ausgeblendetChip(art),
  });
}
