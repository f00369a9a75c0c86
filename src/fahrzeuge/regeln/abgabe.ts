import { absage, type Ergebnis, hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { datumMeldung } from '../../kern/regeln/zeit.ts';
import type { Abgabe, Fahrzeug } from './fahrzeug.ts';

/** Why an owner gives a vehicle away. The end of a lending has a reason of its own. */
export const ABGABE_GRUENDE: readonly Wahl[] = [
  { wert: 'verkauft', label: 'Verkauft' },
  { wert: 'verschenkt', label: 'Verschenkt' },
  { wert: 'verschrottet', label: 'Verschrottet' },
  { wert: 'sonstiges', label: 'Anderer Grund' },
];

export const TEXT_ABGEGEBEN =
  'Dieses Fahrzeug ist abgegeben. Setze es zuerst wieder auf „aktiv“, wenn du etwas ändern willst.';

const MAX_NOTIZ = 500;

/** Given away by its owner. A borrowed one bears the mark when its lending is over. */
export function istVerkauft(fahrzeug: Fahrzeug | null | undefined): boolean {
  return Boolean(fahrzeug?.abgabe && !fahrzeug.geliehen);
}

export function pruefeAbgabe(
  roh: Rohwerte | null | undefined,
  heute: string,
): Ergebnis<{ werte: Omit<Abgabe, 'erfasstAm'> }> {
  const datum = alsText(roh?.['datum']);
  const grund = alsText(roh?.['grund']);
  const notiz = alsText(roh?.['notiz']);
  const fehler: Meldungen = {};
  const unlesbar = datumMeldung(datum, 'Bitte ein Datum eingeben.');
  if (unlesbar) fehler['datum'] = unlesbar;
  else if (datum > heute) fehler['datum'] = 'Das Datum darf nicht in der Zukunft liegen.';
  if (!ABGABE_GRUENDE.some(({ wert }) => wert === grund)) {
    fehler['grund'] = 'Bitte einen Grund wählen.';
  }
  if (notiz.length > MAX_NOTIZ) {
    fehler['notiz'] = `Die Notiz darf höchstens ${MAX_NOTIZ} Zeichen haben.`;
  }
  if (hatMeldung(fehler)) return absage(fehler);
  return { ok: true, werte: { datum, grund, notiz: notiz || null } };
}

/** Takes the mark off; the give-away stays on record. */
export function wiederAktiv(fahrzeug: Fahrzeug, jetzt: string): Fahrzeug {
  const { abgabe, ...aktiv } = fahrzeug;
  if (!abgabe) return fahrzeug;
  const fruehere = { ...abgabe, zurueckAm: jetzt };
  return { ...aktiv, abgabeVerlauf: [...(fahrzeug.abgabeVerlauf ?? []), fruehere] };
}
