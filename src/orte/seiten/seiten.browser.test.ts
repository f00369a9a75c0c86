/*
 * Drives the pages for places, areas, rules, sites and visits in a browser, from typed input to
 * the text that appears. Before each test a new data door is set up with a clock that the test can
 * move. Most saves go through `speichern` and `weiter`, which wait for the next address and check
 * the one message shown there. Results are read from the page or, where the page does not tell
 * enough, straight from `tuer`. The geocoder is replaced by stubbing `fetch`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import {
  absenden,
  ausfuellen,
  fakt,
  finde,
  knopf,
  neueSeiten,
  oeffnen,
  setze,
  texte,
  wurzel,
} from '../../anwendung/beispiele/seiten.ts';
import { angelegt, gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import { meldungAbholen } from '../../kern/seiten/zustand.ts';
import { ereignis, fund, gepruefterOrt, WESTEN } from '../daten/beispiele/orte.ts';

let tuer: Daten;
let uhr: Uhr;

// The clock has to exist before the door, which receives `uhr.jetzt` as its source of time. Later
// calls of `uhr.stellen` and `uhr.weiter` therefore change what the door takes for now.
beforeEach(() => {
  uhr = new Uhr('2026-07-01T20:00');
  tuer = neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt }));
});

/** Does what leads to another page, and expects that page's message. */
async function weiter(aktion: () => void, meldung: string): Promise<void> {
  // Read before the action runs; read afterwards it could already be the new address, and the poll
  // below would time out.
  const hier = location.hash;
  aktion();
  await expect.poll(() => location.hash).not.toBe(hier);
  // The address changes before the page is drawn, so the drawing is awaited before the message is
  // read. Comparing with a list of one also rejects a second message.
  await zeige();
  expect(texte('.meldung')).toEqual([meldung]);
}

/**
 * Only for saves that leave the form. A refused save keeps the address, so tests that expect an
 * error click the button themselves.
 */
function speichern(meldung: string): Promise<void> {
  return weiter(() => knopf('Speichern').click(), meldung);
}

/**
 * Returns right after the click, while the search may still be running; callers poll for its
 * result.
 */
async function suchen(name: string): Promise<void> {
  await oeffnen('#/orte/suchen');
  await userEvent.fill(finde('#ortssuche'), name);
  knopf('Ort suchen').click();
}

test('two places of one name stand side by side, and neither is made twice', async () => {
  const antwort = [
    fund('Neustadt', { county: 'Landkreis A' }),
    fund('Neustadt', { county: 'Landkreis B' }, '49', '12'),
  ];
  const gefragt = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async () => Response.json(antwort));
  // Each row is the index of the hit to choose and the message expected. The first choice creates
  // three areas (Deutschland, Bayern, Landkreis A); the second finds the upper two and adds only
  // Landkreis B. The third repeats the first hit and must create nothing.
  for (const [nr, meldung] of [
    [0, 'Ort „Neustadt“ angelegt. 3 neue Gebiete gespeichert.'],
    [1, 'Ort „Neustadt (Landkreis B)“ angelegt. 1 neues Gebiet gespeichert.'],
    [0, 'Diesen Ort gibt es schon.'],
  ] as const) {
    await suchen('Neustadt');
    // The hits must be there before they are collected: the collected list is static, and the
    // optional call below would silently skip a missing hit.
    await expect.poll(() => texte('.treffer')).toHaveLength(2);
    const treffer = wurzel.querySelectorAll<HTMLElement>('.treffer');
    // A second finger on the other hit comes too late.
    await weiter(() => {
      for (const i of [nr, 1 - nr]) treffer[i]?.click();
    }, meldung);
  }
  // One request for each of the three searches. The last round ends on the place that already
  // existed, hence Landkreis A.
  expect(gefragt).toHaveBeenCalledTimes(3);
  expect(fakt('Gebiet')).toBe('Deutschland › Bayern › Landkreis A');
});

