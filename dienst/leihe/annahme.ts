// What a borrower sends becomes records of the owner. Nothing that he names is trusted: each part,
// deadline and case must belong to the lent vehicle, and no identifier may be one that the owner uses.
import { kannKennungSein } from '../../src/kern/regeln/kennung.ts';
import { alsText } from '../../src/kern/regeln/werte.ts';
import type { Bestand, Satz } from '../bestand.ts';
import { Absage, fehlt, type Tafel } from '../ruf.ts';
import type { Ziel } from './eintraege.ts';

export interface Annahme {
  readonly bestand: Bestand;
  readonly fahrzeugId: string;
  readonly gast: { readonly name: string };
  readonly jetzt: string;
  /** The latest date that it is anywhere: the borrower may be there. */
  readonly heute: string;
  /** Whether a record came through this very share. */
  readonly kamDurch: (ziel: Ziel) => boolean;
  /** Or through an earlier share of the vehicle to the same person. */
  readonly kamVomGast: (ziel: Ziel) => boolean;
}

/** Never under an identifier that the owner uses or used, for whatever. */
export function anlegen({ bestand, gast }: Annahme, { tabelle, id }: Ziel, angaben: Tafel): void {
  if (!kannKennungSein(id) || bestand.kenntKennung(id)) throw fehlt('id');
  bestand.schreiben(tabelle, { ...angaben, id, gast });
}

export function vomFahrzeug(a: Annahme, tabelle: string, id: string): Satz {
  const satz = vorhanden(a, tabelle, id);
  if (satz) return satz;
  throw a.bestand.kennt(tabelle, id) ? fehlt(tabelle) : new NochNichtDa(tabelle);
}

export function vorhanden({ bestand, fahrzeugId }: Annahme, tabelle: string, id: string) {
  const satz = bestand.holen(tabelle, id);
  return satz?.['fahrzeugId'] === fahrzeugId ? satz : null;
}

/** What concerns a part that the owner has deleted meanwhile concerns the vehicle. */
export function teilOderNull(a: Annahme, roh: unknown): string | null {
  const id = alsText(roh);
  const geloescht = a.bestand.kennt('komponenten', id) && !a.bestand.holen('komponenten', id);
  return id && !geloescht ? vomFahrzeug(a, 'komponenten', id).id : null;
}

/**
 * Names a record that has never been here. The owner may have emptied the service, and his device
 * sends all anew: till then the entry waits with the borrower.
 */
export class NochNichtDa extends Absage {
  constructor(tabelle: string) {
    super(400, 'Dazu fehlt beim Dienst noch etwas. Bitte später noch einmal.', tabelle);
  }
}

/** When something was made, and never later than now: a borrower's clock may be wrong. */
export function zeitpunkt({ jetzt }: Annahme, eintrag: Tafel, name: string): string {
  const wert = eintrag[name];
  const ms = typeof wert === 'string' ? Date.parse(wert) : Number.NaN;
  if (Number.isNaN(ms)) throw fehlt(name);
  return new Date(Math.min(ms, Date.parse(jetzt))).toISOString();
}

/** The devices put entries in order by their time, so no two of an object may share it. */
export function danach(bisher: Tafel | null, um: string): string {
  const zuletzt = Date.parse(alsText(bisher?.['erstelltAm'])) || 0;
  return new Date(Math.max(Date.parse(um), zuletzt + 1)).toISOString();
}
