/*
 * Checks how litres, engine hours and kilometres of a consumption are measured anew from
 * refuellings, counter readings and engine runs. The tests act through `tuer` and move the clock
 * by hand, so the order of their steps is the timeline that gets measured. They then ask for the
 * consumption of a single refuelling, of the whole trip, or for the range that the tank itself
 * tells. Readings that come from a borrower go straight into the store, since they arrive as
 * finished records.
 */
import { expect, test } from 'vitest';
import { gelungen } from '../../../anwendung/beispiele/tuer.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import { tankMit } from '../../../zaehler/daten/beispiele/boot.ts';
import { neuerStand } from '../../../zaehler/regeln/staende.ts';
import { toern } from '../baukasten/beispiele/toern.ts';

/** The engine draws from the tank and has its hours, the boat an odometer that nobody has read yet. */
async function unterwegs() {
  const t = await toern();
  const { tuer, uhr, fahrzeugId, motor, tankId } = t;
  const versorgung = { verbraucher: 'ja', stoff: 'Diesel', quellen: [tankId] };
  const amMotor = { bezeichnung: 'Motor', verbrauchAus: 'stunden', ...versorgung };
  gelungen(await tuer.komponenteAendern(motor, amMotor));
  const tacho = gelungen(
    await tuer.zaehlerAnlegen(fahrzeugId, null, 'strecke', { bezeichnung: 'Tacho' }),
  ).id;
  // Without a counter it reads the odometer; the hour meter has to be named by its `zaehlerId`.
  const ablesen = async (wert: number, zaehlerId = tacho, angaben: Rohwerte = {}) =>
    gelungen(await tuer.zaehlerStandEintragen(zaehlerId, { wert, ...angaben }));
  // Returns the id that the stop yields, which is what `motorLaufKorrigieren` needs to correct
  // this run later.
  const laufen = async (stunden: number) => {
    gelungen(await tuer.motorStart(motor));
    uhr.weiter({ stunden });
    return gelungen(await tuer.motorStopp(motor)).id;
  };
  // `t.tanken` moves the clock on by an hour itself, so 58 minutes back leave two. Those two
  // minutes count: an engine that still runs burns through them as well.
  const volltanken = async (menge = '10') => {
    // Two minutes later, and not the hour that is usual here.
    uhr.weiter({ minuten: -58 });
    return (await t.tanken({ menge, voll: 'ja' })).id;
  };
  // Loads the events of the trip again on every call, so a correction between two calls shows in
  // the second. A refuelling whose consumption can no longer be told is missing from the map and
  // gives undefined.
  const verbrauch = async (id: string) =>
    (await tuer.tankungsverbraeuche(await tuer.ereignisStaende(t.aktivitaetId))).get(id);
  return { ...t, ablesen, laufen, volltanken, verbrauch };
}

// A number is a reading, 'voll' a full refuelling, anything else lets time pass. The reading has
// to lie close to the refuelling: 2 minutes before it will do, 42 minutes (40 and the usual two)
// will not. Where several are near, the departure example takes 1380 − 1080 = 300 and not 1380 −
// 1000, and the mistyped 1234 gives way to 12345, so that 12645 − 12345 = 300.
test.each([
  ['after the first, before the second', ['voll', 1000, '2 h', 1300, 'voll'], 300],
  ['after each of them', ['voll', 1000, '2 h', 'voll', 1300], 300],
  ['again after the first', [1000, 'voll', '2 h', 1100, '2 h', 1400, 'voll'], 400],
  ['not at the first', [1000, '2 h', 'voll', '2 h', 1600, 'voll'], undefined],
  ['not at the second', [1000, 'voll', '2 h', 'voll'], undefined],
  ['before the way to the second', [1000, 'voll', '2 h', 1300, '40 min', 'voll'], undefined],
  [
    'at departure, and again at the pump',
    [1000, '9 min', 'voll', '3 min', 1080, '4 h', 'voll', '3 min', 1380],
    300,
  ],
  ['wrong, and right two minutes later', ['voll', 1234, '2 min', 12345, '5 h', 12645, 'voll'], 300],
] as const)('an odometer that was read %s', async (_, schritte, km) => {
  const { uhr, ablesen, volltanken, verbrauch } = await unterwegs();
  let letzte = '';
  for (const schritt of schritte) {
    // `parseInt` drops the unit, so '40 min' becomes 40; only the ending 'h' makes hours of it.
    if (typeof schritt === 'number') await ablesen(schritt);
    else if (schritt === 'voll') letzte = await volltanken();
    else
      uhr.weiter({ [schritt.endsWith('h') ? 'stunden' : 'minuten']: Number.parseInt(schritt, 10) });
  }
  // Makes sure that there is a consumption at all. Otherwise the optional chaining below would
  // give undefined for a missing one too, and the rows that expect no distance would pass for the
  // wrong reason.
  expect(await verbrauch(letzte)).toMatchObject({ liter: 10 });
  expect((await verbrauch(letzte))?.km).toBe(km);
});