// Valid JSON of the wrong shape counts as a search without a result, whereas broken JSON, status
// 503 and a missing answer all count as an unreachable service.
test.each([
  ['nonsense', async () => Response.json({ hallo: 1 }), 'hat die Suche keinen Ort gefunden'],
  ['no JSON', async () => new Response('<html>'), 'gerade nicht erreichbar'],
  ['an error', async () => new Response('[]', { status: 503 }), 'gerade nicht erreichbar'],
  [
    'silence',
    (_: unknown, init?: RequestInit) => schweigen(init?.signal),
    'gerade nicht erreichbar',
  ],
])(
  'a geocoder that answers with %s leaves a message and a free button',
  async (_, antwort, text) => {
    // The time limit is replaced by a signal that the test controls, so the silent case ends at
    // `frist.abort()` instead of after a real wait.
    const frist = new AbortController();
    vi.spyOn(AbortSignal, 'timeout').mockReturnValue(frist.signal);
    vi.spyOn(globalThis, 'fetch').mockImplementation(antwort);
    await suchen('Kiel');
    expect(texte('.suchergebnis')).toEqual(['Suche läuft …']);
    frist.abort();
    await expect.poll(() => texte('[role=alert]').join()).toContain(text);
    // Null means that the attribute is absent, so another search can be started after the failure.
    expect(knopf('Ort suchen').ariaDisabled).toBeNull();
  },
);

/**
 * Never resolves, and rejects only when the signal aborts, with the abort event as the reason.
 * Without a signal it stays pending for good.
 */
function schweigen(signal?: AbortSignal | null): Promise<Response> {
  return new Promise((_, ablehnen) => signal?.addEventListener('abort', ablehnen));
}

test('the river area is asked only with a boat: typed the first time, then chosen', async () => {
  const [kehl, au] = [
    await gepruefterOrt(tuer, 'Kehl', {}, '48.57'),
    await gepruefterOrt(tuer, 'Au'),
  ];
  await oeffnen(`#/ort/${kehl}/aendern`);
  // Without a boat the form has no field whose name begins with `revier`. The latitude entered as
  // 48.57 is shown with a decimal comma.
  expect([texte('[name^=revier]'), finde('[name=positionBreite]').value]).toEqual([[], '48,57']);
  await speichern('Es gab keine Änderung.');
  await angelegt(tuer, 'motorboot', 'Möwe');
  await oeffnen(`#/ort/${kehl}/aendern`);
  // No river area exists yet, so the form offers a text field for the name. Once Rhein is stored,
  // the second place gets a choice instead.
  setze('[name=revierName]', 'Rhein');
  await speichern('Gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.');

  await oeffnen(`#/ort/${au}/aendern`);
  // This choice stands for a new river area and is refused as long as no name is given. The form
  // stays open, so the next choice is made in the same form.
  setze('[name=revierWahl]', '::neues-revier::');
  knopf('Speichern').click();
  await expect.poll(() => texte('.fehler').join()).toContain('Bitte den Namen des neuen Reviers');
  setze('[name=revierWahl]', 'Rhein');
  await speichern('Gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.');
  expect(fakt('Revier')).toBe('Rhein');
  await oeffnen('#/gebiete');
  // Rhein is listed once although two places refer to it: choosing it for the second place did not
  // create another.
  expect(texte('.eintrag')).toEqual(['Deutschland Land, 0 Regeln', 'Rhein Revier, 0 Regeln']);
  expect(wurzel.textContent).toContain('Ausgeblendet nach Fahrzeugart: 1.');
});

test('a place gets a rule of its own and a site, which becomes a vehicle’s home', async () => {
  const id = await gepruefterOrt(tuer, 'Au');
  await oeffnen(`#/ort/${id}/regel/neu`);
  // The fresh store holds no kind of proof, so the form explains why none can be chosen.
  expect(wurzel.textContent).toContain('Es gibt noch keine Art von Nachweis für Personen.');
  finde('[name=art][value=ausruestung]').click();
  setze('[name=bezeichnung]', 'Westen');
  setze('[name=pflichtAusruestung]', 'Rettungsweste');
  await speichern('Regel angelegt.');
  expect(texte('.eintrag')).toEqual([
    'Westen Pflichtausrüstung: 1 × Rettungsweste je Fahrzeug. Gilt für: jede Fahrzeugart.',
  ]);
  await oeffnen(finde<HTMLAnchorElement>('.eintrag').hash);
  // Saving the untouched form must report no change, which shows that filling it from the stored
  // rule and reading it back alters nothing. Afterwards the address is that of the place, not of
  // an area.
  await speichern('Es gab keine Änderung.');
  expect(location.hash).toBe(`#/ort/${id}`);

  await oeffnen(`#/ort/${id}/standort/neu`);
  setze('[name=bezeichnung]', 'Steg A');
  await speichern('Standort angelegt.');
  await oeffnen(`#/fahrzeug/${await angelegt(tuer, 'motorboot', 'Möwe')}/heimatstandort`);
  // Takes the value of the last option; the text 'Au, Steg A' below confirms that this is the site
  // just created.
  setze('[name=standortId]', finde<HTMLOptionElement>('option:last-child').value);
  await speichern('Gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.');
  expect(texte('[aria-label=Heimatstandort] > p')).toEqual(['Au, Steg A']);
});

