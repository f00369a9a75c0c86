/*
 * Plays the person-overboard search in a browser, from the press in the cockpit through sightings,
 * sheets and page changes to the end of the case and its report. Position fixes are fed in by hand
 * through `gps`, and what was stored is read back through `tuer`, so a test can compare screen and
 * data. `aufSee` prepares a cockpit with one fix, `druecken` raises the case, and `inSuche` joins
 * the two for tests that begin on the search page. The recording lives in module state and
 * outlasts a page, so it has to be ended after each test. `warten` counts in seconds, which the
 * tests set against the intervals of the recording and the message field.
 */
import '../../../stil.css';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import {
  dateienWaehlen,
  finde,
  folge,
  knopf,
  oeffnen,
  setze,
  texte,
} from '../../../anwendung/beispiele/seiten.ts';
import { gelungen, idVon } from '../../../anwendung/beispiele/tuer.ts';
import { MOB_NAME } from '../../../cockpit/regeln/segeln/index.ts';
import { bis, imCockpit, warten } from '../../../cockpit/seiten/beispiele/cockpit.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { doppeltippAbfangen } from '../../../kern/seiten/ablauf/doppeltipp.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { nurEinmal } from '../../../kern/seiten/formular/index.ts';
import * as Bildschirm from '../../../kern/seiten/geraet/bildschirm.ts';
import { fahrzeugLiegtMerken } from '../../../kern/seiten/geraet/wachhalten.ts';
import { h } from '../../../kern/seiten/h.ts';
import { autoTakt } from '../../../konto/seiten/automatik.ts';
import { sichtungen } from '../../regeln/mob/index.ts';
import { mobAufnehmen, mobEnde, mobLauf } from './lauf.ts';
import { zurSucheZurueck } from './neustart.ts';

/**
 * In degrees and decimal minutes this latitude is 54° 12,345', because 0.20575 × 60 = 12.345. The
 * texts for the radio call are checked against that form.
 */
const FALL = { breite: 54.20575, laenge: 8.5, kurs: 0, geschwindigkeit: 2.5 };
/**
 * This lies 0.005° due north of FALL, which is 0.3 minutes of latitude or about 556 m. The boat
 * has gone on and the person is behind it, so the course back is 180°.
 */
const WEITER = { ...FALL, breite: 54.21075 };
/** Many devices tell no speed while they lie still. */
const OHNE_FAHRT = { breite: FALL.breite, laenge: FALL.laenge };

/**
 * The fix is given before any press, so a case raised straight away has a place to start from.
 * Tests about an old or missing position let time pass between this call and the press.
 */
async function aufSee() {
  const cockpit = await imCockpit('segelboot-monohull');
  // `mobLauf` and its interval belong to the module and would run on into the next test, where
  // `mobBeobachten` would treat the case as a previous one.
  onTestFinished(mobEnde);
  cockpit.gps.fix(FALL);
  return {
    ...cockpit,
    // Reads the stored events anew at each call and keeps those with a `mob` value, so a count
    // taken after a second press shows whether another case was written.
    faelle: async () =>
      (await cockpit.tuer.ereignisStaende(cockpit.id)).filter(
        ({ aktuell }) => aktuell.werte['mob'],
      ),
  };
}

/**
 * Goes through the real button and not through the data layer, so that recording and alarm are
 * running as well when the test begins.
 */
async function inSuche() {
  const see = await aufSee();
  await druecken();
  const [fall] = await see.faelle();
  const id = fall?.objekt.id ?? '';
  return {
    ...see,
    fall: id,
    // A function and not a value: the tests write in between and need the state as it is stored at
    // the time of the call.
    werte: async (): Promise<Rohwerte> => (await see.tuer.mobFall(id))?.werte ?? {},
  };
}

/**
 * The address changes as soon as the case is stored, but the page for it is still to be drawn.
 * Without waiting for `zeige`, a test could look for the header while the cockpit is still there.
 */
async function druecken(text = MOB_NAME): Promise<void> {
  knopf(text).click();
  await bis(() => location.hash.includes('/cockpit/mob/'));
  await zeige();
}

const kopf = () => texte('.mob-kopf > *').join(' | ');
/**
 * Looks for a part of the text, so a message still standing from an earlier step would match too.
 * Where the same words are expected twice in a row, the test first has to let the old message run
 * out.
 */
const gemeldet = (text: string) => bis(() => texte('.mob-meldung').join().includes(text));

/**
 * A minute passes between the first tap and the confirmation. A test that checks the duration
 * afterwards thereby also checks that the end is taken from the first tap and not from the answer
 * to the question.
 */
async function beenden(text: string, ja: string): Promise<void> {
  knopf(text).click();
  await warten(60);
  knopf(ja).click();
  await bis(() => kopf().includes('– beendet'));
}

test('from the press to the report', async () => {
  const { gps, tuer } = await inSuche();
  // The header changes with each fix and with the running time, so a screen reader must not read
  // it out as live text.
  expect(finde('.mob-kopf').ariaLive).toBe('off');
  gps.fix(WEITER);
  expect(kopf()).toMatch(/^Person über Bord \| .*\| Entfernung 556 m \| Kurs zur Person 180°$/);

  knopf('Wind/Strömung').click();
  for (const [feld, wert] of Object.entries({
    windStaerke: '5',
    windRichtung: 'W',
    stromRichtung: '180',
    stromKn: '1',
  })) {
    setze(`[name=${feld}]`, wert);
  }
  knopf('Übernehmen').click();
  await gemeldet('Übernommen.');
  // Moves only the clock and fires no timers. The fix after it is needed because the one before is
  // now half an hour old.
  vi.setSystemTime(Date.now() + 30 * 60_000);
  gps.fix(WEITER);
  await beenden('Person geborgen', 'Ja, Person ist an Bord');
  // The minute that `beenden` waits before confirming does not show: press and first tap are 30
  // minutes apart, and 30 min 00 s is what has to stand here, not 31.
  expect(kopf()).toMatch(/^Person über Bord – beendet \| Dauer 30 min 00 s/);
  // The current of 1 kn towards 180° carries 926 m south in half an hour. The west wind adds a
  // push to the east of about 197 m, which turns the direction from 180° to 168° and lengthens the
  // way to 948 m.
  expect(texte('.mob-bereich')).toEqual([
    'Suchbereich geschätzt: Richtung 168°, 948 m · Wind 18 kn',
  ]);
  expect(texte('.mob-meldung').join()).toMatch(/^Beendet\. Trage jetzt die Angaben/);
  // Both traces of the recording have to be gone: the one in memory, which holds the timer, and
  // the stored note, from which a new start would take the recording up again.
  expect(mobLauf).toBeNull();
  expect(await tuer.mobLaeuft()).toBeNull();

  await folge('Bericht');
  setze('#mob-f-weste', 'ja');
  knopf('Als Nachtrag speichern').click();
  await bis(() => texte('td').includes('Rettungsweste getragen: leer → ja'));
});

