/*
 * Works out what a place and what a trip have cost, by loading visits, posts and names side by
 * side and handing their current values to the rules in `Reiseorte` and `Reisekasse`. Both
 * evaluations start from the posts of all vehicles and pick their own by the `ortId` or
 * `aktivitaetId` in the values. A trip is summed twice: once without the kitty, and once in full
 * together with fixed costs. For a borrowed vehicle the fixed costs come from the yearly figures
 * in `geliehen` instead of from posts.
 */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import type { Geliehen } from '../../../freigaben/regeln/leihe.ts';
import { abschnitt } from '../../../kern/daten/daten.ts';
import { namenVon } from '../../../kern/regeln/namen.ts';
import type { Stand } from '../../../kern/regeln/verlauf.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { type MitWerten, zaehltMit } from '../../../kosten/regeln/geld.ts';
import type { Kassenansicht } from '../../../kosten/regeln/kassen.ts';
import { namenNachWert } from '../../../kosten/regeln/listen.ts';
import type { Posten, Postenstand } from '../../../kosten/regeln/posten.ts';
import * as Reisekasse from '../../../kosten/regeln/reisekasse/index.ts';
import * as Reiseorte from '../../regeln/reiseorte/index.ts';
import type { Besucheintrag } from './lesen.ts';

export interface Ortauswertung extends Reiseorte.Ortsbild {
  readonly ok: true;
  /** Newest first, hidden ones included. */
  readonly besuche: Besucheintrag[];
}

/** Its own sums are the vehicle's side of the trip; the kitty's posts count only in `gesamt`. */
export interface Reiseauswertung extends Reiseorte.Reisebild {
  readonly ok: true;
  readonly gesamt: Reisekasse.Reisegesamt;
  /**
   * True when the stored vehicle carries `geliehen`; `gesamt` then counts variable costs as kitty
   * costs.
   */
  readonly geliehen: boolean;
  readonly artNamen: ReadonlyMap<string, string>;
  readonly zahlungNamen: ReadonlyMap<string, string>;
  readonly kassen: Kassenansicht[];
  /**
   * Picked by the stored group, so variable costs that a borrower's `gesamt` counts as kitty are
   * not among them.
   */
  readonly reisekassePosten: Postenstand[];
  /** In the order of time, hidden ones included. */
  readonly besuche: Besucheintrag[];
}

