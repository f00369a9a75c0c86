/*
 * Gives the data door the checklist of components a vehicle may be fitted with: reading it,
 * offering the part that suits a kind of vehicle, and changing it. The whole state is one settings
 * document, which listeEintraege turns into entries anew at each read, so nothing is held here
 * between calls. Changes run through listeAendern, directly or by way of eintragAnlegen and
 * eintragAusblenden, and are written when they return a dok. Whether an entry may be deleted also
 * depends on the names of existing components, which are gathered across the vehicles.
 */
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { JA_NEIN, labelVon } from '../../kern/regeln/feld.ts';
import { nurText, type Rohwerte } from '../../kern/regeln/werte.ts';
import {
  type Checkeintrag,
  type ChecklisteDokument,
  KOMPONENTENLISTE_DOK,
  listeAngebot,
  listeEintraege,
  MAX_LISTE_NAME,
  nutzungsgruende,
} from '../regeln/komponenten/checkliste.ts';
import * as Komponenten from '../regeln/komponenten/index.ts';
import { mitAusblendung } from '../regeln/offeneListe.ts';
import { nurTexte } from '../regeln/texte.ts';
import {
  type Angelegt,
  eintragAnlegen,
  eintragAusblenden,
  listeAendern,
  type Namensliste,
} from './offeneListe.ts';

const CHECKLISTE: Namensliste<'komponentenliste'> = {
  id: KOMPONENTENLISTE_DOK,
  eintraege: listeEintraege,
  praefix: 'kl',
  max: MAX_LISTE_NAME,
  leer: 'Bitte einen Namen eingeben, zum Beispiel „Kühlschrank“.',
  doppelt: 'Diesen Eintrag gibt es schon.',
  versteckt: 'Diesen Eintrag gibt es schon, er ist ausgeblendet. Blende ihn wieder ein.',
  unbekannt: 'Diesen Eintrag gibt es nicht.',
};

export type Eintragsverwendung = Ergebnis<{
  eintrag: Checkeintrag;
  eigen: boolean;
  benutzt: boolean;
  gruende: string[];
}>;

