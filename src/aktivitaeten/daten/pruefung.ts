/*
 * Gathers what speaks for or against a planned activity: the proofs of those who can take
 * responsibility, the equipment an area demands, the deadlines of the vehicles and clashes with
 * other activities. The one public method loads the activity if it has to, lets the parts be
 * worked out side by side and joins them into one result. The functions below it get the data
 * layer handed in and fetch the records, while the judgement itself lies in the imported rules.
 * Requirements of the vehicle and of the areas are merged before a person is held against them.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { alsListe } from '../../kern/regeln/werte.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import * as Nachweise from '../../papiere/regeln/nachweise.ts';
import type { AktivitaetWerte } from '../regeln/aktivitaet.ts';
import type { Anforderung } from '../regeln/aktivitaeten/befaehigung.ts';
import { fristangaben } from '../regeln/aktivitaeten/fristen.ts';
import * as Aktivitaeten from '../regeln/aktivitaeten/index.ts';
import { kannVerantworten, type Mitglied } from '../regeln/besatzung.ts';
import {
  type Gebietsbefund,
  gebietePruefen,
  gebietHinweis,
  gepruefteGebiete,
} from '../regeln/gebietspruefung.ts';
import type { AktivitaetGeladen } from '../regeln/geladen.ts';
import { konflikteVon } from '../regeln/liste.ts';
import type {
  Fristenlage,
  Gespannfristen,
  Personenbefund,
  Planpruefung,
} from '../regeln/planpruefung.ts';

/** Holds an activity against proofs, rules, deadlines and other activities. Writes nothing. */
const planpruefungDaten = abschnitt({
  /** Whoever has loaded the activity hands it in, in place of its identifier. */
  async aktivitaetPruefung(aktivitaet: string | AktivitaetGeladen): Promise<Planpruefung | null> {
    const a = typeof aktivitaet === 'string' ? await this.aktivitaetLaden(aktivitaet) : aktivitaet;
    // Null means that there is no such activity, which a caller can tell apart from a result
    // without objections.
    if (!a) return null;
    // None of the four needs the result of another. If one of them fails, the whole check fails,
    // so no partial result is handed out.
    const [befaehigung, fristen, gespann, alle] = await Promise.all([
      befaehigungVon(this, a),
      fristenFuer(this, a.fahrzeug.id, a.aktuell.werte),
      gespannVon(this, a),
      this.mitVerlaufListe('aktivitaeten', 'aktivitaet'),
    ]);
    // Taken once, so that the clashes are judged at the very moment the result names as its own.
    const geprueftAm = this.jetztLokal();
    return {
      geprueftAm,
      ...befaehigung,
      fristen: { ...fristen, gespann },
      belegung: { konflikte: konflikteVon(a, alle, geprueftAm) },
    };
  },
});

type PlanpruefungDaten = typeof planpruefungDaten;
/**
 * Makes the method callable through `this` and `Daten` elsewhere. The type is derived from the
 * object, so a changed signature needs no second edit here.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends PlanpruefungDaten {}
}

/** A doubt about the areas lowers the overall result; each person keeps their own. */
async function befaehigungVon(
  daten: Daten,
  a: AktivitaetGeladen,
): Promise<Pick<Planpruefung, 'anforderungen' | 'befaehigung' | 'ausruestung'>> {
  const [amFahrzeug, imGebiet] = await Promise.all([
    daten.anforderungenListe(a.fahrzeug.id, true),
    gebietsbefundVon(daten, a),
  ]);
  // The vehicle's requirements come first, then those of the areas. Without an area to check only
  // the first group remains.
  const anforderungen = [
    ...amFahrzeug.map((anforderung) => ({
      bezeichnung: nameVon(anforderung),
      artIds: alsListe(anforderung.aktuell.werte['artIds']),
    })),
    ...(imGebiet?.anforderungen ?? []),
  ];
  const { bisDatum, gebiet } = a.aktuell.werte;
  // The rest of the crew is left out here, so a missing proof of theirs cannot lower the result.
  // Proofs are held against the last day of the trip, not against today.
  const personen = await Promise.all(
    a.besatzung
      .filter(kannVerantworten)
      .map((mitglied) => personenbefund(daten, mitglied, anforderungen, bisDatum)),
  );
  const gesamt = Aktivitaeten.gesamtErgebnis(personen.map(({ ergebnis }) => ergebnis));
  const gebietInfo = imGebiet?.info ?? null;
  const hinweis = gebietHinweis(a, gebietInfo);
  // A doubt turns only `erlaubt` into `unklar`; a worse result stays. The name of a checked area
  // takes precedence over the area entered as text. `ausruestung` is null when no area was
  // checked, which differs from a check that found nothing required.
  return {
    anforderungen: anforderungen.length,
    befaehigung: {
      ergebnis: gesamt === 'erlaubt' && hinweis.zweifel ? 'unklar' : gesamt,
      personen,
      gebiet: gebietInfo?.name ?? gebiet,
      gebietHinweis: hinweis.text,
      gebietInfo,
    },
    ausruestung: imGebiet?.ausruestung ?? null,
  };
}

