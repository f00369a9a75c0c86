import type { Anforderung } from '../reisecheck/index.ts';
import { rcNamenEinsetzen } from '../texte.ts';

const SATZENDE = /(?<=[\p{L}\d)]{2}[.!?])\s+(?=\p{Lu})/u;

/** As the research may write P1 in its sentences. „Je Person 1 Weste“ is a quantity. */
const GEZAEHLT = /(?<!\b(?:je|pro|jede|jeder|jedes)\s)\b(Person|Tier)\s+\d+\b/gi;

/** „Person, Person und Person“, and the same word twice where the text had named the kind itself. */
const AUFZAEHLUNG = /\b(Person|Tier)(?:(?:\s*,\s*|\s*\/\s*|\s+und\s+|\s+oder\s+)\1)+\b/g;
const DOPPELT = /\b(Person|Tier)\s+\1\b/g;
const MEHRZAHL: Readonly<Record<string, string>> = { Person: 'Personen', Tier: 'Tiere' };

/**
 * A requirement as it holds for whoever comes next. On the next trip P1 is somebody else, and what
 * several of this crew need is one requirement. Sentences about how this crew stands to it are left out.
 */
export function fuerAlle(
  anforderung: Anforderung,
  namen: Readonly<Record<string, string>> | undefined,
): Anforderung {
  const kuerzel = Object.keys(namen ?? {}).filter((key) => /^[PA]\d+$/.test(key));
  const niemand = Object.fromEntries(
    kuerzel.map((key) => [key, key.startsWith('P') ? 'Person' : 'Tier']),
  );
  const ohneKuerzel = (text: string) => rcNamenEinsetzen(text, niemand).replace(GEZAEHLT, '$1');
  const nenntNiemanden = (satz: string) => ohneKuerzel(satz) === satz.trim();
  const allgemein = (text: string) =>
    ohneKuerzel(text)
      .replace(/\s*\((?:Person|Tier)\)/g, '')
      .replace(AUFZAEHLUNG, (_, wort: string) => MEHRZAHL[wort] ?? wort)
      .replace(DOPPELT, '$1');
  return {
    ...anforderung,
    bereich: allgemein(anforderung.bereich),
    anforderung: allgemein(anforderung.anforderung),
    erklaerung: anforderung.erklaerung.split(SATZENDE).filter(nenntNiemanden).join(' '),
  };
}
