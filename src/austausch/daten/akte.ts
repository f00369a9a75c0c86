/*
 * Collects everything stored about a vehicle that was given away and turns it into the technical
 * record, as data or as a finished PDF. `akteDaten` first passes the check in `abgegebenes`, reads
 * the stores in two rounds and leaves the selection to `akteninhalt`. `akteErzeugen` builds on it
 * and hands its refusals on unchanged. Both rule modules are imported only when a record is asked
 * for.
 */
import type { FahrzeugGeladen } from '../../fahrzeuge/daten/fahrzeuge.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Akteninhalt } from '../regeln/akte/inhalt.ts';
import type { Aktenzeitraum } from '../regeln/akte/zeitraum.ts';
import { dateiNameSauber } from '../regeln/dateiname.ts';
import { abgegebenes } from './abgegeben.ts';

export interface Aktendatei {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly seiten: number;
  readonly groesse: number;
  readonly mime: 'application/pdf';
  readonly name: string;
  readonly zeitraum: Aktenzeitraum;
}

/** The technical record of a vehicle that was given away. It only reads. */
const akteDaten = abschnitt({
  async akteDaten(fahrzeugId: string): Promise<Ergebnis<Akteninhalt<FahrzeugGeladen>>> {
    const abgegeben = await abgegebenes(this, fahrzeugId);
    if (!abgegeben.ok) return abgegeben;
    const { geladen: fahrzeug, abgabe } = abgegeben;
    const [komponenten, fristen, zaehler, vorgaenge, nachweise] = await Promise.all([
      this.komponentenListe(fahrzeugId),
      this.fristenListe(fahrzeugId),
      this.zaehlerListe(fahrzeugId),
      this.vorgaengeListe(fahrzeugId),
      this.nachweiseListe('fahrzeug', fahrzeugId),
    ]);
    // A second round is needed because these reads take the ids of the deadlines and counters from
    // the first.
    const [durchfuehrungen, staende, berichtigungen] = await Promise.all([
      this.speicher.gehalten(
        'durchfuehrungen',
        fristen.map(({ frist }) => frist.id),
      ),
      this.speicher.gehalten(
        'zaehlerstaende',
        zaehler.map((eintrag) => eintrag.zaehler.id),
      ),
      this.berichtigungen(zaehler),
    ]);
    const { akteninhalt } = await import('../regeln/akte/inhalt.ts');
    // If the vehicle has no creation time of its own, that of the last entry in `verlauf` stands
    // in. `||` also skips an empty string, and with an empty `verlauf` the result is `null`.
    const erster = fahrzeug.verlauf.at(-1)?.eintrag;
    const angelegtAm = fahrzeug.fahrzeug.erstelltAm || erster?.erstelltAm || null;
    return {
      ok: true,
      ...akteninhalt({
        fahrzeug,
        abgabe,
        angelegtAm,
        komponenten,
        fristen,
        zaehler,
        vorgaenge,
        nachweise,
        durchfuehrungen,
        staende,
        berichtigungen,
      }),
    };
  },

  async akteErzeugen(fahrzeugId: string): Promise<Ergebnis<Aktendatei>> {
    const akte = await this.akteDaten(fahrzeugId);
    if (!akte.ok) return akte;
    const { aktePdf } = await import('../regeln/akte/pdf.ts');
    const dokument = aktePdf(akte, this.jetzt());
    const bytes = dokument.bytes();
    return {
      ok: true,
      bytes,
      seiten: dokument.seitenAnzahl(),
      groesse: bytes.length,
      mime: 'application/pdf',
      name: `Technik-Akte_${dateiNameSauber(nameVon(akte.fahrzeug))}_${akte.abgabe.datum}.pdf`,
      zeitraum: akte.zeitraum,
    };
  },
});

type AkteDaten = typeof akteDaten;
/**
 * Merges the methods into the type `Daten`, so that `this` and callers elsewhere know them.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AkteDaten {}
}
