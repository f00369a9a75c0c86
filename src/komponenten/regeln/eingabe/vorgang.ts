/*
 * Checks the raw form values of one supply or disposal action and builds the action without its
 * `id`, or gathers the messages of all faulty fields under their keys, so that one pass can report
 * every problem.
 */
import { absage, type Ergebnis, hatMeldung } from '../../../kern/regeln/ergebnis.ts';
import { alsListe, alsText, nurText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { type Versorgungsvorgang, VORGANG_ARTEN } from '../tanken/index.ts';
import { namensMeldung } from '../texte.ts';

const MAX_NAME = 60;
const NAME_FEHLT = 'Bitte einen Namen eingeben, zum Beispiel „Trinkwasser abpumpen“.';

/** An own supply or disposal action. */
export function pruefeVorgang(
  roh: Rohwerte,
): Ergebnis<{ vorgang: Omit<Versorgungsvorgang, 'id'> }> {
  const name = nurText(roh['name']);
  const art = VORGANG_ARTEN.find((wert) => wert === roh['art']);
  const stoffe = alsListe(roh['stoffe']).map(alsText).filter(Boolean);
  const fehler = {
    ...namensMeldung('name', name, MAX_NAME, NAME_FEHLT),
    ...(!art && { art: 'Bitte wählen: auffüllen, entleeren oder Flasche tauschen.' }),
    ...(stoffe.length === 0 && {
      stoffe:
        'Bitte mindestens einen Stoff wählen. Es werden nur Tanks mit diesem Stoff angeboten.',
    }),
  };
  // A missing `art` has its message already; testing it here as well lets the compiler know below
  // that it is set.
  if (!art || hatMeldung(fehler)) return absage(fehler);
  // An empty kind of cost is no error and becomes `varsonst`.
  const kostenart = nurText(roh['kostenart']) || 'varsonst';
  return { ok: true, vorgang: { name, art, stoffe, kostenart } };
}
