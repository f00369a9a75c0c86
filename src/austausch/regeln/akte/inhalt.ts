/*
 * Condenses what is known of a given-away vehicle into the record for its next owner. First the
 * last main inspection up to the give-away is sought, among completed deadlines and among papers;
 * together with the day of the give-away and the day of entry it determines the period. Completed
 * work and closed cases are then cut to that period, while deadlines, open cases and counter
 * readings follow rules of their own. Nothing is read or stored here: the result depends on the
 * data passed in alone. Dates are compared as text, which needs year, month and day in this order.
 */
import { type Abgabe, type Fahrzeugstand, nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { alsText, textOderNull } from '../../../kern/regeln/werte.ts';
import { istDatum } from '../../../kern/regeln/zeit.ts';
import { type Komponentenstand, komponentenName } from '../../../komponenten/regeln/komponente.ts';
import * as Komponenten from '../../../komponenten/regeln/komponenten/index.ts';
import type { Nachweisstand } from '../../../papiere/regeln/nachweis.ts';
import { hatAblauf } from '../../../papiere/regeln/nachweise.ts';
import { type Durchfuehrung, istErledigung } from '../../../werkstatt/regeln/frist/frist.ts';
import type { Faelligkeit } from '../../../werkstatt/regeln/frist/rechnen.ts';
import {
  type Friststand,
  type Listenfrist,
  letzteDurchfuehrung,
  zaehlende,
} from '../../../werkstatt/regeln/frist/status.ts';
import type { VorgangEintrag } from '../../../werkstatt/regeln/vorgang/liste.ts';
import type { Vorgangswerte } from '../../../werkstatt/regeln/vorgang/vorgang.ts';
import { type Berichtigung, istBerichtigt } from '../../../zaehler/regeln/folge.ts';
import type { Zaehlerstand } from '../../../zaehler/regeln/staende.ts';
import type { Zaehlereintrag } from '../../../zaehler/regeln/zaehler.ts';
import { type Aktenzeitraum, akteZeitraum } from './zeitraum.ts';

/** All that is known of a vehicle that was given away. */
export interface Aktengrundlage<F extends Fahrzeugstand = Fahrzeugstand> {
  /**
   * Passed through unchanged, so a caller with a richer type gets that type back.
   */
  readonly fahrzeug: F;
  readonly abgabe: Abgabe;
  /** When the vehicle was entered. */
  readonly angelegtAm: string | null;
  readonly komponenten: readonly Komponentenstand[];
  readonly fristen: readonly Listenfrist[];
  readonly zaehler: readonly Zaehlereintrag[];
  readonly vorgaenge: readonly VorgangEintrag[];
  readonly nachweise: readonly Nachweisstand[];
  /**
   * May hold entries that are no completion; they are filtered out before anything is counted.
   */
  readonly durchfuehrungen: readonly Durchfuehrung[];
  readonly staende: readonly Zaehlerstand[];
  /** By counter. */
  readonly berichtigungen: ReadonlyMap<string, Berichtigung>;
}

/** What the technical record of a vehicle tells its next owner. */
export interface Akteninhalt<F extends Fahrzeugstand = Fahrzeugstand> {
  readonly fahrzeug: F;
  readonly abgabe: Abgabe;
  readonly zeitraum: Aktenzeitraum;
  /** The deadline whose completion was the last main inspection, or the kind of its proof. */
  readonly huFrist: string | null;
  /** When the vehicle was given away, or by its deadline today. */
  readonly huUeberfaellig: boolean;
  /**
   * One row for each counter, even when it has no usable reading.
   */
  readonly staende: readonly Aktenstand[];
  readonly erledigt: readonly Aktenarbeit[];
  readonly fristen: readonly Aktenfrist[];
  readonly vorgaenge: readonly Aktenvorgang[];
  readonly komponenten: readonly Komponentenstand[];
}

interface Aktenstand {
  readonly name: string;
  readonly besitzer: string;
  readonly einheit: string;
  /**
   * Null, like `datum`, when no valid reading exists up to the day of the give-away.
   */
  readonly wert: number | null;
  readonly datum: string | null;
}

interface Aktenarbeit {
  readonly datum: string;
  readonly name: string;
  readonly besitzer: string;
  /**
   * Null when none was entered or when a later correction of the counter made it invalid.
   */
  readonly zaehlerstand: number | null;
  readonly notiz: string | null;
  readonly einheit: string | null;
}

interface Aktenfrist {
  readonly name: string;
  readonly besitzer: string;
  readonly status: Faelligkeit;
  /**
   * The last completion of all that were passed in, not only of those within the period.
   */
  readonly letzte: string | null;
  readonly faelligAm: string | null;
}

interface Aktenvorgang extends Pick<Vorgangswerte, 'art' | 'bezeichnung' | 'status'> {
  readonly gemeldetAm: string | null;
  readonly besitzer: string;
  readonly erledigtAm: string | null;
  readonly notiz: string | null;
}

interface Inspektion {
  readonly name: string;
  readonly datum: string;
  /** Until when it holds, where its paper says so. */
  readonly gueltigBis?: string;
}

/** The main inspection as a word of its own: „HU/AU“ and „TÜV 2024“, but not „Schuhe“. */
export const HU_NAME = /(?<![A-Za-zÄÖÜäöüß])(?:HU|Hauptuntersuchung|TÜV|TUV)(?![A-Za-zÄÖÜäöüß])/i;

/** A paper can be the report on a part: „TÜV-Gutachten“. */
const HU_PAPIER = /(?<![A-Za-zÄÖÜäöüß])(?:HU|Hauptuntersuchung)(?![A-Za-zÄÖÜäöüß])/i;

export function akteninhalt<F extends Fahrzeugstand>(g: Aktengrundlage<F>): Akteninhalt<F> {
  const { fahrzeug, abgabe } = g;
  // Grouped once, as both the list of work and the last completion of each deadline draw on it.
  const jeFrist = gruppiere(g.durchfuehrungen.filter(istErledigung), ({ fristId }) => fristId);
  // Goes through the deadlines, so a completion whose deadline is not in the list drops out.
  const arbeiten = g.fristen.flatMap((frist) =>
    (jeFrist.get(frist.frist.id) ?? []).map((arbeit) => ({ frist, arbeit })),
  );
  // Kept apart from the merged candidates, because the validity is looked up in it again below.
  const belegte = belegteHu(g.nachweise);
  // Deadlines stand before papers, and on equal dates the first one wins. With a completed
  // deadline and a paper both of 2024-03-10, the name therefore comes from the deadline.
  // Inspections after the give-away do not count.
  const hu = spaeteste<Inspektion>(
    [
      ...arbeiten
        .filter(({ frist }) => istHu(frist))
        .map(({ frist, arbeit }) => ({ name: nameVon(frist), datum: arbeit.datum })),
      ...belegte,
    ].filter(({ datum }) => datum <= abgabe.datum),
    ({ datum }) => datum,
  );
  // Matched by day and not by the winner: in the case of two entries on one day, the deadline
  // gives the name and the paper still gives the validity. Papers without an expiry carry an empty
  // text and are skipped.
  const gueltigBis = belegte.find(
    (eine) => eine.datum === hu?.datum && eine.gueltigBis,
  )?.gueltigBis;
  // Cuts a point in time to its first ten characters: 2024-05-17T08:30 becomes 2024-05-17 and can
  // be compared with plain dates.
  const angelegt = g.angelegtAm?.slice(0, 'JJJJ-MM-TT'.length) ?? null;
  const zeitraum = akteZeitraum(abgabe.datum, hu?.datum ?? null, angelegt);
  // Both ends belong to the period, and a missing date never lies in it.
  const imZeitraum = (datum: string | null) =>
    datum !== null && datum >= zeitraum.von && datum <= zeitraum.bis;
  const besitzer = (komponenteId: string | null) =>
    komponenteId ? komponentenName(g.komponenten, komponenteId) : 'Fahrzeug';
  const eingebaute = Komponenten.eingebaute(g.komponenten);
  // A validity on paper decides alone whether the inspection was overdue: valid until 2024-05-31
  // and given away on 2024-06-01 is overdue, given away on 2024-05-31 is not. Only without one do
  // the period and the status of the deadlines count. An open case stays unless it was reported
  // after the period, even without a date; any other needs its report or its completion inside it.
  // Of the components, only installed ones without a parent are listed.
  return {
    fahrzeug,
    abgabe,
    zeitraum,
    huFrist: hu?.name ?? null,
    huUeberfaellig: gueltigBis
      ? gueltigBis < abgabe.datum
      : zeitraum.art === 'hu-alt' ||
        g.fristen.some((frist) => istHu(frist) && frist.status.status === 'ueberfaellig'),
    staende: staendeAm(abgabe.datum, g),
    erledigt: arbeiten
      .filter(({ arbeit }) => imZeitraum(arbeit.datum))
      .sort((a, b) => vergleicheTexte(a.arbeit.datum, b.arbeit.datum))
      .map(({ frist, arbeit }) => ({
        datum: arbeit.datum,
        name: nameVon(frist),
        besitzer: besitzer(frist.frist.komponenteId),
        zaehlerstand: abgelesenerStand(arbeit, frist, g),
        notiz: textOderNull(arbeit.notiz),
        einheit: frist.zaehler?.einheit ?? null,
      })),
    fristen: zaehlende(g.fristen).map((frist) => ({
      name: nameVon(frist),
      besitzer: besitzer(frist.frist.komponenteId),
      status: frist.status.status,
      letzte: letzteDurchfuehrung(jeFrist.get(frist.frist.id) ?? [])?.datum ?? null,
      faelligAm: frist.status.kalender?.faelligAm ?? null,
    })),
    vorgaenge: g.vorgaenge
      .map(({ aktuell: { werte }, komponenteId }) => ({
        gemeldetAm: textOderNull(werte.gemeldetAm),
        art: werte.art,
        bezeichnung: werte.bezeichnung,
        besitzer: besitzer(komponenteId),
        status: werte.status,
        erledigtAm: textOderNull(werte.erledigtAm),
        notiz: textOderNull(werte.erledigtNotiz),
      }))
      .filter(({ status, gemeldetAm, erledigtAm }) =>
        status === 'offen'
          ? !gemeldetAm || gemeldetAm <= zeitraum.bis
          : imZeitraum(gemeldetAm) || imZeitraum(erledigtAm),
      )
      .sort((a, b) => vergleicheTexte(a.gemeldetAm ?? '', b.gemeldetAm ?? '')),
    komponenten: Komponenten.sortiert(eingebaute.filter(({ komponente }) => !komponente.parentId)),
  };
}

/** On the vehicle itself: a component has no main inspection of the vehicle. */
function istHu(stand: Friststand): boolean {
  return !stand.frist.komponenteId && HU_NAME.test(nameVon(stand));
}

/** Who keeps the paper of an inspection need not keep a deadline for it, too. */
function belegteHu(nachweise: readonly Nachweisstand[]): Inspektion[] {
  // A paper without a valid day of issue is dropped, since it could not be placed before or after
  // the give-away.
  return nachweise
    .filter(({ art }) => HU_PAPIER.test(nameVon(art)))
    .map(({ art, aktuell: { werte } }) => ({
      name: nameVon(art),
      datum: alsText(werte['ausgestelltAm']),
      gueltigBis: hatAblauf(art.aktuell.werte) ? alsText(werte['gueltigBis']) : '',
    }))
    .filter(({ datum }) => istDatum(datum));
}

/** The work was done, whatever had been typed for the reading. */
function abgelesenerStand(
  { zaehlerstand = null, erstelltAm }: Durchfuehrung,
  { aktuell }: Friststand,
  { berichtigungen }: Aktengrundlage,
): number | null {
  const berichtigung = berichtigungen.get(aktuell.werte.zaehlerId ?? '');
  // A reading entered at or after the correction already belongs to the corrected counter and
  // stays as it is.
  if (!berichtigung || zaehlerstand === null || erstelltAm >= berichtigung.seit)
    return zaehlerstand;
  // Only the reading is withheld; the work keeps its row in the list.
  return istBerichtigt({ wert: zaehlerstand }, berichtigung) ? null : zaehlerstand;
}

/** The newest reading of each counter up to a day. */
function staendeAm(
  tag: string,
  { zaehler, staende, berichtigungen }: Aktengrundlage,
): Aktenstand[] {
  // Corrected readings are removed before the newest is chosen, so that the next older valid one
  // takes their place instead of leaving the counter empty.
  const jeZaehler = gruppiere(
    staende.filter(
      (stand) =>
        stand.datum &&
        stand.datum <= tag &&
        !istBerichtigt(stand, berichtigungen.get(stand.zaehlerId)),
    ),
    ({ zaehlerId }) => zaehlerId,
  );
  return zaehler.map(({ zaehler: { id }, bezeichnung, besitzer, einheit }) => {
    // Sorted by falling `nr`, because `spaeteste` keeps the first of equal dates: of numbers 4 and
    // 7 on the same day, 7 is taken.
    const stand = spaeteste(
      (jeZaehler.get(id) ?? []).sort((a, b) => b.nr - a.nr),
      (s) => s.datum,
    );
    return {
      name: bezeichnung,
      besitzer,
      einheit,
      wert: stand?.wert ?? null,
      datum: stand?.datum ?? null,
    };
  });
}

/** The first of those with the latest date. */
function spaeteste<T>(liste: readonly T[], datum: (glied: T) => string): T | null {
  // With `>=` the earlier element survives a tie, and both callers rely on that through the order
  // of their lists. An empty list gives null.
  return liste.reduce<T | null>((b, glied) => (b && datum(b) >= datum(glied) ? b : glied), null);
}
