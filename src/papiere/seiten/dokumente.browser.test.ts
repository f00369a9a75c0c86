/*
 * Tries out the pages for documents in a real browser: the vehicle's own section, the searchable
 * list, the form and the page of a single document. Before each test, fresh pages and a motorboat
 * named Möwe are set up. The tests store data directly through `tuer`, open an address and then
 * read what the page shows.
 */
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import {
  finde,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
  wurzel,
} from '../../anwendung/beispiele/seiten.ts';
import { angelegt, idVon } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';

/**
 * The base for documents that need no file; tests spread it and add a name.
 */
const LINK = { quelle: 'link', art: 'bedienung', link: 'werft.example' };

let tuer: Daten;
let boot: string;

// `tuer` and `boot` are replaced for each test, so no document of one test turns up in the counts
// of another.
beforeEach(async () => {
  tuer = neueSeiten();
  boot = await angelegt(tuer, 'motorboot', 'Möwe');
});

test('the vehicle shows its own documents and leads to a list of all that can be searched', async () => {
  // A component and a case, so that documents can hang on something other than the vehicle itself.
  const heizung = await idVon(
    tuer.komponenteAnlegen(boot, null, 'sonstiges', { bezeichnung: 'Heizung' }),
  );
  const fall = await idVon(
    tuer.vorgangAnlegen(boot, null, 'arbeit', { bezeichnung: 'Anstrich', ausfuehrung: 'selbst' }),
  );
  await tuer.dokumentAnlegen(boot, null, { ...LINK, bezeichnung: 'Bordbuch' });
  await oeffnen(`#/fahrzeug/${boot}`);
  // With one document, filed at the vehicle itself, the full list would show nothing more, so no
  // link leads there.
  expect(wurzel.textContent).not.toContain('Alle Dokumente ansehen');

  // One document goes to the component and one to the case. The vehicle's section still names only
  // `Bordbuch`, but the link counts all three.
  await tuer.dokumentAnlegen(boot, heizung, { ...LINK, bezeichnung: 'Brenner' });
  await tuer.dokumentAnlegen(boot, null, { ...LINK, bezeichnung: 'Farbe' }, fall);
  await oeffnen(`#/fahrzeug/${boot}`);
  expect(texte('[aria-label=Dokumente] a')).toEqual([
    'Bordbuch Link Bedienungsanleitung',
    'Alle Dokumente ansehen (3), auch die der Komponenten und Vorgänge',
    'Dokument hinzufügen',
  ]);
  await oeffnen(`#/fahrzeug/${boot}/dokumente`);
  // Three documents bring no search field; the fourth, added next, does.
  expect(wurzel.querySelector('input')).toBeNull();

  await tuer.dokumentAnlegen(boot, null, {
    ...LINK,
    bezeichnung: 'Diesel',
    notiz: 'für die Heizung',
  });
  await oeffnen(`#/fahrzeug/${boot}/dokumente`);
  // Spaces around the search word and its case don't matter. `Heizung` finds `Diesel` by its note
  // and `Brenner` by the component it belongs to, whose name appears as a heading. `Farbe` is
  // found through its case `Anstrich`, which gets no heading of its own.
  for (const [suche, treffer] of [
    [' HEIZUNG ', ['Möwe', 'Diesel', 'Heizung', 'Brenner']],
    ['anstrich', ['Möwe', 'Farbe']],
    ['Segel', ['Nichts gefunden.']],
  ] as const) {
    await page.getByLabelText('Dokumente suchen').fill(suche);
    expect(texte('.dokumentgruppen :is(h2, strong, p)')).toEqual(treffer);
  }
});

test('the form follows the source, and a chosen file gives the name that nobody has typed', async () => {
  await oeffnen(`#/fahrzeug/${boot}/dokument/neu`);
  const name = page.getByLabelText('Bezeichnung');
  // The rows build on each other in one open form. The second file replaces the name taken from
  // the first, since nobody typed it, and only the last ending is cut off: `Plan.2.pdf` gives
  // `Plan.2`. Once `Bauplan` is typed, a further file leaves it alone.
  for (const [getippt, datei, danach] of [
    [null, 'Falsch.pdf', 'Falsch'],
    [null, 'Plan.2.pdf', 'Plan.2'],
    ['Bauplan', 'Plan.3.pdf', 'Bauplan'],
  ] as const) {
    if (getippt) await name.fill(getippt);
    await page.elementLocator(finde('#f-datei')).upload(new File(['%PDF'], datei));
    await expect.element(name).toHaveValue(danach);
  }
  // Switching to a link swaps the file field for `link`. `quelle` appears twice because two form
  // elements share that name.
  await page.getByLabelText('Link im Internet').click();
  expect(
    [...wurzel.querySelectorAll('form [name]')].map((feld) => feld.getAttribute('name')),
  ).toEqual(['quelle', 'quelle', 'bezeichnung', 'art', 'link', 'notiz']);
});

test('a copy from the owner of a borrowed vehicle offers neither a change nor a local file', async () => {
  const datei = new File(['Bild'], 'bug.png', { type: 'image/png' });
  const id = await idVon(tuer.dokumentAnlegen(boot, null, { quelle: 'datei', art: 'foto', datei }));
  // Stores a record under the document's own id that carries `vomBesitzer`, which makes the page
  // treat it as the owner's copy.
  await tuer.speicher.speichern('dokumente', {
    id,
    fahrzeugId: boot,
    erstelltAm: '',
    vomBesitzer: 'fr-1',
  });
  await oeffnen(`#/dokument/${id}`);
  // The size comes from the content `Bild`, which is four bytes long.
  expect(texte('dd')).toEqual(['bug.png (4 Byte)', 'beim Dienst, zum Öffnen braucht es Internet']);
  // Neither a button nor a preview may show, even though the file is an image.
  expect(texte('main :is(.knopf, img)')).toEqual([]);
});

test.each([
  ['vorgang', 'vorgaenge', 'dokumenteFuerVorgang'],
  ['kosten', 'kosten', 'dokumenteFuerKosten'],
] as const)(
  'the form at #/%s starts with a photo and files it there',
  async (typ, tabelle, liste) => {
    // Creates the record straight in its table, with the made-up kind `xy`, so the test needs no
    // valid input for a real case or cost.
    const { id } = await tuer.mitVerlaufAnlegen(
      tabelle,
      typ,
      'xy',
      { bezeichnung: 'Anker' },
      { fahrzeugId: boot },
    );
    await oeffnen(`#/${typ}/${id}/dokument/neu`);
    expect(texte('.krumen a').slice(-2)).toEqual(['Möwe', 'Anker']);
    // Neither a name nor a kind is entered; the `foto` expected below has to come from the form
    // itself.
    await page.elementLocator(finde('#f-datei')).upload(new File(['Bild'], 'Kette.png'));
    knopf('Speichern').click();
    // The click doesn't wait for the save to finish, so the list is asked again until the document
    // appears.
    await expect
      .poll(() => tuer[liste](id))
      .toMatchObject([{ aktuell: { werte: { art: 'foto' } } }]);
  },
);
