/*
 * Drives the route pages in a real document and checks the texts that a user would read there.
 * Each test makes its own trip with a boat or a camper van, connects the pages to that trip's data
 * and then opens an address. Clicks start asynchronous work, so most expectations poll until the
 * text arrives. Clock, position and weather service are under the control of the tests, which
 * makes times, distances and late answers predictable.
 */
import { expect, test, vi } from 'vitest';
import { positionsdienst } from '../../anwendung/beispiele/position.ts';
import {
  dateienWaehlen,
  finde,
  gemeldet,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
  wurzel,
} from '../../anwendung/beispiele/seiten.ts';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import {
  FOERDE,
  HAFEN,
  mitDemBoot,
  mitDemWohnmobil,
  neuerOrt,
  STEG,
  TONNE,
  TRIENT,
  vorhersage,
} from '../daten/beispiele/fahrten.ts';
import { gpx } from '../regeln/routen/index.ts';

/**
 * Polling is needed because a page is drawn only after its data has loaded. textContent joins
 * neighbouring elements without a space, which is why some expected texts look run together.
 */
const zeigt = (text: string) => expect.poll(() => wurzel.textContent).toContain(text);

async function routenseite(f: Awaited<ReturnType<typeof mitDemBoot>>): Promise<void> {
  // The pages must be connected to this trip's data before an address is opened.
  neueSeiten(f.tuer);
  await oeffnen(`#/aktivitaet/${f.id}/route`);
}

/** The file of an older program, in the code page of its system. */
function dateiWaehlen(text: string): void {
  // Each character becomes one byte, so "ö" is the single byte 246 and not the two bytes of UTF-8.
  // The route name with its umlaut therefore checks the decoding too. This works only for
  // characters up to code 255.
  const bytes = Uint8Array.from(text, (zeichen) => zeichen.charCodeAt(0));
  dateienWaehlen('[type=file]', new File([bytes], 'foerde.gpx'));
}

// Follows one trip through the whole page, in the order a user would: read a file, enter the
// speed, fetch the weather, compare departures. Each step relies on the state that the one before
// it left.
test('a file becomes a route with timetable, courses and weather', async () => {
  const f = await mitDemBoot();
  await routenseite(f);
  dateiWaehlen('<gpx></gpx>');
  await zeigt('In der Datei steht keine Route mit mindestens zwei Punkten.');
  dateiWaehlen(FOERDE);
  await gemeldet(
    'Route „Förde“ übernommen: 3 Punkte, 27,8 km. Trage jetzt die Reisegeschwindigkeit ein (am Fahrzeug ist keine hinterlegt).',
  );
  // Without a speed there are no arrival times, so the fetch is refused and the message appears as
  // a warning.
  knopf('Wetter und Tide abrufen').click();
  await gemeldet('Bitte zuerst die Reisegeschwindigkeit der Route eintragen.');
  expect(finde('.meldung').dataset['zustand']).toBe('warnung');
  // An implausible speed is reported at the field itself; the next lines correct it and save.
  finde('#route-tempo').value = '99';
  knopf('Angaben speichern').click();
  await expect.poll(() => finde('#route-tempo-fehler').textContent).toContain('sehr schnell');
  finde('#route-tempo').value = '6';
  knopf('Angaben speichern').click();
  await gemeldet('Gespeichert.');
  expect(finde('.meldung').dataset['zustand']).toBeUndefined();
  // 15 nautical miles at 6 knots take 2.5 hours, so a departure at 08:00 arrives at 10:30.
  expect(texte('dd')).toEqual(
    expect.arrayContaining(['27,8 km (15 sm)', '2 h 30 min, Ankunft 10:30 Uhr']),
  );
  // The first leg is 11.12 km, which is 6 nautical miles and so one hour at 6 knots.
  expect(texte('[aria-label=Fahrplan] li')[1]).toBe(
    '2 · Tonne 5 km 11,12, nach 1 h, Ankunft 09:00 Uhr',
  );
  await zeigt('Soll-Kurs hin 000°, 6,0 sm vom vorigen Wechselpunkt · danach Soll-Kurs 090°');

  knopf('Wetter und Tide abrufen').click();
  await gemeldet('Wetter für 3 Punkte geholt.');
  // Exactly one departure may be marked as the calmest, here the planned one.
  expect(texte('.wetter-vergleich [data-zustand=gut] strong')).toEqual([
    '08:00 Uhr (geplant) · wenigste Böen',
  ]);
  // The planned departure is on display and has no such button, so the first one found belongs to
  // the row for 2 hours earlier.
  knopf('Unten anzeigen').click();
  await zeigt('Punkte der Route (Abfahrt 2 h früher)');
  // Only the wind line is highlighted, although rain and waves are checked in the same way.
  expect(texte('.wetter-karte [data-zustand]')).toEqual(['Wind: 5 kn, Böen 9 kn']);
  expect(texte('.wetter-karte h4')[0]).toBe('1 · Steg · 06:00 Uhr · km 0');
  // The arrival time itself stays the same. Once the clock is a day further, it no longer falls on
  // the current day and the date is written with it.
  f.uhr.weiter({ stunden: 24 });
  await zeige();
  expect(texte('.wetter-karte h4')[0]).toBe('1 · Steg · 02.06. 06:00 Uhr · km 0');
  // The last three paragraphs belong to the last card: high water comes before low water by time,
  // and the note on device time closes it.
  expect(texte('.wetter-karte > p').slice(-3)).toEqual([
    'Hochwasser 02.06. 12:00 Uhr (1 m)',
    'Niedrigwasser 02.06. 18:00 Uhr (-1 m)',
    'Alle Zeiten sind Ortszeit dieses Geräts.',
  ]);
});

