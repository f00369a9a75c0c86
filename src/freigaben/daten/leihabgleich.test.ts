/*
 * Plays lendings through between Anna, who owns a boat, and Kim, who borrows it, on one test
 * service with one clock. verleihen makes the first lending; then the tests change, end or repeat
 * it, move the clock and let Kim's devices catch up. Two runs carry the data: abgleichAusfuehren
 * matches the devices of one account, and leihSynchronisieren fetches lendings for Kim and takes
 * his entries home. A change is seen on the other side only after the sender's run and then the
 * receiver's, so the order of these calls matters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { angelegt, gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { ANNA, KIM, Leihnetz, verleihen } from '../beispiele/leihe.ts';

/**
 * Forces a run, but not a new fetch of a vehicle that was fetched within the last day. That is why
 * tests move the clock by 25 hours before they look for news from Anna.
 */
const ERZWUNGEN = { erzwingen: true };
const FRIST = {
  ...{ bezeichnung: 'Ölwechsel', kategorie: 'wartung', wirkung: 'sperre' },
  ...{ kalenderWert: 1, kalenderEinheit: 'jahre' },
};
/**
 * A valid invitation for August; tests lay their own boat and days over it.
 */
const EINLADUNG = {
  ...{ email: KIM, ab: '2026-08-01', bis: '2026-08-10', nachweisArt: 'SBF See' },
  ...{ rechte: 'mitnutzen', gastName: 'Kim', bestaetigt: true },
};

let netz: Leihnetz;
let anna: Daten;
let kim: Daten;

// Each test gets its own service and fresh accounts, so no lending is left over from the one
// before.
beforeEach(async () => {
  netz = await Leihnetz.knuepfen();
  [anna, kim] = [await netz.geraet(ANNA), await netz.geraet(KIM)];
});
// Hands back the promise, so the runner waits until the service has ended.
afterEach(() => netz.beenden());

/**
 * Reads the record straight from the store of Kim's first device, not from his other ones.
 */
const fahrzeug = (id: string) => kim.speicher.holen('fahrzeuge', id);
/**
 * The answer holds entwicklungsCode, with which one of Kim's devices can accept.
 */
const einladen = async (boot: string, ab: string, bis: string) =>
  gelungen(await anna.freigabeEinladen({ ...EINLADUNG, fahrzeugId: boot, ab, bis }));

test('two devices of a borrower have the boat once, and nothing to decide', async () => {
  const tablet = await netz.geraet(KIM);
  const { leihboot } = await verleihen(anna, kim);
  // The tablet makes its own record of the boat five minutes after the first device made one, so
  // the two differ in time.
  netz.uhr.weiter({ minuten: 5 });
  expect(await tablet.leihSynchronisieren(ERZWUNGEN)).toMatchObject({ ok: true, neu: 1 });
  // The first device has two turns, so that it also receives what the tablet sent up in between.
  for (const geraet of [kim, tablet, kim]) {
    expect(gelungen(await geraet.abgleichAusfuehren()).konflikte).toBe(0);
  }
  for (const geraet of [kim, tablet]) {
    const ids = (await geraet.leihFahrzeuge()).map(({ fahrzeug: { id } }) => id);
    expect(ids).toEqual([leihboot]);
  }
});

test('only the service’s own list ends a lending, with the day on which it did', async () => {
  const { leihboot, freigabeId } = await verleihen(anna, kim);
  gelungen(await anna.freigabeWiderrufen(freigabeId));
  // An empty answer, a list without `erhalten` and no network: none of them says that the lending
  // is gone, so the boat must stay open after each.
  for (const antwort of [{}, { ok: true, gegeben: [] }, new TypeError('Failed to fetch')]) {
    netz.stoerung = (ruf, tun) => {
      // Only the list is disturbed; other calls of the run still reach the service.
      if (!ruf.endsWith('/freigabe/liste')) return tun();
      return antwort instanceof Error ? Promise.reject(antwort) : antwort;
    };
    expect(await kim.leihSynchronisieren(ERZWUNGEN)).toMatchObject({ ok: false, offline: true });
    expect((await fahrzeug(leihboot))?.abgabe).toBeUndefined();
  }
  // Now the real list arrives, and the lending is closed with the day of this run.
  netz.stoerung = (_, tun) => tun();
  expect(await kim.leihSynchronisieren(ERZWUNGEN)).toMatchObject({ ok: true, beendet: 1 });
  expect(await fahrzeug(leihboot)).toMatchObject({
    abgabe: { datum: '2026-07-10', grund: 'leihende' },
    geliehen: { beendetAm: '2026-07-10' },
  });
});

