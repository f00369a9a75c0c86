import { alsText, type Werte } from '../../../kern/regeln/werte.ts';

/** What fits on a small button, such as the engine switch of the cockpit. */
export const MAX_KURZNAME = 8;

/** What a button shows: the stored short name, or else the suggestion. */
export function kurzAnzeige(werte: Werte | null | undefined): string {
  return alsText(werte?.['kurzname']) || kurznameVorschlag(werte?.['bezeichnung']);
}

/** Capitals and digits, such as MOSTB for „Motor Steuerbord“. */
export function kurznameVorschlag(name: unknown): string {
  const woerter = alsText(name).split(/[\s\-_/,.;:]+/);
  const mit = (buchstaben: number) => woerter.map((wort) => gekuerzt(wort, buchstaben)).join('');
  return mit(3).length <= MAX_KURZNAME ? mit(3) : mit(2).slice(0, MAX_KURZNAME);
}

const KUERZEL = new Map([
  ['motor', 'MO'],
  ['backbord', 'BB'],
  ['steuerbord', 'STB'],
  ['links', 'LI'],
  ['rechts', 'RE'],
  ['mitte', 'MI'],
  ['hilfsmotor', 'HIMO'],
  ['aussenborder', 'AB'],
  ['hauptmotor', 'HMO'],
  ['generator', 'GEN'],
]);

const OHNE_PUNKTE: Record<string, string> = { Ä: 'A', Ö: 'O', Ü: 'U' };

function gekuerzt(wort: string, buchstaben: number): string {
  const bekannt = KUERZEL.get(wort.toLowerCase().replaceAll('ß', 'ss'));
  if (bekannt) return bekannt;
  const sauber = wort.toUpperCase().replace(/[^A-Z0-9]/g, (zeichen) => OHNE_PUNKTE[zeichen] ?? '');
  return /^\d+$/.test(sauber) ? sauber : sauber.slice(0, buchstaben);
}
