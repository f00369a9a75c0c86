/*
 * Exercises creating, changing, previewing and listing vehicles through a `tuer` that `neueTuer`
 * builds for each case, with `angelegt` as the shortcut that creates a vehicle and gives its id. A
 * save passes the checks of kind and values, then the objections of other vehicles, and ends as an
 * entry in the history; the cases read the outcome back through `fahrzeugLaden` or
 * `fahrzeugListe`. Some cases write to `tuer.speicher` directly, to set up states that the normal
 * way does not produce. Others reconfigure `Fahrzeugarten`, which is shared by the module and not
 * held by the `tuer`, so the order of those calls within a case matters.
 */
import { expect, test } from 'vitest';
import { angelegt, neueTuer, VollerSpeicher } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import * as Fahrzeugarten from '../regeln/fahrzeugarten/index.ts';

/**
 * The current values of a vehicle. An id that cannot be loaded gives an empty object, so the
 * comparison in the calling test fails instead of the access throwing.
 */
async function werteVon(tuer: Daten, id: string) {
  return (await tuer.fahrzeugLaden(id))?.aktuell.werte ?? {};
}

test('a new vehicle stands in the list with its first entry', async () => {
  const tuer = neueTuer();
  // Blanks around the name and inside the number must not matter: ' 4 , 5 ' is stored as the
  // number 4.5.
  const id = await angelegt(tuer, 'auto', ' Kombi ', { laenge: ' 4 , 5 ', achsen: '2' });
  const [stand] = await tuer.fahrzeugListe();
  expect(stand?.fahrzeug).toEqual({
    id,
    datenraumId: 'dr-1',
    art: 'auto',
    erstelltAm: '2026-06-15T10:00:00.000Z',
  });
  expect(stand?.aktuell).toMatchObject({ nr: 1, art: 'auto', quelle: 'hand', korrekturZu: null });
  expect(stand?.aktuell.werte).toMatchObject({ bezeichnung: 'Kombi', laenge: 4.5, fin: null });
  // A field of the kind that was not filled in is stored as null, like `fin`. The link to a main
  // vehicle is different: `gewuenschteZuordnung` adds its key only when the input names it.
  expect(stand?.aktuell.werte).not.toHaveProperty('hauptfahrzeugId');
});

test('a vehicle needs a kind that can be chosen', async () => {
  const tuer = neueTuer();
  const waehlen = { ok: false, fehler: { art: 'Bitte zuerst die Fahrzeugart wählen.' } };
  expect(await tuer.fahrzeugAnlegen('', { bezeichnung: 'A' })).toEqual(waehlen);
  expect(await tuer.fahrzeugAnlegen('segelboot', { bezeichnung: 'A' })).toEqual(waehlen);
  // The kind that is tried next is 'jetski', not the 'boot' changed here, so this change has to
  // reach further than its own id. The refusal differs from the one above because the kind is
  // known but hidden.
  Fahrzeugarten.aendern('boot', 'Boot', 'ja');
  expect(await tuer.fahrzeugAnlegen('jetski', { bezeichnung: 'A' })).toEqual({
    ok: false,
    fehler: {
      art: 'Diese Fahrzeugart ist ausgeblendet. Blende sie unter „Fahrzeugarten verwalten“ wieder ein.',
    },
  });
});

test('all faults of an input come back at once', async () => {
  // Each of the five values breaks a rule of its own. The year 2028 lies after the clock of the
  // tests, which stands in June 2026, and 2,5 is no whole number of axles.
  const eingabe = {
    bezeichnung: '',
    baujahr: '2028',
    leergewicht: '1,234.5',
    laenge: '-3',
    achsen: '2,5',
  };
  const ergebnis = await neueTuer().fahrzeugAnlegen('auto', eingabe);
  // A success is turned into an empty object, so an input accepted by mistake fails on the count.
  expect(Object.keys(ergebnis.ok ? {} : ergebnis.fehler)).toHaveLength(5);
});

