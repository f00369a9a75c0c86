/*
 * Lists the trips a book can be made of and gathers all that goes into one. `rizirevovLaden`
 * starts a single reading of the events and hands its promise to the logbook, the travel time and
 * the raw events. The parts are loaded side by side and then joined by `rohreiseAus`. The other
 * methods take such shared promises as optional arguments and read for themselves when called
 * alone.
 */
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { namenVon } from '../../kern/regeln/namen.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { fahrtenAus, type Reisezeit } from '../../logbuch/regeln/reisezeit.ts';
import type { Ereignisstand } from '../../logbuch/regeln/saetze.ts';
import type { Motorzeit, Rohereignis, Rohreise } from '../regeln/rizirevov/reise.ts';

export interface Reisebuch {
  readonly id: string;
  readonly name: string;
  readonly artName: string;
  readonly fahrzeugName: string;
  readonly vonDatum: string;
  readonly bisDatum: string;
  readonly status: string;
}

/** Only the page of a book needs it. */
const zusammensetzen = () => import('./rohreise.ts');

/** Reads the trips that a book can be made of. */
const reisebuchDaten = abschnitt({
  /** By their start, the newest first; a planned trip too, but none that was cancelled. */
  async reisebuecherListe(): Promise<Reisebuch[]> {
    // Cancelled trips are dropped before the mapping. Swapping `a` and `b` in the comparison puts
    // the latest start first.
    return (await this.aktivitaetenListe())
      .filter(({ status }) => status !== 'storniert')
      .map(({ objekt, aktuell: { werte }, artName, fahrzeugName, status }) => ({
        id: objekt.id,
        name: werte.bezeichnung,
        artName,
        fahrzeugName,
        vonDatum: werte.vonDatum,
        bisDatum: werte.bisDatum,
        status,
      }))
      .sort((a, b) => vergleicheTexte(b.vonDatum, a.vonDatum));
  },

  /** The events of all days in the order of entry, hidden ones too. */
  async reiseRohEreignisse(
    aktivitaetId: string,
    gelesene?: Promise<readonly Ereignisstand[]>,
  ): Promise<Rohereignis[]> {
    // A reading passed in is used as it is; without one the method starts its own.
    const staende = await (gelesene ?? this.ereignisStaende(aktivitaetId));
    const [verbraeuche, arten, { rohereignis }] = await Promise.all([
      this.tankungsverbraeuche(staende),
      this.ereignisartenListe().then(namenVon),
      zusammensetzen(),
    ]);
    return staende.map((stand) => {
      // Consumption is looked up by event id, and null marks an event that has none.
      return rohereignis(stand, arten, verbraeuche.get(stand.objekt.id) ?? null);
    });
  },

  /** Everybody works on the same reading of the trip. */
  async rizirevovLaden(aktivitaetId: string): Promise<Rohreise | null> {
    // Awaited before the events are read, so that whatever it adds is part of the reading.
    await this.fahrtTageNachtragen(aktivitaetId);
    // Deliberately not awaited: the promise itself is passed on, so the events are read once for
    // all who need them.
    const gelesene = this.ereignisStaende(aktivitaetId);
    const logbuch = await this.logbuchLaden(aktivitaetId, gelesene);
    // An unknown trip ends here, before the evaluation starts.
    if (!logbuch) return null;
    const a = logbuch.aktivitaet;
    // This and the travel time are started without waiting. Both promises are used twice, as input
    // for another step and as a part of the result.
    const ausgewertet = this.reiseAuswertung(a);
    const reisezeit = this.reisezeit(a, gelesene);
    // These run side by side, and one failure makes the whole load fail.
    const [zusammenfassung, auswertung, rohEreignisse, orte, motoren, arten] = await Promise.all([
      this.reiseZusammenfassung(logbuch, {}, ausgewertet),
      ausgewertet,
      this.reiseRohEreignisse(aktivitaetId, gelesene),
      this.mitVerlaufListe('orte', 'ort'),
      this.reiseMotorzeiten(a, reisezeit),
      this.ereignisartenListe(),
    ]);
    // The raw events have already loaded this module, so the second import gives the same one
    // without fetching it again.
    const { rohreiseAus } = await zusammensetzen();
    return rohreiseAus({
      logbuch,
      zusammenfassung,
      auswertung,
      rohEreignisse,
      orte,
      reisezeit: await reisezeit,
      fahrten: fahrtenAus(await gelesene, arten, a.fahrzeug.welt),
      motorzeiten: motoren,
    });
  },

  // Takes an id or a trip already loaded. Loading a book passes the trip and its travel time,
  // which saves reading both again.
  async reiseMotorzeiten(
    reise: string | AktivitaetGeladen,
    reisezeit?: Promise<Reisezeit>,
  ): Promise<Motorzeit[]> {
    const a = typeof reise === 'string' ? await this.aktivitaetLaden(reise) : reise;
    // An unknown trip has no engine times, which is not an error.
    if (!a) return [];
    const [zeit, { laeufe }, komponenten, { motorzeiten }] = await Promise.all([
      reisezeit ?? this.reisezeit(a),
      this.laufDokument(),
      this.komponentenListe(a.fahrzeug.id),
      import('../regeln/motorzeiten.ts'),
    ]);
    return motorzeiten(a.fahrzeug.id, komponenten, laeufe, zeit);
  },
});

type ReisebuchDaten = typeof reisebuchDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ReisebuchDaten {}
}
