/*
 * Turns a raw trip and the chosen switches into a finished book of texts and rows, so that whoever
 * shows it has no more to decide. `bauen` first settles the options and the figures, then the
 * days, and fills each section from these or leaves it empty. A section that is off is an empty
 * list, an empty text or null, depending on its type. Facts are rows of a name and a text, and a
 * missing value is handed on as an empty text.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { alsText, aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { istZahl, mitKomma } from '../../../kern/regeln/zahl.ts';
import { gefuellt, LEERE_REISE, type Reisekosten, type Rohreise, type Zeile } from './reise.ts';
import { type Optionen, optionen } from './schalter.ts';
import { type Buchtag, buchtage, geplant, istEigener, weg } from './tage.ts';
import {
  type Reisezahlen,
  type Stoerung,
  tageZwischen,
  type Zahlenabschnitt,
  zahlenAus,
} from './zahlen.ts';

/** A book as the page and the PDF both show it. */
export interface Buch {
  readonly titel: string;
  readonly untertitel: string;
  readonly steckbrief: readonly Zeile[];
  readonly zahlen: readonly Zeile[];
  readonly abschnitte: readonly Zahlenabschnitt[];
  readonly stoerungen: readonly Stoerung[];
  /**
   * Null when the switch is off, when the trip is not on water, or when no times are known.
   */
  readonly ruder: Zeitenliste | null;
  readonly motoren: Zeitenliste | null;
  /** A map of the whole trip is wanted. */
  readonly uebersichtskarte: boolean;
  readonly tage: readonly Buchtag[];
  readonly besuche: readonly Buchbesuch[];
  /**
   * Null when the switch is off or the trip has no costs.
   */
  readonly kosten: { readonly zeilen: readonly Zeile[] } | null;
  /**
   * The whole sentence for the footer; empty when it is not wanted or no date was given.
   */
  readonly druckDatum: string;
  /** The entries whose photos are shown, in the order of the book. */
  readonly bildIds: readonly string[];
  readonly optionen: Optionen;
  /** The facts for the title page, whether or not they are a section too. */
  readonly titelSteckbrief: readonly Zeile[];
}

export interface Zeitenliste {
  readonly zeilen: readonly Zeile[];
  readonly hinweis: string;
}

export interface Buchbesuch {
  readonly ort: string;
  readonly datum: string;
  readonly notiz: string;
}

const TEXT_RUDER =
  'Der Skipper steht am Anfang am Ruder. Danach gelten die Rudergängerwechsel. Die Zeit zählt bis zum Ende der Reise, bei einer laufenden Reise bis jetzt.';
const TEXT_MOTOREN = 'Gezählt werden die Läufe des Motorschalters innerhalb der Reise.';

/** `datum` is the local date and time at which the book is made. */
export function bauen(
  roh: Rohreise | null,
  opt: unknown,
  ctx?: { readonly datum?: string | null } | null,
): Buch {
  // Without a trip the result is a book with empty contents and the title "Rizirevov", not an
  // error.
  const reise = roh ?? LEERE_REISE;
  const wahl = optionen(opt);
  // Worked out even when the switch for figures is off, because the days and the faults are built
  // from them too.
  const zahlen = zahlenAus(reise);
  // With the days switched off `bildIds` is empty as well, since the photos are gathered from
  // these days.
  const tage = wahl.tage ? buchtage(reise, zahlen, wahl) : [];
  // Built whatever the switch says, because the title page takes its facts from here.
  const steckbrief = steckbriefAus(reise, wahl);
  return {
    titel: reise.titel.trim() || 'Rizirevov',
    untertitel: zeitraum(reise),
    steckbrief: wahl.steckbrief ? steckbrief : [],
    zahlen: wahl.zahlen ? aufEinenBlick(reise, zahlen) : [],
    abschnitte: wahl.zahlen ? zahlen.abschnitte : [],
    stoerungen: wahl.stoerungen ? zahlen.stoerungen : [],
    ruder: wahl.ruderzeiten && reise.welt === 'wasser' ? ruder(reise) : null,
    motoren: wahl.motorzeiten ? motoren(reise) : null,
    uebersichtskarte: wahl.uebersichtskarte,
    tage,
    besuche: wahl.orte ? besuche(reise, wahl) : [],
    kosten: wahl.kosten && reise.kosten ? { zeilen: kostenzeilen(reise.kosten) } : null,
    druckDatum: wahl.druckDatum ? druckDatum(ctx?.datum) : '',
    bildIds: tage.flatMap(({ ereignisse }) => ereignisse.flatMap(({ bildId }) => bildId ?? [])),
    optionen: wahl,
    titelSteckbrief: steckbrief,
  };
}

/** What stands below the title. */
export function titelZeilen({ titelSteckbrief }: Pick<Buch, 'titelSteckbrief'>): Zeile[] {
  // Picks the rows by their German names. Renaming one in `steckbriefAus` without doing so here
  // drops it from the title page without an error.
  return titelSteckbrief.filter(([name]) => ['Fahrzeug', 'Route', 'Besatzung'].includes(name));
}

