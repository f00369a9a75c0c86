/*
 * Follows a vehicle from its hand-over file to the new owner and checks what travels, what stays
 * behind and what the reader's own data must be spared. A file is made on one app instance, read
 * into a header with tables, looked at in a preview and then taken over, on another instance or on
 * the same one. Several tests change the header between reading and taking over, to play a file
 * that is old, damaged or made up. The last table of cases calls the header check alone, without
 * any store.
 */
import { expect, onTestFinished, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { neuester } from '../../kern/regeln/verlauf.ts';
import { BREITE, kameranotizen } from '../../papiere/beispiele/foto.ts';
import { spurNeu } from '../../routen/regeln/routen/index.ts';
import { eingebaut, tankMit } from '../../zaehler/daten/beispiele/boot.ts';
import type { Kopf } from '../regeln/sicherung/index.ts';
import { uebergabePruefen } from './uebergabePruefen.ts';

/** As the synchronisation leaves an entry on a device that lacks the keyword. */
const VERSCHLOSSEN = { geheim: 'v1.x', unversiegelt: true };
/**
 * The word „Geheim“ stands in everything personal that this boat carries, so one search for it
 * over the header shows whether something leaked.
 */
const ABGABE = { datum: '2026-06-01', grund: 'verkauft', notiz: 'an Familie Geheim' };

/** A boat with something in every store that a hand-over takes from, and some that it must not. */
async function verkauftesBoot(tuer: Daten) {
  // The boat refers to this car as its main vehicle. The car stays with the owner before, so not
  // even its id may be in the file.
  const zugfahrzeug = await angelegt(tuer, 'auto', 'Kombi');
  const id = await angelegt(tuer, 'segelboot-monohull', 'Möwe', { hin: 'DE-1' });
  // Gives the boat a second entry, so that the test can tell a whole history from just the latest
  // state.
  gelungen(
    await tuer.fahrzeugAendern(id, {
      bezeichnung: 'Möwe',
      hin: 'DE-1',
      hauptfahrzeugId: zugfahrzeug,
    }),
  );
  const motor = await eingebaut(tuer, id, 'motor', { bezeichnung: 'Motor' });
  const tank = await eingebaut(tuer, id, 'tank', {
    bezeichnung: 'Diesel',
    ...tankMit('Diesel', 100, 50),
  });
  // Here the id of the engine is a key inside the values, not a field of its own. Taking over
  // gives the engine a new id, so this key has to be translated as well.
  await mitGast(tuer, 'komponenteneintraege', tank, { fuellstandStunden: { [motor]: 104 } });
  const zaehler = await idVon(
    tuer.zaehlerAnlegen(id, motor, 'stunden', { bezeichnung: 'Stunden' }),
  );
  gelungen(await tuer.zaehlerStandEintragen(zaehler, { wert: '104' }));
  // The deadline depends on the counter and, when created below, on the engine. Both references
  // must lead to the new copies later.
  const wartung = {
    bezeichnung: 'Ölwechsel',
    kategorie: 'wartung',
    zaehlerId: zaehler,
    zaehlerWert: '100',
  };
  const frist = await idVon(tuer.fristAnlegen(id, motor, wartung));
  // The workshop travels with the work done there, but its contact person must not.
  const werkstatt = {
    bezeichnung: 'Werft Nord',
    art: 'werkstatt',
    ort: 'Kiel',
    ansprechpartner: 'Frau Geheim',
  };
  const adresseId = await idVon(tuer.adresseAnlegen(werkstatt));
  const arbeit = {
    bezeichnung: 'Impeller',
    auswirkung: 'keine',
    ausfuehrung: 'werkstatt',
    adresseId,
  };
  const vorgang = await idVon(tuer.vorgangAnlegen(id, motor, 'arbeit', arbeit));
  const beleg = { quelle: 'datei', art: 'beleg' };
  // The camera notes hold the place where the photo was taken, and `BREITE` is a part of them that
  // can be searched for.
  const anleitung = new File(['GIF89a Anleitung', kameranotizen()], 'a.jpg');
  // This receipt belongs to a piece of work and goes along. The next one hangs on a cost, which is
  // the business of the owner before, and stays behind.
  await idVon(tuer.dokumentAnlegen(id, null, { ...beleg, datei: anleitung }, vorgang));
  const posten = {
    gruppe: 'variabel',
    bezeichnung: 'Liegeplatz',
    betrag: '80',
    datum: '2026-05-01',
  };
  const kosten = await idVon(tuer.kostenAnlegen(id, posten));
  await idVon(
    tuer.dokumentAnlegen(
      id,
      null,
      { ...beleg, datei: new File(['Geheim'], 'geheim.pdf') },
      null,
      kosten,
    ),
  );
  gelungen(await tuer.fahrzeugAbgeben(id, ABGABE));
  return { id, motor, tank, zaehler, frist, vorgang, adresseId, zugfahrzeug };
}

async function mitGast(tuer: Daten, tabelle: 'komponenteneintraege', id: string, werte: object) {
  // Rewrites the newest entry directly in the store under its old id. So it gains the name of a
  // guest and the marks of a locked entry without adding a step to the history.
  const eintrag = neuester(await tuer.speicher.wo(tabelle, 'komponenteId', id));
  if (!eintrag) throw new Error('no entry');
  const neu = {
    ...{ ...eintrag, werte: { ...eintrag.werte, ...werte }, gast: { name: 'Ben Geheim' } },
    ...VERSCHLOSSEN,
  };
  await tuer.speicher.speichern(tabelle, neu as typeof eintrag);
}

async function datei(tuer: Daten, id: string, schluessel = '') {
  return gelungen(await tuer.uebergabeErzeugen(id, { schluessel }));
}

test('the new owner gets the whole technical history and nothing of the owner before', async () => {
  const alt = neueTuer();
  const boot = await verkauftesBoot(alt);
  const uebergabe = await datei(alt, boot.id, 'x');
  // Engine and tank are the two components, and of two receipts only one counts. The file name
  // carries the day of the hand-over, not today's, and spells „Möwe“ without the umlaut.
  expect(uebergabe).toMatchObject({
    name: 'Drovalin-Uebergabe_Moewe_2026-06-01.dvuebergabe',
    zahlen: { komponenten: 2, zaehler: 1, fristen: 1, vorgaenge: 1, dokumente: 1 },
    dateien: 1,
    verschluesselt: true,
  });

  const neu = neueTuer();
  // The new owner has another data space, and the vehicle must end up in that one and not keep the
  // old one.
  neu.datenraumId = 'dr-2';
  // A missing keyword has a code of its own, and the same bytes can be read right afterwards with
  // the keyword.
  await expect(neu.uebergabeLesen(uebergabe.bytes)).rejects.toMatchObject({
    code: 'schluessel_noetig',
  });
  const gelesen = await neu.uebergabeLesen(uebergabe.bytes, 'x');
  const text = JSON.stringify(gelesen.kopf);
  // Ignoring case, the search also catches the field name `geheim` that a locked entry carries,
  // not just the values.
  expect(text).not.toMatch(/geheim/i);
  expect(text).not.toMatch(/unversiegelt/);
  expect(text).not.toContain(boot.zugfahrzeug);
  // Nothing here has the identifier DE-1 yet, so there is neither a warning about it nor an
  // earlier take-over to report.
  expect(await neu.uebergabeVorschau(gelesen)).toMatchObject({
    bezeichnung: 'Möwe',
    grund: 'verkauft',
    schonUebernommen: null,
    kennungText: null,
    art: { id: 'segelboot-monohull', angepasst: false },
  });

  const { id, artAngepasst } = gelungen(await neu.uebergabeEinspielen(gelesen));
  expect(artAngepasst).toBeNull();
  const geladen = await neu.fahrzeugLaden(id);
  expect(geladen?.fahrzeug).toMatchObject({
    datenraumId: 'dr-2',
    uebernommen: { abgabeDatum: '2026-06-01', grund: 'verkauft' },
  });
  // The hand-over recorded by the owner before turns into `uebernommen`. If `abgabe` came along
  // too, the vehicle would count as given away at its new owner.
  expect(geladen?.fahrzeug).not.toHaveProperty('abgabe');
  expect(geladen?.verlauf).toHaveLength(2);
  const teile = await neu.komponentenListe(id);
  // Parts are looked up by name, since their ids are new in this store. The next line makes sure
  // of that.
  const motor = teile.find((teil) => nameVon(teil) === 'Motor')?.komponente.id ?? '';
  const tank = teile.find((teil) => nameVon(teil) === 'Diesel');
  expect(motor).not.toBe(boot.motor);
  // The consumption per hour counts from the hours of this very engine.
  expect(tank?.aktuell.werte['fuellstandStunden']).toEqual({ [motor]: 104 });
  expect(await neu.zaehlerListe(id)).toMatchObject([{ komponenteId: motor, stand: { wert: 104 } }]);
  expect(await neu.fristenListe(id)).toMatchObject([{ zaehler: { bezeichnung: 'Stunden' } }]);
  const [vorgang] = await neu.vorgaengeListe(id);
  const [werkstatt] = await neu.adressenListe();
  // The address got a new id too, and the piece of work has to point to it.
  expect(vorgang?.aktuell.werte.adresseId).toBe(werkstatt?.objekt.id);
  expect(werkstatt?.aktuell.werte).toMatchObject({ bezeichnung: 'Werft Nord' });
  const [dokument, ...weitere] = await neu.dokumenteListe(id);
  expect(weitere).toEqual([]);
  // A missing file gives an empty text, so the match below fails plainly instead of the helper
  // throwing.
  const inhaltVon = async (tuer: Daten, dokumentId = '') =>
    new Blob([(await tuer.dateiHolen(dokumentId))?.inhalt ?? '']).text();
  const inhalt = await inhaltVon(neu, dokument?.dokument.id);
  expect(inhalt).toMatch(/^GIF89a Anleitung/);
  // Where a photo was taken is told to nobody else, and the owner before keeps it.
  expect(inhalt).not.toContain(BREITE);
  // Only the copy in the file loses the place. The document in the old store still has it.
  const [eigenes] = await alt.dokumenteFuerVorgang(boot.vorgang);
  expect(await inhaltVon(alt, eigenes?.dokument.id)).toContain(BREITE);
});

test('kilometres by GPS name no trip to the new owner, nor do those in the file of an older version', async () => {
  const alt = neueTuer();
  const reise = { fahrzeugArt: 'auto', bezeichnung: 'Beim Anwalt' };
  const { id, fahrzeugId } = await laufendeReise(alt, reise);
  const tacho = { bezeichnung: 'Tacho' };
  const zaehler = await idVon(alt.zaehlerAnlegen(fahrzeugId, null, 'strecke', tacho));
  // Quotation marks in a note typed by hand are no sign of a trip name. This text has to arrive
  // unchanged, while the note written by the GPS take-over loses the trip.
  const getippt = 'Im Autohaus in „Kiel“ abgelesen';
  gelungen(await alt.zaehlerStandEintragen(zaehler, { wert: 1000, notiz: getippt }));
  await alt.gpsSpurSpeichern(id, { ...spurNeu(), km: 40, punkte: 7 });
  gelungen(await alt.gpsStreckeUebernehmen(id));
  gelungen(await alt.fahrzeugAbgeben(fahrzeugId, { ...ABGABE, datum: alt.heute() }));
  const eigener = await alt.neuesterStand(zaehler);
  // Shows that the trip really is named in the old store. Without this, its absence from the file
  // would prove nothing.
  expect(eigener?.notiz).toContain('Anwalt');

  const neu = neueTuer();
  const gelesen = await neu.uebergabeLesen((await datei(alt, fahrzeugId)).bytes);
  expect(JSON.stringify(gelesen.kopf)).not.toContain('Anwalt');
  const staende = gelesen.kopf.tabellen['zaehlerstaende'] ?? [];
  // Puts the reading with the trip name back into the header, as a file from a version that did
  // not remove it would have it. So the reading side has to remove the name as well.
  Object.assign(staende.find((stand) => stand.id === eigener?.id) ?? {}, eigener);
  const auto = gelungen(await neu.uebergabeEinspielen(gelesen));
  const [uebernommener] = await neu.zaehlerListe(auto.id);
  const dort = await neu.zaehlerstaende(uebernommener?.zaehler.id ?? '');
  expect(dort.map(({ notiz }) => notiz)).toEqual([
    getippt,
    'GPS-Strecke 40 km (Luftlinie von Punkt zu Punkt, 7 Punkte)',
  ]);
});

test('on the same device a second vehicle comes only with consent, and lives a life of its own', async () => {
  const tuer = neueTuer();
  const boot = await verkauftesBoot(tuer);
  const gelesen = await tuer.uebergabeLesen((await datei(tuer, boot.id)).bytes);
  // The boat given away still counts when identifiers are compared, so the take-over stops and
  // names it until consent is given.
  expect(await tuer.uebergabeEinspielen(gelesen)).toMatchObject({
    doppelt: [{ id: boot.id }],
    fehler: {
      allgemein:
        'Es gibt schon ein Fahrzeug mit der Kennung „DE-1“: „Möwe“ (abgegeben am 01.06.2026).',
    },
  });

  // Two windows at once: one creates it, the other hears of it.
  const antworten = await Promise.all([
    tuer.uebergabeEinspielen(gelesen, { trotzdem: true }),
    tuer.uebergabeEinspielen(gelesen, { trotzdem: true }),
  ]);
  // `trotzdem` accepts a vehicle with the same identifier, but not the same hand-over a second
  // time. The second call waits for the first and then finds its vehicle.
  expect(antworten).toMatchObject([
    { ok: true },
    {
      schonDa: true,
      fehler: { allgemein: expect.stringContaining('schon übernommen (am 15.06.2026') },
    },
  ]);
  const { id } = gelungen(antworten[0]);
  const [zaehler] = await tuer.zaehlerListe(id);
  gelungen(await tuer.zaehlerStandEintragen(zaehler?.zaehler.id ?? '', { wert: '200' }));
  // The new reading of 200 went to the counter of the copy, and the old counter still stands at
  // 104.
  expect((await tuer.neuesterStand(boot.zaehler))?.wert).toBe(104);
  // The workshop is the one that is there already.
  expect(await tuer.adressenListe()).toHaveLength(1);

  expect(await tuer.uebergabeVorschau(gelesen)).toMatchObject({ schonUebernommen: { id } });
  gelungen(await tuer.uebergabeEinspielen(gelesen, { nochmal: true }));
  // The three are the car and the two copies. The boat given away is not in this list.
  expect(await tuer.fahrzeugListe()).toHaveLength(3);
});

test('a file cannot reach into what the reader has already', async () => {
  const tuer = neueTuer();
  const boot = await verkauftesBoot(tuer);
  const gelesen = await tuer.uebergabeLesen((await datei(tuer, boot.id)).bytes);
  const eigenes = await angelegt(tuer, 'auto', 'Eigenes');
  // The reader's own counter, without any reading, which the planted records below aim at.
  const km = await idVon(tuer.zaehlerAnlegen(eigenes, null, 'strecke', { bezeichnung: 'km' }));
  const tabellen = gelesen.kopf.tabellen as unknown as Record<string, object[]>;
  const eintrag = { nr: 99, werte: { bezeichnung: 'Fremd' }, erstelltAm: '2026-01-01' };
  // The planted entry carries the id of the reader's own car. With number 99 it would become the
  // newest and rename that car if it were stored.
  tabellen['eintraege']?.push({ id: 'en-1', fahrzeugId: eigenes, ...eintrag });
  tabellen['zaehlerstaende']?.push({
    id: 'zs-1',
    zaehlerId: km,
    nr: 99,
    wert: 1,
    datum: '2026-01-01',
  });
  tabellen['verlaeufe']?.push({ id: 'vl-1', objektTyp: 'zaehler', objektId: km, ...eintrag });
  const fremdes = { geliehen: { freigabeId: 'f-1' }, ...VERSCHLOSSEN };
  // Marks the vehicle in the file as borrowed and as locked. Neither state may be taken over, as
  // the last steps of this test show.
  Object.assign(tabellen['fahrzeuge']?.[0] ?? {}, fremdes);
  // The planted records no longer fit the counts in the header. Without counts the file gets past
  // that check, and the take-over itself has to keep them out.
  Object.assign(gelesen.kopf, { zaehlung: {} });

  const { id } = gelungen(await tuer.uebergabeEinspielen(gelesen, { trotzdem: true }));
  // No reading arrived at the counter: neither the planted reading nor the planted history entry
  // was stored.
  expect(await tuer.zaehlerListe(eigenes)).toMatchObject([{ bezeichnung: 'km', stand: null }]);
  expect((await tuer.fahrzeugNamen()).get(eigenes)?.name).toBe('Eigenes');
  // The synchronisation would ask for ever for a keyword that nobody here can know.
  expect(await tuer.speicher.holen('fahrzeuge', id)).not.toHaveProperty('geheim');
  // A borrowed vehicle would refuse it.
  gelungen(await tuer.fahrzeugAendern(id, { bezeichnung: 'Meine Möwe' }));
});

test('a file without any entry of its vehicle creates nothing', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  gelungen(await tuer.fahrzeugAbgeben(id, ABGABE));
  const gelesen = await tuer.uebergabeLesen((await datei(tuer, id)).bytes);
  // The vehicle record stays in the file, but no entry gives it a name or values. The counts are
  // emptied too, so that they are not the reason for the refusal.
  Object.assign(gelesen.kopf.tabellen, { eintraege: [] });
  Object.assign(gelesen.kopf, { zaehlung: {} });
  await expect(tuer.uebergabeEinspielen(gelesen)).rejects.toThrow('Die Datei ist beschädigt.');
  // Counts the records in the store itself, where the one given away is included. One means that
  // no second vehicle was begun.
  expect(await tuer.speicher.anzahl('fahrzeuge')).toBe(1);
});

