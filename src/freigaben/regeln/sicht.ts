/**
 * A shared vehicle as its borrower sees it, built anew each time from what the account service
 * delivers. The records come from another person's device, so nothing about their shape is sure.
 */
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { datum, pluralisiert, zahl } from '../../kern/regeln/hilfen/index.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import {
  alsListe,
  alsTafel,
  alsText,
  aufgezaehlt,
  istTafel,
  nurText,
  textOderNull,
} from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import {
  type Berechnung,
  berechne,
  type Faelligkeit,
  rang,
} from '../../werkstatt/regeln/frist/rechnen.ts';
import { zaehlerArt } from '../../zaehler/regeln/zaehler.ts';
import { datensaetze } from './datensaetze.ts';

/**
 * Field values stay unknown until one of the functions below has turned them into text, a number
 * or null. Only the vehicle's `werte` for the check are handed on as they came.
 */
type Satz = Readonly<Record<string, unknown>>;

export interface Sicht {
  readonly fahrzeug: {
    readonly id: string;
    readonly bezeichnung: string;
    readonly kennung: string;
    readonly art: string;
    /** The owner's kind, or the nearest above it that this device has. */
    readonly artId: string | null;
    /** For the borrower's travel check, which sends none of its numbers out. */
    readonly check: { readonly artName: string; readonly welt: string; readonly werte: Satz };
  };
  readonly fristen: readonly Sichtfrist[];
  readonly zaehler: readonly Sichtzaehler[];
  readonly dokumente: readonly Sichtdokument[];
  readonly vorgaenge: readonly Sichtvorgang[];
  readonly ersatzteile: readonly Sichtersatzteil[];
  readonly pruefung: Sichtpruefung | null;
}

export interface Sichtfrist {
  readonly id: string;
  readonly name: string;
  readonly kategorie: string | null;
  /**
   * 'unbekannt' as long as no completion with a date is on record, since nothing can be reckoned
   * without one.
   */
  readonly status: Faelligkeit;
  readonly text: string;
}

export interface Sichtzaehler {
  readonly id: string;
  readonly name: string;
  readonly einheit: string;
  /**
   * Null when the counter has no reading, or when the newest one holds no number.
   */
  readonly stand: number | null;
  readonly datum: string | null;
}

export interface Sichtdokument {
  readonly id: string;
  readonly bezeichnung: string;
  readonly art: string;
  readonly link: string | null;
  readonly dateien: readonly {
    readonly id: string;
    readonly name: string;
    readonly mime: string;
    readonly groesse: number | null;
  }[];
}

/** Texts only, never amounts. */
export interface Sichtvorgang {
  readonly id: string;
  readonly komponenteId: string | null;
  readonly art: string;
  readonly status: string;
  readonly bezeichnung: string;
  readonly beschreibung: string;
  readonly arbeit: string;
  readonly gemeldetAm: string | null;
  readonly erledigtAm: string | null;
  readonly erledigtNotiz: string;
}

export interface Sichtersatzteil {
  readonly id: string;
  readonly bezeichnung: string;
  readonly betrag: number;
  readonly datum: string | null;
}

export interface Sichtpruefung {
  readonly geprueftAm: string | null;
  readonly tagesbeginn: string | null;
  readonly ergebnis: string | null;
  readonly ergebnisText: string;
  readonly fristen: {
    readonly betroffen: number;
    readonly sperre: number;
    readonly eingeschraenkt: number;
  };
}

/**
 * A result that is not listed here gets 'Kein Ergebnis' as its text, while `ergebnis` still
 * carries the value as delivered.
 */
const ERGEBNIS_TEXT: Readonly<Record<string, string>> = {
  erlaubt: 'Erlaubt',
  nicht_erlaubt: 'Nicht erlaubt',
  unklar: 'Unklar',
};

