/*
 * Plays the component form through in the browser and compares the pages and the stored values.
 * Every test starts with a new `bord`, opens a form by its address and works its controls as a
 * user would. Where saving should succeed, `weiterMit` waits for the next address; where a refusal
 * is expected, the button is only clicked and the message polled for, because the address stays.
 */
import { beforeEach, expect, test } from 'vitest';
import {
  finde,
  folge,
  knopf,
  neueSeiten,
  oeffnen,
  setze,
  texte,
  weiterMit,
} from '../../../anwendung/beispiele/seiten.ts';
import { INHALT_80, neuesBord } from '../../daten/beispiele/bord.ts';

let bord: Awaited<ReturnType<typeof neuesBord>>;

beforeEach(async () => {
  bord = await neuesBord(neueSeiten());
});

const neu = (frage = '') => oeffnen(`#/fahrzeug/${bord.fz}/komponente/neu${frage}`);
/**
 * Means something only while the vehicle has a single component.
 */
const einzige = async () => (await bord.tuer.komponentenListe(bord.fz))[0];

test('a motorhome with two engines and a tank ticked asks for them one after the other', async () => {
  await oeffnen('#/neu');
  finde('[name=art][value=motorboot]').click();
  // The offer is loaded after the click, so the rows must be awaited before they can be ticked.
  await expect.poll(() => texte('.checkzeile')).toHaveLength(14);
  for (const wert of ['motor', 'tank', 'klima', 'boiler'])
    finde(`.checkzeile [value=${wert}]`).click();
  setze('[aria-label="Anzahl Motor"]', '2');
  // The detour over another kind shows that rows keep ticks and counts as long as each kind offers
  // them.
  finde('[name=art][value=auto]').click();
  await expect.poll(() => texte('.checkzeile')).toHaveLength(5);
  finde('[name=art][value=wohnmobil]').click();
  await expect.poll(() => texte('.checkzeile')).toHaveLength(14);
  setze('#f-bezeichnung', 'Falke');
  await weiterMit('Speichern');
  // Four forms: two engines, the tank and the air conditioning. The boiler lost its tick in the
  // changes of kind.
  expect(texte('h1, .meldung')).toEqual([
    'Fahrzeug angelegt. Jetzt kommen die Komponenten, die du angehakt hast.',
    'Komponente 1 von 4: Tank (Kraftstoff)',
  ]);
  expect(texte('form > fieldset > legend')).toContain('Inhalt des Tanks');
  await weiterMit('Speichern');
  // The second form is that of the first engine, already marked as a consumer and with a short
  // name made from „Motor 1“.
  expect([finde('[name=verbraucher]:checked').value, finde('#f-kurzname').value]).toEqual([
    'ja',
    'MO1',
  ]);
  await weiterMit('Speichern');
  await weiterMit('Speichern');
  await weiterMit('Speichern');
  expect(texte('.meldung')).toEqual(['Alle Komponenten aus der Checkliste sind abgefragt.']);
  expect(texte('.dritte strong')).toEqual([
    'Motor 1',
    'Motor 2',
    'Tank (Kraftstoff)',
    'Klimaanlage',
  ]);
  // Once the series is through, its address opens the ordinary form.
  await oeffnen(`${location.hash}/komponente/neu?anlage=ja&nr=0`);
  expect(texte('h1')).toEqual(['Hauptkomponente hinzufügen']);
});

test('a half-filled form waits while its tank is created, and comes back once', async () => {
  await neu('?art=heizung');
  finde('[name=verbraucher][value=ja]').click();
  setze('#f-stoff', '__neu__');
  setze('#f-neuerStoff', 'Pellets');
  knopf('Weitere Versorgung hinzufügen').click();
  knopf('Weitere Versorgung hinzufügen').click();
  setze('#f-weitere-0-stoff', 'Diesel');
  setze('#f-weitere-1-stoff', 'Strom');
  setze('#f-weitere-1-spannung', '24 V');
  // This takes away the Diesel row. Of the further supplies only electricity is left, and it is
  // stored as `v2`.
  knopf('Diese Versorgung entfernen').click();
  await weiterMit('Tank anlegen');
  await weiterMit('Speichern');
  finde('[name=quellen]').click();
  // The address of the form with the draft restored. Handing the draft out clears it, so opening
  // this address again must show an empty form.
  const rueckweg = location.hash;
  await weiterMit('Speichern');
  const liste = bord.tuer.sortiereKomponenten(await bord.tuer.komponentenListe(bord.fz));
  expect(liste[1]?.aktuell.werte).toMatchObject({
    bezeichnung: 'Heizung',
    stoff: 'Pellets',
    quellen: [liste[0]?.komponente.id],
    weitere: [{ id: 'v2', stoff: 'Strom', spannung: '24 V' }],
  });
  await oeffnen(rueckweg);
  expect(finde('[name=verbraucher]:checked').value).toBe('');
});

