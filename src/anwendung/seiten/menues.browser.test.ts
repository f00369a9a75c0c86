/*
 * Checks that the main menu and the backup settings name the right loss to somebody without a
 * backup.
 */
import { expect, test, vi } from 'vitest';
import { neueSeiten, oeffnen, texte } from '../beispiele/seiten.ts';
import { angelegt } from '../beispiele/tuer.ts';

test.each([
  [false, 'Geht das Gerät kaputt, sind deine Daten weg.'],
  [true, 'Geht das Gerät kaputt, hast du nur noch, was beim Dienst liegt.'],
])('the pages say what is left without a backup; at the service: %s', async (dort, was) => {
  const tuer = neueSeiten();
  await angelegt(tuer, 'motorboot', 'Möwe');
  // The stubbed answer decides the case without a service.
  vi.spyOn(tuer, 'abgleichGeht').mockResolvedValue(dort);
  await oeffnen('#/auswahl');
  expect(texte('main p')).toContain(`Du hast noch nie eine Sicherung erstellt. ${was}`);
  await oeffnen('#/einstellungen/sicherung');
  // Only the first sentence contains `deine`; the second passes through `replace` unchanged.
  expect(texte('main p')).toContain(`Du hast noch nie gesichert. ${was.replace('deine', 'die')}`);
});
