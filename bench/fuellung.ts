/*
 * Builds plain records directly and writes them to a store in batches, without the application's
 * own write path. One Welt goes through all builders: it gives days counted back from the last
 * one, ids and random values. Its generator is stateful, so the order of the calls decides every
 * value, and an added draw changes all that come after it. Master data comes first because trips
 * pick their vehicles, places, kinds and crew from its id lists. The trips are then built in
 * memory, while the bulky tracks are generated only as they are written.
 */
import type { Schreibeintrag, Speicher } from '../src/kern/daten/speicher/index.ts';
import type { OffenerSatz } from '../src/kern/regeln/saetze.ts';
import type { Tabelle } from '../src/kern/regeln/tabellen.ts';
import type { Objekttyp } from '../src/kern/regeln/verlauf.ts';

export interface Fuelloptionen {
  readonly jahre: number;
  /** The last day that anything was recorded. */
  readonly bis?: string;
  /** The same seed gives the same records. */
  readonly saat?: number;
}

export interface Fuellung {
  readonly datenraumId: string;
  readonly fahrzeugIds: readonly string[];
  /** Latest first. */
  readonly aktivitaetIds: readonly string[];
  readonly personIds: readonly string[];
}

/**
 * Fills a store as years of use would. Vehicles, persons, places and kinds are as many after one
 * year as after ten; the history grows: 10,000 entries a year, with 6,000 events and 60 tracks of
 * 2,000 points among them.
 */
export async function fuelle(speicher: Speicher, optionen: Fuelloptionen): Promise<Fuellung> {
  const { jahre, bis = '2026-06-30', saat = 1 } = optionen;
  // A data room already in the store is taken over, so that the new records belong to it; it is
  // written again unchanged.
  const [vorhanden] = await speicher.alle('datenraeume');
  const raum = vorhanden ?? { id: 'dr-messung', name: 'Mein Datenraum', erstelltAm: instant(bis) };
  const welt = new Welt(raum.id, bis, saat);

  const stamm = stammdaten(welt, jahre);
  // Index 0 is the trip that ends on the last day, which gives the returned ids their order,
  // latest first.
  const aktivitaeten = Array.from({ length: jahre * AKTIVITAETEN_JE_JAHR }, (_, i) =>
    aktivitaet(welt, stamm, i),
  );
  await stapelweise(speicher, 5_000, [
    satz('datenraeume', { ...raum }),
    ...stamm.saetze,
    ...aktivitaeten.flatMap(({ saetze }) => saetze),
    ...stamm.fahrzeugIds.flatMap((id) => [
      ...fristen(welt, id, jahre),
      ...vorgaenge(welt, id, jahre),
    ]),
  ]);
  // A trip yields two large records, so a batch of 40 holds the tracks of 20 trips. The generator
  // stands still during each write, so no more than that is waiting in memory.
  await stapelweise(speicher, 40, spuren(welt, aktivitaeten));
  return {
    datenraumId: raum.id,
    fahrzeugIds: stamm.fahrzeugIds,
    aktivitaetIds: aktivitaeten.map(({ id }) => id),
    personIds: stamm.personIds,
  };
}

/**
 * A trip makes 165 history entries: 4 for itself, 3 for crew, 18 for days, 110 for events, 2 for
 * visits and 28 for costs. Sixty trips give 9,900, and the 60 workshop cases with two entries each
 * bring a year to 10,020.
 */
const AKTIVITAETEN_JE_JAHR = 60;
/**
 * Sixty trips of six days cover 360 days a year. The oldest trip so begins 360 × years − 1 days
 * back, later than the master data, which is dated 365 × years back.
 */
const TAGE_JE_AKTIVITAET = 6;
const EREIGNISSE_JE_AKTIVITAET = 100;
const KOSTEN_JE_AKTIVITAET = 25;
const FRISTEN_JE_FAHRZEUG = 4;
const VORGAENGE_JE_FAHRZEUG_UND_JAHR = 6;
/**
 * Must be divisible by four, as the minutes of a track are counted from it.
 */
const PUNKTE_JE_SPUR = 2_000;

/**
 * The order counts: trips go to the first four only, the others have just their deadlines and
 * cases. The position also sets the year of build and the length.
 */
