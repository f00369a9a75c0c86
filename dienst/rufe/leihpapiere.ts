/*
 * Passes an owner's sealed papers to the borrowers of his vehicles and keeps the key that each
 * account seals with. The owner's device asks for its orders, which pair a running lending with
 * the borrower's public key, then uploads the numbered files and at last posts the text. Files and
 * text belong together by lending and stand, so both calls must name the same stand, and the files
 * must come first because the post declares how many there are. The borrower then reads the row in
 * leihpapiere and fetches its files by number.
 */
import type { Datenbank } from '../datenbank.ts';
import { ablegen, geholt, geltenLassen, sendungVon } from '../leihe/dateien.ts';
import { ausgenommene, type Freigabe, gegebene, lesbare, status } from '../leihe/freigabe.ts';
import { tageUm } from '../leihe/tage.ts';
import { Absage, angabe, Folge, fehlt, type Ruf, type Rufliste, text, zahl } from '../ruf.ts';
import { jeweils } from '../runden.ts';

/**
 * privat is null if the device sent none. It is handed back to the account itself by GET
 * /leihschluessel; what goes to the other side is picked field by field and leaves it out.
 */
interface Schluessel {
  readonly oeffentlich: string;
  readonly fingerabdruck: string;
  readonly privat: string | null;
}

interface Kopie {
  readonly freigabe: string;
  readonly sendung: string;
  readonly stand: string;
  readonly fingerabdruck: string;
  readonly huelle: string;
  readonly inhalt: string;
  readonly vollstaendig: number;
  readonly am: number;
}

const MAX_PAPIERE = 50;
/** Sealed texts of so many papers. */
const MAX_TEXT = 4_000_000;
/** The files of a copy, in place of the proof that a file belongs to. */
const PAPIERE = '';

