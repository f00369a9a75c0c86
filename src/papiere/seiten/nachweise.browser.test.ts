/*
 * Checks the proof pages in a real browser, from the stored data through the drawn page and back.
 * Before each test a fresh set of pages and data is built with one person and one kind, held in
 * tuer, anna and pass; the tests add proofs through the same interface the pages use, or write to
 * tuer.speicher directly where they need a state that the forms do not produce, such as sealed,
 * incomplete or damaged entries. They then open an address and compare the visible German texts,
 * so a change of wording in the pages has to be followed here.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import {
  finde,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
  wurzel,
} from '../../anwendung/beispiele/seiten.ts';
import { angelegt, idVon, neuePerson } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { neuerVerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { DATEI_NOCH_NICHT_DA } from '../../kern/seiten/dateien/dateiOeffnen.ts';

const SCAN = new File(['Bild'], 'pass.png', { type: 'image/png' });

let tuer: Daten;
let anna: string;
let pass: string;

// The kind taken over here counts in the later tests: it is the ninth in the test of the
// suggestions, and the one hidden or given other rows elsewhere.
beforeEach(async () => {
  tuer = neueSeiten();
  anna = await neuePerson(tuer, 'Anna');
  pass = await idVon(tuer.nachweisartAusVorschlag('DE_PAUSWG_PERSONALAUSWEIS'));
});

/**
 * Reads tuer, anna and pass when it is called, not when it is defined, so it uses what beforeEach
 * has set for the running test.
 */
const ausweis = (roh: Record<string, unknown>) =>
  idVon(tuer.nachweisAnlegen('person', anna, pass, roh));

/**
 * Saves the open form and returns the messages on the page it leads to. The hash must differ from
 * `ziel` beforehand, otherwise the poll succeeds at once and proves nothing about the saving.
 */
async function speichern(ziel: string): Promise<string[]> {
  knopf('Speichern').click();
  await expect.poll(() => location.hash).toBe(ziel);
  await oeffnen(ziel);
  return texte('.meldung');
}

// The expected texts hold for 15 June 2026 as today. An end on that same day still has 0 days left
// and is not expired; the day before counts as expired for 1 day. 16 July is 31 days away and
// already outside the warning, so the list of persons shows no chip, and texte('.chip')[0] is
// undefined. A missing date is named on the proof's page but not in the list.
test.each([
  ['2026-06-15', 'Läuft bald ab  noch 0 Tage', '1 Nachweis läuft bald ab'],
  ['2026-06-14', 'Abgelaufen  seit 1 Tag', '1 Nachweis abgelaufen'],
  ['2026-07-16', 'Gültig  noch 31 Tage', undefined],
  ['', 'Datum fehlt  ', undefined],
])(
  'a proof that ends on „%s“ says so on its page and in the list',
  async (gueltigBis, kopf, hinweis) => {
    await oeffnen(`#/nachweis/${await ausweis({ gueltigBis })}`);
    expect(texte('.gueltigkeit')).toEqual([kopf]);
    await oeffnen('#/personen');
    expect(texte('.chip')[0]).toBe(hinweis);
  },
);