const FAHRZEUGE = [
  ['segelboot-monohull', 'Seestern'],
  ['wohnmobil', 'Wanderer'],
  ['motorboot', 'Möwe'],
  ['auto', 'Kombi'],
  ['bootstrailer', 'Trailer'],
  ['beiboot', 'Dingi'],
  ['motorrad', 'Twin'],
  ['wohnwagen', 'Knutschkugel'],
  ['flugzeug', 'Cessna'],
  ['paddelboot', 'Kanadier'],
] as const;

/**
 * Events use the first eight kinds in turn; the last four exist as records without events.
 */
const EREIGNISARTEN = [
  'Ablegen',
  'Anlegen',
  'Notiz',
  'Wetter',
  'Tanken',
  'Anker werfen',
  'Anker lichten',
  'Ver- und Entsorgung',
  'Störung',
  'Abfahrt',
  'Ankunft',
  'Wechsel des Verantwortlichen',
];

const AKTIVITAETSARTEN = ['Urlaub', 'Törn', 'Ausfahrt', 'Wasserski', 'Segeln', 'Rallye'];
const KOSTENARTEN = ['treibstoff', 'unterwegs', 'gebuehren', 'kurtaxe', 'strom'];

/**
 * The null leaves about one text in four empty.
 */
const TEXTE = [
  'Wind aus Südwest mit fünf, in Böen sieben; das Groß gerefft.',
  'Vor der Schleuse gewartet, danach weiter bis zum Gästesteg.',
  'Ölstand geprüft, Bilge trocken, Kühlwasser läuft.',
  null,
];

/** What all records share: the room, the calendar and the source of chance. */
class Welt {
  readonly datenraumId: string;
  /**
   * Midnight UTC of the last day, in milliseconds.
   */
  private readonly letzterTag: number;
  /**
   * The generator's 32-bit state, moved on by each draw.
   */
  private zustand: number;

  /**
   * The day must read like 2026-06-30. With anything unparsable the time becomes NaN, and the
   * first call of tag throws.
   */
  constructor(datenraumId: string, bis: string, saat: number) {
    this.datenraumId = datenraumId;
    this.letzterTag = Date.parse(`${bis}T00:00Z`);
    this.zustand = saat;
  }

  /**
   * Counts back from the last day: 0 gives 2026-06-30 and 1 gives 2026-06-29 with the default.
   * Fixed days of 24 hours are right here, as UTC has no change of clocks.
   */
  tag(vorTagen: number): string {
    return new Date(this.letzterTag - vorTagen * 86_400_000).toISOString().slice(0, 10);
  }

  /** From 0 up to 1, evenly spread (Mulberry32). */
  zufall(): number {
    // Wrapping to 32 bits keeps the state an exact integer however many draws are made.
    this.zustand = (this.zustand + 0x6d2b79f5) | 0;
    let t = Math.imul(this.zustand ^ (this.zustand >>> 15), 1 | this.zustand);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    // The unsigned shift prevents negative results. The largest value is (2^32 − 1) / 2^32, still
    // below 1, so an index made from it never passes the end of a list.
    return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
  }

  /**
   * Uses one draw: with four items, 0.8 gives 3.2 and so index 3. The list must not be empty, as
   * the cast would hide an undefined.
   */
  aus<T>(liste: readonly T[]): T {
    return liste[Math.floor(this.zufall() * liste.length)] as T;
  }

  /** In the form of the application's own identifiers, so that they spread in the indexes alike. */
  id(praefix: string): string {
    // Four draws make 32 hex digits. The padding matters: a small number would otherwise shorten
    // the id and shift its groups.
    const hex = Array.from({ length: 4 }, () =>
      Math.floor(this.zufall() * 2 ** 32)
        .toString(16)
        .padStart(8, '0'),
    ).join('');
    // Dashes after digits 8, 12, 16 and 20 give groups of 8-4-4-4-12.
    return `${praefix}-${hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')}`;
  }

  /** A base record and its history of `staende` entries. */
  objekt(
    tabelle: Tabelle,
    typ: Objekttyp,
    basis: OffenerSatz,
    werte: Record<string, unknown>,
    { tag, staende = 1 }: { readonly tag: string; readonly staende?: number },
  ): Schreibeintrag[] {
    const erstelltAm = instant(tag);
    // Every entry gets its own id and points to the base record by type and id, so the base must
    // bring its id with it.
    const eintraege = this.eintraege(staende, werte, erstelltAm).map((eintrag) =>
      satz('verlaeufe', { id: this.id('vl'), objektTyp: typ, objektId: basis.id, ...eintrag }),
    );
    // The base is spread last, so a field of its own wins over the shared ones.
    return [satz(tabelle, { datenraumId: this.datenraumId, erstelltAm, ...basis }), ...eintraege];
  }

