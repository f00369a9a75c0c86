/** The watch that this device keeps. It belongs to the application and not to a page. */
import { aktIdVon, type Bewacht } from '../../regeln/wache/index.ts';

/** What the pages tell of the run; each line stands in every element of its class. */
const TEXTE = {
  senden: '',
  lage: '',
  leben: '',
  strom: '',
  waechter: '',
  schlaf: '',
  abgleich: '',
  ton: '',
};

export type Textzeile = keyof typeof TEXTE;

export const wache: {
  dok: Bewacht | null;
  geraetId: string | null;
  /** The shell's own service watches, and this run only shows what it tells. */
  nativ: boolean;
  readonly texte: Record<Textzeile, string>;
} = { dok: null, geraetId: null, nativ: false, texte: { ...TEXTE } };

export function wacheAktId(): string | null {
  return wache.dok && aktIdVon(wache.dok.id);
}

export function wacheNutzbar(): boolean {
  return wache.dok?.an === true;
}

/** Whether a late answer still belongs to the watch that it was asked for. */
export function nochDieselbe(seit: number): boolean {
  return wacheNutzbar() && wache.dok?.seit === seit;
}

/** Whether it is that long ago. A clock that was set back must not silence a watch. */
export function istHer(seitMs: number, dauerMs: number): boolean {
  return Math.abs(Date.now() - seitMs) >= dauerMs;
}

export function wacheTextZeigen(zeile: Textzeile, text: string): void {
  wache.texte[zeile] = text;
  for (const element of document.querySelectorAll(`.wache-${zeile}`)) element.textContent = text;
}
