/*
 * Checks that a change to one refuelling is carried through everything that depends on it: the
 * level noted at each later refuelling, the present level of the tank, and the cost post. The
 * refuellings of a tank form a chain in order of time, which begins at a stated level and is
 * computed again from there. Most tests start from two refuellings, change one through `tuer` and
 * compare the levels. Others cover what must stay as it is: levels booked elsewhere, typed
 * amounts, and answers that arrive meanwhile.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { angelegt, gelungen } from '../../../anwendung/beispiele/tuer.ts';
import { tankMit } from '../../../zaehler/daten/beispiele/boot.ts';
import { ohneHerkunft } from '../../regeln/tanken/tankereignis.ts';
import { toern } from '../baukasten/beispiele/toern.ts';
import { vorhanden } from '../beispiele/logbuch.ts';

/** 30 l at 10:00, then 10 l at 11:00 and 20 l at 12:00. */
async function zweimalGetankt() {
  const t = await toern();
  // The entries of the array are awaited one after the other, so the 10 l are booked an hour
  // before the 20 l.
  const [erstes, zweites] = [
    (await t.tanken({ menge: '10' })).id,
    (await t.tanken({ menge: '20' })).id,
  ];
  // The level after the first refuelling, after the second, and that of the tank now. Untouched
  // they are 40, 60 and 60.
  const staende = async () => [
    (await t.werteVon(erstes))?.['fuellstandNach'],
    (await t.werteVon(zweites))?.['fuellstandNach'],
    await t.fuellstand(),
  ];
  return { ...t, erstes, zweites, staende };
}

// 5 l instead of 10 give 30 + 5 = 35, then 35 + 20 = 55. An amount of 0 voids the refuelling and
// leaves the 30 as they were. A full tank stands at its capacity of 80, and the 20 l after it
// cannot raise it further.
test.each([
  [{ menge: '5' }, [35, 55, 55]],
  [{ menge: '0' }, [30, 50, 50]],
  [{ voll: 'ja' }, [80, 80, 80]],
])('the change %j of a refuelling reaches all that follows', async (roh, erwartet) => {
  const { tuer, erstes, staende } = await zweimalGetankt();
  gelungen(await tuer.tankvorgangAendern(erstes, roh));
  expect(await staende()).toEqual(erwartet);
  // The same change once more is accepted but reports that nothing was altered, so sending a form
  // twice does no harm.
  expect(await tuer.tankvorgangAendern(erstes, roh)).toMatchObject({ ok: true, geaendert: false });
});

// The chain that is here would end at 60. A level later than its last refuelling, or one that
// names a foreign booking in the same minute, has a source that cannot be computed here and must
// win.
test.each([
  ['2026-06-15T12:30', {}],
  // Also in the minute in which somebody has filled up here.
  ['2026-06-15T12:00', { fuellstandVorgang: { id: 'er-leiher', zeit: '2026-06-15T12:00' } }],
])('a level of %s whose booking is not here is not computed anew', async (fuellstandZeit, mehr) => {
  const { tuer, tankId, fuellstand } = await zweimalGetankt();
  const { komponente, aktuell } = vorhanden(await tuer.komponenteLaden(tankId));
  const werte = { ...aktuell.werte, fuellstand: 45, fuellstandZeit, ...mehr };
  // Stored directly with the next number, so that it becomes the current entry of the tank without
  // passing through the booking.
  const eintrag = { ...aktuell, id: 'ke-leiher', nr: aktuell.nr + 1, werte };
  await tuer.speicher.speichern('komponenteneintraege', eintrag);
  expect(await tuer.tankNachrechnen(komponente)).toBe(false);
  expect(await fuellstand()).toBe(45);
});

