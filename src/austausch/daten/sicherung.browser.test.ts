/*
 * Runs backup and restore against real browser storage, from `sicherungErzeugen` through
 * `sicherungLesen` to `sicherungEinspielen`. The tests check what travels to another device and
 * what stays with each, how odd or altered headers are treated, and what is left after a failure.
 * Several of them change `gelesen.kopf` between reading and restoring to imitate a file from
 * elsewhere. Others spy on single methods to force an error or to prove that something wasn't
 * read.
 */
import { expect, test, vi } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { idVon } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import { Daten } from '../../daten.ts';
import { geoeffnet, tuerUeber } from '../../kern/daten/beispiele/umgebung.ts';
import { abgleichsLauf } from '../../kern/daten/fenster.ts';
import {
  type IdbSpeicher,
  type Schreibeintrag,
  schreibeintrag,
} from '../../kern/daten/speicher/index.ts';
import type { Datei } from '../../kern/regeln/saetze.ts';
import { type DATEI_TABELLEN, TABELLEN } from '../../kern/regeln/tabellen.ts';
import { ereignis } from '../../orte/daten/beispiele/orte.ts';
import { NeustartGescheitert } from '../regeln/neustart.ts';
import { istDateitabelle } from '../regeln/sicherungsbestand.ts';

const ZEIT = '2026-03-03T08:05:00.000Z';

