/*
 * Works out, each time it is asked, which completion a deadline counts from, which counter it runs
 * on and what status follows today. The list and the overview take their bases from
 * grundlagenLesen, which reads in bulk, while fristLaden reads one deadline with its history. Both
 * ways meet in zaehlgrundlage, so a replaced counter is followed by the same rules everywhere. The
 * base then goes into statusZu together with the latest reading and the day. Entries must reach
 * zaehlgrundlage oldest first, because it takes the last one as the valid one.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import { nachNr, type Verlaufsschritt } from '../../kern/regeln/verlauf.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import { glieder } from '../../zaehler/regeln/folge.ts';
import { type Messend, zaehltDaneben } from '../../zaehler/regeln/gebrauch.ts';
import { abgelesenMs } from '../../zaehler/regeln/schaetzung.ts';
import { kurzstand } from '../../zaehler/regeln/staende.ts';
import type { Zaehler, Zaehlereintrag } from '../../zaehler/regeln/zaehler.ts';
import type { Durchfuehrung, Frist, Fristeintrag } from '../regeln/frist/frist.ts';
import {
  ausgangspunkt,
  type Fristenzahlen,
  type FristGeladen,
  type Friststand,
  fristenZaehlen,
  type Listenfrist,
  neuesteZuerst,
  statusZu,
  zaehlende,
} from '../regeln/frist/status.ts';
import { mitZaehlernamen, zaehlerIn } from '../regeln/frist/zaehler.ts';
import { gefolgteZaehler, umgerechnet } from '../regeln/frist/zaehlerwechsel.ts';
import * as Fristen from '../regeln/fristen.ts';

/** Reads deadlines. Their status is never stored: it moves with the days and the readings. */
const fristenDaten = abschnitt({
  /** The deadlines of a vehicle and of its components, the worst first, those that rest last. */
  async fristenListe(fahrzeugId: string): Promise<Listenfrist[]> {
    // Kept as a promise and handed on unawaited: grundlagenLesen can start its own reads at once,
    // and the counters are still read a single time for both uses.
    const zaehler = this.zaehlerListe(fahrzeugId);
    const [grundlagen, zaehlerListe] = await Promise.all([
      grundlagenLesen(this, zaehler, fahrzeugId),
      zaehler,
    ]);
    // The status has to be computed before sorting, since the order depends on it. Number turns
    // false into 0 and true into 1, so a resting deadline goes behind the others whatever its
    // status; the rank, higher first, and then the name decide only between equals.
    return grundlagen
      .map((grundlage) => ({
        ...friststand(grundlage, zaehlerListe, this.heute()),
        ruht: grundlage.ruht,
      }))
      .sort(
        (a, b) =>
          Number(a.ruht) - Number(b.ruht) ||
          Fristen.rang(b.status.status) - Fristen.rang(a.status.status) ||
          vergleicheNamen(a.aktuell.werte.bezeichnung, b.aktuell.werte.bezeichnung),
      );
  },

  async fristLaden(id: string): Promise<FristGeladen | null> {
    const [geladen, durchfuehrungen] = await Promise.all([
      this.mitVerlaufLaden<Frist>('fristen', id, Fristen.felder()),
      this.speicher.wo('durchfuehrungen', 'fristId', id),
    ]);
    // The completions were read alongside and are dropped here when the deadline itself is
    // unknown. Only after this check is its vehicle known, which the next two reads need.
    if (!geladen) return null;
    const frist = geladen.objekt;
    const [bezug, zaehlerListe] = await Promise.all([
      this.bezugLaden(frist),
      this.zaehlerListe(frist.fahrzeugId),
    ]);
    if (!bezug) return null;
    const verlauf = geladen.verlauf as readonly Verlaufsschritt<Fristeintrag>[];
    const aktuell = geladen.aktuell as Fristeintrag;
    // The history shown to the user runs from the newest step, but zaehlgrundlage expects the
    // oldest first. map makes a new array, so reverse leaves the history that is returned below as
    // it was.
    const { letzte, zaehlerId, folge } = await zaehlgrundlage(
      this,
      { frist, durchfuehrungen, eintraege: verlauf.map(({ eintrag }) => eintrag).reverse() },
      zaehlerListe,
    );
    return {
      ...friststand({ frist, aktuell, letzte, zaehlerId }, zaehlerListe, this.heute()),
      ...bezug,
      verlauf: mitZaehlernamen(verlauf, zaehlerListe),
      durchfuehrungen: neuesteZuerst(durchfuehrungen),
      letzte,
      folge,
      zaehlerListe,
    };
  },

  /** How many deadlines need attention, for each vehicle that is not given away. */
  async fristenUebersicht(): Promise<Record<string, Fristenzahlen>> {
    // Started here and shared, as in fristenListe, but with the leaner reading of all counters,
    // since no vehicle is singled out.
    const zaehler = alleZaehler(this);
    const [fahrzeuge, alle, gelesene] = await Promise.all([
      this.fahrzeugListe(),
      grundlagenLesen(this, zaehler),
      zaehler,
    ]);
    const grundlagen = zaehlende(alle);
    const staende = new Map(gelesene.map(({ zaehler: { id }, stand }) => [id, stand]));
    const heute = this.heute();
    // Calls statusZu directly, as the counts need no counter entry, only its reading. A deadline
    // whose counter is not among those read is judged with null as its reading.
    const status = ({ aktuell, letzte, zaehlerId }: Grundlage) =>
      statusZu(aktuell.werte, letzte, staende.get(zaehlerId ?? '') ?? null, heute);
    // The result is built from the vehicle list, not from these groups: a vehicle without
    // deadlines still gets its counts from an empty list, and deadlines of a vehicle that is not
    // listed drop out.
    const jeFahrzeug = gruppiere(grundlagen, ({ frist }) => frist.fahrzeugId);
    return Object.fromEntries(
      fahrzeuge.map(({ fahrzeug: { id } }) => [
        id,
        fristenZaehlen((jeFahrzeug.get(id) ?? []).map(status)),
      ]),
    );
  },
});

