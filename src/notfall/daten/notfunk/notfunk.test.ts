/*
 * Checks which boat and which trip an emergency call speaks for, where the call is written down,
 * and when the emergency buttons show. The tests set up trips, move a clock that they control, and
 * ask notfunkBoote with or without the trip from whose page the call comes. The order of steps
 * matters, because entries and cancellations take effect at the time the clock shows just then.
 */
import { expect, test } from 'vitest';
import { anBord, laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen, neueTuer } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import { segeltoern } from '../../../cockpit/daten/seemannschaft/beispiele/segeltoern.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';

const HIER = { breite: 54.2, laenge: 8.5, genauigkeit: 5 };

test('a call goes into the logbook of the trip, and after its end stays with the boat', async () => {
  const { tuer, uhr, id } = await segeltoern();
  const [boot] = await tuer.notfunkBoote();
  if (!boot) throw new Error('no boat');
  expect(boot).toMatchObject({ aktivitaetId: id, personen: 1 });
  // Reads the clock anew for each call, so moving it between two calls changes the time that is
  // noted.
  const merken = (text: string) => tuer.notfunkMerken(boot.id, text, HIER, Date.parse(uhr.jetzt()));
  const eingetragen = await merken('im Logbuch');
  expect(eingetragen).toMatchObject({ logbuch: true });
  const eintrag = (await tuer.ereignisStaende(id)).find(
    (e) => e.aktuell.werte.text === 'im Logbuch',
  );
  expect(eintrag?.aktuell.werte).toMatchObject({ breite: HIER.breite });
  // Sixty days on the trip is over, so the same call no longer goes into the logbook but to the
  // boat.
  uhr.weiter({ stunden: 24 * 60 });
  expect(await merken('beim Boot')).toEqual({ ok: true, logbuch: false });
  // A minute between the two calls gives them different times, which the expected order, newest
  // first, depends on. The earlier logbook call is not in this list.
  uhr.weiter({ minuten: 1 });
  await merken('noch einmal');
  expect((await tuer.notfunkListe(boot.id)).map(({ text }) => text)).toEqual([
    'noch einmal',
    'beim Boot',
  ]);
});

test('a boat with two trips calls from the one that is named, else from the one it has departed on', async () => {
  const { tuer, uhr, id: saison, fahrzeugId, personId } = await segeltoern();
  const zweite = { fahrzeugId, verantwortlichId: personId, bezeichnung: 'Wochenende' };
  const { id } = await laufendeReise(tuer, zweite);
  // A second person aboard makes the trips distinguishable by their crew as well: 2 here, 1 on the
  // other.
  await anBord(tuer, id, 'Ben');
  const boot = async (gemeint?: string) => (await tuer.notfunkBoote(gemeint))[0];
  expect(await boot(id)).toMatchObject({ aktivitaetId: id, personen: 2 });
  await tuer.ereignisartenSichern([{ bezeichnung: 'Ablegen' }]);
  // Only the second trip gets a departure, and that decides for it when no trip is named; naming
  // the other one still wins in the check after next.
  gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
  expect(await boot()).toMatchObject({ aktivitaetId: id });
  expect(await boot(saison)).toMatchObject({ aktivitaetId: saison, personen: 1 });
  // Nobody has arrived since: two nights after the last day the crew is still aboard.
  uhr.stellen('2026-06-17T02:10');
  expect(await boot()).toMatchObject({ aktivitaetId: id, personen: 2 });
  const ms = Date.parse(uhr.jetzt());
  // No trip is passed on here, yet the call still finds a logbook two nights after the last day.
  const { logbuch } = await tuer.notfunkMerken(fahrzeugId, 'Mayday', HIER, ms);
  expect(logbuch).toBe(true);
});

