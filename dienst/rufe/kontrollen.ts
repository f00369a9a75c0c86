// Codes by which somebody without an account, such as the harbour police, reads a vehicle's papers.
import { randomUUID } from 'node:crypto';
import * as Freigaben from '../../src/freigaben/regeln/freigaben.ts';
import { Bestand } from '../bestand.ts';
import { bremsePruefen, Fehlversuch } from '../bremse.ts';
import { leihcode } from '../geheimnisse.ts';
import {
  ausgenommene,
  endeUm,
  type Freigabe,
  gibtEinblick,
  istAbgegeben,
  nutzbare,
} from '../leihe/freigabe.ts';
import { type Ausschnitt, leihinhalt, zeigtDatei } from '../leihe/inhalt.ts';
import { endeVon } from '../leihe/tage.ts';
import {
  Absage,
  angabe,
  Folge,
  type FreierRuf,
  type Ruf,
  type Rufliste,
  type Tafel,
  text,
  type Umgebung,
} from '../ruf.ts';
import { schrittweise } from '../runden.ts';
import { dateiFuerAndere } from './dateien.ts';

/**
 * One row of the table kontrollen. besitzer is the owner of the vehicle even when a borrower made
 * the code, and freigabe then names the lending; it is null for a code that the owner made
 * himself. laeuftAb counts in milliseconds, and widerrufen is 0 or 1.
 */
interface Kontrolle {
  readonly id: string;
  readonly besitzer: string;
  readonly fahrzeugId: string;
  readonly freigabe: string | null;
  readonly laeuftAb: number;
  readonly widerrufen: number;
}

const STUNDE = 3_600_000;
/** Those for the account's vehicles, and those that it made for borrowed ones. */
const EIGENE = '(besitzer = ? OR freigabe IN (SELECT id FROM freigaben WHERE gast = ?))';

/** Without a sign-in: the code is the right to read. */
export const kontrolle: Rufliste<FreierRuf> = {
  'GET /kontrolle/lesen': (ruf) => {
    const eine = mitCode(ruf);
    return {
      datensaetze: new Folge(leihinhalt(ausschnittFuer(ruf, eine))),
      laeuftAb: new Date(eine.laeuftAb).toISOString(),
    };
  },

  'GET /kontrolle/datei': (ruf) => {
    const eine = mitCode(ruf);
    const id = angabe(ruf.suche, 'id');
    // The id comes from the request, and dateiFuerAndere is told just the owner and that id,
    // neither the vehicle nor what the lending leaves out. Without this check a code for one
    // vehicle could ask for files of another.
    if (!zeigtDatei(ausschnittFuer(ruf, eine), id)) {
      throw new Absage(404, 'Diese Datei gehört nicht dazu.');
    }
    return dateiFuerAndere(ruf.db, eine.besitzer, id);
  },
};

export const kontrollen: Rufliste = {
  'POST /kontrolle/erstellen': (ruf) => {
    const fahrzeugId = text(ruf.werte, 'fahrzeugId');
    const fahrzeug = new Bestand(ruf.db, ruf.konto.id).holen('fahrzeuge', fahrzeugId);
    // The copy of a borrowed one outlives its lending, and its papers are the owner's to show.
    if (!fahrzeug || fahrzeug['geliehen']) {
      throw new Absage(400, 'Dieses Fahrzeug liegt noch nicht beim Dienst.', 'fahrzeugId');
    }
    return erstellen(ruf, { besitzer: ruf.konto.id, fahrzeugId }, null);
  },

  'POST /geteilt/kontrolle': (ruf) => {
    const freigabe = nutzbare(ruf, text(ruf.werte, 'freigabe'));
    // The lending goes in twice: first for the owner and the vehicle, so that the row names the
    // lender and not the caller, then as the limit for how long the code runs.
    return erstellen(ruf, freigabe, freigabe);
  },

  /** The owner also ends the codes of his borrowers. */
  'POST /kontrolle/widerrufen': (ruf) => {
    const { id: konto } = ruf.konto;
    // EIGENE holds two placeholders, so the account is passed twice. Whether the code is revoked
    // already is not asked, so a repeated request gets the same answer as long as the row exists.
    const sql = `UPDATE kontrollen SET widerrufen = 1 WHERE id = ? AND ${EIGENE}`;
    if (!ruf.db.tun(sql, text(ruf.werte, 'id'), konto, konto)) {
      throw new Absage(400, 'Diesen Kontroll-Code gibt es nicht.', 'id');
    }
    return {};
  },
};

export function kontrollenVon(ruf: Ruf): Folge {
  const { db, konto, jetzt } = ruf;
  const sql = `SELECT * FROM kontrollen WHERE ${EIGENE} ORDER BY rowid DESC`;
  return new Folge(
    schrittweise(db.alle<Kontrolle>(sql, konto.id, konto.id), function* (eine) {
      const { id, besitzer, fahrzeugId, laeuftAb } = eine;
      // Just for somebody else's vehicle is the lending looked up: its end bounds the name that
      // the borrower gets to see. An owner sees his vehicle's name without such a bound, even
      // where a borrower made the code.
      const leihe = besitzer === konto.id ? undefined : freigabeVon(ruf, eine);
      return {
        id,
        name: yield* new Bestand(db, besitzer).fahrzeugname(fahrzeugId, leihe && endeUm(leihe)),
        status: kontrollstatus(ruf, eine, jetzt()),
        laeuftAb: new Date(laeuftAb).toISOString(),
      };
    }),
  );
}

