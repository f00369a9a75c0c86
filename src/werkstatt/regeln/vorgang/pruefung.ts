/*
 * Turns raw form input into checked values for three steps: entering a case, making work of a
 * fault, and closing a case. Each function first runs the general check over its field list, then
 * adds its own rules to the same `werte` and `fehler` objects, and derives `ok` from the errors
 * last. A rule added after that point would not affect `ok`.
 */
import { hatMeldung } from '../../../kern/regeln/ergebnis.ts';
import type { Pruefung } from '../../../kern/regeln/pruefung.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { datumBisHeute, type Geprueft, pruefeGegenHeute } from '../pruefung.ts';
import { FELDER_ABSCHLUSS, FELDER_ARBEIT, felder } from './felder.ts';
import type { Vorgangsangaben } from './vorgang.ts';

type Eingabe = Rohwerte | null | undefined;
type Arbeit = Pick<Vorgangsangaben, 'ausfuehrung' | 'arbeit' | 'adresseId'>;
type Abschluss = { readonly datum: string; readonly notiz: string | null };

const KEINE_ARBEIT: Arbeit = { ausfuehrung: null, arbeit: null, adresseId: null };

export function pruefeVorgang(roh: Eingabe, art: string, heute: string): Geprueft<Vorgangsangaben> {
  const pruefung = pruefeGegenHeute(felder(art), roh, heute, {
    bezeichnungFehler:
      'Bitte kurz sagen, worum es geht, zum Beispiel „Motor springt schlecht an“ oder „Ölwechsel“.',
  });
  const { werte, fehler } = pruefung;
  datumBisHeute(pruefung, 'gemeldetAm', heute);
  if (art === 'arbeit') {
    // Work may leave the impact open; `??=` fills only null or undefined and keeps a chosen one.
    werte['auswirkung'] ??= 'keine';
    arbeitErgaenzen(pruefung, roh);
  } else {
    // The fields of a fault do not include those of work, so they are set to null here, even if
    // the raw input carries them.
    Object.assign(werte, KEINE_ARBEIT);
    if (!werte['auswirkung']) {
      fehler['auswirkung'] = 'Bitte wählen, wie weit die Störung das Fahrzeug einschränkt.';
    }
  }
  // Values come back even with errors; the cast holds only when `ok` is true.
  return { ok: !hatMeldung(fehler), werte: werte as Vorgangsangaben, fehler };
}

/** What turns a fault into work. */
export function pruefeArbeit(roh: Eingabe, heute: string): Geprueft<Arbeit> {
  const pruefung = pruefeGegenHeute(FELDER_ARBEIT, roh, heute, { ohneBezeichnung: true });
  arbeitErgaenzen(pruefung, roh);
  const { werte, fehler } = pruefung;
  return { ok: !hatMeldung(fehler), werte: werte as Arbeit, fehler };
}

export function pruefeAbschluss(roh: Eingabe, heute: string): Geprueft<Abschluss> {
  const pruefung = pruefeGegenHeute(FELDER_ABSCHLUSS, roh, heute, { ohneBezeichnung: true });
  datumBisHeute(pruefung, 'datum', heute);
  const { werte, fehler } = pruefung;
  return { ok: !hatMeldung(fehler), werte: werte as Abschluss, fehler };
}

function arbeitErgaenzen({ werte, fehler }: Pruefung, roh: Eingabe): void {
  // The field lists lack this key, so it is read from the raw input; an empty choice becomes null.
  werte['adresseId'] = alsText(roh?.['adresseId']) || null;
  if (!werte['ausfuehrung']) {
    fehler['ausfuehrung'] =
      'Bitte wählen, ob du die Arbeit selbst erledigst oder eine Werkstatt sie macht.';
  }
}
