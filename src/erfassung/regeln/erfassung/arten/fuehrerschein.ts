/*
 * Reads a driving licence into candidates for its fields and checks its two dates against each
 * other. A page taken for the reverse gives only its table of classes. Otherwise captions and
 * printed numbers are read and merged, a lone „4“ is sorted by its value, gaps are filled from the
 * order of the column, and the table comes last. These steps share one object of fields, and the
 * later ones look at what is already in it, so their order matters.
 */
import { type Datumsart, datumLesen } from '../datum.ts';
import { einsKandidat, type Kandidat, type Kandidaten, kandidat, vereint } from '../kandidat.ts';
import { KLASSEN, klassenTabelle, klassenTabelleText } from '../klassentabelle.ts';
import { nameZeigen } from '../namen.ts';
import { hoeheVon, type Seite, seiteVonWoertern } from '../seite.ts';
import { ohneLuecken } from '../texte.ts';
import { type Reihe, reihenVon, type Zelle } from '../zellen.ts';
import { type Angabenwerte, type Art, angabe, type Bedenken, type Kontext, person } from './art.ts';
import { amt, type Form, nummer, tag, wie } from './formen.ts';
import { nummernfelder } from './nummernfelder.ts';
import { ortBeimDatum, personenfelder } from './personenfelder.ts';

/**
 * A class written as a digit is accepted only in first place: „3“ and „3/A“ pass, „A/3“ doesn't.
 */
const KLASSENLISTE = wie(
  /^(?:AM|A[12]?|B1?|BE|C1?E?|D1?E?|[TLSM]|[1-5])(?:[/, ]+(?:AM|A[12]?|B1?|BE|C1?E?|D1?E?|[TLSM]))*$/,
);

const NUMMER = nummer(/^[A-Z\d][A-Z\d /-]{3,14}$/);
/** Behind the office, that of a card mixes letters and digits: there nobody can tell O from 0, I from 1. */
const eindeutig: Form = (wert, heute) =>
  NUMMER(wert, heute) &&
  !(wert.length === 11 && /[O0I1]/.test(wert.slice(4, 9)) && /\p{L}/u.test(wert.slice(4, 9)));

/** Each field has its number in front, and some papers the caption behind the number. */
const NUMMERN: Readonly<Record<string, string>> = {
  1: 'nachname',
  2: 'vorname',
  3: 'geburt',
  '4a': 'ausgestelltAm',
  '4b': 'gueltigBis',
  '4c': 'aussteller',
  5: 'nummer',
  7: '',
  9: 'klassen',
};

export const FUEHRERSCHEIN: Art = {
  name: 'Führerschein',
  gehoertZu: 'person',
  erkennung: [
    [/(^|[^a-z])fuehrerschein/, 5],
    [/driving licen[cs]e|permis de conduire/, 3],
    [/(^|\W)am\/a1\/a\W/, 3],
    [/\b4a\b.*\b4b\b/, 1],
    [/landratsamt|stadt|kreis|regierungspr/, 1],
  ],
  unscharf: [
    ['fuehrerschein', 3, 5],
    ['bundesrepublikdeutschland', 5, 1],
  ],
  angaben: [
    ...person(['1', '2', '3', '3']),
    angabe('ausgestelltAm', 'Ausstellungsdatum', 'datum', '4a', tag({ zurueck: 90 })),
    angabe(
      'gueltigBis',
      'Ablaufdatum des Dokuments',
      'datum',
      '4b',
      tag({ zurueck: 40, voraus: 16 }),
    ),
    angabe('aussteller', 'Ausstellungsbehörde', 'text', '4c', amt),
    angabe('nummer', 'Führerscheinnummer', 'text', '5', eindeutig),
    angabe('klassen', 'Fahrerlaubnisklassen', 'text', '9', KLASSENLISTE),
    angabe('klassenDetails', 'Klassen mit Datum und Schlüsselzahl', 'text', '9 bis 12'),
  ],
  lesen,
  pruefen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const reihen = reihenVon(seite);
  // Starts from no fields at all, so that explained captions and class dates can't pass for values
  // of the holder.
  if (istRueckseite(reihen)) return ausTabelle({}, seite, heute);
  const felder = vereint(personenfelder(reihen, heute), nummernfelder(reihen, NUMMERN, heute));
  // A lost letter: then the value tells which of its fields it is.
  const { ausgestelltAm: vier = [] } = nummernfelder(reihen, { 4: 'ausgestelltAm' }, heute);
  // Both are ISO dates, so comparing the strings compares the days. With today at 2024-06-01, a
  // „4“ before 2030-01-18 goes to the end date, one before 2015-01-19 to the issue.
  for (const eine of vier)
    einsKandidat(felder, eine.wert > heute ? 'gueltigBis' : 'ausgestelltAm', eine);
  // The same lone „4“ is searched again for text. The two passes don't compete, because a date
  // role takes only dates and this role only words without digits.
  const { aussteller = [] } = nummernfelder(reihen, { 4: 'aussteller' }, heute);
  for (const einer of aussteller) einsKandidat(felder, 'aussteller', einer);
  // Assigns only where a number was found, so a missing field stays missing and can still be
  // filled from the order.
  felder['nummer'] &&= felder['nummer'].map(nummerKandidat);
  ausReihenfolge(felder, reihen, heute);
  return ausTabelle(felder, seite, heute);
}