/** A borrower's code ends with his lending, and every one when the vehicle is sold. */
function kontrollstatus(umgebung: Umgebung, eine: Kontrolle, jetzt: number): string {
  // Being revoked goes before having expired, so a code that is both shows as 'widerrufen'. At the
  // very millisecond of laeuftAb it counts as expired, which agrees with the laeuftAb > ? in
  // mitCode.
  if (eine.widerrufen || !zeigtNochEtwas(umgebung, eine)) return 'widerrufen';
  return eine.laeuftAb <= jetzt ? 'abgelaufen' : 'aktiv';
}

/**
 * Asked anew at every listing and reading, because the end of a lending or the sale of a vehicle
 * does not touch the row in kontrollen. A borrower's code hangs on his lending, an owner's on
 * whether he still has the vehicle.
 */
function zeigtNochEtwas(umgebung: Umgebung, eine: Kontrolle): boolean {
  const freigabe = freigabeVon(umgebung, eine);
  return freigabe ? gibtEinblick(umgebung, freigabe) : !istAbgegeben(umgebung.db, eine);
}

function freigabeVon({ db }: Umgebung, { freigabe }: Kontrolle): Freigabe | undefined {
  return freigabe ? db.eine('SELECT * FROM freigaben WHERE id = ?', freigabe) : undefined;
}

function erstellen(
  { db, geheim, jetzt, werte }: Ruf,
  { besitzer, fahrzeugId }: Pick<Freigabe, 'besitzer' | 'fahrzeugId'>,
  freigabe: Freigabe | null,
): Tafel {
  const dauer = Freigaben.stunden(werte['stunden']);
  if (!dauer.ok) throw new Absage(400, dauer.fehler, 'stunden');
  const gewuenscht = jetzt() + dauer.stunden * STUNDE;
  // A borrower's code can't outlast the lending. If he wants 10 hours and 3 are left, it runs for
  // 3; if he wants 2, it runs for 2 hours, which are 7,200,000 ms.
  const laeuftAb = freigabe ? Math.min(gewuenscht, endeVon(freigabe.bis)) : gewuenscht;
  const [id, code] = [randomUUID(), leihcode(Freigaben.KONTROLLE_CODE)];
  // This clears out the expired codes of every account, not just the caller's. An expired one is
  // therefore listed as 'abgelaufen' until somebody makes the next code.
  db.tun('DELETE FROM kontrollen WHERE laeuftAb <= ?', jetzt());
  db.tun(
    `INSERT INTO kontrollen (id, code, besitzer, fahrzeugId, freigabe, laeuftAb)
     VALUES (?, ?, ?, ?, ?, ?)`,
    ...[id, geheim.kurzAbdruck(`kontrolle ${code}`), besitzer, fahrzeugId],
    freigabe?.id ?? null,
    laeuftAb,
  );
  // Here the code leaves in plain for the one time. The table has its digest, made with the prefix
  // 'kontrolle ', and mitCode must use the same prefix or it finds nothing.
  return { id, code, laeuftAb: new Date(laeuftAb).toISOString() };
}

/** A borrower passes on no more than he sees. */
function ausschnittFuer(umgebung: Umgebung, eine: Kontrolle): Ausschnitt {
  const { besitzer, fahrzeugId } = eine;
  const freigabe = freigabeVon(umgebung, eine);
  const ausnahmen = freigabe ? ausgenommene(freigabe) : [];
  return {
    bestand: new Bestand(umgebung.db, besitzer),
    fahrzeugId,
    ausnahmen,
    umfang: 'kontrolle',
  };
}

/**
 * Both reading calls go through here. The brake is keyed by where the request comes from, as there
 * is no account to hold it against, and it is asked before the code is looked up.
 */
function mitCode(ruf: FreierRuf): Kontrolle {
  const { db, geheim, jetzt, suche, woher } = ruf;
  const bremse = `kontrolle ${woher}`;
  bremsePruefen(ruf, bremse);
  const { code = '' } = Freigaben.codeKontrolle(suche.get('code')) as { code?: string };
  const eine = db.eine<Kontrolle>(
    'SELECT * FROM kontrollen WHERE code = ? AND widerrufen = 0 AND laeuftAb > ?',
    geheim.kurzAbdruck(`kontrolle ${code}`),
    jetzt(),
  );
  // Unknown, revoked, expired and no longer backed by a lending or vehicle get the same answer, so
  // it doesn't tell which it was. The error carries the key that bremsePruefen was asked with.
  if (!eine || !zeigtNochEtwas(ruf, eine)) {
    throw new Fehlversuch(bremse, 404, 'Dieser Code gilt nicht (mehr).', 'code');
  }
  return eine;
}