test('whoever calls from the page of a trip that another device has cancelled calls for its boat', async () => {
  const tuer = neueTuer();
  const [lang, kurz] = [
    await laufendeReise(tuer),
    await laufendeReise(tuer, { fahrzeugArt: 'schlauchboot' }),
  ];
  gelungen(await tuer.aktivitaetStornieren(kurz.id));
  // Looks for the boat offered with the trip in question, or with `lang` if none is named;
  // undefined would mean that this trip is not offered at all.
  const von = async (id?: string) =>
    (await tuer.notfunkBoote(id)).find(({ aktivitaetId }) => aktivitaetId === (id ?? lang.id))?.id;
  expect([await von(), await von(kurz.id)]).toEqual([lang.fahrzeugId, kurz.fahrzeugId]);
});

// Each row gives the dates of a second trip of the same boat and the moment at which it is
// cancelled, or null if it is not.
test.each<[string, { vonDatum: string; bisDatum: string }, string | null]>([
  ['of last year', { vonDatum: '2025-06-10', bisDatum: '2025-06-16' }, null],
  ['of next month', { vonDatum: '2026-07-10', bisDatum: '2026-07-16' }, null],
  [
    'cancelled before it began',
    { vonDatum: '2026-06-14', bisDatum: '2026-06-16' },
    '2026-06-13T12:00',
  ],
  [
    'cancelled on its way last year',
    { vonDatum: '2025-06-10', bisDatum: '2025-06-16' },
    '2025-06-12T12:00',
  ],
])('a call from the page of a trip %s speaks for the trip that is on', async (_, plan, storno) => {
  const { tuer, uhr, id, fahrzeugId, personId } = await segeltoern();
  const andere = await laufendeReise(tuer, { fahrzeugId, verantwortlichId: personId, ...plan });
  if (storno) {
    // The clock goes to the moment of cancelling first, as it makes a difference whether a trip
    // was cancelled before it began or on its way. Afterwards it returns to the day on which the
    // open trip is on.
    uhr.stellen(storno);
    gelungen(await tuer.aktivitaetStornieren(andere.id));
    uhr.stellen('2026-06-15T12:00');
  }
  // Kept for comparison: the call names this trip but must leave its values untouched.
  const vorher = (await tuer.aktivitaetLaden(andere.id))?.aktuell.werte;
  expect((await tuer.notfunkBoote(andere.id))[0]).toMatchObject({ aktivitaetId: id, personen: 1 });
  await tuer.notfunkMerken(fahrzeugId, 'Mayday', HIER, Date.parse(uhr.jetzt()), andere.id);
  expect((await tuer.aktivitaetLaden(andere.id))?.aktuell.werte).toEqual(vorher);
});

test('who is late on a trip that was cancelled meanwhile calls for its crew, until that is long ago or the next is on', async () => {
  const { tuer, uhr, id, fahrzeugId, personId } = await segeltoern();
  await tuer.ereignisartenSichern([{ bezeichnung: 'Ablegen' }]);
  gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
  uhr.stellen('2026-06-18T09:00');
  gelungen(await tuer.aktivitaetStornieren(id));
  // Departed and never arrived, the cancelled trip still speaks for its crew, but only when it is
  // named; unnamed, the boat is offered without a trip.
  expect((await tuer.notfunkBoote(id))[0]).toMatchObject({ aktivitaetId: id, personen: 1 });
  expect((await tuer.notfunkBoote())[0]).toMatchObject({ aktivitaetId: null });
  // 27 days after the cancellation even naming the trip no longer helps.
  uhr.stellen('2026-07-15T09:00');
  expect((await tuer.notfunkBoote(id))[0]).toMatchObject({ aktivitaetId: null });
  // Back to two days after the cancellation, so that it is the next trip and not the time gone by
  // that displaces the cancelled one.
  uhr.stellen('2026-06-20T09:00');
  const { id: naechste } = await laufendeReise(tuer, { fahrzeugId, verantwortlichId: personId });
  expect((await tuer.notfunkBoote(id))[0]).toMatchObject({ aktivitaetId: naechste });
});

