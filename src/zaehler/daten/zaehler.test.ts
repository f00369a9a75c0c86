/*
 * Checks how counters are created, renamed and read, which of them serves as the distance counter,
 * and how measured values from a sensor are taken in. The boot from `bootMitMotor` has a motor
 * whose counter stands at 100 hours on 15 June 2026, and the expected values build on that.
 * Readings are expected newest first, by the order in which they were entered and not by date.
 */
import { expect, test } from 'vitest';
import { angelegt, gelungen } from '../../anwendung/beispiele/tuer.ts';
import { bootMitMotor } from './beispiele/boot.ts';

test('a counter needs a name, a kind, and a component of its own vehicle', async () => {
  const { tuer, fahrzeugId, motor } = await bootMitMotor();
  // The missing name and the unknown kind are reported together, not one after the other.
  expect(await tuer.zaehlerAnlegen(fahrzeugId, null, 'liter', {})).toMatchObject({
    fehler: { bezeichnung: expect.any(String), art: expect.any(String) },
  });
  const auto = await angelegt(tuer, 'auto', 'Bulli');
  // The motor is on the boot, so for the car it counts as not found.
  expect(await tuer.zaehlerAnlegen(auto, motor, 'stunden', { bezeichnung: 'h' })).toMatchObject({
    fehler: { allgemein: 'Diese Komponente wurde nicht gefunden.' },
  });
});

// The first value lies just below the last reading of 100. In the second a dot stands where no
// group of thousands ends. The third shows that a missing value and a date in the future are
// reported at once.
test.each([
  [{ wert: '99,99' }, { wert: expect.stringContaining('letzte Eintrag (100 h vom 15.06.2026)') }],
  [{ wert: '12.34,5' }, { wert: 'Bitte eine Zahl eingeben, zum Beispiel 2,5.' }],
  [
    { datum: '2026-06-16' },
    { wert: 'Bitte den Zählerstand eingeben.', datum: 'Das Datum liegt in der Zukunft.' },
  ],
])('the reading %j is refused', async (roh, fehler) => {
  const { tuer, zaehlerId } = await bootMitMotor();
  expect(await tuer.zaehlerStandEintragen(zaehlerId, roh)).toEqual({ ok: false, fehler });
});

test('the reading entered last is the newest, whatever its date', async () => {
  const { tuer, fahrzeugId, zaehlerId } = await bootMitMotor();
  // The dot parts thousands here, giving 1234.5. The date lies before that of the reading of 100,
  // yet this one becomes the current reading.
  gelungen(await tuer.zaehlerStandEintragen(zaehlerId, { wert: '1.234,5', datum: '2026-01-01' }));
  expect(await tuer.zaehlerListe(fahrzeugId)).toMatchObject([
    {
      label: 'Betriebsstunden (Motor Backbord)',
      stand: { wert: 1234.5, datum: '2026-01-01', quelle: 'hand' },
    },
  ]);
  // Without a comma the dot is a decimal point, although three digits follow it.
  gelungen(await tuer.zaehlerStandEintragen(zaehlerId, { wert: '1300.125' }));
  expect((await tuer.zaehlerLaden(zaehlerId))?.staende[0]?.wert).toBe(1300.125);
});

test('what was counted since stays on top of a reading that is entered days later', async () => {
  const { tuer, uhr, motor, zaehlerId } = await bootMitMotor();
  // The runs end at 103 on 15 June and at 105 on 16 June, as a day passes after each stop.
  for (const stunden of [3, 2]) {
    await tuer.motorStart(motor);
    uhr.weiter({ stunden });
    await tuer.motorStopp(motor);
    uhr.weiter({ stunden: 24 });
  }
  // The run of 3 hours took place on the day of the reading and counts as contained in it. Only
  // the 2 hours of the next day come on top: 102 + 2 = 104. The older readings of 105 and 103 stay
  // in the list.
  gelungen(await tuer.zaehlerStandEintragen(zaehlerId, { wert: 102, datum: '2026-06-15' }));
  expect((await tuer.zaehlerLaden(zaehlerId))?.staende).toMatchObject([
    { wert: 104, datum: '2026-06-16', quelle: 'schalter' },
    { wert: 102, datum: '2026-06-15', quelle: 'hand' },
    { wert: 105 },
    { wert: 103 },
    { wert: 100 },
  ]);
});

test('readings and a stop at the same moment each get a number of their own', async () => {
  const { tuer, motor, zaehlerId } = await bootMitMotor();
  await tuer.motorStart(motor);
  // Nothing is awaited in between, so all three would see the same newest reading if they were not
  // queued. The stop comes last and adds 0 hours, as the clock has not moved; hence 102 appears
  // twice.
  await Promise.all([
    tuer.zaehlerStandEintragen(zaehlerId, { wert: 101 }),
    tuer.zaehlerStandEintragen(zaehlerId, { wert: 102 }),
    tuer.motorStopp(motor),
  ]);
  const staende = (await tuer.zaehlerLaden(zaehlerId))?.staende;
  expect(staende?.map(({ nr, wert }) => [nr, wert])).toEqual([
    [4, 102],
    [3, 102],
    [2, 101],
    [1, 100],
  ]);
});

