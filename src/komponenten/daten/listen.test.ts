/*
 * Checks the open lists, the checklist and the choice of actions and tanks through the data door,
 * as pages would use them. Each test builds its own door with neueTuer or neuesBord, so none
 * depends on what another has stored. Where a state cannot be reached through the door's methods,
 * the test writes to the store directly.
 */
import { expect, test } from 'vitest';
import { gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { neuesBord } from './beispiele/bord.ts';

test('a list takes a name once, whatever its case, and says so when the twin is hidden', async () => {
  const tuer = neueTuer();
  await tuer.einheitAusblenden('kW', true);
  await tuer.vorgangAusblenden('gasflasche', true);
  const vorgang = { name: 'GASFLASCHE tauschen', art: 'auf', stoffe: ['Diesel'] };
  // The calls start together, yet the answers are predictable: both additions to the substances
  // pass through one queue, so 'Holz' is in the list before 'holz' is compared with it.
  const antworten = await Promise.all([
    tuer.einheitAnlegen(' KW '),
    tuer.stoffAnlegen('Holz'),
    tuer.stoffAnlegen('holz'),
    tuer.merkmalAnlegen('spannung', 'kn'),
    tuer.merkmalAnlegen('Fahrt', 'kn'),
    tuer.merkmalAnlegen('x'.repeat(61), '', 'x'.repeat(41)),
    tuer.spannungAnlegen(48, 'dreh'),
    tuer.versorgungsvorgangAnlegen(vorgang),
    tuer.stoffAusblenden('Torf', true),
  ]);
  // Turns each answer into `true` or its joined messages. The feature with 61 and 41 characters
  // shows that faults in several fields are reported at once, and the number 48 that a name must
  // be text: it is treated like a missing one.
  expect(antworten.map((antwort) => antwort.ok || Object.values(antwort.fehler).join(' '))).toEqual(
    [
      'Diese Einheit gibt es schon, sie ist ausgeblendet. Blende sie wieder ein.',
      true,
      'Diesen Stoff gibt es schon.',
      'Dieses Merkmal gibt es schon.',
      'Diese Einheit gibt es nicht in der Liste. Lege sie zuerst an.',
      'Bitte höchstens 60 Zeichen. Bitte höchstens 40 Zeichen.',
      'Bitte eine Spannung eingeben, zum Beispiel „48 V“. Bitte Gleichstrom oder Wechselstrom wählen.',
      'Diesen Vorgang gibt es schon.',
      'Diesen Stoff gibt es nicht.',
    ],
  );
});

test('own entries follow the template in the order of their creation', async () => {
  const tuer = neueTuer();
  // The unit is given as 'kw' but expected as 'kW' below, because the feature takes over the
  // spelling of the list of units.
  const zug = await idVon(tuer.merkmalAnlegen('Zug', 'kw'));
  await Promise.all([tuer.merkmalAnlegen('Alter'), tuer.merkmalAusblenden(zug, true)]);
  // The last template entry is included to show where the own ones begin. 'Zug' is hidden and
  // still listed, since hiding only sets a mark.
  expect((await tuer.merkmaleListe()).slice(-3)).toMatchObject([
    { label: 'Masthöhe', eigen: false },
    { label: 'Zug', einheit: 'kW', eigen: true, ausgeblendet: true },
    { label: 'Alter', einheit: '', ausgeblendet: false },
  ]);
});

test('a density is set, refused or cleared; the template’s does not come back', async () => {
  const tuer = neueTuer();
  const gas = 'Gas (Flüssiggas)';
  // Returns the density in force after the attempt, whether it was accepted or not, so a refused
  // value shows as an unchanged density.
  const nach = async (roh: unknown) => {
    await tuer.stoffDichteSetzen(gas, roh);
    return tuer.stoffDichte(gas);
  };
  // The template's 0.51 survives each refused value.
  for (const falsch of [0, '5,01', ',5']) expect(await nach(falsch)).toBe(0.51);
  // The elements are awaited from left to right, so each builds on the one before. 5 is still
  // accepted while 5,01 was refused, and the blank clears the density to null instead of bringing
  // back 0.51.
  expect([await nach('0,54'), await nach(5), await nach(' ')]).toEqual([0.54, 5, null]);
  // Plain objects inherit a property `constructor`; a lookup by label must not mistake it for a
  // density.
  expect(await tuer.stoffDichte('constructor')).toBeNull();
});

test('the checklist offers by kind, world and engine, and later entries once they are accepted', async () => {
  const tuer = neueTuer();
  const angebot = async (art: string) => (await tuer.komponentenAngebot(art)).map((e) => e.wert);
  expect(await angebot('auto')).toEqual(['motor', 'getriebe', 'tank', 'klima', 'batterie']);
  expect(await angebot('wohnmobil')).toHaveLength(14);
  expect(await angebot('gibt-es-nicht')).toEqual([]);
  expect(await angebot('segelboot-katamaran')).not.toContain('mast');
  // Hidden before the new entries are accepted, so that the end of the offer below also shows that
  // acceptance does not bring a hidden entry back.
  await tuer.komponentenListeAusblenden('gennaker', true);
  expect(await tuer.komponentenListeAnnehmen('alle')).toEqual({ ok: true, anzahl: 3 });
  expect((await angebot('segelboot-katamaran')).slice(-3)).toEqual([
    'mast',
    'grosssegel',
    'vorsegel',
  ]);
  const mover = { bezeichnung: 'Mover', art: 'motor', verbraucher: 'ja' };
  const eigener = await idVon(tuer.komponentenListeAnlegen(mover));
  const wohnwagen = await angebot('wohnwagen');
  // The caravan's offer starts with 'getriebe', where that of the car starts with 'motor'. The own
  // entry is offered at the end although its kind is 'motor'.
  expect([wohnwagen[0], wohnwagen.at(-1), wohnwagen.length]).toEqual(['getriebe', eigener, 12]);
});

test('an own entry of the checklist can be deleted until something bears its name', async () => {
  const { tuer, haupt } = await neuesBord();
  const eintrag = (bezeichnung: string) =>
    idVon(tuer.komponentenListeAnlegen({ bezeichnung, art: 'sonstiges', verbraucher: 'nein' }));
  // Four cases in order: a name that a component merely starts with, one borne with a number and
  // in other case, one marked as used without a component, and a template entry.
  const werte = [await eintrag('Grill'), await eintrag('Winde'), await eintrag('Anker'), 'motor'];
  await haupt('sonstiges', 'Grill hinten');
  await haupt('sonstiges', 'winde 2');
  gelungen(await tuer.komponentenListeBenutzt(werte[2] ?? ''));
  const antworten = await Promise.all(werte.map((wert) => tuer.komponentenListeLoeschen(wert)));
  expect(antworten.map(({ ok }) => ok)).toEqual([true, false, false, false]);
  // 'Winde' and 'Anker' remain; only 'Grill' was deleted, because 'Grill hinten' is a different
  // name.
  expect((await tuer.komponentenListeVorlage()).filter(({ eigen }) => eigen)).toHaveLength(2);
});

test('a vehicle is offered the actions for which it has a fitted tank', async () => {
  const { tuer, fz, haupt } = await neuesBord();
  await haupt('tank', 'Flasche', { stoff: 'Gas (Flüssiggas)' });
  await haupt('tank', 'Frisch', { stoff: 'Frischwasser' });
  await haupt('tank', 'Grau', { stoff: 'Grauwasser', ausgebautAm: '2099-01-01' });
  await tuer.komponenteAusblenden(await haupt('tank', 'Ohne Stoff'), true);
  await tuer.vorgangAusblenden('frischwasser', true);
  // The substance is written in lower case here and as 'Frischwasser' on the tank; the two still
  // have to match.
  await tuer.versorgungsvorgangAnlegen({ name: 'Ablassen', art: 'leer', stoffe: ['frischwasser'] });
  // toMatchObject ignores extra properties but compares the length of arrays, so this also asserts
  // that no further action is offered, such as the hidden 'frischwasser'. One tank may serve
  // several actions, as 'Flasche' does.
  expect(await tuer.vorgangAuswahl(fz)).toMatchObject([
    { id: 'tanken', tanks: [{ name: 'Flasche', dichte: 0.51 }] },
    { id: 'gasflasche', tanks: [{ name: 'Flasche' }] },
    { name: 'Ablassen', kostenart: 'varsonst', tanks: [{ name: 'Frisch', dichte: null }] },
  ]);
});

test('tanks are offered in the order of their creation, not in that of their identifiers', async () => {
  const { tuer, fz, haupt, laden } = await neuesBord();
  await haupt('tank', 'Tank 2');
  const { komponente } = await laden(await haupt('tank', 'Tank 1'));
  // Makes the tank that was created second the older one by its time, so that its place in the
  // result can only come from `erstelltAm`.
  await tuer.speicher.speichern('komponenten', { ...komponente, erstelltAm: '2001-01-01T00:00Z' });
  expect((await tuer.tankAuswahl(fz)).map(({ name }) => name)).toEqual(['Tank 1', 'Tank 2']);
});

test('the average of an activity takes its visible refuellings, each substance by itself', async () => {
  const tuer = neueTuer();
  const tanken = (
    aktivitaetId: string,
    liter: number,
    ausgeblendet = 'nein',
    kraftstoff = 'Diesel',
  ) => {
    const werte = { verbrauch: { liter, tage: 2 }, ausgeblendet, kraftstoff };
    return tuer.mitVerlaufAnlegen('ereignisse', 'ereignis', 'er', werte, { aktivitaetId });
  };
  await Promise.all([tanken('a', 10), tanken('a', 30), tanken('a', 99, 'ja'), tanken('b', 99)]);
  // Two visible entries of 2 days each: (10 + 30) litres over 4 days gives 10 a day. The hidden 99
  // and the 99 of activity 'b' would raise this if they were counted.
  expect(await tuer.aktivitaetVerbrauch('a')).toMatchObject([{ anzahl: 2, lProTag: 10 }]);
  expect(await tuer.aktivitaetVerbrauch('c')).toEqual([]);
  await tanken('a', 80, 'nein', 'Frischwasser');
  // The 80 litres of water get a row of their own and leave the 40 of diesel as they were.
  expect(await tuer.aktivitaetVerbrauch('a')).toMatchObject([
    { stoff: 'Diesel', liter: 40 },
    { stoff: 'Frischwasser', liter: 80 },
  ]);
});
