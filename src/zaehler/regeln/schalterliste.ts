/*
 * Turns the stock of components, counters and runs of a vehicle into one entry per switch.
 * `laufListe` decides which components get one and hands each its own runs; `schaltereintrag` then
 * finds the open run, picks the counter to show and adds the latest finished runs. Nothing is
 * stored here: whether something runs follows solely from a run without a `stopp`.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { gemerkt } from '../../kern/regeln/gemerkt.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import {
  ausgebautBis,
  type KomponenteMitEintraegen,
  type Komponentenstand,
} from '../../komponenten/regeln/komponente.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import { zaehlerInGebrauch } from './gebrauch.ts';
import { istBeendet, type Lauf, laeufeVon } from './lauf.ts';
import type { LetzterLauf, Schaltereintrag } from './schaltereintrag.ts';
import { type Bordnetz, versorgungText, versorgungWahlNoetig } from './versorgungswahl.ts';
import type { Zaehlereintrag } from './zaehler.ts';

/**
 * Open runs don't count towards this: with one open and seven finished, the entry lists the five
 * newest finished ones.
 */
const LETZTE_LAEUFE = 5;

/** All that the switches and the operating hours of one vehicle are computed from. */
export interface Laufbestand extends Bordnetz {
  readonly komponenten: readonly KomponenteMitEintraegen[];
  readonly zaehler: readonly Zaehlereintrag[];
  readonly laeufe: readonly Lauf[];
}

/**
 * The switches of a vehicle. Whatever has become of a component, it keeps its switch while it runs:
 * nothing else could end the run.
 */
export function laufListe(bestand: Laufbestand, heute: string): Schaltereintrag[] {
  const verdeckte = Komponenten.verdecktIds(bestand.komponenten);
  return Komponenten.sortiert(bestand.komponenten).flatMap((stand) => {
    const { komponente, aktuell } = stand;
    const laeufe = laeufeVon(bestand.laeufe, komponente.id);
    const schaltbar =
      Komponenten.kannLaufen(komponente, aktuell.werte) &&
      !ausgebautBis(stand, heute) &&
      !verdeckte.has(komponente.id);
    // `every` is true for an empty list, so a component that never ran depends on `schaltbar`
    // alone.
    return schaltbar || !laeufe.every(istBeendet) ? schaltereintrag(stand, laeufe, bestand) : [];
  });
}

/**
 * Sorts a copy, so the stock keeps its order. Runs whose starts compare as equal end up with the
 * later one of the list first.
 */
const neuesteZuerst = gemerkt((laeufe: readonly Lauf[]): readonly Lauf[] =>
  laeufe.toSorted((a, b) => vergleicheTexte(a.start, b.start)).reverse(),
);

function schaltereintrag(
  stand: Komponentenstand,
  eigene: readonly Lauf[],
  bestand: Laufbestand,
): Schaltereintrag {
  const { komponente, aktuell } = stand;
  const laeufe = neuesteZuerst(eigene);
  // The list is newest first, so of several open runs the one started last is shown.
  const offen = laeufe.find((lauf) => !lauf.stopp);
  // An open run shows the counter it was started with, even if another is in use by now. Without
  // an open run no id matches, and the counter in use is taken.
  const zaehler =
    bestand.zaehler.find((einer) => einer.zaehler.id === offen?.zaehlerId) ??
    zaehlerInGebrauch(bestand.zaehler, { art: 'stunden', komponenteId: komponente.id });
  // While a run is open, `letzteLaeufe` gets no counters, which leaves no earlier run correctable.
  return {
    komponenteId: komponente.id,
    name: nameVon(stand),
    kurzname: alsText(aktuell.werte['kurzname']) || null,
    kurz: Komponenten.kurzAnzeige(aktuell.werte),
    istMotor: Komponenten.istMotor(komponente),
    laeuft: !!offen,
    seit: offen?.start ?? null,
    laufId: offen?.id ?? null,
    versorgungWahl: !offen && versorgungWahlNoetig(stand, bestand),
    laeuftMit: versorgungText(offen?.versorgungName, offen?.stromQuelle),
    frageEreignisId: offen?.frage?.ereignisId ?? null,
    frageStufe: offen?.frage?.stufe ?? null,
    zaehler: zaehler && { id: zaehler.zaehler.id, stand: zaehler.stand, einheit: zaehler.einheit },
    laeufe: letzteLaeufe(laeufe, offen ? [] : bestand.zaehler),
  };
}

/** The last run can be corrected as long as its reading is the newest of its counter. */
function letzteLaeufe(laeufe: readonly Lauf[], zaehler: readonly Zaehlereintrag[]): LetzterLauf[] {
  // Filtering comes before the cut and before the index, so `i === 0` means the newest finished
  // run.
  return laeufe
    .filter(istBeendet)
    .slice(0, LETZTE_LAEUFE)
    .map(({ id, start, stopp, stunden, standNachher, korrekturen, standId }, i) => ({
      id,
      start,
      stopp,
      stunden,
      standNachher,
      korrigiert: !!korrekturen?.length,
      korrigierbar:
        i === 0 &&
        !!standId &&
        zaehler.some((einer) => einer.standId === standId || einer.standLaufId === id),
    }));
}
