/** The days of the book, each with the entries that the switches let in. */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { istPositiv } from '../../../kern/regeln/zahl.ts';
import * as Logbuch from '../../../logbuch/regeln/logbuch/index.ts';
import { gefuellt, type Roheintrag, type Rohreise, type Rohtag, type Zeile } from './reise.ts';
import type { Optionen } from './schalter.ts';
import type { Reisezahlen } from './zahlen.ts';

/**
 * Texts that are switched off arrive empty, so whoever prints a day need not know the switches for
 * them.
 */
export interface Buchtag {
  readonly nr: number;
  readonly tagId: string;
  readonly datum: string;
  readonly kopf: string;
  readonly zeilen: readonly Zeile[];
  /** A map of the day is wanted. */
  readonly karte: boolean;
  readonly notiz: string;
  readonly abschluss: string;
  readonly ereignisse: readonly Bucheintrag[];
}

export interface Bucheintrag {
  readonly id: string;
  readonly zeit: string;
  readonly art: string;
  readonly text: string;
  readonly ort: string;
  /** The identifier again where the photo is shown. */
  readonly bildId: string | null;
  readonly nachgetragen: boolean;
  /**
   * What is printed before the kind: the time, with the date where that is needed. `zeit` stays
   * bare for the caption of the photo.
   */
  readonly wann: string;
  readonly zusatz: string;
}

/**
 * Both the name of the row and the mark by which `buchtage` finds it again, hence one constant.
 */
const ZIEL = 'Tatsächliches Ziel';

/**
 * Every day of the trip gets its place, even with no entry let in, and its number comes from its
 * position in `reise.tage`. With tagKopf off and tagestexte on, only the row of the actual goal is
 * left, because it belongs to the texts of the day closing.
 */
export function buchtage(reise: Rohreise, zahlen: Reisezahlen, opt: Optionen): Buchtag[] {
  return reise.tage.map((tag, i) => ({
    nr: i + 1,
    tagId: tag.id,
    datum: tag.datum,
    kopf: `Tag ${i + 1}, ${Hilfen.datum(tag.datum)}`,
    zeilen: tageszeilen(tag, reise, zahlen).filter(
      ([name]) => opt.tagKopf || (opt.tagestexte && name === ZIEL),
    ),
    karte: opt.tageskarten,
    notiz: opt.tagestexte ? tag.notiz.trim() : '',
    abschluss: opt.tagestexte ? tag.abschlussNotiz.trim() : '',
    ereignisse: opt.eintraege
      ? tag.ereignisse
          .filter((e) => kommtHinein(e, zahlen, opt))
          .map((e) => bucheintrag(e, tag, opt))
      : [],
  }));
}

/** What the user has entered himself, in contrast to what the system has noted of its own accord. */
export function istEigener({ id, kind, art }: Roheintrag, { verdichtet }: Reisezahlen): boolean {
  // All three must hold: an event by kind, not of a switch's kind, and not among the identifiers
  // in `verdichtet`.
  return kind === 'ereignis' && !Logbuch.istSchalterArt(art) && !verdichtet.has(id);
}

/** What follows the kind of an entry. */
export function eintragstext({ ort, nachgetragen, text }: Bucheintrag): string {
  // Empty parts add nothing, not even their punctuation. Place „Kiel“, entered later, text
  // „Diesel“ gives „, Kiel (nachgetragen): Diesel“.
  return `${ort && `, ${ort}`}${nachgetragen ? ' (nachgetragen)' : ''}${text && `: ${text}`}`;
}

export function weg(...orte: readonly string[]): string {
  return aufgezaehlt(orte, ' → ');
}

/** A planned distance, with its thousands apart; nothing where none is planned. */
export function geplant(strecke: number | null, einheit: string): string {
  return istPositiv(strecke) ? Hilfen.zahlMit(strecke, einheit) : '';
}

/**
 * The free text of older days counts only if start and ziel are both empty; one of them is enough
 * to keep it out. `gefuellt` then drops the rows without a value.
 */
function tageszeilen(tag: Rohtag, { welt, einheit }: Rohreise, { jeTag }: Reisezahlen): Zeile[] {
  return gefuellt(
    ['Strecke', weg(tag.start, tag.ziel) || weg(tag.von, tag.nach)],
    ['Geplante Entfernung', geplant(tag.strecke, einheit)],
    ['Gefahren', jeTag.get(tag.id)?.text ?? ''],
    ['Zeit', aufgezaehlt([tag.beginn, tag.ende], ' bis ')],
    [welt === 'wasser' ? 'Skipper' : 'Am Steuer', tag.verantwortlicher],
    ['Wetter', tag.wetter],
    [ZIEL, tag.abschlussZiel],
  );
}

/**
 * Hidden entries stay out even with alleEintraege. The test for content looks at the stored text,
 * so with notizen off an entry can come in for its text and be printed without it.
 */
function kommtHinein(eintrag: Roheintrag, zahlen: Reisezahlen, opt: Optionen): boolean {
  if (eintrag.ausgeblendet) return false;
  if (!opt.alleEintraege && !istEigener(eintrag, zahlen)) return false;
  return !opt.nurMitInhalt || eintrag.hatFoto || eintrag.text.trim() !== '';
}

function bucheintrag(eintrag: Roheintrag, tag: Rohtag, opt: Optionen): Bucheintrag {
  // An entry dated the 2nd within the day of the 1st shows its date even with the switch off, or
  // its time would be read as one of the 1st.
  const mitDatum = opt.datumJeEintrag || eintrag.datum !== tag.datum;
  return {
    id: eintrag.id,
    zeit: eintrag.zeit.trim(),
    art: eintrag.art.trim() || 'Ereignis',
    text: opt.notizen ? eintrag.text.trim() : '',
    ort: eintrag.ort.trim(),
    bildId: opt.bilder && eintrag.hatFoto ? eintrag.id : null,
    nachgetragen: eintrag.nachgetragen,
    wann: mitDatum ? datumUndZeit(eintrag) : eintrag.zeit.trim(),
    zusatz: aufgezaehlt(
      [
        opt.position && mitWort('Position', Logbuch.positionText(eintrag.breite, eintrag.laenge)),
        ...(opt.herkunft ? herkunft(eintrag) : []),
      ],
      ' · ',
    ),
  };
}

/**
 * „Uhr“ hangs on the time, so an entry without one shows the bare date.
 */
function datumUndZeit({ datum, zeit }: Roheintrag): string {
  return aufgezaehlt([Hilfen.datum(datum), zeit.trim() && `${zeit.trim()} Uhr`]);
}

/** For whoever must be able to tell what was known when. Instants read as on the event's own page. */
function herkunft(eintrag: Roheintrag): (string | false)[] {
  // The leading space belongs to the word: with an instant it reads „nachgetragen am …“, without
  // one just „nachgetragen“.
  const am = mitWort(' am', zeitpunkt(eintrag.nachgetragenAm));
  return [
    Logbuch.herkunftKurz(eintrag),
    eintrag.nachgetragen && `nachgetragen${am}`,
    eintrag.geaendert && 'nachträglich geändert (der frühere Stand steht in Drovalin im Verlauf)',
    ...eintrag.positionAenderungen.map((einer) => Logbuch.positionAenderungText(einer, zeitpunkt)),
  ];
}

/**
 * An empty result stays empty, so that „Uhr“ does not stand alone and `mitWort` can leave out its
 * word too.
 */
function zeitpunkt(instant: string | null): string {
  const text = Hilfen.zeitpunkt(instant);
  return text && `${text} Uhr`;
}

function mitWort(wort: string, text: string): string {
  return text && `${wort} ${text}`;
}
