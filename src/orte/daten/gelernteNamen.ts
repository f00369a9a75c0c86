/*
 * Turns the position names that the logbook collected into places. One method narrows the list to
 * names that no place bears, the other checks those and saves the survivors in a single write. The
 * take-over runs in the queue that also orders changes to places, so its check and its write
 * belong together.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import type { GelernterOrt } from '../../logbuch/regeln/logbuch/ortsnamen.ts';
import { inOrtsfolge, neueSaetze } from './schreiben.ts';

/** The names that the logbook learned at arrivals, on their way to becoming places. */
const gelernteNamenDaten = abschnitt({
  /** Those that no place bears yet, each once. */
  async gelernteNamenOffen(): Promise<GelernterOrt[]> {
    const [punkte, orte] = await Promise.all([this.positionsnamenListe(), this.orteListe()]);
    // The set starts with the places' names in lower case and grows with each name passed. With a
    // place ZADAR, 'Zadar' drops out, and of 'Biograd' and 'biograd ' only the first stays.
    const vergeben = new Set(['', ...orte.map((ort) => nameVon(ort).toLowerCase())]);
    return punkte.filter((punkt) => {
      const name = alsText(punkt.name).toLowerCase();
      const offen = !vergeben.has(name);
      vergeben.add(name);
      return offen;
    });
  },

  async gelernteNamenUebernehmen(): Promise<{ ok: true; angelegt: number }> {
    return inOrtsfolge(async () => {
      // Read inside the queue, so that a second call at the same moment finds the names already
      // taken and creates 0. Points that fail the check, such as latitude 99, are skipped without
      // an error.
      const neue = (await this.gelernteNamenOffen())
        .map(({ name, breite, laenge }) =>
          this.pruefenOrt({ bezeichnung: name, positionBreite: breite, positionLaenge: laenge }),
        )
        .filter(({ ok }) => ok);
      const jetzt = this.jetzt();
      const saetze = neue.flatMap(({ werte }) => neueSaetze(this, 'ort', werte, jetzt).speichern);
      if (saetze.length > 0) await this.speicher.mehrereSpeichern(saetze);
      // Counts places, not records: each place brings a base record and a first entry.
      return { ok: true, angelegt: neue.length };
    });
  },
});

type GelernteNamenDaten = typeof gelernteNamenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GelernteNamenDaten {}
}
