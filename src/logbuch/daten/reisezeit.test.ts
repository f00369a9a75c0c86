/*
 * Checks how long a trip lasted, how its engine and helm minutes are counted and what makes it
 * begin before its planned hour. The tests drive a motorboat through a clock they set by hand:
 * engine switches and events are entered at chosen instants, then status and minutes are read
 * back. The process time zone is state that all of them share, so it is set before each test, and
 * the first test changes it while it runs.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { anBord, laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import { artNamens, unterwegs, vorhanden } from './beispiele/logbuch.ts';

const gewohnt = process.env['TZ'];
/**
 * Changes the zone of the whole process, so whatever works out local time afterwards sees the new
 * one.
 */
const zone = (name: string | undefined) => {
  process.env['TZ'] = name;
};

beforeEach(() => zone('Europe/Berlin'));
afterEach(() => zone(gewohnt));

const PLAN = { vonDatum: '2026-06-15', vonZeit: '10:00', bisDatum: '2026-06-15', bisZeit: '18:00' };

/**
 * Puts a motorboat with one engine on the given plan. `zeiten` loads the book afresh at each call
 * and returns the minutes of the first engine and of the first person at the helm, in that order.
 */
async function aufDemBoot(plan = PLAN) {
  const t = await unterwegs({ fahrzeugArt: 'motorboot', ...plan });
  await t.tuer.ablaufArten('motorboot', 'wasser');
  const motor = await idVon(
    t.tuer.komponenteAnlegen(t.fahrzeugId, null, 'motor', { bezeichnung: 'Diesel' }),
  );
  const zeiten = async () => {
    const buch = vorhanden(await t.tuer.rizirevovLaden(t.id));
    return [buch.motorzeiten[0]?.minuten, buch.ruderzeiten[0]?.minuten];
  };
  return { ...t, motor, zeiten };
}

// The expected minutes come from the two instants alone. Athens runs from 08:00 to 22:04 local
// time, which is 844 minutes; Berlin from 08:00 to 01:30 of the next day, which is 1050. Both
// overrun the planned 18:00.
test.each([
  ['Europe/Athens', '2026-06-15T05:00Z', '2026-06-15T19:04Z'],
  ['Europe/Berlin', '2026-06-15T06:00Z', '2026-06-15T23:30Z'],
])(
  'a day longer than planned in %s counts whole, wherever the book is opened',
  async (ort, ab, an) => {
    zone(ort);
    const { id, uhr, tuer, tipp, motor, zeiten } = await aufDemBoot();
    uhr.stellen(ab);
    gelungen(await tuer.motorStart(motor));
    gelungen(await tipp('Ablegen'));
    uhr.stellen(an);
    await tuer.motorStopp(motor);
    // Whoever is home after midnight enters it in the day that he has left.
    const [tag] = await tuer.abschnittStaende(id);
    // In the Berlin row this is already 2026-06-16 at 01:30, while `tag` is still the day of the
    // 15th. The entry therefore carries a later date than the day that holds it.
    const [datum, zeit] = tuer.jetztLokal().split('T');
    const anlegen = { artId: await artNamens(tuer, 'Anlegen'), datum, zeit };
    gelungen(await tuer.ereignisAnlegen(vorhanden(tag).objekt.id, anlegen, { nachtragen: true }));
    uhr.stellen('2026-06-20T12:00Z');
    const minuten = (Date.parse(an) - Date.parse(ab)) / 60_000;
    // The book is read in zones other than the one it was written in, and the minutes must not
    // move with them.
    for (const hier of ['Europe/Athens', 'Europe/Berlin', 'Europe/Lisbon']) {
      zone(hier);
      expect(await zeiten(), hier).toEqual([minuten, minuten]);
    }
  },
);