  /**
   * Entry 1 has the plain values; later ones differ only in their note, so three entries end with
   * "3. Fassung". That note replaces a null one in the values. All share one time, so only `nr`
   * tells their order.
   */
  eintraege(staende: number, werte: Record<string, unknown>, erstelltAm: string) {
    return Array.from({ length: staende }, (_, i) => ({
      nr: i + 1,
      werte: i === 0 ? werte : { ...werte, notiz: `${i + 1}. Fassung` },
      quelle: 'hand',
      korrekturZu: i === 0 ? null : 'vl-vorher',
      erstelltAm,
    }));
  }
}

/**
 * The lists keep the order of the constants they were made from, so a position finds the same
 * vehicle or kind in both.
 */
interface Stamm {
  readonly saetze: readonly Schreibeintrag[];
  readonly fahrzeugIds: readonly string[];
  readonly personIds: readonly string[];
  readonly ortIds: readonly string[];
  readonly ereignisartIds: readonly string[];
  readonly aktivitaetsartIds: readonly string[];
}

/**
 * Only the vehicles' entries grow with the years; the number of all other records here is fixed.
 */
function stammdaten(welt: Welt, jahre: number): Stamm {
  const tag = welt.tag(jahre * 365);
  // All ids are drawn before any record is built, and each record then takes its values by the
  // position of its id.
  const ids = (praefix: string, anzahl: number) =>
    Array.from({ length: anzahl }, () => welt.id(praefix));
  const fahrzeugIds = ids('fz', FAHRZEUGE.length);
  const personIds = ids('pe', 200);
  const ortIds = ids('or', 300);
  const ereignisartIds = ids('ea', EREIGNISARTEN.length);
  const aktivitaetsartIds = ids('ar', AKTIVITAETSARTEN.length);
  const saetze = [
    fahrzeugIds.flatMap((id, i) => fahrzeug(welt, id, i, tag, jahre)),
    personIds.flatMap((id, i) =>
      welt.objekt('personen', 'person', { id }, person(i), { tag, staende: 3 }),
    ),
    ortIds.flatMap((id, i) =>
      welt.objekt('orte', 'ort', { id }, ort(welt, i), { tag, staende: 2 }),
    ),
    ereignisartIds.flatMap((id, i) =>
      welt.objekt('ereignisarten', 'ereignisart', { id }, benannt(EREIGNISARTEN[i]), { tag }),
    ),
    aktivitaetsartIds.flatMap((id, i) =>
      welt.objekt('aktivitaetsarten', 'aktivitaetsart', { id }, benannt(AKTIVITAETSARTEN[i]), {
        tag,
      }),
    ),
  ].flat();
  return { saetze, fahrzeugIds, personIds, ortIds, ereignisartIds, aktivitaetsartIds };
}

/**
 * Undefined is allowed for the sake of the index type only; the callers count their ids from the
 * same list.
 */
function benannt(bezeichnung: string | undefined): Record<string, unknown> {
  return { bezeichnung, ausgeblendet: 'nein' };
}

/** A vehicle's values change about once a year. */
function fahrzeug(welt: Welt, id: string, i: number, tag: string, jahre: number): Schreibeintrag[] {
  // The fallback satisfies the type; `i` stays within the list because the ids were counted from
  // it.
  const [art, bezeichnung] = FAHRZEUGE[i] ?? FAHRZEUGE[0];
  const werte = { bezeichnung, marke: 'Werft & Söhne', baujahr: 2004 + i, laenge: 4 + i };
  // Vehicles do not go through Welt.objekt: their history lies in a table of its own and names
  // vehicle and kind. Ten years give eleven entries, all dated on the first day.
  const eintraege = welt
    .eintraege(jahre + 1, werte, instant(tag))
    .map((eintrag) => satz('eintraege', { id: welt.id('en'), fahrzeugId: id, art, ...eintrag }));
  const basis = { id, datenraumId: welt.datenraumId, art, erstelltAm: instant(tag) };
  return [satz('fahrzeuge', basis), ...eintraege];
}

