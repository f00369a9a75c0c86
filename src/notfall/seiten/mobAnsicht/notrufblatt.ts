import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { angaben } from '../../regeln/mob/index.ts';
import { type Notrufdaten, notrufdaten, notrufort } from '../../regeln/notruf.ts';
import { type Notrufwahl, notrufzettel } from '../notruf/zettel.ts';

/** Its event is gone, and the script has gaps to fill in. */
const OHNE_FALL = notrufdaten({}) as Notrufdaten;

interface Umgebung {
  readonly ereignisId: string;
  readonly wahl: Notrufwahl;
  /** The newest values of the case. */
  readonly werte: () => Rohwerte;
  /** Notes that the call went out, while the case runs. */
  readonly abgesetzt: (() => Promise<void>) | null;
}

/** The script beside the search. `folgen` corrects the place that it names. */
export async function notrufblatt({ ereignisId, wahl, werte, abgesetzt }: Umgebung) {
  const alarm = (await daten().mobSignalDaten(ereignisId)) ?? OHNE_FALL;
  const vermerkt = angaben(werte())['notruf'] === 'ja';
  const zettel = notrufzettel({
    alarm: () => ({ ...alarm, ...notrufort(werte()) }),
    wahl,
    kilometer: { id: 'mob-km', label: 'Stromkilometer' },
    danach: (aufSee) => [
      abgesetzt &&
        aktionsknopf(
          vermerkt ? 'Notruf ist als abgesetzt vermerkt' : 'Notruf abgesetzt',
          'taste notfall',
          abgesetzt,
        ),
      (!alarm.rufzeichen || (aufSee && !alarm.mmsi)) &&
        hilfe(
          'Rufzeichen und MMSI trägst du beim Boot unter den Fahrzeugdaten ein, dann stehen sie hier.',
        ),
    ],
  });
  const teile: Kind[] = [
    zettel.element,
    hilfe('Drovalin setzt selbst keinen Notruf ab. Die Vorlage ersetzt kein Funkzeugnis.'),
  ];
  return { teile, folgen: zettel.folgen };
}