// The second tap lands on a button element that did not exist at the first one, so a guard kept on
// the element would let it through. What holds is the flag `loestAus` of the module, and after it
// the check of the address.
test('two taps raise one case, also when the cockpit is built anew between them', async () => {
  const { faelle, adresse } = await aufSee();
  knopf(MOB_NAME).click();
  await oeffnen(adresse);
  knopf(MOB_NAME).click();
  await bis(() => location.hash.includes('/cockpit/mob/'));
  await zeige();
  expect(await faelle()).toHaveLength(1);
});

// The write is held open and then rejected by hand, so that both messages of one press can be
// seen: the early one while it hangs and the final one when it fails.
test('a device that hangs at the press tells where it was, and nobody stands before a dead button', async () => {
  const { tuer } = await aufSee();
  let scheitern: (fehler: Error) => void = () => {};
  vi.spyOn(tuer, 'personUeberBord').mockReturnValue(
    new Promise((_, ablehnen) => {
      scheitern = ablehnen;
    }),
  );
  knopf(MOB_NAME).click();
  // One second more than `GEDULD_MS`, after which the early message appears.
  await warten(4);
  // The time is that of the press and not of the message four seconds later, because `ausloesen`
  // puts the text together before it starts to wait. Time and place have to be in it since nothing
  // else has kept them yet.
  expect(texte('.cockpit-meldungen .meldung')[0]).toMatch(
    /^Das Speichern dauert noch\..* Gedrückt um 12:00:00 Uhr, 54° 12,345' N {2}008° 30,000' O\.$/,
  );
  scheitern(new Error('Die Platte fehlt.'));
  // The failure message carries the same time and place again, as it may be the only record of
  // them that is left.
  await bis(() =>
    texte('.cockpit-meldungen .meldung').join().includes('Die Platte fehlt. Gedrückt'),
  );
});

test('the alarm waits for no other button', async () => {
  const { tuer, faelle } = await aufSee();
  // A request that never settles keeps the weather button busy for the whole test. If the alarm
  // shared the guard of that button, the press below would be swallowed and `druecken` would wait
  // in vain.
  vi.spyOn(tuer, 'holeJson').mockReturnValue(new Promise(() => {}));
  gelungen(await tuer.ereignisartenVorauswahlUebernehmen());
  await zeige();
  knopf('Wetter').click();
  await druecken();
  expect(await faelle()).toHaveLength(1);
});

// This case starts from the form for events and not from the alarm button, yet has to arrive at
// the same search page. As it is an exercise from the outset, the button that would turn a real
// case into one must be missing.
test('an exercise comes from an ordinary button and says what it is', async () => {
  const { tuer, id } = await aufSee();
  await oeffnen(`#/aktivitaet/${id}/cockpit/ereignis`);
  const boje = (await tuer.ereignisartenListe()).find(({ aktuell }) =>
    aktuell.werte.bezeichnung.startsWith('Boje über Bord'),
  );
  setze('[name=artId]', boje?.objekt.id ?? '');
  finde('[type=submit]').click();
  await bis(() => location.hash.includes('/cockpit/mob/'));
  await zeige();
  expect(kopf()).toMatch(/^Boje über Bord \(Übung\) – Übung \|/);
  expect(texte('.mob-tasten > *')).not.toContain('War nur eine Übung');
  knopf('Übung beendet').click();
  expect(texte('[role=dialog] h2')).toEqual(['Übung wirklich beenden?']);
  knopf('Ja, Übung beenden').click();
  await bis(() => kopf().includes('– beendet'));
});

test('a sighting moves the search, and a write that fails takes nothing from the screen', async () => {
  const { gps, tuer, werte } = await inSuche();
  gps.fix(WEITER);
  // Fails the writes that go through this one method and leaves reading intact, so the page can
  // still be drawn from what was stored before.
  const schreiben = vi
    .spyOn(tuer, 'ereignisFortschreiben')
    .mockRejectedValue(new Error('Die Platte fehlt.'));
  for (const text of ['Person gesichtet', 'Wind/Strömung', 'Übernehmen']) {
    knopf(text).click();
    // Opening the sheet for wind and current writes nothing, so no error is to be expected at that
    // step.
    if (text !== 'Wind/Strömung') await gemeldet('Die Platte fehlt.');
    // A message stands for 10 seconds. After 11 it is gone, and the next round cannot take the old
    // error for its own.
    await warten(11);
  }
  knopf('War nur eine Übung').click();
  knopf('Ja, Übung beenden').click();
  await gemeldet('Die Platte fehlt.');
  // The distance is still measured to the place of the press, so the failed sighting has not moved
  // the search. The pattern leaves room for an age in front of the figure, as the fix is more than
  // half a minute old by now.
  expect(kopf()).toContain(' 556 m');
  // The end has failed too, so the recording must go on. Stopping it before the end is stored
  // would lose the way of a case that is still open.
  expect(mobLauf).not.toBeNull();

  schreiben.mockRestore();
  gps.fix(WEITER);
  knopf('Person gesichtet').click();
  await gemeldet('Neue Stelle gesetzt');
  expect(kopf()).toContain('Entfernung 0 m');
  // Exactly one: the attempt that failed earlier has left nothing behind in the data.
  expect(sichtungen(await werte())).toHaveLength(1);
});

test('what fails behind the search leaves it on the screen', async () => {
  // The rejected action hangs on a button that is not part of the page, like work that finishes
  // after its page has gone. The error has to go into the short message and must not replace the
  // search with an error page.
  await inSuche();
  await nurEinmal(document.createElement('button'), () => Promise.reject(new Error('Zu spät.')));
  expect(kopf()).toContain('Entfernung 0 m');
  expect(document.querySelector('.kurzmeldung')?.textContent).toBe('Zu spät.');
});

