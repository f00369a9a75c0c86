/*
 * Drives the bridge that `Huelle.erzeugen` builds against fake plugins, so that no device is
 * needed. `huelle` takes the plugins by name and wraps them in an environment that claims to be
 * native; the tests then call the bridge and look at its answers and at what reached the fakes.
 * Positions, files and messages have a fake of their own, which lets a test decide when and how
 * the device answers. Much of what is checked is failure: absent plugins, late answers, refusals
 * and broken calls.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import * as Huelle from './index.ts';
import { STANDORT_VERWEIGERT } from './plugins.ts';

type Methoden = Record<string, (...werte: never[]) => unknown>;

function huelle(plugins: Record<string, Methoden> = {}) {
  const plugin = vi.fn((name: string) => {
    const gefunden = plugins[name];
    // The lookup throws for an unknown name instead of giving nothing, so the bridge has to turn
    // that into an absent plugin.
    if (!gefunden) throw new Error(`no plugin ${name}`);
    return gefunden;
  });
  return Huelle.erzeugen({ DrovalinHuelle: { istNativ: () => true, plugin } });
}

test('in a browser every facility answers that it is not there', async () => {
  // The second environment does have a plugin lookup that answers, but says it is not native: that
  // alone must make the facilities absent.
  for (const umgebung of [
    {},
    { DrovalinHuelle: { istNativ: () => false, plugin: () => ({ starten: vi.fn() }) } },
  ]) {
    const bruecke = Huelle.erzeugen(umgebung);
    expect(bruecke.istHuelle()).toBe(false);
    expect(bruecke.verfuegbar()).toBe(false);
    expect(bruecke.dateienVerfuegbar()).toBe(false);
    expect(bruecke.pushVerfuegbar()).toBe(false);
    expect(bruecke.einstellungen()).toBe(false);
    expect(bruecke.waechter.da()).toBe(false);
    const beiFehler = vi.fn();
    // Without a service the start rejects and leaves `beiFehler` alone. A refused permission,
    // further down, does both.
    await expect(bruecke.starten(vi.fn(), beiFehler)).rejects.toThrow('kein Dauerdienst');
    expect(beiFehler).not.toHaveBeenCalled();
    await expect(bruecke.textTeilen('a', 'b')).rejects.toThrow('kein Teilen');
    expect(await bruecke.pushErlaubnis(true)).toBe('fehlt');
    expect(await bruecke.strom()).toBeNull();
    expect(await bruecke.akkuEingeschraenkt()).toBeNull();
    expect(await bruecke.wachHalten(true)).toBe(false);
    expect(await bruecke.waechter.stand()).toBeNull();
    expect(await bruecke.waechter.starten({})).toBe(false);
  }
});

describe('background positions', () => {
  type Empfaenger = (position: unknown, fehler?: unknown) => void;

  /** A position service whose answers the test gives when it wants. */
  function dienst() {
    // One entry for each call of `beobachten`, in order. A test settles the promise with `da` or
    // `fort` when it likes and can send positions through `empfaenger` before or after that.
    const starts: {
      empfaenger: Empfaenger;
      da: (id: string) => void;
      fort: (f: unknown) => void;
    }[] = [];
    const beobachten = vi.fn(
      (_wunsch: unknown, empfaenger: Empfaenger) =>
        new Promise<string>((da, fort) => starts.push({ empfaenger, da, fort })),
    );
    const beenden = vi.fn(async () => {
      // Ending a watcher fails here, so the tests that stop one also show that `stoppen` lets no
      // rejection escape.
      throw new Error('already gone');
    });
    const start = (nummer: number) => {
      const gefunden = starts[nummer];
      if (!gefunden) throw new Error(`start ${nummer} has not happened`);
      return gefunden;
    };
    return { beobachten, beenden, start };
  }
  const ort = { latitude: 54.3, longitude: 10.1 };

  test('a second start adds no watcher, and a stop ends the first', async () => {
    const { beobachten, beenden, start } = dienst();
    const bruecke = huelle({ Hintergrundposition: { beobachten, beenden } });
    const erster = bruecke.starten(vi.fn(), vi.fn());
    expect(bruecke.laeuft()).toBe(true);
    // The first start has no identifier yet, so the second can only answer null. Once 'w1' has
    // arrived, a further start gives that same identifier.
    expect(await bruecke.starten(vi.fn(), vi.fn())).toBeNull();
    start(0).da('w1');
    expect(await erster).toBe('w1');
    expect(await bruecke.starten(vi.fn(), vi.fn())).toBe('w1');
    expect(beobachten).toHaveBeenCalledTimes(1);
    bruecke.stoppen();
    expect(bruecke.laeuft()).toBe(false);
    expect(beenden).toHaveBeenCalledExactlyOnceWith({ kennung: 'w1' });
  });

  test('what an earlier start still delivers never reaches the later one', async () => {
    const { beobachten, beenden, start } = dienst();
    const bruecke = huelle({ Hintergrundposition: { beobachten, beenden } });
    const alt = { punkt: vi.fn(), fehler: vi.fn() };
    const neu = { punkt: vi.fn(), fehler: vi.fn() };
    const erster = bruecke.starten(alt.punkt, alt.fehler);
    // The stop comes before the service has named its watcher, so there is nothing to end yet.
    // When 'w1' arrives late, the first start has to end it itself and gives null; otherwise that
    // watcher would run on with nobody knowing its identifier.
    bruecke.stoppen();
    const zweiter = bruecke.starten(neu.punkt, neu.fehler);
    start(0).da('w1');
    expect(await erster).toBeNull();
    expect(beenden).toHaveBeenCalledExactlyOnceWith({ kennung: 'w1' });
    start(1).da('w2');
    expect(await zweiter).toBe('w2');
    // The old receiver still delivers a position and a refusal. Neither may reach the old
    // callbacks, which were stopped, nor the new ones, which would count the position twice or
    // take the refusal for their own.
    start(0).empfaenger(ort);
    start(0).empfaenger(null, { code: STANDORT_VERWEIGERT });
    start(1).empfaenger(ort);
    expect(alt.punkt).not.toHaveBeenCalled();
    expect(alt.fehler).not.toHaveBeenCalled();
    expect(neu.punkt).toHaveBeenCalledTimes(1);
    expect(neu.fehler).not.toHaveBeenCalled();
  });

  test('a refused location permission is told, and the service can be started again', async () => {
    const { beobachten, beenden, start } = dienst();
    const bruecke = huelle({ Hintergrundposition: { beobachten, beenden } });
    const beiFehler = vi.fn();
    const versuch = bruecke.starten(vi.fn(), beiFehler);
    start(0).fort({ code: STANDORT_VERWEIGERT });
    await expect(versuch).rejects.toEqual({ code: STANDORT_VERWEIGERT });
    // The refusal is told twice, through the rejected promise and through `beiFehler`, and it
    // resets the state so that the next start calls the service again.
    expect(beiFehler).toHaveBeenCalledExactlyOnceWith({ verweigert: true });
    expect(bruecke.laeuft()).toBe(false);
    bruecke.starten(vi.fn(), beiFehler);
    // This start has not been given its identifier, yet its errors already come through. A code
    // other than the refusal gives `verweigert: false`.
    start(1).empfaenger(null, { code: 'no-satellites' });
    expect(beiFehler).toHaveBeenLastCalledWith({ verweigert: false });
  });

  test('a position keeps only values that can be true', () => {
    // Without a latitude there is no position at all. A negative speed or a course that is not a
    // number costs just that field, which becomes null.
    expect(Huelle.punkt({ longitude: 10 })).toBeNull();
    expect(Huelle.punkt({ ...ort, accuracy: 4, speed: -1, bearing: Number.NaN, time: 5 })).toEqual({
      breite: 54.3,
      laenge: 10.1,
      genauigkeit: 4,
      geschwindigkeit: null,
      kurs: null,
      zeitMs: 5,
    });
  });
});

