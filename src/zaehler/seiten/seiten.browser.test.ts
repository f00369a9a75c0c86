/*
 * Drives the pages for counters, engines and consumers in a browser and checks the German texts
 * they show. Each test boots its own data, with the test clock at 10:00 and an engine counter at
 * 100 h, opens pages by their hash and works them through fields and buttons. Calls to tuer
 * between opening a page and using it play the part of another window, so their place in a test
 * matters. A bare click returns before its work is done, so its outcome is polled, while texts
 * after an awaited absenden are read at once.
 */
import { expect, test, vi } from 'vitest';
import {
  absenden,
  ausfuellen,
  finde,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
  wurzel,
} from '../../anwendung/beispiele/seiten.ts';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { bootMitMotor } from '../daten/beispiele/boot.ts';

/**
 * A function and not a value, so that expect.poll reads the page afresh at each attempt.
 */
const meldung = () => texte('.meldung')[0];

/**
 * The pages must get this boot's tuer before a test opens one, or they would not see the data that
 * the test changes through it.
 */
async function boot() {
  const alles = await bootMitMotor();
  neueSeiten(alles.tuer);
  return { ...alles, motoren: `#/motoren/${alles.fahrzeugId}` };
}

/**
 * Needs the exact text of the link. Undefined means that no such link is drawn, which a test may
 * also expect.
 */
function verweis(text: string): string | undefined {
  return [...wurzel.querySelectorAll('a')].find((a) => a.textContent === text)?.hash;
}

test('a run is started, stopped and corrected, until a reading by hand ends that', async () => {
  const { uhr, motoren, zaehlerId } = await boot();
  await oeffnen(motoren);
  expect(finde('.motorknopf').textContent).toBe('MOBB Start');
  finde('.motorknopf').click();
  // The second click follows without waiting for the first. A double click must leave the engine
  // running, not start and stop it at once.
  finde('.motorknopf').click();
  await expect.poll(meldung).toBe('Motor Backbord gestartet, 10:00 Uhr.');
  expect(finde('.motorknopf').textContent).toBe('MOBB Stopp · seit 10:00');
  // From 10:00 to 11:25 are 85 minutes, about 1.42 h, which brings the counter from 100 h to
  // 101.42 h.
  uhr.stellen('2026-06-15T11:25');
  finde('.motorknopf').click();
  await expect.poll(meldung).toBe('Motor Backbord gestoppt. Lief 1 h 25 min, Stand 101,42 h.');
  expect(texte('summary')).toEqual(['Letzte Läufe (1)']);

  await oeffnen(verweis('Stoppzeit korrigieren') ?? '');
  // A stop at 11:00 makes the run one hour long, so the stand becomes 101 h. The corrected reading
  // is added on top and 101.42 h stays in the series.
  await absenden({ zeit: '11:00' });
  expect(meldung()).toBe('Stoppzeit korrigiert. Neuer Stand: 101 h.');
  await oeffnen(`#/zaehler/${zaehlerId}`);
  expect(texte('.messreihe strong')).toEqual(['101 h', '101,42 h', '100 h']);

  await oeffnen(`#/zaehler/${zaehlerId}/stand`);
  // The refusal names 100 h, not the 101 h that came from the run. So 99.9 is refused, while
  // 100.9, which lies between the two, is accepted and takes the offer of a correction away.
  ausfuellen({ wert: '99,9' });
  knopf('Speichern').click();
  await expect.poll(() => wurzel.textContent).toContain('niedriger als der letzte Eintrag (100 h');
  await absenden({ wert: '100,9' });
  await oeffnen(motoren);
  expect(verweis('Stoppzeit korrigieren')).toBeUndefined();
});

