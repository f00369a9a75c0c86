/*
 * Plays lendings through between devices of an owner and a borrower that share one network, set up
 * once for both tests. The first follows a lending from the refused invitation to its return, the
 * second checks when the owner's own planning is blocked and when it is free again. The steps
 * build on each other, so their order within a test counts.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { angelegt, gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import { ANNA, KIM, Leihnetz, verleihen } from '../beispiele/leihe.ts';

let netz: Leihnetz;

beforeAll(async () => {
  netz = await Leihnetz.knuepfen();
});
afterAll(() => netz.beenden());

test('a lending between two accounts, from its invitation until it is given back', async () => {
  const [anna, kim] = [await netz.geraet(ANNA), await netz.geraet(KIM)];
  const wanda = await angelegt(anna, 'wohnmobil', 'Wanda');
  const tacho = await idVon(anna.zaehlerAnlegen(wanda, null, 'strecke', { bezeichnung: 'Tacho' }));
  gelungen(await anna.zaehlerStandEintragen(tacho, { wert: '12000' }));
  const scan = new File(['Heizung'], 'heizung.txt', { type: 'text/plain' });
  const anleitung = { quelle: 'datei', art: 'bedienung', bezeichnung: 'Heizung', datei: scan };
  gelungen(await anna.dokumentAnlegen(wanda, null, anleitung));
  const einladung = {
    ...{ fahrzeugId: wanda, email: KIM, bis: '2026-07-20', nachweisArt: 'Führerschein' },
    ...{ rechte: 'mitnutzen', gastName: 'Kim', bestaetigt: true },
  };
  // The same invitation is sent twice: refused before the vehicle has been synchronised, accepted
  // after data and files have been.
  expect(await anna.freigabeEinladen(einladung)).toMatchObject({
    fehler: { fahrzeugId: expect.stringContaining('Bitte zuerst abgleichen') },
  });
  gelungen(await anna.abgleichAusfuehren());
  gelungen(await anna.dateienAbgleichen());

  const { id, entwicklungsCode } = gelungen(await anna.freigabeEinladen(einladung));
  // The code is bound to the invited account, so even the owner who made it can't redeem it.
  expect(await anna.freigabeAnnehmen({ code: entwicklungsCode })).toMatchObject({
    fehler: { code: 'Dieser Code gilt nicht für dein Konto.' },
  });
  gelungen(await kim.freigabeAnnehmen({ code: entwicklungsCode }));
  expect(gelungen(await kim.freigabeListe()).erhalten).toMatchObject([{ id, status: 'aktiv' }]);

  const { sicht } = gelungen(await kim.geteiltLaden(id));
  expect(sicht).toMatchObject({ fahrzeug: { bezeichnung: 'Wanda' }, zaehler: [{ stand: 12_000 }] });
  const [datei] = sicht.dokumente.flatMap(({ dateien }) => dateien);
  const geholt = await kim.geteiltDatei(id, datei?.id ?? '');
  expect(new TextDecoder().decode(Reflect.get(geholt, 'bytes'))).toBe('Heizung');
  // The dot separates thousands in German notation: '12.345' is read as 12345, not as 12.345.
  const stand = { zaehlerId: tacho, wert: '12.345' };
  gelungen(await kim.geteiltErfassen(id, 'kilometer', stand));
  expect(gelungen(await kim.geteiltLaden(id)).eigene).toMatchObject([
    { art: 'kilometer', wert: 12_345 },
  ]);

  gelungen(await kim.freigabeWiderrufen(id));
  expect(await kim.geteiltLaden(id)).toMatchObject({ ok: false, beendet: true });
  expect(gelungen(await anna.freigabeListe()).gegeben).toMatchObject([
    { id, status: 'widerrufen' },
  ]);
  // An empty list says that nothing is lent out; null, as in the next test, that there is no list
  // at all.
  expect((await anna.rcGeraet()).verleihBelegung).toEqual([]);
});

test('an owner can start with her boat once it is back, and when she has no account any more', async () => {
  // An owner of her own, since her account is deleted at the end and the network is shared with
  // the other test.
  const [anna, kim] = [await netz.geraet('eva@example.org'), await netz.geraet(KIM)];
  const { boot, freigabeId } = await verleihen(anna, kim);
  const heute = { fahrzeugId: boot, vonDatum: anna.heute(), bisDatum: null };
  // The block reads only the lendings noted on the device, so they are listed first to be there.
  gelungen(await anna.freigabeListe());
  expect(await anna.verleihSperre(heute)).toContain(KIM);
  gelungen(await kim.freigabeWiderrufen(freigabeId));
  await anna.leihPapiereAbgleichen({ erzwingen: true });
  expect(await anna.verleihSperre(heute)).toBeNull();

  await verleihen(anna, kim);
  gelungen(await anna.freigabeListe());
  gelungen(await anna.kontoLoeschen({ bestaetigung: 'LÖSCHEN' }));
  // With null the block falls back to an empty list, so a lending that was still running no longer
  // holds the vehicle.
  expect((await anna.rcGeraet()).verleihBelegung).toBeNull();
});
