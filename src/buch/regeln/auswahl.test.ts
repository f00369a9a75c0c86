/*
 * Checks how selections are completed, preset, saved and listed, without any storage. The rules
 * take a document and return a new one or a refusal, so a test passes the document of one call on
 * to the next. Time and identifiers are handed in, which keeps the results fixed.
 */
import { expect, test } from 'vitest';
import * as Rizirevov from './rizirevov/index.ts';
import type { Vorlagendokument } from './rizirevov/zusammenstellungen.ts';

const JETZT = '2026-07-01T10:00:00.000Z';

/**
 * The identifier is made from the name as typed, so a replacement that took a fresh one would
 * show.
 */
function speichern(dok: Vorlagendokument | null, name: string, optionen: unknown = {}) {
  return Rizirevov.zusammenstellungNeu(dok, name, optionen, JETZT, () => `rv-${name}`);
}

function gefuellt(...namen: string[]): Vorlagendokument | null {
  return namen.reduce<Vorlagendokument | null>((dok, name) => {
    const neu = speichern(dok, name);
    // A refused name leaves the document as it was, so `gefuellt` itself does not fail.
    return neu.ok ? neu.dokument : dok;
  }, null);
}

test('a selection is completed with the defaults, whatever is stored', () => {
  const standard = Rizirevov.optionen();
  expect(Object.keys(standard)).toHaveLength(21);
  expect(standard).toMatchObject({
    tagestexte: true,
    bilder: true,
    kosten: false,
    position: false,
  });
  // A value that is no boolean falls back to its default, and an unknown key is dropped: `toEqual`
  // would fail on either.
  expect(Rizirevov.optionen({ bilder: 'nein', kosten: 1, unbekannt: true })).toEqual(standard);
  // Selections from before the day's texts had a switch of their own mean both by one.
  expect(Rizirevov.optionen({ notizen: false })).toMatchObject({ tagestexte: false });
  expect(Rizirevov.optionen({ notizen: false, tagestexte: true })).toMatchObject({
    tagestexte: true,
  });
});

test('each preset sets every switch, and the logbook shows neither costs nor photos', () => {
  // Lists the keys that are on, in the order of the object, so a `toEqual` on it fixes that order
  // too.
  const an = (id: string) =>
    Object.entries(Rizirevov.vorlage(id)?.optionen ?? {}).flatMap(([key, ist]) => (ist ? key : []));
  const grund = ['steckbrief', 'tage', 'tagestexte'];
  expect(an('tagebuch')).toEqual(
    expect.arrayContaining([...grund, 'nurMitInhalt', 'tageskarten', 'bilder']),
  );
  expect(an('logbuch')).toHaveLength(18);
  expect(an('logbuch')).not.toContain('bilder');
  expect(an('logbuch')).not.toContain('kosten');
  expect(an('zahlen')).toEqual([
    'steckbrief',
    'zahlen',
    'stoerungen',
    'tagKopf',
    'tagestexte',
    'eintraege',
    'notizen',
  ]);
  expect(an('tagesabschluesse')).toEqual([...grund, 'notizen']);
  expect(Rizirevov.vorlage('gibt es nicht')).toBeNull();
});

test('a selection is saved under its tidied name, and replaced under the same one', () => {
  const erste = speichern(null, '  Für   Oma ', { kosten: true });
  expect(erste).toMatchObject({ ok: true, dokument: { vorlagen: [{ name: 'Für Oma' }] } });
  if (!erste.ok) return;
  const zweite = speichern(erste.dokument, 'FÜR OMA', { kosten: false });
  // Upper and lower case do not count when names are compared; the identifier and the first
  // spelling stay.
  expect(zweite).toMatchObject({
    id: erste.id,
    dokument: { vorlagen: [{ name: 'Für Oma', erstelltAm: JETZT, geaendertAm: JETZT }] },
  });
  // Saving builds a new document and leaves the one passed in unchanged.
  expect(erste.dokument.vorlagen?.[0]?.optionen.kosten).toBe(true);
  expect(speichern(null, 'x'.repeat(60)).ok).toBe(true);
  // 60 characters still pass, 61 do not, and neither does a name of blanks.
  for (const name of ['   ', 'x'.repeat(61)]) expect(speichern(null, name).ok).toBe(false);
});

test('there are at most 30, but one of them can still be replaced', () => {
  const voll = gefuellt(...Array.from({ length: 30 }, (_, i) => `Auswahl ${i}`));
  expect(speichern(voll, 'Noch eine')).toMatchObject({
    fehler: 'Es sind schon 30 Zusammenstellungen gespeichert. Lösche zuerst eine.',
  });
  // It meets `Auswahl 7` despite the small letter, so the number stays at 30.
  expect(speichern(voll, 'auswahl 7').ok).toBe(true);
});

test('the list is sorted as Germans sort, also from a damaged document', () => {
  const namen = (dok: unknown) =>
    Rizirevov.zusammenstellungenListe(dok as Vorlagendokument).map(({ name }) => name);
  // Ö sorts like O, so m before s decides; by character codes Österreich would come last.
  expect(namen(gefuellt('Zahlen', 'Österreich', 'Oma'))).toEqual(['Oma', 'Österreich', 'Zahlen']);
  // Null and 7 are dropped, while a record without a name stays with an empty one.
  expect(namen({ id: 'reisebuchvorlagen', vorlagen: [null, 7, { id: 'rv-1' }] })).toEqual(['']);
  expect(namen({ id: 'reisebuchvorlagen', vorlagen: 'kaputt' })).toEqual([]);
});
