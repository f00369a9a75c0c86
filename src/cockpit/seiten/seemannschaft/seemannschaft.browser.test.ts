/*
 * Plays whole trips of a sailing boat in the browser, with a clock and a GPS that the tests move
 * themselves. imCockpit prepares the trip, opens the cockpit and returns the controls; fahren
 * sends one fix for each second of the clock, so durations and distances in the expectations can
 * be worked out from the number of fixes. The running manoeuvre and the tacking live in module
 * state that outlasts a test, which is why they are cleared when it finishes. Saving and redrawing
 * happen later than the fix that causes them, so many results are polled.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { positionsdienst } from '../../../anwendung/beispiele/position.ts';
import {
  absenden,
  ausfuellen,
  finde,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
  wurzel,
} from '../../../anwendung/beispiele/seiten.ts';
import { gelungen } from '../../../anwendung/beispiele/tuer.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import {
  SEGELBOOT,
  segeltoern,
  vorhersage,
} from '../../daten/seemannschaft/beispiele/segeltoern.ts';
import { ziel } from '../../regeln/seemann/treiben.ts';
import { kreuzVergessen } from './kreuzen/lauf.ts';
import { manoeverLauf, manoeverStopp } from './manoever/lauf.ts';

const BOJE = 'Boje aufnehmen (Übung)';
const PLAN = { wert: '5', kurs1: '0', kurs2: '270' };

/** The open cockpit of a sailing boat that has cast off, with a few manoeuvres on its buttons. */
async function imCockpit(...dienst: Parameters<typeof segeltoern>) {
  // The arguments go straight through to segeltoern, which lets a test put its own forecast
  // service in place.
  const toern = await segeltoern(...dienst);
  const { tuer, uhr, id } = toern;
  const gps = positionsdienst();
  const { angebot } = await tuer.schnellknoepfeFuerFahrzeugart(SEGELBOOT);
  const knoepfe = angebot.alle.filter(({ name }) =>
    ['Wende', 'Halse', 'Reffen', 'Beidrehen'].includes(name),
  );
  await tuer.geraetKnoepfeSetzen(15);
  gelungen(
    await tuer.schnellknoepfeSetzen(
      SEGELBOOT,
      knoepfe.map(({ key }) => key),
    ),
  );
  gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
  neueSeiten(tuer);
  const cockpit = `#/aktivitaet/${id}`;
  await oeffnen(cockpit);
  // Drops only what the window holds in memory. The logbook stays, so neustart shows what the
  // cockpit can pick up again from stored data.
  const vergessen = () => {
    manoeverStopp();
    kreuzVergessen(id);
  };
  onTestFinished(vergessen);
  sessionStorage.clear();
  let ort = { breite: 54, laenge: 10 };
  return {
    ...toern,
    cockpit,
    /** One fix a second. */
    fahren(kurs: number, sekunden = 1, geschwindigkeit = 2.5) {
      // The clock moves before the fix is sent. As each step lasts one second, the speed in metres
      // per second is also the distance in metres: 2.5 moves the boat 2.5 m, which is shown as 4,9
      // kn.
      for (let s = 0; s < sekunden; s++) {
        uhr.weiter({ sekunden: 1 });
        ort = ziel(ort.breite, ort.laenge, kurs, geschwindigkeit);
        gps.fix({ ...ort, kurs, geschwindigkeit });
      }
    },
    async neustart() {
      vergessen();
      await zeige();
    },
    async letztes() {
      return (await tuer.ereignisStaende(id)).at(-1)?.objekt.id ?? '';
    },
  };
}

const karten = () => texte('.fragekarte p');
const zeile = (name: string) => texte('.cockpit-zeile').find((text) => text.startsWith(name));
const gemeldet = (text: string) =>
  expect.poll(() => texte('.cockpit-meldung, .meldung').join()).toContain(text);

/**
 * Waits for the message, so the fixes that follow come after the event has been saved.
 */
async function tippen(text: string, meldung: string): Promise<void> {
  knopf(text).click();
  await gemeldet(meldung);
}