/** Nothing when there is no vehicle among the records. */
export function sicht(datensaetze: unknown, heute: string): Sicht | null {
  const bestand = new Bestand(datensaetze);
  // One view tells of one vehicle: the first delivered counts, and further ones would be ignored.
  const fahrzeug = bestand.alle('fahrzeuge')[0];
  if (!fahrzeug) return null;
  // Built before the deadlines, because `fristSicht` takes the present reading and the unit from
  // these finished counters.
  const zaehler = bestand.alle('zaehler').map((satz) => zaehlerSicht(bestand, satz));
  // Deadlines are sorted by falling `rang`, then by name; spare parts with the newest first, those
  // without a date last. Jobs keep the order of delivery, and one whose newest state has no
  // `bezeichnung` is left out.
  return {
    fahrzeug: fahrzeugSicht(bestand, fahrzeug),
    fristen: bestand
      .alle('fristen')
      .map((satz) => fristSicht(bestand, satz, zaehler, heute))
      .sort((a, b) => rang(b.status) - rang(a.status) || vergleicheTexte(a.name, b.name)),
    zaehler,
    dokumente: bestand
      .alle('dokumente')
      .map((satz) => dokumentSicht(bestand, satz))
      .sort((a, b) => vergleicheTexte(a.bezeichnung, b.bezeichnung)),
    vorgaenge: bestand
      .alle('vorgaenge')
      .map((satz) => vorgangSicht(bestand, satz))
      .filter(({ bezeichnung }) => bezeichnung),
    ersatzteile: bestand
      .alle('ersatzteilkosten')
      .map(ersatzteilSicht)
      .sort((a, b) => vergleicheTexte(b.datum ?? '', a.datum ?? '')),
    pruefung: pruefungSicht(bestand),
  };
}

/** The readable records by table, in the order delivered. */
class Bestand {
  private readonly tabellen: ReadonlyMap<string, Satz[]>;
  /**
   * The newest history entry of each object, under its type and id, such as "frist f1". The type
   * is part of the key because ids of different tables could coincide.
   */
  private readonly staende = new Map<string, Satz>();

  constructor(roh: unknown) {
    this.tabellen = datensaetze(roh);
    // `alle` reads `tabellen`, so that field must be set before this loop runs.
    for (const satz of this.alle('verlaeufe')) {
      const key = `${satz['objektTyp']} ${satz['objektId']}`;
      const bisher = this.staende.get(key);
      // Only a higher number replaces what is held: of entries numbered 3, 5 and 5 the first 5
      // stays. The order of delivery therefore matters only between equals.
      if (!bisher || nr(satz) > nr(bisher)) this.staende.set(key, satz);
    }
  }

  alle(tabelle: string): Satz[] {
    // A table that was not delivered counts as empty, so callers can filter and map without asking
    // first.
    return this.tabellen.get(tabelle) ?? [];
  }

  /** The newest values of what has a history. */
  werte(typ: string, { id }: Satz): Satz {
    // The key must be put together exactly as in the constructor. The id becomes text here,
    // whereas `neuester` compares it strictly, type included.
    return alsTafel(this.staende.get(`${typ} ${id}`)?.['werte']);
  }

  /** Of the records that belong to one thing the newest; of equals the first. */
  neuester(tabelle: string, feld: string, { id }: Satz, ...nach: readonly string[]): Satz | null {
    // The order of `nach` decides: the second field is looked at only where the first is equal.
    return groesster(
      this.alle(tabelle).filter((satz) => satz[feld] === id),
      nach,
    );
  }
}

function fahrzeugSicht(bestand: Bestand, satz: Satz): Sicht['fahrzeug'] {
  const eigentliche = textOderNull(satz['art']);
  // The owner's own kind is tried first, then those of `artPfad` in their order. The first that
  // this device knows wins; if it knows none, `art` is undefined and the fallbacks below apply.
  const art = [eigentliche, ...alsListe(satz['artPfad'])]
    .map((id) => Fahrzeugarten.jeBekannte(nurText(id)))
    .find((eine) => eine !== null);
  // The vehicle's values come from its own table `eintraege`, highest number first, and not from
  // `verlaeufe` as with the other objects.
  const werte = alsTafel(groesster(bestand.alle('eintraege'), ['nr'])?.['werte']);
  // The kind says which of the values identifies the vehicle. Without a known kind, `kennung`
  // stays empty.
  const kennungsfeld = art?.kennung;
  // The delivered name is used only where the kind found is not the owner's own, so that he sees
  // the exact name instead of that of a broader kind. If it is missing, the name of the kind found
  // has to do.
  const artName = (art?.id !== eigentliche && nurText(satz['artName'])) || (art?.name ?? '');
  return {
    id: String(satz['id']),
    bezeichnung: alsText(werte['bezeichnung']) || 'Fahrzeug',
    kennung: kennungsfeld ? alsText(werte[kennungsfeld]) : '',
    art: artName,
    artId: art?.id ?? eigentliche,
    check: { artName, welt: art?.welt ?? 'land', werte },
  };
}

