/*
 * Reads, creates and changes the kinds of events, and fills the list up from the suggestions. Two
 * ways lead to a new kind: one by one with a refusal if the name is taken, or as a wanted list
 * from which existing names are left out. Both look for the name and write in the same queue.
 * Changes go through the history, so earlier entries remain readable.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Geladen, Objekt } from '../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { vorlage, zusammenstellung } from '../regeln/baukasten/index.ts';
import { artUeberlegen, geaenderteArt, neueArt } from '../regeln/ereignisart.ts';
import { EREIGNISART_FELDER } from '../regeln/felder.ts';
import { artVerlaufLesbar } from '../regeln/lesbar.ts';
import * as Logbuch from '../regeln/logbuch/index.ts';
import type { Ereignisart, EreignisartWerte } from '../regeln/saetze.ts';

export type EreignisartGeladen = Geladen<Objekt, Ereignisart['aktuell']>;

type Gesichert = { ok: true; anzahl: number };

/** Looking for a name and creating its kind is one step, in all windows. */
const NAMENSVERGABE = 'ereignisarten';

/** The open list of what can happen in a logbook. A kind is hidden, never deleted. */
const ereignisartenDaten = abschnitt({
  /** By name, the hidden ones included. */
  async ereignisartenListe(): Promise<readonly Ereignisart[]> {
    return (await this.mitVerlaufListe('ereignisarten', 'ereignisart')) as Ereignisart[];
  },

  // The history is put into readable words on the way out; an unknown id gives null.
  async ereignisartLaden(id: string): Promise<EreignisartGeladen | null> {
    const art = await this.mitVerlaufLaden('ereignisarten', id, EREIGNISART_FELDER);
    return art && ({ ...art, verlauf: artVerlaufLesbar(art.verlauf) } as EreignisartGeladen);
  },

  /** The kinds to offer for a vehicle; those in `behalteIds` stay whatever has become of them. */
  async ereignisartenFuerFahrzeugart(
    artId?: string | null,
    behalteIds: readonly unknown[] = [],
  ): Promise<Ereignisart[]> {
    // An entry made earlier can so keep its kind in a form, even if the kind is hidden or no
    // longer fits the vehicle.
    return (await this.ereignisartenListe()).filter(
      ({ objekt, aktuell }) =>
        behalteIds.includes(objekt.id) || Logbuch.artWaehlbar(aktuell.werte, artId),
    );
  },

  async ereignisartAnlegen(roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    const name = alsText(roh['bezeichnung']);
    if (name === '') {
      const bezeichnung = 'Bitte einen Namen für die Art eingeben, zum Beispiel „Segel gesetzt“.';
      return absage({ bezeichnung });
    }
    return nacheinander(NAMENSVERGABE, async () => {
      // The list is read inside the queue. Read before it, two calls at once could both find the
      // name free and create it twice.
      if (vergeben(await this.ereignisartenListe(), name)) {
        return absage({ bezeichnung: 'Diese Art gibt es schon.' });
      }
      const art = neueArt(roh);
      return art.ok ? anlegen(this, art.werte) : art;
    });
  },

  /** With `gezeigt`, the entry that a form started from, only what differs from it is changed. */
  async ereignisartAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: Ereignisart['aktuell'],
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    const geladen = await this.ereignisartLaden(id);
    if (!geladen) return absage({ allgemein: 'Diese Art wurde nicht gefunden.' });
    if (alsText(roh['bezeichnung']) === '') {
      return absage({ bezeichnung: 'Bitte einen Namen für die Art eingeben.' });
    }
    const bisher = geladen.aktuell.werte;
    // The input is completed from the entry the form showed, or else from the stored one. If a
    // form opened with `danachStatus` empty and another save has set 'keine' since, the untouched
    // field is no difference and 'keine' stays.
    const art = geaenderteArt(gezeigt?.werte ?? bisher, roh);
    if (!art.ok) return art;
    const werte = gezeigt ? artUeberlegen(bisher, gezeigt.werte, art.werte) : art.werte;
    return this.mitVerlaufAendern('ereignisart', id, geladen, werte, EREIGNISART_FELDER);
  },

  /** Creates the kinds whose name no kind has yet, visible unless they say otherwise. */
  async ereignisartenSichern(gewuenscht: readonly EreignisartWerte[]): Promise<Gesichert> {
    // Compares only with stored kinds. The names within `gewuenscht` have to differ from each
    // other, since the list is not read again between two of them.
    const fehlende = async () => {
      const arten = await this.ereignisartenListe();
      return gewuenscht.filter(({ bezeichnung }) => !vergeben(arten, bezeichnung));
    };
    // The usual case, in which nothing is missing, ends here without waiting for the queue.
    if ((await fehlende()).length === 0) return { ok: true, anzahl: 0 };
    return nacheinander(NAMENSVERGABE, async () => {
      // Asked again, because another call may have created some while this one waited. If two
      // calls want the same 3 names, the first reports 3 and the second 0.
      const neue = await fehlende();
      for (const werte of neue) await vorbereiten(this, { ausgeblendet: 'nein', ...werte });
      return { ok: true, anzahl: neue.length };
    });
  },

  // Only the name is given, so such a kind is stored without questions, effects or vehicles of its
  // own.
  async ereignisartenAusVorschlaegen(): Promise<Gesichert> {
    return this.ereignisartenSichern(
      Logbuch.VORSCHLAEGE_EREIGNISARTEN.map((bezeichnung) => ({ bezeichnung })),
    );
  },

  async wasserArtenSichern(): Promise<Gesichert> {
    // Ties these kinds to the water branch of the vehicle tree, so that a car is not offered them.
    const zuordnung = Logbuch.zuordnungFuerKnoten(['wasser']);
    return this.ereignisartenSichern(
      Logbuch.WASSER_ARTEN.map((bezeichnung) => ({ bezeichnung, zuordnung })),
    );
  },

  async ereignisartenVorauswahlUebernehmen(): Promise<Gesichert> {
    // Only one of the extra suggestions gets these questions and effects; for the others the
    // spread of `false` below adds nothing.
    const versorgung = zusammenstellung({ ...vorlage('versorgung') });
    return this.ereignisartenSichern(
      Logbuch.ZUSATZ_VORSCHLAEGE.map(({ bezeichnung, gilt }) => ({
        bezeichnung,
        zuordnung: Logbuch.zuordnungFuerKnoten(gilt),
        ...(bezeichnung === 'Ver- und Entsorgung' && versorgung),
      })),
    );
  },
});

type EreignisartenDaten = typeof ereignisartenDaten;
/**
 * Adds the methods to the type of the shared object, so that other sections can call them through
 * `this`.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends EreignisartenDaten {}
}

/**
 * More tolerant than `===`: „TANKEN“ is taken once there is „Tanken“.
 */
function vergeben(arten: readonly Ereignisart[], name: string): boolean {
  return arten.some(({ aktuell }) => Logbuch.heisst(aktuell.werte.bezeichnung, name));
}

function anlegen(tuer: Daten, werte: EreignisartWerte) {
  return tuer.mitVerlaufAnlegen('ereignisarten', 'ereignisart', 'ea', werte);
}

/** The cockpit asks for these kinds and must open on a full device too. */
function vorbereiten(tuer: Daten, werte: EreignisartWerte) {
  return tuer.mitVerlaufVorbereiten('ereignisarten', 'ereignisart', 'ea', werte);
}
