/*
 * Drives the watch through the pages of the app in a browser. The tests take a vehicle from
 * liegend(), begin a watch with starten() or write a record as another device would, and then feed
 * positions, let time pass or change the store. They read the outcome from the page text, the
 * alarm display and the stored record. The running watch is also held in memory as wache.dok, so a
 * restart is played by setting that to null and calling wacheBeiStart(), which goes by the record.
 * What finishes in its own time is awaited with bis() or gemeldet() first.
 */
import '../../../stil.css';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { finde, gemeldet, knopf, oeffnen } from '../../../anwendung/beispiele/seiten.ts';
import { gelungen } from '../../../anwendung/beispiele/tuer.ts';
import { bis, warten } from '../../../cockpit/seiten/beispiele/cockpit.ts';
import { autoSeiteErneuern } from '../../../kern/seiten/ablauf/zyklus.ts';
import * as Bildschirm from '../../../kern/seiten/geraet/bildschirm.ts';
import { h } from '../../../kern/seiten/h.ts';
import * as Wache from '../../regeln/wache/index.ts';
import { alarmanzeige, liegend, MITTE } from './beispiele/liegend.ts';
import { wacheBeenden } from './enden.ts';
import { wacheBeiStart } from './lauf.ts';
import { wache } from './stand.ts';

test('a watch for another vehicle ends the first, and its page says that it runs', async () => {
  const { tuer, id, starten, dokument } = await liegend();
  const zweite = await laufendeReise(tuer, { bezeichnung: 'Landgang' });
  await starten();
  await starten(zweite.id);
  // Both sentences must stand on the page in this order: the end of the first watch, then the
  // guard of the second.
  expect(finde('main').textContent).toMatch(/„.+“ wird nicht mehr bewacht\..*dieses Gerät wacht/);
  // The ended watch keeps its record with an set to false. A deleted record would give undefined
  // here and fail.
  expect([(await dokument())?.an, (await dokument(zweite.id))?.an]).toEqual([false, true]);
  expect(id).not.toBe(zweite.id);
});

test('a watch alarms although the one before it began later, by a clock that was ahead', async () => {
  const { tuer, id, starten, abtreiben, dokument } = await liegend();
  // Ten minutes ahead, so the ended watch seems to have begun after the one started below.
  // Comparing the two starts alone would take the ended one for the newer.
  const zeitMs = Date.now() + 600_000;
  const alt = Wache.ausschalten(Wache.neu('standort', MITTE, 20, { zeitMs }));
  // Written before starten(), because the new watch has to take the place of this record. The id
  // comes from the vehicle, so both watches share one place in the store.
  await tuer.einstellungSchreiben({ ...alt, id: Wache.id(id), waechter: 'ge-fremd' });
  await starten();
  await abtreiben();
  await bis(async () => Boolean((await dokument())?.alarm));
  await warten(1);
  expect(alarmanzeige()?.textContent).toContain('STANDORT-ALARM');
});

test('a watch goes on although another device has begun one for the same vehicle', async () => {
  const { tuer, id, starten, abtreiben, dokument } = await liegend();
  await starten();
  const zeitMs = Date.now() + 60_000;
  const dort = Wache.neu('standort', MITTE, 50, { zeitMs });
  // Here the foreign watch is still on, allows 50 m and overwrites the record of a watch that
  // already runs. This device must go on by its own.
  await tuer.einstellungSchreiben({ ...dort, id: Wache.id(id), waechter: 'ge-fremd' });
  await abtreiben();
  await bis(async () => Boolean((await dokument())?.alarm));
  await warten(1);
  expect(alarmanzeige()?.textContent).toContain('STANDORT-ALARM');
});

test('whoever silences the alarm sees how far the vehicle has gone, not where it lay', async () => {
  const { id, starten, abtreiben, dokument } = await liegend();
  await starten();
  await oeffnen(`#/aktivitaet/${id}/wache`);
  // Kept as text, since it matters that the line changes with the drift, not which distance it
  // shows.
  const vorher = finde('main .wache-abstand').textContent;
  await abtreiben();
  await bis(async () => Boolean((await dokument())?.alarm));
  alarmanzeige()?.querySelector('button')?.click();
  await bis(() => finde('main').textContent.includes('Alarm ausgelöst'));
  expect(finde('main .wache-abstand').textContent).not.toBe(vorher);
});

