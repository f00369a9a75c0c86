import { expect, test } from 'vitest';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { unterwegs } from '../../logbuch/daten/beispiele/logbuch.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';

type Reise = Awaited<ReturnType<typeof unterwegs>>;

const REISE = { fahrzeugArt: 'motorboot', vonDatum: '2026-06-15', bisDatum: '2026-06-19' };

/** Ten kilometres north within the hour, as the cockpit records them. */
async function fahren({ tuer, uhr, id }: Reise, beginn: string): Promise<void> {
  uhr.stellen(beginn);
  let fahrt = await tuer.gpsFahrtLesen(id);
  for (let i = 0; i <= 60; i++) {
    const zeitMs = Date.parse(tuer.jetzt());
    const fix = { breite: 54 + (i * 10) / 60 / 111.195, laenge: 10, genauigkeit: 5, zeitMs };
    fahrt = Fahrt.punkt(fahrt, fix, 'wasser');
    if (i < 60) uhr.weiter({ minuten: 1 });
  }
  await tuer.gpsFahrtSpeichern(id, fahrt);
}

const abschluesse = async (reise: Reise) =>
  (await reise.tage()).map(({ aktuell, ereignisse }) => [
    aktuell.werte.datum,
    ...ereignisse.flatMap(
      ({ text }) => /Strecke [\d,]+ sm.*Gesamtzeit [^.]*/.exec(text ?? '') ?? [],
    ),
  ]);

test('an evening on which nobody closes the day leaves each day its own figures', async () => {
  const reise = await unterwegs(REISE);
  for (const tag of ['15', '16', '17']) {
    await fahren(reise, `2026-06-${tag}T08:00Z`);
    gelungen(await reise.tuer.heutigerTag(reise.id));
  }
  reise.uhr.stellen('2026-06-18T12:00Z');
  for (let i = 0; i < 2; i++) await reise.tuer.fahrtTageNachtragen(reise.id);
  const werte = 'Strecke 5,4 sm, Fahrzeit 1 h 00 min, Gesamtzeit 1 h 00 min';
  expect(await abschluesse(reise)).toEqual([
    ['2026-06-15', werte],
    ['2026-06-16', werte],
    ['2026-06-17', werte],
  ]);
});

test('a passage over midnight is closed with the day on which it began', async () => {
  const reise = await unterwegs(REISE);
  reise.uhr.stellen('2026-06-15T21:30Z');
  const { abschnittId } = gelungen(await reise.tuer.heutigerTag(reise.id));
  await fahren(reise, '2026-06-15T21:30Z');
  expect(await reise.tuer.fahrtTagHeute(reise.id)).toMatchObject({ abschnittId });
  expect(await reise.tuer.fahrtTagAbschliessen(abschnittId)).toMatchObject({ geschrieben: true });
  expect(await reise.tuer.fahrtTagAbschliessen(abschnittId)).toMatchObject({ schon: true });
  const heute = gelungen(await reise.tuer.fahrtTagHeute(reise.id));
  expect(heute.abschnittId).not.toBe(abschnittId);
});