test('a backup takes everything to another device but what belongs to this one', async () => {
  const { tuer: altesGeraet } = await tuerUeber();
  const alt = new Daten(altesGeraet.speicher, { jetzt: () => ZEIT });
  await alt.starten();
  await alt.rcSchreiben({ kontoToken: 'geheim-alt', knoepfe: 2 });
  await alt.sicherungEinstellen({ erinnerungTage: 90 });
  // Puts one record into each store that holds no files, with a nested list, non-ASCII text and a
  // `null` to survive the trip. The files come as Blob, bytes, buffer and without content, and two
  // more settings show which of them may travel.
  await alt.speicher.mehrereSpeichern([
    ...TABELLEN.filter((tabelle) => !istDateitabelle(tabelle)).map((tabelle) =>
      schreibeintrag(tabelle, { id: `${tabelle}-1`, liste: [{ a: 'ä€' }], leer: null } as never),
    ),
    datei('dateien', 'dt-1', new Blob(['Rechnung'])),
    datei('dateien', 'dt-2', null),
    datei('nachweisdateien', 'nd-1', new TextEncoder().encode('Ausweis')),
    datei('ereignisdateien', 'ed-1', new TextEncoder().encode('Foto').buffer),
    schreibeintrag('einstellungen', { id: 'leihpapiere-1', von: 'alt' }),
    schreibeintrag('einstellungen', { id: 'gpsspur-1', punkte: [1, 2] }),
  ]);

  // Three files have content and `dt-2` has none, hence 3 and 1. The name carries local time:
  // 08:05 UTC becomes 09-05, so the test expects a time zone one hour ahead.
  const sicherung = await alt.sicherungErzeugen({ mitDateien: true, schluessel: 'Ankerplatz7' });
  expect(sicherung).toMatchObject({
    name: 'Drovalin-Sicherung_2026-03-03_09-05.dvsicherung',
    groesse: sicherung.bytes.size,
    dateien: 3,
    ohneInhalt: 1,
    verschluesselt: true,
    zahlen: { fahrzeuge: 1, reisechecks: 1 },
  });
  await expect(alt.sicherungLesen(sicherung.bytes)).rejects.toThrow('Bitte das Schlüsselwort');

  const { tuer: neu, geheimfach } = await tuerUeber();
  await neu.starten();
  // The second device has its own token, buttons and synchronisation state, and below a loan
  // document and a person, to show which of these outlast the restore.
  await neu.rcSchreiben({ kontoToken: 'geheim-neu', knoepfe: 5, abgleich: { seit: 7 } });
  await neu.speicher.mehrereSpeichern([
    schreibeintrag('einstellungen', { id: 'leihpapiere-2', von: 'neu' }),
    schreibeintrag('personen', { id: 'pe-neu', erstelltAm: '' }),
  ]);
  const gelesen = await neu.sicherungLesen(sicherung.bytes, 'Ankerplatz7');
  const einstellungen = gelesen.kopf.tabellen.einstellungen as { id: string }[];
  // The device document and `leihpapiere-1` were already left out when the backup was made,
  // whereas the GPS track goes along.
  expect(einstellungen.map(({ id }) => id)).toEqual(['einstellungen-1', 'gpsspur-1', 'sicherung']);
  // A file from elsewhere may hold them all the same.
  einstellungen.push({ id: 'leihpapiere-1' });
  // After the push the number of settings no longer matches the count in the header. A store
  // without a count isn't compared, so emptying `zaehlung` keeps the file acceptable.
  Object.assign(gelesen.kopf, { zaehlung: {} });
  // 8, 7 and 4 characters make 19 bytes. `jetzt` describes the device before the restore, where
  // `pe-neu` is the only person.
  expect(await neu.sicherungVorschau(gelesen)).toMatchObject({
    erstelltAm: ZEIT,
    mitDateien: true,
    dateien: 3,
    dateiBytes: 'RechnungAusweisFoto'.length,
    zahlen: { fahrzeuge: 1, personen: 1 },
    jetzt: { fahrzeuge: 0, personen: 1, dateien: 0 },
  });
  const raum = await neu.sicherungEinspielen(gelesen);

  const [vorher, nachher] = [await alt.speicher.alleTabellen(), await neu.speicher.alleTabellen()];
  // Equal stores also mean that `pe-neu` is gone: a restore replaces the records and doesn't merge
  // them.
  for (const tabelle of TABELLEN) {
    if (tabelle !== 'einstellungen' && !istDateitabelle(tabelle)) {
      expect(nachher[tabelle]).toEqual(vorher[tabelle]);
    }
  }
  expect(raum).toEqual(vorher.datenraeume[0]);
  expect(neu.datenraumId).toBe(raum.id);
  // The device keeps its own buttons and `leihpapiere-2`, and the smuggled `leihpapiere-1` isn't
  // taken over. The time of the backup becomes `letzteSicherung`.
  expect(nachher.einstellungen).toEqual([
    { id: 'einstellungen-1', liste: [{ a: 'ä€' }], leer: null },
    // The token stays in the protected storage alone, and the device counts as never synchronised.
    { id: 'geraet', knoepfe: 5, abgleich: null },
    { id: 'gpsspur-1', punkte: [1, 2] },
    { id: 'leihpapiere-2', von: 'neu' },
    { id: 'sicherung', letzteSicherung: ZEIT, erinnerungTage: 90 },
  ]);
  expect(await geheimfach.alles()).toEqual({ kontoToken: 'geheim-neu' });
  const { dateien: belege, nachweisdateien, ereignisdateien } = nachher;
  const dateien: Datei[] = [...belege, ...nachweisdateien, ...ereignisdateien];
  // Whatever form a content was saved in, it returns as a Blob with the type that its record
  // states, and a missing content stays `null`.
  expect(
    await Promise.all(
      dateien.map(async ({ id, inhalt }) => [
        id,
        inhalt instanceof Blob ? [inhalt.type, await inhalt.text()] : inhalt,
      ]),
    ),
  ).toEqual([
    ['dt-1', ['image/jpeg', 'Rechnung']],
    ['dt-2', null],
    ['nd-1', ['image/jpeg', 'Ausweis']],
    ['ed-1', ['image/jpeg', 'Foto']],
  ]);
});

