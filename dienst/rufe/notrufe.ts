/*
 * Keeps the persons-over-board calls of an account in the table notrufe, each found by account and
 * kennung. What is reported and the mark that a call went out may arrive in either order:
 * whichever comes first makes the row, and the other completes it. Ending a call sets a flag and
 * deletes nothing, so the list still shows it as ended to the other devices.
 */
import { notrufdaten } from '../../src/notfall/regeln/notruf.ts';
import { fehlt, type Ruf, type Rufliste, text, zahl } from '../ruf.ts';

/**
 * Measured from um, which each accepted report sets anew and ending leaves alone.
 */
const GELISTET_MS = 12 * 60 * 60_000;
/** More than a crew has people, with all the trials of an evening. */
const GELISTETE = 100;

interface Notruf {
  readonly kennung: string;
  readonly geraet: string;
  /**
   * Null as long as only the mark of having been sent has come, without a report.
   */
  readonly daten: string | null;
  readonly abgesetztAm: number | null;
  /**
   * 0 or 1 in the table; the list turns it into a boolean.
   */
  readonly beendet: number;
}

/** Persons over board. The account's other devices often hear of one before its own does. */
export const notrufe: Rufliste = {
  'POST /mob/melden': (ruf) => {
    const { db, konto, werte, jetzt } = ruf;
    const kennung = text(werte, 'kennung');
    const geraet = text(werte, 'geraet');
    const bekannteFelder = notrufdaten(werte['daten']);
    if (!bekannteFelder) throw fehlt('daten');
    // Stores what notrufdaten gave back and not what was sent.
    const daten = JSON.stringify(bekannteFelder);
    // Read before anything is written, for the answer below tells by this earlier state whether
    // the call is new.
    const bekannt = notruf(ruf, kennung);
    if (!bekannt) {
      db.tun(
        'INSERT INTO notrufe (konto, kennung, geraet, daten, um) VALUES (?, ?, ?, ?, ?)',
        konto.id,
        kennung,
        geraet,
        daten,
        jetzt(),
      );
    } else if (bekannt.daten === null || bekannt.geraet === geraet) {
      // Its own device may know place and time better by now.
      db.tun(
        'UPDATE notrufe SET geraet = ?, daten = ?, um = ? WHERE konto = ? AND kennung = ?',
        geraet,
        daten,
        jetzt(),
        konto.id,
        kennung,
      );
    }
    // True also for a row that had no daten yet. A repeated report gives false, even if it has
    // just changed the place.
    return { neu: !bekannt?.daten, push: 0, mail: false };
  },

  'GET /mob/lage': ({ db, konto, jetzt }) => ({
    lagen: db
      .alle<Notruf>(
        `SELECT kennung, geraet, daten, abgesetztAm, beendet FROM notrufe
         WHERE konto = ? AND um > ? ORDER BY um DESC LIMIT ?`,
        konto.id,
        jetzt() - GELISTET_MS,
        GELISTETE,
      )
      .map((n) => ({
        ...n,
        daten: n.daten === null ? null : notrufdaten(JSON.parse(n.daten)),
        beendet: n.beendet === 1,
      })),
    // By this the devices of a search put in order what each has noted by its own clock.
    jetzt: jetzt(),
  }),

  'POST /mob/abgesetzt': (ruf) => {
    const { db, konto, werte, jetzt } = ruf;
    const kennung = text(werte, 'kennung');
    const um = werte['um'] === undefined ? jetzt() : zahl(werte, 'um');
    // Without a row the update below would change nothing and the time would be lost. daten stays
    // null until a report fills it in.
    if (!notruf(ruf, kennung)) {
      db.tun(
        'INSERT INTO notrufe (konto, kennung, geraet, um) VALUES (?, ?, ?, ?)',
        konto.id,
        kennung,
        text(werte, 'geraet'),
        jetzt(),
      );
    }
    // The first time stays. If one device says 1000 and another later 2000, the second update
    // matches no row, and both get 1000 as the answer, because it is read back from the table.
    db.tun(
      'UPDATE notrufe SET abgesetztAm = ? WHERE konto = ? AND kennung = ? AND abgesetztAm IS NULL',
      um,
      konto.id,
      kennung,
    );
    return { abgesetztAm: notruf(ruf, kennung)?.abgesetztAm };
  },

  'POST /mob/beenden': (ruf) => {
    const kennung = text(ruf.werte, 'kennung');
    const bekannt = ruf.db.tun(
      'UPDATE notrufe SET beendet = 1 WHERE konto = ? AND kennung = ?',
      ruf.konto.id,
      kennung,
    );
    // No row matched, so this account has no such call.
    if (!bekannt) throw fehlt('kennung');
    return {};
  },
};

function notruf({ db, konto }: Ruf, kennung: string): Notruf | undefined {
  return db.eine<Notruf>(
    'SELECT * FROM notrufe WHERE konto = ? AND kennung = ?',
    konto.id,
    kennung,
  );
}