test('lent again, the same boat is in the list again with all that the borrower has made of it', async () => {
  const { boot, leihboot, freigabeId } = await verleihen(anna, kim);
  gelungen(await anna.freigabeWiderrufen(freigabeId));
  // The second lending has an id of its own, yet the boat keeps the record id made from the first
  // one. Otherwise what Kim has entered would hang on another vehicle.
  const { entwicklungsCode } = await einladen(boot, '2026-07-10', '2026-07-30');
  gelungen(await kim.freigabeAnnehmen({ code: entwicklungsCode }));
  const lauf = await kim.leihSynchronisieren(ERZWUNGEN);
  // One run ends the old lending and takes up the new one. The boat counts as updated and not as
  // new.
  expect(lauf).toMatchObject({ beendet: 1, neu: 0, aktualisiert: 1 });
  const wieder = await fahrzeug(leihboot);
  expect(wieder?.geliehen).toMatchObject({ bis: '2026-07-30', beendetAm: null });
  // The return has moved from `abgabe` to the history, so the boat is open again and the earlier
  // return is still known.
  expect([wieder?.abgabe, wieder?.abgabeVerlauf?.length]).toEqual([undefined, 1]);
});

test('what the owner changes arrives within a day, and a fetch without news writes nothing', async () => {
  const { boot, leihboot } = await verleihen(anna, kim);
  // This run settles whatever is still to be written, so that the count taken next stands still
  // unless a fetch writes.
  await kim.leihSynchronisieren(ERZWUNGEN);
  const vorher = kim.speicher.aenderungen;
  netz.uhr.weiter({ stunden: 25 });
  await kim.leihSynchronisieren(ERZWUNGEN);
  expect(kim.speicher.aenderungen).toBe(vorher);
  const motor = await idVon(
    anna.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Yanmar', notiz: 'geheim' }),
  );
  gelungen(await anna.abgleichAusfuehren());
  // Even a forced run brings no motor yet, because the boat was fetched less than a day ago.
  await kim.leihSynchronisieren(ERZWUNGEN);
  expect(await kim.speicher.holen('komponenten', motor)).toBeNull();
  netz.uhr.weiter({ stunden: 25 });
  expect(await kim.leihSynchronisieren(ERZWUNGEN)).toMatchObject({ aktualisiert: 1 });
  const c = await kim.komponenteLaden(motor);
  // The motor keeps Anna's id, but points to the boat's id on Kim's device.
  expect(c?.komponente.fahrzeugId).toBe(leihboot);
  expect(c?.aktuell.werte).toMatchObject({ bezeichnung: 'Yanmar' });
  // The owner's note on the part does not reach the borrower.
  expect(JSON.stringify(c?.aktuell)).not.toContain('geheim');
});