test('the level of a vehicle that was taken over stays, also where the refuellings of the first one are here', async () => {
  const { tuer, fahrzeugId } = await zweimalGetankt();
  gelungen(await tuer.fahrzeugAbgeben(fahrzeugId, { datum: tuer.heute(), grund: 'verkauft' }));
  const { bytes } = gelungen(await tuer.uebergabeErzeugen(fahrzeugId, { schluessel: '' }));
  const gelesen = await tuer.uebergabeLesen(bytes);
  const { id } = gelungen(await tuer.uebergabeEinspielen(gelesen, { trotzdem: true }));
  const teile = await tuer.komponentenListe(id);
  // The import returns only the id of the vehicle, so its tank has to be found by name among its
  // parts.
  const tank = vorhanden(teile.find(({ aktuell }) => aktuell.werte.bezeichnung === 'Diesel'));
  expect(tank.aktuell.werte).toMatchObject({ fuellstand: 60 });
  // The 60 l came along as a finished level. Computing it again is refused, although the
  // refuellings behind it are in the same store under the first vehicle.
  expect(await tuer.tankNachrechnen(tank.komponente)).toBe(false);
});

test('what an earlier version has booked gets no entry only to name the events that it comes from', async () => {
  const t = await toern();
  const { tuer, tankId } = t;
  const ids = [];
  for (const menge of ['50', '10', '12']) ids.push((await t.tanken({ menge, voll: 'ja' })).id);
  // Strips the origin from the current entries and the history alike, which leaves the data as if
  // it had been booked without one.
  for (const tabelle of ['komponenteneintraege', 'verlaeufe'] as const) {
    for (const eintrag of await tuer.speicher.alle(tabelle)) {
      const werte = ohneHerkunft(eintrag.werte);
      await tuer.speicher.speichern(tabelle, { ...eintrag, werte } as never);
    }
  }
  const { komponente, verlauf } = vorhanden(await tuer.komponenteLaden(tankId));
  expect(await tuer.tankNachrechnen(komponente)).toBe(false);
  // A price changes no level, so the history of the tank must not grow. An entry that merely adds
  // the missing origin would show up in the length below.
  gelungen(await tuer.tankvorgangAendern(ids[1] ?? '', { literpreis: '1,9' }));
  expect((await tuer.komponenteLaden(tankId))?.verlauf).toHaveLength(verlauf.length);
});

test('a refuelling that is entered afterwards takes its place by time', async () => {
  const { tanken, staende } = await zweimalGetankt();
  const { tank } = await tanken({ menge: '5' }, '11:30');
  // The result tells the level at 11:30, which is 40 + 5 = 45, and not the one of now, which is
  // 65.
  expect(tank).toMatchObject({ nachgetragen: true, fuellstand: 45 });
  expect(await staende()).toEqual([40, 65, 65]);
});

// At 10:30 the 20 l come before the 10 l: 30 + 20 = 50, then 60. At 09:00 they lie before the
// level that was stated at 10:00, which already contains them; they drop out of the chain, and
// only 30 + 10 = 40 remain.
test.each([
  ['10:30', [60, 50, 60]],
  ['09:00', [40, undefined, 40]],
])('a refuelling that is moved to %s takes the chain along', async (zeit, erwartet) => {
  const { tuer, zweites, werteVon, staende } = await zweimalGetankt();
  gelungen(await tuer.ereignisAendern(zweites, { ...(await werteVon(zweites)), zeit }));
  expect(await staende()).toEqual(erwartet);
});

test('a refuelling behind a border, where the clock is behind, follows the one before it', async () => {
  const t = await toern();
  const { id: erstes } = await t.tanken({ menge: '50', voll: 'ja' });
  // In summer the Azores are two hours behind Berlin, so the refuelling an hour after 11:00 is
  // written down as 10:00. Sorting by the local time would put it first.
  vi.stubEnv('TZ', 'Atlantic/Azores');
  // Runs even when an expectation fails, so the changed time zone cannot reach the tests after
  // this one.
  onTestFinished(() => {
    vi.unstubAllEnvs();
  });
  const { id: zweites, tank } = await t.tanken({ menge: '10', voll: 'ja' });
  expect(tank).toMatchObject({ fuellstand: 80, hinweise: [] });
  // Whatever renews the chain finds the same order, also back at home.
  vi.stubEnv('TZ', 'Europe/Berlin');
  gelungen(await t.tuer.tankvorgangAendern(zweites, { menge: '12' }));
  expect(await t.werteVon(erstes)).toMatchObject({ zeit: '11:00', fuellstandNach: 80 });
  // The local times stay as they were noted, while the time between is the real one: one hour is
  // 1/24 of a day, rounded to 0.042. Nothing else lies between the two full refuellings, so the 12
  // l are the consumption.
  expect(await t.werteVon(zweites)).toMatchObject({
    zeit: '10:00',
    verbrauch: { liter: 12, tage: 0.042 },
  });
});

