/*
 * Runs the document methods against a fresh `Daten` and one motorboat per test, mostly through the
 * public calls. Where a state cannot be reached that way, such as a cost item of another data room
 * or a file without content, the tests write straight to `tuer.speicher` or replace one of its
 * methods. The shared inputs `DATEI` and `LINK` are valid as they stand, and the tests spread them
 * and spoil single fields.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { angelegt, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { TEXT_VOM_BESITZER } from '../../freigaben/regeln/leihe.ts';

/**
 * Four bytes long, which is where the sizes of 4 below come from. The name has two dots, so the
 * tests see that the last ending alone is cut off.
 */
const PDF = new File(['%PDF'], 'Heizung.Anleitung.pdf', { type: 'application/pdf' });
const DATEI = { quelle: 'datei', art: 'bedienung', datei: PDF };
const LINK = { quelle: 'link', art: 'bedienung', bezeichnung: 'Handbuch', link: 'Werft.example' };

let tuer: Daten;
let boot: string;

beforeEach(async () => {
  tuer = neueTuer();
  boot = await angelegt(tuer, 'motorboot', 'Möwe');
});

const komponente = (bezeichnung: string) =>
  idVon(tuer.komponenteAnlegen(boot, null, 'sonstiges', { bezeichnung }));

test('a file names its document and stays as it is through every change', async () => {
  const id = await idVon(tuer.dokumentAnlegen(boot, null, DATEI));
  const vorher = (await tuer.dokumentLaden(id))?.aktuell.werte ?? {};
  expect(vorher).toEqual({
    bezeichnung: 'Heizung.Anleitung',
    art: 'bedienung',
    link: null,
    notiz: null,
    quelle: 'datei',
    dateiName: 'Heizung.Anleitung.pdf',
    dateiTyp: 'application/pdf',
    dateiGroesse: 4,
  });
  // Feeding the stored values back, file fields included, must count as no change.
  expect(await tuer.dokumentAendern(id, vorher)).toEqual({ ok: true, id, geaendert: false });
  // Of all these fields just `bezeichnung` gets through. Source, link and file name of a filed PDF
  // stay, as the next comparison shows.
  await tuer.dokumentAendern(id, { ...LINK, dateiName: 'anders' });
  const geladen = await tuer.dokumentLaden(id);
  expect(geladen?.aktuell.werte).toEqual({ ...vorher, bezeichnung: 'Handbuch' });
  // Loading a document leaves the content out; `dateiHolen` is the way to the bytes.
  expect(geladen?.datei).not.toHaveProperty('inhalt');
  expect(await new Response((await tuer.dateiHolen(id))?.inhalt).text()).toBe('%PDF');
});

test('a file that is gone since it was chosen is refused, and leaves no document', async () => {
  const datei = new File(['%PDF'], 'fort.pdf');
  // The failure sits in reading a slice, so it is met only if the file is really read before the
  // write. Its size and name alone would look fine.
  vi.spyOn(datei, 'slice').mockImplementation(() => {
    const verweis = new Blob(['%PDF']);
    vi.spyOn(verweis, 'arrayBuffer').mockRejectedValue(new DOMException('', 'NotReadableError'));
    return verweis;
  });
  expect(await tuer.dokumentAnlegen(boot, null, { ...DATEI, datei })).toMatchObject({
    fehler: { datei: 'Diese Datei lässt sich nicht mehr lesen. Bitte wähle sie noch einmal.' },
  });
  expect(await tuer.dokumenteListe(boot)).toEqual([]);
});

test('a link is stored in its standard form, without the file that was chosen before', async () => {
  // Both a link and a file are given. `quelle` decides, and the file is dropped.
  const id = await idVon(tuer.dokumentAnlegen(boot, null, { ...LINK, datei: PDF }));
  expect(await tuer.dokumentLaden(id)).toMatchObject({
    aktuell: { werte: { link: 'https://werft.example/', dateiName: null } },
    datei: null,
  });
});

// Each row lists the refused fields in the order of the error object, since `Object.keys` keeps
// insertion order. The name `.pdf` has nothing before its ending and so cannot stand in for a
// missing `bezeichnung`. A blank link counts as missing, and a scheme such as `javascript:` is
// refused.
test.each([
  [{}, ['bezeichnung', 'art', 'quelle']],
  [{ ...DATEI, datei: new File([], 'leer.pdf') }, ['datei']],
  [{ ...DATEI, datei: new File(['x'], '.pdf'), art: 'roman' }, ['bezeichnung', 'art']],
  [{ ...LINK, link: ' ' }, ['link']],
  [{ ...LINK, link: 'javascript:alert(1)' }, ['link']],
])('a document with %o is refused at %o', async (roh, felder) => {
  const ergebnis = await tuer.dokumentAnlegen(boot, null, roh);
  expect(Object.keys(ergebnis.ok ? {} : ergebnis.fehler)).toEqual(felder);
});