test('after „Ton aus“ nobody is told that the vehicle is guarded, until it lies in its place again', async () => {
  const { gps, id, starten, abtreiben, dokument } = await liegend();
  await starten();
  await abtreiben();
  await bis(async () => Boolean((await dokument())?.alarm));
  // The field seit marks one run of the watch: while it stays the same, the silenced watch has not
  // begun anew.
  const erste = await dokument();
  alarmanzeige()?.querySelector('button')?.click();
  await bis(() => finde('main').textContent.includes('wird hier nicht bewacht'));
  await oeffnen('#/auswahl');
  expect(finde('.wachen').textContent).toBe('Seestern wird nicht mehr bewacht · Wache neu setzen');
  // Six fixes in the circle, one minute apart. The check comes before the fix, so at minute 5, 300
  // seconds after the first one, the old run must still stand. The new one may begin after that.
  for (let minute = 0; minute <= 5; minute++) {
    expect((await dokument())?.seit).toBe(erste?.seit);
    gps.fix(MITTE);
    await warten(60);
  }
  await bis(async () => (await dokument())?.seit !== erste?.seit);
  // The new run has no alarm and guards the old centre, not a place taken from the latest fix.
  expect(await dokument()).toMatchObject({ an: true, alarm: null, wachepos: erste?.wachepos });
  await bis(() => finde('.wachen').textContent.startsWith('Wache an: Seestern'));
  await oeffnen(`#/aktivitaet/${id}/wache`);
  // A second drift shows that the renewed watch really alarms again and does not merely say that
  // it is on.
  await abtreiben();
  await bis(() => alarmanzeige() !== null);
});

test('a watch that lies elsewhere is set anew there', async () => {
  const { gps, starten, abtreiben, dokument } = await liegend();
  await starten();
  await abtreiben();
  await bis(async () => Boolean((await dokument())?.alarm));
  alarmanzeige()?.querySelector('button')?.click();
  await bis(() => finde('main').textContent.includes('wird hier nicht bewacht'));
  // Differs from the old centre in longitude alone, so the comparison at the end can tell the two
  // places apart by that one value.
  const dort = { ...MITTE, laenge: 9.99 };
  gps.fix(dort);
  knopf('Wache hier neu setzen').click();
  await gemeldet('Die Wache läuft.');
  expect(await dokument()).toMatchObject({ alarm: null, wachepos: { laenge: dort.laenge } });
});

// The two rows need different advice: 2500 m is told in kilometres and asks for the exact
// position, while 90 m is measured against the radius of 20 m.
test.each([
  [2500, 'Die GPS-Position ist nur auf ±2,5 km genau. Erlaube Drovalin den genauen Standort'],
  [90, 'Die GPS-Position ist nur auf ±90 m genau. Für einen Radius von 20 m reicht das nicht'],
])('with a position of ±%i m the page says what a watch lacks', async (genauigkeit, text) => {
  const { gps, id, dokument } = await liegend();
  await oeffnen(`#/aktivitaet/${id}/wache`);
  gps.fix({ ...MITTE, genauigkeit });
  knopf('Wache starten').click();
  await bis(() => finde('main').textContent.includes(text));
  // The refusal has to come before anything is stored, or other devices could take the record for
  // a running watch.
  expect(await dokument()).toBeNull();
});

test('a radius that no watch can have is named before the position', async () => {
  const { gps, id } = await liegend();
  await oeffnen(`#/aktivitaet/${id}/wache`);
  // At ±8 m the position is coarser than the radius of 5 m typed below, so both could be
  // complained of. The radius must win, as no better position would help.
  gps.fix({ ...MITTE, genauigkeit: 8 });
  finde('#wache-eigener').value = '5';
  knopf('Wache starten').click();
  const text = 'Der Radius muss zwischen 10 und 1000 Metern liegen.';
  await bis(() => finde('main').textContent.includes(text));
});

