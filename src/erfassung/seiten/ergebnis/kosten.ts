/** The cost post that an invoice makes. */

import { fahrzeugwahl } from '../../../fahrzeuge/regeln/fahrzeugwahl.ts';
import { absatz, block, hilfe, warnzeile } from '../../../kern/seiten/bloecke.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { GRUPPEN } from '../../../kosten/regeln/kosten/tabellen.ts';
import type { Sitzung } from '../sitzung.ts';
import { auswahl } from './auswahl.ts';

/** The vehicle that the capture is about, else the first. */
export async function kostenVorschlagen({ kosten }: Sitzung): Promise<void> {
  kosten.fahrzeuge = fahrzeugwahl(await daten().fahrzeugListe());
  if (kosten.fahrzeuge.some(({ wert }) => wert === kosten.fahrzeugId)) return;
  kosten.fahrzeugId = kosten.fahrzeuge[0]?.wert ?? '';
}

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
                kosten.fahrzeugId = wert;
              }),
          auswahl('gruppe', 'Welche Kosten sind das?', GRUPPEN, gruppe, (wert) => {
            kosten.gruppe = wert;
          }),
        ]
      : [warnzeile('warnung', 'Es gibt noch kein Fahrzeug. Lege zuerst ein Fahrzeug an.')]),
  );
}
