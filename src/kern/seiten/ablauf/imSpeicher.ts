import { teileVon } from '../wegweiser.ts';

type Halter = { readonly haeltEtwas: () => boolean; readonly seite: string };

const halter: Halter[] = [];
let ohneFrage = false;

/**
 * Tells of what outlives its page but not a reload, such as a photo that is being read. On the pages
 * below `seite` the browser asks before it is lost. Elsewhere it doesn't: it would ask before a call
 * for help too.
 */
export function imSpeicherHalten(haeltEtwas: () => boolean, seite: string): void {
  if (!halter.length) addEventListener('beforeunload', fragen);
  halter.push({ haeltEtwas, seite });
}

export function haeltImSpeicher(): boolean {
  return halter.some(({ haeltEtwas }) => haeltEtwas());
}

/** Reloads even what holds something: its data is gone, or its user has been asked. */
export function unbedingtNeuLaden(): void {
  ohneFrage = true;
  location.reload();
}

function fragen(ereignis: BeforeUnloadEvent): void {
  const [hier] = teileVon(location.hash);
  const verloren = halter.some(({ haeltEtwas, seite }) => seite === hier && haeltEtwas());
  if (verloren && !ohneFrage) ereignis.preventDefault();
}
