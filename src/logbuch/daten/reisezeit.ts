/*
 * Gathers what the rules need to tell how long a trip lasted and whether it set off before its
 * planned hour. Both methods read events, kinds and engine runs side by side, keep only the runs
 * that the trip's own events vouch for, and hand departures, arrivals and engine switches to pure
 * rules together with the present instant. `laeufeUm` supplies the runs, narrowed by vehicle and
 * date before any component is read.
 */
import type { Zeitraum } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { stehtBevor } from '../../aktivitaeten/regeln/aktivitaeten/zeitraum.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { artSicher } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { addTage, istDatum } from '../../kern/regeln/zeit.ts';
import { istMotor } from '../../komponenten/regeln/komponenten/index.ts';
import { type Lauf, laeufeVon } from '../../zaehler/regeln/lauf.ts';
import type { Zeitmarke } from '../regeln/logbuch/index.ts';
import {
  aufbruch,
  eigeneLaeufe,
  fahrtenAus,
  type Reisezeit,
  reisezeit,
  schaltungenAus,
  zeitmarkeVon,
} from '../regeln/reisezeit.ts';
import type { Ereignisstand } from '../regeln/saetze.ts';

interface Geplant extends Zeitraum {
  readonly fahrzeugId: string;
}

const reisezeitDaten = abschnitt({
  async reisezeit(
    { aktivitaet: { id }, aktuell: { werte }, fahrzeug }: AktivitaetGeladen,
    gelesene?: Promise<readonly Ereignisstand[]>,
  ): Promise<Reisezeit> {
    // A caller that is already reading the events passes its promise as `gelesene`, which spares a
    // second read of the same rows.
    const [ereignisse, arten, laeufe] = await Promise.all([
      gelesene ?? this.ereignisStaende(id),
      this.ereignisartenListe(),
      laeufeUm(this, fahrzeug.id, [werte.vonDatum, werte.bisDatum]),
    ]);
    const marken = ereignisse.map(zeitmarkeVon);
    const fahrten = fahrtenAus(ereignisse, arten, fahrzeug.welt);
    // The runs were found by vehicle and date, so those of another trip on the same day can be
    // among them. The ids of this trip's events sort them out.
    const eigene = eigeneLaeufe(laeufe, new Set(ereignisse.map(({ objekt }) => objekt.id)));
    return reisezeit(werte, fahrten, schaltungenAus(eigene, marken), marken, this.jetzt());
  },

  /** What set a trip off before its planned hour. The events of its first day tell. */
  async fruehAufgebrochen(id: string, werte: Geplant): Promise<Zeitmarke | null> {
    const { vonDatum, vonZeit, fahrzeugId } = werte;
    // Nothing that happens on its days comes before a plan without an hour.
    if (!vonZeit && !stehtBevor(werte, this.jetztLokal())) return null;
    const [tage, ereignisse, arten, fahrzeug, laeufe] = await Promise.all([
      this.abschnittStaende(id),
      this.speicher.gehalten('ereignisse', [id]),
      this.ereignisartenListe(),
      this.speicher.holen('fahrzeuge', fahrzeugId),
      laeufeUm(this, fahrzeugId, [vonDatum]),
    ]);
    // A set, because one date can have more than one day, for instance a visible one beside a
    // hidden one.
    const erste = new Set(
      tage.filter((t) => t.aktuell.werte.datum === vonDatum).map((t) => t.objekt.id),
    );
    const alle = await this.ereignisseMitEintraegen(
      ereignisse.filter(({ abschnittId }) => erste.has(abschnittId)),
    );
    // This has to come before both uses below. Hidden events yield no departure, and as their ids
    // are gone from `eigene`, their engine runs do not set the trip off either.
    const staende = alle.filter(istSichtbar);
    const fahrten = fahrtenAus(staende, arten, artSicher(fahrzeug?.art ?? '').welt);
    const eigene = eigeneLaeufe(laeufe, new Set(staende.map(({ objekt }) => objekt.id)));
    const schaltungen = schaltungenAus(eigene, staende.map(zeitmarkeVon));
    return aufbruch(werte, [...fahrten, ...schaltungen], this.jetzt());
  },
});

type ReisezeitDaten = typeof reisezeitDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ReisezeitDaten {}
}

/** The runs of a vehicle's engines that began or ended around one of these dates, wherever that was. */
async function laeufeUm(tuer: Daten, fahrzeugId: string, tage: readonly string[]): Promise<Lauf[]> {
  const { laeufe } = await tuer.laufDokument();
  // Each date brings its neighbours along: 2026-06-15 gives the 14th, 15th and 16th, so a run that
  // begins on the eve or ends after midnight is found. Values that are no dates drop out before
  // `addTage` sees them.
  const umliegende = new Set(
    tage.filter(istDatum).flatMap((tag) => [-1, 0, 1].map((n) => addTage(tag, n))),
  );
  // Only the date part is compared. A run that has no stop yet can still match by its start.
  const nahe = (wann: string | null) => wann && umliegende.has(wann.slice(0, 10));
  const gesuchte = laeufe.filter(
    (lauf) => lauf.fahrzeugId === fahrzeugId && (nahe(lauf.start) || nahe(lauf.stopp)),
  );
  // Without a matching run the components need not be read at all.
  if (gesuchte.length === 0) return [];
  const komponenten = await tuer.komponentenListe(fahrzeugId);
  return komponenten.flatMap(({ komponente }) =>
    istMotor(komponente) ? laeufeVon(gesuchte, komponente.id) : [],
  );
}