test('whoever silences the alarm goes on reading where he was', async () => {
  const { starten, abtreiben, dokument } = await liegend();
  await starten();
  await oeffnen('#/handbuch/wachgeraet');
  scrollTo(0, 300);
  // The old element is kept to prove that the page was built anew. Without that, an unchanged
  // scroll position would say nothing.
  const gelesen = finde('main');
  await abtreiben();
  await bis(async () => Boolean((await dokument())?.alarm));
  alarmanzeige()?.querySelector('button')?.click();
  await bis(() => !gelesen.isConnected && scrollY === 300);
});

test('whoever ends a watch on its page sees the beginning of what follows', async () => {
  const { starten } = await liegend();
  await starten();
  scrollTo(0, 300);
  knopf('Wache beenden').click();
  // Unlike silencing an alarm from another page, ending the watch here replaces what was being
  // read, so the page goes back to the top.
  await bis(() => finde('main').textContent.includes('Eigener Radius') && scrollY === 0);
});

test('the page of another device follows what arrives of the watch', async () => {
  const { tuer, id } = await liegend();
  const dok = Wache.neu('standort', MITTE, 50, { ueberwachen: true });
  // Each call writes the whole record from dok plus the given changes, so changes do not add up:
  // the last call, with an set to false, no longer carries letzterPunktMs.
  const angekommen = async (neues: object) => {
    await tuer.einstellungSchreiben({ ...dok, id: Wache.id(id), waechter: 'ge-fremd', ...neues });
    await autoSeiteErneuern();
    return finde('main').textContent;
  };
  await angekommen({});
  await oeffnen(`#/aktivitaet/${id}/wache`);
  // Sixteen minutes, one more than the 15 after which the guarding device counts as silent.
  await warten(16 * 60);
  expect(finde('main').textContent).toContain('nichts mehr vom Wachgerät angekommen');
  await angekommen({ letzterPunktMs: Date.now() });
  // The page is looked at again half a minute later, so that the complaint is gone for good and
  // not just until the next redraw.
  await warten(30);
  expect(finde('main').textContent).not.toContain('nichts mehr vom Wachgerät angekommen');
  expect(await angekommen({ an: false })).toContain('Standortwache (Alarmanlage)');
});

test('a watch that another device has ended says so, whatever brings the news', async () => {
  const { tuer, id, starten, abtreiben } = await liegend();
  await starten();
  // Changes the store alone. The copy in wache.dok still says that the watch is on, and the drift
  // that follows must lead to the message and not to an alarm.
  await tuer.einstellungAendern(Wache.id(id), (w) => w && Wache.ausschalten(w));
  await abtreiben();
  await gemeldet('Die Wache wurde auf einem anderen Gerät beendet.');
  expect(alarmanzeige()).toBeNull();
});

test('no page says that a vehicle is guarded while the position is refused, or does not come', async () => {
  const { id, gps, starten, adresse } = await liegend();
  await starten();
  // Looks the button up at every call, since a redrawn page may hold a new element.
  const wachknopf = () => finde('.cockpit-fuss a[href$="/wache"]').textContent;
  await oeffnen(adresse);
  expect(wachknopf()).toBe('Wache: an');
  // Within 130 seconds without a fix the button must stop saying that the watch is on.
  await warten(130);
  expect(wachknopf()).toBe('Wache sieht nichts: GPS sucht …');
  gps.fix({ ...MITTE, genauigkeit: 900 });
  // No waiting here: the label has to be right as soon as the fix has been delivered.
  expect(wachknopf()).toBe('Wache sieht nichts: GPS ungenau');
  gps.fix(MITTE);
  expect(wachknopf()).toBe('Wache: an');
  gps.verweigern();
  expect(wachknopf()).toBe('Wache sieht nichts: GPS nicht erlaubt');
  await oeffnen('#/auswahl');
  expect(finde('.wachen').textContent).toContain('Seestern sieht nichts: GPS nicht erlaubt');
  await oeffnen(`#/aktivitaet/${id}/wache`);
  gps.verweigern();
  expect(finde('.wache-abstand').textContent).toContain('GPS nicht erlaubt');
  expect(finde('main').textContent).not.toContain('dieses Gerät wacht');
});

