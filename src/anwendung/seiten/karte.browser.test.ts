/*
 * Exercises the map pages in a real browser, from opening an address to what stands in the DOM. A
 * test usually sets up a trip under way with its own data layer, a clock moved by hand and a
 * position service that sends fixes on demand; it then opens a map, feeds fixes and reads marks,
 * popups and texts. Whatever is loaded or saved in the background is polled for, while direct
 * checks expect an effect to be there at once. Time stands still unless a test moves the clock, so
 * times of day in the expected texts are exact.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import '../../stil.css';
import { kachelbild, leererCache } from '../../karte/daten/beispiele/kacheln.ts';
import {
  eintrag,
  KIEL,
  LABOE,
  LEUCHTTURM,
  reiseMitRoute,
  wetterdienst,
} from '../../karte/daten/beispiele/reise.ts';
import { Kartenablage } from '../../karte/daten/kartenablage.ts';
import { korridorKacheln } from '../../karte/regeln/karte/index.ts';
import { h } from '../../kern/seiten/h.ts';
import { mitDemWohnmobil, neuerOrt, TRIENT } from '../../routen/daten/beispiele/fahrten.ts';
import { gpx } from '../../routen/regeln/routen/index.ts';
import { positionsdienst } from '../beispiele/position.ts';
import { laufendeReise } from '../beispiele/reise.ts';
import { absenden, finde, knopf, neueSeiten, oeffnen, texte, wurzel } from '../beispiele/seiten.ts';
import { gelungen, neueTuer } from '../beispiele/tuer.ts';
import { Uhr } from '../beispiele/uhr.ts';

// Tiles live in the browser's cache, which outlasts a test. Without clearing it, tiles stored by
// one test would hide the missing ones another test expects.
beforeEach(leererCache);

/** A boat under way on its route, and the address of its map. */
async function unterwegs() {
  // The clock comes first because both the weather service and the data layer depend on it. The
  // service receives the present moment once, the data layer the function itself, so it notices
  // when the clock moves.
  const uhr = new Uhr();
  const { holeJson } = wetterdienst(uhr.jetzt());
  const tuer = neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt, holeJson }));
  const { id, fahrzeugId, personId } = await reiseMitRoute(tuer);
  const { abschnittId } = await eintrag(tuer, id, 'Ablegen', KIEL);
  // Leaves the map even when a test fails, so that its listeners and timers do not reach into the
  // next one.
  onTestFinished(() => oeffnen('#/auswahl'));
  const karte = `#/aktivitaet/${id}/karte`;
  return { tuer, uhr, id, fahrzeugId, personId, abschnittId, gps: positionsdienst(), karte };
}

/**
 * Fills the tile store around Kiel without a network. A fresh Response is made per request because
 * a response body can be read only once.
 */
async function kachelnAblegen(): Promise<void> {
  const bild = await kachelbild('lime');
  const ablage = new Kartenablage({ hole: async () => new Response(bild), pauseMs: 0 });
  await ablage.holen(korridorKacheln([KIEL], 5, 11).kacheln);
}

/**
 * Finds a row by part of its text and takes the first match. If there is none, expect.unreachable
 * throws, so callers never receive undefined.
 */
function haken(text: string): HTMLElement {
  const zeilen = [...wurzel.querySelectorAll<HTMLElement>('.kv-haken')];
  return zeilen.find((zeile) => zeile.textContent.includes(text)) ?? expect.unreachable(text);
}