/** There the numbers and captions are only explained, and the dates are those of the classes. */
function istRueckseite(reihen: readonly Reihe[]): boolean {
  const texte = reihen.flat().map(({ text }) => text);
  if (texte.filter((text) => KLASSEN.includes(text)).length >= 4) return true;
  // Dates with a two-digit year, such as „19.01.13“. Four cells with one make a reverse, unless a
  // title is on the page.
  const kurzeDaten = texte.filter((text) => /(?:^| )\d\d\.\d\d\.\d\d(?: |$)/.test(text)).length;
  const hatTitel = texte.some((text) => /führerschein|licen[cs]e|permis/i.test(text));
  return !hatTitel && (kurzeDaten >= 4 || texte.some((text) => /^1\. ?Name$/.test(text)));
}

/** One of eight characters has lost some, if it is one at all. */
function nummerKandidat(einer: Kandidat): Kandidat {
  const wert = scheinnummer(einer.wert);
  // Strokes and blanks don't count: nine letters and digits are enough, eight are not.
  const ganz = wert.replace(/[^\p{L}\d]/gu, '').length > 8;
  return ganz ? { ...einer, wert } : { ...einer, wert, ok: false, hinweis: KEINE_NUMMER };
}

const KEINE_NUMMER = 'Das sieht nicht wie eine Führerscheinnummer aus.';

/** It begins with a letter and the three digits of the office. */
function scheinnummer(text: string): string {
  // „K O12 ABCD345“ becomes „K012ABCD345“: blanks go, and an O is turned into 0 only in places two
  // to four, where digits must stand. Later places can hold real letters and stay as read. With
  // fewer than ten characters the text is returned untouched.
  const zeichen = text.replace(/[^\p{L}\d]/gu, '').toUpperCase();
  // Older papers, and those for boats, have others, with strokes.
  const andere = /[-/]/.test(text) && !/^\p{L}[\dO]{3}/u.test(zeichen);
  if (zeichen.length < 10 || andere) return text;
  return zeichen.slice(0, 1) + zeichen.slice(1, 4).replaceAll('O', '0') + zeichen.slice(4);
}

