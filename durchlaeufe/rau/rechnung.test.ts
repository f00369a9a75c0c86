import { expect, onTestFinished, test, vi } from 'vitest';
import { Daten } from '../../src/daten.ts';
import { saaten } from './eingaben.ts';
import { FAHRZEUGE, type Fahrzeugname } from './rechnung/fahrzeuge.ts';
import { GEWOHNHEITEN, type Gewohnheit } from './rechnung/nutzer.ts';
import { abweichungen } from './rechnung/vergleich.ts';
import { leben } from './rechnung/woche.ts';

/** What the application does not yet reckon right. Only the seeds that `RAU` names are lived with it. */
const NOCH_FALSCH: readonly Gewohnheit[] = [];

/** `NUR` names one habit, for whoever looks for what is behind a figure. */
const OHNE = process.env['NUR']
  ? (Object.keys(GEWOHNHEITEN) as Gewohnheit[]).filter((eine) => eine !== process.env['NUR'])
  : process.env['RAU']
    ? []
    : NOCH_FALSCH;

/** Each seed is a week with another vehicle, and the test lives one with each. */
const NAMEN = Object.keys(FAHRZEUGE) as Fahrzeugname[];
const SAATEN = process.env['RAU'] ? saaten() : [1, 2, 3, 4];

test.each(SAATEN)('a life that is reckoned (seed %i)', async (saat) => {
  const name = NAMEN[saat % NAMEN.length] ?? 'auto';
  const nutzer = await leben(saat, name, OHNE);
  expect(await abweichungen(nutzer), `${name}\n${nutzer.tagebuch.join('\n')}`).toEqual([]);
});

test.each<[string, () => void]>([
  ['Strecken', () => verfaelschen('gpsFahrtLesen', (f) => ({ ...f, km: f.km * 1.1 }))],
  ['Zähler', () => verfaelschen('neuesterStand', (s) => s && { ...s, wert: s.wert + 1 })],
  ['Verbrauch', () => verfaelschen('stundenStaende', () => ({}))],
  ['Geld', () => verfaelschen('kassenListe', (alle) => alle.slice(0, 1))],
])('it notices a planted fault: %s', async (thema, verfaelscht) => {
  verfaelscht();
  const gefunden = await abweichungen(await leben(4, 'motorboot', NOCH_FALSCH));
  expect(gefunden.join('\n')).toContain(`${thema}: `);
});

type Operation = 'gpsFahrtLesen' | 'neuesterStand' | 'stundenStaende' | 'kassenListe';
type Antwort<O extends Operation> = Awaited<ReturnType<Daten[O]>>;

/** One operation of the data door answers wrong until the test ends. */
function verfaelschen<O extends Operation>(name: O, falsch: (wahr: Antwort<O>) => Antwort<O>) {
  const wahr = Daten.prototype[name] as (...argumente: unknown[]) => Promise<Antwort<O>>;
  const attrappe = vi.spyOn(Daten.prototype as Daten, name);
  attrappe.mockImplementation(async function (this: Daten, ...argumente: unknown[]) {
    return falsch(await Reflect.apply(wahr, this, argumente));
  } as never);
  onTestFinished(() => attrappe.mockRestore());
}
