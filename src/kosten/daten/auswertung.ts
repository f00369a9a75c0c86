/*
 * Gathers what the yearly costs of vehicles are reckoned from and leaves the reckoning itself to
 * the rules. One vehicle and the overview of all take the same path, so their figures cannot drift
 * apart. Posts, activities and names are loaded first and grouped by vehicle; master data and
 * odometer readings are then fetched for each vehicle side by side.
 */
import type { Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { fortlaufend } from '../../zaehler/regeln/folge.ts';
import { TACHO, zaehlerreihe, zaehltDaneben } from '../../zaehler/regeln/gebrauch.ts';
import {
  type Fahrzeugkosten,
  fahrzeugkosten,
  type Kostenuebersicht,
  type Strecke,
} from '../regeln/fahrzeugkosten.ts';
import { jahrGueltig } from '../regeln/kalender.ts';
import { mitNamen, type Posten } from '../regeln/posten.ts';

/** What vehicles cost in a year; without a valid year, in the current one. */
const kostenauswertungDaten = abschnitt({
  async kostenAuswertung(fahrzeugId: string, jahr?: unknown): Promise<Fahrzeugkosten | null> {
    const fahrzeug = await this.fahrzeugLaden(fahrzeugId);
    // An unknown vehicle gives an empty list, hence no first result, and the answer is null.
    const [ergebnis] = fahrzeug ? await auswerten(this, [fahrzeug], jahr) : [];
    return ergebnis?.auswertung ?? null;
  },

  /** All vehicles by name, also those that are given away. */
  async kostenUebersicht(jahr?: unknown): Promise<Kostenuebersicht[]> {
    return auswerten(this, await this.fahrzeugListe({ alle: true }), jahr);
  },
});

type KostenauswertungDaten = typeof kostenauswertungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KostenauswertungDaten {}
}

/** Posts, activities and names are read once, however many vehicles there are. */
async function auswerten(
  daten: Daten,
  fahrzeuge: readonly Fahrzeugstand[],
  jahr: unknown,
): Promise<Kostenuebersicht[]> {
  const [allePosten, alleAktivitaeten, namen] = await Promise.all([
    daten.mitVerlaufListe<Posten>('kosten', 'kosten'),
    daten.mitVerlaufListe('aktivitaeten', 'aktivitaet'),
    daten.kostenNamen(fahrzeuge.map(({ fahrzeug }) => fahrzeug.id)),
  ]);
  // Kitty posts are dropped here. Hidden ones stay in, because the result lists them separately.
  const posten = gruppiere(
    allePosten.filter(({ aktuell }) => aktuell.werte['gruppe'] !== 'reisekasse'),
    ({ objekt }) => objekt.fahrzeugId,
  );
  // A cancelled activity must not reach the reckoning, or its days would lower the cost per day.
  const aktivitaeten = gruppiere(
    alleAktivitaeten.map(({ aktuell }) => aktuell.werte).filter((w) => w['status'] !== 'storniert'),
    (werte) => werte['fahrzeugId'],
  );
  return Promise.all(
    fahrzeuge.map(async ({ fahrzeug, aktuell }) => {
      const [stamm, strecke] = await Promise.all([
        daten.kostenstammLaden(fahrzeug.id),
        gefahren(daten, fahrzeug.id),
      ]);
      const auswertung = fahrzeugkosten({
        fahrzeug,
        fahrzeugAktuell: aktuell,
        jahr: jahrGueltig(jahr) ? jahr : daten.jahrVon(),
        heute: daten.heute(),
        posten: (posten.get(fahrzeug.id) ?? []).map((stand) => mitNamen(stand, namen)),
        aktivitaeten: aktivitaeten.get(fahrzeug.id) ?? [],
        stamm,
        strecke,
      });
      return { fahrzeug, aktuell, auswertung };
    }),
  );
}

/** What the vehicle has driven, whichever of its instruments has counted it. */
async function gefahren(daten: Daten, fahrzeugId: string): Promise<Strecke | null> {
  const liste = await daten.zaehlerListe(fahrzeugId);
  // Instruments that count alongside are taken out before the row is formed; otherwise the same
  // kilometres would be counted twice.
  const reihe = zaehlerreihe(
    liste.filter((einer) => !zaehltDaneben(einer)),
    TACHO,
  );
  // The last instrument in the row gives the distance its name, although the readings of the whole
  // row go into it. Without an instrument there is no distance, which is null and not zero.
  const zaehler = reihe.at(-1);
  if (!zaehler) return null;
  const staende = fortlaufend(await daten.abgeleseneZaehler(reihe), TACHO.art);
  return { bezeichnung: zaehler.bezeichnung, staende };
}
