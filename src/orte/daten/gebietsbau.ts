/*
 * Decides for chains, rivers and places whether an existing area is used, changed or made new.
 * Keys are the lasting identity, and names serve to adopt hand-made areas and to find renamed
 * rivers. The methods return ids together with the records to be stored, so a caller can refer to
 * an area before it exists in the storage.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { textOderNull, type Werte } from '../../kern/regeln/werte.ts';
import * as Gebiete from '../regeln/gebiete/index.ts';
import { type Gebietstand, standVon } from '../regeln/saetze.ts';
import { folgesatz, neueSaetze } from './schreiben.ts';

export interface Kettenbilanz {
  /** From the top down. */
  readonly ids: string[];
  /**
   * Areas found by their key are counted neither here nor in `uebernommen`, so the two may add up
   * to less than `ids`.
   */
  readonly neu: number;
  readonly uebernommen: number;
}

export interface GebauteKette extends Kettenbilanz {
  /**
   * The lowest area of the chain, or null if the chain was empty.
   */
  readonly blatt: string | null;
  readonly speichern: Schreibeintrag[];
}

/**
 * `Id` can include null for the case that a place has no area of its own and none was asked for.
 */
export interface GebautesGebiet<Id = string> {
  readonly id: Id;
  readonly neu: boolean;
  readonly speichern: Schreibeintrag[];
}

/**
 * Builds the records of areas and writes nothing: the caller stores them with its own, all or none,
 * and has read the list inside `inOrtsfolge`.
 */
const gebietsbauDaten = abschnitt({
  /** An area made by hand joins the chain that meets its name, and keeps its rules. */
  gebietKetteBauen(
    liste: readonly Gebietstand[],
    kette: readonly Gebiete.Kettenglied[],
    jetzt: string,
  ): GebauteKette {
    const bau = { ids: [] as string[], neu: 0, uebernommen: 0, speichern: [] as Schreibeintrag[] };
    let schluessel = '';
    for (const { ebene, name, code } of kette) {
      // Each key builds on the one before, so the order from the top down is needed, and equal
      // names under different parents stay apart.
      schluessel = Gebiete.schluessel(schluessel, ebene, name, code);
      // The parent is the area handled just before, whether found, taken over or new.
      const lage = { ebene, elternId: bau.ids.at(-1) ?? null, schluessel };
      const bekannt = mitSchluessel(liste, schluessel);
      // Areas already in this chain are excluded. If a chain had the same name on two levels, one
      // hand-made area would otherwise become its own parent.
      const eigenes = liste.findLast((g) => istEigenes(g, name) && !bau.ids.includes(g.objekt.id));
      // The key comes before the name: a country renamed to 'Germany' is still found by `land:de`,
      // even if a hand-made area has the name.
      if (bekannt) {
        bau.ids.push(bekannt.objekt.id);
      } else if (eigenes) {
        bau.ids.push(eigenes.objekt.id);
        // Only level, parent and key are laid over the old values, so note and `herkunft` remain
        // the user's.
        bau.speichern.push(
          folgesatz(eigenes.aktuell, { ...eigenes.aktuell.werte, ...lage }, jetzt),
        );
        bau.uebernommen++;
      } else {
        const { id, speichern } = neuesGebiet(
          this,
          name,
          { ...lage, herkunft: 'ortssuche' },
          jetzt,
        );
        bau.ids.push(id);
        bau.speichern.push(...speichern);
        bau.neu++;
      }
    }
    return { ...bau, blatt: bau.ids.at(-1) ?? null };
  },

  /** The form offers river areas by their present names, which their keys may no longer spell. */
  revierSichern(
    liste: readonly Gebietstand[],
    landId: string,
    name: string,
    jetzt: string,
  ): GebautesGebiet {
    const landSchluessel = textOderNull(standVon(liste, landId)?.aktuell.werte['schluessel']);
    const schluessel = Gebiete.schluessel(landSchluessel, 'revier', name);
    // Present names go first, then the key. For a Rhein renamed to Oberrhein both names lead to
    // the same area: the new one by name, the old one by its key.
    const bekannt =
      Gebiete.reviere(liste, landId).find(
        (g) => Gebiete.normal(nameVon(g)) === Gebiete.normal(name),
      ) ?? mitSchluessel(liste, schluessel);
    if (bekannt) return { id: bekannt.objekt.id, neu: false, speichern: [] };
    return neuesGebiet(this, name, { ebene: 'revier', elternId: landId, schluessel }, jetzt);
  },

  /** A place's own area follows its name and country; `anlegen` makes one where there is none. */
  ortGebietAbgleichen(
    liste: readonly Gebietstand[],
    ortId: string,
    name: string,
    landId: string | null,
    jetzt: string,
    anlegen = false,
  ): GebautesGebiet<string | null> {
    const gebiet = Gebiete.ortGebiet(liste, ortId);
    if (!gebiet) {
      // The key holds the id of the place, not its name, so it outlasts a renaming.
      const lage = { ebene: 'ort', elternId: landId || null, schluessel: `ort:${ortId}`, ortId };
      return anlegen
        ? neuesGebiet(this, name, lage, jetzt)
        : { id: null, neu: false, speichern: [] };
    }
    const { werte } = gebiet.aktuell;
    const bisher = textOderNull(werte['elternId']);
    // An empty name or a missing country keeps what the area had; it never loses its parent here.
    const neu = { bezeichnung: name || nameVon(gebiet), elternId: landId || bisher };
    const gleich = neu.bezeichnung === nameVon(gebiet) && neu.elternId === bisher;
    // Nothing is written when both are equal, so saving a place without such a change adds no
    // entry to the area.
    const speichern = gleich ? [] : [folgesatz(gebiet.aktuell, { ...werte, ...neu }, jetzt)];
    return { id: gebiet.objekt.id, neu: false, speichern };
  },
});

type GebietsbauDaten = typeof gebietsbauDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GebietsbauDaten {}
}

function neuesGebiet(tuer: Daten, bezeichnung: string, lage: Werte, jetzt: string): GebautesGebiet {
  // `lage` comes last and may replace the defaults, as the chain does with `herkunft`.
  const werte = { bezeichnung, notiz: null, ausgeblendet: 'nein', herkunft: 'eigen', ...lage };
  return { ...neueSaetze(tuer, 'gebiet', werte, jetzt), neu: true };
}

function mitSchluessel(liste: readonly Gebietstand[], schluessel: string): Gebietstand | undefined {
  // If several areas have the key, the last in the list wins.
  return liste.findLast(({ aktuell }) => aktuell.werte['schluessel'] === schluessel);
}

function istEigenes(gebiet: Gebietstand, name: string): boolean {
  const { schluessel, ebene } = gebiet.aktuell.werte;
  // An area counts as hand-made only while it has neither key nor level. Once taken over it has
  // both, and a merged one keeps its level, so neither is adopted by name again.
  return !schluessel && !ebene && nameVon(gebiet).toLowerCase() === name.toLowerCase();
}