test('a long list of waypoints is folded, and stays unfolded where a name is saved', async () => {
  const f = await mitDemBoot();
  // With groups of 25, 60 points give one open group and two folded ones, 26 to 50 and 51 to 60.
  const punkte = Array.from({ length: 60 }, (_, i) => ({ breite: 54 + i / 100, laenge: 10 }));
  await f.einlesen(gpx('Lang', punkte));
  await routenseite(f);
  // Only 25 forms exist at first, because a folded group is not built until it is opened.
  expect(texte('.route-name')).toHaveLength(25);
  expect(texte('summary').slice(0, 2)).toEqual([
    'Wechselpunkt 26 bis 50',
    'Wechselpunkt 51 bis 60',
  ]);
  finde('summary').click();
  await expect.poll(() => texte('.route-name')).toHaveLength(50);
  // Point 30 lies in the group just opened. Finding its new name under [open] proves that saving
  // did not fold the group again.
  finde('#wp-name-30').value = 'Huk';
  finde('#wp-name-30').form?.requestSubmit();
  await expect.poll(() => texte('[open] li > strong')).toContain('30 · Huk');
});

test('what is typed survives the other actions of the page, and the weather goes by it', async () => {
  const f = await mitDemBoot();
  await f.einlesen();
  await routenseite(f);
  const namen = () => [1, 2, 3].map((nr) => finde(`#wp-name-${nr}`).value);
  // All three fields are filled but only the second form is sent, so the other two hold unsaved
  // text while the page updates.
  for (const nr of [1, 2, 3]) finde(`#wp-name-${nr}`).value = `Neu ${nr}`;
  finde('#wp-name-2').form?.requestSubmit();
  await expect.poll(() => texte('li > strong')).toContain('2 · Neu 2');
  expect(namen()).toEqual(['Neu 1', 'Neu 2', 'Neu 3']);

  // The weather button saves the route fields first, so a bad speed stops it with the same error
  // as the save button.
  finde('#route-tempo').value = '99';
  knopf('Wetter und Tide abrufen').click();
  await expect.poll(() => finde('#route-tempo-fehler').textContent).toContain('sehr schnell');
  finde('#route-tempo').value = '12';
  finde('#route-zeit').value = '10:00';
  knopf('Wetter und Tide abrufen').click();
  await gemeldet('Wetter für 3 Punkte geholt.');
  // The fetch has stored the typed speed and time although the save button was never pressed.
  expect((await f.route()).werte).toMatchObject({ geschwindigkeit: 12, abfahrtZeit: '10:00' });
  expect(namen()).toEqual(['Neu 1', 'Neu 2', 'Neu 3']);

  // Leaving the page drops unsaved text. On return only the name that was really sent is still
  // there.
  const seite = location.hash;
  await oeffnen('#/auswahl');
  await oeffnen(seite);
  expect(namen()).toEqual(['', 'Neu 2', '']);
});