test('a consumption begins at its own refuelling, also where another came seconds before', async () => {
  const { uhr, ablesen, volltanken, verbrauch } = await unterwegs();
  await volltanken();
  // Together with the two minutes inside `volltanken` this puts the second refuelling 20 seconds
  // after the first. Both lie within one minute, so a search by time alone could find the wrong
  // one; the id of the refuelling has to decide.
  uhr.weiter({ minuten: -2, sekunden: 20 });
  await volltanken();
  uhr.weiter({ minuten: 2 });
  await ablesen(1000);
  uhr.weiter({ stunden: 4 });
  await ablesen(1300);
  expect(await verbrauch(await volltanken())).toMatchObject({ km: 300 });
});

test('hours that were switched follow the correction of their run, and whoever reads the meter', async () => {
  const { tuer, uhr, zaehlerId, laufen, ablesen, volltanken, verbrauch } = await unterwegs();
  await volltanken();
  const lauf = await laufen(5);
  const zweite = await volltanken();
  // The engine is the sole consumer here, so the first entry holds its hours.
  const stunden = async (id: string) => (await verbrauch(id))?.einzeln[0]?.stunden;
  expect(await stunden(zweite)).toBe(5);
  // The run began at 10:02, right after the first refuelling, so a stop at 13:02 leaves 3 of its 5
  // hours. The refuelling itself is not touched.
  gelungen(await tuer.motorLaufKorrigieren(lauf, { datum: '2026-06-15', zeit: '13:02' }));
  expect(await stunden(zweite)).toBe(3);
  await laufen(4);
  const dritte = await volltanken();
  expect(await stunden(dritte)).toBe(4);
  uhr.weiter({ stunden: 30 });
  // Fits a meter that began at 100: the runs of 3 and 4 hours would make 107, one more than the
  // 106 read. That hour comes off the later consumption, 4 to 3, while the earlier one keeps its
  // 3.
  await ablesen(106, zaehlerId);
  expect([await stunden(zweite), await stunden(dritte)]).toEqual([3, 3]);
});

test('an engine that is switched has its hours also after many looks at its meter', async () => {
  const { uhr, zaehlerId, laufen, ablesen, volltanken, verbrauch } = await unterwegs();
  await volltanken();
  await laufen(2);
  // Readings that repeat what the meter shows add no hours, and they must not push the switched
  // run out of the measurement either: the 2 hours stay.
  for (const wert of [102, 102, 102]) await ablesen(wert, zaehlerId);
  uhr.weiter({ stunden: 6 });
  expect((await verbrauch(await volltanken()))?.einzeln).toMatchObject([{ stunden: 2 }]);
});

test('an engine that still runs has its hours at the pump', async () => {
  const { tuer, uhr, motor, volltanken, verbrauch } = await unterwegs();
  await volltanken();
  gelungen(await tuer.motorStart(motor));
  uhr.weiter({ stunden: 1 });
  // The run has no stop yet, so it counts up to the refuelling: 1 hour and the 2 minutes of
  // `volltanken` are 1.033 hours, rounded to 1.03.
  expect((await verbrauch(await volltanken()))?.einzeln).toMatchObject([{ stunden: 1.03 }]);
});

test('a refuelling that is moved to its true time takes the reading of that time', async () => {
  const { tuer, uhr, ablesen, volltanken, verbrauch, werteVon } = await unterwegs();
  await ablesen(1000);
  await volltanken();
  // Fixed times instead of steps, because the refuelling is later moved to 14:10, ten minutes
  // after this reading of 1300. There it measures 1300 − 1000 = 300 instead of 1500 − 1000 = 500.
  uhr.stellen('2026-06-15T14:00');
  await ablesen(1300);
  uhr.stellen('2026-06-15T18:00');
  await ablesen(1500);
  const id = await volltanken();
  expect(await verbrauch(id)).toMatchObject({ km: 500 });
  // The change takes the full set of values, so the present ones go along and only the time
  // differs.
  gelungen(await tuer.ereignisAendern(id, { ...(await werteVon(id)), zeit: '14:10' }));
  expect(await verbrauch(id)).toMatchObject({ km: 300 });
});

