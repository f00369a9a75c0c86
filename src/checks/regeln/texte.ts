import { pluralisiert } from '../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import type { Auswertung } from './reisecheck/index.ts';
import type { Regelbilanz } from './reisecheckRegeln/index.ts';

/** A key of the request, standing alone. */
const KUERZEL = /(?<![\p{L}\p{N}_])[PA]\d{1,2}(?![\p{L}\p{N}_])/gu;

/** After these words, or further on in a list that they begin, A1 is a class or a road. */
const KEIN_TIER =
  /(?<![\p{L}\p{N}_])(?:klassen?|kl\.|führerschein(?:klasse)?|kategorie|autobahn|bab|der|die)\s+(?:[a-z](?:[a-z]?\d{1,2}e?|[a-z])?\s*(?:,|\/|und|oder|bis)\s*)*$/iu;

/** Puts the names into a text of the answer, which knows only the keys of the request. */
export function rcNamenEinsetzen(text: unknown, namen: Readonly<Record<string, string>>): string {
  return alsText(text).replace(KUERZEL, (kuerzel: string, stelle: number, ganz: string) => {
    const name = Object.hasOwn(namen, kuerzel) && namen[kuerzel];
    const gemeint = kuerzel.startsWith('P') || !KEIN_TIER.test(ganz.slice(0, stelle));
    return name && gemeint ? name : kuerzel;
  });
}

export function rcZaehlText({ zaehl }: Pick<Auswertung, 'zaehl'>): string {
  const teile = [
    zaehl.Fehlt > 0 && pluralisiert(zaehl.Fehlt, 'fehlt', 'fehlen'),
    zaehl.Prüfen > 0 && `${zaehl.Prüfen} zu prüfen`,
    zaehl.Erfüllt > 0 && `${zaehl.Erfüllt} erfüllt`,
    zaehl['Nicht relevant'] > 0 && `${zaehl['Nicht relevant']} nicht relevant`,
  ];
  return teile.filter(Boolean).join(', ');
}

/** Follows the message that a check is stored, and so begins with a blank. */
export function regelnGespeichertText(bilanz: Regelbilanz | null | undefined): string {
  if (!bilanz) return '';
  if (!bilanz.ok) {
    return ' Die Ergebnisse konnten nicht als Regeln in den Orten und Gebieten gespeichert werden.';
  }
  if (bilanz.grund === 'kein-gebiet') {
    return ' Die Ergebnisse konnten nicht als Regeln gespeichert werden, weil die Orte der Reise noch keinem Gebiet zugeordnet sind (Orte prüfen).';
  }
  const { neu, aktualisiert, gleich, ziele } = bilanz;
  if (neu + aktualisiert === 0) {
    return gleich > 0 ? ' Die gespeicherten Regeln sind schon auf dem Stand dieses Checks.' : '';
  }
  const namen = ziele.filter((ziel) => ziel.neu + ziel.aktualisiert > 0).map(({ name }) => name);
  return ` ${pluralisiert(neu + aktualisiert, 'Regel', 'Regeln')} in ${namen.join(', ')} gespeichert (${neu} neu, ${aktualisiert} aktualisiert).`;
}
