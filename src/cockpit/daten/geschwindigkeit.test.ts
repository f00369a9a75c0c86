import { expect, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import { Testnetz } from '../../konto/daten/beispiele/dienst.ts';
import { unterwegs } from '../../logbuch/daten/beispiele/logbuch.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';

type Reise = Awaited<ReturnType<typeof unterwegs>>;
type Unterwegs = Pick<Reise, 'tuer' | 'uhr' | 'id'>;

const REISE = { fahrzeugArt: 'motorboot', vonDatum: '2026-06-15', bisDatum: '2026-06-19' };

/** Ten kilometres north within the hour, as the cockpit records them. */
async function fahren({ tuer, uhr, id }: Unterwegs, beginn: string): Promise<void> {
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

test('two devices of one trip write the figures of a day once', async () => {
  const [netz, uhr] = [await Testnetz.knuepfen(), new Uhr()];
  const [handy, tablet] = [await netz.geraet({ uhr }), await netz.geraet({ uhr })];
  const { id } = await laufendeReise(handy, { fahrzeugArt: 'motorboot', bisDatum: '2026-06-19' });
  gelungen(await handy.heutigerTag(id));
  await fahren({ tuer: handy, uhr, id }, '2026-06-15T12:00Z');
  const beide = async () => {
    for (const tuer of [handy, tablet, handy]) {
      gelungen(await tuer.abgleichAusfuehren());
      gelungen(await tuer.dateienAbgleichen());
    }
  };
  await beide();
  uhr.stellen('2026-06-16T12:00Z');
  for (const tuer of [handy, tablet]) expect(await tuer.fahrtTageNachtragen(id)).toBe(true);
  await beide();
  for (const tuer of [handy, tablet]) {
    expect(await tuer.ereignisStaende(id)).toHaveLength(1);
    expect(await tuer.abgleichKonflikte()).toEqual([]);
  }
  await netz.beenden();
});