test('a name typed for a route that was replaced meanwhile does not land on the new one', async () => {
  const f = await mitDemBoot();
  await f.einlesen();
  await routenseite(f);
  // The route is replaced behind the open page, which still shows the forms of the old one.
  await f.einlesen(gpx('Zurück', [HAFEN, STEG]));
  finde('#wp-name-2').value = 'Huk';
  finde('#wp-name-2').form?.requestSubmit();
  await zeigt('Diesen Wechselpunkt gibt es nicht.');
  // The new route also has a second point, so the number alone would have matched. The name is
  // refused because the form still belongs to the old route.
  expect((await f.route()).wechselpunkte?.liste[1]?.name).toBe('Steg');
});

test('a waypoint is added at the own position, and deleted after a question', async () => {
  const gps = positionsdienst();
  const f = await mitDemBoot();
  await f.einlesen();
  await routenseite(f);
  // No position is known yet, so the first tap only starts the search; the second one takes the
  // fix that has arrived since.
  knopf('Aktuelle Position nehmen').click();
  await zeigt('Die App sucht die Position …');
  gps.fix({ breite: 54.02, laenge: 10.01 });
  knopf('Aktuelle Position nehmen').click();
  knopf('Wechselpunkt hinzufügen').click();
  // The new point is put in at its place along the way, between the first point and the buoy, and
  // not at the end.
  await zeigt('2 · Punkt 2von Hand eingetragen, 54,02000° N, 10,01000° O');
  knopf('Löschen').click();
  // The first tap counts as a running action for a moment. Waiting until aria-busy is gone keeps
  // the second tap from being swallowed.
  await expect.poll(() => texte('.gefahr:not([aria-busy])')).toEqual(['Wirklich löschen?']);
  knopf('Wirklich löschen?').click();
  // The buoy moves back to number 2 once the point is deleted.
  await zeigt('2 · Tonne 5');
});

test('a damaged route or forecast from a backup leaves the pages of its trip usable', async () => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 10 });
  const [id, tag] = [await f.einlesen(), await f.neuerTag()];
  const route = await f.tuer.speicher.holen('routen', id);
  // Written straight into the store, past the checks of normal reading in: the format is a number
  // and the points have no coordinates. The cast is needed because the types forbid such a record.
  await f.tuer.speicher.speichern('routen', { ...route, format: 7, punkte: [null, {}] } as never);
  const wetter = { abfahrt: '2026-06-02T08:00', messpunkte: [null], antworten: [] };
  await f.tuer.einstellungSchreiben({ id: `wetter-etappe-${tag}`, ...wetter });
  await routenseite(f);
  // The page still offers to read in another route, so the user can get out of this state without
  // help.
  expect(texte('h2')).toContain('Andere Route einlesen');
  await oeffnen(`#/tagesabschnitt/${tag}`);
  expect(texte('h2')).toContain('Etappe: Start, Ziel, Wetter und Kosten');
});

test('a proposed speed that was left alone is not stored', async () => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 20 });
  await f.einlesen();
  await routenseite(f);
  // 20 km/h divided by 1.852 gives 10.8 knots. The field shows this proposal from the vehicle, and
  // saving it untouched must not turn it into a value of the route.
  expect(finde('#route-tempo').value).toBe('10,8');
  knopf('Angaben speichern').click();
  await gemeldet('Nichts geändert.');
});

test('nobody waits for a silent weather service, and its late answer disturbs no other page', async () => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 20 });
  await f.einlesen();
  const wartende: (() => void)[] = [];
  // Each request is held open until the test lets it go, which imitates a service that does not
  // answer.
  f.dienste.wetter = (url) =>
    new Promise((antworten) => wartende.push(() => antworten(vorhersage(url))));
  await routenseite(f);
  knopf('Wetter und Tide abrufen').click();
  knopf('Wird geholt …').click();
  // The requests must be under way before the page is left, or there would be no late answer to
  // test.
  await expect.poll(() => wartende).toHaveLength(6);
  await oeffnen('#/fahrzeuge');
  for (const antworten of wartende) antworten();
  // The late result appears as a short message, while the vehicle page stays free of the normal
  // one.
  await expect
    .poll(() => document.querySelector('.kurzmeldung')?.textContent)
    .toBe('Wetter für 3 Punkte geholt.');
  expect(texte('.meldung')).toEqual([]);
});

