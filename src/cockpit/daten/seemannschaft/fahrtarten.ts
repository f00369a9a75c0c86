/*
 * Works out how a sailing boat travelled during one trip, and lets the user override the mode for
 * a span of time. `fahrtarten` gathers engines, events, GPS way, planned times and stored changes,
 * adds what `andereReisen` finds in trips of the same boat on shared days, and hands it all to
 * `fahrtverlaufAus`. The result is not stored. `fahrtartAendern` writes just the list of changes
 * into a settings document per activity, and the next call of `fahrtarten` reads it back through
 * the same `dokumentId`.
 */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { gehoertZu } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { type Weg, wegZusammen } from '../../../karte/regeln/weg.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import * as Komponenten from '../../../komponenten/regeln/komponenten/index.ts';
import { eigeneLaeufe } from '../../../logbuch/regeln/reisezeit.ts';
import type { Ereignisstand } from '../../../logbuch/regeln/saetze.ts';
import { laeufeVon } from '../../../zaehler/regeln/lauf.ts';
import { type Fahrtverlauf, fahrtverlaufAus } from '../../regeln/seemann/fahrtverlauf.ts';
import * as Seemann from '../../regeln/seemann/index.ts';
import { abgaenge } from '../../regeln/segeln/abgang.ts';

/** The modes of travel are derived each time; only what the user changed by hand is stored. */
const fahrtartenDaten = abschnitt({
  /** Only a sailing boat has them. Who has loaded the activity or its events hands them in. */
  async fahrtarten(
    reise: string | AktivitaetGeladen,
    gelesene?: readonly Ereignisstand[],
  ): Promise<Fahrtverlauf | null> {
    // Given an id, the activity is loaded here; given a loaded one, that read is saved. An unknown
    // activity and a vehicle that is no sailing boat both end in null before anything else is
    // read.
    const a = typeof reise === 'string' ? await this.aktivitaetLaden(reise) : reise;
    if (a?.fahrzeug.welt !== 'wasser' || !gehoertZu(a.fahrzeug.artId ?? '', 'segelboot'))
      return null;
    const { id } = a.aktivitaet;
    // One promise serves both the list below and `reisezeit`, so the events are read once and both
    // work on the same state.
    const eigene = gelesene ? Promise.resolve(gelesene) : this.ereignisStaende(id);
    const [komponenten, { laeufe }, ereignisse, andere, reisezeit, weg, dokument, arten] =
      await Promise.all([
        this.komponentenListe(a.fahrzeug.id),
        this.laufDokument(),
        eigene,
        andereReisen(this, a),
        this.reisezeit(a, eigene),
        this.gpsWegLesen(id),
        this.einstellungLesen(dokumentId(id)),
        this.ereignisartenListe(),
      ]);
    const motoren = komponenten.map(({ komponente }) => komponente).filter(Komponenten.istMotor);
    // These are the runs of the boat's engines from whichever trip. `eigeneLaeufe` narrows them
    // further down to those tied to this trip's own events.
    const motorlaeufe = motoren.flatMap((motor) => laeufeVon(laeufe, motor.id));
    const eigeneIds = new Set(ereignisse.map(({ objekt }) => objekt.id));
    const jetztMs = Date.parse(this.jetzt());
    // `eigenes` stays null unless another trip shares a day; then it keeps this trip's own events,
    // runs and first GPS point apart from the merged ones. The third value of a point is in
    // seconds, so `wegAb` multiplies by 1000 to match `jetztMs`. The other ways are folded into
    // this trip's way one by one.
    const quellen = {
      zeitraum: a.aktuell.werte,
      reisezeit,
      motorlaeufe,
      ereignisse: [...ereignisse, ...(andere?.ereignisse ?? [])],
      eigenes: andere && {
        ereignisse,
        motorlaeufe: eigeneLaeufe(motorlaeufe, eigeneIds),
        wegAb: weg.punkte[0] ? weg.punkte[0][2] * 1000 : null,
      },
      arten,
      abgaenge: abgaenge(komponenten, jetztMs),
      punkte: (andere?.wege ?? []).reduce<Weg>(wegZusammen, weg).punkte,
      aenderungen: Seemann.fahrtaenderungenAus(dokument?.liste),
    };
    const verlauf = fahrtverlaufAus(quellen, jetztMs);
    return { ...verlauf, marken: await this.logbuchZeitmarken(id) };
  },

  /** Replaces every change that overlaps the span; without a mode the derived one holds again. */
  async fahrtartAendern(
    aktivitaetId: string,
    von: number,
    bis: number,
    art?: string,
  ): Promise<Ergebnis> {
    // Written as a negation so that NaN is refused too. An empty span such as 5 to 5 fails, while
    // an empty `art` counts as no mode and clears the span.
    if (!(bis > von) || (art && !Seemann.fahrtartVon(art))) {
      return absage({ allgemein: 'Diese Fahrtart gibt es nicht.' });
    }
    const id = dokumentId(aktivitaetId);
    await this.einstellungAendern(id, (bisher) => {
      // Changes that merely touch the span stay, overlapping ones go as a whole and are not
      // trimmed. With 10 to 20 as the new span, 5 to 10 and 20 to 30 remain, but 15 to 30 is
      // dropped, also for the part after 20.
      const andere = Seemann.fahrtaenderungenAus(bisher?.liste).filter(
        (eine) => eine.bis <= von || eine.von >= bis,
      );
      const liste = art ? [...andere, { von, bis, art }] : andere;
      return { id, aktivitaetId, liste, geaendertAm: this.jetzt() };
    });
    return { ok: true };
  },
});

type FahrtartenDaten = typeof fahrtartenDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends FahrtartenDaten {}
}

/**
 * A race within the week that she sails has a logbook and a way of its own: what either tells of a day that
 * they share holds for the boat, and so for both. Nothing when no other trip shares a day.
 */
async function andereReisen(
  tuer: Daten,
  { aktivitaet: { id }, fahrzeug, aktuell }: AktivitaetGeladen,
): Promise<{ ereignisse: readonly Ereignisstand[]; wege: readonly Weg[] } | null> {
  const { vonDatum, bisDatum } = aktuell.werte;
  // Dates are compared as text, which orders them rightly in the form year-month-day. Both ends
  // are inclusive, so a trip that ends on the day this one begins already shares a day. Cancelled
  // trips are left out.
  const ids = (await tuer.mitVerlaufListe('aktivitaeten', 'aktivitaet'))
    .filter(
      ({ objekt, aktuell: { werte } }) =>
        objekt.id !== id &&
        werte['fahrzeugId'] === fahrzeug.id &&
        werte['status'] !== 'storniert' &&
        String(werte['vonDatum']) <= bisDatum &&
        String(werte['bisDatum']) >= vonDatum,
    )
    .map(({ objekt }) => objekt.id);
  if (ids.length === 0) return null;
  const [alle, wege] = await Promise.all([
    tuer.ereignisStaende(ids),
    Promise.all(ids.map((eine) => tuer.gpsWegLesen(eine))),
  ]);
  // Events outside this trip's own days are dropped: for a trip from the 14th to the 18th, a race
  // from the 17th to the 20th gives its events of the 17th and 18th. The ways are handed on uncut.
  const ereignisse = alle.filter(
    ({ aktuell: { werte } }) => werte.datum >= vonDatum && werte.datum <= bisDatum,
  );
  return { ereignisse, wege };
}

function dokumentId(aktivitaetId: string) {
  return `fahrtart-${aktivitaetId}` as const;
}