test('without a position at the press there is a page all the same, also in large letters', async () => {
  await page.viewport(320, 568);
  document.documentElement.style.fontSize = '225%';
  onTestFinished(() => document.documentElement.removeAttribute('style'));
  const { gps, fall } = await (async () => {
    const see = await aufSee();
    // Just over two minutes, after which the fix from `aufSee` no longer counts as a position. The
    // case is then stored with its time alone, as the check of `mobStart` shows.
    await warten(121);
    await druecken();
    return { ...see, fall: (await see.faelle())[0] };
  })();
  expect(fall?.aktuell.werte['mobStart']).toEqual({ ms: expect.any(Number) });
  expect(kopf()).toContain('Keine Position');
  await bis(async () => {
    // Time has to move within the polling, since the timers of page and recording are what bring
    // the message about.
    await warten(1);
    return texte('.mob-meldung').join().includes('Andere Geräte sind nicht alarmiert.');
  });
  const hinweis = finde('.mob-ohne-karte');
  // The hint must fit its box without scrolling, even on the smallest screen with the largest
  // letters. A scroll height above the client height would mean that part of it is cut off.
  expect(hinweis.scrollHeight).toBeLessThanOrEqual(hinweis.clientHeight);
  expect(hinweis.getBoundingClientRect().top).toBeGreaterThanOrEqual(
    finde('.mob-kopf').getBoundingClientRect().bottom,
  );
  gps.fix(FALL);
  // The first fix brings what leads back, and what is read into the radio.
  await bis(async () => {
    // `ortNachtragen` gives up while a save is under way, so the first fix may be turned away. The
    // recording offers it again each second while it is at most 5 seconds old, and these rounds
    // give it the time for that.
    await warten(1);
    return document.querySelector('.mob .kv-rahmen') !== null;
  });
  expect(kopf()).toContain('Entfernung 0 m');
  knopf('Notruf').click();
  await bis(() => texte('.notfunk-zeilen p').includes("Position 54° 12,345' N  008° 30,000' E"));
});

test('the way goes on behind other pages, a point a second, until the case ends elsewhere', async () => {
  const { gps, tuer, fall } = await inSuche();
  await oeffnen('#/auswahl');
  // One watch, also after the page has changed: the new page must neither end it nor start a
  // second one beside it.
  expect(gps.wachen()).toBe(1);
  for (let i = 0; i < 8; i++) {
    gps.fix(WEITER);
    await warten(1);
  }
  expect(mobLauf?.punkte.length).toBeGreaterThanOrEqual(8);
  // Saves are at least 5 seconds apart, so the stored way lags behind the one in memory. Six of
  // the eight points are enough to show that it is saved while the case runs.
  await bis(async () => (await tuer.mobWegLesen(fall)).length >= 6);
  // The recording repeats a fix only while it is no older than 5 seconds. After 7 seconds it has
  // stopped adding points, which the unchanged length two seconds later confirms.
  await warten(7);
  const davor = mobLauf?.punkte.length;
  await warten(2);
  expect(mobLauf?.punkte.length, 'no point from a stale fix').toBe(davor);
  // Ends the case in the data alone, past the page and the recording, just as a change that came
  // in from another device would.
  gelungen(await tuer.mobBeenden(fall));
  // The recording looks at the stored case on every tenth tick, so 11 seconds contain such a look
  // wherever the count stands.
  await warten(11);
  await bis(() => mobLauf === null);
  await zeige();
  expect(gps.wachen()).toBe(0);
  // Before the recording stops it saves once more. Without that, points taken since the last
  // regular save would be missing here.
  expect(await tuer.mobWegLesen(fall)).toHaveLength(davor ?? 0);
});

test('the way of a case is stored to its last point when the next one begins', async () => {
  const { gps, tuer, adresse, fall } = await inSuche();
  // Three seconds are less than the gap between two saves, so the newest points are likely to be
  // in memory only when the next case begins. `mobBeobachten` then has to save the previous
  // recording, which it still holds, after it has put the new one in its place.
  for (let i = 0; i < 3; i++) {
    await warten(1);
    gps.fix(WEITER);
  }
  const bisher = mobLauf?.punkte.length ?? 0;
  await oeffnen(adresse);
  await druecken();
  // The recording of the new case holds its writes back until its page stands, at most one second.
  // The rest of the old way is saved only after that.
  await warten(2);
  await bis(async () => (await tuer.mobWegLesen(fall)).length >= bisher);
  expect(mobLauf?.id).not.toBe(fall);
});

test('distance and course of a place that the boat has left say how old they are', async () => {
  const { gps } = await inSuche();
  gps.fix(WEITER);
  // Ten seconds are still shown as current. At 25 the header names the age, and at 125 the
  // position is given up and the header says that GPS is searching.
  await warten(10);
  expect(kopf()).toContain('| Entfernung 556 m |');
  await warten(15);
  expect(kopf()).toContain('| Entfernung vor 25 s 556 m |');
  await warten(100);
  expect(kopf()).toContain('| Entfernung GPS sucht … |');
  gps.fix(WEITER);
  expect(kopf()).toContain('| Entfernung 556 m |');
});

test('a place that is only roughly known shows as such, until the first exact fix', async () => {
  const { gps } = await aufSee();
  gps.fix({ ...FALL, genauigkeit: 1500 });
  await druecken();
  gps.fix({ ...WEITER, genauigkeit: 900 });
  // The uncertainty shown is that of the place at the press, 1500 m, and not that of the newer
  // fix, 900 m: the larger of the two decides how far the figure can be trusted.
  expect(kopf()).toContain('| Entfernung ±1,5 km 556 m |');
  // The exact fix replaces the rough place of the press, and the distance falls from 556 m to 0
  // because both are now the same point. The fix is repeated because one that comes during a save
  // is not used for this.
  await bis(async () => {
    await warten(1);
    gps.fix(WEITER);
    return kopf().includes('| Entfernung 0 m |');
  });
  // From here on the place of the case is exact and the boat's own is rough, so now the 800 m of
  // the fix are shown.
  gps.fix({ ...FALL, genauigkeit: 800 });
  expect(kopf()).toContain('| Entfernung ±800 m 556 m |');
});

test('a phone that is woken for the press says how far the boat may have gone since its last fix', async () => {
  const { gps } = await aufSee();
  await warten(60);
  await druecken();
  gps.fix(WEITER);
  // A fix that is a minute old is not refused at the press but taken with a wider radius. The
  // header is read without any wait after the new fix, before the better place can have been
  // stored.
  expect(kopf()).toContain('| Entfernung ±1,6 km 556 m |');
  expect(texte('.mob-bereich').join()).toContain('Ort nur auf ±1,6 km bekannt');
});

// Six seconds are just past the 5 for which the recording takes a fix as fresh, and 60 are long
// enough for the old place to have become vague. In both cases the place of the case has to be the
// first of the two given to `stilliegen`.
test.each([6, 60])(
  'a device that has told no news for %i s tells where it is at the press',
  async (sekunden) => {
    const { gps, faelle } = await aufSee();
    gps.fix(OHNE_FAHRT);
    gps.stilliegen(OHNE_FAHRT, WEITER);
    await warten(sekunden);
    await druecken();
    await bis(async () => {
      await warten(1);
      return !texte('.mob-bereich').join().includes('Ort nur auf');
    });
    expect(kopf()).toContain('| Entfernung 0 m |');
    expect((await faelle())[0]?.aktuell.werte['mobOrt']).toMatchObject({ breite: FALL.breite });
  },
);

