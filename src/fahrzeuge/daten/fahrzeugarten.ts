import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import * as Fahrzeugarten from '../regeln/fahrzeugarten/index.ts';

export interface Artenverwaltung {
  /** Every kind with the number of vehicles that have it or a kind below it. */
  readonly arten: readonly (Fahrzeugarten.Verwaltungseintrag & { readonly fahrzeuge: number })[];
  readonly ungebraucht: readonly { readonly id: string; readonly name: string }[];
  readonly wiederherstellbar: number;
}

/** Each window holds the tree in memory, so a change is told to the others. */
const kanal =
  typeof BroadcastChannel === 'function' ? new BroadcastChannel('drovalin-fahrzeugarten') : null;

/** What the user makes of the tree of vehicle kinds, kept in the document `fahrzeugarten`. */
const fahrzeugartenDaten = abschnitt({
  /** Takes over the tree as it is stored, now and whenever another window has changed it. */
  async fahrzeugartenLesen(): Promise<void> {
    const lesen = () =>
      nacheinander('fahrzeugarten', async () =>
        Fahrzeugarten.konfigurieren(await this.einstellungLesen('fahrzeugarten')),
      );
    if (kanal) kanal.onmessage = lesen;
    await lesen();
  },

  /** Another device has changed the tree. */
  async fahrzeugartenUebernehmen(): Promise<void> {
    await this.fahrzeugartenLesen();
    kanal?.postMessage(null);
  },

  /** The kind of every vehicle, also of those that are given away or borrowed. */
  async fahrzeugartenBenutzt(): Promise<string[]> {
    return (await this.speicher.alle('fahrzeuge')).map(({ art }) => art);
  },

  async fahrzeugartenVerwaltung(): Promise<Artenverwaltung> {
    const benutzt = await this.fahrzeugartenBenutzt();
    const anzahl = new Map<string, number>();
    for (const id of benutzt.flatMap(Fahrzeugarten.vorfahren)) {
      anzahl.set(id, (anzahl.get(id) ?? 0) + 1);
    }
    return {
      arten: Fahrzeugarten.verwaltung().map((eintrag) => ({
        ...eintrag,
        fahrzeuge: anzahl.get(eintrag.id) ?? 0,
      })),
      ungebraucht: Fahrzeugarten.ungebraucht(benutzt).map((id) => ({
        id,
        name: Fahrzeugarten.artSicher(id).name,
      })),
      wiederherstellbar: Fahrzeugarten.wiederherstellbar().length,
    };
  },

  async fahrzeugartAnlegen(roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    return artenAendern(this, () =>
      Fahrzeugarten.anlegen(neueId('fa'), roh['name'], String(roh['eltern'] ?? '')),
    );
  },

  async fahrzeugartAendern(
    id: string,
    roh: Rohwerte,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    return artenAendern(this, () => Fahrzeugarten.aendern(id, roh['name'], roh['ausgeblendet']));
  },

  async fahrzeugartLoeschen(id: string): Promise<Ergebnis<{ namen: string[] }>> {
    return artenAendern(this, (benutzt) => Fahrzeugarten.loeschen(id, benutzt));
  },

  async fahrzeugartenBereinigen(): Promise<{ ok: true; anzahl: number; namen: string[] }> {
    return artenAendern(this, Fahrzeugarten.bereinigen);
  },

  async fahrzeugartenWiederherstellen(): Promise<{ ok: true; anzahl: number }> {
    return artenAendern(this, Fahrzeugarten.wiederherstellen);
  },

  /** After vehicles have come from elsewhere, or before one of the kind `erwartet` does. */
  async fahrzeugartenZurueckholen(erwartet: readonly string[] = []): Promise<boolean> {
    // Most users have deleted none, and every synchronisation asks.
    const { ueberschreibung = {} } = (await this.einstellungLesen('fahrzeugarten')) ?? {};
    if (!Object.values(ueberschreibung).some(({ geloescht }) => geloescht)) return false;
    const { anzahl } = await artenAendern(this, (benutzt) =>
      Fahrzeugarten.zurueckholen([...benutzt, ...erwartet]),
    );
    return anzahl > 0;
  },

  async eignungAnlegen(name: string): Promise<Ergebnis<{ id: string; vorgabe: boolean }>> {
    // A point of the makers counts like a built-in one.
    const vorgabe = (await this.rolle()) !== null;
    return artenAendern(this, () => Fahrzeugarten.eignungAnlegen(neueId('ep'), name, vorgabe));
  },
});

type FahrzeugartenDaten = typeof fahrzeugartenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends FahrzeugartenDaten {}
}

type Aenderungsergebnis = {
  readonly ok: boolean;
  readonly geaendert?: boolean;
  readonly anzahl?: number;
};

/**
 * A change starts from what is stored by now, whatever this window holds in memory. If it can't be
 * written, the tree goes back to what is stored.
 */
async function artenAendern<E extends Aenderungsergebnis>(
  tuer: Daten,
  aendern: (benutzt: string[]) => E,
): Promise<E> {
  return nacheinander('fahrzeugarten', async () => {
    const [gespeichert, benutzt] = await Promise.all([
      tuer.einstellungLesen('fahrzeugarten'),
      tuer.fahrzeugartenBenutzt(),
    ]);
    Fahrzeugarten.konfigurieren(gespeichert);
    const ergebnis = aendern(benutzt);
    const { ok, geaendert = true, anzahl = 1 } = ergebnis;
    if (!ok || !geaendert || anzahl === 0) return ergebnis;
    try {
      await tuer.einstellungSchreiben({ ...gespeichert, ...Fahrzeugarten.dokument() });
    } catch (fehler) {
      Fahrzeugarten.konfigurieren(gespeichert);
      throw fehler;
    }
    kanal?.postMessage(null);
    return ergebnis;
  });
}
