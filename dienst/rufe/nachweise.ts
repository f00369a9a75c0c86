/*
 * Carries sealed proofs from a borrower back to the owner. The borrower's device fetches the
 * owner's public key, uploads the file if there is one, and then posts the proof, which waits in
 * leihnachweise. The owner's device lists what waits, fetches the files and confirms, and the
 * confirmation deletes both. The column gezeigt ties these steps together: posting sets it to 0,
 * listing to 1, and a confirmation works just on 1.
 */
import type { Datenbank } from '../datenbank.ts';
import { ablegen, geholt, geltenLassen, sendungVon } from '../leihe/dateien.ts';
import { ausDerLeiheSein, gegebene, nachzureichende } from '../leihe/freigabe.ts';
import { Absage, angabe, Folge, type Ruf, type Rufliste, text } from '../ruf.ts';
import { jeweils } from '../runden.ts';
import { schluesselVon } from './leihpapiere.ts';

/**
 * fahrzeugId and von are no columns of leihnachweise: gezeigter joins them from the lending. A row
 * from wartender comes without them.
 */
interface Nachweis {
  readonly freigabe: string;
  readonly id: string;
  readonly fahrzeugId: string;
  readonly sendung: string;
  readonly fingerabdruck: string;
  readonly huelle: string;
  readonly inhalt: string;
  readonly datei: number;
  readonly von: string;
}

/** Of one lending. */
const WARTENDE = 50;

/** New proofs that a borrower got for the vehicle, such as an inspection, sealed for the owner. */
export const nachweise: Rufliste = {
  'GET /geteilt/besitzerschluessel': (ruf) => {
    const { besitzer } = nachzureichende(ruf, angabe(ruf.suche, 'freigabe'));
    const schluessel = schluesselVon(ruf.db, besitzer);
    // An owner without a key is no error: the borrower's device is told null and has nothing to
    // seal with yet.
    if (!schluessel) return { schluessel: null, speicher: true };
    const { oeffentlich, fingerabdruck } = schluessel;
    return { schluessel: { oeffentlich, fingerabdruck }, speicher: true };
  },

  'PUT /geteilt/nachweisdatei': (ruf) => {
    const { id } = nachzureichende(ruf, angabe(ruf.suche, 'freigabe'));
    // A proof has at most one file, so its number is fixed at 0. The proof's id stands where the
    // papers pass PAPIERE, which keeps the two kinds apart within one lending.
    ablegen(ruf, sendungVon(ruf, id, angabe(ruf.suche, 'id')), 0);
    return {};
  },

  'POST /geteilt/nachweis': (ruf) => {
    const { db, werte } = ruf;
    const leihe = nachzureichende(ruf, text(werte, 'freigabe'));
    // Sealed as it is, nothing else tells the time. Older versions of the application don't say it.
    if (werte['erstelltAm'] !== undefined) ausDerLeiheSein(ruf, leihe, werte['erstelltAm']);
    const { id: freigabe } = leihe;
    const id = text(werte, 'id');
    const datei = werte['datei'] === true ? 1 : 0;
    const sendung = sendungVon(ruf, freigabe, id);
    // The limit is checked before anything is changed, so a refused proof leaves what already
    // waits as it was.
    nichtZuViele(ruf, freigabe, id);
    geltenLassen(db, sendung, datei);
    // The last value is gezeigt. Sending a proof again under the same id sets it back to 0, and
    // the new version has to be listed before it can be confirmed.
    db.tun(
      'INSERT OR REPLACE INTO leihnachweise VALUES (?, ?, ?, ?, ?, ?, ?, 0)',
      ...[freigabe, id, sendung.sendung, text(werte, 'fingerabdruck')],
      ...[text(werte, 'huelle', 2000), text(werte, 'inhalt', 100_000), datei],
    );
    return {};
  },

  'GET /leihzurueck': ({ db, konto }) => {
    // Whether the lending is over or revoked is not asked, so what was sent in time can still be
    // collected. Just the ids are read at first; the sealed texts, up to 100,000 characters each,
    // follow one by one in gezeigter.
    const wartende = db.alle<Pick<Nachweis, 'freigabe' | 'id'>>(
      `SELECT freigabe, leihnachweise.id FROM leihnachweise
       JOIN freigaben ON freigaben.id = freigabe WHERE besitzer = ?`,
      konto.id,
    );
    return { nachweise: new Folge(jeweils(wartende, (eine) => gezeigter(db, eine))) };
  },

  'GET /leihzurueck/datei': (ruf) => {
    const nachweis = wartender(ruf, angabe(ruf.suche, 'freigabe'), angabe(ruf.suche, 'id'));
    return geholt(ruf.db, { ...nachweis, zu: nachweis.id }, 0);
  },

  /** A newer version that arrived since the list was read goes on waiting. */
  'POST /leihzurueck/abgeholt': (ruf) => {
    const { id: freigabe } = gegebene(ruf, text(ruf.werte, 'freigabe'));
    const id = text(ruf.werte, 'id');
    const sql = 'DELETE FROM leihnachweise WHERE freigabe = ? AND id = ? AND gezeigt = 1';
    // The files go with the row or not at all. If version 1 was listed and version 2 came since,
    // gezeigt is 0, nothing is deleted, and the file of version 2 stays. The answer is the same
    // either way, so a confirmation can be repeated.
    if (ruf.db.tun(sql, freigabe, id)) {
      ruf.db.tun('DELETE FROM leihdateien WHERE freigabe = ? AND zu = ?', freigabe, id);
    }
    return {};
  },
};

