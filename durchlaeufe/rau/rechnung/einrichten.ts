// What Anna enters before she sets out, through the same pages as everybody.
import { laufendeReise } from '../../../src/anwendung/beispiele/reise.ts';
import { angelegt } from '../../../src/anwendung/beispiele/tuer.ts';
import type { Rohwerte } from '../../../src/kern/regeln/werte.ts';
import type { Fahrzeug } from './fahrzeuge.ts';
import { zahltext } from './lesen.ts';
import type { Telefon } from './telefon.ts';
import type { Welt } from './welt.ts';

/**
 * Typed both as the level a new tank starts with and as its capacity, so every tank begins full.
 */
export const TANKINHALT = 900;

/** An oil change is due after so much. */
export const OELWECHSEL = { km: 1000, h: 10 };

/**
 * The two ids that later steps build page addresses from.
 */
export interface Akte {
  readonly fahrzeugId: string;
  readonly reiseId: string;
}

/** A vehicle with its tanks, engines and meters, and a trip. */
export async function einrichten(
  telefon: Telefon,
  { art, zaehlt }: Fahrzeug,
  welt: Welt,
  zeitraum: Rohwerte,
): Promise<Akte> {
  const { tuer } = telefon;
  await tuer.ereignisartenVorauswahlUebernehmen();
  const fahrzeugId = await angelegt(tuer, art, 'Wanda');
  const seite = `#/fahrzeug/${fahrzeugId}`;
  for (const { name, stunden, tanks } of welt.motoren) {
    // The tanks come before their engine, because the engine's form ticks each of them by name. An
    // engine with two tanks, such as the `flugzeug` has, gets two ticks.
    for (const tank of tanks) {
      await telefon.oeffnen(seite);
      await tankAnlegen(telefon, tank);
    }
    await telefon.tippen('Hauptkomponente hinzufügen');
    telefon.fuellen({ Motor: true, Bezeichnung: name, Ja: true });
    telefon.fuellen({ 'Was verbraucht': 'Diesel' });
    for (const tank of tanks) telefon.fuellen({ [tank]: true });
    if (zaehlt !== 'Tacho') telefon.fuellen({ 'Aus den Betriebsstunden': true });
    await telefon.tippen('Speichern');
    // With an odometer there is one meter for the whole vehicle, which is entered after the loop.
    // Otherwise each engine gets its own hour meter, added from the engine's page, which the tap
    // on its name opens.
    if (zaehlt === 'Tacho') continue;
    await telefon.tippen(name);
    await zaehlerAnlegen(telefon, 'Betriebsstunden', stunden);
  }
  await telefon.oeffnen(seite);
  if (zaehlt === 'Tacho') await zaehlerAnlegen(telefon, 'Strecke', welt.km);
  await telefon.oeffnen(seite);
  // The interval names a kind of meter, so it follows once the meters have been entered.
  await fristAnlegen(telefon, zaehlt === 'Tacho' ? 'km' : 'h');
  const { id: reiseId } = await laufendeReise(tuer, { fahrzeugId, ...zeitraum });
  return { fahrzeugId, reiseId };
}

/**
 * The unit picks both the meter and the number: `km` gives Kilometerstand and 1000, `h` gives
 * Betriebsstunden and 10. The number goes into the same field in both cases, although its label
 * speaks of distance.
 */
async function fristAnlegen(telefon: Telefon, einheit: keyof typeof OELWECHSEL): Promise<void> {
  await telefon.tippen('Frist hinzufügen');
  const zaehler = einheit === 'km' ? 'Kilometerstand' : 'Betriebsstunden';
  telefon.fuellen({ Bezeichnung: 'Ölwechsel', Zähler: zaehler });
  telefon.fuellen({ 'Nach wie viel Strecke': String(OELWECHSEL[einheit]) });
  await telefon.tippen('Speichern');
}

/**
 * Expects the page of the vehicle to be open, as the caller sees to before each tank.
 */
async function tankAnlegen(telefon: Telefon, name: string): Promise<void> {
  await telefon.tippen('Tank hinzufügen');
  telefon.fuellen({
    Bezeichnung: name,
    'Was ist': 'Diesel',
    'Füllstand jetzt': String(TANKINHALT),
  });
  await telefon.tippen('Merkmal hinzufügen');
  telefon.fuellen({ 'Merkmal 1': 'Tankinhalt', 'Wert 1': String(TANKINHALT) });
  await telefon.tippen('Speichern');
}

/**
 * The page that is open decides what the meter belongs to: the vehicle for `Strecke`, an engine
 * for `Betriebsstunden`.
 */
async function zaehlerAnlegen(telefon: Telefon, art: string, stand: number): Promise<void> {
  await telefon.tippen('Zähler hinzufügen');
  telefon.fuellen({ [art]: true, 'Aktueller Stand': zahltext(stand) });
  await telefon.tippen('Speichern');
}