/** Each is done once a year. */
function fristen(welt: Welt, fahrzeugId: string, jahre: number): Schreibeintrag[] {
  return Array.from({ length: FRISTEN_JE_FAHRZEUG }, (_, i) => {
    const id = welt.id('fr');
    const werte = {
      bezeichnung: `Wartung ${i + 1}`,
      kategorie: 'wartung',
      kalenderWert: 12,
      vorwarnTage: 30,
    };
    // The days run from the latest back, and the four deadlines are 90 days apart. The second one,
    // i = 1, was done 90, 455 and 820 days ago, and so on.
    const tage = Array.from({ length: jahre + 1 }, (_, jahr) => welt.tag(jahr * 365 + i * 90));
    const erledigt = (datum: string) =>
      satz('durchfuehrungen', {
        id: welt.id('du'),
        fristId: id,
        datum,
        art: 'erledigt',
        erstelltAm: instant(datum),
      });
    const basis = { id, fahrzeugId, komponenteId: null };
    return [
      ...welt.objekt('fristen', 'frist', basis, werte, { tag: welt.tag(jahre * 365) }),
      ...tage.map(erledigt),
    ];
  }).flat();
}

/** The latest one is still open. */
function vorgaenge(welt: Welt, fahrzeugId: string, jahre: number): Schreibeintrag[] {
  // One case every 60 days, counted back from the last day, so six cover 360 days of a year.
  return Array.from({ length: jahre * VORGAENGE_JE_FAHRZEUG_UND_JAHR }, (_, i) => {
    const tag = welt.tag(i * 60);
    // Both history entries get these values, so a finished case has its final status from the
    // first entry on.
    const werte = {
      bezeichnung: `Pumpe ${i + 1} tropft`,
      beschreibung: welt.aus(TEXTE),
      art: 'stoerung',
      auswirkung: 'keine',
      gemeldetAm: tag,
      ...(i === 0 ? { status: 'offen' } : { status: 'erledigt', erledigtAm: tag }),
    };
    const basis = { id: welt.id('vg'), fahrzeugId, komponenteId: null };
    return welt.objekt('vorgaenge', 'vorgang', basis, werte, { tag, staende: 2 });
  }).flat();
}

/**
 * Persons 1, 4, 7 and so on are skippers, 67 of the 200.
 */
function person(i: number): Record<string, unknown> {
  return {
    bezeichnung: `Person ${i + 1}`,
    funktionen: i % 3 === 0 ? ['Skipper', 'Fahrer'] : ['Crew'],
    email: `person${i + 1}@example.org`,
    telefon: null,
    notiz: null,
  };
}

/**
 * Positions lie between 54 and 57 degrees of latitude and 9 and 13 of longitude, the same field
 * that events and tracks start from.
 */
function ort(welt: Welt, i: number): Record<string, unknown> {
  return {
    bezeichnung: `Hafen ${i + 1}`,
    ortart: 'hafen',
    land: 'Dänemark',
    positionBreite: 54 + welt.zufall() * 3,
    positionLaenge: 9 + welt.zufall() * 4,
    ausstattung: ['strom', 'wasser', 'dusche'],
    notiz: null,
  };
}

/**
 * The first day is kept beside the records so that the track can start on it without a search
 * through them.
 */
interface Aktivitaet {
  readonly id: string;
  readonly vonDatum: string;
  readonly saetze: readonly Schreibeintrag[];
}

/** A trip with its crew, days, events, visits and costs; `nr` 0 is the latest. */
function aktivitaet(welt: Welt, stamm: Stamm, nr: number): Aktivitaet {
  const id = welt.id('ak');
  // The first four vehicles take turns, which gives each of them 15 trips a year.
  const fahrzeugId = stamm.fahrzeugIds[nr % 4] ?? '';
  const letzterTag = nr * TAGE_JE_AKTIVITAET;
  // Days are in ascending order. Trip 0 runs from 5 days back to 0, trip 1 from 11 to 6, so trips
  // touch but never overlap.
  const tage = Array.from({ length: TAGE_JE_AKTIVITAET }, (_, i) => ({
    id: welt.id('tg'),
    datum: welt.tag(letzterTag + TAGE_JE_AKTIVITAET - 1 - i),
  }));
  const vonDatum = tage[0]?.datum ?? '';
  const werte = {
    bezeichnung: `Törn ${nr + 1}`,
    artId: welt.aus(stamm.aktivitaetsartIds),
    fahrzeugId,
    vonDatum,
    vonZeit: '09:00',
    bisDatum: tage.at(-1)?.datum,
    bisZeit: null,
    startOrtId: welt.aus(stamm.ortIds),
    zielOrtId: welt.aus(stamm.ortIds),
    zwischenzielIds: [],
    tierIds: [],
    status: 'geplant',
  };
  const saetze = [
    welt.objekt('aktivitaeten', 'aktivitaet', { id }, werte, { tag: vonDatum, staende: 4 }),
    ...stamm.personIds.slice(0, 3).map((personId, i) => {
      // The same three persons sail on every trip, so their ids gather many crew records while the
      // other 197 have none.
      const basis = { id: welt.id('be'), aktivitaetId: id, personId };
      const rolle = i === 0 ? 'verantwortlich' : 'crew';
      return welt.objekt(
        'besatzung',
        'besatzung',
        basis,
        { rolle, entfernt: 'nein' },
        {
          tag: vonDatum,
        },
      );
    }),
    ...tage.map((tag) => tagesabschnitt(welt, id, tag)),
    ...Array.from({ length: EREIGNISSE_JE_AKTIVITAET }, (_, i) =>
      ereignis(welt, stamm, id, tage, i),
    ),
    ...tage.slice(0, 2).map(({ datum }) => besuch(welt, stamm, id, fahrzeugId, datum)),
    ...Array.from({ length: KOSTEN_JE_AKTIVITAET }, (_, i) =>
      kostenposten(welt, id, fahrzeugId, vonDatum, i),
    ),
  ].flat();
  return { id, vonDatum, saetze };
}

