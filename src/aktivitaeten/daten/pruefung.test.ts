/*
 * Tests the check of a plan through the data layer, from saved rules, proofs, components and
 * deadlines to the finished result. A fresh instance gets a trip from 1 to 10 July 2026, one kind
 * of proof that its vehicle requires, and such a proof for the responsible person that lasts until
 * 2030. That starting point is allowed, so a test adds what it needs and sees what changes. Plans
 * are saved first and then checked, which means the check sees stored values and not the test's
 * own object.
 */
import { beforeEach, expect, test } from 'vitest';
import { anBord, laufendeReise, type Reise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { zuordnungSetzen } from '../../orte/regeln/orte/index.ts';
import type { Planpruefung } from '../regeln/planpruefung.ts';

let tuer: Daten;
let reise: Reise;
let schein: string;

beforeEach(async () => {
  tuer = neueTuer();
  reise = await laufendeReise(tuer, { vonDatum: '2026-07-01', bisDatum: '2026-07-10' });
  schein = await idVon(tuer.nachweisartAusVorschlag('DE_FEV_FUEHRERSCHEIN_EU'));
  await tuer.anforderungAnlegen(reise.fahrzeugId, { bezeichnung: 'Schein', artIds: [schein] });
  await nachweis(reise.personId, '2030-01-01');
});

/**
 * Reads `tuer` and `schein` when called, so both have to be set before the first call, as the
 * order in `beforeEach` ensures.
 */
const nachweis = (personId: string, gueltigBis: string) =>
  idVon(
    tuer.nachweisAnlegen('person', personId, schein, {
      gueltigBis,
      datei: new File(['x'], 'scan.jpg'),
    }),
  );

/**
 * Lays the given fields over the stored plan, saves it and checks it. Changes add up within a
 * test: after a call with a `gebietId`, a call without arguments is still checked against that
 * area.
 */
async function geprueft(roh: Rohwerte = {}): Promise<Planpruefung> {
  const bisher = (await tuer.aktivitaetLaden(reise.id))?.aktuell.werte;
  gelungen(await tuer.aktivitaetAendern(reise.id, { ...bisher, ...roh }));
  return (await tuer.aktivitaetPruefung(reise.id)) as Planpruefung;
}

/**
 * The rules need the identifier of the area, so it is created first. Without arguments the area
 * stays without a rule, a case of its own in the table of hints below.
 */
async function gebietMit(...regeln: Rohwerte[]): Promise<string> {
  const id = await idVon(tuer.gebietAnlegen({ bezeichnung: 'Bodensee' }));
  for (const regel of regeln) gelungen(await tuer.regelAnlegen(id, regel));
  return id;
}

test('a deputy whose proof ends too early forbids the whole; the crew is not asked', async () => {
  // Cleo has no proof at all, yet the result is allowed, because requirements are held only
  // against those who can take responsibility.
  await anBord(tuer, reise.id, 'Cleo');
  expect((await geprueft()).befaehigung.ergebnis).toBe('erlaubt');
  // One day short: the trip ends on 10 July, and a proof has to last until its end.
  await nachweis(
    (await anBord(tuer, reise.id, 'Ben', { rolle: 'stellvertreter' })).personId,
    '2026-07-09',
  );
  // An area given as mere text raises a doubt, but a doubt does not soften a refusal: the whole
  // stays `nicht_erlaubt` and does not become `unklar`.
  expect((await geprueft({ gebiet: 'Ostsee' })).befaehigung).toMatchObject({
    ergebnis: 'nicht_erlaubt',
    personen: [{ ergebnis: 'erlaubt' }, { person: { name: 'Ben' }, ergebnis: 'nicht_erlaubt' }],
  });
});

/**
 * Asks for the same proof as the vehicle does. Anna holds it, so a person fails on this rule only
 * if the proof itself is missing or too short.
 */
const patent = (mehr = {}) => ({
  bezeichnung: 'Patent',
  art: 'befaehigung',
  artIds: [schein],
  ...mehr,
});
const hafen = () => idVon(tuer.ortAnlegen({ bezeichnung: 'Lindau', ortart: 'hafen' }));

// The plans are functions because `tuer` exists only once `beforeEach` has run. The last two rows
// share the hint about the harbour and differ in the result: without an area in the plan the hint
// alone lowers nothing, with one it leaves the whole unclear.
test.each<[string, () => Promise<Rohwerte>, string]>([
  ['ist nur als Text eingetragen', async () => ({ gebiet: 'Ostsee' }), 'unklar'],
  ['gibt es noch keine Regel', async () => ({ gebietId: await gebietMit() }), 'unklar'],
  [
    'trifft keine Regel auf dieses Fahrzeug zu',
    async () => ({ gebietId: await gebietMit(patent({ fahrzeugArten: ['auto'] })) }),
    'unklar',
  ],
  ['Bei Lindau ist das Gebiet unklar', async () => ({ zielOrtId: await hafen() }), 'erlaubt'],
  [
    'Bei Lindau ist das Gebiet unklar',
    async () => ({ zielOrtId: await hafen(), gebietId: await gebietMit(patent()) }),
    'unklar',
  ],
])('with the hint „%s“ the person stays allowed (%#)', async (hinweis, plan, ergebnis) => {
  expect((await geprueft(await plan())).befaehigung).toMatchObject({
    ergebnis,
    gebietHinweis: expect.stringContaining(hinweis),
    personen: [{ ergebnis: 'erlaubt' }],
  });
});

test('the rules of an area add requirements and count equipment, also under a confirmed name', async () => {
  const pflichtAusruestung = 'Rettungsweste (ohnmachtssicher)';
  const westen = { bezeichnung: 'Westen', art: 'ausruestung', pflichtAusruestung };
  // One vest per person: with Anna and Cleo on board the check has to ask for two.
  const gebietId = await gebietMit(patent(), { ...westen, menge: 1, bezug: 'person' });
  await anBord(tuer, reise.id, 'Cleo');
  gelungen(
    await tuer.komponenteAnlegen(reise.fahrzeugId, null, 'sonstiges', {
      bezeichnung: 'Secumar',
      anzahl: 2,
    }),
  );
  // Two requirements are counted, that of the vehicle and the Patent rule. `regelnGesamt` is 1
  // because the equipment rule is reported under `ausruestung`. The vests stay unclear although
  // two pieces are entered, since the name Secumar does not resemble the required one.
  expect(await geprueft({ gebietId })).toMatchObject({
    anforderungen: 2,
    befaehigung: {
      ergebnis: 'erlaubt',
      gebietHinweis: null,
      gebietInfo: { name: 'Bodensee', regelnGesamt: 1, greifen: ['Patent'] },
      personen: [{ gruende: [{}, { text: expect.stringMatching(/^Gebiet Bodensee: Patent: /) }] }],
    },
    ausruestung: { ergebnis: 'unklar', liste: [{ status: 'nicht_eingetragen', soll: 2 }] },
  });
  // Confirmed for the name without its bracket, and still found for „Rettungsweste
  // (ohnmachtssicher)“.
  const punkt = {
    land: 'Bodensee',
    artId: 'motorboot',
    art: 'ausruestung',
    punkt: 'Rettungsweste',
  };
  await tuer.einstellungSchreiben({ ...zuordnungSetzen(null, { ...punkt, ziel: 'Secumar' }) });
  expect((await geprueft()).ausruestung).toMatchObject({
    ergebnis: 'erlaubt',
    liste: [
      {
        text: '„Rettungsweste (ohnmachtssicher)“: 2 von 2 (1 je Person, 2 Personen) eingetragen. Gleichgesetzt mit „Secumar“ (von dir bestätigt).',
      },
    ],
  });
});

// Case and added words do not matter, but a different size in the brackets does. A confirmed name
// has to be that of the component in full: „Feuerlöscher“ does not cover „Feuerlöscher Heck“.
test.each([
  ['Feuerlöscher (1 kg)', [], 'nicht_eingetragen'],
  ['feuerlöscher (6 kg) im Heck', [], 'eingetragen'],
  ['Feuerlöscher Heck', ['Feuerlöscher Heck'], 'eingetragen'],
  ['Feuerlöscher Heck', ['Feuerlöscher'], 'nicht_eingetragen'],
])('for „Feuerlöscher (6 kg)“, „%s“ with %j confirmed is %s', async (teil, bestaetigt, status) => {
  const pflichtAusruestung = 'Feuerlöscher (6 kg)';
  const gebietId = await gebietMit({
    bezeichnung: 'Brand',
    art: 'ausruestung',
    pflichtAusruestung,
  });
  const werte = { bezeichnung: teil };
  gelungen(await tuer.komponenteAnlegen(reise.fahrzeugId, null, 'sonstiges', werte));
  for (const ziel of bestaetigt) {
    const punkt = { land: 'Bodensee', artId: 'motorboot', art: 'ausruestung', ziel };
    await tuer.einstellungSchreiben(zuordnungSetzen(null, { ...punkt, punkt: pflichtAusruestung }));
  }
  expect((await geprueft({ gebietId })).ausruestung).toMatchObject({ liste: [{ status }] });
});

test('a deadline locks on the vehicle of the trip, and is a hint on one that travels along', async () => {
  // Twelve months after 10 July 2025 is 10 July 2026, the last day of the trip, so moving the end
  // by one day decides whether the deadline falls into it.
  const frist = {
    bezeichnung: 'Abnahme',
    kategorie: 'wartung',
    kalenderWert: 12,
    zuletztAm: '2025-07-10',
    wirkung: 'sperre',
  };
  const dingi = await angelegt(tuer, 'beiboot', 'Dingi', { hauptfahrzeugId: reise.fahrzeugId });
  gelungen(await tuer.fristAnlegen(dingi, null, frist));
  // Due on the dinghy, which is listed under `gespann`, while the summary of the trip's own
  // vehicle stays without a lock.
  expect((await geprueft()).fristen).toMatchObject({
    zusammenfassung: { sperre: false },
    gespann: [{ name: 'Dingi', liste: [{ status: 'faellig' }] }],
  });
  gelungen(await tuer.fristAnlegen(reise.fahrzeugId, null, frist));
  expect((await geprueft()).fristen.zusammenfassung.sperre).toBe(true);
  // Ending on 9 July, the trip is over one day before the deadline.
  expect((await geprueft({ bisDatum: '2026-07-09' })).fristen.zusammenfassung.sperre).toBe(false);
});

test('what was planned for a trip brings no deadline nearer once the trip is over', async () => {
  const { fahrzeugId } = reise;
  const zaehlerId = await idVon(
    tuer.zaehlerAnlegen(fahrzeugId, null, 'stunden', { bezeichnung: 'Stunden' }),
  );
  gelungen(await tuer.zaehlerStandEintragen(zaehlerId, { wert: 95 }));
  const frist = { bezeichnung: 'Kontrolle', kategorie: 'wartung', zaehlerId, zaehlerWert: 100 };
  gelungen(await tuer.fristAnlegen(fahrzeugId, null, { ...frist, zuletztStand: 0 }));
  const status = async (roh: Rohwerte) =>
    (await geprueft({ geplanteStunden: 7, ...roh })).fristen.liste.map((eine) => eine.status);
  // 95 hours on the counter and 7 planned make 102, which passes the limit of 100.
  expect(await status({})).toEqual(['faellig']);
  // The trip now lies in the past, so the 7 hours are not added again: 95 stays below 100.
  expect(await status({ vonDatum: '2026-06-01', bisDatum: '2026-06-14' })).toEqual(['ok']);
});
