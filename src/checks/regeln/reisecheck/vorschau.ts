/*
 * Puts a finished request into German lines that the user can read before it is sent. It reads the
 * request itself and not the input, so people and animals appear under their keys such as P1 and
 * A1. Vehicle and parts have functions of their own, which need only the vehicle block.
 */
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { mitKomma } from '../../../kern/regeln/zahl.ts';
import type { Reiseanfrage } from './anfrage.ts';
import type { Fahrzeugblock, Nachweiszeile } from './fahrzeugblock.ts';

/** What is about to leave the device, line by line. */
export function vorschau({ trip, vehicle, persons, animals }: Reiseanfrage): string[] {
  const orte = trip.routePlan?.waypoints.map(
    ({ ortName, country }) => `${ortName}${country && ` (${country})`}`,
  );
  // Lines that do not apply come out as false or undefined, and the filter at the end keeps only
  // the texts.
  return [
    `Zeitraum: ${trip.start.slice(0, 10)} bis ${trip.end.slice(0, 10)}`,
    trip.areas.length > 0 && `Gebiet: ${trip.areas.map(({ name }) => name).join(', ')}`,
    orte && `Orte in der Reihenfolge: ${orte.join(' → ')}`,
    fahrzeugZeile(vehicle),
    teileZeile(vehicle),
    ...persons.map(
      ({ key, role, qualifications }) =>
        `${key} (${role || 'Besatzung'}): ${nachweistext(qualifications)}`,
    ),
    ...animals.map(
      ({ key, species, proofs, hasChip }) =>
        `${key} (${species || 'Tier'}): ${nachweistext(proofs)}${hasChip ? ', mit Chip' : ''}`,
    ),
  ].filter((zeile) => typeof zeile === 'string');
}

export function fahrzeugZeile(fahrzeug: Fahrzeugblock): string {
  const { profile, manufacturer, model, lengthM } = fahrzeug;
  // A length of null or 0 is left out; 5.3 reads ", 5,3 m lang".
  const laenge = lengthM ? `, ${mitKomma(lengthM)} m lang` : '';
  return `Fahrzeug: ${aufgezaehlt([profile, manufacturer, model], ' ')}${laenge}`;
}

export function teileZeile({ components }: Fahrzeugblock): string | false {
  const anzahl = components.length;
  return anzahl > 0 && `Teile am Fahrzeug: ${anzahl} (nur Bezeichnung und Anzahl)`;
}

function nachweistext(nachweise: readonly Nachweiszeile[]): string {
  const texte = nachweise.map(({ type, validTo }) => `${type}${validTo ? ` bis ${validTo}` : ''}`);
  // No papers join to an empty text, which the fallback replaces.
  return texte.join(', ') || 'keine Nachweise';
}
