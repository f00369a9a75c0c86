/*
 * Stores the routes of an activity and settles which one is in use. A route is written once with
 * its points; its name, departure and visibility live in history entries, so renaming, hiding or
 * choosing a route appends an entry and leaves the route record as it is. Reads join the two
 * again. Changes to routes run in a queue per activity and load the current state inside it, so
 * that a new entry builds on the newest one.
 */
import { IST_STORNIERT, NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { istAusgeblendet } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { pruefeUeberlegt } from '../../kern/regeln/ueberlegen.ts';
import {
  neuerVerlaufEintrag,
  neuesteStaende,
  type VerlaufEintrag,
} from '../../kern/regeln/verlauf.ts';
import { alsText, gekuerzt, type Rohwerte, textOderNull } from '../../kern/regeln/werte.ts';
import { runden } from '../../kern/regeln/zahl.ts';
import {
  gpxDateiname,
  LEERE_WERTE,
  MAX_ROUTENNAME,
  type Planungsangaben,
  pruefeRoute,
  ROUTE_FEHLT,
  type Route,
  type Routenstand,
  routeFehler,
  routeGelesen,
  routenwerte,
  routeVerlaufFelder,
} from '../regeln/route.ts';
import * as Routen from '../regeln/routen/index.ts';

export interface Eingelesen
  extends Pick<Routen.GeleseneRoute, 'format' | 'wegart' | 'laengeKm' | 'hinweise'> {
  readonly id: string;
  readonly name: string;
  /** How many were stored. */
  readonly punkte: number;
}

type Geaendert<Mehr = unknown> = Ergebnis<{ id: string; geaendert: boolean } & Mehr>;

/** The routes of an activity. None is ever deleted, and the newest visible one is the valid one. */
const routenDaten = abschnitt({
  /** Newest first. */
  async routenListe(aktivitaetId: string): Promise<Routenstand[]> {
    // The query knows only the activity, so routes of another data space are dropped before their
    // histories are fetched.
    const alle = await this.speicher.wo('routen', 'aktivitaetId', aktivitaetId);
    const eigene = alle
      .filter(({ datenraumId }) => datenraumId === this.datenraumId)
      .map(routeGelesen);
    return neuesteStaende(eigene, await this.verlaeufeVon(eigene, 'route'), 'route').sort((a, b) =>
      vergleicheTexte(b.objekt.erstelltAm, a.objekt.erstelltAm),
    );
  },

  routeLaden(id: string) {
    return this.mitVerlaufLaden<Route>('routen', id, routeVerlaufFelder());
  },

  // Stores the route with its first history entry and hides the routes before it. The list is
  // loaded inside the queue: two imports at the same time could otherwise miss each other's route
  // and leave both visible.
  routeImportieren(
    aktivitaetId: string,
    text: string,
    dateiName = '',
    zusatz?: Planungsangaben,
  ): Promise<Ergebnis<Eingelesen>> {
    return nacheinander(schlange(aktivitaetId), async () => {
      const [a, bisherige] = await Promise.all([
        this.aktivitaetLaden(aktivitaetId),
        this.routenListe(aktivitaetId),
      ]);
      if (!a) return routeFehler(NICHT_GEFUNDEN);
      if (a.status === 'storniert') return routeFehler(IST_STORNIERT);
      const gelesen = Routen.lesen(text, dateiName);
      if (!gelesen.ok) return routeFehler(gelesen.fehler, 'datei');
      const { format, wegart, punkte, laengeKm, anzahlGelesen, hinweise } = gelesen;
      const [id, jetzt] = [neueId('ro'), this.jetzt()];
      const name = routenname(gelesen.name, dateiName);
      // `zusatz` is spread last and so wins over a field of the same name; left out, it adds
      // nothing.
      const route: Route = {
        ...{ id, datenraumId: this.datenraumId, aktivitaetId, fahrzeugId: a.fahrzeug.id },
        ...{ format, dateiName: textOderNull(dateiName), punkte, laengeKm, anzahlGelesen, wegart },
        erstelltAm: jetzt,
        ...zusatz,
      };
      const werte = {
        ...LEERE_WERTE,
        bezeichnung: name,
        einheit: Routen.einheitDerWelt(a.fahrzeug.welt),
        abfahrtDatum: a.aktuell.werte.vonDatum || null,
        abfahrtZeit: a.aktuell.werte.vonZeit,
      };
      // The new id isn't in `bisherige`, so nurSichtbar gives only 'ja' entries here, one for each
      // route that was still visible.
      await this.speicher.mehrereSpeichern([
        schreibeintrag('routen', route),
        schreibeintrag('verlaeufe', neuerVerlaufEintrag('route', id, 1, werte, null, jetzt)),
        ...nurSichtbar(id, bisherige, jetzt),
      ]);
      return { ok: true, id, name, format, wegart, punkte: punkte.length, laengeKm, hinweise };
    });
  },

  pruefenRoute(roh: Rohwerte): Pruefung {
    return pruefeRoute(roh, this.jahrVon());
  },

  /** With the entry that the form was filled from, only what the user changed is written. */
  routeAendern(id: string, roh: Rohwerte, gezeigt?: VerlaufEintrag): Promise<Geaendert> {
    return mitAktuellem(this, id, (aktuell) => {
      // Visibility isn't the form's to change: the current value is laid over whatever the form
      // sends, so saving a name can't bring a hidden route back.
      const { ausgeblendet } = aktuell.werte;
      const pruefen = (werte: Rohwerte) => this.pruefenRoute({ ...werte, ausgeblendet });
      const pruefung = pruefeUeberlegt(pruefen, roh, aktuell.werte, gezeigt?.werte);
      return this.gepruefteAenderung(aktuell, pruefung, routeVerlaufFelder());
    });
  },

  // Hides this one route and shows no other in its place, so the activity can be left without a
  // visible route.
  routeAusblenden(id: string): Promise<Geaendert> {
    return mitAktuellem(this, id, (aktuell) => {
      const werte = { ...aktuell.werte, ausgeblendet: 'ja' };
      return this.mitVerlaufAendern('route', id, { aktuell }, werte, routeVerlaufFelder());
    });
  },

  // Makes a route the only visible one. If it already is, there are no entries, nothing is written
  // and `geaendert` is false.
  routeVerwenden(aktivitaetId: string, routeId: string): Promise<Ergebnis<{ geaendert: boolean }>> {
    return nacheinander(schlange(aktivitaetId), async () => {
      const routen = await this.routenListe(aktivitaetId);
      if (!routen.some(({ objekt }) => objekt.id === routeId)) return routeFehler(ROUTE_FEHLT);
      const eintraege = nurSichtbar(routeId, routen, this.jetzt());
      if (eintraege.length) await this.speicher.mehrereSpeichern(eintraege);
      return { ok: true, geaendert: eintraege.length > 0 };
    });
  },

  async routeGpx(id: string): Promise<Ergebnis<{ name: string; text: string }>> {
    const route = await this.routeLaden(id);
    if (!route) return routeFehler(ROUTE_FEHLT);
    // The name comes from the newest history entry and the points from the stored route, so a
    // renamed route is exported under its new name.
    const { bezeichnung } = routenwerte(route.aktuell.werte);
    const text = Routen.gpx(bezeichnung, routeGelesen(route.objekt).punkte);
    return { ok: true, name: gpxDateiname(bezeichnung, 'Route'), text };
  },

  async routeAlsGeplanteStrecke(
    aktivitaetId: string,
    routeId: string,
  ): Promise<Geaendert<{ km: number }>> {
    const route = await this.speicher.holen('routen', routeId);
    // One comparison refuses two cases: a missing route gives undefined, a route of another
    // activity gives a different id.
    if (route?.aktivitaetId !== aktivitaetId) return routeFehler(ROUTE_FEHLT);
    const km = runden(route.laengeKm, 1);
    const ergebnis = await this.aktivitaetNeuerStand(aktivitaetId, (bisher) =>
      bisher.status === 'storniert'
        ? absage({ allgemein: 'Diese Aktivität ist storniert.' })
        : { werte: { ...bisher, geplanteStrecke: km, sperreUebergangenAm: null } },
    );
    return ergebnis.ok ? { ...ergebnis, km } : ergebnis;
  },
});

type RoutenDaten = typeof routenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends RoutenDaten {}
}