// With 'getauscht' the old counter was right and its distance stays, 3300 − 1000 = 2300. With
// 'vertippt' its readings are no longer believed, and the consumption loses its distance.
test.each([
  ['vertippt', undefined],
  ['getauscht', 2300],
])('an odometer that was replaced since, as "%s", tells %s km', async (loestAb, km) => {
  const { tuer, uhr, fahrzeugId, ablesen, volltanken, verbrauch } = await unterwegs();
  await ablesen(1000);
  await volltanken();
  uhr.weiter({ stunden: 3 });
  await ablesen(3300);
  const id = await volltanken();
  uhr.weiter({ stunden: 2 });
  const neuer = { bezeichnung: 'Tacho', loestAb };
  // The reading of 1350 goes to the new counter, after the refuelling that is asked about. It must
  // not be set against the 1000 of the old one, which would give 350.
  await ablesen(1350, gelungen(await tuer.zaehlerAnlegen(fahrzeugId, null, 'strecke', neuer)).id);
  expect((await verbrauch(id))?.km).toBe(km);
});

test('a new odometer is never compared with the old one, and what that one measured stays', async () => {
  const { tuer, uhr, fahrzeugId, ablesen, volltanken, verbrauch } = await unterwegs();
  const tankungen: string[] = [];
  // Without a `zaehlerId` the undefined passed on lets the default of `ablesen` step in, so the
  // first two trips read the old odometer.
  const fahren = async (wert: number, zaehlerId?: string) => {
    uhr.weiter({ stunden: 2 });
    await ablesen(wert, zaehlerId);
    tankungen.push(await volltanken());
  };
  await fahren(1000);
  await fahren(1300);
  const neuer = gelungen(
    await tuer.zaehlerAnlegen(fahrzeugId, null, 'strecke', { bezeichnung: 'Neu' }),
  ).id;
  await fahren(45_000, neuer);
  await fahren(45_200, neuer);
  // Asked only after all four refuellings, so that the 300 of the old odometer proves to have
  // outlived the new one. The third has readings of two different counters on its two sides and
  // gets no distance, neither 43,700 nor any other.
  const km = await Promise.all(tankungen.map(async (id) => (await verbrauch(id))?.km));
  expect(km).toEqual([undefined, 300, undefined, 200]);
});

test('consumption and range of the tank itself are those of now', async () => {
  const { tuer, tankId, laufen, tanken, volltanken } = await unterwegs();
  await volltanken();
  const lauf = await laufen(5);
  await volltanken();
  // The run lasted from 10:02 and now ends at 12:02. So 10 l in 2 hours are 5 l an hour, and the
  // full 80 l last 16 hours. Had the 5 hours stayed, it would be 2 l an hour and 40 hours.
  gelungen(await tuer.motorLaufKorrigieren(lauf, { datum: '2026-06-15', zeit: '12:02' }));
  const tank = await tuer.komponenteLaden(tankId);
  const [gemessen] = await tuer.tanksGemessen(tank ? [tank] : []);
  expect(Tanken.tankwerte(gemessen?.aktuell.werte ?? {})).toMatchObject({
    verbrauch: { einzeln: [{ stunden: 2, lProStunde: 5 }] },
    reichweite: [{ name: 'Motor', wert: 16, einheit: 'Betriebsstunden' }, { einheit: 'Tage' }],
  });
  // A refuelling that tells no consumption keeps the one that is stored, and nothing that was measured since.
  await tanken({ menge: '1' });
  // Compared with `tank` as it was loaded, not with `gemessen`: measuring is for showing only, and
  // its 2 hours must not find their way into the store with the next booking.
  const danach = await tuer.komponenteLaden(tankId);
  expect(danach?.aktuell.werte['verbrauch']).toEqual(tank?.aktuell.werte['verbrauch']);
});

