/** The alphabet of the radio, for names that must not be misheard. */
import { grundbuchstabe } from '../../../kern/regeln/grundbuchstabe.ts';

const WOERTER =
  'Alfa Bravo Charlie Delta Echo Foxtrot Golf Hotel India Juliett Kilo Lima Mike November Oscar Papa Quebec Romeo Sierra Tango Uniform Victor Whiskey X-ray Yankee Zulu'.split(
    ' ',
  );

const JE_BUCHSTABE = new Map(WOERTER.map((wort) => [wort.charAt(0), wort]));
const ZWEI_BUCHSTABEN = new Map([
  ['Ä', 'AE'],
  ['Ö', 'OE'],
  ['Ü', 'UE'],
  ['ẞ', 'SS'],
  ['Æ', 'AE'],
  ['Œ', 'OE'],
  ['Þ', 'TH'],
]);

/**
 * Such as „Mike · Alfa · 7“; words are parted by a slash. An accent is not spelled, digits stay, and other
 * signs are left out.
 */
export function buchstabiert(text: string): string {
  return text
    .normalize()
    .toUpperCase()
    .replace(/\p{L}/gu, (zeichen) => ZWEI_BUCHSTABEN.get(zeichen) ?? grundbuchstabe(zeichen))
    .split(/\s+/)
    .map((wort) => (wort.match(/[A-Z\d]/g) ?? []).map((z) => JE_BUCHSTABE.get(z) ?? z).join(' · '))
    .filter(Boolean)
    .join('   /   ');
}

/** A line for each letter, such as „A Alfa“. */
export function tafel(): string[] {
  return [...JE_BUCHSTABE].map(([buchstabe, wort]) => `${buchstabe} ${wort}`);
}
