// A share is the only way from one account to another's data, and this file the only door to it.
import { Bestand } from '../bestand.ts';
import type { Datenbank } from '../datenbank.ts';
import { Absage, type Ruf, type Umgebung } from '../ruf.ts';
import { tagVon } from './tage.ts';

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
  readonly widerrufenAm: string | null;
}

export type Status = 'eingeladen' | 'wartet' | 'planung' | 'aktiv' | 'abgelaufen' | 'widerrufen';

/** Entries made under way without a network still arrive after the lending. */
const NACHZUEGLER_TAGE = 30;

export function status({ db, jetzt }: Umgebung, freigabe: Freigabe): Status {
  const { widerrufenAm, bis, gast, planAb, ab } = freigabe;
  const heute = tagVon(jetzt());
  if (widerrufenAm) return 'widerrufen';
  if (heute > bis || istAbgegeben(db, freigabe)) return 'abgelaufen';
  if (!gast) return 'eingeladen';
  if (heute < (planAb ?? ab)) return 'wartet';
  return heute < ab ? 'planung' : 'aktiv';
}

/** Whoever has sold a vehicle shows it to nobody any more, until he sets it active again. */
export function istAbgegeben(
  db: Datenbank,
  { besitzer, fahrzeugId }: Pick<Freigabe, 'besitzer' | 'fahrzeugId'>,
): boolean {
  return Boolean(new Bestand(db, besitzer).holen('fahrzeuge', fahrzeugId)?.['abgabe']);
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
  const freigabe = erhaltene(ruf, id);
  const { ab, bis, widerrufenAm } = freigabe;
  const ende = widerrufenAm && widerrufenAm < bis ? widerrufenAm : bis;
  const heute = tagVon(ruf.jetzt());
  if (heute < ab || heute > tagVon(Date.parse(ende) + NACHZUEGLER_TAGE * 86_400_000)) {
    throw vorbei();
  }
  return mitRecht(freigabe);
}

export function gibtEinblick(umgebung: Umgebung, freigabe: Freigabe): boolean {
  return ['planung', 'aktiv'].includes(status(umgebung, freigabe));
}

export function ausgenommene({ ausnahmen }: Freigabe): string[] {
  return JSON.parse(ausnahmen);
}

/** Ends it before its time. One that is over stays as it is. */
export function widerrufen({ db, jetzt }: Umgebung, id: string): void {
  const heute = tagVon(jetzt());
  db.tun(
    'UPDATE freigaben SET widerrufenAm = ? WHERE id = ? AND widerrufenAm IS NULL AND bis >= ?',
    heute,
    id,
    heute,
  );
}

export function unbekannt(): Absage {
  return new Absage(400, 'Diese Freigabe gibt es nicht.', 'freigabe');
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
