import { lesen } from './lesen.ts';

/** A watch is what its device does, so nobody is ever asked which of two copies he wants back. */
export function istWachdokument(tabelle: string, id: string): boolean {
  return tabelle === 'einstellungen' && id.startsWith('wache-');
}

/**
 * Whether this device keeps its copy although the service has another one. An end holds for the watch
 * that it has ended, whoever goes on saving that one, and for no other: neither for the next, nor for
 * one that was begun here meanwhile.
 */
export function eigeneGilt(hier: unknown, dort: unknown, hierGeaendert: boolean): boolean {
  const [eigene, andere] = [lesen(hier), lesen(dort)];
  if (!eigene || !andere) return eigene !== null;
  if (eigene.seit === andere.seit) return !eigene.an && andere.an;
  if (!eigene.an) return false;
  return !andere.an || (hierGeaendert && eigene.waechter === andere.waechter);
}
