/*
 * Checks that mrzLesen gets number, dates and names out of the lines of a card or passport, and
 * when it refuses them. The tests start from the sample zone and spoil single places, so that each
 * shows which misreading is repaired, which is only reported by a false check digit, and which
 * makes the result null.
 */
import { expect, test } from 'vitest';
import { ZONE } from '../beispiele/blatt.ts';
import { mrzLesen, mrzPruefziffer } from './maschinenzeile.ts';

const HEUTE = '2026-07-01';
const [ERSTE = '', ZWEITE = '', DRITTE = ''] = ZONE;

test('the zone gives number, dates and names with their check digits', () => {
  expect(mrzLesen(ZONE, HEUTE)).toEqual({
    nummer: 'XA12B34C5',
    geburt: '1974-08-12',
    ablauf: '2031-04-30',
    nachname: 'MUELLER',
    vorname: 'ERIKA MARIA',
    pruefziffern: { nummer: true, geburt: true, ablauf: true },
  });
});

test('the usual misreadings are put right, but not those within the number', () => {
  const erste = `“ ${ERSTE.replace('<<', '<[').replace('12B', '12 B')}`;
  const gelesen = mrzLesen([erste, ZWEITE.replace('7408122', '74OBI2Z'), DRITTE], HEUTE);
  expect(gelesen).toMatchObject({ nummer: 'XA12B34C5', geburt: '1974-08-12' });
  const verlesen = (zeile: string) => mrzLesen([zeile, ZWEITE], HEUTE);
  // A vowel stands for a digit where the check digit then agrees.
  expect(verlesen(ERSTE.replace('XA12B', 'XAI2B'))).toMatchObject({ nummer: 'XA12B34C5' });
  expect(verlesen(ERSTE.replace('XA12B', 'XAI3B'))).toMatchObject({
    nummer: 'XAI3B34C5',
    pruefziffern: { nummer: false },
  });
});

test('a day that does not exist is none, whatever its check digit says', () => {
  // The digit is computed to fit, 85 modulo 10 = 5, so only the calendar can reject 31 February.
  const ziffer = mrzPruefziffer('740231');
  const gelesen = mrzLesen([ERSTE, ZWEITE.replace('7408122', `740231${ziffer}`)], HEUTE);
  expect(gelesen).toMatchObject({ geburt: null, pruefziffern: { geburt: false, ablauf: true } });
});

test('noise behind the given names is left out', () => {
  // Only the first two pieces between double fillers are names; KKE and C come third and fourth.
  const dritte = 'MUELLER<<ERIKA<<<<<<<<<<KKE<<C';
  expect(mrzLesen([ERSTE, ZWEITE, dritte], HEUTE)?.vorname).toBe('ERIKA');
});

test('without its number a zone must be proven by the check digits of its dates', () => {
  expect(mrzLesen([ZWEITE, DRITTE], HEUTE)).toMatchObject({
    geburt: '1974-08-12',
    vorname: 'ERIKA MARIA',
  });
  // The right digit for 740812 is 2. With a 3 the birth date proves nothing, and there is no
  // number to vouch for the zone.
  expect(mrzLesen([ZWEITE.replace('7408122', '7408123'), DRITTE])).toBeNull();
  expect(mrzLesen([DRITTE])).toBeNull();
  expect(mrzLesen([ERSTE])).toEqual({ nummer: 'XA12B34C5', pruefziffern: { nummer: true } });
});

test('the two lines of a passport hold the same', () => {
  const zeilen = [
    'P<D<<MUELLER<LUEDKE<<ERIKA<MARIA<<<<<<<<<LLLL',
    'C01X00T478D<<7408122F3104301<<<<<<<<<<<<<<<4',
  ];
  // The leading P<D<< must go before the names are split, or the surname would be „P D“. LLLL,
  // fillers misread as letters, is a third piece and is ignored.
  expect(mrzLesen(zeilen, HEUTE)).toEqual({
    pass: true,
    nummer: 'C01X00T47',
    geburt: '1974-08-12',
    ablauf: '2031-04-30',
    nachname: 'MUELLER LUEDKE',
    vorname: 'ERIKA MARIA',
    pruefziffern: { nummer: true, geburt: true, ablauf: true },
  });
});