describe('manoeuvres', () => {
  test.each([
    ['at once', 0],
    ['15 s late', 15],
    ['never', null],
  ])('a tack is measured, and the forecast answers %s', async (_, nachSekunden) => {
    // Replaced at once by the promise's own resolve function, because the constructor runs its
    // callback immediately. The test can then let the forecast answer when it likes, or not at
    // all.
    let antworten = () => {};
    const antwort = new Promise<void>((weiter) => {
      antworten = weiter;
    });
    const { fahren, letztes, werteVon } = await imCockpit((url) =>
      antwort.then(() => vorhersage(url)),
    );
    if (nachSekunden === 0) antworten();
    // This fix before the tap supplies the course and speed from which the tack starts.
    fahren(45);
    await tippen('Wende', 'Wende gespeichert');
    expect(karten()).toEqual(['Wende läuft seit 12:00 Uhr …']);
    fahren(45, 5);
    // The expected 13 s are the 2 s of lead before the tap, five fixes still on 45°, these five in
    // the turn and the first one on 315°.
    for (const kurs of [30, 15, 0, 345, 330]) fahren(kurs);
    fahren(315, 5, 2.4);
    if (nachSekunden === 15) antworten();
    fahren(315, 15, 2.4);
    // Twenty fixes on 315° span only 19 s. The next one completes the 20 s of steady course that
    // end the measurement.
    expect(manoeverLauf).not.toBeNull();
    fahren(315, 1, 2.4);
    await gemeldet('Wende fertig.');
    expect(karten()).toEqual([]);
    const wende = await letztes();
    await expect
      .poll(async () => !!(await werteVon(wende))?.['wetterText'])
      .toBe(nachSekunden !== null);
    await oeffnen(`#/ereignis/${wende}`);
    expect(texte('[aria-label="Manöver"] li').slice(0, 4)).toEqual([
      'Kurs 045° → 315°',
      'Fahrt 4,9 kn → 4,7 kn',
      'Drehung 90° nach links',
      'Dauer 13 s',
    ]);
  });

  test('a tack at the helm is measured before it shows that the tablet goes along with the phone', async () => {
    const { id, tuer, uhr, fahren, neustart } = await imCockpit();
    uhr.weiter({ minuten: 1 });
    gelungen(await tuer.ereignisSchnell(id, 'Anlegen'));
    uhr.weiter({ minuten: 1 });
    // The second cast-off carries another device's id, so this window is not the one that counts
    // as being on board. The measurement must work all the same.
    const anderswo = {
      position: { breite: 54, laenge: 10 },
      dazuWerte: { geraetId: 'ge-anderes' },
    };
    gelungen(await tuer.ereignisSchnell(id, 'Ablegen', anderswo));
    await neustart();
    fahren(45, 10);
    await tippen('Wende', 'Wende gespeichert');
    fahren(315, 30);
    await gemeldet('Wende fertig.');
    expect(texte('.an-bord')).toEqual(['Aufzeichnung noch nicht Ich bin an Bord']);
  });

  test('a tack that was over before its tap is the one that is described, and only once', async () => {
    const { fahren, letztes, werteVon } = await imCockpit();
    // Gives the boat a steady course before the turn; the whole turn and 25 s on the new course
    // then lie before the tap.
    fahren(45, 30);
    for (const kurs of [30, 0, 330]) fahren(kurs);
    fahren(315, 25);
    await tippen('Wende', 'Wende gespeichert');
    const wende = await letztes();
    // The search for an earlier turn runs when a fix arrives, so one more is needed after the tap.
    fahren(315);
    await gemeldet('Wende fertig.');
    // From the last fix on 45° to the first on 315° there are four steps of one second.
    const gemessen = { kursVor: 45, kursNach: 315, drehwinkel: -90, dauerS: 4 };
    expect(await werteVon(wende)).toMatchObject(gemessen);
    // The first result has used up the recorded track. If the second tap found the same turn
    // again, its measurement would be over after these fixes.
    await tippen('Wende', 'Wende gespeichert');
    fahren(315, 2);
    expect(manoeverLauf).not.toBeNull();
  });

  test('of two quick tacks each has its own turn, also where the second tap comes early', async () => {
    const { fahren, letztes, werteVon } = await imCockpit();
    const wenden: string[] = [];
    const tipp = async () => {
      knopf('Wende').click();
      // After the second tap the first manoeuvre may still be the current one for a moment, so the
      // wait is for an id that is not yet in the list.
      await expect.poll(() => manoeverLauf && !wenden.includes(manoeverLauf.id)).toBe(true);
      wenden.push(await letztes());
    };
    fahren(45, 30);
    await tipp();
    for (const kurs of [30, 0, 330]) fahren(kurs);
    // The first turn ends 4 s after its tap and 14 s before the next, so it belongs to the first
    // tap. At the second tap its 20 s of steady course are not complete yet, so both measurements
    // have to go on side by side.
    fahren(315, 15);
    await tipp();
    fahren(315, 8);
    for (const kurs of [330, 0, 30]) fahren(kurs);
    fahren(45, 22);
    const gemessen = async () => {
      const werte = await Promise.all(wenden.map(werteVon));
      return werte.map((eine) => [eine?.['kursNach'], eine?.['drehwinkel']]);
    };
    await expect.poll(gemessen).toEqual([
      [315, -90],
      [45, 90],
    ]);
  });

  test('it is measured to its end wherever the user goes meanwhile', async () => {
    const { fahren, letztes, werteVon } = await imCockpit();
    fahren(45);
    await tippen('Wende', 'Wende gespeichert');
    // Leaves the cockpit, so the fixes have to reach the measurement without its page.
    await oeffnen('#/auswahl');
    fahren(315, 22);
    await expect
      .poll(async () => (await werteVon(await letztes()))?.['endeStatus'])
      .toBe('erkannt');
  });

  test('one that is over is not taken up again by a cockpit that still shows it', async () => {
    const { tuer, fahren } = await imCockpit();
    fahren(45);
    await tippen('Wende', 'Wende gespeichert');
    const beenden = tuer.manoeverBeenden.bind(tuer);
    let schreiben = () => {};
    const gezeichnet = new Promise<void>((weiter) => {
      schreiben = weiter;
    });
    // Holds the ending back until the cockpit has been drawn again. The logbook therefore still
    // reports the tack as running, although this window has finished it.
    vi.spyOn(tuer, 'manoeverBeenden').mockImplementation((...ende) =>
      gezeichnet.then(() => beenden(...ende)),
    );
    fahren(315, 22);
    await zeige();
    expect(karten()).toEqual(['Wende läuft seit 12:00 Uhr …']);
    schreiben();
    await gemeldet('Wende fertig.');
    // It would take the next turn from the next tack.
    expect(manoeverLauf).toBeNull();
  });

  test('its card does not go while a finger is down on a button', async () => {
    const { tuer, id, fahren, letztes, werteVon } = await imCockpit();
    fahren(45);
    await tippen('Wende', 'Wende gespeichert');
    const [wende, halse] = [await letztes(), knopf('Halse')];
    // Only the press is sent, without a release, so the finger counts as still down while the tack
    // ends.
    halse.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
    const bauen = vi.spyOn(tuer, 'geraetAnzeige');
    fahren(315, 21);
    await expect.poll(async () => (await werteVon(wende))?.['endeStatus']).toBe('erkannt');
    // Gives a redraw that was wrongly started the time to show up before the spy is checked.
    await tuer.logbuchLaden(id);
    expect(bauen).not.toHaveBeenCalled();
    halse.click();
    await expect.poll(karten).toEqual(['Halse läuft seit 12:00 Uhr …']);
  });

  test('an older one gives way; after a restart a young one goes on and an old one is closed', async () => {
    const { fahren, letztes, werteVon, neustart, uhr } = await imCockpit();
    const ende = async (id: string) => (await werteVon(id))?.['endeStatus'];
    fahren(45);
    await tippen('Wende', 'Wende gespeichert');
    const wende = await letztes();
    // The boat keeps its course, so no turn can be credited to the tack, and it is closed as soon
    // as the gybe takes over.
    fahren(45);
    await tippen('Halse', 'Halse gespeichert');
    expect([await ende(wende), karten()]).toEqual([
      'nicht erkannt',
      ['Halse läuft seit 12:00 Uhr …'],
    ]);
    // Three minutes are still within the limit for resuming. The further three below bring the
    // gybe to six, which is beyond it.
    uhr.weiter({ minuten: 3 });
    await neustart();
    await expect.poll(() => manoeverLauf?.name).toBe('Halse');
    uhr.weiter({ minuten: 3 });
    await neustart();
    expect(karten()).toEqual([]);
    await expect.poll(async () => ende(await letztes())).toBe('nicht erkannt');
  });

  test('one that ends by hand has no time limit and takes course and speed of that moment', async () => {
    const { fahren, manoever, werteVon, uhr, tuer } = await imCockpit();
    await tuer.ereignisartenSichern([{ bezeichnung: BOJE, fragen: [], wirkungen: ['kursHand'] }]);
    const boje = await manoever(BOJE);
    uhr.weiter({ minuten: 10 });
    await zeige();
    // One fix after ten minutes gives the 601 s expected below. Its course of 0 must be stored as
    // north and not as a missing course.
    fahren(0, 1, 1);
    await tippen('Fertig', `${BOJE} fertig.`);
    expect(await werteVon(boje)).toMatchObject({
      uebung: 'uebung',
      kursNach: 0,
      geschwNach: 1,
      dauerS: 601,
    });
  });

  test('reefing asks for the sail that is up; cockpit and component know its state', async () => {
    const { tuer, id, uhr, cockpit, einbauen, manoever, letztes, werteVon } = await imCockpit();
    await einbauen('segel', 'Fock');
    uhr.weiter({ sekunden: 1 });
    const gross = await einbauen('segel', 'Groß');
    await manoever('Segel setzen', { segelIds: [gross] });
    await oeffnen('#/einstellungen/segeln');
    // The 4 does not get through: the settings still read 20 afterwards, while the unit from the
    // same form is saved.
    await absenden({ windEinheit: 'kn', ruhigSek: '4' });
    expect(await tuer.segelEinstellungen()).toMatchObject({ windEinheit: 'kn', ruhigSek: 20 });
    // These 90 minutes under sail are the 1,5 hours that the component page shows later.
    uhr.weiter({ minuten: 90 });
    await oeffnen(cockpit);
    knopf('Reffen').click();
    await expect.poll(() => location.hash).toContain('/cockpit/aktion/');
    await zeige();
    await absenden({ reffstufe: '1. Reff', windStaerke: '22,5' });
    expect([zeile('Segel'), zeile('Fahrtart')]).toEqual([
      'Segel Fock geborgen, Groß gerefft (1. Reff)',
      'Fahrtart Segeln',
    ]);
    await oeffnen(`#/komponente/${gross}`);
    await expect
      .poll(() => wurzel.textContent)
      .toContain('gerefft (1. Reff) seit 15.06.2026, 12:00 Uhr · 1,5 Stunden gesamt');

    // 22,5 knots must not turn into 22,5 Beaufort by being shown again.
    const reffen = await letztes();
    await tuer.segelEinstellungenSetzen({ windEinheit: 'bft' });
    await oeffnen(`#/aktivitaet/${id}/cockpit/aktion/${reffen}`);
    // Only the direction is filled in. Strength and unit have to come back from the entry as they
    // were, whatever unit the settings now prefer.
    await absenden({ windRichtung: 'SW' });
    expect(await werteVon(reffen)).toMatchObject({
      windStaerke: 22.5,
      windEinheit: 'kn',
      windRichtung: 'SW',
    });
  });
});

