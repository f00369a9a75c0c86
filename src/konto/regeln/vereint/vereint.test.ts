/*
 * Builds small histories in which two devices went on with one object apart from each other, and
 * checks what geordnet adds to them. Most tests make entries with eintrag and hand them to
 * ergebnis, which writes the result back as a device would and returns the state of the highest
 * number. The rules about repeated runs, order of input and numbering are checked there, so they
 * hold for each of these histories. Readings of counters call geordnet directly, since they are
 * never joined.
 */
import { expect, test } from 'vitest';
import type { Eintrag } from '../../../kern/regeln/verlauf.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { geordnet } from './index.ts';

const ANFANG = eintrag('vl-0', 1, 0, null, { bezeichnung: 'Törn', notiz: 'a', telefon: '1' });

/** An entry that follows another one: its identifier, number and minute. */
function eintrag(
  id: string,
  nr: number,
  minute: number,
  vorher: Eintrag | null,
  neu: Werte,
  objektTyp = 'aktivitaet',
): Eintrag {
  const erstelltAm = new Date(Date.UTC(2026, 5, 15, 12, minute)).toISOString();
  // An entry holds all values, not just its change, so those of the one before are copied first.
  const werte = { ...vorher?.werte, ...neu };
  const wessen = { objektTyp, objektId: 'ak-1' };
  return { ...wessen, id, nr, werte, quelle: 'hand', korrekturZu: vorher?.id ?? null, erstelltAm };
}

/** The current state once everything has been written, and how many entries have come to it. */
function ergebnis(...eintraege: readonly Eintrag[]) {
  const neue = geordnet('verlaeufe', eintraege);
  const alle = new Map([...eintraege, ...neue].map((e) => [e.id, e]));
  // What was written must settle the history. If a second run still wrote something, devices would
  // answer each other without end.
  expect(geordnet('verlaeufe', [...alle.values()])).toEqual([]);
  // The order in which entries arrive must not matter, or two devices would write different
  // things.
  expect(geordnet('verlaeufe', [...eintraege].reverse())).toEqual(expect.arrayContaining(neue));
  const folge = [...alle.values()].sort((a, b) => a.nr - b.nr);
  expect(folge.map(({ nr }) => nr)).toEqual(folge.map((_, i) => i + 1));
  // An entry that only gets another number keeps its identifier and is not counted, so this is the
  // number of joining entries.
  return { werte: folge.at(-1)?.werte, weitere: alle.size - eintraege.length };
}

test('what two devices have changed apart from each other both stands', () => {
  const a = eintrag('vl-a', 2, 1, ANFANG, { bezeichnung: 'Reise' });
  const b = eintrag('vl-b', 2, 2, ANFANG, { notiz: 'b' });
  const werte = { bezeichnung: 'Reise', notiz: 'b', telefon: '1' };
  // Both bear the number 2. In the end the numbers run from 1 to 4, and the joining entry is the
  // last.
  expect(ergebnis(ANFANG, a, b)).toEqual({ werte, weitere: 1 });
});

test('of one field the later change counts, whatever else was changed after it', () => {
  const a = eintrag('vl-a', 2, 1, ANFANG, { bezeichnung: 'Reise' });
  const b = eintrag('vl-b', 2, 2, ANFANG, { bezeichnung: 'Fahrt' });
  // No further entry is needed: the newest one already says what joining both would give.
  expect(ergebnis(ANFANG, a, b)).toMatchObject({ werte: { bezeichnung: 'Fahrt' }, weitere: 0 });
  // It still holds 'Reise' from the entry that it follows, but has changed only the note. So
  // 'Fahrt' stays, though this entry is later.
  const danach = eintrag('vl-c', 3, 3, a, { notiz: 'c' });
  expect(ergebnis(ANFANG, a, b, danach)).toMatchObject({
    werte: { bezeichnung: 'Fahrt', notiz: 'c' },
  });
});

test('a clock that once ran ahead brings no former state back', () => {
  const voraus = eintrag('vl-a', 2, 50, ANFANG, { bezeichnung: 'Reise' });
  // By the clock this one, at 12:01, comes before the one that it follows, at 12:50. The fork is
  // sought by number, so it is this entry, and 'Reise' lies behind it.
  const c = eintrag('vl-c', 3, 1, voraus, { bezeichnung: 'Fahrt' });
  const zweige = [
    eintrag('vl-d', 4, 2, c, { notiz: 'd' }),
    eintrag('vl-e', 4, 3, c, { telefon: '2' }),
  ];
  const werte = { bezeichnung: 'Fahrt', notiz: 'd', telefon: '2' };
  expect(ergebnis(ANFANG, voraus, c, ...zweige)).toMatchObject({ werte });
});