describe('files', () => {
  /** A cache directory in memory. */
  function geraet() {
    const platte = new Map<string, string>();
    const teilen = vi.fn(async () => {});
    const oeffnen = vi.fn(async () => {});
    const Dateisystem = {
      async schreiben({ pfad, base64 }: { pfad: string; base64: string }) {
        platte.set(pfad, base64);
        // The address is percent-encoded, as a file address is, so the viewer test can tell
        // whether the path was decoded again.
        return { adresse: `file:///cache/${encodeURI(pfad)}` };
      },
      async ordnerLoeschen({ pfad }: { pfad: string }) {
        // Removing a folder that does not exist fails. This happens at the first file a test
        // writes, and the writing has to go on regardless.
        if (platte.size === 0) throw new Error('no such folder');
        for (const name of platte.keys()) if (name.startsWith(`${pfad}/`)) platte.delete(name);
      },
    };
    return { platte, teilen, oeffnen, Dateisystem };
  }

  test('a file goes to the share sheet, and the next one takes its place', async () => {
    const { platte, teilen, Dateisystem } = geraet();
    const bruecke = huelle({ Dateisystem, Teilen: { teilen } });
    await bruecke.dateiAusgeben('eins', 'a.txt');
    // The slash and the colon become underscores first, giving '.._b_2.txt'; then the leading dots
    // go, which leaves '_b_2.txt'. 'a.txt' is gone because the folder is removed before the write.
    const antwort = await bruecke.dateiAusgeben('zwei', '../b:2.txt', 'text/plain');
    expect(antwort).toEqual({ ok: true, modus: 'teilen' });
    expect([...platte]).toEqual([['ausgabe/_b_2.txt', btoa('zwei')]]);
    expect(teilen).toHaveBeenLastCalledWith({
      titel: '_b_2.txt',
      fenstertitel: '_b_2.txt',
      dateien: ['file:///cache/ausgabe/_b_2.txt'],
    });
  });

  test('a file opens in the viewer by its real path', async () => {
    const { teilen, oeffnen, Dateisystem } = geraet();
    const ohneOeffner = huelle({ Dateisystem, Teilen: { teilen } });
    await expect(ohneOeffner.dateiAusgeben('x', 'a', '', 'oeffnen')).rejects.toThrow(
      'Zum Öffnen fehlt die Funktion in der App. Nutze „Auf dem Gerät speichern“.',
    );
    const bruecke = huelle({ Dateisystem, Teilen: { teilen }, Oeffnen: { oeffnen } });
    await bruecke.dateiAusgeben('x', 'Törn 1.pdf', 'application/pdf', 'oeffnen');
    expect(oeffnen).toHaveBeenCalledExactlyOnceWith({
      pfad: '/cache/ausgabe/Törn 1.pdf',
      typ: 'application/pdf',
    });
    expect(teilen).not.toHaveBeenCalled();
  });

  test('a write that names no file and a closed share sheet fail', async () => {
    const { Dateisystem } = geraet();
    const abbruch = new Error('Share canceled');
    const teilen = vi.fn(async () => {
      throw abbruch;
    });
    const bruecke = huelle({ Dateisystem, Teilen: { teilen } });
    // The very same error object has to come through, so that the caller can tell a closed share
    // sheet from a failed write.
    await expect(bruecke.dateiAusgeben('x', 'a')).rejects.toBe(abbruch);
    // The write succeeds but answers without an address. That counts as not written, since there
    // would be nothing to share.
    const volleKarte = huelle({ Dateisystem: { schreiben: async () => ({}) }, Teilen: { teilen } });
    await expect(volleKarte.dateiAusgeben('x', 'a')).rejects.toThrow(
      'Die Datei konnte nicht geschrieben werden.',
    );
  });

  // Forbidden characters are replaced before leading dots and blanks are cut, so '..\geheim' keeps
  // the underscore that stands for its backslash. A name of which nothing remains becomes 'datei'.
  test.each([
    ['..\\geheim/a*b?.txt', '_geheim_a_b_.txt'],
    ['a\u0000\u001fb "c" <d>|', 'a__b _c_ _d__'],
    [' .. ', 'datei'],
    ['', 'datei'],
    [null, 'datei'],
  ])('the file name %j becomes %j', (name, erwartet) => {
    expect(Huelle.dateiname(name)).toBe(erwartet);
  });

  test('a large file goes out in slices, and never as less than it is', async () => {
    const scheiben: Buffer[] = [];
    const schreiben = async ({ base64 }: { base64: string }) => {
      scheiben.push(Buffer.from(base64, 'base64'));
      return { adresse: 'file:///gross' };
    };
    const teilen = vi.fn();
    const bruecke = huelle({
      Dateisystem: { schreiben, anhaengen: schreiben },
      Teilen: { teilen },
    });
    // Slices hold 3,145,728 bytes, so this makes two full ones and a rest of 708,545. Writing and
    // appending share one function here, which keeps the slices in the order they were sent.
    const inhalt = Buffer.alloc(7_000_001, 'Sicherung');
    await bruecke.dateiAusgeben(inhalt, 'gross');
    expect(scheiben).toHaveLength(3);
    expect(Buffer.concat(scheiben).equals(inhalt)).toBe(true);

    // Imitates a `btoa` that gives up silently. The empty text fails the length check, so the file
    // is not shared and `teilen` stays at the one call from before.
    vi.spyOn(globalThis, 'btoa').mockReturnValueOnce('');
    await expect(bruecke.dateiAusgeben(inhalt, 'gross')).rejects.toThrow('nicht geschrieben');
    expect(teilen).toHaveBeenCalledOnce();
  });

  test('every kind of content becomes base64, large ones too', async () => {
    // 100,000 bytes need four calls of at most 32,768 characters. The pattern repeats after 251
    // bytes, which does not divide the slice size, so swapped or repeated slices would show.
    const bytes = Uint8Array.from({ length: 100_000 }, (_, i) => i % 251);
    const erwartet = Buffer.from(bytes).toString('base64');
    expect(await Huelle.base64Von(bytes)).toBe(erwartet);
    expect(await Huelle.base64Von(bytes.buffer)).toBe(erwartet);
    expect(await Huelle.base64Von(new Blob([bytes]))).toBe(erwartet);
    // A view on part of a buffer must give its own two bytes, not the whole buffer behind it.
    expect(await Huelle.base64Von(bytes.subarray(2, 4))).toBe(btoa('\u0002\u0003'));
    expect(await Huelle.base64Von('Öl')).toBe(Buffer.from('Öl', 'utf8').toString('base64'));
    await expect(Huelle.base64Von({ a: 1 } as never)).rejects.toThrow('Unbekannte Datei');
  });
});