test('a new device takes over from one that is gone, whose late end leaves it its watch', async () => {
  const { tuer, id, gps, starten, dokument } = await liegend();
  await starten();
  // One browser plays both devices. The memory of the first is put aside here, before the record
  // is given to the lost device.
  const alte = wache.dok;
  wache.dok = null;
  await tuer.einstellungAendern(Wache.id(id), (w) => w && { ...w, waechter: 'ge-verloren' });
  await oeffnen(`#/aktivitaet/${id}/wache`);
  expect(finde('main').textContent).toContain('es wacht: ein anderes Gerät');
  gps.fix(MITTE);
  knopf('Wache starten').click();
  await gemeldet('Die Wache läuft.');
  expect(finde('main').textContent).toContain('dieses Gerät wacht');
  const hier = wache.dok;
  // Plays the lost device coming back: it still believes in its own watch and ends it, while the
  // store already names the new guard.
  wache.dok = alte && { ...alte, waechter: 'ge-verloren' };
  await wacheBeenden('hier');
  // The watch stays on. The id is that of this browser, because alte was taken before the record
  // was renamed.
  expect(await dokument()).toMatchObject({ an: true, waechter: alte?.waechter });
  // Gives the memory back to the new guard, whose watch is still running in the store.
  wache.dok = hier;
});

test('another device tells when nothing has come from the one that watches for 15 minutes', async () => {
  const { tuer, id } = await liegend();
  const dok = Wache.neu('standort', MITTE, 50, { ueberwachen: true });
  await tuer.einstellungSchreiben({ ...dok, id: Wache.id(id), waechter: 'ge-fremd' });
  await oeffnen(`#/aktivitaet/${id}/wache`);
  // A watch that has just begun must not count as silent, so the same question is asked at once
  // and again after 16 minutes.
  const stumm = () => finde('main').textContent.includes('nichts mehr vom Wachgerät angekommen');
  expect(stumm()).toBe(false);
  await warten(16 * 60);
  expect(stumm()).toBe(true);
});

test('whoever deletes everything is followed no more', async () => {
  const { tuer, starten, abtreiben } = await liegend();
  await starten();
  // Answers the confirmation in advance, since a real dialog would hold up the test.
  vi.spyOn(globalThis, 'confirm').mockReturnValue(true);
  await oeffnen('#/einstellungen/loeschen');
  knopf('Alle Daten auf diesem Gerät löschen').click();
  await gemeldet('Alle Daten auf diesem Gerät wurden gelöscht.');
  // The vehicle moves after the deletion, so a position watch left running would show itself by an
  // alarm or a new record.
  await abtreiben();
  expect(alarmanzeige()).toBeNull();
  expect(await tuer.laufendeWachen()).toEqual([]);
});

test('an alarm that another window has raised is told under its name, and only once', async () => {
  const { tuer, id, starten, abtreiben, dokument } = await liegend();
  await starten();
  const positionen = vi.spyOn(tuer, 'wachePositionSenden');
  const nachricht = vi.spyOn(tuer, 'alarmSenden');
  // The time 7 cannot come from the clock of this window, so wherever it turns up, the alarm of
  // the other window was taken over.
  const dort = { ...MITTE, zeitMs: 7, abstand: 30 };
  await tuer.einstellungAendern(Wache.id(id), (w) => w && { ...w, alarm: dort });
  await abtreiben();
  await bis(() => positionen.mock.calls.length > 0);
  // Long enough for another turn of the 30-second beat, in which a second name or a second message
  // could appear.
  await warten(35);
  // The second argument names the alarm. The set folds repeated sendings together, so a single 7
  // means that no position went out under another name.
  expect(new Set(positionen.mock.calls.map(([, name]) => name))).toEqual(new Set([7]));
  expect(nachricht).not.toHaveBeenCalled();
  expect((await dokument())?.alarm?.zeitMs).toBe(7);
});