function steckbriefAus(reise: Rohreise, { notizen }: Optionen): Zeile[] {
  // "Anna" with the role "Skipper" becomes "Anna (Skipper)"; without a role no empty brackets
  // appear.
  const mitZusatz = (name: string, zusatz: string) => (zusatz ? `${name} (${zusatz})` : name);
  const { fahrzeug, besatzung } = reise;
  return gefuellt(
    ['Zeitraum', zeitraum(reise)],
    ['Fahrzeug', fahrzeug.name && mitZusatz(fahrzeug.name, fahrzeug.artName)],
    ['Art der Reise', reise.art],
    ['Route', weg(reise.start, ...reise.zwischenziele, reise.ziel)],
    ['Gebiet', reise.gebiet],
    ['Besatzung', aufgezaehlt(besatzung.map(({ name, rolle }) => mitZusatz(name, rolle)))],
    ['Tiere', aufgezaehlt(reise.tiere)],
    ['Notiz', notizen ? alsText(reise.notiz) : ''],
  );
}

function zeitraum({ vonDatum, bisDatum }: Rohreise): string {
  const [von, bis] = [Hilfen.datum(vonDatum), Hilfen.datum(bisDatum)];
  // One missing date leaves the whole period out. A trip of one day shows its date once, others
  // read like "01.07.2026 bis 03.07.2026".
  if (!von || !bis) return '';
  return von === bis ? von : `${von} bis ${bis}`;
}

/** These count the whole trip, whatever the switches leave out. */
function aufEinenBlick(reise: Rohreise, zahlen: Reisezahlen): Zeile[] {
  // Hidden entries are taken out first, so they count neither as events nor as photos.
  const eintraege = reise.tage
    .flatMap(({ ereignisse }) => ereignisse)
    .filter(({ ausgeblendet }) => !ausgeblendet);
  // Zero and null both become an empty text. Days in the logbook and events do not pass through
  // here and are given even as 0.
  const ohneNull = (anzahl: number | null) => (anzahl ? String(anzahl) : '');
  return gefuellt(
    ['Reisetage', ohneNull(tageZwischen(reise.vonDatum, reise.bisDatum))],
    ['Tage im Logbuch', String(reise.tage.length)],
    ['Ereignisse', String(eintraege.filter((e) => istEigener(e, zahlen)).length)],
    ['Fotos', ohneNull(eintraege.filter(({ hatFoto }) => hatFoto).length)],
    ['Geplante Strecke', geplant(reise.streckeSumme, reise.einheit)],
    ['Orte besucht', ohneNull(reise.besuche.length)],
    ...zahlen.gesamt,
  );
}

/** The note of a visit is for its author alone, so only the book that leaves nothing out has it. */
function besuche(reise: Rohreise, { notizen, alleEintraege }: Optionen): Buchbesuch[] {
  return reise.besuche.map(({ ort, datum, notiz }) => ({
    ort: ort.trim() || 'Ort',
    datum,
    notiz: notizen && alleEintraege ? notiz.trim() : '',
  }));
}

function kostenzeilen(kosten: Reisekosten): Zeile[] {
  // A share of 0 for the vehicle or the travel kitty is turned into null, which `betrag` gives as
  // an empty text. The total and the two averages are passed on as they are.
  return gefuellt(
    ['Gesamt', betrag(kosten.gesamt)],
    ['Rund ums Fahrzeug', betrag(kosten.fahrzeug || null)],
    ['Reisekasse', betrag(kosten.reisekasse || null)],
    ['Je Person', betrag(kosten.proPerson)],
    ['Je Tag', betrag(kosten.proTag)],
  );
}

/**
 * Two decimals in any case: 12.5 becomes "12.50" before the decimal sign is changed and the euro
 * sign added. Null gives an empty text.
 */
function betrag(euro: number | null): string {
  return istZahl(euro) ? `${mitKomma(euro.toFixed(2))} €` : '';
}

function ruder({ ruderzeiten }: Rohreise): Zeitenliste | null {
  // Brings the number of sections under the name `anzahl`, so that helm and engines can share
  // `zeitenliste`.
  const zeiten = ruderzeiten.map((eine) => ({ ...eine, anzahl: eine.abschnitte }));
  return zeitenliste(zeiten, ['Abschnitt', 'Abschnitte'], TEXT_RUDER);
}

function motoren({ motorzeiten }: Rohreise): Zeitenliste | null {
  const zeiten = motorzeiten.map((eine) => ({ ...eine, anzahl: eine.laeufe }));
  return zeitenliste(zeiten, ['Lauf', 'Läufe'], TEXT_MOTOREN);
}

function zeitenliste(
  zeiten: readonly { name: string; minuten: number; anzahl: number }[],
  [eins, viele]: readonly [string, string],
  hinweis: string,
): Zeitenliste | null {
  const zeilen = zeiten.map(({ name, minuten, anzahl }): Zeile => {
    // A count of 0 gives false in place of words, so the row does not speak of no runs.
    const male = anzahl > 0 && Hilfen.pluralisiert(anzahl, eins, viele);
    return [name, aufgezaehlt([Hilfen.dauer(minuten), male])];
  });
  // Null for an empty list, so that the explanation is not shown without times.
  return zeilen.length > 0 ? { zeilen, hinweis } : null;
}

function druckDatum(jetzt: string | null | undefined): string {
  // Characters 11 to 15 of "2026-07-05T12:00" are "12:00". The time is cut out and not converted,
  // which is why the caller has to pass local time.
  return jetzt ? `Ausgedruckt am ${Hilfen.datum(jetzt)}, ${jetzt.slice(11, 16)} Uhr` : '';
}
