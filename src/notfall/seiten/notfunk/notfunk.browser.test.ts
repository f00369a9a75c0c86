import { expect, test } from 'vitest';
import { finde, knopf, oeffnen, setze, texte } from '../../../anwendung/beispiele/seiten.ts';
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
  await bis(() => texte('.notfunk-zettel [role=status]').includes(GESPEICHERT));
  expect(gesendet.disabled).toBe(true);
  gps.fix({ ...HIER, breite: 54.501 });
  expect(zeile('Position')).toBe("Position 54° 30,060' N  010° 00,000' E");
  expect(texte('.notfunk-zettel [role=status]')).toEqual([GESPEICHERT]);
  expect(finde<HTMLDetailsElement>('details').open).toBe(true);
  // The call goes out again until somebody answers.
  expect(gesendet.isConnected && !gesendet.disabled).toBe(true);
  expect((await eintraege()).map(({ text }) => text)).toEqual([
    expect.stringMatching(
      /^Notfunk Mayday \(See\): ________\. Gesendet um 12:00:00 Uhr, 54° 30,000/,
    ),
  ]);
});

const GESPEICHERT = 'Im Logbuch gespeichert: 12:00:00 Uhr.';

test('an old position is read out with its own time', async () => {
  const { gps } = await imNotfunk();
  await warten(100);
  gps.verlieren();
  await warten(40 * 60);
  setze('#notfunk-eigen', 'Mast gebrochen');
  expect(zeile('Position')).toBe("Position 54° 30,000' N  010° 00,000' E");
  expect(zeile('Zeit')).toBe('Zeit 10:00 UTC (12:00 Ortszeit)');
  expect(zeile('Mast')).toBe('Mast gebrochen');
});

test('what was chosen outlives a change of page, but not a quarter of an hour', async () => {
  await imNotfunk();
  setze('#notfunk-eigen', 'Mast gebrochen');
  await oeffnen('#/auswahl');
  await warten(15 * 60);
  await oeffnen('#/notfunk');
  expect(zeile('Mast')).toBe('Mast gebrochen');
  await oeffnen('#/auswahl');
  await warten(15 * 60 + 1);
  await oeffnen('#/notfunk');
  expect(texte('.notfunk-zeilen')).toEqual([]);
});
