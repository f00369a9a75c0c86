/*
 * Tests areas, the places that give rise to them and the rules they carry, through the public
 * methods of `Daten` on a storage in memory. Most tests create records, change them and load them
 * again, so that they check what was stored and not only what a call returned. Several start two
 * calls at once to show that the queue keeps areas from being made twice.
 */
import { beforeEach, expect, test } from 'vitest';
import { gelungen, idVon, neueTuer, VollerSpeicher } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Gebiete from '../regeln/gebiete/index.ts';
import { ORT_REGEL_OHNE_LAND } from '../regeln/pruefung.ts';
import { FRANKREICH, gepruefterOrt, treffer, WESTEN } from './beispiele/orte.ts';

let speicher: VollerSpeicher;
let tuer: Daten;
// Each test gets an empty storage, so counts such as `neu: 1` do not depend on the tests before
// it. The storage stays in a variable because one test makes its writes fail.
beforeEach(() => {
  speicher = new VollerSpeicher();
  tuer = neueTuer(speicher);
});

/**
 * Sends the present values with the new ones laid over them, as a filled form would, and returns
 * the place as loaded afterwards.
 */
async function aendern(ortId: string, neu: Record<string, unknown>) {
  gelungen(
    await tuer.ortAendern(ortId, { ...(await tuer.ortLaden(ortId))?.aktuell.werte, ...neu }),
  );
  return tuer.ortLaden(ortId);
}

test('a chain takes over an own area of its name, and finds it again after it was renamed', async () => {
  // The small initial is on purpose: the takeover compares names without regard to case. Of the
  // two areas in the chain, the country is taken over and Bayern is new.
  const id = await idVon(tuer.gebietAnlegen({ bezeichnung: 'deutschland', notiz: 'bleibt' }));
  expect(await tuer.ortAusTreffer(treffer('Au'))).toMatchObject({
    gebiete: { neu: 1, uebernommen: 1 },
  });
  // After the renaming only the stored key `land:de` can lead back to this area. Nothing new may
  // arise, and the same id has to head the chain.
  gelungen(await tuer.gebietAendern(id, { bezeichnung: 'Germany', notiz: 'bleibt' }));
  expect(await tuer.ortAusTreffer(treffer('Eck'))).toMatchObject({
    gebiete: { neu: 0, ids: [id, expect.any(String)] },
  });
  expect((await tuer.gebietLaden(id))?.aktuell.werte).toMatchObject({
    ebene: 'land',
    schluessel: 'land:de',
    herkunft: 'eigen',
  });
  expect(await tuer.gebietAnlegen({ bezeichnung: 'BAYERN' })).toMatchObject({ ok: false });
});

test('two hits at once share their areas, and a failing write leaves none behind', async () => {
  Object.assign(speicher, { voll: true, platzFuer: 5 });
  await expect(gepruefterOrt(tuer, 'Au')).rejects.toThrow('voll');
  // The areas and the place go into one write, so its failure may not leave areas without a place.
  expect(await tuer.gebieteListe()).toEqual([]);
  speicher.voll = false;
  // Neither call waits for the other here. The second still has to see the areas of the first: two
  // areas in the end, not four.
  await Promise.all([gepruefterOrt(tuer, 'Au'), gepruefterOrt(tuer, 'Eck')]);
  expect((await tuer.gebieteListe()).map(nameVon)).toEqual(['Bayern', 'Deutschland']);
});

test('one river under two countries is two areas, and each can still be changed and hidden', async () => {
  const kehl = await aendern(await gepruefterOrt(tuer, 'Kehl'), { revierName: 'Rhein' });
  const colmar = await aendern(await gepruefterOrt(tuer, 'Colmar', FRANKREICH), {
    revierName: 'Rhein',
  });
  const id = colmar?.revier?.id ?? '';
  expect(id).not.toBe(kehl?.revier?.id);
  // The other Rhein does not stand in the way, because the name of this one stays as it was.
  expect(await tuer.gebietAendern(id, { bezeichnung: 'Rhein', ausgeblendet: 'ja' })).toMatchObject({
    geaendert: true,
  });
  expect(await tuer.reviereZuLand(colmar?.gebietPfad[0]?.id ?? '')).toEqual([]);
  // For this river 'Bayern' would be a new name, and the chain of Kehl already has an area called
  // so.
  expect(await tuer.gebietAendern(id, { bezeichnung: 'Bayern' })).toEqual({
    ok: false,
    fehler: { bezeichnung: 'Dieses Gebiet gibt es schon.' },
  });
});

