// The records of one account, for calls that read or write them in place of its devices.
import { fremdesJson } from '../src/kern/regeln/json.ts';
import type { Objekttyp } from '../src/kern/regeln/verlauf.ts';
import { alsTafel, alsText } from '../src/kern/regeln/werte.ts';
import { fuerDienst } from '../src/konto/regeln/abgleich.ts';
import type { Datenbank } from './datenbank.ts';
import { Absage, type Tafel } from './ruf.ts';

export type Satz = Tafel & { readonly id: string };

export class Bestand {
  private readonly db: Datenbank;
  private readonly konto: string;

  constructor(db: Datenbank, konto: string) {
    this.db = db;
    this.konto = konto;
  }

  holen(tabelle: string, id: string): Satz | null {
    const zeile = this.db.eine<{ nutzlast: string | null }>(
      'SELECT nutzlast FROM saetze WHERE konto = ? AND tabelle = ? AND id = ?',
      this.konto,
      tabelle,
      id,
    );
    return zeile?.nutzlast ? gelesen(zeile.nutzlast) : null;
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

  /** What hangs on one record, such as the readings of a counter or all counters of a vehicle. */
  an(tabelle: string, bezug: string): Satz[] {
    return this.db
      .alle<{ nutzlast: string }>(
        `SELECT nutzlast FROM bezuege
         WHERE konto = ? AND tabelle = ? AND bezug = ? AND nutzlast IS NOT NULL`,
        this.konto,
        tabelle,
        bezug,
      )
      .map(({ nutzlast }) => gelesen(nutzlast));
  }

  /** All records of a store, the latest first. */
  neueste(tabelle: string): Satz[] {
    return this.db
      .alle<{ nutzlast: string }>(
        `SELECT nutzlast FROM saetze WHERE konto = ? AND tabelle = ? AND nutzlast IS NOT NULL
         ORDER BY nutzlast ->> 'erstelltAm' DESC`,
        this.konto,
        tabelle,
      )
      .map(({ nutzlast }) => gelesen(nutzlast));
  }

  /** The one with the highest number of those that hang on a record. */
  neuester(tabelle: string, bezug: string): Satz | null {
    return letzter(this.an(tabelle, bezug));
  }

  /** The history of an object: one of another kind may bear the same identifier. */
  verlauf(typ: Objekttyp, id: string): Satz[] {
    return this.an('verlaeufe', id).filter(({ objektTyp }) => objektTyp === typ);
  }

  neuesterStand(typ: Objekttyp, id: string): Satz | null {
    return letzter(this.verlauf(typ, id));
  }

  /** The current values of what has a history. */
  werte(typ: Objekttyp, id: string): Tafel {
    return (this.neuesterStand(typ, id)?.['werte'] ?? {}) as Tafel;
  }

  /** As the vehicle was called at an instant: what came later is not a former borrower's business. */
  fahrzeugname(id: string, um = Number.POSITIVE_INFINITY): string {
    const bisDahin = this.an('eintraege', id).filter(
      ({ erstelltAm }) => !(Date.parse(alsText(erstelltAm)) > um),
    );
    return alsText(alsTafel(letzter(bisDahin)?.['werte'])['bezeichnung']) || 'Fahrzeug';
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

function letzter(saetze: readonly Satz[]): Satz | null {
  return saetze.reduce<Satz | null>(
    (bisher, satz) => (bisher && nummer(bisher) >= nummer(satz) ? bisher : satz),
    null,
  );
}

/** It may go on to another account. */
function gelesen(nutzlast: string): Satz {
  return fremdesJson(nutzlast) as Satz;
}

export function nummer(satz: Tafel | null): number {
  return Number(satz?.['nr'] ?? 0);
}
