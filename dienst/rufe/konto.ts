import { passwort } from '../../src/konto/regeln/konto.ts';
import { Absage, type Antwort, type Ruf, type Rufliste, text } from '../ruf.ts';

/** The account of who is signed in, and the devices that are. */
export const konto: Rufliste = {
  'GET /konto/ich': ({ konto }) => ({
    email: konto.email,
    passwortGesetzt: konto.passwort !== null,
  }),

  'POST /konto/abmelden': ({ db, konto }) => {
    db.tun('DELETE FROM anmeldungen WHERE kennung = ?', konto.kennung);
    return {};
  },

  'GET /konto/geraete': ({ db, konto, jetzt }) => ({
    geraete: db
      .alle<{ kennung: string; name: string; erstelltAm: number; laeuftAb: number }>(
        'SELECT * FROM anmeldungen WHERE konto = ? AND laeuftAb > ? ORDER BY erstelltAm DESC, rowid DESC',
        konto.id,
        jetzt(),
      )
      .map(({ kennung, name, erstelltAm, laeuftAb }) => ({
        kennung,
        name,
        erstelltAm: new Date(erstelltAm).toISOString(),
        laeuftAb: new Date(laeuftAb).toISOString(),
        eigenes: kennung === konto.kennung,
      })),
  }),

  /**
   * Whoever had the device may have set a password on it, so none outlasts this, nor what was signed in
   * with one: only the device that asks.
   */
  'POST /konto/geraet-abmelden': ({ db, konto, werte }) => {
    const weg = db.tun(
      'DELETE FROM anmeldungen WHERE konto = ? AND kennung = ?',
      konto.id,
      text(werte, 'kennung'),
    );
    if (!weg) throw new Absage(404, 'Dieses Gerät ist nicht mehr angemeldet.', 'kennung');
    const weitere = db.tun(
      `DELETE FROM anmeldungen WHERE konto = ? AND kennung <> ?
       AND kennung IN (SELECT kennung FROM passwortanmeldungen)`,
      ...[konto.id, konto.kennung],
    );
    const sql = 'UPDATE konten SET passwort = NULL WHERE id = ? AND passwort IS NOT NULL';
    return { passwortEntfernt: db.tun(sql, konto.id) > 0, weitereAbgemeldet: weitere > 0 };
  },
};

export const passwortsetzen: Rufliste<Ruf, Promise<Antwort>> = {
  'POST /konto/passwort-setzen': async ({ db, konto, geheim, werte }) => {
    const neues = passwort(werte['passwort']);
    if (!neues.ok) throw new Absage(400, neues.fehler, 'passwort');
    const abdruck = await geheim.passwortAbdruck(neues.passwort);
    // Who is signed out meanwhile leaves none behind.
    const sql = `UPDATE konten SET passwort = ? WHERE id = ?
      AND EXISTS (SELECT 1 FROM anmeldungen WHERE kennung = ?)`;
    db.tun(sql, abdruck, konto.id, konto.kennung);
    return {};
  },
};