test('the back button of the tank’s form brings the half-filled one back too', async () => {
  await neu('?art=heizung');
  setze('#f-bezeichnung', 'Truma');
  finde('[name=verbraucher][value=ja]').click();
  await weiterMit('Tank anlegen');
  history.back();
  // `history.back()` returns before the address has changed. The entry it reaches carries
  // `entwurf=ja`, because parking the form replaced that entry.
  await expect.poll(() => location.hash).not.toContain('art=tank');
  await oeffnen(location.hash);
  expect(finde('#f-bezeichnung').value).toBe('Truma');
});

test('the half-filled form is there also in a window that was loaded anew meanwhile', async () => {
  await neu('?art=heizung');
  setze('#f-bezeichnung', 'Truma');
  finde('[name=verbraucher][value=ja]').click();
  const form = location.hash;
  await weiterMit('Tank anlegen');
  // The window begins without what its scripts had in memory.
  const neuesFenster = './entwurf.ts?neu';
  // The query makes this a separate module for the loader, so its top level runs again and can
  // take the draft only from `sessionStorage`.
  const { entwurfAbholen }: typeof import('./entwurf.ts') = await import(
    /* @vite-ignore */ neuesFenster
  );
  location.hash = `${form}&entwurf=ja`;
  expect(entwurfAbholen()?.werte).toMatchObject({ bezeichnung: 'Truma', verbraucher: 'ja' });
  // Clearing writes `JSON.stringify(null)`, so the entry holds the text `null` and is not missing.
  expect(sessionStorage.getItem('drovalin-komponentenentwurf')).toBe('null');
});

test('a source that this device does not have keeps nobody from saving', async () => {
  const id = await bord.haupt('motor', 'Motor', { verbraucher: 'ja' });
  // Neither source exists as a component, so `tankwahl` has no box for it. Saving must still keep
  // both ids.
  const weitere = [{ id: 'v2', stoff: 'Benzin', quellen: ['ko-fern'] }];
  await bord.unterschieben(id, { quellen: ['ko-weg'], weitere });
  await oeffnen(`#/komponente/${id}/aendern`);
  setze('#f-modell', 'D2');
  await weiterMit('Speichern');
  expect(await bord.werte(id)).toMatchObject({ modell: 'D2', quellen: ['ko-weg'], weitere });
});

test('saving an untouched form changes nothing: foreign list entries and a hidden tank stay', async () => {
  // Tank 2 is created first so that the stored order, 0, 2, 1, differs from that of the boxes, 1,
  // 2 and then the hidden 0. The order alone must not count as a change.
  const [zwei, eins] = [await bord.haupt('tank', 'Tank 2'), await bord.haupt('tank', 'Tank 1')];
  const versteckt = await bord.haupt('tank', 'Tank 0');
  const id = await bord.haupt('heizung', 'Ofen', { verbraucher: 'ja' });
  const quellen = [versteckt, zwei, eins];
  // The ids leave a gap on purpose: `v3` and `v5` must stay and not be numbered anew.
  await bord.unterschieben(id, {
    stoff: 'Holz',
    quellen,
    weitere: [
      { id: 'v3', stoff: 'Torf', quellen },
      { id: 'v5', stoff: 'Strom', quellen: [], spannung: '48 V' },
    ],
    merkmale: [{ name: 'Zug', wert: '12', einheit: 'Pa' }],
  });
  await bord.tuer.komponenteAusblenden(versteckt, true);
  await oeffnen(`#/komponente/${id}/aendern`);
  expect(texte('label:has([name=quellen]:checked)')).toContain(
    'Tank 0 – ausgeblendet oder ausgebaut',
  );
  // Choosing another substance must not take the carried one off the list, or there would be no
  // way back to it.
  setze('#f-stoff', 'Diesel');
  expect(texte('#f-stoff option')).toContain('Holz');
  setze('#f-stoff', 'Holz');
  await weiterMit('Speichern');
  expect(texte('.meldung')).toEqual(['Es gab keine Änderung.']);
});

