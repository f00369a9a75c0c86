/*
 * Checks that entries of a logbook keep their real order and duration when the clock of the device
 * jumps, by travel between zones or by the end of summer time. A test sets an instant in UTC,
 * makes entries through the shared door, moves the clock or the zone, and then compares status,
 * day list, responsible person or running hours. The zone lives in the environment of the process,
 * so it is shared state: a call of `zone` affects whatever reads local time after it, and its
 * place between the steps is part of the test.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { anBord } from '../../anwendung/beispiele/reise.ts';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { weltMinute } from '../../kern/regeln/zeit.ts';
import { stoppFragen } from '../../zaehler/regeln/motoren/index.ts';
import * as Baukasten from '../regeln/baukasten/index.ts';
import { artNamens, unterwegs } from './beispiele/logbuch.ts';

/**
 * Read while the module loads, before the first hook sets a zone; read any later, it would hold a
 * zone of the tests.
 */
const gewohnt = process.env['TZ'];

/** What the clock of the device follows from now on. */
const zone = (name: string | undefined) => {
  // Node takes up a new `TZ` at once, so the same instant reads differently from the next local
  // time on.
  process.env['TZ'] = name;
};

// Local times below are Berlin times unless a test switches: two hours ahead of UTC in June, one
// hour from 01:00Z on 25 October 2026.
beforeEach(() => zone('Europe/Berlin'));
afterEach(() => zone(gewohnt));

async function imBoot(zeitraum: Rohwerte = {}) {
  const t = await unterwegs({ fahrzeugArt: 'motorboot', ...zeitraum });
  await t.tuer.ablaufArten('motorboot', 'wasser');
  const ben = await anBord(t.tuer, t.id, 'Ben', { rolle: 'stellvertreter' });
  // Date and time are taken from the local clock at the moment of the call, not when the boat is
  // set up. After `zone('Europe/London')` at 12:10Z it therefore hands over 13:10.
  const wechseln = (personId: string, zeitHerkunft: string) => {
    const [abDatum, abZeit] = t.tuer.jetztLokal().split('T');
    return t.tuer.verantwortungWechseln(t.id, personId, { abDatum, abZeit, zeitHerkunft });
  };
  return { ...t, ben, wechseln };
}

// The instants rise while the clock falls: casting off and Ben's change are at 12:00Z (14:00 in
// Berlin), Anna's change at 12:10Z (13:10 in London), the note at 12:30Z and mooring at 12:45Z.
// Sorted by their text, the last three would come before casting off.
test('who casts off in Calais and sets the clock back an hour is under way, and can moor', async () => {
  const { ben, wechseln, ...t } = await imBoot();
  const status = () => t.tuer.fahrzeugStatus(t.fahrzeugId);
  t.uhr.stellen('2026-06-15T12:00Z');
  gelungen(await t.tipp('Ablegen'));
  gelungen(await wechseln(ben.personId, 'geraet'));
  zone('Europe/London');
  t.uhr.weiter({ minuten: 10 });
  // The clock now shows 13:10, so the start at 14:00 looks like the future, yet it has to count as
  // ten minutes past.
  expect(await status()).toMatchObject({ stand: { durch: 'Ablegen', seit: '2026-06-15T14:00' } });
  gelungen(await wechseln(t.personId, 'hand'));
  t.uhr.weiter({ minuten: 35 });
  gelungen(await t.tipp('Notiz', { zeit: '13:30' }));
  gelungen(await t.tipp('Anlegen'));
  // Reading again in the other zone proves that the result hangs on the stored entries and not on
  // where the device is now.
  for (const hier of ['Europe/London', 'Europe/Berlin']) {
    zone(hier);
    expect(await status()).toMatchObject({ stand: { durch: 'Anlegen', seit: '2026-06-15T13:45' } });
    const [tag] = await t.tage();
    expect(tag?.ereignisse.map(({ artName, zeit }) => `${zeit} ${artName}`)).toEqual([
      '14:00 Ablegen',
      '14:00 Wechsel des Verantwortlichen',
      '13:10 Wechsel des Verantwortlichen',
      '13:30 Notiz',
      '13:45 Anlegen',
    ]);
    // Ben's 14:00 is the greater text, but Anna's 13:10 is ten minutes later in fact.
    expect((await t.tuer.aktivitaetLaden(t.id))?.verantwortlichJetzt?.name).toBe('Anna');
  }
});