test('a history that was settled long ago stays as it is', () => {
  const a = eintrag('vl-a', 2, 1, ANFANG, { bezeichnung: 'Reise' });
  const b = eintrag('vl-b', 3, 2, ANFANG, { notiz: 'b' });
  // Both follow the first entry, but no number occurs twice. So nothing counts as made apart, and
  // the newest entry stands with its 'Törn'.
  expect(ergebnis(ANFANG, a, b)).toMatchObject({ werte: { bezeichnung: 'Törn' }, weitere: 0 });
  // The number 4 now occurs twice, and only branches from there on are joined. 'vl-a' with the
  // number 2 is still an open end, but its 'Reise' is not brought back.
  const zweige = [
    eintrag('vl-c', 4, 3, b, { notiz: 'c' }),
    eintrag('vl-d', 4, 4, b, { telefon: '2' }),
  ];
  expect(ergebnis(ANFANG, a, b, ...zweige)).toMatchObject({
    werte: { bezeichnung: 'Törn', notiz: 'c', telefon: '2' },
  });
});

test('a device that comes home last finds its change beside what the others have joined', () => {
  const a = eintrag('vl-a', 2, 1, ANFANG, { bezeichnung: 'Reise' });
  const b = eintrag('vl-b', 2, 3, ANFANG, { notiz: 'b' });
  const bisher = new Map(
    [ANFANG, a, b, ...geordnet('verlaeufe', [ANFANG, a, b])].map((e) => [e.id, e]),
  );
  // It arrives last but was made at 12:02, before the note of 'vl-b' at 12:03. So its note gives
  // way, while its telephone number, which nobody else has changed, stands.
  const spaet = eintrag('vl-c', 2, 2, ANFANG, { telefon: '2', notiz: 'c' });
  const werte = { bezeichnung: 'Reise', notiz: 'b', telefon: '2' };
  expect(ergebnis(...bisher.values(), spaet)).toMatchObject({ werte });
});

test('who goes on beside what others have joined brings none of their older changes back', () => {
  const a = eintrag('vl-a', 2, 1, ANFANG, { bezeichnung: 'Reise' });
  const b = eintrag('vl-b', 2, 2, ANFANG, { bezeichnung: 'Fahrt' });
  const c = eintrag('vl-c', 3, 3, a, { telefon: '2' });
  const bisher = new Map(
    [ANFANG, a, b, c, ...geordnet('verlaeufe', [ANFANG, a, b, c])].map((e) => [e.id, e]),
  );
  // Both ends go back to 'vl-b', but that is no usable fork: 'vl-a' does not follow it, and its
  // 'Reise' would be laid over the newer 'Fahrt'. The search goes on to the first entry.
  const daneben = eintrag('vl-d', 3, 4, b, { notiz: 'd' });
  const werte = { bezeichnung: 'Fahrt', notiz: 'd', telefon: '2' };
  expect(ergebnis(...bisher.values(), daneben)).toMatchObject({ werte });
});

// Each row has the type, the first values, the earlier change, the later one and the fields
// expected. Amounts of 6 EUR and 5 DKK must not become 6 DKK, which nobody has entered.
test.each([
  [
    'kosten',
    { betrag: 5, waehrung: 'EUR' },
    { betrag: 6 },
    { waehrung: 'DKK' },
    { betrag: 5, waehrung: 'DKK' },
  ],
  [
    'aktivitaet',
    { vonDatum: '2026-06-10', bisDatum: '2026-06-21' },
    { bisDatum: '2026-06-12' },
    { vonDatum: '2026-06-14' },
    { vonDatum: '2026-06-14', bisDatum: '2026-06-21' },
  ],
  [
    'frist',
    { kalenderWert: 1, kalenderEinheit: 'jahre', zaehlerId: 'za-1', zaehlerWert: 100 },
    { kalenderWert: null, kalenderEinheit: null },
    { zaehlerId: null, zaehlerWert: null },
    { kalenderWert: 1, zaehlerId: null },
  ],
  [
    'ereignis',
    { menge: 40, literpreis: 2, betrag: 80 },
    { menge: 50, betrag: 100 },
    { literpreis: 3, betrag: 120, text: 'Diesel' },
    { menge: 50, literpreis: 3, betrag: 150 },
  ],
])(
  'values that go only together come from one of both: %s',
  (typ, anfang, eines, anderes, werte) => {
    const basis = eintrag('vl-0', 1, 0, null, anfang, typ);
    const zweige = [
      eintrag('vl-a', 2, 1, basis, eines, typ),
      eintrag('vl-b', 2, 2, basis, anderes as Werte, typ),
    ];
    expect(ergebnis(basis, ...zweige)).toMatchObject({ werte });
  },
);

test('readings of a counter stand each for itself', () => {
  const stand = (id: string, minute: number, wert: number) => ({
    ...eintrag(id, 2, minute, null, {}),
    zaehlerId: 'za-1',
    wert,
  });
  const neue = geordnet('zaehlerstaende', [stand('zs-a', 1, 5), stand('zs-b', 2, 6)]);
  // Both come with the number 2. Only the earlier one moves, to 1; the other keeps its number and
  // so is not written.
  expect(neue.map(({ id, nr }) => [id, nr])).toEqual([['zs-a', 1]]);
  // Else it would take the number of the owner's next one, and all devices of the borrower write for ever.
  const abgelehnt = { ...stand('zs-x', 0, 4), nr: -7, nichtAngenommen: true };
  expect(geordnet('zaehlerstaende', [abgelehnt, stand('zs-a', 1, 5), stand('zs-b', 2, 6)])).toEqual(
    neue,
  );
});
