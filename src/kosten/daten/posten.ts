/*
 * Reads cost posts and puts names in place of the ids they refer to. The list and the single post
 * both find out first which vehicles are concerned, have the names gathered for these, and then
 * join posts and names. The declaration at the end makes the methods part of `Daten`, which is how
 * they reach each other and the storage through `this`.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { namenVon } from '../../kern/regeln/namen.ts';
import { type Komponentenstand, listenname } from '../../komponenten/regeln/komponente.ts';
import { namenNachWert } from '../regeln/listen.ts';
import {
  type Kostennamen,
  type Kostenposten,
  kostenSortieren,
  mitNamen,
  type Posten,
  type PostenGeladen,
  type Postenstand,
  verlaufsfelder,
} from '../regeln/posten.ts';

/** Reads cost posts, with the names of what they belong to. */
const postenDaten = abschnitt({
  /** All posts of a vehicle, or without one of all, the hidden ones too; the latest first. */
  async kostenListe(
    fahrzeugId: string | null,
    komponenten?: readonly Komponentenstand[],
    nur: (posten: Postenstand) => boolean = () => true,
  ): Promise<Kostenposten[]> {
    // The whole table is read and then narrowed down in memory; `nur` can narrow it further.
    const alle = await this.mitVerlaufListe<Posten>('kosten', 'kosten');
    const eigene = alle
      .filter(({ objekt }) => !fahrzeugId || objekt.fahrzeugId === fahrzeugId)
      .filter(nur);
    // A vehicle with ten posts has its components read once, not ten times.
    const fahrzeuge = new Set(eigene.map(({ objekt }) => objekt.fahrzeugId));
    const namen = await this.kostenNamen([...fahrzeuge], komponenten);
    return kostenSortieren(eigene).map((posten) => mitNamen(posten, namen));
  },

  // Gives null for an unknown id, for a post of another data space, and when the post or its
  // vehicle cannot be loaded.
  async kostenLaden(id: string): Promise<PostenGeladen | null> {
    // The bare record comes first, because its vehicle decides which names are needed, and the
    // fields of the history need those names in turn.
    const posten = await this.speicher.holen('kosten', id);
    if (!posten || posten.datenraumId !== this.datenraumId) return null;
    const namen = await this.kostenNamen([posten.fahrzeugId]);
    const [geladen, fahrzeug, dokumente] = await Promise.all([
      this.mitVerlaufLaden<Posten>('kosten', id, verlaufsfelder(namen)),
      this.fahrzeugLaden(posten.fahrzeugId),
      this.dokumenteFuerKosten(id),
    ]);
    if (!geladen || !fahrzeug) return null;
    return {
      ...mitNamen(geladen, namen),
      verlauf: geladen.verlauf,
      fahrzeug: fahrzeug.fahrzeug,
      fahrzeugAktuell: fahrzeug.aktuell,
      dokumente,
    };
  },

  /**
   * The names of all that the posts of these vehicles can refer to. Whoever has read their
   * components already hands them in.
   */
  async kostenNamen(
    fahrzeugIds: readonly string[],
    gelesen?: readonly Komponentenstand[],
  ): Promise<Kostennamen> {
    // Only the components depend on the vehicles; the other names are read for all. Components
    // handed in are one flat list, those read here one list per vehicle, and `flat` below brings
    // both to the same shape.
    const [komponenten, aktivitaet, vorgang, ort, arten, mittel] = await Promise.all([
      gelesen ?? Promise.all(fahrzeugIds.map((id) => this.komponentenListe(id))),
      this.mitVerlaufListe('aktivitaeten', 'aktivitaet').then(namenVon),
      this.speicher.staende('vorgang').then(namenVon),
      this.mitVerlaufListe('orte', 'ort').then(namenVon),
      this.kostenartenListe(),
      this.zahlungsmittelListe(),
    ]);
    return {
      komponente: new Map(komponenten.flat().map((teil) => [teil.komponente.id, listenname(teil)])),
      aktivitaet,
      vorgang,
      ort,
      art: namenNachWert(arten),
      zahlung: namenNachWert(mittel),
    };
  },
});

type PostenDaten = typeof postenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends PostenDaten {}
}