// The day begins at 09:00 in Athens, 06:00Z, and Ben takes over at 06:45Z. Read by the Berlin
// clock, 09:00 would be 07:00Z, after the change, and Ben would wrongly stand as the skipper of
// the morning.
test('who was skipper when a day began abroad is so in the logbook at home too', async () => {
  zone('Europe/Athens');
  const { ben, wechseln, ...t } = await imBoot({ vonDatum: '2026-06-15', vonZeit: '09:00' });
  t.uhr.stellen('2026-06-15T06:30Z');
  gelungen(await t.tipp('Ablegen'));
  t.uhr.weiter({ minuten: 15 });
  gelungen(await wechseln(ben.personId, 'geraet'));
  for (const hier of ['Europe/Athens', 'Europe/Berlin']) {
    zone(hier);
    const [tag] = await t.tage();
    expect(tag).toMatchObject({
      tagesbeginn: '2026-06-15T09:00',
      verantwortlicher: { name: 'Anna' },
    });
  }
});

test('a form that lay open means the time that it shows', async () => {
  const { ben, wechseln, ...t } = await imBoot();
  t.uhr.stellen('2026-06-15T10:00Z');
  const [datum, zeit] = t.tuer.jetztLokal().split('T');
  gelungen(await t.tipp('Ablegen'));
  t.uhr.weiter({ minuten: 10 });
  gelungen(await wechseln(ben.personId, 'geraet'));
  gelungen(await t.tipp('Anlegen'));
  // As long as a neighbouring zone is away.
  t.uhr.weiter({ minuten: 50 });
  const artId = await artNamens(t.tuer, 'Notiz');
  const abschnittId = gelungen(await t.tuer.heutigerTag(t.id)).abschnittId;
  const notiz = { artId, datum, zeit: '12:05' };
  // It is 13:00 by now, and the form still says 12:05 as a time from the device. The gap of 55
  // minutes must not pass for a clock in the next zone: 12:05 in London would be 65 minutes after
  // the start instead of 5.
  const { id } = gelungen(
    await t.tuer.ereignisAnlegen(abschnittId, notiz, { zeitHerkunft: 'geraet' }),
  );
  gelungen(
    await t.tuer.verantwortungWechseln(t.id, t.personId, {
      abDatum: datum,
      abZeit: '12:20',
      zeitHerkunft: 'geraet',
    }),
  );
  gelungen(await t.tipp('Notiz', { zeit: '12:30' }));
  gelungen(await t.tuer.ereignisAendern(id, { ...notiz, zeit: '12:07' }));
  const [tag] = await t.tage();
  // Minutes since 10:00Z: casting off, the corrected note, Ben's change and mooring together,
  // Anna's change at 12:20, the last note at 12:30. A wrong zone would show as a shift of 60.
  expect([
    zeit,
    ...(tag?.ereignisse ?? []).map(
      (zeile) => weltMinute(zeile.geschehen) - weltMinute('2026-06-15T10:00Z'),
    ),
  ]).toEqual(['12:00', 0, 7, 10, 10, 20, 30]);
});

// Casting off at 00:50Z reads 02:50 in summer time, mooring at 01:10Z reads 02:10 in winter time.
// Compared as text, the boat would still be under way and Ben still responsible.
test('in the doubled hour in October the later entry acts later', async () => {
  const { ben, wechseln, ...t } = await imBoot({ vonDatum: '2026-10-24', bisDatum: '2026-10-26' });
  t.uhr.stellen('2026-10-25T00:50Z');
  gelungen(await t.tipp('Ablegen'));
  gelungen(await wechseln(ben.personId, 'geraet'));
  t.uhr.weiter({ minuten: 20 });
  expect(t.tuer.jetztLokal()).toBe('2026-10-25T02:10');
  expect(await t.tuer.fahrzeugStatus(t.fahrzeugId)).toMatchObject({ stand: { durch: 'Ablegen' } });
  gelungen(await t.tipp('Anlegen'));
  expect(await t.tuer.fahrzeugStatus(t.fahrzeugId)).toMatchObject({ stand: { durch: 'Anlegen' } });
  gelungen(await wechseln(t.personId, 'geraet'));
  expect((await t.tuer.aktivitaetLaden(t.id))?.verantwortlichJetzt?.name).toBe('Anna');
});

