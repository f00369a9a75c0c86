/*
 * Runs the component pages in a browser against a newly made store, from the tap or the address to
 * the text on the page. Each test sets up its data through `bord`, opens an address, works the
 * page as a user would and compares the visible texts, at times also what was stored. As saving
 * and redrawing take time, results that follow a click are polled or awaited before the next step.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import {
  finde,
  folge,
  knopf,
  neueSeiten,
  oeffnen,
  setze,
  texte,
  weiterMit,
} from '../../anwendung/beispiele/seiten.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import { INHALT_80, neuesBord } from '../daten/beispiele/bord.ts';

let bord: Awaited<ReturnType<typeof neuesBord>>;

// Each test gets pages and data of its own, so no test depends on what an earlier one created.
beforeEach(async () => {
  bord = await neuesBord(neueSeiten());
});

/**
 * Returns a polling expectation on the first message, so a test waits for the outcome of a click
 * and does not read too early.
 */
const meldung = () => expect.poll(() => texte('.meldung')[0]);
const fahrzeugseite = () => oeffnen(`#/fahrzeug/${bord.fz}`);
const VERSORGUNG = '[aria-label="Verbrauch und Versorgung"]';

test('one tap makes a „Wassertank“ a tank for fresh water, and its history tells of it', async () => {
  const id = await bord.haupt('sonstiges', 'Wassertank');
  await fahrzeugseite();
  knopf('Frischwasser').click();
  // Two taps without a wait stand for an impatient double tap. The history checked below still
  // counts three entries, with one change of substance and one move.
  knopf('Frischwasser').click();
  await meldung().toBe('„Wassertank“ ist jetzt ein Tank für Frischwasser.');
  await oeffnen(`#/komponente/${id}`);
  expect(texte('.verlauf summary, .verlauf li li')).toEqual([
    'Verlauf der Eintragungen (3)',
    'Stoff: nicht angegeben → Frischwasser',
    'Verschoben: direkt am Fahrzeug (Art: Sonstiges) → direkt am Fahrzeug (Art: Tank)',
  ]);
});

test('a look-alike becomes a tank only after a yes, and never on a vehicle that is given away', async () => {
  const id = await bord.teil(await bord.haupt('heizung', 'Ofen'), 'Kanne', { merkmale: INHALT_80 });
  // A second candidate directly on the vehicle. It is left alone and matters at the end, when the
  // vehicle page must offer no button for it.
  await bord.haupt('sonstiges', 'Abwasser');
  // The first answer is no. The question must name the component above, since becoming a tank
  // takes the part away from it.
  const frage = vi.spyOn(globalThis, 'confirm').mockReturnValue(false);
  await oeffnen(`#/komponente/${id}`);
  knopf('Als Tank kennzeichnen').click();
  expect(frage).toHaveBeenCalledWith(expect.stringContaining('„Kanne“ gehört zu „Ofen“.'));
  frage.mockReturnValue(true);
  knopf('Als Tank kennzeichnen').click();
  await meldung().toBe('„Kanne“ ist jetzt ein Tank.');
  // Counted after one refusal and one consent: the refusal must have left no entry.
  expect((await bord.laden(id)).verlauf).toHaveLength(2);
  await bord.tuer.fahrzeugAbgeben(bord.fz, { datum: '2026-06-01', grund: 'verkauft' });
  await fahrzeugseite();
  // Once the vehicle is given away, the heading remains and the selector for buttons finds
  // nothing.
  expect(texte(`${VERSORGUNG} h3, ${VERSORGUNG} .knopf`)).toEqual(['Tanks']);
});

