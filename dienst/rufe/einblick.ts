/*
 * Answers a borrower's two questions: what the lent vehicle's records are, and what one of its
 * files holds. Both calls first get the lending through lesbare, then build the same cut of the
 * owner's data from it, so records and files follow the same exceptions and rights.
 */
import { Bestand } from '../bestand.ts';
import { eigeneEintraege } from '../leihe/eintraege.ts';
import { ausgenommene, type Freigabe, lesbare, status } from '../leihe/freigabe.ts';
import { type Ausschnitt, fixkosten, leihinhalt, zeigtDatei } from '../leihe/inhalt.ts';
import { tageUm } from '../leihe/tage.ts';
import { Absage, type Antwort, angabe, Folge, type Ruf, type Rufliste } from '../ruf.ts';
import { dateiFuerAndere } from './dateien.ts';

/** The version of what is delivered. A borrower's device fetches anew when it is another one. */
const INHALT = 2;

/** The lent vehicle as its borrower may see it. */
export const einblick: Rufliste<Ruf, Promise<Antwort>> = {
  'GET /geteilt/fahrzeug': async (ruf) => {
    const freigabe = lesbare(ruf, angabe(ruf.suche, 'freigabe'));
    const { rechte, ab, bis, planAb } = freigabe;
    const ausschnitt = ausschnittFuer(ruf, freigabe);
    const { bestand } = ausschnitt;
    // The earliest date anywhere: at 10:00 UTC on 1 May this is still 30 April.
    const [heute] = tageUm(ruf.jetzt());
    // The two lists are read only while the answer goes out, but the fixed costs are awaited
    // before it, and only if the lending shares them. Every status other than planung is told as
    // nutzung.
    return {
      datensaetze: new Folge(leihinhalt(ausschnitt)),
      eigene: new Folge(eigeneEintraege(ruf.db, bestand, freigabe)),
      ...{ bis, rechte, planAb, nutzungAb: ab, inhalt: INHALT },
      phase: status(ruf, freigabe) === 'planung' ? 'planung' : 'nutzung',
      ...(freigabe.fixAnteil === 1 && {
        fixJahre: await fixkosten(ruf, bestand, freigabe, heute),
      }),
    };
  },

  'GET /geteilt/datei': async (ruf) => {
    const freigabe = lesbare(ruf, angabe(ruf.suche, 'freigabe'));
    const id = angabe(ruf.suche, 'id');
    if (!zeigtDatei(ausschnittFuer(ruf, freigabe), id)) {
      throw new Absage(404, 'Diese Datei gehört nicht zur Freigabe.');
    }
    // Read under the owner's account, not the caller's, which is why the check above must come
    // first.
    return dateiFuerAndere(ruf.db, freigabe.besitzer, id);
  },
};

function ausschnittFuer({ db }: Ruf, freigabe: Freigabe): Ausschnitt {
  const { besitzer, fahrzeugId, rechte: umfang } = freigabe;
  const ausnahmen = ausgenommene(freigabe);
  return { bestand: new Bestand(db, besitzer), fahrzeugId, ausnahmen, umfang };
}
