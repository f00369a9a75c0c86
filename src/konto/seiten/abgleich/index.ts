import type { Kind } from '../../../kern/seiten/h.ts';
import { abgleichBlock } from './abgleich.ts';
import { konfliktBlock } from './konflikte.ts';
import { leerenBlock } from './leeren.ts';
import { sicherungBlock } from './sicherung.ts';

/** What the account page shows of the synchronisation once the device is signed in. */
export function kontoAbgleichTeile(email: string): Kind[] {
  return [abgleichBlock(), konfliktBlock(), sicherungBlock(), leerenBlock(email)];
}
