/*
 * Puts together the lists of switches for a vehicle. `laufbestand` gathers components, counters,
 * runs and voltages, `laufListe` turns them into entries, and the methods here divide these into
 * engines and other consumers or cut them down for a selection. It also keeps which consumers are
 * hidden in the cockpit, and decides whether a component can be switched at all.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { gemerkt } from '../../kern/regeln/gemerkt.ts';
import type { Dokument } from '../../kern/regeln/saetze.ts';
import { alsListe, istTafel } from '../../kern/regeln/werte.ts';
import type { KomponenteGeladen } from '../../komponenten/regeln/komponente.ts';
import { istMotor, kannLaufen } from '../../komponenten/regeln/komponenten/index.ts';
import { nurTexte } from '../../komponenten/regeln/texte.ts';
import {
  type Lauf,
  type Laufdokument,
  nichtGefunden,
  offenerLauf,
  WORT_VERBRAUCHER,
} from '../regeln/lauf.ts';
import type { Schaltereintrag, Verbraucherschalter } from '../regeln/schaltereintrag.ts';
import { type Laufbestand, laufListe } from '../regeln/schalterliste.ts';

export interface Schalterlisten {
  readonly motoren: Schaltereintrag[];
  readonly verbraucher: Verbraucherschalter[];
}

export type Verbraucherwahl = Pick<Schaltereintrag, 'name' | 'istMotor' | 'laeuft' | 'seit'> & {
  readonly id: string;
};

/**
 * Entries that fail `istTafel` are dropped. The list is frozen, so a caller that adds a run has to
 * build a new array.
 */
const laeufeIn = gemerkt((dokument: Dokument): readonly Lauf[] =>
  Object.freeze(alsListe(dokument['laeufe']).filter((lauf): lauf is Lauf => istTafel(lauf))),
);

/** The switches that screens draw. */
const schalterlistenDaten = abschnitt({
  /** The runs of all vehicles and all years; the store keeps them in memory, frozen. */
  async laufDokument(): Promise<Laufdokument> {
    const [dokument] = await this.speicher.gehalten('einstellungen', ['motorlaeufe']);
    // `id` and `laeufe` come after the spread and win over the stored fields. Without a stored
    // document the result is an empty list, not null.
    return { ...dokument, id: 'motorlaeufe', laeufe: dokument ? laeufeIn(dokument) : [] };
  },

  async laufbestand(fahrzeugId: string): Promise<Laufbestand> {
    const [komponenten, zaehler, { laeufe }, spannungen] = await Promise.all([
      this.komponentenListe(fahrzeugId),
      this.zaehlerListe(fahrzeugId),
      this.laufDokument(),
      this.spannungenListe(),
    ]);
    // `laeufe` still holds the runs of all vehicles; nothing here narrows them to `fahrzeugId`.
    return { komponenten, zaehler, laeufe, spannungen };
  },

  /** `motorenListe` and `verbraucherSchalter` from one read, for the pages that show both. */
  async schalterListen(fahrzeugId: string): Promise<Schalterlisten> {
    const [bestand, cockpit] = await Promise.all([
      this.laufbestand(fahrzeugId),
      this.einstellungLesen('cockpit-verbraucher'),
    ]);
    const alle = laufListe(bestand, this.heute());
    // This waits for the first read because it needs the components found there.
    const hinweise = await this.nachtankenHinweise(fahrzeugId, bestand.komponenten);
    // The setting names the hidden consumers, not the shown ones, so one that is not mentioned
    // appears in the cockpit.
    const versteckte = nurTexte(cockpit?.versteckt?.[fahrzeugId]);
    const verbraucher = alle
      .filter(({ istMotor }) => !istMotor)
      .map((eintrag) => ({
        ...eintrag,
        kurz: eintrag.kurzname ?? eintrag.name,
        nachtanken: hinweise[eintrag.komponenteId] ?? null,
        imCockpit: !versteckte.includes(eintrag.komponenteId),
      }));
    return { motoren: alle.filter(({ istMotor }) => istMotor), verbraucher };
  },

  async motorenListe(fahrzeugId: string): Promise<Schaltereintrag[]> {
    return (await this.schalterListen(fahrzeugId)).motoren;
  },

  async verbraucherSchalter(fahrzeugId: string): Promise<Verbraucherschalter[]> {
    return (await this.schalterListen(fahrzeugId)).verbraucher;
  },

  /** The consumers other than engines that run or have run. */
  async verbraucherListe(fahrzeugId: string): Promise<Schaltereintrag[]> {
    const alle = laufListe(await this.laufbestand(fahrzeugId), this.heute());
    // A consumer that has never run is left out, unlike in `verbraucherSchalter`.
    return alle.filter(
      ({ istMotor, laeuft, laeufe }) => !istMotor && (laeuft || laeufe.length > 0),
    );
  },

  async verbraucherAuswahl(fahrzeugId: string): Promise<Verbraucherwahl[]> {
    return laufListe(await this.laufbestand(fahrzeugId), this.heute()).map(
      ({ komponenteId, name, istMotor, laeuft, seit }) => ({
        id: komponenteId,
        name,
        istMotor,
        laeuft,
        seit,
      }),
    );
  },

  async verbraucherImCockpit(
    fahrzeugId: string,
    komponenteId: string,
    zeigen: boolean,
  ): Promise<Ergebnis<{ geaendert: boolean }>> {
    const stand = await this.schaltbareKomponente(komponenteId);
    // A component that was not found gives undefined here and is refused by the same comparison as
    // one from another vehicle.
    if (stand?.komponente.fahrzeugId !== fahrzeugId || istMotor(stand.komponente)) {
      return absage(nichtGefunden(WORT_VERBRAUCHER));
    }
    let geaendert = false;
    await this.einstellungAendern('cockpit-verbraucher', (bisher) => {
      const versteckte = nurTexte(bisher?.versteckt?.[fahrzeugId]);
      // There is something to change only if the present state contradicts the wish: hidden and to
      // be shown, or shown and to be hidden. Hiding a hidden one returns null and reports
      // `geaendert: false`.
      geaendert = versteckte.includes(komponenteId) === zeigen;
      if (!geaendert) return null;
      const neu = zeigen
        ? versteckte.filter((id) => id !== komponenteId)
        : [...versteckte, komponenteId];
      // The spread keeps the lists of the other vehicles; only the one for `fahrzeugId` is
      // replaced.
      return { id: 'cockpit-verbraucher', versteckt: { ...bisher?.versteckt, [fahrzeugId]: neu } };
    });
    return { ok: true, geaendert };
  },

  /** The component, if it can run or is running still. */
  async schaltbareKomponente(id: string): Promise<KomponenteGeladen | null> {
    const stand = await this.komponenteLaden(id);
    if (!stand || kannLaufen(stand.komponente, stand.aktuell.werte)) return stand;
    // A component that may no longer run stays switchable while its run is open, or that run could
    // not be ended. Without an open run it counts as not switchable.
    return offenerLauf((await this.laufDokument()).laeufe, id) && stand;
  },
});

type SchalterlistenDaten = typeof schalterlistenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SchalterlistenDaten {}
}
