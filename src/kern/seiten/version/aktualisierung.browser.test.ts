/*
 * Runs the update check at the start against a fake shell whose `holen` answers with a chosen
 * version, then looks at the returned result, the notice in the document and the address handed to
 * `assign`. The notice lives in the shared document, so each test has to leave it without one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { beimStart } from './aktualisierung.ts';

const BAU = {
  versionsdatei: 'https://drovalin.example/version.json',
  linkAnfang: 'https://drovalin.example/',
};
const APK = 'https://drovalin.example/drovalin.apk';

function app(version: string, istNativ = true) {
  const holen = vi.fn(async () => ({ status: 200, daten: { version, apk: APK } }));
  const assign = vi.fn();
  const DrovalinHuelle = { istNativ: () => istNativ, plugin: () => ({ holen }) };
  return { holen, assign, umgebung: { DrovalinHuelle, document, location: { assign } } };
}
const hinweise = () => [...document.querySelectorAll<HTMLElement>('[role=status]')];

// A notice left behind would keep `hinweisZeigen` from adding another in the next test.
afterEach(() => {
  for (const hinweis of hinweise()) hinweis.remove();
});

test('offers a newer version once, and the download leads to its package', async () => {
  const { umgebung, assign } = app('2.0.152');
  expect(await beimStart(umgebung, '2.0.151', BAU)).toMatchObject({ neu: true });
  // The second start finds the first notice still standing and adds none.
  await beimStart(umgebung, '2.0.151', BAU);
  const [hinweis, zweiter] = hinweise();
  expect(zweiter).toBeUndefined();
  expect(hinweis?.textContent).toContain('2.0.152');
  const [herunterladen, spaeter] = hinweis?.querySelectorAll('button') ?? [];
  herunterladen?.click();
  expect(assign).toHaveBeenCalledExactlyOnceWith(APK);
  // The download click leaves the notice in place; this button removes it.
  spaeter?.click();
  expect(hinweise()).toEqual([]);
});

test('says nothing when the version is the same or the site does not answer', async () => {
  const gleich = app('2.0.151');
  expect(await beimStart(gleich.umgebung, '2.0.151', BAU)).toMatchObject({ neu: false });
  const still = app('2.0.152');
  // `pruefen` catches the rejection, so the caller gets null instead of an error.
  still.holen.mockRejectedValue(new Error('no network'));
  expect(await beimStart(still.umgebung, '2.0.151', BAU)).toBeNull();
  expect(hinweise()).toEqual([]);
});

test.each([
  ['in a browser', false, BAU],
  ['in a build without settings', true, { versionsdatei: '', linkAnfang: '' }],
  ['in a build that would take packages from anywhere', true, { ...BAU, linkAnfang: 'https://' }],
])('asks nobody %s', async (_wo, istNativ, bau) => {
  // 9.0.0 would count as newer if it were fetched, so null here comes from not asking.
  const { umgebung, holen } = app('9.0.0', istNativ);
  expect(await beimStart(umgebung, '2.0.151', bau)).toBeNull();
  expect(holen).not.toHaveBeenCalled();
});
