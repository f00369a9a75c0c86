import { praefixVon } from '../../regeln/kennung.ts';
import { eingefroren } from '../../regeln/klon.ts';
import { gruppiere } from '../../regeln/listen.ts';
import type { Satz } from '../../regeln/saetze.ts';
import { vergleicheTexte } from '../../regeln/sortierung.ts';
import {
  nachName,
  neuesteStaende,
  type Objekttyp,
  type Stand,
  type VerlaufEintrag,
} from '../../regeln/verlauf.ts';
import type { Speicher } from './speicher.ts';

/** Reading the history of one object by itself takes as long as reading so many entries in a row. */
const EINTRAEGE_JE_EINZELLESUNG = 6;
/** For fewer objects, asking which way is the cheaper costs more than it saves. */
const IMMER_EINZELN = 20;

/** The current states of the objects, together with states read before, by name and frozen. */
export async function staendeLesen(
  speicher: Speicher,
  objekte: readonly Satz[],
  typ: Objekttyp,
  bisherige: readonly Stand<Satz>[] = [],
): Promise<readonly Stand<Satz>[]> {
  const ids = objekte.map(({ id }) => id);
  const neue = neuesteStaende(objekte, await eintraegeLesen(speicher, ids), typ).map(
    ({ objekt, aktuell }) => eingefroren({ objekt, aktuell }),
  );
  return Object.freeze(
    [...bisherige, ...neue].sort(
      (a, b) => nachName(a, b) || vergleicheTexte(a.objekt.id, b.objekt.id),
    ),
  );
}

/** The histories of these objects, and maybe of more of their kind; never the whole store. */
export async function eintraegeLesen(
  speicher: Speicher,
  ids: readonly string[],
): Promise<VerlaufEintrag[]> {
  const gelesen = [...gruppiere(new Set(ids), praefixVon)].map(([praefix, gruppe]) =>
    einerArtLesen(speicher, praefix, gruppe),
  );
  return (await Promise.all(gelesen)).flat();
}

/**
 * Identifiers begin with the prefix of their kind, so one range of keys holds the whole history of
 * a kind. That is the cheaper read when most of the kind is asked for, and it gives the others too.
 */
async function einerArtLesen(
  speicher: Speicher,
  praefix: string | null,
  ids: readonly string[],
): Promise<VerlaufEintrag[]> {
  const hoechstens = ids.length * EINTRAEGE_JE_EINZELLESUNG;
  const einzeln =
    !praefix ||
    ids.length < IMMER_EINZELN ||
    (await speicher.mehrAls(hoechstens, 'verlaeufe', 'objektId', praefix));
  return einzeln
    ? speicher.woEines('verlaeufe', 'objektId', ids)
    : speicher.woBeginnt('verlaeufe', 'objektId', praefix);
}