test('a rule that was switched off while its form stood open stays off', async () => {
  const gebietId = await idVon(tuer.gebietAnlegen({ bezeichnung: 'Adria' }));
  const id = await idVon(tuer.regelAnlegen(gebietId, WESTEN));
  await oeffnen(`#/regel/${id}/aendern`);
  // Changes the stored rule behind the open form, in a field the user then saves over and in
  // `gilt`.
  await tuer.regelAendern(id, { ...WESTEN, gilt: 'nein', pflichtAusruestung: 'Rettungsinsel' });
  setze('[name=menge]', '6');
  await speichern('Gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.');
  // The form wins for what it sends, so Rettungsweste and the amount 6 replace the Rettungsinsel.
  // The switched-off state comes from the change made meanwhile and must survive the save.
  expect(texte('.eintrag')).toEqual([
    'Westen Pflichtausrüstung: 6 × Rettungsweste je Fahrzeug. Gilt für: jede Fahrzeugart. abgeschaltet',
  ]);
});

test('a visit entered by hand tells its shore power, and the trip what it has cost', async () => {
  const { id } = await laufendeReise(tuer, { bisZeit: '19:00' });
  await oeffnen(`#/aktivitaet/${id}/besuch/neu`);
  setze('[name=neuerOrtName]', 'Hafen Biograd');
  setze('[name=zeit]', '18:30');
  finde('[name=landstrom][value=ja]').click();
  setze('[name=landstromAutomat]', 'zeit');
  setze('[name=landstromMenge]', '2,5');
  setze('[name=landstromBetrag]', '5');
  setze('.kz-art', 'unterwegs');
  setze('.kz-betrag', '24,50');
  // Two rows are added but only the last is filled, so a blank row remains in between. It must not
  // count: the page later speaks of three items, 24.50 and 3.20 from the rows and 5 for shore
  // power, 32.70 in all.
  knopf('Zeile hinzufügen').click();
  knopf('Zeile hinzufügen').click();
  setze('.kz-edit:last-child .kz-neu', 'kurtaxe');
  setze('.kz-edit:last-child .kz-betrag', '3,20');
  await speichern('Festgehalten.');
  // 2.5 hours from 18:30 end at 21:00, and the clock stands at 20:00, so one hour is left.
  expect(fakt('Landstrom')).toBe(
    'Landstrom angeschlossen, noch keine Abfahrt festgehalten. 2 h 30 min gekauft. Strom aus um 21:00 Uhr. Noch 1 h.',
  );
  const besuch = location.hash;
  // Sets the clock before opening the page again, because the remaining time is read from a
  // freshly drawn page.
  const landstromUm = async (zeit: string) => {
    uhr.stellen(zeit);
    await oeffnen(besuch);
    return fakt('Landstrom');
  };
  // Ten minutes past the end at 21:00 the page says that the time has run out; a year later it no
  // longer mentions it.
  expect(await landstromUm('2026-07-01T21:10')).toContain('Die gekaufte Zeit ist abgelaufen');
  expect(await landstromUm('2027-07-01T20:00')).not.toContain('abgelaufen');
  uhr.stellen('2026-07-03T20:00');
  await oeffnen(`#/aktivitaet/${id}`);
  expect(texte('h3')).toContain('Was die Reise gekostet hat: 32,70 € (eingegeben)');
  expect(texte('p')).toContain('Nach Ort: Hafen Biograd 32,70 €.');
  // The typed 'kurtaxe' must not leave a cost kind of its own in the store.
  expect(await tuer.speicher.alle('kostenarten')).toEqual([]);

  await oeffnen(`${besuch}/aendern`);
  // Without a kind of machine the page drops the bought time and its end, and keeps only the
  // connection.
  setze('[name=landstromAutomat]', '');
  await speichern('Gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.');
  expect(fakt('Landstrom')).toBe('Landstrom angeschlossen, noch keine Abfahrt festgehalten.');
  knopf('Ausblenden').click();
  await expect
    .poll(() => texte('.meldung'))
    .toEqual(['Der Besuch ist ausgeblendet. Er wird nicht gelöscht.']);
  await oeffnen(finde<HTMLAnchorElement>('dd a').hash);
  // Hiding the visit removes it from the count of visits but leaves its three costs in the total.
  expect([fakt('Besuche'), fakt('Insgesamt bezahlt')]).toEqual([
    'Noch keiner festgehalten',
    '32,70 € (eingegeben), 3 Posten',
  ]);
  expect(texte('summary')).toContain('Ausgeblendet (1)');
  // The money may have been paid: only the user knows.
  const ort = location.hash;
  // The hidden visit still lists its three costs and offers to hide them too. After that the place
  // has no total at all, so the fact is undefined rather than zero.
  await oeffnen(besuch);
  expect(texte('.hinweis li')).toHaveLength(3);
  knopf('Kosten auch ausblenden').click();
  await expect.poll(() => texte('.hinweis li')).toEqual([]);
  await oeffnen(ort);
  expect(fakt('Insgesamt bezahlt')).toBeUndefined();
});

