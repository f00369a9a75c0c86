/*
 * Finds what a trip has left with an earlier vehicle and rebooks it to the present one.
 * aktivitaetZurueckgelassen compares the vehicle of each record with that of the trip;
 * aktivitaetMitnehmen takes its answer, adds papers and visits and writes them all in one call.
 * Refuellings are only reported there, since their tank has to be chosen. After a successful run a
 * second one finds none of the moved costs and cases left over.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { alleNacheinander, VERWEISSCHLANGE } from '../../kern/daten/nacheinander.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neuerVerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { KOSTENSCHLANGE, type Posten, type Postenstand } from '../../kosten/regeln/posten.ts';
import type { Ereignisstand } from '../../logbuch/regeln/saetze.ts';
import type { Vorgang, Vorgangsstand } from '../../werkstatt/regeln/vorgang/vorgang.ts';
import { NICHT_GEFUNDEN } from '../regeln/aktivitaet.ts';
import type { AktivitaetGeladen } from '../regeln/geladen.ts';

/** What a trip has entered for the vehicle that it had before. */
export interface Zurueckgelassenes {
  readonly a: AktivitaetGeladen;
  readonly posten: readonly Postenstand[];
  readonly vorgaenge: readonly { readonly vorgang: Vorgang; readonly aktuell: Vorgangsstand }[];
  /** Refuellings: each lacks a tank of the new vehicle, which only the user knows. */
  readonly getankt: readonly Ereignisstand[];
}

const mitnehmenDaten = abschnitt({
  async aktivitaetZurueckgelassen(id: string): Promise<Zurueckgelassenes | null> {
    const a = await this.aktivitaetLaden(id);
    if (!a) return null;
    const fahrzeugId = a.fahrzeug.id;
    const [posten, ereignisse, vorgaenge] = await Promise.all([
      this.mitVerlaufListe<Posten>('kosten', 'kosten'),
      this.ereignisStaende(id),
      this.vorgaengeAlle(),
    ]);
    // Cases are reached through the events of the trip that point to them.
    const gemeldet = new Set(ereignisse.map(({ objekt }) => objekt.vorgangId));
    // Of a tank that was deleted nobody knows whose it was.
    const tankIds = ereignisse.map(({ aktuell }) => alsText(aktuell.werte['tankId']));
    const tanks = await this.speicher.woEines('komponenten', 'id', [...new Set(tankIds)]);
    const fremde = new Set<unknown>(
      tanks.filter((tank) => tank.fahrzeugId !== fahrzeugId).map((tank) => tank.id),
    );
    // A cost names its trip in its current version but its vehicle on the record itself, so both
    // are looked at. A refuelling counts only if it is visible, was booked into a tank and has an
    // amount other than 0.
    return {
      a,
      posten: posten.filter(
        ({ objekt, aktuell }) =>
          aktuell.werte['aktivitaetId'] === id && objekt.fahrzeugId !== fahrzeugId,
      ),
      vorgaenge: vorgaenge.filter(
        ({ vorgang }) => gemeldet.has(vorgang.id) && vorgang.fahrzeugId !== fahrzeugId,
      ),
      getankt: ereignisse.filter(
        (ereignis) =>
          istSichtbar(ereignis) &&
          ereignis.aktuell.werte['tankGebucht'] &&
          ereignis.aktuell.werte['menge'] !== 0 &&
          fremde.has(ereignis.aktuell.werte['tankId']),
      ),
    };
  },

  /** Gives costs and cases of a trip to its present vehicle, with their papers, and its visits too. */
  aktivitaetMitnehmen(id: string): Promise<Ergebnis> {
    // Both queues are held from the reading to the writing, so that no change that goes through
    // them comes in between.
    return alleNacheinander([KOSTENSCHLANGE, VERWEISSCHLANGE], async () => {
      const rest = await this.aktivitaetZurueckgelassen(id);
      if (!rest) return absage({ allgemein: NICHT_GEFUNDEN });
      const fahrzeugId = rest.a.fahrzeug.id;
      const frueher = [
        ...rest.posten.map(({ objekt }) => objekt),
        ...rest.vorgaenge.map((v) => v.vorgang),
      ];
      // Asked for the present vehicle and each former one before anything is written: a single
      // borrowed or given-away vehicle among them refuses the whole.
      if (await einesFremd(this, [fahrzeugId, ...frueher.map((satz) => satz.fahrzeugId)])) {
        return absage({
          allgemein:
            'Von einem geliehenen oder abgegebenen Fahrzeug lässt sich nichts umbuchen, und zu ihm auch nicht.',
        });
      }
      // Papers are looked up with the records as they were, since they still lie with the former
      // vehicle.
      const [besuche, papiere] = await Promise.all([
        this.speicher.wo('besuche', 'aktivitaetId', id),
        papiereVon(this, frueher),
      ]);
      // A single call covers all four tables, so that costs and cases are handed over together
      // with their papers.
      await this.speicher.mehrereSpeichern([
        ...rest.posten.flatMap((posten) => umgebucht(posten, fahrzeugId, this.jetzt())),
        ...rest.vorgaenge.map(({ vorgang }) => ({
          tabelle: 'vorgaenge' as const,
          objekt: { ...vorgang, fahrzeugId, komponenteId: null },
        })),
        ...besuche.map((besuch) => ({
          tabelle: 'besuche' as const,
          objekt: { ...besuch, fahrzeugId },
        })),
        ...papiere.map((dokument) => ({
          tabelle: 'dokumente' as const,
          objekt: { ...dokument, fahrzeugId, komponenteId: null },
        })),
      ]);
      return { ok: true };
    });
  },
});

type MitnehmenDaten = typeof mitnehmenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends MitnehmenDaten {}
}

async function einesFremd(tuer: Daten, ids: readonly string[]): Promise<boolean> {
  const fahrzeuge = await Promise.all(
    [...new Set(ids)].map((id) => tuer.speicher.holen('fahrzeuge', id)),
  );
  // An id for which no vehicle is found does not count as foreign.
  return fahrzeuge.some((fahrzeug) => fahrzeug?.geliehen || fahrzeug?.abgabe);
}

/**
 * Reads the documents of the former vehicles and keeps those attached to a moved cost or case; a
 * paper that belongs to neither stays where it is.
 */
async function papiereVon(tuer: Daten, saetze: readonly { id: string; fahrzeugId: string }[]) {
  const ids = new Set<unknown>(saetze.map(({ id }) => id));
  const fahrzeuge = [...new Set(saetze.map(({ fahrzeugId }) => fahrzeugId))];
  const papiere = await tuer.speicher.woEines('dokumente', 'fahrzeugId', fahrzeuge);
  return papiere.filter(({ kostenId, vorgangId }) => ids.has(kostenId) || ids.has(vorgangId));
}

/** A part of the other vehicle has nothing to do with it any more. */
function umgebucht(
  { objekt, aktuell }: Postenstand,
  fahrzeugId: string,
  jetzt: string,
): Schreibeintrag[] {
  const satz = { tabelle: 'kosten', objekt: { ...objekt, fahrzeugId } } as const;
  // The vehicle is on the record, the part in the versioned values. Without a part the record
  // alone is written.
  if (!aktuell.werte['komponenteId']) return [satz];
  const werte = { ...aktuell.werte, komponenteId: null };
  const { id, nr } = aktuell;
  // Follows the present version: nr 3 is followed by 4. The older entry is not touched, so the
  // history still has the part.
  const eintrag = neuerVerlaufEintrag('kosten', objekt.id, nr + 1, werte, id, jetzt);
  return [satz, { tabelle: 'verlaeufe', objekt: eintrag }];
}