test('what a borrower has done goes home with his name, and comes back with his notes', async () => {
  const { boot } = await verleihen(anna, kim);
  const frist = await idVon(anna.fristAnlegen(boot, null, FRIST));
  gelungen(await anna.abgleichAusfuehren());
  netz.uhr.weiter({ stunden: 25 });
  await kim.leihSynchronisieren(ERZWUNGEN);
  const notiz = 'Filter war zugesetzt';
  // Kim ticks off Anna's own deadline, which has the same id on both sides.
  const erledigt = await idVon(kim.durchfuehrungAnlegen(frist, { datum: kim.heute(), notiz }));
  await kim.leihSynchronisieren(ERZWUNGEN);
  gelungen(await anna.abgleichAusfuehren());
  const beiAnna = await anna.speicher.holen('durchfuehrungen', erledigt);
  expect(beiAnna).toMatchObject({ fristId: frist, gast: { name: 'Kim' } });
  // The entry goes home under Kim's name, but his note stays behind.
  expect(JSON.stringify(beiAnna)).not.toContain('Filter');
  // The next fetch brings the entry back from Anna's records, where the note is missing. It must
  // not overwrite the note that Kim still has.
  netz.uhr.weiter({ stunden: 25 });
  await kim.leihSynchronisieren(ERZWUNGEN);
  const beiKim = await kim.speicher.holen('durchfuehrungen', erledigt);
  expect(beiKim).toMatchObject({ notiz, leihEigen: true });
});

test('a vehicle of a kind that only its owner has gets the nearest that its borrower knows', async () => {
  const { boot, leihboot, freigabeId } = await verleihen(anna, kim);
  // Two kinds deep: Trimaran lies under Dreirumpf, and that under segelboot, the first of them
  // that is not Anna's own.
  const dreirumpf = await idVon(
    anna.fahrzeugartAnlegen({ name: 'Dreirumpf', eltern: 'segelboot' }),
  );
  const trimaran = await idVon(anna.fahrzeugartAnlegen({ name: 'Trimaran', eltern: dreirumpf }));
  const fahrzeugVonAnna = await anna.speicher.holen('fahrzeuge', boot);
  if (!fahrzeugVonAnna) throw new Error('no boat');
  // The kind is changed directly in the store and reaches the service with the next run.
  await anna.speicher.speichern('fahrzeuge', { ...fahrzeugVonAnna, art: trimaran });
  gelungen(await anna.abgleichAusfuehren());
  netz.uhr.weiter({ stunden: 25 });
  await kim.fahrzeugartenLesen();
  await kim.leihSynchronisieren(ERZWUNGEN);
  // Kim has neither Trimaran nor Dreirumpf, so his record ends at a sailing boat that he does
  // have.
  expect((await fahrzeug(leihboot))?.art).toBe('segelboot-monohull');
  const geteilt = await kim.geteiltLaden(freigabeId);
  // The view fetched from the service still gives the name of Anna's kind.
  expect(geteilt.ok && geteilt.sicht.fahrzeug.art).toBe('Trimaran');
});

test('who has deleted all kinds of boats gets one back with each boat that he borrows', async () => {
  // The car is there before the clearing, after which Kim has no kind of boat left.
  await angelegt(kim, 'auto', 'Polo');
  await kim.fahrzeugartenBereinigen();
  await anna.fahrzeugartenLesen();
  const { boot, leihboot } = await verleihen(anna, kim);
  // The record needs a kind that exists on Kim's device, so motorboot has come back with the boat.
  expect((await fahrzeug(leihboot))?.art).toBe('motorboot');
  await anna.fahrzeugartenLesen();
  const trimaran = await idVon(anna.fahrzeugartAnlegen({ name: 'Trimaran', eltern: 'segelboot' }));
  const satz = await anna.speicher.holen('fahrzeuge', boot);
  if (satz) await anna.speicher.speichern('fahrzeuge', { ...satz, art: trimaran });
  gelungen(await anna.abgleichAusfuehren());
  netz.uhr.weiter({ stunden: 25 });
  await kim.fahrzeugartenLesen();
  await kim.leihSynchronisieren(ERZWUNGEN);
  // The same again for a kind of Anna's own: a sailing boat comes back in its place.
  expect((await fahrzeug(leihboot))?.art).toBe('segelboot-monohull');
});

