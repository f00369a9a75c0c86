import { einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { marken } from '../marken.ts';
import { nameZeigen } from '../namen.ts';
import { nachOben, type Seite } from '../seite.ts';
import { saeubern } from '../texte.ts';
import { type Art, angabe, type Kontext, person } from './art.ts';
import {
  alsDatum,
  alsName,
  befaehigungsnummer,
  ersterTreffer,
  geburtAusMarke,
} from './lesehilfen.ts';

const MARKEN = ['1', '2', '3', '4', '5', '6', '10', '11', '13', '14', '15'];

export const SPORTBOOTSCHEIN: Art = {
  name: 'Sportbootführerschein',
  gehoertZu: 'person',
  erkennung: [
    [/sportbootfuehrerschein/, 6],
    [/pleasure craft/, 4],
    [/certificat international de conducteur|certificado internacional/, 3],
    [/\b[ic]wm\b/, 2],
  ],
  unscharf: [['sportbootfuehrerschein', 5, 6]],
  angaben: [
    ...person(['1', '2', '3', '3']),
    angabe('ausgestelltAm', 'Datum der Ausfertigung', 'datum', '4'),
    angabe('nummer', 'Zertifikatsnummer', 'text', '5'),
    angabe('klassen', 'Geltungsbereich (Binnen, See)', 'text', '10'),
    angabe('aussteller', 'Ausgestellt durch', 'text', '13'),
  ],
  lesen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const feld = marken(seite, MARKEN, { codeMuster: /\d{1,2}/, lueckenFaktor: 5 });
  if (feld['1']) einsKandidat(felder, 'nachname', alsName(feld['1'], 'marke'));
  else nachnameUeberVornamen(felder, seite);
  einsKandidat(felder, 'vorname', alsName(feld['2'], 'marke'));
  geburtAusMarke(felder, feld['3'], heute);
  einsKandidat(felder, 'ausgestelltAm', alsDatum(feld['4'], 'marke', 'ausgestellt', heute));
  const bereich = feld['10'];
  if (bereich && /[A-Z]{2}/.test(bereich.text)) {
    einsKandidat(felder, 'klassen', kandidat(saeubern(bereich.text), bereich.konf, 'marke'));
  }
  const behoerde = feld['13'];
  if (behoerde) {
    einsKandidat(felder, 'aussteller', kandidat(saeubern(behoerde.text), behoerde.konf, 'marke'));
  }
  const nummer = zertifikatsnummer(seite) ?? befaehigungsnummer(seite.zeilen);
  if (nummer) {
    const ok = /^[A-Z]\d{8,9}$/.test(nummer.text);
    const hinweis = ok ? '' : 'Die Nummer sieht ungewöhnlich aus.';
    einsKandidat(felder, 'nummer', kandidat(nummer.text, nummer.konf, 'muster', ok, hinweis));
  }
  return felder;
}

function nachnameUeberVornamen(felder: Kandidaten, seite: Seite): void {
  const zeilen = nachOben(seite);
  const zweite = zeilen.findIndex(({ text }) => /(^|\s)2\s?[.,:]/.test(text));
  const darueber = zeilen[zweite - 1];
  if (!darueber) return;
  const [wort = ''] = darueber.text.replace(/^1\s*[.,:]?\s*/, '').split(/\s+/);
  const name = nameZeigen(wort);
  if (name.length < 3) return;
  const hinweis = 'Nummer „1.“ nicht gelesen, Zeile über „2.“ genommen.';
  const konf = Math.min(60, darueber.konf);
  einsKandidat(felder, 'nachname', kandidat(name, konf, 'beschriftung', true, hinweis));
}

/** Behind an „s.“, which is also read as a 5. */
function zertifikatsnummer({ zeilen }: Seite): { text: string; konf: number } | null {
  const treffer = ersterTreffer(zeilen, /(?:^|\s)[sS5]\s?[.,]\s?([A-Z])\s?([\dO]{6,10})/);
  if (!treffer) return null;
  const [, buchstabe = '', ziffern = ''] = treffer.teile;
  return { text: buchstabe + ziffern.replaceAll('O', '0'), konf: treffer.zeile.konf };
}
