/*
 * Plays through what a borrower's device gives back to the owner: parts, faults, costs, proofs and
 * meter readings. Anna owns the boat and Kim has borrowed it; their devices share one simulated
 * network with its own clock. Kim enters something and calls leihRueckSenden or leihStaendeSenden,
 * and Anna sees it after abgleichAusfuehren, proofs only after leihZurueckHolen. The other way
 * round, Kim learns of Anna's changes through leihSynchronisieren, mostly after the clock has
 * moved on by 25 hours. The tests bend the network through netz.stoerung and read from
 * netz.anfragen what went over the line.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { datenbestandErsetzen } from '../../kern/daten/fenster.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { tankMit } from '../../zaehler/daten/beispiele/boot.ts';
import { neuerStand } from '../../zaehler/regeln/staende.ts';
import { ANNA, KIM, Leihnetz, verleihen } from '../beispiele/leihe.ts';
import { NICHT_IM_VERLEIH } from '../regeln/leihzeit.ts';

/**
 * Filled anew by beforeEach, so no test sees the devices or the clock of another.
 */
let netz: Leihnetz;
let anna: Daten;
let kim: Daten;
let boot: string;
/**
 * The same boat has one identifier on Anna's device and another on Kim's. Its parts keep theirs,
 * which is why motor can be handed to both sides.
 */
let leihboot: string;
let freigabeId: string;
/** Anna's engine, also on Kim's boat. */
let motor: string;