test('a heater with a supply from each of two tanks has the hours of both', async () => {
  const t = await toern();
  const zweiter = await t.einbauen('tank', 'Reserve', tankMit('Diesel', 80, 30));
  const diesel = { stoff: 'Diesel', verbrauchAus: 'stunden' };
  // The first supply stands in the values of the heater itself, the second in `weitere`. They are
  // started below as 'v1' and 'v2', each drawing from its own tank.
  const heizung = await t.einbauen('sonstiges', 'Heizung', {
    ...{ verbraucher: 'ja', ...diesel, quellen: [t.tankId] },
    weitere: [{ ...diesel, quellen: [zweiter] }],
  });
  const beideTanken = async (menge: string) => {
    for (const tankId of [t.tankId, zweiter]) await t.tanken({ menge, voll: 'ja', tankId });
  };
  // Fills both tanks, so that what follows has a common beginning; the amount of this round does
  // not count.
  await beideTanken('10');
  for (const versorgungId of ['v1', 'v2']) {
    gelungen(await t.tuer.verbraucherStart(heizung, { versorgungId }));
    t.uhr.weiter({ stunden: 3 });
    gelungen(await t.tuer.verbraucherStopp(heizung));
  }
  await beideTanken('3');
  const [diesel6h] = await t.tuer.aktivitaetVerbrauch(t.aktivitaetId);
  // Two runs of 3 hours and 3 l into each tank: 6 l in 6 hours make 1 l an hour. Taking the hours
  // of one supply alone would tell 2.
  expect(diesel6h?.einzeln).toMatchObject([{ stunden: 6, lProStunde: 1 }]);
});

test('while a borrower had the boat nobody knows what was used, before and after his readings come home', async () => {
  const t = await unterwegs();
  const { tuer, uhr, tankId, zaehlerId, laufen, volltanken, verbrauch } = t;
  // Writes a reading as it comes home from a borrower: marked with `gast`, 9 hours above the
  // newest one and numbered after it. `vorMinuten` dates it back, so that it can arrive after a
  // refuelling and still belong before it.
  const leihen = async (vorMinuten: number) => {
    const letzter = await tuer.neuesterStand(zaehlerId);
    const erstelltAm = new Date(Date.parse(tuer.jetzt()) - vorMinuten * 60_000).toISOString();
    const ablesung = { wert: (letzter?.wert ?? 0) + 9, datum: tuer.heute(), quelle: 'schalter' };
    const stand = { zaehlerId, nr: (letzter?.nr ?? 0) + 1, notiz: null, ...ablesung, erstelltAm };
    const gast = { name: 'Kai' };
    await tuer.speicher.speichern('zaehlerstaende', { id: `zs-${erstelltAm}`, ...stand, gast });
  };
  const reichweite = async () => {
    const tank = await tuer.komponenteLaden(tankId);
    const [gemessen] = await tuer.tanksGemessen(tank ? [tank] : []);
    return Tanken.tankwerte(gemessen?.aktuell.werte ?? {}).reichweite?.[0]?.wert;
  };
  await volltanken();
  await laufen(5);
  await volltanken();
  // 10 l in 5 hours are 2 l an hour, and 80 l last 40 hours. This is the value that has to hold
  // again whenever a later consumption becomes unknown.
  expect(await reichweite()).toBe(40);

  uhr.weiter({ stunden: 3 });
  await leihen(0);
  uhr.weiter({ stunden: 1 });
  const { id: danach, tank } = await t.tanken({ menge: '60', voll: 'ja' });
  expect(tank?.hinweise).toEqual([expect.stringContaining('war das Fahrzeug verliehen')]);
  expect(tank?.zeilen).toContain('Reichweite Motor: etwa 40 Betriebsstunden.');
  // The refuelling itself tells nothing, while the tank goes on with the consumption before it.
  expect([await verbrauch(danach), await reichweite()]).toEqual([undefined, 40]);

  await laufen(2);
  const eigene = await volltanken('8');
  expect(await verbrauch(eigene)).toMatchObject({ einzeln: [{ lProStunde: 4 }] });
  expect(await reichweite()).toBe(20);
  // Dated 30 minutes back, the reading falls into the 2 hours before `eigene`, whose 8 l had given
  // 4 l an hour and a range of 20. Now nobody can say who burned them, and the tank returns to the
  // 40 hours from before.
  await leihen(30);
  expect([await verbrauch(eigene), await reichweite()]).toEqual([undefined, 40]);
  const { tank: nichtVoll } = await t.tanken({ menge: '1' });
  expect(nichtVoll?.zeilen).toContain('Reichweite Motor: etwa 40 Betriebsstunden.');
});