test('a road route is planned from coordinates alone, for the trip and for a day', async () => {
  const f = await mitDemWohnmobil();
  await routenseite(f);
  knopf('Route planen').click();
  await zeigt('Route „Bozen – Verona“ geplant: 150 km, etwa 2 h 05 min, 1 Warnung. Trage jetzt');
  await zeigt(
    'Nicht geprüft, weil sie am Fahrzeug fehlten: Höhe, Breite, Länge, Zulässiges Gesamtgewicht.',
  );
  // The fourth argument of each request holds the planning data. It contains coordinates and no
  // place names, and the vehicle is empty because its measures were never entered, which the page
  // reports as not checked.
  expect(f.anfragen.map((anfrage) => anfrage[3])).toEqual([
    {
      von: { breite: 46.5, laenge: 11.35 },
      nach: { breite: 45.44, laenge: 10.99 },
      via: [],
      fahrzeug: {},
    },
  ]);
  const ueber = await neuerOrt(f.tuer, TRIENT);
  await oeffnen(`#/tagesabschnitt/${await f.neuerTag()}`);
  const wahl = finde('.reihenfolge select');
  wahl.value = ueber;
  // Setting a value from a script fires no event, so the change has to be announced by hand.
  wahl.dispatchEvent(new Event('change'));
  knopf('Hinzufügen').click();
  knopf('Tag planen').click();
  await gemeldet('Tag geplant: 150 km, etwa 2 h 05 min, 1 Warnung.');
  expect(texte('.reihenfolge li > span')).toEqual(['Trient']);
  // Only the latest request counts here; the stop added for the day must travel along as an
  // intermediate point.
  expect(f.anfragen.at(-1)?.[3]).toMatchObject({ via: [{ breite: 46.07, laenge: 11.12 }] });
  await zeigt('Stelle: 46,0700 / 11,1200');
});

test('the picker chooses the day of summary and logbook, and the day has its stage and arrival', async () => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 10 }, { bisDatum: '2026-06-04' });
  await f.einlesen();
  const tag = await f.neuerTag({ zielOrtId: f.zielOrtId, wetterHand: 'Flaute' });
  // Two devices had each begun this one.
  for (const datum of ['2026-06-03', '2026-06-03']) await f.neuerTag({ datum });
  neueSeiten(f.tuer);
  // Chosen before opening, so that the page starts on the logbook tab.
  reiterWahl.set(f.id, 'logbuch');
  await oeffnen(`#/aktivitaet/${f.id}`);
  await zeigt('27,8 km (bei 2 Tagen unklar)');
  knopf('📅 Tag 1 von 3 · Di 02.06.2026').click();
  finde('.kalender:not([hidden]) [aria-label="Tag 2, 03.06.2026"]').click();
  // After the pick, all four day headings show the chosen date and none is left from the first
  // day.
  await expect.poll(() => texte('.log-tag h3')).toEqual(Array(4).fill('Mi 03.06.2026'));
  // The day has no start or goal of its own, so the goal of the day before serves as start and the
  // goal stays open.
  await zeigt('Hafen (Ziel des Vortags) → ?');

  await oeffnen(`#/tagesabschnitt/${tag}`);
  // 27.78 km at 10 km/h take about 2 hours 46 minutes, counted from 08:00.
  await zeigt('ca. 10:46 Uhr (mit Reisegeschwindigkeit, 10,0 km/h)');
  knopf('Wetter von Hand entfernen').click();
  await gemeldet('Das Wetter von Hand ist entfernt.');
  knopf('Wetter online holen').click();
  await gemeldet('Das Wetter ist geholt (2 Punkte).');
});

test('a page reads logbook, route and day routes once for all its blocks', async () => {
  const f = await mitDemWohnmobil({}, { bisDatum: '2026-06-04' });
  const tag = await f.neuerTag();
  neueSeiten(f.tuer);
  reiterWahl.set(f.id, 'logbuch');
  // The spies only count; the real methods still run, so the pages get true data.
  const spione = [vi.spyOn(f.tuer, 'logbuchLaden'), vi.spyOn(f.tuer, 'routeAnsicht')];
  const dokumente = vi.spyOn(f.tuer, 'einstellungLesen');
  for (const adresse of [`#/aktivitaet/${f.id}`, `#/tagesabschnitt/${tag}`]) {
    // Counts start afresh for each address, since the limit of one read holds per page.
    vi.clearAllMocks();
    await oeffnen(adresse);
    for (const spion of spione) expect(spion).toHaveBeenCalledOnce();
    // This method reads other documents as well, so only the calls for the routes of this day are
    // counted.
    expect(dokumente.mock.calls.filter(([id]) => id === `tagroute-${tag}`)).toHaveLength(1);
  }
});

