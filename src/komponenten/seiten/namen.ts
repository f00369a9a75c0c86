import { zeitpunkt } from '../../kern/regeln/hilfen/index.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import * as Tanken from '../regeln/tanken/index.ts';
import type { Glied } from '../regeln/versorgung/index.ts';
import { komponentenAdresse } from './krumen.ts';

export function namensverweis({ id, name }: Glied): HTMLElement {
  return h('a', { class: 'komponentenname', href: komponentenAdresse(id), text: name });
}

/** The names as links in one sentence, each with what `zusatz` says of it in brackets. */
export function namensfolge<G extends Glied>(
  glieder: readonly G[],
  zusatz: (glied: G) => string | null | false = () => null,
): Kind[] {
  return glieder.map((glied, i) => {
    const text = zusatz(glied);
    return [i > 0 && ', ', namensverweis(glied), text && ` (${text})`];
  });
}

export function inhaltText(stoff: string | null, inhalt: string | null): string {
  return [stoff, inhalt && `Tankinhalt ${inhalt}`].filter(Boolean).join(', ');
}

/** With its time as all pages write one. */
export function fuellstandText(tank: Parameters<typeof Tanken.tankZeile>[0]): string {
  return Tanken.tankZeile({ ...tank, fuellstandZeit: zeitpunkt(tank.fuellstandZeit) });
}
