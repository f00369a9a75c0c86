/*
 * Lives one reckoned week for each seed and expects the program's answers to show no deviation
 * from the reckoning. A second test turns this round: it spoils five answers of `Daten` and
 * expects the comparison to report every theme that `SPIELRAUM` names. The spoiling is done on the
 * prototype, so it reaches each `Daten` object the week uses, and it is undone when the test ends.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Daten } from '../../src/daten.ts';
import { saaten } from './eingaben.ts';
import { FAHRZEUGE, type Fahrzeugname } from './rechnung/fahrzeuge.ts';
import { SPIELRAUM } from './rechnung/lesen.ts';
import { GEWOHNHEITEN, type Gewohnheit } from './rechnung/nutzer.ts';
import { abweichungen } from './rechnung/vergleich.ts';
import { leben } from './rechnung/woche.ts';

/** `NUR` names one habit, for whoever looks for what is behind a figure. */
const OHNE = process.env['NUR']
  ? (Object.keys(GEWOHNHEITEN) as Gewohnheit[]).filter((eine) => eine !== process.env['NUR'])
  : [];

/** Each seed is a week with another vehicle, and the test lives one with each. */
const NAMEN = Object.keys(FAHRZEUGE) as Fahrzeugname[];
const SAATEN = process.env['RAU'] ? saaten() : [1, 2, 3, 4];

test.each(SAATEN)('a life that is reckoned (seed %i)', async (saat) => {
  const name = NAMEN[saat % NAMEN.length] ?? 'auto';
  const nutzer = await leben(saat, name, OHNE);
  // The vehicle and the diary go into the message, so that a failure can be followed step by step.
  expect(await abweichungen(nutzer), `${name}\n${nutzer.tagebuch.join('\n')}`).toEqual([]);
});

test('it notices planted faults of every kind', async () => {
  verfaelschen('gpsFahrtLesen', (fahrt) => ({ ...fahrt, km: fahrt.km * 1.1 }));
  verfaelschen('neuesterStand', (stand) => stand && { ...stand, wert: stand.wert * 1.01 });
  verfaelschen('zaehlerstaende', (staende) => staende.map((s) => ({ ...s, wert: s.wert * 2 })));
  verfaelschen('kassenListe', (kassen) => kassen.slice(0, 1));
  verfaelschen('etappenBasis', (basis) => basis && { ...basis, orte: new Map() });
  const gefunden = await abweichungen(await leben(20, 'auto', []));
  // The theme is the text before the first colon. The sets must be equal, so a theme without a
  // finding fails as well.
  const themen = new Set(gefunden.map((text) => text.split(':')[0]));
  expect([...themen].sort()).toEqual(Object.keys(SPIELRAUM).sort());
});

type Operation =
  'gpsFahrtLesen' | 'neuesterStand' | 'zaehlerstaende' | 'kassenListe' | 'etappenBasis';
type Antwort<O extends Operation> = Awaited<ReturnType<Daten[O]>>;

/** One operation of the data door answers wrong until the test ends. */
function verfaelschen<O extends Operation>(name: O, falsch: (wahr: Antwort<O>) => Antwort<O>) {
  // Fetched before the spy takes its place, or the replacement would call itself.
  const wahr = Daten.prototype[name] as (...argumente: unknown[]) => Promise<Antwort<O>>;
  const attrappe = vi.spyOn(Daten.prototype as Daten, name);
  attrappe.mockImplementation(async function (this: Daten, ...argumente: unknown[]) {
    return falsch(await Reflect.apply(wahr, this, argumente));
  } as never);
  onTestFinished(() => attrappe.mockRestore());
}
