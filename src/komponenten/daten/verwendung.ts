/*
 * Finds out whether a component is in use and deletes those that are not. komponenteVerwendung
 * gathers the component list and the references, and verwendungVon judges them;
 * komponenteLoeschenEigen asks for that judgement inside its queues and deletes exactly the ids it
 * names, with their entries. Histories of corrected cost posts are kept in KOSTENWERTE, so a
 * repeated test reads only those whose current entry is not known there yet.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { alleNacheinander, VERWEISSCHLANGE } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { type Eintrag, nachNr } from '../../kern/regeln/verlauf.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import { KOSTENSCHLANGE } from '../../kosten/regeln/posten.ts';
import { KOMPONENTENSCHLANGE, type Komponentenstand } from '../regeln/komponente.ts';
import { NICHT_GEFUNDEN } from '../regeln/pruefung.ts';
import { nurTexte } from '../regeln/texte.ts';
import { type Bezuege, benutztText, type Verwendung, verwendungVon } from '../regeln/verwendung.ts';

/**
 * benutzt and gruende come only with a refusal for use; a lease lock or an unknown id gives a
 * refusal without them.
 */
type Geloescht = Ergebnis<
  { anzahl: number; anzahlUnter: number },
  { readonly benutzt?: true; readonly gruende?: readonly string[] }
>;

/** The one test of whether a component is in use, and the deletion of those that are not. */
const verwendungDaten = abschnitt({
  /** Whoever has read the vehicle's components already hands them in. */
  async komponenteVerwendung(
    id: string,
    gelesen?: readonly Komponentenstand[],
  ): Promise<Verwendung | null> {
    // gelesen must be the list of the vehicle that this component belongs to, as it takes the
    // place of reading that list.
    const komponente = await this.speicher.holen('komponenten', id);
    if (!komponente) return null;
    const [liste, bezuege] = await Promise.all([
      gelesen ?? this.komponentenListe(komponente.fahrzeugId),
      bezuegeLesen(this, komponente.fahrzeugId),
    ]);
    return verwendungVon(id, liste, bezuege);
  },

  async komponenteLoeschen(id: string): Promise<Geloescht> {
    const gesperrt = await this.leihSperre('komponenten', id);
    if (gesperrt) return absage(gesperrt);
    return this.komponenteLoeschenEigen(id);
  },

  /** A real deletion: of the component, of everything below it and of all their entries. */
  komponenteLoeschenEigen(id: string): Promise<Geloescht> {
    // All three queues are held from the test to the deletion, so no task in them can add a cost
    // or a reference in between.
    const schlangen = [KOMPONENTENSCHLANGE, KOSTENSCHLANGE, VERWEISSCHLANGE];
    return alleNacheinander(schlangen, async (): Promise<Geloescht> => {
      const verwendung = await this.komponenteVerwendung(id);
      if (!verwendung) return absage(NICHT_GEFUNDEN);
      const { benutzt, gruende, ids, anzahlUnter } = verwendung;
      if (benutzt) {
        const allgemein = `${benutztText(verwendung)} Benutzte Komponenten lassen sich nur ausblenden.`;
        return { ...absage({ allgemein }), benutzt, gruende };
      }
      // Must come before the deletion: the entries are found through the component ids, those
      // below included, and then go in the same call as the components.
      const eintraege = await this.speicher.woEines('komponenteneintraege', 'komponenteId', ids);
      await this.speicher.mehrereLoeschen([
        ...ids.map((id) => ({ tabelle: 'komponenten', id }) as const),
        ...eintraege.map(({ id }) => ({ tabelle: 'komponenteneintraege', id }) as const),
      ]);
      return { ok: true, anzahl: ids.length, anzahlUnter };
    });
  },
});

type VerwendungDaten = typeof verwendungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends VerwendungDaten {}
}

async function bezuegeLesen(tuer: Daten, fahrzeugId: string): Promise<Bezuege> {
  // The names must keep the order of the calls below. The runs and the assignments are not
  // narrowed to the vehicle, unlike the others.
  const [zaehler, fristen, vorgaenge, dokumente, kosten, { laeufe }, zuordnungen] =
    await Promise.all([
      tuer.speicher.wo('zaehler', 'fahrzeugId', fahrzeugId),
      tuer.speicher.wo('fristen', 'fahrzeugId', fahrzeugId),
      tuer.speicher.wo('vorgaenge', 'fahrzeugId', fahrzeugId),
      tuer.speicher.wo('dokumente', 'fahrzeugId', fahrzeugId),
      kostenwerte(tuer, fahrzeugId),
      tuer.laufDokument(),
      tuer.zuordnungenDokument(),
    ]);
  const namen = zuordnungen.eintraege.flatMap((zuordnung) => nurTexte(zuordnung.namen));
  return { zaehler, fristen, vorgaenge, dokumente, kosten, laeufe, namen };
}

/** The values of all entries of a post, by its current one: while that stands, they stay the same. */
const KOSTENWERTE = new WeakMap<Eintrag, Werte[]>();

/** The current states are at hand; only a post that was corrected has a history to read. */
async function kostenwerte(tuer: Daten, fahrzeugId: string): Promise<Bezuege['kosten']> {
  const alle = await tuer.staende('kosten', 'kosten');
  const posten = alle.filter(({ objekt }) => objekt.fahrzeugId === fahrzeugId);
  // A post with nr 1 has just its current entry, so there is nothing more to read. A post with nr
  // 3 is read once and then found by its entry object, until a correction brings a new one.
  const offene = posten.filter(({ aktuell }) => aktuell.nr > 1 && !KOSTENWERTE.has(aktuell));
  const eintraege = await tuer.verlaeufeVon(
    offene.map(({ objekt }) => objekt),
    'kosten',
  );
  const jePosten = gruppiere(eintraege.sort(nachNr), ({ objektId }) => objektId);
  for (const { objekt, aktuell } of offene) {
    KOSTENWERTE.set(
      aktuell,
      (jePosten.get(objekt.id) ?? [aktuell]).map(({ werte }) => werte),
    );
  }
  // One list of values for each post: the history if it was corrected, otherwise only the current
  // values.
  return posten.map(({ aktuell }) => KOSTENWERTE.get(aktuell) ?? [aktuell.werte]);
}
