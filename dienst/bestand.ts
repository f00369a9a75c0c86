// The records of one account, for calls that read or write them in place of its devices.
import { fremdesJson } from '../src/kern/regeln/json.ts';
import type { Objekttyp } from '../src/kern/regeln/verlauf.ts';
import { alsTafel, alsText } from '../src/kern/regeln/werte.ts';
import { fuerDienst } from '../src/konto/regeln/abgleich.ts';
import type { Datenbank } from './datenbank.ts';
import { Absage, type Tafel, zuViel } from './ruf.ts';

export type Satz = Tafel & { readonly id: string };

/** A row of a list, by the change that it shows: one that has changed since is another one. */
interface Stelle {
  readonly id: string;
  readonly seq: number;
}

/** So many rows are found at a time, but the first ones alone: most lists are short, or left soon. */
const ERSTE = 2;
const SEITE = 100;

const AN = 'SELECT id, seq FROM bezuege WHERE konto = ? AND tabelle = ? AND bezug = ?';
/**
 * What the rows are ordered by stands in records that anybody may have written, and may be no value that
 * comes out of the database and finds its row again. So only the database compares it.
 */
const DORT = 'FROM bezuege WHERE konto = ? AND seq = ? AND id = ?';
const OBERSTE = `${AN} ORDER BY nr DESC, id DESC LIMIT ?`;
const GLEICHE = `${AN} AND nr = (SELECT nr ${DORT}) AND id < ? ORDER BY id DESC LIMIT ?`;
const NIEDRIGERE = `${AN} AND nr < (SELECT nr ${DORT}) ORDER BY nr DESC, id DESC LIMIT ?`;

export class Bestand {
  private readonly db: Datenbank;
  private readonly konto: string;
  private rest: number;

  /** Who reads all at once, because he writes, holds up all others: he may say how much text at most. */
  constructor(db: Datenbank, konto: string, hoechstens = Number.POSITIVE_INFINITY) {
    this.db = db;
    this.konto = konto;
    this.rest = hoechstens;
  }

  holen(tabelle: string, id: string): Satz | null {
    const zeile = this.db.eine<{ nutzlast: string | null }>(
      'SELECT nutzlast FROM saetze WHERE konto = ? AND tabelle = ? AND id = ?',
      this.konto,
      tabelle,
      id,
    );
    return zeile?.nutzlast ? this.gelesen(zeile.nutzlast) : null;
  }

  /** Whether a record says something in a field. Only the database reads it, for it may be long. */
  sagt(tabelle: string, id: string, feld: string): boolean {
    const sql = `SELECT 1 FROM saetze WHERE konto = ? AND tabelle = ? AND id = ?
      AND ifnull(nutzlast ->> ?, '') NOT IN ('', 0)`;
    return !!this.db.eine(sql, this.konto, tabelle, id, feld);
  }

  /**
   * Whether the history of any object in a list has one of these texts in a value. Only the database reads
   * it, for the costs of ten years are many.
   */
  kamVor(typ: Objekttyp, tabelle: string, bezug: string, wert: string, texte: readonly string[]) {
    const sql = `SELECT 1 FROM bezuege AS objekt CROSS JOIN bezuege AS stand
      ON stand.konto = objekt.konto AND stand.tabelle = 'verlaeufe'
        AND stand.bezug = ? || '/' || objekt.id
      WHERE objekt.konto = ? AND objekt.tabelle = ? AND objekt.bezug = ?
        AND stand.nutzlast ->> ? IN (SELECT value FROM json_each(?)) LIMIT 1`;
    const gesucht = [`$.werte.${wert}`, JSON.stringify(texte)];
    return !!this.db.eine(sql, typ, this.konto, tabelle, bezug, ...gesucht);
  }

  /** The number of its latest change, by which a stored record is known without reading it. */
  fassung(tabelle: string, id: string): number | undefined {
    const sql = `SELECT seq FROM saetze
      WHERE konto = ? AND tabelle = ? AND id = ? AND nutzlast IS NOT NULL`;
    return this.db.eine<{ seq: number }>(sql, this.konto, tabelle, id)?.seq;
  }

  /** Whether the account has ever used an identifier, for whatever. */
  kenntKennung(id: string): boolean {
    return !!this.db.eine('SELECT 1 FROM saetze WHERE konto = ? AND id = ?', this.konto, id);
  }

  /** Also one that was deleted. */
  kennt(tabelle: string, id: string): boolean {
    const sql = 'SELECT 1 FROM saetze WHERE konto = ? AND tabelle = ? AND id = ?';
    return !!this.db.eine(sql, this.konto, tabelle, id);
  }

