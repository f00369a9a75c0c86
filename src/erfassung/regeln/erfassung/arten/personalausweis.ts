/*
 * Reads an identity card in three stages that share one object of fields. The common reader for
 * such papers goes first. If a name or the birthplace is still missing, words in capitals below
 * the title are assigned by their order. Finally the earliest and latest dates on the page are
 * offered as birth and end, whatever was found before.
 */
import { datenInText } from '../datum.ts';
import { datumKandidat, einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { meistGross, nameZeigen } from '../namen.ts';
import { nachOben, type Seite } from '../seite.ts';
import { abstand, ohneAkzente } from '../texte.ts';
import { type Art, angabe, type Kontext, person } from './art.ts';
import { AUSWEISNUMMER, ausweisLesen, ausweisPruefen } from './ausweisfelder.ts';
import { amt, tag } from './formen.ts';

/** Printed on every card in capitals, like the names. */
const VORDRUCK = new Set(
  (
    'BLIC REPUBLIC BUNDESREPUBLIK DEUTSCHLAND PERSONALAUSWEIS IDENTITY CARD FEDERAL GERMANY ' +
    'REPUBLIQUE FEDERALE ALLEMAGNE IDENTITE CARTE SURNAME GIVEN NAMES BIRTH DATE EXPIRY ' +
    'SIGNATURE BEARER NATIONALITY NATIONALITE'
  ).split(' '),
);

export const PERSONALAUSWEIS: Art = {
  name: 'Personalausweis',
  gehoertZu: 'person',
  erkennung: [
    [/personalausweis/, 6],
    [/identity card/, 3],
    [/carte d.?identit/, 3],
    [/idd<</, 6],
    // These stand on other papers of a person too, and all together don't make a card.
    [/given names/, 0.5],
    [/vornamen/, 0.5],
    [/staatsangeh/, 0.5],
    [/geburtsort/, 0.5],
    [/place of birth/, 0.5],
    [/bundesrepublik deutschland/, 0.5],
  ],
  unscharf: [
    ['personalausweis', 4, 6],
    ['identitycard', 3, 3],
  ],
  angaben: [
    ...person(),
    angabe('nummer', 'Ausweisnummer', 'text', '', AUSWEISNUMMER),
    angabe('aussteller', 'Behörde', 'text', '', amt),
    angabe('gueltigBis', 'Gültig bis', 'datum', '', tag({ zurueck: 30, voraus: 11 })),
  ],
  lesen,
  pruefen: ausweisPruefen,
};

function lesen(seite: Seite, kontext: Kontext): Kandidaten {
  const felder = ausweisLesen(seite, kontext);
  if (['nachname', 'vorname', 'geburtsort'].some((rolle) => !felder[rolle])) {
    ausReihenfolge(felder, seite);
  }
  ausDaten(felder, seite, kontext.heute);
  return felder;
}

/** Where no caption can be read, the words in capitals below the title: name, first name, place. */
function ausReihenfolge(felder: Kandidaten, seite: Seite): void {
  // The order of the rows carries the meaning here, so the page is turned upright before the title
  // is looked for.
  const zeilen = nachOben(seite);
  const titel = zeilen.findIndex(({ text }) => /ausweis|identity|carte/i.test(text));
  if (titel < 0) return;
  // Rows with a digit or „<“ are dropped, which removes dates and the machine-readable lines. Each
  // remaining row gives at most its first plausible word, and a row without one gives nothing and
  // takes up no place.
  const namen = zeilen
    .slice(titel + 1)
    .filter(({ text }) => !/[\d<]/.test(text))
    .flatMap(({ woerter }) => {
      const gereinigt = woerter.map(({ t, konf }) => ({ t: t.replace(/\P{L}/gu, ''), konf }));
      return gereinigt.find(({ t, konf }) => konf >= 55 && kannNameSein(t)) ?? [];
    });
  for (const [i, rolle] of ['nachname', 'vorname', 'geburtsort'].entries()) {
    const name = namen[i];
    // The place in the list is fixed for each role: if the surname is already known, its word is
    // still passed over, and the second word remains the first name.
    if (!name || felder[rolle]) continue;
    const hinweis = 'Nach der Reihenfolge auf dem Ausweis zugeordnet. Bitte prüfen.';
    const konf = Math.min(60, name.konf);
    einsKandidat(felder, rolle, kandidat(nameZeigen(name.t), konf, 'rest', true, hinweis));
  }
}

function kannNameSein(wort: string): boolean {
  if (wort.length < 4 || !meistGross(wort) || VORDRUCK.has(ohneAkzente(wort.toUpperCase()))) {
    return false;
  }
  // Words of five to eight letters must differ enough from „deutsch“, so that a misread
  // nationality doesn't become a name. Shorter and longer words skip this comparison.
  return wort.length > 8 || wort.length < 5 || abstand(wort.toLowerCase(), 'deutsch') > 3;
}

/** Nothing on the card is older than its holder, and nothing lies further ahead than its end. */
function ausDaten(felder: Kandidaten, { zeilen }: Seite, heute: string): void {
  // Only dates with a full four-digit year count, as a guessed century could shift the order. ISO
  // strings sort by day, so the first is the earliest.
  const daten = zeilen
    .flatMap(({ text, konf }) =>
      datenInText(text, 'geburt', heute).map(({ roh, iso }) => ({ roh, iso: iso ?? '', konf })),
    )
    .filter(({ roh, iso }) => iso && /\d{4}$/.test(roh.replace(/\s/g, '')))
    .sort((a, b) => (a.iso < b.iso ? -1 : Number(a.iso > b.iso)));
  const [frueheste] = daten;
  // A single date is offered only as the birth date, never as the end too.
  const spaeteste = daten.length > 1 && daten.at(-1);
  // The raw text is read again as the same kind of date it was found as, so it gives the day it
  // was sorted by.
  const eintragen = (rolle: string, { roh, konf }: { roh: string; konf: number }, wo: string) =>
    einsKandidat(felder, rolle, datumKandidat(roh, konf, 'muster', 'geburt', heute, wo));
  if (!frueheste) return;
  // It may as well be the day of issue, which stands on the back.
  const konf = Math.min(55, frueheste.konf);
  eintragen('geburtsdatum', { ...frueheste, konf }, 'Das früheste Datum auf der Seite.');
  if (spaeteste) eintragen('gueltigBis', spaeteste, 'Das späteste Datum auf der Seite.');
}
