/*
 * Drives the creation and change of components through the interface that neuesBord supplies, and
 * checks the refusals as well as what ends up stored. The helpers haupt and teil create a
 * component and yield its id, while werte and laden read it back. A refusal shows in two forms:
 * the methods on tuer return an object with fehler, whereas haupt and aendern reject, so those are
 * tested with rejects.toThrow. The expected dates rest on a clock that stands at noon on
 * 2026-06-15. Values that the input check would turn down are put in place with unterschieben.
 */
import { expect, test } from 'vitest';
import {
  angelegt,
  gelungen,
  idVon,
  neueTuer,
  VollerSpeicher,
} from '../../anwendung/beispiele/tuer.ts';
import { TEXT_ERST_NUTZUNG } from '../../freigaben/regeln/leihe.ts';
import type { Rohwerte, Werte } from '../../kern/regeln/werte.ts';
import { INHALT_80, neuesBord } from './beispiele/bord.ts';

/**
 * The answer on which the other supply keys depend. Inputs that state a stoff or quellen spread it
 * in, because a supply key without this answer clears the supply instead of setting it.
 */
const JA = { verbraucher: 'ja' };

// A row holds the kind, the input, the key of the expected error and a piece of its text.
// Additional supplies are numbered after the main one, which counts as 1, so the bad entry at
// index 1 of weitere is reported as Versorgung 3. The short name row relies on the engine that the
// test body creates first: nobody types MOBB there, it comes from the name, and mobb clashes with
// it despite the lower case.
test.each<[string, Rohwerte, string, string]>([
  ['', {}, 'art', 'Bitte zuerst die Art'],
  ['klima', { eingebautAm: '2026-01-02', ausgebautAm: '2026-01-01' }, 'ausgebautAm', 'Der Ausbau'],
  ['motor', { kurzname: 'mobb' }, 'kurzname', '„Motor Backbord“ hat schon den Kurznamen MOBB.'],
  ['klima', { merkmale: [{ name: 'A', wert: '1', einheit: 'kn' }] }, 'merkmale', 'Einheit „kn“'],
  ['klima', { verbraucher: 'vielleicht' }, 'verbraucher', 'Bitte Ja oder Nein'],
  ['klima', { ...JA, stoff: 'Holz' }, 'stoff', 'Den Stoff „Holz“'],
  ['klima', { ...JA, neuerStoff: 'x'.repeat(31) }, 'stoff', 'Bitte höchstens 30 Zeichen.'],
  ['klima', { ...JA, quellen: ['ko-0'] }, 'quellen', 'kein Tank dieses Fahrzeugs'],
  ['klima', { ...JA, stoff: 'Strom', quellen: ['ko-0'] }, 'quellen', 'Bei Strom gibt es keinen'],
  ['klima', { ...JA, stoff: 'Strom', spannung: '230 V' }, 'spannung', 'Diese Spannung'],
  ['klima', { ...JA, weitere: [{}, { stoff: 'Holz' }] }, 'weitere', 'Versorgung 3: Den Stoff'],
  ['klima', { ...JA, weitere: Array(11).fill({ stoff: 'Holz' }) }, 'weitere', 'höchstens 10'],
  ['klima', { ...JA, verbrauchAus: 'km' }, 'verbrauchAus', 'Aus dem Füllstand'],
  ['tank', { stoff: 'strom' }, 'stoff', 'Ein Tank hält keinen Strom.'],
  ['tank', { fuellstand: '-1' }, 'fuellstand', 'Zahl in Litern'],
  ['tank', { fuellstand: '81', merkmale: INHALT_80 }, 'fuellstand', 'Tankinhalt (80 l).'],
])('a new „%s“ with %j is refused at %s', async (art, roh, key, text) => {
  const { tuer, fz, haupt } = await neuesBord();
  await haupt('motor', 'Motor Backbord');
  // The name is preset because a missing one is refused too. toEqual compares the whole object, so
  // an additional error key would fail the row.
  expect(await tuer.komponenteAnlegen(fz, null, art, { bezeichnung: 'Neu', ...roh })).toEqual({
    ok: false,
    fehler: { [key]: expect.stringContaining(text) },
  });
  // The engine from above is the one component left, which shows that the refused input stored
  // nothing.
  expect(await tuer.komponentenListe(fz)).toHaveLength(1);
});

