/**
 * Holds the emergency and breakdown numbers by country, and the lines of the clubs for calls from
 * abroad. The table is built once when the module loads, with `notruf` turning three numbers into
 * labelled entries, and `land` picks a country from it.
 */
export interface Rufnummer {
  readonly name: string;
  readonly nummer: string;
}

export interface Land {
  readonly wert: string;
  readonly label: string;
  readonly notruf: readonly Rufnummer[];
  /**
   * May be empty, as for Denmark; a display has to cope with that.
   */
  readonly panne: readonly Rufnummer[];
  readonly hinweis?: string;
}

/** The day on which the numbers below were last checked. */
export const STAND = '14.11.2026';

const NUR_112 = notruf('112', '112', '112');

/**
 * The type demands at least one entry, so `LAENDER[0]` is surely a country. The first one is also
 * the fallback of `land`, so the order matters.
 */
export const LAENDER: readonly [Land, ...Land[]] = [
  {
    wert: 'de',
    label: 'Deutschland',
    notruf: notruf('112', '110', '112'),
    panne: [
      {
        name: 'ADAC Pannenhilfe (Inland, hilft im Pannenfall auch Nichtmitgliedern)',
        nummer: '089 20 20 40 00',
      },
    ],
  },
  {
    wert: 'at',
    label: 'Österreich',
    notruf: notruf('144', '133', '122'),
    panne: [
      { name: 'ÖAMTC Pannenhilfe', nummer: '120' },
      { name: 'ARBÖ Pannenhilfe', nummer: '123' },
    ],
  },
  {
    wert: 'ch',
    label: 'Schweiz',
    notruf: notruf('144', '117', '118'),
    panne: [],
    hinweis: 'Die 112 geht auch.',
  },
  { wert: 'dk', label: 'Dänemark', notruf: NUR_112, panne: [] },
  { wert: 'se', label: 'Schweden', notruf: NUR_112, panne: [] },
  {
    wert: 'no',
    label: 'Norwegen',
    notruf: notruf('113', '112', '110'),
    panne: [],
    hinweis: 'Rettungsdienst 113, Polizei 112, Feuerwehr 110.',
  },
  { wert: 'fi', label: 'Finnland', notruf: NUR_112, panne: [] },
  {
    wert: 'eu',
    label: 'Anderes Land in der EU',
    notruf: NUR_112,
    panne: [],
    hinweis: 'Die 112 gilt in der ganzen EU. Einzelne Länder haben zusätzlich eigene Nummern.',
  },
];

export const CLUBS: readonly Rufnummer[] = [
  { name: 'ADAC Auslandsnotruf (für Mitglieder, rund um die Uhr)', nummer: '+49 89 22 22 22' },
  { name: 'ACE Euronotruf (für Mitglieder, rund um die Uhr)', nummer: '+49 711 530 34 35 36' },
  { name: 'AvD Auslandsnotruf (für Mitglieder)', nummer: '+49 69 6606 600' },
];

/**
 * Takes anything, even undefined, and answers with Germany if no `wert` matches.
 */
export function land(wert: unknown): Land {
  return LAENDER.find((eintrag) => eintrag.wert === wert) ?? LAENDER[0];
}

/**
 * The order is ambulance, police, fire brigade. All three are strings, so the compiler does not
 * notice a swap: for Norway '113', '112', '110' makes 112 the police.
 */
function notruf(rettung: string, polizei: string, feuerwehr: string): Rufnummer[] {
  return [
    { name: 'Rettungsdienst', nummer: rettung },
    { name: 'Polizei', nummer: polizei },
    { name: 'Feuerwehr', nummer: feuerwehr },
  ];
}
