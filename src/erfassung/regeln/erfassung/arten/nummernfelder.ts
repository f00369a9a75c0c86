/** Values behind the numbers that a card prints in front of its fields, such as „4a.“ */

import { type Datumsart, datumLesen } from '../datum.ts';
import { datumKandidat, einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { nameZeigen } from '../namen.ts';
import { nebenSchild, type Schildersuche, ueberSchild } from '../schilder.ts';
import { ohneLuecken, saeubern } from '../texte.ts';
import type { Reihe } from '../zellen.ts';
import { istPersonenschild, istWort, ortBeimDatum, zweizeilig } from './personenfelder.ts';

/**
 * A role listed here is read as a date, both when a text is tested and when its value is taken.
 */
const DATEN: Readonly<Record<string, Datumsart>> = {
  geburt: 'geburt',
  ausgestelltAm: 'ausgestellt',
  gueltigBis: 'ablauf',
};

/** `nummern` names the field of each number; one that no field takes still ends another's value. */
export function nummernfelder(
  reihen: readonly Reihe[],
  nummern: Readonly<Record<string, string>>,
  heute: string,
): Kandidaten {
  const felder: Kandidaten = {};
  // `passt` decides which text may belong to a number, so what arrives here already suits its
  // role. Names and offices may still gain their second line.
  for (const fund of nebenSchild(reihen, nummernsuche(nummern), passt)) {
    const { rolle, text, konf } = zweizeilig(fund);
    const art = DATEN[rolle];
    const feld = rolle === 'geburt' ? 'geburtsdatum' : rolle;
    if (art) einsKandidat(felder, feld, datumKandidat(text, konf, 'marke', art, heute));
    else einsKandidat(felder, feld, kandidat(alsWert(rolle, text), konf, 'marke'));
    // Field 3 can hold two values: „12.08.1974 Göttingen“ gives the birth date above and the
    // birthplace here.
    const ort = rolle === 'geburt' && ortBeimDatum(text);
    if (ort) einsKandidat(felder, 'geburtsort', kandidat(ort, konf, 'marke'));
  }
  if (!felder['nachname']) {
    for (const { text, konf } of ueberSchild(reihen, nummernsuche({ 2: 'nachname' }), passt)) {
      // Only the first word of the row is taken, so a surname of several words comes out short;
      // the hint asks for doubt.
      const wort = nameZeigen(text.split(' ')[0]);
      const hinweis = 'Nummer „1.“ nicht gelesen, Zeile über „2.“ genommen.';
      if (wort) einsKandidat(felder, 'nachname', kandidat(wort, konf, 'rest', true, hinweis));
    }
  }
  return felder;
}

function nummernsuche(nummern: Readonly<Record<string, string>>): Schildersuche {
  return (woerter, ab) => {
    const [, nummer = ''] = /^(\d{1,2}[abc]?)[.,:]*$/i.exec(woerter[ab]?.t ?? '') ?? [];
    // „4A.“ is looked up as „4a“. A number absent from the map gives undefined and is no label,
    // whereas one mapped to an empty role is still a label. That is why the test is for undefined
    // and not for a falsy role.
    const rolle = nummern[nummer.toLowerCase()];
    // Where a caption follows its number, that one counts.
    return rolle === undefined || istPersonenschild(woerter, ab + 1) ? null : { rolle, laenge: 1 };
  };
}

function passt(rolle: string, text: string): boolean {
  if (DATEN[rolle]) return datumLesen(text) !== null;
  // At least eight characters with a digit among them, which keeps short scraps from being taken
  // for the number.
  if (rolle === 'nummer') return /^(?=.*\d).{8,}$/.test(text);
  return rolle === 'klassen' ? /^[A-Z\d]/.test(text) : istWort(text);
}

function alsWert(rolle: string, text: string): string {
  if (rolle === 'nachname' || rolle === 'vorname') return nameZeigen(text);
  return rolle === 'nummer' || rolle === 'klassen' ? ohneLuecken(text) : saeubern(text);
}
