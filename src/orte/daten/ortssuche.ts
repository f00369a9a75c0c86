/*
 * Links places with the hits of the place search. A hit either leads to a place already known,
 * creates a new one, or confirms an existing one. In each case the chain of areas from the hit is
 * worked out first, only as records in memory, and is saved together with the place in one write.
 * Hits without a name or a country are refused before the queue is entered.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import * as Gebiete from '../regeln/gebiete/index.ts';
import { gleicherName } from '../regeln/namen.ts';
import * as Ortssuche from '../regeln/ortssuche.ts';
import { ORT_FEHLT } from '../regeln/pruefung.ts';
import { type Ortstand, positionVon, standVon } from '../regeln/saetze.ts';
import type { Kettenbilanz } from './gebietsbau.ts';
import { inOrtsfolge, neueSaetze } from './schreiben.ts';

type Treffer = Ortssuche.Treffer;

/**
 * `vorhanden` decides the shape: only a newly created place reports what happened to the areas.
 */
export type OrtAusTreffer = { id: string; name: string } & (
  | { vorhanden: true }
  | { vorhanden: false; gebiete: Kettenbilanz }
);

const UNVOLLSTAENDIG = { allgemein: 'Der Treffer ist unvollständig.' };

/** Within so many degrees a place of a similar name is the one that the hit means. */
const NAH_GRAD = 0.02;

/** A hit of the place search gives a place its area, and the library the areas that it lacks. */
const ortssucheDaten = abschnitt({
  // The rules receive the fetching as a function, so they know nothing of how it is done.
  ortSuchen(suche: string): Promise<Ortssuche.Suchergebnis> {
    return Ortssuche.suchen(suche, (url) => this.holeJson(url));
  },

  async ortAusTreffer(treffer: Treffer | null | undefined): Promise<Ergebnis<OrtAusTreffer>> {
    if (!treffer?.name || !treffer.land) return absage(UNVOLLSTAENDIG);
    return inOrtsfolge(async () => {
      const [liste, orte] = await Promise.all([this.gebieteListe(), this.orteListe()]);
      const jetzt = this.jetzt();
      // `speichern` holds records still to be written and `blatt` the identifier of the area that
      // the place will refer to. If the place is known or refused below, none of these areas are
      // saved.
      const { speichern, blatt, ...gebiete } = this.gebietKetteBauen(
        liste,
        Ortssuche.kette(treffer),
        jetzt,
      );
      const bekannt = orte.find((ort) => istGemeint(ort, treffer, blatt));
      if (bekannt)
        return { ok: true, id: bekannt.objekt.id, vorhanden: true, name: nameVon(bekannt) };

      // Takes the first name that is still free. If even the longest one is taken, the hit is
      // refused.
      const name = namenFuer(treffer).find((name) => !gleicherName(orte, name));
      if (!name) return absage({ allgemein: 'Diesen Ort gibt es schon.' });
      const { ok, werte, fehler } = this.pruefenOrt({
        bezeichnung: name,
        land: treffer.land,
        ...lage(treffer),
      });
      if (!ok) return absage(fehler);
      // The values set here come after the checked ones and override them: the hit supplies the
      // area and counts as the check, while a revier stays open.
      const geprueft = { ...werte, gebietId: blatt, revierId: null, ortGeprueft: 'ja' };
      const ort = neueSaetze(this, 'ort', geprueft, jetzt);
      await this.speicher.mehrereSpeichern([...speichern, ...ort.speichern]);
      return { ok: true, id: ort.id, vorhanden: false, name, gebiete };
    });
  },

  /** What the user entered stays; country and position come from the hit only where they lack. */
  async ortPruefungUebernehmen(
    id: string,
    treffer: Treffer | null | undefined,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean; gebiete: Kettenbilanz }>> {
    if (!treffer?.name || !treffer.land) return absage(UNVOLLSTAENDIG);
    return inOrtsfolge(async () => {
      const [liste, orte] = await Promise.all([this.gebieteListe(), this.orteListe()]);
      const ort = standVon(orte, id);
      if (!ort) return absage(ORT_FEHLT);
      const jetzt = this.jetzt();
      const { speichern, blatt, ...gebiete } = this.gebietKetteBauen(
        liste,
        Ortssuche.kette(treffer),
        jetzt,
      );
      // The chain begins with the country, so its first identifier is the country's.
      const [landId = ''] = gebiete.ids;
      const { werte } = ort.aktuell;
      // Starts from the stored values, and the order of the lines decides. The position is taken
      // from the hit only if no complete one exists, and then both halves together; otherwise the
      // spread adds nothing. The revier stays only if it belongs to the country of the hit, else
      // it becomes null.
      const neu = {
        ...werte,
        ...(!positionVon(werte) && lage(treffer)),
        land: werte['land'] || treffer.land,
        gebietId: blatt,
        revierId: standVon(Gebiete.reviere(liste, landId), werte['revierId'])?.objekt.id ?? null,
        ortGeprueft: 'ja',
      };
      // The place's own area is matched to the country just found, and its records join the same
      // write.
      const eigenes = this.ortGebietAbgleichen(liste, id, nameVon(ort), landId, jetzt);
      const ergebnis = await this.ortAenderungSpeichern(ort, neu, [
        ...speichern,
        ...eigenes.speichern,
      ]);
      return { ...ergebnis, gebiete };
    });
  },
});

type OrtssucheDaten = typeof ortssucheDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends OrtssucheDaten {}
}

/**
 * A place without a position never matches. 'Kiel (Mitte)' counts for the hit 'Kiel', because the
 * start of the name is enough, but only in the same area and nearby: latitudes 54.32 and 54.33 are
 * close enough, 54.32 and 54.35 are not.
 */
function istGemeint(ort: Ortstand, treffer: Treffer, gebietId: string | null): boolean {
  const position = positionVon(ort.aktuell.werte);
  return (
    position !== null &&
    ort.aktuell.werte['gebietId'] === gebietId &&
    nameVon(ort).toLowerCase().startsWith(treffer.name.toLowerCase()) &&
    Math.abs(position.breite - treffer.breite) < NAH_GRAD &&
    Math.abs(position.laenge - treffer.laenge) < NAH_GRAD
  );
}

/** Ever more exact names, so that two places of one name can stand side by side. */
function namenFuer({ name, kreis, region, land }: Treffer): string[] {
  // Empty parts drop out, so the first is the narrowest known. Without a district, Neustadt in
  // Hessen with the country DE gives 'Neustadt', 'Neustadt (Hessen)' and 'Neustadt (Hessen, DE)'.
  // The callers' check for a country keeps the list from being empty.
  const gebiete = [kreis, region, land].filter(Boolean);
  return [name, `${name} (${gebiete[0]})`, `${name} (${gebiete.join(', ')})`];
}

function lage({ breite, laenge }: Treffer): { positionBreite: number; positionLaenge: number } {
  return { positionBreite: breite, positionLaenge: laenge };
}
