/*
 * Reads visits for lists and for a single page and joins them with names, stays, posts and shore
 * power. `besucheAlleSammeln` fetches the bare visits; `besuchListe` filters and sorts them, then
 * loads the names and stays. `besuchLaden` reads one visit with its history and must load its
 * activity before the rest, because the vehicle depends on it. Stays come from
 * `aufenthalteZuBesuchen` in both, so a list and a page agree.
 */
import type { Benannt } from '../../../aktivitaeten/regeln/aktivitaet.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../../kern/daten/daten.ts';
import type { Geladen, VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { sammle, verlaufInWorten } from '../../../kern/regeln/verlauf.ts';
import { alsText, textOderNull, type Wert, type Werte } from '../../../kern/regeln/werte.ts';
import type { Kostenposten } from '../../../kosten/regeln/posten.ts';
import { besuchsfahrzeug, istBesucht, nachBesuchszeit } from '../../regeln/besuch/werte.ts';
import { namenAus } from '../../regeln/namen.ts';
import * as Reiseorte from '../../regeln/reiseorte/index.ts';
import { type Besuch, type Besuchstand, standVon, UNBEKANNT } from '../../regeln/saetze.ts';

export interface Besucheintrag extends Besuchstand {
  /**
   * Null only when the visit names no place.
   */
  readonly ortName: string | null;
  readonly standortName: string | null;
  readonly aktivitaetName: string;
  readonly aufenthalt: Reiseorte.Aufenthalt | null;
}

export interface BesuchGeladen extends Geladen<Besuch, VerlaufEintrag> {
  /**
   * `werte` is null when the visit names a place that cannot be found; the name is then
   * `UNBEKANNT`.
   */
  readonly ort: (Benannt & { readonly werte: Werte | null }) | null;
  readonly standort: Benannt | null;
  readonly aktivitaet: Benannt;
  readonly fahrzeug: Benannt;
  /** Its posts, hidden ones included. */
  readonly kosten: Kostenposten[];
  readonly geplantText: string | null;
  readonly aufenthalt: Reiseorte.Aufenthalt | null;
  readonly landstrom: Reiseorte.Landstrom | null;
}

/**
 * An id that is null, missing or empty does not narrow the selection.
 */
interface Besuchsauswahl {
  readonly ortId?: string | null;
  readonly aktivitaetId?: string | null;
  readonly mitUebersprungenen?: boolean;
  /** Lets others go first while the logbooks of years are read. */
  readonly pause?: (() => Promise<void>) | undefined;
}

/** Reads visits, with the names of what they belong to and with their stays. */
const besuchLesenDaten = abschnitt({
  /** The visits of one activity, or all; skipped and hidden ones too, in no order. */
  async besucheAlleSammeln(aktivitaetId?: string | null): Promise<readonly Besuchstand[]> {
    // Without an id the whole table is taken from the shared list; with one, only the visits of
    // that activity and their histories are read.
    if (!aktivitaetId) return this.mitVerlaufListe<Besuch>('besuche', 'besuch');
    const besuche = await this.speicher.wo('besuche', 'aktivitaetId', aktivitaetId);
    return sammle(this, besuche, await this.verlaeufeVon(besuche, 'besuch'), 'besuch');
  },

  /** Newest first, hidden ones included. */
  async besuchListe({
    ortId,
    aktivitaetId,
    mitUebersprungenen,
    pause,
  }: Besuchsauswahl = {}): Promise<Besucheintrag[]> {
    // Filtering makes a new array, so sorting in place cannot disturb the read-only list that was
    // collected. The swapped arguments put the newest first.
    const besuche = (await this.besucheAlleSammeln(aktivitaetId))
      .filter((besuch) => mitUebersprungenen || istBesucht(besuch))
      .filter(({ aktuell }) => !ortId || aktuell.werte['ortId'] === ortId)
      .sort((a, b) => nachBesuchszeit(b, a));
    // Spares the reading of names and logbooks when there is nothing to show.
    if (besuche.length === 0) return [];
    const [ortName, standortName, aktivitaetName, aufenthalte] = await Promise.all([
      this.mitVerlaufListe('orte', 'ort').then(namenAus),
      this.standorteListe().then(namenAus),
      this.mitVerlaufListe('aktivitaeten', 'aktivitaet').then(namenAus),
      this.aufenthalteZuBesuchen(besuche, pause),
    ]);
    return besuche.map(({ objekt, aktuell }) => ({
      objekt,
      aktuell,
      ortName: aktuell.werte['ortId'] ? ortName(aktuell.werte['ortId']) : null,
      standortName: aktuell.werte['standortId'] ? standortName(aktuell.werte['standortId']) : null,
      aktivitaetName: aktivitaetName(objekt.aktivitaetId),
      aufenthalt: aufenthalte.get(objekt.id) ?? null,
    }));
  },

  async besuchLaden(id: string): Promise<BesuchGeladen | null> {
    const besuch = await this.mitVerlaufLaden<Besuch>('besuche', id, Reiseorte.besuchFelder());
    // Covers a missing visit as well as one of another `datenraumId`; both give null.
    if (besuch?.objekt.datenraumId !== this.datenraumId) return null;
    const { aktivitaetId } = besuch.objekt;
    const aktivitaet = await this.mitVerlaufLaden('aktivitaeten', aktivitaetId);
    // The vehicle is worked out from the visit and its activity as it is now, so a trip that was
    // moved to another vehicle takes its visits along.
    const fahrzeugId = besuchsfahrzeug(besuch.objekt, aktivitaet);
    // The stay is asked for with a list of one, which reads the digest of this trip alone.
    const [orte, standorte, fahrzeug, kosten, aufenthalte] = await Promise.all([
      this.mitVerlaufListe('orte', 'ort'),
      this.standorteListe(),
      this.fahrzeugLaden(fahrzeugId),
      this.kostenListe(null, undefined, ({ aktuell }) => aktuell.werte['besuchId'] === id),
      this.aufenthalteZuBesuchen([besuch]),
    ]);
    const { werte } = besuch.aktuell;
    // The dates are compared as text, which works for the form 2026-06-15. The last day itself is
    // not yet over: only from the 16th is this true.
    const vorbei = this.heute() > alsText(aktivitaet?.aktuell.werte['bisDatum']);
    const ortId = textOderNull(werte['ortId']);
    const standortId = textOderNull(werte['standortId']);
    const ort = standVon(orte, ortId);
    const ortName = ort ? nameVon(ort) : UNBEKANNT;
    const standortName = namenAus(standorte);
    // In the history a berth is named together with its place, as in "Hafen, Steg 2". If the place
    // cannot be found, the berth stands alone; no berth gives null.
    const mitOrt = (wert: Wert) =>
      wert ? [ort && ortName, standortName(wert)].filter(Boolean).join(', ') : null;
    const aufenthalt = aufenthalte.get(id) ?? null;
    // The spread comes first, so that the history in words replaces the raw one from `besuch`.
    return {
      ...besuch,
      verlauf: verlaufInWorten(besuch.verlauf, { standortId: mitOrt }),
      ort: ortId ? { id: ortId, name: ortName, werte: ort?.aktuell.werte ?? null } : null,
      standort: standortId ? { id: standortId, name: standortName(standortId) } : null,
      aktivitaet: { id: aktivitaetId, name: aktivitaet ? nameVon(aktivitaet) : UNBEKANNT },
      fahrzeug: { id: fahrzeugId, name: fahrzeug ? nameVon(fahrzeug) : UNBEKANNT },
      kosten,
      geplantText: Reiseorte.labelVon(Reiseorte.GEPLANT, werte['geplant']),
      aufenthalt,
      // The last harbour has no departure after it: time runs out only while the trip goes on.
      landstrom: Reiseorte.landstromInfo(werte, aufenthalt, vorbei ? '' : this.jetzt()),
    };
  },
});

type BesuchLesenDaten = typeof besuchLesenDaten;
/**
 * Adds the methods to the type `Daten`, which lets other sections call `this.besuchListe` with
 * full typing.
 */
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends BesuchLesenDaten {}
}
