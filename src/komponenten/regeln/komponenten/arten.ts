import type { Werte } from '../../../kern/regeln/werte.ts';
import type { Platz } from '../komponente.ts';

export interface Komponentenart {
  readonly id: string;
  readonly name: string;
}

/** Only main components have a kind. Every kind is there for every vehicle. */
const ARTEN: readonly Komponentenart[] = [
  { id: 'motor', name: 'Motor' },
  { id: 'getriebe', name: 'Getriebe' },
  { id: 'tank', name: 'Tank' },
  { id: 'heizung', name: 'Heizung' },
  { id: 'klima', name: 'Klima' },
  { id: 'strom', name: 'Stromversorgung' },
  { id: 'wasser', name: 'Wasserversorgung' },
  { id: 'segel', name: 'Segel' },
  { id: 'mast', name: 'Mast/Rigg' },
  { id: 'sonstiges', name: 'Sonstiges' },
];

export function arten(): Komponentenart[] {
  return [...ARTEN];
}

export function art(id: unknown): Komponentenart | null {
  return ARTEN[artIndex(id)] ?? null;
}

/** The place of a kind in the order of display; what is no kind comes after all of them. */
export function artIndex(id: unknown): number {
  const index = ARTEN.findIndex((eintrag) => eintrag.id === id);
  return index < 0 ? ARTEN.length : index;
}

export function istMotor(komponente: Platz | null | undefined): boolean {
  return komponente?.art === 'motor' && !komponente.parentId;
}

export function istTank(komponente: Platz | null | undefined): boolean {
  return komponente?.art === 'tank' && !komponente.parentId;
}

export function istVerbraucher(werte: Werte | null | undefined): boolean {
  return werte?.['verbraucher'] === 'ja';
}

/** Whether it has a switch, runs and operating hours. */
export function kannLaufen(
  komponente: Platz | null | undefined,
  werte: Werte | null | undefined,
): boolean {
  return istMotor(komponente) || istVerbraucher(werte);
}
