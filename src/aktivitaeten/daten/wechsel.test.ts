/*
 * Tests who is in the crew, who is responsible and who is at the helm of a trip, and how these
 * change over time. Most tests use a trip that has been running since 08:00 on 15 June 2026, with
 * the clock at noon: Anna is responsible, Ben is deputy and Cleo is crew. Changes are entered
 * through the data layer and the activity is loaded again, so the results show what was worked out
 * from the stored records. The tests of trips that are moved replace this setup with a later trip
 * and a clock of their own, since the order of entry matters there.
 */
import { beforeEach, expect, test } from 'vitest';
import { anBord, laufendeReise, type Reise } from '../../anwendung/beispiele/reise.ts';
import { gelungen, neuePerson, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neuerVerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { AktivitaetGeladen } from '../regeln/geladen.ts';

let tuer: Daten;
let reise: Reise;
let ben: { personId: string; besatzungId: string };
let cleo: typeof ben;

/**
 * A position as a device reports it. The accuracy of 7.6 is expected as 8 further down.
 */
const FIX = { breite: 54.5, laenge: 10.25, genauigkeit: 7.6 };

beforeEach(async () => {
  tuer = neueTuer();
  reise = await laufendeReise(tuer, { vonZeit: '08:00' });
  ben = await anBord(tuer, reise.id, 'Ben', { rolle: 'stellvertreter' });
  cleo = await anBord(tuer, reise.id, 'Cleo');
});

const um = (abZeit: string, mehr = {}) => ({ abDatum: '2026-06-15', abZeit, ...mehr });
const laden = async () => (await tuer.aktivitaetLaden(reise.id)) as AktivitaetGeladen;
/**
 * An empty text stands for success, so one comparison covers both outcomes.
 */
const meldung = (ergebnis: Ergebnis) => (ergebnis.ok ? '' : Object.values(ergebnis.fehler).join());
const skipper = (personId: string, zeit: string, mehr = {}) =>
  tuer.verantwortungWechseln(reise.id, personId, um(zeit, mehr));
const ruder = (personId: string, zeit: string) =>
  tuer.rudergaengerWechseln(reise.id, personId, um(zeit));

test('a person is in the crew once, also after leaving and with two taps at once', async () => {
  // Leaving marks the membership as removed and does not delete it, which is why the same record
  // can come back below.
  await tuer.besatzungAendern(cleo.besatzungId, { rolle: 'crew', entfernt: 'ja' });
  expect((await laden()).entfernte).toMatchObject([{ person: { name: 'Cleo' } }]);
  const dazu = (personId: string) =>
    tuer.besatzungHinzufuegen(reise.id, personId, { rolle: 'crew' });
  // Cleo gets her old `besatzungId` again and no second membership.
  expect(await dazu(cleo.personId)).toMatchObject({ ok: true, id: cleo.besatzungId });
  const dirk = await neuePerson(tuer, 'Dirk');
  // Sent without waiting in between: the second call has to see the member that the first one
  // wrote, or Dirk would be listed twice.
  const beide = await Promise.all([dazu(dirk), dazu(dirk)]);
  expect(beide.map(meldung)).toEqual(['', 'Diese Person ist schon dabei.']);
  // Anna, Ben, Cleo and Dirk, each once.
  expect((await laden()).besatzung).toHaveLength(4);
});

// Adding and changing refuse the same input with the same words, so the test runs both against
// each row.
test.each([
  [{}, 'Bitte wählen: Stellvertreter oder Crew.'],
  [
    { rolle: 'verantwortlich' },
    'Die verantwortliche Person wird über „Verantwortlicher Wechsel“ bestimmt.',
  ],
  [
    { rolle: 'crew', dabeiVonDatum: '2026-06-15', dabeiBisDatum: '2026-06-14' },
    'Das Ende liegt vor dem Beginn.',
  ],
])('a member with %o is refused', async (roh, text) => {
  const dirk = await neuePerson(tuer, 'Dirk');
  expect(meldung(await tuer.besatzungHinzufuegen(reise.id, dirk, roh))).toBe(text);
  expect(meldung(await tuer.besatzungAendern(cleo.besatzungId, roh))).toBe(text);
});

test('who is responsible last stays a deputy on board, however the two changes race', async () => {
  // Either change would be valid by itself; together they would leave the trip with a responsible
  // person who is no longer on board. The handover is sent first and wins, so the removal has to
  // be refused on the new state.
  const [wechsel, abgang] = await Promise.all([
    skipper(ben.personId, '10:00'),
    tuer.besatzungAendern(ben.besatzungId, { rolle: 'stellvertreter', entfernt: 'ja' }),
  ]);
  expect([wechsel.ok, meldung(abgang)]).toEqual([true, expect.stringContaining('zuletzt als')]);
  // Staying on board is not enough: as mere crew Ben could not be responsible, so the lower role
  // is refused too.
  expect(await tuer.besatzungAendern(ben.besatzungId, { rolle: 'crew' })).toMatchObject({
    ok: false,
  });
  // Anna has handed over and may leave. Her role `verantwortlich` is accepted here because she
  // already has it, while giving it to somebody else is refused.
  const anna = (await laden()).besatzung[0]?.besatzung.id ?? '';
  gelungen(await tuer.besatzungAendern(anna, { rolle: 'verantwortlich', entfernt: 'ja' }));
});

test('the responsibility goes to another deputy, after the last change', async () => {
  const zuFrueh = 'Der Wechsel muss nach dem letzten Wechsel liegen (15.06.2026, 08:00 Uhr).';
  // 07:00 would also be too early, but the role is checked first and its message is the one shown.
  expect(meldung(await skipper(cleo.personId, '07:00'))).toContain('wer als Skipper oder Stellv');
  // A change at the very minute of the last one counts as too early. The moment is checked before
  // the person, so one minute later the answer is a different one.
  expect(meldung(await skipper(reise.personId, '08:00'))).toBe(zuFrueh);
  expect(meldung(await skipper(reise.personId, '08:01'))).toBe(
    'Diese Person ist schon verantwortlich.',
  );
  expect(meldung(await skipper(ben.personId, ''))).toBe('Bitte die Uhrzeit des Wechsels angeben.');
  // A cancelled trip takes neither a change of responsibility nor one of the helm, even at a
  // moment that would otherwise be valid.
  await tuer.aktivitaetStornieren(reise.id);
  expect(meldung(await skipper(ben.personId, '08:01'))).toContain('ist storniert');
  expect(meldung(await ruder(ben.personId, '08:01'))).toContain('ist storniert');
});

// The clock stands at 12:00. The device position is used when the time comes from the device too;
// at 11:55 with a time of other origin there is none. Six minutes back, at 11:54, the change
// counts as entered later, five minutes back it does not. Coordinates typed in count as `hand`,
// with a comma as decimal sign allowed, unless they equal the device position as in the last row.
test.each([
  [
    '12:00',
    { zeitHerkunft: 'geraet' },
    { breite: 54.5, positionQuelle: 'gps', positionGenauigkeit: 8 },
  ],
  ['11:55', { zeitHerkunft: 'egal' }, {}],
  [
    '11:54',
    { breite: '48,5', laenge: '2' },
    { breite: 48.5, positionQuelle: 'hand', nachgetragenAm: expect.any(String) },
  ],
  [
    '12:30',
    { breite: '54,5', laenge: '10,25' },
    { breite: 54.5, positionQuelle: 'gps', positionGenauigkeit: 8 },
  ],
])('a change at %s with %o', async (zeit, roh, erwartet) => {
  // The device position is offered in each row, so a missing one in the result was left out on
  // purpose.
  const { verantwortungId } = gelungen(
    await skipper(ben.personId, zeit, { position: FIX, ...roh }),
  );
  const satz = await tuer.speicher.holen('verantwortung', verantwortungId);
  const { breite, positionQuelle, positionGenauigkeit, nachgetragenAm } = satz ?? {};
  // `toEqual` passes over undefined fields, so an empty expectation means that none of the four
  // was stored.
  expect({ breite, positionQuelle, positionGenauigkeit, nachgetragenAm }).toEqual(erwartet);
  // The finding on the new person is stored with the change itself.
  expect(satz?.pruefung).toMatchObject({ name: 'Ben', ergebnis: 'unklar' });
});

test('a correction in the logbook moves a change, and the next one is held against that', async () => {
  const { verantwortungId } = gelungen(
    await skipper(ben.personId, '11:58', { zeitHerkunft: 'geraet' }),
  );
  // Written straight into the history, as number 1 for this change, because the correction comes
  // from the logbook and not from the form for changes.
  const korrektur = neuerVerlaufEintrag('verantwortung', verantwortungId, 1, um('09:00'), null, '');
  await tuer.speicher.speichern('verlaeufe', korrektur);
  // The corrected moment counts from now on, the one first entered stays readable, and the time no
  // longer passes as one from the device.
  expect((await laden()).verantwortlichJetzt).toMatchObject({
    ab: '2026-06-15T09:00',
    abUrspruenglich: '2026-06-15T11:58',
    zeitHerkunft: 'hand',
    geaendert: true,
  });
  // 09:30 lies before the original 11:58 but after the corrected 09:00, so it is accepted only if
  // the correction is what counts.
  gelungen(await skipper(reise.personId, '09:30'));
  // Possible because Anna has taken over again; as the one last responsible Ben would be refused.
  gelungen(await tuer.besatzungAendern(ben.besatzungId, { rolle: 'crew' }));
});

test('until a trip begins, its first skipper can be put right', async () => {
  const uhr = new Uhr();
  tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  reise = await laufendeReise(tuer, { vonDatum: '2026-07-01', bisDatum: '2026-07-02' });
  ben = await anBord(tuer, reise.id, 'Ben', { rolle: 'stellvertreter' });
  const amAnfang = (personId: string, abZeit = '00:00') => {
    // Several choices fall on the same moment, the start of the trip. A second between them gives
    // each its own time of entry.
    uhr.weiter({ sekunden: 1 });
    return tuer.verantwortungWechseln(reise.id, personId, { abDatum: '2026-07-01', abZeit });
  };
  gelungen(await amAnfang(ben.personId));
  // The earlier choice stays in the list, and the later one for the same moment counts. Whoever
  // begins the trip is also taken as the first at the helm.
  expect(await laden()).toMatchObject({
    verantwortlichJetzt: { name: 'Ben' },
    rudergaengerStart: { name: 'Ben' },
    verantwortung: [{ name: 'Anna' }, { name: 'Ben' }],
  });
  expect(meldung(await amAnfang(ben.personId))).toBe('Diese Person ist schon verantwortlich.');
  // Going back to Anna works as well, although she was replaced at this same moment before.
  gelungen(await amAnfang(reise.personId));
  expect((await laden()).verantwortlichJetzt?.name).toBe('Anna');

  // Whatever becomes of the plan before and after that.
  const planen = async (plan: object) => {
    uhr.weiter({ sekunden: 1 });
    const { werte } = (await laden()).aktuell;
    gelungen(await tuer.aktivitaetAendern(reise.id, { ...werte, ...plan }));
  };
  // The start moves to 10:00 and Ben is chosen for that time; then it moves forward to 09:12, and
  // his choice has to move with it or Anna would lead for the first 48 minutes.
  await planen({ vonZeit: '10:00' });
  gelungen(await amAnfang(ben.personId, '10:00'));
  await planen({ vonZeit: '09:12' });
  expect((await laden()).verantwortlichJetzt).toMatchObject({
    name: 'Ben',
    ab: '2026-07-01T09:12',
  });
});

test('a trip that is moved keeps whoever was to begin it, and takes the plans of its crew along', async () => {
  const uhr = new Uhr();
  tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  const plan = { vonDatum: '2026-07-01', vonZeit: '10:00', bisDatum: '2026-07-09' };
  reise = await laufendeReise(tuer, plan);
  ben = await anBord(tuer, reise.id, 'Ben', { rolle: 'stellvertreter' });
  cleo = await anBord(tuer, reise.id, 'Cleo', {
    rolle: 'stellvertreter',
    dabeiVonDatum: '2026-07-03',
    dabeiBisDatum: '2026-07-05',
  });
  // Ben replaces Anna at the start, Cleo takes over on 4 July and Anna on 5 July. That gives two
  // entries for the start and two real handovers.
  for (const [personId, abDatum] of [
    [ben.personId, '2026-07-01'],
    [cleo.personId, '2026-07-04'],
    [reise.personId, '2026-07-05'],
  ] as const) {
    uhr.weiter({ sekunden: 1 });
    gelungen(await tuer.verantwortungWechseln(reise.id, personId, { abDatum, abZeit: '10:00' }));
  }
  // Read once before both moves, so dates and times not named in a move are those of the first
  // plan.
  const { werte } = (await laden()).aktuell;
  // The second step counts from the first: from 3 July three days back is 30 June. The shift is
  // relative, while the start is set as a date.
  for (const [tage, monat] of [
    [2, '07-03'],
    [-3, '06-30'],
  ] as const) {
    const verschoben = { vonDatum: `2026-${monat}`, bisDatum: '2026-07-15' };
    gelungen(await tuer.aktivitaetAendern(reise.id, { ...werte, ...verschoben }));
    // Changing the plan alone does not move the crew's dates; this second call does, along with
    // the handovers.
    await tuer.besatzungVerschieben(reise.id, tage);
    const a = await laden();
    expect(a.verantwortlichJetzt).toMatchObject({ name: 'Ben', ab: `2026-${monat}T10:00` });
    // Cleo's handover goes from 4 to 6 July and then back to 3 July, Anna's stays one day behind
    // it.
    const dritter =
      monat === '07-03'
        ? ['2026-07-06T10:00', '2026-07-07T10:00']
        : ['2026-07-03T10:00', '2026-07-04T10:00'];
    // The first two entries belong to the start, Anna and Ben, and are covered by the check above.
    expect(a.verantwortung.slice(2).map(({ ab }) => ab)).toEqual(dritter);
    expect(a.besatzung.find(({ person }) => person.name === 'Cleo')?.aktuell.werte).toMatchObject(
      monat === '07-03' ? { dabeiVonDatum: '2026-07-05' } : { dabeiVonDatum: '2026-07-02' },
    );
  }
});

// The number is by how many days the crew is moved along, 0 meaning not at all. The two moments
// are those of the start and of the handover to Ben. A later start without the crew leaves both
// where they were; an earlier one takes the entries for the start along but not the handover.
test.each([
  ['a week later with its crew', { vonDatum: '2026-07-08' }, 7, ['07-08T10:00', '07-11T10:00']],
  ['to the day of the handover', { vonDatum: '2026-07-04' }, 3, ['07-04T10:00', '07-07T10:00']],
  ['a week later without it', { vonDatum: '2026-07-08' }, 0, ['07-01T10:00', '07-04T10:00']],
  [
    'past the handover on its day',
    { vonDatum: '2026-07-04', vonZeit: '10:30' },
    0,
    ['07-01T10:00', '07-04T10:00'],
  ],
  ['to an earlier day', { vonDatum: '2026-06-28' }, 0, ['06-28T10:00', '07-04T10:00']],
])('a trip that is moved %s is begun by its first skipper', async (_, plan, tage, erwartet) => {
  const uhr = new Uhr();
  tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  const bisher = { vonDatum: '2026-07-01', vonZeit: '10:00', bisDatum: '2026-07-18' };
  reise = await laufendeReise(tuer, bisher);
  const stellvertreter = { rolle: 'stellvertreter' };
  ben = await anBord(tuer, reise.id, 'Ben', stellvertreter);
  cleo = await anBord(tuer, reise.id, 'Cleo', stellvertreter);
  const wechsel = async (personId: string, abDatum: string) => {
    uhr.weiter({ sekunden: 1 });
    gelungen(await tuer.verantwortungWechseln(reise.id, personId, { abDatum, abZeit: '10:00' }));
  };
  // Cleo replaces Anna before the trip, and hands over to Ben on its fourth day.
  await wechsel(cleo.personId, '2026-07-01');
  await wechsel(ben.personId, '2026-07-04');
  const verschieben = async (neu: object, um: number) => {
    // Gives the change of plan a later time of entry than the handovers before it.
    uhr.weiter({ sekunden: 1 });
    const { werte } = (await laden()).aktuell;
    gelungen(await tuer.aktivitaetAendern(reise.id, { ...werte, ...neu }));
    // Skipped for 0, and also for the negated 0 when the trip is moved back.
    if (um) await tuer.besatzungVerschieben(reise.id, um);
    // Cuts off the year, so that name and moment can be compared in one short text.
    return (await laden()).verantwortung.map(({ name, ab }) => `${name} ${ab.slice(5)}`);
  };
  const [anfang, uebergabe] = erwartet;
  // Anna stays listed before Cleo at the same moment. If their order turned, Anna would begin the
  // trip instead of her replacement.
  expect(await verschieben(plan, tage)).toEqual([
    `Anna ${anfang}`,
    `Cleo ${anfang}`,
    `Ben ${uebergabe}`,
  ]);
  // Moving the trip back has to restore the first state exactly, whatever the way there was.
  expect(await verschieben(bisher, -tage)).toEqual([
    'Anna 07-01T10:00',
    'Cleo 07-01T10:00',
    'Ben 07-04T10:00',
  ]);
});

test.each([
  ['past', '08'],
  ['to', '04'],
])(
  'who is chosen for the start of a trip that was moved %s a handover leads from then on',
  async (_, tag) => {
    const uhr = new Uhr();
    tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
    // Without a `vonZeit` the trip begins at 00:00, the time used for the handovers here.
    reise = await laufendeReise(tuer, { vonDatum: '2026-07-01', bisDatum: '2026-07-18' });
    ben = await anBord(tuer, reise.id, 'Ben', { rolle: 'stellvertreter' });
    cleo = await anBord(tuer, reise.id, 'Cleo', { rolle: 'stellvertreter' });
    const wechsel = async (personId: string, abDatum: string) => {
      uhr.weiter({ sekunden: 1 });
      gelungen(await tuer.verantwortungWechseln(reise.id, personId, { abDatum, abZeit: '00:00' }));
      return (await laden()).verantwortung.map(({ name, ab }) => `${name} ${ab.slice(8, 10)}`);
    };
    await wechsel(ben.personId, '2026-07-04');
    uhr.weiter({ sekunden: 1 });
    const { werte } = (await laden()).aktuell;
    // The crew is not moved along, so Ben's handover stays on 4 July: before the new start on the
    // 8th, or exactly on it.
    gelungen(await tuer.aktivitaetAendern(reise.id, { ...werte, vonDatum: `2026-07-${tag}` }));
    // Cleo comes last in both cases. On the 4th she shares the moment with Ben, and the later
    // entry decides.
    expect(await wechsel(cleo.personId, `2026-07-${tag}`)).toEqual([
      'Anna 01',
      'Ben 04',
      `Cleo ${tag}`,
    ]);
    // A wrong choice is put right until then.
    expect(await wechsel(reise.personId, `2026-07-${tag}`)).toContain(`Anna ${tag}`);
  },
);

test('a running trip whose start is put right keeps who has begun it', async () => {
  gelungen(await skipper(ben.personId, '09:00'));
  const { werte } = (await laden()).aktuell;
  // The new start lies after Ben's handover at 09:00. Because the trip is under way, Anna's entry
  // stays at 08:00 and Ben stays responsible.
  gelungen(await tuer.aktivitaetAendern(reise.id, { ...werte, vonZeit: '10:00' }));
  expect(await laden()).toMatchObject({
    verantwortlichJetzt: { name: 'Ben' },
    verantwortung: [{ name: 'Anna', ab: '2026-06-15T08:00' }, { name: 'Ben' }],
  });
});

test('who was taken off the list stands at the helm no longer', async () => {
  gelungen(await ruder(cleo.personId, '10:00'));
  expect((await laden()).rudergaengerJetzt?.name).toBe('Cleo');
  gelungen(await tuer.besatzungAendern(cleo.besatzungId, { rolle: 'crew', entfernt: 'ja' }));
  // The helm becomes empty and does not fall back to whoever had it before.
  expect((await laden()).rudergaengerJetzt).toBeNull();
  // Her name is still listed here, since she did take part in the trip.
  expect((await tuer.rizirevovLaden(reise.id))?.besatzung.map(({ name }) => name)).toContain(
    'Cleo',
  );
});

test('of changes at once none is lost, and none is made twice', async () => {
  // None waits for another. The two handovers to Ben differ by a minute, so the second has to be
  // refused because he is already responsible, not because of its time.
  const antworten = await Promise.all([
    ruder(ben.personId, '09:00'),
    ruder(cleo.personId, '10:00'),
    skipper(ben.personId, '11:00'),
    skipper(ben.personId, '11:01'),
  ]);
  expect(antworten.map(({ ok }) => ok)).toEqual([true, true, true, false]);
  // The helm runs from Anna at 08:00 to Ben at 09:00 and Cleo at 10:00, until the clock's noon:
  // 60, 60 and 120 minutes, the longest first. Had one change been lost, a name would be missing.
  // The handover at 11:00 leaves the helm alone.
  expect(await tuer.rudergaengerZeiten(reise.id)).toMatchObject([
    { name: 'Cleo', minuten: 120 },
    { name: 'Anna', minuten: 60 },
    { name: 'Ben', minuten: 60 },
  ]);
});

test('the helm goes to somebody else who is on board then, on the water only', async () => {
  // Cleo is in the crew but comes on board a day later, so she cannot take the helm on the 15th.
  await tuer.besatzungAendern(cleo.besatzungId, { rolle: 'crew', dabeiVonDatum: '2026-06-16' });
  expect(meldung(await ruder(cleo.personId, '10:00'))).toContain('Ans Ruder kann nur');
  // Nobody has been put at the helm yet; Anna counts as standing there because she began the trip
  // as the responsible person.
  expect(meldung(await ruder(reise.personId, '10:00'))).toBe('Diese Person steht schon am Ruder.');
  expect(await ruder(ben.personId, '10:00')).toMatchObject({
    name: 'Ben',
    vorher: { name: 'Anna' },
  });
  // Anna is no longer at the helm, so it is the moment that is refused here: it equals that of the
  // last change.
  expect(meldung(await ruder(reise.personId, '10:00'))).toContain('(15.06.2026, 10:00 Uhr)');
  reise = await laufendeReise(tuer, { fahrzeugArt: 'auto' });
  expect(meldung(await ruder(reise.personId, '10:00'))).toContain('nur bei Wasserfahrzeugen');
});

test('both changes are written together, or none', async () => {
  const beide = (ruderPersonId: string) =>
    tuer.verantwortlicherWechsel(
      reise.id,
      um('12:00', { skipperPersonId: ben.personId, ruderPersonId }),
    );
  // The count of changes in storage shows whether anything was written at all, which the refusal
  // alone would not prove.
  const vorher = tuer.speicher.aenderungen;
  // Ben as skipper would be valid, but Anna is already at the helm. The refusal of one half has to
  // stop the other.
  expect(await beide(reise.personId)).toEqual({
    ok: false,
    fehler: { ruderPersonId: 'Diese Person steht schon am Ruder.' },
  });
  expect(tuer.speicher.aenderungen).toBe(vorher);
  gelungen(await beide(cleo.personId));
  expect(await laden()).toMatchObject({
    verantwortlichJetzt: { name: 'Ben' },
    rudergaengerJetzt: { name: 'Cleo' },
  });
});

test.each([['kaputt'], [{}], [[null, { ab: 7 }]]])(
  'a trip opens and takes a change with %j from a file as its changes of the helm',
  async (wechsel) => {
    // The changes of the helm are kept in a settings document named after the trip. It is written
    // directly here to get content in that the method for changes would not produce: a text, an
    // object, and a list with broken entries.
    await tuer.speicher.speichern('einstellungen', { id: `ruder-${reise.id}`, wechsel });
    gelungen(await ruder(cleo.personId, '09:00'));
    // Only the new change is left; the unusable entries are dropped and do not stop the trip from
    // opening.
    expect((await laden()).rudergaenger).toMatchObject([{ name: 'Cleo' }]);
  },
);

test('a correction without a moment leaves the change where it was', async () => {
  const { verantwortungId: id } = gelungen(await skipper(ben.personId, '09:00'));
  // Holds a note and no moment, so date and time still have to come from the change itself, while
  // the note is taken from the correction.
  const korrektur = neuerVerlaufEintrag('verantwortung', id, 1, { notiz: 'Nebel' }, null, '');
  await tuer.speicher.speichern('verlaeufe', korrektur);
  expect((await laden()).verantwortlichJetzt).toMatchObject({ name: 'Ben', notiz: 'Nebel' });
});