test('a part has no kind, knows its way, and stays within its vehicle', async () => {
  const { tuer, fz, haupt, teil, laden } = await neuesBord();
  const motor = await haupt('motor', 'Motor');
  // The kind is passed together with a parent on purpose: it is dropped, and the way below expects
  // null for the pump.
  const pumpe = await idVon(tuer.komponenteAnlegen(fz, motor, 'tank', { bezeichnung: 'Pumpe' }));
  // MO is also the short name that an engine called Motor receives. A part may carry it, because
  // the clash check runs for engines.
  const ventil = await teil(pumpe, 'Ventil', { kurzname: 'MO' });
  expect(await laden(ventil)).toMatchObject({
    tiefe: 5,
    weg: [{ komponente: { id: motor } }, { komponente: { id: pumpe, art: null } }],
  });
  // kinder holds direct children: the pump is listed, and the valve appears just as the pump's own
  // count of one.
  expect((await laden(motor)).kinder).toMatchObject([{ anzahlKinder: 1 }]);
  const fremd = await angelegt(tuer, 'auto', 'Auto');
  // The parent is looked up among the components of the target vehicle, so an existing id from
  // another vehicle counts as not found.
  expect(await tuer.komponenteAnlegen(fremd, motor, null, { bezeichnung: 'X' })).toMatchObject({
    fehler: { allgemein: 'Die übergeordnete Komponente wurde nicht gefunden.' },
  });
});

test('new units, features and substances join their lists with the component, or not at all', async () => {
  const speicher = new VollerSpeicher();
  const { tuer, fz, haupt, werte } = await neuesBord(neueTuer(speicher));
  // Collects the labels that users added, across the three open lists, and leaves out the built-in
  // ones. An empty result therefore means that no list has grown.
  const eigene = async () =>
    (await Promise.all([tuer.einheitenListe(), tuer.merkmaleListe(), tuer.stoffeListe()]))
      .flat()
      .flatMap(({ eigen, label }) => (eigen ? [label] : []));
  // The second row repeats the first in another case, and the third names a feature and a unit
  // that the lists already know. Together they may add one feature and one unit, not two or three.
  const merkmale = [
    { name: 'Fahrt', wert: '6', neueEinheit: 'Knoten' },
    { name: 'fahrt', wert: '7', neueEinheit: 'knoten' },
    { name: 'leistung', wert: '9', einheit: 'KW' },
  ];
  const roh = { ...JA, neuerStoff: 'Holz', merkmale };
  // First way to fail: the name is missing, so the input is refused before anything is written.
  expect((await tuer.komponenteAnlegen(fz, null, 'motor', roh)).ok).toBe(false);
  speicher.voll = true;
  // Second way to fail: the input is valid but the write throws. The empty list afterwards covers
  // both ways, because list entries written on their own would have survived here.
  await expect(haupt('motor', 'Motor', roh)).rejects.toThrow('voll');
  expect(await eigene()).toEqual([]);
  speicher.voll = false;
  // Both operations add to the list of substances at the same moment. If they did not wait for one
  // another, the later write would replace the earlier one and either Holz or Kohle would be gone.
  const [id] = await Promise.all([haupt('motor', 'Motor', roh), tuer.stoffAnlegen('Kohle')]);
  expect((await eigene()).sort()).toEqual(['Fahrt', 'Holz', 'Knoten', 'Kohle']);
  // The stored rows take the spelling of the list entry: knoten becomes Knoten and KW becomes kW.
  expect(await werte(id)).toMatchObject({
    stoff: 'Holz',
    merkmale: [{ einheit: 'Knoten' }, { einheit: 'Knoten' }, { einheit: 'kW' }],
  });
});

