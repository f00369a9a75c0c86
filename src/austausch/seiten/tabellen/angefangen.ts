/** A file waits with all that is chosen for it, wherever its user goes before he takes it over. */
import type { Tuer } from '../../../kern/seiten/zustand.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Importwahl } from '../../regeln/import/wahl.ts';

let angefangen: { tuer: Tuer; datenraumId: string | null; wahl: Importwahl } | null = null;

export function wahlMerken(wahl: Importwahl | null): void {
  const tuer = daten();
  angefangen = wahl && { tuer, datenraumId: tuer.datenraumId, wahl };
}

/** Nothing of it is left once the data of this device has been cleared or replaced. */
export function angefangeneWahl(): Importwahl | null {
  const tuer = daten();
  const gilt = angefangen?.tuer === tuer && angefangen.datenraumId === tuer.datenraumId;
  return gilt ? (angefangen?.wahl ?? null) : null;
}
