/*
 * Stores, lists, hands out and deletes an account's files in the table dateien, where account,
 * table name and id together find a row. Uploading and fetching take the place from the query
 * through the same check, while deleting takes it from the sent values. Reading for the account
 * itself and for somebody else ends in one lookup, which refuses with 404 when no row is found.
 * Tracks alone carry a time, which grows with each upload over an existing one.
 */
import { DATEI_TABELLEN, MAX_DATEI_BYTES, nurVersiegelt } from '../../src/konto/regeln/abgleich.ts';
import { ohneAufnahmeort } from '../../src/papiere/regeln/aufnahmeort.ts';
import type { Datenbank } from '../datenbank.ts';
import { Absage, angabe, Bytes, fehlt, type Ruf, type Rufliste, text } from '../ruf.ts';
import { epochePruefen } from './saetze.ts';

const SEITE = 1000;
/** The tracks of a trip, one package for each. */
const GPSDATEN = 'gpsdaten';

interface Datei {
  readonly tabelle: string;
  readonly id: string;
  readonly groesse: number;
  readonly verschluesselt: number;
  readonly am: string | null;
}

/** Photos, scans and tracks. What is private arrives sealed, or not at all. */
export const dateien: Rufliste = {
  'GET /datei/liste': ({ db, konto, suche }) => {
    const nach = suche.get('nach') ?? '';
    // Only the first slash parts table from id, so an id may hold slashes itself: 'gpsdaten/a/b'
    // gives 'gpsdaten' and, joined again below, 'a/b'. Without a cursor both are empty, and the
    // list starts at the beginning.
    const [tabelle = '', ...id] = nach.split('/');
    const gefunden = db.alle<Datei>(
      `SELECT tabelle, id, groesse, verschluesselt, am FROM dateien
       WHERE konto = ? AND (tabelle, id) > (?, ?) ORDER BY tabelle, id LIMIT ?`,
      ...[konto.id, tabelle, id.join('/'), SEITE + 1],
    );
    // One row more than a page was asked for, just to learn whether another page follows: 1001
    // found means 1000 sent and weiter true. An empty page hands the old cursor back.
    const seite = gefunden.slice(0, SEITE);
    const letzte = seite.at(-1);
    return {
      dateien: seite.map(({ am, verschluesselt, ...datei }) => ({
        ...datei,
        verschluesselt: verschluesselt === 1,
        ...(am && { am }),
      })),
      weiter: gefunden.length > SEITE,
      nach: letzte ? `${letzte.tabelle}/${letzte.id}` : nach,
    };
  },

  'PUT /datei': (ruf) => {
    const { db, konto, bytes, suche, jetzt } = ruf;
    epochePruefen(ruf, suche.get('epoche'));
    const [tabelle, id] = stelle(ruf);
    const verschluesselt = suche.get('verschluesselt') === '1';
    if (!verschluesselt && (tabelle === GPSDATEN || nurVersiegelt(tabelle, id))) {
      throw new Absage(400, 'Diese Datei wird nur verschlüsselt angenommen.');
    }
    if (bytes.length > MAX_DATEI_BYTES)
      throw new Absage(413, 'Die Datei ist zu groß (höchstens 20 MB).');
    // Has to be worked out before the write below, which replaces the row that holds the earlier
    // time.
    const am = tabelle === GPSDATEN ? neuerZeitpunkt(ruf, id, jetzt()) : null;
    // The values go in by position, so their order must stay that of the table's columns.
    db.tun(
      'INSERT OR REPLACE INTO dateien VALUES (?, ?, ?, ?, ?, ?, ?)',
      konto.id,
      tabelle,
      id,
      bytes.length,
      verschluesselt ? 1 : 0,
      am,
      bytes,
    );
    return am ? { am } : {};
  },

  'GET /datei': (ruf) => dateiinhalt(ruf.db, ruf.konto.id, ...stelle(ruf)),

  'POST /datei/loeschen': ({ db, konto, werte }) => {
    db.tun(
      'DELETE FROM dateien WHERE konto = ? AND tabelle = ? AND id = ?',
      konto.id,
      text(werte, 'tabelle'),
      text(werte, 'id'),
    );
    return {};
  },
};

/** As somebody else gets it. */
export function dateiFuerAndere(db: Datenbank, besitzer: string, id: string): Bytes {
  // The table is fixed here, so an id can't lead to a track.
  const { inhalt, verschluesselt } = dateiinhalt(db, besitzer, 'dateien', id);
  return new Bytes(ohneAufnahmeort(inhalt), verschluesselt);
}

function dateiinhalt(db: Datenbank, konto: string, tabelle: string, id: string): Bytes {
  const datei = db.eine<{ inhalt: Uint8Array; verschluesselt: number }>(
    'SELECT inhalt, verschluesselt FROM dateien WHERE konto = ? AND tabelle = ? AND id = ?',
    konto,
    tabelle,
    id,
  );
  if (!datei) throw new Absage(404, 'Diese Datei liegt nicht beim Dienst.', 'id');
  return new Bytes(datei.inhalt, datei.verschluesselt === 1);
}

function stelle({ suche }: Ruf): [tabelle: string, id: string] {
  const tabelle = angabe(suche, 'tabelle');
  if (![GPSDATEN, ...DATEI_TABELLEN].includes(tabelle)) throw fehlt('tabelle');
  return [tabelle, angabe(suche, 'id')];
}

/** Two uploads in one millisecond are still two. */
function neuerZeitpunkt({ db, konto }: Ruf, id: string, jetzt: number): string {
  const vorher = db.eine<{ am: string | null }>(
    'SELECT am FROM dateien WHERE konto = ? AND tabelle = ? AND id = ?',
    konto.id,
    GPSDATEN,
    id,
  );
  // The later of now and one millisecond past the stored time: with 5000 stored and the clock at
  // 5000 or 4000, it gives 5001. With nothing stored, '1970' parses to 0 and the clock wins.
  return new Date(Math.max(jetzt, Date.parse(vorher?.am ?? '1970') + 1)).toISOString();
}
