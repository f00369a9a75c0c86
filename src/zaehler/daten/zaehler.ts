/*
 * Creates and renames the counters of a vehicle and its components, stores their readings, and
 * decides which reading and which counter counts. The name of a counter is kept in its history,
 * apart from the counter itself, and readings are objects of their own whose number gives their
 * order. Creating a counter and entering a reading each run in a queue, because both first look at
 * what is stored and then save something that depends on it. `zaehlerListe` puts counter, name and
 * newest reading together, and the choice of the distance counter and of a replacement starts from
 * that list.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander, VERWEISSCHLANGE } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { pruefeWerte } from '../../kern/regeln/pruefung.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import {
  hatWerte,
  nachNr,
  neuerVerlaufEintrag,
  neuester,
  neuesteStaende,
  type VerlaufEintrag,
  type Verlaufsschritt,
} from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { listenname } from '../../komponenten/regeln/komponente.ts';
import type { Bezug } from '../../werkstatt/regeln/bezug.ts';
import { type AbgelesenerZaehler, type Berichtigung, berichtigungDurch } from '../regeln/folge.ts';
import { mitNachfolgern, TACHO, zaehlerInGebrauch, zaehltDaneben } from '../regeln/gebrauch.ts';
import { abgelesenMs, gezaehltNach, istAbgelesen, letzteAblesung } from '../regeln/schaetzung.ts';
import {
  kurzstand,
  neuerStand,
  pruefeAblesung,
  ZAEHLERSCHLANGE,
  type Zaehlerstand,
  zaehltMit,
} from '../regeln/staende.ts';
import {
  artVon,
  type Streckenzaehler,
  type Zaehler,
  type Zaehlerart,
  type Zaehlereintrag,
  zaehlerArt,
} from '../regeln/zaehler.ts';

const NICHT_GEFUNDEN = { allgemein: 'Dieser Zähler wurde nicht gefunden.' };

/**
 * `staende` also holds readings that do not count, while `stand` is the newest that does. The two
 * can therefore differ at the top, and `stand` is null where no reading counts.
 */
export interface ZaehlerGeladen extends Bezug {
  readonly zaehler: Zaehler;
  readonly aktuell: VerlaufEintrag;
  readonly bezeichnung: string;
  readonly verlauf: readonly Verlaufsschritt[];
  /** Newest first. */
  readonly staende: readonly Zaehlerstand[];
  readonly stand: Zaehlerstand | null;
  readonly art: Zaehlerart;
  readonly einheit: string;
}

/**
 * `geaendert` is false where the new values equal the old ones; that is a success too, but adds
 * nothing to the history.
 */
type Umbenannt = Ergebnis<{ id: string; geaendert: boolean }>;

