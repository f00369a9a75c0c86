/*
 * Checks the input for a vehicle's value, depreciation and rental price and fills in what follows
 * from it. The general field check runs first; the two checks after it work on its result and
 * change the values and messages in place. Their order after that first step is fixed, because
 * they read values it has prepared.
 */
import { hatMeldung } from '../../kern/regeln/ergebnis.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import type { Objekt } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { betragPruefen, mitGeld } from './betragPruefen.ts';
import { jahrAus } from './kalender.ts';
import { stammFelder } from './kosten/felder.ts';

/** Value, depreciation and rental price of a vehicle; at most one record for each. */
export interface Kostenstamm extends Objekt {
  readonly fahrzeugId: string;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    kostenstamm: Kostenstamm;
  }
}

export function pruefeKostenstamm(eingabe: Rohwerte | null | undefined, heute: string): Pruefung {
  const roh = mitGeld(eingabe, 'fahrzeugwert', 'vergleichPreisTag');
  const pruefung = pruefeWerte(stammFelder(), roh, jahrAus(heute), { ohneBezeichnung: true });
  pruefeWert(pruefung, heute);
  pruefePreis(pruefung);
  // Computed anew, since the two checks above may have added messages after `pruefeWerte`
  // returned.
  return { ...pruefung, ok: !hatMeldung(pruefung.fehler) };
}

function pruefeWert(pruefung: Pruefung, heute: string): void {
  const { werte, fehler } = pruefung;
  betragPruefen(pruefung, 'fahrzeugwert', {
    ...(werte['wertverlustProzent'] !== null && {
      fehlt: 'Für einen Wertverlust braucht die App den Wert des Fahrzeugs.',
    }),
    zuKlein: 'Der Wert muss größer als 0 sein.',
    max: 1_000_000_000,
    zuGross: 'Der Wert ist zu groß.',
  });
  // A value without a date is taken as of today; a date that was entered stays.
  if (werte['fahrzeugwert'] !== null) werte['wertDatum'] ??= heute;
  // Compared as text, which matches the order of time only for dates written year first, such as
  // 2026-04-10. An empty date is never later.
  if (String(werte['wertDatum'] ?? '') > heute) {
    fehler['wertDatum'] = 'Das Datum liegt in der Zukunft.';
  }
}

function pruefePreis(pruefung: Pruefung): void {
  const { werte } = pruefung;
  betragPruefen(pruefung, 'vergleichPreisTag', {
    zuKlein: 'Der Preis muss größer als 0 sein.',
    max: 1_000_000,
    zuGross: 'Der Preis ist zu groß.',
  });
  // The basis describes the price, so it goes when the price is missing; a price without a basis
  // counts as estimated.
  if (werte['vergleichPreisTag'] === null) werte['vergleichGrundlage'] = null;
  else werte['vergleichGrundlage'] ??= 'geschaetzt';
}
