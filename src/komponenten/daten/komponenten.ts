/*
 * Reads the components of a vehicle with their histories and places one of them in its tree.
 * komponentenListe is the base: it joins components and entries from the store, and the loading of
 * one component, the supply chain and the check of short names all start from its result. Rules
 * about order, tree and validity come from the modules under regeln; this code fetches the data
 * and hands it to them.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { hatWerte, nachNr } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte, Werte } from '../../kern/regeln/werte.ts';
import {
  findeKomponente,
  type KomponenteGeladen,
  type KomponenteMitEintraegen,
  type Komponentenstand,
} from '../regeln/komponente.ts';
import * as Komponenten from '../regeln/komponenten/index.ts';
import { kurznameMeldung, pruefeKomponente } from '../regeln/pruefung.ts';
import { komponentenVerlauf } from '../regeln/verlauf.ts';
import * as Versorgung from '../regeln/versorgung/index.ts';

/** The vehicle list and the vehicle itself are the first two shells. */
const SCHALE_DER_HAUPTKOMPONENTEN = 3;

/** Reads and checks components. */
const komponentenDaten = abschnitt({
  /** All components of a vehicle, of every depth, oldest first, hidden and removed ones too. */
  async komponentenListe(fahrzeugId: string): Promise<KomponenteMitEintraegen[]> {
    const komponenten = await this.speicher.gehalten('komponenten', [fahrzeugId]);
    komponenten.sort((a, b) => vergleicheTexte(a.erstelltAm, b.erstelltAm));
    const ids = komponenten.map(({ id }) => id);
    // Entries without values are dropped before grouping, so they can become neither the current
    // entry nor part of the history.
    const jeKomponente = gruppiere(
      (await this.speicher.gehalten('komponenteneintraege', ids)).filter(hatWerte),
      ({ komponenteId }) => komponenteId,
    );
    const liste = komponenten.flatMap((komponente) => {
      const eintraege = (jeKomponente.get(komponente.id) ?? []).sort(nachNr);
      // After sorting by number the last entry is the current one. A component left without
      // entries is skipped, so `aktuell` is set for each element of the list.
      const aktuell = eintraege.at(-1);
      return aktuell ? [{ komponente, eintraege, aktuell }] : [];
    });
    return [...Komponenten.amFahrzeug(liste)];
  },

  sortiereKomponenten<K extends Komponentenstand>(liste: readonly K[]): K[] {
    return Komponenten.sortiert(liste);
  },

  async komponenteLaden(id: string): Promise<KomponenteGeladen | null> {
    const basis = await this.speicher.holen('komponenten', id);
    if (!basis) return null;
    // One component needs the vehicle's whole list, because its path, its children and its history
    // are worked out from the others.
    const [alle, fz] = await Promise.all([
      this.komponentenListe(basis.fahrzeugId),
      this.fahrzeugLaden(basis.fahrzeugId),
    ]);
    const eigene = findeKomponente(alle, id);
    // The record may exist and still be missing from the list, for instance when it has no entry
    // with values. Callers get null then, as for an unknown id.
    if (!eigene || !fz) return null;
    // The path ends with the component itself, which is cut off so that only those above it
    // remain. A main component thus has an empty path and depth 3, a part directly below it depth
    // 4.
    const weg = Komponenten.wege(alle)(id).slice(0, -1);
    // Used twice: for the children of this component and for counting the children of each child.
    const kinder = Komponenten.kinderJeKomponente(alle);
    return {
      komponente: eigene.komponente,
      aktuell: eigene.aktuell,
      verlauf: komponentenVerlauf(eigene.eintraege, alle),
      weg,
      kinder: Komponenten.sortiert(kinder.get(id) ?? []).map(({ komponente, aktuell }) => ({
        komponente,
        aktuell,
        anzahlKinder: kinder.get(komponente.id)?.length ?? 0,
      })),
      fahrzeug: fz.fahrzeug,
      fahrzeugAktuell: fz.aktuell,
      tiefe: SCHALE_DER_HAUPTKOMPONENTEN + weg.length,
      alle,
    };
  },

  async versorgungKette(fahrzeugId: string): Promise<Versorgung.Kette> {
    return Versorgung.kette(await this.komponentenListe(fahrzeugId));
  },

  pruefenKomponente(roh: Rohwerte | null | undefined): Pruefung {
    return pruefeKomponente(roh, this.jahrVon());
  },

  async kurznameKollision(
    fahrzeugId: string,
    eigeneId: string | null,
    werte: Werte,
  ): Promise<Meldungen | null> {
    // Compares against the vehicle's components as stored now; `eigeneId` names the component
    // being edited and is null when there is none yet.
    return kurznameMeldung(await this.komponentenListe(fahrzeugId), eigeneId, werte, this.heute());
  },
});

type KomponentenDaten = typeof komponentenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KomponentenDaten {}
}
