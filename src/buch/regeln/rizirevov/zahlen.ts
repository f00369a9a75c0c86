/** The figures of a trip. They come from what is stored in it; nothing is estimated. */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import * as Zeit from '../../../kern/regeln/zeit.ts';
import { istStoerungArt } from '../../../logbuch/regeln/logbuch/index.ts';
import {
  type Fahrt,
  type Fahrtsumme,
  fahrtAusText,
  fahrtsumme,
  fahrtText,
  ohneDoppelte,
  streckenText,
} from './fahrt.ts';
import { naechteAus, TEXT_NAECHTE } from './naechte.ts';
import { gefuellt, LEERE_REISE, type Rohereignis, type Rohreise, type Zeile } from './reise.ts';
import { versorgungszeilen } from './versorgung.ts';

export interface Reisezahlen {
  /** What each day of the logbook has driven. */
  readonly jeTag: ReadonlyMap<string, Fahrtsumme & { readonly text: string }>;
  /** The events whose content went into the figures of their day. */
  readonly verdichtet: ReadonlySet<string>;
  readonly gesamt: readonly Zeile[];
  readonly abschnitte: readonly Zahlenabschnitt[];
  readonly stoerungen: readonly Stoerung[];
}

/**
 * zahlenAus leaves out a section without lines, so zeilen is not empty in its result.
 */
export interface Zahlenabschnitt {
  readonly titel: string;
  readonly zeilen: readonly Zeile[];
  readonly hinweis: string | null;
}

/**
 * stoerungenAus hands these texts over trimmed, and stoerungstext takes an empty one as missing.
 */
export type Stoerung = Pick<Rohereignis, 'datum' | 'zeit' | 'text' | 'einschraenkung'>;

/**
 * A null trip is treated like LEERE_REISE. Hidden events are dropped before anything else, so
 * distances, faults and supplies are all taken from the same visible ones.
 */
export function zahlenAus(roh: Rohreise | null): Reisezahlen {
  const reise = roh ?? LEERE_REISE;
  const { welt } = reise;
  const ereignisse = reise.rohEreignisse.filter(({ ausgeblendet }) => !ausgeblendet);
  // The event's own fahrt is a span of time; it is renamed to spanne because the distance read
  // from the text takes the name fahrt. A text that is no day closing gives null and adds nothing.
  const abschluesse = ereignisse.flatMap(({ id, abschnittId, text, fahrt: spanne }) => {
    const fahrt = fahrtAusText(text);
    return fahrt ? [{ id, abschnittId, spanne, ...fahrt }] : [];
  });
  // The days and the total both add up what is left after duplicates, so they agree. The set
  // verdichtet is built from abschluesse instead and so also holds a closing that was dropped as a
  // duplicate.
  const fahrten = ohneDoppelte(abschluesse);
  const stoerungen = stoerungenAus(reise, ereignisse);
  const versorgung = versorgungszeilen(ereignisse, welt);
  const naechte = naechteAus(reise);
  return {
    jeTag: new Map(
      [...gruppiere(fahrten, ({ abschnittId }) => abschnittId)].map(([tagId, eigene]) => {
        // A day that is missing from reise.tage gets its sum too, and its distance counts in the
        // total; only its faults stay out.
        const summe = fahrtsumme(eigene);
        return [tagId, { ...summe, text: fahrtText(summe, welt) }];
      }),
    ),
    verdichtet: new Set(abschluesse.map(({ id }) => id)),
    gesamt: gefuellt(
      ...gefahren(fahrten, reise),
      ['Störungen', stoerungen.length > 0 ? String(stoerungen.length) : 'keine'],
      ['Nächte mit Platz', naechte ? String(naechte.gesamt) : ''],
    ),
    abschnitte: [
      { titel: 'Treibstoff und Versorgung', zeilen: versorgung, hinweis: null },
      { titel: 'Übernachtungen', zeilen: naechte?.zeilen ?? [], hinweis: TEXT_NAECHTE },
    ].filter(({ zeilen }) => zeilen.length > 0),
    stoerungen,
  };
}

export function stoerungstext({ datum, zeit, text, einschraenkung }: Stoerung): string {
  // Without a date the time is left out as well, and the text comes first.
  const wann = datum && `${aufgezaehlt([Hilfen.datum(datum), zeit])}: `;
  return `${wann}${text || 'Störung'}${einschraenkung && ` (${einschraenkung})`}`;
}

/** The number of days of a period, both ends included. The deadlines count what lies between. */
export function tageZwischen(von: string, bis: string): number | null {
  const tage = Zeit.tageZwischen(von.trim(), bis.trim());
  // From 28 to 30 March the difference is 2, which gives 3 days; the same date twice gives 1. An
  // end before the start gives null, not 0 or less.
  return tage === null || tage < 0 ? null : tage + 1;
}

function gefahren(fahrten: readonly Fahrt[], { welt }: Rohreise): Zeile[] {
  // Without a day closing both lines are missing, rather than showing a distance of 0.
  if (fahrten.length === 0) return [];
  const summe = fahrtsumme(fahrten);
  return [
    ['Gefahrene Strecke', streckenText(summe, welt)],
    ['Gefahrene Zeit', Hilfen.dauer(summe.min)],
  ];
}

/** Their texts are printed, so those of a day that its owner has hidden stay out. */
function stoerungenAus({ tage }: Rohreise, ereignisse: readonly Rohereignis[]): Stoerung[] {
  // An event whose abschnittId is not among these days belongs to a hidden one. The sort below
  // works on the array that filter has made, so the caller's ereignisse keep their order.
  const sichtbare = new Set(tage.map(({ id }) => id));
  return ereignisse
    .filter(({ artName, abschnittId }) => istStoerungArt(artName) && sichtbare.has(abschnittId))
    .sort((a, b) => vergleicheTexte(`${a.datum}T${a.zeit}`, `${b.datum}T${b.zeit}`))
    .map(({ datum, zeit, text, einschraenkung }) => ({
      datum: datum.trim(),
      zeit: zeit.trim(),
      text: text.trim(),
      einschraenkung: einschraenkung.trim(),
    }));
}