test('a tank form shows the level exactly and does not bring it back after a refuelling', async () => {
  const id = await bord.haupt('tank', 'Tank', { fuellstand: '45,25', merkmale: INHALT_80 });
  await oeffnen(`#/komponente/${id}/aendern`);
  expect(finde('#f-fuellstand').value).toBe('45,25');
  // The level changes while the form is still open with 45,25. Saving only the manufacturer must
  // leave the 80 alone.
  await bord.aendern(id, { fuellstand: '80' });
  setze('#f-hersteller', 'Vetus');
  await weiterMit('Speichern');
  expect(await bord.werte(id)).toMatchObject({ fuellstand: 80, hersteller: 'Vetus' });
  await folge('Angaben ändern');
  setze('#f-fuellstand', '12,5');
  await weiterMit('Speichern');
  expect((await bord.werte(id))['fuellstand']).toBe(12.5);
});

test('short name and units are suggested, but never over what the user has entered', async () => {
  await neu();
  finde('[name=art][value=motor]').click();
  setze('#f-bezeichnung', 'Motor Steuerbord');
  expect(finde('#f-kurzname').value).toBe('MOSTB');
  setze('#f-kurzname', ' stb ');
  // The third row stays empty and must be neither refused nor stored.
  for (let i = 0; i < 3; i++) knopf('Merkmal hinzufügen').click();
  setze('#f-bezeichnung', 'Motor rechts');
  // The known feature is found despite the small letter and brings „l“ and „Betriebsstunde“. Row 2
  // gets its unit before its name, so nothing is suggested over it.
  setze('[aria-label="Merkmal 1"]', 'verbrauch');
  setze('[aria-label="Wert 1"]', '4');
  setze('[aria-label="Einheit 2"]', '__neu__');
  setze('[aria-label="Neue Einheit 2"]', 'hp');
  setze('[aria-label="Merkmal 2"]', 'Leistung');
  knopf('Speichern').click();
  await expect
    .poll(() => texte('.fehler'))
    .toEqual(['Bitte bei jedem Merkmal Name und Wert eingeben.']);
  setze('[aria-label="Wert 2"]', '30');
  // Two taps in a row must create one component, not two.
  knopf('Speichern').click();
  await weiterMit('Speichern');
  expect(await bord.tuer.komponentenListe(bord.fz)).toHaveLength(1);
  expect((await einzige())?.aktuell.werte).toMatchObject({
    kurzname: 'STB',
    merkmale: [
      { einheit: 'l', bezug: 'Betriebsstunde' },
      { wert: '30', einheit: 'hp' },
    ],
  });
});

test('a borrower has to say whose the new part is, except under his own', async () => {
  await bord.leihen({ rechte: 'mitnutzen' });
  await neu('?name=Rettungsweste&anzahl=3');
  knopf('Speichern').click();
  await expect
    .poll(() => texte('.fehler'))
    .toEqual(['Bitte wählen: „Bleibt am Fahrzeug“ oder „Gehört mir“.']);
  finde('[name=bleibt][value=nein]').click();
  await weiterMit('Speichern');
  const weste = await einzige();
  expect(weste).toMatchObject({
    komponente: { art: 'sonstiges' },
    aktuell: { werte: { anzahl: 3 } },
  });
  await oeffnen(`#/komponente/${weste?.komponente.id}/neu`);
  expect(texte('legend')).not.toContain('Wem gehört das neue Teil?');
});

test('a refusal is told to whoever has left the form meanwhile', async () => {
  await neu();
  knopf('Speichern').click();
  // The refusal arrives only after the form is gone, so it has to appear in the short message
  // instead.
  finde('form').remove();
  await expect
    .poll(() => document.querySelector('#kurzmeldung')?.textContent)
    .toMatch(/^Nicht gespeichert\. Bitte/);
});
