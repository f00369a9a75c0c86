/*
 * Tells what a consumer can run on, how long it has run, and how long the fuel of a generator will
 * last. The hours come from the runs and counter readings of the whole vehicle, which
 * `laufbestand` delivers; `messbestand` turns them into one series per counter.
 * `nachtankenHinweise` sets the hours since the last known state of a tank against its range. None
 * of the methods saves anything itself.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Komponentenstand } from '../../komponenten/regeln/komponente.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import * as Tanken from '../../komponenten/regeln/tanken/index.ts';
import { gemeinsam } from '../../komponenten/regeln/verbrauch/index.ts';
import * as Versorgung from '../../komponenten/regeln/versorgung/index.ts';
import { messreihe } from '../regeln/ablesezeit.ts';
import { betankteErzeuger, stundenAmTank, zaehlerstunden } from '../regeln/betriebsstunden.ts';
import { istBerichtigt } from '../regeln/folge.ts';
import { laeufeVon, nichtGefunden, WORT_VERBRAUCHER } from '../regeln/lauf.ts';
import { abgelesenMs } from '../regeln/schaetzung.ts';
import type { Messbestand } from '../regeln/tankmessung.ts';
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
    // A component that does not exist and one that cannot run get the same refusal. Whether it can
    // run depends on its current values too, so it may change with a later entry.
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
    // `Promise.all` takes a plain value as well as a promise, so a component handed in costs no
    // second read.
    const [stand, { laeufe }] = await Promise.all([
      gelesen ?? this.komponenteLaden(id),
      this.laufDokument(),
    ]);
    if (!stand) return null;
    const versorgungen = Versorgung.versorgungenListe(stand.aktuell.werte);
    return Versorgung.laufzeiten(laeufeVon(laeufe, id), versorgungen);
  },

  /** The operating hours by component; one without a reading is missing. */
  async stundenStaende(
    fahrzeugId: string,
    ids: readonly string[],
    tankId?: string | null,
  ): Promise<Tanken.Stundenstaende> {
    const bestand = await this.laufbestand(fahrzeugId);
    // With a tank only the hours drawn from it count, otherwise those on the counter. A fridge
    // that ran 2 hours on gas and 3 on a generator has 5 hours in all, but 2 for the gas bottle.
    const stunden = (id: string) =>
      tankId ? stundenAmTank(bestand, id, tankId) : zaehlerstunden(bestand.zaehler, id);
    return Tanken.alsStundenstaende(Object.fromEntries(ids.map((id) => [id, stunden(id)])));
  },

  /** All from which the hours of these consumers and the distance of their vehicle are measured. */
  async messbestand(fahrzeugId: string, verbraucher: readonly string[]): Promise<Messbestand> {
    const bestand = await this.laufbestand(fahrzeugId);
    // A counter on a component is needed only if that component is among the consumers; of the
    // counters on the vehicle itself, only those of distance are.
    const noetige = bestand.zaehler.filter(({ art, komponenteId }) =>
      komponenteId ? verbraucher.includes(komponenteId) : art === 'strecke',
    );
    const berichtigungen = await this.berichtigungen(noetige);
    const reihen = noetige.map(async ({ zaehler: { id }, art, komponenteId }) => {
      const eigene = laeufeVon(bestand.laeufe, komponenteId ?? '');
      // A component may have had several meters. A run belongs to the series of the meter it was
      // counted on, or the hours of an old meter would slip into the new one.
      const laeufe = eigene.filter(({ zaehlerId }) => zaehlerId === id);
      // Readings declared mistyped are dropped before the series is built, so that they cannot
      // distort a difference.
      const staende = (await this.zaehlerstaende(id)).filter(
        (stand) => !istBerichtigt(stand, berichtigungen.get(id)),
      );
      return [id, messreihe(art, staende, laeufe)] as const;
    });
    // Asks for all counters of the vehicle, not just the needed ones: a guest's reading on any of
    // them shows that it was lent out.
    const alle = await this.speicher.gehalten(
      'zaehlerstaende',
      bestand.zaehler.map(({ zaehler }) => zaehler.id),
    );
    const beimLeiher = alle.filter(({ gast }) => gast).map(abgelesenMs);
    return { ...bestand, reihen: new Map(await Promise.all(reihen)), beimLeiher };
  },

  /**
   * How long the tank of each generator and fuel cell still lasts, where that is known: after a lending
   * nobody knows what is in it.
   */
  async nachtankenHinweise(
    fahrzeugId: string,
    gelesen?: readonly Komponentenstand[],
  ): Promise<Record<string, Versorgung.Nachtanken>> {
    const betankte = betankteErzeuger(gelesen ?? (await this.komponentenListe(fahrzeugId)));
    const hinweise = await Promise.all(
      betankte.map(async ({ erzeuger, tank: { komponente, aktuell } }) => {
        const tank = Tanken.tankstand(aktuell.werte);
        // An empty list stands for "no hint" and vanishes when the lists are flattened at the end.
        if (!tank?.reichweite) return [];
        const { id } = erzeuger.komponente;
        // The consumers listed in the tank's consumption are measured along with the generator,
        // because `messen` is also handed to `tankstandVonJetzt`.
        const ids = [id, ...(tank.verbrauch?.einzeln ?? []).map((einer) => einer.id)];
        // Where a consumption is known, measuring has to reach back to its beginning, not just to
        // the time of the tank's state.
        const ab = tank.verbrauch?.von ?? tank.zeit;
        const { messen } = await this.tankMesser(fahrzeugId, komponente.id, ids, ab);
        const { stunden, verliehen } = messen([id], tank);
        const seither = stunden[id] ?? [];
        // The order spares work: after a lending, or without measured hours, the present range is
        // not even asked for. A canister that lasts 10 hours and a generator that has run 9 since
        // give a rest of 1.
        const hinweis =
          !verliehen &&
          seither.length > 0 &&
          Versorgung.nachtanken({
            name: nameVon(erzeuger),
            reichweite: (await this.tankstandVonJetzt(komponente, tank, messen)).reichweite,
            stundenSeitTanken: gemeinsam(seither),
          });
        return hinweis ? [[id, hinweis] as const] : [];
      }),
    );
    return Object.fromEntries(hinweise.flat());
  },
});

type LaufversorgungDaten = typeof laufversorgungDaten;
/**
 * Merges the methods above into the shared interface, so that other sections can call them on
 * `this`.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LaufversorgungDaten {}
}
