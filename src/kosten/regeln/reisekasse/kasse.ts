/*
 * Turns the bookings and expenses of one currency box into its balance, its euro totals and its
 * exchange rate, and supplies the form fields for booking money and for counting the box. The
 * calculation first drops the entries that do not count, then sums the rest by kind and rounds
 * only the finished figures. A counted amount is compared with that balance, and the result has
 * the sign that a booking of the kind 'differenz' needs to bring the balance to the counted
 * amount.
 */
import { type Feld, labelVon, type Wahl } from '../../../kern/regeln/feld.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { betragAus, gezaehlteWerte, type MitWerten, runde, summe } from '../geld.ts';
import type { Kurs } from './waehrungen.ts';

/** The payment means of the kitty: what is paid with it leaves the box of its currency. */
export const BAR = 'bar';

export const BUCHUNGSARTEN: readonly Wahl[] = [
  { wert: 'anfang', label: 'Anfangsbestand' },
  { wert: 'einzahlung', label: 'Einzahlung' },
  { wert: 'differenz', label: 'Differenz' },
];

/** The figures of one box, in its currency where the name does not say euro. */
export interface Rechnung {
  readonly waehrung: string;
  readonly anfang: number;
  readonly einzahlungen: number;
  readonly differenz: number;
  readonly ausgaben: number;
  readonly stand: number;
  readonly euroEingezahlt: number;
  readonly ausgabenEuro: number;
  readonly anzahlAusgaben: number;
  readonly anzahlBuchungen: number;
  /** The average over all money put in, weighted by amount. */
  readonly kurs: Kurs | null;
}

/** Derived, so that a box opened on two devices is one and the same record. */
export function kasseId(aktivitaetId: string, waehrung: string): string {
  return `ka-${aktivitaetId}-${waehrung}`;
}

/**
 * A kind that is not in the list is shown as its own key.
 */
export function buchungsartLabel(art: string): string {
  return labelVon(BUCHUNGSARTEN, art) ?? art;
}

export function rechnen(kasse: {
  readonly waehrung: string;
  readonly buchungen?: readonly MitWerten[];
  readonly ausgaben?: readonly MitWerten[];
}): Rechnung {
  const inEuro = kasse.waehrung === 'EUR';
  const buchungen = gezaehlteWerte(kasse.buchungen);
  const posten = gezaehlteWerte(kasse.ausgaben);
  // A booking of a kind that none of the three filters asks for enters no sum, yet it still counts
  // in `anzahlBuchungen`.
  const derArt = (...arten: unknown[]) => buchungen.filter((b) => arten.includes(b['art']));
  const anfang = summeVon(derArt('anfang'), 'betrag');
  const einzahlungen = summeVon(derArt('einzahlung'), 'betrag');
  const differenz = summeVon(derArt('differenz'), 'betrag');
  // An expense from a foreign box carries two amounts: `betragWaehrung` reduces the box, `betrag`
  // holds its euros. In a euro box `betrag` serves as both.
  const ausgaben = summeVon(posten, inEuro ? 'betrag' : 'betragWaehrung');
  // Only money with a known price may shape the rate. 50 NOK without euros raise the balance, but
  // counted here they would make the krone look cheaper than it was. Differences stay out for
  // every currency.
  const getauscht = derArt('anfang', 'einzahlung').filter(
    (b) => inEuro || (betragAus(b['euro']) > 0 && betragAus(b['betrag']) > 0),
  );
  const einheiten = summeVon(getauscht, 'betrag');
  const euro = inEuro ? einheiten : summeVon(getauscht, 'euro');
  return {
    waehrung: kasse.waehrung,
    anfang: runde(anfang),
    einzahlungen: runde(einzahlungen),
    differenz: runde(differenz),
    ausgaben: runde(ausgaben),
    stand: runde(anfang + einzahlungen + differenz - ausgaben),
    euroEingezahlt: runde(euro),
    ausgabenEuro: runde(summeVon(posten, 'betrag')),
    anzahlAusgaben: posten.length,
    anzahlBuchungen: buchungen.length,
    kurs: inEuro ? kurs(1, 1) : kurs(euro, einheiten),
  };
}

/** Negative when money is missing. */
export function kassensturzDifferenz(rechnung: Pick<Rechnung, 'stand'>, ist: number): number {
  // Counting 95 against a balance of 100 gives -5.
  return runde(ist - rechnung.stand);
}

export function buchungsFelder(art: string, waehrung: string): Feld[] {
  const euro: Feld = {
    key: 'euro',
    label: 'Dafür bezahlt (Euro)',
    typ: 'zahl',
    einheit: '€',
    hilfe:
      'Wie viel Euro du dafür bezahlt hast, zum Beispiel 100 € für 1.150 NOK. Daraus rechnet die App den Kurs.',
  };
  return [
    {
      key: 'betrag',
      label: art === 'anfang' ? 'Anfangsbestand' : 'Eingezahlter Betrag',
      typ: 'zahl',
      einheit: waehrung,
    },
    ...(waehrung === 'EUR' ? [] : [euro]),
    ...datumUndNotiz(),
  ];
}

export function kassensturzFelder(waehrung: string, hilfe?: string): Feld[] {
  const label = 'Das liegt wirklich in der Kasse';
  return [{ key: 'ist', label, typ: 'zahl', einheit: waehrung, hilfe }, ...datumUndNotiz()];
}

function datumUndNotiz(): Feld[] {
  return [
    { key: 'datum', label: 'Datum', typ: 'datum' },
    { key: 'notiz', label: 'Notiz', typ: 'text' },
  ];
}

/**
 * Zero or less on either side gives null instead of a division by zero. 200 euros for 2250 units
 * give 11.25 units per euro.
 */
function kurs(euro: number, einheiten: number): Kurs | null {
  if (euro <= 0 || einheiten <= 0) return null;
  return { euroProEinheit: euro / einheiten, einheitenProEuro: einheiten / euro };
}

function summeVon(liste: readonly Werte[], key: string): number {
  return summe(liste, (werte) => werte[key]);
}