type FristenDaten = typeof fristenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends FristenDaten {}
}

/** What a status is computed from, apart from the counter and the day. */
interface Grundlage {
  readonly frist: Frist;
  readonly aktuell: Fristeintrag;
  /**
   * Null if there is nothing to count from. Its reading may differ from the stored completion,
   * because zaehlgrundlage puts it in terms of the counter in use.
   */
  readonly letzte: Durchfuehrung | null;
  /** The counter in use, also where it has taken the place of the one that was chosen. */
  readonly zaehlerId: string | null;
  /**
   * True while the component of the deadline is out of service. Such deadlines stay in the list
   * but sink to its end.
   */
  readonly ruht: boolean;
}

/** Of all vehicles, with no more than the deadlines need. */
async function alleZaehler(tuer: Daten): Promise<Messend[]> {
  // Two steps: first the counters of all vehicles, then the newest reading of each. Without a
  // reading, spreading the empty result adds no gelesenMs at all, so the key is missing rather
  // than undefined.
  const staende = await tuer.staende('zaehler', 'zaehler');
  return Promise.all(
    staende.map(async ({ objekt, aktuell }) => {
      const zaehler = objekt as Zaehler;
      const { id, art, komponenteId } = zaehler;
      const letzter = await tuer.neuesterStand(id);
      return {
        ...{ zaehler, art, komponenteId: komponenteId || null, bezeichnung: nameVon({ aktuell }) },
        ...{ stand: kurzstand(letzter), ...(letzter && { gelesenMs: abgelesenMs(letzter) }) },
      };
    }),
  );
}