/** Counters of distance and of operating hours, and the readings that the user enters. */
const zaehlerDaten = abschnitt({
  /** What a counter made by itself is called follows from its place: two devices then make one. */
  async zaehlerAnlegen(
    fahrzeugId: string,
    komponenteId: string | null | undefined,
    artId: unknown,
    roh?: Rohwerte | null,
    kennung?: string,
  ): Promise<Ergebnis<{ id: string }>> {
    const { ok, werte, fehler } = pruefeWerte([], roh, this.jahrVon());
    const art = zaehlerArt(artId)?.wert;
    // Added to the errors of the other fields, so that the user sees them all at once. As `ok` was
    // settled before, the kind has to be asked for again in the next condition.
    if (!art) fehler['art'] = 'Bitte wählen, ob der Zähler Strecke oder Betriebsstunden zählt.';
    if (!ok || !art) return absage(fehler);
    // The check of vehicle and component and the saving stay together in the queue, so that
    // nothing else waiting in it can take the component away in between.
    return nacheinander(VERWEISSCHLANGE, async () => {
      const fehlt = await this.pruefeObjekt(fahrzeugId, komponenteId);
      if (fehlt) return absage(fehlt);
      // One that is gone has left its readings.
      const vergeben =
        kennung &&
        ((await this.speicher.holen('zaehler', kennung)) ?? (await this.neuesterStand(kennung)));
      // A given id is used only while it is free. Readings left under it by a counter that is gone
      // would otherwise turn up on the new one, so a fresh id is made in that case.
      const benannt = kennung && !vergeben;
      const id = benannt ? kennung : neueId('za');
      const erstelltAm = this.jetzt();
      // The question whether the counter replaces another concerns only distance counters on the
      // vehicle itself; for others the answer is ignored.
      const antwort = art === 'strecke' && !komponenteId && roh?.['loestAb'];
      // "getauscht" gives `loestAb` true and `berichtigt` false, "vertippt" makes both true, and
      // "nein" makes both false. Without an answer the two fields are absent, which is not the
      // same as a no.
      const zaehler: Zaehler = {
        ...{ id, fahrzeugId, komponenteId: komponenteId || null, art, erstelltAm },
        ...(!!antwort && { loestAb: antwort !== 'nein', berichtigt: antwort === 'vertippt' }),
      };
      // The first entry of the history carries the name. With a given id its own id is derived
      // from that, so that two devices creating the same counter also arrive at the same entry.
      const eintrag = {
        ...neuerVerlaufEintrag('zaehler', id, 1, werte, null, erstelltAm),
        ...(benannt && { id: `vl-${id}` }),
      };
      // Saved in one call, as a counter is listed under the name in its history.
      await this.speicher.mehrereSpeichern([
        { tabelle: 'zaehler', objekt: zaehler },
        { tabelle: 'verlaeufe', objekt: eintrag },
      ]);
      return { ok: true, id };
    });
  },

  async zaehlerAendern(
    id: string,
    roh?: Rohwerte | null,
    gezeigt?: VerlaufEintrag,
  ): Promise<Umbenannt> {
    // A lock from a lending is looked up first; `zaehlerAendernEigen` leaves that out, so whoever
    // calls it directly must have dealt with the lock.
    const gesperrt = await this.leihSperre('zaehler', id);
    if (gesperrt) return absage(gesperrt);
    return this.zaehlerAendernEigen(id, roh, gezeigt);
  },

  async zaehlerAendernEigen(
    id: string,
    roh?: Rohwerte | null,
    gezeigt?: VerlaufEintrag,
  ): Promise<Umbenannt> {
    const geladen = await this.zaehlerLaden(id);
    if (!geladen) return absage(NICHT_GEFUNDEN);
    const pruefung = pruefeWerte([], roh, this.jahrVon());
    // The change is measured against the entry the caller passes as shown, and against the newest
    // one only if none is passed.
    return this.gepruefteAenderung(gezeigt ?? geladen.aktuell, pruefung, []);
  },

  /** `quelle` is "schalter" where nobody has read the counter, which then begins at nought. */
  async zaehlerStandEintragen(
    zaehlerId: string,
    roh?: Rohwerte | null,
    quelle: 'hand' | 'schalter' = 'hand',
  ): Promise<Ergebnis<{ id: string }>> {
    // The number of the new reading follows from the newest one. Without the queue, two readings
    // entered at the same moment would both build on the same predecessor.
    return nacheinander(ZAEHLERSCHLANGE, async () => {
      // Two different readings are needed: `letzter`, which may be an estimate, gives the next
      // number, while `abgelesen` is the one the input is checked against. If 100 was read and the
      // application has counted up to 105, then 102 is still accepted.
      const [zaehler, letzter, abgelesen] = await Promise.all([
        this.speicher.holen('zaehler', zaehlerId),
        this.neuesterStand(zaehlerId),
        this.letzteAblesung(zaehlerId),
      ]);
      if (!zaehler) return absage(NICHT_GEFUNDEN);
      const vorbei = await this.nurLesbar('zaehler', zaehlerId);
      if (vorbei) return absage(vorbei);
      const geprueft = pruefeAblesung(roh, abgelesen, artVon(zaehler).einheit, this.heute());
      if (!geprueft.ok) return geprueft;
      const ablesung = { ...geprueft.ablesung, quelle };
      const stand = neuerStand(zaehlerId, letzter, ablesung, this.jetzt());
      // The reading itself comes first, and what was counted since builds on it. Hence the last
      // element is the present state, which `durchfuehrungenNachziehen` receives.
      const staende = [stand, ...(await this.seitherGezaehlt(stand))];
      await this.speicher.mehrereSpeichern([
        ...staende.map((objekt) => ({ tabelle: 'zaehlerstaende', objekt }) as const),
        ...(await this.durchfuehrungenNachziehen(zaehler, staende.at(-1) ?? stand)),
      ]);
      // The id of the reading the user entered, not of the one that may have been added on top.
      return { ok: true, id: stand.id };
    });
  },

  /** On top of a reading that is entered later comes what the application has counted since its day. */
  async seitherGezaehlt(abgelesen: Zaehlerstand): Promise<Zaehlerstand[]> {
    // A reading of today already contains everything counted so far. The comparison works on text,
    // as dates written year first sort in the order of time.
    if (abgelesen.datum >= this.heute()) return [];
    // The new reading is not saved yet at this point, so this list holds only the earlier ones.
    const bisher = await this.zaehlerstaende(abgelesen.zaehlerId);
    const ablesung = gezaehltNach(bisher, abgelesen);
    // Runs of 3 hours on the 15th and 2 on the 16th, then a reading of 102 dated the 15th: one
    // more reading of 104 is made.
    return ablesung ? [neuerStand(abgelesen.zaehlerId, abgelesen, ablesung, this.jetzt())] : [];
  },

  /** The newest reading of a counter, for all who need no other. */
  async neuesterStand(zaehlerId: string): Promise<Zaehlerstand | null> {
    return this.speicher.neuesterStand(zaehlerId);
  },

  /** The newest reading that somebody took; what was added to it since is an estimate. */
  async letzteAblesung(zaehlerId: string): Promise<Zaehlerstand | null> {
    const letzter = await this.neuesterStand(zaehlerId);
    // In the simple case one reading is enough; the whole series is loaded only if the newest is
    // an estimate. Without any reading the answer is null.
    if (!letzter || istAbgelesen(letzter)) return letzter;
    return letzteAblesung(await this.zaehlerstaende(zaehlerId));
  },

  /** All readings of a counter that count, in their order. */
  async zaehlerstaende(zaehlerId: string): Promise<Zaehlerstand[]> {
    const alle = await this.speicher.gehalten('zaehlerstaende', [zaehlerId]);
    // Lowest number first, the reverse of `staende` in `zaehlerLaden`. `filter` makes a new array,
    // so sorting does not disturb the one from storage.
    return alle.filter(zaehltMit).sort(nachNr);
  },

  async abgeleseneZaehler(
    liste: readonly { readonly zaehler: Zaehler }[],
  ): Promise<AbgelesenerZaehler[]> {
    return Promise.all(
      liste.map(async ({ zaehler }) => ({
        zaehler,
        staende: await this.zaehlerstaende(zaehler.id),
      })),
    );
  },

  /** Which counter has taken the place of one, and has been read since. */
  async ersatzFuer({ id, fahrzeugId }: Zaehler): Promise<Zaehlereintrag | null> {
    const alle = await this.zaehlerListe(fahrzeugId);
    const eintrag = alle.find(({ zaehler }) => zaehler.id === id);
    // The counter asked about may be without a reading, but a successor counts only once it has
    // been read.
    const abgelesene = alle.filter(({ stand }) => stand);
    // The chain begins with the counter itself, which `slice` removes; its last link is the one in
    // use now. Without a successor nothing is left, and the result is null.
    return (eintrag && mitNachfolgern(eintrag, abgelesene).slice(1).at(-1)) ?? null;
  },

  /** By counter, as far as the user has declared readings of it mistyped. */
  async berichtigungen(
    liste: readonly Zaehlereintrag[],
  ): Promise<ReadonlyMap<string, Berichtigung>> {
    const gefunden = liste.map(async (eintrag) => {
      // Only the direct successor can correct a counter, and a counter that runs beside others has
      // none. Successors are sought in `liste` alone, so the caller must hand in those that
      // matter.
      const [, naechster] = zaehltDaneben(eintrag) ? [] : mitNachfolgern(eintrag, liste);
      const [abgelesener] = naechster ? await this.abgeleseneZaehler([naechster]) : [];
      const berichtigung = berichtigungDurch(abgelesener);
      return berichtigung ? [[eintrag.zaehler.id, berichtigung] as const] : [];
    });
    // Counters without a correction gave an empty list and are therefore missing from the map, so
    // `get` returns undefined for them.
    return new Map((await Promise.all(gefunden)).flat());
  },

  /** The counters of a vehicle and of its components, by label. */
  async zaehlerListe(fahrzeugId: string): Promise<Zaehlereintrag[]> {
    const zaehler = await this.speicher.wo('zaehler', 'fahrzeugId', fahrzeugId);
    // Joins each counter with the newest entry of its history, from which `nameVon` takes the name
    // below.
    const benannte = neuesteStaende(
      zaehler,
      await this.verlaeufeVon(zaehler, 'zaehler'),
      'zaehler',
    );
    const liste = await Promise.all(
      benannte.map((stand) => listeneintrag(this, stand.objekt, nameVon(stand))),
    );
    return liste.sort((a, b) => vergleicheNamen(a.label, b.label));
  },

  async zaehlerLaden(id: string): Promise<ZaehlerGeladen | null> {
    const geladen = await this.mitVerlaufLaden<Zaehler>('zaehler', id);
    if (!geladen) return null;
    const { objekt: zaehler, aktuell, verlauf } = geladen;
    const [bezug, gelesen] = await Promise.all([
      this.bezugLaden(zaehler),
      this.speicher.gehalten('zaehlerstaende', [id]),
    ]);
    // A counter whose vehicle or component cannot be loaded is treated like one that does not
    // exist.
    if (!bezug) return null;
    // Highest number first, so that the first reading accepted by `zaehltMit` is also the newest
    // that counts.
    const staende = gelesen.sort((a, b) => nachNr(b, a));
    const art = artVon(zaehler);
    return {
      zaehler,
      aktuell,
      bezeichnung: nameVon(geladen),
      verlauf,
      staende,
      stand: staende.find(zaehltMit) ?? null,
      art,
      einheit: art.einheit,
      ...bezug,
    };
  },

  async streckenZaehler(fahrzeugId: string): Promise<Streckenzaehler | null> {
    // Counters on the vehicle itself are in question; the one read last wins, and on the same day
    // the higher, unless a newer one has replaced it.
    const eintrag = zaehlerInGebrauch(await this.zaehlerListe(fahrzeugId), TACHO);
    if (!eintrag) return null;
    const { zaehler, bezeichnung, einheit, stand } = eintrag;
    return { id: zaehler.id, bezeichnung, einheit, stand };
  },
});

