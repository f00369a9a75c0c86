/*
 * Describes the Sportbootführerschein and reads it. `lesen` merges what the general personal
 * fields and the numbered fields yield, then adds the certificate number by its pattern. The
 * waters come from the title or other wording only if no usable entry was found before.
 */
import { einsKandidat, type Kandidat, type Kandidaten, kandidat, vereint } from '../kandidat.ts';
import type { Seite } from '../seite.ts';
import { type Reihe, reihenVon } from '../zellen.ts';
import { type Art, angabe, type Kontext, person } from './art.ts';
import { name, nummer, tag, wie } from './formen.ts';
import { befaehigungsnummer, ersterTreffer } from './lesehilfen.ts';
import { nummernfelder } from './nummernfelder.ts';
import { personenfelder } from './personenfelder.ts';

/**
 * From the number printed beside a field to the key it fills; an empty key marks a number with no
 * field here. The numbers given in `angaben` repeat these, so both must be changed together.
 */
const NUMMERN: Readonly<Record<string, string>> = {
  1: 'nachname',
  2: 'vorname',
  3: 'geburt',
  4: 'ausgestelltAm',
  5: 'nummer',
  6: '',
  10: 'klassen',
  11: '',
  13: 'aussteller',
  14: '',
  15: '',
};

/** In words, or as the international codes. */
const GEWAESSER = /^(?:(?:Binnen|See)(?:, )?)+$|[A-Z]{2}/;

export const SPORTBOOTSCHEIN: Art = {
  name: 'Sportbootführerschein',
  gehoertZu: 'person',
  erkennung: [
    // Within it „Führerschein“ is read as well.
    [/sportbootfuehrerschein/, 12],
    [/pleasure craft/, 4],
    [/certificat international de conducteur|certificado internacional/, 3],
    [/\b[ic]wm\b/, 2],
  ],
  unscharf: [['sportbootfuehrerschein', 5, 12]],
  angaben: [
    ...person(['1', '2', '3', '3']),
    angabe('ausgestelltAm', 'Datum der Ausfertigung', 'datum', '4', tag({ zurueck: 90 })),
    angabe('nummer', 'Zertifikatsnummer', 'text', '5', nummer(/^(?=.*\d)[A-Z\d][A-Z\d /-]{4,18}$/)),
    angabe('klassen', 'Geltungsbereich (Binnen, See)', 'text', '10', wie(GEWAESSER)),
    angabe('aussteller', 'Ausgestellt durch', 'text', '13', name),
  ],
  lesen,
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const reihen = reihenVon(seite);
  const felder = vereint(personenfelder(reihen, heute), nummernfelder(reihen, NUMMERN, heute));
  // Drops what is neither words for the waters nor a code with two capitals. It also leaves an
  // empty list where there was none, on which the length test below relies.
  felder['klassen'] = felder['klassen']?.filter(({ wert }) => GEWAESSER.test(wert)) ?? [];
  // The general search is only asked if the pattern with the „s.“ finds nothing.
  const nummer = zertifikatsnummer(seite) ?? befaehigungsnummer(seite.zeilen);
  if (nummer) einsKandidat(felder, 'nummer', kandidat(nummer.text, nummer.konf, 'muster'));
  if (!felder['klassen'].length) einsKandidat(felder, 'klassen', gewaesser(reihen));
  return felder;
}

/** The title of a paper tells which it is for. Of a card one may be missing, unless both were read. */
function gewaesser(reihen: readonly Reihe[]): Kandidat | null {
  const zellen = reihen.flat();
  for (const { text, konf } of zellen) {
    const [, titel] = /Sportbootführerschein[ -]+(Binnen|See)$/.exec(text) ?? [];
    if (titel) return kandidat(titel, konf, 'beschriftung');
  }
  const genannte = zellen.flatMap(({ text, konf }) =>
    Array.from(text.matchAll(/(?<!\p{L})(Binnen|See)(?:schifffahrt|$)/gu), ([, wo = '']) => {
      return { wo, konf };
    }),
  );
  // Goes through the fixed list, so repeated mentions count once and the result reads „Binnen,
  // See“ in whatever order the paper has them.
  const beide = ['Binnen', 'See'].filter((wo) => genannte.some((eines) => eines.wo === wo));
  // Without any mention this is `Infinity`, but then `beide` is empty too and the result is null.
  const konf = Math.min(...genannte.map((eines) => eines.konf));
  if (beide.length > 1) return kandidat(beide.join(', '), konf, 'beschriftung');
  return beide[0] ? kandidat(beide[0], 55, 'muster') : null;
}

/** Behind an „s.“, which is also read as a 5. */
function zertifikatsnummer({ zeilen }: Seite): { text: string; konf: number } | null {
  const treffer = ersterTreffer(zeilen, /(?:^|\s)[sS5]\s?[.,]\s?([A-Z])\s?([\dO]{6,10})/);
  if (!treffer) return null;
  const [, buchstabe = '', ziffern = ''] = treffer.teile;
  // An O among the digits is a misread zero, while the letter in front stays as it is: „s. B
  // 0012O4567“ becomes „B001204567“.
  return { text: buchstabe + ziffern.replaceAll('O', '0'), konf: treffer.zeile.konf };
}
