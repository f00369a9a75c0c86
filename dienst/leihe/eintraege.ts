// What a borrower brought into the owner's records through one share.
import { alsTafel } from '../../src/kern/regeln/werte.ts';
import type { Bestand, Satz } from '../bestand.ts';
import type { Datenbank } from '../datenbank.ts';
import type { Tafel, Umgebung } from '../ruf.ts';
import { schrittweise } from '../runden.ts';
import type { Freigabe } from './freigabe.ts';

/** The record that an entry became or belongs to. */
export interface Ziel {
  readonly tabelle: string;
  readonly id: string;
}

export interface Erledigt {
  readonly ziel: Ziel;
  readonly antwort?: Tafel;
}

/**
 * Does a thing once and answers the same when it is said again: an answer can be lost, and each device
 * of a borrower sends. What is refused leaves no trace.
 */
export function einmal(
  { db, jetzt }: Umgebung,
  freigabe: Freigabe,
  schluessel: string,
  arbeit: () => Erledigt,
): Tafel {
  // The answer may have been to an earlier lending of the vehicle to the same person.
  const gemerkt = db.eine<{ antwort: string }>(
    `SELECT antwort FROM freigaben JOIN leiheintraege ON freigabe = freigaben.id
     WHERE gast = ? AND besitzer = ? AND fahrzeugId = ? AND schluessel = ?`,
    ...[freigabe.gast, freigabe.besitzer, freigabe.fahrzeugId, schluessel],
  );
  if (gemerkt) return JSON.parse(gemerkt.antwort);
  return db.alsTeil(() => {
    const { ziel, antwort = {} } = arbeit();
    db.tun(
      'INSERT INTO leiheintraege VALUES (?, ?, ?, ?, ?, ?)',
      ...[freigabe.id, schluessel, ziel.tabelle, ziel.id, JSON.stringify(antwort), jetzt()],
    );
    return antwort;
  });
}

export function kamDurch(db: Datenbank, freigabe: Freigabe, { tabelle, id }: Ziel): boolean {
  const sql = 'SELECT 1 FROM leiheintraege WHERE freigabe = ? AND tabelle = ? AND id = ?';
  return !!db.eine(sql, freigabe.id, tabelle, id);
}

/** Also through an earlier lending of the vehicle: what is entered on such a record goes on with it. */
export function kamVomGast(db: Datenbank, freigabe: Freigabe, { tabelle, id }: Ziel): boolean {
  return !!db.eine(
    `SELECT 1 FROM freigaben JOIN leiheintraege ON freigabe = freigaben.id
     WHERE gast = ? AND besitzer = ? AND fahrzeugId = ? AND tabelle = ? AND leiheintraege.id = ?`,
    ...[freigabe.gast, freigabe.besitzer, freigabe.fahrzeugId, tabelle, id],
  );
}

/** The borrower's list of what he entered, as the owner's records have it now; the latest first. */
export function eigeneEintraege(
  db: Datenbank,
  bestand: Bestand,
  freigabe: Freigabe,
): Iterable<Tafel | null> {
  const ziele = db.alle<Ziel>(
    `SELECT tabelle, id FROM leiheintraege WHERE freigabe = ?
     AND tabelle IN ('zaehlerstaende', 'kosten', 'vorgaenge')
     GROUP BY tabelle, id ORDER BY min(rowid) DESC`,
    freigabe.id,
  );
  return schrittweise(ziele, (ziel) => eigenerEintrag(bestand, ziel));
}

function* eigenerEintrag(bestand: Bestand, { tabelle, id }: Ziel): Generator<null, Tafel | null> {
  const satz = bestand.holen(tabelle, id);
  if (!satz) return null;
  if (tabelle === 'zaehlerstaende') {
    const zaehler = bestand.holen('zaehler', String(satz['zaehlerId']));
    const art = zaehler?.['art'] === 'stunden' ? 'stunden' : 'kilometer';
    return { art, datum: satz['datum'], wert: satz['wert'] };
  }
  const werte = bestand.werte(tabelle === 'vorgaenge' ? 'vorgang' : 'kosten', id);
  const titel = werte['bezeichnung'];
  if (tabelle === 'vorgaenge') {
    const { gemeldetAm: datum, status, auswirkung } = werte;
    const art = werte['art'] === 'arbeit' ? 'arbeit' : 'stoerung';
    return { art, datum, titel, status, auswirkung };
  }
  const { datum, betrag } = werte;
  return { art: 'kosten', datum, titel, betrag, ...(yield* ausgeblendetVon(bestand, id)) };
}

/** Both sides can hide a cost: who made the first of the entries since which it is hidden, did it. */
function* ausgeblendetVon(bestand: Bestand, id: string): Generator<null, Tafel> {
  let seit: Satz | null = null;
  for (const stand of bestand.verlauf('kosten', id)) {
    if (alsTafel(stand['werte'])['ausgeblendet'] !== 'ja') break;
    seit = stand;
    yield null;
  }
  return {
    ausgeblendet: Boolean(seit && !seit['gast']),
    selbstAusgeblendet: Boolean(seit?.['gast']),
  };
}
