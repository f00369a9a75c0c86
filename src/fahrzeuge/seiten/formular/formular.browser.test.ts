/*
 * Plays through the vehicle form in a real browser, with fresh pages and a fresh store for each
 * test. A test prepares vehicles through the data object, opens an address, acts on the page and
 * then checks both the page and what was stored. Saving is asynchronous and leads to the page of
 * the vehicle, so the tests poll the address before they look at the store.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import {
  finde,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
  wurzel,
} from '../../../anwendung/beispiele/seiten.ts';
import { angelegt } from '../../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../../daten.ts';

let tuer: Daten;

beforeEach(() => {
  tuer = neueSeiten();
});

const waehle = (art: string) => finde(`[name=art][value=${art}]`).click();
/**
 * The values come in the order of the page, not in the order of ticking.
 */
const gehakt = (feld: string) =>
  [...wurzel.querySelectorAll<HTMLInputElement>(`[name=${feld}]:checked`)].map((k) => k.value);
const speichern = () => knopf('Speichern').click();

test('a preset goes with its kind, unless the user changed it', async () => {
  await oeffnen('#/neu');
  waehle('wohnwagen');
  expect([finde('#f-antrieb').value, gehakt('eignung')]).toEqual([
    'ohne',
    ['uebernachten', 'kochen'],
  ]);
  waehle('bootstrailer');
  expect([finde('#f-antrieb').value, gehakt('eignung')]).toEqual(['ohne', ['transport']]);
  finde('[name=eignung][value=winter]').click();
  waehle('auto');
  // The drive was not touched, so it follows the new kind from `ohne` to empty. The suitability
  // list was changed by hand, so it keeps `transport` from the trailer together with the added
  // `winter`.
  expect([finde('#f-antrieb').value, gehakt('eignung')]).toEqual(['', ['winter', 'transport']]);
});

test('what another kind would change is shown for the kind chosen last', async () => {
  const id = await angelegt(tuer, 'motorboot', 'Möwe', { mmsi: '211234560' });
  const vorschau = tuer.artWechselVorschau.bind(tuer);
  let autoFertig = () => {};
  const warten = new Promise<void>((fertig) => {
    autoFertig = fertig;
  });
  const gefragt = vi.spyOn(tuer, 'artWechselVorschau').mockImplementation(async (fahrzeug, art) => {
    // The answer for the first choice is held back, so that it arrives after the one for the
    // second.
    if (art === 'auto') await warten;
    return vorschau(fahrzeug, art);
  });
  await oeffnen(`#/fahrzeug/${id}/aendern`);
  waehle('auto');
  waehle('lkw');
  await userEvent.fill(finde('#f-bezeichnung'), 'Brummi');
  await expect.poll(() => texte('.artwarnung')).toHaveLength(1);
  autoFertig();
  // The late answer has to come in, and the timeout lets the page react to it. Without both, the
  // check could pass before the outdated preview had a chance to replace the right one.
  await gefragt.mock.results[0]?.value;
  await new Promise((fertig) => setTimeout(fertig));
  expect(texte('.artwarnung strong')).toEqual(['Fahrzeugart ändern: Motorboot → Lkw']);
  expect(finde('#f-bezeichnung').value).toBe('Brummi');
  // Back at the old kind no confirmation is needed, and the new name is the only change in the
  // history.
  waehle('motorboot');
  speichern();
  await expect.poll(() => location.hash).toBe(`#/fahrzeug/${id}`);
  expect((await tuer.fahrzeugLaden(id))?.verlauf[0]?.aenderungen).toMatchObject([
    { label: 'Bezeichnung', neu: 'Brummi' },
  ]);
});

