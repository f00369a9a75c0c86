import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Komponentenstand } from '../../komponenten/regeln/komponente.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import * as Tanken from '../../komponenten/regeln/tanken/index.ts';
import * as Versorgung from '../../komponenten/regeln/versorgung/index.ts';
import { type Ablesezeit, bestandUm } from '../regeln/ablesezeit.ts';
import { nachtankenHinweise, stundenAmTank, zaehlerstunden } from '../regeln/betriebsstunden.ts';
import { laeufeVon, nichtGefunden, WORT_VERBRAUCHER } from '../regeln/lauf.ts';
import { einschaltkontext } from '../regeln/versorgungswahl.ts';

export interface Verbraucherkontext extends Versorgung.Einschaltkontext {
  readonly id: string;
  readonly name: string;
  readonly fahrzeugId: string;
}

/** What consumers can run on, and how long they have run on it. */
const laufversorgungDaten = abschnitt({
  async verbraucherEinschaltenKontext(id: string): Promise<Ergebnis<Verbraucherkontext>> {
    const [stand, spannungen] = await Promise.all([
      this.komponenteLaden(id),
      this.spannungenListe(),
    ]);
    if (!stand || !Komponenten.kannLaufen(stand.komponente, stand.aktuell.werte)) {
      return absage(nichtGefunden(WORT_VERBRAUCHER));
    }
    const kontext = einschaltkontext(stand, { komponenten: stand.alle, spannungen });
    return { ok: true, id, name: nameVon(stand), fahrzeugId: stand.fahrzeug.id, ...kontext };
  },

  /** Whoever has read the component already hands it in. */
  async verbraucherLaufzeiten(
    id: string,
    gelesen?: Komponentenstand,
  ): Promise<Versorgung.Laufzeiten | null> {
    const [stand, { laeufe }] = await Promise.all([
      gelesen ?? this.komponenteLaden(id),
      this.laufDokument(),
    ]);
    if (!stand) return null;
    const versorgungen = Versorgung.versorgungenListe(stand.aktuell.werte);
    return Versorgung.laufzeiten(laeufeVon(laeufe, id), versorgungen);
  },

  /** The operating hours by component, now or then; one without a reading is missing. */
  async stundenStaende(
    fahrzeugId: string,
    ids: readonly string[],
    tankId?: string | null,
    um?: Ablesezeit,
  ): Promise<Tanken.Stundenstaende> {
    const jetzt = await this.laufbestand(fahrzeugId);
    const eigene = jetzt.zaehler.flatMap(({ zaehler, komponenteId }) =>
      um && komponenteId && ids.includes(komponenteId) ? zaehler.id : [],
    );
    const staende = await Promise.all(
      eigene.map(async (id) => [id, await this.zaehlerstaende(id)] as const),
    );
    const bestand = um ? bestandUm(jetzt, new Map(staende), um) : jetzt;
    const stunden = (id: string) =>
      tankId ? stundenAmTank(bestand, id, tankId) : zaehlerstunden(bestand.zaehler, id);
    return Tanken.alsStundenstaende(Object.fromEntries(ids.map((id) => [id, stunden(id)])));
  },

  async nachtankenHinweise(
    fahrzeugId: string,
    gelesen?: readonly Komponentenstand[],
  ): Promise<Record<string, Versorgung.Nachtanken>> {
    return nachtankenHinweise(await this.laufbestand(fahrzeugId, gelesen), this.jetzt());
  },
});

type LaufversorgungDaten = typeof laufversorgungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LaufversorgungDaten {}
}
