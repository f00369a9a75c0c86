import { expect, onTestFinished, test, vi } from 'vitest';
import { Daten } from '../../src/daten.ts';
import { saaten } from './eingaben.ts';
import { type Gewohnheit, leben } from './rechnung/nutzer.ts';
import { type Abweichungen, abweichungen } from './rechnung/vergleich.ts';

/**
 * What people do and the application does not yet reckon right: it is lived with all seeds that `RAU`
 * names, and not in the one that has to pass.
 */
const NOCH_FALSCH: readonly Gewohnheit[] = process.env['RAU']
  ? []
  : ['kommt nachts an', 'fährt nach dem Tagesabschluss zurück'];

const KEINE: Abweichungen = { Strecken: [], Zähler: [], Verbrauch: [] };

test.each(saaten().flatMap((saat) => [[saat, 'motorboot'] as const, [saat, 'auto'] as const]))(
  'a life that is reckoned (seed %i, %s)',
  async (saat, art) => {
    const nutzer = await leben(saat, art, NOCH_FALSCH);
    expect(await abweichungen(nutzer), nutzer.tagebuch.join('\n')).toEqual(KEINE);
  },
);

test('it notices planted faults', async () => {
  verfaelschen('gpsFahrtLesen', (fahrt) => ({ ...fahrt, km: fahrt.km * 1.1 }));
  verfaelschen('neuesterStand', (stand) => stand && { ...stand, wert: stand.wert + 1 });
  verfaelschen('stundenStaende', ({ ...stunden }) =>
    Object.fromEntries(Object.entries(stunden).map(([id, wert]) => [id, wert * 2])),
  );
  const gefunden = await abweichungen(await leben(1, 'motorboot', NOCH_FALSCH));
  expect(Object.entries(gefunden).filter(([, liste]) => liste.length === 0)).toEqual([]);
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
