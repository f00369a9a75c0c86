/*
 * Tests how alarms from other devices reach this one: when a check opens the emergency page by
 * itself, when only the banner appears, and what the page then says. Most tests replace the answer
 * of mobLagen, run notrufPruefen and look at location.hash, the banner or the page. The alarms,
 * the seen ones and the running search live in modules and outlast a test, so several tests clear
 * them or use identifiers of their own.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import {
  finde,
  gemeldet,
  knopf,
  neueSeiten,
  oeffnen,
} from '../../../anwendung/beispiele/seiten.ts';
import { gelungen, idVon, neueTuer } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import type { Notruflage } from '../../daten/notruf/signal.ts';
import { mobBeobachten, mobEnde } from '../mob/lauf.ts';
import { notrufGesehen, notrufLagen, notrufPruefen, notrufVergessen } from './pruefen.ts';

/**
 * An open alarm of another device, since eigen and beendet are both false. The tests spread it and
 * change only what matters to them.
 */
const LAGE = {
  kennung: 'er-1',
  geraet: 'ge-2',
  daten: { art: 'motorboot', name: 'Möwe', breite: 54.5, laenge: 10, ms: 1, personen: 2 },
  abgesetztAm: null,
  beendet: false,
  eigen: false,
} as unknown as Notruflage;

test('an emergency page that is loaded anew waits for the answer that is under way', async () => {
  const tuer = neueSeiten();
  await oeffnen('#/notruf/er-0');
  expect(finde('main').textContent).toContain('Es gibt gerade keinen Alarm zum Anzeigen.');
  vi.spyOn(tuer, 'mobLagen').mockImplementation(async () => {
    await new Promise((weiter) => setTimeout(weiter, 1500));
    return { ok: true, lagen: [LAGE] };
  });
  // Not awaited on purpose: the page must open while this check still waits 1.5 seconds for its
  // answer.
  notrufPruefen();
  await oeffnen('#/notruf/er-1');
  expect(finde('h1').textContent).toBe('PERSON ÜBER BORD · Möwe');
});

test('an emergency page without its alarm shows it as soon as a later answer brings it', async () => {
  const tuer = neueSeiten();
  const antwort = vi.spyOn(tuer, 'mobLagen');
  antwort.mockResolvedValue({ ok: false, fehler: 'Kein Netz.', lagen: [] });
  await oeffnen('#/notruf/er-2');
  expect(finde('main').textContent).toContain('Der Alarm konnte nicht geholt werden: Kein Netz.');
  antwort.mockResolvedValue({ ok: true, lagen: [{ ...LAGE, kennung: 'er-2' }] });
  await notrufPruefen();
  await expect.poll(() => finde('h1').textContent).toBe('PERSON ÜBER BORD · Möwe');
});

test('a search that is over sends nobody to the radio any more', async () => {
  const tuer = neueSeiten();
  const antwort = vi.spyOn(tuer, 'mobLagen');
  antwort.mockResolvedValue({ ok: true, lagen: [{ ...LAGE, kennung: 'er-3' }] });
  await oeffnen('#/notruf/er-3');
  expect(finde('main strong').textContent).toBe('Du setzt jetzt den Notruf ab.');
  // An ended alarm no longer counts as open, but it still replaces its entry in notrufLagen before
  // the page is told to redraw.
  antwort.mockResolvedValue({ ok: true, lagen: [{ ...LAGE, kennung: 'er-3', beendet: true }] });
  await notrufPruefen();
  expect(finde('main strong').textContent).toBe('Das Manöver wurde beendet.');
});

test('an alarm for the person whom this device has pressed for orders nothing; another one does', async () => {
  const tuer = neueSeiten();
  await oeffnen('#/einstellungen');
  const jetzt = Date.parse(tuer.jetzt());
  const lage = (kennung: string, ms: number, neues: object = {}): Notruflage => {
    return { ...LAGE, kennung, daten: { ...LAGE.daten, ms }, ...neues } as Notruflage;
  };
  const gemeldet = async (...lagen: Notruflage[]) => {
    vi.spyOn(tuer, 'mobLagen').mockResolvedValue({ ok: true, lagen });
    await notrufPruefen();
    return location.hash;
  };
  // Nobody has ended it.
  await mobBeobachten('er-eigen', 'ak-1');
  // The running search would otherwise stay set and could hold back alarms in later tests.
  onTestFinished(mobEnde);
  const eigene = lage('er-eigen', jetzt, { eigen: true });
  // One minute lies between the two presses, less than the ten that count as the same person, so
  // no page opens.
  expect(await gemeldet(lage('er-9', jetzt + 60_000), eigene)).toBe('#/einstellungen');
  await oeffnen('#/notruf/er-9');
  expect(finde('main').textContent).not.toContain('Du setzt jetzt');
  location.hash = '#/aktivitaet/ak-1/cockpit/mob/er-eigen';
  // Three hours apart it is another emergency, and only the search page on the screen holds it
  // back.
  const spaeter = lage('er-10', jetzt + 3 * 3_600_000);
  expect(await gemeldet(spaeter, eigene), 'somebody steers by the search').toBe(
    '#/aktivitaet/ak-1/cockpit/mob/er-eigen',
  );
  await oeffnen('#/einstellungen');
  // An alarm that was held back has not been marked as seen, so the same one opens once the search
  // page is left.
  expect(await gemeldet(spaeter, eigene)).toBe('#/notruf/er-10');
  await zeige();
  expect(finde('main').textContent).toContain('Du setzt jetzt den Notruf ab.');
});

