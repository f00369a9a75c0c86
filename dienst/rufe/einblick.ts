import { Bestand } from '../bestand.ts';
import { eigeneEintraege } from '../leihe/eintraege.ts';
import { ausgenommene, lesbare, status } from '../leihe/freigabe.ts';
import { fixkosten, leihinhalt, zeigtDatei } from '../leihe/inhalt.ts';
import { tageUm } from '../leihe/tage.ts';
import { Absage, angabe, type Rufliste } from '../ruf.ts';
import { dateiFuerAndere } from './dateien.ts';

/** The version of what is delivered. A borrower's device fetches anew when it is another one. */
const INHALT = 2;

/** The lent vehicle as its borrower may see it. */
export const einblick: Rufliste = {
  'GET /geteilt/fahrzeug': (ruf) => {
    const freigabe = lesbare(ruf, angabe(ruf.suche, 'freigabe'));
    const { fahrzeugId, rechte, ab, bis, planAb } = freigabe;
    const bestand = new Bestand(ruf.db, freigabe.besitzer);
    const [heute] = tageUm(ruf.jetzt());
    return {
      datensaetze: leihinhalt(bestand, fahrzeugId, ausgenommene(freigabe), rechte),
      eigene: eigeneEintraege(ruf.db, bestand, freigabe),
      ...{ bis, rechte, planAb, nutzungAb: ab, inhalt: INHALT },
      phase: status(ruf, freigabe) === 'planung' ? 'planung' : 'nutzung',
      ...(freigabe.fixAnteil === 1 && {
        fixJahre: fixkosten(bestand, fahrzeugId, ab, bis, heute),
      }),
    };
  },

  'GET /geteilt/datei': (ruf) => {
    const freigabe = lesbare(ruf, angabe(ruf.suche, 'freigabe'));
    const id = angabe(ruf.suche, 'id');
    const bestand = new Bestand(ruf.db, freigabe.besitzer);
    const { fahrzeugId, rechte } = freigabe;
    if (!zeigtDatei(bestand, fahrzeugId, ausgenommene(freigabe), rechte, id)) {
      throw new Absage(404, 'Diese Datei gehört nicht zur Freigabe.');
    }
    return dateiFuerAndere(ruf.db, freigabe.besitzer, id);
  },
};