describe('registration for messages', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  // `beimAnmelden` plays the device during `anmelden` and may report an event at once. An event
  // without a listener is lost, so the bridge has to listen before it registers.
  function nachrichten(beimAnmelden: (melde: (ereignis: string, token?: string) => void) => void) {
    const melder = new Map<string, (nachricht: { token?: string }) => void>();
    const Nachrichten = {
      erlaubnis: vi.fn(async () => ({ zustand: 'granted' })),
      erlaubnisErfragen: vi.fn(async () => ({ zustand: 'granted' })),
      kanalAnlegen: vi.fn(async () => {
        // Creating the channel fails in all these tests, and the registration must carry on
        // without it.
        throw new Error('exists');
      }),
      async horchen(ereignis: string, ziel: (nachricht: { token?: string }) => void) {
        melder.set(ereignis, ziel);
        return { entfernen: () => melder.delete(ereignis) };
      },
      anmelden: async () =>
        beimAnmelden((ereignis, token) => melder.get(ereignis)?.(token ? { token } : {})),
    };
    return { Nachrichten, melder };
  }

  test.each<[string, Parameters<typeof nachrichten>[0], object]>([
    ['an address', (melde) => melde('anmeldung', 'abc'), { ok: true, token: 'abc' }],
    [
      'an empty address',
      (melde) => melde('anmeldung'),
      { ok: false, fehler: 'Die Adresse für Nachrichten kam leer zurück.' },
    ],
    [
      'a refusal',
      (melde) => melde('anmeldefehler'),
      { ok: false, fehler: expect.stringContaining('Google konnte dieses Gerät nicht') },
    ],
    [
      'a failing request',
      () => {
        throw new Error('broken');
      },
      { ok: false, fehler: 'Das Anmelden für Nachrichten hat nicht geklappt.' },
    ],
    ['silence', () => {}, { ok: false, fehler: expect.stringContaining('hat zu lange gedauert') }],
  ])('ends with %s and leaves no listener', async (_was, beimAnmelden, erwartet) => {
    const { Nachrichten, melder } = nachrichten(beimAnmelden);
    const ergebnis = huelle({ Nachrichten }).pushToken(false);
    // The 20 seconds pass on the fake clock. They bring the silent case to its time limit; the
    // others have their answer before that.
    await vi.advanceTimersByTimeAsync(20_000);
    expect(await ergebnis).toEqual(erwartet);
    // The fake drops a listener only through `entfernen`, so an empty map proves that the bridge
    // cleaned up after this outcome too.
    expect(melder.size).toBe(0);
    expect(Nachrichten.kanalAnlegen).toHaveBeenCalledWith(
      expect.objectContaining({ id: 'alarm', wichtigkeit: 5 }),
    );
  });

  test('asks the user only when told to', async () => {
    const { Nachrichten } = nachrichten((melde) => melde('anmeldung', 'abc'));
    Nachrichten.erlaubnis.mockResolvedValue({ zustand: 'denied' });
    const bruecke = huelle({ Nachrichten });
    // `erlaubt: false` sets a missing permission apart from a failed registration. With `true` the
    // user is asked, the fake grants it and the address follows.
    expect(await bruecke.pushToken(false)).toMatchObject({ ok: false, erlaubt: false });
    expect(Nachrichten.erlaubnisErfragen).not.toHaveBeenCalled();
    expect(await bruecke.pushToken(true)).toEqual({ ok: true, token: 'abc' });
    Nachrichten.erlaubnis.mockRejectedValue(new Error('broken'));
    expect(await bruecke.pushToken(true)).toEqual({
      ok: false,
      fehler: 'Das Anmelden für Nachrichten hat nicht geklappt.',
    });
  });
});