test('a refuelling that goes to another tank leaves the first', async () => {
  const { tuer, einbauen, erstes, staende, fuellstand } = await zweimalGetankt();
  // The reserve has a capacity but no level. It is the full refuelling that gives it one, 25,
  // while the first tank is left with 30 + 20 = 50.
  const tankId = await einbauen('tank', 'Reserve', tankMit('Diesel', 25));
  gelungen(await tuer.tankvorgangAendern(erstes, { tankId, voll: 'ja' }));
  expect([...(await staende()), await fuellstand(tankId)]).toEqual([25, 50, 50, 25]);
});

test('the fuel of a trip that moves to another vehicle stays in its tank and can be changed', async () => {
  const { tuer, aktivitaetId, erstes, zweites, staende } = await zweimalGetankt();
  const anderes = await angelegt(tuer, 'motorboot', 'Möwe');
  // Only the trip changes its vehicle; the tank named in the refuellings still belongs to the
  // first one, and the changes below have to find it there.
  await tuer.aktivitaetNeuerStand(aktivitaetId, (bisher) => ({
    werte: { ...bisher, fahrzeugId: anderes },
  }));
  gelungen(await tuer.tankvorgangAendern(erstes, { menge: '5' }));
  expect(await staende()).toEqual([35, 55, 55]);
  gelungen(await tuer.tankvorgangAendern(zweites, { menge: '0' }));
  expect(await staende()).toEqual([35, 35, 35]);
  // A voided refuelling has a post of 0, which `find` passes over, so this is the post of the
  // first refuelling.
  const posten = (await tuer.kostenListe(null)).find(({ aktuell }) => aktuell.werte['betrag']);
  gelungen(
    await tuer.kostenAendern(posten?.objekt.id ?? '', { ...posten?.aktuell.werte, notiz: 'bar' }),
  );
});

test('a level stated later starts a new chain, a new name of the tank does not', async () => {
  const { tuer, uhr, tankId, erstes, staende } = await zweimalGetankt();
  // States the 60 l that the tank has anyway, so only the name is new and the chain keeps its
  // beginning at 30.
  gelungen(
    await tuer.komponenteAendern(tankId, {
      bezeichnung: 'Haupttank',
      ...tankMit('Diesel', 80, 60),
    }),
  );
  await tuer.tankvorgangAendern(erstes, { menge: '5' });
  expect(await staende()).toEqual([35, 55, 55]);
  // The new level has to be later than both refuellings in order to close the old chain.
  uhr.weiter({ stunden: 1 });
  gelungen(
    await tuer.komponenteAendern(tankId, {
      bezeichnung: 'Haupttank',
      ...tankMit('Diesel', 80, 12),
    }),
  );
  await tuer.tankvorgangAendern(erstes, { menge: '6' });
  // The changed refuelling now lies before the beginning of the chain and loses its level. The
  // second was not touched and keeps the 55 from before, and the stated 12 stand.
  expect(await staende()).toEqual([undefined, 55, 12]);
});

test('a capacity that is put right later holds for what was filled before', async () => {
  const t = await toern();
  const inhalt = async (einheit: string, wert = '80') => {
    const merkmale = [{ name: 'Tankinhalt', wert, einheit }];
    const werte = (await t.tuer.komponenteLaden(t.tankId))?.aktuell.werte;
    // The empty level states nothing new. The chain still begins at 30 l, without which the 10 l
    // of consumption below could not come out.
    const neu = { ...werte, fuellstand: '', merkmale };
    gelungen(await t.tuer.komponenteAendern(t.tankId, neu));
  };
  await inhalt('kg');
  const { id, tank } = await t.tanken({ menge: '60', voll: 'ja' });
  // A capacity in kilograms says nothing about litres, so a full tank has no level that could be
  // set.
  expect(tank).toMatchObject({ setzen: false });
  await inhalt('l');
  expect(await t.fuellstand()).toBe(80);
  // With 80 l known at last, the earlier refuelling is worked out after all: 30 + 60 − 80 leaves
  // 10 l burned.
  expect(await t.werteVon(id)).toMatchObject({ fuellstandNach: 80, verbrauch: { liter: 10 } });
  const { id: naechste } = await t.tanken({ menge: '15', voll: 'ja' });
  expect(await t.werteVon(naechste)).toMatchObject({ verbrauch: { liter: 15 } });
  await inhalt('l', '75');
  expect(await t.fuellstand()).toBe(75);
});