/** What a place and what a trip have cost. Computed for every drawing, never stored. */
const ortsauswertungDaten = abschnitt({
  /** The posts of all vehicles, hidden ones too, in no order. */
  kostenAlleSammeln(): Promise<readonly Postenstand[]> {
    return this.mitVerlaufListe<Posten>('kosten', 'kosten');
  },

  async ortAuswertung(ortId: string): Promise<Ortauswertung | null> {
    const [ort, besuche, kosten, arten] = await Promise.all([
      this.speicher.holen('orte', ortId),
      this.besuchListe({ ortId }),
      this.kostenAlleSammeln(),
      this.kostenartenListe(),
    ]);
    // A place of another `datenraumId` is answered like an unknown one, with null.
    if (!ort || ort['datenraumId'] !== this.datenraumId) return null;
    const dort = werteVon(kosten).filter((werte) => werte['ortId'] === ortId);
    return {
      ok: true,
      ...Reiseorte.ortAuswertung(werteVon(besuche), dort, namenNachWert(arten)),
      besuche,
    };
  },

  /** Whoever has loaded the activity already hands it in. */
  async reiseAuswertung(
    reise: string | AktivitaetGeladen,
    optionen: { readonly fixEin?: boolean } = {},
  ): Promise<Reiseauswertung | null> {
    const aktivitaetId = typeof reise === 'string' ? reise : reise.aktivitaet.id;
    // The id is known before the activity is loaded, so all reads can run at once; an activity
    // that was handed in passes through `Promise.all` as it is.
    const [a, orte, besuche, kosten, artNamen, zahlungNamen, kassen] = await Promise.all([
      typeof reise === 'string' ? this.aktivitaetLaden(reise) : reise,
      this.mitVerlaufListe('orte', 'ort'),
      this.besuchListe({ aktivitaetId }),
      this.kostenAlleSammeln(),
      this.kostenartenListe().then(namenNachWert),
      this.zahlungsmittelListe().then(namenNachWert),
      this.kassenListe(aktivitaetId),
    ]);
    if (!a) return null;
    const geliehen = (await this.speicher.holen('fahrzeuge', a.fahrzeug.id))?.geliehen;
    const posten = kosten.filter(({ aktuell }) => aktuell.werte['aktivitaetId'] === aktivitaetId);
    // `besuchListe` gives the newest first; this reversed copy serves both the rules and the
    // result.
    const chronologisch = besuche.toReversed();
    // With posts of 30 in `variabel` and 12 in `reisekasse`, the trip's own sum is 30, while
    // `gesamt` starts from 42 and adds the fixed share.
    return {
      ok: true,
      ...Reiseorte.reiseAuswertung({
        kosten: werteVon(posten).filter(({ gruppe }) => gruppe !== 'reisekasse'),
        besuche: werteVon(chronologisch),
        plan: Reiseorte.planAus(a.aktuell.werte),
        orteNamen: namenVon(orte),
        artNamen,
      }),
      gesamt: Reisekasse.reiseGesamt({
        kosten: geliehen ? werteVon(posten).map(alsReisekosten) : werteVon(posten),
        von: a.aktuell.werte.vonDatum,
        bis: a.aktuell.werte.bisDatum,
        personen: a.besatzung.length,
        fixPosten: geliehen ? fixkostenDesBesitzers(geliehen) : fixkosten(kosten, a.fahrzeug.id),
        fixEin: optionen.fixEin !== false,
        zahlungsmittel: zahlungNamen,
        heute: this.heute(),
      }),
      geliehen: Boolean(geliehen),
      artNamen,
      zahlungNamen,
      kassen,
      reisekassePosten: posten.filter(({ aktuell }) => aktuell.werte['gruppe'] === 'reisekasse'),
      besuche: chronologisch,
    };
  },
});

type OrtsauswertungDaten = typeof ortsauswertungDaten;
/**
 * Merging the interface makes these methods known to the type `Daten`, so other sections can call
 * them through `this`; it has no effect at run time.
 */
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends OrtsauswertungDaten {}
}

/**
 * Needs the posts of all trips, not just those of this one: a fixed post belongs to the vehicle
 * and need not name an activity.
 */
function fixkosten(kosten: readonly Postenstand[], fahrzeugId: string): MitWerten[] {
  return kosten
    .filter(({ objekt }) => objekt.fahrzeugId === fahrzeugId)
    .map(({ aktuell }) => aktuell)
    .filter(({ werte }) => werte['gruppe'] === 'fix' && zaehltMit(werte));
}

/**
 * Turns each year's amount into a single fixed post on its first day: `{ 2026: 3650 }` becomes
 * 3650 dated 2026-01-01. Without `fixJahre` there are none.
 */
function fixkostenDesBesitzers({ fixJahre }: Geliehen): MitWerten[] {
  return Object.entries(fixJahre ?? {}).map(([jahr, betrag]) => ({
    werte: { gruppe: 'fix', rhythmus: 'einmalig', betrag, datum: `${jahr}-01-01` },
  }));
}

/** Fuel, berths and tolls are the borrower's travel costs, not costs of a vehicle of his. */
function alsReisekosten(werte: Werte): Werte {
  // Changes a copy, because the same loaded posts also feed the trip's own sums, where the group
  // must still be `variabel`.
  return werte['gruppe'] === 'variabel' ? { ...werte, gruppe: 'reisekasse' } : werte;
}

function werteVon(staende: readonly Stand<unknown>[]): Werte[] {
  return staende.map(({ aktuell }) => aktuell.werte);
}