test('an input without supply keys leaves the supply; one without the answer clears it', async () => {
  const { tuer, haupt, werte, laden, aendern } = await neuesBord();
  const tank = await haupt('tank', 'Tank Heck');
  const weitere = [{ id: 'v2', stoff: 'Diesel', quellen: [tank] }];
  const versorgung = { ...JA, stoff: 'Strom', spannung: '12 V', weitere, verbrauchAus: 'stunden' };
  const id = await haupt('heizung', 'Heizung', versorgung);
  expect((await aendern(id, {})).geaendert).toBe(false);
  // Goes through tuer with nothing but the name. No supply key is present, so the stored supply
  // has to come out unchanged.
  await tuer.komponenteAendern(id, { bezeichnung: 'Ofen' });
  expect(await werte(id)).toMatchObject({ bezeichnung: 'Ofen', ...versorgung });
  // A stoff without the answer in verbraucher is enough to clear the whole supply, including the
  // voltage and the additional supply that this input does not mention.
  await tuer.komponenteAendern(id, { bezeichnung: 'Ofen', stoff: 'Diesel' });
  // Reads the newest history entry, which stands first, and renders its changes as old and new
  // text.
  const zeilen = async () =>
    (await laden(id)).verlauf[0]?.aenderungen.map(({ alt, neu }) => `${alt} → ${neu}`);
  expect(await zeilen()).toEqual([
    'Ja → null',
    'Strom → null',
    '12 V → null',
    'Diesel (Tank Heck) → null',
    'Aus den Betriebsstunden (Liter je Betriebsstunde) → null',
  ]);
  // This can succeed because the supply was cleared above; a tank from which a consumer still
  // draws cannot be deleted.
  gelungen(await tuer.komponenteLoeschen(tank));
  // The same history entry now reads differently, so the tank's name is resolved when the history
  // is loaded and is not part of the stored entry.
  expect(await zeilen()).toContain('Diesel (gelöschter Tank) → null');
});

test('what a component carries from the lists of another device stays valid, and nothing else', async () => {
  const { tuer, haupt, werte, aendern, unterschieben } = await neuesBord();
  const id = await haupt('heizung', 'Ofen');
  // Holds a substance, voltages and a feature that are absent from the lists here, as if another
  // device had written them.
  const fremd: Werte = {
    ...JA,
    stoff: 'Strom',
    spannung: '48 V',
    weitere: [
      { id: 'v2', stoff: 'Holz', quellen: [] },
      { id: 'v3', stoff: 'Strom', quellen: [], spannung: '36 V' },
    ],
    merkmale: [{ name: 'Zug', wert: '12', einheit: 'Pa' }],
  };
  await unterschieben(id, fremd);
  await aendern(id, { hersteller: 'Esse' });
  expect(await werte(id)).toMatchObject({ ...fremd, hersteller: 'Esse' });
  // Saving the component again must not copy the foreign feature into the list, so the list
  // document does not even exist.
  expect(await tuer.einstellungLesen('merkmale')).toBeNull();
  // Keeps the carried values but adds a voltage and a substance that the component did not have
  // before. Those two are refused, while the other carried values raise no expected error.
  const neu = { ...fremd, spannung: '60 V', weitere: [{ stoff: 'Torf' }], bezeichnung: 'Ofen' };
  expect(await tuer.komponenteAendern(id, neu)).toMatchObject({
    fehler: { spannung: expect.any(String), weitere: expect.any(String) },
  });
});

test('a new supply never gets an identifier that is in use or that a run names', async () => {
  const { tuer, haupt, werte, aendern } = await neuesBord();
  const zeile = (stoff: string, id = '') => ({ id, stoff });
  const weitere = [zeile('Benzin'), zeile(''), zeile('Methanol'), zeile('Diesel')];
  const id = await haupt('heizung', 'Ofen', { ...JA, stoff: 'Diesel', weitere });
  // The run makes v2 taken for good, even after the supply itself is gone.
  gelungen(await tuer.verbraucherStart(id, { versorgungId: 'v2' }));
  await aendern(id, { weitere: [zeile('Diesel', 'v4')] });
  // The new Benzin row skips v2, which the run names, and gets v3. The first Diesel row keeps v4,
  // and its duplicate cannot share that, so it moves on to v5.
  await aendern(id, { weitere: [zeile('Benzin'), zeile('Diesel', 'v4'), zeile('Diesel', 'v4')] });
  expect((await werte(id))['weitere']).toMatchObject([{ id: 'v3' }, { id: 'v4' }, { id: 'v5' }]);
});

