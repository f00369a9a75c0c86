/*
 * Prepares sample vehicles and parts for counters and tanks, going through the data methods
 * instead of writing records directly. Each step unwraps its result because the next one needs the
 * id.
 */
import { angelegt, gelungen, neueTuer } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../../daten.ts';
import type { MemorySpeicher } from '../../../kern/daten/speicher/index.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';

/** A boat at 10:00 whose engine „Motor Backbord“ has an hour counter at 100. */
export async function bootMitMotor(speicher?: MemorySpeicher) {
  // The clock is returned as well, so the caller holds the same one that the data layer reads.
  const uhr = new Uhr('2026-06-15T10:00');
  const tuer = neueTuer(speicher, { jetzt: uhr.jetzt });
  const fahrzeugId = await angelegt(tuer, 'motorboot', 'Seestern');
  const einbauen = (art: string, bezeichnung: string, werte: Rohwerte = {}) =>
    eingebaut(tuer, fahrzeugId, art, { bezeichnung, ...werte });
  const motor = await einbauen('motor', 'Motor Backbord');
  // Asking for the counter creates it, which must come before the first reading can be entered.
  const zaehlerId = gelungen(await tuer.motorZaehler(fahrzeugId, motor)).id;
  gelungen(await tuer.zaehlerStandEintragen(zaehlerId, { wert: 100 }));
  return { tuer, uhr, fahrzeugId, motor, zaehlerId, einbauen };
}

export async function eingebaut(tuer: Daten, fahrzeugId: string, art: string, werte: Rohwerte) {
  return gelungen(await tuer.komponenteAnlegen(fahrzeugId, null, art, werte)).id;
}

/**
 * The capacity is stored as text: `tankMit('diesel', 200)` yields the value `'200'` in `l` and an
 * undefined level.
 */
export function tankMit(stoff: string, inhalt: number, fuellstand?: number): Rohwerte {
  return {
    stoff,
    fuellstand,
    merkmale: [{ name: 'Tankinhalt', wert: String(inhalt), einheit: 'l' }],
  };
}
