/** What a paper says of a vehicle, in the fields and units of the vehicle's record. */

import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { alsText, aufgezaehlt, type Rohwerte } from '../../kern/regeln/werte.ts';
import { ohneTausenderpunkte, runden } from '../../kern/regeln/zahl.ts';
import { type Angabenwerte, kraftstoffWahl } from './erfassung/index.ts';
import { istEigeneArt } from './vorlagen.ts';

const ALS_TEXT = [
  'marke',
  'modell',
  'typ',
  'kennzeichen',
  'fin',
  'erstzulassung',
  'plaetze',
  'leergewicht',
  'gesamtgewicht',
  'hoechstgeschwindigkeit',
  'achsen',
  'hin',
  'heimathafen',
  'baumaterial',
];
/**
 * Brought to metres by laenge, whichever unit the paper uses.
 */
const LAENGEN = ['laenge', 'breite', 'hoehe'];
/**
 * Only parsed, not converted, whatever paper they come from.
 */
const ZAHLEN = ['tiefgang', 'durchfahrtshoehe', 'verdraengung'];

const MAX_MOTOREN = 6;

/**
 * Gathers every value the paper could give, then keeps those that the kind of vehicle has a field
 * for and that aren't blank. What the paper leaves out is therefore missing from the result, not
 * set to an empty value. A name passed in wins over the paper's own.
 */
export function fahrzeugwerte(
  vorschlagId: string,
  fahrzeugArt: string,
  werte: Angabenwerte,
  bezeichnung = '',
): Rohwerte {
  // Papers of boats state metres, the registration certificate millimetres.
  const inMetern = vorschlagId === 'DE_IBS' || istEigeneArt(vorschlagId);
  // In metres „7,50 m“ gives 7.5 as it stands; in millimetres „4250“ gives 4.25. Thousands dots
  // are taken out of millimetres alone, since in metres a dot can be the decimal one.
  const laenge = (key: string) => {
    if (inMetern) return anfangszahl(werte[key]);
    const millimeter = anfangszahl(ohneTausenderpunkte(werte[key]));
    return millimeter === null ? null : millimeter / 1000;
  };
  const alle: Rohwerte = {
    ...Object.fromEntries(ALS_TEXT.map((key) => [key, werte[key]])),
    ...Object.fromEntries(LAENGEN.map((key) => [key, laenge(key)])),
    ...Object.fromEntries(ZAHLEN.map((key) => [key, anfangszahl(werte[key])])),
    baujahr: ganzzahl(werte['baujahr']),
    registriernummer: fahrzeugArt === 'auto' ? '' : werte['nummer'],
    kraftstoff: kraftstoffWahl(werte['kraftstoff']),
  };
  const felder = Fahrzeugarten.felder(fahrzeugArt).filter(({ key }) => alsText(alle[key]));
  return {
    bezeichnung: bezeichnung || fahrzeugname(werte) || werte['nummer'] || 'Neues Fahrzeug',
    ...Object.fromEntries(felder.map(({ key }) => [key, alle[key]])),
  };
}

/** What the paper calls it; the empty text where it says nothing that could be a name. */
export function fahrzeugname({ bootsname, marke, modell, kennzeichen }: Angabenwerte): string {
  return bootsname || aufgezaehlt([marke, modell], ' ').trim() || kennzeichen || '';
}

/** The engines that the paper names, as components. A boat certificate states one power for all. */
export function motorwerte(
  werte: Angabenwerte,
  anzahl: number,
  teilen: boolean,
): { readonly motoren: Rohwerte[]; readonly geteilt: boolean } {
  // What is no number counts as 0 engines, 2.7 as 2, and 9 as 6.
  const n = Math.min(MAX_MOTOREN, Math.max(0, Math.trunc(Number(anzahl)) || 0));
  const nummern = (werte['motorNummer'] ?? '').split(/[,;\s]+/).filter(Boolean);
  const gelesen = anfangszahl(werte['leistung']);
  // Shared out only when asked for, with several engines and a readable figure: 150 kW for two
  // engines becomes 75 each.
  const geteilt = teilen && n > 1 && gelesen !== null;
  // A power that doesn't begin with a number is passed on as its text.
  const leistung = gelesen === null ? werte['leistung'] : runden(gelesen / (geteilt ? n : 1), 1);
  // All engines share this one list. Blank entries drop out, so the note on the power appears only
  // when it was split.
  const merkmale = [
    { name: 'Leistung', wert: alsText(leistung), einheit: 'kW' },
    {
      name: 'Hinweis zur Leistung',
      wert: geteilt ? 'Vom Bootsschein auf die Motoren aufgeteilt, bitte prüfen' : '',
    },
    { name: 'Hubraum', wert: alsText(werte['hubraum']), einheit: 'cm³' },
    { name: 'Kraftstoff', wert: alsText(werte['kraftstoff']) },
    { name: 'Einbau', wert: alsText(werte['einbauart']) },
  ].filter(({ wert }) => wert);
  // Several engines get serial numbers only when there are as many numbers as engines: with three
  // for two, nothing tells which belongs where.
  const motoren = Array.from({ length: n }, (_, i) => {
    return {
      bezeichnung: n > 1 ? `Motor ${i + 1}` : 'Motor',
      merkmale,
      hersteller: werte['motorFabrikat'],
      baujahr: werte['motorBaujahr'],
      seriennummer: n === 1 || nummern.length === n ? nummern[i] : undefined,
    };
  });
  return { motoren, geteilt };
}

/** The number that a text begins with. */
function anfangszahl(text: string | undefined): number | null {
  // „7,5 m“ gives 7.5; an empty text, or one that begins with a word, gives null instead of NaN.
  const zahl = Number.parseFloat((text ?? '').replace(',', '.'));
  return Number.isFinite(zahl) ? zahl : null;
}

/**
 * Stops at the first character that is no digit: „2015/16“ gives 2015.
 */
function ganzzahl(text: string | undefined): number | null {
  const zahl = Number.parseInt(text ?? '', 10);
  return Number.isFinite(zahl) ? zahl : null;
}
