import { afterEach, expect, test, vi } from 'vitest';
import { dateiSpeichern, huelleAusgeben, inHuelle } from './dateiausgabe.ts';

const teilen = vi.fn<() => Promise<unknown>>();
const plugins: Record<string, unknown> = {
  Dateisystem: { schreiben: async () => ({ adresse: 'file:///ausgabe/a.gpx' }) },
  Teilen: { teilen },
  Oeffnen: { oeffnen: async () => ({}) },
};

// The bridge is what `inHuelle` goes by, so it must not survive into the browser test.
afterEach(() => {
  Reflect.deleteProperty(globalThis, 'DrovalinHuelle');
  vi.useRealTimers();
});

test('the shell tells how it went, and nothing when the user only closed the sheet', async () => {
  const bruecke = { istNativ: () => true, plugin: (name: string) => plugins[name] };
  Object.assign(globalThis, { DrovalinHuelle: bruecke });
  expect(inHuelle()).toBe(true);
  const ausgeben = async (modus: 'teilen' | 'oeffnen', fertig?: () => void) => {
    let meldung: string | undefined;
    const meld = (text: string) => {
      meldung = text;
    };
    await huelleAusgeben('x', 'a.gpx', 'application/gpx+xml', modus, meld, fertig);
    return meldung;
  };
  const fertig = vi.fn();
  expect(await ausgeben('oeffnen', fertig)).toBe('Datei geöffnet.');
  expect(fertig).toHaveBeenCalledOnce();

  teilen.mockResolvedValueOnce({});
  expect(await ausgeben('teilen')).toMatch(/^Teilen geöffnet\./);
  // A cancelled sheet is told only by the text of the error, in English capitals or in German, and
  // yields an empty message. An error without text still gets a sentence.
  const faelle: [unknown, string][] = [
    [new Error('Share CANCELED'), ''],
    [{ message: 'Vom Nutzer abgebrochen' }, ''],
    [new Error(''), 'Das hat nicht geklappt: unbekannter Fehler'],
    [new Error('Kein Platz.'), 'Das hat nicht geklappt: Kein Platz.'],
  ];
  for (const [fehler, meldung] of faelle) {
    teilen.mockRejectedValueOnce(fehler);
    expect(await ausgeben('teilen', fertig)).toBe(meldung);
  }
  // Still the one call from opening: a share that fails or is cancelled does not count as done.
  expect(fertig).toHaveBeenCalledOnce();
});

test('a browser downloads a file under its name and lets go of it a minute later', async () => {
  vi.useFakeTimers();
  const freigegeben = vi.spyOn(URL, 'revokeObjectURL');
  const verweise: HTMLAnchorElement[] = [];
  // The link is gone from the page right after its click, so it is caught during the click, and
  // the real download is stopped.
  const merken = (ereignis: Event) => {
    ereignis.preventDefault();
    verweise.push(ereignis.target as HTMLAnchorElement);
  };
  document.addEventListener('click', merken);
  dateiSpeichern('<gpx/>', 'törn.gpx', 'application/gpx+xml');
  document.removeEventListener('click', merken);

  const [verweis] = verweise;
  expect(verweis?.download).toBe('törn.gpx');
  expect(verweis?.isConnected).toBe(false);
  // Read before the clock moves, for a released address can no longer be fetched. The type is the
  // neutral one, although GPX was passed in.
  const antwort = await fetch(verweis?.href ?? '');
  expect(antwort.headers.get('content-type')).toBe('application/octet-stream');
  expect(await antwort.text()).toBe('<gpx/>');
  // 59,999 ms and one more make the full minute, which pins the release to its exact moment.
  vi.advanceTimersByTime(59_999);
  expect(freigegeben).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(freigegeben).toHaveBeenCalledWith(verweis?.href);
});
