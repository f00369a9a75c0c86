/*
 * Turns raw input into checked values for a deadline or a completion. Both checks start with
 * pruefeGegenHeute and then work on its werte and fehler in place, filling gaps and adding
 * messages. The result is ok only when no message is left, and the values come back either way.
 * ausgangsstand is a step of its own: it takes the starting values and the counter and settles
 * which reading a new deadline counts from.
 */
import {
  absage,
  type Ergebnis,
  hatMeldung,
  type Meldungen,
} from '../../../kern/regeln/ergebnis.ts';
import { zahlMit } from '../../../kern/regeln/hilfen/index.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { datumBisHeute, type Geprueft, pruefeGegenHeute } from '../pruefung.ts';
import { FELDER_ERLEDIGT, felder } from './felder.ts';
import type { Durchfuehrung, Fristwerte } from './frist.ts';

/** What a new deadline counts from, as the user gave it. */
export type Ausgang = { readonly zuletztAm?: string | null; readonly zuletztStand?: number | null };

export type Erledigung = Pick<Durchfuehrung, 'datum' | 'zaehlerstand' | 'notiz'>;

/** The counter that a deadline follows. */
interface Zaehlerlage {
  readonly einheit: string;
  /**
   * Null while the counter has no reading yet.
   */
  readonly stand: { readonly wert: number } | null;
}

/** The fields that count in the unit of the chosen counter. */
export const ZAEHLERMENGEN = ['zaehlerWert', 'vorwarnZaehler', 'zuletztStand'];

/**
 * The order matters: gaps are filled first, then the limits are compared, and only then are
 * amounts without a counter dropped.
 */
export function pruefeFrist(
  roh: Rohwerte | null | undefined,
  mitAusgang: boolean,
  heute: string,
): Geprueft<Fristwerte & Ausgang> {
  const { werte, fehler } = pruefeGegenHeute(felder(mitAusgang), roh, heute);
  if (!werte['kategorie']) fehler['kategorie'] = 'Bitte die Art der Frist wählen.';
  // A unit without a number means nothing and is cleared; a number without a unit counts as
  // months, so 12 alone becomes 12 months.
  werte['kalenderEinheit'] = werte['kalenderWert'] ? (werte['kalenderEinheit'] ?? 'monate') : null;
  werte['wirkung'] ??= 'warnen';
  werte['vorwarnTage'] ??= 0;
  // Has to run before the next line, which would otherwise wipe a limit that lacks its counter
  // instead of reporting it.
  grenzenPruefen(werte as Fristwerte, fehler);
  if (!werte['zaehlerId']) Object.assign(werte, { zaehlerWert: null, vorwarnZaehler: null });
  return { ok: !hatMeldung(fehler), werte: werte as Fristwerte, fehler };
}

/** The reading that a new deadline counts from: without date and reading, the present one. */
export function ausgangsstand(
  { zuletztAm, zuletztStand }: Ausgang,
  zaehler: Zaehlerlage | null,
): Ergebnis<{ zaehlerstand: number | null }> {
  // Without a counter only the calendar counts, so there is no reading to ask for.
  if (!zaehler) return { ok: true, zaehlerstand: null };
  const aktuell = zaehler.stand?.wert ?? null;
  // With the counter at 1500, a given 1200 stays 1200, and no input at all gives 1500. A date
  // alone gives null and is refused, because the present reading doesn't tell what the counter
  // showed on that day.
  const zaehlerstand = zuletztStand ?? (zuletztAm ? null : aktuell);
  if (zaehlerstand === null) {
    return absage({
      zuletztStand:
        'Bitte den Zählerstand angeben, bei dem die Frist zuletzt erledigt wurde, oder trage zuerst einen aktuellen Zählerstand ein.',
    });
  }
  // Can only be compared when the counter has a reading; without one, the given value is taken as
  // it is.
  if (aktuell !== null && zaehlerstand > aktuell) {
    return absage({
      zuletztStand: `Dieser Stand ist höher als der aktuelle Zählerstand (${zahlMit(aktuell, zaehler.einheit)}). Trage zuerst den aktuellen Zählerstand ein.`,
    });
  }
  return { ok: true, zaehlerstand };
}

export function pruefeErledigung(
  roh: Rohwerte | null | undefined,
  { zaehler, letzte }: { zaehler: Zaehlerlage | null; letzte: Durchfuehrung | null },
  heute: string,
): Geprueft<Erledigung> {
  const pruefung = pruefeGegenHeute(FELDER_ERLEDIGT, roh, heute, { ohneBezeichnung: true });
  const { werte, fehler } = pruefung;
  const datum = datumBisHeute(pruefung, 'datum', heute);
  // A reading that already has a message is left alone, so the first message stands.
  if (zaehler && !fehler['zaehlerstand']) {
    const gegeben = werte['zaehlerstand'];
    // Without an earlier reading the lower bound is zero. After 800, a 750 is refused but another
    // 800 passes.
    const vorher = letzte?.zaehlerstand ?? 0;
    // Only for today can the counter's present reading stand in for a missing one; for an earlier
    // day the user has to give it.
    if (gegeben === null && datum === heute && zaehler.stand) {
      werte['zaehlerstand'] = zaehler.stand.wert;
    } else if (gegeben === null) {
      fehler['zaehlerstand'] = 'Bitte den Zählerstand angeben, bei dem die Frist erledigt wurde.';
    } else if (Number(gegeben) < vorher) {
      fehler['zaehlerstand'] =
        `Der Stand ist niedriger als bei der letzten Erledigung (${zahlMit(vorher, zaehler.einheit)}).`;
    }
  }
  return { ok: !hatMeldung(fehler), werte: werte as Erledigung, fehler };
}

/**
 * Each message is set with ??=, so one that the field already has from the general check is kept.
 */
function grenzenPruefen(
  { kalenderWert, zaehlerId, zaehlerWert }: Fristwerte,
  fehler: Meldungen,
): void {
  if (zaehlerId && zaehlerWert === null) {
    fehler['zaehlerWert'] ??=
      'Bitte angeben, nach wie viel Strecke oder Stunden die Frist fällig wird.';
  }
  if (!zaehlerId && zaehlerWert !== null) {
    fehler['zaehlerId'] ??= 'Bitte einen Zähler wählen oder die Zählergrenze leer lassen.';
  }
  // Zero isn't null and so passes the check for a missing limit, yet nachZaehler treats it as no
  // limit at all.
  if (zaehlerWert === 0) fehler['zaehlerWert'] ??= 'Die Grenze muss größer als null sein.';
  // Held back while the counter fields have a message of their own, since the user has then
  // evidently begun to give a limit.
  if (!kalenderWert && !zaehlerId && !fehler['zaehlerWert'] && !fehler['zaehlerId']) {
    fehler['kalenderWert'] ??= 'Bitte mindestens eine Grenze angeben: Zeit oder Zähler.';
  }
}
