import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Gebietstand } from '../saetze.ts';
import { aufgegangenIn } from './doppelte.ts';
import type { Ebene } from './ebenen.ts';
import { gliedVon } from './ketten.ts';

/**
 * The areas of the given levels and the own ones, each followed by those below it. One whose parent
 * is not shown is a root. One that another area stands for is not shown.
 */
export function baum<G extends Gebietstand>(
  liste: readonly G[],
  ebenen: readonly Ebene[],
): { gebiet: G; tiefe: number }[] {
  const gezeigte = eigenstaendige(liste).filter((gebiet) => {
    const { ebene } = gliedVon(gebiet);
    return ebene === null || ebenen.includes(ebene);
  });
  const ids = new Set<unknown>(gezeigte.map(({ objekt }) => objekt.id));
  const darunter = gruppiere(gezeigte, ({ aktuell: { werte } }) =>
    ids.has(werte['elternId']) ? werte['elternId'] : null,
  );
  const zweig = (elternId: string | null, tiefe: number): { gebiet: G; tiefe: number }[] =>
    (darunter.get(elternId) ?? []).flatMap((gebiet) => [
      { gebiet, tiefe },
      ...zweig(gebiet.objekt.id, tiefe + 1),
    ]);
  return zweig(null, 0);
}

/** Without those that another area stands for. */
export function eigenstaendige<G extends Gebietstand>(liste: readonly G[]): G[] {
  return liste.filter((gebiet) => !(istAusgeblendet(gebiet) && aufgegangenIn(liste, gebiet)));
}
