/*
 * Holds the store of the device and the store in memory to one set of expectations, so that code
 * written against `Speicher` can use either. A table of reads is run over a few cost records, with
 * results cut down to identifiers so that their order is compared too. The writing tests then go
 * through batches, the counter `aenderungen`, the notes for the synchronisation and the replacing
 * of everything. The last two tests each concern one store alone: taking turns on the device, and
 * files in memory.
 */
import { describe, expect, test } from 'vitest';
import type { OffenerSatz } from '../../regeln/saetze.ts';
import type { Tabelle } from '../../regeln/tabellen.ts';
import { geoeffnet } from '../beispiele/umgebung.ts';
import {
  MemorySpeicher,
  NOTIZ,
  NOTIZKOPF,
  notizId,
  type Speicher,
  schreibeintrag,
  TABELLEN,
} from './index.ts';

/**
 * The rows stand out of order, so a sorted result must come from the store. `nr` is 5 once as a
 * number and once as text, `fahrzeugId` is null in one row, and 'fahrrad' shares only its first
 * letter with the prefix 'fz-'.
 */
const KOSTEN = [
  { id: 'ko-3', fahrzeugId: 'fz-b', vorgangId: 'vg-1', nr: 5 },
  { id: 'ko-1', fahrzeugId: 'fz-b', vorgangId: null, nr: '5' },
  { id: 'ko-2', fahrzeugId: 'fz-a' },
  { id: 'ko-4', fahrzeugId: null },
  { id: 'x-1', fahrzeugId: 'fahrrad' },
];

/** Both stores give the same records in the same order. */
const LESEN: [was: string, lesen: (s: Speicher) => Promise<unknown>, erwartet: unknown][] = [
  ['every record', (s) => s.alle('kosten'), ['ko-1', 'ko-2', 'ko-3', 'ko-4', 'x-1']],
  ['a record', (s) => s.holen('kosten', 'ko-2'), 'ko-2'],
  ['no record', (s) => s.holen('kosten', 'ko-9'), null],
  ['by indexed field', (s) => s.wo('kosten', 'fahrzeugId', 'fz-b'), ['ko-1', 'ko-3']],
  ['by other field', (s) => s.wo('kosten', 'vorgangId', 'vg-1'), ['ko-3']],
  ['a number is no text', (s) => s.wo('kosten', 'nr', 5), ['ko-3']],
  ['an empty indexed field', (s) => s.wo('kosten', 'fahrzeugId', null), ['ko-4']],
  ['a missing indexed field', (s) => s.wo('kosten', 'fahrzeugId', undefined), []],
  [
    'many values in their order',
    (s) => s.woEines('kosten', 'fahrzeugId', ['fz-b', 'fz-x', 'fz-a']),
    ['ko-1', 'ko-3', 'ko-2'],
  ],
  ['no identifier', (s) => s.holen('kosten', undefined), null],
  ['empty values', (s) => s.woEines('kosten', 'fahrzeugId', [null, undefined, '']), []],
  ['no values', (s) => s.woEines('kosten', 'fahrzeugId', []), []],
  ['ids by prefix', (s) => s.woBeginnt('kosten', 'id', 'ko-'), ['ko-1', 'ko-2', 'ko-3', 'ko-4']],
  [
    'an indexed field by prefix',
    (s) => s.woBeginnt('kosten', 'fahrzeugId', 'fz-'),
    ['ko-2', 'ko-1', 'ko-3'],
  ],
  ['the next ids alone', (s) => s.kennungen('kosten', 'ko-1', 2), ['ko-2', 'ko-3']],
  [
    'the ids alone by indexed field',
    (s) => s.kennungenWo('kosten', 'fahrzeugId', ['fz-b', 'fz-x', 'fz-a']),
    ['ko-1', 'ko-3', 'ko-2'],
  ],
  ['the number of records', (s) => s.anzahl('kosten'), 5],
  ['the number by prefix', (s) => s.anzahl('kosten', 'fahrzeugId', 'fz-'), 3],
  ['more than two', (s) => s.mehrAls(2, 'kosten', 'fahrzeugId', 'fz-'), true],
  ['not more than three', (s) => s.mehrAls(3, 'kosten', 'fahrzeugId', 'fz-'), false],
  ['more than none', (s) => s.mehrAls(0, 'kosten', 'fahrzeugId', 'fz-'), true],
  ['none at all', (s) => s.mehrAls(0, 'kosten', 'fahrzeugId', 'zz-'), false],
];

