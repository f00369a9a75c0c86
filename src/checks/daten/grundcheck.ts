/*
 * Finds the home country of a vehicle, builds a request from its entries, runs that request as a
 * check and compares a stored answer with the entries of today. The data goes from heimatland
 * through grundcheckEingabe to grundcheckAnfrage, and both grundcheckStarten and grundcheckAnsicht
 * begin with that request. The comparison is not kept: grundcheckAnsicht works it out again on
 * each call. The methods become part of the shared Daten object, so they reach each other and the
 * methods of other sections through this. Helpers from ./teil.ts are imported inside the
 * functions, when they run and not when the module loads.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { alsListe, alsText, textOderNull } from '../../kern/regeln/werte.ts';
import * as Orte from '../../orte/regeln/orte/index.ts';
import { type Checkfehler, rcFehler } from '../regeln/checkfehler.ts';
import type { Checkauszug, Checkzeile } from '../regeln/checkzeile.ts';
import type { Checkeinstellung } from '../regeln/einstellung.ts';
import type * as Grundcheck from '../regeln/grundcheck/index.ts';
import type { Grundeingabe, Heimatland } from '../regeln/grundeingabe.ts';
import type * as Reisecheck from '../regeln/reisecheck/index.ts';
import type { Reisecheck as Checksatz } from '../regeln/saetze.ts';

/**
 * The input is present in both cases, so a view can still show the vehicle and its country when no
 * request could be built. Test ok before reading anfrage, vorschau or stand.
 */
export type Grundanfrage = { readonly eingabe: Grundeingabe } & (
  | { readonly ok: false; readonly fehler: readonly string[] }
  | {
      readonly ok: true;
      readonly fehler: readonly string[];
      readonly anfrage: Grundcheck.Grundanfrage;
      readonly vorschau: readonly string[];
      readonly stand: string;
    }
);

export interface Grundansicht {
  readonly fahrzeug: Pick<Grundeingabe['fahrzeug'], 'id' | 'name' | 'artName' | 'abgegeben'>;
  readonly heimat: Heimatland;
  readonly einstellung: Checkeinstellung;
  /**
   * Null when no request could be built; heimat and fahrzeug are filled even then.
   */
  readonly anfrage: { readonly vorschau: readonly string[]; readonly stand: string } | null;
  readonly fehler: readonly string[];
  readonly checks: readonly Checkzeile[];
  /**
   * Null when the vehicle has no check, when the wanted id is not among its checks, or when no
   * full record came back for it.
   */
  readonly gewaehlt: Gewaehlter | null;
  /** The answer compared with today's entries. */
  readonly zeilen: readonly Grundcheck.Vergleichszeile[];
  /**
   * Null without a chosen check, which keeps "no answer yet" apart from an answer that counts
   * nothing.
   */
  readonly zaehl: Grundcheck.Zaehlung | null;
  readonly nichtLesbar: readonly Grundcheck.Hinweis[];
  readonly kandidaten: Readonly<Record<Grundcheck.Punktart, readonly string[]>>;
}

interface Gewaehlter extends Checkzeile {
  readonly zusammenfassung: string;
  readonly warnungen: readonly string[];
  readonly dienst: Partial<Reisecheck.Dienstangaben>;
  /** The vehicle is at home in another country now. */
  readonly landWechsel: boolean;
}