/**
 * The id is made with the trip, before the day's record, because events refer to it too.
 */
type Tag = { readonly id: string; readonly datum: string };

/** Written when it is prepared, when the day begins and when it is closed. */
function tagesabschnitt(welt: Welt, aktivitaetId: string, { id, datum }: Tag): Schreibeintrag[] {
  const basis = { id, aktivitaetId, herkunft: 'vorbereitet' };
  const werte = {
    datum,
    beginnZeit: '09:00',
    endeZeit: '18:00',
    von: null,
    nach: null,
    notiz: null,
    zielTatsaechlich: 'Marstal',
    abschlussNotiz: welt.aus(TEXTE),
    ausgeblendet: 'nein',
  };
  return welt.objekt('tagesabschnitte', 'tagesabschnitt', basis, werte, { tag: datum, staende: 3 });
}

/** One event in ten is corrected later. */
function ereignis(
  welt: Welt,
  stamm: Stamm,
  aktivitaetId: string,
  tage: readonly Tag[],
  i: number,
): Schreibeintrag[] {
  // Events are dealt out to the days in turn: 0 to the first, 5 to the last, 6 to the first again.
  // Of 100 events, four days get 17 and two get 16.
  const tag = tage[i % tage.length] ?? { id: '', datum: '' };
  // The day starts at 540 minutes, 09:00, and each round adds half an hour. Event 99 is in round
  // 16 and falls at 17:00. More than 180 events a trip would reach "24:00".
  const minute = 540 + Math.floor(i / tage.length) * 30;
  const werte = {
    artId: stamm.ereignisartIds[i % 8],
    datum: tag.datum,
    zeit: `${zweistellig(Math.floor(minute / 60))}:${zweistellig(minute % 60)}`,
    text: welt.aus(TEXTE),
    breite: 54 + welt.zufall() * 3,
    laenge: 9 + welt.zufall() * 4,
    positionQuelle: 'gps',
    positionGenauigkeit: 8,
    ortName: null,
    ortNameQuelle: null,
    ausgeblendet: 'nein',
    nachgetragen: 'nein',
    nachgetragenAm: null,
    dateiName: null,
    dateiTyp: null,
    dateiGroesse: null,
    geraetId: 'ge-messung',
    quelle: 'nutzer',
    quelleName: null,
    zeitHerkunft: 'geraet',
  };
  const basis = { id: welt.id('ev'), aktivitaetId, abschnittId: tag.id };
  // Events 9, 19 and so on up to 99 get a second entry, so 100 events make 110 entries.
  const staende = i % 10 === 9 ? 2 : 1;
  return welt.objekt('ereignisse', 'ereignis', basis, werte, { tag: tag.datum, staende });
}

function besuch(
  welt: Welt,
  stamm: Stamm,
  aktivitaetId: string,
  fahrzeugId: string,
  datum: string,
): Schreibeintrag[] {
  const basis = { id: welt.id('bs'), aktivitaetId, fahrzeugId, ereignisId: null };
  const werte = { status: 'besucht', ortId: welt.aus(stamm.ortIds), datum, ausgeblendet: 'nein' };
  return welt.objekt('besuche', 'besuch', basis, werte, { tag: datum });
}

