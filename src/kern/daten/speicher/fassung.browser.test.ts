/*
 * Lets windows of this version and of a differing one write to the same database, and checks that
 * nothing kept in memory or on the device outlives a write that its marks don't describe. The
 * differing windows are made by replacing single modules with the sources below. One test compares
 * random writes with a store that has nothing prepared, the other follows a single derivation
 * through several starts.
 */
import { expect, test } from 'vitest';
import { wuerfel } from '../../regeln/beispiele/wuerfel.ts';
import type { Satz } from '../../regeln/saetze.ts';
import type { Tabelle } from '../../regeln/tabellen.ts';
import { neuerVerlaufEintrag } from '../../regeln/verlauf.ts';
import { geoeffnet, tuerImAnderenFenster, tuerUeber } from '../beispiele/umgebung.ts';
import { MemorySpeicher, type Speicher, schreibeintrag } from './index.ts';

/**
 * The replaced sources import the remaining modules by full address, since they don't stand in the
 * folder of those modules.
 */
const SPEICHER = `${location.origin}/src/kern/daten/speicher`;

/** A version that knows none of the subjects of this one: its marks say only that it has written. */
const FRUEHER = {
  'kern/regeln/programm/fassung.ts': `export const FASSUNG = 'frueher';`,
  'kern/daten/speicher/folgen.ts': `
    import { markenLesen, uebernehmen } from '${SPEICHER}/fassung.ts';
    import { ALLES, markenId, markenWeiter } from '${SPEICHER}/marken.ts';
    export * from '${SPEICHER}/folgen.ts?damals';
    export async function folgenZiehen(vorgang, _, { marke }) {
      await uebernehmen(vorgang, false);
      const alles = await markenLesen(vorgang, markenId(ALLES));
      vorgang.objectStore('einstellungen').put(markenWeiter(markenId(ALLES), alles, marke, []));
    }`,
};

/** One from before versions were told apart. */
const OHNE_MARKE = {
  'kern/daten/speicher/folgen.ts': `
    import { markenLesen } from '${SPEICHER}/fassung.ts';
    import { ALLES, markenId, markenWeiter } from '${SPEICHER}/marken.ts';
    export * from '${SPEICHER}/folgen.ts?damals';
    export async function folgenZiehen(vorgang, _, { marke }) {
      const alles = await markenLesen(vorgang, markenId(ALLES));
      const { fassung, ...marken } = markenWeiter(markenId(ALLES), alles, marke, []);
      vorgang.objectStore('einstellungen').put(marken);
    }`,
};

/**
 * Few identifiers, so that random writes keep hitting what was already read and held.
 */
const AKTIVITAETEN = ['ak-1', 'ak-2', 'ak-3'];

/** All that the store holds ready. */
const LESEN: readonly ((speicher: Speicher) => Promise<unknown>)[] = [
  (s) => s.staende('ort'),
  (s) => s.gehalten('komponenteneintraege', ['ko-1', 'ko-2']),
  async (s) => {
    // Renewed extracts are put behind the unchanged ones, so the order may differ from that of a
    // fresh reading and must not count.
    const laufende = await s.auszuege('einstellungen', 'probe', (w) => (w['an'] ? w : null));
    return laufende.map(({ id }) => id).sort();
  },
  (s) => s.neuesterStand('za-1'),
  (s) =>
    s.abgeleitet('zahl', AKTIVITAETEN, (ids) =>
      Promise.all(ids.map((id) => s.anzahl('ereignisse', 'aktivitaetId', id))),
    ),
];

// The first variant takes the device over before it marks. The second leaves all other marks and
// everything derived in place, so only the mark for ALLES, which lacks its fassung, gives the
// foreign write away.
test.each([
  ['an older version', FRUEHER],
  ['one that leaves no version behind', OHNE_MARKE],
])('whatever a window of %s writes, nothing that is held ready hides it', async (_, anders) => {
  const hier = await tuerUeber();
  const dort = (await tuerImAnderenFenster(hier, anders)).speicher;
  const { zahl, eines } = wuerfel(1);
  let nr = 0;
  const satz = (): readonly [Tabelle, Satz & Record<string, unknown>] => {
    // Every draw builds all six candidates and raises the number four times, whichever is chosen:
    // the first one uses 1 for the entry, 2 for the component, 3 for zs-3 and 4 for er-4. The gaps
    // do no harm, and no such number comes twice.
    const eintrag = neuerVerlaufEintrag(
      'ort',
      `or-${zahl(3)}`,
      ++nr,
      { bezeichnung: `${nr}` },
      null,
      '',
    );
    return eines([
      ['orte', { id: `or-${zahl(3)}` }],
      ['verlaeufe', { ...eintrag }],
      ['komponenteneintraege', { id: `en-${zahl(5)}`, komponenteId: `ko-${zahl(3)}`, nr: ++nr }],
      ['einstellungen', { id: `wache-ak-${zahl(3)}`, an: zahl(2) === 0 }],
      ['zaehlerstaende', { id: `zs-${++nr}`, zaehlerId: 'za-1', nr }],
      ['ereignisse', { id: `er-${++nr}`, aktivitaetId: eines(AKTIVITAETEN) }],
    ]);
  };
  for (let schritt = 0; schritt < 60; schritt++) {
    const [tabelle, objekt] = satz();
    const schreiber = eines([hier.tuer.speicher, dort]);
    // A deletion may hit an earlier record where identifiers recur, as in orte. For zs- and er-
    // the number is new, so it meets nothing.
    if (zahl(5) === 0) await schreiber.mehrereLoeschen([{ tabelle, id: objekt.id }]);
    else await schreiber.mehrereSpeichern([schreibeintrag<Tabelle>(tabelle, objekt)]);
    // Now and then the application is started anew.
    const leser = zahl(4) === 0 ? await geoeffnet(hier.name) : hier.tuer.speicher;
    // Filled anew at each step from the plain tables, this store has no earlier answers to hold on
    // to, so what it says is the measure.
    const wahr = new MemorySpeicher();
    await wahr.ersetzenAlles(await leser.alleTabellen());
    // Asking after every write also fills what the reader holds, so the next foreign write meets
    // something that could be outdated.
    for (const lesen of LESEN) expect(await lesen(leser)).toEqual(await lesen(wahr));
  }
});

test('what another version has derived is derived anew', async () => {
  const hier = await tuerUeber();
  const dort = (await tuerImAnderenFenster(hier, FRUEHER)).speicher;
  const ableiten = async (speicher: Speicher, ergebnis: string) => {
    // The given result comes back only if it had to be computed; otherwise the kept one does. The
    // text thus tells where the answer came from.
    const auszuege = await speicher.abgeleitet('probe', ['ak-1'], async () => [ergebnis]);
    return auszuege.get('ak-1');
  };
  // Without a write there would be no mark of the older version for the next start to find.
  await dort.speichern('orte', { id: 'or-1' } as never);
  expect(await ableiten(dort, 'von früher')).toBe('von früher');
  const davor = await geoeffnet(hier.name);
  expect(davor.nachUpdate).toBe(true);
  expect(await ableiten(davor, 'neu')).toBe('neu');
  // The older window goes on, and must not put its own in the place of this one.
  expect(await ableiten(dort, 'von früher')).toBe('von früher');
  const danach = await geoeffnet(hier.name);
  // The start before has made the marks this version's own, and the older window has only read
  // since.
  expect(danach.nachUpdate).toBe(false);
  // Getting the second result rather than the third proves that it was kept on the device and that
  // the older window didn't overwrite it.
  expect(await ableiten(danach, 'noch einmal')).toBe('neu');
});
