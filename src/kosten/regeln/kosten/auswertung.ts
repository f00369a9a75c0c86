/*
 * Turns the posts, master data, activities and counter readings of one vehicle into the figures of
 * one year. Each group is summed first, the loss in value joins as a further part, and the total
 * of these is then divided by months, days of use and kilometres. Amounts run in pairs, the whole
 * year and the part up to today, and each figure has to take the right one of the two. It is pure
 * computation: today's date comes in as a value.
 */
import { nurText, type Werte } from '../../../kern/regeln/werte.ts';
import { betragAus, type MitWerten, runde, summe } from '../geld.ts';
import { imJahr, type Jahresbetrag, jahresbetrag } from './anteil.ts';
import {
  type Ablesung,
  type Jahresstrecke,
  kilometerImJahr,
  type Nutzung,
  nutzungstage,
  type Zeitraum,
} from './nutzung.ts';
import { type Fahrzeuggruppe, type Grundlage, grundlageVon } from './tabellen.ts';
import { type Wertverlust, wertFrage, wertverlust } from './wertverlust.ts';

export interface Auswertungsangaben {
  readonly jahr: number;
  readonly heute: string;
  /** The visible posts of the vehicle. */
  readonly eintraege: readonly MitWerten[];
  readonly stamm: Werte | null;
  /** Those that are not cancelled. */
  readonly aktivitaeten: readonly Zeitraum[];
  readonly staende: readonly Ablesung[];
}

export interface Gruppensumme extends Jahresbetrag {
  readonly anzahl: number;
  /**
   * Taken only from posts that have a share in the year.
   */
  readonly grundlage: Grundlage | null;
}

/** The own vehicle against a rented one on the days used so far. */
export interface Vergleich {
  readonly preisTag: number;
  readonly bezeichnung: string | null;
  readonly grundlage: Grundlage;
  readonly tage: number;
  readonly eigen: number;
  readonly miete: number;
  /** Above 0 the own vehicle was dearer. */
  readonly differenz: number;
  /**
   * Measured against the costs of the whole year, unlike eigen and differenz, which stop at today.
   */
  readonly guenstigerAbTage: number;
}

export interface Auswertung {
  readonly jahr: number;
  readonly gruppen: Readonly<Record<Fahrzeuggruppe, Gruppensumme>>;
  readonly wertverlust: Wertverlust;
  readonly gesamt: Jahresbetrag;
  /**
   * Depends only on whether there is a total above 0, not on where the single amounts come from.
   */
  readonly gesamtGrundlage: 'gerechnet' | null;
  readonly nutzung: Nutzung;
  readonly km: Jahresstrecke | null;
  readonly proJahr: number;
  readonly proMonat: number;
  /** These two take the costs up to today, so that costs and use cover the same time. */
  readonly proTag: number | null;
  readonly proKm: number | null;
  /**
   * Null without master data or without a daily price above 0.
   */
  readonly vergleich: Vergleich | null;
  readonly wertFrage: boolean;
}

/** What a vehicle costs in a year, a month, a day of use and a kilometre. */
export function auswertung(angaben: Auswertungsangaben): Auswertung {
  const { jahr, heute, stamm } = angaben;
  const gruppen = jeGruppe((gruppe) => gruppensumme(gruppe, angaben));
  const verlust = wertverlust(stamm, jahr, heute);
  // Adds the rounded parts, so the total agrees with the figures shown beside it.
  const gesamt = zusammen([...Object.values(gruppen), verlust]);
  const nutzung = nutzungstage(angaben.aktivitaeten, jahr, heute);
  const km = kilometerImJahr(angaben.staende, jahr, heute);
  // With 2400 for the year, 600 of it up to today and 20 days used, proMonat is 200 and proTag is
  // 30. Without a day of use proTag is null, which avoids a division by 0; without a distance
  // proKm is null too.
  return {
    jahr,
    gruppen,
    wertverlust: verlust,
    gesamt,
    gesamtGrundlage: gesamt.summe > 0 ? 'gerechnet' : null,
    nutzung,
    km,
    proJahr: gesamt.summe,
    proMonat: runde(gesamt.summe / 12),
    proTag: nutzung.genutzt > 0 ? runde(gesamt.bisher / nutzung.genutzt) : null,
    proKm: km && runde(gesamt.bisher / km.km),
    vergleich: stamm && vergleich(stamm, gesamt, nutzung.genutzt),
    wertFrage: wertFrage(stamm, heute),
  };
}

export function jeGruppe<T>(wert: (gruppe: Fahrzeuggruppe) => T): Record<Fahrzeuggruppe, T> {
  return { fix: wert('fix'), variabel: wert('variabel'), instandhaltung: wert('instandhaltung') };
}

function gruppensumme(
  gruppe: Fahrzeuggruppe,
  { eintraege, jahr, heute }: Auswertungsangaben,
): Gruppensumme {
  // A post of 50 a month that starts in October, seen in November of that year, gives summe 150,
  // bisher 100 and noch 50. Posts without a share are dropped before counting, so anzahl covers
  // just those behind the sum. A post of an unknown group matches no call and is missing from the
  // total as well.
  const anteile = eintraege
    .filter(({ werte }) => werte?.['gruppe'] === gruppe)
    .map(({ werte }) => ({ ...imJahr(werte, jahr, heute), grundlage: werte?.['grundlage'] }))
    .filter((anteil) => anteil.summe > 0);
  return {
    ...zusammen(anteile),
    anzahl: anteile.length,
    grundlage: grundlageVon(anteile.map(({ grundlage }) => grundlage)),
  };
}

/**
 * Rounds again after adding, since sums of cents pick up binary residue, and derives noch from the
 * rounded values. No parts give 0 throughout.
 */
function zusammen(teile: readonly Jahresbetrag[]): Jahresbetrag {
  return jahresbetrag(
    summe(teile, (teil) => teil.summe),
    summe(teile, (teil) => teil.bisher),
  );
}

function vergleich(stamm: Werte, gesamt: Jahresbetrag, tage: number): Vergleich | null {
  const preisTag = betragAus(stamm['vergleichPreisTag']);
  if (preisTag <= 0) return null;
  const miete = runde(preisTag * tage);
  // At 2400 a year and 90 a day the last figure is 240000 / 9000 = 26.7, rounded up to 27 days.
  // The fallback to 1 keeps a price that rounds to 0 cents from dividing by 0.
  return {
    preisTag,
    bezeichnung: nurText(stamm['vergleichBezeichnung']) || null,
    grundlage: stamm['vergleichGrundlage'] === 'geschaetzt' ? 'geschaetzt' : 'eingegeben',
    tage,
    eigen: gesamt.bisher,
    miete,
    differenz: runde(gesamt.bisher - miete),
    // In cents: as binary fractions 99.90 ÷ 33.30 is a little more than 3.
    guenstigerAbTage: Math.ceil(Math.round(gesamt.summe * 100) / (Math.round(preisTag * 100) || 1)),
  };
}
