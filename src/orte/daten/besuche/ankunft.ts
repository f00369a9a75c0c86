/*
 * Extends Daten with the methods that link arrivals to visits: the question after an arrival, the
 * data for answering it, the arrivals still untold, and the records that follow when an event
 * changes its time. The methods reach each other and the rest of Daten through this. A visit
 * belongs to an arrival by its ereignisId or, if it names no event, by showing the same date and
 * time.
 */
import { NICHT_GEFUNDEN } from '../../../aktivitaeten/regeln/aktivitaet.ts';
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../../kern/daten/daten.ts';
import type { Schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import { istAusgeblendet, istSichtbar } from '../../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { textOderNull, type Werte } from '../../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../../kern/regeln/zahl.ts';
import type { Ereigniskern } from '../../../logbuch/regeln/geladen.ts';
import type { Ereignis } from '../../../logbuch/regeln/saetze.ts';
import { istBesucht } from '../../regeln/besuch/werte.ts';
import { namenAus } from '../../regeln/namen.ts';
import * as Reiseorte from '../../regeln/reiseorte/index.ts';
import {
  type Besuchstand,
  type Ortstand,
  type Standortstand,
  standVon,
} from '../../regeln/saetze.ts';
import { folgesatz } from '../schreiben.ts';
import { kostenNachBesuchstag } from './kostentag.ts';

/**
 * The pair by which a visit without an event is matched to an arrival, so both sides must hold it
 * in the same written form.
 */
interface Zeitangabe {
  readonly datum: string | null;
  readonly zeit: string | null;
}

interface Ankunft extends Zeitangabe {
  readonly artName: string;
  readonly breite: number | null;
  readonly laenge: number | null;
  /** The name that was typed with the event. */
  readonly ortName: string | null;
}

/**
 * An event flattened from its current values, so callers need neither its history nor the list of
 * kinds.
 */
export interface EreignisKurz extends Ankunft {
  readonly id: string;
  readonly aktivitaetId: string;
  readonly ausgeblendet: boolean;
}

/** What a visit is recorded for: an activity, and maybe one of its arrivals. */
export interface Besuchsanlass {
  readonly aktivitaet: AktivitaetGeladen;
  readonly ereignis: EreignisKurz | null;
  /** The visit that answers the event already, be it skipped or hidden. */
  readonly besuchVorhanden: string | null;
}

/**
 * Gathered in one go by besuchKontext, so that plan, places, prices and suggestion come from the
 * same load.
 */
export interface Besuchskontext extends Besuchsanlass {
  readonly plan: Reiseorte.Plan;
  readonly orte: readonly Ortstand[];
  readonly standorte: readonly Standortstand[];
  /** The price last paid at each place. */
  readonly preise: ReadonlyMap<string, Reiseorte.Preis | null>;
  readonly vorschlag: Reiseorte.Vorschlag | null;
}

export interface Reiseortfrage extends Ankunft {
  readonly ereignisId: string;
  readonly vorschlag: Reiseorte.Vorschlag | null;
  readonly plan: {
    readonly vorhanden: boolean;
    readonly art: Reiseorte.Planbezug | null;
    readonly text: string | null;
    readonly zielName: string | null;
  };
}

/** The voluntary question after an arrival, and what is needed to answer it. */
const ankunftDaten = abschnitt({
  /** Asked with every drawing of the cockpit, so it reads nothing while the vehicle is under way. */
  async reiseortFrage(
    aktivitaetId: string,
    ereignisse: readonly (Reiseorte.Reiseereignis & Partial<Ankunft>)[],
  ): Promise<Reiseortfrage | null> {
    // The events are already in memory, so without an open arrival nothing is read. Then comes one
    // lookup by event, and only an arrival without a visit costs the three loads below.
    const ankunft = Reiseorte.besuchFrage(ereignisse, [], this.jetzt());
    if (!ankunft || (await this.besuchZuEreignis(ankunft.id))) return null;
    const { id: ereignisId, artName, datum, zeit, breite = null, laenge = null, ortName } = ankunft;
    const [aktivitaet, vorschlag, orte] = await Promise.all([
      this.mitVerlaufLaden('aktivitaeten', aktivitaetId),
      this.ortZuPosition(breite, laenge),
      this.mitVerlaufListe('orte', 'ort'),
    ]);
    if (!aktivitaet) return null;
    const geplant = Reiseorte.planAus(aktivitaet.aktuell.werte);
    const art = Reiseorte.planVergleich(geplant, vorschlag?.ortId);
    const ziel = standVon(orte, geplant.zielOrtId);
    const plan = {
      vorhanden: Reiseorte.planVorhanden(geplant),
      art,
      text: Reiseorte.planText(art),
      zielName: ziel && nameVon(ziel),
    };
    // A typed name that is missing or empty becomes null.
    return {
      ereignisId,
      artName,
      datum,
      zeit,
      breite,
      laenge,
      ortName: ortName || null,
      vorschlag,
      plan,
    };
  },

  async besuchKontext(
    aktivitaetId: string,
    ereignisId?: string | null,
  ): Promise<Ergebnis<Besuchskontext>> {
    // All four run side by side, so a refusal from besuchAnlass is only looked at once the lists
    // are loaded too.
    const [anlass, orte, standorte, kosten] = await Promise.all([
      this.besuchAnlass(aktivitaetId, ereignisId),
      this.orteListe(),
      this.standorteListe(),
      this.kostenAlleSammeln(),
    ]);
    if (!anlass.ok) return anlass;
    const { aktivitaet, ereignis } = anlass;
    // Costs without a place must go first, or String would gather them under a key such as "null"
    // as if that were a place.
    const anOrten = kosten.map(({ aktuell }) => aktuell.werte).filter(({ ortId }) => ortId);
    // Costs at the places a, b and a give two groups, and letzterPreis then draws one price from
    // both entries of a.
    const jeOrt = [...gruppiere(anOrten, ({ ortId }) => String(ortId))];
    return {
      ...anlass,
      plan: Reiseorte.planAus(aktivitaet.aktuell.werte),
      orte,
      standorte,
      preise: new Map(jeOrt.map(([ortId, posten]) => [ortId, Reiseorte.letzterPreis(posten)])),
      vorschlag: Reiseorte.naechster(
        Reiseorte.kandidaten(orte, standorte),
        ereignis?.breite,
        ereignis?.laenge,
      ),
    };
  },

  async besuchAnlass(
    aktivitaetId: string,
    ereignisId?: string | null,
  ): Promise<Ergebnis<Besuchsanlass>> {
    // Without an ereignisId the last two are null, and the visit is recorded for the activity
    // alone.
    const [aktivitaet, ereignis, besuchVorhanden] = await Promise.all([
      this.aktivitaetLaden(aktivitaetId),
      ereignisId ? this.ereignisKurz(ereignisId) : null,
      ereignisId ? this.besuchZuEreignis(ereignisId) : null,
    ]);
    if (!aktivitaet) return absage({ allgemein: NICHT_GEFUNDEN });
    // An event that was not found is refused here too, since undefined never equals the id. This
    // keeps a visit from being tied to an event of another trip.
    if (ereignisId && ereignis?.aktivitaetId !== aktivitaetId) {
      return absage({ allgemein: 'Dieses Ereignis gehört nicht zu dieser Aktivität.' });
    }
    return { ok: true, aktivitaet, ereignis, besuchVorhanden };
  },

  /** The arrivals of a trip that no visit tells about, the latest first; also those that were skipped. */
  async ankuenfteOhneBesuch(aktivitaetId: string): Promise<EreignisKurz[]> {
    const [logbuch, alle] = await Promise.all([
      this.logbuchLaden(aktivitaetId),
      this.besucheAlleSammeln(aktivitaetId),
    ]);
    // A skipped or hidden visit does not count as told, so its arrival is offered again.
    const besuche = alle.filter((besuch) => istBesucht(besuch) && istSichtbar(besuch));
    const tage = logbuch?.abschnitte.filter((tag) => !tag.ausgeblendet) ?? [];
    // Days and their lines keep the logbook's order until the final reverse, so latest first
    // depends on a logbook that runs forward in time.
    return tage
      .flatMap(({ ereignisse }) => ereignisse)
      .flatMap((zeile) => {
        // Besides dropping hidden lines, this narrows the type, as only events carry the fields
        // read below.
        if (zeile.art !== 'ereignis' || zeile.ausgeblendet) return [];
        if (!Reiseorte.istZiel(zeile.artName)) return [];
        if (besuche.some((besuch) => erzaehltVon(besuch, zeile))) return [];
        const { id, artName, datum, zeit, breite, laenge, ortName, ausgeblendet } = zeile;
        return { id, aktivitaetId, artName, datum, zeit, breite, laenge, ortName, ausgeblendet };
      })
      .reverse();
  },

  /**
   * An event that gets another time takes along the visits that still show the old one, with their
   * costs. The caller holds `KOSTENSCHLANGE`.
   */
  async besucheNachZeitwechsel(
    { ereignis: { id, aktivitaetId }, aktuell, art }: Ereigniskern,
    { datum = null, zeit = null }: Werte,
  ): Promise<Schreibeintrag[]> {
    const bisher = aktuell.werte;
    // A change that leaves the moment alone ends here, before any visit is read.
    if (datum === bisher.datum && zeit === bisher.zeit) return [];
    // One that was entered later for a skipped arrival names no event.
    const ohneEreignis = Reiseorte.istZiel(art?.name) ? id : null;
    // A visit whose time was changed by hand stays as it is: when the event moves from 10:00 to
    // 11:00, a visit at 10:00 follows and one at 10:20 does not. For an event that is no arrival,
    // ohneEreignis is null, so a visit without an event never matches.
    const besuche = (await this.besucheAlleSammeln(aktivitaetId)).filter(
      (besuch) =>
        istBesucht(besuch) &&
        zeigtZeitVon(besuch, bisher) &&
        (besuch.objekt.ereignisId ?? ohneEreignis) === id,
    );
    // Read once, so that all visits changed here carry the same moment.
    const jetzt = this.jetzt();
    // The entries are handed back for the caller to write. Each visit keeps its other values,
    // since only date and time are laid over them.
    return [
      ...besuche.map(({ aktuell: stand }) =>
        folgesatz(stand, { ...stand.werte, datum, zeit }, jetzt),
      ),
      ...(await kostenNachBesuchstag(this, besuche, datum)),
    ];
  },

  // Takes a visit in any state, so a skipped one also keeps the question from being asked again.
  // Of several, the first is enough.
  async besuchZuEreignis(ereignisId: string): Promise<string | null> {
    return (await this.speicher.wo('besuche', 'ereignisId', ereignisId))[0]?.id ?? null;
  },

  async ereignisKurz(id: string): Promise<EreignisKurz | null> {
    const [ereignis, arten] = await Promise.all([
      this.mitVerlaufLaden<Ereignis>('ereignisse', id),
      this.ereignisartenListe(),
    ]);
    // An event from another datenraum is treated as if it did not exist.
    if (!ereignis || ereignis.objekt.datenraumId !== this.datenraumId) return null;
    const { werte } = ereignis.aktuell;
    return {
      id,
      aktivitaetId: ereignis.objekt.aktivitaetId,
      artName: namenAus(arten)(werte['artId']),
      datum: textOderNull(werte['datum']),
      zeit: textOderNull(werte['zeit']),
      breite: zahlOderNull(werte['breite']),
      laenge: zahlOderNull(werte['laenge']),
      ortName: textOderNull(werte['ortName']),
      ausgeblendet: istAusgeblendet(ereignis),
    };
  },
});

/**
 * Derived from the object above, so a method added there appears on Daten without being declared
 * twice.
 */
type AnkunftDaten = typeof ankunftDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends AnkunftDaten {}
}

/** A skipped arrival stays answered by that: a visit that was entered later has only its moment. */
function erzaehltVon(besuch: Besuchstand, ankunft: Zeitangabe & { readonly id: string }): boolean {
  const { ereignisId } = besuch.objekt;
  // A named event decides alone: a visit to one arrival does not answer another, even if both show
  // 10:00.
  return ereignisId ? ereignisId === ankunft.id : zeigtZeitVon(besuch, ankunft);
}

function zeigtZeitVon({ aktuell: { werte } }: Besuchstand, { datum, zeit }: Zeitangabe): boolean {
  // Null equals null here, so a visit and an arrival that both lack a time match by their date
  // alone.
  return werte['datum'] === datum && werte['zeit'] === zeit;
}
