/** The vocabulary that the import and the export of tables share. */
import type { Feld } from '../../kern/regeln/feld.ts';

/** The most rows of vehicles in one import. */
export const IMPORT_MAX = 1000;

const WOERTER = {
  auto: ['pkw', 'pw', 'kfz', 'automobil', 'wagen', 'oldtimer'],
  motorrad: ['krad'],
  wohnmobil: ['camper', 'reisemobil', 'womo'],
  wohnwagen: ['caravan', 'wohnanhaenger', 'anhaenger'],
  anhaenger: ['zeltanhaenger'],
  'segelboot-monohull': ['segelyacht', 'segler', 'segelboot'],
  'segelboot-katamaran': ['katamaran'],
  'segelboot-jolle': ['jolle'],
  motorboot: ['boot', 'yacht', 'motoryacht', 'sportboot', 'motorschiff', 'wasserskiboot'],
  flugzeug: ['flieger'],
};

/** The vehicle kind for a word that is the name of none, in lower case and without umlauts. */
export const ART_SYNONYME: ReadonlyMap<string, string> = new Map(
  Object.entries(WOERTER).flatMap(([artId, woerter]) => woerter.map((wort) => [wort, artId])),
);

export function zelleLeer(zelle: unknown): boolean {
  return String(zelle ?? '').trim() === '';
}

/** The heading of a field's column, such as Länge (m). */
export function feldLabel({ label, einheit }: Feld): string {
  return einheit ? `${label} (${einheit})` : label;
}