test('a consumer shows its supplies, its hours and a tank that is gone; the vehicle is read once', async () => {
  const { tuer } = bord;
  const tank = await bord.haupt('tank', 'Flasche');
  const id = await bord.haupt('sonstiges', 'Kühlschrank', {
    ...{ verbraucher: 'ja', stoff: 'Methanol', quellen: [tank] },
    weitere: [{ stoff: 'Strom', spannung: '12 V' }],
  });
  // Hidden only after the consumer has been tied to it, so the page has to show a source that is
  // no longer available.
  await tuer.komponenteAusblenden(tank, true);
  // The run points to the second supply by 'v2', here the electricity from `weitere`. That is why
  // its 1200.5 hours appear under „Strom 12 V“ and not under „Methanol“.
  const lauf = { komponenteId: id, stopp: 'x', stunden: 1200.5, versorgungId: 'v2' };
  await tuer.einstellungSchreiben({
    id: 'motorlaeufe',
    laeufe: [{ ...lauf, stromQuelle: 'batterie' }],
  });
  // The spy starts after the setup, so it counts just the reads that opening the page causes.
  const gelesen = vi.spyOn(tuer, 'komponentenListe');
  await oeffnen(`#/komponente/${id}`);
  expect(gelesen).toHaveBeenCalledOnce();
  expect(texte(`${VERSORGUNG} dd`)).toEqual([
    'Ja',
    'Methanol, Strom 12 V (Gleichstrom)',
    'Flasche (ausgeblendet oder ausgebaut)',
    'Füllstand (Liter je Tag)',
    'Strom 12 V: 1.200,5 h (Batterie 1.200,5 h)',
  ]);
  expect(texte('[aria-label=Verwalten] .knopf')).toEqual(['Verschieben', 'Ausblenden']);
});

test('a tank tells since when it holds so much, on the page of the vehicle and on its own', async () => {
  const stand = { fuellstand: 60, fuellstandArt: 'voll', fuellstandZeit: '2026-06-15T12:00' };
  const id = await bord.haupt('tank', 'Tank');
  await bord.unterschieben(id, stand);
  // Both pages must write level, kind and time in the same words; a single expected text keeps
  // them together.
  const text = '60 l (voll getankt, 15.06.2026, 12:00 Uhr)';
  await fahrzeugseite();
  expect(texte(`${VERSORGUNG} p`)).toContain(`Füllstand ${text}`);
  await oeffnen(`#/komponente/${id}`);
  expect(texte('dd')).toContain(text);
});

test('a part is hidden, moved and deleted from its page', async () => {
  const [motor, mast] = [await bord.haupt('motor', 'Motor'), await bord.haupt('mast', 'Mast')];
  const pumpe = await bord.teil(motor, 'Pumpe', { kurzname: 'MO' });
  // A child below the pump. It must not be offered as a new place for its own parent, and it is
  // counted again when the pump is deleted.
  await bord.teil(pumpe, 'Ventil');
  await oeffnen(`#/komponente/${pumpe}`);
  await folge('Verschieben');
  // The first option is skipped. The pump itself and „Ventil“ are missing from the rest, as a part
  // cannot move into its own branch.
  expect(texte('#f-parentId option').slice(1)).toEqual(['Unter: Motor', 'Unter: Mast']);
  // An empty parent means directly on the vehicle. With the kind „motor“ the short name MO clashes
  // there, so the move is refused and the form stays open for another choice.
  setze('#f-parentId', '');
  finde('[name=art][value=motor]').click();
  knopf('Verschieben').click();
  await expect.poll(() => texte('.fehlerkasten')[0]).toContain('hat schon den Kurznamen MO.');
  setze('#f-parentId', mast);
  await weiterMit('Verschieben');
  knopf('Ausblenden').click();
  await meldung().toBe('Ausgeblendet. Der Verlauf hält es fest.');
  await folge('Zurück');
  // The way back now leads to the new parent, where the hidden part is still listed, folded away.
  expect(texte('h1, [aria-label="Teile darunter"] summary')).toEqual(['Mast', 'Ausgeblendet (1)']);
  await oeffnen(`#/komponente/${pumpe}`);
  vi.spyOn(globalThis, 'confirm').mockReturnValue(true);
  await weiterMit('Löschen');
  // After deletion the page of the parent opens, and the message counts the child that went along.
  expect(texte('.meldung, h1')).toEqual(['Gelöscht. (mit 1 Teil darunter)', 'Mast']);
  await oeffnen(`#/komponente/${pumpe}`);
  expect(texte('h1')).toEqual(['Komponente nicht gefunden']);
});

