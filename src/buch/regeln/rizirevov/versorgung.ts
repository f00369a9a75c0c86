/** What was filled up, emptied and exchanged on the way, from the booked tank events. */
import type { Welt } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { dezimal } from '../../../kern/regeln/zahl.ts';
import * as Verbrauch from '../../../komponenten/regeln/verbrauch/index.ts';
import { istWasserStoff } from '../../../komponenten/regeln/versorgung/stoffe.ts';
import type { Rohereignis, Zeile } from './reise.ts';

/** In the order of the book. */
const VORGAENGE = ['Getankt', 'Aufgefüllt', 'Entleert', 'Flasche getauscht'] as const;

type Vorgang = (typeof VORGAENGE)[number];

export function versorgungszeilen(ereignisse: readonly Rohereignis[], welt: Welt): Zeile[] {
  // Kind and substance are settled once for each event, so the filter and the grouping below work
  // on the same values.
  const buchungen = ereignisse.filter(zaehlt).map((ereignis) => ({
    ...ereignis,
    vorgang: vorgangVon(ereignis),
    stoff: stoffVon(ereignis),
  }));
  return VORGAENGE.flatMap((vorgang) => {
    const eigene = buchungen.filter((buchung) => buchung.vorgang === vorgang);
    // Substances are grouped by their spelling: „Diesel“ and „diesel“ get a line each.
    const zeilen = [...gruppiere(eigene, ({ stoff }) => stoff)].map(
      ([stoff, gruppe]): Zeile => [`${vorgang}: ${stoff}`, mengentext(vorgang, gruppe)],
    );
    // Consumption follows the refuelling lines and is worked out from those events alone, so water
    // and emptying do not enter it.
    return vorgang === 'Getankt' ? [...zeilen, ...verbrauchszeilen(eigene, welt)] : zeilen;
  });
}

/** Filling without an amount says nothing; emptying and exchanging do. */
function zaehlt(ereignis: Rohereignis): boolean {
  const { tankGebucht, menge } = ereignis;
  const gefuellt = ['Getankt', 'Aufgefüllt'].includes(vorgangVon(ereignis));
  // An amount of 0 drops an event of any kind, while null drops only the two filling kinds.
  return tankGebucht && menge !== 0 && !(gefuellt && menge === null);
}

/**
 * The order matters: tankArt decides first, so an emptied water tank is 'Entleert'. Any other
 * tankArt counts as filling, and only then does the substance tell water from fuel.
 */
function vorgangVon(ereignis: Rohereignis): Vorgang {
  if (ereignis.tankArt === 'flasche') return 'Flasche getauscht';
  if (ereignis.tankArt === 'leer') return 'Entleert';
  return istWasserStoff(stoffVon(ereignis)) ? 'Aufgefüllt' : 'Getankt';
}

/**
 * Never empty: a blank kraftstoff falls back to the tank's name, and a blank name to 'Tank'.
 */
function stoffVon({ kraftstoff, tankName }: Rohereignis): string {
  return kraftstoff.trim() || tankName.trim() || 'Tank';
}

function mengentext(vorgang: Vorgang, gruppe: readonly Rohereignis[]): string {
  const liter = gruppe.reduce((summe, { menge }) => summe + (menge ?? 0), 0);
  const mal = `${gruppe.length}-mal`;
  switch (vorgang) {
    case 'Getankt':
      return `${dezimal(liter, 1)} l (${pluralisiert(gruppe.length, 'Tankung', 'Tankungen')})`;
    case 'Aufgefüllt':
      return `${dezimal(liter, 1)} l (${mal})`;
    case 'Entleert':
      // Emptyings of 20 l, null and 15 l read „3-mal, zusammen 35 l“; without any amount it is
      // just „3-mal“.
      return liter > 0 ? `${mal}, zusammen ${dezimal(liter, 1)} l` : mal;
    default:
      return mal;
  }
}

function verbrauchszeilen(ereignisse: readonly Rohereignis[], welt: Welt): Zeile[] {
  // Unlike in stoffVon, a blank kraftstoff stays blank here and does not take the name of the
  // tank.
  const tankungen = ereignisse.map((ereignis) => ({
    ...ereignis,
    stoff: ereignis.kraftstoff.trim(),
    tankName: ereignis.tankName.trim() || 'Tank',
  }));
  return Verbrauch.jeStoff(tankungen).map((verbrauch) => {
    const was = verbrauch.stoff ? `Verbrauch von ${verbrauch.stoff}` : 'Verbrauch';
    return [`${was}, aus dem Füllstand gerechnet`, verbrauchstext(verbrauch, welt)];
  });
}

function verbrauchstext(schnitt: Verbrauch.Durchschnitt, welt: Welt): string {
  const { liter, tage, lProTag, lProSm, lProKm } = schnitt;
  // On water, nautical miles come first and kilometres step in when lProSm is null. If neither is
  // known this is false, which the fallback to '' below keeps out of the text.
  const jeStrecke =
    welt === 'wasser' && lProSm !== null
      ? `, ${dezimal(lProSm, 2)} l je sm`
      : lProKm !== null && `, ${dezimal(lProKm, 2)} l je km`;
  const jeTag = `${dezimal(lProTag, 2)} l je Tag${jeStrecke || ''}`;
  return `${dezimal(liter, 1)} l in ${dezimal(tage, 1)} Tagen (${jeTag})`;
}
