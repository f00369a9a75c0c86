import { expect, onTestFinished, test, vi } from 'vitest';
import { Daten } from '../../src/daten.ts';
import { saaten } from './eingaben.ts';
import { FAHRZEUGE, type Fahrzeugname } from './rechnung/fahrzeuge.ts';
import { GEWOHNHEITEN, type Gewohnheit, leben } from './rechnung/nutzer.ts';
import { abweichungen } from './rechnung/vergleich.ts';

/** What the application does not yet reckon right. Only the seeds that `RAU` names are lived with it. */
const NOCH_FALSCH: readonly Gewohnheit[] = [
  'kommt nachts an',
  'fährt nach dem Tagesabschluss zurück',
  'vergisst die Ankunft',
  'liest den Zähler erst nach dem Tanken',
  'liest den Zähler nicht',
  'liest den Zähler bei laufendem Motor',
];

/** `NUR` names one habit, for whoever looks for what is behind a figure. */
const OHNE = process.env['NUR']
  ? (Object.keys(GEWOHNHEITEN) as Gewohnheit[]).filter((eine) => eine !== process.env['NUR'])
  : process.env['RAU']
    ? []
    : NOCH_FALSCH;

const LEBEN = saaten().flatMap((saat) =>
  (Object.keys(FAHRZEUGE) as Fahrzeugname[]).map((name) => [saat, name] as const),
);

test.each(LEBEN)('a life that is reckoned (seed %i, %s)', async (saat, name) => {
  const nutzer = await leben(saat, name, OHNE);
  expect(await abweichungen(nutzer), nutzer.tagebuch.join('\n')).toEqual([]);
});

test('it notices planted faults', async () => {
  verfaelschen('gpsFahrtLesen', (fahrt) => ({ ...fahrt, km: fahrt.km * 1.1 }));
  verfaelschen('neuesterStand', (stand) => stand && { ...stand, wert: stand.wert + 1 });
  verfaelschen('stundenStaende', ({ ...stunden }) =>
    Object.fromEntries(Object.entries(stunden).map(([id, wert]) => [id, wert * 2])),
  );
  const gefunden = await abweichungen(await leben(1, 'motorboot', NOCH_FALSCH));
  const themen = gefunden.map((text) => text.split(':')[0]);
  expect(new Set(themen)).toEqual(new Set(['Strecken', 'Zähler', 'Verbrauch']));
});

type Operation = 'gpsFahrtLesen' | 'neuesterStand' | 'stundenStaende';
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