test('what runs shows at its vehicle without a trip, is told anew each minute, and stopped', async () => {
  // Set before the pages start, so that the timers they set can be moved by hand. The time they
  // show comes from uhr, which is moved separately.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { tuer, uhr, motor, motoren, fahrzeugId } = await boot();
  await tuer.motorStart(motor);
  await oeffnen(`#/fahrzeug/${fahrzeugId}`);
  expect(texte('main > section h2')[0]).toBe('Motoren und Verbraucher');
  await oeffnen(finde<HTMLAnchorElement>(`a.eintrag[href="${motoren}"]`).hash);
  uhr.weiter({ stunden: 3 });
  // The clock alone redraws nothing: the text changes to 3 h only when the timer of the next
  // minute fires.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(texte('.laufzustand')).toEqual(['Läuft seit 10:00 Uhr (3 h)']);
  // With real timers back, nothing that the stop may schedule waits for another advance by hand.
  vi.useRealTimers();
  finde('.motorknopf').click();
  await expect.poll(meldung).toContain('gestoppt');
});

test('a switch that another window has thrown does not do the opposite', async () => {
  const { tuer, motor, motoren } = await boot();
  await oeffnen(motoren);
  // The page was drawn while the engine stood still, so its button means a start. The click has to
  // end in a refusal and must not stop the engine that runs by now.
  await tuer.motorStart(motor);
  finde('.motorknopf').click();
  await expect.poll(meldung).toBe('Dieser Motor läuft schon.');
});

test('a switch that is slow leaves the form alone that the user has opened meanwhile', async () => {
  const { tuer, motoren, zaehlerId } = await boot();
  let loesen = () => {};
  // The promise runs its function at once, so loesen already holds the real release when the test
  // goes on.
  const bremse = new Promise<void>((weiter) => {
    loesen = weiter;
  });
  const start = tuer.motorStart.bind(tuer);
  vi.spyOn(tuer, 'motorStart').mockImplementation((id) => bremse.then(() => start(id)));
  await oeffnen(motoren);
  finde('.motorknopf').click();
  await oeffnen(`#/zaehler/${zaehlerId}/stand`);
  ausfuellen({ wert: '123' });
  // The start completes only now, with another form open and half filled in. If its end redrew the
  // page, the 123 would be lost.
  loesen();
  await expect.poll(() => document.body.textContent).toContain('gestartet, 10:00 Uhr.');
  expect(finde('[name=wert]').value).toBe('123');
});

test('saving an untouched name keeps the one that another window has given', async () => {
  const { tuer, zaehlerId } = await boot();
  await oeffnen(`#/zaehler/${zaehlerId}/aendern`);
  // The form still holds the old name at this point. Sending it untouched must count as no change,
  // not as a wish to have the old name back.
  await tuer.zaehlerAendern(zaehlerId, { bezeichnung: 'Stundenzähler' });
  await absenden();
  expect(texte('.meldung, h1')).toEqual(['Es gab keine Änderung.', 'Stundenzähler']);
});

test('older readings are drawn when they are asked for', async () => {
  const { tuer, zaehlerId } = await boot();
  // 101 readings join the first one of 100 h, which makes 102. The page draws the newest hundred,
  // 201 down to 102, and keeps 101 and 100 back.
  for (let wert = 101; wert <= 201; wert++) await tuer.zaehlerStandEintragen(zaehlerId, { wert });
  await oeffnen(`#/zaehler/${zaehlerId}`);
  expect(texte('.messreihe strong')).toHaveLength(100);
  // The inner fold holds the older readings. From index 99 on, the last row of the first list is
  // followed by the two that were added.
  finde('details details summary').click();
  await expect
    .poll(() => texte('.messreihe strong').slice(99))
    .toEqual(['102 h', '101 h', '100 h']);
});

test('strange values from a restored file neither disable a switch nor falsify its hours', async () => {
  const { tuer, uhr, fahrzeugId, zaehlerId, motoren, einbauen } = await boot();
  await einbauen('heizung', 'Heizung', { verbraucher: 'ja' });
  // The casts and direct writes put in what the forms would not: a run that is null, a number in
  // place of a list, and a reading stored as text.
  await tuer.einstellungSchreiben({ id: 'motorlaeufe', laeufe: [null] });
  await tuer.einstellungSchreiben({ id: 'cockpit-verbraucher', versteckt: { [fahrzeugId]: 5 } });
  const stand = { ...(await tuer.neuesterStand(zaehlerId)), wert: '100' };
  await tuer.speicher.speichern('zaehlerstaende', stand as never);
  await oeffnen(motoren);
  finde('.motorknopf').click();
  await expect.poll(meldung).toContain('gestartet');
  // One hour on a reading of 100 h gives 101 h. Were the text '100' not turned into a number,
  // adding 1 would join them to 1001.
  uhr.stellen('2026-06-15T11:00');
  finde('.motorknopf').click();
  await expect.poll(meldung).toContain('Stand 101 h.');
});