// The last column holds the keys expected to have a message. Blanks around an MMSI are accepted,
// blanks between its digits are not. The conflict between `antrieb` and `eignung` is reported at
// `eignung` alone.
test.each([
  ['motorboot', { mmsi: ' 211234560 ', atis: '' }, []],
  ['motorboot', { mmsi: '211 234 560', atis: '123456789' }, ['mmsi', 'atis']],
  ['auto', { antrieb: 'ohne', eignung: ['anhaenger_ziehen'] }, ['eignung']],
  ['auto', { antrieb: 'mit', eignung: ['anhaenger_ziehen'] }, []],
])('the values of a vehicle of the kind „%s“ are checked: %j', (artId, werte, falsch) => {
  const { fehler } = neueTuer().pruefen(artId, { bezeichnung: 'A', ...werte });
  expect(Object.keys(fehler)).toEqual(falsch);
});

test('saving unchanged values writes nothing', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'auto', 'Kombi', { laenge: '4,5' });
  // The number 4.5 equals what '4,5' was stored as, so `unterschiede` finds nothing and no entry
  // is appended. The call still counts as a success, and `geaendert` tells the caller that nothing
  // was written.
  const ergebnis = await tuer.fahrzeugAendern(id, { bezeichnung: 'Kombi', laenge: 4.5 });
  expect(ergebnis).toEqual({ ok: true, id, geaendert: false, artGeaendert: false });
  expect((await tuer.fahrzeugLaden(id))?.verlauf).toHaveLength(1);
});

test('a change of kind hides values and the way back shows them again', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'motorboot', 'Möwe', { mmsi: '211234560', laenge: '9,0' });
  // Gives the preview one request to count; it appears below as `anforderungen: 1`.
  await tuer.speicher.speichern('anforderungen', { id: 'an-1', fahrzeugId: id, erstelltAm: '' });
  // The length is missing from both lists because both kinds have that field. The MMSI is listed
  // as dropped, since a car has no field for it.
  expect(await tuer.artWechselVorschau(id, 'auto')).toEqual({
    ok: true,
    alt: { id: 'motorboot', name: 'Motorboot', welt: 'wasser' },
    neu: { id: 'auto', name: 'Auto', welt: 'land' },
    weltWechsel: true,
    entfallen: [{ label: 'MMSI (Seefunk)', wert: '211234560' }],
    neuFelder: [
      'Kennzeichen',
      'FIN (Fahrgestellnummer)',
      'Höhe',
      'Achsen',
      'Mautklasse',
      'Zulässige Anhängelast',
      'Zulässige Stützlast',
      'Aufbau',
    ],
    ereignisse: 0,
    anforderungen: 1,
  });

  const wechsel = { ok: true, id, geaendert: true, artGeaendert: true };
  const eingabe = { bezeichnung: 'Möwe', laenge: '9' };
  // The MMSI is not part of this input, yet it stays in the entry: `geaenderteWerte` starts from
  // the values shown and lays the input over them. The car merely does not show it.
  expect(await tuer.fahrzeugAendern(id, eingabe, 'auto')).toEqual(wechsel);
  expect(await tuer.fahrzeugAendern(id, { ...eingabe, mmsi: '211234560' }, 'motorboot')).toEqual(
    wechsel,
  );

  const geladen = await tuer.fahrzeugLaden(id);
  expect(geladen?.aktuell.werte['mmsi']).toBe('211234560');
  expect(geladen?.fahrzeug.artWechsel).toMatchObject([
    { von: 'motorboot', nach: 'auto', eintragNr: 2 },
    { von: 'auto', nach: 'motorboot', eintragNr: 3 },
  ]);
  // The history runs from newest to oldest, so entry 3 comes first. The first entry has nothing
  // before it and therefore no changes, which gives undefined.
  expect(geladen?.verlauf.map(({ aenderungen }) => aenderungen[0]?.neu)).toEqual([
    'Motorboot',
    'Auto',
    undefined,
  ]);
});