test("the shell's own plugins report absence and failure and never throw", async () => {
  const kaputt = async () => {
    throw new Error('broken');
  };
  const bruecke = huelle({
    Strom: {
      // Answers of the wrong type are not passed on: a text as `prozent` becomes null while
      // `angesteckt` survives, and a text as `eingeschraenkt` makes the whole answer null.
      status: async () => ({ angesteckt: true, prozent: 'viel' }),
      akku: async () => ({ eingeschraenkt: 'ja' }),
      wachHalten: async () => undefined,
      akkuEinstellungen: kaputt,
    },
    Waechter: {
      starten: async ({ wache }: { wache: object }) => ({ wache }),
      stand: async () => ({ stand: { an: true } }),
      quittieren: async () => undefined,
      beenden: kaputt,
    },
  });
  expect(await bruecke.strom()).toEqual({ angesteckt: true, prozent: null });
  expect(await bruecke.akkuEingeschraenkt()).toBeNull();
  expect(await bruecke.wachHalten(true)).toBe(true);
  expect(await bruecke.akkuEinstellungen()).toBe(false);
  expect(await bruecke.waechter.starten({ radius: 50 })).toBe(true);
  expect(await bruecke.waechter.stand()).toEqual({ an: true });
  // A method that answers nothing still succeeded and gives an empty object; null is kept for a
  // call that failed, as `beenden` does below.
  expect(await bruecke.waechter.quittieren()).toEqual({});
  expect(await bruecke.waechter.beenden()).toBeNull();
  // Having the plugin is not enough: one that offers `stand` alone does not count as there.
  expect(huelle({ Waechter: { stand: kaputt } }).waechter.da()).toBe(false);
});
