import { expect, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import * as Rizirevov from '../../buch/regeln/rizirevov/index.ts';
import { Testnetz } from '../../konto/daten/beispiele/dienst.ts';
import { unterwegs } from '../../logbuch/daten/beispiele/logbuch.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';

type Reise = Awaited<ReturnType<typeof unterwegs>>;
type Unterwegs = Pick<Reise, 'tuer' | 'uhr' | 'id'>;

const REISE = { fahrzeugArt: 'motorboot', vonDatum: '2026-06-15', bisDatum: '2026-06-19' };

/** Ten kilometres north within the hour, as the cockpit records them. */
async function fahren({ tuer, uhr, id }: Unterwegs, beginn?: string): Promise<void> {
  if (beginn) uhr.stellen(beginn);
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
  for (const tag of ['15', '16', '17']) await fahren(reise, `2026-06-${tag}T08:00Z`);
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
  expect(await reise.tuer.fahrtTagAbschliessen(abschnittId)).toEqual({
    ok: true,
    geschrieben: false,
  });
  const heute = gelungen(await reise.tuer.fahrtTagHeute(reise.id));
  expect(heute.abschnittId).not.toBe(abschnittId);
});

test('an arrival after midnight and a night of sleep: each day has its own drive', async () => {
  const reise = await unterwegs(REISE);
  await fahren(reise, '2026-06-15T22:25+02:00');
  for (let stunde = 0; stunde < 2; stunde++) await fahren(reise);
  await fahren(reise, '2026-06-16T10:00+02:00');
  reise.uhr.stellen('2026-06-16T19:00+02:00');
  const { abschnittId } = gelungen(await reise.tuer.fahrtTagHeute(reise.id));
  expect(await reise.tuer.fahrtTagAbschliessen(abschnittId)).toMatchObject({ geschrieben: true });
  expect(await reise.tuer.fahrtTageNachtragen(reise.id)).toBe(true);
  expect(await abschluesse(reise)).toEqual([
    ['2026-06-15', 'Strecke 16,2 sm, Fahrzeit 3 h 00 min, Gesamtzeit 3 h 00 min'],
    ['2026-06-16', 'Strecke 5,4 sm, Fahrzeit 1 h 00 min, Gesamtzeit 9 h 00 min'],
  ]);
});

test('the way back over the same road counts, though its length stands in the logbook already', async () => {
  const reise = await unterwegs(REISE);
  const abends = {
    '2026-06-15T11:00Z': '2026-06-15T08:00Z',
    '2026-06-15T17:00Z': '2026-06-15T16:00Z',
  };
  for (const [jetzt, beginn] of Object.entries(abends)) {
    await fahren(reise, beginn);
    reise.uhr.stellen(jetzt);
    const { abschnittId } = gelungen(await reise.tuer.fahrtTagHeute(reise.id));
    expect(await reise.tuer.fahrtTagAbschliessen(abschnittId)).toMatchObject({ geschrieben: true });
  }
  const weg = expect.stringContaining('Strecke 5,4 sm');
  expect(await abschluesse(reise)).toEqual([['2026-06-15', weg, weg]]);
});

test('two devices that recorded one drive apart count it once', async () => {
  const [netz, uhr] = [await Testnetz.knuepfen(), new Uhr()];
  const [handy, tablet] = [await netz.geraet({ uhr }), await netz.geraet({ uhr })];
  const { id } = await laufendeReise(handy, { fahrzeugArt: 'motorboot', bisDatum: '2026-06-19' });
  const beide = async () => {
    for (const tuer of [handy, tablet, handy]) {
      gelungen(await tuer.abgleichAusfuehren());
      gelungen(await tuer.dateienAbgleichen());
    }
  };
  await beide();
  await fahren({ tuer: handy, uhr, id }, '2026-06-15T12:00:00Z');
  await fahren({ tuer: tablet, uhr, id }, '2026-06-15T12:00:09Z');
  uhr.stellen('2026-06-16T12:00Z');
  for (const tuer of [handy, tablet]) expect(await tuer.fahrtTageNachtragen(id)).toBe(true);
  await beide();
  for (const tuer of [handy, tablet]) {
    const reise = await tuer.rizirevovLaden(id);
    expect(Rizirevov.zahlenAus(reise).gesamt).toContainEqual(['Gefahrene Strecke', '5,4 sm']);
  }
  await netz.beenden();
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