test('a phone that begins with a rough place leads back by the better one that is known', async () => {
  const { gps } = await aufSee();
  gps.stilliegen({ ...WEITER, genauigkeit: 2000 });
  await warten(6);
  await druecken();
  expect(kopf()).toContain('| Entfernung 0 m |');
  await warten(3);
  // This fix is 0.001° north of FALL, about 111 m. It shows that the boat's way goes on from the
  // exact place and not from the rough one 556 m away.
  gps.fix({ ...FALL, breite: 54.20675 });
  expect(kopf()).toContain('| Entfernung 111 m |');
  await warten(10);
  expect(kopf()).toContain('| Entfernung 111 m |');
  // The rough answer must not get into the recorded way either, where it would draw a jump of half
  // a kilometre that the boat never made.
  expect(mobLauf?.punkte.map(([breite]) => breite)).not.toContain(WEITER.breite);
  gps.fix({ ...WEITER, genauigkeit: 2000 });
  expect(kopf()).toContain('| Entfernung ±2,0 km 556 m |');
});

test('a rough place counts at once where nothing is known, and after a while where nothing better comes', async () => {
  const { gps } = await aufSee();
  gps.stilliegen({ ...WEITER, genauigkeit: 2000 });
  await warten(6);
  await druecken();
  await warten(5);
  gps.fix({ ...WEITER, breite: 54.21575, genauigkeit: 2000 });
  // The new rough fix is passed over at first. The header still uses the exact one from the start,
  // 6 + 5 = 11 seconds old, and so shows 0 m.
  expect(kopf()).toContain('| Entfernung vor 11 s 0 m |');
  await warten(5);
  // Five seconds later nothing better has come, and the rough place is used: 0.01° north of FALL,
  // about 1,1 km. The uncertainty has grown from 2,0 to 2,1 km with its age.
  expect(kopf()).toContain('| Entfernung ±2,1 km 1,1 km |');
  gps.fix({ ...WEITER, genauigkeit: 2500 });
  expect(kopf()).toContain('| Entfernung ±2,5 km 556 m |');
  gps.stilliegen({ ...WEITER, genauigkeit: 9000 });
  // After two minutes the earlier places have lapsed, so even one with 9 km of uncertainty is
  // better than none and is taken without a delay.
  await warten(121);
  knopf('Person gesichtet').click();
  await bis(() => kopf().includes('| Entfernung ±9,0 km 556 m |'));
});

test('a position service that never answers again leaves the search with what is known', async () => {
  const { gps } = await aufSee();
  await warten(6);
  await druecken();
  // The last fix came 6 seconds before the press, so after 20 more its age is 26. Losing the
  // service must not wipe it from the header; only its age may, 100 seconds later.
  await warten(20);
  expect(kopf()).toContain('| Entfernung vor 26 s 0 m |');
  gps.verlieren();
  expect(kopf()).toContain('| Entfernung vor 26 s 0 m |');
  await warten(100);
  expect(kopf()).toContain('| Entfernung GPS sucht … |');
});

test('one that is woken for a sighting takes its next fix, and without one says how far it may be off', async () => {
  const { gps, werte } = await inSuche();
  await warten(60);
  knopf('Person gesichtet').click();
  gps.fix(WEITER);
  await gemeldet('Neue Stelle gesetzt');
  // The sighting takes the fix that came after the tap, with its own accuracy of 10 m. The
  // minute-old place known at the tap would have been 556 m off.
  expect(sichtungen(await werte())).toMatchObject([{ breite: WEITER.breite, genauigkeit: 10 }]);
  await warten(60);
  knopf('Person gesichtet').click();
  // The sighting holds out a moment for a fresh fix. As none comes, it is stored with the old one,
  // whose accuracy has been widened from 10 m to more than 1500 m for the minute that has passed.
  await warten(3);
  await bis(async () => sichtungen(await werte()).length === 2);
  expect(sichtungen(await werte())[1]?.genauigkeit).toBeGreaterThan(1500);
});

test.each([6, 60])(
  'one that has told no news for %i s tells where it is at the sighting',
  async (sekunden) => {
    const { gps, werte } = await inSuche();
    gps.fix(OHNE_FAHRT);
    gps.stilliegen(WEITER, FALL);
    await warten(sekunden);
    knopf('Person gesichtet').click();
    await gemeldet('Neue Stelle gesetzt');
    expect(sichtungen(await werte())).toMatchObject([{ breite: WEITER.breite, genauigkeit: 10 }]);
  },
);

// Two outcomes with the same rough answer: in the first round an exact fix follows within the
// waiting time and is used, in the second none follows, and the older exact place still wins over
// the rough one.
test('a rough first answer takes the place of no better one at a sighting', async () => {
  const { gps, werte } = await inSuche();
  gps.fix(OHNE_FAHRT);
  gps.stilliegen({ ...WEITER, genauigkeit: 2000 });
  await warten(6);
  knopf('Person gesichtet').click();
  await warten(1);
  gps.fix(WEITER);
  await gemeldet('Neue Stelle gesetzt');
  expect(sichtungen(await werte())).toMatchObject([{ breite: WEITER.breite, genauigkeit: 10 }]);
  gps.fix(OHNE_FAHRT);
  await warten(6);
  knopf('Person gesichtet').click();
  await warten(3);
  await bis(async () => sichtungen(await werte()).length === 2);
  expect(sichtungen(await werte())[1]).toMatchObject({ breite: FALL.breite });
});

test('whoever has refused the position does not wait for it', async () => {
  const { gps } = await inSuche();
  gps.verweigern();
  await warten(121);
  expect(kopf()).toContain('| Entfernung GPS nicht erlaubt |');
  // No time is let pass after the tap: with the permission refused, waiting for a fix could bring
  // nothing.
  knopf('Person gesichtet').click();
  await gemeldet('Zurzeit gibt es keine GPS-Position.');
});

test('the answer to a tap can be read before the page tells who has been alarmed', async () => {
  await inSuche();
  knopf('Person gesichtet').click();
  await gemeldet('Neue Stelle gesetzt');
  // After 3 seconds the answer still counts as unread, since `LESEN_MS` is 4 seconds. At 6 the
  // field is free, and the message about the alarm may take its place.
  await warten(3);
  expect(texte('.mob-meldung').join()).toContain('Neue Stelle gesetzt');
  await warten(3);
  await gemeldet('Andere Geräte sind nicht alarmiert.');
});

test('positions come again once they are allowed again', async () => {
  const { gps } = await inSuche();
  // The browser has forgotten the permission, and with it the watch.
  gps.verweigern();
  gps.vergessen();
  // On every fifth tick the recording asks for the position watch again, so 6 seconds contain one
  // such attempt. Without it the fix below would reach nobody.
  await warten(6);
  gps.fix(WEITER);
  expect(kopf()).toContain('| Entfernung 556 m |');
});