/** Somebody looks for a person over board, and has gone on to another page. */
async function eigeneSuche() {
  const uhr = new Uhr();
  const tuer = neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt }));
  // Own cases left over from earlier tests could otherwise pass for a search for the same person.
  notrufVergessen();
  const reise = await laufendeReise(tuer);
  const fall = await idVon(tuer.personUeberBord(reise.id));
  await mobBeobachten(fall, reise.id);
  onTestFinished(mobEnde);
  await oeffnen('#/einstellungen');
  return { uhr, tuer, fall };
}

test('an alarm for the same person takes no page away before the service has heard of the own one', async () => {
  const { uhr, tuer, fall } = await eigeneSuche();
  const gemeldet = async (kennung: string, nachMs: number) => {
    const daten = { ...LAGE.daten, ms: Date.parse('2026-06-15T12:00') + nachMs };
    const lagen = [{ ...LAGE, kennung, daten } as Notruflage];
    vi.spyOn(tuer, 'mobLagen').mockResolvedValue({ ok: true, lagen });
    await notrufPruefen();
    return [location.hash, document.querySelector('.notruf-banner') !== null];
  };
  // The answer doesn't contain the own case, so the check fetches it from this device. Five
  // seconds apart means the same person: a banner, but no change of page.
  expect(await gemeldet('er-20', 5000)).toEqual(['#/einstellungen', true]);
  uhr.weiter({ minuten: 1 });
  gelungen(await tuer.mobBeenden(fall));
  mobEnde();
  expect(await gemeldet('er-20', 5000)).toEqual(['#/einstellungen', true]);
  // The own case ended after 60 seconds. The alarm at 5 seconds still falls within it, while the
  // one at 90 seconds comes after the end and is a new emergency, although less than ten minutes
  // lie between them.
  expect((await gemeldet('er-21', 90_000))[0]).toBe('#/notruf/er-21');
});

test('a search that began and ended without a network counts too, and one that cannot be read hides no alarm', async () => {
  const { uhr, tuer, fall } = await eigeneSuche();
  const netz = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  // Without a network nothing is asked, but the check notes the running case first. Otherwise its
  // identifier would be lost with mobEnde.
  await notrufPruefen();
  uhr.weiter({ minuten: 1 });
  gelungen(await tuer.mobBeenden(fall));
  mobEnde();
  netz.mockRestore();
  const daten = { ...LAGE.daten, ms: Date.parse('2026-06-15T12:00') + 5000 };
  const lagen = [{ ...LAGE, kennung: 'er-30', daten } as Notruflage];
  vi.spyOn(tuer, 'mobLagen').mockResolvedValue({ ok: true, lagen });
  await notrufPruefen();
  expect(location.hash).toBe('#/einstellungen');
  // The own case is stored here since the last check and would still hide the alarm. With it gone
  // and its reading failing, er-30 opens.
  notrufLagen.clear();
  vi.spyOn(tuer, 'mobEigeneLage').mockRejectedValue(new Error('Broken'));
  await notrufPruefen();
  expect(location.hash).toBe('#/notruf/er-30');
});

test('after a search that is over the next alarm opens, also behind one that everybody has seen', async () => {
  const tuer = neueSeiten();
  notrufVergessen();
  await oeffnen('#/einstellungen');
  const jetzt = Date.parse(tuer.jetzt());
  const lage = (kennung: string, ms: number, neues: object = {}) =>
    ({ ...LAGE, kennung, daten: { ...LAGE.daten, ms }, ...neues }) as Notruflage;
  notrufGesehen.add('er-12');
  // Exercises are sorted behind real alarms, and er-12 has been seen, so er-13 comes first. It
  // began 120 seconds after the start of the own case, which ended after 60.
  const lagen = [
    lage('er-12', jetzt),
    lage('er-15', jetzt + 120_000, { daten: { ...LAGE.daten, ms: jetzt + 120_000, uebung: true } }),
    lage('er-13', jetzt + 120_000),
    lage('er-14', jetzt - 3_600_000),
    lage('er-beendet', jetzt, { eigen: true, beendet: true, endeMs: jetzt + 60_000 }),
  ];
  vi.spyOn(tuer, 'mobLagen').mockResolvedValue({ ok: true, lagen });
  // The second round shows that er-14 doesn't follow: opening one alarm marks all open ones as
  // seen.
  for (let i = 0; i < 2; i++) {
    await notrufPruefen();
    expect(location.hash).toBe('#/notruf/er-13');
  }
  await zeige();
  expect(finde('main').textContent).toContain('Du setzt jetzt den Notruf ab.');
});