test('the steering course starts at the first fix, shows the drift, and is cleared by an empty field', async () => {
  const { tuer, id, cockpit, fahren } = await imCockpit();
  await oeffnen(`${cockpit}/cockpit/steuerkurs`);
  // 360 and 0 are the same course: the cockpit shows 000° and the field later holds 0. Against it,
  // a GPS course of 353° is 7° to port.
  await absenden({ grad: '360' });
  expect(zeile('Steuerkurs')).toContain('000° (von Hand) Versatz noch offen');
  fahren(353, 25);
  expect(zeile('Steuerkurs')).toContain('GPS-Kurs 353° · Versatz 7° nach Backbord');
  // The start is written after the fix has been handled, hence the polling.
  await expect.poll(async () => (await tuer.steuerkursLesen(id))?.start).not.toBeNull();
  await oeffnen(`${cockpit}/cockpit/steuerkurs`);
  expect(finde('[name=grad]').value).toBe('0');
  await absenden({ grad: '' });
  expect(zeile('Steuerkurs')).toBe('Steuerkurs – GPS-Kurs 353° Eingeben');
});

describe('tacking', () => {
  test('starts from a course change, sees the tack, survives a restart and tells once when due', async () => {
    const { cockpit, fahren, neustart, uhr } = await imCockpit();
    const vibrieren = vi.spyOn(navigator, 'vibrate').mockReturnValue(true);
    onTestFinished(() => vibrieren.mockRestore());
    await oeffnen(`${cockpit}/cockpit/kurswechsel`);
    fahren(0);
    ausfuellen({ grund: 'Kreuzen', ...PLAN });
    // Choosing the same reason again takes it back, so the button returns to its plain text and
    // saving asks for a reason.
    ausfuellen({ grund: 'Kreuzen' });
    knopf('Kurswechsel festhalten').click();
    await expect.poll(() => texte('.fehler').join()).toContain('Bitte einen Grund wählen.');
    ausfuellen({ grund: 'Kreuzen' });
    expect(texte('[type=submit]')).toEqual(['Kreuzen starten']);
    await absenden();
    expect(karten()).toEqual(['Wende in 5 min 0 s Schlag 1, danach 270°']);
    fahren(0, 100);
    // The first of these 21 fixes begins the new leg and the last comes 20 s later, so 4 min 40 s
    // of the 5 minutes are left after the restart.
    fahren(270, 21);
    await gemeldet('Wende erkannt.');
    expect(zeile('Steuerkurs')).toContain('270° (von Hand)');
    await neustart();
    expect(karten()).toEqual(['Wende in 4 min 40 s Schlag 2, danach 000°']);
    uhr.weiter({ minuten: 5 });
    // Drawn twice on purpose: the tack is due both times, but the device may vibrate only once.
    await zeige();
    await zeige();
    expect([karten(), vibrieren.mock.calls.length]).toEqual([
      ['Jetzt Wende Schlag 2, danach 000°'],
      1,
    ]);
    // Two quick clicks must count as one tack, so the card shows leg 3 and not leg 4.
    knopf('Wende gefahren').click();
    await tippen('Wende gefahren', 'Wende gezählt.');
    expect(karten()).toEqual(['Wende in 5 min 0 s Schlag 3, danach 270°']);
  });

  test('a plan waits in the cockpit; its miles are saved, and its one gybe ends it', async () => {
    const { tuer, id, cockpit, fahren, neustart } = await imCockpit();
    await oeffnen(`${cockpit}/cockpit/kreuzen`);
    ausfuellen({ richtung: 'vor', wiederholt: 'nein', art: 'strecke', wert: '1' });
    knopf('Nur planen').click();
    await expect.poll(() => location.hash).toBe(cockpit);
    await zeige();
    expect(karten()).toEqual(['Kreuzen geplant vor dem Wind, Halse einmalig nach 1 sm']);
    await tippen('Jetzt starten', 'Kreuzen gestartet.');
    // 61 fixes have 60 gaps of 2.5 m, which makes 150 m or about 0.08 sm and leaves 0,92 of the
    // mile.
    fahren(160, 61);
    await expect.poll(() => tuer.kreuzenLesen(id)).toMatchObject({ refKurs: 160 });
    await neustart();
    expect(karten()).toEqual(['Halse in 0,92 sm Schlag 1, einmalig']);
    fahren(160, 21);
    document.dispatchEvent(new Event('visibilitychange'));
    // The restart separates the two runs, so their 60 and 20 gaps add up to 200 m, about 0.108 sm.
    // The gap between the runs is not counted.
    await expect.poll(() => tuer.kreuzenLesen(id)).toMatchObject({ sm: expect.closeTo(0.108, 3) });
    fahren(200, 21);
    await gemeldet('Halse erkannt. Das Kreuzen ist beendet.');
    expect(karten()).toEqual([]);
  });

  test('with the spread set for waves of 8°, an hour across north counts each tack once', async () => {
    const { cockpit, fahren } = await imCockpit();
    await oeffnen('#/einstellungen/segeln');
    await absenden({ ruhigGrad: '16' });
    await oeffnen(`${cockpit}/cockpit/kreuzen`);
    await absenden({ wert: '5' });
    for (let schlag = 1; schlag <= 12; schlag++) {
      const kurs = schlag % 2 === 1 ? 2 : 272;
      // Each leg lasts 300 s, and twelve of them make the hour. On the 2° legs the swing of 8°
      // reaches from 354° to 10°, so courses on both sides of north must count as close together.
      for (let s = 0; s < 300; s++) fahren((360 + kurs + 8 * Math.sin(s)) % 360);
      await expect.poll(() => texte('.kreuzen small')).toEqual([`Schlag ${schlag}`]);
    }
  });

  test('a reload that cuts the last write off loses no miles', async () => {
    const { tuer, cockpit, fahren, neustart } = await imCockpit();
    await oeffnen(`${cockpit}/cockpit/kreuzen`);
    await absenden({ art: 'strecke', wert: '1' });
    fahren(45, 55);
    // This write never settles, as if the page had gone away in the middle of it. The 54 gaps of
    // 2.5 m are 135 m, about 0.07 sm, and must still be there after the restart.
    vi.spyOn(tuer, 'kreuzenFortschreiben').mockReturnValueOnce(new Promise(() => {}));
    document.dispatchEvent(new Event('visibilitychange'));
    await neustart();
    expect(karten()).toEqual(['Wende in 0,93 sm Schlag 1']);
  });

  test('ended in another window, it neither comes back nor sets a course', async () => {
    const { tuer, id, cockpit, fahren } = await imCockpit();
    await oeffnen(`${cockpit}/cockpit/kreuzen`);
    await absenden(PLAN);
    // Goes past the page straight to the data, so the window still believes that the tacking runs
    // when the next turn comes.
    await tuer.kreuzenBeenden(id);
    fahren(0, 25);
    fahren(270, 21);
    await expect.poll(karten).toEqual([]);
    // The steering course stays at the plan's first course, 0. A turn counted by mistake would
    // have set it to 270.
    expect([await tuer.kreuzenLesen(id), (await tuer.steuerkursLesen(id))?.grad]).toEqual([
      null,
      0,
    ]);
  });
});

