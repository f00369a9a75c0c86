/** Weather values in words, for the map, the logbook and the cards of the days. */

import { aufgezaehlt } from '../../kern/regeln/werte.ts';
import { mitKomma } from '../../kern/regeln/zahl.ts';
import * as Routen from './routen/index.ts';

/** Stands beside the tides: who plans at home takes them for the times of the harbour. */
export const GERAETEZEIT = 'Alle Zeiten sind Ortszeit dieses Geräts.';

/** One text for each value of a moment that is known. */
export function wetterTeile(
  w: Partial<Routen.Wetter> | null | undefined,
  m: Partial<Routen.Meer> | null | undefined,
  einheit: string,
): string[] {
  const tempo = Routen.einheitText(einheit);
  return [
    w?.himmel,
    mitWert(w?.temperatur, (n) => `${n} °C`),
    mitWert(w?.wind, (n) => `Wind ${n} ${tempo}${ausRichtung(w?.windRichtung)}`),
    mitWert(w?.boeen, (n) => `Böen ${n} ${tempo}`),
    mitWert(w?.regenMm, (n) => `Regen ${n} mm`),
    mitWert(w?.regenWahrscheinlichkeit, (n) => `Regenwahrscheinlichkeit ${n} %`),
    mitWert(m?.welle, (n) => `Welle ${n} m`),
    mitWert(m?.wasserstand, (n) => `Wasserstand ${n} m${m?.trend ? ` ${m.trend}` : ''}`),
  ].filter((teil): teil is string => !!teil);
}

/** With `jetztMs`, a tide of another day has its date. */
export function wetterPunktText(
  { wetter, meer, tide }: Pick<Routen.Wetterzeile, 'wetter' | 'meer' | 'tide'>,
  windEinheit: string,
  jetztMs?: number,
): string[] {
  const gezeiten = aufgezaehlt(
    [tide?.hoch, tide?.niedrig].map(
      (g) => g && `${gezeitName(g)} ${Routen.sekText(g.sek, jetztMs)}`,
    ),
  );
  return [...wetterTeile(wetter, meer, windEinheit), ...(gezeiten ? [gezeiten] : [])];
}

/** The worst of a day in one line. */
export function wetterKurz(schwerste: Routen.Schwerste | null, windEinheit: string): string | null {
  const text = aufgezaehlt([
    mitWert(schwerste?.boeen?.wert, (n) => `Böen bis ${n} ${Routen.einheitText(windEinheit)}`),
    mitWert(schwerste?.regen?.wert, (n) => `Regen bis ${n} %`),
    mitWert(schwerste?.welle?.wert, (n) => `Welle bis ${n} m`),
  ]);
  return text || null;
}

export function gezeitName({ art }: Routen.Gezeit): string {
  return art === 'hoch' ? 'Hochwasser' : 'Niedrigwasser';
}

export function ausRichtung(grad: number | null | undefined): string {
  const richtung = Routen.himmelsrichtung(grad);
  return richtung ? ` aus ${richtung}` : '';
}

/** The text around a value, or the empty text where the value is not known. */
export function mitWert(wert: number | null | undefined, text: (zahl: string) => string): string {
  return wert === null || wert === undefined ? '' : text(mitKomma(wert));
}
