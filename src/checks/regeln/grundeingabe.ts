/*
 * Gathers what the basic check needs from the stored data of a vehicle. `grundeingabeAus` puts
 * together the details for the request, the entries to compare the answer with, and the home
 * country, which it passes on as it came. `kandidatenAus` then draws from those entries the names
 * that the user can equate with a point.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import { alsText, type Werte } from '../../kern/regeln/werte.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import type { Ausruestungsteil } from '../../orte/regeln/orte/index.ts';
import { type Fahrzeugbestand, fahrzeugangaben } from './eingabe.ts';
import type { Papier, Punktart } from './grundcheck/index.ts';
import type { Fahrzeugangaben } from './reisecheck/index.ts';

/** The country in which a vehicle is at home, and how it is known, or why it is not. */
export interface Heimatland {
  readonly land: string | null;
  readonly ortName: string | null;
  readonly standortName: string | null;
  readonly herkunft: 'gebiet' | 'ort' | null;
  readonly grund: string | null;
}

/** All that the check of a vehicle at home needs, still with names. */
export interface Grundeingabe {
  readonly fahrzeug: Fahrzeugangaben & {
    readonly id: string;
    readonly name: string;
    readonly abgegeben: boolean;
    readonly artId: string;
    readonly werte: Werte;
  };
  /** What is compared with the answer. */
  readonly vergleich: {
    readonly komponenten: readonly Ausruestungsteil[];
    readonly nachweise: readonly Papier[];
    /**
     * Kept as entered; the comparison turns it into a number and treats an unusable value as
     * unknown.
     */
    readonly plaetze: unknown;
  };
  readonly heimat: Heimatland;
}

export function grundeingabeAus(bestand: Fahrzeugbestand, heimat: Heimatland): Grundeingabe | null {
  const { stand } = bestand;
  // A vehicle without a current state has nothing to check, so there is no input at all instead of
  // an empty one.
  if (!stand) return null;
  const { id, art, abgabe } = stand.fahrzeug;
  const { werte } = stand.aktuell;
  const angaben = fahrzeugangaben(bestand);
  // `angaben` is spread first, so the members named after it win where both have the same one.
  // Removed components are left out by `eingebaute`, and a proof counts as scanned as soon as it
  // has a file name.
  return {
    fahrzeug: {
      ...angaben,
      id,
      name: nameVon(stand),
      abgegeben: Boolean(abgabe),
      artId: art,
      welt: Fahrzeugarten.artSicher(art).welt,
      werte,
    },
    vergleich: {
      komponenten: Komponenten.eingebaute(bestand.komponenten).map((komponente) => ({
        name: nameVon(komponente),
        anzahl: komponente.aktuell.werte['anzahl'],
        geprueft: komponente.aktuell.werte['eignungGeprueft'],
      })),
      nachweise: bestand.nachweise.map((nachweis) => ({
        artName: nameVon(nachweis.art),
        gescannt: Boolean(nachweis.aktuell.werte['dateiName']),
        abgelaufen: nachweis.status.status === 'abgelaufen',
      })),
      plaetze: werte['plaetze'] ?? null,
    },
    heimat,
  };
}

/** The user's own names that a point can be the same as. */
export function kandidatenAus({ vergleich }: Grundeingabe): Readonly<Record<Punktart, string[]>> {
  return {
    ausruestung: namen(vergleich.komponenten.map(({ name }) => name)),
    papier: namen(vergleich.nachweise.map(({ artName }) => artName)),
  };
}

function namen(liste: readonly string[]): string[] {
  // Names are cleaned before the set is made, so two that differ just in outer spaces become one.
  // The sort works on a new array and leaves the stored list alone.
  return [...new Set(liste.map(alsText).filter(Boolean))].sort(vergleicheNamen);
}