test('names and texts stay text, and a popup stays open while position and way move on', async () => {
  const { tuer, uhr, id, gps, karte } = await unterwegs();
  // Used as title and as text of the entry. Were either of them inserted as HTML, an element with
  // the class boese would exist, which the last check looks for.
  const boese = '<img src=x class=boese>';
  await eintrag(tuer, id, boese, LABOE, boese);
  await oeffnen(karte);
  finde('.kv-marke:has(.kv-art-sonst)').click();
  const popup = finde('.kv-popup');
  expect(texte('.kv-popup > *')).toEqual([`${boese} · 15.06. 12:00 Uhr`, boese]);

  // The stroke colour is the handle by which the travelled way is told from other lines; changing
  // it on the map means changing it here.
  const weg = finde('path[stroke="#e07b00"]');
  // Three fixes, 30 seconds apart, each 0.002 degrees further north. Together that is 0.004
  // degrees or about 0.4 km, which fits the "0,\d km" and the latitude 54,41400° expected below.
  for (const schritt of [0, 1, 2]) {
    uhr.weiter({ sekunden: 30 });
    gps.fix({ ...LABOE, breite: LABOE.breite + schritt / 500 });
  }
  // An L in the path data is a line segment, so it appears once at least two points have been
  // joined.
  await expect.poll(() => weg.getAttribute('d')).toContain('L');
  // Compares identity, not content: a popup closed and rebuilt with the same text would fail. The
  // opacity rules out one that is just fading, as Leaflet fades popups through this inline style.
  expect(finde('.kv-popup')).toBe(popup);
  expect(popup.closest<HTMLElement>('.leaflet-popup')?.style.opacity).toBe('1');
  expect(texte('.kv-info-kopf')[0]).toMatch(/^54,41400° N.*\(±10 m\) · gefahren 0,\d km/);
  expect(wurzel.querySelector('.boese')).toBeNull();
});

test('on a phone the strip tells all, and the notice of a new version covers no button', async () => {
  const { uhr, gps, karte } = await unterwegs();
  // Set before the map opens, so that it is laid out for the narrow screen from the start.
  await page.viewport(390, 844);
  // A stand-alone element with the notice's class is enough, because its position comes from the
  // stylesheet imported above.
  const hinweis = h('div', { class: 'update-hinweis', text: 'Eine neue Version' });
  document.body.append(hinweis);
  onTestFinished(() => hinweis.remove());
  await oeffnen(karte);
  for (const schritt of [0, 1, 2]) {
    uhr.weiter({ sekunden: 30 });
    gps.fix({ ...LABOE, breite: LABOE.breite + schritt / 500 });
  }
  // Asks the browser which element lies on top 9 pixels inside the corner of the link. If the
  // notice covered it, the notice's text would come back instead.
  const { x, y } = finde('.kv a').getBoundingClientRect();
  expect(document.elementFromPoint(x + 9, y + 9)?.textContent).toBe('Zurück');
  const streifen = finde('.kv-info-kopf > span');
  expect(streifen.textContent).toContain('gefahren');
  // Content larger than its box would be cut off, so equal or smaller sizes prove that the whole
  // text can be read.
  expect(streifen.scrollWidth).toBeLessThanOrEqual(streifen.clientWidth);
  expect(streifen.scrollHeight).toBeLessThanOrEqual(streifen.clientHeight);
});

test('a popup holds a following map still, but never lets the own position leave it', async () => {
  const { gps, karte } = await unterwegs();
  await oeffnen(karte);
  // The fix arrives while the map is open; opening it again then starts with a position already
  // known.
  gps.fix(KIEL);
  await oeffnen(karte);
  const marke = finde('.kv-marke:has(.kv-art-fahrt)');
  // Waits until Leaflet's panning class is gone, since positions measured during the animation
  // would be chance values. Returns the top edges of the entry's mark and of the own position, in
  // that order.
  const ruhig = async () => {
    await expect.poll(() => wurzel.querySelector('.leaflet-pan-anim')).toBeNull();
    return [marke, finde('.kv-position')].map((e) => Math.round(e.getBoundingClientRect().top));
  };
  // With no popup open the map follows, so this height of the own position serves as the reference
  // for the middle.
  const [, mitte] = await ruhig();
  const nachSueden = (grad: number) => gps.fix({ ...KIEL, breite: KIEL.breite - grad });
  marke.click();
  const [beimOeffnen] = await ruhig();
  // About half a kilometre: the position stays in view, so the map must not move and the mark
  // keeps its height.
  nachSueden(0.005);
  expect((await ruhig())[0]).toBe(beimOeffnen);
  // About 11 km would carry the position out of view, so the map has to follow despite the popup.
  // A precision of -1 allows a difference of less than 5 pixels.
  nachSueden(0.1);
  expect((await ruhig())[1]).toBeCloseTo(mitte ?? 0, -1);
});

