/*
 * Runs cost posts through the data door from end to end: creating, checking, changing, hiding,
 * listing and deleting them, with the kinds and payment means they bring along. Before each test
 * the storage, the door on it and a running trip are built anew, and the small helpers work on
 * that shared state, so they make sense only inside a test. Most results are read back through the
 * same door. Deletion is judged by comparing whole tables instead, and a full storage stands for a
 * write that fails.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { laufendeReise, type Reise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen, neueTuer, VollerSpeicher } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';

let speicher: VollerSpeicher;
let tuer: Daten;
let reise: Reise;

beforeEach(async () => {
  speicher = new VollerSpeicher();
  tuer = neueTuer(speicher);
  reise = await laufendeReise(tuer);
});

/**
 * The least that makes a valid post. The amount is text, as a form gives it, and neither a kind
 * nor a payment means is named.
 */
const DIESEL = { gruppe: 'variabel', bezeichnung: 'Diesel', betrag: '80' };

/**
 * Gives the bare answer, for tests that expect a refusal. What is passed in wins over DIESEL.
 */
const anlegen = (roh: Rohwerte = {}) => tuer.kostenAnlegen(reise.fahrzeugId, { ...DIESEL, ...roh });
const neu = async (roh: Rohwerte = {}) => gelungen(await anlegen(roh)).id;
const werteVon = async (id: string) => (await tuer.kostenLaden(id))?.aktuell.werte;
/**
 * Leaves out the built-in entries, so that a test sees just the names it has added itself.
 */
const eigene = (liste: readonly { eigen: boolean; label: string }[]) =>
  liste.filter(({ eigen }) => eigen).map(({ label }) => label);

describe('kinds and payment means', () => {
  test('a typed name takes the entry that has it, or makes one once', async () => {
    const kurtaxe = await neu({ neueKostenart: 'KURTAXE', neuesZahlungsmittel: 'bar' });
    expect(await werteVon(kurtaxe)).toMatchObject({ kostenart: 'kurtaxe', bezahltMit: 'bar' });
    // These names are also properties that every plain object inherits. A lookup in a plain object
    // would find them although nobody has entered them.
    const namen = { neueKostenart: '__proto__', neuesZahlungsmittel: 'constructor' };
    // Started together, these reach the lists one after another. The first post makes both names,
    // the second finds them, and "Constructor" counts as the same name as "constructor".
    await Promise.all([neu(namen), neu(namen), tuer.zahlungsmittelAnlegen('Constructor')]);
    expect(eigene(await tuer.kostenartenListe())).toEqual(['__proto__']);
    expect(eigene(await tuer.zahlungsmittelListe())).toEqual(['constructor']);
  });

  test('posts that are checked together share their new names', async () => {
    // Nothing is written in this test, so the second check can know the new kind only from this
    // shared context.
    const ctx = { arten: new Map(), zm: new Map() };
    const pruefen = async (neueKostenart: string) =>
      gelungen(await tuer.kostenVollstaendig({ ...DIESEL, neueKostenart }, 'variabel', null, ctx));
    // The checks run in turn, not at once: the second has to find what the first has put into the
    // context.
    const [erster, zweiter] = [await pruefen('Fähre'), await pruefen('fähre')];
    // The two records are those of the new kind, as no payment means is named. The second check
    // adds none and takes the same kind, though it is spelled in lower case.
    expect([erster.schreiben.length, zweiter.schreiben.length]).toEqual([2, 0]);
    expect(zweiter.werte['kostenart']).toBe(erster.werte['kostenart']);
  });

  test('a post that is refused or cannot be written leaves no new name behind', async () => {
    // The missing place is noticed only after the new kind has been prepared, so this fails if
    // kinds are written before the post is accepted.
    expect((await anlegen({ neueKostenart: 'Fähre', ortId: 'or-weg' })).ok).toBe(false);
    speicher.voll = true;
    await expect(anlegen({ neueKostenart: 'Fähre' })).rejects.toThrow();
    expect(eigene(await tuer.kostenartenListe())).toEqual([]);
  });

  test('a name is unique within its group', async () => {
    // Blanks around the name and its case do not count: this is the built-in "Kurtaxe" of the same
    // group.
    expect(await tuer.kostenartAnlegen('variabel', ' kurtaxe ')).toMatchObject({
      fehler: { bezeichnung: 'Diese Art gibt es in dieser Gruppe schon.' },
    });
    // In another group the name is free, but only once: of two calls at the same time the second
    // is refused.
    const beide = await Promise.all([1, 2].map(() => tuer.kostenartAnlegen('fix', 'Kurtaxe')));
    expect(beide.map(({ ok }) => ok)).toEqual([true, false]);
  });

  test('a hidden kind stays valid, and cash cannot be hidden', async () => {
    const { id } = gelungen(await tuer.kostenartAnlegen('variabel', 'Fähre'));
    // Hiding "muell" twice must not list it twice, and "strom" is shown again below, which leaves
    // "muell" and the new kind.
    await Promise.all(
      ['muell', 'strom', 'muell', id].map((art) => tuer.kostenartAusblenden(art, true)),
    );
    await tuer.kostenartAusblenden('strom', false);
    const ausgeblendete = (await tuer.kostenartenListe()).filter((art) => art.ausgeblendet);
    expect(ausgeblendete.map(({ wert }) => wert)).toEqual(['muell', id]);
    expect((await anlegen({ kostenart: id })).ok).toBe(true);
    expect((await tuer.zahlungsmittelAusblenden('bar', true)).ok).toBe(false);
  });
});