test('a restore takes no device document from the file, and starts no watch of back then', async () => {
  const { tuer } = await tuerUeber();
  await tuer.starten();
  const gelesen = await tuer.sicherungLesen((await tuer.sicherungErzeugen()).bytes);
  // The tables are exchanged for a single one, so the old counts have to go too.
  Object.assign(gelesen.kopf, {
    zaehlung: {},
    tabellen: {
      einstellungen: [
        { id: 'geraet', kontoToken: 'fremd' },
        { id: 'wache-ak-1', an: true, radius: 50, alarm: { abstand: 80 } },
      ],
    },
  });
  await tuer.sicherungEinspielen(gelesen);
  expect(await tuer.rcGeraet()).toEqual({ id: 'geraet' });
  const wache = await tuer.einstellungLesen('wache-ak-1');
  // The settings of the watch, such as its radius, are kept, but it comes back switched off and
  // without its alarm.
  expect(wache).toEqual({ id: 'wache-ak-1', an: false, radius: 50, alarm: null });
});

test('a backup without files leaves the files and their records out', async () => {
  const { tuer } = await tuerUeber();
  await tuer.starten();
  const eintrag = datei('dateien', 'dt-1', new Blob(['Rechnung']));
  await tuer.speicher.mehrereSpeichern([eintrag]);
  expect(await tuer.sicherungZahlen()).toMatchObject({ dateien: 1, dateiBytes: 8 });

  const sicherung = await tuer.sicherungErzeugen();
  // `ohneInhalt` is 0 because the file stores are left out as a whole, so none of their records is
  // counted as lacking content.
  expect(sicherung).toMatchObject({ dateien: 0, ohneInhalt: 0, verschluesselt: false });
  const gelesen = await tuer.sicherungLesen(sicherung.bytes);
  const ohne = TABELLEN.filter((tabelle) => !istDateitabelle(tabelle));
  expect(Object.keys(gelesen.kopf.tabellen)).toEqual(ohne);
  await tuer.sicherungEinspielen(gelesen);
  // The file that was on the device before the restore is gone as well.
  expect(await tuer.speicher.anzahl('dateien')).toBe(0);
});

// Missing, not a date, not a text, and a text in the right form whose month and day don't exist.
test.each([undefined, 'gestern', 3, '2026-13-45T00:00:00Z'])(
  'a backup made at „%s“ counts as none',
  async (erstelltAm) => {
    const { tuer } = await tuerUeber();
    // The animal makes `hatDaten` true in `sicherungInfo`, and it is in the backup, so there is
    // still something to back up after the restore.
    await tuer.speicher.speichern('tiere', { id: 'ti-1', erstelltAm: '' });
    const gelesen = await tuer.sicherungLesen((await tuer.sicherungErzeugen()).bytes);
    gelesen.kopf['erstelltAm'] = erstelltAm;
    expect((await tuer.sicherungVorschau(gelesen)).erstelltAm).toBeNull();
    await tuer.sicherungEinspielen(gelesen);
    expect(await tuer.sicherungErinnerung()).toEqual({ faellig: true, grund: 'nie' });
  },
);

test('a synchronisation run ends before the data is replaced and saves nothing after it', async () => {
  const { tuer } = await tuerUeber();
  await tuer.starten();
  await tuer.rcSchreiben({ abgleich: { seit: 1 } });
  const gelesen = await tuer.sicherungLesen((await tuer.sicherungErzeugen()).bytes);
  // The run waits until it is told to stop, then throws before its write. If the restore didn't
  // stop it, the promise would stay open and the test would time out.
  const lauf = abgleichsLauf(async (halt) => {
    await new Promise((weiter) => halt.addEventListener('abort', weiter));
    halt.throwIfAborted();
    await tuer.rcSchreiben({ abgleich: { seit: 2 } });
  });
  await Promise.all([
    expect(lauf).rejects.toThrow('angehalten'),
    tuer.rcSchreiben({ knoepfe: 4 }),
    tuer.sicherungEinspielen(gelesen),
  ]);
  // The buttons written at the same moment survive, but neither `seit: 1` nor `seit: 2` does.
  expect(await tuer.rcGeraet()).toEqual({ id: 'geraet', abgleich: null, knoepfe: 4 });
});

