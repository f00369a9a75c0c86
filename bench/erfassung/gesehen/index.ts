// Papers that the readers were made better with, in the sets that they were drawn in.
import type { Papier } from '../papier.ts';
import { SATZ1 } from './satz1/index.ts';
import { SATZ2 } from './satz2/index.ts';
import { SATZ3 } from './satz3/index.ts';
import { SATZ4 } from './satz4/index.ts';
import { SATZ5 } from './satz5/index.ts';

export const GESEHEN: readonly Papier[] = [...SATZ1, ...SATZ2, ...SATZ3, ...SATZ4, ...SATZ5];
