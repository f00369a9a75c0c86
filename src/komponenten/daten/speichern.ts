/*
 * Turns form input into stored components. Creating writes a component with its first entry, and
 * changing appends a follow-up entry to the history. Both take the queues through mitListen, let
 * vorbereiten check the input and collect the list documents that grow with it, and then hand
 * everything to a single mehrereSpeichern call. Until that call nothing is written, so each
 * refusal before it leaves the data as it was.
 */
import { TEXT_ERST_NUTZUNG } from '../../freigaben/regeln/leihe.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { unterschiedeFelder } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte, Werte } from '../../kern/regeln/werte.ts';
import { ablesungAmTank } from '../../zaehler/regeln/tankmessung.ts';
import { merkmaleVorbereiten } from '../regeln/eingabe/merkmale.ts';
import { mitHeutigem } from '../regeln/eingabe/ueberholt.ts';
import { mitUnbekanntem, versorgungVorbereiten } from '../regeln/eingabe/versorgung.ts';
import {
  findeKomponente,
  folgeeintrag,
  gehoertZumFahrzeug,
  KOMPONENTENSCHLANGE,
  type Komponente,
  type Komponentenstand,
  neuerKomponenteneintrag,
} from '../regeln/komponente.ts';
import * as Komponenten from '../regeln/komponenten/index.ts';
import { listenDok } from '../regeln/offeneListe.ts';
import { kurznameMeldung, NICHT_GEFUNDEN } from '../regeln/pruefung.ts';
import * as Tanken from '../regeln/tanken/index.ts';
import { nurTexte } from '../regeln/texte.ts';
import { VERGLEICHSFELDER } from '../regeln/verlauf.ts';
import * as Versorgung from '../regeln/versorgung/index.ts';

const { EINHEITEN_DOK, MERKMALE_DOK } = Komponenten;
const { STOFFE_DOK } = Versorgung;

type Geaendert = Ergebnis<{ id: string; geaendert: boolean }>;