test('what a document is filed at must belong to its vehicle; a case brings its component', async () => {
  const [motor, heizung] = [await komponente('Motor'), await komponente('Heizung')];
  const auto = await angelegt(tuer, 'auto', 'Kombi');
  const fall = await idVon(
    tuer.vorgangAnlegen(boot, motor, 'arbeit', { bezeichnung: 'Ölwechsel', ausfuehrung: 'selbst' }),
  );
  // Cost items are written directly. `ko-1` lies in the data room of `tuer`, as its use further
  // down shows; `ko-2` differs in nothing but id and data room.
  const posten = { id: 'ko-1', fahrzeugId: boot, datenraumId: 'dr-1', erstelltAm: '' };
  await tuer.speicher.speichern('kosten', posten);
  await tuer.speicher.speichern('kosten', { ...posten, id: 'ko-2', datenraumId: 'dr-2' });
  // The first attempt breaks two rules, as both case and cost item belong to the boat. The
  // expected message proves that the cost item is checked first. The second fails on the data room
  // alone, the third on the case, the fourth on the component.
  const absagen = await Promise.all([
    tuer.dokumentAnlegen(auto, null, LINK, fall, 'ko-1'),
    tuer.dokumentAnlegen(boot, null, LINK, null, 'ko-2'),
    tuer.dokumentAnlegen(auto, null, LINK, fall),
    tuer.dokumentAnlegen(auto, motor, LINK),
  ]);
  expect(absagen.map((absage) => !absage.ok && absage.fehler['allgemein'])).toEqual([
    'Dieser Posten wurde nicht gefunden.',
    'Dieser Posten wurde nicht gefunden.',
    'Dieser Vorgang wurde nicht gefunden.',
    'Diese Komponente wurde nicht gefunden.',
  ]);

  // `heizung` is asked for, but the case hangs on `motor`, so the document is listed under Motor.
  await tuer.dokumentAnlegen(boot, heizung, LINK, fall);
  await tuer.dokumentAnlegen(boot, null, LINK, null, 'ko-1');
  expect(await tuer.dokumenteFuerVorgang(fall)).toMatchObject([
    { besitzer: 'Motor', vorgangName: 'Ölwechsel' },
  ]);
  expect(await tuer.dokumenteFuerKosten('ko-1')).toMatchObject([
    { besitzer: null, kostenId: 'ko-1' },
  ]);
});

test('the list goes by owner, kind and name', async () => {
  const [motor, heizung] = [await komponente('Motor'), await komponente('Heizung')];
  // The expected order: the vehicle itself comes before its components, and these go by name.
  // Kinds follow an order of their own, as `wartung` stands before `foto`. Names ignore case and
  // compare numbers by value, so 2 comes before 10.
  const folge = [
    [null, 'wartung', 'Plan 2'],
    [null, 'wartung', 'plan 10'],
    [null, 'foto', 'Bug'],
    [heizung, 'sonstiges', 'Zettel'],
    [motor, 'bedienung', 'Anleitung'],
  ] as const;
  // Created back to front, so that the order of creation cannot pass for the sorted one.
  for (const [an, art, bezeichnung] of [...folge].reverse()) {
    await tuer.dokumentAnlegen(boot, an, { ...LINK, art, bezeichnung });
  }
  expect((await tuer.dokumenteListe(boot)).map(nameVon)).toEqual(folge.map(([, , name]) => name));
});

test('document and file are one write, and a full device is said at the file', async () => {
  const schreiben = vi.spyOn(tuer.speicher, 'mehrereSpeichern');
  // The first write fails for lack of room, known here by its message, and becomes an error at
  // `datei`. The second is any other failure and must reject.
  schreiben
    .mockRejectedValueOnce(new Error('Quota exceeded'))
    .mockRejectedValueOnce(new Error('Kaputt.'));
  expect(await tuer.dokumentAnlegen(boot, null, DATEI)).toMatchObject({
    fehler: { datei: expect.stringContaining('nicht genug Speicherplatz frei. Gib Platz frei') },
  });
  await expect(tuer.dokumentAnlegen(boot, null, DATEI)).rejects.toThrow('Kaputt.');
  // The first argument of the first call holds all three records, which shows that one write
  // carries them.
  expect(schreiben.mock.calls[0]?.[0].map(({ tabelle }) => tabelle)).toEqual([
    'dokumente',
    'verlaeufe',
    'dateien',
  ]);
});

test('a file whose content has not arrived takes no room', async () => {
  const datei = await tuer.dateiHolen(await idVon(tuer.dokumentAnlegen(boot, null, DATEI)));
  // A second file record with null content. Were it counted, the result would be two files.
  if (datei) await tuer.speicher.speichern('dateien', { ...datei, id: 'da-2', inhalt: null });
  expect(await tuer.dateienBelegung()).toEqual({ anzahl: 1, bytes: 4 });
});

test('a copy from the owner of a borrowed vehicle cannot be changed', async () => {
  const id = await idVon(tuer.dokumentAnlegen(boot, null, LINK));
  // Writing under the same id replaces the record, now marked by `vomBesitzer` as a copy from the
  // owner.
  await tuer.speicher.speichern('dokumente', {
    id,
    fahrzeugId: boot,
    erstelltAm: '',
    vomBesitzer: 'fr-1',
  });
  expect(await tuer.dokumentAendern(id, { ...LINK, notiz: 'Meins' })).toEqual({
    ok: false,
    fehler: { allgemein: TEXT_VOM_BESITZER },
  });
});