test('an entry without values is skipped and keeps no page from showing the vehicle', async () => {
  const tuer = neueTuer();
  const boot = await verkauftesBoot(tuer);
  const gelesen = await tuer.uebergabeLesen((await datei(tuer, boot.id)).bytes);
  const saetze = gelesen.kopf.tabellen as unknown as Record<string, object[]>;
  // With number 99 this entry would be the newest of the engine, and whatever reads the current
  // values would find none.
  saetze['komponenteneintraege']?.push({ id: 'ke-1', komponenteId: boot.motor, nr: 99 });
  Object.assign(gelesen.kopf, { zaehlung: {} });
  const { id } = gelungen(await tuer.uebergabeEinspielen(gelesen, { trotzdem: true }));
  // The engine still has its name, because its real entry has remained the newest.
  expect((await tuer.komponentenListe(id)).map(nameVon)).toContain('Motor');
  expect(await tuer.zaehlerListe(id)).toMatchObject([{ besitzer: 'Motor' }]);
  // The deadlines of all vehicles stand on one page.
  expect((await tuer.fristenUebersicht())[id]).toBeDefined();
});

test('a kind that is missing here gives way to the nearest one above it', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  gelungen(await tuer.fahrzeugAbgeben(id, ABGABE));
  const gelesen = await tuer.uebergabeLesen((await datei(tuer, id)).bytes);
  const fahrzeug = gelesen.kopf['fahrzeug'] as Record<string, unknown>;
  // `artPfad` leads from the kind itself up to the most general one. „fa-1“ is unknown here, so
  // the search goes on to „auto“.
  const eigene = { art: 'fa-1', artName: 'Oldtimer', artPfad: ['fa-1', 'auto', 'land', 'alle'] };
  const saetze = gelesen.kopf.tabellen as unknown as Record<string, object[]>;
  for (const tabelle of ['fahrzeuge', 'eintraege'])
    Object.assign(saetze[tabelle]?.[0] ?? {}, { art: 'fa-1' });
  // Without „auto“ only „land“ and „alle“ are left above the missing kind. These are not accepted
  // as a replacement, so the file is refused and the kind is named.
  Object.assign(fahrzeug, eigene, { artPfad: ['fa-1', 'land', 'alle'] });
  expect(await tuer.uebergabeVorschau(gelesen)).toMatchObject({ art: null, artFehlt: true });
  expect(await tuer.uebergabeEinspielen(gelesen)).toMatchObject({
    fehler: {
      allgemein: expect.stringContaining('Die Fahrzeugart „Oldtimer“ gibt es hier nicht.'),
    },
  });
  Object.assign(fahrzeug, eigene);
  const neu = gelungen(await tuer.uebergabeEinspielen(gelesen));
  // The replacement is reported by name, and both the vehicle and its entry carry the kind that
  // exists here.
  expect(neu.artAngepasst).toBe('Auto');
  expect(await tuer.fahrzeugLaden(neu.id)).toMatchObject({
    fahrzeug: { art: 'auto' },
    aktuell: { art: 'auto' },
  });
  // As the refusal has advised.
  const art = await idVon(tuer.fahrzeugartAnlegen({ name: 'Oldtimer', eltern: 'land' }));
  // Runs after the test even if it fails, and reads the kinds from an empty instance, so that
  // „Oldtimer“ does not remain for the tests that follow.
  onTestFinished(() => neueTuer().fahrzeugartenLesen());
  // This is the path refused above. Now a kind called „Oldtimer“ exists here under an id of its
  // own, and the vehicle gets that id instead of „fa-1“.
  Object.assign(fahrzeug, eigene, { artPfad: ['fa-1', 'land', 'alle'] });
  const nochmal = gelungen(await tuer.uebergabeEinspielen(gelesen, { nochmal: true }));
  expect(await tuer.fahrzeugLaden(nochmal.id)).toMatchObject({ fahrzeug: { art } });
});