function zaehlerSicht(bestand: Bestand, satz: Satz): Sichtzaehler {
  const art = zaehlerArt(satz['art']);
  // The later day wins whatever its number; `nr` decides only within a day. Of two readings of
  // 2026-03-09 numbered 9 and 10, the second is shown.
  const stand = bestand.neuester('zaehlerstaende', 'zaehlerId', satz, 'datum', 'nr');
  return {
    id: String(satz['id']),
    name: alsText(bestand.werte('zaehler', satz)['bezeichnung']) || (art?.standard ?? 'Zähler'),
    einheit: art?.einheit ?? '',
    stand: zahlOderNull(stand?.['wert']),
    datum: textOderNull(stand?.['datum']),
  };
}

function fristSicht(
  bestand: Bestand,
  satz: Satz,
  zaehler: readonly Sichtzaehler[],
  heute: string,
): Sichtfrist {
  const werte = bestand.werte('frist', satz);
  const letzte = bestand.neuester('durchfuehrungen', 'fristId', satz, 'datum', 'erstelltAm');
  const erledigtAm = nurText(letzte?.['datum']);
  // `id` is text here, so a `zaehlerId` that is not text finds no counter, and the deadline is
  // reckoned without a reading.
  const eigener = zaehler.find(({ id }) => id === werte['zaehlerId']);
  const stand = eigener?.stand ?? null;
  // The reckoning starts from the last completion. Without its date there is no `lage`, hence no
  // due date and no status.
  const lage = erledigtAm
    ? berechne({
        werte,
        letzte: { datum: erledigtAm, zaehlerstand: zahlOderNull(letzte?.['zaehlerstand']) },
        stand: stand === null ? null : { wert: stand },
        heute,
      })
    : null;
  // Each part can be empty on its own. Without a completion date all three are, and that is the
  // case for the fallback text below.
  const zeilen = [
    lage && kalenderText(lage),
    lage && zaehlerText(lage, eigener?.einheit ?? ''),
    erledigtAm && `zuletzt erledigt am ${datum(erledigtAm)}`,
  ];
  return {
    id: String(satz['id']),
    name: alsText(werte['bezeichnung']) || 'Frist',
    kategorie: textOderNull(werte['kategorie']),
    status: lage?.status ?? 'unbekannt',
    text: aufgezaehlt(zeilen) || 'noch kein Stand bekannt',
  };
}

function kalenderText({ kalender }: Berechnung): string | null {
  if (!kalender || kalender.tage === null) return null;
  const { tage, faelligAm } = kalender;
  // The sign only picks the wording, so the number is shown without it: -3 is told as overdue with
  // 3 days, 0 as 'heute', 5 as 'in' and 5 days.
  const frist = pluralisiert(Math.abs(tage), 'Tag', 'Tagen');
  if (tage < 0) return `überfällig seit ${datum(faelligAm)} (${frist})`;
  return `fällig am ${datum(faelligAm)} (${tage === 0 ? 'heute' : `in ${frist}`})`;
}

function zaehlerText({ zaehler }: Berechnung, einheit: string): string | null {
  // Not every result for a counter has a `faelligBei`; one without it adds nothing to the text.
  if (!zaehler || !('faelligBei' in zaehler)) return null;
  // The space belongs to the unit, so a counter without one leaves no gap at the end.
  return `fällig bei ${zahl(zaehler.faelligBei)}${einheit && ` ${einheit}`}`;
}