test('a harbour that was hidden is shown again when one comes back to it', async () => {
  const { id } = await laufendeReise(tuer);
  const laboe = await idVon(tuer.ortAnlegen({ bezeichnung: 'Laboe', ausgeblendet: 'ja' }));
  gelungen(await tuer.ortAendern(laboe, { bezeichnung: 'Laboe', ausgeblendet: 'ja' }));
  await oeffnen(`#/aktivitaet/${id}/besuch/neu`);
  // Typing the name of a hidden place brings up the option to show it again, which the next line
  // ticks.
  ausfuellen({ neuerOrtName: 'Laboe' });
  finde('[name=ortEinblenden]').click();
  await absenden();
  expect((await tuer.ortLaden(laboe))?.aktuell.werte['ausgeblendet']).toBe('nein');
  // Exactly one visit is expected, and it must point to the existing Laboe, so that typing the
  // name did not create a second place.
  expect(await tuer.staende('besuche', 'besuch')).toMatchObject([
    { aktuell: { werte: { ortId: laboe } } },
  ]);
});

test('after an arrival the form opens with the place and site that it recognises', async () => {
  const ortId = await idVon(tuer.ortAnlegen({ bezeichnung: 'Kiel', ausstattung: ['wc'] }));
  const steg = await idVon(
    tuer.standortAnlegen(ortId, { bezeichnung: 'Steg', positionBreite: 54, positionLaenge: 10 }),
  );
  const { id } = await laufendeReise(tuer, { zielOrtId: ortId });
  await ereignis(tuer, id, 'Ablegen');
  uhr.weiter({ minuten: 30 });
  // The arrival lies 0.0005 degrees of latitude north of the site. At about 111 km per degree that
  // is roughly 56 m, the distance the form names below.
  const ankunft = await ereignis(tuer, id, 'Anlegen', { breite: 54.0005, laenge: 10 });
  const adresse = `#/aktivitaet/${id}/besuch/neu?ereignis=${ankunft}&von=cockpit`;
  const gehakt = () => wurzel.querySelectorAll('[name=ausstattung]:checked').length;
  await oeffnen(adresse);
  // The site is preselected from the position, and the one ticked box is the 'wc' stored with the
  // place.
  expect([finde('[name=standortId]').value, gehakt()]).toEqual([steg, 1]);
  expect(texte('.gruppe > .hilfe')[0]).toBe(
    'Die App erkennt den Ort an der Position der Ankunft (56 m entfernt). Das ist dein geplantes Ziel.',
  );
  // Without a place the form falls back to the position of the arrival and clears the ticks that
  // came from the place.
  setze('[name=ortId]', '');
  expect([finde('[name=positionBreite]').value, gehakt()]).toEqual(['54,0005', 0]);
  // Choosing the place by hand brings its equipment back but not the site, which only the
  // recognition had filled in.
  setze('[name=ortId]', ortId);
  expect([finde('[name=standortId]').value, gehakt()]).toEqual(['', 1]);
  knopf('Speichern').click();
  await expect.poll(() => location.hash).toBe(`#/aktivitaet/${id}`);
  // `von=cockpit` in the address decides which tab the trip opens with. The message is taken from
  // its store here, so `speichern`, which looks for it on the page, does not fit.
  expect([reiterWahl.get(id), meldungAbholen()]).toEqual([
    'cockpit',
    'Festgehalten. Das ist dein geplantes Ziel.',
  ]);
  // The same address opened again must point out the existing visit, since this arrival already
  // has one.
  await oeffnen(adresse);
  expect(wurzel.textContent).toContain('Zu dieser Ankunft gibt es schon einen Besuch.');
});