test('looking at the map of an earlier trip adds nothing to its way, and today keeps its own', async () => {
  const { tuer, id, fahrzeugId, personId, gps, karte } = await unterwegs();
  const damals = { vonDatum: '2025-06-01', bisDatum: '2025-06-02' };
  const alte = await laufendeReise(tuer, { fahrzeugId, verantwortlichId: personId, ...damals });
  // The running trip's map is opened first, so that its recording is under way before the old map
  // is shown.
  await oeffnen(karte);
  await oeffnen(`#/aktivitaet/${alte.id}/karte`);
  // Arrives while the old map is open. The point must end up in the running trip, hence the
  // expected pair of 0 and 1.
  gps.fix(LABOE);
  await oeffnen('#/auswahl');
  const punkte = async (reise: string) => (await tuer.gpsWegLesen(reise)).punkte.length;
  await expect.poll(() => Promise.all([alte.id, id].map(punkte))).toEqual([0, 1]);
});

test('of a crowd of badges only those stand that can be seen, and close up all of them', async () => {
  const { tuer, id, gps, karte } = await unterwegs();
  // 400 points, 0.005 degrees apart, running north from 54.33 to 56.325. Far too many badges for
  // one view of the whole route.
  const punkte = Array.from({ length: 400 }, (_, i) => ({ ...KIEL, breite: 54.33 + i / 200 }));
  gelungen(await tuer.routeImportieren(id, gpx('Lang', punkte)));
  const nummern = () => texte('.kv-marke > .kv-wp').map(Number);
  await oeffnen(karte);
  expect(nummern().length).toBeLessThan(100);
  // Start, destination and departure keep their pins however much the numbers are thinned out.
  expect(texte('.kv-marke > .kv-pin')).toEqual(expect.arrayContaining(['S', 'Z', 'A']));
  // Latitude 55.33 is the point with index 200, as 54.33 + 200 / 200. Badges count from 1, so 201
  // lies in the middle of the five expected numbers.
  gps.fix({ ...KIEL, breite: 55.33 });
  // The label names the present state, so this click switches following on and brings the map to
  // the position.
  knopf('Folgen: aus').click();
  await expect.poll(nummern).toEqual(expect.arrayContaining([199, 200, 201, 202, 203]));
  expect(nummern()).not.toContain(400);
});

test('warns of missing tiles only where the device has none', async () => {
  const { gps, karte } = await unterwegs();
  await oeffnen(karte);
  gps.fix(KIEL);
  await oeffnen(karte);
  // The cache was emptied before the test, so the area around the position has no tiles yet.
  await expect.poll(() => texte('.kv-hinweis').join()).toMatch(/^Kartenkacheln fehlen hier/);

  await kachelnAblegen();
  await oeffnen(karte);
  // This also holds when there are no tiles at all, which is why the count of drawn canvases
  // follows.
  await expect.poll(() => wurzel.querySelector('.kv-kachel:not(.leaflet-tile-loaded)')).toBeNull();
  expect(wurzel.querySelectorAll('.kv-kachel > canvas').length).toBeGreaterThan(3);
  expect(texte('.kv-hinweis')).toEqual([]);
});

