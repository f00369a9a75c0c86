/*
 * Checks what a user enters for a cash box: money put in, or a count of what is there. Both paths
 * first read the typed money, then settle the currency, then run the general field check and add
 * their own messages to its result. They end either in a refusal with messages by field or in the
 * currency with the checked values. Nothing is stored here.
 */
import { absage, type Ergebnis, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import { nurText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { betragPruefen, mitGeld } from './betragPruefen.ts';
import { jahrAus } from './kalender.ts';
import { buchungsFelder, kassensturzFelder } from './reisekasse/kasse.ts';
import { KEINE_WAEHRUNG, waehrungNormal } from './reisekasse/waehrungen.ts';

type Geprueft = Ergebnis<{ waehrung: string; werte: Pruefung['werte'] }>;

const KEIN_BETRAG = 'Bitte einen Betrag größer als 0 eingeben.';
const KEIN_EURO =
  'Bitte eingeben, wie viel Euro du dafür bezahlt hast. Daraus rechnet die App den Kurs.';

/** An opening balance or a deposit. */
export function pruefeBuchung(eingabe: Rohwerte | null | undefined, heute: string): Geprueft {
  const roh = mitGeld(eingabe, 'betrag', 'euro');
  const art = nurText(roh['art']);
  const code = waehrungAus(roh);
  // An unknown currency is reported further down. Until then EUR stands in, so that the field list
  // can be built and the other mistakes show up in the same pass.
  const waehrung = code ?? 'EUR';
  const pruefung = pruefeFelder(buchungsFelder(art, waehrung), roh, heute);
  // These are the objects inside pruefung, not copies: what betragPruefen changes there shows up
  // in the result below.
  const { werte, fehler } = pruefung;
  if (art !== 'anfang' && art !== 'einzahlung') {
    fehler['art'] = 'Bitte wählen: Anfangsbestand oder Einzahlung.';
  }
  if (!code) fehler['waehrung'] = KEINE_WAEHRUNG;
  betragPruefen(pruefung, 'betrag', {
    fehlt: KEIN_BETRAG,
    zuKlein: KEIN_BETRAG,
    max: 1_000_000_000,
    zuGross: 'Der Betrag ist zu groß.',
  });
  // For a euro box the amount is already in euros, so the second figure is asked only for other
  // currencies.
  if (waehrung !== 'EUR') betragPruefen(pruefung, 'euro', { fehlt: KEIN_EURO, zuKlein: KEIN_EURO });
  return hatMeldung(fehler) ? absage(fehler) : { ok: true, waehrung, werte: { art, ...werte } };
}

/** A count of the cash; an empty box is a result too. */
export function pruefeKassensturz(eingabe: Rohwerte | null | undefined, heute: string): Geprueft {
  const roh = mitGeld(eingabe, 'ist');
  const waehrung = waehrungAus(roh);
  if (!waehrung) return absage({ waehrung: KEINE_WAEHRUNG });
  const { werte, fehler } = pruefeFelder(kassensturzFelder(waehrung), roh, heute);
  // Compares with null and not for truthiness, because 0 is a valid count. The ??= keeps a message
  // that the general check has already set.
  if (werte['ist'] === null) {
    fehler['ist'] ??= 'Bitte eingeben, wie viel Geld in der Kasse liegt (auch 0 ist möglich).';
  }
  return hatMeldung(fehler) ? absage(fehler) : { ok: true, waehrung, werte };
}

function waehrungAus(roh: Rohwerte): string | null {
  // An empty currency counts as EUR, while a code that waehrungNormal does not accept comes back
  // as null.
  return waehrungNormal(nurText(roh['waehrung']) || 'EUR');
}

function pruefeFelder(felder: readonly Feld[], roh: Rohwerte, heute: string): Pruefung {
  const pruefung = pruefeWerte(felder, roh, jahrAus(heute), { ohneBezeichnung: true });
  // A missing date becomes today.
  pruefung.werte['datum'] ??= heute;
  return pruefung;
}
