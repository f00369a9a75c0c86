import { gruppiere } from '../../../kern/regeln/listen.ts';
import { type Anforderung, anforderungenVon, type Ergebnis } from './ergebnis.ts';
import { type Gesamt, KATEGORIEN, rang, STATUS, type Status } from './vokabular.ts';

export interface Auswertung {
  readonly gesamt: Gesamt;
  readonly zaehl: Readonly<Record<Status, number>>;
  /** How many are missing, or to be checked, among what is mandatory or important. */
  readonly wichtigFehlt: number;
  readonly wichtigPruefen: number;
}

/** What is only recommended never changes the verdict; an incomplete research is never plainly good. */
export function auswerten(ergebnis: Partial<Ergebnis>): Auswertung {
  const anforderungen = anforderungenVon(ergebnis);
  const zaehlen = (liste: readonly Anforderung[]) => {
    const jeStatus = gruppiere(liste, ({ status }) => status);
    const paare = STATUS.map((status) => [status, jeStatus.get(status)?.length ?? 0]);
    return Object.fromEntries(paare) as Record<Status, number>;
  };
  const wichtige = zaehlen(
    anforderungen.filter(({ kategorie }) => kategorie === 'Pflicht' || kategorie === 'Wichtig'),
  );
  const { Fehlt: wichtigFehlt, Prüfen: wichtigPruefen } = wichtige;
  const offen = wichtigPruefen > 0 || ergebnis.recherche !== 'vollständig';
  return {
    gesamt: wichtigFehlt > 0 ? 'fehlt' : offen ? 'pruefen' : 'ok',
    zaehl: zaehlen(anforderungen),
    wichtigFehlt,
    wichtigPruefen,
  };
}

/** The most binding first, and among those what is missing. */
export function sortiert(ergebnis: Partial<Ergebnis>): Anforderung[] {
  return anforderungenVon(ergebnis).sort(
    (a, b) =>
      rang(KATEGORIEN, a.kategorie) - rang(KATEGORIEN, b.kategorie) ||
      rang(STATUS, a.status) - rang(STATUS, b.status),
  );
}

/** The name behind a key of the request; one that this device does not know stands for itself. */
export function subjektName(namen: Readonly<Record<string, string>>, key: string): string {
  return (Object.hasOwn(namen, key) && namen[key]) || (key === 'trip' ? 'Reise' : key);
}