test('every change form that is saved untouched changes nothing', async () => {
  const boot = await angelegt(tuer, 'motorboot', 'Möwe');
  const schein = await idVon(tuer.nachweisartAusVorschlag('DE_FZV_ZB_I'));
  // A date, a decimal number with a comma and a file: values that could come back from their form
  // fields in another shape and then pass for a change.
  const nachweis = await idVon(
    tuer.nachweisAnlegen('fahrzeug', boot, schein, { z2: '2020-01-02', z7: '1,5', datei: SCAN }),
  );
  const tier = await idVon(tuer.tierAnlegen({ bezeichnung: 'Bello', tierart: 'Hund' }));
  const dokument = await idVon(
    tuer.dokumentAnlegen(boot, null, { quelle: 'datei', art: 'foto', datei: SCAN }),
  );
  const anforderung = await idVon(
    tuer.anforderungAnlegen(boot, { bezeichnung: 'Ausweis', artIds: [pass] }),
  );
  // Hidden only after the requirement names it. The requirement's form must keep a kind that is no
  // longer offered for new proofs, or saving it untouched would drop the kind.
  await tuer.nachweisartAendern(pass, { bezeichnung: 'Ausweis', ausgeblendet: 'ja' });
  // Saving leads back to the object's own page unless a second address is given. Only the
  // requirement needs one, because its form returns to the vehicle.
  for (const [seite, danach = seite] of [
    [`#/person/${anna}`],
    [`#/tier/${tier}`],
    [`#/nachweisart/${schein}`],
    [`#/nachweis/${nachweis}`],
    [`#/dokument/${dokument}`],
    [`#/anforderung/${anforderung}`, `#/fahrzeug/${boot}`],
  ] as const) {
    await oeffnen(`${seite}/aendern`);
    expect(await speichern(danach), seite).toEqual(['Es gab keine Änderung.']);
  }
});

// Both kinds have a row z1, so without clearing, „Berg“ would show up under the other kind's
// label. The number is common to the kinds and has to survive the switch.
test('what was typed into the rows of one kind does not turn up in those of the next', async () => {
  await tuer.nachweisartAusVorschlag('DE_SPFV_SBF');
  await oeffnen(`#/person/${anna}/nachweis/neu`);
  await userEvent.selectOptions(page.getByLabelText('Art des Nachweises'), 'Personalausweis');
  finde('[name=nummer]').value = 'L1';
  finde('[name=z1]').value = 'Berg';
  await userEvent.selectOptions(page.getByLabelText('Art des Nachweises'), 'Sportbootführerschein');
  expect(finde('[name=z1]').value).toBe('');
  expect(finde('[name=nummer]').value).toBe('L1');
});

test('the end of a proof is asked for once, also where its kind had a row for it before', async () => {
  // The kind first has no end of its own, only a row z1 that happens to be labelled „Gültig bis“.
  // Once hatAblauf is switched on below, gueltigBis would ask for the same date a second time.
  const felder = [{ key: 'z1', label: 'Gültig bis', typ: 'datum' }];
  const art = { bezeichnung: 'Notfallpass', gehoertZu: 'person', felder };
  const artId = await idVon(tuer.nachweisartAnlegen(art));
  const id = await idVon(tuer.nachweisAnlegen('person', anna, artId, { z1: '2020-04-11' }));
  await tuer.nachweisartAendern(artId, { ...art, hatAblauf: 'ja' });
  await oeffnen(`#/nachweisart/${artId}`);
  expect(texte('li').filter((text) => text === 'Gültig bis')).toHaveLength(1);
  // Returns the names of the inputs whose label reads „Gültig bis“. The name tells which of the
  // two fields was kept, which the label alone cannot show.
  const gefragt = () =>
    [...wurzel.querySelectorAll('label')]
      .filter(({ textContent }) => textContent === 'Gültig bis')
      .map((label) => (label.control as HTMLInputElement).name);
  await oeffnen(`#/nachweis/${id}`);
  expect(wurzel.textContent).toContain(
    'Noch nicht angegeben: Nummer, Aussteller, Ausgestellt am, Klassen oder Stufen, Notiz',
  );
  await oeffnen(`#/nachweis/${id}/aendern`);
  // The old proof has its date in z1, so that row stays and gueltigBis gives way. The new proof at
  // the end has no value yet and is asked for gueltigBis instead.
  expect(gefragt()).toEqual(['z1']);
  expect(await speichern(`#/nachweis/${id}`)).toEqual(['Es gab keine Änderung.']);
  await oeffnen(`#/person/${anna}/nachweis/neu`);
  await userEvent.selectOptions(finde('select'), artId);
  expect(gefragt()).toEqual(['gueltigBis']);
});