test('what one engine burns is told by both its tanks together, and by one as soon as it is alone', async () => {
  const t = await unterwegs();
  const { tuer, uhr, motor, tankId, laufen, verbrauch } = t;
  const zweiter = await t.einbauen('tank', 'Reserve', tankMit('Diesel', 80, 30));
  const versorgung = { verbraucher: 'ja', stoff: 'Diesel', quellen: [tankId, zweiter] };
  gelungen(await tuer.komponenteAendern(motor, { bezeichnung: 'Motor', ...versorgung }));
  const volltanken = (menge: string, tank = tankId) => {
    uhr.weiter({ minuten: -58 });
    return t.tanken({ menge, voll: 'ja', tankId: tank });
  };
  await laufen(3);
  // The tank stood at 30 l, so 50 l would have filled it; the other 10 l were burned. The hours
  // are told, but no litres an hour, because the engine may also have drawn from the second tank.
  const { id, tank } = await volltanken('60');
  expect(tank).toMatchObject({
    hinweise: [expect.stringContaining('„Motor“ bezieht auch aus „Reserve“.')],
    zeilen: [
      'Füllstand Diesel: 80 l (voll getankt).',
      expect.stringMatching(/^Verbrauch seit dem letzten Stand: 10 l in .* l je Tag/),
      'Motor: 3 Betriebsstunden in dieser Zeit.',
    ],
  });
  const schnitt = async () => (await tuer.aktivitaetVerbrauch(t.aktivitaetId))[0];
  // In `toMatchObject` an empty array matches only an empty array, so this really means that no
  // consumer is told.
  expect(await schnitt()).toMatchObject({ liter: 10, einzeln: [] });
  await volltanken('55', zweiter);
  // The second tank took 55 l where 50 were missing, so 5 l came from it. Only with both tanks
  // full is the sum known: 15 l in 3 hours are 5 l an hour.
  expect(await schnitt()).toMatchObject({ einzeln: [{ stunden: 3, lProStunde: 5 }] });
  await laufen(2);
  await volltanken('5');
  // The first tank was filled after the new run, the second was not, so the share of the engine is
  // open again.
  expect(await schnitt()).toMatchObject({ liter: 20, einzeln: [] });

  // The clock is about to pass midnight; the trip has to last until then for the next refuellings
  // to belong to it.
  await tuer.aktivitaetNeuerStand(t.aktivitaetId, (bisher) => ({
    werte: { ...bisher, bisDatum: '2026-06-16' },
  }));
  uhr.weiter({ stunden: 24 });
  const ausgebaut = { bezeichnung: 'Reserve', ...tankMit('Diesel', 80), ausgebautAm: tuer.heute() };
  gelungen(await tuer.komponenteAendern(zweiter, ausgebaut));
  // Taking the tank out later does not change that it was feeding the engine at the time of this
  // refuelling.
  expect((await verbrauch(id))?.einzeln[0]?.lProStunde).toBeUndefined();
  // A fresh beginning after the removal. From here the engine has one tank only, and 10 l in 2
  // hours can be told as its own.
  await volltanken('1');
  await laufen(2);
  const allein = await volltanken('10');
  expect(await verbrauch(allein.id)).toMatchObject({ einzeln: [{ lProStunde: 5 }] });
  expect(allein.tank?.zeilen).toContain('Reichweite Motor: etwa 16 Betriebsstunden.');
  uhr.weiter({ stunden: 24 });
  const neuer = { ...tankMit('Diesel', 80), eingebautAm: tuer.heute() };
  const quellen = [tankId, await t.einbauen('tank', 'Neuer', neuer)];
  gelungen(await tuer.komponenteAendern(motor, { bezeichnung: 'Motor', ...versorgung, quellen }));
  // The new tank was built in a day after this refuelling, so it had no share in it and the 5 l an
  // hour stay, even though the engine now names it as a source.
  expect(await verbrauch(allein.id)).toMatchObject({ einzeln: [{ lProStunde: 5 }] });
});