describe('references', () => {
  test('must belong to the vehicle', async () => {
    const fremd = await angelegt(tuer, 'motorboot', 'Möwe');
    // The trip exists but was never made with this vehicle; the other three ids exist nowhere. All
    // four have to be reported together, not just the first.
    const verweise = { aktivitaetId: reise.id, abschnittId: 'x', ortId: 'x', komponenteId: 'x' };
    const antwort = await tuer.kostenAnlegen(fremd, { ...DIESEL, ...verweise });
    expect(!antwort.ok && Object.keys(antwort.fehler).sort()).toEqual(Object.keys(verweise).sort());
  });

  test('an amount on a case is maintenance, takes its component and stays on it', async () => {
    const motor = gelungen(
      await tuer.komponenteAnlegen(reise.fahrzeugId, null, 'motor', { bezeichnung: 'Motor' }),
    );
    const vorgang = gelungen(
      await tuer.vorgangAnlegen(reise.fahrzeugId, motor.id, 'arbeit', {
        bezeichnung: 'Ölwechsel',
        ausfuehrung: 'selbst',
      }),
    );
    expect(await anlegen({ vorgangId: vorgang.id })).toMatchObject({
      fehler: { gruppe: 'Ein Betrag an einem Vorgang gehört zur Instandhaltung.' },
    });
    const id = await neu({ gruppe: 'instandhaltung', vorgangId: vorgang.id });
    // DIESEL asks for another group and names no component. Group and case stay as they are, while
    // the component taken from the case is emptied.
    await tuer.kostenAendern(id, DIESEL);
    const posten = await tuer.kostenLaden(id);
    expect(posten).toMatchObject({
      vorgangName: 'Ölwechsel',
      aktuell: { werte: { gruppe: 'instandhaltung' } },
    });
    // The newest entry comes first, so index 0 is the change from the motor to nothing, with the
    // label to show for its id.
    expect(posten?.verlauf[0]?.aenderungen).toMatchObject([
      { alt: motor.id, neu: null, feld: { optionen: [{ label: 'Motor' }] } },
    ]);
  });

  test("an amount on a visit takes its place and activity, and that activity's box", async () => {
    const ort = gelungen(await tuer.ortAnlegen({ bezeichnung: 'Marstal' }));
    const bezug = { fahrzeugId: reise.fahrzeugId, aktivitaetId: reise.id };
    const besuch = (status: string) =>
      tuer.mitVerlaufAnlegen('besuche', 'besuch', 'bs', { status, ortId: ort.id }, bezug);
    expect(await anlegen({ besuchId: (await besuch('uebersprungen')).id })).toMatchObject({
      fehler: { besuchId: 'Diesen Besuch gibt es an diesem Fahrzeug nicht.' },
    });
    const besuchId = (await besuch('besucht')).id;
    // The input names no activity. The missing box for DKK can be noticed only because the visit's
    // activity is filled in before the check, and it is asked for although the euros are given.
    const inBar = await anlegen({
      besuchId,
      waehrung: 'DKK',
      betragWaehrung: 9,
      bezahltMit: 'bar',
    });
    expect(!inBar.ok && Object.keys(inBar.fehler)).toEqual(['bezahltMit']);
    const id = await neu({ besuchId });
    // The emptied place is not taken over, because the post still hangs on its visit.
    await tuer.kostenAendern(id, { ...DIESEL, aktivitaetId: reise.id, ortId: '' });
    expect(await werteVon(id)).toMatchObject({ besuchId, ortId: ort.id, aktivitaetId: reise.id });
  });

  test('an expense can be corrected after its trip has moved to another vehicle', async () => {
    const id = gelungen(await tuer.reiseAusgabeAnlegen(reise.id, DIESEL)).id;
    const fahrzeugId = await angelegt(tuer, 'motorboot', 'Möwe');
    // The trip's newest state names the other vehicle, but its history still holds the first one,
    // to which the expense belongs.
    await tuer.aktivitaetNeuerStand(reise.id, (bisher) => ({ werte: { ...bisher, fahrzeugId } }));
    expect(await tuer.kostenAendern(id, { ...DIESEL, betrag: '8' })).toMatchObject({
      geaendert: true,
    });
    expect(await werteVon(id)).toMatchObject({ betrag: 8, aktivitaetId: reise.id });
  });
});

