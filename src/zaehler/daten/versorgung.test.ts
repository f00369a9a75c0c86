/*
 * Exercises switching on a consumer with a chosen supply, splitting its running hours by supply,
 * and the hint to refuel a generator. Every test boots its own vehicle and works through the door
 * `tuer`. Time passes only where a test moves `uhr`, so the hours can be asserted exactly. The
 * last three tests share the generator from `generatorMitKanister`, and there the order counts:
 * first the range is made known, then the clock moves, then the meter is read.
 */
import { expect, test } from 'vitest';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { neuerKomponenteneintrag } from '../../komponenten/regeln/komponente.ts';
import { bootMitMotor, tankMit } from './beispiele/boot.ts';

const WECHSEL = { stoff: 'Strom', spannung: '220/230/240 V' };
const GLEICH = { stoff: 'Strom', spannung: '12 V' };
/**
 * Serves both as the choice handed in and, spread into a row below, as the source expected back.
 */
const generator = { stromQuelle: 'generator' };

// A row holds the supply values of the consumer, the number of generators to install, the choice
// made at the start, and the part of the result that must match. Direct current needs no choice
// and falls to the battery, while alternating current is refused until a source is named. With no
// generator on board the source alone is enough; with two, one of them has to be picked.
test.each([
  ['no supply', {}, 0, {}, { ok: true, versorgung: null }],
  ['direct current', GLEICH, 0, {}, { versorgung: 'Strom 12 V', stromQuelle: 'batterie' }],
  ['an unknown voltage', { stoff: 'Strom' }, 0, {}, { versorgung: 'Strom', stromQuelle: null }],
  [
    'two supplies',
    { ...GLEICH, weitere: [WECHSEL] },
    0,
    {},
    { fehler: { versorgung: 'Bitte wählen, womit dieser Verbraucher läuft.' } },
  ],
  [
    'a supply that it lacks',
    GLEICH,
    0,
    { versorgungId: 'v7' },
    { fehler: { versorgung: expect.stringContaining('gibt es') } },
  ],
  [
    'no source',
    WECHSEL,
    0,
    {},
    { fehler: { stromQuelle: expect.stringContaining('woher der Strom kommt') } },
  ],
  [
    'a wrong source',
    WECHSEL,
    0,
    { stromQuelle: 'batterie' },
    { fehler: { stromQuelle: 'Diese Quelle passt nicht zu 220/230/240 V.' } },
  ],
  ['no generator on board', WECHSEL, 0, generator, { ok: true, ...generator }],
  [
    'two generators',
    WECHSEL,
    2,
    generator,
    { fehler: { erzeuger: 'Bitte wählen, welcher Generator es ist.' } },
  ],
  [
    'another device',
    WECHSEL,
    1,
    { ...generator, erzeugerId: 'ko-1' },
    { fehler: { erzeuger: 'Dieses Gerät ist nicht als Generator angelegt.' } },
  ],
])('switching on with %s', async (_, versorgung, generatoren, wahl, ergebnis) => {
  const { tuer, einbauen } = await bootMitMotor();
  for (let i = 0; i < generatoren; i++)
    await einbauen('strom', `G${i}`, { stromRolle: 'generator' });
  const id = await einbauen('sonstiges', 'Kühlschrank', { verbraucher: 'ja', ...versorgung });
  // Only the fields a row names are compared, so a row without `ok` says nothing about it.
  expect(await tuer.verbraucherStart(id, wahl)).toMatchObject(ergebnis);
});

test('of a consumer with two supplies a tank counts only the hours drawn from it', async () => {
  const { tuer, uhr, fahrzeugId, einbauen } = await bootMitMotor();
  const gas = await einbauen('tank', 'Flasche', tankMit('Gas (Flüssiggas)', 20));
  const erzeugerId = await einbauen('strom', 'Generator', { stromRolle: 'generator' });
  const id = await einbauen('sonstiges', 'Kühlschrank', {
    verbraucher: 'ja',
    stoff: 'Gas (Flüssiggas)',
    quellen: [gas],
    weitere: [WECHSEL],
  });
  // Two hours on gas as v1, then three hours on the generator as v2. Each run is stopped before
  // the next starts, so the two do not overlap.
  for (const [wahl, stunden] of [
    [{ versorgungId: 'v1' }, 2],
    [{ versorgungId: 'v2', ...generator }, 3],
  ] as const) {
    gelungen(await tuer.verbraucherStart(id, wahl));
    uhr.weiter({ stunden });
    await tuer.verbraucherStopp(id);
  }
  // The choice named no device, yet the second run carries the id of the only generator on board.
  expect((await tuer.laufDokument()).laeufe[1]).toMatchObject({ erzeugerId });
  // Without a tank all hours count, 2 + 3 = 5, and the bottle is missing because it has no hours.
  // With the tank given, only the 2 hours on gas remain.
  expect(await tuer.stundenStaende(fahrzeugId, [id, gas])).toEqual({ [id]: 5 });
  expect(await tuer.stundenStaende(fahrzeugId, [id], gas)).toEqual({ [id]: 2 });
  expect((await tuer.verbraucherLaufzeiten(id))?.liste).toMatchObject([
    { stunden: 2 },
    { jeQuelle: { generator: 3 } },
  ]);
});

