/*
 * Builds the section that ties a vehicle to those above and below it. The chain upwards becomes
 * one sentence in gehoertZu, the vehicles below become a list through dazugehoeriges. Either part
 * can be missing: h is then handed null or false in its place.
 */
import { h } from '../../kern/seiten/h.ts';
import type { Dazugehoeriges, Fahrzeugbezug, Zuordnung } from '../regeln/zuordnung.ts';
import { fahrzeugAdresse } from './krumen.ts';

/** What a vehicle belongs to and what belongs to it; nothing for a vehicle on its own. */
export function zusammengehoerigBlock(zuordnung: Zuordnung | null): HTMLElement | null {
  // Past this line zuordnung is not null, since either test can only succeed on an existing one.
  if (!zuordnung?.hauptfahrzeug && !zuordnung?.alle.length) return null;
  const { kette, alle } = zuordnung;
  return h(
    'section',
    { class: 'block', 'aria-labelledby': 'zusammengehoerig' },
    h('h2', { id: 'zusammengehoerig', text: 'Zusammengehörige Fahrzeuge' }),
    gehoertZu(kette),
    alle.length > 0 && [
      h('h3', { text: 'Dazugehörige Fahrzeuge' }),
      h('ul', { class: 'eintraege verwandte' }, alle.map(dazugehoeriges)),
    ],
  );
}

/**
 * Only the first of the chain is a link. A, B, C reads "Gehört zu: A – und das gehört wiederum zu
 * B › C".
 */
function gehoertZu([haupt, ...weitere]: readonly Fahrzeugbezug[]): HTMLElement | null {
  if (!haupt) return null;
  return h(
    'p',
    { class: 'gehoert-zu' },
    'Gehört zu: ',
    h('a', { href: fahrzeugAdresse(haupt.id), text: haupt.name }),
    haupt.artName && ` (${haupt.artName})`,
    weitere.length > 0 &&
      ` – und das gehört wiederum zu ${weitere.map(({ name }) => name).join(' › ')}`,
  );
}

function dazugehoeriges(fahrzeug: Dazugehoeriges): HTMLElement {
  const { name, artName, tiefe, ueber } = fahrzeug;
  // The comma stands only between two details; at depth 1 the second one is false and drops out.
  const angaben = [artName, tiefe > 1 && `gehört zu ${ueber}`].filter(Boolean).join(', ');
  return h(
    'li',
    { style: `--stufe: ${tiefe - 1}` },
    h(
      'a',
      { class: 'eintrag', href: fahrzeugAdresse(fahrzeug.id) },
      h('strong', { text: name }),
      ' ',
      angaben && h('span', { text: angaben }),
    ),
  );
}