test('no page says that a scan stays on the device once a keyword is set', async () => {
  const id = await ausweis({ datei: SCAN });
  // Opens three pages and notes for each whether it promises that the scan stays here. The form
  // for a new proof shows its file field only after a kind is chosen, hence the selection.
  const versprechen = async () => {
    const gesagt = [];
    for (const adresse of [
      `#/nachweis/${id}`,
      '#/einstellungen/speicher',
      `#/person/${anna}/nachweis/neu`,
    ]) {
      await oeffnen(adresse);
      if (wurzel.querySelector('select')) await userEvent.selectOptions(finde('select'), pass);
      gesagt.push(wurzel.textContent.includes('nur auf diesem Gerät.'));
    }
    return gesagt;
  };
  expect(await versprechen()).toEqual([true, true, true]);
  // Signed out, and in again without it: what was here has travelled.
  await tuer.einstellungSchreiben({ id: 'wortpruefung', pruefung: 'v1.abc' });
  expect(await versprechen()).toEqual([false, false, false]);
  // Now the other sign of a keyword alone: the stored check entry is gone, but the device record
  // still holds a word. Either of the two must be enough to withdraw the promise.
  await tuer.speicher.mehrereLoeschen([{ tabelle: 'einstellungen', id: 'wortpruefung' }]);
  vi.spyOn(tuer, 'rcGeraet').mockResolvedValue({ id: 'geraet', geheimWort: 'Ankerplatz7' });
  expect(await versprechen()).toEqual([false, false, false]);
});

test('what is sealed here is not called missing, and a scan on another device not kept here', async () => {
  const id = await ausweis({ datei: SCAN, gueltigBis: '2030-01-01' });
  const scan = await tuer.nachweisDateiHolen(id);
  // Keeps the record of the scan but empties its content, as on a device that knows of the file
  // without having it.
  if (scan) await tuer.speicher.speichern('nachweisdateien', { ...scan, inhalt: null });
  for (const [typ, objekt] of [
    ['nachweis', id],
    ['person', anna],
  ] as const) {
    // Seals the whole history, so that no readable entry is left to draw on. The cast lets the
    // extra field past the type check.
    for (const eintrag of await tuer.verlaufVon(typ, objekt)) {
      await tuer.speicher.speichern('verlaeufe', { ...eintrag, geheim: 'v1.abc' } as never);
    }
    await oeffnen(`#/${typ}/${objekt}`);
    expect(wurzel.textContent).toContain('Weitere Angaben sind verschlüsselt.');
    // Only the proof's page has a block for the scan; the person's page must not mention it.
    expect(wurzel.textContent.includes('erst mit dem Schlüsselwort hierher')).toBe(
      typ === 'nachweis',
    );
    expect(wurzel.textContent).not.toMatch(
      /Noch keine (weiteren )?Angaben|Noch nicht angegeben|Bleibt nur auf diesem Gerät/,
    );
  }
});

test('a proof that arrived before its owner and its scan says so and can be changed', async () => {
  const id = await ausweis({ datei: SCAN });
  const scan = await tuer.nachweisDateiHolen(id);
  if (scan) await tuer.speicher.speichern('nachweisdateien', { ...scan, inhalt: null });
  // Removes only the person. The proof still points to anna by its identifier, which now leads
  // nowhere, and the form must open and save all the same.
  await tuer.speicher.mehrereLoeschen([{ tabelle: 'personen', id: anna }]);
  await oeffnen(`#/nachweis/${id}/aendern`);
  finde('[name=nummer]').value = 'L2';
  await speichern(`#/nachweis/${id}`);
  expect(texte('main p')).toEqual(
    expect.arrayContaining([
      'Zu wem dieser Nachweis gehört, ist auf diesem Gerät noch nicht bekannt.',
      DATEI_NOCH_NICHT_DA,
    ]),
  );
  // Without an owner there is no page of theirs to go back to, so the back link falls to the list
  // of persons.
  expect(finde('.leiste a').getAttribute('href')).toBe('#/personen');
});

