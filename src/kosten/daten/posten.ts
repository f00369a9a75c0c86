import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import type { Komponentenstand } from '../../komponenten/regeln/komponente.ts';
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
  /** All posts of a vehicle, the hidden ones too; the latest first. */
  async kostenListe(
    fahrzeugId: string,
    komponenten?: readonly Komponentenstand[],
    nur: (posten: Postenstand) => boolean = () => true,
  ): Promise<Kostenposten[]> {
    const [alle, namen] = await Promise.all([
      this.mitVerlaufListe<Posten>('kosten', 'kosten'),
      this.kostenNamen([fahrzeugId], komponenten),
    ]);
    const eigene = alle.filter(({ objekt }) => objekt.fahrzeugId === fahrzeugId);
    return kostenSortieren(eigene.filter(nur)).map((posten) => mitNamen(posten, namen));
  },

  async kostenLaden(id: string): Promise<PostenGeladen | null> {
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
    const [komponenten, aktivitaeten, vorgaenge, orte, arten, mittel] = await Promise.all([
      gelesen ?? Promise.all(fahrzeugIds.map((id) => this.komponentenListe(id))),
      this.mitVerlaufListe('aktivitaeten', 'aktivitaet'),
      this.staende('vorgaenge', 'vorgang'),
      this.mitVerlaufListe('orte', 'ort'),
      this.kostenartenListe(),
      this.zahlungsmittelListe(),
    ]);
    return {
      komponente: new Map(komponenten.flat().map((teil) => [teil.komponente.id, nameVon(teil)])),
      aktivitaet: namenNachId(aktivitaeten),
      vorgang: namenNachId(vorgaenge),
      ort: namenNachId(orte),
      art: namenNachWert(arten),
      zahlung: namenNachWert(mittel),
    };
  },
});

type PostenDaten = typeof postenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends PostenDaten {}
}

function namenNachId(staende: readonly Stand<Objekt>[]): Map<string, string> {
  return new Map(staende.map((stand) => [stand.objekt.id, nameVon(stand)]));
}
