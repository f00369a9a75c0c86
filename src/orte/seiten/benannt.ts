/*
 * Holds what the pages of places and areas need to share their code: addresses, titles, help
 * texts, fields and the calls for loading and saving, all looked up by the type 'ort' or 'gebiet'.
 * adresseVon and wegZu build links and trails from the same table. A new kind needs an entry with
 * the same keys, since shared code reads them without asking for the type.
 */
import type { VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { zahlAlsEingabe } from '../../kern/regeln/zahl.ts';
import { KR_STAMM } from '../../kern/seiten/krumen.ts';
import type { Krume } from '../../kern/seiten/rahmen.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import * as Orte from '../regeln/orte/index.ts';

export type Benannt = 'ort' | 'gebiet';

/** Places and areas are both a name, a few fields and a history: their pages differ in this. */
export const BENANNT = {
  ort: {
    liste: '#/orte',
    einzel: '#/ort/',
    krumen: 'Orte',
    schale: 'Ort',
    titelNeu: 'Ort anlegen',
    titelAendern: 'Ort ändern',
    felder: Orte.ortFelder,
    // daten() is called inside each function, so the data layer is fetched at the time of use and
    // not while this module loads.
    laden: (id: string) => daten().ortLaden(id),
    anlegen: (roh: Rohwerte) => daten().ortAnlegen(roh),
    // The id comes from the entry that was shown, and that entry is passed along with the new
    // values.
    aendern: (gezeigt: VerlaufEintrag, roh: Rohwerte) =>
      daten().ortAendern(gezeigt.objektId, roh, gezeigt),
    namenHilfe: 'Zum Beispiel „Hafen Biograd“ oder „Zuhause“',
    intro:
      'Ein Ort ist eine Stelle, an der dein Fahrzeug steht oder zu der du fährst, zum Beispiel der Heimathafen oder unterwegs ein Stellplatz, Campingplatz oder Hafen. Mit Position und Ausstattung erkennt ihn die App bei einer Ankunft wieder. Seine einzelnen Plätze legst du danach als Standorte an.',
  },
  gebiet: {
    liste: '#/gebiete',
    einzel: '#/gebiet/',
    krumen: 'Gebiete',
    schale: 'Gebiet',
    titelNeu: 'Gebiet anlegen',
    titelAendern: 'Gebiet ändern',
    felder: Orte.gebietFelder,
    laden: (id: string) => daten().gebietLaden(id),
    anlegen: (roh: Rohwerte) => daten().gebietAnlegen(roh),
    aendern: (gezeigt: VerlaufEintrag, roh: Rohwerte) =>
      daten().gebietAendern(gezeigt.objektId, roh, gezeigt),
    namenHilfe: 'Zum Beispiel „Kroatien, Adria“ oder „Deutschland, Binnen“',
    intro:
      'Ein Gebiet ist ein Land, eine Region, ein Kreis oder ein Revier, in dem besondere Regeln gelten. Die meisten Gebiete entstehen von selbst aus deinen Orten. Hier legst du eigene an, zum Beispiel „Kroatien, Adria“, und trägst danach ihre Regeln ein. Die App prüft damit bei der Planung, macht aber keine rechtsverbindliche Aussage.',
  },
} as const;

export const KR_ORTE = KR_STAMM;

export function adresseVon(typ: Benannt, id: string): string {
  // The id is encoded because it becomes part of the address after the '#'.
  return BENANNT[typ].einzel + enc(id);
}

/** The trail up to the list, or up to one of its records. */
export function wegZu(typ: Benannt, satz?: { id: string; name: string } | null): Krume[] {
  // A new array, so the shared trail KR_ORTE is not changed. With a record, its name follows the
  // list as the last step.
  const liste: Krume[] = [...KR_ORTE, [BENANNT[typ].krumen, BENANNT[typ].liste]];
  return satz ? [...liste, [satz.name, adresseVon(typ, satz.id)]] : liste;
}

/** Coordinates are typed as text, so a form gets them with the comma that people write. */
export function mitKommaPosition(werte: Rohwerte): Rohwerte {
  // Returns a copy in which both coordinates are set, even if the given values lack them.
  return {
    ...werte,
    positionBreite: zahlAlsEingabe(werte['positionBreite']),
    positionLaenge: zahlAlsEingabe(werte['positionLaenge']),
  };
}