function kostenposten(
  welt: Welt,
  aktivitaetId: string,
  fahrzeugId: string,
  datum: string,
  i: number,
): Schreibeintrag[] {
  // The trip is named in the values, while the base record below holds only the vehicle. A draw of
  // 0.12348 becomes 1,235 and then 12.35, so amounts lie between 0 and 100 with two decimals.
  const werte = {
    bezeichnung: `Beleg ${i + 1}`,
    gruppe: 'variabel',
    kostenart: KOSTENARTEN[i % KOSTENARTEN.length],
    betrag: Math.round(welt.zufall() * 10_000) / 100,
    rhythmus: 'einmalig',
    datum,
    bis: null,
    grundlage: 'eingegeben',
    aktivitaetId,
    ausgeblendet: 'nein',
  };
  // Items 7, 15 and 23 have a second entry, so 25 items make 28 entries.
  const staende = i % 8 === 7 ? 2 : 1;
  const basis = { id: welt.id('ko'), fahrzeugId };
  return welt.objekt('kosten', 'kosten', basis, werte, { tag: datum, staende });
}

/** The driven way and the counted distance of each trip. */
function* spuren(welt: Welt, aktivitaeten: readonly Aktivitaet[]): Generator<Schreibeintrag> {
  // Both records go into the settings table under ids made from the trip's, without a data room or
  // a history.
  for (const { id, vonDatum } of aktivitaeten) {
    // In seconds, at 08:00 UTC of the first day.
    const start = Date.parse(instant(vonDatum)) / 1000;
    const gemeinsam = { aktivitaetId: id, geaendertAm: instant(vonDatum) };
    let breite = 54 + welt.zufall() * 3;
    let laenge = 9 + welt.zufall() * 4;
    // Each point goes on from the one before, so these callbacks must run in order.
    const punkte = Array.from({ length: PUNKTE_JE_SPUR }, (_, i) => {
      // A step lies between −0.0004 and 0.0006 degrees. Its mean of 0.0001 carries the way about
      // 0.2 degrees to the north-east over 2,000 points, instead of around one spot.
      breite += (welt.zufall() - 0.4) / 1_000;
      laenge += (welt.zufall() - 0.4) / 1_000;
      // Only the stored copy is rounded, so the errors do not add up. Points are 15 seconds apart,
      // and 2,000 of them last 500 minutes.
      return [runde(breite), runde(laenge), start + i * 15, 0];
    });
    const weg = { punkte, verworfen: 12 };
    yield satz('einstellungen', { id: `gpsweg-${id}`, ...gemeinsam, weg });

    // Four points make a minute, so 500 minutes cover the same time as the way. At 0.15 each they
    // add up to the 75 km given below; change these numbers together.
    const minuten = Array.from({ length: PUNKTE_JE_SPUR / 4 }, (_, i) => [start / 60 + i, 0.15]);
    const spur = { km: 75, letzter: null, punkte: 900, verworfen: 12, luecken: 0, ab: 0 };
    yield satz('einstellungen', {
      id: `gpsspur-${id}`,
      ...gemeinsam,
      spur: { ...spur, mi: Object.fromEntries(minuten) },
    });
  }
}

async function stapelweise(
  speicher: Speicher,
  groesse: number,
  saetze: Iterable<Schreibeintrag>,
): Promise<void> {
  // A fresh array follows each write, so the one handed to the store is not touched again.
  let stapel: Schreibeintrag[] = [];
  for (const eintrag of saetze) {
    stapel.push(eintrag);
    if (stapel.length < groesse) continue;
    await speicher.mehrereSpeichern(stapel);
    stapel = [];
  }
  // Writes the rest, which is an empty list when the last batch came out full.
  await speicher.mehrereSpeichern(stapel);
}

/** The records here are plain: their subsystems' types would only name again what stands above. */
function satz(tabelle: Tabelle, objekt: OffenerSatz): Schreibeintrag {
  // The double cast takes these records out of type checking, so a field renamed in the
  // application is not reported here.
  return { tabelle, objekt } as unknown as Schreibeintrag;
}

/**
 * A fixed hour makes all records of a day carry the same time, whatever the machine's time zone.
 */
function instant(tag: string): string {
  return `${tag}T08:00:00.000Z`;
}

/**
 * Five decimals are about a metre of latitude: 54.123456 becomes 54.12346.
 */
function runde(grad: number): number {
  return Math.round(grad * 1e5) / 1e5;
}

function zweistellig(zahl: number): string {
  return String(zahl).padStart(2, '0');
}
