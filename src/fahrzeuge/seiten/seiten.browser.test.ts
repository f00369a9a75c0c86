/*
 * Opens the vehicle pages in a browser and compares the texts they show. The tests put vehicles in
 * through `tuer`, go to an address with `oeffnen` and read the result with `texte`. Where a record
 * is needed that the normal calls are not meant to produce, it is written straight to
 * `tuer.speicher`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { knopf, neueSeiten, oeffnen, texte, wurzel } from '../../anwendung/beispiele/seiten.ts';
import { angelegt } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';

let tuer: Daten;

beforeEach(() => {
  // Tests count kinds and expect an empty list at first, so nothing may be left from the test
  // before.
  tuer = neueSeiten();
});

const abgeben = (id: string, grund: string) =>
  tuer.fahrzeugAbgeben(id, { datum: '2026-05-01', grund, notiz: 'An Petersens' });

test('the list shows vehicles in use by name, and given-away ones folded below', async () => {
  await oeffnen('#/fahrzeuge');
  expect(texte('.leer p')[0]).toBe('Hier ist noch kein Fahrzeug.');

  // Made in the order 10, 2 and expected as 2, 10: digits in names count as numbers, while
  // comparing character by character would put 10 first.
  await angelegt(tuer, 'motorboot', 'Boot 10', { registriernummer: 'KI-7' });
  const fremdes = await angelegt(tuer, 'auto', 'Boot 2', { kennzeichen: 'HH-A 1' });
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', fremdes);
  // Stored directly, with a kind that is not known. Without a known kind no field counts as the
  // identifier, so this vehicle shows `ohne Kennung` in spite of its HH-A 1.
  if (fahrzeug) await tuer.speicher.speichern('fahrzeuge', { ...fahrzeug, art: 'fa-anderswo' });
  await abgeben(await angelegt(tuer, 'auto', 'Kombi'), 'sonstiges');
  await oeffnen('#/fahrzeuge');
  expect(texte('main > ul a')).toEqual([
    'Boot 2 Art unbekannt ohne Kennung',
    'Boot 10 Motorboot KI-7',
  ]);
  expect(texte('details > *')).toEqual([
    'Abgegebene Fahrzeuge (1)',
    'Kombi Auto · abgegeben am 01.05.2026 ohne Kennung',
  ]);
});

test('two vehicles that look alike say when they were made, in every list of vehicles', async () => {
  await angelegt(tuer, 'auto', 'Golf');
  // The plate sets this one apart, so it stays plain `Auto`; the first and third share name, kind
  // and empty identifier.
  await angelegt(tuer, 'auto', 'Golf', { kennzeichen: 'KI-A 1' });
  await angelegt(tuer, 'auto', 'Golf');
  for (const liste of ['fahrzeuge', 'werkstatt', 'schadensbericht', 'kosten']) {
    await oeffnen(`#/${liste}`);
    // Sorting puts the plain `Auto` first, since the other two texts begin with it. They show the
    // time because the day alone would be the same for both.
    expect(texte('.fahrzeug-art').sort(), liste).toEqual([
      'Auto',
      expect.stringMatching(/^Auto · angelegt am [\d.]+, \d\d:\d\d$/),
      expect.stringMatching(/^Auto · angelegt am [\d.]+, \d\d:\d\d$/),
    ]);
  }
});

test('the page of a trailer names what pulls it, what it carries and what it belongs to', async () => {
  const kombi = await angelegt(tuer, 'auto', 'Kombi');
  const yacht = await angelegt(tuer, 'motorboot', 'Yacht');
  // Part of a chain: the trailer belongs to the dinghy, and the dinghy to the yacht. The trailer's
  // page names both steps, and the yacht's page lists both vehicles below it.
  const dinghy = await angelegt(tuer, 'beiboot', 'Dinghy', { hauptfahrzeugId: yacht });
  const id = await angelegt(tuer, 'bootstrailer', 'Trailer', {
    zugfahrzeuge: [kombi],
    hauptfahrzeugId: dinghy,
  });
  // Given away after the trailer refers to it: the reference stays and is marked.
  await abgeben(kombi, 'verkauft');
  await oeffnen(`#/fahrzeug/${id}`);
  expect(texte('dl > div')).toContain('ZugfahrzeugeKombi (abgegeben)');
  expect(texte('.gehoert-zu')).toEqual([
    'Gehört zu: Dinghy (Beiboot oder Dinghy) – und das gehört wiederum zu Yacht',
  ]);

  await oeffnen(`#/fahrzeug/${yacht}`);
  expect(texte('.verwandte li')).toEqual([
    'Dinghy Beiboot oder Dinghy',
    'Trailer Bootstrailer, gehört zu Dinghy',
  ]);

  await oeffnen(`#/fahrzeug/${kombi}`);
  expect(texte('.hinweis > *')).toEqual([
    'Verkauft am 01.05.2026',
    'Dieses Fahrzeug ist abgegeben. Es steht nicht mehr in den Auswahllisten und lässt sich nicht mehr planen oder ändern. Du kannst alles lesen, die Übergabedatei und das PDF erzeugen oder das Fahrzeug wieder aktiv setzen.',
    'Notiz: An Petersens',
    'Übergabe: Datei und PDF',
  ]);
  expect(texte('.leiste > *')).toEqual(['Zur Liste', 'Übergabe']);
});

test('an address of a vehicle that does not exist says so, also for its form', async () => {
  for (const adresse of ['#/fahrzeug/fz-x', '#/fahrzeug/fz-x/aendern']) {
    await oeffnen(adresse);
    expect(texte('h1')).toEqual(['Fahrzeug nicht gefunden']);
  }
});

test('unused kinds go after a question, and built-in ones come back', async () => {
  // The first question is refused and later ones are accepted. The second click still finds 18 in
  // the label because the refusal deleted nothing.
  const frage = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValue(true);
  await angelegt(tuer, 'segelboot-jolle', 'Jolle');
  await oeffnen('#/fahrzeugarten');
  const arten = () => texte('.artenbaum strong');
  expect(arten()).toHaveLength(24);
  knopf('Ungebrauchtes löschen (18)').click();
  knopf('Ungebrauchtes löschen (18)').click();
  // Of 24 kinds 18 go and 6 stay: the one in use, the three above it and the two other roots.
  // Polled, as the click does not wait for the deletion.
  await expect
    .poll(arten)
    .toEqual([
      'Landfahrzeug',
      'Wasserfahrzeug',
      'Boot',
      'Segelboot',
      'Segelboot Jolle oder Kleinboot',
      'Luftfahrzeug',
    ]);
  expect(frage.mock.lastCall?.[0]).toMatch(
    /^Diese 18 Arten werden gelöscht, weil kein Fahrzeug sie benutzt:\n\nAuto, Motorrad, /,
  );
  knopf('Gelöschte Vorschläge zurückholen (18)').click();
  await expect.poll(arten).toHaveLength(24);
  expect(texte('.meldung')).toEqual(['18 Vorschläge zurückgeholt.']);
});

test('a kind says where it stands and what can be done with it', async () => {
  await angelegt(tuer, 'segelboot-jolle', 'Jolle');
  await tuer.fahrzeugartAendern('segelboot-katamaran', {
    name: 'Katamaran',
    ausgeblendet: 'ja',
  });
  await oeffnen('#/fahrzeugart/segelboot');
  expect(texte('dl > div')).toEqual([
    'Stellung im BaumWasserfahrzeug › Boot › Segelboot',
    'HerkunftMitgelieferter Vorschlag',
    'UntergruppenSegelboot Monohull, Katamaran (ausgeblendet), Segelboot Jolle oder Kleinboot',
    'Normalerweise ein MotorJa (Voreinstellung)',
  ]);
  expect(texte('.knopfreihe > *')).toEqual([
    'Hat einen Motor',
    'Hat keinen Motor',
    'Untergruppe anlegen',
    'Schnellknöpfe im Cockpit',
    'Umbenennen oder ausblenden',
  ]);
  await oeffnen('#/fahrzeugart/segelboot-katamaran');
  expect(texte('.knopfreihe > *')).toContain('Umbenennen oder einblenden');
  expect(texte('.knopfreihe > *')).toContain('Löschen');
  await oeffnen('#/fahrzeugart/wasser');
  expect(texte('.knopfreihe > *')).toEqual([
    'Hat einen Motor',
    'Hat keinen Motor',
    'Untergruppe anlegen',
    'Schnellknöpfe im Cockpit',
  ]);
  // A root offers no button for renaming, and its form cannot be reached by address either.
  await oeffnen('#/fahrzeugart/wasser/aendern');
  expect(texte('h1')).toEqual(['Fahrzeugart nicht gefunden']);
  // The address preselects the parent; its two dashes match its place two levels below the root.
  await oeffnen('#/fahrzeugart/neu?eltern=segelboot');
  expect(wurzel.querySelector<HTMLSelectElement>('#f-eltern')?.selectedOptions[0]?.text).toBe(
    '– – Segelboot',
  );
});

test('strange values from a restored file disable no page', async () => {
  const tuer = neueSeiten();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  const geladen = await tuer.fahrzeugLaden(id);
  if (!geladen) throw new Error('no vehicle');
  // Plain objects inherit a `constructor`, so looking this reason up in one would find a function,
  // whose text the last check would notice.
  const abgabe = { datum: '2026-06-01', grund: 'constructor', notiz: null, erfasstAm: '' };
  const ohneWerte = { ...geladen.aktuell, id: 'ei-2', nr: 2, werte: undefined as never };
  await tuer.speicher.speichern('fahrzeuge', { ...geladen.fahrzeug, abgabe });
  await tuer.speicher.speichern('eintraege', ohneWerte);
  const eigene = ['alle', 'land'].map((artId) => ({ id: artId, name: 'Fremd', eltern: 'auto' }));
  await tuer.einstellungSchreiben({ id: 'fahrzeugarten', eigene });
  // The kinds are read again so that the pages below meet the setting written just before.
  await tuer.fahrzeugartenLesen();
  for (const adresse of ['#/fahrzeuge', `#/fahrzeug/${id}`, '#/fahrzeugarten', '#/neu']) {
    await oeffnen(adresse);
    // One of these words shows that the page drew its content and not just an error.
    expect(document.body.textContent).toMatch(/Kombi|Auto/);
    expect(document.body.textContent).not.toMatch(/Fremd|function/);
  }
});
