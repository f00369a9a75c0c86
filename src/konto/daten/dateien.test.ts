/*
 * Checks how files and recorded tracks travel between devices of one account. The tests write
 * records straight into the store of a device, let a data run and then a file run pass, and
 * compare the counts with what the service and the other device hold afterwards. The data run has
 * to come first, since the file run refuses to work with a service that lacks the data.
 * Disturbances come from replacing the hook of the test network. Service and devices are new for
 * each test; only the clock is shared.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { KEIN_PLATZ } from '../../kern/regeln/ergebnis.ts';
import { MAX_DATEI_BYTES } from '../regeln/abgleich.ts';
import { Testnetz } from './beispiele/dienst.ts';

let dienst: Testnetz;
let a: Daten;
let b: Daten;
const uhr = new Uhr();
beforeEach(async () => {
  dienst = await Testnetz.knuepfen();
  a = await dienst.geraet({ uhr });
  b = await dienst.geraet({ uhr });
});
// Hands the promise back, so that the runner waits until the service has ended.
afterEach(() => dienst.beenden());

test('photos, documents and scans reach the other device, scans only sealed', async () => {
  await datei(a, 'dateien', 'dt-1', 'Brief');
  await datei(a, 'nachweisdateien', 'nd-1', 'Führerschein');
  await datei(a, 'ereignisdateien', 'ed-1', '');
  // The empty `ed-1` counts as a file without content. It is therefore looked for at the service,
  // which has none either, and lands in `fehlenBeimDienst` instead of being uploaded.
  expect(await ab(a)).toMatchObject({ hochgeladen: 2, geholt: 0, fehlenBeimDienst: 1 });
  expect(await dienst.datei('dateien', 'dt-1')).toBe('Brief');
  expect(await dienst.datei('nachweisdateien', 'nd-1')).not.toContain('Führer');
  expect(await ab(b)).toMatchObject({ hochgeladen: 0, geholt: 2, falschesWort: false });
  expect(await inhalt(b, 'dateien', 'dt-1')).toBe('Brief');
  expect(await inhalt(b, 'nachweisdateien', 'nd-1')).toBe('Führerschein');
  // `Brief` has 5 bytes and `Führerschein` 13, as the ü takes two, which makes 18. The record of
  // `ed-1` has arrived without content and is the one missing.
  expect(await b.dateienUebersicht()).toEqual({ hier: 2, hierBytes: 18, fehlenHier: 1 });
  expect(await ab(a)).toMatchObject({ hochgeladen: 0, geholt: 0 });

  await a.speicher.mehrereLoeschen([{ tabelle: 'dateien', id: 'dt-1' }]);
  // The missing record alone is not enough to remove a file: the service must also know it as
  // deleted, which the data run before the file run tells it.
  expect(await ab(a)).toMatchObject({ geloescht: 1 });
  expect(await dienst.dateien()).toEqual(['nachweisdateien/nd-1']);
});

test('only a keyword that opens the check document seals anything', async () => {
  // The run of the first device comes before the keyword of the other one changes, so that there
  // is something at the service against which the wrong word shows.
  await ab(a);
  await b.geheimWortSetzen('Sturmvogel 8');
  await datei(b, 'nachweisdateien', 'nd-1', 'Führerschein');
  await b.speicher.speichern('aktivitaeten', { id: 'ak-1', erstelltAm: '' } as never);
  await b.gpsWegSpeichern('ak-1', weg(1));
  // With the wrong word the scan and the track are counted as if there were no keyword, and
  // neither is sent in plain.
  expect(await ab(b)).toMatchObject({ falschesWort: true, ohneWort: 1, spurOhneWort: 1 });
  expect(await dienst.dateien()).toEqual([]);
  await b.geheimWortSetzen('Sturmvogel 7');
  expect(await ab(b)).toMatchObject({ falschesWort: false, hochgeladen: 1, spurHoch: 1 });
});

test('a picture of the way leaves the device only sealed, as the way does', async () => {
  // Table and id together decide that this picture travels only sealed. Other pictures of the same
  // table may go in plain.
  const bild = (tuer: Daten) => datei(tuer, 'ereignisdateien', 'kb-ak-1-reise', 'Kieler Förde');
  await bild(a);
  for (const tuer of [a, b]) await tuer.geheimWortEntfernen();
  expect(await ab(a)).toMatchObject({ hochgeladen: 0, ohneWort: 1 });
  expect(await dienst.dateien()).toEqual([]);
  for (const tuer of [a, b]) await tuer.geheimWortSetzen('Sturmvogel 7');
  expect(await ab(a)).toMatchObject({ hochgeladen: 1 });
  expect(await dienst.datei('ereignisdateien', 'kb-ak-1-reise')).not.toContain('Förde');
  await ab(b);
  expect(await inhalt(b, 'ereignisdateien', 'kb-ak-1-reise')).toBe('Kieler Förde');
});

test('of a picture that each device draws in its own size, the one that the record states counts', async () => {
  await datei(a, 'ereignisdateien', 'ed-1', 'klein');
  await ab(a);
  await ab(b);
  // The service still holds the 5 bytes of `klein`, while this content has 13. The first device
  // then writes 6 bytes and a record that states 6, so three sizes compete under one id.
  await datei(b, 'ereignisdateien', 'ed-1', 'viel größer');
  const [satz] = await a.speicher.alle('ereignisdateien');
  await a.speicher.speichern('ereignisdateien', {
    ...satz,
    groesse: 6,
    inhalt: new Blob(['mittel']),
  } as never);
  // With 6 stated, the device that has 6 bytes replaces the 5 at the service. The one with 13
  // sends nothing, because its size is not the stated one, and fetches once the service holds 6.
  for (const tuer of [a, b, a, b]) await ab(tuer);
  dienst.anfragen.length = 0;
  for (const tuer of [a, b]) {
    await ab(tuer);
    expect(await inhalt(tuer, 'ereignisdateien', 'ed-1')).toBe('mittel');
  }
  // The pattern matches uploads and downloads of contents but not `/datei/liste`, which is still
  // asked for in each run. At rest no content may travel in either direction.
  expect(dienst.anfragen.filter((anfrage) => / \/datei$/.test(anfrage))).toEqual([]);
});

test('two devices that record one trip come to rest with both parts', async () => {
  await a.speicher.speichern('aktivitaeten', { id: 'ak-1', erstelltAm: '' } as never);
  await a.gpsWegSpeichern('ak-1', weg(1));
  await b.gpsWegSpeichern('ak-1', weg(2));
  expect(await ab(a)).toMatchObject({ spurHoch: 1 });
  // The second device finds the package of the first, mixes its own point in and sends the result.
  // The first then only has to fetch, and nobody sends again.
  expect(await ab(b)).toMatchObject({ spurHoch: 1, spurGemischt: 1 });
  expect(await ab(a)).toMatchObject({ spurRunter: 1, spurHoch: 0 });
  for (const tuer of [a, b]) {
    expect((await tuer.gpsWegLesen('ak-1')).punkte.map((punkt) => punkt[0])).toEqual([54.1, 54.2]);
  }
  expect(await ab(b)).toMatchObject({ spurRunter: 0, spurHoch: 0 });
});

test('three devices come to rest too, though none sees every package of the others', async () => {
  const c = await dienst.geraet({ uhr });
  await a.speicher.speichern('aktivitaeten', { id: 'ak-1', erstelltAm: '' } as never);
  for (const [i, tuer] of [a, b, c].entries()) await tuer.gpsWegSpeichern('ak-1', weg(i + 1));
  // The third device is the first to hold all three points, so the other two need a second turn to
  // get them.
  for (const tuer of [a, b, c, a, b]) await ab(tuer);
  for (const tuer of [a, b, c, a, b]) {
    expect(await ab(tuer)).toMatchObject({ spurHoch: 0, spurRunter: 0 });
    expect((await tuer.gpsWegLesen('ak-1')).punkte).toHaveLength(3);
  }
});

test('a stretch that another device has overwritten at the service goes out again', async () => {
  await a.speicher.speichern('aktivitaeten', { id: 'ak-1', erstelltAm: '' } as never);
  await a.gpsWegSpeichern('ak-1', weg(1));
  await ab(a);
  await ab(b);
  await b.gpsWegSpeichern('ak-1', weg(2));
  // Between the list and the upload of this device, the other one sends its last stretch.
  const frueher = (await a.kontoSenden('GET', '/datei/liste?nach=')) as { json?: unknown };
  await a.gpsWegSpeichern('ak-1', weg(3));
  await ab(a);
  // This device now sees the list from before the last upload. It takes the package at the service
  // for the one it knows, fetches nothing and writes over the package with the third point.
  dienst.stoerung = (pfad, tun) => (pfad.startsWith('/datei/liste') ? frueher.json : tun());
  expect(await ab(b)).toMatchObject({ spurHoch: 1, spurRunter: 0 });
  dienst.stoerung = (_, tun) => tun();
  // The first device notices that its stretch is gone and sends it again; the further runs spread
  // the joined track.
  for (const tuer of [a, b, a]) await ab(tuer);
  for (const tuer of [a, b]) expect((await tuer.gpsWegLesen('ak-1')).punkte).toHaveLength(3);
  expect(await ab(b)).toMatchObject({ spurRunter: 0, spurHoch: 0 });
});

test.each([
  [MAX_DATEI_BYTES, { hochgeladen: 1, zuGross: 0 }],
  [MAX_DATEI_BYTES + 1, { hochgeladen: 0, zuGross: 1 }],
])('a file of %i bytes', async (groesse, zahlen) => {
  await datei(a, 'dateien', 'dt-1', new Blob([new Uint8Array(groesse)]));
  expect(await ab(a)).toMatchObject(zahlen);
});

test('the login page of a harbour network takes the place of no file', async () => {
  await datei(a, 'dateien', 'dt-1', 'Versicherung');
  await datei(a, 'nachweisdateien', 'nd-1', 'Führerschein');
  await ab(a);
  // These 13 bytes differ from the 12 of `Versicherung` that the list names, and from the size of
  // the sealed scan. The list itself stays genuine, as its path does not start with `/datei?`.
  const seite = { bytes: new TextEncoder().encode('<h1>WLAN</h1>'), verschluesselt: false };
  dienst.stoerung = (pfad, tun) => (pfad.startsWith('/datei?') ? seite : tun());
  expect(await ab(b)).toMatchObject({ geholt: 0, fehler: 2 });
  dienst.stoerung = (_, tun) => tun();
  expect(await ab(b)).toMatchObject({ geholt: 2, fehler: 0 });
  expect(await inhalt(b, 'dateien', 'dt-1')).toBe('Versicherung');
  expect(await inhalt(b, 'nachweisdateien', 'nd-1')).toBe('Führerschein');
});

test('a full device fetches no file again and again, and still sends its tracks', async () => {
  await datei(a, 'dateien', 'dt-1', 'Versicherung');
  await ab(a);
  // Only the data run, so that the device knows the record but has not fetched its content yet.
  gelungen(await b.abgleichAusfuehren());
  await b.gpsWegSpeichern('ak-1', weg(1));
  const schreiben = b.speicher.abgleichSchreiben.bind(b.speicher);
  const voll = vi.spyOn(b.speicher, 'abgleichSchreiben').mockImplementation(async (schritte) => {
    // Only steps that carry a file content fail. A Blob turns into an empty object in JSON, but
    // the name of its field remains, and that is what is searched for.
    if (JSON.stringify(schritte).includes('inhalt'))
      throw new DOMException('', 'QuotaExceededError');
    return schreiben(schritte);
  });
  dienst.anfragen.length = 0;
  for (const sekunde of [0, 60, 120]) {
    await b.abgleichAutomatikTakt({ jetztMs: sekunde * 1000, sofort: true });
  }
  // The first beat notes the lack of room, and the later automatic ones skip fetching for an hour
  // of real time. The run by hand further down tries again at once and reports the full device.
  expect(dienst.anfragen.filter((anfrage) => anfrage === 'GET /datei')).toHaveLength(1);
  expect(await dienst.dateien()).toContain('gpsdaten/ak-1');
  expect(await b.dateienAbgleichen()).toMatchObject({ fehler: { allgemein: KEIN_PLATZ } });
  voll.mockRestore();
  expect(await ab(b)).toMatchObject({ geholt: 1 });
});

test('a file that is too much for the network holds up no other', async () => {
  for (const id of ['dt-1', 'dt-2']) await datei(a, 'dateien', id, id);
  gelungen(await a.abgleichAusfuehren());
  dienst.stoerung = (pfad, tun) => {
    if (pfad.includes('dt-1')) throw new DOMException('', 'TimeoutError');
    return tun();
  };
  dienst.anfragen.length = 0;
  for (const sekunde of [0, 60, 120]) {
    await a.abgleichAutomatikTakt({ jetztMs: sekunde * 1000, sofort: true });
  }
  expect(await dienst.dateien()).toEqual(['dateien/dt-2']);
  // One upload for each file: the log is written before the hook throws, so the failed one counts
  // too. The later beats leave `dt-1` alone, while the run by hand sends it.
  expect(dienst.anfragen.filter((anfrage) => anfrage === 'PUT /datei')).toHaveLength(2);
  dienst.stoerung = (_, tun) => tun();
  expect(await ab(a)).toMatchObject({ hochgeladen: 1 });
});

test('a data run waits for one file, not for all of them', async () => {
  for (const id of ['dt-1', 'dt-2', 'dt-3']) await datei(a, 'dateien', id, id);
  gelungen(await a.abgleichAusfuehren());
  let alarm: Promise<unknown> = Promise.resolve();
  dienst.stoerung = (pfad, tun) => {
    // Started but not awaited here: the data run waits for this file, and the file would wait for
    // the hook. Had the hook never met `dt-1`, `alarm` would resolve to undefined and the check
    // below would fail.
    if (pfad.includes('dt-1')) alarm = a.abgleichAusfuehren();
    return tun();
  };
  expect(await a.dateienAbgleichen()).toMatchObject({ ok: false });
  expect(await alarm).toMatchObject({ ok: true });
  expect(await dienst.dateien()).toEqual(['dateien/dt-1']);
  dienst.stoerung = (_, tun) => tun();
  expect(await ab(a)).toMatchObject({ hochgeladen: 2 });
});

test('one transfer that fails does not stop the others, a lost network does', async () => {
  for (const id of ['dt-1', 'dt-2']) await datei(a, 'dateien', id, id);
  await gelungen(await a.abgleichAusfuehren());
  // With a status the service has answered, and only this file counts as failed. Without one the
  // error stands for a lost network and ends the whole run.
  const mit = (status?: number) => async (pfad: string, tun: () => unknown) => {
    if (!pfad.includes('dt-1')) return tun();
    throw Object.assign(new Error('Nein.'), { status });
  };
  dienst.stoerung = mit(500);
  expect(await a.dateienAbgleichen()).toMatchObject({ ok: true, hochgeladen: 1, fehler: 1 });
  dienst.stoerung = mit();
  expect(await a.dateienAbgleichen()).toMatchObject({ ok: false, offline: true });
  dienst.stoerung = (_, tun) => tun();
  await dienst.leeren();
  expect(await a.dateienAbgleichen()).toMatchObject({
    fehler: { allgemein: 'Bitte zuerst die Daten abgleichen, dann die Dateien.' },
  });
  // Refused for its length before anything is asked of the service, so the emptied service does
  // not matter here.
  expect(await a.dateienAbgleichen({ schluesselwort: 'kurz' })).toMatchObject({
    fehler: { schluesselwort: 'Das Schlüsselwort braucht mindestens 8 Zeichen.' },
  });
});

test('a service that is emptied meanwhile gets no more files', async () => {
  for (const id of ['dt-1', 'dt-2']) await datei(a, 'dateien', id, id);
  gelungen(await a.abgleichAusfuehren());
  dienst.stoerung = async (pfad, tun) => {
    // `dt-1` is already up at this moment. Emptying goes around the hook, so it does not call
    // itself, and the upload then meets a service that must not take it.
    if (pfad.includes('dt-2')) await dienst.leeren();
    return tun();
  };
  expect(await a.dateienAbgleichen()).toMatchObject({
    fehler: { allgemein: expect.stringContaining('inzwischen gelöscht') },
  });
  expect(await dienst.dateien()).toEqual([]);
});

/** A data run, and the file run that follows it. */
async function ab(tuer: Daten) {
  gelungen(await tuer.abgleichAusfuehren());
  return gelungen(await tuer.dateienAbgleichen());
}

/**
 * `weg(1)` gives 54.1 and 1000, `weg(2)` 54.2 and 2000, so points of different devices stay apart
 * when tracks are joined.
 */
function weg(nr: number) {
  return { punkte: [[54 + nr / 10, 10, nr * 1000, 0]] as never, stueck: 0 } as never;
}

async function datei(
  tuer: Daten,
  tabelle: 'dateien' | 'nachweisdateien' | 'ereignisdateien',
  id: string,
  roh: string | Blob,
): Promise<void> {
  const inhalt = typeof roh === 'string' ? new Blob([roh]) : roh;
  // The stated size equals the real one here. A test that needs them to differ has to change the
  // record afterwards.
  const satz = { id, name: id, mime: 'text/plain', groesse: inhalt.size, inhalt, erstelltAm: '' };
  await tuer.speicher.mehrereSpeichern([schreibeintrag(tabelle, satz as never)]);
}

async function inhalt(
  tuer: Daten,
  tabelle: 'dateien' | 'nachweisdateien' | 'ereignisdateien',
  id: string,
): Promise<string | undefined> {
  // Gives undefined when the record or its content is missing.
  return (await tuer.speicher.holen(tabelle, id).then((satz) => satz?.inhalt as Blob))?.text();
}