test('a capacity that is put right holds also after the time or the tank of a refuelling was', async () => {
  const t = await zweimalGetankt();
  const { tuer, tankId, erstes, zweites, werteVon, staende } = t;
  const reserve = await t.einbauen('tank', 'Reserve', tankMit('Diesel', 25, 0));
  const { id: drittes } = await t.tanken({ menge: '5' });
  gelungen(await tuer.tankvorgangAendern(drittes, { tankId: reserve }));
  gelungen(await tuer.tankvorgangAendern(erstes, { voll: 'ja' }));
  gelungen(await tuer.ereignisAendern(zweites, { ...(await werteVon(zweites)), zeit: '10:30' }));
  // In order of time: 30 at the start, 50 after the 20 l at 10:30, then full at 80. The third
  // refuelling went to the reserve and counts no longer.
  expect(await staende()).toEqual([80, 50, 80]);
  const { werte } = vorhanden(await tuer.komponenteLaden(tankId)).aktuell;
  // The 80 l are the present level and so no new statement; only the capacity differs. The full
  // refuelling follows it to 100, while the 50 before it stay.
  gelungen(await tuer.komponenteAendern(tankId, { ...werte, ...tankMit('Diesel', 100, 80) }));
  expect(await staende()).toEqual([100, 50, 100]);
});

test('an answer to a later event that comes while the chain is computed is not lost', async () => {
  const { tuer, erstes, zweites, werteVon } = await zweimalGetankt();
  // Taken before the spy replaces the method, so that the mock can still run the real one.
  const vorbereiten = tuer.tankKetteVorbereiten.bind(tuer);
  vi.spyOn(tuer, 'tankKetteVorbereiten').mockImplementationOnce(async (...frage) => {
    const kette = await vorbereiten(...frage);
    // Lands after the chain was computed and before it is written. Saving the event as it was read
    // earlier would drop this text; both it and the new level have to be there in the end.
    await tuer.ereignisAktionSpeichern(zweites, { text: 'Beleg fehlt' });
    return kette;
  });
  await tuer.tankvorgangAendern(erstes, { menge: '5' });
  expect(await werteVon(zweites)).toMatchObject({ text: 'Beleg fehlt', fuellstandNach: 55 });
});

// A computed amount follows litres and price, 40 × 1.80 = 72. A typed one stays at 95 until the
// refuelling is voided; entered again, the post is computed from the price, 30 × 1.80 = 54.
test.each([
  ['computed', '', [{ menge: '40' }], 72],
  ['computed, with a point in the price', '', [{ literpreis: '1.799' }], 89.95],
  ['typed', '95', [{ menge: '40' }], 95],
  ['voided', '95', [{ menge: '0' }], 0],
  ['voided and entered again', '95', [{ menge: '0' }, { menge: '30' }], 54],
])('the cost post of 50 l at 1,80 €: %s', async (_, betrag, aenderungen, erwartet) => {
  const { tuer, tanken, posten } = await toern();
  const { id } = await tanken({ menge: '50', betrag });
  for (const roh of aenderungen) gelungen(await tuer.tankvorgangAendern(id, roh));
  expect(await posten()).toMatchObject([{ betrag: erwartet }]);
});