test('whoever signs in while his boat is watched is told that the others see it', async () => {
  const { tuer, id, starten } = await liegend();
  await starten();
  const zeile = () => finde('.wache-abgleich').textContent;
  // Compared by its beginning, because a sentence about the missing key word may follow the text.
  await bis(() => zeile().startsWith('Ohne angemeldetes Konto'));
  await tuer.rcSchreiben({ kontoToken: 'to-1' });
  vi.spyOn(tuer, 'wacheAbgleichen').mockResolvedValue({ grund: 'ok' });
  // Leaving and opening the page again gives it the occasion to transfer once more.
  // wacheNochmalUebertragen() does so where the line still tells of the missing account.
  await oeffnen('#/auswahl');
  await oeffnen(`#/aktivitaet/${id}/wache`);
  await bis(() => zeile().startsWith('Deine anderen Geräte sehen die Wache nach'));
});

test('a watch that goes on after a restart keeps the screen on at once', async () => {
  const { starten } = await liegend();
  await starten();
  wache.dok = null;
  await oeffnen('#/auswahl');
  // The starting point: without a watch in memory nothing asks for the screen, so the true below
  // can be put down to wacheBeiStart().
  expect(Bildschirm.gewuenscht()).toBe(false);
  await wacheBeiStart();
  expect(Bildschirm.gewuenscht()).toBe(true);
});

test('after a restart the first tap gives the alarm its sound, long before there is one', async () => {
  const { tuer, id, starten } = await liegend();
  await starten();
  // Set in the store, as the restart reads the watch from there. With ton off, tonErbitten() would
  // return at once.
  await tuer.einstellungAendern(Wache.id(id), (w) => w && { ...w, ton: true });
  wache.dok = null;
  await oeffnen('#/auswahl');
  await wacheBeiStart();
  // The spy comes after the start because tonErbitten() calls resume itself. From here on the call
  // has to come from the tap.
  const ton = vi.spyOn(AudioContext.prototype, 'resume');
  document.body.click();
  expect(ton).toHaveBeenCalled();
});

test('a clock that is set back does not silence an alarm', async () => {
  const { tuer, starten, abtreiben } = await liegend();
  await starten();
  const positionen = vi.spyOn(tuer, 'wachePositionSenden');
  await abtreiben();
  await bis(() => positionen.mock.calls.length === 1);
  // One hour back. A pause measured by this clock would be negative, and nothing would be sent
  // until the hour had passed again.
  vi.setSystemTime(Date.now() - 3_600_000);
  // Covers the next turn of the 30-second beat, which has to bring the second sending.
  await warten(35);
  expect(positionen).toHaveBeenCalledTimes(2);
});

test('the alarm of a dragging anchor leaves distance and bearing to a person in sight', async () => {
  const { tuer, id, starten, abtreiben } = await liegend();
  await starten();
  await abtreiben();
  const fall = gelungen(await tuer.personUeberBord(id, { position: MITTE }));
  await oeffnen(`#/aktivitaet/${id}/cockpit/mob/${fall.id}`);
  const unten = alarmanzeige()?.getBoundingClientRect().bottom;
  // Equal edges mean that the alarm pushes the heading down: it neither covers it nor leaves a
  // gap.
  expect(finde('.mob-kopf').getBoundingClientRect().top).toBe(unten);
});

test('the distance follows the vehicle, and says since when no position has come', async () => {
  const { gps, starten } = await liegend();
  await starten();
  const zeile = () => finde('main .wache-abstand').textContent;
  expect(zeile()).toBe('Abstand: 0 m von 20 m erlaubt');
  // A degree of latitude is about 111 km, so 0.0001 of it is about 11 m, still within the 20 m.
  gps.fix({ ...MITTE, breite: MITTE.breite + 0.0001 });
  expect(zeile()).toBe('Abstand: 11 m von 20 m erlaubt');
  // After three minutes without a fix the last distance stays, but it is marked as old with the
  // time.
  await warten(180);
  expect(zeile()).toMatch(
    /^Seit [\d:]+ Uhr kommt keine GPS-Position\. Letzter Abstand: 11 m von 20 m erlaubt$/,
  );
});

