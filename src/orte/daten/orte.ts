/*
 * Reads, finds, creates and changes places. Changes run in the shared queue: the current state is
 * read there, the input is checked and merged with it, and the place goes into one write together
 * with the records of areas that depend on it. Loading a place gathers its sites, its path of
 * areas and the rules of its own area, and puts the identifiers in its history into words.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import {
  type Geladen,
  type Objekt,
  type VerlaufEintrag,
  verlaufInWorten,
} from '../../kern/regeln/verlauf.ts';
import type { Rohwerte, Wert, Werte } from '../../kern/regeln/werte.ts';
import { ZUSAMMEN } from '../../kern/regeln/zusammen.ts';
import * as Gebiete from '../regeln/gebiete/index.ts';
import { gleicherName, namenAus } from '../regeln/namen.ts';
import { ORT_FEHLT, type Ortpruefung, pruefeOrt, REVIER_OHNE_LAND } from '../regeln/pruefung.ts';
import { kandidaten, naechster, type Vorschlag } from '../regeln/reiseorte/erkennen.ts';
import { type Ortstand, type Standortstand, standVon, UNGEPRUEFT } from '../regeln/saetze.ts';
import { ORT_FELDER } from '../regeln/verlauf.ts';
import type { Regeleintrag } from './regeln.ts';
import { inOrtsfolge, ortsaenderung } from './schreiben.ts';

export interface Orteintrag extends Ortstand {
  readonly anzahlStandorte: number;
}

export interface OrtGeladen extends Geladen<Objekt, VerlaufEintrag> {
  readonly standorte: Standortstand[];
  /** From the country down; empty until the place is checked through the place search. */
  readonly gebietPfad: Gebiete.Pfadglied[];
  readonly revier: Gebiete.Pfadglied | null;
  /** The area that carries the place's own rules. */
  readonly ortGebiet: string | null;
  /**
   * Only the rules of the place's own area, not those of the areas above it.
   */
  readonly eigeneRegeln: Regeleintrag[];
}

const GIBT_ES_SCHON = { bezeichnung: 'Diesen Ort gibt es schon.' };

