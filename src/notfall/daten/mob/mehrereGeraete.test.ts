/*
 * Checks that one case, changed on two devices apart from each other, comes to the same end on
 * both. Most tests start from getrennt(), which leaves a device that has ended the case and
 * another that went on, and then vary the order of syncing, the failures of the net, or the
 * keyword. The last test lets the clocks of the devices differ instead. Network and devices come
 * from a Testnetz that is made afresh for each test, since tests replace its stoerung and empty
 * its list of requests.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { gelungen, idVon } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../../daten.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { Testnetz } from '../../../konto/daten/beispiele/dienst.ts';
import * as Mob from '../../regeln/mob/index.ts';

const HIER = { breite: 54.2, laenge: 8.5 };
const DORT = { breite: 54.3, laenge: 8.6 };

let dienst: Testnetz;
beforeEach(async () => {
  dienst = await Testnetz.knuepfen();
});
afterEach(() => dienst.beenden());

/** One device ends the case and another goes on with it; neither has a network. */
async function getrennt(wort: string | null) {
  const uhr = new Uhr();
  // Both devices share one clock here, so the order of their notes is clear to the minute.
  const [a, b] = [await dienst.geraet({ uhr }), await dienst.geraet({ uhr, wort })];
  const { id } = await laufendeReise(a, { fahrzeugArt: 'segelboot-monohull' });
  const fall = await idVon(a.personUeberBord(id, { position: HIER }));
  gelungen(await a.mobAkteSpeichern(fall, { weste: 'ja' }));
  // The last state both have in common: the case with its place and the vest. What follows is
  // unknown to the other side.
  await abgleichen(a, b);
  uhr.weiter({ minuten: 1 });
  // b ticks the radio at minute 1 and a at minute 2. a also ends the case at minute 2, and b, not
  // knowing, notes a sighting and another name at minute 3.
  gelungen(await b.mobHaken(fall, 'funk'));
  uhr.weiter({ minuten: 1 });
  gelungen(await a.mobHaken(fall, 'funk'));
  gelungen(await a.mobAkteSpeichern(fall, { wer: 'Ben', notruf: 'ja' }));
  gelungen(await a.mobGesichtet(fall, HIER));
  gelungen(await a.mobBeenden(fall, { position: HIER }));
  uhr.weiter({ minuten: 1 });
  gelungen(await b.mobGesichtet(fall, DORT));
  gelungen(await b.mobAkteSpeichern(fall, { wer: 'Carl', extern: 'ja' }));
  const werteVon = async (tuer: Daten): Promise<Rohwerte> =>
    (await tuer.mobFall(fall))?.werte ?? {};
  return { a, b, fall, uhr, werteVon };
}

test.each(['the one that ended it', 'the other one'])(
  'an ended case stays ended, with all that either device has noted; first in the net: %s',
  async (erstes) => {
    const { a, b, fall, uhr, werteVon } = await getrennt('Sturmvogel 7');
    // Two rounds, so that whoever syncs first also gets what the other sent after it.
    await abgleichen(...(erstes === 'the other one' ? [b, a, b, a] : [a, b, a, b]));
    const werte = await werteVon(a);
    expect(Mob.laeuft(werte)).toBe(false);
    expect(Mob.bergung(werte)).toMatchObject(HIER);
    expect(Mob.sichtungen(werte)).toMatchObject([HIER, DORT]);
    // The clock stands at minute 3, so 120 seconds earlier is minute 1: of the two ticks the
    // earlier one stays.
    expect(werte['mobCheck']).toEqual({ funk: Date.parse(uhr.jetzt()) - 120_000 });
    // Answers given on one side only are united; for the name, given on both, the later 'Carl'
    // wins over 'Ben'.
    expect(Mob.angaben(werte)).toEqual({ weste: 'ja', notruf: 'ja', extern: 'ja', wer: 'Carl' });
    expect(Mob.nachtraege(werte)).toMatchObject([
      [expect.any(String), 'Wer ist über Bord gegangen: Ben → Carl'],
    ]);
    expect(await werteVon(b)).toEqual(werte);
    // b never ended the case itself, yet it has learned of the end and can set no second one.
    expect(await b.mobBeenden(fall)).toMatchObject({ ok: false });
    // What is corrected afterwards stands, and both come to rest.
    gelungen(await b.mobAkteSpeichern(fall, { wer: 'Ben' }));
    await abgleichen(b, a, b);
    expect(Mob.angaben(await werteVon(a))['wer']).toBe('Ben');
    // Empties the list in place, since the net goes on writing to it. The next round may ask for
    // news but must send nothing, or the devices would answer each other without end.
    dienst.anfragen.length = 0;
    await abgleichen(a, b);
    expect(dienst.anfragen).not.toContain('POST /abgleich/senden');
  },
);

