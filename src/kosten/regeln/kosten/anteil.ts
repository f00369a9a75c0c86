import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { betragAus, runde, summe } from '../geld.ts';
import { jahrAus, jahrGueltig, monatNr } from '../kalender.ts';
import { monateVon } from './tabellen.ts';

/** An amount of a year, split into what has accrued up to today and what is still to come. */
export interface Jahresbetrag {
  readonly summe: number;
  readonly bisher: number;
  readonly noch: number;
}

export interface Anteil extends Jahresbetrag {
  /** The months of the year in which a recurring post runs. */
  readonly monate: number;
}

const KEIN_ANTEIL: Anteil = { summe: 0, bisher: 0, noch: 0, monate: 0 };

/** The share of a post in a year. A recurring one counts every month it touches, paid or not. */
export function imJahr(werte: Werte | null | undefined, jahr: number, heute: string): Anteil {
  const betrag = betragAus(werte?.['betrag']);
  if (!werte?.['datum'] || betrag <= 0) return KEIN_ANTEIL;
  const datum = String(werte['datum']);
  const takt = monateVon(werte['rhythmus']);
  if (takt === 0) {
    if (jahrAus(datum) !== jahr) return KEIN_ANTEIL;
    return { ...jahresbetrag(betrag, datum <= heute ? betrag : 0), monate: 0 };
  }
  const erster = Math.max(monatNr(datum), jahr * 12);
  const letzter = Math.min(werte['bis'] ? monatNr(werte['bis']) : Infinity, jahr * 12 + 11);
  if (!(erster <= letzter)) return KEIN_ANTEIL;
  const monate = letzter - erster + 1;
  const vergangen = Math.max(0, Math.min(letzter, monatNr(heute)) - erster + 1);
  const proMonat = betrag / takt;
  return { ...jahresbetrag(proMonat * monate, proMonat * vergangen), monate };
}

/** The years that are over and in which a recurring post would count differently. */
export function geaenderteJahre(alt: Werte, neu: Werte, heute: string): number[] {
  if (istEinmalig(alt)) return [];
  const erstes = Math.min(...[alt, neu].map(({ datum }) => jahrAus(datum)).filter(jahrGueltig));
  const jahre = [];
  for (let jahr = erstes; jahr < jahrAus(heute); jahr++) {
    if (imJahr(alt, jahr, heute).summe !== imJahr(neu, jahr, heute).summe) jahre.push(jahr);
  }
  return jahre;
}

/** Why a post counts nothing in a year, so that nobody thinks it was swallowed. */
export function keinAnteilGrund(
  werte: Werte | null | undefined,
  jahr: number,
  heute: string,
): string | null {
  if (!werte) return 'Der Posten hat keine Angaben.';
  if (imJahr(werte, jahr, heute).summe > 0) return null;
  const roh = werte['betrag'] ?? '';
  const betrag = Number(roh);
  if (roh === '' || !Number.isFinite(betrag)) return 'Der Betrag fehlt.';
  if (betrag <= 0) return betrag === 0 ? 'Der Betrag ist 0.' : 'Der Betrag ist kleiner als 0.';
  if (!werte['datum']) return 'Das Datum fehlt.';
  const beginn = Hilfen.datum(String(werte['datum']));
  const ende = Hilfen.datum(String(werte['bis']));
  if (monateVon(werte['rhythmus']) === 0) return `Einmalig am ${beginn}, nicht in ${jahr}.`;
  if (jahrAus(werte['datum']) > jahr) return `Beginnt erst im ${beginn.slice(3)}.`;
  if (jahrAus(werte['bis']) < jahr) return `Endet schon im ${ende.slice(3)} (bis ${ende}).`;
  return `Zählt in ${jahr} nicht.`;
}

/** The sum of the one-off amounts, and how many others there are: those have no simple sum. */
export function summeEinmalig(liste?: readonly Werte[] | null): {
  summe: number;
  wiederkehrend: number;
} {
  const einmalige = (liste ?? []).filter(istEinmalig);
  return {
    summe: runde(summe(einmalige, (werte) => werte['betrag'])),
    wiederkehrend: (liste?.length ?? 0) - einmalige.length,
  };
}

export function istEinmalig(werte: Werte): boolean {
  return !werte['rhythmus'] || werte['rhythmus'] === 'einmalig';
}

export function jahresbetrag(ganz: number, bisHeute: number): Jahresbetrag {
  const [summe, bisher] = [runde(ganz), runde(bisHeute)];
  return { summe, bisher, noch: runde(summe - bisher) };
}