/** One list of places for everything: home, pitches, harbours, anchorages. */
const orteDaten = abschnitt({
  /** By name, hidden ones included. */
  async orteListe(): Promise<Orteintrag[]> {
    const [orte, standorte] = await Promise.all([
      this.mitVerlaufListe('orte', 'ort'),
      this.standorteListe(),
    ]);
    const jeOrt = gruppiere(standorte, ({ objekt }) => objekt.ortId);
    return orte.map((ort) => ({ ...ort, anzahlStandorte: jeOrt.get(ort.objekt.id)?.length ?? 0 }));
  },

  async ortLaden(id: string): Promise<OrtGeladen | null> {
    const [geladen, standorte, gebiete] = await Promise.all([
      this.mitVerlaufLaden('orte', id, ORT_FELDER),
      this.standorteListe(id),
      this.gebieteListe(),
    ]);
    if (!geladen) return null;
    const { gebietId, revierId } = geladen.aktuell.werte;
    // Not the area in `gebietId`, which says where the place lies, but the one that belongs to
    // this place alone. It is missing until the place has rules of its own.
    const ortGebiet = Gebiete.ortGebiet(gebiete, id)?.objekt.id ?? null;
    const gebietName = namenAus(gebiete);
    const inWorten = (wert: Wert) => (wert ? gebietName(wert) : null);
    // A path runs downwards, so its last link is the revier itself. The rules are fetched only
    // when an own area exists, because `regelnListe` without an identifier returns the rules of
    // all areas.
    return {
      ...geladen,
      verlauf: verlaufInWorten(geladen.verlauf, { gebietId: inWorten, revierId: inWorten }),
      standorte,
      gebietPfad: Gebiete.pfad(gebiete, gebietId),
      revier: Gebiete.pfad(gebiete, revierId).at(-1) ?? null,
      ortGebiet,
      eigeneRegeln: ortGebiet ? await this.regelnListe(ortGebiet) : [],
    };
  },

  /** The known place or site near a position. */
  async ortZuPosition(breite: unknown, laenge: unknown): Promise<Vorschlag | null> {
    // Only numbers count; even '50' as text gives null.
    if (typeof breite !== 'number' || typeof laenge !== 'number') return null;
    const [orte, standorte] = await Promise.all([
      this.mitVerlaufListe('orte', 'ort'),
      this.standorteListe(),
    ]);
    return naechster(kandidaten(orte, standorte), breite, laenge);
  },

  pruefenOrt(roh: Rohwerte | null | undefined): Ortpruefung {
    return pruefeOrt(roh ?? {}, this.jahrVon());
  },

  async ortAnlegen(roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const { ok, werte, fehler, revierName } = this.pruefenOrt(roh);
    if (!ok) return absage(fehler);
    // A place created by hand starts unchecked, so a revier name is refused here. `ortAendern`
    // accepts one once the place's area leads to a country.
    if (revierName) return absage({ revierName: REVIER_OHNE_LAND });
    // Comparing and creating form one task in the queue. Of two calls with 'Kiel' and 'KIEL' at
    // the same moment the second is refused.
    return inOrtsfolge(async () =>
      gleicherName(await this.orteListe(), werte['bezeichnung'])
        ? absage(GIBT_ES_SCHON)
        : this.mitVerlaufAnlegen('orte', 'ort', 'or', { ...werte, ...UNGEPRUEFT }),
    );
  },

  /** What came in since a form showed `gezeigt` stays, unless the user changed the same field. */
  async ortAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    return inOrtsfolge(async () => {
      const [orte, gebiete] = await Promise.all([this.orteListe(), this.gebieteListe()]);
      const ort = standVon(orte, id);
      if (!ort) return absage(ORT_FEHLT);
      const { ok, werte, fehler, revierName } = this.pruefenOrt(roh);
      if (!ok) return absage(fehler);
      // What the form showed is the base of comparison; without `gezeigt` it is the current state,
      // and the input then simply counts as the change.
      const bisher = (gezeigt ?? ort.aktuell).werte;
      // The stored values come last and win; the defaults only fill what an older entry lacks.
      const aktuell = { ...UNGEPRUEFT, ...ort.aktuell.werte };
      // Merges three states: stored now, shown then, wanted by the user. If the form showed no
      // position, 54 and 10 were stored meanwhile and the user added a note, the result has the
      // position and the note. `ZUSAMMEN.ort` names what belongs together, so that no half
      // position arises.
      const neu = aenderungenUeberlegen(aktuell, bisher, { ...bisher, ...werte }, ZUSAMMEN.ort);
      // The merged name is compared, not the typed one, since another change may have renamed the
      // place meanwhile. The place's own identifier is left out of the comparison.
      const name = String(neu['bezeichnung']);
      if (gleicherName(orte, name, id)) return absage(GIBT_ES_SCHON);

      const jetzt = this.jetzt();
      // Null as long as the place's area leads to no country.
      const landId = Gebiete.landVon(Gebiete.pfad(gebiete, neu['gebietId']))?.id ?? null;
      // Only collects records for the place's own area. They are saved in the same write as the
      // place, and a refusal further down leaves them unwritten.
      const saetze = this.ortGebietAbgleichen(gebiete, id, name, landId, jetzt).speichern;
      // No statement about the revier, or the name that the form showed, leaves the merged value
      // alone. Comparing with the shown state keeps a revier that was set while the form stood
      // open.
      if (revierName === null || revierName === namenAus(gebiete, '')(bisher['revierId'])) {
        return this.ortAenderungSpeichern(ort, neu, saetze);
      }
      // An emptied field takes the revier off the place; no country is needed for that.
      if (revierName === '')
        return this.ortAenderungSpeichern(ort, { ...neu, revierId: null }, saetze);
      if (!landId) return absage({ revierName: REVIER_OHNE_LAND });
      // The records of the revier travel in the same write as the place that refers to it.
      const revier = this.revierSichern(gebiete, landId, revierName, jetzt);
      return this.ortAenderungSpeichern(ort, { ...neu, revierId: revier.id }, [
        ...revier.speichern,
        ...saetze,
      ]);
    });
  },

  /** Writes a place's new values, where they differ, together with further records. */
  async ortAenderungSpeichern(
    ort: Ortstand,
    neu: Werte,
    weitere: readonly Schreibeintrag[],
  ): Promise<{ ok: true; id: string; geaendert: boolean }> {
    // Does not enter the queue itself: the callers are already in it and pass the state that they
    // read there, from which the next entry number follows. `geaendert` is also true when only the
    // further records were written.
    const saetze = [...weitere, ...ortsaenderung(ort, neu, this.jetzt())];
    if (saetze.length > 0) await this.speicher.mehrereSpeichern(saetze);
    return { ok: true, id: ort.objekt.id, geaendert: saetze.length > 0 };
  },
});

type OrteDaten = typeof orteDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends OrteDaten {}
}