test('the choice in the panel acts at once and is kept only when saved', async () => {
  const { karte } = await unterwegs();
  // Two numbers: departure marks on the map, and links in the attribution, where the sea marks
  // have one of their own.
  const zeigt = () => [
    texte('.kv-marke > .kv-art-fahrt').length,
    texte('.leaflet-control-attribution a').length,
  ];
  // The first round leaves without saving. That the second begins with 1 and 2 again proves the
  // choice was forgotten.
  for (const speichern of [false, true]) {
    await oeffnen(karte);
    expect(zeigt()).toEqual([1, 2]);
    knopf('Ereignisse').click();
    haken('Ablegen (1)').click();
    haken('Seezeichen').click();
    // Read without polling, so the effect must come within the click itself.
    expect(zeigt()).toEqual([0, 1]);
    if (speichern) knopf('Nur für diese Aktivität speichern').click();
  }
  // Waits for the confirmation, because reopening earlier could read the settings before they are
  // stored.
  await expect.poll(() => texte('.kv-panel [role=status]')[0]).toMatch(/^Gespeichert/);
  await oeffnen(karte);
  expect(zeigt()).toEqual([0, 1]);
});

test('weather points follow the delay, turn grey when passed, and make room', async () => {
  const { tuer, uhr, id, gps, karte } = await unterwegs();
  const { route } = gelungen(await tuer.kartenDaten(id));
  const plan = {
    geschwindigkeit: 6,
    einheit: 'kn',
    abfahrtDatum: tuer.heute(),
    abfahrtZeit: '12:00',
  };
  gelungen(await tuer.routeAendern(route?.id ?? '', { bezeichnung: 'Förde', ...plan }));
  gelungen(await tuer.wetterAbrufen(id));
  await oeffnen(karte);
  // Looked up afresh at each call, as redrawing may replace the mark.
  const erster = () => finde('.kv-marke[title^="Wetterpunkt 1"]');
  // While waypoints are shown the weather mark stands 24 pixels further right, at 9 instead of
  // -15. Hiding them lets it return to its normal place.
  expect(erster().style.marginLeft).toBe('9px');
  knopf('Ereignisse').click();
  haken('Wechselpunkte').click();
  expect(erster().style.marginLeft).toBe('-15px');

  // The clock goes from 12:00 to 13:20. At 6 knots, about 11.1 km/h, kilometre 9.5 is planned
  // after some 51 minutes, so the boat is 29 minutes late. The popup gives this rounded as 30,
  // which moves the arrival at km 0 from 12:00 to 12:30.
  uhr.weiter({ minuten: 80 });
  gps.fix(LABOE);
  expect(texte('.kv-info-koerper p')[1]).toMatch(/km 9,5 von .*genau auf der Route, 29 min später/);
  await expect
    .poll(() => {
      // Clicks again at each attempt, so that the popup read is one opened after the delay was
      // worked out.
      erster().click();
      return texte('.kv-popup > *').slice(-4, -1);
    })
    .toEqual([
      'Punkt 1 · Kiel (schon vorbei)',
      'Ankunft ca. 12:30 Uhr (30 min später als geplant eingerechnet), km 0',
      'Wind 12 kn, Welle 0,5 m',
    ]);
});

test('a double tap on the weather writes one entry and marks it', async () => {
  const { tuer, gps, karte } = await unterwegs();
  await oeffnen(karte);
  gps.fix(LABOE);
  const vorher = await tuer.speicher.anzahl('ereignisse');
  // Both clicks happen without a pause between them, so the second comes while the first is still
  // being saved.
  for (const _ of [1, 2]) knopf('Wetter jetzt').click();
  await expect.poll(() => texte('.kv-marke > .kv-wetterjetzt')).toEqual(['W']);
  expect(texte('.kv-meldung')[0]).toMatch(/^Wetter gespeichert, 12:00 Uhr\. Wind 12 kn/);
  expect(await tuer.speicher.anzahl('ereignisse')).toBe(vorher + 1);
});

test('whoever has left the map still hears that the weather was not saved', async () => {
  const { tuer, gps, karte } = await unterwegs();
  // The promise runs its function at once, so scheitern already holds the reject function before
  // the page is opened. The empty start value is there for the type checker.
  let scheitern = () => {};
  vi.spyOn(tuer, 'wetterJetzt').mockReturnValue(
    new Promise((_, ablehnen) => {
      scheitern = ablehnen;
    }),
  );
  await oeffnen(karte);
  gps.fix(LABOE);
  knopf('Wetter jetzt').click();
  await oeffnen('#/auswahl');
  scheitern();
  // Searched in the whole document, not below wurzel, since the message has to outlive the page
  // that caused it.
  await expect
    .poll(() => document.querySelector('.kurzmeldung')?.textContent)
    .toBe('Das hat nicht geklappt.');
});

