/*
 * Takes a hand-over file into the new owner's data: reading, a preview, then the actual creation.
 * Reading unpacks and checks the file, and its result is what the other two steps work on. The
 * preview only looks and reports an earlier take-over, matching identifiers and a missing kind of
 * vehicle. The creation asks the same questions again inside a queue, because the data may have
 * changed since, and writes only when each is answered or waived by the caller's consent.
 */
import { type Fahrzeugstand, nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Kennungstreffer } from '../../fahrzeuge/regeln/kennungen.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { alleNacheinander } from '../../kern/daten/nacheinander.ts';
import { schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import * as Sicherung from '../regeln/sicherung/index.ts';
import { appVon, erstelltAmVon } from '../regeln/sicherungskopf.ts';
import type { GeleseneUebergabe } from '../regeln/uebergabe/kopf.ts';
import type { Uebergabezahlen } from '../regeln/uebergabe/tabellen.ts';
import type { Uebernahmeart } from '../regeln/uebergabe/uebernahme.ts';
import { uebergabePruefen } from './uebergabePruefen.ts';

const regeln = () => import('../regeln/uebergabe/index.ts');

export interface Uebergabevorschau {
  readonly bezeichnung: string;
  readonly artName: string;
  readonly abgabeDatum: string;
  readonly grund: string;
  readonly erstelltAm: string | null;
  readonly app: string;
  readonly mitDateien: boolean;
  readonly dateien: number;
  readonly dateiBytes: number;
  readonly zahlen: Uebergabezahlen;
  /** The vehicle that an earlier take-over of the same give-away created. */
  readonly schonUebernommen: { am: string; bezeichnung: string; id: string } | null;
  /**
   * Vehicles here that share an identifier with the one in the file. When there are none,
   * `kennungText` is null.
   */
  readonly kennungTreffer: readonly Kennungstreffer[];
  readonly kennungText: string | null;
  /**
   * Null when the kind of the vehicle has no match here. `artFehlt` is then true, and the creation
   * would refuse.
   */
  readonly art: Uebernahmeart | null;
  readonly artFehlt: boolean;
}

/**
 * Both default to false, so without them a repeated or matching vehicle is refused.
 */
export interface Einwilligung {
  /** To create the vehicle of this give-away once more. */
  readonly nochmal?: boolean;
  /** To create it beside one that has the same identifier. */
  readonly trotzdem?: boolean;
}

/** From a chosen file to the vehicle in its new owner's list. */
export const uebernehmenDaten = abschnitt({
  /** Fails with a `Dateifehler` when the file is none of a hand-over, is damaged or needs its keyword. */
  async uebergabeLesen(datei: Blob | BufferSource, schluessel = ''): Promise<GeleseneUebergabe> {
    const gelesen = await Sicherung.auspacken(datei, schluessel);
    // Throws or narrows the type; without this call `gelesen` could not be returned as a
    // hand-over.
    uebergabePruefen(gelesen);
    return gelesen;
  },

  async uebergabeVorschau(gelesen: GeleseneUebergabe): Promise<Uebergabevorschau> {
    const Uebergabe = await regeln();
    const { kopf, dateien } = gelesen;
    const werte = Uebergabe.uebergabeWerte(kopf);
    const [fahrzeuge, kennungTreffer] = await Promise.all([
      this.fahrzeugListe({ alle: true }),
      this.kennungTreffer(werte),
    ]);
    const fahrzeug = Uebergabe.fahrzeugVon(gelesen);
    // Null for a first take-over, and the preview then passes that null on.
    const fruehere = schonUebernommenes(fahrzeuge, fahrzeug.uebergabeId);
    const art = Uebergabe.artFuerUebernahme(fahrzeug);
    return {
      bezeichnung: fahrzeug.bezeichnung,
      artName: fahrzeug.artName,
      abgabeDatum: fahrzeug.abgabeDatum,
      grund: fahrzeug.grund,
      erstelltAm: erstelltAmVon(gelesen),
      app: appVon(kopf),
      mitDateien: kopf['mitDateien'] === true,
      dateien: dateien.anzahl,
      dateiBytes: dateien.bytes,
      zahlen: Uebergabe.uebergabezahlen(Uebergabe.zugehoerige(gelesen)),
      schonUebernommen: fruehere && {
        am: fruehere.am,
        bezeichnung: nameVon(fruehere.stand),
        id: fruehere.stand.fahrzeug.id,
      },
      kennungTreffer,
      kennungText:
        kennungTreffer.length > 0 ? this.kennungTrefferText(werte, kennungTreffer) : null,
      art,
      artFehlt: art === null,
    };
  },

  /** Creates the vehicle with its history in one step, or nothing. */
  async uebergabeEinspielen(
    gelesen: GeleseneUebergabe,
    { nochmal = false, trotzdem = false }: Einwilligung = {},
  ): Promise<
    Ergebnis<
      { id: string; zahlen: Uebergabezahlen; artAngepasst: string | null },
      { schonDa?: true; doppelt?: readonly Kennungstreffer[] }
    >
  > {
    // Checked once more, since the type proves nothing at run time about where the value came
    // from.
    uebergabePruefen(gelesen);
    const Uebergabe = await regeln();
    const werte = Uebergabe.uebergabeWerte(gelesen.kopf);
    // Without an entry the vehicle would be there and never be seen.
    if (Object.keys(werte).length === 0) throw Sicherung.beschaedigt();
    const fahrzeug = Uebergabe.fahrzeugVon(gelesen);
    // Looking and writing share one turn in the queue. Otherwise two take-overs started together
    // could both find no earlier vehicle and create it twice.
    return alleNacheinander(['fahrzeuge', 'adressen'], async () => {
      const [fahrzeuge, adressen, doppelt] = await Promise.all([
        this.fahrzeugListe({ alle: true }),
        this.adressenListe(),
        this.kennungTreffer(werte),
      ]);
      const fruehere = schonUebernommenes(fahrzeuge, fahrzeug.uebergabeId);
      // Comes before the identifiers, because a vehicle taken over earlier will often match by
      // those as well, and `schonDa` is the more exact answer. `trotzdem` alone does not get past
      // this.
      if (fruehere && !nochmal) {
        const am = Hilfen.zeitpunkt(fruehere.am);
        const allgemein = `Diese Übergabe ist schon übernommen (am ${am}).`;
        return { ...absage({ allgemein }), schonDa: true };
      }
      // `nochmal` waives this too: the vehicle from the earlier take-over may carry the same
      // identifiers and would otherwise block the repetition just agreed to.
      if (doppelt.length > 0 && !trotzdem && !nochmal) {
        return { ...absage({ allgemein: this.kennungTrefferText(werte, doppelt) }), doppelt };
      }
      // Still ahead of any writing, so a refusal here leaves the data untouched.
      const art = Uebergabe.artFuerUebernahme(fahrzeug);
      if (!art) {
        return absage({
          allgemein: `Die Fahrzeugart „${fahrzeug.artName}“ gibt es hier nicht. Lege sie unter „Fahrzeugarten verwalten“ an und lies die Datei danach noch einmal ein.`,
        });
      }
      const { datenraumId } = this;
      // Works with the addresses read in this same turn, so the list cannot be older than the one
      // the records are saved beside.
      const neu = Uebergabe.uebernommenes(gelesen, {
        datenraumId,
        adressen,
        art,
        jetzt: this.jetzt(),
      });
      // All records go in with a single call; saving them one by one could leave a vehicle without
      // its history. The cast is needed because the compiler cannot tell that each table and its
      // record belong together.
      await this.speicher.mehrereSpeichern(
        neu.saetze.map(([tabelle, satz]) => schreibeintrag(tabelle, satz as never)),
      );
      // Names the kind only when it had to be adapted, so that the caller can mention it.
      const artAngepasst = art.angepasst ? art.name : null;
      return { ok: true, id: neu.id, zahlen: neu.zahlen, artAngepasst };
    });
  },
});

type UebernehmenDaten = typeof uebernehmenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends UebernehmenDaten {}
}

function schonUebernommenes(
  fahrzeuge: readonly Fahrzeugstand[],
  uebergabeId: string,
): { stand: Fahrzeugstand; am: string } | null {
  // The first match wins. After a take-over with `nochmal` several vehicles can carry the same id;
  // those that were not taken over have no `uebernommen` and are passed by.
  for (const stand of fahrzeuge) {
    const { uebernommen } = stand.fahrzeug;
    if (uebernommen?.uebergabeId === uebergabeId) return { stand, am: uebernommen.am };
  }
  return null;
}