test('in the evening the form begins with the arrival, and leads to the rate that crowns need', async () => {
  const { id } = await laufendeReise(tuer);
  await ereignis(tuer, id, 'Ablegen');
  uhr.weiter({ minuten: 30 });
  const ankunft = await ereignis(tuer, id, 'Anlegen', { breite: 57.5, laenge: 11 });
  // The arrival was skipped for now, yet a form opened without `ereignis` in its address must
  // still begin with it.
  await tuer.besuchUeberspringen(id, ankunft);
  uhr.weiter({ stunden: 2 });
  const adresse = `#/aktivitaet/${id}/besuch/neu`;
  await oeffnen(adresse);
  const felder = () =>
    ['ankunftId', 'positionBreite', 'zeit'].map((name) => finde(`[name=${name}]`).value);
  // The arrival was at 20:30 and the clock now stands at 22:30, so the suggested time comes from
  // the arrival and not from now.
  expect(felder()).toEqual([ankunft, '57,5', '20:30']);
  setze('[name=ankunftId]', '');
  // Deselecting the arrival empties position and time as well; selecting it again is what allows
  // the rest of the form to be saved.
  expect(felder()).toEqual(['', '', '']);
  setze('[name=ankunftId]', ankunft);
  setze('[name=neuerOrtName]', 'Marstrand');
  setze('[name=waehrung]', 'SEK');
  setze('.kz-betrag', '245');
  knopf('Speichern').click();
  // A sum in SEK cannot be saved before the trip has a rate, and the error must come with a link
  // to the form where it is entered.
  await expect.poll(() => texte('.hat-fehler').join()).toContain('noch keinen Kurs');

  const kasse = [...wurzel.querySelectorAll('a')].find(
    (a) => a.textContent === 'Geld in die Kasse',
  );
  expect(kasse?.hash).toBe(`#/aktivitaet/${id}/kasse/neu?waehrung=SEK`);
  // 1000 SEK for 90 € give 0.09 € per crown, so 245 SEK become 22.05 €. The booking is made behind
  // the open form, which is then saved without being filled in again.
  const getauscht = { art: 'anfang', waehrung: 'SEK', betrag: '1000', euro: '90' };
  gelungen(await tuer.kasseBuchen(id, getauscht));
  await speichern('Festgehalten.');
  expect(texte('.geldzeile')[0]).toContain('245,00 SEK = 22,05 €');
});

test('a pitch that is entered after the trip begins with its last day, and its cost is of that year', async () => {
  const { id } = await laufendeReise(tuer, { vonDatum: '2026-06-29', bisDatum: '2026-07-03' });
  const vorgeschlagen = async (jetzt: string) => {
    uhr.stellen(jetzt);
    await oeffnen(`#/aktivitaet/${id}/besuch/neu`);
    return finde('[name=datum]').value;
  };
  // Within the trip the form suggests today. On 2 January 2027, after its end, it suggests the
  // last day, 3 July 2026.
  expect(await vorgeschlagen('2026-07-01T20:00')).toBe('2026-07-01');
  expect(await vorgeschlagen('2027-01-02T10:00')).toBe('2026-07-03');
  setze('[name=neuerOrtName]', 'Wiese');
  setze('.kz-betrag', '25');
  await speichern('Festgehalten.');
  // The cost carries the date of the visit, not the day of entry, and so belongs to 2026.
  expect(await tuer.kostenAlleSammeln()).toMatchObject([
    { aktuell: { werte: { datum: '2026-07-03' } } },
  ]);
});

test('a place opens while its visits are still being read; a late failure spares another page', async () => {
  const id = await gepruefterOrt(tuer, 'Au');
  // Fetched before the method is replaced, so that a real evaluation can be delivered later.
  const auswertung = await tuer.ortAuswertung(id);
  // Keeps the resolve and reject functions of each call in order, so the test decides when and how
  // each evaluation ends.
  const offen: {
    fertig: (wert: typeof auswertung) => void;
    gescheitert: (grund: Error) => void;
  }[] = [];
  vi.spyOn(tuer, 'ortAuswertung').mockImplementation(
    () => new Promise((fertig, gescheitert) => offen.push({ fertig, gescheitert })),
  );
  location.hash = `#/ort/${id}`;
  // Drawing the page twice leaves an evaluation open from an earlier drawing as well as from a
  // later one.
  await zeige();
  await zeige();
  // The heading is there although no evaluation has finished; the visits are not.
  expect([texte('h1'), fakt('Besuche')]).toEqual([['Au'], undefined]);
  // The failure of the earlier evaluation must not disturb the page now shown, which still
  // receives its visits from the next one.
  offen[0]?.gescheitert(new Error('zu spät'));
  offen[1]?.fertig(auswertung);
  await expect.poll(() => fakt('Besuche')).toBe('Noch keiner festgehalten');
});