/** Where the numbers can't be read, the order of the values tells what they are. */
function ausReihenfolge(felder: Kandidaten, reihen: readonly Reihe[], heute: string): void {
  // The printed numbers are stripped first, or „3. 12.08.1974“ would not be compared by its value
  // alone.
  const zellen = reihen.flat().map(ohneNummer);
  const geburt = zellen.find(({ text }) => datumLesen(text));
  if (!geburt) return;
  const { x0 } = geburt.b;
  // The birth date anchors the column: cells belong to it if their left edge is less than one line
  // height away from that of the date.
  const spalte = zellen.filter(({ b }) => Math.abs(b.x0 - x0) < hoeheVon(geburt));
  const ab = spalte.indexOf(geburt);
  // The birth date itself is at index 0, so the issue is at 1 and the end is the last one.
  const daten = spalte.slice(ab).filter(({ text }) => datumLesen(text));
  // The dates whose numbers were read stand where the order has them, and nothing stands too much.
  const steht = (rolle: string, i: number) =>
    felder[rolle]?.some(({ wert }) => wert === datumLesen(daten.at(i)?.text, 'ablauf', heute)?.iso);
  // Exactly two cells above the birth date, and both other dates already read at their expected
  // places, confirm the layout. Only then do values count like those read by number; otherwise
  // their confidence is capped at 55 and they carry a hint.
  const bewiesen = ab === 2 && steht('ausgestelltAm', 1) && steht('gueltigBis', -1);
  const eintragen = (rolle: string, zelle: Zelle | undefined, wert: string) => {
    // A field that has any candidate is left alone; the order only fills gaps.
    if (!zelle || !wert || felder[rolle]) return;
    const gelesen = bewiesen
      ? kandidat(wert, zelle.konf, 'marke')
      : kandidat(wert, Math.min(55, zelle.konf), 'rest', true, ZUGEORDNET);
    einsKandidat(felder, rolle, gelesen);
  };
  const datum = (rolle: string, zelle: Zelle | undefined, art: Datumsart) =>
    eintragen(rolle, zelle, datumLesen(zelle?.text, art, heute)?.iso ?? '');
  datum('geburtsdatum', geburt, 'geburt');
  // With fewer than three dates the places of issue and end can't be told apart, so nothing but
  // the birth date is taken.
  if (daten.length < 3) return;
  // The two cells directly above the birth date. Without the check, an `ab` of 1 would make
  // `slice(-1)` take the last cell of the column as the surname.
  const [nachname, vorname] = ab < 2 ? [] : spalte.slice(ab - 2);
  eintragen('nachname', nachname, nameZeigen(nachname?.text));
  eintragen('vorname', vorname, nameZeigen(vorname?.text));
  eintragen('geburtsort', geburt, ortBeimDatum(geburt.text));
  datum('ausgestelltAm', daten[1], 'ausgestellt');
  datum('gueltigBis', daten.at(-1), 'ablauf');
  // The cast holds because at least three dates were found, all of them taken from this column.
  const danach = spalte.slice(spalte.indexOf(daten.at(-1) as Zelle) + 1);
  const nummer = danach.find(({ text }) => /^\S{8,12}$/.test(text) && /\d{3}/.test(text));
  eintragen('nummer', nummer, scheinnummer(nummer?.text ?? ''));
  const klassen = danach.find(({ text }) => KLASSENLISTE(text, heute));
  eintragen('klassen', klassen, ohneLuecken(klassen?.text ?? ''));
}

const ZUGEORDNET = 'Nach der Reihenfolge auf der Karte zugeordnet. Bitte prüfen.';

function ohneNummer(zelle: Zelle): Zelle {
  const [erstes, ...weitere] = zelle.woerter;
  const nummeriert = weitere.length && /^\d[abc]?[.,:]*$/i.test(erstes?.t ?? '');
  // „4a. 19.01.2013“ loses its first word. A cell with nothing behind the number stays whole,
  // since no words would be left to build one from.
  return nummeriert ? seiteVonWoertern(weitere) : zelle;
}

function ausTabelle(felder: Kandidaten, seite: Seite, heute: string): Kandidaten {
  const { zeilen, konf } = klassenTabelle(seite, heute);
  if (!zeilen.length) return felder;
  const eintragen = (rolle: string, wert: string, hinweis: string) =>
    einsKandidat(felder, rolle, kandidat(wert, konf, 'tabelle', true, hinweis));
  eintragen(
    'klassenDetails',
    klassenTabelleText(zeilen),
    'Aus der Tabelle auf der Rückseite gelesen. Bitte mit dem Dokument vergleichen.',
  );
  const klassen = zeilen.map(({ klasse }) => klasse).join('/');
  // Classes read from the front keep precedence, while the details come from the table in either
  // case.
  if (!felder['klassen']) eintragen('klassen', klassen, 'Aus der Tabelle auf der Rückseite.');
  return felder;
}

function pruefen({ ausgestelltAm, gueltigBis }: Angabenwerte): Bedenken[] {
  if (!ausgestelltAm || !gueltigBis) return [];
  if (gueltigBis <= ausgestelltAm) {
    const text = 'Das Ablaufdatum liegt nicht nach dem Ausstellungsdatum.';
    return [{ rolle: 'gueltigBis', text }];
  }
  const jahre = Number(gueltigBis.slice(0, 4)) - Number(ausgestelltAm.slice(0, 4));
  // Only the years are subtracted, so a term from 2015-01-01 to 2029-12-31 gives 14 although it is
  // fifteen years long.
  if (jahre === 15 || jahre === 14) return [];
  const text =
    'Bei Karten-Führerscheinen liegt das Ablaufdatum 15 Jahre nach der Ausstellung. Bitte prüfen.';
  return [{ rolle: 'gueltigBis', text, hell: true }];
}