function dokumentSicht(bestand: Bestand, satz: Satz): Sichtdokument {
  const werte = bestand.werte('dokument', satz);
  // The link is free text from another device. Anything without a web scheme at its very start,
  // such as a bare host name or a file path, is withheld, but the document itself is still listed.
  const link = alsText(werte['link']);
  return {
    id: String(satz['id']),
    bezeichnung: alsText(werte['bezeichnung']) || 'Dokument',
    art: alsText(werte['art']),
    link: /^https?:\/\//i.test(link) ? link : null,
    dateien: bestand
      .alle('dateien')
      .filter(({ dokumentId }) => dokumentId === satz['id'])
      .map(({ id, name, mime, groesse }) => ({
        id: String(id),
        name: alsText(name) || 'Datei',
        mime: alsText(mime),
        groesse: zahlOderNull(groesse),
      }))
      .sort((a, b) => vergleicheTexte(a.name, b.name)),
  };
}

function vorgangSicht(bestand: Bestand, satz: Satz): Sichtvorgang {
  // All but the id and the component come from the newest history state; those two are fields of
  // the record itself.
  const werte = bestand.werte('vorgang', satz);
  return {
    id: String(satz['id']),
    komponenteId: textOderNull(satz['komponenteId']),
    art: alsText(werte['art']),
    status: alsText(werte['status']),
    bezeichnung: alsText(werte['bezeichnung']),
    beschreibung: alsText(werte['beschreibung']),
    arbeit: alsText(werte['arbeit']),
    gemeldetAm: textOderNull(werte['gemeldetAm']),
    erledigtAm: textOderNull(werte['erledigtAm']),
    erledigtNotiz: alsText(werte['erledigtNotiz']),
  };
}

/**
 * `datum` is renamed because the imported function of that name would be hidden otherwise.
 */
function ersatzteilSicht({ id, bezeichnung, betrag, datum: tag }: Satz): Sichtersatzteil {
  return {
    id: String(id),
    bezeichnung: alsText(bezeichnung) || 'Ersatzteil',
    betrag: zahlOderNull(betrag) ?? 0,
    datum: textOderNull(tag),
  };
}

function pruefungSicht(bestand: Bestand): Sichtpruefung | null {
  // Only the newest check counts. If its `stand` is unusable there is no result at all, rather
  // than an older one that would pass for current.
  const stand = groesster(bestand.alle('tagespruefungen'), ['erstelltAm'])?.['stand'];
  if (!istTafel(stand)) return null;
  const fristen = alsTafel(stand['fristen']);
  const ergebnis = textOderNull(stand['ergebnis']);
  return {
    geprueftAm: textOderNull(stand['geprueftAm']),
    tagesbeginn: textOderNull(stand['tagesbeginn']),
    ergebnis,
    ergebnisText: ERGEBNIS_TEXT[ergebnis ?? ''] ?? 'Kein Ergebnis',
    fristen: {
      betroffen: zahlOderNull(fristen['betroffen']) ?? 0,
      sperre: zahlOderNull(fristen['sperre']) ?? 0,
      eingeschraenkt: zahlOderNull(fristen['eingeschraenkt']) ?? 0,
    },
  };
}

/** By the first field, on equal values by the next. */
function groesster(saetze: readonly Satz[], felder: readonly string[]): Satz | null {
  const groesser = (a: Satz, b: Satz) => {
    for (const feld of felder) {
      // Numbers must be compared as numbers, for as text '9' would come after '10'. Other fields
      // compare as text, which puts dates in order as long as they are written year first.
      const [links, rechts] = feld === 'nr' ? [nr(a), nr(b)] : [alsText(a[feld]), alsText(b[feld])];
      if (links !== rechts) return links > rechts;
    }
    // Equal in all fields is not greater, which lets the earlier record stay in the `reduce`
    // below.
    return false;
  };
  // An empty list gives null, and a single record wins without any comparison.
  return saetze.reduce<Satz | null>((bisher, satz) => {
    return bisher && !groesser(satz, bisher) ? bisher : satz;
  }, null);
}

function nr(satz: Satz): number {
  // A record without a usable number ranks as 0, behind all that have a positive one.
  return zahlOderNull(satz['nr']) ?? 0;
}