/**
 * A header that passes as it stands. Its database version 16 is accepted, while the cases below
 * are refused from 17 on.
 */
const GUT = {
  uebergabe: true,
  format: 1,
  dbVersion: 16,
  fahrzeug: { art: 'auto', uebergabeId: 'fz-1|2026-06-01|' },
  tabellen: { fahrzeuge: [{ id: 'fz-1' }], komponenten: [{ id: 'ko-1' }] },
  zaehlung: { komponenten: 1 },
};

// „personen“ is a table that a backup may have, but a hand-over may not. The version in brackets
// appears only where the header names one, as in the case with 3.0.
test.each<[Kopf, string, string]>([
  [{ uebergabe: undefined }, 'keine-uebergabe', 'Eine Sicherung gehört unter Einstellungen'],
  [
    { format: 2 },
    'neuer',
    'Diese Übergabedatei stammt aus einer neueren Version von Drovalin. Bitte',
  ],
  [{ format: 'x' }, 'format', 'Das ist keine Drovalin-Übergabedatei.'],
  [
    { dbVersion: 17, app: '3.0' },
    'neuer',
    'von Drovalin (3.0). Bitte zuerst die App aktualisieren.',
  ],
  [{ fahrzeug: { art: 'auto' } }, 'beschaedigt', 'Die Datei ist beschädigt.'],
  [
    { tabellen: { personen: [] } },
    'beschaedigt',
    'Die Übergabedatei enthält etwas Unbekanntes (personen).',
  ],
  [{ zaehlung: { komponenten: 3 } }, 'beschaedigt', 'Die Anzahl der Einträge stimmt nicht.'],
  [{ tabellen: {}, zaehlung: {} }, 'beschaedigt', 'Es muss genau ein Fahrzeug enthalten sein.'],
  [{ tabellen: { fahrzeuge: [{ id: 'a' }, { id: 'b' }] } }, 'beschaedigt', 'genau ein Fahrzeug'],
])('a hand-over with %j is refused', (aenderung, code, meldung) => {
  const dateien = { anzahl: 0, bytes: 0, datei: () => undefined };
  const pruefen = (mehr: Kopf) => uebergabePruefen({ kopf: { ...GUT, ...mehr }, dateien });
  // The unchanged header has to pass first, so that a refusal in the next step can only come from
  // the change.
  expect(() => pruefen({})).not.toThrow();
  expect(() => pruefen(aenderung)).toThrow(
    expect.objectContaining({ code, message: expect.stringContaining(meldung) }),
  );
});
