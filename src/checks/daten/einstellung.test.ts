/*
 * Tests the direct road to the research service: how its address and password are stored, when a
 * consent holds or lapses, and how calls and failures are reported. Each test works on a new Daten
 * from direkteTuer, so nothing stored carries over. The network is played by a stub, either for
 * the global fetch or as the option holeJson.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { neueTuer, offenesFach } from '../../anwendung/beispiele/tuer.ts';
import type * as Reisecheck from '../regeln/reisecheck/index.ts';
import { rcFehlerText } from './dienst.ts';

// The stub for fetch is global and would otherwise go on answering in the next test.
afterEach(() => vi.unstubAllGlobals());

const DIREKT = { dienstUrl: 'https://Recherche.example/research', passwort: ' geheim-123 ' };

/**
 * The options are spread last, so a test can add to the defaults or replace them.
 */
function direkteTuer(optionen: Parameters<typeof neueTuer>[1] = {}) {
  return neueTuer(undefined, { geheimfach: offenesFach(), ...optionen });
}

test('an empty password keeps the stored one, and another address takes the consent back', async () => {
  const tuer = direkteTuer();
  // Nothing is stored yet, so the empty password has nothing to fall back on, and both fields are
  // reported together.
  expect(await tuer.reisecheckEinrichten({ dienstUrl: 'http://a', passwort: '' })).toMatchObject({
    fehler: {
      dienstUrl: 'Die Adresse muss mit https:// beginnen.',
      passwort: 'Bitte das Passwort für den Dienst eintragen.',
    },
  });
  // The refused entry must have left nothing behind, so there is still no road to consent to.
  expect(await tuer.reisecheckZustimmen()).toMatchObject({ ok: false, art: 'einrichtung' });
  expect(await tuer.reisecheckEinrichten(DIREKT)).toEqual({ ok: true, zustimmungZurueck: false });
  await tuer.reisecheckZustimmen();
  // The same address with the password left empty: the stored one is used, and the consent stays.
  const nochmal = { ...DIREKT, passwort: '' };
  expect(await tuer.reisecheckEinrichten(nochmal)).toEqual({ ok: true, zustimmungZurueck: false });
  const { protokoll, ...einstellung } = await tuer.reisecheckEinstellung();
  expect(einstellung).toMatchObject({ direkt: true, zugestimmt: true, ueberKonto: false });
  // The list has to match in length too, so saving the same address again must not have added an
  // entry.
  expect(protokoll).toMatchObject([{ dienst: 'https://recherche.example', version: 2 }]);
  const andere = { dienstUrl: 'https://andere.example', passwort: '' };
  expect(await tuer.reisecheckEinrichten(andere)).toEqual({ ok: true, zustimmungZurueck: true });
  // The empty object stands for the earlier consent. It stays in the log, and the withdrawal
  // follows it.
  expect(await tuer.reisecheckEinstellung()).toMatchObject({
    zugestimmt: false,
    protokoll: [{}, { aktion: 'widerrufen', grund: 'Adresse des Dienstes geändert' }],
  });
  await tuer.reisecheckDirektAus();
  expect(await tuer.reisecheckEinstellung()).toMatchObject({ direkt: false, hatPasswort: true });
  expect(JSON.stringify(await tuer.speicher.alle('einstellungen'))).not.toContain('geheim-123');
});

test('only the last consent counts, only for the present text, and fifty are kept', async () => {
  const tuer = direkteTuer();
  await tuer.rcSchreiben({ kontoToken: 'zeichen', kontoEmail: 'anna@example.org' });
  // A consent to version 1 of the text is recognised as an old one but does not count for the
  // present text.
  const alt = { am: '2025-01-01T00:00:00Z', aktion: 'zugestimmt', version: 1 } as const;
  await tuer.rcSchreiben({ reisecheckZustimmungen: [alt] });
  expect(await tuer.reisecheckEinstellung()).toMatchObject({
    zugestimmt: false,
    zustimmungAlt: true,
  });
  // Started together so that writes lost between them would show. The old entry and the thirty
  // consents make only 31, too few for the fifty expected at the end.
  await Promise.all(Array.from({ length: 30 }, () => tuer.reisecheckWiderrufen()));
  for (let i = 0; i < 30; i++) await tuer.reisecheckZustimmen();
  const { protokoll, zugestimmt } = await tuer.reisecheckEinstellung();
  expect([protokoll.length, zugestimmt]).toEqual([50, true]);
});