test('an exercise holds back no alarm', async () => {
  const tuer = neueSeiten();
  await mobBeobachten('er-uebung', 'ak-1');
  onTestFinished(mobEnde);
  const uebung = { ...LAGE, kennung: 'er-uebung', eigen: true };
  // Both carry the same time, so only the exercise flag keeps the own case from covering the real
  // alarm.
  const lagen = [
    { ...LAGE, kennung: 'er-11' },
    { ...uebung, daten: { ...LAGE.daten, uebung: true } },
  ] as Notruflage[];
  vi.spyOn(tuer, 'mobLagen').mockResolvedValue({ ok: true, lagen });
  // Even the search page in sight holds nothing back while the search is an exercise.
  location.hash = '#/aktivitaet/ak-1/cockpit/mob/er-uebung';
  await notrufPruefen();
  expect(location.hash).toBe('#/notruf/er-11');
});

test('the banner leaves a search that is over for one that still runs', async () => {
  const tuer = neueSeiten();
  const antwort = vi.spyOn(tuer, 'mobLagen');
  const [erster, zweiter] = ['er-4', 'er-5'].map((kennung) => ({ ...LAGE, kennung })) as [
    Notruflage,
    Notruflage,
  ];
  // Seen alarms don't open their page, which leaves the banner alone to be observed.
  for (const { kennung } of [erster, zweiter]) notrufGesehen.add(kennung);
  const ziel = async (...lagen: Notruflage[]) => {
    antwort.mockResolvedValue({ ok: true, lagen });
    await notrufPruefen();
    return document.querySelector('.notruf-banner')?.getAttribute('href');
  };
  expect(await ziel(zweiter, erster)).toBe('#/notruf/er-5');
  // The banner's link no longer matches an open alarm, so it is removed and built again for er-4.
  expect(await ziel({ ...zweiter, beendet: true }, erster)).toBe('#/notruf/er-4');
  expect(await ziel({ ...erster, beendet: true })).toBeUndefined();
});

test('who signs out or deletes everything sees no alarm of the account any more', async () => {
  const tuer = neueSeiten();
  const antwort = vi.spyOn(tuer, 'mobLagen');
  const alarm = async () => {
    antwort.mockResolvedValue({ ok: true, lagen: [{ ...LAGE, kennung: 'er-7' }] });
    // Needed on each call, because forgetting the alarms empties this set too, and an unseen alarm
    // would open its page, where no banner is shown.
    notrufGesehen.add('er-7');
    await notrufPruefen();
    expect(document.querySelector('.notruf-banner')).not.toBeNull();
  };
  const nichtsMehr = () => {
    expect(document.querySelector('.notruf-banner')).toBeNull();
    expect(notrufLagen.size).toBe(0);
  };
  await alarm();
  // It is konto: false that clears the alarms; an answer that merely fails leaves them in place.
  antwort.mockResolvedValue({ ok: false, konto: false, lagen: [] });
  await notrufPruefen();
  nichtsMehr();
  await alarm();
  vi.spyOn(globalThis, 'confirm').mockReturnValue(true);
  await oeffnen('#/einstellungen/loeschen');
  knopf('Alle Daten auf diesem Gerät löschen').click();
  await gemeldet('Alle Daten auf diesem Gerät wurden gelöscht.');
  nichtsMehr();
});

test('an alarm with odd values opens its page, and what is none is left out', async () => {
  const tuer = neueSeiten();
  await tuer.rcSchreiben({ kontoToken: 'to-1' });
  // "constructor" is a name that plain objects inherit, so looking it up in a table could find
  // something that is no kind of vehicle.
  const daten = {
    art: 'constructor',
    name: { x: 1 },
    mmsi: 7,
    breite: '54',
    laenge: 1e300,
    ms: 'x',
  };
  const lagen = [
    null,
    { kennung: 7, geraet: 'ge-2', daten },
    { kennung: 'er-8', geraet: 'ge-2', daten },
  ];
  // Replaced one level below mobLagen, so that its real handling of the raw answer runs: null and
  // the numeric identifier must drop out, er-8 must stay.
  vi.spyOn(tuer, 'kontoSenden').mockResolvedValue({ ok: true, json: { lagen } });
  await oeffnen('#/notruf/er-8');
  expect(finde('h1').textContent).toBe('PERSON ÜBER BORD');
  expect(finde('main').textContent).toContain('ohne Position');
  expect([...notrufLagen.keys()]).not.toContain(7);
});

test('a call that was placed is noted before a silent network gives up', async () => {
  const tuer = neueSeiten();
  const lage = { ...LAGE, kennung: 'er-6', geraet: 'ge-22' };
  vi.spyOn(tuer, 'mobLagen').mockResolvedValue({ ok: true, lagen: [lage] });
  // The first call succeeds, so the check can load the alarm. Later calls never settle, and the
  // note must appear all the same.
  const senden = vi.spyOn(tuer, 'mobQrNachsenden').mockResolvedValueOnce();
  senden.mockReturnValue(new Promise(() => {}));
  await oeffnen('#/notruf/er-6');
  knopf('Notruf abgesetzt').click();
  await expect
    .poll(() => finde('.notruf-stand').textContent)
    .toMatch(/^Notruf als abgesetzt vermerkt um .*Auf diesem Gerät gemerkt\./);
});