test('a place keeps its area and river area through changes, also when the river was renamed', async () => {
  const id = await gepruefterOrt(tuer, 'Kehl');
  const rhein = (await aendern(id, { revierName: 'Rhein' }))?.revier?.id ?? '';
  // Spaces and capitals do not make another river.
  expect((await aendern(id, { revierName: ' rhein ' }))?.revier?.id).toBe(rhein);
  gelungen(await tuer.gebietAendern(rhein, { bezeichnung: 'Oberrhein' }));
  // The key was built from 'Rhein', so this name is found only by comparing the present names.
  expect((await aendern(id, { revierName: 'Oberrhein' }))?.revier?.id).toBe(rhein);
  // A change that does not mention the river leaves it, while the empty text further down removes
  // it.
  gelungen(await tuer.ortAendern(id, { bezeichnung: 'Kehl' }));
  expect(await tuer.ortLaden(id)).toMatchObject({ revier: { id: rhein }, gebietPfad: [{}, {}] });
  expect((await aendern(id, { revierName: '' }))?.verlauf[0]?.aenderungen).toMatchObject([
    { label: 'Revier', alt: 'Oberrhein', neu: null },
  ]);
});

test('a check gives a place its area; its own area follows its name and its country', async () => {
  const id = await idVon(tuer.ortAnlegen({ bezeichnung: 'Steg', land: 'Daheim', notiz: 'bleibt' }));
  // A country typed by hand gives no area, so there is nothing yet to which a rule could be tied.
  expect(await tuer.ortRegelAnlegen(id, {})).toEqual({
    ok: false,
    fehler: { allgemein: ORT_REGEL_OHNE_LAND },
  });
  gelungen(await tuer.ortPruefungUebernehmen(id, treffer('Kehl')));
  expect(await tuer.ortPruefungUebernehmen(id, treffer('Kehl'))).toMatchObject({
    geaendert: false,
  });
  // The first call makes the place's own area and the second finds it, hence `gebietNeu` true and
  // then false.
  const regeln = await Promise.all([
    tuer.ortRegelAnlegen(id, WESTEN),
    tuer.ortRegelAnlegen(id, WESTEN),
  ]);
  expect(regeln).toMatchObject([{ gebietNeu: true }, { gebietNeu: false }]);
  await aendern(id, { bezeichnung: 'Mole', revierName: 'Rhein' });
  // The move to another country drops the river, which lay under the old one. Typed country and
  // note stay, and the place's own area shows the new name under the new parent.
  gelungen(await tuer.ortPruefungUebernehmen(id, treffer('Colmar', FRANKREICH, '48')));
  const ort = await tuer.ortLaden(id);
  expect(ort).toMatchObject({
    revier: null,
    aktuell: { werte: { land: 'Daheim', notiz: 'bleibt', positionBreite: 50 } },
  });
  expect(Gebiete.pfadText(Gebiete.pfad(await tuer.gebieteListe(), ort?.ortGebiet))).toBe(
    'Frankreich › Mole',
  );
});

// Au has a river and, through its rule, an area of its own; Eck has neither. By water Eck
// therefore ends at the country and is reported in `ohneRevier`, by land it ends at the district,
// and by air both shrink to the country.
test.each([
  ['land', ['Deutschland › Bayern › Kreis A › Au', 'Deutschland › Bayern › Kreis A'], []],
  ['wasser', ['Deutschland › Main › Au', 'Deutschland'], ['Eck']],
  ['luft', ['Deutschland'], []],
])('the chains of a trip in the world %s', async (welt, texte, ohneRevier) => {
  const au = await gepruefterOrt(tuer, 'Au', { county: 'Kreis A' });
  await gepruefterOrt(tuer, 'Eck', { county: 'Kreis A' });
  await tuer.ortAnlegen({ bezeichnung: 'Irgendwo' });
  await aendern(au, { revierName: 'Main' });
  await tuer.ortRegelAnlegen(au, WESTEN);
  const orte = (await tuer.orteListe()).map((ort) => ({
    id: ort.objekt.id,
    name: nameVon(ort),
    werte: ort.aktuell.werte,
  }));
  // The rest is gathered in `offen` and compared as a whole, so an additional field in the result
  // would fail the test too.
  const { ketten, ids, ...offen } = Gebiete.kettenAusOrten({
    gebiete: await tuer.gebieteListe(),
    orte,
    welt,
  });
  expect(ketten.map((kette) => Gebiete.pfadText(kette))).toEqual(texte);
  expect(ids).toEqual(ketten[0]?.map(({ id }) => id));
  expect(offen).toEqual({ ohneGebiet: ['Irgendwo'], ohneRevier });
});