test('a direct check goes to the service alone, and its failures are told in plain words', async () => {
  // Answers with status 200 but with a page instead of JSON, which is why the call that succeeds
  // below has null as its answer.
  const netz = vi.fn(async (_url: string, _anfrage: RequestInit) => new Response('<html>'));
  vi.stubGlobal('fetch', netz);
  const tuer = direkteTuer();
  await tuer.reisecheckEinrichten(DIREKT);
  const [geraet, einstellung] = [await tuer.rcGeraet(), await tuer.reisecheckEinstellung()];
  const senden = (quelle?: string) =>
    tuer.checkSenden('reise', { trip: {} } as Reisecheck.Anfrage, einstellung, geraet, quelle);
  expect(await senden('gespeichert')).toMatchObject({ ok: false, art: 'allgemein' });
  // The refusal has to come before the network is touched.
  expect(netz).not.toHaveBeenCalled();
  expect(await senden()).toMatchObject({ ok: true, antwort: null });
  // The address was typed with /research at its end, and still the path stands there only once.
  expect(netz.mock.calls[0]).toMatchObject([
    'https://recherche.example/research',
    { headers: { 'X-Drovalin-Token': 'geheim-123' }, body: '{"trip":{}}' },
  ]);
  const zuSpaet = new DOMException('', 'TimeoutError');
  // Here the status arrives in good order and the time runs out while the body is being read. That
  // has to be told as a timeout too.
  const abgebrochen = new ReadableStream({ pull: (strom) => strom.error(zuSpaet) });
  const faelle: [() => Response | Promise<Response>, RegExp][] = [
    [() => new Response('', { status: 401 }), /Passwort passt nicht/],
    [() => new Response('', { status: 403 }), /lehnt diese App-Adresse ab/],
    [() => Response.json({ error: 'kein Schlüssel' }, { status: 503 }), /eingerichtet: kein Schl/],
    [() => Response.json({ error: 'KI aus' }, { status: 500 }), /nicht abschließen: KI aus$/],
    [() => new Response('x', { status: 502 }), /nicht abschließen: Antwort 502$/],
    [() => new Response(abgebrochen), /zu lange gebraucht/],
    [() => Promise.reject(new TypeError('Failed to fetch')), /Keine Verbindung zum Dienst/],
  ];
  // Each case makes its Response only when it is called, since a body can be read just once.
  for (const [antwort, text] of faelle) {
    netz.mockImplementationOnce(async () => antwort());
    const fehler = expect.stringMatching(text);
    expect(await senden(), String(text)).toMatchObject({ ok: false, art: 'netz', fehler });
  }
  // Without a message the sentence closes with a full stop instead of a colon and a reason.
  expect(rcFehlerText({ status: 503 })).toBe('Der Dienst ist noch nicht fertig eingerichtet.');
});

test('the connection is tested at the stored address', async () => {
  const holeJson = vi.fn(async (_url: string): Promise<unknown> => ({ ok: true }));
  const tuer = direkteTuer({ holeJson });
  expect(await tuer.reisecheckVerbindung()).toMatchObject({
    fehler: 'Bitte zuerst die Adresse des Dienstes speichern.',
  });
  await tuer.reisecheckEinrichten(DIREKT);
  // The answer names no model, which gives an empty text and no failure.
  expect(await tuer.reisecheckVerbindung()).toEqual({ ok: true, modell: '' });
  expect(holeJson).toHaveBeenCalledWith('https://recherche.example/health');
  // The cases in order: ok as a text, a service without its key, a refused origin, and a failure
  // without a status.
  const faelle: [() => Promise<unknown>, object][] = [
    [async () => ({ ok: 'true' }), { fehler: expect.stringContaining('kein Recherche-Dienst') }],
    [
      async () => ({ ok: true, configured: false }),
      { fehler: expect.stringContaining('KI-Schlüssel') },
    ],
    [() => Promise.reject(Object.assign(new Error(), { status: 403 })), { abgelehnt: true }],
    [() => Promise.reject(new Error()), { fehler: expect.stringContaining('antwortet nicht') }],
  ];
  for (const [antwort, ergebnis] of faelle) {
    holeJson.mockImplementationOnce(antwort);
    expect(await tuer.reisecheckVerbindung()).toMatchObject({ ok: false, ...ergebnis });
  }
});