/** What a vehicle must carry at home, asked once and compared anew each time. */
const grundcheckDaten = abschnitt({
  // Does not return null: without a country, land and herkunft are null and grund holds the
  // sentence for the user. With a country it is the other way round and grund is null.
  async heimatland(fahrzeugId: string): Promise<Heimatland> {
    const { standort } = await this.fahrzeugStandort(fahrzeugId);
    const { ortName = null, name: standortName = null } = standort ?? {};
    const unbekannt = (grund: string) =>
      ({ land: null, ortName, standortName, herkunft: null, grund }) as const;
    if (!standort) return unbekannt('Es ist noch kein Heimatstandort gewählt.');
    const ort = await this.ortLaden(standort.ortId);
    if (!ort) return unbekannt('Der Ort des Heimatstandorts wurde nicht gefunden.');
    const bekannt = (land: string, herkunft: 'gebiet' | 'ort') =>
      ({ land, ortName, standortName, herkunft, grund: null }) as const;
    // The area path is asked first, and the text field of the place counts only when no area of
    // level land lies on that path. A place under the area Dänemark gives Dänemark with herkunft
    // gebiet, whatever its own field says.
    const gebiet = ort.gebietPfad.find(({ ebene }) => ebene === 'land');
    if (gebiet) return bekannt(gebiet.name, 'gebiet');
    const land = textOderNull(ort.aktuell.werte['land']);
    if (land) return bekannt(land, 'ort');
    return unbekannt(
      `Beim Ort „${nameVon(ort)}“ ist das Land nicht bekannt. Prüfe den Ort über die Ortssuche (Stammdaten › Orte).`,
    );
  },

  async grundcheckEingabe(fahrzeugId: string): Promise<Grundeingabe | null> {
    const { fahrzeugbestandLaden, grundeingabeAus } = await import('./teil.ts');
    const [bestand, heimat] = await Promise.all([
      fahrzeugbestandLaden(this, fahrzeugId),
      this.heimatland(fahrzeugId),
    ]);
    return grundeingabeAus(bestand, heimat);
  },

  async grundcheckAnfrage(fahrzeugId: string): Promise<Grundanfrage | null> {
    const { Grundcheck, Reisecheck } = await import('./teil.ts');
    const eingabe = await this.grundcheckEingabe(fahrzeugId);
    if (!eingabe) return null;
    const { fahrzeug, heimat } = eingabe;
    // The country may still be null here. grundcheckAnfrage does not stop for that; anfrageBauen
    // decides whether a request comes out.
    const gebaut = Grundcheck.anfrageBauen({ heute: this.heute(), land: heimat.land, fahrzeug });
    if (!gebaut.ok) return { ...gebaut, eingabe };
    const { anfrage } = gebaut;
    // The fingerprint is taken of what ohneTag returns, not of the request itself.
    // grundcheckAnsicht hands the same value to rcZeile for each stored check, so a change in how
    // it is formed affects the checks already stored.
    return {
      ...gebaut,
      eingabe,
      vorschau: Grundcheck.vorschau(anfrage),
      stand: Reisecheck.fingerabdruck(Grundcheck.ohneTag(anfrage)),
    };
  },

  /** With `quelle` „gespeichert“ an answer that the account service already has. */
  async grundcheckStarten(
    fahrzeugId: string,
    { quelle }: { readonly quelle?: string } = {},
  ): Promise<{ ok: true; id: string } | Checkfehler> {
    const { checkAusfuehren } = await import('./teil.ts');
    const anfrage = await this.grundcheckAnfrage(fahrzeugId);
    // Both refusals come before checkAusfuehren, so a missing vehicle or one given away starts no
    // check. A request with ok false is not stopped here but handed on as it is, and
    // checkAusfuehren has to deal with both forms.
    if (!anfrage) return rcFehler('Dieses Fahrzeug wurde nicht gefunden.');
    if (anfrage.eingabe.fahrzeug.abgegeben) return rcFehler('Dieses Fahrzeug ist abgegeben.');
    const ergebnis = await checkAusfuehren(
      this,
      {
        art: 'grund',
        fahrzeugId,
        anfrage,
        ohneZustimmung:
          'Bitte stimme zuerst zu, dass die Angaben zum Fahrzeug an den Dienst gehen dürfen.',
        satz: {
          art: 'grund',
          aktivitaetId: null,
          namen: {},
          land: anfrage.eingabe.heimat.land ?? '',
        },
      },
      quelle,
    );
    // On success only the id goes to the caller; a refusal is passed through unchanged.
    return ergebnis.ok ? { ok: true, id: ergebnis.check.id } : ergebnis;
  },

  /** Newest first. */
  async grundcheckListe(fahrzeugId: string): Promise<Checksatz[]> {
    // The short extracts are filtered and sorted first, so full records are asked for this vehicle
    // alone and in that order.
    const auszuege = await auszuegeVon(this, fahrzeugId);
    return this.speicher.gehalten(
      'reisechecks',
      auszuege.map(({ id }) => id),
    );
  },

  // Null means that the vehicle was not found. A vehicle without checks still gets a view, with
  // gewaehlt and zaehl null.
  async grundcheckAnsicht(
    fahrzeugId: string,
    checkId: string | null = null,
  ): Promise<Grundansicht | null> {
    const { Grundcheck, kandidatenAus, rcZeile } = await import('./teil.ts');
    const [anfrage, einstellung, auszuege, zuordnungen] = await Promise.all([
      this.grundcheckAnfrage(fahrzeugId),
      this.reisecheckEinstellung(),
      auszuegeVon(this, fahrzeugId),
      this.zuordnungenDokument(),
    ]);
    if (!anfrage) return null;
    const { eingabe } = anfrage;
    const { id, name, artName, abgegeben, artId } = eingabe.fahrzeug;
    // Without a valid request there is no fingerprint of today, and rcZeile gets null in its
    // place.
    const jetzt = anfrage.ok ? anfrage.stand : null;
    const checks = auszuege.map((auszug) => rcZeile(auszug, jetzt));
    // No id means the newest check, the first of the sorted list. An id that is not in the list
    // chooses nothing and does not fall back to the newest.
    const zeile = checkId ? checks.find((check) => check.id === checkId) : checks[0];
    // The lines are made from extracts only; the full record with the answer is fetched for the
    // chosen one alone.
    const [check] = await this.speicher.gehalten('reisechecks', [zeile?.id]);
    const { punkte, nichtLesbar } = Grundcheck.punkteLesen(
      check?.ergebnis ?? null,
      check?.dienst ?? null,
    );
    // The assignments are looked up with the country of the chosen check, not with the home
    // country of today. If the check was made for Dänemark and the vehicle now lives in
    // Deutschland, those for Dänemark are used.
    const zeilen = Grundcheck.vergleichen({
      ...eingabe.vergleich,
      punkte,
      fahrzeugId,
      zuordnungen: Orte.zuordnungenFuer(zuordnungen, zeile?.land ?? '', artId),
    });
    return {
      fahrzeug: { id, name, artName, abgegeben },
      heimat: eingabe.heimat,
      einstellung,
      anfrage: anfrage.ok ? { vorschau: anfrage.vorschau, stand: anfrage.stand } : null,
      fehler: anfrage.fehler,
      checks,
      gewaehlt: zeile && check ? gewaehlter(zeile, check, eingabe.heimat) : null,
      zeilen,
      zaehl: check ? Grundcheck.zusammenfassung(zeilen) : null,
      nichtLesbar,
      kandidaten: kandidatenAus(eingabe),
    };
  },
});