type ZaehlerDaten = typeof zaehlerDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends ZaehlerDaten {}
}

/**
 * Stands outside the section and therefore gets the door as a parameter in place of `this`.
 */
async function listeneintrag(
  tuer: Daten,
  zaehler: Zaehler,
  bezeichnung: string,
): Promise<Zaehlereintrag> {
  const komponenteId = zaehler.komponenteId || null;
  const [stand, eintraege] = await Promise.all([
    tuer.neuesterStand(zaehler.id),
    tuer.speicher.gehalten('komponenteneintraege', [komponenteId]),
  ]);
  // The component is named after its newest entry that has values; entries without any could not
  // supply a name.
  const aktuell = neuester(eintraege.filter(hatWerte));
  const komponente = aktuell ? listenname({ aktuell }) : 'Komponente';
  // Gives labels such as "Betriebsstunden (Motor Backbord)". A counter without a component belongs
  // to "Fahrzeug", and one whose component has no entry with values falls back to "Komponente".
  const besitzer = komponenteId ? komponente : 'Fahrzeug';
  // `stand` and `standId` are null without a reading, whereas `gelesenMs` is then left out
  // altogether. `standLaufId` is there only if the newest reading came from a run.
  return {
    zaehler,
    bezeichnung,
    einheit: artVon(zaehler).einheit,
    art: zaehler.art,
    stand: kurzstand(stand),
    standId: stand?.id ?? null,
    ...(stand?.laufId && { standLaufId: stand.laufId }),
    ...(stand && { gelesenMs: abgelesenMs(stand) }),
    komponenteId,
    besitzer,
    label: `${bezeichnung} (${besitzer})`,
  };
}