test('parents that form a loop end a path', async () => {
  // The area is its own parent. The path has to stop at ten links, or loading it would never end.
  const id = 'ge-kreis';
  await tuer.mitVerlaufAnlegen(
    'gebiete',
    'gebiet',
    'ge',
    { bezeichnung: 'Kreis', elternId: id },
    { id },
  );
  expect((await tuer.gebietLaden(id))?.pfad).toHaveLength(10);
});

// Zero, negative, broken and non-numeric quantities are covered; the 400 nines become `Infinity`
// when turned into a number. The message may concern `menge` alone.
test.each(['0', '-2', '2.5', 'abc', '9'.repeat(400)])(
  'a rule with the quantity %s is refused',
  (menge) => {
    expect(Object.keys(tuer.pruefenRegel({ ...WESTEN, menge }, []).fehler)).toEqual(['menge']);
  },
);

test('an older rule saved as it is stays unchanged; a new kind clears the values of the other', async () => {
  const artId = await idVon(
    tuer.nachweisartAnlegen({ bezeichnung: 'SBF See', gehoertZu: 'person', hatAblauf: 'nein' }),
  );
  const id = await idVon(
    tuer.mitVerlaufAnlegen(
      'regeln',
      'regel',
      'rg',
      { ...WESTEN, gilt: 'ja' },
      { gebietId: 'ge-1' },
    ),
  );
  // The stored rule has `gilt` and the form does not; this alone may not count as a change.
  expect(await tuer.regelAendern(id, WESTEN)).toMatchObject({ geaendert: false });
  const schein = { ...WESTEN, art: 'befaehigung', fahrzeugArten: ['motorboot', 'wasser'] };
  // No kind with this id was created, so the reference has to be refused.
  expect(await tuer.regelAendern(id, { ...schein, artIds: ['na-weg'] })).toMatchObject({
    ok: false,
  });
  gelungen(await tuer.regelAendern(id, { ...schein, artIds: [artId] }));
  // The equipment value ends as null because the new kind has no use for it, and of the two
  // vehicle entries only 'Motorboot' remains.
  expect(
    (await tuer.regelLaden(id))?.verlauf[0]?.aenderungen.map(({ alt, neu }) => [alt, neu]),
  ).toEqual([
    ['Pflichtausrüstung', 'Befähigung'],
    ['Rettungsweste', null],
    [null, 'Motorboot'],
    [null, 'SBF See'],
  ]);
});

test('what a travel check found can only be switched, and only that', async () => {
  const gebietId = await idVon(tuer.gebietAnlegen({ bezeichnung: 'Adria' }));
  const werte = { bezeichnung: 'Vignette', art: 'reisecheck', gilt: 'ja', kategorie: 'Gebühr' };
  const id = await idVon(tuer.mitVerlaufAnlegen('regeln', 'regel', 'rg', werte, { gebietId }));
  // A rule with the kind `reisecheck` refuses the normal change, and the switch refuses a rule of
  // the user's own, so each way serves one sort.
  expect(await tuer.regelAendern(id, WESTEN)).toMatchObject({ ok: false });
  gelungen(await tuer.reisecheckRegelSchalten(id, 'nein'));
  expect((await tuer.regelLaden(id))?.aktuell.werte).toEqual({ ...werte, gilt: 'nein' });
  const eigene = await idVon(tuer.regelAnlegen(gebietId, WESTEN));
  expect(await tuer.reisecheckRegelSchalten(eigene, 'nein')).toMatchObject({ ok: false });
});