test('a double tap adds one vehicle', async () => {
  await oeffnen('#/neu');
  waehle('auto');
  finde('#f-bezeichnung').value = 'Kombi';
  speichern();
  speichern();
  await expect.poll(() => location.hash).toMatch(/^#\/fahrzeug\//);
  // `knopf` throws if there is no such button, so this third tap needs the form to be still on the
  // page after the address has changed.
  speichern();
  expect(await tuer.fahrzeugListe()).toHaveLength(1);
});

test('looking at another kind, and a towing vehicle that comes back, cost the form nothing', async () => {
  const wagen = await angelegt(tuer, 'auto', 'Wagen');
  const werte = { eignung: ['winter', 'transport'], zugfahrzeuge: [wagen] };
  const id = await angelegt(tuer, 'anhaenger', 'Hänger', werte);
  await tuer.fahrzeugAbgeben(wagen, { datum: '2026-06-01', grund: 'verkauft' });
  await oeffnen(`#/fahrzeug/${id}/aendern`);
  // The towing vehicle is given away while the form is drawn and active again when it is saved, so
  // what can be chosen differs between the two moments.
  await tuer.fahrzeugWiederAktiv(wagen);
  waehle('motorboot');
  waehle('anhaenger');
  speichern();
  await expect.poll(() => location.hash).toBe(`#/fahrzeug/${id}`);
  // One entry means that saving found no difference, although the kind was switched there and
  // back.
  expect((await tuer.fahrzeugLaden(id))?.verlauf).toHaveLength(1);

  await oeffnen(`#/fahrzeug/${id}/aendern`);
  waehle('motorboot');
  await expect.poll(() => wurzel.querySelector('.artwarnung input')).not.toBeNull();
  finde('.artwarnung input').click();
  speichern();
  await expect.poll(() => location.hash).toBe(`#/fahrzeug/${id}`);
  // This time the change is confirmed, and the tick for `winter` does not carry over to the new
  // kind.
  expect((await tuer.fahrzeugLaden(id))?.aktuell.werte['eignung']).not.toContain('winter');
});

test('an untouched form changes nothing, whatever this device cannot offer', async () => {
  const wagen = await angelegt(tuer, 'auto', 'Alter Wagen');
  const zugpferd = await angelegt(tuer, 'lkw', 'Zugpferd');
  const id = await angelegt(tuer, 'anhaenger', 'Hänger', { zugfahrzeuge: [zugpferd, wagen] });
  const erster = (await tuer.fahrzeugLaden(id))?.aktuell;
  if (!erster) throw new Error('no vehicle');
  const werte = {
    ...erster.werte,
    zugfahrzeuge: ['fz-anderswo', zugpferd, wagen],
    eignung: ['winter', 'ep-anderswo'],
    hauptfahrzeugId: 'fz-anderswo',
  };
  // Writing to the store directly gets in identifiers that this device does not know. Spreading
  // the first entry keeps its identity, so the history still has one entry.
  await tuer.speicher.speichern('eintraege', { ...erster, werte });

  await oeffnen(`#/fahrzeug/${id}/aendern`);
  speichern();
  await expect.poll(() => location.hash).toBe(`#/fahrzeug/${id}`);
  expect((await tuer.fahrzeugLaden(id))?.verlauf).toHaveLength(1);

  await oeffnen(`#/fahrzeug/${id}/aendern`);
  finde('#f-hauptfahrzeugId').value = '';
  speichern();
  await expect.poll(() => location.hash).toBe(`#/fahrzeug/${id}`);
  // Only the main vehicle is released. The unknown towing vehicle, the unknown point and the order
  // of the lists have to survive the save.
  expect((await tuer.fahrzeugLaden(id))?.aktuell.werte).toEqual({
    ...werte,
    hauptfahrzeugId: null,
  });
  await oeffnen(`#/fahrzeug/${id}`);
  // Label and value run together because the text content puts nothing between elements. The
  // unknown point is described instead of being shown as an identifier.
  expect(texte('dl > div')).toContain(
    'Eignung und AusstattungWintertauglich, ein Punkt von einem anderen Gerät',
  );
});

test('a known identifier is asked about before anything is written', async () => {
  await angelegt(tuer, 'auto', 'Kombi', { kennzeichen: 'HH-AB 123' });
  await oeffnen('#/neu');
  waehle('auto');
  finde('#f-bezeichnung').value = 'Zweiter';
  // Differs from the stored plate in case, hyphen and spacing, and still has to count as the same.
  finde('#f-kennzeichen').value = 'hh ab123';
  speichern();
  await expect.poll(() => document.activeElement?.className).toContain('rueckfrage');
  expect(texte('.rueckfrage a')).toEqual(['„Kombi“ öffnen']);

  knopf('Kennung ändern').click();
  expect(document.activeElement).toBe(finde('#f-kennzeichen'));
  // Saving again with the same plate asks again: going back to the field is not consent, and still
  // only one vehicle exists.
  speichern();
  await expect.poll(() => texte('.rueckfrage')).toHaveLength(1);
  expect(await tuer.fahrzeugListe()).toHaveLength(1);
  knopf('Trotzdem neu anlegen').click();
  await expect.poll(() => location.hash).toMatch(/^#\/fahrzeug\//);
  expect(await tuer.fahrzeugListe()).toHaveLength(2);
});

test('a suitability point of the user’s own is added with the enter key and ticked', async () => {
  await oeffnen('#/neu');
  waehle('flugzeug');
  // The line for own points belongs to the group with the suitability list, and this kind shows
  // none.
  expect(wurzel.querySelector('#eigener-punkt')).toBeNull();
  waehle('motorrad');
  await userEvent.fill(finde('#f-bezeichnung'), 'Enduro');
  await userEvent.type(finde('#eigener-punkt'), 'Hundetauglich{Enter}');
  await expect.poll(() => gehakt('eignung')).toHaveLength(1);
  // The same word in lower case is refused as a duplicate.
  await userEvent.type(finde('#eigener-punkt'), 'hundetauglich{Enter}');
  await expect.poll(() => texte('#eigener-punkt-fehler')).toEqual(['Diesen Punkt gibt es schon.']);
  expect([finde('#f-bezeichnung').value, finde('#eigener-punkt').value]).toEqual(['Enduro', '']);
  // Enter added the point without saving the vehicle.
  expect(await tuer.fahrzeugListe()).toEqual([]);

  // This text is typed but not added, and has to be there again after leaving the form and coming
  // back.
  await userEvent.type(finde('#eigener-punkt'), 'Mit Beiwagen');
  await oeffnen('#/fahrzeuge');
  history.back();
  await expect.poll(() => location.hash).toBe('#/neu');
  // The address is already right; opening it again waits for a finished page before the field is
  // read.
  await oeffnen('#/neu');
  expect(finde('#eigener-punkt').value).toBe('Mit Beiwagen');
});

test('a refusal is told to whoever has left the form meanwhile', async () => {
  await oeffnen('#/neu');
  knopf('Speichern').click();
  // The form disappears right after the click, so the refusal cannot be shown in it and has to
  // reach the short message, which is looked up in the whole document.
  finde('form').remove();
  await expect
    .poll(() => document.querySelector('#kurzmeldung')?.textContent)
    .toMatch(/^Nicht gespeichert\. Bitte/);
});
