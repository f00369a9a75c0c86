import { expect, test } from 'vitest';
import { neueSeiten, oeffnen, texte } from '../../anwendung/beispiele/seiten.ts';
import { gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import { autoSeiteErneuern } from '../../kern/seiten/ablauf/zyklus.ts';
import { gpx } from '../../routen/regeln/routen/index.ts';
import { bis, imCockpit, tippen, warten } from './beispiele/cockpit.ts';

const HAFEN = { breite: 50, laenge: 8, name: 'Hafen' };
const INSEL = { breite: 50.5, laenge: 8, name: 'Insel' };

const kennzahlen = () =>
  texte('.kennzahlen .kennzahl').map((text) => text.replace(/\s+/g, ' ').trim());

/** Out to the island tonight, and home again tomorrow. */
function nachtfahrt() {
  return imCockpit('motorboot', {
    reise: { bisDatum: '2026-06-17' },
    async vorher(tuer, { id }) {
      gelungen(await tuer.routeImportieren(id, gpx('Nachtfahrt', [HAFEN, INSEL, HAFEN])));
      const ort = ({ name, breite, laenge }: typeof HAFEN) =>
        idVon(
          tuer.ortAnlegen({ bezeichnung: name, positionBreite: breite, positionLaenge: laenge }),
        );
      const [hafen, insel] = [await ort(HAFEN), await ort(INSEL)];
      for (const [datum, startOrtId, zielOrtId] of [
        ['2026-06-15', hafen, insel],
        ['2026-06-16', insel, hafen],
      ]) {
        await idVon(tuer.abschnittAnlegen(id, { datum, startOrtId, zielOrtId }));
      }
    },
  });
}

test('a passage keeps its goal past midnight and through a restart, until it has arrived', async () => {
  const t = await nachtfahrt();
  t.stehen();
  await warten(11 * 3600 + 50 * 60);
  await tippen('Ablegen');
  await t.fahren(16);
  expect(kennzahlen()).toEqual(['ETA 16.06. 00:39 Uhr', 'Rest 46,7 km', 'Gefahren 8,3 km']);
  await warten(5 * 60);
  expect(kennzahlen()).toEqual(['ETA 00:39 Uhr', 'Rest –', 'Gefahren 8,3 km']);
  await t.fahren(2);
  await bis(() => texte('.cockpit-zeile').some((zeile) => zeile.includes('Di 16.06.2026')));
  expect(kennzahlen()).toEqual([
    expect.stringMatching(/^ETA \d/),
    'Rest 45,6 km',
    expect.anything(),
  ]);
  neueSeiten(t.tuer);
  await oeffnen(t.adresse);
  expect(kennzahlen()).toContain('Rest 45,6 km');
  await t.fahren(82);
  expect(texte('.wechselpunkt-zeile')).toEqual([
    expect.stringContaining('Nächster Wechselpunkt Hafen in 30,0 sm, Soll-Kurs 180°.'),
  ]);
  await tippen('Anlegen');
  expect(kennzahlen()).toContain('Rest 55,6 km');
});

test('a route that another device puts in place counts at once', async () => {
  const t = await nachtfahrt();
  await tippen('Ablegen');
  await t.fahren(16);
  expect(kennzahlen()).toContain('Rest 46,7 km');
  const umweg = [HAFEN, { ...INSEL, breite: 50.25 }, { ...INSEL, laenge: 8.5 }, INSEL];
  gelungen(await t.tuer.routeImportieren(t.id, gpx('Umweg', umweg)));
  await autoSeiteErneuern();
  expect(kennzahlen()).toContain('Rest 99,3 km');
});