test('a new start leads back to the search, and takes nobody from a page that he has asked for', async () => {
  const { tuer, id, fall } = await inSuche();
  const suche = location.hash;
  for (const [adresse, ziel] of [
    ['#/', suche],
    ['#/auswahl', '#/auswahl'],
  ] as const) {
    // A new start finds no recording in memory. `mobEnde` also clears the stored note, so the note
    // has to be written again afterwards, or there would be nothing to go back to.
    mobEnde();
    await oeffnen(adresse);
    await tuer.mobLaeuftMerken({ ereignisId: fall, aktivitaetId: id });
    await zurSucheZurueck(tuer, async () => {});
    expect(location.hash).toBe(ziel);
  }
});

test('a search that another device has ended holds up one start, and no further one', async () => {
  const { tuer, id, fall } = await inSuche();
  mobEnde();
  await oeffnen('#/');
  await tuer.mobLaeuftMerken({ ereignisId: fall, aktivitaetId: id });
  gelungen(await tuer.mobBeenden(fall));
  const programm = vi.fn(async () => {});
  // Of the two starts only one may call `programm`. The finished case must neither take the user
  // to its page nor be looked into again at the second start.
  for (let start = 0; start < 2; start++) await zurSucheZurueck(tuer, programm);
  expect(location.hash).toBe('#/');
  expect(programm).toHaveBeenCalledOnce();
});

test('a search that goes on in the night after the last day is found, and prolongs no trip', async () => {
  const { tuer, id, fall } = await inSuche();
  // Fourteen hours on from noon is two in the morning, after the last day of the trip. The
  // recording resumes and the trip stays in the list, but its end date must not be moved to keep
  // it there.
  vi.setSystemTime(Date.now() + 14 * 3_600_000);
  mobEnde();
  await tuer.mobLaeuftMerken({ ereignisId: fall, aktivitaetId: id });
  await mobAufnehmen();
  await oeffnen('#/aktivitaeten');
  expect(finde(`a[href="#/aktivitaet/${id}"]`).checkVisibility()).toBe(true);
  expect((await tuer.aktivitaetLaden(id))?.aktuell.werte.bisDatum).toBe('2026-06-15');
});

test('only the device that raised a case records it', async () => {
  const { tuer, id, faelle } = await aufSee();
  // Writes the case straight to the data, so nothing records it yet. Changing the device's own
  // identifier afterwards makes it a case that some other device has raised.
  await idVon(tuer.personUeberBord(id, { position: { ...FALL } }));
  const fall = (await faelle())[0]?.objekt.id ?? '';
  await tuer.rcSchreiben({ geraetId: 'ge-anderes' });
  fahrzeugLiegtMerken(true);
  await oeffnen(`#/aktivitaet/${id}/cockpit/mob/${fall}`);
  expect(Bildschirm.gewuenscht(), 'both search by it').toBe(true);
  // Time enough for the page to have started a recording by mistake. Distance and map work all the
  // same, as both devices search.
  await warten(2);
  expect([mobLauf, kopf()]).toEqual([null, expect.stringContaining('Entfernung 0 m')]);
  // The stored note overrides the comparison of devices: `mobAufnehmen` goes straight to
  // `mobBeobachten`, because the note can only mean that this device was recording when it
  // stopped.
  await tuer.mobLaeuftMerken({ ereignisId: fall, aktivitaetId: id });
  await mobAufnehmen();
  expect(mobLauf?.id).toBe(fall);
});

test('the case that is recorded keeps the recording beside one that nobody has ended', async () => {
  const { adresse, fall } = await inSuche();
  await oeffnen(adresse);
  await druecken();
  const neuer = mobLauf?.id;
  expect(neuer).not.toBe(fall);
  // The cockpit shows both open cases and tries to continue them. As `mobWeiter` does nothing
  // while a recording runs, the older case cannot take it away from the newer.
  await oeffnen(adresse);
  await warten(2);
  expect([mobLauf?.id, texte('.fragekarte a')]).toEqual([
    neuer,
    Array(2).fill('Richtung und Abstand zurück'),
  ]);
});

test.each([
  [375, 553],
  [667, 331],
])(
  'at %i × %i, where a browser keeps its bars, figures and map stay and the rest is scrolled to',
  async (breite, hoehe) => {
    await page.viewport(breite, hoehe);
    const { gps } = await inSuche();
    gps.fix(WEITER);
    knopf('Person gesichtet').click();
    await gemeldet('Neue Stelle gesetzt');
    expect(finde('.kv-karte').getBoundingClientRect().height).toBeGreaterThan(40);
    // True if the point at the middle of the element really belongs to it, so a bar or message
    // lying above makes this false even though the element is within the window.
    const oben = (element: Element) => {
      const { x, y, width, height } = element.getBoundingClientRect();
      return element.contains(document.elementFromPoint(x + width / 2, y + height / 2));
    };
    for (const taste of document.querySelectorAll('.mob-info > .knopf, .mob-tasten > *')) {
      taste.scrollIntoView({ block: 'nearest' });
      expect.soft(oben(taste), taste.textContent ?? '').toBe(true);
      // Checked after each scroll: the buttons may move, but the distance has to stay in view all
      // the while.
      expect(oben(finde('.mob-entfernung > strong'))).toBe(true);
    }
    knopf('Checkliste').click();
    expect(finde('[role=dialog]').getBoundingClientRect().top).toBe(0);
  },
);

test.each([
  [360, 740],
  [740, 360],
  [820, 1180],
  [1180, 820],
])('at %i × %i all of it is in sight, and no message covers a button', async (breite, hoehe) => {
  await page.viewport(breite, hoehe);
  const { gps, tuer } = await aufSee();
  // A failed attempt at once makes sure that the message about the alarm appears, so the layout is
  // measured with a message on the screen.
  Object.assign(tuer, { mobSignalSenden: async () => ({ ok: false }) });
  await druecken();
  // Returns the rounded position and size of each part, so that two calls can be compared. On the
  // way it checks that each lies wholly within the window.
  const orte = () =>
    [...document.querySelectorAll('.mob-kopf > *, .mob-info > *, .mob-tasten > *')].map(
      (element) => {
        const { x, y, width, height } = element.getBoundingClientRect();
        expect
          .soft(
            x >= 0 && y >= 0 && x + width <= breite && y + height <= hoehe,
            element.textContent ?? '',
          )
          .toBe(true);
        return [x, y, width, height].map(Math.round).join();
      },
    );
  const vorher = orte();
  // A new version is offered.
  document.body.append(h('div', { class: 'update-hinweis', text: 'Jetzt neu laden' }));
  gps.fix(WEITER);
  await warten(1);
  await gemeldet('Andere Geräte sind nicht alarmiert.');
  // Ten hours and 77 km give the header its longest figures. Neither these, nor the message, nor
  // the offered update may shift a button from under a thumb, hence the comparison with the places
  // from before.
  vi.setSystemTime(Date.now() + 10 * 3_600_000);
  gps.fix({ ...WEITER, breite: 54.9 });
  expect(kopf()).toMatch(/10 h 00 min \d\d s .* 77,2 km/);
  expect(orte()).toEqual(vorher);
  for (const taste of document.querySelectorAll('.mob :is(button, a.taste)')) {
    const { x, y, width, height } = taste.getBoundingClientRect();
    if (width > 0)
      expect(taste.contains(document.elementFromPoint(x + width / 2, y + height / 2))).toBe(true);
  }
});