test('with a rhythm the map writes the weather by itself, again and again', async () => {
  const { uhr, gps, karte } = await unterwegs();
  await oeffnen('#/wetterrhythmus');
  await absenden({ rhythmus: '120' });
  expect(texte('.meldung')).toEqual([
    'Gespeichert. Das Wetter wird im Cockpit alle 2 Stunden geholt.',
  ]);
  // Replaces just the timeouts; the time of day comes from the test's own clock. Switched on after
  // the form is saved and before the map sets its timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  await oeffnen(karte);
  // The index gives the number of weather marks already present, so one is expected after the
  // first place and two after the second.
  for (const [anzahl, ort] of [LABOE, LEUCHTTURM].entries()) {
    gps.fix(ort);
    await expect
      .poll(async () => {
        // Each attempt lets one minute of timers pass, so the test does not depend on when exactly
        // the map checks.
        await vi.advanceTimersByTimeAsync(60_000);
        return texte('.kv-marke > .kv-wetterjetzt').length;
      })
      .toBe(anzahl + 1);
    // Makes the next weather due by the rhythm of 120 minutes, which is why the last message names
    // 14:00.
    uhr.weiter({ stunden: 2 });
  }
  expect(texte('.kv-meldung')[0]).toMatch(/^Wetter automatisch gespeichert, 14:00 Uhr\. Wind/);
});

test('leaving a hundred times leaves no widget, timer or temporary address behind', async () => {
  const { gps, karte } = await unterwegs();
  await kachelnAblegen();
  // The spies let the real calls through and merely count them.
  const spione = {
    adressen: vi.spyOn(URL, 'createObjectURL'),
    freigaben: vi.spyOn(URL, 'revokeObjectURL'),
    an: vi.spyOn(window, 'addEventListener'),
    ab: vi.spyOn(window, 'removeEventListener'),
  };
  // Intervals are included here so that getTimerCount at the end sees them too.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers().restoreAllMocks());
  for (let i = 0; i < 100; i++) {
    await oeffnen(karte);
    // Now and then the tiles get as far as their addresses.
    const bisher = spione.adressen.mock.calls.length;
    // In every tenth round, waits until a new temporary address was made, so that leaving also
    // meets tiles in use. Awaiting the cache gives the browser time without a timer, as those
    // stand still.
    while (i % 10 === 0 && spione.adressen.mock.calls.length === bisher) await caches.keys();
  }
  // Leaves one frame after a zoom began, so the map is torn down in the middle of its animation.
  finde('.leaflet-control-zoom-in').click();
  await new Promise(requestAnimationFrame);
  await oeffnen('#/auswahl');
  await vi.advanceTimersByTimeAsync(500);
  const groesse = ({ mock }: typeof spione.an) =>
    mock.calls.filter(([art]) => art === 'resize').length;
  // More removals than additions do no harm, fewer would mean a listener left behind. Addresses,
  // by contrast, must match exactly.
  expect(groesse(spione.ab)).toBeGreaterThanOrEqual(groesse(spione.an));
  expect(spione.freigaben).toHaveBeenCalledTimes(spione.adressen.mock.calls.length);
  expect([vi.getTimerCount(), gps.wachen()]).toEqual([0, 0]);
});

