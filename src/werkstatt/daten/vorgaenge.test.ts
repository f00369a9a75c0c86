/*
 * Follows workshop cases and addresses through their rules: the steps a case may take, the order
 * of lists, decisions on trips in spite of a restriction, and unique address names. Each test
 * starts with boot, which creates a fresh data door with one motorboat and short ways to add
 * faults and workshops. Several tests send two calls at once to show that the second sees what the
 * first has done. Refusals are checked by field and by a part of their text.
 */
import { expect, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';

async function boot() {
  const tuer = neueTuer();
  const fz = await angelegt(tuer, 'motorboot', 'Seestern');
  return {
    tuer,
    fz,
    // A fault restricts nothing and was reported on 10 June 2026 unless a test says otherwise.
    // idVon hands on the bare id, so the tests can chain calls.
    stoerung: (bezeichnung: string, auswirkung = 'keine', gemeldetAm = '2026-06-10') =>
      idVon(tuer.vorgangAnlegen(fz, null, 'stoerung', { bezeichnung, auswirkung, gemeldetAm })),
    adresse: (bezeichnung: string) => idVon(tuer.adresseAnlegen({ bezeichnung, art: 'werkstatt' })),
  };
}

/**
 * Only the text is matched loosely. The field must be the one named, and a further message under
 * another field would fail the comparison.
 */
const absage = (key: string, text: string) => ({
  ok: false,
  fehler: { [key]: expect.stringContaining(text) },
});

test('the road of a fault: into work, done, and open again; no step out of turn', async () => {
  const { tuer, stoerung, adresse } = await boot();
  const id = await stoerung('Leck', 'nicht');
  const arbeit = { ausfuehrung: 'werkstatt', adresseId: await adresse('Werft') };
  // The case is still open, so there is nothing to reopen.
  expect(await tuer.vorgangWiederOeffnen(id)).toEqual(absage('allgemein', 'nicht erledigt'));
  await idVon(tuer.vorgangZuArbeit(id, arbeit));
  // The newest step stands first in the history, so index 0 is the change into work.
  const schritt = (await tuer.vorgangLaden(id))?.verlauf[0]?.aenderungen ?? [];
  // The values are compared as a reader sees them: the address appears by its name, not by its id.
  expect(schritt.map(({ feld, neu }) => Hilfen.wert(feld, neu))).toEqual([
    'Arbeit',
    'Durch eine Werkstatt',
    'Werft',
  ]);
  expect(await tuer.vorgangZuArbeit(id, arbeit)).toEqual(absage('allgemein', 'schon eine Arbeit'));
  // One day before the fault was reported. The refusal names the earliest possible day, and the
  // next call shows that this very day is accepted.
  expect(await tuer.vorgangErledigen(id, { datum: '2026-06-09' })).toEqual(
    absage('datum', '(10.06.2026)'),
  );
  await idVon(tuer.vorgangErledigen(id, { datum: '2026-06-10', notiz: 'dicht' }));
  // A finished case is closed to changes until it is reopened, even though these values would be
  // valid.
  expect(await tuer.vorgangAendern(id, { bezeichnung: 'Riss', ...arbeit })).toEqual(
    absage('allgemein', 'Öffne ihn zuerst'),
  );
  await idVon(tuer.vorgangWiederOeffnen(id));
  const werte = (await tuer.vorgangLaden(id))?.aktuell.werte;
  // Reopening clears the day and the note of completion but keeps the rest: the case stays a piece
  // of work and its restriction applies again.
  expect(werte).toMatchObject({
    art: 'arbeit',
    status: 'offen',
    auswirkung: 'nicht',
    erledigtAm: null,
    erledigtNotiz: null,
  });
  // Saving what was just loaded succeeds but counts as no change.
  expect(await tuer.vorgangAendern(id, werte)).toMatchObject({ ok: true, geaendert: false });
});

test('of two windows that finish a case at once, the second is told so', async () => {
  const { tuer, stoerung } = await boot();
  const id = await stoerung('Leck');
  const beide = await Promise.all(
    ['erster', 'zweiter'].map((notiz) => tuer.vorgangErledigen(id, { notiz })),
  );
  // The second call meets a finished case, and the note of the first stays in place.
  expect(beide[1]).toEqual(absage('allgemein', 'schon erledigt'));
  expect((await tuer.vorgangLaden(id))?.aktuell.werte.erledigtNotiz).toBe('erster');
});

test('cases are listed by restriction, then newest first, then by name, and counted while open', async () => {
  const { tuer, fz, stoerung } = await boot();
  await tuer.vorgangErledigen(await stoerung('Lange erledigt', 'nicht', '2026-06-05'), {
    datum: '2026-06-06',
  });
  // Finished without a date, and reported earlier than the other finished one. It still has to
  // stand before that one, which was completed on 6 June, so the day of completion decides here
  // and not the day of the report.
  await tuer.vorgangErledigen(await stoerung('Eben erledigt', 'nicht', '2026-06-01'), {});
  // Entered before "Pumpe 2" and with the same date, so that only the name can put them in order,
  // and by number: 2 before 10.
  await stoerung('Pumpe 10');
  await stoerung('Pumpe 2');
  await stoerung('Winsch', 'keine', '2026-06-12');
  await stoerung('Ruder', 'bedingt', '2026-06-02');
  await stoerung('Leck', 'nicht', '2026-06-01');
  const anderes = await angelegt(tuer, 'auto', 'Kombi');
  await tuer.vorgangAnlegen(anderes, null, 'arbeit', {
    bezeichnung: 'Reifen',
    ausfuehrung: 'selbst',
  });
  // Leck restricts most, then Ruder. Winsch, reported on 12 June, comes before the pumps of 10
  // June. The finished ones go last although both were marked "nicht".
  expect(
    (await tuer.vorgaengeListe(fz)).map(({ aktuell }) => aktuell.werte.bezeichnung).join(', '),
  ).toBe('Leck, Ruder, Winsch, Pumpe 2, Pumpe 10, Eben erledigt, Lange erledigt');
  // Five open faults on the boat, of which Leck is the one "nicht" and Ruder the one "bedingt".
  // The finished ones are left out of these numbers too.
  expect(await tuer.vorgaengeUebersicht()).toEqual({
    [fz]: { offen: 5, nicht: 1, bedingt: 1 },
    [anderes]: { offen: 1, nicht: 0, bedingt: 0 },
  });
});

test('a promised activity is decided only when every restricting case says so', async () => {
  const { tuer, fz, stoerung } = await boot();
  const reise = await laufendeReise(tuer, { fahrzeugId: fz });
  const verantwortlichId = reise.personId;
  // This trip ended on 2 June and the next one uses another vehicle. Neither may appear in the
  // warning for the boat.
  await laufendeReise(tuer, {
    fahrzeugId: fz,
    verantwortlichId,
    vonDatum: '2026-06-01',
    bisDatum: '2026-06-02',
  });
  await laufendeReise(tuer, {
    fahrzeugId: await angelegt(tuer, 'auto', 'Kombi'),
    verantwortlichId,
  });
  // Flattens the warning to its level followed by one flag for each activity, so a single flag
  // also proves that the other two trips are absent.
  const lage = async () => {
    const { stufe, aktivitaeten } = await tuer.vorgangWarnung(fz);
    return [stufe, ...aktivitaeten.map(({ trotzdem }) => trotzdem)];
  };
  const ruder = await stoerung('Ruder', 'bedingt');
  expect(await lage()).toEqual(['bedingt', false]);
  await tuer.vorgangEntscheiden(ruder, reise.id, 'trotzdem');
  expect(await lage()).toEqual(['bedingt', true]);
  const leck = await stoerung('Leck', 'nicht');
  // The new case has no decision yet, so the flag falls back to false although the one for Ruder
  // still stands. The level follows the stronger restriction.
  expect(await lage()).toEqual(['nicht', false]);
  // Two decisions on the same case at once must get the numbers 1 and 2, not the same one twice.
  // The later "offen" is the one that holds.
  await Promise.all(
    ['trotzdem', 'offen'].map((wahl) => tuer.vorgangEntscheiden(leck, reise.id, wahl)),
  );
  const nummern = (await tuer.speicher.wo('vorgangsentscheidungen', 'vorgangId', leck)).map(
    ({ nr }) => nr,
  );
  expect([await lage(), nummern.sort()]).toEqual([
    ['nicht', false],
    [1, 2],
  ]);
  await tuer.vorgangEntscheiden(leck, reise.id, 'trotzdem');
  // Now Leck is decided and Ruder is open again, so the warning has to point to Ruder.
  await tuer.vorgangEntscheiden(ruder, reise.id, 'offen');
  expect((await tuer.vorgangWarnung(fz)).aktivitaeten[0]?.offenBei).toBe(ruder);
  await tuer.vorgangErledigen(leck);
  await tuer.vorgangErledigen(ruder);
  // With both cases finished the level is "ok" and no activity is listed any more.
  expect(await lage()).toEqual(['ok']);
});

test('a name stands once for each kind of address, also when it comes from two windows at once', async () => {
  const { tuer } = await boot();
  const anlegen = (bezeichnung: string, art = 'lieferant') =>
    tuer.adresseAnlegen({ bezeichnung, art });
  // The first two differ only in capitals and are of the same kind, so the second is refused. The
  // third has the same name but another kind and is allowed.
  const [erste, zweite, haendler] = await Promise.all([
    anlegen('Nord'),
    anlegen('nord'),
    anlegen('Nord', 'haendler'),
  ]);
  expect([zweite, haendler.ok]).toEqual([absage('bezeichnung', 'gibt es schon'), true]);
  const id = erste.ok ? erste.id : '';
  // An address doesn't collide with itself: changing only the capitals of its own name is a real
  // change and goes through.
  expect(await tuer.adresseAendern(id, { bezeichnung: 'NORD', art: 'lieferant' })).toMatchObject({
    geaendert: true,
  });
  // Moving to the kind "haendler" meets the address of that name created above and gets the same
  // refusal as a new one would.
  expect(await tuer.adresseAendern(id, { bezeichnung: 'NORD', art: 'haendler' })).toEqual(zweite);
});

test('a hidden address stays with its case and is refused to others; one of another room is unknown', async () => {
  const { tuer, fz, adresse } = await boot();
  const adresseId = await adresse('Werft');
  const roh = { bezeichnung: 'Anstrich', ausfuehrung: 'werkstatt', adresseId };
  const id = await idVon(tuer.vorgangAnlegen(fz, null, 'arbeit', roh));
  // Hidden only after the case was created, so the case already refers to it.
  await tuer.adresseAendern(adresseId, {
    bezeichnung: 'Werft',
    art: 'werkstatt',
    ausgeblendet: 'ja',
  });
  // The case may keep the hidden address while something else about it changes; a new case with
  // the same values is refused.
  await idVon(tuer.vorgangAendern(id, { ...roh, bezeichnung: 'Antifouling' }));
  expect(await tuer.vorgangAnlegen(fz, null, 'arbeit', roh)).toEqual(
    absage('adresseId', 'ausgeblendet'),
  );
  expect((await tuer.adresseLaden(adresseId))?.vorgaenge).toMatchObject([
    { bezeichnung: 'Antifouling', fahrzeugName: 'Seestern' },
  ]);
  await tuer.vorgangAendern(id, { ...roh, adresseId: await adresse('Andere') });
  // After the move the count belongs to the new workshop, and the hidden one is still listed, with
  // 0.
  expect((await tuer.adressenListe()).map(({ anzahlVorgaenge }) => anzahlVorgaenge)).toEqual([
    1, 0,
  ]);

  // The same door now looks into another room. The address is not merely hidden there: it can't be
  // loaded, and the refusal says that it doesn't exist.
  tuer.datenraumId = 'dr-2';
  expect(await tuer.adresseLaden(adresseId)).toBeNull();
  expect(await tuer.vorgangAnlegen(fz, null, 'arbeit', roh)).toEqual(
    absage('adresseId', 'gibt es nicht'),
  );
});