/** Choosing a route appends to all the others, so every write takes the queue of the activity. */
function schlange(aktivitaetId: string): string {
  return `routen-${aktivitaetId}`;
}

/**
 * Runs a change of one route against its newest entry. The first read is needed to learn the
 * activity, and with it the queue; the second happens inside the queue, because a write that was
 * ahead may have appended an entry since.
 */
async function mitAktuellem(
  tuer: Daten,
  id: string,
  schreiben: (aktuell: VerlaufEintrag) => Promise<Geaendert>,
): Promise<Geaendert> {
  const route = await tuer.speicher.holen('routen', id);
  if (!route) return routeFehler(ROUTE_FEHLT);
  return nacheinander(schlange(route.aktivitaetId), async () => {
    const aktuell = (await tuer.routeLaden(id))?.aktuell;
    return aktuell ? schreiben(aktuell) : routeFehler(ROUTE_FEHLT);
  });
}

/** The entries after which only the one route is visible. */
function nurSichtbar(routeId: string, routen: readonly Routenstand[], jetzt: string) {
  // Keeps the routes whose state is the opposite of the wanted one. The chosen route while hidden
  // gives true === true and is set to 'nein'; another while visible gives false === false and is
  // set to 'ja'. The chosen one already visible gives false === true and drops out, so no entry
  // repeats a state.
  return routen
    .filter((stand) => istAusgeblendet(stand) === (stand.objekt.id === routeId))
    .map(({ objekt: { id }, aktuell }) => {
      const werte = { ...aktuell.werte, ausgeblendet: id === routeId ? 'nein' : 'ja' };
      const eintrag = neuerVerlaufEintrag('route', id, aktuell.nr + 1, werte, aktuell.id, jetzt);
      return schreibeintrag('verlaeufe', eintrag);
    });
}

function routenname(ausDatei: string | null, dateiName: string): string {
  // The name in the file wins, then the file name without its last ending, then 'Route':
  // „hafen.neu.gpx“ becomes „hafen.neu“. The cut to MAX_ROUTENNAME comes last and so holds for all
  // three.
  const name = alsText(ausDatei) || alsText(alsText(dateiName).replace(/\.[a-z\d]+$/i, ''));
  return gekuerzt(name || 'Route', MAX_ROUTENNAME);
}
