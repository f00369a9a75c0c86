import { absatz, knopfreihe, warnkarte } from './bloecke.ts';
import { h, type Kind } from './h.ts';

/**
 * What a correction has left behind. Only the user knows whether it belongs to the mistake: it is
 * named one by one, with the button that takes it along.
 */
export function nachfrage(
  frage: string,
  uebriges: readonly Kind[],
  ...knoepfe: Kind[]
): HTMLElement | false {
  return (
    uebriges.length > 0 &&
    warnkarte(
      'warnung',
      null,
      absatz(frage),
      h(
        'ul',
        null,
        uebriges.map((eines) => h('li', null, eines)),
      ),
      knopfreihe(knoepfe),
    )
  );
}