  /**
   * What hangs on one record, such as the readings of a counter or all counters of a vehicle, with the
   * highest number first. Each is read only when it is asked for: ten years of them are too much at once.
   */
  *an(tabelle: string, bezug: string): Generator<Satz, void> {
    const gelesene = new Set<string>();
    const stellen: Stelle[] = [];
    for (let anzahl = ERSTE; ; anzahl = SEITE) {
      const naechste = this.naechste([this.konto, tabelle, bezug], stellen, anzahl);
      let ganz = naechste.length < anzahl;
      for (const stelle of naechste) {
        const { id, seq } = stelle;
        if (gelesene.has(id)) {
          stellen.push(stelle);
          continue;
        }
        const zeile = this.db.eine<{ nutzlast: string }>(
          `SELECT nutzlast ${DORT}`,
          this.konto,
          seq,
          id,
        );
        if (!zeile) {
          // Changed or deleted since it was found: the list goes on with what stands there now.
          ganz = false;
          break;
        }
        stellen.push(stelle);
        gelesene.add(id);
        yield this.gelesen(zeile.nutzlast);
      }
      if (ganz) return;
    }
  }

  neuester(tabelle: string, bezug: string): Satz | null {
    return this.an(tabelle, bezug).next().value ?? null;
  }

  /** The history of an object: one of another kind may bear the same identifier. */
  verlauf(typ: Objekttyp, id: string): Generator<Satz, void> {
    return this.an('verlaeufe', `${typ}/${id}`);
  }

  neuesterStand(typ: Objekttyp, id: string): Satz | null {
    return this.verlauf(typ, id).next().value ?? null;
  }

  /** The current values of what has a history. */
  werte(typ: Objekttyp, id: string): Tafel {
    return alsTafel(this.neuesterStand(typ, id)?.['werte']);
  }

  /**
   * As the vehicle was called at an instant: what came later is not a former borrower's business. Each
   * later change is a step by itself.
   */
  *fahrzeugname(id: string, um = Number.POSITIVE_INFINITY): Generator<null, string> {
    for (const { erstelltAm, werte } of this.an('eintraege', id)) {
      if (!(Date.parse(alsText(erstelltAm)) > um)) {
        return alsText(alsTafel(werte)['bezeichnung']) || 'Fahrzeug';
      }
      yield null;
    }
    return 'Fahrzeug';
  }

  schreiben(tabelle: string, satz: Satz): void {
    const text = fuerDienst(tabelle, satz, null);
    if (!text || text.zuGross) throw new Absage(400, 'Der Eintrag ist zu groß.');
    satzSchreiben(this.db, this.konto, tabelle, satz.id, text.nutzlast);
  }

  /** Leaves the mark by which the devices learn of it. */
  loeschen(tabelle: string, id: string): void {
    satzSchreiben(this.db, this.konto, tabelle, id, null);
  }

  /**
   * Goes on from a row that still stands: others may be changed or deleted at any time, and all at once.
   * So it looks ever further back, or one step would ask for each of them.
   */
  private naechste(
    wo: readonly [string, string, string],
    stellen: Stelle[],
    anzahl: number,
  ): readonly Stelle[] {
    let zurueck = 1;
    for (let letzte = stellen.at(-1); letzte; letzte = stellen.at(-1)) {
      const dort = [this.konto, letzte.seq, letzte.id] as const;
      const gleiche = this.db.alle<Stelle>(GLEICHE, ...wo, ...dort, letzte.id, anzahl);
      const rest = anzahl - gleiche.length;
      const alle = [...gleiche, ...this.db.alle<Stelle>(NIEDRIGERE, ...wo, ...dort, rest)];
      if (alle.length || this.db.eine(`SELECT 1 ${DORT}`, ...dort)) return alle;
      stellen.splice(-zurueck);
      zurueck *= 2;
    }
    return this.db.alle<Stelle>(OBERSTE, ...wo, anzahl);
  }

  /** It may go on to another account. */
  private gelesen(nutzlast: string): Satz {
    this.rest -= nutzlast.length;
    if (this.rest < 0) throw zuViel();
    return fremdesJson(nutzlast) as Satz;
  }
}

/** Gives the number of the change. */
export function satzSchreiben(
  db: Datenbank,
  konto: string,
  tabelle: string,
  id: string,
  nutzlast: string | null,
): number {
  const { seq } = db.eine<{ seq: number }>(
    'UPDATE konten SET seq = seq + 1 WHERE id = ? RETURNING seq',
    konto,
  ) as { seq: number };
  db.tun('INSERT OR REPLACE INTO saetze VALUES (?, ?, ?, ?, ?)', konto, tabelle, id, seq, nutzlast);
  return seq;
}

export function nummer(satz: Tafel | null): number {
  return Number(satz?.['nr'] ?? 0);
}