test('a longer lending goes on as it is, with what another device has still to send', async () => {
  const tablet = await netz.geraet(KIM);
  const { boot, leihboot, freigabeId } = await verleihen(anna, kim);
  for (const geraet of [kim, tablet]) gelungen(await geraet.abgleichAusfuehren());
  netz.uhr.weiter({ stunden: 1 });
  const teil = { bezeichnung: 'Außenborder', bleibt: 'ja' };
  // The part is entered on the tablet and not sent yet. `bleibt: 'ja'` says that it stays on the
  // boat, so it concerns Anna too.
  const motor = await idVon(tablet.komponenteAnlegen(leihboot, null, 'motor', teil));
  netz.uhr.weiter({ stunden: 48 });
  // From 18 July on, this overlaps the lending that runs until the 20th. Nobody accepts it: the
  // lending keeps its id and its first day, and only its end moves to the 30th.
  await einladen(boot, '2026-07-18', '2026-07-30');
  expect(await kim.leihSynchronisieren(ERZWUNGEN)).toMatchObject({ beendet: 0, aktualisiert: 1 });
  expect((await fahrzeug(leihboot))?.geliehen).toMatchObject({
    ...{ freigabeId, ab: '2026-07-10', bis: '2026-07-30' },
  });
  // The tablet learns of the new end through the account first, and then sends its motor under the
  // lending that goes on.
  for (const geraet of [kim, tablet]) gelungen(await geraet.abgleichAusfuehren());
  await tablet.leihSynchronisieren(ERZWUNGEN);
  gelungen(await anna.abgleichAusfuehren());
  expect(await anna.speicher.holen('komponenten', motor)).toMatchObject({ gast: { name: 'Kim' } });
});

test('who keeps the boat from one lending to the next finds it open, also out of the network', async () => {
  const { boot, leihboot } = await verleihen(anna, kim);
  // Begins on the day after the first one ends, so there is no overlap and it is a lending of its
  // own that Kim accepts.
  const { entwicklungsCode } = await einladen(boot, '2026-07-21', '2026-07-30');
  gelungen(await kim.freigabeAnnehmen({ code: entwicklungsCode }));
  const frist = await idVon(anna.fristAnlegen(boot, null, FRIST));
  gelungen(await anna.abgleichAusfuehren());
  // Somewhere on earth the second one has begun.
  netz.uhr.stellen('2026-07-20T15:00');
  await kim.leihSynchronisieren(ERZWUNGEN);
  const kosten = { gruppe: 'instandhaltung', betrag: 5 };
  // On the evening of the 20th this still falls under the first lending.
  const posten = [await idVon(kim.kostenAnlegen(leihboot, { ...kosten, bezeichnung: 'Abends' }))];
  const erledigt = await idVon(kim.durchfuehrungAnlegen(frist, { datum: kim.heute() }));
  netz.uhr.stellen('2026-07-21T08:00');
  // No run lies between the evening and this entry, so the device has to open the second lending
  // by itself on the 21st.
  posten.push(await idVon(kim.kostenAnlegen(leihboot, { ...kosten, bezeichnung: 'Morgens' })));
  netz.uhr.stellen('2026-07-22T18:00');
  // A second run must add nothing: the comparison of ids below would show an entry that arrived
  // twice.
  for (let i = 0; i < 2; i++) await kim.leihSynchronisieren(ERZWUNGEN);
  gelungen(await anna.abgleichAusfuehren());
  expect((await anna.kostenListe(boot)).map(({ objekt }) => objekt.id).sort()).toEqual(
    posten.sort(),
  );
  expect(await anna.speicher.holen('durchfuehrungen', erledigt)).toMatchObject({ fristId: frist });
});

