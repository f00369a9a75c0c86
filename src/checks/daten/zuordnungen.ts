/*
 * Keeps the user's statements that a point required by a check goes by another name on the
 * vehicle. The entries live in one settings document, which is read through zuordnungenDokument
 * and changed through einstellungAendern. An entry belongs to a country and a kind of vehicle, so
 * the vehicle id passed in serves to find the kind and, when setting, the names to choose from.
 */
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { gleichText, vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import * as Orte from '../../orte/regeln/orte/index.ts';
import { type Checkfehler, rcFehler } from '../regeln/checkfehler.ts';

/** A point of a check, its country, and what the user calls it. */
export interface Gleichsetzung {
  /**
   * Anything but `papier` is taken as `ausruestung` when an entry is set.
   */
  readonly art: string;
  readonly punkt: string;
  readonly land: string;
  /**
   * Needed for setting an entry, optional for removing one.
   */
  readonly ziel?: string | null;
}

export type Zuordnungseintrag = Omit<Orte.Zuordnung, 'bestaetigtAm'> & { readonly artName: string };

const FAHRZEUG_FEHLT = 'Dieses Fahrzeug wurde nicht gefunden.';

/** The user's own confirmation that a required point is entered under another name. */
const zuordnungenDaten = abschnitt({
  async zuordnungenListe(): Promise<Zuordnungseintrag[]> {
    const { eintraege } = await this.zuordnungenDokument();
    // Sorting works in place, so it runs on a copy and leaves the document's own list in its
    // order.
    return [...eintraege]
      .sort((a, b) => vergleicheNamen(a.land + a.punkt, b.land + b.punkt))
      .map(({ schluessel, land, artId, art, punkt, namen }) => ({
        schluessel,
        land,
        artId,
        artName: Fahrzeugarten.art(artId)?.name ?? artId,
        art,
        punkt,
        namen: [...namen],
      }));
  },

  /** Holds for every vehicle of the kind in that country. */
  async grundcheckZuordnen(
    fahrzeugId: string,
    p: Gleichsetzung,
  ): Promise<{ ok: true } | Checkfehler> {
    const { kandidatenAus } = await import('./teil.ts');
    const eingabe = await this.grundcheckEingabe(fahrzeugId);
    if (!eingabe) return rcFehler(FAHRZEUG_FEHLT);
    const art = p.art === 'papier' ? 'papier' : 'ausruestung';
    const land = alsText(p.land);
    // The point is stored as its search term, not as it was typed; the comparison with `ziel`
    // below uses that form too.
    const punkt = Orte.suchbegriff(p.punkt);
    const ziel = alsText(p.ziel);
    if (!land) return rcFehler('Das Land des Checks ist nicht bekannt.');
    if (!punkt) return rcFehler('Der Punkt hat keinen Namen.');
    if (!ziel) return rcFehler('Bitte wähle aus, wie dieser Punkt bei dir heißt.');
    // Only a name that the vehicle really carries, in the list of the same kind, may be chosen. A
    // paper's name is not accepted for a piece of equipment unless it is listed there too.
    if (!kandidatenAus(eingabe)[art].includes(ziel)) {
      return rcFehler(
        `„${ziel}“ ist am Fahrzeug nicht eingetragen. Wähle einen Eintrag aus der Liste.`,
      );
    }
    if (gleichText(ziel, punkt)) {
      return rcFehler('Das ist schon derselbe Name. Eine Zuordnung ist nicht nötig.');
    }
    const { artId } = eingabe.fahrzeug;
    // The document is read inside the callback, not before it, so the new entry is added to what
    // is there when the change runs.
    await this.einstellungAendern('zuordnungen', async () =>
      Orte.zuordnungSetzen(await this.zuordnungenDokument(), {
        land,
        artId,
        art,
        punkt,
        ziel,
        jetzt: this.jetzt(),
      }),
    );
    return { ok: true };
  },

  /** Without `ziel` all names of the point go. */
  async grundcheckZuordnungAufheben(
    fahrzeugId: string,
    p: Gleichsetzung,
  ): Promise<{ ok: true } | Checkfehler> {
    // The vehicle's record is enough here. The name is not checked against the candidates, so an
    // entry can go even after the vehicle has lost the thing it names.
    const fahrzeug = await this.speicher.holen('fahrzeuge', fahrzeugId);
    if (!fahrzeug) return rcFehler(FAHRZEUG_FEHLT);
    await this.einstellungAendern('zuordnungen', async () =>
      Orte.zuordnungEntfernen(await this.zuordnungenDokument(), { ...p, artId: fahrzeug.art }),
    );
    return { ok: true };
  },
});

type ZuordnungenDaten = typeof zuordnungenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ZuordnungenDaten {}
}