test('the mode of a section is changed by hand, and taken back', async () => {
  const { id, uhr, manoever } = await imCockpit();
  await manoever('Segel setzen');
  uhr.weiter({ minuten: 90 });
  await manoever('Segel bergen');
  reiterWahl.set(id, 'logbuch');
  await zeige();
  // Returns the poll itself, so the caller adds the expectation. An empty value takes the change
  // by hand back.
  const nach = (art: string) => {
    const wahl = finde<HTMLSelectElement>('.fahrtarten select');
    wahl.value = art;
    wahl.dispatchEvent(new Event('change'));
    return expect.poll(() => texte('.fahrtarten .eintrag-text').join());
  };
  await nach('motor').toBe(
    '15.06.2026, 12:00 Uhr bis 13:30 Uhr Motorfahrt, 0 sm (von Hand geändert)',
  );
  expect(wurzel.textContent).toContain('Unter Motor 1,5 h, unter Segel 0 h');
  await nach('').toBe('15.06.2026, 12:00 Uhr bis 13:30 Uhr Segeln, 0 sm');
});

test('of a trip of several days the chosen one shows its own sections, the others folded', async () => {
  const { tuer, id, uhr, manoever } = await imCockpit();
  const { werte } = (await tuer.aktivitaetLaden(id))?.aktuell ?? {};
  await tuer.aktivitaetAendern(id, { ...werte, bisDatum: '2026-06-16' });
  // The first round takes 2 h under sail and 22 h of waiting, so the second starts exactly a day
  // later, at 12:00 on the 16th. The last hour leaves the clock on that same day.
  for (const stunden of [22, 1]) {
    await manoever('Segel setzen');
    uhr.weiter({ stunden: 2 });
    await manoever('Segel bergen');
    uhr.weiter({ stunden });
  }
  reiterWahl.set(id, 'logbuch');
  await zeige();
  expect(texte('.fahrtarten > .eintraege strong')).toEqual(['16.06.2026, 12:00 Uhr bis 14:00 Uhr']);
  expect(texte('.fahrtarten summary')).toEqual(['Andere Tage (1)']);
});