test.each([100, 200])(
  'alarms of other devices cover neither the start of a watch nor the way back, with text at %i percent',
  async (prozent) => {
    await page.viewport(360, 740);
    const { id } = await liegend();
    await oeffnen(`#/aktivitaet/${id}/wache`);
    const alarme = [
      h('a', { class: 'notruf-banner', text: 'PERSON ÜBER BORD · Notruf öffnen' }),
      h('a', {
        class: 'notruf-banner wache-banner',
        text: 'WACHE-ALARM · Fahrzeug auf der Karte zeigen',
      }),
    ];
    document.body.append(...alarme);
    // Gives 112.5 percent for the first row and 225 for the second.
    document.documentElement.style.fontSize = `${1.125 * prozent}%`;
    // The test itself put the banners and the letter size on the document, so it must take them
    // away, even after a failure.
    onTestFinished(() => {
      document.documentElement.removeAttribute('style');
      for (const alarm of alarme) alarm.remove();
    });
    const start = knopf('Wache starten');
    // Where large letters leave no room for it above the bar, it is scrolled to.
    if (prozent > 100) start.focus();
    // For each target the topmost element at its centre must be the target itself. The banners are
    // in the list too, so they may not cover each other either.
    for (const ziel of [start, finde('.leiste > a'), ...alarme]) {
      const { x, y, width, height } = ziel.getBoundingClientRect();
      const oben = document.elementFromPoint(x + width / 2, y + height / 2);
      expect.soft(oben, ziel.textContent ?? '').toBe(ziel);
      // Content higher than its box would be cut off or spill over, as large letters can cause.
      expect.soft(ziel.scrollHeight).toBeLessThanOrEqual(ziel.clientHeight);
    }
  },
);

test('a dialog that is open does not cover the alarm, nor takes it along when it closes', async () => {
  const { starten, abtreiben } = await liegend();
  await starten();
  const dialog = document.createElement('dialog');
  document.body.append(dialog);
  // A modal dialog lies in the top layer of the browser, above every z-index, so an alarm merely
  // appended to the body would be beneath it.
  dialog.showModal();
  await abtreiben();
  await bis(() => alarmanzeige() !== null);
  const trifftTonAus = () => {
    const knopf = alarmanzeige()?.querySelector('button');
    const { x = 0, y = 0 } = knopf?.getBoundingClientRect() ?? {};
    // Tests a point 9 pixels inside the corner. Without a button the comparison is with undefined,
    // which elementFromPoint() does not return, so a missing alarm fails.
    return document.elementFromPoint(x + 9, y + 9) === knopf;
  };
  expect(trifftTonAus()).toBe(true);
  dialog.close();
  // This also holds when there is no alarm display at all, which is why the button is tested once
  // more afterwards.
  await bis(() => !dialog.contains(alarmanzeige()));
  expect(trifftTonAus()).toBe(true);
  dialog.remove();
});

test('after a restart the watch asks for the tap that gives it sound, and plays no missed beeps', async () => {
  const { tuer, id, starten, abtreiben } = await liegend();
  await starten();
  await tuer.einstellungAendern(Wache.id(id), (w) => w && { ...w, ton: true });
  wache.dok = null;
  // In this state piepen() returns before it creates an oscillator, so start() must not be called.
  const stumm = vi.spyOn(AudioContext.prototype, 'state', 'get').mockReturnValue('suspended');
  const piep = vi.spyOn(OscillatorNode.prototype, 'start');
  await wacheBeiStart();
  // More than the one second that tonErbitten() waits before bitteZeigen() looks at the state.
  await warten(2);
  const bitte = document.querySelector('.wache-banner');
  expect(bitte?.textContent).toContain('Die Wache läuft ohne Ton.');
  await abtreiben();
  await bis(() => alarmanzeige() !== null);
  expect(alarmanzeige()?.textContent).toContain('Tippe einmal auf den Bildschirm.');
  // Several turns of the 2-second repetition go by, each of them a beep that must not be saved up.
  await warten(5);
  expect(piep).not.toHaveBeenCalled();
  // No statechange event is sent: the next turn of piepen() reads the state afresh, and three
  // seconds contain at least one.
  stumm.mockReturnValue('running');
  await warten(3);
  expect(piep).toHaveBeenCalled();
});

