/*
 * Reads vehicles with their entries and offers the checks and comparisons that work on them. A
 * vehicle's values live in separate entries, so the list and the single view both join the two
 * tables, and the newest entry gives the current state. Most of the reading methods build on
 * `fahrzeugListe`, which leaves out given-away vehicles unless asked for all. The rules themselves
 * are imported; the methods here supply them with data, the data space and the year. Nothing is
 * written.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import { type Aenderung, hatWerte, neuester } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte, Werte } from '../../kern/regeln/werte.ts';
import { aktive, type Fahrzeugnamen, fahrzeugnamen, fahrzeugstaende } from '../regeln/bestand.ts';
import type { Fahrzeugeintrag, Fahrzeugstand } from '../regeln/fahrzeug.ts';
import {
  type Listenauswahl,
  listenauswahl,
  listenMeldungen,
  zusaetzlicheGlieder,
} from '../regeln/fahrzeuglisten.ts';
import { type Kennungstreffer, kennungenVon, trefferIn, trefferText } from '../regeln/kennungen.ts';
import { pruefeFahrzeug } from '../regeln/pruefung.ts';
import {
  type Fahrzeugschritt,
  fahrzeugUnterschiede,
  fahrzeugVerlauf,
  mitFahrzeugnamen,
  nenntFahrzeuge,
} from '../regeln/verlauf.ts';

export interface FahrzeugGeladen extends Fahrzeugstand {
  /** Newest entry first. */
  readonly verlauf: readonly Fahrzeugschritt[];
}

/** Reads, checks and compares vehicles. */
const fahrzeugDaten = abschnitt({
  /** The vehicles by name; with `alle` also those that are given away. */
  async fahrzeugListe(optionen: { readonly alle?: boolean } = {}): Promise<Fahrzeugstand[]> {
    const fahrzeuge = await this.speicher.alle('fahrzeuge');
    const ids = fahrzeuge.map(({ id }) => id);
    // Fetches the entries of all vehicles in one go instead of once per vehicle.
    const eintraege = await this.speicher.gehalten('eintraege', ids);
    const staende = fahrzeugstaende(this.datenraumId, fahrzeuge, eintraege);
    return optionen.alle ? staende : aktive(staende);
  },

  /** Whoever has read the names already hands them in, so that no page reads them twice. */
  async fahrzeugLaden(id: string, namen?: Fahrzeugnamen): Promise<FahrzeugGeladen | null> {
    const [fahrzeug, eintraege] = await Promise.all([
      this.speicher.holen('fahrzeuge', id),
      this.fahrzeugEintraege(id),
    ]);
    const aktuell = neuester(eintraege);
    // A vehicle whose entries hold no values has no current state and is treated like a missing
    // one.
    if (!fahrzeug || !aktuell) return null;
    const verlauf = fahrzeugVerlauf(eintraege, fahrzeug.art);
    // Names are needed only where the history mentions other vehicles. Then those handed in are
    // used, and otherwise the whole list is read, which most calls can thus avoid.
    return {
      fahrzeug,
      aktuell,
      verlauf: nenntFahrzeuge(verlauf)
        ? mitFahrzeugnamen(verlauf, namen ?? (await this.fahrzeugNamen()))
        : verlauf,
    };
  },

  // Entries without values are dropped here, so the newest one found by `fahrzeugLaden` or the
  // preview of another kind does have values.
  async fahrzeugEintraege(id: string): Promise<Fahrzeugeintrag[]> {
    return (await this.speicher.gehalten('eintraege', [id])).filter(hatWerte);
  },

  // Includes given-away vehicles, because an older history may still name them.
  async fahrzeugNamen(): Promise<Fahrzeugnamen> {
    return fahrzeugnamen(await this.fahrzeugListe({ alle: true }));
  },

  pruefen(artId: string, roh: Rohwerte | null | undefined): Pruefung {
    return pruefeFahrzeug(artId, roh, this.jahrVon());
  },

  unterschiede(artId: string, alt: Werte, neu: Werte): Aenderung[] {
    return fahrzeugUnterschiede(artId, alt, neu);
  },

  // Offers active vehicles only, in contrast to the check below, which also knows those given
  // away.
  async fahrzeugListenAuswahl(eigeneId: string | null = null): Promise<Listenauswahl> {
    return listenauswahl(await this.fahrzeugListe(), eigeneId);
  },

  async fahrzeugListenPruefen(
    artId: string,
    eigeneId: string | null,
    werte: Werte,
    vorher: Werte | null,
  ): Promise<Meldungen> {
    // Only links that were not there before are checked. An entry saved with its old links
    // unchanged therefore gives no message, even if a linked vehicle would no longer be offered,
    // and needs no reading of the list.
    const neue = zusaetzlicheGlieder(artId, werte, vorher);
    if (neue.size === 0) return {};
    return listenMeldungen(neue, eigeneId, await this.fahrzeugListe({ alle: true }));
  },

  // Searches given-away vehicles too, so an identifier that was used before is still found.
  // `ausserId` names the vehicle being edited, which would otherwise match itself. Without any
  // identifier in `werte` the list is not read.
  async kennungTreffer(werte: Werte, ausserId: string | null = null): Promise<Kennungstreffer[]> {
    if (kennungenVon(werte).length === 0) return [];
    return trefferIn(await this.fahrzeugListe({ alle: true }), werte, ausserId);
  },

  kennungTrefferText(werte: Werte, treffer: readonly Kennungstreffer[]): string {
    return trefferText(werte, treffer);
  },
});

type FahrzeugDaten = typeof fahrzeugDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends FahrzeugDaten {}
}
