import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import { alsTafel, alsText, nurText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { waehrungNormal } from '../../../kosten/regeln/reisekasse/waehrungen.ts';

/** One amount of a visit, on its way to becoming a cost post. */
export interface Besuchzeile {
  /** A row of the form, the one amount of a caller without rows, or what the coin machine took. */
  readonly form: 'zeile' | 'einzeln' | 'landstrom';
  readonly nr: number;
  readonly bezeichnung: string;
  readonly kostenart: string;
  readonly neueKostenart: string;
  readonly betrag: string;
}

/** What holds for all amounts of a visit, and has one field in the form. */
const GEMEINSAM = ['bezahltMit', 'waehrung', 'neuesZahlungsmittel'];

/** Empty rows drop out; the others keep the numbers that the user sees. */
export function besuchZeilen(roh: Rohwerte, ortName: string): Besuchzeile[] {
  const zeile = (form: Besuchzeile['form'], nr: number, angaben: Rohwerte): Besuchzeile => ({
    form,
    nr,
    bezeichnung: nurText(angaben['bezeichnung']) || ortName,
    kostenart: nurText(angaben['kostenart']),
    neueKostenart: nurText(angaben['neueKostenart']),
    betrag: alsText(angaben['betrag']),
  });
  const einzeln = {
    bezeichnung: roh['kostenBezeichnung'],
    kostenart: nurText(roh['kostenart']) || 'unterwegs',
    betrag: roh['betrag'],
  };
  const zeilen = Array.isArray(roh['zeilen'])
    ? roh['zeilen']
        .map((angaben, i) => zeile('zeile', i + 1, alsTafel(angaben)))
        .filter(({ betrag, kostenart, neueKostenart }) => betrag || kostenart || neueKostenart)
    : [zeile('einzeln', 1, einzeln)].filter(({ betrag }) => betrag);
  const betrag = alsText(roh['landstrom']) === 'ja' && alsText(roh['landstromBetrag']);
  if (!betrag) return zeilen;
  const strom = { bezeichnung: 'Landstrom', kostenart: 'strom', betrag };
  return [...zeilen, zeile('landstrom', zeilen.length + 1, strom)];
}

/** The line as the check of cost posts takes it. Its amount is in the visit's currency. */
export function alsPosten(
  { bezeichnung, kostenart, neueKostenart, betrag }: Besuchzeile,
  roh: Rohwerte,
): Rohwerte {
  return {
    ...Object.fromEntries([...GEMEINSAM, 'grundlage'].map((key) => [key, roh[key]])),
    bezeichnung,
    kostenart,
    neueKostenart,
    ...(fremdwaehrung(roh) ? { betragWaehrung: betrag } : { betrag }),
  };
}

export function fremdwaehrung(roh: Rohwerte): string | null {
  const code = waehrungNormal(nurText(roh['waehrung']));
  return code && code !== 'EUR' ? code : null;
}

/** The messages about the lines, each at the field that the visit form has for it. */
export function zeilenMeldungen(
  abgelehnte: readonly { zeile: Besuchzeile; fehler: Meldungen }[],
): Meldungen {
  const meldungen: Meldungen = {};
  for (const { zeile, fehler } of abgelehnte) {
    for (const [key, text] of Object.entries(fehler)) {
      if (GEMEINSAM.includes(key)) meldungen[key] = text;
      else if (zeile.form === 'landstrom') meldungen['landstromBetrag'] ??= text;
      else if (zeile.form === 'zeile') meldungen['zeilen'] ??= `Zeile ${zeile.nr}: ${text}`;
      else meldungen[key === 'bezeichnung' ? 'kostenBezeichnung' : key] = text;
    }
  }
  return meldungen;
}
