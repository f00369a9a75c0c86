/*
 * Checks the labels that `fahrzeugwahl` gives to one mixed list, where names occur once, are
 * shared across kinds, or are shared within a kind.
 */
import { expect, test } from 'vitest';
import { fahrzeugwahl } from './fahrzeugwahl.ts';

/**
 * The id also serves as the day in May, so it has to be a single digit. Two vehicles with one id
 * differ only in `uhr`.
 */
const fahrzeug = (id: string, art: string, bezeichnung: string, mehr = {}, uhr = '10:00') => ({
  fahrzeug: { id, art, datenraumId: 'dr-1', erstelltAm: `2026-05-0${id}T${uhr}:00.000Z` },
  aktuell: { id: `fv-${id}`, nr: 1, werte: { bezeichnung, ...mehr } },
});

test('vehicles of one name say what sets them apart, and no more than that', () => {
  const staende = [
    fahrzeug('1', 'auto', 'Möwe'),
    fahrzeug('2', 'segelboot', 'Möwe'),
    fahrzeug('3', 'auto', 'Golf', { kennzeichen: 'HH-AB 1' }),
    fahrzeug('4', 'auto', 'Golf'),
    fahrzeug('5', 'auto', 'Käfer'),
    fahrzeug('6', 'auto', 'Ente'),
    fahrzeug('7', 'auto', 'Ente'),
    fahrzeug('7', 'auto', 'Ente', {}, '10:05'),
  ] as never;
  const namen = (wie?: object) => fahrzeugwahl(staende, wie).map(({ label }) => label);
  expect(namen()).toEqual([
    'Möwe (Auto)',
    'Möwe (Segelboot)',
    'Golf (Auto, HH-AB 1)',
    'Golf (Auto)',
    'Käfer',
    'Ente (Auto, angelegt am 06.05.2026)',
    'Ente (Auto, angelegt am 07.05.2026, 12:00)',
    'Ente (Auto, angelegt am 07.05.2026, 12:05)',
  ]);
  // With `mitArt` the bare name is no longer a candidate, so even the unique Käfer carries its
  // kind.
  expect(namen({ mitArt: true })[4]).toBe('Käfer (Auto)');
});