test('two devices of a borrower have the boat once, though its later lending was agreed first', async () => {
  const tablet = await netz.geraet(KIM);
  const boot = await angelegt(anna, 'motorboot', 'Möwe');
  gelungen(await anna.abgleichAusfuehren());
  // Agreed first but beginning later, so the order of the agreements and that of the days differ.
  const spaetere = await einladen(boot, '2026-07-21', '2026-07-30');
  const erste = await einladen(boot, '2026-07-10', '2026-07-20');
  // Each device accepts a different one of the two lendings.
  for (const [geraet, { entwicklungsCode }] of [
    [kim, erste],
    [tablet, spaetere],
  ] as const) {
    gelungen(await geraet.freigabeAnnehmen({ code: entwicklungsCode }));
    await geraet.leihSynchronisieren(ERZWUNGEN);
  }
  for (const geraet of [kim, tablet, kim]) {
    expect(gelungen(await geraet.abgleichAusfuehren()).konflikte).toBe(0);
    // Both devices name the boat after the lending that begins first, whichever they accepted. The
    // match also fails if there is a second vehicle.
    expect(await geraet.speicher.alle('fahrzeuge')).toMatchObject([{ id: `fz-${erste.id}` }]);
  }
});

test('a device that has taken up a lending keeps it when another one still knows the boat as given back', async () => {
  const tablet = await netz.geraet(KIM);
  const { boot, leihboot, freigabeId } = await verleihen(anna, kim);
  for (const geraet of [kim, tablet]) gelungen(await geraet.abgleichAusfuehren());
  // The first device gives the boat back and tells the account; the tablet has not heard of it
  // when it accepts the next lending.
  gelungen(await kim.freigabeWiderrufen(freigabeId));
  await kim.leihSynchronisieren(ERZWUNGEN);
  gelungen(await kim.abgleichAusfuehren());
  const { entwicklungsCode } = await einladen(boot, '2026-07-10', '2026-07-30');
  gelungen(await tablet.freigabeAnnehmen({ code: entwicklungsCode }));
  await tablet.leihSynchronisieren(ERZWUNGEN);
  // Here the tablet meets the return that the other device has sent up, and must not let it close
  // the boat.
  gelungen(await tablet.abgleichAusfuehren());
  // Not forced, so this is the ordinary run, which must leave the boat open for entries as well.
  await tablet.leihSynchronisieren();
  expect(await tablet.leihSchreibbar(leihboot)).toBe(true);
});

test('the planning of a later trip waits until the boat is back from the one that runs', async () => {
  const { boot, leihboot, freigabeId } = await verleihen(anna, kim);
  // Planning may begin on 11 July, in the middle of the lending that runs until the 20th; use
  // begins on 1 August.
  const spaetere = gelungen(
    await anna.freigabeEinladen({ ...EINLADUNG, ...{ fahrzeugId: boot, planAb: '2026-07-11' } }),
  );
  gelungen(await kim.freigabeAnnehmen({ code: spaetere.entwicklungsCode }));
  const leihen: unknown[] = [];
  // The clock goes from 10 July to the 12th, the 22nd and 1 August: first trip still running,
  // planning of the second, use of the second.
  for (const tage of [2, 10, 10]) {
    netz.uhr.weiter({ stunden: 24 * tage });
    await kim.leihSynchronisieren(ERZWUNGEN);
    const alle = (await kim.leihFahrzeuge()).map(({ fahrzeug: f }) => [f.id, f.geliehen, f.abgabe]);
    // There is one boat at each step, and it is never shown as given back between the two
    // lendings.
    expect(alle).toMatchObject([[leihboot, { beendetAm: null }, undefined]]);
    leihen.push((await fahrzeug(leihboot))?.geliehen?.freigabeId);
  }
  // On the 12th the planning has begun, but the boat still belongs to the first lending.
  expect(leihen).toEqual([freigabeId, spaetere.id, spaetere.id]);
});