test('an identifier that exists already is asked about, however it is written', async () => {
  const tuer = neueTuer();
  await angelegt(tuer, 'auto', 'Kombi', { kennzeichen: 'HH-AB 123' });
  // The identifier is in `hin` here and comes back as `fin` of a car below, so the comparison has
  // to reach across fields.
  const boot = await angelegt(tuer, 'motorboot', 'Möwe', { hin: 'DE.XYZ1' });
  // 'hhab123 ' and 'HH-AB 123' both come down to HHAB123. The message quotes what the user typed,
  // while `kennungen` holds the reduced form.
  const doppelt = await tuer.fahrzeugAnlegen('auto', {
    bezeichnung: 'Neu',
    kennzeichen: 'hhab123 ',
  });
  expect(doppelt).toMatchObject({
    ok: false,
    fehler: { allgemein: 'Es gibt schon ein Fahrzeug mit der Kennung „hhab123“: „Kombi“.' },
    doppelt: [{ name: 'Kombi', artName: 'Auto', abgegeben: false, kennungen: ['HHAB123'] }],
  });
  expect(await tuer.fahrzeugListe()).toHaveLength(2);

  // A vehicle that was given away still counts as a match, because the objections are sought in
  // the list read with `alle: true`. The text then adds the date of the give-away.
  await tuer.fahrzeugAbgeben(boot, { datum: '2026-06-01', grund: 'verkauft' });
  const werte = { bezeichnung: 'Neu', kennzeichen: 'HH/AB 123', fin: 'DE-XYZ 1' };
  expect(tuer.kennungTrefferText(werte, await tuer.kennungTreffer(werte))).toBe(
    'Es gibt schon ein Fahrzeug mit der Kennung „DE-XYZ 1“: „Möwe“ (abgegeben am 01.06.2026).',
  );
  // With `trotzdem` no identifier is in question any more, but the other checks still run.
  expect((await tuer.fahrzeugAnlegen('auto', werte, { trotzdem: true })).ok).toBe(true);
});

test('a change asks only about identifiers that are new to the vehicle', async () => {
  const tuer = neueTuer();
  await angelegt(tuer, 'auto', 'Kombi', { kennzeichen: 'HH-A 1', fin: 'F1' });
  const zweites = await tuer.fahrzeugAnlegen(
    'auto',
    { bezeichnung: 'Zweitwagen', kennzeichen: 'HH-A 1' },
    { trotzdem: true },
  );
  const id = zweites.ok ? zweites.id : '';
  // The identifier moves from `kennzeichen` to `fin`. HHA1 belonged to this vehicle before, so it
  // is not new, and nobody is asked although the first car has it too.
  const verschoben = await tuer.fahrzeugAendern(id, { bezeichnung: 'Zweitwagen', fin: 'HHA1' });
  expect(verschoben).toMatchObject({ ok: true, geaendert: true });
  // Two identifiers match the first car, but HH-A 1 was already known to this vehicle. The
  // question is therefore about 'f-1' alone.
  const neue = { bezeichnung: 'Zweitwagen', kennzeichen: 'HH-A 1', fin: 'f-1' };
  expect(await tuer.fahrzeugAendern(id, neue)).toMatchObject({
    fehler: { allgemein: 'Es gibt schon ein Fahrzeug mit der Kennung „f-1“: „Kombi“.' },
  });
});

test('two changes at once get two numbers, and nobody loses a field', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'auto', 'Kombi', { marke: 'A' });
  const stand = (await tuer.fahrzeugLaden(id))?.aktuell.id ?? '';
  // Both forms were filled from entry 1. The first change writes entry 2 with `marke` B. The
  // second waits in the queue and then finds that its user changed only the name against entry 1,
  // so it lays just the name over entry 2 and keeps B. Without the queue both would read entry 1
  // as the newest and take number 2.
  await Promise.all([
    tuer.fahrzeugAendern(id, { bezeichnung: 'Kombi', marke: 'B' }, null, { stand }),
    tuer.fahrzeugAendern(id, { bezeichnung: 'Familienauto', marke: 'A' }, null, { stand }),
  ]);
  const geladen = await tuer.fahrzeugLaden(id);
  expect(geladen?.verlauf.map(({ eintrag }) => eintrag.nr)).toEqual([3, 2, 1]);
  expect(geladen?.aktuell.werte).toMatchObject({ bezeichnung: 'Familienauto', marke: 'B' });
});

