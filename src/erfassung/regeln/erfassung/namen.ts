/** Names of people and of shipyards as a paper prints them, and as they are written. */

import { saeubern } from './texte.ts';

/** The letters of a text with the blanks, hyphens and apostrophes between them. */
export function nurName(text: unknown): string {
  return String(text ?? '')
    .replace(/[^\p{L}\p{M}'’-]+/gu, ' ')
    .replace(/(^|\s)['’-]+|['’-]+(?=\s|$)/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
}

/** „MEYER-LÜDENSCHEID“ becomes „Meyer-Lüdenscheid“. */
export function ersteGrossgeschrieben(text: string): string {
  return text.replace(
    /(^|[\s\-'’(/])(\p{L})(\p{L}*)/gu,
    (_, davor: string, erster: string, rest: string) =>
      davor + erster.toUpperCase() + rest.toLowerCase(),
  );
}

const TITEL =
  /^(?:(?:(?:Prof|Dr)(?!\p{L})[.,]?(?:[\s-]*(?:h\. ?c|med|dent|vet|jur|iur|phil|rer|nat|pol|oec|theol|Ing)\.)*|Dipl\.?-\p{L}+\.?|Mag\.)[\s-]*)+(?=\p{L}{2})/iu;

/** Papers print a doctorate in front of the surname, the machine-readable zone of the same card doesn't. */
export function ohneTitel(text: string): string {
  return text.trim().replace(TITEL, '');
}

/** A name that is printed in capitals, as one writes it; any other keeps its spelling. */
export function nameZeigen(text: unknown): string {
  const name = nurName(ohneTitel(String(text ?? '')));
  return /[a-zäöü]/.test(name) ? name : ersteGrossgeschrieben(name);
}

/** At least three letters, and three quarters of them capitals. */
export function meistGross(text: string): boolean {
  const buchstaben = text.replace(/[^A-Za-zÄÖÜäöüß]/g, '');
  const grosse = buchstaben.replace(/[^A-ZÄÖÜß]/g, '');
  return buchstaben.length >= 3 && grosse.length >= buchstaben.length * 0.75;
}

/** Words in capitals keep only the first, abbreviations all: „NORDKRAFT AG“ becomes „Nordkraft AG“. */
export function schreibweise(text: unknown): string {
  return saeubern(text)
    .split(' ')
    .map((wort) =>
      /^[A-ZÄÖÜ][A-ZÄÖÜß-]{3,}$/.test(wort) ? wort.charAt(0) + wort.slice(1).toLowerCase() : wort,
    )
    .join(' ');
}