test('all suggestions of a group are taken over once, however often the buttons are tapped', async () => {
  await oeffnen('#/nachweisarten/vorschlaege');
  // The taps follow each other without waiting, so the second and third start while the first is
  // still creating kinds. The eight of the group and the one from beforeEach make nine; a higher
  // number would mean that a suggestion was taken twice.
  for (const text of ['Alle 8 übernehmen', 'Alle 8 übernehmen', 'Übernehmen']) knopf(text).click();
  await expect.poll(() => texte('.uebernommen').length).toBe(9);
  expect(await tuer.nachweisartenListe()).toHaveLength(9);
});

test('a borrowed vehicle shows the papers of its owner, read only and without their note', async () => {
  const id = await angelegt(tuer, 'motorboot', 'Möwe');
  const geliehen = { freigabeId: 'fr-1', rechte: 'mitnutzen' };
  // Written over the vehicle just created, under the same id, to turn it into a borrowed one.
  await tuer.speicher.speichern('fahrzeuge', {
    id,
    art: 'motorboot',
    datenraumId: 'dr-1',
    erstelltAm: '',
    geliehen,
  });
  // The owner's papers as they lie on the borrower's device. The paper carries a note and an end
  // before 15 June 2026, and the transfer is marked incomplete.
  await tuer.einstellungSchreiben({
    id: `leihpapiere-${id}`,
    am: '2026-06-01T08:00:00Z',
    vollstaendig: false,
    papiere: [
      {
        art: { bezeichnung: 'Police', hatAblauf: true },
        werte: { gueltigBis: '2026-06-01', notiz: 'Privat' },
        datei: { name: 'police.pdf', mime: 'application/pdf', groesse: 1 },
      },
    ],
  });
  await oeffnen(`#/fahrzeug/${id}`);
  // The list must match in full, so the note „Privat“ would fail it as an extra row. „Gültig
  // bis01.06.2026“ has no space because label and value are separate elements whose texts are read
  // in one go.
  expect(texte('[aria-label=Nachweise] :is(.hinweis p, summary, dl > div)')).toEqual([
    'Fahrzeug-Papiere vom Besitzer übertragen am 01.06.2026.',
    'Nicht vollständig: Auf dem Gerät des Besitzers fehlt ein Scan oder sein Schlüsselwort.',
    'Police vom Besitzer, gültig bis 01.06.2026 Abgelaufen',
    'Gültig bis01.06.2026',
  ]);
  knopf('Scan öffnen').click();
  await expect.poll(() => texte('.datei-meldung')).toEqual([DATEI_NOCH_NICHT_DA]);
  await oeffnen('#/fahrzeuge');
  expect(texte('.chip')).toEqual(['1 Nachweis abgelaufen']);
});

test('who lacks the keyword for the owner’s papers can go on without it', async () => {
  const id = await angelegt(tuer, 'motorboot', 'Möwe');
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', id);
  if (!fahrzeug) throw new Error('no vehicle');
  await tuer.speicher.speichern('fahrzeuge', { ...fahrzeug, geliehen: { freigabeId: 'fr-1' } });
  await tuer.rcSchreiben({ leihPapierStatus: 'wortFehlt' });
  // The first tap meets a refusal, later ones succeed and also change the stored status, which is
  // what makes the card drop its button.
  const sichern = vi
    .spyOn(tuer, 'leihSchluesselSichern')
    .mockResolvedValueOnce({ ok: false, fehler: 'Kein Netz.' })
    .mockImplementation(async () => {
      await tuer.rcSchreiben({ leihPapierStatus: 'bereit' });
      return { ok: true, status: 'bereit' };
    });
  await oeffnen(`#/fahrzeug/${id}`);
  knopf('Ohne Schlüsselwort weiter').click();
  await expect.poll(() => wurzel.textContent).toContain('Kein Netz.');
  // That the button can be found again shows that a refusal leaves the way open for another try.
  knopf('Ohne Schlüsselwort weiter').click();
  await expect.poll(() => wurzel.textContent).not.toContain('Schlüsselwort');
  expect(sichern).toHaveBeenCalledWith({ neu: true });
});

