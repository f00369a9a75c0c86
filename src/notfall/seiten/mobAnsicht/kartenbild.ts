import * as Kartenbild from '../../../karte/daten/kartenbild/index.ts';
import { QUELLE } from '../../../karte/regeln/karte/index.ts';
import { ablage } from '../../../karte/seiten/ablage.ts';
import type { MobGeladen } from '../../daten/mob/akte.ts';
import { bergung, hatOrt, type Ort, sichtungen } from '../../regeln/mob/index.ts';

export type Bild = Awaited<ReturnType<typeof Kartenbild.erzeugen>>;

/** The way of the boat with the places of the case, for the page and for the report. */
export function kartenbild({ werte, start, weg }: MobGeladen): Promise<Bild> {
  const marke = (ort: unknown, symbol: string, farbe: string) =>
    hatOrt(ort) ? [{ ...nurOrt(ort), symbol, farbe }] : [];
  return Kartenbild.erzeugen({
    breite: 1200,
    hoehe: 800,
    see: true,
    // A quick rescue takes place within a few boat lengths.
    maxZoom: QUELLE.maxZoom,
    ablage: ablage(),
    marker: [
      ...marke(start, 'X', '#c0262d'),
      ...sichtungen(werte).flatMap(({ person, ...boot }, i) =>
        marke(person ?? boot, `${i + 1}`, '#7a3fb0'),
      ),
      ...marke(bergung(werte), 'B', '#1f8a3b'),
    ],
    wegStuecke: weg.length > 1 ? [weg.map(([breite, laenge]) => [breite, laenge])] : [],
  });
}

function nurOrt({ breite, laenge }: Ort): Ort {
  return { breite, laenge };
}