type GrundcheckDaten = typeof grundcheckDaten;
/**
 * Adds the methods above to the type Daten. Without it, other modules that take a Daten could not
 * call them.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GrundcheckDaten {}
}

/**
 * Other kinds of checks share the same list, so both kind and vehicle must match. filter returns a
 * new array, and the sort in place therefore leaves the list from checkauszuege as it was.
 */
async function auszuegeVon(tuer: Daten, fahrzeugId: string): Promise<Checkauszug[]> {
  const { neuesterZuerst } = await import('./teil.ts');
  return (await tuer.checkauszuege())
    .filter((auszug) => auszug.art === 'grund' && auszug.fahrzeugId === fahrzeugId)
    .sort(neuesterZuerst);
}

function gewaehlter(
  zeile: Checkzeile,
  { ergebnis, dienst }: Checksatz,
  { land }: Heimatland,
): Gewaehlter {
  // Both countries must be known for a change to count: Deutschland against Dänemark gives true,
  // while a null home or an empty country of the check gives false. A missing ergebnis or dienst
  // is tolerated too.
  return {
    ...zeile,
    zusammenfassung: alsText(ergebnis?.zusammenfassung),
    warnungen: alsListe(ergebnis?.warnungen).map(alsText),
    dienst: dienst ?? {},
    landWechsel: Boolean(land && zeile.land && land !== zeile.land),
  };
}
