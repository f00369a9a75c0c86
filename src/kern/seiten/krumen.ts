import type { Krume } from './rahmen.ts';

export const HAUPTMENUE: Krume = ['Hauptmenü', '#/auswahl'];

/** The start of the trail of every page that is reached from the master data. */
export const KR_STAMM: readonly Krume[] = [HAUPTMENUE, ['Stammdaten', '#/stammdaten']];

/** The start of the trail of every page that is reached from the functions. */
export const KR_FUNKTIONEN: readonly Krume[] = [HAUPTMENUE, ['Funktionen', '#/funktionen']];