/** Of one vehicle or of all, from what the store holds in memory. */
async function grundlagenLesen(
  tuer: Daten,
  zaehler: Promise<readonly Messend[]>,
  fahrzeugId?: string,
): Promise<Grundlage[]> {
  // All deadlines are read and narrowed to the vehicle afterwards. Leaving out fahrzeugId means
  // all vehicles.
  const [alle, zaehlerAlle] = await Promise.all([tuer.staende('fristen', 'frist'), zaehler]);
  const staende = (alle as { objekt: Frist; aktuell: Fristeintrag }[]).filter(
    ({ objekt }) => fahrzeugId === undefined || objekt.fahrzeugId === fahrzeugId,
  );
  // Only a deadline that was changed can have followed another counter before.
  const geaenderte = staende.filter(({ aktuell }) => aktuell.nr > 1 && aktuell.werte.zaehlerId);
  // These three reads depend on the filtered deadlines but not on each other, so they run side by
  // side. Histories are fetched for the changed deadlines alone, and vehicles only where a
  // deadline belongs to a component; the empty array in flatMap leaves the others out.
  const [eintraege, durchfuehrungen, ausserDienst] = await Promise.all([
    tuer.verlaeufeVon(
      geaenderte.map(({ objekt }) => objekt),
      'frist',
    ),
    tuer.speicher.gehalten(
      'durchfuehrungen',
      staende.map(({ objekt }) => objekt.id),
    ),
    ausserDienstIds(
      tuer,
      staende.flatMap(({ objekt }) => (objekt.komponenteId ? objekt.fahrzeugId : [])),
    ),
  ]);
  // Sorted by number before grouping, so that each group keeps the order that zaehlgrundlage
  // relies on.
  const verlauf = gruppiere(eintraege.sort(nachNr) as Fristeintrag[], ({ objektId }) => objektId);
  const erledigt = gruppiere(durchfuehrungen, ({ fristId }) => fristId);
  const jeFahrzeug = gruppiere(zaehlerAlle, (einer) => einer.zaehler.fahrzeugId);
  // A deadline whose history was not fetched goes in with its current entry as the whole history,
  // which is enough because it has followed no other counter.
  return Promise.all(
    staende.map(async ({ objekt: frist, aktuell }) => ({
      frist,
      aktuell,
      ...(await zaehlgrundlage(
        tuer,
        {
          frist,
          durchfuehrungen: erledigt.get(frist.id) ?? [],
          eintraege: verlauf.get(frist.id) ?? [aktuell],
        },
        jeFahrzeug.get(frist.fahrzeugId) ?? [],
      )),
      ruht: ausserDienst.has(frist.komponenteId ?? ''),
    })),
  );
}

/** The completion that a deadline counts from, and the counter by which it does. */
async function zaehlgrundlage(
  tuer: Daten,
  p: {
    readonly frist: Frist;
    readonly durchfuehrungen: readonly Durchfuehrung[];
    /** In their order. */
    readonly eintraege: readonly Fristeintrag[];
  },
  zaehler: readonly Messend[],
): Promise<Pick<Grundlage, 'letzte' | 'zaehlerId'> & Pick<FristGeladen, 'folge'>> {
  // Each return below settles one case: read off a counter beside, a single counter, or a chain of
  // replaced ones.
  const letzte = ausgangspunkt(p.durchfuehrungen, p.eintraege);
  const zaehlerId = p.eintraege.at(-1)?.werte.zaehlerId ?? null;
  // The counters in the order in which they followed each other: the first gives the kind for the
  // conversion, the last is the one in use.
  const gefolgte = gefolgteZaehler(p.eintraege, zaehler);
  const ids = gefolgte.map((einer) => einer.zaehler.id);
  const [erster] = gefolgte;
  if (letzte && (await danebenAbgelesen(tuer, letzte, gefolgte, zaehler))) {
    // On that day the counter in use showed something else.
    const zaehlerstand = await gezeigtAm(tuer, gefolgte.at(-1), letzte.datum);
    // The reading of the completion is swapped for what the counter in use showed that day, or
    // null if it had none yet. No chain is returned, since nothing is left to convert.
    return { letzte: { ...letzte, zaehlerstand }, zaehlerId: ids.at(-1) ?? zaehlerId, folge: [] };
  }
  // With fewer than two counters there is no change to bridge, so the completion keeps its own
  // reading.
  if (!erster || ids.length < 2) return { letzte, zaehlerId, folge: [] };
  const folge = glieder(await tuer.abgeleseneZaehler(gefolgte));
  // The completion may have been read off an earlier counter. Its reading is carried over along
  // the chain, so that it can be compared with the counter now in use.
  return {
    letzte: letzte && umgerechnet(letzte, folge, erster.art),
    zaehlerId: ids.at(-1) ?? zaehlerId,
    folge,
  };
}

