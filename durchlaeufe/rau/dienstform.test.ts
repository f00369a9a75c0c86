/*
 * Encodes stored records for the service, reads the text back as a second device would, encodes it
 * again and expects the same text. The records are those that `tuergang` leaves in the store, each
 * also in three damaged shapes. Differences gather in a set, so that a run can show up to five of
 * them instead of stopping at the first.
 */
import { expect, test } from 'vitest';
import type { Satz } from '../../src/kern/regeln/saetze.ts';
import * as Abgleich from '../../src/konto/regeln/abgleich.ts';
import { saaten } from './eingaben.ts';
import { tuergang } from './tuergang.ts';

const BLOCK = 'v1.block';

/** What a damaged file can leave in a record. */
const SCHAEDEN: readonly ((satz: Satz) => object)[] = [
  (satz) => satz,
  (satz) => ({ ...satz, werte: 'beschädigt' }),
  (satz) => ({ ...satz, werte: [null, { notiz: 'x' }], stand: 7 }),
  (satz) => ({ ...satz, stand: { fristen: 'x', befaehigung: [], ergebnis: { notiz: 'x' } } }),
];

// Else two devices would send a record to each other for ever.
test.each(saaten())(
  'a record that came from the service goes back unchanged (seed %i)',
  async (saat) => {
    const { tuer } = await tuergang(saat, 600);
    const verschieden = new Set<string>();
    let geprueft = 0;
    for (const [tabelle, saetze] of Object.entries(await tuer.speicher.alleTabellen())) {
      for (const heil of saetze as readonly Satz[]) {
        for (const schaden of SCHAEDEN) {
          const satz = schaden(heil) as Satz;
          const teil = Abgleich.geheimTeil(tabelle, satz);
          const text = Abgleich.fuerDienst(tabelle, satz, 'dr-1', teil && BLOCK)?.nutzlast;
          if (text === undefined) continue;
          geprueft++;
          const inhalt = teil && Abgleich.blockLesen(teil.text);
          // With or without a copy of its own, and with the block opened or not: the text must not
          // depend on what the receiving device knows.
          for (const eigener of [null, satz]) {
            for (const geoeffnet of [inhalt, null]) {
              const neu = Abgleich.vonDienst(tabelle, text, 'dr-2', eigener, geoeffnet);
              const zu = Reflect.get(neu, 'geheim') as string | undefined;
              // A block that is still carried along goes back as it is; otherwise one is added
              // only if the record has private parts.
              const block = zu ?? (Abgleich.hatPrivates(tabelle, neu) ? BLOCK : null);
              const zurueck = Abgleich.fuerDienst(tabelle, neu, 'dr-2', block)?.nutzlast;
              if (zurueck !== text) verschieden.add(`${tabelle}: ${text} → ${zurueck}`);
            }
          }
        }
      }
    }
    expect([...verschieden].slice(0, 5)).toEqual([]);
    // Guards against a pass in which nearly every record was skipped.
    expect(geprueft).toBeGreaterThan(500);
  },
);