test('a stated level notes the counters and renews the range; the same level again notes nothing', async () => {
  const { tuer, fz, haupt, werte, aendern, unterschieben } = await neuesBord();
  const tank = await haupt('tank', 'Tank', { fuellstand: '0' });
  // Zero is a stated level, not a missing one. No consumer draws from the tank yet, so the noted
  // hours are an empty object.
  expect(await werte(tank)).toMatchObject({ fuellstand: 0, fuellstandStunden: {} });
  // Drawing from the tank makes the engine a consumer, which is why its hours are noted with the
  // next stated level.
  const motor = await haupt('motor', 'Motor', { ...JA, quellen: [tank] });
  for (const [an, art, wert] of [
    [motor, 'stunden', 104],
    [null, 'strecke', 900],
  ] as const) {
    const zaehler = await idVon(tuer.zaehlerAnlegen(fz, an, art, { bezeichnung: art }));
    gelungen(await tuer.zaehlerStandEintragen(zaehler, { wert }));
  }
  await unterschieben(tank, { verbrauch: { lProTag: 5, summe: true } });
  // The input is rounded to two decimals, 45.25. With the 5 litres a day put in above, that lasts
  // 9.05 days, which is given as 9.1.
  await aendern(tank, { fuellstand: '45,254' });
  expect(await werte(tank)).toMatchObject({
    fuellstand: 45.25,
    fuellstandArt: 'angegeben',
    fuellstandZeit: '2026-06-15T12:00',
    fuellstandStunden: { [motor]: 104 },
    fuellstandStrecke: 900,
    reichweite: [{ wert: 9.1, einheit: 'Tage' }],
  });
  // Marks the level as coming from a full tank. The next change repeats 45,25 and alters another
  // field, so an entry is written, yet the mark must not fall back to angegeben.
  await unterschieben(tank, { fuellstandArt: 'voll' });
  await aendern(tank, { fuellstand: '45,25', hersteller: 'Vetus' });
  expect((await werte(tank))['fuellstandArt']).toBe('voll');
});

test('a capacity is not corrected below the level that the tank has', async () => {
  const { haupt, werte, aendern } = await neuesBord();
  const inhalt = (wert: string) => ({ merkmale: [{ name: 'Tankinhalt', wert, einheit: 'l' }] });
  const tank = await haupt('tank', 'Tank', { ...inhalt('800'), fuellstand: '790' });
  // Without a level in the input, the new capacity is measured against the stored 790 litres, and
  // 80 is too small for it.
  await expect(aendern(tank, { ...inhalt('80'), fuellstand: undefined })).rejects.toThrow('(80 l)');
  // The same capacity passes once a fitting level comes with it, since 79 lies below 80.
  await aendern(tank, { ...inhalt('80'), fuellstand: '79' });
  expect((await werte(tank))['fuellstand']).toBe(79);
});

test('the short name of an engine is free as long as that one is removed or hidden', async () => {
  const { tuer, haupt, aendern } = await neuesBord();
  const alter = await haupt('motor', 'Motor', { kurzname: 'MO' });
  // The removal date is the current day of the test clock, so a component counts as removed from
  // that day on.
  await aendern(alter, { ausgebautAm: '2026-06-15' });
  const neuer = await haupt('motor', 'Motor neu', { kurzname: 'MO' });
  await aendern(alter, { hersteller: 'Volvo' });
  // Clearing the date would bring the old engine back beside the new one with the same short name.
  // Other changes to it, as in the line before, are no conflict while it stays removed.
  await expect(aendern(alter, { ausgebautAm: null })).rejects.toThrow('schon den Kurznamen MO');
  gelungen(await tuer.komponenteAusblenden(neuer, true));
  await aendern(alter, { ausgebautAm: null });
});

