/*
 * Exercises damage reports from creation to listing against a fresh data door, mostly through its
 * public methods. The helper auto sets up one car and short ways to create reports and list cases.
 * Where a state can't be reached by those methods, such as a borrowed vehicle or an old report,
 * the tests write it into the store directly.
 */
import { expect, test } from 'vitest';
import { angelegt, gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import { vorhanden } from '../../logbuch/daten/beispiele/logbuch.ts';

const WERTE = { schadenart: 'glas', datum: '2026-06-14', hergang: 'Steinschlag' };
const FOTO = new File(['x'], 'a.jpg', { type: 'image/jpeg' });

/**
 * The clock is handed out with the door, so that a test can move the time between two reports.
 */
async function auto() {
  const uhr = new Uhr();
  const tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  const fz = await angelegt(tuer, 'auto', 'Kombi', { kennzeichen: 'HH-A 1', versicherung: 'HUK' });
  const bericht = async (werte = {}, vorgangId: string | null = null) =>
    gelungen(await tuer.schadensberichtAnlegen(fz, vorgangId, { ...WERTE, ...werte }));
  const faelle = async () => (await tuer.schadensberichtVorgaenge(fz)).map(({ label }) => label);
  return { uhr, tuer, fz, bericht, faelle };
}

test('a report opens one fault, or hangs on the chosen one and shows its documents', async () => {
  const { tuer, fz, bericht, faelle } = await auto();
  const erster = await bericht();
  await tuer.schadensberichtFotoAnlegen(erster.id, FOTO);
  // Hangs on the case of the first report, so both share one fault and its documents.
  const zweiter = await bericht({}, erster.vorgangId);
  await tuer.schadensberichtFotoAnlegen(
    zweiter.id,
    new File(['x'], 'a.pdf', { type: 'application/pdf' }),
  );
  // The null given as case here doesn't detach the report: the documents expected below are still
  // those of the shared case.
  await idVon(tuer.schadensberichtAendern(zweiter.id, null, { ...WERTE, schadenart: 'wild' }));
  expect([erster.stoerungNeu, zweiter.stoerungNeu, await faelle()]).toEqual([
    true,
    false,
    ['Schaden: Glasschaden, 14.06.2026'],
  ]);
  // The receipt was filed through the second report and the photo through the first. Both appear,
  // numbered across the case, with the later one in front.
  expect(await tuer.schadensberichtLaden(zweiter.id)).toMatchObject({
    werte: { schadenart: 'wild' },
    belege: [
      { bezeichnung: 'Beleg 2', istBild: false },
      { bezeichnung: 'Schadensfoto 1', art: 'Foto', istBild: true },
    ],
  });
  expect(await tuer.schadensberichtVorschlag(fz, erster.vorgangId)).toMatchObject({
    fahrzeug: { kennzeichen: 'HH-A 1' },
    werte: { datum: '2026-06-14', versicherung: 'HUK' },
  });
});

/**
 * 249 characters long: 25 times 10, less the trimmed space. A description cut short would fail the
 * comparison.
 */
const SCHADEN = 'Delle in der Motorhaube, '.repeat(10).trim();

test.each([
  ['of an own vehicle', {}, 'Steinschlag'],
  [
    'of a borrowed one, which goes home without it,',
    { geliehen: { freigabeId: 'fg-1' } },
    `${SCHADEN} – Steinschlag`,
  ],
])('the fault of a report %s tells what its owner has to know', async (_, leihe, beschreibung) => {
  const { tuer, fz, bericht } = await auto();
  const fahrzeug = vorhanden(await tuer.speicher.holen('fahrzeuge', fz));
  // Lending is simulated by writing the field straight into the stored vehicle, before the report
  // opens its fault.
  await tuer.speicher.speichern('fahrzeuge', { ...fahrzeug, ...leihe });
  const { id, vorgangId } = await bericht({ schaden: SCHADEN });
  expect((await tuer.vorgangLaden(vorgangId))?.aktuell.werte).toMatchObject({ beschreibung });
  // The report keeps its own account of events in both cases; only the fault's description is
  // extended.
  expect((await tuer.schadensberichtLaden(id))?.werte.hergang).toBe('Steinschlag');
});

test('the case of another vehicle is refused everywhere', async () => {
  const { tuer, fz, bericht } = await auto();
  // A genuine case, but opened by a report of a second vehicle.
  const fremd = gelungen(
    await tuer.schadensberichtAnlegen(await angelegt(tuer, 'auto', 'Bus'), null, WERTE),
  ).vorgangId;
  const absage = {
    ok: false,
    fehler: { vorgangId: 'Dieser Vorgang gehört nicht zu diesem Fahrzeug.' },
  };
  expect(await tuer.schadensberichtAnlegen(fz, fremd, WERTE)).toEqual(absage);
  expect(await tuer.schadensberichtAendern((await bericht()).id, fremd, WERTE)).toEqual(absage);
  // The proposal answers with a plain text instead of messages by field, and calls the case not
  // found.
  expect(await tuer.schadensberichtVorschlag(fz, fremd)).toEqual({
    ok: false,
    fehler: 'Dieser Vorgang wurde nicht gefunden.',
  });
});

test('an old report without a case gets exactly one, however its photos come', async () => {
  const { tuer, fz, faelle } = await auto();
  // Stored as older data may look: a null among the reports, and a report without a case or
  // timestamps. Reading must cope with both.
  const berichte = [null, { id: 'sb-1', fahrzeugId: fz, vorgangId: null, werte: WERTE }];
  await tuer.einstellungSchreiben({ id: 'schadensberichte', berichte });
  // The empty file must open no fault; otherwise the first real photo below would no longer report
  // stoerungNeu as true.
  expect(await tuer.schadensberichtFotoAnlegen('sb-1', new File([], 'leer.jpg'))).toMatchObject({
    ok: false,
  });
  const fotos = await Promise.all(
    [FOTO, FOTO, FOTO].map((foto) => tuer.schadensberichtFotoAnlegen('sb-1', foto)),
  );
  // Sent together, but handled in turn: the first opens the fault, the others find it.
  expect(fotos.map((foto) => gelungen(foto).stoerungNeu)).toEqual([true, false, false]);
  expect(await faelle()).toHaveLength(1);
  expect((await tuer.schadensberichtLaden('sb-1'))?.belege).toHaveLength(3);
});

test('changes made at once all survive; lists run from the newest and skip the hidden', async () => {
  const { uhr, tuer, fz, bericht } = await auto();
  const [verborgen, alt] = await Promise.all([bericht({ ort: 'verborgen' }), bericht()]);
  // Hiding one report and changing the other at the same time rewrites the same document; neither
  // change may swallow the other.
  await Promise.all([
    tuer.schadensberichtAusblenden(verborgen.id, true),
    tuer.schadensberichtAendern(alt.id, null, { ...WERTE, ort: 'alt', datum: '2026-01-01' }),
  ]);
  // Gives the next report a later creation time than the hidden one, with which it shares the date
  // of damage. The changed one goes last with its January date.
  uhr.weiter({ minuten: 1 });
  await bericht({ ort: 'neu' });
  const orte = async (alle: boolean) =>
    (await tuer.schadensberichteListe(fz, alle)).map(({ werte }) => werte.ort);
  expect([await orte(false), await orte(true)]).toEqual([
    ['neu', 'alt'],
    ['neu', 'verborgen', 'alt'],
  ]);
  // Three reports less the hidden one.
  expect(await tuer.schadensberichteAnzahl()).toEqual({ [fz]: 2 });
});