test('a run that breaks off takes no end back', async () => {
  const { a, b, werteVon } = await getrennt('Sturmvogel 7');
  await abgleichen(b);
  // Only sending fails. a can still fetch what b has sent, and breaks off afterwards.
  dienst.stoerung = (pfad, tun) => {
    if (pfad.includes('/senden')) throw new TypeError('Failed to fetch');
    return tun();
  };
  expect(await a.abgleichAusfuehren()).toMatchObject({ offline: true });
  const werte = await werteVon(a);
  // Two sightings show that the notes of b did arrive, and the case is ended all the same.
  expect([Mob.laeuft(werte), Mob.sichtungen(werte).length]).toEqual([false, 2]);
});

test('an ended case stays ended where the entry that joins two branches comes before one of them', async () => {
  const { a, b, werteVon } = await getrennt('Sturmvogel 7');
  await abgleichen(b, a);
  // Matches the raw text of an entry, including the order of its keys. If that order changes,
  // nothing is held back any more and the test loses its point.
  const istSpaet = (eintrag: object) =>
    /"objektTyp":"ereignis","quelle":"aktion","werte"/.test(Reflect.get(eintrag, 'nutzlast'));
  // Lets the request through and takes the matching entries out of the answer, so b gets the
  // joining entry before one of the branches it joins.
  dienst.stoerung = async (_, tun) => {
    const antwort = (await tun()) as { readonly eintraege?: readonly object[] };
    const eintraege = antwort.eintraege?.filter((eintrag) => !istSpaet(eintrag));
    return { ...antwort, ...(eintraege && { eintraege }) };
  };
  await abgleichen(b);
  expect(Mob.laeuft(await werteVon(b))).toBe(false);
  // With the gap closed, both devices must come to equal values.
  dienst.stoerung = (_, tun) => tun();
  await abgleichen(b, a);
  expect(await werteVon(b)).toEqual(await werteVon(a));
});

test('a device without keyword knows the end too, and takes no note from the others', async () => {
  const { a, b, werteVon } = await getrennt(null);
  await abgleichen(a, b);
  expect(Mob.laeuft(await werteVon(b))).toBe(false);
  await abgleichen(a, b, a);
  expect(Mob.laeuft(await werteVon(a))).toBe(false);
  // 'extern' from b has arrived, but the name stays 'Ben' although b wrote 'Carl' later. Only
  // after b has the keyword does 'Carl' win.
  expect(Mob.angaben(await werteVon(a))).toMatchObject({ weste: 'ja', wer: 'Ben', extern: 'ja' });
  await b.geheimWortSetzen('Sturmvogel 7');
  await abgleichen(b, a, b, a);
  expect(Mob.angaben(await werteVon(a))).toMatchObject({ weste: 'ja', wer: 'Carl', extern: 'ja' });
  expect(await werteVon(b)).toEqual(await werteVon(a));
});

test.each(['reached', 'never reached'])(
  'a device whose clock is ten minutes slow searches by the common clock of a service that it has %s',
  async (dienstDa) => {
    const [uhr, langsam] = [new Uhr('2026-06-15T12:00'), new Uhr('2026-06-15T11:50')];
    const [a, b] = [await dienst.geraet({ uhr }), await dienst.geraet({ uhr: langsam })];
    const { id } = await laufendeReise(a, { fahrzeugArt: 'segelboot-monohull' });
    // The case begins before anybody has told the time.
    const fall = await idVon(a.personUeberBord(id, { position: HIER }));
    if (dienstDa === 'reached') {
      // Asking for the cases brings each device into touch with the service, whose time then
      // serves both. In the other run this is left out.
      for (const tuer of [a, b]) await tuer.mobLagen();
      await a.mobSignalSenden(fall);
      await a.mobSignalPflegen((await a.mobLagen()).lagen);
    }
    await abgleichen(a, b);
    for (const eine of [uhr, langsam]) eine.weiter({ minuten: 1 });
    gelungen(await a.mobGesichtet(fall, HIER));
    for (const eine of [uhr, langsam]) eine.weiter({ minuten: 1 });
    gelungen(await b.mobGesichtet(fall, DORT));
    await abgleichen(b, a, b, a);
    const letzte = async () => Mob.sichtungen((await a.mobFall(fall))?.werte ?? {}).at(-1);
    // a notes its sighting at 12:01 and b a minute later, at 11:52 by its own clock. Only by
    // common time is the one from b the last.
    if (dienstDa === 'reached') expect(await letzte()).toMatchObject(DORT);
    const { werte } = gelungen(await b.mobBeenden(fall, { position: HIER }));
    expect(Mob.dauerMs(werte)).toBeGreaterThanOrEqual(0);
    // Two minutes have passed, hence 120. Without common time b ends at 11:52 a case begun at
    // 12:00, and the negative span becomes 0.
    expect(werte['dauerS']).toBe(dienstDa === 'reached' ? 120 : 0);
  },
);

async function abgleichen(...geraete: readonly Daten[]): Promise<void> {
  // One after the other on purpose: the order of the devices is what the tests vary.
  for (const tuer of geraete) gelungen(await tuer.abgleichAusfuehren());
}
