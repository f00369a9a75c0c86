/*
 * Takes in a backup in three steps: beginning gives it an id and the number of parts, the parts
 * follow in whatever order, and finishing puts them together and compares them with the size and
 * hash named at the beginning. Until then the row has fertig = 0, and neither the list nor the
 * download shows it. Finishing also clears away older backups.
 */
import { createHash, randomUUID } from 'node:crypto';
import { MAX_SICHERUNG_BYTES } from '../../src/konto/regeln/abgleich.ts';
import { Absage, angabe, fehlt, type Ruf, type Rufliste, text, zahl } from '../ruf.ts';

const TEIL_BYTES = 512 * 1024;
/**
 * So many finished backups an account keeps; finishing another removes the oldest.
 */
const AUFGEHOBEN = 2;

interface Sicherung {
  readonly id: string;
  readonly erstelltAm: number;
  readonly groesse: number;
  readonly app: string;
  readonly teile: number;
  /**
   * SHA-256 of the whole backup in lower-case hex, as digest('hex') writes it; it is compared as
   * text.
   */
  readonly summe: string;
}

/** Backups, sealed on the device. They arrive in parts and count only when all of them fit. */
export const sicherungen: Rufliste = {
  'GET /sicherung/liste': ({ db, konto }) => ({
    sicherungen: db
      .alle<Sicherung>(
        `SELECT id, erstelltAm, groesse, app, teile, summe FROM sicherungen
         WHERE konto = ? AND fertig = 1 ORDER BY erstelltAm DESC, rowid DESC`,
        konto.id,
      )
      .map((s) => ({ ...s, erstelltAm: new Date(s.erstelltAm).toISOString() })),
  }),

  'POST /sicherung/anfangen': ({ db, konto, werte, jetzt }) => {
    const groesse = zahl(werte, 'groesse');
    if (groesse < 1 || groesse > MAX_SICHERUNG_BYTES) {
      throw new Absage(400, 'Die Sicherung ist zu groß für den Dienst (höchstens 8 MB).');
    }
    // Rounded up, for the last part may be shorter: 1,200,000 bytes make 3 parts, with the numbers
    // 0 to 2.
    const [id, teile] = [randomUUID(), Math.ceil(groesse / TEIL_BYTES)];
    // One that broke off is given up with the next.
    db.tun('DELETE FROM sicherungen WHERE konto = ? AND fertig = 0', konto.id);
    // The 0 at the end is fertig.
    db.tun(
      'INSERT INTO sicherungen VALUES (?, ?, ?, ?, ?, ?, ?, 0)',
      id,
      konto.id,
      jetzt(),
      groesse,
      text(werte, 'app'),
      teile,
      text(werte, 'summe'),
    );
    return { id, teile, teilBytes: TEIL_BYTES };
  },

  'POST /sicherung/teil': (ruf) => {
    const { id, teile } = eigene(ruf, text(ruf.werte, 'id'), false);
    const nr = zahl(ruf.werte, 'nr');
    // The limit counts base64 characters, of which there are a third more than bytes: a full part
    // of 524,288 bytes has 699,052. The bytes themselves are measured on the next line.
    const daten = Buffer.from(text(ruf.werte, 'daten', 2 * TEIL_BYTES), 'base64');
    if (nr < 0 || nr >= teile || daten.length > TEIL_BYTES) throw fehlt('nr');
    // Replaces, so that a part whose answer got lost can be sent again.
    ruf.db.tun('INSERT OR REPLACE INTO sicherungsteile VALUES (?, ?, ?)', id, nr, daten);
    return {};
  },

  'GET /sicherung/teil': (ruf) => {
    // Only finished backups are handed out.
    const { id } = eigene(ruf, angabe(ruf.suche, 'id'), true);
    const teil = ruf.db.eine<{ daten: Buffer }>(
      'SELECT daten FROM sicherungsteile WHERE sicherung = ? AND nr = ?',
      id,
      Number(angabe(ruf.suche, 'nr')),
    );
    if (!teil) throw fehlt('nr');
    return { daten: teil.daten.toString('base64') };
  },

  'POST /sicherung/fertig': (ruf) => {
    const { db, konto, werte } = ruf;
    const { id, groesse, summe } = eigene(ruf, text(werte, 'id'), false);
    // The order by nr matters, since parts may have arrived in another one. A gap isn't noticed
    // here, but the length below then falls short.
    const ganze = Buffer.concat(
      db
        .alle<{ daten: ArrayBuffer }>(
          'SELECT daten FROM sicherungsteile WHERE sicherung = ? ORDER BY nr',
          id,
        )
        .map(({ daten }) => Buffer.from(daten)),
    );
    // After a refusal the row stays unfinished, so parts can still be sent again and finishing
    // tried once more.
    if (ganze.length !== groesse || createHash('sha256').update(ganze).digest('hex') !== summe) {
      throw new Absage(
        400,
        'Die Sicherung ist nicht vollständig angekommen. Bitte noch einmal versuchen.',
      );
    }
    db.tun('UPDATE sicherungen SET fertig = 1 WHERE id = ?', id);
    // Must come after the update above: the inner query counts only finished ones, and the new
    // backup would otherwise be deleted with the rest. Unfinished rows of the account go too.
    db.tun(
      `DELETE FROM sicherungen WHERE konto = ? AND id NOT IN
       (SELECT id FROM sicherungen WHERE konto = ? AND fertig = 1
        ORDER BY erstelltAm DESC, rowid DESC LIMIT ?)`,
      konto.id,
      konto.id,
      AUFGEHOBEN,
    );
    return {};
  },

  'POST /sicherung/loeschen': ({ db, konto, werte }) => {
    db.tun('DELETE FROM sicherungen WHERE konto = ? AND id = ?', konto.id, text(werte, 'id'));
    return {};
  },
};

/**
 * Finds a backup only in the account of the caller and only in the wanted state. So no part can be
 * added to a finished one, which would no longer fit its hash.
 */
function eigene({ db, konto }: Ruf, id: string, fertig: boolean): Sicherung {
  const sicherung = db.eine<Sicherung>(
    'SELECT * FROM sicherungen WHERE konto = ? AND id = ? AND fertig = ?',
    konto.id,
    id,
    fertig ? 1 : 0,
  );
  if (!sicherung) throw new Absage(400, 'Diese Sicherung gibt es beim Dienst nicht mehr.', 'id');
  return sicherung;
}
