import { SATZ2 } from '../gesehen/satz2/index.ts';
import type { Papier } from '../papier.ts';

/** Seen by now, until others are drawn. */
export const UNGESEHEN: readonly Papier[] = SATZ2;