async function gebietsbefundVon(daten: Daten, a: AktivitaetGeladen): Promise<Gebietsbefund | null> {
  // Spares the four reads below when the activity has no area to check.
  if (gepruefteGebiete(a).length === 0) return null;
  const [gebiete, regeln, alle, zuordnungen] = await Promise.all([
    daten.gebieteListe(),
    daten.regelnListe(),
    daten.komponentenListe(a.fahrzeug.id),
    daten.zuordnungenDokument(),
  ]);
  const komponenten = Komponenten.eingebaute(alle);
  return gebietePruefen(a, { gebiete, regeln, komponenten, zuordnungen });
}

async function personenbefund(
  daten: Daten,
  { person, aktuell, rolleText }: Mitglied,
  anforderungen: readonly Anforderung[],
  endDatum: string,
): Promise<Personenbefund> {
  // Name and expiry rule come from the kind of proof, the dates from the proof itself.
  const nachweise = (await daten.nachweiseListe('person', person.id)).map((stand) => ({
    artId: stand.nachweis.artId,
    artName: String(stand.art.aktuell.werte['bezeichnung']),
    hatAblauf: Nachweise.hatAblauf(stand.art.aktuell.werte),
    werte: stand.aktuell.werte,
  }));
  const befund = Aktivitaeten.pruefeBefaehigung({ anforderungen, nachweise, endDatum });
  return { person, rolle: aktuell.werte.rolle, rolleText, ...befund };
}

/**
 * Deadlines of the vehicles that belong to this one, judged by the dates and planned amounts of
 * the same trip. They are returned beside the summary of the main vehicle and do not enter it, so
 * a lock on a dinghy does not lock the trip.
 */
async function gespannVon(daten: Daten, a: AktivitaetGeladen): Promise<Gespannfristen[]> {
  const dazugehoerige = (await daten.fahrzeugZuordnung(a.fahrzeug.id))?.alle ?? [];
  return Promise.all(
    dazugehoerige.map(async ({ id, name, artName, ueber, tiefe }) => ({
      fahrzeugId: id,
      name,
      artName,
      ueber,
      tiefe,
      ...(await fristenFuer(daten, id, a.aktuell.werte)),
    })),
  );
}

/**
 * Planned distance and hours are added only while the trip is not over; one that ends today still
 * counts as planned. With 95 hours on the counter, 7 planned and a limit of 100, the deadline is
 * due before the trip ends, and afterwards the counter alone decides. The dates are compared as
 * text, which works because they are written year first.
 */
async function fristenFuer(
  daten: Daten,
  fahrzeugId: string,
  { vonDatum, bisDatum, geplanteStrecke, geplanteStunden }: AktivitaetWerte,
): Promise<Fristenlage> {
  const fristen = fristangaben(await daten.fristenListe(fahrzeugId));
  const zeitraum = { heute: daten.heute(), vonDatum, endDatum: bisDatum };
  // What was planned for a trip that is over stands in the counters.
  const plan =
    bisDatum < zeitraum.heute ? zeitraum : { ...zeitraum, geplanteStrecke, geplanteStunden };
  const liste = Aktivitaeten.fristenImZeitraum({ ...plan, fristen });
  // The summary is drawn from the same list that is returned, so the two cannot contradict each
  // other.
  return { liste, zusammenfassung: Aktivitaeten.fristenZusammenfassung(liste) };
}
