/** The cost post that an invoice makes. */

import { fahrzeugwahl } from '../../../fahrzeuge/regeln/fahrzeugwahl.ts';
import { absatz, block, hilfe, warnzeile } from '../../../kern/seiten/bloecke.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { GRUPPEN } from '../../../kosten/regeln/kosten/tabellen.ts';
import { fahrzeugLautPapier } from '../../regeln/kennzeichenAufPapier.ts';
import type { Sitzung } from '../sitzung.ts';
import { auswahl } from './auswahl.ts';

/** The vehicle that was chosen, that the capture is about, or whose plate stands on the paper; else the first. */
export async function kostenVorschlagen({ kosten, seiten, vorgabe }: Sitzung): Promise<void> {
  const fahrzeuge = await daten().fahrzeugListe();
  // Refreshed at each rebuild, because the checks below and the choice on the page both work on
  // this list.
  kosten.fahrzeuge = fahrzeugwahl(fahrzeuge);
  const gibtEs = (id: string | null | undefined) =>
    kosten.fahrzeuge.some(({ wert }) => wert === id);
  // Any of the three means that kosten.fahrzeugId was settled on purpose. It is still kept only if
  // that vehicle is in the list; otherwise the search starts again.
  const bekannt = kosten.vonHand || kosten.id || vorgabe?.fahrzeugId;
  if (bekannt && gibtEs(kosten.fahrzeugId)) return;
  const genannt = fahrzeugLautPapier(
    seiten.map(({ seite }) => seite),
    fahrzeuge,
  );
  // A vehicle named on the paper must be in the list as well. Without one the first entry is
  // taken, and without any vehicles the id is an empty text.
  kosten.fahrzeugId = (gibtEs(genannt) ? genannt : kosten.fahrzeuge[0]?.wert) ?? '';
}

/**
 * A post that exists already has an id, and its vehicle is then stated instead of offered for
 * choice. Without vehicles a warning replaces both lists.
 */
export function kostenBereich({ kosten }: Sitzung): HTMLElement {
  const { fahrzeuge, fahrzeugId, gruppe, id } = kosten;
  const fahrzeug = fahrzeuge.find(({ wert }) => wert === fahrzeugId)?.label;
  return block(
    'Als Kosten eintragen',
    hilfe('Aus der Rechnung wird ein Kostenposten. Die Rechnung (das Foto) hängt als Beleg daran.'),
    ...(fahrzeuge.length
      ? [
          id
            ? absatz(`Der Kostenposten steht schon bei „${fahrzeug}“. Es fehlt nur der Beleg.`)
            : auswahl('fahrzeug', 'Für welches Fahrzeug?', fahrzeuge, fahrzeugId, (wert) => {
                // vonHand makes kostenVorschlagen keep this vehicle when the result is rebuilt,
                // for example after another photo.
                Object.assign(kosten, { fahrzeugId: wert, vonHand: true });
              }),
          auswahl('gruppe', 'Welche Kosten sind das?', GRUPPEN, gruppe, (wert) => {
            kosten.gruppe = wert;
          }),
        ]
      : [warnzeile('warnung', 'Es gibt noch kein Fahrzeug. Lege zuerst ein Fahrzeug an.')]),
  );
}