test('a stale form is refused when the kind is another by now, or the merged values are unsound', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'motorboot', 'Möwe');
  const aktuell = async () => ({ stand: (await tuer.fahrzeugLaden(id))?.aktuell.id ?? '' });
  // Must be read before the change of kind, as it stands for a form that was opened while the
  // vehicle was still a boat.
  const alsBoot = await aktuell();
  await tuer.fahrzeugAendern(id, { bezeichnung: 'Möwe' }, 'auto');
  // Entry 2 is newer than the one shown and has 'motorboot' as `artVorher`, which differs from
  // today's 'auto'. The refusal comes before the values are checked, so no message about the MMSI
  // appears.
  expect(
    await tuer.fahrzeugAendern(id, { bezeichnung: 'Möwe', mmsi: '211000000' }, null, alsBoot),
  ).toEqual({
    ok: false,
    fehler: { allgemein: expect.stringContaining('inzwischen geändert') },
  });

  const alsAuto = await aktuell();
  await tuer.fahrzeugAendern(id, { bezeichnung: 'Möwe', antrieb: 'ohne' });
  // Sound for the form as it was filled, because 'ohne' was saved only afterwards. Laid over the
  // newer entry, the wish to pull a trailer meets a vehicle without a drive, and the second check
  // in `fahrzeugAendern` refuses it.
  const ziehen = { bezeichnung: 'Möwe', eignung: ['anhaenger_ziehen'] };
  expect(await tuer.fahrzeugAendern(id, ziehen, null, alsAuto)).toMatchObject({
    fehler: { eignung: expect.stringContaining('mit Antrieb') },
  });
});

test('list members without a box on this device stay at their place', async () => {
  const tuer = neueTuer();
  const auto = await angelegt(tuer, 'auto', 'Auto');
  const verkauft = await angelegt(tuer, 'lkw', 'Lkw');
  const fremd = await angelegt(tuer, 'transporter', 'Transporter');
  const zugfahrzeuge = [verkauft, auto, fremd];
  Fahrzeugarten.eignungAnlegen('ep-hier', 'Hundetauglich', false);
  Fahrzeugarten.eignungAnlegen('ep-fern', 'Mit Rampe', false);
  const id = await angelegt(tuer, 'anhaenger', 'Anhänger', {
    zugfahrzeuge,
    eignung: ['winter', 'ep-hier', 'ep-fern'],
  });
  // From here on two of the three towing vehicles and one suitability lose their box: one vehicle
  // is given away, one gets a kind unknown here, and 'ep-fern' drops out of the configuration.
  await tuer.fahrzeugAbgeben(verkauft, { datum: '2026-06-01', grund: 'verkauft' });
  const transporter = await tuer.speicher.holen('fahrzeuge', fremd);
  if (transporter) await tuer.speicher.speichern('fahrzeuge', { ...transporter, art: 'fa-fern' });
  Fahrzeugarten.konfigurieren({
    eignung: [{ id: 'ep-hier', name: 'Hundetauglich', vorgabe: false }],
  });

  // What the form sends back when the user touches nothing: just the members that had a box. Taken
  // literally, this would remove three others.
  const unveraendert = {
    bezeichnung: 'Anhänger',
    zugfahrzeuge: [auto],
    eignung: ['winter', 'ep-hier'],
  };
  expect(await tuer.fahrzeugAendern(id, unveraendert)).toMatchObject({ geaendert: false });

  // Unticks what can be seen. From [verkauft, auto, fremd] only `auto` goes, and the other two
  // keep their order.
  await tuer.fahrzeugAendern(id, {
    bezeichnung: 'Anhänger',
    zugfahrzeuge: [],
    eignung: ['winter'],
  });
  expect(await werteVon(tuer, id)).toMatchObject({
    zugfahrzeuge: [verkauft, fremd],
    eignung: ['winter', 'ep-fern'],
  });
  // The input does not mention `eignung`, so 'winter', which had a box, goes. 'ep-fern' had none
  // and survives even the change of kind.
  await tuer.fahrzeugAendern(id, { bezeichnung: 'Anhänger' }, 'motorboot');
  expect(await werteVon(tuer, id)).toMatchObject({
    zugfahrzeuge: [verkauft, fremd],
    eignung: ['ep-fern'],
  });
});

