// Entries that lay others together, between devices of different versions.
import {
  ABGLEICH,
  type Schreibeintrag,
  schreibeintrag,
} from '../../../kern/daten/speicher/index.ts';
import type { Eintrag } from '../../../kern/regeln/verlauf.ts';
import { grundlage } from '../../regeln/vereint/index.ts';
import type { Lauf } from './lauf.ts';

/** Before such an entry: the fingerprint of all that it was made from here. */
const VEREINT = `${ABGLEICH}vereint:`;

/**
 * Law 13: another version may lay the same changes together otherwise. Each device makes such an entry once
 * from what it knows, and then takes what comes. Gives what of the new entries remains, and the notes that
 * go with them.
 */
export async function ohneStreit(
  { tuer: { speicher } }: Pick<Lauf, 'tuer'>,
  eintraege: readonly Eintrag[],
  neue: readonly Eintrag[],
): Promise<{ neue: readonly Eintrag[]; notizen: readonly Schreibeintrag[] }> {
  const notizen = neue
    .filter(({ vereint }) => vereint)
    .map((eintrag) => ({ id: VEREINT + eintrag.id, aus: grundlage(eintraege, eintrag) }));
  const gelesen = await speicher.woEines(
    'einstellungen',
    'id',
    notizen.map(({ id }) => id),
  );
  const gemachte = notizen.filter(({ id, aus }) =>
    gelesen.some((n) => n.id === id && n['aus'] === aus),
  );
  return {
    neue: neue.flatMap((neuer) => {
      const alter = eintraege.find(({ id }) => id === neuer.id);
      if (!alter || !gemachte.some(({ id }) => id === VEREINT + neuer.id)) return [neuer];
      return neuer.nr === alter.nr ? [] : [{ ...alter, nr: neuer.nr }];
    }),
    notizen: notizen.map((notiz) => schreibeintrag('einstellungen', notiz)),
  };
}
