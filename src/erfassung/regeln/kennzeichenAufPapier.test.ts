/*
 * Checks that a paper leads to a vehicle only when exactly one known plate stands on it. Each text
 * is split at its spaces into the words of a single line, and searched for the same three
 * vehicles.
 */
import { expect, test } from 'vitest';
import type { Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { seiteVonWoertern } from './erfassung/seite.ts';
import { fahrzeugLautPapier } from './kennzeichenAufPapier.ts';

const b = { x0: 0, y0: 0, x1: 1, y1: 1 };
const fahrzeug = (id: string, kennzeichen: string) =>
  ({ fahrzeug: { id }, aktuell: { werte: { kennzeichen } } }) as unknown as Fahrzeugstand;
/**
 * The boat's plate is figures alone, so the year on an invoice must not match it.
 */
const ALLE = [
  fahrzeug('auto', 'KI-A 12'),
  fahrzeug('mobil', 'KI-SP 123'),
  fahrzeug('boot', '2026'),
];

test.each([
  ['Amtl. Kennzeichen: KI-SP 123', 'mobil'],
  ['KI SP123, 84.512 km', 'mobil'],
  ['Kennz.:KI - SP 123', 'mobil'],
  ['Auftrag KI-SP 1234', null],
  ['KI-SP 123 und KI-A 12', null],
  ['Rechnung 2026 für Ölwechsel', null],
])('on an invoice with „%s“: %s', (text, id) => {
  const woerter = text.split(' ').map((t) => ({ t, konf: 90, b }));
  const seite = { breite: 1, hoehe: 1, zeilen: [seiteVonWoertern(woerter)] };
  expect(fahrzeugLautPapier([seite], ALLE)).toBe(id);
});