/**
 * Tests the middle of the mark against the map's own rectangle, as a mark can exist in the
 * document and yet lie outside the part of the map that is shown.
 */
function aufDerKarte(marke: string): boolean {
  const karte = finde('.kv-karte').getBoundingClientRect();
  const { x, y, width, height } = finde(marke).getBoundingClientRect();
  const [rechts, unten] = [x + width / 2 - karte.x, y + height / 2 - karte.y];
  return rechts > 0 && rechts < karte.width && unten > 0 && unten < karte.height;
}

test.each([
  [320, 568, 100],
  [360, 740, 150],
  [320, 568, 200],
  [360, 740, 200],
  [740, 360, 200],
  [568, 320, 200],
  [1180, 820, 200],
])(
  'at %i × %i with text at %i percent figures, map, search area and „Notruf“ are in sight',
  async (...groesse) => {
    const [breite, hoehe, prozent] = groesse;
    await page.viewport(breite, hoehe);
    // The sizes are taken from a base of 112.5 percent, so 200 percent of text becomes 225 percent
    // here.
    document.documentElement.style.fontSize = `${1.125 * prozent}%`;
    onTestFinished(() => document.documentElement.removeAttribute('style'));
    const { gps } = await inSuche();
    // The person is marked 77 km north, and the boat then jumps back to FALL. The map has to
    // choose a scale that shows both marks at once.
    gps.fix({ ...WEITER, breite: 54.9 });
    knopf('Person gesichtet').click();
    await gemeldet('Neue Stelle gesetzt');
    gps.fix(FALL);
    // The message takes half of the map, and tells to drag the person on the other half.
    await warten(1);
    await bis(() => ['.kv-warnung', '.kv-position'].every(aufDerKarte));
    await warten(11);
    // The fix is 1 + 11 = 12 seconds old. This is the longest form of the line, with age and a
    // distance in kilometres, and so the hardest to fit in.
    expect(kopf()).toContain('| Entfernung vor 12 s 77,2 km |');
    const bereich = [...document.querySelectorAll('.mob-kopf :is(h1, span, strong), .mob-bereich')];
    const rechtecke = [...bereich, finde('.mob-info > .knopf')].map((element) => {
      // A range measures the text itself. The element's box could stay within the window while its
      // text runs out of it or over a neighbour.
      const text = document.createRange();
      text.selectNodeContents(element);
      const { left, right, top, bottom } = text.getBoundingClientRect();
      expect
        .soft([left >= 0, right <= breite, bottom <= hoehe], element.outerHTML)
        .not.toContain(false);
      // The box of a line is higher than its letters.
      const luft = (bottom - top) / 5;
      return { left, right, top: top + luft, bottom: bottom - luft, element };
    });
    for (const [nr, a] of rechtecke.entries()) {
      for (const b of rechtecke.slice(nr + 1)) {
        // How far two rectangles overlap in each direction; a negative value means a gap. Both
        // must be exceeded for a collision, since texts side by side or one below the other share
        // only one direction.
        const [quer, hoch] = [
          Math.min(a.right, b.right) - Math.max(a.left, b.left),
          Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top),
        ];
        // The box of a line is higher than its letters.
        const drauf = quer > 1 && hoch > 8;
        expect.soft(drauf, `${a.element.outerHTML} ${b.element.outerHTML}`).toBe(false);
      }
    }
    const [karte, meldung] = [finde('.mob-mitte'), finde('.mob-meldung')];
    // The extra pixel allows for rounding when the height of the map is odd.
    expect(meldung.offsetHeight).toBeLessThanOrEqual(karte.offsetHeight / 2 + 1);
    expect(karte.offsetHeight).toBeGreaterThan(130);
    for (const [element, rahmen] of [
      [finde('.mob-bereich'), '.mob-lage'],
      [knopf('Notruf'), '.mob-knoepfe'],
    ] as const) {
      const sichtbar = finde(rahmen).getBoundingClientRect();
      const { top, bottom } = element.getBoundingClientRect();
      expect.soft(top, rahmen).toBeGreaterThanOrEqual(sichtbar.top);
      expect.soft(bottom, rahmen).toBeLessThanOrEqual(Math.min(sichtbar.bottom, hoehe) + 1);
    }
  },
);

test('the other devices are told again and again until one attempt succeeds', async () => {
  const see = await aufSee();
  // Two failures, then success for every further call. The attempts fall at the press and on every
  // fifth second after it.
  const senden = vi.fn().mockResolvedValueOnce({ ok: false }).mockResolvedValueOnce({ ok: false });
  Object.assign(see.tuer, { mobSignalSenden: senden.mockResolvedValue({ ok: true, push: 1 }) });
  await druecken();
  knopf('Notruf').click();
  await bis(() => texte('[role=dialog] h2').includes('Notruf'));
  await warten(1);
  // The attempt has failed already, but an open sheet holds the message back: it answers no tap
  // and must not cover the distress call.
  expect(texte('.mob-meldung').join('')).toBe('');
  knopf('Schließen').click();
  await warten(1);
  await gemeldet('Andere Geräte sind nicht alarmiert.');
  await warten(4);
  // Six seconds have passed, so there has been the attempt at the press and the one at 5 seconds.
  // The third, at 10, succeeds.
  expect(senden).toHaveBeenCalledTimes(2);
  await warten(6);
  await gemeldet('Deine anderen Geräte sind alarmiert.');
  await warten(30);
  // Once an attempt has succeeded, the case is noted as reported and the ticks of the next 30
  // seconds send nothing more.
  expect(senden).toHaveBeenCalledTimes(3);
});

test('a service that notifies nobody is not taken for help that is on its way', async () => {
  const { tuer } = await aufSee();
  // The service has taken the alarm but reached nobody, by push or by mail. `ok` alone must not
  // lead to the text that the other devices are alarmed.
  const antwort = { ok: true, neu: true, push: 0, mail: false } as const;
  vi.spyOn(tuer, 'mobSignalSenden').mockResolvedValue(antwort);
  await druecken();
  await bis(async () => {
    await warten(1);
    return texte('.mob-meldung').join().includes('nur, solange dort Drovalin offen ist.');
  });
});