test('the chosen unit comes first on the vehicle page and on that of an activity', async () => {
  // 10 litres over 250 km give 0.04 per km. 250 km are about 135 nautical miles, so the same
  // amount gives 0.074 per mile, shown as 0,07.
  const verbrauch = { liter: 10, tage: 2, lProTag: 5, km: 250, lProKm: 0.04, lProSm: 0.074 };
  await bord.unterschieben(await bord.haupt('tank', 'Tank'), { verbrauch });
  const { id: aktivitaetId } = await laufendeReise(bord.tuer);
  const bezug = { aktivitaetId };
  await bord.tuer.mitVerlaufAnlegen('ereignisse', 'ereignis', 'er', { verbrauch }, bezug);
  await oeffnen('#/einstellungen/verbrauch');
  setze('#verbrauch-einheit', 'sm');
  // Waits until the choice is stored; the pages opened next are drawn with the unit that was read.
  await expect.poll(() => texte('[role=status]')).toContain('Gespeichert.');
  await fahrzeugseite();
  expect(texte('.glied p')).toContain('Verbrauch: 0,07 l je sm');
  // Chooses the tab before the page opens, so that the block with the consumption is the one on
  // view.
  reiterWahl.set(aktivitaetId, 'logbuch');
  await oeffnen(`#/aktivitaet/${aktivitaetId}`);
  expect(texte('[aria-label=Verbrauch] p')[1]).toBe('Entfernung: 0,07 l je sm (135 sm).');
});

test('the lists take, hide and delete entries', async () => {
  // Looks the row up anew at each call, because the page is redrawn after changes and an element
  // found earlier would be stale.
  const zeile = (anfang: string) => texte('.schaltliste span').find((t) => t.startsWith(anfang));
  await oeffnen('#/merkmale/stoff/Gas%20(Fl%C3%BCssiggas)/dichte');
  expect(finde('#f-dichte').value).toBe('0,51');
  setze('#f-dichte', '');
  await weiterMit('Speichern');
  expect(zeile('Gas (')).toBe('Gas (Flüssiggas)');
  knopf('Ausblenden').click();
  await expect.poll(() => zeile('Leistung')).toBe('Leistung, kW – ausgeblendet');
  await folge('Neuer Vorgang');
  setze('#f-name', 'Kartusche');
  // Values are chosen by their stored names. „flasche“ is not a filling, so the entry must be
  // saved with 'gebuehren' although the form never asks for it.
  for (const wert of ['flasche', 'Methanol']) finde(`[value=${wert}]`).click();
  await weiterMit('Speichern');
  expect((await bord.tuer.vorgangListe()).at(-1)).toMatchObject({ kostenart: 'gebuehren' });
  await folge('Neue Komponente für die Liste');
  setze('#f-bezeichnung', 'Markise');
  setze('#f-art', 'sonstiges');
  setze('#f-verbraucher', 'ja');
  await weiterMit('Speichern');
  expect(zeile('Markise')).toBe('Markise, Verbraucher (eigene)');
  vi.spyOn(globalThis, 'confirm').mockReturnValue(true);
  // The delete button arrives after the row, once the lookup of its use has answered, so the test
  // has to wait for it.
  await expect.poll(() => texte('button')).toContain('Löschen');
  knopf('Löschen').click();
  await meldung().toBe('Der Eintrag ist gelöscht.');
  expect(zeile('Markise')).toBeUndefined();
});

test('strange values from a restored file disable no page', async () => {
  // Each value has the wrong shape for its field: text or an object where a list belongs, a list
  // or a number where an object belongs, and lists with null inside.
  const seltsam = { merkmale: [null, 3], weitere: 'x', quellen: {}, verbrauch: [], reichweite: 1 };
  await bord.tuer.einstellungSchreiben({
    id: 'stoffe',
    eigene: [null, {}],
    ausgeblendet: 'x',
    dichten: 3,
  });
  await bord.tuer.einstellungSchreiben({ id: 'vorgaenge', eigene: [{}] });
  for (const art of ['tank', 'motor']) {
    const id = await bord.haupt(art, art);
    await bord.unterschieben(id, { ...seltsam, verbraucher: 'ja', stoff: 5, fuellstand: 'viel' });
    for (const adresse of [`komponente/${id}`, `komponente/${id}/aendern`, 'merkmale']) {
      await oeffnen(`#/${adresse}`);
      // The pages must do more than open: neither „undefined“ nor „NaN“ may reach the text.
      expect(texte('main').join()).not.toMatch(/undefined|NaN/);
    }
  }
  await fahrzeugseite();
  expect(texte('.dritte strong')).toEqual(['motor', 'tank']);
});