test('the distance counter is the one on the vehicle that was read last, then the higher', async () => {
  const { tuer, fahrzeugId, motor } = await bootMitMotor();
  // Adds a counter, reads it if a reading is given, and returns the name of the distance counter
  // now in use. The counters pile up from call to call, so the expectations below depend on their
  // order.
  const danach = async (bezeichnung: string, stand?: object, komponenteId?: string, roh = {}) => {
    const { id } = gelungen(
      await tuer.zaehlerAnlegen(fahrzeugId, komponenteId, 'strecke', { bezeichnung, ...roh }),
    );
    if (stand) gelungen(await tuer.zaehlerStandEintragen(id, { ...stand }));
    return (await tuer.streckenZaehler(fahrzeugId))?.bezeichnung;
  };
  // A distance counter on a component does not stand for the vehicle.
  expect(await danach('am Motor', { wert: 5 }, motor)).toBeUndefined();
  expect(await danach('A ohne Stand')).toBe('A ohne Stand');
  expect(await danach('A auch ohne Stand')).toBe('A auch ohne Stand');
  // Any reading beats none, even one that is months old.
  expect(await danach('B alt', { wert: 9000, datum: '2026-01-01' })).toBe('B alt');
  // The later date wins although 10 is far below 9000; only on the same day does the higher value
  // decide, as 11 over 10 does next.
  expect(await danach('C neu', { wert: 10 })).toBe('C neu');
  expect(await danach('D höher', { wert: 11 })).toBe('D höher');
  // The same day it was taken out, and its last reading is higher.
  expect(await danach('E', { wert: 0 }, undefined, { loestAb: 'getauscht' })).toBe('E');
});

test('a new name joins the history, except on a counter of the owner', async () => {
  const { tuer, zaehlerId } = await bootMitMotor();
  const nennen = (bezeichnung: string) => tuer.zaehlerAendern(zaehlerId, { bezeichnung });
  // Spaces around the name are cut off, so it equals the old one and nothing is added to the
  // history.
  expect(await nennen(' Betriebsstunden ')).toMatchObject({ geaendert: false });
  expect(await nennen('Stunden BB')).toMatchObject({ geaendert: true });
  const geladen = await tuer.zaehlerLaden(zaehlerId);
  // One entry from the creation and one from the real renaming.
  expect(geladen?.verlauf).toHaveLength(2);
  // Written straight to storage to put the counter into the hands of an owner; from then on
  // renaming is locked.
  if (geladen)
    await tuer.speicher.speichern('zaehler', { ...geladen.zaehler, vomBesitzer: 'fg-1' });
  expect(await nennen('Meiner')).toMatchObject({
    fehler: { allgemein: expect.stringContaining('vom Besitzer') },
  });
});

test('measured values come only from a sensor and are listed by their time', async () => {
  const { tuer, motor } = await bootMitMotor();
  // The name of the sensor is longer than what is kept: of 80 characters 60 remain.
  const geber = { quelle: 'geber', geber: 'x'.repeat(80) };
  // Each call has one fault: no sensor, an unknown kind, text in place of a number, an unreadable
  // time. The refusals come back in the order of the calls, as `Promise.all` keeps it.
  const abgelehnt = await Promise.all([
    tuer.messwertErfassen(motor, 'spannung', 12),
    tuer.messwertErfassen(motor, 'druck', 12, geber),
    tuer.messwertErfassen(motor, 'spannung', '12', geber),
    tuer.messwertErfassen(motor, 'spannung', 12, { ...geber, zeit: 'bald' }),
  ]);
  expect(abgelehnt.flatMap((e) => (e.ok ? [] : Object.keys(e.fehler)))).toEqual([
    'allgemein',
    'art',
    'wert',
    'zeit',
  ]);
  // The older value is handed in first but must be listed last, and the state of charge must not
  // show up among the voltages.
  await Promise.all([
    tuer.messwertErfassen(motor, 'spannung', 12, { ...geber, zeit: '2026-06-14T10:00' }),
    tuer.messwertErfassen(motor, 'spannung', 13, geber),
    tuer.messwertErfassen(motor, 'ladezustand', 80, geber),
  ]);
  expect(await tuer.messwerteListe(motor, 'spannung')).toMatchObject([
    { wert: 13, einheit: 'V', geber: 'x'.repeat(60) },
    { wert: 12 },
  ]);
});
