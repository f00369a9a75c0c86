/*
 * Tests places, sites, learned names and home sites through the same data object that the
 * application uses, with a fresh one before each test. Several tests start calls at the same
 * moment or send forms with an outdated state, since the queue and the merging of changes have to
 * hold exactly there.
 */
import { beforeEach, expect, test } from 'vitest';
import { angelegt, gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';

let tuer: Daten;
beforeEach(() => {
  tuer = neueTuer();
});

/**
 * The helpers read `tuer` only when called, so they work on the object of the running test.
 */
const ort = (bezeichnung: string, mehr = {}) => idVon(tuer.ortAnlegen({ bezeichnung, ...mehr }));
const standort = (ortId: string, bezeichnung: string, mehr = {}) =>
  idVon(tuer.standortAnlegen(ortId, { bezeichnung, ...mehr }));

// Each input is laid over a valid name, so exactly one field is at fault. For a latitude without a
// longitude the error belongs to the missing half.
test.each([
  [{ bezeichnung: ' ' }, 'bezeichnung'],
  [{ telefon: '110' }, 'telefon'],
  [{ positionBreite: '49,48' }, 'positionLaenge'],
  [{ positionBreite: '91', positionLaenge: '9' }, 'positionBreite'],
  [{ revierName: 'Rhein' }, 'revierName'],
])('a new place with %j is refused', async (eingabe, feld) => {
  expect(await tuer.ortAnlegen({ bezeichnung: 'Kiel', ...eingabe })).toEqual({
    ok: false,
    fehler: { [feld]: expect.any(String) },
  });
});

test('names are unique among places and within a place, also hidden ones and at the same moment', async () => {
  // Both calls start before either has finished. The second must see the first one's place,
  // although it is hidden and written in other letters.
  const beide = await Promise.all(
    ['Kiel', 'KIEL'].map((bezeichnung) => tuer.ortAnlegen({ bezeichnung, ausgeblendet: 'ja' })),
  );
  expect(beide[1]).toEqual({ ok: false, fehler: { bezeichnung: 'Diesen Ort gibt es schon.' } });
  const laboe = await ort('Laboe');
  expect(await tuer.ortAendern(laboe, { bezeichnung: 'kiel' })).toMatchObject({ ok: false });
  // A place does not collide with itself, so a mere change of case passes and is recorded as a
  // change of name.
  expect(await tuer.ortAendern(laboe, { bezeichnung: 'LABOE' })).toMatchObject({ geaendert: true });
  expect((await tuer.ortLaden(laboe))?.verlauf[0]?.aenderungen).toMatchObject([{ label: 'Name' }]);

  // The same site name at two different places is allowed; only within one place it must be
  // unique.
  await standort(await ort('Strande'), 'Steg A');
  await standort(laboe, 'Steg A');
  const steg = await standort(laboe, 'Steg B');
  expect(await tuer.standortAnlegen(laboe, { bezeichnung: 'steg a' })).toMatchObject({ ok: false });
  expect(await tuer.standortAendern(steg, { bezeichnung: 'steg a' })).toMatchObject({ ok: false });
  expect(await tuer.standortAendern(steg, { bezeichnung: 'Steg B' })).toMatchObject({
    geaendert: false,
  });
});

test('a form that stood open keeps what came in meanwhile', async () => {
  const id = await ort('Kiel');
  // Taken before the position arrives, so this state plays the form that stood open.
  const gezeigt = (await tuer.ortLaden(id))?.aktuell;
  gelungen(
    await tuer.ortAendern(id, { bezeichnung: 'Kiel', positionBreite: 54, positionLaenge: 10 }),
  );
  // The outdated form knows no position. As the user did not touch it, the stored 54 has to
  // survive next to the new note.
  gelungen(await tuer.ortAendern(id, { ...gezeigt?.werte, notiz: 'Gästesteg' }, gezeigt));
  expect((await tuer.ortLaden(id))?.aktuell.werte).toMatchObject({
    positionBreite: 54,
    notiz: 'Gästesteg',
  });
});

test('a form that stood open leaves no half position, at a place or at a site', async () => {
  const lage = { bezeichnung: 'Steg', positionBreite: 54, positionLaenge: 10 };
  const ortId = gelungen(await tuer.ortAnlegen(lage)).id;
  const { id } = gelungen(await tuer.standortAnlegen(ortId, lage));
  const staende = async () => [
    (await tuer.ortLaden(ortId))?.aktuell,
    (await tuer.standortLaden(id))?.aktuell,
  ];
  const gezeigt = await staende();
  // Both inputs are measured against the same old state. The first renames and leaves the position
  // out, the second changes only the latitude to 55. The result must keep the name 'Mole' and hold
  // 55 together with 10, not a latitude alone.
  for (const roh of [{ bezeichnung: 'Mole' }, { ...lage, positionBreite: 55 }]) {
    gelungen(await tuer.ortAendern(ortId, roh, gezeigt[0]));
    gelungen(await tuer.standortAendern(id, roh, gezeigt[1]));
  }
  const beides = { werte: { bezeichnung: 'Mole', positionBreite: 55, positionLaenge: 10 } };
  expect(await staende()).toMatchObject([beides, beides]);
});

test('a position finds the nearest visible place or site within 150 m', async () => {
  // Metres north of latitude 50, at about 111,195 metres to a degree; negative values lie to the
  // south.
  const meter = (m: number) => 50 + m / 111_195;
  const bei = (m: number) => ({ positionBreite: meter(m), positionLaenge: '11,0' });
  const hafen = await ort('Hafen', bei(0));
  await standort(hafen, 'Mole', bei(0));
  // The next two lines set traps: at -149.8 m the hidden site Alt and the site Kran of the hidden
  // place Werft are only 9.8 m away, Hafen 149.8 m. All hidden ones must be passed over, and so
  // must a visible site of a hidden place.
  await standort(hafen, 'Alt', { ...bei(-140), ausgeblendet: 'ja' });
  await standort(await ort('Werft', { ...bei(-130), ausgeblendet: 'ja' }), 'Kran', bei(-140));
  await standort(await ort('Bucht'), 'Boje', bei(1000));
  // Hafen and its site Mole share one position, and the place wins the tie. The distance comes
  // back rounded, 149.8 as 150.
  expect(await tuer.ortZuPosition(meter(-149.8), 11)).toEqual({
    ortId: hafen,
    standortId: null,
    name: 'Hafen',
    abstand: 150,
  });
  // 150.4 would also round to 150, so the limit has to apply to the unrounded distance.
  expect(await tuer.ortZuPosition(meter(-150.4), 11)).toBeNull();
  // Bucht has no position of its own, yet its site Boje, 10 m away, is found and named with its
  // place.
  expect(await tuer.ortZuPosition(meter(1010), 11)).toMatchObject({ name: 'Bucht, Boje' });
  expect(await tuer.ortZuPosition('50', '11')).toBeNull();
});

test('learned names become places once, also when taken over twice at a time', async () => {
  await ort('ZADAR');
  // Only 'Biograd' may become a place: the second spelling repeats it, ZADAR exists, one name is
  // blank, and Kaputt lies at latitude 99.
  const punkte = ['Biograd', 'biograd ', 'Zadar', ' '].map((name) => ({
    name,
    breite: 44,
    laenge: 15,
  }));
  await tuer.einstellungSchreiben({
    id: 'positionsnamen',
    punkte: [...punkte, { name: 'Kaputt', breite: 99, laenge: 0 }],
  });
  const beide = await Promise.all([
    tuer.gelernteNamenUebernehmen(),
    tuer.gelernteNamenUebernehmen(),
  ]);
  expect(beide.map(({ angelegt }) => angelegt)).toEqual([1, 0]);
  // The list is sorted by name, so Biograd comes before ZADAR.
  const [biograd] = await tuer.orteListe();
  expect(biograd?.aktuell.werte).toMatchObject({ bezeichnung: 'Biograd', positionBreite: 44 });
  // Sending the stored values back unaltered must not count as a change.
  expect(
    await tuer.ortAendern(biograd?.objekt.id ?? '', biograd?.aktuell.werte ?? {}),
  ).toMatchObject({ geaendert: false });
});

test('the home site keeps every choice, and the same choice writes nothing', async () => {
  const boot = await angelegt(tuer, 'motorboot', 'Möwe');
  const steg = await standort(await ort('Kiel'), 'Steg A');
  const setzen = async (id: string) =>
    gelungen(await tuer.fahrzeugStandortSetzen(boot, id)).geaendert;
  // None on a vehicle without a choice changes nothing, the site does, and its repetition finds
  // the entry just written.
  expect(await Promise.all([setzen(''), setzen(steg), setzen(steg)])).toEqual([false, true, false]);
  expect((await tuer.fahrzeugStandort(boot)).standort).toMatchObject({
    name: 'Steg A',
    ortName: 'Kiel',
  });
  await setzen('');
  // Two entries in all: the repeated choices left no trace.
  expect(await tuer.fahrzeugStandort(boot)).toMatchObject({
    standort: null,
    verlauf: [{ eintrag: { nr: 2 }, alt: 'Kiel, Steg A', neu: 'keiner' }, { alt: null }],
  });
  expect(await tuer.fahrzeugStandortSetzen(boot, 'so-weg')).toMatchObject({ ok: false });
});
