/*
 * Builds histories from made-up entries with `verlaufAus`, renders them with `verlaufBlock` and
 * compares the text of the rows, newest first. The cases cover plain corrections, entries from
 * devices that didn't know of each other, changes whose key is in no entry's values, and a history
 * too long to be drawn at once. The accessibility check and the `toggle` event need a block
 * attached to a live document.
 */
import axe from 'axe-core';
import { expect, test } from 'vitest';
import type { Feld } from '../regeln/feld.ts';
import { type Eintrag, verlaufAus } from '../regeln/verlauf.ts';
import { verlaufBlock } from './verlaufBlock.ts';

const felder: Feld[] = [
  { key: 'seit', label: 'Seit', typ: 'datum' },
  { key: 'art', label: 'Art', typ: 'auswahl', optionen: [{ wert: 'a', label: 'Hafen' }] },
];

/**
 * `nr` is also the day of the month, so it must stay between 1 and 9 unless `mehr` brings its own
 * `erstelltAm`.
 */
const eintrag = (nr: number, werte: Eintrag['werte'], mehr: Partial<Eintrag> = {}): Eintrag => ({
  id: `vl-${nr}`,
  nr,
  werte,
  quelle: 'hand',
  korrekturZu: null,
  erstelltAm: `2026-11-0${nr}T12:30:00.000Z`,
  ...mehr,
});

const zeilen = (block: HTMLElement) =>
  [...block.querySelectorAll('ol > li')].map((li) => li.textContent);

test('a history tells what each entry changed, who wrote it and which one is current', async () => {
  const schritte = verlaufAus(
    [
      eintrag(1, { seit: '2026-11-03' }),
      eintrag(2, { seit: null, art: 'a' }, { gast: { name: 'Ida <b>' } }),
      eintrag(3, { seit: null, art: 'a' }),
    ],
    felder,
  );
  const block = verlaufBlock(
    schritte.map((schritt) =>
      schritt.eintrag.nr === 3 ? { ...schritt, art: 'ausgeblendet' } : schritt,
    ),
  );
  expect(block.querySelector('summary')?.textContent).toBe('Verlauf der Eintragungen (3)');
  expect(block.hasAttribute('open')).toBe(false);
  // `textContent` joins neighbouring elements without a space, hence `aktuellAusgeblendet`. The
  // angle brackets in the guest's name survive as letters, so the name was not parsed as markup.
  expect(zeilen(block)).toEqual([
    '03.11.2026, 13:30 aktuellAusgeblendet',
    '02.11.2026, 13:30 von Ida <b> (Leiher)Korrektur zu Eintrag vom 01.11.2026, 13:30' +
      'Seit: 03.11.2026 → nicht angegebenArt: nicht angegeben → Hafen',
    '01.11.2026, 13:30Angelegt, per Handeingabe',
  ]);
  expect([...block.querySelectorAll('del')].map((alt) => alt.textContent)).toEqual([
    '03.11.2026',
    'nicht angegeben',
  ]);

  block.setAttribute('open', '');
  document.body.replaceChildren(block);
  expect((await axe.run(block)).violations).toEqual([]);
});

test.each([
  ['an entry', { korrekturZu: 'vl-1' }],
  ['what stands in no entry', { davor: { seit: null, art: null } }],
])('two devices that each follow %s tell each of its own change', (_, gefolgt) => {
  const [anfang, seit] = [{ seit: null, art: null }, '2026-11-03'];
  // Entry 3 comes after entry 2 but started from empty values. Compared with entry 2, its `seit`
  // would seem cleared; compared with what its device saw, null stays null and only `art` is told.
  const eintraege = [
    eintrag(1, anfang),
    eintrag(2, { ...anfang, seit }, gefolgt),
    eintrag(3, { ...anfang, art: 'a' }, gefolgt),
    eintrag(4, { seit, art: 'a' }, { korrekturZu: 'vl-3', vereint: ['vl-2', 'vl-3'] }),
  ];
  const texte = zeilen(verlaufBlock(verlaufAus(eintraege, felder)));
  // The greedy pattern cuts up to the last time in a row, so the words about the corrected entry
  // go too.
  expect(texte.map((text) => text?.replace(/.*\d\d:\d\d/, ''))).toEqual([
    ' aktuellVon mehreren Geräten zusammengeführt',
    'Art: nicht angegeben → Hafen',
    'Seit: nicht angegeben → 03.11.2026',
    'Angelegt, per Handeingabe',
  ]);
});

test.each([
  ['a move', 'verschoben', {}, 'Ort: A → B'],
  ['a change of kind', 'art', { artVorher: 'A' }, 'Ort: A → B'],
  ['the kind that another device has changed', 'art', {}, ''],
])(
  'beside the entry of another device, %s is told as its user’s own or not at all',
  (_, key, mehr, text) => {
    const eintraege = [
      eintrag(1, {}),
      eintrag(2, { seit: '2026-11-03' }, { korrekturZu: 'vl-1' }),
      eintrag(3, {}, { korrekturZu: 'vl-1', ...mehr }),
    ];
    const [letzter, ...davor] = verlaufAus(eintraege, felder);
    const feld: Feld = { key, label: 'Ort', typ: 'text' };
    // This change is put in by hand because its key stands in no entry's values: `verschoben` is
    // kept, `art` only beside an `artVorher`.
    const eigene = { key, label: 'Ort', feld, alt: 'A', neu: 'B' };
    if (!letzter) throw new Error('Kein Verlauf.');
    const schritte = [{ ...letzter, aenderungen: [eigene, ...letzter.aenderungen] }, ...davor];
    expect(zeilen(verlaufBlock(schritte))[0]?.replace(/.*\d\d:\d\d/, '')).toBe(text);
  },
);

test('a long history is whole once it is opened, down to the first entry', async () => {
  const eintraege = Array.from({ length: 90 }, (_, i) =>
    eintrag(i + 1, { art: 'a' }, { erstelltAm: '2026-11-03T12:30:00.000Z' }),
  );
  const block = verlaufBlock(verlaufAus(eintraege, felder));
  document.body.replaceChildren(block);
  expect(zeilen(block).length).toBeLessThan(90);
  block.querySelector('summary')?.click();
  // `toggle` fires after the click has returned, so the 60 rows beyond the first 30 have to be
  // awaited.
  await expect.poll(() => zeilen(block)).toHaveLength(90);
  expect(zeilen(block).at(-1)).toContain('Angelegt, per Handeingabe');
});