// The order matters: the engine is created after the lending, so Anna has to synchronise it first,
// and Kim fetches it only when his day is over. Without that step his device would not know the
// engine that nearly all tests use.
beforeEach(async () => {
  netz = await Leihnetz.knuepfen();
  [anna, kim] = [await netz.geraet(ANNA), await netz.geraet(KIM)];
  ({ boot, leihboot, freigabeId } = await verleihen(anna, kim));
  motor = await idVon(anna.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Motor' }));
  gelungen(await anna.abgleichAusfuehren());
  // The owner's content is fetched once a day.
  netz.uhr.weiter({ stunden: 25 });
  await kim.leihSynchronisieren({ erzwingen: true });
  // The requests of the set-up are dropped, so that the tests count and search only their own.
  netz.anfragen.length = 0;
});
afterEach(() => netz.beenden());

/**
 * Hangs under the engine unless told otherwise. A part with a parent gets no kind, one directly on
 * the boat gets 'sonstiges'. The part is marked to stay with the boat, and since werte is spread
 * last, a test can turn that round with bleibt: 'nein'.
 */
function neuesTeil(bezeichnung: string, parentId: string | null = motor, werte: Rohwerte = {}) {
  const art = parentId ? null : 'sonstiges';
  const angaben = { bezeichnung, bleibt: 'ja', ...werte };
  return idVon(kim.komponenteAnlegen(leihboot, parentId, art, angaben));
}

/**
 * Synchronises Anna's device first, as otherwise it would show the state before Kim's sending.
 * Sorted, so that the comparison does not hang on the order of the list.
 */
async function beiAnna(): Promise<string[]> {
  gelungen(await anna.abgleichAusfuehren());
  const liste = await anna.komponentenListe(boot);
  return liste.map(({ aktuell }) => String(aktuell.werte['bezeichnung'])).sort();
}

// Each thing that goes home has a counterpart that must not: pump and grill, the fault of each,
// the repair and the fuel. The private notes sit on entries that do go, so they have to be left
// out field by field.
test('what belongs to the boat goes home, and what is private stays', async () => {
  const pumpe = await neuesTeil('Pumpe', motor, { notiz: 'günstig gekauft' });
  await neuesTeil('Impeller', pumpe);
  const grill = await neuesTeil('Grill', null, { bleibt: 'nein' });
  gelungen(await kim.komponenteAendern(motor, { bezeichnung: 'Motor, überholt' }));
  const stoerung = { bezeichnung: 'Leckt', auswirkung: 'keine' };
  for (const [teil, text] of [
    [pumpe, 'Leckt'],
    [grill, 'Rostet'],
  ] as const) {
    await idVon(kim.vorgangAnlegen(leihboot, teil, 'stoerung', { ...stoerung, bezeichnung: text }));
  }
  const datum = kim.heute();
  for (const posten of [
    { gruppe: 'instandhaltung', bezeichnung: 'Dichtung', betrag: '12,50', datum, notiz: 'geheim' },
    { gruppe: 'variabel', bezeichnung: 'Diesel', betrag: '80', datum },
  ]) {
    await idVon(kim.kostenAnlegen(leihboot, posten));
  }
  // The five are the pump, the impeller, the new name of the engine, the fault of the pump and the
  // cost of the seal. The grill, its fault and the diesel are not even counted as waiting.
  expect(await kim.leihRueckSenden()).toEqual({ ok: true, gesendet: 5, wartet: 0 });
  expect(await beiAnna()).toEqual(['Impeller', 'Motor, überholt', 'Pumpe']);
  expect((await anna.vorgaengeListe(boot)).map(({ vorgang }) => vorgang.gast)).toEqual([
    { name: 'Kim' },
  ]);
  expect((await anna.kostenListe(boot)).map(({ aktuell }) => aktuell.werte['betrag'])).toEqual([
    12.5,
  ]);
  // Searches the raw requests and not Anna's lists, since a private value could also reach the
  // service without being shown to her.
  const gesendet = JSON.stringify(netz.anfragen);
  for (const privat of ['günstig', 'geheim', 'Grill', 'Rostet', 'Diesel']) {
    expect(gesendet).not.toContain(privat);
  }
  // With nothing new, a second run must not call the service at all, not even with an empty
  // packet.
  const vorher = netz.gerufen('/geteilt/zurueck');
  expect(await kim.leihRueckSenden()).toEqual({ ok: true, gesendet: 0, wartet: 0 });
  expect(netz.gerufen('/geteilt/zurueck')).toBe(vorher);
});

test('without a network all waits; what arrived unheard is not doubled; what was deleted goes again', async () => {
  const pumpe = await neuesTeil('Pumpe');
  const impeller = await neuesTeil('Impeller', pumpe);
  // The request is carried out and only its answer is lost. The service then has both parts while
  // Kim's device must take them for unsent, which is the case where a repeat could create them
  // twice.
  netz.stoerung = async (_, tun) => {
    await tun();
    throw new TypeError('Failed to fetch');
  };
  expect(await kim.leihRueckSenden()).toMatchObject({ gesendet: 0 });
  netz.stoerung = (_, tun) => tun();
  expect(await kim.leihRueckSenden()).toMatchObject({ gesendet: 2 });
  expect(await beiAnna()).toEqual(['Impeller', 'Motor', 'Pumpe']);
  // The impeller hangs under the pump, so the child is deleted before its parent.
  for (const id of [impeller, pumpe]) gelungen(await kim.komponenteLoeschen(id));
  await kim.leihRueckSenden();
  expect(await beiAnna()).toEqual(['Motor']);
  // The device keeps a record of what it has sent for this boat. Once the deletions have gone
  // through it must be empty again, or later runs would go on looking for parts that no longer
  // exist.
  expect(await kim.einstellungLesen(`leihrueck-${leihboot}`)).toMatchObject({ gesendet: {} });
});

// The counterpart to the deletion in the test before: there the lending was still running and the
// deletion went home. Here it has ended, and what Kim removes from his own books is no longer
// Anna's concern.
test('whoever tidies up his costs after the lending takes none from the owner', async () => {
  const posten = { gruppe: 'instandhaltung', bezeichnung: 'Impeller', betrag: '40' };
  const id = await idVon(kim.kostenAnlegen(leihboot, { ...posten, datum: kim.heute() }));
  await kim.leihRueckSenden();
  gelungen(await anna.freigabeWiderrufen(freigabeId));
  await kim.leihSynchronisieren({ erzwingen: true });
  // Emptied after the first sending, so that the expected zero covers only the run after the
  // deletion.
  netz.anfragen.length = 0;
  // Deletes straight in the store, so the row is simply gone by the time the next run compares.
  await kim.speicher.mehrereLoeschen([{ tabelle: 'kosten', id }]);
  await kim.leihRueckSenden();
  expect(netz.gerufen('/geteilt/zurueck')).toBe(0);
  gelungen(await anna.abgleichAusfuehren());
  expect(await anna.kostenListe(boot)).toHaveLength(1);
});

// What counts is when a change was made, not when it arrives. Kim's is an hour older than Anna's,
// so it is taken and reported as sent, but goes below hers.
test('a change that arrives late does not undo what the owner has changed since', async () => {
  gelungen(await kim.komponenteAendern(motor, { bezeichnung: 'Motor, tropft' }));
  netz.uhr.weiter({ stunden: 1 });
  gelungen(await anna.komponenteAendern(motor, { bezeichnung: 'Motor, dicht' }));
  gelungen(await anna.abgleichAusfuehren());
  expect(await kim.leihRueckSenden()).toMatchObject({ gesendet: 1 });
  expect(await beiAnna()).toEqual(['Motor, dicht']);
  // Three versions: the first name, Kim's late one and Anna's. The late change is kept in the
  // history although it does not set the current value.
  expect((await anna.komponenteLaden(motor))?.verlauf).toHaveLength(3);
});

test('a part that the borrower changes keeps what else the owner knows of it', async () => {
  const tank = await idVon(
    anna.komponenteAnlegen(boot, null, 'tank', {
      bezeichnung: 'Tank',
      ...tankMit('Diesel', 80, 50),
    }),
  );
  // quellen points to the tank by its identifier, so this also checks that a link between two
  // parts survives the way there and back.
  const laeuftMit = { verbraucher: 'ja', stoff: 'Diesel', quellen: [tank] };
  gelungen(await anna.komponenteAendern(motor, { bezeichnung: 'Motor', ...laeuftMit }));
  gelungen(await anna.abgleichAusfuehren());
  netz.uhr.weiter({ stunden: 25 });
  await kim.leihSynchronisieren({ erzwingen: true });
  // Kim does not know of this yet.
  gelungen(await anna.komponenteAendern(motor, { bezeichnung: 'Motor', seriennummer: '4711' }));
  gelungen(await anna.abgleichAusfuehren());
  // Makes Kim's change the later one. His new name therefore wins, while the seriennummer, which
  // his device has never seen, must not be wiped by its absence.
  netz.uhr.weiter({ minuten: 5 });

  gelungen(await kim.komponenteAendern(motor, { bezeichnung: 'Motor, überholt' }));
  gelungen(
    await kim.komponenteAendern(tank, { bezeichnung: 'Haupttank', ...tankMit('Diesel', 80, 70) }),
  );
  await neuesTeil('Heizung', null, laeuftMit);
  // Engine, tank and the new heating. The tank goes home for its new name only: Anna's fuellstand
  // is still 50 below, although Kim's device says 70.
  expect(await kim.leihRueckSenden()).toMatchObject({ gesendet: 3 });
  gelungen(await anna.abgleichAusfuehren());
  const werte = (await anna.komponentenListe(boot)).map(({ aktuell }) => aktuell.werte);
  expect(werte).toEqual(
    expect.arrayContaining([
      expect.objectContaining({
        ...{ bezeichnung: 'Motor, überholt', seriennummer: '4711' },
        ...laeuftMit,
      }),
      expect.objectContaining({ bezeichnung: 'Haupttank', stoff: 'Diesel', fuellstand: 50 }),
      expect.objectContaining({ bezeichnung: 'Heizung', ...laeuftMit }),
    ]),
  );
  // After the next fetch Kim has Anna's seriennummer, but her 50 must not push back his own level
  // of 70, which is the newer knowledge on his side.
  netz.uhr.weiter({ stunden: 25 });
  await kim.leihSynchronisieren({ erzwingen: true });
  const beiKim = async (id: string) => (await kim.komponenteLaden(id))?.aktuell.werte;
  expect(await beiKim(tank)).toMatchObject({ bezeichnung: 'Haupttank', fuellstand: 70 });
  expect(await beiKim(motor)).toMatchObject({ seriennummer: '4711', ...laeuftMit });
  // What the owner says of the tank tells nothing new of its level, until she states another one.
  for (const [seriennummer, stand, erwartet] of [
    ['T-1', undefined, 70],
    ['T-2', 60, 60],
  ] as const) {
    // In the first round Anna names no level, so Kim's 70 stays although the rest of the tank is
    // taken over. In the second she states 60, and that replaces his.
    const angaben = { bezeichnung: 'Tank', seriennummer, ...tankMit('Diesel', 80, stand) };
    gelungen(await anna.komponenteAendern(tank, angaben));
    gelungen(await anna.abgleichAusfuehren());
    netz.uhr.weiter({ stunden: 25 });
    await kim.leihSynchronisieren({ erzwingen: true });
    expect(await beiKim(tank)).toMatchObject({ seriennummer, fuellstand: erwartet });
  }
});

// Takes the other way in: geteiltErfassen records through the lending itself instead of on Kim's
// copy of the boat.
test('a cost of the borrower keeps its place when the owner corrects the amount', async () => {
  const posten = { gruppe: 'instandhaltung', bezeichnung: 'Clip', betrag: '2,50', ortText: 'Kiel' };
  // Two equal entries in a row must arrive as two costs, not be taken for a repeat of one.
  for (let i = 0; i < 2; i++) gelungen(await kim.geteiltErfassen(freigabeId, 'kosten', posten));
  gelungen(await anna.abgleichAusfuehren());
  const [erster, zweiter] = await anna.kostenListe(boot);
  const id = erster?.objekt.id ?? '';
  // The form of a repair has no field for it.
  const { ortText: _, ...gezeigt } = erster?.aktuell.werte ?? {};
  // The values go back as the form would send them, without ortText. The place must then come from
  // the version before and not be lost with the correction.
  gelungen(await anna.kostenAendern(id, { ...gezeigt, betrag: '3' }));
  expect(zweiter?.aktuell.werte).toMatchObject({ betrag: 2.5 });
  expect((await anna.mitVerlaufLaden('kosten', id))?.aktuell.werte).toMatchObject({
    ...{ betrag: 3, ortText: 'Kiel' },
  });
});

test('what the owner has not taken says so with the reason, and counts no more', async () => {
  // The deadline is there so that a refusal can be seen in something derived: its status depends
  // on the last time the work was done, and that must fall back when the entry does not count.
  const jaehrlich = { kategorie: 'wartung', kalenderWert: 1, kalenderEinheit: 'jahre' };
  const frist = await idVon(
    anna.fristAnlegen(boot, motor, { ...jaehrlich, bezeichnung: 'Ölwechsel' }),
  );
  gelungen(await anna.abgleichAusfuehren());
  netz.uhr.weiter({ stunden: 25 });
  await kim.leihSynchronisieren({ erzwingen: true });
  gelungen(await anna.freigabeWiderrufen(freigabeId));
  netz.uhr.weiter({ minuten: 5 });
  // Kim's device has not heard of it.
  const letzte = async () => (await kim.fristLaden(frist))?.status.letzte?.art;
  await idVon(kim.durchfuehrungAnlegen(frist, { datum: kim.heute() }));
  for (const bezeichnung of ['Motor, tropft', 'Motor, läuft']) {
    gelungen(await kim.komponenteAendern(motor, { bezeichnung }));
  }
  // Before sending, Kim's own device counts his entry as done. Only the refusal takes it back to
  // 'ausgangswert', and the engine likewise returns to its old name.
  expect(await letzte()).toBe('erledigt');
  expect(await kim.leihRueckSenden()).toMatchObject({ gesendet: 0 });
  expect(await letzte()).toBe('ausgangswert');
  expect((await kim.komponenteLaden(motor))?.aktuell.werte['bezeichnung']).toBe('Motor');
  // One line for each refused entry in the order of entering, both names of the engine included,
  // not just the last. All three carry the same reason, because the lending as a whole is over.
  expect(await kim.leihAbsagen(leihboot)).toEqual(
    ['Motor, tropft', 'Motor, läuft', 'Frist erledigt am 12.07.2026'].map((was) => ({
      was,
      grund: NICHT_IM_VERLEIH,
    })),
  );
});

test('a case that the owner has dealt with stays so when the borrower adds to it', async () => {
  await anna.geheimWortSetzen('segelboot-4711');
  const leck = { bezeichnung: 'Pumpe leckt', auswirkung: 'nicht' };
  const fall = await idVon(kim.vorgangAnlegen(leihboot, motor, 'stoerung', leck));
  await kim.leihRueckSenden();
  gelungen(await anna.abgleichAusfuehren());
  gelungen(await anna.vorgangErledigen(fall, { datum: anna.heute(), notiz: 'Dichtung im Bad' }));
  gelungen(await anna.abgleichAusfuehren());
  // Kim has not fetched Anna's settling of the case, so his device still treats it as open. His
  // change is also the later one, and by time alone it would open the case again; only his
  // description may be added.
  netz.uhr.weiter({ minuten: 5 });
  gelungen(await kim.vorgangAendern(fall, { ...leck, beschreibung: 'Nur bei Fahrt' }));
  expect(await kim.leihRueckSenden()).toMatchObject({ gesendet: 1 });
  gelungen(await anna.abgleichAusfuehren());
  expect((await anna.vorgangLaden(fall))?.aktuell.werte).toMatchObject({
    ...{ status: 'erledigt', erledigtNotiz: 'Dichtung im Bad', beschreibung: 'Nur bei Fahrt' },
  });
});

test('a fault of a part that the owner has deleted meanwhile still reaches him', async () => {
  // Kim has to fetch the part before Anna deletes it, otherwise he would have nothing to hang his
  // entries on.
  const teil = await idVon(anna.komponenteAnlegen(boot, motor, null, { bezeichnung: 'Lima' }));
  gelungen(await anna.abgleichAusfuehren());
  netz.uhr.weiter({ stunden: 25 });
  await kim.leihSynchronisieren({ erzwingen: true });
  gelungen(await anna.komponenteLoeschen(teil));
  gelungen(await anna.abgleichAusfuehren());
  const rauch = { bezeichnung: 'Raucht', auswirkung: 'nicht' };
  await idVon(kim.vorgangAnlegen(leihboot, teil, 'stoerung', rauch));
  const regler = { gruppe: 'instandhaltung', bezeichnung: 'Regler', betrag: '90' };
  await idVon(kim.kostenAnlegen(leihboot, { ...regler, komponenteId: teil, datum: kim.heute() }));
  await neuesTeil('Regler', teil);
  // All three refer to the deleted part and are still accepted. The new part turns up in Anna's
  // list without the old one coming back.
  expect(await kim.leihRueckSenden()).toMatchObject({ gesendet: 3 });
  expect(await beiAnna()).toEqual(['Motor', 'Regler']);
  // The fault loses its link and now belongs to the boat itself, as the part it named is gone.
  expect((await anna.vorgaengeListe(boot)).map(({ vorgang }) => vorgang.komponenteId)).toEqual([
    null,
  ]);
  expect((await anna.kostenListe(boot)).map(({ aktuell }) => aktuell.werte['betrag'])).toEqual([
    90,
  ]);
});

test('what a borrower enters while the owner’s device fills the service anew waits, and is not refused', async () => {
  const { id } = gelungen(await anna.motorZaehler(boot, motor));
  gelungen(await anna.zaehlerStandEintragen(id, { wert: 100 }));
  gelungen(await anna.abgleichAusfuehren());
  netz.uhr.weiter({ stunden: 25 });
  await kim.leihSynchronisieren({ erzwingen: true });
  // After this the service no longer knows the boat's parts until Anna's device has sent them
  // again. An entry for the engine must not be read as one for a part that never existed.
  gelungen(await anna.abgleichLeeren({ bestaetigung: 'LÖSCHEN' }));
  // The network breaks off after the first packet, which holds the vehicles.
  for (let i = 0; i < 40; i++) await angelegt(anna, 'auto', `Auto ${i}`);
  // gerufen counts from beforeEach on, so the synchronisation before the emptying is already part
  // of the two that may pass.
  netz.stoerung = (ruf, tun) => {
    if (ruf === 'POST /abgleich/senden' && netz.gerufen('/abgleich/senden') > 2)
      throw new TypeError();
    return tun();
  };
  await anna.abgleichAusfuehren();
  netz.stoerung = (_, tun) => tun();
  const rauch = { bezeichnung: 'Raucht', auswirkung: 'nicht' };
  await idVon(kim.vorgangAnlegen(leihboot, motor, 'stoerung', rauch));
  gelungen(await kim.zaehlerStandEintragen(id, { wert: 103 }));
  // Waiting is no failure: ok stays true and nothing is marked as refused. That is what lets the
  // same two entries go out unchanged after Anna's next synchronisation.
  expect([await kim.leihRueckSenden(), await kim.leihStaendeSenden()]).toMatchObject([
    { ok: true, gesendet: 0 },
    { ok: true, gesendet: 0 },
  ]);
  gelungen(await anna.abgleichAusfuehren());
  expect([await kim.leihRueckSenden(), await kim.leihStaendeSenden()]).toMatchObject([
    { gesendet: 1 },
    { gesendet: 1 },
  ]);
  gelungen(await anna.abgleichAusfuehren());
  expect((await anna.vorgaengeListe(boot)).map(({ vorgang }) => vorgang.komponenteId)).toEqual([
    motor,
  ]);
  expect((await anna.neuesterStand(id))?.wert).toBe(103);
});

// Kim's tablet hears of the pump and the new name in two ways: as the owner's content and through
// the synchronisation between his own devices. Both must lead to the same version, or he would be
// asked to choose between two equal ones.
test('a part that comes back over another device of the borrower leaves nothing to decide', async () => {
  const tablet = await netz.geraet(KIM);
  await neuesTeil('Pumpe');
  gelungen(await kim.komponenteAendern(motor, { bezeichnung: 'Motor, neu' }));
  await kim.leihRueckSenden();
  await tablet.leihSynchronisieren();
  for (const geraet of [tablet, kim]) {
    expect(gelungen(await geraet.abgleichAusfuehren()).konflikte).toBe(0);
  }
});

test('45 entries go in packets of 20 in their order, and a page in place of the service takes none', async () => {
  for (let i = 0; i < 45; i++) await neuesTeil(`Teil ${i}`);
  // Only the second call gets an empty object in place of an answer. It must not pass for a
  // confirmation, so the run ends there with the first 20 counted.
  netz.stoerung = (ruf, tun) =>
    ruf === 'POST /geteilt/zurueck' && netz.gerufen('/geteilt/zurueck') === 2 ? {} : tun();
  expect(await kim.leihRueckSenden()).toMatchObject({ gesendet: 20 });
  expect(await kim.leihRueckSenden()).toMatchObject({ gesendet: 25 });
  const pakete = netz.anfragen.flatMap(({ ruf, inhalt }) =>
    ruf === 'POST /geteilt/zurueck' ? [(inhalt as { eintraege: unknown[] }).eintraege.length] : [],
  );
  // The second packet failed and is sent again as the third: 20 confirmed, 20 without a proper
  // answer, then 20 and 5 in the next run.
  expect(pakete).toEqual([20, 20, 20, 5]);
});

test('data that is replaced during a run deletes nothing at the owner’s', async () => {
  const { speicher } = kim;
  // Taken before the pump exists. Putting it back removes the pump from Kim's device without his
  // having deleted it.
  const sicherung = await speicher.alleTabellen();
  await neuesTeil('Pumpe');
  await kim.leihRueckSenden();
  // Bound before the spy takes its place, as the spy would otherwise call itself.
  const lesen = speicher.gehalten.bind(speicher);
  let ersetzt: Promise<unknown> | undefined;
  vi.spyOn(speicher, 'gehalten').mockImplementation(async (...gesucht) => {
    if (gesucht[0] === 'komponenten') {
      // Starts the replacement once, in the middle of the run, however often the components are
      // read. The pause gives it time to get in before the read goes on.
      ersetzt ??= datenbestandErsetzen(() => speicher.ersetzenAlles(sicherung));
      await new Promise((weiter) => setTimeout(weiter, 20));
    }
    return lesen(...gesucht);
  });
  await kim.leihRueckSenden();
  // Waits for the replacement to end, so that the checks below see the restored data and not a
  // state in between.
  await ersetzt;
  expect(await kim.komponentenListe(leihboot)).toHaveLength(1);
  // Kim has only the engine left, Anna still has the pump. A part that is missing because the data
  // was exchanged must not be sent home as a deletion.
  expect(await beiAnna()).toEqual(['Motor', 'Pumpe']);
});

test('a proof of the borrower becomes one of the owner, scan and kind included', async () => {
  const angaben = { bezeichnung: 'Prüfbuch', gehoertZu: 'fahrzeug', hatAblauf: 'ja' };
  const art = await idVon(kim.nachweisartAnlegen(angaben));
  const datei = new File(['Stempel'], 'pruefung.png', { type: 'image/png' });
  const roh = { nummer: 'P-1', gueltigBis: '2028-07-10', notiz: 'meins', datei };
  const id = await idVon(kim.nachweisAnlegen('fahrzeug', leihboot, art, roh));
  // Anna's device has made no key yet.
  expect(await kim.leihRueckSenden()).toEqual({ ok: true, gesendet: 0, wartet: 1 });
  await anna.leihSchluesselSichern();
  expect(await kim.leihRueckSenden()).toEqual({ ok: true, gesendet: 1, wartet: 0 });
  // The first fetch takes the proof, the second finds nothing left, so what has been confirmed is
  // not offered again.
  expect(await anna.leihZurueckHolen()).toEqual({ geholt: 1 });
  expect(await anna.leihZurueckHolen()).toEqual({ geholt: 0 });
  // The proof keeps its identifier but changes its owner: besitzerId is Anna's boot, no longer
  // Kim's leihboot. vonLeiher keeps who brought it.
  expect(await anna.nachweisLaden(id)).toMatchObject({
    nachweis: { besitzerId: boot, vonLeiher: 'Kim' },
    aktuell: {
      nr: 1,
      werte: { nummer: 'P-1', gueltigBis: '2028-07-10', dateiName: 'pruefung.png' },
    },
    art: { werte: angaben },
    datei: { name: 'pruefung.png', mime: 'image/png' },
  });
  const scan = await anna.nachweisDateiHolen(id);
  expect(await new Blob([scan?.inhalt ?? '']).text()).toBe('Stempel');

  await kim.nachweisAendern(id, { ...roh, nummer: 'P-2' });
  await kim.leihRueckSenden();
  // The first answer to the confirmation is lost, so the version is offered twice.
  netz.stoerung = (ruf, tun) => (ruf.endsWith('/abgeholt') ? Promise.reject(new Error()) : tun());
  // Stores P-2, but the confirmation fails, so the service still holds it for the next fetch.
  await anna.leihZurueckHolen();
  netz.stoerung = (_, tun) => tun();
  await anna.leihZurueckHolen();
  const geladen = await anna.nachweisLaden(id);
  // Newest first, and P-2 only once although it came twice. The kind was also sent along with each
  // version and is still a single one.
  expect(geladen?.verlauf.map(({ eintrag }) => eintrag.werte['nummer'])).toEqual(['P-2', 'P-1']);
  expect(await anna.nachweisartenListe('fahrzeug')).toHaveLength(1);

  // One with the same name and other rows is another kind: the values go by their rows.
  const felder = [{ label: 'Druck in mbar', typ: 'zahl' }];
  const andere = await idVon(kim.nachweisartAnlegen({ ...angaben, felder }));
  // z1 is the key of the first extra row. If this proof were put under the kind with the same name
  // but no rows, its 150 would have no label.
  const druck = await idVon(kim.nachweisAnlegen('fahrzeug', leihboot, andere, { z1: '150' }));
  await kim.leihRueckSenden();
  await anna.leihZurueckHolen();
  const dort = await anna.nachweisLaden(druck);
  expect(dort?.felder.find(({ label }) => label === 'Druck in mbar')?.key).toBe('z1');
  expect(await anna.nachweisartenListe('fahrzeug')).toHaveLength(2);

  // They are now among the boat's papers, and Kim has them already.
  await kim.leihSchluesselSichern();
  // Anna's copy for Kim now holds the two proofs that came from him. Fetching it must not put them
  // beside his originals, so his list stays at two.
  await anna.leihPapiereGeben();
  expect(await kim.leihPapiereHolen()).toEqual({ geholt: 1 });
  expect(await kim.nachweiseListe('fahrzeug', leihboot)).toHaveLength(2);
});

test('no borrower writes into a proof of the owner’s own', async () => {
  const art = await idVon(anna.nachweisartAnlegen({ bezeichnung: 'Brief', gehoertZu: 'fahrzeug' }));
  const eigener = await idVon(anna.nachweisAnlegen('fahrzeug', boot, art, { nummer: 'echt' }));
  await anna.leihSchluesselSichern();
  // Kim's device claims that the identifier is that of a proof of its own.
  const kims = await idVon(kim.nachweisartAnlegen({ bezeichnung: 'Brief', gehoertZu: 'fahrzeug' }));
  const id = await idVon(kim.nachweisAnlegen('fahrzeug', leihboot, kims, { nummer: 'falsch' }));
  // Writes straight into Kim's store, because nachweisAnlegen gives each proof an identifier of
  // its own and could not produce this case.
  const [nachweis] = await kim.speicher.wo('nachweise', 'besitzerId', leihboot);
  const [eintrag] = await kim.speicher.wo('verlaeufe', 'objektId', id);
  if (nachweis && eintrag) {
    await kim.speicher.speichern('nachweise', { ...nachweis, id: eigener });
    await kim.speicher.speichern('verlaeufe', { ...eintrag, objektId: eigener });
  }
  expect(await kim.leihRueckSenden()).toMatchObject({ gesendet: 1 });
  // The service accepts the packet, but Anna's device does not count it as fetched, and her own
  // proof keeps its single version.
  expect(await anna.leihZurueckHolen()).toEqual({ geholt: 0 });
  expect((await anna.nachweisLaden(eigener))?.verlauf).toHaveLength(1);
  // What is turned down is also cleared from the service, otherwise it would come up again at each
  // fetch.
  expect(await anna.dienstRufen('GET', '/leihzurueck')).toMatchObject({ json: { nachweise: [] } });
});

// Two shapes that an ordinary entry does not have: an identifier of more than 300 characters, and
// 2000 objects inside one another. Each row gives both values, and the one not under test stays
// plain.
test.each([
  ['a version under an endless name', { id: `vl-${'x'.repeat(300)}`, gemeinsam: {} }],
  [
    'a kind nested without end',
    { id: 'vl-2', gemeinsam: JSON.parse(`${'{"a":'.repeat(2000)}1${'}'.repeat(2000)}`) },
  ],
])(
  'no borrower stops the owner’s synchronisation with %s',
  async (_, { id: versionId, gemeinsam }) => {
    await anna.leihSchluesselSichern();
    const art = await idVon(
      kim.nachweisartAnlegen({ bezeichnung: 'Brief', gehoertZu: 'fahrzeug' }),
    );
    const id = await idVon(kim.nachweisAnlegen('fahrzeug', leihboot, art, { nummer: '1' }));
    const [eintrag] = await kim.speicher.wo('verlaeufe', 'objektId', id);
    const [artstand] = await kim.speicher.wo('verlaeufe', 'objektId', art);
    if (!eintrag || !artstand) throw new Error('nothing was created');
    // Stored under another identifier and with nr 2, it stands beside the first version as a newer
    // one.
    await kim.speicher.speichern('verlaeufe', { ...eintrag, id: versionId, nr: 2 });
    const werte = { ...artstand.werte, gemeinsam };
    await kim.speicher.speichern('verlaeufe', { ...artstand, werte });
    expect(await kim.leihRueckSenden()).toMatchObject({ gesendet: 1 });
    // What this fetch reports is left open on purpose; the test only asks whether Anna's own
    // synchronisation still runs through afterwards, with nothing in it that is too large.
    await anna.leihZurueckHolen();
    expect(await anna.abgleichAusfuehren()).toMatchObject({ ok: true, zuGross: 0 });
  },
);

describe('readings', () => {
  // The clock moves only when told to, so the counter grows by exactly stunden. Where the engine
  // has no counter yet, the run brings one into being, which several tests below rely on.
  const fahren = async (stunden: number) => {
    gelungen(await kim.motorStart(motor));
    netz.uhr.weiter({ stunden });
    gelungen(await kim.motorStopp(motor));
  };
  /** This device hears of it only with its next alignment. */
  const neueLeihe = async (ab: string, bis: string) => {
    const einladung = {
      ...{ fahrzeugId: boot, email: KIM, ab, bis, nachweisArt: 'SBF See' },
      ...{ rechte: 'mitnutzen', gastName: 'Kim', bestaetigt: true },
    };
    // The answer to the invitation carries the code itself, so Kim can accept at once.
    const { entwicklungsCode: code } = gelungen(await anna.freigabeEinladen(einladung));
    gelungen(await kim.freigabeAnnehmen({ code }));
  };
  // As neueLeihe, but Kim's device learns of the new period right away.
  const wiederLeihen = async (ab: string, bis: string) => {
    await neueLeihe(ab, bis);
    await kim.leihSynchronisieren({ erzwingen: true });
  };
  // Looks only at the first counter of the vehicle. The readings come newest first and are turned
  // round, so the pairs of number and value read in the order of time.
  const staende = async (tuer: Daten, id: string) => {
    const [zaehler] = await tuer.zaehlerListe(id);
    const geladen = await tuer.zaehlerLaden(zaehler?.zaehler.id ?? '');
    return geladen?.staende.map(({ nr, wert }) => [nr, wert]).reverse();
  };

  test('the hours of the borrower are added to those of the owner, who has the counter already', async () => {
    const { id } = gelungen(await anna.motorZaehler(boot, motor));
    gelungen(await anna.zaehlerStandEintragen(id, { wert: 100 }));
    gelungen(await anna.abgleichAusfuehren());
    // Kim has not fetched Anna's counter, so his device counts on one of its own, from 0 to 2. The
    // deadline is tied to that counter too and has to move along with it.
    await fahren(2);
    const eigener = gelungen(await kim.motorZaehler(leihboot, motor)).id;
    const oel = { bezeichnung: 'Öl', zaehlerId: eigener, zaehlerWert: 100, kategorie: 'wartung' };
    const frist = await idVon(kim.fristAnlegen(leihboot, null, oel));
    // While the answer is on its way, the engine runs for another hour.
    netz.stoerung = async (ruf, tun) => {
      const antwort = await tun();
      if (ruf === 'POST /geteilt/staende' && netz.gerufen('/geteilt/staende') === 1)
        await fahren(1);
      return antwort;
    };
    expect(await kim.leihStaendeSenden()).toEqual({ ok: true, gesendet: 1 });
    const alle = [
      [1, 100],
      [2, 102],
      [3, 103],
    ];
    expect(await staende(kim, leihboot)).toEqual(alle);
    expect(await kim.leihStaendeSenden()).toEqual({ ok: true, gesendet: 1 });
    await kim.leihSynchronisieren();
    expect(await staende(kim, leihboot)).toEqual(alle);
    gelungen(await anna.abgleichAusfuehren());
    expect(await staende(anna, boot)).toEqual(alle);
    // Kim's own counter is gone and only Anna's is left. What was tied to his has moved over and
    // been converted: his 2 hours became 102, in the deadline as in the runs.
    expect((await kim.zaehlerListe(leihboot)).map(({ zaehler }) => zaehler.id)).toEqual([id]);
    expect(await kim.fristLaden(frist)).toMatchObject({
      zaehler: { zaehler: { id } },
      status: { letzte: { zaehlerstand: 102 } },
    });
    expect((await kim.laufDokument()).laeufe).toMatchObject([
      { zaehlerId: id, standVorher: 100, standNachher: 102 },
      { zaehlerId: id, standNachher: 103 },
    ]);
  });

  test('what the owner’s device has counted without a network adds up with the borrower’s hours', async () => {
    const { id } = gelungen(await anna.motorZaehler(boot, motor));
    gelungen(await anna.zaehlerStandEintragen(id, { wert: 100 }));
    gelungen(await anna.abgleichAusfuehren());
    const probelauf = async () => {
      gelungen(await anna.motorStart(motor));
      netz.uhr.weiter({ stunden: 1 });
      gelungen(await anna.motorStopp(motor));
    };
    // One run of Anna's before and one after Kim's hours reach the service, both still unknown
    // there: 100 + 1 + 2 + 1 = 104. A device that sent finished totals would lose one side.
    await probelauf();
    await fahren(2);
    await kim.leihStaendeSenden();
    await probelauf();
    gelungen(await anna.abgleichAusfuehren());
    expect((await anna.neuesterStand(id))?.wert).toBe(104);
  });

  test('what comes home a day late still tells when the borrower had the boat', async () => {
    await fahren(2);
    const tacho = await idVon(
      kim.zaehlerAnlegen(leihboot, null, 'strecke', { bezeichnung: 'Log' }),
    );
    const strecke = { wert: 12, datum: kim.heute(), notiz: null, quelle: 'gps' } as const;
    const stand = neuerStand(tacho, null, strecke, kim.jetzt());
    // The reading of the log is stored directly, as one measured by GPS, so that two kinds of
    // reading go home together.
    await kim.speicher.speichern('zaehlerstaende', stand);
    const damals = Date.parse(kim.jetzt());
    netz.uhr.weiter({ stunden: 24 });
    expect(await kim.leihStaendeSenden()).toMatchObject({ gesendet: 2 });
    gelungen(await anna.abgleichAusfuehren());
    // Both carry the time at which they were made, not that of the sending a day later.
    expect((await anna.messbestand(boot, [])).beimLeiher).toEqual([damals, damals]);
  });

  // Each row has the ending of the title, the value expected on both devices and the steps in
  // between. All start from Anna's reading of 100, and in each one hours could be counted twice or
  // dropped.
  test.each<[string, number, (zaehlerId: string) => Promise<void>]>([
    [
      'ran before the owner read the meter, and come late',
      102,
      async (id) => {
        // Anna reads 102 an hour after the run, so the meter already contains it. Added on
        // arrival, the two hours would make 104.
        await fahren(2);
        netz.uhr.weiter({ stunden: 1 });
        gelungen(await anna.zaehlerStandEintragen(id, { wert: 102 }));
        gelungen(await anna.abgleichAusfuehren());
      },
    ],
    [
      'are read off by the borrower before the owner’s engine runs on',
      104,
      async (id) => {
        await fahren(2);
        // Kim's device has counted 102, but the meter says 103. His reading counts, and Anna's
        // later hour goes on top of it: 104.
        gelungen(await kim.zaehlerStandEintragen(id, { wert: 103 }));
        netz.uhr.weiter({ minuten: 5 });
        gelungen(await anna.motorStart(motor));
        netz.uhr.weiter({ stunden: 1 });
        gelungen(await anna.motorStopp(motor));
        gelungen(await anna.abgleichAusfuehren());
      },
    ],
    [
      'ran after a reading that he enters days later',
      104,
      async (id) => {
        netz.uhr.weiter({ stunden: 24 });
        await fahren(2);
        netz.uhr.weiter({ stunden: 24 });
        // Dated before the run, although entered after it. The two hours therefore come on top of
        // the 102 instead of being contained in it.
        gelungen(await kim.zaehlerStandEintragen(id, { wert: 102, datum: '2026-07-11' }));
      },
    ],
    [
      'are those of an engine that his tablet stops once more',
      102,
      async () => {
        // The tablet knows of the start but not of the stop. When it stops the engine nine hours
        // after the start, the same run must not be counted again or made longer.
        const tablet = await netz.geraet(KIM);
        gelungen(await kim.motorStart(motor));
        gelungen(await kim.abgleichAusfuehren());
        gelungen(await tablet.abgleichAusfuehren());
        netz.uhr.weiter({ stunden: 2 });
        gelungen(await kim.motorStopp(motor));
        await kim.leihStaendeSenden();
        netz.uhr.weiter({ stunden: 7 });
        gelungen(await tablet.motorStopp(motor));
        await tablet.leihStaendeSenden();
      },
    ],
    [
      'are corrected after the owner has read the meter',
      102,
      async (id) => {
        // The run is first sent with 18 hours and later shortened. Anna has read the meter in
        // between, and her 102 holds what really ran, so the correction must not be taken off it.
        const lauf = await idVon(kim.motorStart(motor));
        netz.uhr.weiter({ stunden: 18 });
        gelungen(await kim.motorStopp(motor));
        await kim.leihStaendeSenden();
        gelungen(await anna.abgleichAusfuehren());
        netz.uhr.weiter({ stunden: 1 });
        gelungen(await anna.zaehlerStandEintragen(id, { wert: 102 }));
        gelungen(await anna.abgleichAusfuehren());
        const [datum, zeit] = ['2026-07-12', '16:00'];
        gelungen(await kim.motorLaufKorrigieren(lauf, { datum, zeit }));
      },
    ],
  ])('hours of the borrower that %s make %i', async (_, wert, tun) => {
    const { id } = gelungen(await anna.motorZaehler(boot, motor));
    gelungen(await anna.zaehlerStandEintragen(id, { wert: 100 }));
    gelungen(await anna.abgleichAusfuehren());
    netz.uhr.weiter({ stunden: 25 });
    await kim.leihSynchronisieren({ erzwingen: true });
    await tun(id);
    // Some of the rows have already sent by themselves. A further sending must then change
    // nothing.
    await kim.leihStaendeSenden();
    gelungen(await anna.abgleichAusfuehren());
    expect((await anna.neuesterStand(id))?.wert).toBe(wert);
    netz.uhr.weiter({ stunden: 25 });
    await kim.leihSynchronisieren({ erzwingen: true });
    expect((await kim.neuesterStand(id))?.wert).toBe(wert);
  });

  // The title is also the script: it is split at the commas and each piece names a step. A drive
  // is 90 km, so one makes 50,090 and two make 50,180, wherever the reading falls.
  test.each<[string, number]>([
    ['drives, takes over', 50_090],
    ['drives, reads, takes over', 50_090],
    ['drives, reads offline, takes over', 50_090],
    ['drives, takes over, drives, takes over, reads', 50_180],
    ['drives, reads, takes over, drives, takes over', 50_180],
    ['drives, reads, drives, takes over', 50_180],
  ])('kilometres by GPS of the borrower, whose owner reads the counter: %s', async (tag, wert) => {
    const id = await idVon(anna.zaehlerAnlegen(boot, null, 'strecke', { bezeichnung: 'Tacho' }));
    // The true state of the meter in the vehicle. Only a drive moves it, and Anna reads it off as
    // it stands.
    let tacho = 50_000;
    const ablesen = async () => gelungen(await anna.zaehlerStandEintragen(id, { wert: tacho }));
    await ablesen();
    gelungen(await anna.abgleichAusfuehren());
    netz.uhr.weiter({ stunden: 25 });
    await kim.leihSynchronisieren({ erzwingen: true });
    const angaben = { fahrzeugId: leihboot, bezeichnung: 'Beim Anwalt' };
    const { id: reise } = await laufendeReise(kim, angaben);
    const schritte: Record<string, () => Promise<unknown>> = {
      drives: async () => {
        tacho += 90;
        const spur = await kim.gpsSpurLesen(reise);
        // mi notes the distance under the minute in which it was driven. That tells which
        // kilometres lie before a reading and are already in it, and which still have to be added.
        const mi = { ...spur.mi, [Math.floor(Date.parse(kim.jetzt()) / 60_000)]: 90 };
        await kim.gpsSpurSpeichern(reise, { ...spur, km: spur.km + 90, punkte: 7, mi });
      },
      'takes over': async () => gelungen(await kim.gpsStreckeUebernehmen(reise)),
      'reads offline': ablesen,
      // Unlike the step without a network, this one tells the service at once, before Kim's
      // kilometres get there.
      reads: async () => {
        await ablesen();
        gelungen(await anna.abgleichAusfuehren());
      },
    };
    for (const schritt of tag.split(', ')) {
      await schritte[schritt]?.();
      // Puts the steps into different minutes, so that their order can be told from their times.
      netz.uhr.weiter({ minuten: 10 });
    }
    await kim.leihStaendeSenden();
    gelungen(await anna.abgleichAusfuehren());
    const beiAnna = await anna.neuesterStand(id);
    expect(beiAnna?.wert).toBe(wert);
    // The title of Kim's trip stays with him: neither the requests nor Anna's reading may give
    // away more than the kilometres, while his own note still names it.
    expect(beiAnna).not.toHaveProperty('gefahren');
    expect(JSON.stringify(netz.anfragen)).not.toContain('Anwalt');
    const [letzter] = (await kim.zaehlerLaden(id))?.staende ?? [];
    expect(letzter).toMatchObject({ wert, notiz: expect.stringContaining('in „Beim Anwalt“') });
  });

  test('an engine that stops while its counter goes over to the owner’s loses no hour', async () => {
    const { id } = gelungen(await anna.motorZaehler(boot, motor));
    gelungen(await anna.zaehlerStandEintragen(id, { wert: 100 }));
    gelungen(await anna.abgleichAusfuehren());
    await fahren(2);
    gelungen(await kim.motorStart(motor));
    netz.uhr.weiter({ stunden: 1 });
    const lesen = kim.speicher.wo.bind(kim.speicher);
    let stopp: Promise<unknown> | undefined;
    // Hooks in at the first read of the readings after the service has been called. The engine
    // stops just after the read, so the run holds a state without the new hour and could write
    // over it.
    vi.spyOn(kim.speicher, 'wo').mockImplementation(async (...gesucht) => {
      const gelesen = await lesen(...gesucht);
      if (gesucht[0] === 'zaehlerstaende' && netz.gerufen('/geteilt/staende') === 1) {
        stopp ??= kim.motorStopp(motor);
        await new Promise((weiter) => setTimeout(weiter, 20));
      }
      return gelesen as never;
    });
    await kim.leihStaendeSenden();
    await stopp;
    await kim.leihStaendeSenden();
    gelungen(await anna.abgleichAusfuehren());
    // The two hours of the finished run and the one that fell into the changeover, on top of 100.
    expect((await anna.neuesterStand(id))?.wert).toBe(103);
  });

  test('after the end the hours still arrive, and the borrower keeps his counter', async () => {
    const { id } = gelungen(await anna.motorZaehler(boot, motor));
    gelungen(await anna.zaehlerStandEintragen(id, { wert: 100 }));
    await fahren(2);
    gelungen(await anna.abgleichAusfuehren());
    gelungen(await anna.freigabeWiderrufen(freigabeId));
    // Kim drove before Anna revoked, so his hours still count although they are sent later.
    expect(await kim.leihStaendeSenden()).toEqual({ ok: true, gesendet: 1 });
    expect(await kim.leihStaendeSenden()).toEqual({ ok: true, gesendet: 0 });
    // Kim is left with his own reading, already in Anna's numbering and on her scale: number 2
    // with 102. Her 100 before it does not stay with him.
    expect(await staende(kim, leihboot)).toEqual([[2, 102]]);
    gelungen(await anna.abgleichAusfuehren());
    expect((await anna.neuesterStand(id))?.wert).toBe(102);
  });

  test('who comes home after the last day brings the hours of his engine, but not those of a new start', async () => {
    const unterwegs = { aktivitaetId: 'ak-1' };
    // Late on the last day. The first run goes past midnight but began in time, so its three hours
    // count in full. The second starts after one o'clock and is left out.
    netz.uhr.stellen('2026-07-20T22:00');
    for (const stunden of [3, 1]) {
      gelungen(await kim.motorStart(motor, unterwegs));
      netz.uhr.weiter({ stunden });
      gelungen(await kim.motorStopp(motor, unterwegs));
    }
    expect(await kim.leihStaendeSenden()).toEqual({ ok: true, gesendet: 1 });
    gelungen(await anna.abgleichAusfuehren());
    expect((await anna.zaehlerListe(boot)).map(({ stand }) => stand?.wert)).toEqual([3]);
  });

  test('a run of a lending long past can be corrected in the next', async () => {
    await fahren(3);
    await kim.leihStaendeSenden();
    netz.uhr.stellen('2026-08-25T10:00');
    // Lets Kim's device learn that the old lending is over before the new one begins.
    await kim.leihSynchronisieren({ erzwingen: true });
    await wiederLeihen('2026-08-25', '2026-08-30');
    const [lauf] = (await kim.laufDokument()).laeufe;
    const eineStundeEher = { datum: '2026-07-11', zeit: '15:00' };
    // The run took three hours and now ends one hour earlier. The correction goes home under the
    // new lending, though the run belongs to the old one, and Anna's counter falls to 2.
    gelungen(await kim.motorLaufKorrigieren(lauf?.id ?? '', eineStundeEher));
    expect(await kim.leihStaendeSenden()).toEqual({ ok: true, gesendet: 1 });
    gelungen(await anna.abgleichAusfuehren());
    expect((await anna.zaehlerListe(boot)).map(({ stand }) => stand?.wert)).toEqual([2]);
  });

  test('hours after the end count as soon as the owner lends the boat for that day', async () => {
    await fahren(1);
    await kim.leihStaendeSenden();
    netz.uhr.stellen('2026-07-21T08:00');
    const unterwegs = { aktivitaetId: 'ak-1' };
    gelungen(await kim.motorStart(motor, unterwegs));
    netz.uhr.weiter({ stunden: 2 });
    gelungen(await kim.motorStopp(motor, unterwegs));
    // Not sent, but not given up either: the two hours stay on Kim's device and go as soon as a
    // lending covers their day.
    expect(await kim.leihStaendeSenden()).toEqual({ ok: true, gesendet: 0 });
    await wiederLeihen('2026-07-21', '2026-07-25');
    expect(await kim.leihStaendeSenden()).toEqual({ ok: true, gesendet: 1 });
    gelungen(await anna.abgleichAusfuehren());
    for (const [geraet, id] of [
      [anna, boot],
      [kim, leihboot],
    ] as const) {
      // One hour from the first lending and two from the second, the same on both devices.
      expect((await geraet.zaehlerListe(id)).map(({ stand }) => stand?.wert)).toEqual([3]);
    }
  });

  test('the hours after the end that this device knows go home when the lending goes on', async () => {
    const unterwegs = { aktivitaetId: 'ak-1' };
    await fahren(1);
    await kim.leihStaendeSenden();
    // Without a fetch afterwards, so Kim's device still holds the old end while the service knows
    // the new one. The hours must be offered all the same, since only the service can tell that
    // they count.
    await neueLeihe('2026-07-21', '2026-07-25');
    netz.uhr.stellen('2026-07-23T10:00');
    gelungen(await kim.motorStart(motor, unterwegs));
    netz.uhr.weiter({ stunden: 2 });
    gelungen(await kim.motorStopp(motor, unterwegs));
    expect(await kim.leihStaendeSenden()).toEqual({ ok: true, gesendet: 1 });
  });

  test('130 readings go in two runs, also when the owner’s counter takes them over', async () => {
    const { id } = gelungen(
      await anna.zaehlerAnlegen(boot, null, 'strecke', { bezeichnung: 'Meilen' }),
    );
    gelungen(await anna.zaehlerStandEintragen(id, { wert: 5 }));
    gelungen(await anna.abgleichAusfuehren());
    const eigener = gelungen(
      await kim.zaehlerAnlegen(leihboot, null, 'strecke', { bezeichnung: 'Strecke' }),
    ).id;
    for (let i = 1; i <= 130; i++) {
      gelungen(await kim.zaehlerStandEintragen(eigener, { wert: 10 + i }));
    }
    const laeufe = [];
    for (let i = 0; i < 3; i++) laeufe.push((await kim.leihStaendeSenden()).gesendet);
    // At most 100 readings go in one call; the rest waits for the next, and the third finds
    // nothing.
    expect(laeufe).toEqual([100, 30, 0]);
    gelungen(await anna.abgleichAusfuehren());
    const beiAnna = await staende(anna, boot);
    expect(beiAnna).toHaveLength(131);
    // Anna's 5 comes first, then Kim's 11 to 140. They were read off and not driven as
    // differences, so they arrive as they are and are not added to her 5.
    expect(beiAnna?.at(-1)).toEqual([131, 140]);
  });

  test('a refused reading is marked and not offered again, and one of the borrower’s own part never', async () => {
    const { id } = gelungen(
      await anna.zaehlerAnlegen(boot, null, 'strecke', { bezeichnung: 'km' }),
    );
    gelungen(await anna.zaehlerStandEintragen(id, { wert: 500 }));
    gelungen(await anna.abgleichAusfuehren());
    // The two counters are of the same kind on the same boat, so Kim's 400 would have to go behind
    // Anna's 500.
    const eigener = await idVon(
      kim.zaehlerAnlegen(leihboot, null, 'strecke', { bezeichnung: 'km' }),
    );
    const stand = await idVon(kim.zaehlerStandEintragen(eigener, { wert: 400 }));
    const grill = await neuesTeil('Grill', null, { bleibt: 'nein' });
    const stunden = await idVon(
      kim.zaehlerAnlegen(leihboot, grill, 'stunden', { bezeichnung: 'Brennt' }),
    );
    await idVon(kim.zaehlerStandEintragen(stunden, { wert: 1 }));
    expect(await kim.leihStaendeSenden()).toEqual({ ok: true, gesendet: 0 });
    expect(await kim.speicher.holen('zaehlerstaende', stand)).toMatchObject({
      nichtAngenommen: true,
      nichtWeil: expect.stringContaining('niedriger'),
    });
    // His only reading no longer counts, so the counter has none to show.
    expect(await kim.neuesterStand(eigener)).toBeNull();
    await kim.leihStaendeSenden();
    // One call in two runs: the refused reading is not offered again, and the grill, which does
    // not stay with the boat, gives nothing to send.
    expect(netz.gerufen('/geteilt/staende')).toBe(1);
  });
});

test('the devices of owner and borrower come to rest with the same boat, and nothing to decide', async () => {
  const tablet = await netz.geraet(KIM);
  const alle = [anna, kim, tablet];
  // One full round for each device: boat, papers, own data. It returns the requests that are not
  // GET, so what is left are those that send something. The 25 hours make the daily fetch due
  // again in the next round.
  const runde = async () => {
    netz.anfragen.length = 0;
    for (const geraet of alle) {
      await geraet.leihSynchronisieren({ erzwingen: true });
      await geraet.leihPapiereAbgleichen({ erzwingen: true });
      expect(gelungen(await geraet.abgleichAusfuehren()).konflikte).toBe(0);
    }
    netz.uhr.weiter({ stunden: 25 });
    return netz.anfragen.flatMap(({ ruf }) => (ruf.startsWith('GET') ? [] : [ruf]));
  };
  await runde();
  // The devices change the same engine one after another without hearing of each other. The hour
  // of running between them gives the changes an order, so the tablet's name, 'Motor 2', is the
  // one that must win everywhere.
  for (const [i, geraet] of alle.entries()) {
    const fahrzeug = geraet === anna ? boot : leihboot;
    const teil = { bezeichnung: `Teil ${i}`, bleibt: 'ja', notiz: `Notiz ${i}` };
    await idVon(geraet.komponenteAnlegen(fahrzeug, motor, null, teil));
    gelungen(await geraet.komponenteAendern(motor, { bezeichnung: `Motor ${i}` }));
    gelungen(await geraet.motorStart(motor));
    netz.uhr.weiter({ stunden: 1 });
    gelungen(await geraet.motorStopp(motor));
  }
  for (let i = 0; i < 4; i++) await runde();
  // After four rounds, a fifth must be silent. Two devices that kept answering each other's
  // changes would still send here, even if their lists already looked alike.
  expect(await runde()).toEqual([]);
  for (const geraet of alle) {
    const fahrzeug = geraet === anna ? boot : leihboot;
    const teile = await geraet.komponentenListe(fahrzeug);
    expect(teile.map(({ aktuell }) => aktuell.werte['bezeichnung']).sort()).toEqual([
      ...['Motor 2', 'Teil 0', 'Teil 1', 'Teil 2'],
    ]);
    // One hour from each device, added up and not overwritten.
    expect((await geraet.zaehlerListe(fahrzeug)).map(({ stand }) => stand?.wert)).toEqual([3]);
  }
});

test('nobody is asked for a vehicle whose lending is only to read, or ended a month ago', async () => {
  // Gives the runs something to send. The first two leave it waiting, so the last one still has a
  // reason to ask.
  await neuesTeil('Pumpe');
  const fahrzeug = await kim.speicher.holen('fahrzeuge', leihboot);
  if (!fahrzeug?.geliehen) throw new Error('not lent');
  // Changes the lending directly in Kim's store and counts the requests of one run. It starts from
  // the vehicle as first read each time, so the settings of an earlier call do not carry over.
  const lauf = async (leihe: object) => {
    const geliehen = { ...fahrzeug.geliehen, ...leihe } as typeof fahrzeug.geliehen;
    await kim.speicher.speichern('fahrzeuge', { ...fahrzeug, geliehen });
    const vorher = netz.anfragen.length;
    await kim.leihRueckSenden();
    return netz.anfragen.length - vorher;
  };
  expect(await lauf({ rechte: 'lesen' })).toBe(0);
  const beendet = { beendetAm: kim.heute() };
  netz.uhr.weiter({ stunden: 32 * 24 });
  expect(await lauf(beendet)).toBe(0);
  // The end was 32 days back and is now 31. That is the edge: on day 31 the service is still
  // asked, a day later no more.
  netz.uhr.weiter({ stunden: -24 });
  expect(await lauf(beendet)).toBe(1);
});