// The first record lacks nearly everything, the second has fields of the wrong kind, such as a
// text for the alarm. Both claim to be on.
test.each([
  { an: true },
  { an: true, art: 'anker', radius: 50, seit: 1, waechter: 7, alarm: 'ja' },
])(
  'a record that is no watch leaves menu and page whole, and a watch can begin: %o',
  async (odd) => {
    const { tuer, id, starten, dokument } = await liegend();
    await tuer.einstellungSchreiben({ ...odd, id: Wache.id(id) });
    await oeffnen('#/auswahl');
    expect(finde('main').textContent).not.toContain('Wache an');
    await starten();
    expect(await dokument()).toMatchObject({ an: true, radius: 20 });
  },
);

test('a watch that has lost its centre says no longer that it runs, and the next can begin', async () => {
  const { tuer, id, starten, dokument } = await liegend();
  // Takes the centre out and keeps the rest, so the record looks like a running watch that has
  // nothing to measure from.
  const { wachepos: _, ...ohne } = Wache.neu('anker', MITTE, 50);
  // With its own id in the record this device is the guard, and so the one that has to end the
  // watch.
  const waechter = await tuer.geraetKennung();
  await tuer.einstellungSchreiben({ ...ohne, id: Wache.id(id), waechter });
  await wacheBeiStart();
  expect(await dokument()).toMatchObject({ an: false });
  // Written a second time because the restart has just switched it off. Now starten() meets the
  // broken record itself.
  await tuer.einstellungSchreiben({ ...ohne, id: Wache.id(id), waechter });
  await starten();
  expect(await dokument()).toMatchObject({ an: true, wachepos: { breite: 54.5 } });
});

test('a watch sees the vehicle again once positions are allowed again', async () => {
  const { gps, starten, abtreiben } = await liegend();
  await starten();
  // The browser has forgotten the permission, and with it the watch.
  gps.verweigern();
  gps.vergessen();
  // Just over one turn of the 30-second beat, which goes on although no fix comes.
  await warten(31);
  await abtreiben();
  await bis(() => alarmanzeige() !== null);
});

test('a watch that a dark screen would end says so, and in the morning that it has slept', async () => {
  // The refused lock means that the screen cannot be kept on, which the page has to tell.
  const sperre = vi.spyOn(navigator.wakeLock, 'request').mockRejectedValue(new Error('Akku'));
  const verborgen = vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
  onTestFinished(() => {
    for (const attrappe of [sperre, verborgen]) attrappe.mockRestore();
  });
  // The test before may have left it on.
  Bildschirm.aus();
  const { starten } = await liegend();
  await wacheBeiStart();
  await starten();
  // Each try lets another 30 seconds pass, since the notice need not stand there right after the
  // start.
  await bis(async () => {
    await warten(30);
    return finde('.wache-waechter').textContent.includes('schläft die Wache mit ein');
  });
  // The replaced getter fires no event, so each change is announced by hand. The value is set
  // first, because a listener reads it when the event arrives.
  const schlafen = async (sekunden: number) => {
    verborgen.mockReturnValue(true);
    document.dispatchEvent(new Event('visibilitychange'));
    await warten(sekunden);
    verborgen.mockReturnValue(false);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  // Half a minute in the dark is too short to be reported. The eight hours below are, from 12 to
  // 20 o'clock.
  await schlafen(30);
  expect(finde('.wache-schlaf').textContent).toBe('');
  await schlafen(8 * 3600);
  expect(finde('.wache-schlaf').textContent).toMatch(
    /^Achtung: Von 12:[\d:]+ bis 20:[\d:]+ Uhr hat die Wache geschlafen/,
  );
});

test('a telephone call that takes the sound of a watch away is told too', async () => {
  const { tuer, id, starten } = await liegend();
  await starten();
  await tuer.einstellungAendern(Wache.id(id), (w) => w && { ...w, ton: true });
  wache.dok = null;
  // Any state but "running" counts as without sound in bitteZeigen(), so an interruption needs no
  // case of its own.
  const ton = vi.spyOn(AudioContext.prototype, 'state', 'get').mockReturnValue('interrupted');
  onTestFinished(() => ton.mockRestore());
  await wacheBeiStart();
  await warten(2);
  expect(document.querySelector('.wache-banner')?.textContent).toContain('läuft ohne Ton');
});