test('a vehicle of a kind unknown here can be renamed and keeps every other value', async () => {
  const tuer = neueTuer();
  Fahrzeugarten.anlegen('fa-quad', 'Quad', 'land');
  const id = await angelegt(tuer, 'fa-quad', 'Quad', { laenge: '2,1' });
  // Configuring without arguments drops the kind created above, while the stored vehicle still
  // refers to it.
  Fahrzeugarten.konfigurieren();
  await tuer.fahrzeugAendern(id, { bezeichnung: 'Grünes Quad' });
  expect(await werteVon(tuer, id)).toMatchObject({ bezeichnung: 'Grünes Quad', laenge: 2.1 });
});

test('vehicle lists take only what fits', async () => {
  const tuer = neueTuer();
  const auto = await angelegt(tuer, 'auto', 'Auto');
  const boot = await angelegt(tuer, 'beiboot', 'Dinghy');
  const trailer = await angelegt(tuer, 'bootstrailer', 'Trailer');
  const alt = await angelegt(tuer, 'lkw', 'Lkw');
  await tuer.fahrzeugAbgeben(alt, { datum: '2026-06-01', grund: 'verkauft' });
  // The trailer itself and the lorry that was given away are not offered, and each list takes only
  // vehicles that suit it.
  expect(await tuer.fahrzeugListenAuswahl(trailer)).toEqual({
    zugfahrzeuge: [{ wert: auto, label: 'Auto (Auto)' }],
    bootsliste: [{ wert: boot, label: 'Dinghy (Beiboot oder Dinghy)' }],
  });
  // Puts a single id into one list field and gives the message for that field, or undefined when
  // the vehicle fits.
  const meldung = async (feld: string, id: string) =>
    (await tuer.fahrzeugListenPruefen('bootstrailer', trailer, { [feld]: [id] }, null))[feld];
  expect(await meldung('zugfahrzeuge', auto)).toBeUndefined();
  expect(await meldung('zugfahrzeuge', trailer)).toBe(
    'Ein Fahrzeug kann nicht zu sich selbst gehören.',
  );
  expect(await meldung('zugfahrzeuge', 'fz-weg')).toBe(
    'Ein gewähltes Fahrzeug wurde nicht gefunden.',
  );
  expect(await meldung('zugfahrzeuge', alt)).toBe(
    '„Lkw“ ist abgegeben und steht nicht zur Auswahl.',
  );
  expect(await meldung('zugfahrzeuge', boot)).toBe(
    '„Dinghy“ kann keinen Anhänger ziehen. Gewählt werden Landfahrzeuge mit Antrieb.',
  );
  expect(await meldung('bootsliste', auto)).toBe('„Auto“ ist kein Boot.');
  // The same rule also has to hold on saving. `auto` is a new member compared with the stored
  // values, so `einwandAnderer` looks at it.
  const ergebnis = await tuer.fahrzeugAendern(trailer, { bezeichnung: 'T', bootsliste: [auto] });
  expect(ergebnis).toEqual({ ok: false, fehler: { bootsliste: '„Auto“ ist kein Boot.' } });
});

