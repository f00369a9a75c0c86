/**
 * The law of what goes between two accounts, beside those of the synchronisation:
 *
 * - A record is its store and its identifier, always together. What hangs on it names both: an entry
 *   of a history by the kind of its object, all others by the only store that they can hang on.
 * - A record from another person is written, read or deleted only as the very thing that it is, and
 *   only when it came through this lending.
 * - An identifier that its receiver uses anywhere else is refused.
 */
import { OBJEKTTYPEN, type Objekttyp, tabelleVon } from '../../kern/regeln/verlauf.ts';
import { alsText } from '../../kern/regeln/werte.ts';

/** A store and an identifier in it. */
export type Ding = `${string}/${string}`;

const ANHANG: Readonly<Record<string, readonly [tabelle: string, feld: string]>> = {
  komponenteneintraege: ['komponenten', 'komponenteId'],
  zaehlerstaende: ['zaehler', 'zaehlerId'],
  durchfuehrungen: ['fristen', 'fristId'],
  dateien: ['dokumente', 'dokumentId'],
};

export function ding(tabelle: string, id: unknown): Ding {
  return `${tabelle}/${alsText(id)}`;
}

/** What a record hangs on. */
export function traegerVon(tabelle: string, satz: Readonly<Record<string, unknown>>): Ding | null {
  if (tabelle === 'verlaeufe') {
    const typ = satz['objektTyp'] as Objekttyp;
    return OBJEKTTYPEN.includes(typ) ? ding(tabelleVon(typ), satz['objektId']) : null;
  }
  const [dort, feld] = ANHANG[tabelle] ?? [];
  return dort && feld ? ding(dort, satz[feld]) : null;
}