// In both cases half an hour passes while the clock goes back by half an hour: from 02:50 to 02:20
// in October, from 14:00 to 13:30 in London. Hours computed from local texts would be negative
// instead of 0.5.
test.each([
  ['in the doubled hour', '2026-10-25T00:50Z', 'Europe/Berlin'],
  ['on a clock set back on the way', '2026-06-15T12:00Z', 'Europe/London'],
])('%s sails come down, and the engine stops when the boat has moored', async (_, beginn, dort) => {
  const tag = beginn.slice(0, 10);
  const segelboot = { fahrzeugArt: 'segelboot-monohull', vonDatum: tag, bisDatum: tag };
  const { tuer, uhr, id, fahrzeugId, ...t } = await unterwegs(segelboot);
  const einbauen = async (art: string) =>
    gelungen(await tuer.komponenteAnlegen(fahrzeugId, null, art, { bezeichnung: art })).id;
  const [segel, motor] = [await einbauen('segel'), await einbauen('motor')];
  await tuer.segelArtenSichern();
  await tuer.ablaufArten('segelboot-monohull', 'wasser');
  // The event must exist before its manoeuvre can start, and the procedure with the chosen sail
  // runs last, on the same id.
  const manoever = async (name: string) => {
    const ereignisId = gelungen(await t.tipp(name)).id;
    gelungen(await tuer.manoeverStarten(ereignisId, {}));
    return tuer.ereignisAblaufAusfuehren(ereignisId, { segelIds: [segel] });
  };

  uhr.stellen(beginn);
  gelungen(await t.tipp('Ablegen'));
  gelungen(await tuer.motorStart(motor));
  gelungen(await manoever('Segel setzen'));
  zone(dort);
  uhr.weiter({ minuten: 30 });
  gelungen(await manoever('Segel bergen'));
  const ankunft = gelungen(await t.tipp('Anlegen')).id;
  uhr.weiter({ minuten: 45 });

  expect((await tuer.segelStand(fahrzeugId))[segel]).toMatchObject({
    zustand: 'geborgen',
    stunden: 0.5,
  });
  expect((await tuer.fahrtarten(id))?.summen).toMatchObject({ segelStunden: 0.5 });
  const ereignisse = (await t.tage()).flatMap((einer) => einer.ereignisse);
  // Rows of another kind, such as changes of the responsible person, are dropped, and the type
  // narrows with them.
  const halte = ereignisse.flatMap((zeile) => (zeile.art === 'ereignis' ? zeile : []));
  expect(await tuer.reiseortFrage(id, halte)).toMatchObject({ ereignisId: ankunft });
  // Asked 45 minutes after mooring, the proposal has to point at the mooring. Stopping the engine
  // at that instant gives 0.5 hours; stopping it now would give 1.25.
  const [frage] = stoppFragen(await tuer.motorenListe(fahrzeugId), halte, 15, tuer.jetzt());
  expect(frage).toMatchObject({ stufe: 'vorschlag', minuten: 45, ereignisId: ankunft });
  const zeitpunkt = new Date(frage?.ms ?? 0).toISOString();
  expect(await tuer.motorStopp(motor, { zeitpunkt })).toMatchObject({ ok: true, stunden: 0.5 });
});

// On at 23:50Z, which is 01:50 on the 25th, and off at 01:20Z, which is 02:20 in winter time. The
// clock shows 30 minutes, but 90 have passed.
test('a heater that is switched off in the doubled hour has its full hours', async () => {
  const { tuer, uhr, fahrzeugId, tipp } = await unterwegs({
    vonDatum: '2026-10-25',
    bisDatum: '2026-10-25',
  });
  const heizung = { bezeichnung: 'Heizung', verbraucher: 'ja' };
  const verbraucherId = gelungen(
    await tuer.komponenteAnlegen(fahrzeugId, null, 'heizung', heizung),
  ).id;
  const schalten = async (bezeichnung: string, vorlage: string) => {
    gelungen(await tuer.ereignisartAnlegen({ bezeichnung, ...Baukasten.vorlage(vorlage) }));
    const { id } = gelungen(await tipp(bezeichnung));
    return tuer.ereignisAblaufAusfuehren(id, { verbraucherId });
  };
  uhr.stellen('2026-10-24T23:50Z');
  gelungen(await schalten('Heizung an', 'heizungAn'));
  uhr.weiter({ minuten: 90 });
  expect(await schalten('Heizung aus', 'heizungAus')).toMatchObject({ lauf: { stunden: 1.5 } });
});

