import { eingefroren } from '../../regeln/klon.ts';
import type { Satz } from '../../regeln/saetze.ts';
import { vergleicheTexte } from '../../regeln/sortierung.ts';
import {
  nachName,
  neuesteStaende,
  type Objekttyp,
  type Stand,
  tabelleVon,
} from '../../regeln/verlauf.ts';
import { Abbild, type Ablage } from './abbild.ts';
import type { Speicher } from './speicher.ts';
import { vieleLesen } from './viele.ts';

type Liste = readonly Stand<Satz>[];

/** Fewer objects are read quickly enough from their own records. */
const ABSCHRIFT_AB = 200;

/** The current states of one kind, by name. */
export function staendeAbbild(
  speicher: Speicher,
  typ: Objekttyp,
  ablage: Ablage,
): Abbild<Stand<Satz>> {
  return new Abbild(speicher, ablage, {
    tabelle: tabelleVon(typ),
    thema: typ,
    name: typ,
    abschriftAb: ABSCHRIFT_AB,
    idVon: ({ objekt }) => objekt.id,
    machen: (objekte, uebrige) => staendeLesen(speicher, objekte, typ, uebrige),
  });
}

/** The current states of the objects, together with states read before, by name and frozen. */
export async function staendeLesen(
  speicher: Speicher,
  objekte: readonly Satz[],
  typ: Objekttyp,
  bisherige: Liste = [],
): Promise<Liste> {
  const ids = objekte.map(({ id }) => id);
  const neue = neuesteStaende(
    objekte,
    await vieleLesen(speicher, 'verlaeufe', 'objektId', ids),
    typ,
  ).map(({ objekt, aktuell }) => eingefroren({ objekt, aktuell }));
  return Object.freeze(
    [...bisherige, ...neue].sort(
      (a, b) => nachName(a, b) || vergleicheTexte(a.objekt.id, b.objekt.id),
    ),
  );
}
