/*
 * Feeds raw input to the checks for persons and animals and compares the messages they give back.
 * Where a row lists just a few fields, they are laid over a valid base, so that a refusal stems
 * from those fields alone.
 */
import { expect, test } from 'vitest';
import { pruefePerson, pruefeTier } from './personen.ts';

// The expected keys stand in the order in which messages are added: `bezeichnung` comes from the
// general check, before `pruefePerson` adds `email` and `telefon`.
test.each([
  [{ email: ' anna@boot.example ', telefon: '+49 (431) 12/34-5' }, []],
  [{ email: 'anna@boot', telefon: '1234' }, ['email', 'telefon']],
  [{ email: 'an na@boot.example', telefon: '0431 12a' }, ['email', 'telefon']],
  [{ email: 'a@b@boot.example', bezeichnung: ' ' }, ['bezeichnung', 'email']],
])('a person with %o is refused at %o', (roh, felder) => {
  const { ok, fehler } = pruefePerson({ bezeichnung: 'Anna', ...roh }, 2026);
  expect([ok, Object.keys(fehler)]).toEqual([felder.length === 0, felder]);
});

test('a chip number is stored as its digits', () => {
  const roh = { bezeichnung: 'Bello', tierart: 'Hund', chipnummer: '276 0981-0012 3456' };
  expect(pruefeTier(roh, 2026)).toMatchObject({
    ok: true,
    werte: { chipnummer: '276098100123456' },
  });
});

// Eight digits are one too few and sixteen one too many.
test.each([
  [{ chipnummer: '12345678' }, 'Die Chipnummer besteht aus Ziffern, meist 15.'],
  [{ chipnummer: '1234567890123456' }, 'Die Chipnummer besteht aus Ziffern, meist 15.'],
  [{ chipnummer: '12345678A' }, 'Die Chipnummer besteht aus Ziffern, meist 15.'],
  [{ tierart: '' }, 'Bitte die Tierart wählen.'],
  [{ tierart: 'Drache' }, 'Bitte eine Möglichkeit aus der Liste wählen.'],
])('an animal with %o is refused', (roh, meldung) => {
  const { fehler } = pruefeTier({ bezeichnung: 'Bello', tierart: 'Hund', ...roh }, 2026);
  expect(Object.values(fehler)).toEqual([meldung]);
});