// In London 14:45 has to stay Berlin time, 12:45Z, as by the local clock it would still lie ahead.
// In October 02:15 has to be the second one, 01:15Z; the first, 00:15Z, would put mooring before
// casting off at 00:50Z.
test.each([
  ['abroad', '2026-06-15T12:50Z', 'Europe/London', '14:45'],
  ['in the doubled hour', '2026-10-25T01:20Z', 'Europe/Berlin', '02:15'],
])(
  'a time that is corrected %s is meant by the clock that it shows',
  async (_, spaet, dort, neu) => {
    const tag = spaet.slice(0, 10);
    const { ben, wechseln, ...t } = await imBoot({ vonDatum: tag, bisDatum: tag });
    const durch = async () => {
      const status = gelungen(await t.tuer.fahrzeugStatus(t.fahrzeugId));
      return status.hatStatus && status.stand.durch;
    };
    t.uhr.stellen(spaet);
    t.uhr.weiter({ minuten: -30 });
    gelungen(await t.tipp('Ablegen'));
    t.uhr.weiter({ minuten: 20 });
    const { id } = gelungen(await t.tipp('Anlegen'));
    gelungen(await wechseln(ben.personId, 'geraet'));
    zone(dort);
    t.uhr.weiter({ minuten: 10 });

    gelungen(await t.korrigieren(id, { zeit: neu }));
    expect(await durch()).toBe('Anlegen');
    const wechsel = (await t.tuer.aktivitaetLaden(t.id))?.verantwortung.at(-1)?.id ?? '';
    gelungen(await t.tuer.wechselAendern(wechsel, { abDatum: tag, abZeit: neu }));
    expect((await t.tuer.aktivitaetLaden(t.id))?.verantwortlichJetzt?.name).toBe('Ben');
  },
);

// The note of 15:00 in Athens is the instant that Berlin calls 14:00. Typing 14:00 is nevertheless
// a correction by an hour, to 11:00Z, and no mere other reading of the same moment.
test('a time is corrected by the clock of its place also at home, and by a whole hour', async () => {
  zone('Europe/Athens');
  const t = await unterwegs();
  t.uhr.stellen('2026-06-15T12:00Z');
  const { id } = gelungen(await t.tipp('Notiz'));
  zone('Europe/Berlin');
  t.uhr.weiter({ stunden: 5 });
  gelungen(await t.korrigieren(id, { zeit: '14:00' }));
  const [tag] = await t.tage();
  expect(tag?.ereignisse).toMatchObject([{ zeit: '14:00', geschehen: '2026-06-15T14:00+03:00' }]);
});

// At 01:05Z the clock shows 02:05, so 02:50 looks like the future. It also occurred 15 minutes
// ago, before the clock went back, and that is the one meant.
test('what was before the clock went back can still be entered, and its text be changed', async () => {
  const t = await unterwegs({ vonDatum: '2026-10-25', bisDatum: '2026-10-25' });
  t.uhr.stellen('2026-10-25T01:05Z');
  const notiz = gelungen(await t.tipp('Notiz', { zeit: '02:50' }));
  expect(notiz.datum).toBe('2026-10-25');
  expect((await t.geladen(notiz.id)).aktuell.werte.nachgetragen).toBe('ja');
  gelungen(await t.korrigieren(notiz.id, { text: 'Nebel' }));
  const eingabe = { ...(await t.geladen(notiz.id)).aktuell.werte, zeit: '02:40' };
  gelungen(await t.tuer.ereignisAnlegen(notiz.abschnittId, eingabe, { nachtragen: true }));
});

