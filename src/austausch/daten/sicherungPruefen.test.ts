/*
 * Feeds the backup check one small valid header and variants of it, each with one or two top-level
 * fields replaced. The check must either return silently or throw an error with the expected code
 * and a piece of its German message. No store is involved, only the header and a stub for the
 * attached files.
 */
import { expect, test } from 'vitest';
import type { Kopf } from '../regeln/sicherung/index.ts';
import { sicherungPruefen } from './sicherungPruefen.ts';

const GUT = {
  format: 1,
  app: '2.0.100',
  dbVersion: 15,
  tabellen: { personen: [{ id: 'pe-1' }], dateien: [{ id: 'dt-1', inhalt: { $datei: 0 } }] },
  zaehlung: { personen: 1 },
};
const BESCHAEDIGT = 'Die Datei ist beschädigt';
const NEUER = 'Diese Sicherung stammt aus einer neueren Version von Drovalin';
const AKTUALISIEREN = 'Bitte zuerst die App aktualisieren.';

function pruefen(aenderung: Kopf): void {
  // With two files, only the references 0 and 1 exist: 2, -1, 0.5, '0' and null are refused, and
  // so is naming 0 twice.
  const dateien = { anzahl: 2, bytes: 0, datei: () => undefined };
  sicherungPruefen({ kopf: { ...GUT, ...aenderung }, dateien });
}

test('a backup of an older version is accepted as it is', () => {
  expect(() => pruefen({})).not.toThrow();
  expect(() => pruefen({ zaehlung: undefined, tabellen: {} })).not.toThrow();
});

// The hand-over case also has format 9, yet its own code wins because that flag is looked at
// before the version. JSON.parse is needed for `__proto__`: in an object literal that key would
// set the prototype and not create a table.
test.each<[Kopf, string, string]>([
  [{ tabellen: undefined }, 'beschaedigt', `${BESCHAEDIGT}.`],
  [{ tabellen: [] }, 'beschaedigt', `${BESCHAEDIGT}.`],
  [{ uebergabe: true, format: 9 }, 'uebergabe', 'Lies sie unter „Fahrzeug übernehmen“ ein.'],
  [{ format: 2 }, 'neuer', `${NEUER}. ${AKTUALISIEREN}`],
  [{ format: '1' }, 'format', 'Das ist keine Drovalin-Sicherung.'],
  [{ dbVersion: 17 }, 'neuer', `${NEUER} (2.0.100). ${AKTUALISIEREN}`],
  [{ dbVersion: undefined, app: '' }, 'neuer', `${NEUER} (?). ${AKTUALISIEREN}`],
  [{ tabellen: { constructor: [] } }, 'beschaedigt', 'etwas Unbekanntes (constructor).'],
  [{ tabellen: JSON.parse('{"__proto__": []}') }, 'beschaedigt', 'etwas Unbekanntes (__proto__).'],
  [{ tabellen: { personen: { length: 1 } } }, 'beschaedigt', `${BESCHAEDIGT}.`],
  [{ zaehlung: { personen: 2 } }, 'beschaedigt', 'Die Anzahl der Einträge stimmt nicht.'],
  [{ zaehlung: { personen: null } }, 'beschaedigt', 'Die Anzahl der Einträge stimmt nicht.'],
  [{ tabellen: { orte: [{ id: '' }] } }, 'beschaedigt', 'Ein Eintrag ist unvollständig.'],
  [{ tabellen: { orte: [{ id: 7 }] } }, 'beschaedigt', 'Ein Eintrag ist unvollständig.'],
  [{ tabellen: { orte: [null] } }, 'beschaedigt', 'Ein Eintrag ist unvollständig.'],
  ...[[0, 0], [2], [-1], [0.5], ['0'], [null]].map((stellen): [Kopf, string, string] => [
    { tabellen: { dateien: stellen.map(($datei, i) => ({ id: `dt-${i}`, inhalt: { $datei } })) } },
    'beschaedigt',
    'Eine Datei fehlt.',
  ]),
])('a backup with %j is refused', (aenderung, code, meldung) => {
  expect(() => pruefen(aenderung)).toThrow(
    expect.objectContaining({ code, message: expect.stringContaining(meldung) }),
  );
});
