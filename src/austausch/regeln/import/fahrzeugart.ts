import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { istWaehlbar } from '../../../fahrzeuge/regeln/pruefung.ts';
import { norm } from '../austausch/index.ts';

/** The kind that a cell names by its name or by a usual word for it. */
export function artAusText(text: string): string | null {
  const name = norm(text);
  if (name === '') return null;
  const gleich = Fahrzeugarten.alle().find(
    (art) => norm(art.name) === name || norm(art.id) === name,
  );
  if (gleich) return gleich.id;
  const artId = ART_SYNONYME.get(name);
  return artId && istWaehlbar(artId) ? artId : null;
}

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
const ART_SYNONYME: ReadonlyMap<string, string> = new Map(
  Object.entries(WOERTER).flatMap(([artId, woerter]) => woerter.map((wort) => [wort, artId])),
);