/** The keys with which owner and borrower seal papers for each other, and the owner's papers. */
export const leihpapiere: Rufliste = {
  'GET /leihschluessel': ({ db, konto }) => ({ schluessel: schluesselVon(db, konto.id) }),

  /** Two devices that each made a key must not replace each other's without knowing. */
  'POST /leihschluessel': ({ db, konto, werte }) => {
    const vorhandener = schluesselVon(db, konto.id);
    const fingerabdruck = text(werte, 'fingerabdruck');
    const ersetzt = werte['ersetzt'];
    // A first key is always taken, and so is the same one again. Otherwise ersetzt must name the
    // key that lies here: with A stored, a device that sends B for A succeeds, and a second one
    // that sends C for A is refused, since B is there by now.
    if (vorhandener && ![fingerabdruck, ersetzt].includes(vorhandener.fingerabdruck)) {
      throw new Absage(400, 'Ein anderes Gerät hat inzwischen einen neuen Schlüssel.', 'ersetzt');
    }
    // The values follow the order of the table's columns. The whole row is replaced, so a request
    // without privat also drops the private part that was stored before.
    db.tun(
      'INSERT OR REPLACE INTO leihschluessel VALUES (?, ?, ?, ?)',
      konto.id,
      text(werte, 'oeffentlich', 2000),
      fingerabdruck,
      werte['privat'] ? text(werte, 'privat', 10_000) : null,
    );
    return {};
  },

  /** For which borrowers the owner's device has to seal papers. */
  'GET /leihpapier/auftraege': (ruf) => {
    const { db, konto, jetzt } = ruf;
    // The inner join leaves out lendings that nobody has taken and borrowers without a key, for
    // whom nothing could be sealed. The left join keeps those without a copy; their stand is null.
    const laufende = db.alle<
      Freigabe & Schluessel & { stand: string | null; vollstaendig: number | null }
    >(
      `SELECT freigaben.*, oeffentlich, leihschluessel.fingerabdruck, stand, vollstaendig
       FROM freigaben JOIN leihschluessel ON leihschluessel.konto = gast
       LEFT JOIN leihpapiere ON leihpapiere.freigabe = freigaben.id
       WHERE besitzer = ? AND widerrufenAm IS NULL AND bis >= ?`,
      ...[konto.id, tageUm(jetzt())[0]],
    );
    const auftraege = new Folge(
      jeweils(laufende, (f) => {
        // The query sorts out by date and revocation, and the status has the last word. 'wartet'
        // is among them, so papers can lie ready before the lending begins.
        if (!['wartet', 'planung', 'aktiv'].includes(status(ruf, f))) return null;
        return {
          ...{ freigabe: f.id, fahrzeugId: f.fahrzeugId, ausnahmen: ausgenommene(f) },
          ...{ oeffentlich: f.oeffentlich, fingerabdruck: f.fingerabdruck },
          ...{ stand: f.stand, vollstaendig: f.vollstaendig === 1 },
        };
      }),
    );
    return { auftraege, speicher: true };
  },

  'PUT /leihpapier/datei': (ruf) => {
    const { id } = gegebene(ruf, angabe(ruf.suche, 'freigabe'));
    const nr = Number(angabe(ruf.suche, 'nr'));
    // Numbers run from 0 to 49. 50, -1 and 1.5 are turned down, and so is text that is no number,
    // because it becomes NaN.
    if (!Number.isInteger(nr) || nr < 0 || nr >= MAX_PAPIERE) throw fehlt('nr');
    ablegen(ruf, sendungVon(ruf, id, PAPIERE, angabe(ruf.suche, 'stand')), nr);
    return {};
  },

  'POST /leihpapier': (ruf) => {
    const { db, werte, jetzt } = ruf;
    const { id } = gegebene(ruf, text(werte, 'freigabe'));
    const stand = text(werte, 'stand');
    const sendung = sendungVon(ruf, id, PAPIERE, stand);
    // This comes before the row is replaced: if it throws, the borrower keeps the earlier copy.
    geltenLassen(db, sendung, zahl(werte, 'dateien'));
    db.tun(
      'INSERT OR REPLACE INTO leihpapiere VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)',
      ...[id, sendung.sendung, stand, text(werte, 'fingerabdruck'), text(werte, 'huelle', 2000)],
      ...[text(werte, 'inhalt', MAX_TEXT), zahl(werte, 'anzahl')],
      ...[werte['vollstaendig'] === true ? 1 : 0, jetzt()],
    );
    return {};
  },

  'GET /geteilt/papiere': (ruf) => {
    const kopie = kopieFuer(ruf);
    // No copy yet is an ordinary state here and not an error, while a request for a file of it
    // gets a 404.
    if (!kopie) return { vorhanden: false };
    const { fingerabdruck, stand, huelle, inhalt } = kopie;
    return {
      ...{ vorhanden: true, fingerabdruck, stand, huelle, inhalt },
      am: new Date(kopie.am).toISOString(),
      vollstaendig: kopie.vollstaendig === 1,
    };
  },

  'GET /geteilt/papierdatei': (ruf) => {
    const kopie = kopieFuer(ruf);
    if (!kopie) throw new Absage(404, 'Zu dieser Leihe gibt es noch keine Papiere.');
    return geholt(ruf.db, { ...kopie, zu: PAPIERE }, Number(angabe(ruf.suche, 'nr')));
  },
};

/**
 * The result includes privat, so whoever answers another account with it must pick out the public
 * fields.
 */
export function schluesselVon(db: Datenbank, konto: string): Schluessel | null {
  const sql = 'SELECT oeffentlich, fingerabdruck, privat FROM leihschluessel WHERE konto = ?';
  return db.eine<Schluessel>(sql, konto) ?? null;
}

function kopieFuer(ruf: Ruf): Kopie | undefined {
  const { id } = lesbare(ruf, angabe(ruf.suche, 'freigabe'));
  return ruf.db.eine<Kopie>('SELECT * FROM leihpapiere WHERE freigabe = ?', id);
}