test('a new counter is offered a name, and stays when its first reading is refused', async () => {
  const { fahrzeugId } = await boot();
  await oeffnen(`#/fahrzeug/${fahrzeugId}/zaehler/neu`);
  // The suggested name follows the kind as long as nobody has typed one, so the second choice
  // decides it.
  ausfuellen({ art: 'stunden' });
  ausfuellen({ art: 'strecke' });
  expect(finde('[name=bezeichnung]').value).toBe('Kilometerstand');
  ausfuellen({ bezeichnung: 'Logge', art: 'stunden' });
  // The counter is created although its first reading is no number. The message tells both, and
  // the list then shows the counter without a reading.
  await absenden({ startStand: 'viel' });
  expect(meldung()).toBe(
    'Zähler angelegt. Der Stand fehlt noch: Bitte eine Zahl eingeben, zum Beispiel 2,5.',
  );
  await oeffnen(`#/fahrzeug/${fahrzeugId}`);
  expect(texte('[aria-label=Zähler] .eintrag')).toEqual([
    'Betriebsstunden an: Motor Backbord 100 h',
    'Logge noch kein Stand',
  ]);
});

test('whoever adds a second odometer is asked whether it replaces the first', async () => {
  const { tuer, fahrzeugId } = await boot();
  await tuer.zaehlerAnlegen(fahrzeugId, null, 'strecke', { bezeichnung: 'Tacho' });
  await oeffnen(`#/fahrzeug/${fahrzeugId}/zaehler/neu`);
  ausfuellen({ art: 'strecke' });
  // Saved without an answer first, to see the question enforced. With 'getauscht' the new counter
  // takes over as the odometer of the vehicle, under its suggested name.
  knopf('Speichern').click();
  await expect.poll(() => texte('.fehler')).toContain('Bitte wählen, ob „Tacho“ noch zählt.');
  await absenden({ loestAb: 'getauscht' });
  expect((await tuer.streckenZaehler(fahrzeugId))?.bezeichnung).toBe('Kilometerstand');
});

test('whoever has mistyped a reading is led to a new counter, but for the first and on a borrowed vehicle', async () => {
  const { tuer, fahrzeugId, zaehlerId } = await boot();
  const anders = { bezeichnung: 'Logge' };
  const leerer = gelungen(await tuer.zaehlerAnlegen(fahrzeugId, null, 'strecke', anders)).id;
  // Opens the page for a reading anew at each call, so the calls have to run one after the other.
  const hilfe = async (id: string) => {
    await oeffnen(`#/zaehler/${id}/stand`);
    return texte('main')
      .join()
      .includes('Ist der letzte Stand vertippt, lege einen neuen Zähler an.');
  };
  expect([await hilfe(zaehlerId), await hilfe(leerer)]).toEqual([true, false]);
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', fahrzeugId);
  // Written straight to the store, because only the mark of a borrowed vehicle matters here. The
  // counter that showed the hint before must now hide it.
  await tuer.speicher.speichern('fahrzeuge', {
    ...fahrzeug,
    geliehen: { freigabeId: 'fg-1' },
  } as never);
  expect(await hilfe(zaehlerId)).toBe(false);
});

test('a counter that was replaced says so before somebody types its reading', async () => {
  const { tuer, uhr, fahrzeugId, motor, zaehlerId } = await boot();
  await oeffnen(`#/zaehler/${zaehlerId}/stand`);
  expect(texte('main').join()).not.toContain('ersetzt');
  // Puts the replacement later than the first counter on the test clock.
  uhr.weiter({ minuten: 1 });
  const angaben = { bezeichnung: 'Austausch' };
  const neuer = gelungen(await tuer.zaehlerAnlegen(fahrzeugId, motor, 'stunden', angaben)).id;
  await tuer.zaehlerStandEintragen(neuer, { wert: 0 });
  await oeffnen(`#/zaehler/${zaehlerId}/stand`);
  expect(texte('main').join()).toContain('Jetzt zählt „Austausch (Motor Backbord)“.');
  expect(texte('main').join()).not.toContain('lege einen neuen Zähler an');
  expect(verweis('Zum neuen Zähler')).toBe(`#/zaehler/${neuer}`);
});