test('the history names other vehicles, and tells kinds that old entries did not record', async () => {
  const tuer = neueTuer();
  const boot = await angelegt(tuer, 'motorboot', 'Möwe');
  const id = await angelegt(tuer, 'bootstrailer', 'Trailer');
  await tuer.fahrzeugAendern(id, {
    bezeichnung: 'Trailer',
    bootsliste: [boot],
    hauptfahrzeugId: boot,
  });
  const [neueste] = (await tuer.fahrzeugLaden(id))?.verlauf ?? [];
  // The entry stores ids, but the history has to show the names of the vehicles.
  expect(neueste?.aenderungen.map(({ label, alt, neu }) => [label, alt, neu])).toEqual([
    ['Boote auf diesem Trailer', null, 'Möwe'],
    ['Gehört zu', null, 'Möwe'],
  ]);

  const [erster] = await tuer.speicher.wo('eintraege', 'fahrzeugId', boot);
  // Rebuilds an entry from a time when the kind was not recorded, by taking `art` out and saving
  // it under the same id.
  const { art: _, ...alterEintrag } = erster ?? { id: '', fahrzeugId: '' };
  await tuer.speicher.speichern('eintraege', alterEintrag as typeof erster & object);
  // The new entry notes the former kind as `artVorher`, so 'Motorboot' can still be told although
  // the older entry is silent about it.
  await tuer.fahrzeugAendern(boot, { bezeichnung: 'Möwe' }, 'jetski');
  const [wechsel] = (await tuer.fahrzeugLaden(boot))?.verlauf ?? [];
  expect(wechsel?.aenderungen.map(({ alt, neu }) => [alt, neu])).toEqual([['Motorboot', 'Jetski']]);
});

test('borrowed and given-away vehicles refuse changes before any value is looked at', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', id);
  if (fahrzeug)
    await tuer.speicher.speichern('fahrzeuge', { ...fahrzeug, geliehen: { freigabeId: 'fg-1' } });
  // The empty input lacks a name and would fail the check of values. That the message is about the
  // lending shows which check comes first.
  expect(await tuer.fahrzeugAendern(id, {})).toMatchObject({
    fehler: { allgemein: expect.stringContaining('ist geliehen') },
  });
  expect(await tuer.fahrzeugAendern('fz-weg', {})).toEqual({
    ok: false,
    fehler: { allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' },
  });
});

test('a new vehicle or a change of kind that cannot be written leaves no half behind', async () => {
  const speicher = new VollerSpeicher();
  const tuer = neueTuer(speicher);
  const id = await angelegt(tuer, 'auto', 'Kombi');
  // Leaves room for one record, while creating a vehicle and changing its kind each write two.
  // Saved one by one, the first would get in and the second would not.
  Object.assign(speicher, { voll: true, platzFuer: 1 });
  await expect(angelegt(tuer, 'auto', 'Zweiter')).rejects.toThrow('voll');
  expect([await speicher.anzahl('fahrzeuge'), await speicher.anzahl('eintraege')]).toEqual([1, 1]);
  // The kind is stored with the vehicle and its change in the entry. If just one of them were
  // written, vehicle and history would contradict each other.
  await expect(tuer.fahrzeugAendern(id, { bezeichnung: 'Kombi' }, 'lkw')).rejects.toThrow('voll');
  const geladen = await tuer.fahrzeugLaden(id);
  expect(geladen?.fahrzeug.art).toBe('auto');
  expect(geladen?.verlauf).toHaveLength(1);
});

test('the list holds the vehicles of the data room by name, never those without an entry', async () => {
  const tuer = neueTuer();
  for (const name of ['Boot 10', 'boot 2', 'Älter']) await angelegt(tuer, 'jetski', name);
  const basis = { art: 'auto', erstelltAm: '2026-01-01T00:00:00.000Z' };
  // Saved directly, because `fahrzeugAnlegen` writes a vehicle together with its first entry and
  // cannot produce this state.
  await tuer.speicher.speichern('fahrzeuge', { id: 'fz-leer', datenraumId: 'dr-1', ...basis });
  // New vehicles take the data room that is set at the time of saving, so 'Fremd' ends up in
  // another one than the list reads below.
  tuer.datenraumId = 'dr-2';
  await angelegt(tuer, 'jetski', 'Fremd');
  tuer.datenraumId = 'dr-1';
  const namen = (await tuer.fahrzeugListe()).map(({ aktuell }) => aktuell.werte['bezeichnung']);
  // The order ignores case, sorts Ä with A and compares numbers by value, so 2 comes before 10.
  expect(namen).toEqual(['Älter', 'boot 2', 'Boot 10']);
  expect(await tuer.fahrzeugLaden('fz-leer')).toBeNull();
});
