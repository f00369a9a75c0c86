// Sealed files that travel between owner and borrower. They arrive one by one, before what names them.
// Each device seals with a key of its own, so the files of one upload must never mix with another's.
import { MAX_DATEI_BYTES } from '../../src/konto/regeln/abgleich.ts';
import type { Datenbank } from '../datenbank.ts';
import { Absage, Bytes, type Ruf } from '../ruf.ts';

/** What sealing adds to a file of the full size. */
export const SIEGEL_BYTES = 28;

/** One upload: of which share, to which proof (empty for the owner's papers), by whom. */
export interface Sendung {
  readonly freigabe: string;
  readonly zu: string;
  readonly sendung: string;
}

export function sendungVon({ konto }: Ruf, freigabe: string, zu: string, stand = ''): Sendung {
  return { freigabe, zu, sendung: `${konto.kennung} ${stand}` };
}

export function ablegen({ db, bytes }: Ruf, { freigabe, zu, sendung }: Sendung, nr: number): void {
  if (bytes.length > MAX_DATEI_BYTES + SIEGEL_BYTES) {
    throw new Absage(413, 'Die Datei ist zu groß (höchstens 20 MB).');
  }
  const sql = 'INSERT OR REPLACE INTO leihdateien VALUES (?, ?, ?, ?, ?)';
  db.tun(sql, freigabe, zu, sendung, nr, bytes);
}

/** Puts an upload in the place of all others, once all its files are there. */
export function geltenLassen(
  db: Datenbank,
  { freigabe, zu, sendung }: Sendung,
  anzahl: number,
): void {
  db.tun(
    'DELETE FROM leihdateien WHERE freigabe = ? AND zu = ? AND (sendung <> ? OR nr >= ?)',
    ...[freigabe, zu, sendung, anzahl],
  );
  const da = db.eine<{ n: number }>(
    'SELECT count(*) AS n FROM leihdateien WHERE freigabe = ? AND zu = ?',
    freigabe,
    zu,
  );
  if (da?.n !== anzahl) throw new Absage(400, 'Es sind nicht alle Dateien angekommen.', 'dateien');
}

export function geholt(db: Datenbank, { freigabe, zu, sendung }: Sendung, nr: number): Bytes {
  const datei = db.eine<{ inhalt: Uint8Array }>(
    'SELECT inhalt FROM leihdateien WHERE freigabe = ? AND zu = ? AND sendung = ? AND nr = ?',
    ...[freigabe, zu, sendung, nr],
  );
  if (!datei) throw new Absage(404, 'Diese Datei liegt nicht beim Dienst.');
  return new Bytes(datei.inhalt, true);
}
