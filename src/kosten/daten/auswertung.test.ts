/*
 * Checks the yearly costs of vehicles from the outside: each test sets up its own data, enters
 * meters, posts and trips, and then compares the figures or lists that come back. The first two
 * tests are about distance over several odometers, the third about what is left out of the costs,
 * and the last about master data written twice at the same moment.
 */
import { expect, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';

test('a year has all its kilometres, whichever instrument has counted them', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  const zaehler = async (bezeichnung: string, staende: Record<string, number>, roh = {}) => {
    const neu = gelungen(await tuer.zaehlerAnlegen(id, null, 'strecke', { bezeichnung, ...roh }));
    for (const [datum, wert] of Object.entries(staende)) {
      gelungen(await tuer.zaehlerStandEintragen(neu.id, { datum, wert }));
    }
  };
  await zaehler('Alter Tacho', {
    '2024-01-10': 90_000,
    '2024-12-01': 98_000,
    '2025-02-01': 99_000,
  });
  await zaehler('Neuer Tacho', { '2025-02-02': 0, '2025-12-01': 7000, '2026-06-01': 12_000 });
  await zaehler('Radnabe', { '2026-05-01': 0, '2026-06-02': 900 }, { loestAb: 'nein' });
  const jahre = await Promise.all(
    [2024, 2025, 2026].map((jahr) => tuer.kostenAuswertung(id, jahr)),
  );
  // 2024 has 98,000 − 90,000 = 8000. In 2025 the old instrument adds 1000 since its December
  // reading and the new one 7000; the change from 99,000 to 0 takes nothing away. 2026 has 12,000
  // − 7000 = 5000, without the 900 of the wheel hub, which replaces nothing.
  expect(jahre.map((kosten) => kosten?.km?.km)).toEqual([8000, 8000, 5000]);
});

test.each([
  ['vertippt', 3000],
  ['getauscht', 31_000],
])(
  'a new odometer that stands lower tells by its answer „%s“ what was driven',
  async (antwort, km) => {
    const tuer = neueTuer();
    const id = await angelegt(tuer, 'auto', 'Kombi');
    const zaehler = {
      Alter: { '2026-01-01': 10_000, '2026-05-01': 40_000 },
      Neuer: { '2026-05-01': 12_000, '2026-06-01': 13_000 },
    };
    for (const [bezeichnung, staende] of Object.entries(zaehler)) {
      const roh = { bezeichnung, loestAb: antwort };
      const neu = gelungen(await tuer.zaehlerAnlegen(id, null, 'strecke', roh));
      for (const [datum, wert] of Object.entries(staende)) {
        gelungen(await tuer.zaehlerStandEintragen(neu.id, { datum, wert }));
      }
    }
    // Taken as a typing error, the 40,000 drops out and 13,000 − 10,000 = 3000 is left. Taken as
    // an exchange, both instruments count for themselves: 30,000 + 1000 = 31,000.
    expect((await tuer.kostenAuswertung(id))?.km?.km).toBe(km);
  },
);

test('a year counts neither hidden posts, nor the kitty, nor cancelled trips, nor other vehicles', async () => {
  const tuer = neueTuer();
  const { id, fahrzeugId, personId } = await laufendeReise(tuer);
  const mai = { vonDatum: '2026-05-01', bisDatum: '2026-05-03', verantwortlichId: personId };
  await tuer.aktivitaetStornieren((await laufendeReise(tuer, { ...mai, fahrzeugId })).id);
  const kombi = await angelegt(tuer, 'auto', 'Kombi');
  await laufendeReise(tuer, { ...mai, fahrzeugId: kombi });
  const posten = async (bezeichnung: string, roh = {}, fahrzeug = fahrzeugId) =>
    gelungen(
      await tuer.kostenAnlegen(fahrzeug, { gruppe: 'variabel', bezeichnung, betrag: 60, ...roh }),
    ).id;
  await posten('Diesel');
  await posten('Vorjahr', { datum: '2025-01-01' });
  await posten('Pizza', { gruppe: 'reisekasse', aktivitaetId: id });
  await posten('Benzin', { betrag: 9 }, kombi);
  await tuer.kostenAusblenden(await posten('Irrtum'), true);

  // 1899 is no valid year, so the overview falls back to the current one, 2026.
  const uebersicht = (await tuer.kostenUebersicht(1899)).map(({ auswertung }) => auswertung);
  // The estate car has 9 euros over the three days of May, which is 3 a day. The 60 a day of the
  // other vehicle show that the three cancelled days do not count there.
  expect(uebersicht.map(({ jahr, proJahr, proTag }) => [jahr, proJahr, proTag])).toEqual([
    [2026, 9, 3],
    [2026, 60, 60],
  ]);
  const kosten = await tuer.kostenAuswertung(fahrzeugId);
  const listen = [kosten?.posten.variabel, kosten?.andere, kosten?.ausgeblendet];
  // The pizza is in none of the lists because it belongs to the kitty, whereas the hidden post is
  // still listed apart.
  expect(listen.map((liste) => liste?.map(nameVon))).toEqual([['Diesel'], ['Vorjahr'], ['Irrtum']]);
});

test('master data saved twice at once begin once, and a value is confirmed once a day', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  // Without master data there is no value that could be confirmed.
  expect((await tuer.kostenstammWertBestaetigen(id)).ok).toBe(false);
  const roh = { fahrzeugwert: '9.000', wertDatum: '2024-01-01' };
  await Promise.all([1, 2].map(() => tuer.kostenstammSetzen(id, roh)));
  await Promise.all([1, 2].map(() => tuer.kostenstammWertBestaetigen(id)));
  const verlauf = (await tuer.kostenstammLaden(id))?.verlauf;
  // Four calls leave two entries, the newest first: one from the two saves and one from the two
  // confirmations, which is dated today.
  expect(verlauf?.map(({ eintrag }) => eintrag.werte['wertDatum'])).toEqual([
    tuer.heute(),
    '2024-01-01',
  ]);
});
