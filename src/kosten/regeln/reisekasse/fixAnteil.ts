import { tageImMonat } from '../../../kern/regeln/zeit.ts';
import { type MitWerten, runde, summe } from '../geld.ts';
import { imJahrBeschnitten, jahrAus, tagNr } from '../kalender.ts';
import { imJahr } from '../kosten/anteil.ts';

export interface FixAnteil {
  readonly summe: number;
  readonly tage: number;
  /** The fixed posts that count in at least one year of the trip. */
  readonly anzahlPosten: number;
  readonly jahre: readonly { jahr: number; tage: number; jahressumme: number }[];
}

/** The first and the last day count; without a valid end a trip takes one day. */
export function reiseTage(von: unknown, bis: unknown): number | null {
  const beginn = tagNr(von);
  return Number.isNaN(beginn) ? null : Math.max(1, tagNr(endeVon(von, bis)) - beginn + 1);
}

export function jahresTage(jahr: number): number {
  return tageImMonat(jahr, 2) === 29 ? 366 : 365;
}

/** The fixed costs of each year that a trip touches, spread over the days of that year. */
export function fixAnteil(
  fixPosten: readonly MitWerten[],
  von: unknown,
  bis: unknown,
  heute: string,
): FixAnteil {
  const ende = endeVon(von, bis);
  const gezaehlt = new Set<MitWerten>();
  const jahre = [];
  for (let jahr = jahrAus(von); jahr <= jahrAus(ende); jahr++) {
    const [erster, letzter] = imJahrBeschnitten(tagNr(von), tagNr(ende), jahr);
    if (!(erster <= letzter)) continue;
    const anteil = ({ werte }: MitWerten) => imJahr(werte, jahr, heute).summe;
    for (const posten of fixPosten) if (anteil(posten) > 0) gezaehlt.add(posten);
    jahre.push({ jahr, tage: letzter - erster + 1, jahressumme: runde(summe(fixPosten, anteil)) });
  }
  return {
    summe: runde(summe(jahre, (j) => (j.jahressumme * j.tage) / jahresTage(j.jahr))),
    tage: reiseTage(von, bis) ?? 0,
    anzahlPosten: gezaehlt.size,
    jahre,
  };
}

function endeVon(von: unknown, bis: unknown): unknown {
  return Number.isNaN(tagNr(bis)) ? von : bis;
}