// The table holds functions and not stores, so each test makes its own and counts `aenderungen`
// from zero.
describe.each([
  ['the store of the device', () => geoeffnet()],
  ['the store in memory', async () => new MemorySpeicher()],
])('%s', (_, neuerSpeicher: () => Promise<Speicher>) => {
  // Fills the store in one batch, so `aenderungen` stands at 1 afterwards; the batch test below
  // relies on that.
  async function gefuellt(): Promise<Speicher> {
    const speicher = await neuerSpeicher();
    await speicher.mehrereSpeichern(KOSTEN.map((satz) => schreibeintrag<Tabelle>('kosten', satz)));
    return speicher;
  }

  test('reads', async () => {
    const speicher = await gefuellt();
    for (const [was, lesen, erwartet] of LESEN) {
      // The name of the case is compared along with the result, so a failure tells which row of
      // the table it was.
      expect([was, nurKennungen(await lesen(speicher))]).toEqual([was, erwartet]);
    }
  });

  // The list lies inside `werte`, so a shallow copy would not pass: 'Marstal' would reach the
  // store through the object given, or 'Ærø' through the object read.
  test('keeps its records apart from what it was given and what it gave', async () => {
    const speicher = await neuerSpeicher();
    const satz = { id: 'or-1', werte: { namen: ['Kiel'] } };
    await speicher.speichern('orte', satz);
    satz.werte.namen.push('Marstal');
    const gelesen = (await speicher.holen('orte', 'or-1')) as typeof satz | null;
    gelesen?.werte.namen.push('Ærø');
    expect(await speicher.holen('orte', 'or-1')).toEqual({
      id: 'or-1',
      werte: { namen: ['Kiel'] },
    });
  });

  // In each faulty batch the good entry comes first. A store that wrote entry by entry would leave
  // 'ko-9' behind or lose 'ko-1' before it failed.
  test('writes a batch as a whole or not at all', async () => {
    const speicher = await gefuellt();
    const neu = schreibeintrag<Tabelle>('kosten', { id: 'ko-9' });
    const ohneKennung = schreibeintrag<Tabelle>('kosten', {
      titel: 'ohne',
    } as unknown as OffenerSatz);
    const fremd = schreibeintrag('fremd' as Tabelle, { id: 'ko-9' });
    await expect(speicher.mehrereSpeichern([neu, ohneKennung])).rejects.toThrow();
    await expect(speicher.mehrereSpeichern([neu, fremd])).rejects.toThrow();
    await expect(
      speicher.mehrereLoeschen([
        { tabelle: 'kosten', id: 'ko-1' },
        { tabelle: 'fremd' as Tabelle, id: 'x' },
      ]),
    ).rejects.toThrow();
    expect(await speicher.anzahl('kosten')).toBe(KOSTEN.length);
    // The 1 is from the filling; the three failed batches add nothing.
    expect(speicher.aenderungen).toBe(1);
  });

  test('keeps the later of two records with one id', async () => {
    const speicher = await neuerSpeicher();
    const fassungen = [1, 2].map((nr) => schreibeintrag('orte', { id: 'or-1', nr }));
    await speicher.mehrereSpeichern(fassungen);
    expect(await speicher.alle('orte')).toEqual([{ id: 'or-1', nr: 2 }]);
  });

  test('counts a batch once when it is news for other devices', async () => {
    const speicher = await neuerSpeicher();
    const zaehler: number[] = [];
    // Each write is awaited before the next call starts one, so every number belongs to a single
    // write.
    const nach = async (arbeit: Promise<void>) => {
      await arbeit;
      zaehler.push(speicher.aenderungen);
    };
    await nach(
      speicher.mehrereSpeichern(KOSTEN.map((satz) => schreibeintrag<Tabelle>('kosten', satz))),
    );
    await nach(speicher.speichern('einstellungen', { id: 'geraet' }));
    await nach(speicher.speichern('einstellungen', { id: 'gpsspur-ak-1' }));
    await nach(speicher.speichern('datenraeume', { id: 'dr-1', name: 'A', erstelltAm: '' }));
    await nach(speicher.speichern('einstellungen', { id: 'wache-ak-1' }));
    await nach(speicher.mehrereLoeschen([{ tabelle: 'kosten', id: 'ko-weg' }]));
    await nach(speicher.mehrereSpeichern([]));
    await nach(speicher.mehrereLoeschen([]));
    await nach(speicher.allesLoeschen());
    // The fifth write, 'wache-ak-1', raises the count to 2, while the three before it are no news.
    // Deleting 'ko-weg' makes 3 although no such record exists, for `zaehlt` looks only at the
    // store and the identifier. Empty batches and clearing everything leave it at 3.
    expect(zaehler).toEqual([1, 1, 1, 1, 2, 3, 3, 3, 3]);
  });

  test('notes what is written for the synchronisation, and writes only over what it has read', async () => {
    const speicher = await gefuellt();
    const notiz = async (satz: string) =>
      (await speicher.woBeginnt('einstellungen', 'id', NOTIZ)).find((n) => n['satz'] === satz);
    // Notes are left only once this head exists: the five records of the filling have none, so the
    // deletion below makes the first.
    await speicher.speichern('einstellungen', { id: NOTIZKOPF });
    await speicher.mehrereLoeschen([{ tabelle: 'kosten', id: 'ko-1' }]);
    await speicher.speichern('einstellungen', { id: 'geraet' });
    expect(await speicher.anzahl('einstellungen', 'id', NOTIZ)).toBe(1);
    const marke = String((await notiz('ko-1'))?.['marke']);
    // A step that writes `neu: true`, provided the record's note still has the mark that was read;
    // null stands for no note.
    const schritt = (satz: string, gelesen: string | null) => ({
      solange: [{ id: notizId('kosten', satz), marke: gelesen }],
      auftraege: [schreibeintrag<Tabelle>('kosten', { id: satz, neu: true })],
    });
    const { aenderungen } = speicher;
    // The first step knows the mark of the deletion and is written. The second claims that 'ko-1'
    // has no note and is refused, without holding up the third, as 'ko-2' really has none.
    const schritte = [schritt('ko-1', marke), schritt('ko-1', null), schritt('ko-2', null)];
    expect(await speicher.abgleichSchreiben(schritte)).toEqual([true, false, true]);
    expect(speicher.aenderungen).toBe(aenderungen);
    expect(await notiz('ko-2')).toBeUndefined();
    // An ordinary write leaves a note, so the very step that passed for 'ko-2' a moment ago is now
    // refused and `neu` does not appear in the record.
    await speicher.speichern('kosten' as Tabelle, { id: 'ko-2' } as never);
    expect(await speicher.abgleichSchreiben([schritt('ko-2', null)])).toEqual([false]);
    expect(await speicher.holen('kosten', 'ko-2')).toEqual({ id: 'ko-2' });
    // The head and the notes stay out of a plain read of the settings, though a read by their
    // prefix finds them.
    expect(nurKennungen(await speicher.alle('einstellungen'))).toEqual(['geraet']);
    await speicher.abgleichVergessen();
    await speicher.speichern('kosten' as Tabelle, { id: 'ko-3' } as never);
    expect(await speicher.anzahl('einstellungen', 'id', NOTIZ)).toBe(0);
  });

  test('replaces everything, or nothing when the new content is faulty', async () => {
    const speicher = await gefuellt();
    // The unknown store is refused for its name alone, even with an empty list.
    const fremd = { orte: [{ id: 'or-1' }], fremd: [] };
    await expect(speicher.ersetzenAlles(fremd)).rejects.toThrow('Unbekannte Tabelle: fremd');
    const ohneKennung = { orte: [{ id: 'or-1' }, {} as OffenerSatz] };
    await expect(speicher.ersetzenAlles(ohneKennung)).rejects.toThrow();
    expect(await speicher.anzahl('kosten')).toBe(KOSTEN.length);
    expect(await speicher.anzahl('orte')).toBe(0);

    await speicher.ersetzenAlles({ orte: [{ id: 'or-1' }] });
    // Stores that the map did not name are listed too, but empty, so the costs are gone.
    const tabellen = await speicher.alleTabellen();
    expect(Object.keys(tabellen)).toEqual(TABELLEN);
    expect(Object.values(tabellen).flat()).toEqual([{ id: 'or-1' }]);
  });
});

