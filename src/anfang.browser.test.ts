import { expect, test, vi } from 'vitest';
import { anfangVerdrahten } from './anfang.ts';
import { Daten } from './kern/daten/daten.ts';
import { MemorySpeicher } from './kern/daten/speicher/index.ts';
import { hakenSetzen } from './kern/seiten/ablauf/haken.ts';
import { zeige } from './kern/seiten/ablauf/zyklus.ts';
import * as Ansicht from './kern/seiten/ansicht.ts';
import { h } from './kern/seiten/h.ts';
import { weg, wegeSetzen } from './kern/seiten/wegweiser.ts';

const wurzel = h('div');

/** A section that is missing would not fail here: the emergency buttons would just not be there. */
test('the start page stands whole without the rest of the program, which the next page waits for', async () => {
  const tuer = new Daten(new MemorySpeicher());
  const { id: datenraumId } = await tuer.starten();
  await boot(tuer, datenraumId);
  anfangVerdrahten();
  const [beimStart, nachErsterSeite] = [vi.fn(), vi.fn()];
  const programm = vi.fn(async () => {
    // The running call is already counted, so 1 means the first attempt.
    if (programm.mock.calls.length === 1) throw new Error('Keine Verbindung.');
    // Holds the second load back until the waiting notice is visible, which proves that it appears
    // during loading.
    await expect.poll(notiz).toBe('Drovalin wird geladen …');
    wegeSetzen([weg('auswahl', () => wurzel.replaceChildren('Hauptmenü'))]);
    hakenSetzen({ beimStart: [beimStart], nachErsterSeite: [nachErsterSeite] });
  });

  await Ansicht.starten(tuer, wurzel, programm);
  const ziele = [...wurzel.querySelectorAll('a')].map((a) => a.getAttribute('href'));
  expect(ziele).toEqual(['#/notfunk', '#/scan', '#/auswahl', '#/neu-im-programm']);
  // A rejected promise still counts as returned, so this waits for the first attempt to be made,
  // not for it to succeed.
  await expect.poll(() => programm.mock.results[0]?.type).toBe('return');
  expect(beimStart).not.toHaveBeenCalled();

  location.hash = '#/auswahl';
  await expect.poll(() => wurzel.textContent).toBe('Hauptmenü');
  await zeige();
  expect(programm).toHaveBeenCalledTimes(2);
  // Each hook has run once, although the page was shown again by zeige.
  expect([beimStart, nachErsterSeite].map((f) => f.mock.calls.length)).toEqual([1, 1]);
  // The notice must be emptied, not absent: without the element notiz gives undefined and this
  // fails.
  expect(notiz()).toBe('');
});

function notiz(): string | null | undefined {
  return document.getElementById('kurzmeldung')?.textContent;
}

/**
 * Writes straight to the store: a vehicle, and an entry that carries its name and points to it by
 * fahrzeugId.
 */
async function boot(tuer: Daten, datenraumId: string): Promise<void> {
  const gemeinsam = { datenraumId, erstelltAm: tuer.jetzt() };
  await tuer.speicher.speichern('fahrzeuge', { ...gemeinsam, id: 'fz-1', art: 'segelboot' });
  await tuer.speicher.speichern('eintraege', {
    ...{ ...gemeinsam, id: 'ei-1', fahrzeugId: 'fz-1', nr: 1, quelle: 'hand', korrekturZu: null },
    werte: { bezeichnung: 'Seestern' },
  });
}