test('a consumer with a choice asks at the right field, and returns to its switch', async () => {
  const { einbauen, motoren } = await boot();
  // Two supplies make the switch ambiguous, so it leads to a form instead of switching on at once.
  await einbauen('sonstiges', 'Kühlschrank', {
    verbraucher: 'ja',
    stoff: 'Strom',
    spannung: '12 V',
    weitere: [{ stoff: 'Strom', spannung: '220/230/240 V' }],
  });
  await oeffnen(motoren);
  finde('[aria-label=Kühlschrank] .motorknopf').click();
  await expect.poll(() => location.hash).toContain('/einschalten');
  await oeffnen(location.hash);
  // Saving without a choice must name the missing supply. 'v2' then picks the further one with
  // 220/230/240 V, as the message confirms.
  knopf('Speichern').click();
  await expect.poll(() => texte('.fehler').join()).toContain('womit dieser Verbraucher läuft');
  ausfuellen({ versorgungId: 'v2' });
  await absenden({ stromQuelle: 'landstrom' });
  expect([location.hash, meldung()]).toEqual([
    motoren,
    'Kühlschrank eingeschaltet mit Strom 220/230/240 V (Landstrom), 10:00 Uhr.',
  ]);
  knopf('Nicht im Cockpit zeigen').click();
  await expect.poll(() => wurzel.textContent).toContain('Der Schalter steht nicht im Cockpit.');
});

test('a refusal of a question that the form does not ask is told in its box', async () => {
  const { tuer, einbauen } = await boot();
  const werte = { verbraucher: 'ja', stoff: 'Diesel', weitere: [{ stoff: 'Benzin' }] };
  const id = await einbauen('heizung', 'Ofen', werte);
  await oeffnen(`#/verbraucher/${id}/einschalten`);
  // The form was opened while the choice was between Diesel and Benzin, so it has no field for the
  // source of current. The first supply becomes electric behind its back, and the refusal has to
  // appear in the general box.
  const amNetz = { ...werte, bezeichnung: 'Ofen', stoff: 'Strom', spannung: '380/400 V' };
  await tuer.komponenteAendern(id, amNetz);
  ausfuellen({ versorgungId: 'v1' });
  knopf('Speichern').click();
  await expect.poll(() => texte('.fehlerkasten').join()).toContain('woher der Strom kommt');
});

test('the wait time is kept on the device', async () => {
  const { tuer, fahrzeugId } = await boot();
  await oeffnen(`#/motorfrage?fahrzeug=${fahrzeugId}`);
  await absenden({ wartezeit: '1' });
  expect(meldung()).toBe(
    'Gespeichert. Die Frage kommt nach 1 Minute mit dem Vorschlag der Stoppzeit.',
  );
  // The text '1' from the field has to come back as a number, marked as set by the user.
  expect(await tuer.geraetWartezeit()).toEqual({ wartezeit: 1, gesetzt: true });
});

test('the page of a kind says where its answer about the engine comes from', async () => {
  await boot();
  await oeffnen('#/fahrzeugart/segelboot');
  knopf('Hat keinen Motor').click();
  await expect.poll(() => texte('dd')).toContain('Nein (von dir eingestellt)');
  // The dinghy has no setting of its own and takes that of the sailing boat. Removing the latter
  // brings back the default.
  await oeffnen('#/fahrzeugart/segelboot-jolle');
  expect(texte('dd')).toContain('Nein (übernommen von „Segelboot“)');
  await oeffnen('#/fahrzeugart/segelboot');
  knopf('Eigene Einstellung entfernen').click();
  await expect.poll(() => texte('dd')).toContain('Ja (Voreinstellung)');
});