test('what nobody waits for lets a tap and its page go first', async () => {
  const speicher = await geoeffnet();
  const folge: string[] = [];
  const teil = (was: string) =>
    speicher.inEinemZug(async () => {
      await new Promise((weiter) => setTimeout(weiter, 60));
      folge.push(was);
    });
  // 'page' starts only after 'tap' has ended, so for a moment no work is running. `vortritt` must
  // wait through that gap as well, or 'run' would come second.
  await Promise.all([
    teil('tap').then(() => teil('page')),
    speicher.vortritt().then(() => folge.push('run')),
  ]);
  expect(folge).toEqual(['tap', 'page', 'run']);
});

test('a file in a record is not copied in memory', async () => {
  const speicher = new MemorySpeicher();
  const inhalt = new Uint8Array([1, 2, 3]);
  await speicher.speichern('orte', { id: 'or-1', inhalt });
  // `toBe` asks for the same object, unlike the nested lists above, which are copied. Whoever
  // changes these bytes later changes the stored record too.
  expect((await speicher.holen('orte', 'or-1'))?.['inhalt']).toBe(inhalt);
});

/**
 * Turns records into their `id`, also within lists. Null, numbers and booleans pass unchanged, so
 * counts and missing records fit the same table.
 */
function nurKennungen(ergebnis: unknown): unknown {
  if (Array.isArray(ergebnis)) return ergebnis.map(nurKennungen);
  return typeof ergebnis === 'object' && ergebnis !== null ? Reflect.get(ergebnis, 'id') : ergebnis;
}
