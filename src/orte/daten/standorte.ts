/*
 * Reads and writes the spots of a place and joins these methods to `Daten`. Creating and changing
 * follow one path inside `inOrtsfolge`: check that the record exists, check the raw input, compare
 * the name with the other spots of the place, then write through the shared history methods. Each
 * failed step ends the call with a refusal, so nothing is written by then.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import type { Geladen, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { ZUSAMMEN } from '../../kern/regeln/zusammen.ts';
import { gleicherName } from '../regeln/namen.ts';
import { ORT_FEHLT, pruefeStandort } from '../regeln/pruefung.ts';
import { type Standort, type Standortstand, UNBEKANNT } from '../regeln/saetze.ts';
import { STANDORT_FELDER } from '../regeln/verlauf.ts';
import { inOrtsfolge } from './schreiben.ts';

export interface StandortGeladen extends Geladen<Standort, VerlaufEintrag> {
  readonly ort: { readonly id: string; readonly name: string };
}

const GIBT_ES_SCHON = { bezeichnung: 'Diesen Standort gibt es an diesem Ort schon.' };

/** The single spots of a place: a berth, a pitch, a garage. */
const standorteDaten = abschnitt({
  /** The sites of one place, or of all; by name, hidden ones included. */
  async standorteListe(ortId?: string | null): Promise<Standortstand[]> {
    const alle = await this.mitVerlaufListe<Standort>('standorte', 'standort');
    // An empty string counts as no place too, so it returns the spots of all places rather than
    // none.
    return alle.filter(({ objekt }) => !ortId || objekt.ortId === ortId);
  },

  // Null only when the spot itself is not found. If its place cannot be loaded, the spot still
  // comes back, with `UNBEKANNT` as the place name.
  async standortLaden(id: string): Promise<StandortGeladen | null> {
    const geladen = await this.mitVerlaufLaden<Standort>('standorte', id, STANDORT_FELDER);
    if (!geladen) return null;
    const ort = await this.mitVerlaufLaden('orte', geladen.objekt.ortId);
    return { ...geladen, ort: { id: geladen.objekt.ortId, name: ort ? nameVon(ort) : UNBEKANNT } };
  },

  pruefenStandort(roh: Rohwerte | null | undefined): Pruefung {
    return pruefeStandort(roh ?? {}, this.jahrVon());
  },

  async standortAnlegen(ortId: string, roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    return inOrtsfolge(async () => {
      if (!(await this.speicher.holen('orte', ortId))) return absage(ORT_FEHLT);
      const { ok, werte, fehler } = this.pruefenStandort(roh);
      if (!ok) return absage(fehler);
      // Only spots of the same place are compared, so two places may each have a "Box 4".
      if (gleicherName(await this.standorteListe(ortId), werte['bezeichnung'])) {
        return absage(GIBT_ES_SCHON);
      }
      return this.mitVerlaufAnlegen('standorte', 'standort', 'so', werte, { ortId });
    });
  },

  async standortAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    return inOrtsfolge(async () => {
      const standort = await this.mitVerlaufLaden<Standort>('standorte', id);
      if (!standort) return absage({ allgemein: 'Dieser Standort wurde nicht gefunden.' });
      const { ok, werte, fehler } = this.pruefenStandort(roh);
      if (!ok) return absage(fehler);
      const aktuell = standort.aktuell.werte;
      const vorher = gezeigt?.werte ?? aktuell;
      // Fields that the check does not return keep their value from `vorher`, so they do not look
      // like edits of the user.
      const eingabe = { ...vorher, ...werte };
      const neu = aenderungenUeberlegen(aktuell, vorher, eingabe, ZUSAMMEN.standort);
      const amOrt = await this.standorteListe(standort.objekt.ortId);
      // The merged name is tested because that is the one to be stored. Without leaving out `id`,
      // a spot that keeps its name would collide with itself.
      if (gleicherName(amOrt, neu['bezeichnung'], id)) return absage(GIBT_ES_SCHON);
      return this.mitVerlaufAendern('standort', id, standort, neu, STANDORT_FELDER);
    });
  },
});

type StandorteDaten = typeof standorteDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends StandorteDaten {}
}