test('what a borrower tries out while he plans his second trip stays with him', async () => {
  const { boot, leihboot } = await verleihen(anna, kim);
  const motor = await idVon(anna.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Yanmar' }));
  const { id: zaehler } = gelungen(await anna.motorZaehler(boot, motor));
  gelungen(await anna.zaehlerStandEintragen(zaehler, { wert: 100 }));
  gelungen(await anna.abgleichAusfuehren());
  // Planning from 22 July, use from 1 August.
  const naechste = { ...EINLADUNG, fahrzeugId: boot, planAb: '2026-07-22' };
  const { entwicklungsCode } = gelungen(await anna.freigabeEinladen(naechste));
  gelungen(await kim.freigabeAnnehmen({ code: entwicklungsCode }));
  // Adds a part under the motor and lets the motor run for `stunden`. The run before it brings the
  // phase up to date, the one after it sends home what may go.
  const eintragen = async (bezeichnung: string, stunden: number) => {
    await kim.leihSynchronisieren(ERZWUNGEN);
    await idVon(kim.komponenteAnlegen(leihboot, motor, null, { bezeichnung, bleibt: 'ja' }));
    gelungen(await kim.motorStart(motor));
    netz.uhr.weiter({ stunden });
    gelungen(await kim.motorStopp(motor));
    await kim.leihSynchronisieren(ERZWUNGEN);
  };
  netz.uhr.stellen('2026-07-25T12:00');
  // On 25 July Kim is only planning: his counter goes from 100 to 105, and neither part nor
  // reading may reach Anna.
  await eintragen('Probe', 5);
  netz.uhr.stellen('2026-08-01T08:00');
  // On 1 August the boat is in his hands, so these two hours count.
  await eintragen('Impeller', 2);
  gelungen(await anna.abgleichAusfuehren());
  const namen = (await anna.komponentenListe(boot)).map(({ aktuell }) => aktuell.werte.bezeichnung);
  expect(namen.sort()).toEqual(['Impeller', 'Yanmar']);
  for (const [geraet, id] of [
    [anna, boot],
    [kim, leihboot],
  ] as const) {
    // 100 and 2 make 102 on both sides; the five hours tried out before are not in it.
    expect((await geraet.zaehlerListe(id)).map(({ stand }) => stand?.wert)).toEqual([102]);
  }
  const staende = (await kim.zaehlerLaden(zaehler))?.staende ?? [];
  // The reading of 105 is not deleted. It stays in Kim's list, marked as not accepted, behind
  // those that count.
  expect(staende.map(({ wert, nichtAngenommen }) => [wert, nichtAngenommen])).toEqual([
    ...[
      [102, undefined],
      [100, undefined],
      [105, true],
    ],
  ]);
});

test('a new device does not give a boat that was lent before a second time', async () => {
  const { boot, leihboot, freigabeId } = await verleihen(anna, kim);
  gelungen(await anna.freigabeWiderrufen(freigabeId));
  const { entwicklungsCode } = await einladen(boot, '2026-07-10', '2026-07-30');
  gelungen(await kim.freigabeAnnehmen({ code: entwicklungsCode }));
  await kim.leihSynchronisieren(ERZWUNGEN);
  const neues = await netz.geraet(KIM);
  // The new device asks for its lendings before it knows the account's records, so it has to find
  // the id of the first lending without them.
  await neues.leihSynchronisieren(ERZWUNGEN);
  for (const geraet of [kim, neues, kim]) {
    expect(gelungen(await geraet.abgleichAusfuehren()).konflikte).toBe(0);
  }
  for (const geraet of [kim, neues]) {
    // A record named after the second lending would be a second boat here.
    expect((await geraet.leihFahrzeuge()).map((f) => f.fahrzeug.id)).toEqual([leihboot]);
  }
});

test('a boat whose parts found no room is fetched again, and is no empty one until then', async () => {
  const { boot, freigabeId } = await verleihen(anna, kim);
  await idVon(anna.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Yanmar' }));
  gelungen(await anna.abgleichAusfuehren());
  const tablet = await netz.geraet(KIM);
  const speichern = vi.spyOn(tablet.speicher, 'mehrereSpeichern');
  // Writes that contain components fail as on a full device. Other writes report success but store
  // nothing while the mock is in place.
  speichern.mockImplementation((auftraege) =>
    auftraege.some(({ tabelle }) => tabelle === 'komponenten')
      ? Promise.reject(new DOMException('Full', 'QuotaExceededError'))
      : Promise.resolve(),
  );
  // The run as a whole succeeds, but a boat without its parts does not count as new.
  expect(await tablet.leihSynchronisieren(ERZWUNGEN)).toMatchObject({ ok: true, neu: 0 });
  speichern.mockRestore();
  // The clock has not moved: a fetch that failed is repeated at once and does not wait for a day
  // to pass.
  expect(await tablet.leihSynchronisieren(ERZWUNGEN)).toMatchObject({ ok: true, neu: 1 });
  expect(await tablet.komponentenListe(`fz-${freigabeId}`)).toHaveLength(1);
});

test('what a device that was away has entered still goes home when the boat was lent again', async () => {
  const tablet = await netz.geraet(KIM);
  const { boot, leihboot, freigabeId } = await verleihen(anna, kim);
  await kim.abgleichAusfuehren();
  await tablet.abgleichAusfuehren();
  const kosten = { gruppe: 'instandhaltung', bezeichnung: 'Impeller', betrag: 38.5 };
  // Entered under the first lending and not sent before the tablet falls behind.
  const posten = await idVon(tablet.kostenAnlegen(leihboot, kosten));

  netz.uhr.weiter({ stunden: 30 });
  gelungen(await anna.freigabeWiderrufen(freigabeId));
  // Kim's first device closes the first lending and takes up the second, so the account's record
  // of the boat names the new one.
  await kim.leihSynchronisieren(ERZWUNGEN);
  const { entwicklungsCode } = await einladen(boot, anna.heute(), '2026-07-30');
  gelungen(await kim.freigabeAnnehmen({ code: entwicklungsCode }));
  await kim.leihSynchronisieren(ERZWUNGEN);
  await kim.abgleichAusfuehren();

  // The tablet now receives that newer record, though its own cost dates from the lending before.
  // The cost must still find its way to Anna.
  await tablet.abgleichAusfuehren();
  await tablet.leihRueckSenden();
  await anna.abgleichAusfuehren();
  expect(await anna.speicher.holen('kosten', posten)).toMatchObject({ gast: { name: 'Kim' } });
});

test('who corrects a cost from the lending before last is told that it stays with him', async () => {
  const { boot, leihboot, freigabeId } = await verleihen(anna, kim);
  const kosten = { gruppe: 'instandhaltung', bezeichnung: 'Impeller', betrag: 38.5 };
  const posten = await idVon(kim.kostenAnlegen(leihboot, kosten));
  // `bleibt: 'nein'` makes this Kim's own equipment, which leaves the boat with him; the cost
  // below belongs to it.
  const eigenesTeil = await idVon(
    kim.komponenteAnlegen(leihboot, null, 'sonstiges', { bezeichnung: 'Echolot', bleibt: 'nein' }),
  );
  const fuerEigenes = await idVon(
    kim.kostenAnlegen(leihboot, { ...kosten, komponenteId: eigenesTeil }),
  );
  // The lending to be ended in the next round.
  let bisher = freigabeId;
  const hinweise = [await kim.leihHinweis('kosten', posten)];
  // The texts only name the two rounds and are not used.
  for (const _ of ['the next lending', 'the one after it']) {
    netz.uhr.weiter({ stunden: 24 });
    // Runs before the lending is ended, so that Kim's entries can still go home under it.
    await kim.leihSynchronisieren(ERZWUNGEN);
    gelungen(await anna.freigabeWiderrufen(bisher));
    await kim.leihSynchronisieren(ERZWUNGEN);
    const naechste = await einladen(boot, anna.heute(), '2026-07-30');
    bisher = naechste.id;
    gelungen(await kim.freigabeAnnehmen({ code: naechste.entwicklungsCode }));
    await kim.leihSynchronisieren(ERZWUNGEN);
    hinweise.push(await kim.leihHinweis('kosten', posten));
  }
  // No hint while the cost's own lending runs, nor during the next one; only after the second
  // change does a correction no longer reach Anna.
  expect(hinweise).toEqual([null, null, expect.stringContaining('bleibt bei dir')]);
  // A cost for his own equipment gets no hint, even two lendings later.
  expect(await kim.leihHinweis('kosten', fuerEigenes)).toBeNull();
});
