import type { Weg } from './kern/seiten/wegweiser.ts';
import { kernWege } from './kern/wege.ts';

/** Every page of the application by its address. Each subsystem keeps its own list. */
export const wege: readonly Weg[] = [...kernWege];
