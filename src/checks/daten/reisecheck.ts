/*
 * Adds the online checks of trips to the shared data object: it gathers the input, builds the
 * request, runs a check and reads stored ones back. Every method loads its helpers from teil.ts
 * when it is called. Where a method takes an `abschnittId`, null stands for the whole trip, and
 * istCheckVon compares with the same null to keep trip checks and day checks apart. Lists are
 * picked and sorted on the short extracts from checkauszuege, while full records are fetched by
 * id.
 */
import { IST_STORNIERT, NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { type Checkfehler, rcFehler } from '../regeln/checkfehler.ts';
import type { Checkauszug, Checkzeile } from '../regeln/checkzeile.ts';
import type { Checkaktivitaet } from '../regeln/eingabe.ts';
import type { Checkeinstellung } from '../regeln/einstellung.ts';
import type * as Reisecheck from '../regeln/reisecheck/index.ts';
import type { Regelbilanz, Ueberblick } from '../regeln/reisecheckRegeln/index.ts';
import type { Reisecheck as Checksatz } from '../regeln/saetze.ts';
import type { Checkanfrage } from './anfrage.ts';

export interface Checkeingabe {
  readonly aktivitaet: Checkaktivitaet;
  readonly eingabe: Reisecheck.Checkeingabe;
}

/**
 * Evaluation and requirements are worked out from the stored answer at each loading; they are not
 * read from the record.
 */
export interface CheckGeladen {
  readonly check: Checksatz;
  readonly auswertung: Reisecheck.Auswertung;
  readonly anforderungen: readonly Reisecheck.Anforderung[];
}

export interface Checkansicht {
  readonly aktivitaet: Checkaktivitaet;
  readonly einstellung: Checkeinstellung;
  /**
   * Null when no request can be built; `fehler` is filled from the request in either case.
   */
  readonly anfrage: { readonly vorschau: readonly string[]; readonly stand: string } | null;
  readonly fehler: readonly string[];
  readonly checks: readonly Checkzeile[];
  /** What earlier checks have left in these places and areas. */
  readonly regeln: Ueberblick | null;
}

export interface Checkuebersicht
  extends Pick<
    Checkaktivitaet,
    'id' | 'name' | 'fahrzeugName' | 'vonDatum' | 'bisDatum' | 'status'
  > {
  /**
   * Null without a check of the whole trip. Its `veraltet` is null too, as the overview builds no
   * request to compare with.
   */
  readonly letzter: Checkzeile | null;
}

/** The online check of a trip, or of one day of it. Without `abschnittId` it is the whole trip's. */
const reisecheckDaten = abschnitt({
  async reisecheckEingabe(
    aktivitaetId: string,
    abschnittId: string | null = null,
  ): Promise<Checkeingabe | null> {
    const { checkaktivitaet, checkreiseLaden, eingabeLaden } = await import('./teil.ts');
    const reise = await checkreiseLaden(this, aktivitaetId, abschnittId);
    if (!reise) return null;
    return { aktivitaet: checkaktivitaet(reise), eingabe: await eingabeLaden(this, reise) };
  },

  // Null means that checkreiseLaden found no such trip or day. A request that cannot be built
  // still comes back, with `ok` false and its errors.
  async reisecheckAnfrage(
    aktivitaetId: string,
    abschnittId: string | null = null,
  ): Promise<Checkanfrage | null> {
    const { anfrageFuer, checkreiseLaden } = await import('./teil.ts');
    const reise = await checkreiseLaden(this, aktivitaetId, abschnittId);
    return reise && anfrageFuer(this, reise);
  },

  /** With `quelle` „gespeichert“ an answer that the account service already has. */
  async reisecheckStarten(
    aktivitaetId: string,
    abschnittId: string | null = null,
    { quelle }: { readonly quelle?: string } = {},
  ): Promise<{ ok: true; id: string; regeln: Regelbilanz } | Checkfehler> {
    const { checkAusfuehren } = await import('./teil.ts');
    const anfrage = await this.reisecheckAnfrage(aktivitaetId, abschnittId);
    if (!anfrage) return rcFehler(NICHT_GEFUNDEN);
    if (anfrage.aktivitaet.storniert) return rcFehler(IST_STORNIERT);
    // The run is of kind `tag` for a day, but its record gets `etappe` and the day's id. A whole
    // trip's record gets neither field here; checkauszug turns that into null, which istCheckVon
    // needs to find it. The empty `namen` of a failed request are not stored, because
    // checkAusfuehren returns the errors before it sends anything.
    const ergebnis = await checkAusfuehren(
      this,
      {
        art: abschnittId ? 'tag' : 'reise',
        fahrzeugId: anfrage.aktivitaet.fahrzeugId,
        anfrage,
        ohneZustimmung:
          'Bitte stimme zuerst zu, dass die Angaben zur Reise an den Dienst gehen dürfen.',
        satz: {
          aktivitaetId,
          namen: anfrage.ok ? anfrage.namen : {},
          ...(abschnittId && { art: 'etappe', abschnittId }),
        },
      },
      quelle,
    );
    if (!ergebnis.ok) return ergebnis;
    const { check } = ergebnis;
    const nichtGespeichert = { ok: false, grund: 'fehler' } as const;
    // The check is already stored at this point, so trouble with the rules must not make the run
    // look failed: the caller still gets the id, and only `regeln` reports the failure.
    try {
      // Whoever plans another way meanwhile must not find there what holds on the first one.
      const nun = await this.reisecheckAnfrage(aktivitaetId, abschnittId);
      // `anfrage` was ok, or the run would have ended above, so its side is a string. A trip that
      // is gone or has no valid request by now gives null and cannot match.
      const regeln =
        reiseweg(nun) === reiseweg(anfrage)
          ? await this.reisecheckRegelnSpeichern(aktivitaetId, abschnittId, check)
          : nichtGespeichert;
      return { ok: true, id: check.id, regeln };
    } catch {
      return { ok: true, id: check.id, regeln: nichtGespeichert };
    }
  },

  /** Newest first. */
  async reisecheckListe(
    aktivitaetId: string,
    abschnittId: string | null = null,
  ): Promise<Checksatz[]> {
    const { istCheckVon, neuesterZuerst } = await import('./teil.ts');
    // Choosing and sorting need only the extracts; the large records are then fetched for the
    // matching ids alone.
    const auszuege = (await this.checkauszuege()).filter(istCheckVon(aktivitaetId, abschnittId));
    const ids = auszuege.sort(neuesterZuerst).map(({ id }) => id);
    return this.speicher.gehalten('reisechecks', ids);
  },

  async reisecheckLaden(id: string): Promise<CheckGeladen | null> {
    const { Reisecheck } = await import('./teil.ts');
    const [check] = await this.speicher.gehalten('reisechecks', [id]);
    if (!check) return null;
    // A record without an answer is evaluated like an empty answer.
    const ergebnis = check.ergebnis ?? {};
    return {
      check,
      auswertung: Reisecheck.auswerten(ergebnis),
      anforderungen: Reisecheck.sortiert(ergebnis),
    };
  },

  async reisecheckAnsicht(
    aktivitaetId: string,
    abschnittId: string | null = null,
  ): Promise<Checkansicht | null> {
    const { anfrageFuer, checkreiseLaden, istCheckVon, neuesterZuerst, rcZeile, ueberblickAus } =
      await import('./teil.ts');
    const reise = await checkreiseLaden(this, aktivitaetId, abschnittId);
    if (!reise) return null;
    // Only the overview of the rules may fail: it becomes null and the page still opens, while a
    // failure of one of the others rejects the whole call.
    const [anfrage, einstellung, auszuege, regeln] = await Promise.all([
      anfrageFuer(this, reise),
      this.reisecheckEinstellung(),
      this.checkauszuege(),
      ueberblickAus(this, reise).catch(() => null),
    ]);
    // A check stored with `stand` "x" is outdated if this is "y", current if it is "x", and
    // undecided if it is null.
    const jetzt = anfrage.ok ? anfrage.stand : null;
    return {
      aktivitaet: anfrage.aktivitaet,
      einstellung,
      anfrage: anfrage.ok ? { vorschau: anfrage.vorschau, stand: anfrage.stand } : null,
      fehler: anfrage.fehler,
      checks: auszuege
        .filter(istCheckVon(aktivitaetId, abschnittId))
        .sort(neuesterZuerst)
        .map((auszug) => rcZeile(auszug, jetzt)),
      regeln,
    };
  },

  /** Every activity that is not cancelled, with the latest check of the whole trip. */
  async reisecheckUebersicht(): Promise<Checkuebersicht[]> {
    const { neuesterZuerst, rcZeile } = await import('./teil.ts');
    const [aktivitaeten, auszuege] = await Promise.all([
      this.aktivitaetenListe(),
      this.checkauszuege(),
    ]);
    // Day checks carry an `abschnittId`; neither they nor checks of kind `grund` may pass for a
    // check of the whole trip.
    const ganze = auszuege.filter(({ art, abschnittId }) => art !== 'grund' && !abschnittId);
    // In a Map the last entry for a key wins, so the newest check has to come last. Checks of one
    // trip from 1 May and 3 May are sorted to 3, 1, reversed to 1, 3, and the one from 3 May
    // stays.
    const letzte = new Map(
      ganze
        .sort(neuesterZuerst)
        .reverse()
        .map((auszug) => [auszug.aktivitaetId, auszug]),
    );
    return aktivitaeten
      .filter(({ status }) => status !== 'storniert')
      .map(({ objekt: { id }, aktuell: { werte }, fahrzeugName, status }) => {
        const auszug = letzte.get(id);
        return {
          id,
          name: werte.bezeichnung,
          fahrzeugName,
          vonDatum: werte.vonDatum,
          bisDatum: werte.bisDatum,
          status,
          letzter: auszug ? rcZeile(auszug, null) : null,
        };
      });
  },

  /** The few values of each check that lists show. */
  async checkauszuege(): Promise<Checkauszug[]> {
    const { checkauszug } = await import('./teil.ts');
    // The spread gives each caller an array of its own.
    return [...(await this.speicher.auszuege('reisechecks', 'checkauszuege', checkauszug))];
  },
});

type ReisecheckDaten = typeof reisecheckDaten;
/**
 * Merges the methods above into the type `Daten`, so that calls through `this` and from other
 * modules are typed.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ReisecheckDaten {}
}

/**
 * The part of a request that decides whether rules found for it still fit: areas and route plan.
 * Other changes to the trip do not count.
 */
function reiseweg(anfrage: Checkanfrage | null): string | null {
  if (!anfrage?.ok) return null;
  const { areas, routePlan } = anfrage.anfrage.trip;
  // Text makes the comparison one by value. Order matters: areas A, B and areas B, A give
  // different strings.
  return JSON.stringify([areas, routePlan]);
}