test('a note on the eve is planning, and a departure before the hour begins the trip', async () => {
  const { uhr, tuer, id, tipp } = await aufDemBoot({
    ...PLAN,
    vonDatum: '2026-06-17',
    bisDatum: '2026-06-18',
  });
  const ben = await anBord(tuer, id, 'Ben', { rolle: 'stellvertreter' });
  uhr.stellen('2026-06-16T18:00Z');
  gelungen(await tuer.tagesabschnitteVorbereiten(id));
  const [tag] = await tuer.abschnittStaende(id);
  const artId = await artNamens(tuer, 'Notiz');
  gelungen(
    await tuer.ereignisAnlegen(vorhanden(tag).objekt.id, {
      artId,
      datum: '2026-06-16',
      zeit: '20:00',
      text: 'Proviant ist an Bord',
    }),
  );
  gelungen(
    await tuer.verantwortungWechseln(id, ben.personId, { abDatum: '2026-06-17', abZeit: '10:00' }),
  );
  const stand = async () => {
    const a = vorhanden(await tuer.aktivitaetLaden(id));
    const [inDerListe] = await tuer.aktivitaetenListe();
    expect(inDerListe?.status).toBe(a.status);
    return [a.status, a.verantwortlichJetzt?.name, a.verantwortlichJetzt?.ab];
  };
  // The clock stands at 20:00 in Berlin on the eve. The note has not started the trip, and Ben
  // takes over only at the planned hour.
  expect(await stand()).toEqual(['geplant', 'Ben', '2026-06-17T10:00']);
  uhr.stellen('2026-06-17T07:12Z');
  gelungen(await tipp('Ablegen'));
  // 07:12Z is 09:12 in Berlin, 48 minutes before the plan. The early departure starts the trip and
  // draws the beginning of Ben's responsibility forward with it.
  expect(await stand()).toEqual(['laeuft', 'Ben', '2026-06-17T09:12']);
});

test('an engine begins a trip before its hour, but not once its lines are hidden', async () => {
  const { uhr, tuer, id, motor } = await aufDemBoot();
  const status = async () => (await tuer.aktivitaetLaden(id))?.status;
  uhr.stellen('2026-06-15T07:00+02:00');
  gelungen(await tuer.motorStart(motor, { aktivitaetId: id }));
  uhr.weiter({ minuten: 1 });
  gelungen(await tuer.motorStopp(motor, { aktivitaetId: id }));
  expect(await status()).toBe('laeuft');
  // Hides every event of the trip but deletes nothing. With its lines out of sight the engine run
  // no longer counts as the trip's own, so the status falls back to planned.
  for (const { objekt, aktuell } of await tuer.ereignisStaende(id)) {
    const werte = { ...aktuell.werte, ausgeblendet: 'ja' };
    gelungen(await tuer.ereignisAendern(objekt.id, werte));
  }
  expect(await status()).toBe('geplant');
});

test('two trips of one boat on one day keep their engine hours apart, and a plan begins nothing', async () => {
  const vormittags = { ...PLAN, vonZeit: '08:00', bisZeit: '12:00' };
  const { uhr, tuer, id, fahrzeugId, personId, motor, zeiten } = await aufDemBoot(vormittags);
  const abends = await laufendeReise(tuer, {
    ...PLAN,
    vonZeit: '20:00',
    bisZeit: '22:00',
    fahrzeugId,
    verantwortlichId: personId,
  });
  const laufen = async (aktivitaetId: string, von: string, bis: string) => {
    uhr.stellen(`2026-06-15T${von}+02:00`);
    gelungen(await tuer.motorStart(motor, { aktivitaetId }));
    uhr.stellen(`2026-06-15T${bis}+02:00`);
    gelungen(await tuer.motorStopp(motor, { aktivitaetId }));
  };
  await laufen(id, '09:00', '13:00');
  // The morning run on the same boat and date must not set off the evening trip.
  expect((await tuer.aktivitaetLaden(abends.id))?.status).toBe('geplant');
  const { abschnittId } = gelungen(await tuer.heutigerTag(abends.id));
  const artId = await artNamens(tuer, 'Ablegen');
  // The clock still stands at 13:00, so a departure at 19:30 lies ahead. Such an entry is a plan
  // and leaves the status alone.
  gelungen(await tuer.ereignisAnlegen(abschnittId, { artId, datum: PLAN.vonDatum, zeit: '19:30' }));
  expect((await tuer.aktivitaetLaden(abends.id))?.status).toBe('geplant');
  await laufen(abends.id, '19:00', '23:30');
  uhr.stellen('2026-06-17T12:00Z');
  // The engine ran from 09:00 to 13:00, which is 240 minutes. The 300 at the helm match the span
  // from the planned 08:00 to 13:00. The evening run, 19:00 to 23:30, gives the 270 below and adds
  // nothing here.
  expect(await zeiten()).toEqual([240, 300]);
  expect((await tuer.reiseMotorzeiten(abends.id))[0]?.minuten).toBe(270);
});