test('in the doubled hour an entry is of now, and a time that is typed is of the last minutes', async () => {
  const t = await unterwegs({
    fahrzeugArt: 'motorboot',
    vonDatum: '2026-10-25',
    bisDatum: '2026-10-25',
  });
  await t.tuer.ablaufArten('motorboot', 'wasser');
  t.uhr.stellen('2026-10-25T00:50Z');
  gelungen(await t.tipp('Ablegen'));
  t.uhr.stellen('2026-10-25T01:30Z');
  const notiz = gelungen(await t.tipp('Notiz'));
  expect((await t.geladen(notiz.id)).aktuell.werte.nachgetragen).toBe('nein');
  expect(await t.tipp('Ablegen')).toMatchObject({ gesperrt: true });
  // At 02:30 in winter time, 02:10 is 20 minutes ago, 01:10Z. The earlier 02:10, 00:10Z, lies
  // before casting off and would leave the boat under way.
  gelungen(await t.tipp('Anlegen', { zeit: '02:10' }));
  expect(await t.tuer.fahrzeugStatus(t.fahrzeugId)).toMatchObject({ stand: { durch: 'Anlegen' } });
});

test('what is entered at home about a day abroad is meant by the clock of that day', async () => {
  const { ben, wechseln, ...t } = await imBoot({ vonDatum: '2026-06-15', vonZeit: '09:00' });
  zone('Europe/Athens');
  t.uhr.stellen('2026-06-15T06:30Z');
  gelungen(await t.tipp('Ablegen'));
  t.uhr.weiter({ minuten: 15 });
  gelungen(await wechseln(ben.personId, 'geraet'));
  t.uhr.stellen('2026-06-15T14:00Z');
  gelungen(await t.tipp('Anlegen'));
  zone('Europe/Berlin');
  t.uhr.weiter({ minuten: 10 });
  const artId = await artNamens(t.tuer, 'Notiz');
  const nachtragen = async (zeit: string) =>
    t.tuer.ereignisAnlegen(
      await t.heute(),
      { artId, datum: '2026-06-15', zeit },
      { nachtragen: true },
    );
  // By the clock here it is ten past four.
  gelungen(await nachtragen('16:50'));
  // 17:15 in Athens is 14:15Z, five minutes ahead of now, so it is refused, while 16:50 was 20
  // minutes ago.
  expect((await nachtragen('17:15')).ok).toBe(false);
  t.uhr.weiter({ stunden: 6 });
  gelungen(await t.tipp('Anker werfen', { zeit: '15:00' }));
  // 16:30 in Athens is 13:30Z, before mooring at 14:00Z. By the Berlin clock it would be 14:30Z
  // and would displace the mooring as the latest status.
  gelungen(await t.tipp('Anker lichten', { zeit: '16:30' }));
  expect(await t.tuer.fahrzeugStatus(t.fahrzeugId)).toMatchObject({ stand: { durch: 'Anlegen' } });
  const [tag] = await t.tage();
  expect(tag?.ereignisse.map(({ artName, zeit }) => `${zeit} ${artName}`)).toEqual([
    '09:30 Ablegen',
    '09:45 Wechsel des Verantwortlichen',
    '15:00 Anker werfen',
    '16:30 Anker lichten',
    '16:50 Notiz',
    '17:00 Anlegen',
  ]);
  expect((await t.tuer.aktivitaetLaden(t.id))?.verantwortlichJetzt?.name).toBe('Ben');
});

test('who casts off before the plan is under way, and changes helm and skipper at the moment of the tap', async () => {
  const { ben, wechseln, ...t } = await imBoot({ vonDatum: '2026-06-15', vonZeit: '09:00' });
  // The status is read from the single activity and from the list, as both have to agree.
  const status = async () => [
    (await t.tuer.aktivitaetLaden(t.id))?.status,
    ...(await t.tuer.aktivitaetenListe()).map((eine) => eine.status),
  ];
  t.uhr.stellen('2026-06-15T05:30Z');
  expect(await status()).toEqual(['geplant', 'geplant']);
  gelungen(await t.tipp('Ablegen'));
  expect(await status()).toEqual(['laeuft', 'laeuft']);
  for (const [neuer, zeit] of [
    [ben.personId, '08:00'],
    [t.personId, '08:30'],
  ] as const) {
    // Both changes, at 08:00 and 08:30, lie before the planned 09:00. The first record therefore
    // has to start with casting off at 07:30, or it would come after them.
    t.uhr.weiter({ minuten: 30 });
    gelungen(await wechseln(neuer, 'geraet'));
    const { verantwortung, verantwortlichJetzt } = (await t.tuer.aktivitaetLaden(t.id)) ?? {};
    expect(verantwortlichJetzt).toMatchObject({ personId: neuer, ab: `2026-06-15T${zeit}` });
    expect(verantwortung?.[0]?.ab).toBe('2026-06-15T07:30');
  }
});
