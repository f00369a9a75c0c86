import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import { alsText, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import type { Komponentenstand } from './komponente.ts';
import { ausserDienstIds, felder, istMotor, kurzAnzeige } from './komponenten/index.ts';

export const NICHT_GEFUNDEN = { allgemein: 'Diese Komponente wurde nicht gefunden.' };

export function pruefeKomponente(roh: Rohwerte | null | undefined, jahr: number): Pruefung {
  const geprueft = pruefeWerte(felder(), roh, jahr);
  const { eingebautAm, ausgebautAm } = geprueft.werte;
  if (!eingebautAm || !ausgebautAm || ausgebautAm >= eingebautAm) return geprueft;
  const fehler = {
    ...geprueft.fehler,
    ausgebautAm: 'Der Ausbau kann nicht vor dem Einbau liegen.',
  };
  return { ...geprueft, ok: false, fehler };
}

/**
 * Two engines with one short name could not be told apart at their switches. Only a name that the
 * user typed is refused: two engines may share a suggestion. The name of one that the vehicle no
 * longer has is free.
 */
export function kurznameMeldung(
  liste: readonly Komponentenstand[],
  eigeneId: string | null,
  werte: Werte,
  heute: string,
): Meldungen | null {
  const kurzname = alsText(werte['kurzname']).toUpperCase();
  const danach = liste.map((stand) =>
    stand.komponente.id === eigeneId ? { ...stand, aktuell: { ...stand.aktuell, werte } } : stand,
  );
  const ausserDienst = ausserDienstIds(danach, heute);
  if (ausserDienst.has(eigeneId ?? '')) return null;
  const anderer = liste.find(
    ({ komponente, aktuell }) =>
      istMotor(komponente) &&
      komponente.id !== eigeneId &&
      !ausserDienst.has(komponente.id) &&
      kurzAnzeige(aktuell.werte).toUpperCase() === kurzname,
  );
  if (!kurzname || !anderer) return null;
  return {
    kurzname: `Der Motor „${nameVon(anderer)}“ hat schon den Kurznamen ${kurzname}. Bitte einen anderen wählen.`,
  };
}