test('a new case does not claim the alarm of the one before', async () => {
  const { tuer, adresse } = await aufSee();
  const senden = vi.fn().mockResolvedValueOnce({ ok: true, push: 0, mail: true });
  // The second case gets an answer that never comes. Whatever text stands then can only be left
  // over from the first, so the field has to be empty.
  Object.assign(tuer, { mobSignalSenden: senden.mockReturnValue(new Promise(() => {})) });
  await druecken();
  await warten(1);
  await gemeldet('Deine anderen Geräte sind alarmiert.');
  await oeffnen(adresse);
  await druecken();
  await warten(3);
  expect(senden).toHaveBeenCalledTimes(2);
  expect(texte('.mob-meldung').join('')).toBe('');
});

test('with the case its alarm ends at once, before the phone is in a pocket', async () => {
  const { tuer, fall } = await inSuche();
  // An alarm of this device that the service still holds as running. Without one there would be
  // nothing to call off.
  const lage = { kennung: fall, geraet: 'ge-1', daten: null, abgesetztAm: null, beendet: false };
  vi.spyOn(tuer, 'mobLagen').mockResolvedValue({ ok: true, lagen: [{ ...lage, eigen: true }] });
  const senden = vi.spyOn(tuer, 'kontoSenden').mockResolvedValue({ ok: true, json: {} });
  await beenden('Person geborgen', 'Ja, Person ist an Bord');
  await bis(() => senden.mock.calls.some(([, pfad]) => pfad === '/mob/beenden'));
});

test('the pin stays under the finger that takes it again before its last place is stored', async () => {
  const { gps, tuer, werte } = await inSuche();
  gps.fix(WEITER);
  knopf('Person gesichtet').click();
  await gemeldet('Neue Stelle gesetzt');
  await warten(1);
  // Bound before the method is replaced, so that the delayed version can still carry out the real
  // write.
  const setzen = tuer.mobGesichtet.bind(tuer);
  let speichern = () => {};
  const gesetzt = vi.spyOn(tuer, 'mobGesichtet').mockImplementationOnce(async (...angaben) => {
    await new Promise<void>((weiter) => {
      speichern = weiter;
    });
    return setzen(...angaben);
  });
  const pin = finde('.kv-warnung');
  const { x, y } = pin.getBoundingClientRect();
  // The offsets count from where the pin was at the beginning, so the second grip at 40 is where
  // the first drag has left it. The 9 pixels put the pointer inside the pin and not on its corner.
  const maus = (art: string, rechts: number, runter: number) =>
    pin.dispatchEvent(
      new MouseEvent(art, { bubbles: true, clientX: x + 9 + rechts, clientY: y + 9 + runter }),
    );
  maus('mousedown', 0, 0);
  maus('mousemove', 40, 0);
  maus('mouseup', 40, 0);
  maus('mousedown', 40, 0);
  maus('mousemove', 40, 60);
  const gehalten = pin.getBoundingClientRect().y;
  // The first write finishes while the second drag is under way. Its redraw would put the pin back
  // to the stored place if it took no heed of the drag.
  speichern();
  await bis(async () => Boolean(sichtungen(await werte())[0]?.person));
  await warten(2);
  expect(pin.getBoundingClientRect().y).toBe(gehalten);
  maus('mouseup', 40, 60);
  await bis(() => gesetzt.mock.calls.length === 2);
  const [erste, zweite] = gesetzt.mock.calls.map(([, ort]) => ort?.breite ?? 0);
  // Down on the map is south, so the place of the second drag has to have the smaller latitude.
  expect(zweite).toBeLessThan(erste ?? 0);
});

test('an item that is stored late does not take the distress call from the screen', async () => {
  const { tuer, werte } = await inSuche();
  const haken = tuer.mobHaken.bind(tuer);
  let speichern = () => {};
  vi.spyOn(tuer, 'mobHaken').mockImplementation(async (...angaben) => {
    await new Promise<void>((weiter) => {
      speichern = weiter;
    });
    return haken(...angaben);
  });
  knopf('Checkliste').click();
  knopf('Funk: Notruf absetzen').click();
  knopf('Schließen').click();
  knopf('Notruf').click();
  await bis(() => texte('[role=dialog] h2').includes('Notruf'));
  // The tick is stored only now, with another sheet open. The redraw that follows must neither
  // bring the checklist back nor close the distress call.
  speichern();
  await bis(async () => Boolean((await werte())['mobCheck']));
  await warten(2);
  expect(texte('[role=dialog] h2')).toContain('Notruf');
});

test('on a full device items and the end count, and do not pass for stored', async () => {
  const { tuer, werte } = await inSuche();
  const voll = new DOMException('', 'QuotaExceededError');
  // Each write meets a full storage. The changes still have to be visible when read back, and the
  // page has to say that they are not stored yet.
  vi.spyOn(tuer.speicher, 'mehrereSpeichern').mockRejectedValue(voll);
  vi.spyOn(tuer, 'geraetVoll').mockReturnValue(true);
  knopf('Checkliste').click();
  knopf('Funk: Notruf absetzen').click();
  await bis(async () => (await werte())['mobCheck'] !== undefined);
  knopf('Schließen').click();
  knopf('Person geborgen').click();
  knopf('Ja, Person ist an Bord').click();
  await gemeldet('Beendet.');
  expect(mobLauf).toBeNull();
  expect(texte('.mob-info > :not([hidden])').join()).toContain('noch nicht gespeichert');
});

test('the second half of a double tap ticks no item of the checklist', async () => {
  await page.viewport(740, 360);
  const { werte } = await inSuche();
  doppeltippAbfangen();
  // The sheet opens on the first tap, and the second one falls on whatever now lies under the same
  // spot, which may be an item of the list.
  await userEvent.dblClick(knopf('Checkliste'));
  await warten(2);
  expect(texte('[role=dialog] h2')).toEqual(['Checkliste']);
  expect((await werte())['mobCheck']).toBeUndefined();
});

test('every button of a sheet is large enough for a wet thumb', async () => {
  await page.viewport(360, 740);
  await inSuche();
  for (const [taste, titel] of [
    ['Person geborgen', 'Ist die Person wirklich wieder an Bord?'],
    ['Checkliste', 'Checkliste'],
    ['Notruf', 'Notruf'],
    ['QR-Code', 'QR-Notruf'],
    ['Angaben', 'Angaben'],
  ] as const) {
    // The sheets are not closed in between: a click from code reaches the button below the open
    // sheet, and the next sheet takes the place of the last.
    knopf(taste).click();
    await bis(() => texte('[role=dialog] h2')[0] === titel);
    for (const knopf of document.querySelectorAll('[role=dialog] :is(button, a)')) {
      const { height } = knopf.getBoundingClientRect();
      expect.soft(height, `${titel}: ${knopf.textContent}`).toBeGreaterThanOrEqual(44);
    }
    await warten(1);
  }
});

