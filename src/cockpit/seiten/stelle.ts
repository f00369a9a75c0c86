import { beimVerlassen } from '../../kern/seiten/ablauf/zyklus.ts';
import { wurzel } from '../../kern/seiten/zustand.ts';

const ROLLBARE = '.cockpit-info, .cockpit-stand, .cockpit-zeilen, .cockpit-mehr, .cockpit-karten';

interface Weg {
  /** Which part of the cockpit has the keyboard, or -1. */
  readonly teil: number;
  /** The names of its buttons up to the one pressed, this one first. */
  readonly namen: readonly string[];
}

/** Noted when a button leads to a form: its entry ends in the cockpit too. */
let beimGehen: Weg = { teil: -1, namen: [] };

/**
 * Every action builds the cockpit anew. Notes where the old one was scrolled to and which button had
 * the keyboard, and gives the way to put the new one there.
 */
export function stelleMerken(): () => void {
  const hoehen = alle(ROLLBARE).map(({ scrollTop }) => scrollTop);
  const weg = alle('.cockpit').length > 0 ? wegZurTaste() : beimGehen;
  return () => {
    for (const [i, element] of alle(ROLLBARE).entries()) {
      if (hoehen[i]) element.scrollTop = hoehen[i];
    }
    taste(weg)?.focus({ preventScroll: true });
    beimVerlassen(() => {
      beimGehen = wegZurTaste();
    });
  };
}

function wegZurTaste(): Weg {
  const teil = teile().findIndex((tasten) => tasten.some(hatTastatur));
  const tasten = teile()[teil] ?? [];
  return {
    teil,
    namen: tasten
      .slice(0, tasten.findIndex(hatTastatur) + 1)
      .map(name)
      .reverse(),
  };
}

/** The same button, or what stands in its place: the next one that can be pressed. */
function taste({ teil, namen }: Weg): HTMLElement | undefined {
  if (teil < 0) return undefined;
  const tasten = teile()[teil] ?? [];
  const jetzige = tasten.map(name);
  const geblieben = namen.findIndex((einer) => jetzige.includes(einer));
  const stelle = jetzige.indexOf(namen[geblieben] ?? '') + (geblieben === 0 ? 0 : 1);
  return [
    ...tasten.slice(stelle),
    ...tasten.slice(0, stelle).reverse(),
    ...teile()
      .slice(teil + 1)
      .flat(),
  ].find((eine) => !eine.matches(':disabled'));
}

/** The buttons in reach, by the parts of the cockpit. */
function teile(): HTMLElement[][] {
  return alle('.cockpit > *').map((teil) => [
    ...teil.querySelectorAll<HTMLElement>(':is(button, a):not([inert] *)'),
  ]);
}

function hatTastatur(eine: Element): boolean {
  return eine.matches(':focus-visible');
}

function name({ firstChild }: Node): string {
  return firstChild?.textContent ?? '';
}

function alle(selektor: string): HTMLElement[] {
  return [...wurzel().querySelectorAll<HTMLElement>(selektor)];
}
