/*
 * Drives the page of the distress call in a browser, with a cockpit, a simulated GPS and a clock
 * that the tests move themselves. The tests read the drawn lines, the status text and the pressed
 * boat button, and one reads the logbook too. They cover which boat is chosen, which time goes
 * with a position, and how long the choices last.
 */
import { expect, test, vi } from 'vitest';
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { finde, folge, knopf, oeffnen, setze, texte } from '../../../anwendung/beispiele/seiten.ts';
import { angelegt, gelungen } from '../../../anwendung/beispiele/tuer.ts';
import { bis, imCockpit, warten } from '../../../cockpit/seiten/beispiele/cockpit.ts';

const HIER = { breite: 54.5, laenge: 10 };

async function imNotfunk() {
  const cockpit = await imCockpit('motorboot');
  await oeffnen('#/notfunk');
  knopf('MaydayLebensgefahr oder Schiff in Gefahr').click();
  knopf('Anderes').click();
  cockpit.gps.fix(HIER);
  return cockpit;
}

const zeile = (wort: string) => texte('.notfunk-zeilen p').find((text) => text.startsWith(wort));

test('while a boat moves its position runs on, and the rest of the script stays as it is', async () => {
  const { gps, eintraege } = await imNotfunk();
  finde('summary').click();
  const gesendet = knopf('Gesendet – ins Logbuch');
  gesendet.click();
  // Saving is asynchronous, and the button is disabled right after this message is set.
  await bis(() => texte('.notfunk-zettel [role=status]').includes(GESPEICHERT));
  expect(gesendet.disabled).toBe(true);
  // 0.001 degrees are 0.06 minutes, so 30,000 becomes 30,060. The changed position replaces the
  // lines and enables the button again.
  gps.fix({ ...HIER, breite: 54.501 });
  expect(zeile('Position')).toBe("Position 54° 30,060' N  010° 00,000' E");
  expect(texte('.notfunk-zettel [role=status]')).toEqual([GESPEICHERT]);
  expect(finde<HTMLDetailsElement>('details').open).toBe(true);
  // The call goes out again until somebody answers.
  expect(gesendet.isConnected && !gesendet.disabled).toBe(true);
  // The entry keeps 30,000, the position at the press, although the boat has moved since.
  expect((await eintraege()).map(({ text }) => text)).toEqual([
    expect.stringMatching(
      /^Notfunk Mayday \(See\): ________\. Gesendet um 12:00:00 Uhr, 54° 30,000/,
    ),
  ]);
});

/**
 * Read only when a test runs, after the whole module has been evaluated, so it may stand below its
 * first use.
 */
const GESPEICHERT = 'Im Logbuch gespeichert: 12:00:00 Uhr.';

test('opened from a cockpit the call names its boat, at the true time, and leads back', async () => {
  const { tuer, adresse, personId } = await imCockpit('motorboot');
  const saison = { vonDatum: '2026-04-01', bisDatum: '2026-09-30', verantwortlichId: personId };
  await laufendeReise(tuer, { ...saison, fahrzeugId: await angelegt(tuer, 'motorboot', 'Biber') });
  // The clock of this phone has been set an hour ahead.
  Object.assign(tuer, { dienstVersatz: -3_600_000 });
  const boot = () => finde('.notfunk-reihe[aria-label=Boot] [aria-pressed=true]').textContent;
  await oeffnen('#/notfunk');
  expect(boot()).toBe('Biber');
  await oeffnen(adresse);
  await folge('Notfunk');
  expect(boot()).toBe('Seestern');
  knopf('MaydayLebensgefahr oder Schiff in Gefahr').click();
  knopf('Feuer').click();
  // The phone says 12:00, which is 10:00 UTC; the offset of minus 3,600,000 ms takes an hour off
  // both.
  expect(zeile('Zeit')).toBe('Zeit 09:00 UTC (11:00 Ortszeit)');
  await folge('Zurück');
  expect(finde('.cockpit')).toBeTruthy();
});

test('a boat whose arrival was forgotten weeks ago does not speak for the one that is out today', async () => {
  const { tuer, personId } = await imCockpit('motorboot');
  const tag = '2026-05-10';
  const mai = { vonDatum: tag, bisDatum: tag, verantwortlichId: personId };
  const fahrzeugId = await angelegt(tuer, 'motorboot', 'Albatros');
  const { id } = await laufendeReise(tuer, { ...mai, fahrzeugId });
  // The departure is recorded in May and no arrival follows, so this trip still counts as under
  // way when the clock jumps to June.
  vi.setSystemTime(Date.parse(`${tag}T10:00`));
  await tuer.ereignisartenSichern([{ bezeichnung: 'Ablegen' }]);
  gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
  vi.setSystemTime(Date.parse('2026-06-15T12:00'));
  await oeffnen('#/notfunk');
  expect(texte('.notfunk-reihe[aria-label=Boot] [aria-pressed=true]')).toEqual(['Seestern']);
});

test('opened from the cockpit of an aircraft the call tells which boat it speaks for', async () => {
  const { tuer, adresse } = await imCockpit('flugzeug');
  await angelegt(tuer, 'motorboot', 'Biber');
  const boote = () => texte('.notfunk-reihe[aria-label=Boot] [aria-pressed=true]');
  await oeffnen('#/notfunk');
  // A single boat gets no row of choices. Coming from a trip that isn't a boat's draws the row
  // even for one.
  expect(boote()).toEqual([]);
  await oeffnen(adresse);
  await folge('Notfunk');
  expect(boote()).toEqual(['Biber']);
});

test('an old position is read out with its own time', async () => {
  const { gps } = await imNotfunk();
  await warten(100);
  gps.verlieren();
  await warten(40 * 60);
  setze('#notfunk-eigen', 'Mast gebrochen');
  // Typing has built the lines anew, yet position and time still come from the last fix, not from
  // the moment of the loss or of the typing.
  expect(zeile('Position')).toBe("Position 54° 30,000' N  010° 00,000' E");
  expect(zeile('Zeit')).toBe('Zeit 10:00 UTC (12:00 Ortszeit)');
  expect(zeile('Mast')).toBe('Mast gebrochen');
});

test('what was chosen outlives a change of page, but not a quarter of an hour', async () => {
  await imNotfunk();
  setze('#notfunk-eigen', 'Mast gebrochen');
  await warten(16 * 60);
  await oeffnen('#/auswahl');
  // Leaving the page restarts the period, so the 16 minutes spent on it don't count. Exactly 15
  // minutes still pass, one second more does not, and without an urgency no lines are drawn.
  await warten(15 * 60);
  await oeffnen('#/notfunk');
  expect(zeile('Mast')).toBe('Mast gebrochen');
  await oeffnen('#/auswahl');
  await warten(15 * 60 + 1);
  await oeffnen('#/notfunk');
  expect(texte('.notfunk-zeilen')).toEqual([]);
});
