/*
 * Tests when the guided first start is offered and how its steps move the stored state. The first
 * test shows what ends the question, the second walks through refusals and then a complete start.
 */
import { expect, test } from 'vitest';
import { angelegt, idVon, neuePerson, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';

test.each<[string, (tuer: Daten) => Promise<unknown>]>([
  ['a person', (tuer) => neuePerson(tuer, 'Anna')],
  ['a vehicle', (tuer) => angelegt(tuer, 'auto', 'Kombi')],
  ['a chosen way', (tuer) => tuer.schnellstartWeg('konto')],
  ['a start that was quit', (tuer) => tuer.schnellstartUeberspringen()],
])('a device with %s is no longer asked how to begin', async (_, tun) => {
  const tuer = neueTuer();
  expect(await tuer.schnellstartNoetig()).toBe(true);
  await tun(tuer);
  expect(await tuer.schnellstartNoetig()).toBe(false);
});

// The six refusals run on an empty device, in an order that leaves nothing behind for the next
// one.
test('a refused step leaves the state alone, and a finished start stays finished', async () => {
  const tuer = neueTuer();
  const absagen = [
    await tuer.schnellstartWeg('quer'),
    await tuer.schnellstartPerson({ bezeichnung: ' ' }),
    await tuer.schnellstartPerson({ personId: 'pe-weg' }),
    await tuer.schnellstartFahrzeug({}),
    await tuer.schnellstartFahrzeug({ fahrzeugId: 'fz-weg' }),
    await tuer.schnellstartStarten({}),
  ];
  // A step that went through would show up as `false` in this list. The joined keys show which
  // fields of the form get a message.
  expect(absagen.map((antwort) => !antwort.ok && Object.keys(antwort.fehler).join())).toEqual([
    'allgemein',
    'bezeichnung',
    'personId',
    'artId,bezeichnung',
    'fahrzeugId',
    'allgemein',
  ]);
  expect(await tuer.schnellstartNoetig()).toBe(true);

  await tuer.schnellstartPerson({ bezeichnung: 'Anna' });
  await tuer.schnellstartFahrzeug({ artId: 'wohnmobil', bezeichnung: 'Mia' });
  // The end lies before today, so no trip is created and the state has to stay `unterwegs`.
  expect(await tuer.schnellstartStarten({ bisDatum: '2026-06-14' })).toMatchObject({ ok: false });
  // No way was chosen; `ohnekonto` was filled in by the step for the person.
  expect(await tuer.schnellstartLesen()).toMatchObject({ stand: 'unterwegs', weg: 'ohnekonto' });
  const aktivitaetId = await idVon(tuer.schnellstartStarten({}));
  // Skipping after the end changes nothing: the state stays `fertig` and keeps the activity.
  expect(await tuer.schnellstartUeberspringen()).toMatchObject({ stand: 'fertig', aktivitaetId });
});
