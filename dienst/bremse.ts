// Slows down whoever tries passwords or codes.
import { Absage, type Umgebung } from './ruf.ts';

const STUNDE = 3_600_000;
const JE_STUNDE = 10;

export function bremsePruefen(
  { db, jetzt }: Pick<Umgebung, 'db' | 'jetzt'>,
  was: string,
  hoechstens = JE_STUNDE,
): void {
  db.tun('DELETE FROM bremsen WHERE um <= ?', jetzt() - STUNDE);
  const gezaehlt = db.eine<{ n: number }>('SELECT count(*) AS n FROM bremsen WHERE was = ?', was);
  if ((gezaehlt?.n ?? 0) >= hoechstens) {
    throw new Absage(429, 'Das waren zu viele Versuche. Bitte warte eine Stunde.');
  }
}

export function versuchMerken({ db, jetzt }: Pick<Umgebung, 'db' | 'jetzt'>, was: string): void {
  db.tun('INSERT INTO bremsen (was, um) VALUES (?, ?)', was, jetzt());
}

/** A refusal that counts as a try. It is noted after the call, whose own writes it undoes. */
export class Fehlversuch extends Absage {
  readonly was: string;

  constructor(was: string, status: number, text: string, feld?: string) {
    super(status, text, feld);
    this.was = was;
  }
}