/** The checklist of the components that a new vehicle probably has. */
const checklisteDaten = abschnitt({
  async komponentenListeVorlage(): Promise<Checkeintrag[]> {
    // The document may still be null here; listeEintraege accepts that as well.
    return listeEintraege(await this.einstellungLesen(KOMPONENTENLISTE_DOK));
  },

  async komponentenAngebot(artId: string): Promise<Checkeintrag[]> {
    const [eintraege, motor] = await Promise.all([
      this.komponentenListeVorlage(),
      this.fahrzeugartMotor(artId),
    ]);
    // An unknown kind yields an empty offer instead of an error. The check stands after the reads,
    // so fahrzeugartMotor is asked about unknown kinds too.
    const art = Fahrzeugarten.knoten(artId);
    if (!art) return [];
    // Not each node of the vehicle kinds has a world, hence the test with `in`; null stands for a
    // kind without one.
    const welt = 'welt' in art ? art.welt : null;
    return listeAngebot(eintraege, Fahrzeugarten.vorfahren(artId), welt, motor.hat);
  },

  komponentenListeAnlegen({ bezeichnung, art, verbraucher }: Rohwerte): Promise<Angelegt> {
    // Spreading `false` adds no key, so a field appears in `fehler` exactly when its check failed.
    // The name is not checked here: eintragAnlegen does that and reports its message together with
    // these.
    const fehler = {
      ...(!Komponenten.art(art) && { art: 'Bitte eine Art wählen.' }),
      ...(!labelVon(JA_NEIN, verbraucher) && { verbraucher: 'Bitte Ja oder Nein wählen.' }),
    };
    const neu = { label: nurText(bezeichnung), art, verbraucher };
    return eintragAnlegen(this, CHECKLISTE, neu, fehler);
  },

  komponentenListeAusblenden(wert: string, ausblenden: boolean): Promise<Ergebnis> {
    return eintragAusblenden(this, CHECKLISTE, wert, ausblenden);
  },

  /** Accepts one new entry of the template, or with „alle“ every one. */
  komponentenListeAnnehmen(wert: string): Promise<Ergebnis<{ anzahl: number }>> {
    return listeAendern(this, KOMPONENTENLISTE_DOK, (dok) => {
      // The list holds either the entry's own value or „alle“, so „alle“ matches each new entry,
      // while a value matches its own entry and only as long as that is new.
      const neue = listeEintraege(dok).filter((e) => e.neu && [e.wert, 'alle'].includes(wert));
      if (neue.length === 0) return absage({ allgemein: 'Dieser Eintrag ist nicht neu.' });
      // What was known before must be carried over, because the returned document replaces the
      // stored one.
      const bekannt = [...nurTexte(dok.bekannt), ...neue.map((eintrag) => eintrag.wert)];
      return { ok: true, dok: { ...dok, bekannt }, antwort: { anzahl: neue.length } };
    });
  },

  async komponentenListeVerwendung(wert: string): Promise<Eintragsverwendung> {
    return verwendung(this, await this.einstellungLesen(KOMPONENTENLISTE_DOK), wert);
  },

  komponentenListeLoeschen(wert: string): Promise<Ergebnis> {
    return listeAendern(this, KOMPONENTENLISTE_DOK, async (dok) => {
      // The check runs inside the queue and on the same `dok` that is changed below. A mark set by
      // komponentenListeBenutzt therefore comes either before the check, and is seen, or after the
      // deletion.
      const stand = await verwendung(this, dok, wert);
      if (!stand.ok) return stand;
      if (!stand.eigen) {
        return absage({
          allgemein: 'Mitgelieferte Einträge lassen sich nur ausblenden, nicht löschen.',
        });
      }
      if (stand.benutzt) {
        return absage({
          allgemein: `Dieser Eintrag ist schon benutzt (${stand.gruende.join(' ')}) und lässt sich nur ausblenden, damit nichts verloren geht.`,
        });
      }
      // Taking the entry out of `eigene` is not enough: its value may also be marked as hidden,
      // and mitAusblendung with `false` takes that mark back.
      const eigene = dok.eigene.filter((eigener) => eigener.wert !== wert);
      return { ok: true, dok: mitAusblendung({ ...dok, eigene }, wert, false), antwort: {} };
    });
  },

  /** Notes that the checklist has made a component of this entry. */
  komponentenListeBenutzt(wert: string): Promise<Ergebnis<{ geaendert: boolean }>> {
    return listeAendern(this, KOMPONENTENLISTE_DOK, (dok) => {
      const bisher = nurTexte(dok.benutzt);
      // An empty value and one already noted count as success without a change. With `benutzt` at
      // ['motor'], 'motor' gives geaendert false, while 'tank' gives true and ['motor', 'tank'].
      const geaendert = Boolean(wert) && !bisher.includes(wert);
      // An undefined `dok` tells listeAendern to write nothing.
      const neu = geaendert ? { ...dok, benutzt: [...bisher, wert] } : undefined;
      return { ok: true, dok: neu, antwort: { geaendert } };
    });
  },
});

type ChecklisteDaten = typeof checklisteDaten;
/**
 * Merges the methods above into the type of the data door, so that other sections and pages can
 * call them with types. This has no effect at run time.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ChecklisteDaten {}
}

/**
 * Shared by the query and the deletion, so that what a page shows as used is judged as it is when
 * deleting. It takes the document as a parameter, since a deletion must judge its working copy and
 * not a second read.
 */
async function verwendung(
  tuer: Daten,
  dok: ChecklisteDokument | null,
  wert: string,
): Promise<Eintragsverwendung> {
  const eintrag = listeEintraege(dok).find((e) => e.wert === wert);
  if (!eintrag) return absage({ allgemein: CHECKLISTE.unbekannt });
  const gruende = nutzungsgruende(dok, eintrag, await komponentennamen(tuer));
  return { ok: true, eintrag, eigen: eintrag.eigen, benutzt: gruende.length > 0, gruende };
}

/** No index knows names, so they come from the lists of the vehicles, which the store holds ready. */
async function komponentennamen(tuer: Daten): Promise<unknown[]> {
  // Goes through the vehicles' lists, which contain hidden and removed components too; their names
  // still count as use. Only the current name of a component is taken, not earlier ones from its
  // history.
  const fahrzeuge = await tuer.speicher.alle('fahrzeuge');
  const listen = await Promise.all(fahrzeuge.map(({ id }) => tuer.komponentenListe(id)));
  return listen.flat().map(({ aktuell }) => aktuell.werte['bezeichnung']);
}