test('the map of a day has only its plan, and closing the day keeps a picture of it', async () => {
  const { tuer, id, abschnittId } = await unterwegs();
  await oeffnen(`#/tagesabschnitt/${abschnittId}/karte`);
  // The full list is compared, so a weather or logbook button on the day's map would fail the
  // test.
  expect(texte('.kv-leiste > *')).toEqual(['Zurück', 'Folgen: an', 'Alles zeigen']);
  expect(wurzel.textContent).toContain('Für diesen Tag ist noch keine Route geplant. Zum Tag');
  await oeffnen(`#/tagesabschnitt/${abschnittId}/abschluss`);
  await absenden({ zielTatsaechlich: 'Laboe' });
  // The picture is made after the form is sent, hence the polling. With no tiles stored it has no
  // background.
  await expect
    .poll(() => tuer.kartenbildHolen(id, abschnittId))
    .toMatchObject({ hatHintergrund: false });
});

test('a planned route shows its warnings on the map, and that of a day says when it is outdated', async () => {
  const { tuer, id, neuerTag } = await mitDemWohnmobil();
  const tag = await neuerTag();
  gelungen(await tuer.routePlanen(id));
  gelungen(await tuer.tagRoutePlanen(tag));
  // Attaches the pages to an existing data layer, and registers its own clean-up because unterwegs
  // is not used here.
  neueSeiten(tuer);
  onTestFinished(() => oeffnen('#/auswahl'));
  for (const karte of [`#/aktivitaet/${id}/karte`, `#/tagesabschnitt/${tag}/karte`]) {
    await oeffnen(karte);
    expect(texte('.kv-marke')).toEqual(['S', 'Z', '!']);
    expect(finde('path[stroke="#1d5fbf"]').getAttribute('d')).toContain('L');
    finde('.kv-marke[title="Warnung der Planung"]').click();
    expect(texte('.kv-popup p')).toEqual([
      expect.stringMatching(/^Achtung: Auf der Strecke gibt es eine Beschränkung/),
      expect.stringMatching(/^Die Warnungen sind nur so gut/),
    ]);
  }
  // The loop ended on the day's map, so these two checks read that one.
  expect(texte('.kv-info-koerper p')).toContain('Tagesroute Bozen – Verona: 150 km');
  expect(wurzel.textContent).not.toContain('Plane den Tag neu.');

  // A stop added after planning does not change the stored route, so the map has to say that the
  // plan is outdated.
  gelungen(await tuer.tagViaSetzen(tag, [await neuerOrt(tuer, TRIENT)]));
  await oeffnen(`#/tagesabschnitt/${tag}/karte`);
  expect(finde('.kv-marke[title="1: Trient"]').textContent).toBe('1');
  expect(texte('.kv-hinweis')[0]).toMatch(/Plane den Tag neu\.$/);
});

test('the maps of a past trip and its days do not follow their reader', async () => {
  const { tuer, uhr, id, abschnittId, gps } = await unterwegs();
  uhr.weiter({ stunden: 1 });
  await eintrag(tuer, id, 'Anlegen', LABOE);
  // Thirty days after mooring the trip counts as past, which switches following off from the
  // start.
  uhr.weiter({ stunden: 24 * 30 });
  for (const karte of [`#/tagesabschnitt/${abschnittId}/karte`, `#/aktivitaet/${id}/karte`]) {
    await oeffnen(karte);
    gps.fix(TRIENT);
    expect(texte('.kv-leiste > *')).toContain('Folgen: aus');
  }
});

test('the cockpit shows the map in its rotation, and the map leads back', async () => {
  const { tuer, id, gps } = await unterwegs();
  gelungen(await tuer.cockpitWechselSetzen(id, { an: 'an', takt: '10', platz1: 'karte' }));
  await oeffnen(`#/aktivitaet/${id}`);
  gps.fix(LABOE);
  // Map and cockpit are both in the DOM during the rotation, so visibility is checked instead of
  // presence.
  expect(finde('.kv-position').checkVisibility()).toBe(true);
  expect(finde('.cockpit-kopf').checkVisibility()).toBe(false);
  expect(texte('.kv-leiste > *').slice(0, 4)).toEqual([
    'Person über Bord',
    'Logbuch',
    'Hauptmenü',
    'Zurück',
  ]);
  knopf('Zurück').click();
  expect(finde('.kv').checkVisibility()).toBe(false);
});