// Here no price per litre is given, so nothing can be computed and the amount that was paid has to
// come back, in its foreign currency too.
test.each([
  { waehrung: null, betragWaehrung: null },
  { waehrung: 'CHF', betragWaehrung: 85 },
])('what was paid counts again when a voided refuelling does: %j', async (geld) => {
  const { tuer, tanken, werteVon, posten } = await toern();
  const { id } = await tanken({ menge: '50', betrag: '90', literpreis: '' });
  const kostenId = String((await werteVon(id))?.['kostenId']);
  gelungen(await tuer.kostenAendern(kostenId, { ...(await posten())[0], ...geld }));
  const nach = async (menge: string) => {
    gelungen(await tuer.tankvorgangAendern(id, { menge }));
    return posten();
  };
  // `waehrung && 0` expects 0 where there is a currency and leaves null where there is none.
  expect(await nach('0')).toMatchObject([{ betrag: 0, betragWaehrung: geld.waehrung && 0 }]);
  // 90 again although the litres fell from 50 to 40: without a price, the paid amount does not
  // depend on them.
  expect(await nach('40')).toMatchObject([{ betrag: 90, ...geld }]);
});

test('a change reports all that is wrong with it', async () => {
  const { tuer, motor, erstes, tippen } = await zweimalGetankt();
  expect(
    await tuer.tankvorgangAendern(erstes, { tankId: motor, menge: '-1', literpreis: '0' }),
  ).toMatchObject({
    fehler: {
      tankId: expect.any(String),
      menge: expect.any(String),
      literpreis: expect.any(String),
    },
  });
  // An event that was only tapped has no booking behind it, so the message belongs to no field and
  // stands under `allgemein`.
  expect(await tuer.tankvorgangAendern(await tippen('Tanken', 'tanken'))).toMatchObject({
    fehler: { allgemein: 'Zu diesem Ereignis gibt es keinen verbuchten Tankvorgang.' },
  });
});

test('a change form that stood open undoes nothing, neither in the tank nor in the costs', async () => {
  const { tuer, tankId, tanken, werteVon, posten } = await toern();
  const { id } = await tanken({ menge: '40' });
  // What the form showed when it was opened, hence read before the other change.
  const gezeigt = (await tuer.ereignisLaden(id))?.aktuell;
  gelungen(await tuer.tankvorgangAendern(id, { menge: '30' }));
  const formular = { tankId, menge: '40', literpreis: '2', voll: 'nein' };
  // Compared with `gezeigt`, the 40 l are no change by the user, so the 30 entered meanwhile stay.
  // Only the price is new: 30 × 2 = 60.
  gelungen(await tuer.tankvorgangAendern(id, formular, gezeigt));
  expect(await werteVon(id)).toMatchObject({ menge: 30, literpreis: 2, fuellstandNach: 60 });
  expect(await posten()).toMatchObject([{ betrag: 60 }]);
});

// This is the amount in the event, not the one in the cost post: typed, it stays 95 even while the
// refuelling is voided; computed, it follows the litres.
test.each([
  ['computed', '', [54, 0, 18]],
  ['typed', '95', [95, 95, 95]],
])('the %s amount of the event after 30, 0 and 10 litres', async (_, betrag, erwartet) => {
  const { tuer, tanken, werteVon } = await toern();
  const { id } = await tanken({ menge: '40', betrag });
  const betraege = [];
  for (const menge of ['30', '0', '10']) {
    gelungen(await tuer.tankvorgangAendern(id, { menge }));
    betraege.push((await werteVon(id))?.['betrag']);
  }
  expect(betraege).toEqual(erwartet);
});

test('an event that was hidden before its answers came counts in the chain like any other', async () => {
  const { tuer, tankId, tippen, tanken, werteVon, fuellstand } = await toern();
  const id = await tippen('Tanken', 'tanken');
  gelungen(await tuer.ereignisAendern(id, { ...(await werteVon(id)), ausgeblendet: 'ja' }));
  const antworten = { tankId, menge: '10', voll: 'nein', betrag: '20' };
  // Only the answers turn the tapped and hidden event into a booking. It counts with its 10 l, so
  // the level ends at 30 + 10 + 5 = 45 and not at 35.
  gelungen(await tuer.ereignisAblaufAusfuehren(id, antworten));
  gelungen(await tuer.tankvorgangAendern((await tanken({ menge: '20' })).id, { menge: '5' }));
  expect(await fuellstand()).toBe(45);
});