test('a failure tells whether the old data is still there', async () => {
  const { tuer } = await tuerUeber();
  await tuer.starten();
  const gelesen = await tuer.sicherungLesen((await tuer.sicherungErzeugen()).bytes);
  // Saved after the backup was made, so the number of animals tells which data is there: 1 for the
  // old, 0 for the restored.
  await tuer.speicher.speichern('tiere', { id: 'ti-1', erstelltAm: '' });

  const voll = vi.spyOn(tuer.speicher, 'ersetzenAlles').mockRejectedValueOnce(new Error('Voll.'));
  await expect(tuer.sicherungEinspielen(gelesen)).rejects.toThrow('Voll.');
  expect(await tuer.speicher.anzahl('tiere')).toBe(1);
  voll.mockRestore();

  // Here the data has already been replaced when the new start fails, and the separate error class
  // lets callers tell this from the case above.
  vi.spyOn(tuer, 'starten').mockRejectedValueOnce(new Error('Kein Schlüssel.'));
  await expect(tuer.sicherungEinspielen(gelesen)).rejects.toThrow(NeustartGescheitert);
  expect(await tuer.speicher.anzahl('tiere')).toBe(0);
});

test('after a restore neither status nor stays have to read the logbooks, even after a new start', async () => {
  const { tuer: erste, geheimfach } = await tuerUeber();
  const optionen = { jetzt: new Uhr().jetzt, geheimfach };
  const tuer = new Daten(erste.speicher, optionen);
  await tuer.starten();
  const { id, fahrzeugId } = await laufendeReise(tuer);
  await ereignis(tuer, id, 'Ablegen');
  const ereignisId = await ereignis(tuer, id, 'Anlegen');
  await idVon(tuer.besuchAnlegen(id, { ereignisId, neuerOrtName: 'Kiel' }));
  const fragen = (wer: Daten) => Promise.all([wer.logbuchAuszuege(fahrzeugId), wer.besuchListe()]);
  const vorher = await fragen(tuer);
  const gelesen = await tuer.sicherungLesen((await tuer.sicherungErzeugen()).bytes);

  await tuer.sicherungEinspielen(gelesen);
  // Opens the same database under its name with a fresh `Daten`, so nothing remembered in the
  // first instance can help with the answers.
  const neu = new Daten(await geoeffnet((tuer.speicher as IdbSpeicher).name), optionen);
  await neu.starten();
  // `ereignisStaende` stands for reading the logbooks. Equal answers without a call to it show
  // that the restore has left stored summaries behind.
  const logbuecher = vi.spyOn(neu, 'ereignisStaende');
  expect(await fragen(neu)).toEqual(vorher);
  expect(logbuecher).not.toHaveBeenCalled();

  // If the logbooks can't be read during the restore, it still succeeds, and the same questions
  // are answered correctly later.
  const kaputt = vi.spyOn(tuer, 'ereignisStaende').mockRejectedValue(new Error('Lesefehler.'));
  await expect(tuer.sicherungEinspielen(gelesen)).resolves.toMatchObject({ id: tuer.datenraumId });
  expect(kaputt).toHaveBeenCalled();
  kaputt.mockRestore();
  expect(await fragen(tuer)).toEqual(vorher);
});

function datei(
  tabelle: (typeof DATEI_TABELLEN)[number],
  id: string,
  inhalt: Blob | ArrayBuffer | Uint8Array<ArrayBuffer> | null,
): Schreibeintrag {
  // A Blob states its length as `size`, buffers and byte arrays as `byteLength`, and a missing
  // content counts as 0.
  const groesse = inhalt instanceof Blob ? inhalt.size : (inhalt?.byteLength ?? 0);
  const satz = { id, name: `${id}.jpg`, mime: 'image/jpeg', groesse, inhalt, erstelltAm: ZEIT };
  return schreibeintrag(tabelle, satz as never);
}
