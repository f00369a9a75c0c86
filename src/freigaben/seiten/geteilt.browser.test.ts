/*
 * Tests what a borrower and a person checking the papers see of somebody else's vehicle, and how
 * the page of a borrowed vehicle begins. The fake service answers through the function `antwort`,
 * which a test replaces to change the answer, throw or note what was sent. By default it gives
 * `GETEILT`, whose records the pages must put together into a vehicle themselves. Today is 15 June
 * 2026 in the expected texts.
 */
import { beforeEach, expect, test } from 'vitest';
import {
  finde,
  gemeldet,
  knopf,
  neueSeiten,
  oeffnen,
  setze,
  texte,
  wurzel,
} from '../../anwendung/beispiele/seiten.ts';
import { angelegt, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';

type Antwort = Record<string, unknown>;

/**
 * Called anew for each request, so a test can exchange it while a page is open.
 */
let antwort: (pfad: string, inhalt: unknown) => Antwort;
let tuer: Daten;

beforeEach(async () => {
  antwort = () => GETEILT;
  tuer = neueTuer(undefined, {
    kontoAnfrage: async (url, _methode, _token, inhalt) =>
      antwort(url.replace(/^https:\/\/[^/]+|\?.*/g, ''), inhalt),
    // Four bytes, in keeping with the `groesse` of the file among the records.
    kontoBytes: async () => ({ bytes: new TextEncoder().encode('%PDF'), verschluesselt: false }),
  });
  await tuer.rcSchreiben({ kontoToken: 'zeichen', kontoEmail: 'kim@example.org' });
  neueSeiten(tuer);
});

/**
 * Wraps a record the way the service delivers it: table and id in the open, the content as JSON
 * text.
 */
const satz = (tabelle: string, inhalt: { id: string } & Antwort) => ({
  tabelle,
  id: inhalt.id,
  nutzlast: JSON.stringify(inhalt),
});
/**
 * Deadlines, documents and faults have their values in a separate history record, which points
 * back by type and id.
 */
const verlauf = (objektTyp: string, objektId: string, werte: Antwort) =>
  satz('verlaeufe', { id: `vl-${objektId}`, objektTyp, objektId, nr: 1, werte });

/**
 * A small but complete vehicle. The reading of 12000 feeds the label of the counter, and the
 * settled fault about the heating is what the suggestions have to find.
 */
const DATENSAETZE = [
  satz('fahrzeuge', { id: 'fz-1', art: 'wohnmobil' }),
  satz('eintraege', { id: 'en-1', nr: 1, werte: { bezeichnung: 'Hymer' } }),
  satz('zaehler', { id: 'za-1', art: 'strecke' }),
  satz('zaehlerstaende', {
    id: 'st-1',
    zaehlerId: 'za-1',
    datum: '2026-06-01',
    nr: 1,
    wert: 12000,
  }),
  satz('fristen', { id: 'fr-1' }),
  verlauf('frist', 'fr-1', { bezeichnung: 'HU' }),
  satz('dokumente', { id: 'do-1' }),
  verlauf('dokument', 'do-1', { bezeichnung: 'Anleitung', art: 'bedienung' }),
  satz('dateien', {
    id: 'da-1',
    dokumentId: 'do-1',
    name: 'heizung.pdf',
    mime: 'application/pdf',
    groesse: 4,
  }),
  satz('vorgaenge', { id: 'vg-1' }),
  verlauf('vorgang', 'vg-1', {
    bezeichnung: 'Heizung zündet nicht',
    art: 'stoerung',
    status: 'erledigt',
  }),
];
/**
 * A lending in use with the right to make entries, so all forms appear. Other tests change one of
 * these values to make them disappear.
 */
const GETEILT = {
  ...{ ok: true, datensaetze: DATENSAETZE, bis: '2026-06-30', rechte: 'mitnutzen' },
  ...{ phase: 'nutzung', nutzungAb: '2026-06-10', planAb: null, eigene: [], inhalt: 2 },
};

// The first sending breaks off, the second succeeds and builds the page again. Meanwhile the text
// in the fault form has to stay.
test('a borrower enters a reading in the owner’s vehicle, and keeps what else he has typed', async () => {
  await oeffnen('#/geteilt/fg-1');
  expect(texte('h1')).toEqual(['Hymer']);
  expect(texte('#gast-zaehler option')).toEqual(['Kilometerstand (zuletzt 12.000 km)']);
  // Shares the word "Heizung" with the settled fault, which is enough for it to be suggested.
  setze('#gast-stoerung', 'Heizung bleibt kalt');
  expect(wurzel.textContent).toContain('Heizung zündet nicht');
  knopf('Kilometerstand speichern').click();
  await expect
    .poll(() => texte('#gast-km-fehler'))
    .toEqual(['Bitte den Kilometerstand als Zahl eingeben.']);
  const eingetragen: unknown[] = [];
  antwort = (pfad, inhalt) => {
    // Any other path is the page asking for the vehicle again, now with the new reading among the
    // borrower's own entries.
    if (pfad !== '/geteilt/erfassen')
      return { ...GETEILT, eigene: [{ art: 'kilometer', datum: '2026-06-15', wert: 12345 }] };
    eingetragen.push(inhalt);
    // The request is noted before it breaks, like one that arrived while its answer was lost.
    if (eingetragen.length === 1) throw new TypeError('Failed to fetch');
    return { ok: true, id: 'st-2', mail: false };
  };
  setze('#gast-km', '12.345');
  knopf('Kilometerstand speichern').click();
  // A second press must wait until the first attempt is over, or it would fall into the time the
  // button is busy.
  const wartet = () => knopf('Kilometerstand speichern').hasAttribute('aria-busy');
  await expect.poll(() => eingetragen.length === 1 && !wartet()).toBe(true);
  knopf('Kilometerstand speichern').click();
  await gemeldet('Der Kilometerstand ist eingetragen.');
  // The dot is read as a thousands separator: "12.345" is sent as the number 12345.
  const stand = { zaehlerId: 'za-1', wert: 12345, datum: '2026-06-15' };
  const eintrag = { ...stand, freigabe: 'fg-1', art: 'kilometer', kennung: expect.any(String) };
  // The first one may have arrived, so it is said again and is none of its own.
  expect(eingetragen).toEqual([eintrag, eingetragen[0]]);
  expect(texte('[aria-label="Meine Einträge"] li')).toEqual([
    '15.06.2026 Kilometerstand 12.345 km',
  ]);
  // Only the form that was saved is emptied.
  expect([finde('#gast-km').value, finde('#gast-stoerung').value]).toEqual([
    '',
    'Heizung bleibt kalt',
  ]);
});

// One value differs in each case, the phase or the right. Either alone is enough to take away
// every form.
test.each([
  [{ phase: 'planung' }, 'Ab dem Verleih darfst du hier Kilometer'],
  [{ rechte: 'lesen' }, 'Du siehst hier nur, was die Person für dich freigegeben hat.'],
])('with %o a borrower only looks', async (anders, schluss) => {
  antwort = () => ({ ...GETEILT, ...anders });
  await oeffnen('#/geteilt/fg-1');
  expect(texte('main > .hinweis').at(-1)).toContain(schluss);
  expect(wurzel.querySelector('form')).toBeNull();
});

test('a lending that is over says so, and leads back', async () => {
  // The service refuses with 403, and its own sentence is expected above the general one.
  antwort = () => {
    throw Object.assign(new Error('Die Freigabe ist beendet.'), { status: 403 });
  };
  await oeffnen('#/geteilt/fg-1');
  expect(texte('main > .hinweis')).toEqual([
    'Die Freigabe ist beendet.',
    'Die Freigabe gilt nicht mehr oder wurde widerrufen.',
  ]);
});

// Takes the way by code, which needs no account, from a code that is too short to the papers and
// on to a damaged link.
test('whoever controls the papers sees them without an account, and nothing of deadlines', async () => {
  await tuer.rcSchreiben({ kontoToken: null, kontoEmail: null });
  await oeffnen('#/kontrolle');
  setze('#kontroll-code', 'abcd');
  knopf('Ansehen').click();
  await expect.poll(() => texte('.feld > .fehler:not(:empty)')).toHaveLength(1);
  setze('#kontroll-code', 'abcd-efgh');
  setze('#kontroll-dienst', 'https://dienst.example/konto');
  knopf('Ansehen').click();
  await expect.poll(() => texte('h1')).toEqual(['Hymer']);
  // The code loses its hyphen and gets capitals. Of the service address only scheme and host stay,
  // so "/konto" is gone, and the rest is encoded to fit into one part of the hash.
  expect(location.hash).toBe('#/kontrolle/ABCDEFGH/https%3A%2F%2Fdienst.example');
  // The records contain a deadline, yet no heading for deadlines may appear.
  expect(texte('h2')).toEqual(['Letztes Prüfergebnis', 'Dokumente']);
  // "%E0" alone cannot be decoded as UTF-8. The page must still open, with the code kept and the
  // service left empty.
  await oeffnen('#/kontrolle/ABCDEFGH/%E0');
  expect([finde('#kontroll-code').value, finde('#kontroll-dienst').value]).toEqual([
    'ABCDEFGH',
    '',
  ]);
});

// Today is 15.06.: an ended lending has no link, one that begins tomorrow only lets the borrower
// look, and one that begins today lets him make entries.
test.each([
  [{ beendetAm: '2026-06-10' }, 'Geliehen, Leihe beendet am 10.06.2026', null],
  [{ ab: '2026-06-16' }, 'Geliehen von Anna', 'Fahrzeug des Besitzers ansehen'],
  [{ ab: '2026-06-15' }, 'Geliehen von Anna', 'Beim Besitzer eintragen'],
])('the page of a vehicle borrowed with %o begins with its lending', async (leihe, titel, weg) => {
  const id = await angelegt(tuer, 'auto', 'Golf');
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', id);
  if (!fahrzeug) throw new Error('no vehicle');
  const geliehen = { freigabeId: 'fg-1', von: 'Anna', rechte: 'mitnutzen', ...leihe };
  // The vehicle is created as an own one and then marked in the store as borrowed, without going
  // through an invitation.
  await tuer.speicher.speichern('fahrzeuge', { ...fahrzeug, geliehen });
  await oeffnen(`#/fahrzeug/${id}`);
  const banner = finde<HTMLElement>('main > section.hinweis');
  expect(banner.querySelector('h2')?.textContent).toBe(titel);
  expect(banner.querySelector('a')?.textContent ?? null).toBe(weg);
});
