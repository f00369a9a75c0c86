/*
 * Turns a fault event into the input of a workshop case, has the case check judge it, and hands
 * back either the checked values or messages under keys the caller can show.
 */
import { absage, type Ergebnis, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import { pruefeVorgang } from '../../werkstatt/regeln/vorgang/pruefung.ts';
import type { Vorgangsangaben } from '../../werkstatt/regeln/vorgang/vorgang.ts';
import { ausEreignis } from '../../werkstatt/regeln/werkstatt.ts';
import type { EreignisWerte } from './saetze.ts';

/** The workshop case that a fault opens. What no field of the event can mend is a general message. */
export function pruefeStoerung(
  { text, datum, zeit }: EreignisWerte,
  heute: string,
  auswirkung: string,
  reparierenBis = '',
): Ergebnis<{ angaben: Vorgangsangaben }> {
  const roh = {
    ...ausEreignis(text, datum, zeit, heute),
    auswirkung: auswirkung || 'keine',
    reparierenBis,
  };
  const { ok, werte, fehler } = pruefeVorgang(roh, 'stoerung', heute);
  if (ok) return { ok, angaben: werte };
  // The case calls the deadline `reparierenBis`, the refusal calls it `frist`, so its message is
  // split off and renamed.
  const { reparierenBis: frist, ...andere } = fehler;
  const zurFrist = frist ? { frist } : null;
  // A message on the effect comes first: it replaces the general text, and only the deadline's
  // message stays beside it.
  if (andere['auswirkung']) {
    return absage({
      ...zurFrist,
      auswirkung: 'Bitte wählen, wie weit die Störung das Fahrzeug einschränkt.',
    });
  }
  const allgemein = `Die Störung konnte nicht als Vorgang in der Werkstatt angelegt werden: ${Object.values(fehler).join(' ')}`;
  return absage({ ...zurFrist, ...(hatMeldung(andere) && { allgemein }) });
}