// The last two columns say whether the canister gets filled before the measured time, and whether
// the engine's consumption can then be told. A canister that has neither a level nor a refuelling
// cannot have given anything; one that may have held fuel leaves the question open.
test.each([
  ['was never filled', {}, false, true],
  ['was never filled, though it could have a level', tankMit('Diesel', 20), false, true],
  ['has a level', tankMit('Diesel', 20, 20), false, false],
  ['was filled, to no known level', {}, true, false],
])('beside a spare canister that %s', async (_, inhalt, betankt, bekannt) => {
  const t = await unterwegs();
  const { tuer, uhr, motor, tankId, laufen } = t;
  const kanister = await t.einbauen('tank', 'Kanister', inhalt);
  const speisen = async (...quellen: string[]) => {
    const versorgung = { verbraucher: 'ja', stoff: 'Diesel', verbrauchAus: 'stunden', quellen };
    gelungen(await tuer.komponenteAendern(motor, { bezeichnung: 'Motor', ...versorgung }));
  };
  const reichweite = async () => {
    const tank = await tuer.komponenteLaden(tankId);
    const [gemessen] = await tuer.tanksGemessen(tank ? [tank] : []);
    return Tanken.tankwerte(gemessen?.aktuell.werte ?? {}).reichweite?.[0]?.wert;
  };
  await speisen(tankId, kanister);
  if (betankt) {
    uhr.weiter({ minuten: -58 });
    await t.tanken({ menge: '10', voll: 'ja', tankId: kanister });
  }
  await t.volltanken('50');
  await laufen(3);
  // The first filling took just the 50 l that were missing, so these 15 l are what 3 hours used: 5
  // l an hour, and a range of 80 / 5 = 16.
  const { tank } = await t.tanken({ menge: '15', voll: 'ja' });
  const hinweis = expect.stringContaining('„Motor“ bezieht auch aus „Kanister“.');
  expect(tank?.hinweise).toEqual(bekannt ? [] : [hinweis]);
  expect(await reichweite()).toBe(bekannt ? 16 : undefined);
  // What comes into it only now has not been burned before.
  await t.tanken({ menge: '10', voll: 'ja', tankId: kanister });
  expect(await reichweite()).toBe(bekannt ? 16 : undefined);
  // With the canister no longer a source, the same 15 l belong to the engine alone, and all four
  // rows arrive at 16.
  await speisen(tankId);
  expect(await reichweite()).toBe(16);
});

test('what a borrower’s engine ran, and comes home late, counts no run of the owner twice', async () => {
  const { tuer, uhr, zaehlerId, laufen, volltanken, verbrauch } = await unterwegs();
  const start = tuer.jetzt();
  uhr.weiter({ stunden: 2 });
  // The borrower's run is noted here, before the owner's 4 hours, but gets stored only after them.
  // Its time is therefore older than its place among the readings.
  const lauf = { datum: tuer.heute(), start, stopp: tuer.jetzt(), quelle: 'schalter' } as const;
  await laufen(4);
  const letzter = await tuer.neuesterStand(zaehlerId);
  // The meter shows 104 after the owner's run, and the 2 borrowed hours bring it to 106.
  const ablesung = { wert: 106, plus: 2, notiz: null, ...lauf };
  const stand = neuerStand(zaehlerId, letzter, ablesung, tuer.jetzt());
  await tuer.speicher.speichern('zaehlerstaende', { ...stand, gast: { name: 'Kai' } });
  await volltanken();
  await laufen(5);
  // Both earlier runs ended before the first refuelling, so just the 5 hours after it count. Going
  // by the order in which the readings were stored could mix the late one in.
  expect((await verbrauch(await volltanken()))?.einzeln).toMatchObject([{ stunden: 5 }]);
});

test('the tank and the trip tell the same litres a day', async () => {
  const t = await unterwegs();
  await t.volltanken();
  t.uhr.weiter({ minuten: 215 });
  const id = await t.volltanken();
  const [schnitt] = await t.tuer.aktivitaetVerbrauch(t.aktivitaetId);
  // 215 and 2 minutes are 217, which is 0.151 days when rounded to three places, and 10 / 0.151
  // gives 66.23. Unrounded days would give 66.36, so both sides have to divide by the same rounded
  // number.
  expect(schnitt?.lProTag).toBe(66.23);
  expect(Tanken.alsVerbrauch((await t.werteVon(id))?.['verbrauch'])?.lProTag).toBe(66.23);
});
