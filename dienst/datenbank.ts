import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import Libsql from 'libsql';
import { Absage } from './ruf.ts';
import TABELLEN from './tabellen.sql?raw';

type Wert = string | number | null | Uint8Array;
export type Zeile = Readonly<Record<string, unknown>>;

/** The one road to the stored data: prepared statements, and one transaction for each request. */
export class Datenbank {
  private readonly db: Libsql.Database;
  private readonly befehle = new Map<string, Libsql.Statement>();

  /** Without a folder it lives in memory. */
  constructor(ordner: string | null) {
    if (ordner) mkdirSync(ordner, { recursive: true, mode: 0o700 });
    this.db = new Libsql(ordner ? join(ordner, 'konto.db') : ':memory:');
    this.db.exec('PRAGMA foreign_keys = ON; PRAGMA journal_mode = WAL;');
    this.db.exec(TABELLEN);
  }

  /** All of it or nothing. */
  inEinem<E>(arbeit: () => E): E {
    return this.db.transaction(arbeit).immediate();
  }

  /** A part of a transaction that can fail by itself: then it has written nothing. */
  alsTeil<E>(arbeit: () => E): E {
    this.db.exec('SAVEPOINT teil');
    try {
      const ergebnis = arbeit();
      this.db.exec('RELEASE teil');
      return ergebnis;
    } catch (fehler) {
      this.db.exec('ROLLBACK TO teil; RELEASE teil');
      throw fehler;
    }
  }

  eine<Z = Zeile>(sql: string, ...werte: Wert[]): Z | undefined {
    const zeile = this.befehl(sql, werte).get(werte) as (Z & { _metadata?: unknown }) | undefined;
    if (zeile) delete zeile._metadata;
    return zeile;
  }

  alle<Z = Zeile>(sql: string, ...werte: Wert[]): Z[] {
    return this.befehl(sql, werte).all(werte) as Z[];
  }

  /** Gives the number of rows that it changed. */
  tun(sql: string, ...werte: Wert[]): number {
    return this.befehl(sql, werte).run(werte).changes;
  }

  schliessen(): void {
    this.db.close();
  }

  private befehl(sql: string, werte: readonly Wert[]): Libsql.Statement {
    // It would come back cut off there, and could then be somebody else's address.
    if (werte.some((wert) => typeof wert === 'string' && wert.includes('\0'))) {
      throw new Absage(400, 'Die Anfrage enthält ein Zeichen, das der Dienst nicht annimmt.');
    }
    const befehl = this.befehle.get(sql) ?? this.db.prepare(sql);
    this.befehle.set(sql, befehl);
    return befehl;
  }
}