test('the cockpit tells the next waypoint, the rest and the arrival', async () => {
  const gps = positionsdienst();
  const f = await mitDemBoot({ reisegeschwindigkeit: 10 });
  await f.einlesen();
  await f.neuerTag();
  neueSeiten(f.tuer);
  await oeffnen(`#/aktivitaet/${f.id}`);
  // Sends a position and waits until exactly one visible waypoint line shows the expected text.
  const bei = async (position: typeof STEG, text: string) => {
    gps.fix(position);
    await expect.poll(() => texte('.wechselpunkt-zeile:not([hidden])')).toEqual([text]);
  };
  // With aria-live set to off, a screen reader does not announce changes of the line.
  const vorgelesen = () => finde('.wechselpunkt-zeile').ariaLive !== 'off';
  // A mere distance is not announced, as it would change with each fix; reaching a waypoint is.
  await bei(STEG, 'Nächster Wechselpunkt Tonne 5 in 6,0 sm, Soll-Kurs 000°.');
  expect(vorgelesen()).toBe(false);
  await bei(
    TONNE,
    'Wechselpunkt Tonne 5 erreicht, neuer Soll-Kurs 090°. Nächster Wechselpunkt Hafen in 9,0 sm, Soll-Kurs 090°.',
  );
  expect(vorgelesen()).toBe(true);
  await zeigt('10:46');
  // The rest from the buoy is 9 nautical miles, and 9 times 1.852 gives 16.7 km.
  await zeigt('16,7');
  await bei(HAFEN, 'Wechselpunkt Hafen erreicht, das war der letzte.');
  // The message of arrival gives way after a while, even though the position has not changed.
  f.uhr.weiter({ minuten: 2 });
  await bei(HAFEN, 'Alle Wechselpunkte der Route sind passiert.');
});

test('a waypoint passed while the map was open is behind, as soon as the cockpit stands', async () => {
  const gps = positionsdienst();
  const f = await mitDemBoot({ reisegeschwindigkeit: 10 });
  await f.einlesen();
  neueSeiten(f.tuer);
  await oeffnen(`#/aktivitaet/${f.id}`);
  gps.fix(STEG);
  await zeigt('Nächster Wechselpunkt Tonne 5');
  await oeffnen(`#/aktivitaet/${f.id}/karte`);
  // The buoy is passed while the cockpit is not on the screen.
  gps.fix(TONNE);
  f.uhr.weiter({ minuten: 30 });
  // This longitude is about halfway along the second leg, so 4.5 of its 9 nautical miles remain.
  gps.fix({ ...TONNE, laenge: 10.128 });
  await oeffnen(`#/aktivitaet/${f.id}`);
  // Read at once and without polling: the cockpit must not show the passed buoy first and correct
  // itself later.
  expect(texte('.wechselpunkt-zeile:not([hidden])')).toEqual([
    'Nächster Wechselpunkt Hafen in 4,5 sm, Soll-Kurs 090°.',
  ]);
});

test('casting off offers the goal of the day and tells when it is reached', async () => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 10 });
  // An event type decides by its questions what the form asks; this one asks for the destination.
  await f.tuer.ereignisartAnlegen({ bezeichnung: 'Los', fragen: ['zielOrt'] });
  const { id } = gelungen(await f.tuer.ereignisSchnell(f.id, 'Los'));
  neueSeiten(f.tuer);
  await oeffnen(`#/aktivitaet/${f.id}/cockpit/aktion/${id}`);
  // The goal of the trip is already filled in, so saving without any entry is enough.
  expect(finde('[name=zielOrtId]').value).toBe(f.zielOrtId);
  knopf('Speichern').click();
  await zeigt('Voraussichtliche Ankunft in Hafenca. 10:00 Uhr');
});