test('a row that has become a date keeps its text through a change of the proof', async () => {
  const id = await ausweis({ z3: '1. Mai 1980, Kiel', gueltigBis: '2030-01-01' });
  // z3 was saved as free text and is now a date. A date input cannot hold „1. Mai 1980, Kiel“ and
  // stays empty, which must not be taken as a wish to delete the text. Clearing „Gültig bis“, by
  // contrast, is meant and has to arrive as null.
  const felder = [{ key: 'z3', label: 'Geboren', typ: 'datum' }];
  await tuer.nachweisartAendern(pass, { bezeichnung: 'Ausweis', hatAblauf: 'ja', felder });
  await oeffnen(`#/nachweis/${id}/aendern`);
  await page.getByLabelText('Gültig bis').clear();
  await speichern(`#/nachweis/${id}`);
  expect((await tuer.nachweisLaden(id))?.aktuell.werte).toMatchObject({
    z3: '1. Mai 1980, Kiel',
    gueltigBis: null,
  });
});

test('a paper that names its end, of a kind that has none, leads to where that is said', async () => {
  // The kind says that its proofs do not expire, while one of its rows names an end. The proof's
  // page has to point out the contradiction and link to the form of the kind, where it can be
  // settled.
  const felder = [{ key: 'z9', label: 'Gültig bis', typ: 'datum' }];
  await tuer.nachweisartAendern(pass, { bezeichnung: 'Bootsschein', hatAblauf: 'nein', felder });
  await oeffnen(`#/nachweis/${await ausweis({ z9: '2026-04-11' })}`);
  expect(wurzel.textContent).toContain('Hier steht „Gültig bis 11.04.2026“');
  expect(finde<HTMLAnchorElement>('.hinweis a').hash).toBe(`#/nachweisart/${pass}/aendern`);
});

test('damaged entries from a file disable no page, and a change goes on after them', async () => {
  const id = await ausweis({ nummer: 'L01' });
  // One field is null, the other has a key that every plain object inherits. Looked up carelessly,
  // `constructor` yields a built-in function, whose text contains „native code“; that is what the
  // check further down looks for.
  const felder = [null, { key: 'constructor', label: 'Fremd' }];
  await tuer.speicher.speichern(
    'verlaeufe',
    neuerVerlaufEintrag('nachweisart', pass, 2, { bezeichnung: 'Ausweis', felder }, null, ''),
  );
  for (const [typ, objektId] of [
    ['person', anna],
    ['nachweis', id],
    ['nachweisart', pass],
  ] as const) {
    // A third entry without any values, newer than the good ones. The pages must still find a name
    // to show.
    const ohneWerte = neuerVerlaufEintrag(typ, objektId, 3, undefined as never, null, '');
    await tuer.speicher.speichern('verlaeufe', ohneWerte);
  }
  for (const adresse of ['personen', `person/${anna}`, `nachweis/${id}`, `nachweisart/${pass}`]) {
    await oeffnen(`#/${adresse}`);
    expect(wurzel.textContent).toMatch(/Anna|Ausweis/);
    expect(wurzel.textContent).not.toContain('native code');
  }
  await tuer.personAendern(anna, { bezeichnung: 'Anne' });
  // The new entry gets number 4, after the damaged number 3, and does not reuse a number.
  expect((await tuer.personLaden(anna))?.aktuell).toMatchObject({
    nr: 4,
    werte: { bezeichnung: 'Anne' },
  });
});
