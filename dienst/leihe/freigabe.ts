// A share is the only way from one account to another's data, and this file the only door to it.
import { istLeihtag, NICHT_IM_VERLEIH } from '../../src/freigaben/regeln/leihzeit.ts';
import { Bestand } from '../bestand.ts';
import type { Datenbank } from '../datenbank.ts';
import { Absage, fehlt, type Ruf, type Umgebung } from '../ruf.ts';
import { endeVon, tageUm } from './tage.ts';

export interface Freigabe {
  readonly id: string;
  readonly vorgang: string;
  readonly code: string;
  readonly besitzer: string;
  readonly fahrzeugId: string;
  readonly email: string;
  readonly gast: string | null;
  readonly gastName: string | null;
  readonly planAb: string | null;
  readonly ab: string;
  readonly bis: string;
  readonly rechte: 'lesen' | 'mitnutzen';
  /** A list as JSON. */
  readonly ausnahmen: string;
  readonly fixAnteil: number;
  /** The instant; older ones have only the day. */
  readonly widerrufenAm: string | null;
}

export type Status = 'eingeladen' | 'wartet' | 'planung' | 'aktiv' | 'abgelaufen' | 'widerrufen';

/** Entries made under way without a network still arrive after the lending. */
const NACHZUEGLER_MS = 30 * 86_400_000;

export function status(umgebung: Umgebung, freigabe: Freigabe): Status {
  const gedacht = statusOhneAbgabe(umgebung, freigabe);
  const vorbei = ['widerrufen', 'abgelaufen'].includes(gedacht);
  return !vorbei && istAbgegeben(umgebung.db, freigabe) ? 'abgelaufen' : gedacht;
}

/** Of a vehicle that the owner still has. */
export function statusOhneAbgabe({ jetzt }: Umgebung, freigabe: Freigabe): Status {
  const { widerrufenAm, bis, gast, planAb, ab } = freigabe;
  if (widerrufenAm) return 'widerrufen';
  if (jetzt() > endeVon(bis)) return 'abgelaufen';
  if (!gast) return 'eingeladen';
  const [, heute] = tageUm(jetzt());
  if (heute < (planAb ?? ab)) return 'wartet';
  return heute < ab ? 'planung' : 'aktiv';
}

/** Whoever has sold a vehicle shows it to nobody any more, until he sets it active again. */
export function istAbgegeben(
  db: Datenbank,
  { besitzer, fahrzeugId }: Pick<Freigabe, 'besitzer' | 'fahrzeugId'>,
): boolean {
  return new Bestand(db, besitzer).sagt('fahrzeuge', fahrzeugId, 'abgabe');
}

/** A share that the caller has given. */
export function gegebene({ db, konto }: Ruf, id: string): Freigabe {
  const sql = 'SELECT * FROM freigaben WHERE id = ? AND besitzer = ?';
  const freigabe = db.eine<Freigabe>(sql, id, konto.id);
  if (!freigabe) throw unbekannt();
  return freigabe;
}

/** A share that lets the caller read today. */
export function lesbare(ruf: Ruf, id: string): Freigabe {
  const freigabe = erhaltene(ruf, id);
  if (!gibtEinblick(ruf, freigabe)) throw vorbei();
  return freigabe;
}

/** A share that lets the caller enter something in the vehicle today. */
export function nutzbare(ruf: Ruf, id: string): Freigabe {
  const freigabe = erhaltene(ruf, id);
  if (status(ruf, freigabe) !== 'aktiv') throw vorbei();
  return mitRecht(freigabe);
}

/** A share for which the caller may still send what he entered while it ran. */
export function nachzureichende(ruf: Ruf, id: string): Freigabe {
  const freigabe = mitRecht(erhaltene(ruf, id));
  if (offeneLeihen(ruf, freigabe).length === 0) throw vorbei();
  return freigabe;
}

/**
 * Refuses what the borrower has not made while he had the vehicle, in this lending or in an earlier one.
 * `tag` is the day that it was where it was made, as far as the device tells.
 */
export function ausDerLeiheSein(
  ruf: Ruf,
  freigabe: Freigabe,
  gemachtAm: unknown,
  tag?: unknown,
): void {
  if (!istAusDerLeihe(ruf, freigabe, gemachtAm, tag)) {
    throw new Absage(400, NICHT_IM_VERLEIH, 'erstelltAm');
  }
}

/** No clock is believed that says it was made later than now. */
export function istAusDerLeihe(
  ruf: Ruf,
  freigabe: Freigabe,
  gemachtAm: unknown,
  tag?: unknown,
): boolean {
  const um = Math.min(
    typeof gemachtAm === 'string' ? Date.parse(gemachtAm) : Number.NaN,
    ruf.jetzt(),
  );
  if (Number.isNaN(um)) throw fehlt('erstelltAm');
  const [von, bis] = tageUm(um);
  const genau = typeof tag === 'string' && tag >= von && tag <= bis ? tag : null;
  return offeneLeihen(ruf, freigabe).some(
    (leihe) => um <= endeUm(leihe) && istLeihtag(leihe, genau ?? von, genau ?? bis),
  );
}

export function gibtEinblick(umgebung: Umgebung, freigabe: Freigabe): boolean {
  return ['planung', 'aktiv'].includes(status(umgebung, freigabe));
}

export function ausgenommene({ ausnahmen }: Freigabe): string[] {
  return JSON.parse(ausnahmen);
}

/** Ends it before its time. One that is over stays as it is. */
export function widerrufen({ db, jetzt }: Umgebung, id: string): void {
  db.tun(
    'UPDATE freigaben SET widerrufenAm = ? WHERE id = ? AND widerrufenAm IS NULL AND bis >= ?',
    ...[new Date(jetzt()).toISOString(), id, tageUm(jetzt())[0]],
  );
}

export function unbekannt(): Absage {
  return new Absage(400, 'Diese Freigabe gibt es nicht.', 'freigabe');
}

/** The lendings of this vehicle to the same person of which something may still arrive. */
function offeneLeihen({ db, jetzt }: Ruf, { gast, besitzer, fahrzeugId }: Freigabe): Freigabe[] {
  const [, heute] = tageUm(jetzt());
  return db
    .alle<Freigabe>(
      `SELECT * FROM freigaben
       WHERE gast = ? AND besitzer = ? AND fahrzeugId = ? AND rechte = 'mitnutzen'
       AND ab <= ? AND bis >= ?`,
      ...[gast, besitzer, fahrzeugId, heute, tageUm(jetzt() - NACHZUEGLER_MS)[0]],
    )
    .filter((leihe) => jetzt() <= endeUm(leihe) + NACHZUEGLER_MS);
}

/** Its last instant, also of one that was ended before its time. */
export function endeUm({ bis, widerrufenAm }: Freigabe): number {
  const widerruf = widerrufenAm?.includes('T')
    ? Date.parse(widerrufenAm)
    : endeVon(widerrufenAm ?? bis);
  return Math.min(widerruf, endeVon(bis));
}

function erhaltene({ db, konto }: Ruf, id: string): Freigabe {
  const sql = 'SELECT * FROM freigaben WHERE id = ? AND gast = ?';
  const freigabe = db.eine<Freigabe>(sql, id, konto.id);
  if (!freigabe) throw vorbei();
  return freigabe;
}

function mitRecht(freigabe: Freigabe): Freigabe {
  if (freigabe.rechte === 'mitnutzen') return freigabe;
  throw new Absage(403, 'Diese Freigabe ist nur zum Lesen.');
}

function vorbei(): Absage {
  return new Absage(403, 'Diese Freigabe gilt nicht (mehr).');
}