describe('a change', () => {
  test('keeps the day and the hiding that it does not mention, and writes nothing for nothing', async () => {
    const tag = gelungen(await tuer.abschnittAnlegen(reise.id, { datum: tuer.heute() }));
    const roh = { ...DIESEL, aktivitaetId: reise.id };
    const id = await neu({ ...roh, abschnittId: tag.id });
    await tuer.kostenAusblenden(id, true);
    expect(await tuer.kostenAusblenden(id, true)).toMatchObject({ geaendert: false });
    // This input mentions neither the day nor the hiding. A missing field means "as before", so no
    // difference is left to write.
    expect(await tuer.kostenAendern(id, roh)).toMatchObject({ geaendert: false });
    // An empty text, unlike a missing field, clears the day.
    await tuer.kostenAendern(id, { ...roh, abschnittId: '' });
    expect(await werteVon(id)).toMatchObject({ abschnittId: null, ausgeblendet: 'ja' });
  });

  test('made twice at once gives two entries in a row', async () => {
    const id = await neu();
    // The second change must start from the result of the first. If both read entry 1, both would
    // write a number 2.
    await Promise.all(['1', '2'].map((betrag) => tuer.kostenAendern(id, { ...DIESEL, betrag })));
    expect((await tuer.kostenLaden(id))?.verlauf.map(({ eintrag }) => eintrag.nr)).toEqual([
      3, 2, 1,
    ]);
  });
});

test('deleting leaves no trace of a post and its receipts, and touches nothing else', async () => {
  const beleg = async (kostenId: string) => {
    const datei = new File(['x'], 'bon.jpg', { type: 'image/jpeg' });
    const roh = { bezeichnung: 'Bon', art: 'beleg', quelle: 'datei', datei };
    gelungen(await tuer.dokumentAnlegen(reise.fahrzeugId, null, roh, null, kostenId));
  };
  // This post and its receipt belong to the state before, so the comparison also shows that
  // deletion spares them.
  await beleg(await neu());
  const vorher = await speicher.alleTabellen();
  const id = await neu();
  await beleg(id);
  await beleg(id);
  // The hiding is called while the deletion runs. It has to wait and then find no post, or it
  // would leave a history entry behind.
  const [geloescht] = await Promise.all([tuer.kostenLoeschen(id), tuer.kostenAusblenden(id, true)]);
  expect(geloescht).toEqual({ ok: true, belege: 2 });
  expect(await speicher.alleTabellen()).toEqual(vorher);
});

test('the list of a vehicle has the latest date first, then the names in order', async () => {
  await neu({ bezeichnung: 'Alt', datum: '2020-01-01' });
  await neu({ bezeichnung: 'Tanken 10' });
  // Case is ignored and numbers count by value, so 2 comes before 10. The post of 2020 comes last,
  // although its name would be first.
  await neu({ bezeichnung: 'tanken 2' });
  await tuer.kostenAnlegen(await angelegt(tuer, 'motorboot', 'Möwe'), DIESEL);
  const liste = await tuer.kostenListe(reise.fahrzeugId);
  expect(liste.map(({ aktuell }) => aktuell.werte['bezeichnung'])).toEqual([
    'tanken 2',
    'Tanken 10',
    'Alt',
  ]);
});
