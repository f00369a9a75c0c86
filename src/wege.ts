import { austauschWege } from './austausch/wege.ts';
import { fahrzeugWege } from './fahrzeuge/wege.ts';
import type { Weg } from './kern/seiten/wegweiser.ts';
import { kernWege } from './kern/wege.ts';

/** Every page of the application by its address. Each subsystem keeps its own list. */
export const wege: readonly Weg[] = [...kernWege, ...fahrzeugWege, ...austauschWege];