/** Creates and changes components, in one write with what joins the open lists on the way. */
const speicherDaten = abschnitt({
  /** Without a parent it becomes a main component of that kind; a part has no kind. */
  komponenteAnlegen(
    fahrzeugId: string,
    parentId: string | null,
    artId: string | null,
    roh: Rohwerte,
  ): Promise<Ergebnis<{ id: string }>> {
    // Reading, checking and writing share one turn in the queues. Outside it, another creation
    // could take the same short name, or change a list, between the check and the write.
    return mitListen(async () => {
      const [fahrzeug, liste] = await Promise.all([
        this.speicher.holen('fahrzeuge', fahrzeugId),
        this.komponentenListe(fahrzeugId),
      ]);
      // Searched within this vehicle, so the id of a component elsewhere yields nothing and is
      // refused further down.
      const oben = findeKomponente(liste, parentId)?.komponente;
      // The mark needs three things: the user's wish, a borrowed vehicle, and a place that belongs
      // to the vehicle. If one is lacking, the key is left out altogether instead of being stored
      // as false.
      const bleibt = roh['bleibt'] === 'ja' && fahrzeug?.geliehen && gehoertZumFahrzeug(oben);
      // An empty parent id counts as none. With a parent, the given kind is dropped and null is
      // stored.
      const komponente: Komponente = {
        id: neueId('ko'),
        fahrzeugId,
        parentId: parentId || null,
        art: parentId ? null : artId,
        erstelltAm: this.jetzt(),
        ...(bleibt && { bleibt: true }),
      };
      const { werte, fehler, schreiben } = await vorbereiten(this, komponente, null, liste, roh);
      // Added to the field errors before they are tested, so the user sees a missing kind together
      // with the other messages.
      if (!parentId && !Komponenten.art(artId)) {
        fehler['art'] = 'Bitte zuerst die Art der Hauptkomponente wählen.';
      }
      if (hatMeldung(fehler)) return absage(fehler);
      if (!fahrzeug) return absage({ allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' });
      const vorbei = await this.nurLesbar('fahrzeuge', fahrzeugId);
      if (vorbei) return absage(vorbei);
      if (parentId && !oben) {
        return absage({ allgemein: 'Die übergeordnete Komponente wurde nicht gefunden.' });
      }
      // Runs for engines and after the input check, because it needs the finished values. There is
      // no own id to leave out yet, hence the null.
      const doppelt =
        Komponenten.istMotor(komponente) && kurznameMeldung(liste, null, werte, this.heute());
      if (doppelt) return absage(doppelt);
      const eintrag = neuerKomponenteneintrag(komponente.id, null, werte, komponente.erstelltAm);
      await this.speicher.mehrereSpeichern([
        { tabelle: 'komponenten', objekt: komponente },
        { tabelle: 'komponenteneintraege', objekt: eintrag },
        ...schreiben,
      ]);
      return { ok: true, id: komponente.id };
    });
  },

  /** `stand` is the entry that the form was filled from; without it, the current one. */
  async komponenteAendern(
    id: string,
    roh: Rohwerte,
    { stand }: { readonly stand?: string } = {},
  ): Promise<Geaendert> {
    // Set once the write has succeeded and read after mitListen has returned, so the recalculation
    // starts when the queues are free again.
    let andererInhalt: Komponente | undefined;
    const ergebnis = await mitListen(async (): Promise<Geaendert> => {
      const c = await this.komponenteLaden(id);
      if (!c) return absage(NICHT_GEFUNDEN);
      const { komponente, aktuell, alle } = c;
      const vorbei = await this.nurLesbar('komponenten', id);
      if (vorbei) return absage(vorbei);
      if (komponente.vomBesitzer && !(await this.leihSchreibbar(komponente.fahrzeugId))) {
        return absage({ allgemein: TEXT_ERST_NUTZUNG });
      }
      const neu = await vorbereiten(this, komponente, aktuell.werte, alle, roh);
      if (hatMeldung(neu.fehler)) return absage(neu.fehler);
      // The newest entry comes first and is skipped: a form filled from it has nothing to
      // reconcile. An unknown or absent stand also finds nothing, and the input is then taken as
      // it is.
      const gezeigt = c.verlauf.slice(1).find(({ eintrag }) => eintrag.id === stand)?.eintrag;
      // Compares what was typed, what the form showed and what is stored now. If the form showed
      // Diesel and still says so, but the current entry says Strom, Strom stays, while a newly
      // typed manufacturer is kept.
      const werte = mitUnbekanntem(
        gezeigt ? mitHeutigem(neu.werte, gezeigt.werte, aktuell.werte) : neu.werte,
        aktuell.werte,
      );
      // Tested on the merged values. Without a difference the method ends before the write, so the
      // list documents collected in neu.schreiben are not written either.
      if (unterschiedeFelder(VERGLEICHSFELDER, aktuell.werte, werte).length === 0) {
        return { ok: true, id, geaendert: false };
      }
      const doppelt =
        Komponenten.istMotor(komponente) && kurznameMeldung(alle, id, werte, this.heute());
      if (doppelt) return absage(doppelt);
      await this.speicher.mehrereSpeichern([
        { tabelle: 'komponenteneintraege', objekt: folgeeintrag(c, werte, this.jetzt()) },
        ...neu.schreiben,
      ]);
      if (Tanken.kapazitaet(werte) !== Tanken.kapazitaet(aktuell.werte)) andererInhalt = komponente;
      return { ok: true, id, geaendert: true };
    });
    if (andererInhalt) await this.tankNachrechnen(andererInhalt);
    return ergebnis;
  },
});

type KomponentenSpeicherDaten = typeof speicherDaten;
/**
 * Adds these methods to the shared Daten type, so other sections can call them on this or tuer. It
 * affects types alone.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KomponentenSpeicherDaten {}
}

/** Holds the queue of the components and those of the lists that may grow with one. */
function mitListen<T>(aufgabe: () => Promise<T>): Promise<T> {
  // The order is components, features, units, substances. Code that holds several of these queues
  // at once has to take them in the same order, or two operations could wait for each other
  // without end.
  return nacheinander(KOMPONENTENSCHLANGE, () =>
    nacheinander(MERKMALE_DOK, () =>
      nacheinander(EINHEITEN_DOK, () => nacheinander(STOFFE_DOK, aufgabe)),
    ),
  );
}

/** Checks the input of a component whose values were `bisher`, or of a new one. */
async function vorbereiten(
  tuer: Daten,
  komponente: Komponente,
  bisher: Werte | null,
  liste: readonly Komponentenstand[],
  roh: Rohwerte,
) {
  // A new component has no runs, so the look-up is skipped and the list of used supplies is empty.
  const [merkmale, einheiten, stoffe, spannungen, gelaufen] = await Promise.all([
    tuer.einstellungLesen(MERKMALE_DOK).then((dok) => listenDok(dok, MERKMALE_DOK)),
    tuer.einstellungLesen(EINHEITEN_DOK).then((dok) => listenDok(dok, EINHEITEN_DOK)),
    tuer.einstellungLesen(STOFFE_DOK).then((dok) => listenDok(dok, STOFFE_DOK)),
    tuer.spannungenListe(),
    bisher ? gelaufeneVersorgungen(tuer, komponente.id) : [],
  ]);
  const jetzt = tuer.jetzt();
  const zeilen = Komponenten.merkmalzeilen(bisher);
  const m = merkmaleVorbereiten(roh, zeilen, { merkmale, einheiten }, jetzt);
  // Works on m.roh, the input as the feature step returns it, and so does pruefenKomponente below.
  // That step therefore has to come first.
  const v = versorgungVorbereiten(m.roh, {
    ...{ liste, stoffe, spannungen, gelaufen, jetzt },
    eigeneId: komponente.id,
    istTank: Versorgung.istTank(komponente),
    bisher: bisher ?? {},
  });
  const geprueft = tuer.pruefenKomponente(m.roh);
  // For a key that both report, the supply message replaces the general one.
  const fehler = { ...geprueft.fehler, ...v.fehler };
  // For a new component the message from the feature step wins. For an existing one it fills in
  // only where the general check has no message about the features.
  if (m.fehler && !(bisher && fehler['merkmale'])) fehler['merkmale'] = m.fehler;
  let werte = { ...geprueft.werte, ...v.werte };
  // Compared with undefined, because 0 is a valid level for an empty tank. A new tank has no id
  // that a consumer could already draw from, so no counters are read for it.
  if (v.neuerFuellstand !== undefined) {
    const zaehler = bisher ? await zaehlerstaende(tuer, komponente, liste) : {};
    werte = mitAngabe(werte, {
      fuellstand: v.neuerFuellstand,
      zeit: tuer.jetztLokal(),
      geschehen: tuer.jetzt(),
      ...zaehler,
    });
  }
  const dokumente = [...m.dokumente, ...v.dokumente];
  return { werte, fehler, schreiben: dokumente.map((dok) => schreibeintrag('einstellungen', dok)) };
}

async function gelaufeneVersorgungen(tuer: Daten, id: string): Promise<string[]> {
  const { laeufe } = await tuer.laufDokument();
  // Runs of other components map to false, and nurTexte leaves just the texts, which are the
  // supplies named by this component's runs.
  return nurTexte(laeufe.map((lauf) => lauf.komponenteId === id && lauf.versorgungId));
}

/** The hours of the tank's consumers and the vehicle's distance, from which a consumption starts. */
async function zaehlerstaende(tuer: Daten, tank: Komponente, liste: readonly Komponentenstand[]) {
  const ids = Versorgung.verbraucherVon(liste, tank.id).map(({ komponente }) => komponente.id);
  // The reading needs the moment in milliseconds as well as the calendar day.
  const jetzt = { ms: Date.parse(tuer.jetzt()), tag: tuer.heute() };
  return ablesungAmTank(await tuer.messbestand(tank.fahrzeugId, ids), tank.id, ids, jetzt);
}

/** The level that the user states. The last consumption stays and gives the new range. */
function mitAngabe(werte: Werte, angabe: Omit<Tanken.Tankstand, 'art'>): Werte {
  // Read from the old values before they are replaced. At 5 litres a day, a stated level of 45.25
  // litres gives a range of about 9 days.
  const { verbrauch } = Tanken.tankwerte(werte);
  const reichweite = Tanken.reichweite(angabe.fuellstand, verbrauch);
  return Tanken.mitTankstand(werte, { ...angabe, art: 'angegeben', verbrauch, reichweite });
}