test('a forgotten arrival speaks for its crew until the next trip of the boat has begun', async () => {
  const { tuer, uhr, id: juni, fahrzeugId, personId } = await segeltoern();
  const reise = async (werte: Rohwerte) =>
    (await laufendeReise(tuer, { fahrzeugId, verantwortlichId: personId, ...werte })).id;
  await tuer.ereignisartenSichern([{ bezeichnung: 'Ablegen' }]);
  gelungen(await tuer.ereignisSchnell(juni, 'Ablegen'));
  // Among these trips only `juni` has a departure entered. `saison` spans the whole of June and
  // must not win by its dates alone.
  const saison = await reise({ vonDatum: '2026-04-01', bisDatum: '2026-06-30' });
  const folgende = await reise({ vonDatum: '2026-06-16', bisDatum: '2026-06-17' });
  const august = await reise({ vonDatum: '2026-08-01', vonZeit: '14:00', bisDatum: '2026-08-07' });
  const um = async (zeit: string, gemeint?: string) => {
    uhr.stellen(zeit);
    return (await tuer.notfunkBoote(gemeint))[0]?.aktivitaetId;
  };
  // The night after the last day belongs to those who are still out.
  expect(await um('2026-06-16T02:10')).toBe(juni);
  // The same date as in the check before, but by day: now the trip that begins on it takes over,
  // unless `juni` is named.
  expect(await um('2026-06-16T10:00')).toBe(folgende);
  expect(await um('2026-06-16T10:00', juni)).toBe(juni);
  expect(await um('2026-06-18T02:10')).toBe(folgende);
  // `folgende` is over and never departed, so the call falls back to the open departure of `juni`,
  // although the dates of `saison` cover this day.
  expect(await um('2026-06-20T10:00')).toBe(juni);
  expect(await um('2026-06-20T10:00', saison)).toBe(saison);
  // An hour before the August trip starts at 14:00 the forgotten arrival still counts; an hour
  // after, it no longer does.
  expect(await um('2026-08-01T13:00')).toBe(juni);
  expect(await um('2026-08-01T15:00')).toBe(august);
});

test('the buttons come with the first boat, unless the user has decided', async () => {
  const tuer = neueTuer();
  await angelegt(tuer, 'auto', 'Hansa');
  expect(await tuer.notrufeEinstellung()).toEqual({ notfunk: false, scan: false });
  const boot = await angelegt(tuer, 'motorboot', 'Biber');
  // Only the choice for `scan` is stored. The other button goes on following the boats, so it
  // appears with the motorboat and vanishes once that is sold.
  await tuer.notrufeSetzen('scan', false);
  expect(await tuer.notrufeEinstellung()).toEqual({ notfunk: true, scan: false });
  gelungen(await tuer.fahrzeugAbgeben(boot, { grund: 'verkauft', datum: tuer.heute() }));
  expect(await tuer.notrufeEinstellung()).toEqual({ notfunk: false, scan: false });
  expect(await tuer.notrufeSetzen('__proto__', true)).toEqual({ ok: false });
});

test('a borrowed boat can call for help while it is late, also when its lending is over', async () => {
  const uhr = new Uhr('2026-06-20T10:00');
  // The clock is handed in, so moving it also moves the day by which lateness is judged.
  const tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  await angelegt(tuer, 'motorboot', 'Ameise');
  const id = await angelegt(tuer, 'motorboot', 'Möwe');
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', id);
  if (!fahrzeug) throw new Error('no boat');
  const ende = { datum: '2026-06-20', grund: 'leihende', notiz: null, erfasstAm: uhr.jetzt() };
  const geliehen = { freigabeId: 'fg-1', beendetAm: ende.datum };
  // Writes the ended lending straight into the store, as both a handover and a return dated 20
  // June. The other boat has neither and shows that only the borrowed one drops out.
  await tuer.speicher.speichern('fahrzeuge', { ...fahrzeug, geliehen, abgabe: ende });
  const boote = async () => (await tuer.notfunkBoote()).map(({ werte }) => werte['bezeichnung']);
  // The limit lies between these two steps: 14 days after the return the boat is still listed,
  // after 15 it is gone.
  uhr.weiter({ stunden: 24 * 14 });
  expect(await boote()).toEqual(['Ameise', 'Möwe']);
  uhr.weiter({ stunden: 24 });
  expect(await boote()).toEqual(['Ameise']);
});