test('a capacity and a level typed with thousands points are thousands', async () => {
  const { haupt, werte, aendern } = await neuesBord();
  // The point separates thousands here: 1.200 means 1200 and not 1.2, and 1.201 further down is
  // one litre too much.
  const merkmale = [{ name: 'Tankinhalt', wert: '1.200', einheit: 'l' }];
  const tank = await haupt('tank', 'Tank', { merkmale, fuellstand: '1.150' });
  expect((await werte(tank))['fuellstand']).toBe(1150);
  await expect(aendern(tank, { fuellstand: '1.201' })).rejects.toThrow('(1200 l)');
});

test('two forms of one component both keep their change, even when saved at once', async () => {
  const { tuer, haupt, laden } = await neuesBord();
  const id = await haupt('heizung', 'Ofen', { ...JA, stoff: 'Diesel' });
  // The three forms are filled from this same entry, and stand tells the change which entry that
  // was.
  const { werte, id: stand } = (await laden(id)).aktuell;
  // A form sends all its values, not just the edited ones. Taken literally, the second would put
  // Diesel back over Strom; the comparison with the entry it was filled from shows that it left
  // the substance alone.
  await Promise.all([
    tuer.komponenteAendern(id, { ...werte, stoff: 'Strom', spannung: '12 V' }, { stand }),
    tuer.komponenteAendern(id, { ...werte, hersteller: 'Esse' }, { stand }),
    tuer.komponenteAendern(id, { ...werte, modell: 'E2', verbrauchAus: 'fuellstand' }, { stand }),
  ]);
  // Number 4 is the entry from the creation plus one for each of the three forms, so none was lost
  // or merged away.
  expect((await laden(id)).aktuell).toMatchObject({
    nr: 4,
    werte: { stoff: 'Strom', spannung: '12 V', hersteller: 'Esse', modell: 'E2' },
  });
});

// The date in ab is compared with the test day, 2026-06-15. Use that begins on the 16th is still
// closed, and use that begins on the same day is already open.
test.each([
  [{ rechte: 'lesen' }, false],
  [{ rechte: 'mitnutzen', ab: '2026-06-16' }, false],
  [{ rechte: 'mitnutzen', ab: '2026-06-15' }, true],
])('a borrower with %j may change a component or a tank of the owner: %s', async (leihe, darf) => {
  const { tuer, haupt, laden, leihen } = await neuesBord();
  const id = await haupt('tank', 'Wassertank');
  await leihen(leihe);
  const antworten = [
    await tuer.komponenteAendern(id, { bezeichnung: 'Wassertank vorn' }),
    await tuer.wassertankKennzeichnen(id, 'Frischwasser'),
  ];
  const antwort = darf ? { ok: true } : { fehler: { allgemein: TEXT_ERST_NUTZUNG } };
  expect(antworten).toMatchObject([antwort, antwort]);
  // Newest first: the two changes bear the mark of the borrower, and the entry from the creation
  // has none because it predates the loan. After a refusal just that first entry exists.
  expect((await laden(id)).verlauf.map(({ eintrag }) => eintrag.leihAenderung)).toEqual(
    darf ? [true, true, undefined] : [undefined],
  );
});

test('a new part stays with a borrowed vehicle only when it is not under the borrower’s own', async () => {
  const { haupt, teil, laden, leihen } = await neuesBord();
  const ja = { bleibt: 'ja' };
  // Created before the loan, so the wish to stay has no effect: the mark is set on borrowed
  // vehicles alone.
  const motor = await haupt('motor', 'Motor', ja);
  await leihen({ rechte: 'mitnutzen' });
  const eigenes = await haupt('sonstiges', 'Grill', { bleibt: 'nein' });
  // Both parts ask to stay. The one below the grill does not, since the grill is the borrower's
  // and does not belong to the vehicle; the one below the engine does.
  const ids = [motor, eigenes, await teil(eigenes, 'Rost', ja), await teil(motor, 'Pumpe', ja)];
  const geladen = await Promise.all(ids.map(laden));
  expect(geladen.map(({ komponente }) => komponente.bleibt === true)).toEqual([
    false,
    false,
    false,
    true,
  ]);
});