/**
 * Whether a completion was read off a distance counter that stood beside those of its deadline. An older one
 * doesn't say so: it was, where on that day the one beside them had shown a value nearer to it.
 */
async function danebenAbgelesen(
  tuer: Daten,
  { art, datum, zaehlerstand, zaehlerId, erstelltAm }: Durchfuehrung,
  gefolgte: readonly Messend[],
  zaehler: readonly Messend[],
): Promise<boolean> {
  const [erster] = gefolgte;
  // The loose comparison catches null and undefined but lets a reading of 0 through, which is a
  // real value.
  if (!erster || zaehlerstand == null) return false;
  // includes compares the objects themselves, so gefolgte has to hold the very entries of zaehler,
  // not copies.
  const andere = zaehler.filter((einer) => einer.art === 'strecke' && !gefolgte.includes(einer));
  // If the completion names a counter of this vehicle, that settles the matter and no distances
  // are compared.
  if (zaehler.some((einer) => einer.zaehler.id === zaehlerId)) {
    return andere.some((einer) => einer.zaehler.id === zaehlerId);
  }
  // Without a named counter, one qualifies only if it sits on the same component, counts in the
  // ordinary way and was entered before the completion was.
  const moegliche = andere.filter(
    (einer) =>
      einer.komponenteId === erster.komponenteId &&
      !zaehltDaneben(einer) &&
      einer.zaehler.erstelltAm < erstelltAm,
  );
  if (art === 'ausgangswert' || erster.art !== 'strecke' || moegliche.length === 0) return false;
  const abstaende = async (liste: readonly Messend[]) => {
    const gezeigte = await Promise.all(liste.map((einer) => gezeigtAm(tuer, einer, datum)));
    return gezeigte.flatMap((wert) => (wert === null ? [] : Math.abs(wert - zaehlerstand)));
  };
  // Example: the completion says 50000, the deadline's own counter showed 12000 that day and
  // another 49900. The distances are 38000 and 100, so it was read beside. On a tie the own
  // counter wins. The length check matters because Math.min of nothing is Infinity, against which
  // any candidate would win.
  const eigene = await abstaende(gefolgte);
  return eigene.length > 0 && Math.min(...(await abstaende(moegliche))) < Math.min(...eigene);
}

/**
 * The reading that was valid on a day: with readings of 1 and 10 June, 5 June gets the one of 1
 * June, and a day before the first gets null. The list must run from old to new for findLast, and
 * the dates compare as text because the year comes first.
 */
async function gezeigtAm(
  tuer: Daten,
  einer: Messend | undefined,
  tag: string,
): Promise<number | null> {
  const staende = await tuer.zaehlerstaende(einer?.zaehler.id ?? '');
  return staende.findLast(({ datum }) => datum <= tag)?.wert ?? null;
}

/**
 * Several deadlines often share a vehicle; the set makes sure its components are loaded once.
 */
async function ausserDienstIds(tuer: Daten, fahrzeugIds: readonly string[]): Promise<Set<string>> {
  const listen = await Promise.all(
    [...new Set(fahrzeugIds)].map((id) => tuer.komponentenListe(id)),
  );
  return new Set(listen.flatMap((l) => [...Komponenten.ausserDienstIds(l, tuer.heute())]));
}

/**
 * Joins a base with the counter entry it names. If that entry is not in the list, the status is
 * computed with null as the reading.
 */
function friststand(
  { frist, aktuell, letzte, zaehlerId }: Omit<Grundlage, 'ruht'>,
  zaehlerListe: readonly Zaehlereintrag[],
  heute: string,
): Friststand {
  const zaehler = zaehlerIn(zaehlerListe, zaehlerId);
  return {
    frist,
    aktuell,
    zaehler,
    status: statusZu(aktuell.werte, letzte, zaehler?.stand ?? null, heute),
  };
}