test('the second half of a double tap on „Schließen“ hits nothing below the sheet', async () => {
  await page.viewport(360, 740);
  await inSuche();
  doppeltippAbfangen();
  knopf('QR-Code').click();
  await bis(() => texte('[role=dialog] h2').includes('QR-Notruf'));
  const klick = vi.fn((ereignis: Event) => ereignis.preventDefault());
  finde('.mob').addEventListener('click', klick);
  await userEvent.dblClick(knopf('Schließen'));
  // The one click is that of the closing button itself on its way up. A second would come from the
  // element that lay under the sheet.
  expect(klick).toHaveBeenCalledTimes(1);
});

test('the phone’s Back button closes a sheet, and the search goes on', async () => {
  await inSuche();
  const seite = location.hash;
  for (const taste of ['Checkliste', 'QR-Code']) {
    knopf(taste).click();
    await bis(() => texte('[role=dialog] h2').length === 1);
    history.back();
    await bis(() => texte('[role=dialog] h2').length === 0);
    expect(location.hash).toBe(seite);
  }
  expect(texte('button')).toContain('Person geborgen');
});

test('one press of Back leaves the search, whatever sheets have been opened and closed', async () => {
  const { id } = await inSuche();
  const vorher = `#/aktivitaet/${id}`;
  const suche = location.hash;
  // Sets up a known history, with the trip's page directly before the search, so it can be seen
  // whether a closed sheet has left an entry behind.
  await oeffnen(vorher);
  await oeffnen(suche);
  for (const taste of ['Checkliste', 'QR-Code']) {
    knopf(taste).click();
    await bis(() => texte('[role=dialog] h2').length === 1);
    knopf('Schließen').click();
  }
  history.back();
  await bis(() => location.hash === vorher);
  // A page below the closed sheet finds the way back too.
  await oeffnen(suche);
  knopf('Checkliste').click();
  await bis(() => texte('[role=dialog] h2').length === 1);
  knopf('Schließen').click();
  await oeffnen(`${vorher}/wache`);
  history.back();
  await bis(() => location.hash === suche);
  // The page has to be drawn before the next step back, as the address changes earlier than the
  // content.
  await zeige();
  history.back();
  await bis(() => location.hash === vorher);
});

test('the keyboard stays in an open sheet, and Escape leads back to its button', async () => {
  await inSuche();
  knopf('Notruf').focus();
  await userEvent.keyboard('{Enter}');
  await bis(() => texte('[role=dialog] h2').includes('Notruf'));
  // Gives the part of the page behind the sheet that has the focus, or null while the focus is in
  // the sheet or nowhere on the page.
  const dahinter = () => document.activeElement?.closest('.mob > :not(.mob-blatt)') ?? null;
  for (const _ of document.querySelectorAll('[role=dialog] :is(button, a, input, select)')) {
    await userEvent.tab();
    expect(dahinter()).toBeNull();
  }
  // One step more than the sheet has controls, which is where the focus would leave it if it were
  // not led round to the beginning.
  await userEvent.tab();
  expect(dahinter()).toBeNull();
  await userEvent.keyboard('{Escape}');
  expect(texte('[role=dialog] h2')).toEqual([]);
  expect(document.activeElement).toBe(knopf('Notruf'));
});

test('a search that another device has ended says so, and goes on when nobody is typing', async () => {
  const { tuer, fall } = await inSuche();
  knopf('Angaben').click();
  await bis(() => texte('[role=dialog] h2').includes('Angaben'));
  setze('#mob-f-warum', 'Welle');
  gelungen(await tuer.mobBeenden(fall));
  await warten(6);
  await gemeldet('Die Suche wurde auf einem anderen Gerät beendet.');
  // The end is known by now, but redrawing the page as finished would take the open sheet away
  // together with what has been typed. It waits until the sheet is closed.
  await warten(6);
  expect(finde('#mob-f-warum').value).toBe('Welle');
  history.back();
  await bis(() => texte('[role=dialog] h2').length === 0);
  await warten(1);
  await bis(() => kopf().includes('– beendet'));
  await gemeldet('Trage jetzt die Angaben unter „Angaben“ ein.');
  // A code scanned now would raise an alarm for a case that is over.
  expect(texte('button')).not.toContain('QR-Code');
  knopf('Angaben').click();
  await bis(() => texte('[role=dialog] h2').includes('Angaben'));
  // The details typed before the end was noticed have to come back with the sheet, even though the
  // page has been drawn anew.
  expect(finde('#mob-f-warum').value).toBe('Welle');
});

test('a search stays in step with the other devices while something is half typed', async () => {
  const { tuer } = await inSuche();
  const takt = vi.spyOn(tuer, 'abgleichAutomatikTakt');
  takt.mockResolvedValue({ lief: false, grund: '' });
  knopf('Wind/Strömung').click();
  finde('[name=windStaerke]').focus();
  // Runs one round of the automatic exchange and returns what it was told about an open form,
  // which decides whether the exchange holds back.
  const haeltAuf = async () => {
    await autoTakt();
    return takt.mock.lastCall?.[0]?.formularOffen;
  };
  expect(await haeltAuf()).toBe(false);
  // `sucheLaeuft` is true as long as a recording exists, whatever page is open. It has to end
  // first, so that the account page is judged as an ordinary form.
  mobEnde();
  await oeffnen('#/konto');
  finde('main input').focus();
  expect(await haeltAuf()).toBe(true);
});

test('typed details survive a new photo, and a look at another page', async () => {
  const { fall } = await inSuche();
  await oeffnen(`#/ereignis/${fall}/mob`);
  const foto = (name: string, inhalt = 'x') => new File([inhalt], name, { type: 'image/jpeg' });
  setze('#mob-f-warum', 'Welle');
  // The empty file stands in the middle: the one before it is stored, and the one after it is not
  // taken any more.
  dateienWaehlen('#mob-foto', foto('a.jpg'), foto('leer.jpg', ''), foto('c.jpg'));
  await bis(() => texte('[role=status]').includes('Diese Datei ist leer.'));
  await bis(() => texte('button').includes('a.jpg'));
  expect(finde('#mob-f-warum').value).toBe('Welle');
  expect(texte('button')).not.toContain('c.jpg');
  const bericht = location.hash;
  await oeffnen('#/handbuch');
  history.back();
  await bis(() => location.hash === bericht);
  await zeige();
  // This time the page was left altogether and built again from nothing, so the text can only come
  // from a draft kept outside the page.
  expect(finde('#mob-f-warum').value).toBe('Welle');
});