/** Its canister of 20 l is full and lasts for 10 hours; the meter shows 30. */
async function generatorMitKanister() {
  const boot = await bootMitMotor();
  const { tuer, uhr, fahrzeugId, einbauen } = boot;
  const tankId = await einbauen('tank', 'Kanister', tankMit('Diesel', 20, 20));
  const versorgung = { verbraucher: 'ja', stoff: 'Diesel', quellen: [tankId] };
  const id = await einbauen('strom', 'Generator', { stromRolle: 'generator', ...versorgung });
  const zaehler = gelungen(await tuer.verbraucherZaehler(fahrzeugId, id));
  // The second parameter lets a test read another meter than the first one.
  const ablesen = async (wert: number, zaehlerId = zaehler.id) =>
    gelungen(await tuer.zaehlerStandEintragen(zaehlerId, { wert }));
  await ablesen(30);
  // Leaves the run in progress; a test that wants it ended has to stop it.
  const laufen = async (stunden: number) => {
    gelungen(await tuer.verbraucherStart(id));
    uhr.weiter({ stunden });
  };
  // Saves a further entry for the canister straight to storage. It keeps the current values and
  // adds a range of 10 operating hours, without which no hint can appear.
  const reichweiteKennen = async () => {
    const aktuell = (await tuer.komponenteLaden(tankId))?.aktuell ?? null;
    const reichweite = [{ name: 'Generator', wert: 10, einheit: 'Betriebsstunden' }];
    await tuer.speicher.speichern(
      'komponenteneintraege',
      neuerKomponenteneintrag(tankId, aktuell, { ...aktuell?.werte, reichweite }, tuer.jetzt()),
    );
  };
  // Undefined when the generator has no hint, which is different from a rest of 0.
  const rest = async () => (await tuer.nachtankenHinweise(fahrzeugId))[id]?.rest;
  return { ...boot, id, zaehlerId: zaehler.id, ablesen, laufen, reichweiteKennen, rest };
}

test('the hint to refuel a generator counts what has run since, also the run in progress', async () => {
  const { tuer, fahrzeugId, id, laufen, reichweiteKennen, rest } = await generatorMitKanister();
  await laufen(9);
  const lauf = gelungen(await tuer.verbraucherStopp(id));
  // Nine hours have run, but as long as the range is unknown there is nothing to subtract them
  // from.
  expect(await tuer.nachtankenHinweise(fahrzeugId)).toEqual({});
  await reichweiteKennen();
  expect(await rest()).toBe(1);
  // The earlier end shortens the run from 9 to 8 hours, so the rest grows from 1 to 2.
  gelungen(await tuer.verbraucherLaufKorrigieren(lauf.id, { datum: '2026-06-15', zeit: '18:00' }));
  expect(await rest()).toBe(2);
  // This run is not stopped: 8 + 2 hours use up the range of 10, which gives a rest of 0 and the
  // warning.
  await laufen(2);
  expect(await tuer.verbraucherSchalter(fahrzeugId)).toMatchObject([
    { nachtanken: { rest: 0, warnung: true } },
  ]);
});

test('a generator whose meter is only read goes by its newest reading until it gets another meter', async () => {
  const { tuer, uhr, fahrzeugId, id, ablesen, reichweiteKennen, rest } =
    await generatorMitKanister();
  await reichweiteKennen();
  uhr.weiter({ stunden: 5 });
  // From 30 to 33 are 3 hours, and 10 - 3 leaves 7. The 5 hours on the clock do not matter, nor do
  // the 30 that follow without a reading.
  await ablesen(33);
  expect(await rest()).toBe(7);
  uhr.weiter({ stunden: 30 });
  expect(await rest()).toBe(7);
  const neuer = gelungen(
    await tuer.zaehlerAnlegen(fahrzeugId, id, 'stunden', { bezeichnung: 'Neu' }),
  );
  // The new meter begins at 0, so its value cannot be set against the 30 of the old one, and the
  // hint goes away.
  await ablesen(0, neuer.id);
  uhr.weiter({ stunden: 1 });
  expect(await rest()).toBeUndefined();
});

test('after a lending nobody is told that a generator has emptied its tank, which may have been filled up', async () => {
  const { tuer, uhr, zaehlerId, ablesen, reichweiteKennen, rest } = await generatorMitKanister();
  await reichweiteKennen();
  uhr.weiter({ stunden: 5 });
  await ablesen(33);
  expect(await rest()).toBe(7);
  uhr.weiter({ stunden: 48 });
  // 48 - 30 = 18 hours exceed the range of 10; the rest stops at 0 and does not turn negative.
  const { id } = gelungen(await tuer.zaehlerStandEintragen(zaehlerId, { wert: 48 }));
  expect(await rest()).toBe(0);
  const [stand] = (await tuer.zaehlerstaende(zaehlerId)).filter((einer) => einer.id === id);
  // The guest on the reading is what marks the lending. The figures stay the same, so only this
  // mark can make the hint disappear. Were the reading not found, the rest would stay 0 and the
  // test would fail.
  if (stand) await tuer.speicher.speichern('zaehlerstaende', { ...stand, gast: { name: 'Kai' } });
  expect(await rest()).toBeUndefined();
});