function gezeigter(db: Datenbank, { freigabe, id }: Pick<Nachweis, 'freigabe' | 'id'>) {
  // Marking and reading happen without a pause between them, so the mark stands for the very
  // version that is returned. If the proof was collected since the ids were read, this changes
  // nothing and the result is null.
  db.tun('UPDATE leihnachweise SET gezeigt = 1 WHERE freigabe = ? AND id = ?', freigabe, id);
  const nachweis = db.eine<Nachweis>(
    `SELECT leihnachweise.*, fahrzeugId, coalesce(gastName, email) AS von
     FROM leihnachweise JOIN freigaben ON freigaben.id = freigabe
     WHERE freigabe = ? AND leihnachweise.id = ?`,
    ...[freigabe, id],
  );
  if (!nachweis) return null;
  const { fahrzeugId, datei, von, fingerabdruck, huelle, inhalt } = nachweis;
  return { freigabe, id, fahrzeugId, datei: datei === 1, von, fingerabdruck, huelle, inhalt };
}

/** The owner's device takes all at once. The borrower's sends again what finds no place yet. */
function nichtZuViele({ db }: Ruf, freigabe: string, id: string): void {
  // The proof itself isn't counted, so one that waits can be replaced even when the place is full:
  // with 50 waiting, a new id finds 50 others and is refused, while a known one finds 49 and
  // passes.
  const sql = 'SELECT count(*) AS n FROM leihnachweise WHERE freigabe = ? AND id <> ?';
  if ((db.eine<{ n: number }>(sql, freigabe, id)?.n ?? 0) < WARTENDE) return;
  throw new Absage(429, 'Der Besitzer hat die früheren Nachweise noch nicht abgeholt.');
}

function wartender(ruf: Ruf, freigabe: string, id: string): Nachweis {
  // gegebene is asked for the lending first, and its id goes into the query, so the id of a proof
  // alone opens nothing.
  const nachweis = ruf.db.eine<Nachweis>(
    'SELECT * FROM leihnachweise WHERE freigabe = ? AND id = ?',
    gegebene(ruf, freigabe).id,
    id,
  );
  if (!nachweis) throw new Absage(404, 'Dieser Nachweis liegt nicht beim Dienst.');
  return nachweis;
}
