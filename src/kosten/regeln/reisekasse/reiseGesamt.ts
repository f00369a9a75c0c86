/*
 * Adds up what a trip has cost and breaks the sum down by side, by kind of cost and by payment
 * means. The posts are filtered once, and both sides and the payment means are built from that
 * same list, so they cover the same posts. The share of the fixed costs is worked out in any case,
 * but enters the total only while it is switched on. The averages per day and per person then
 * divide that total.
 */
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { textOderNull, type Werte } from '../../../kern/regeln/werte.ts';
import { betragAus, type MitWerten, runde, summe, zaehltMit } from '../geld.ts';
import { type Grundlage, grundlageVon } from '../kosten/tabellen.ts';
import { type FixAnteil, fixAnteil, reiseTage } from './fixAnteil.ts';
import { BAR } from './kasse.ts';

export interface Reiseangaben {
  /** The values of all posts of the activity. */
  readonly kosten: readonly Werte[];
  readonly von: unknown;
  readonly bis: unknown;
  readonly personen?: number;
  /** The visible fixed posts of the vehicle. */
  readonly fixPosten?: readonly MitWerten[];
  /**
   * Left out, this means on; only an explicit false keeps the fixed costs out of the total.
   */
  readonly fixEin?: boolean;
  /** The labels of the payment means. */
  readonly zahlungsmittel?: ReadonlyMap<string, string>;
  readonly heute: string;
}

export interface Teilsumme {
  readonly summe: number;
  readonly anzahl: number;
}

export interface Reiseseite extends Teilsumme {
  readonly nachArt: readonly (Teilsumme & { readonly art: string | null })[];
  readonly grundlage: Grundlage | null;
}

export interface Reisegesamt {
  readonly fahrzeug: Reiseseite;
  readonly reisekasse: Reiseseite;
  readonly fixAnteil: FixAnteil & {
    readonly eingerechnet: boolean;
    readonly grundlage: 'gerechnet' | null;
  };
  /**
   * The sum of both sides, whether or not the fixed costs are switched on.
   */
  readonly ohneFix: number;
  readonly gesamt: number;
  readonly gesamtGrundlage: 'gerechnet' | null;
  /**
   * Null without a valid start, whereas `fixAnteil.tage` is 0 in that case.
   */
  readonly tage: number | null;
  readonly personen: number;
  readonly proTag: number | null;
  readonly proPerson: number | null;
  readonly proTagPerson: number | null;
  readonly nachZahlungsmittel: readonly (Teilsumme & {
    readonly id: string | null;
    readonly label: string;
  })[];
}

/** What a trip has cost: the vehicle and the kitty apart, with the fixed costs of its days. */
export function reiseGesamt(reise: Reiseangaben): Reisegesamt {
  const posten = reise.kosten.filter((w) => zaehltMit(w) && betragAus(w['betrag']) > 0);
  // Whatever is not marked 'reisekasse' falls to the vehicle, a post without a group included, so
  // no post is lost between the two sides.
  const fahrzeug = reiseseite(posten.filter((w) => w['gruppe'] !== 'reisekasse'));
  const reisekasse = reiseseite(posten.filter((w) => w['gruppe'] === 'reisekasse'));
  const fix = fixAnteil(reise.fixPosten ?? [], reise.von, reise.bis, reise.heute);
  // A share of 0 is never reported as included, even when the switch is on.
  const eingerechnet = reise.fixEin !== false && fix.summe > 0;
  const ohneFix = runde(fahrzeug.summe + reisekasse.summe);
  const gesamt = runde(ohneFix + (eingerechnet ? fix.summe : 0));
  const tage = reiseTage(reise.von, reise.bis);
  // A negative count becomes 0, and 0 persons give null averages below instead of a division by
  // zero.
  const personen = Math.max(0, reise.personen ?? 0);
  // Each average divides the total itself, not another rounded average: 84 euros over 4 days and 3
  // persons give 21 per day, 28 per person and 7 for both.
  return {
    fahrzeug,
    reisekasse,
    fixAnteil: { ...fix, eingerechnet, grundlage: fix.summe > 0 ? 'gerechnet' : null },
    ohneFix,
    gesamt,
    gesamtGrundlage: gesamt > 0 ? 'gerechnet' : null,
    tage,
    personen,
    proTag: gesamt > 0 && tage ? runde(gesamt / tage) : null,
    proPerson: gesamt > 0 && personen ? runde(gesamt / personen) : null,
    proTagPerson: gesamt > 0 && tage && personen ? runde(gesamt / tage / personen) : null,
    nachZahlungsmittel: summenNach(posten, 'bezahltMit').map(([id, teil]) => ({
      id,
      label: zahlungsLabel(id, reise.zahlungsmittel),
      ...teil,
    })),
  };
}

function reiseseite(posten: readonly Werte[]): Reiseseite {
  return {
    ...teilsumme(posten),
    nachArt: summenNach(posten, 'kostenart').map(([art, teil]) => ({ art, ...teil })),
    grundlage: grundlageVon(posten.map((werte) => werte['grundlage'])),
  };
}

/** The largest sum first. */
function summenNach(posten: readonly Werte[], key: string): [string | null, Teilsumme][] {
  // Posts without a text under the key share one group whose key is null.
  return [...gruppiere(posten, (werte) => textOderNull(werte[key]))]
    .map(([wert, gruppe]): [string | null, Teilsumme] => [wert, teilsumme(gruppe)])
    .sort(([, a], [, b]) => b.summe - a.summe);
}

function teilsumme(posten: readonly Werte[]): Teilsumme {
  return { summe: runde(summe(posten, (werte) => werte['betrag'])), anzahl: posten.length };
}

/**
 * A name from the given map wins. Cash has a fallback of its own because its id is a constant; any
 * other id without a name is 'unbekannt'.
 */
function zahlungsLabel(id: string | null, namen?: ReadonlyMap<string, string>): string {
  if (id === null) return 'ohne Angabe';
  return namen?.get(id) ?? (id === BAR ? 'Bar' : 'unbekannt');
}
