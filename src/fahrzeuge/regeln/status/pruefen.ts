/*
 * Decides whether an event's rule allows it in the status in effect, and otherwise words a hint
 * from the rules of the events on offer. The hint names single events that lead straight to a
 * suitable status; only if there are none does it search for the shortest chain of events.
 */
import type { Stand } from './rechnen.ts';
import type { Statusregel } from './regeln.ts';

export interface BenannteRegel {
  readonly name: string;
  readonly regel: Statusregel | null;
}

export type Statuspruefung =
  | { readonly erlaubt: true }
  | {
      readonly erlaubt: false;
      readonly statusName: string;
      /** What has to happen first, such as "erst Ankunft". */
      readonly grund: string;
    };

/** Whether an event with this rule is possible now; if not, which events would lead there. */
export function pruefen(
  regel: Statusregel | null,
  stand: Stand,
  alleRegeln: readonly BenannteRegel[],
): Statuspruefung {
  const { wirksam } = stand;
  // No rule or no status in effect means that nothing can block the event.
  if (!regel || wirksam === null || regel.gilt.includes(wirksam)) return { erlaubt: true };
  return {
    erlaubt: false,
    statusName: stand.name,
    grund: hinweis(wirksam, regel.gilt, alleRegeln),
  };
}

interface Schritt {
  readonly name: string;
  readonly gilt: readonly string[];
  readonly danach: string;
}

function hinweis(
  von: string,
  ziele: readonly string[],
  alleRegeln: readonly BenannteRegel[],
): string {
  const schritte = alleRegeln.flatMap(({ name, regel }) => (regel ? [{ name, ...regel }] : []));
  const einzelne = schritte.filter(
    ({ gilt, danach }) => gilt.includes(von) && ziele.includes(danach),
  );
  // Names are joined once each, as several kinds may share one.
  if (einzelne.length > 0) {
    return `erst ${[...new Set(einzelne.map(({ name }) => name))].join(' oder ')}`;
  }
  const weg = kuerzesterWeg(von, ziele, schritte);
  return weg ? `erst ${weg.join(', dann ')}` : 'jetzt nicht möglich';
}

/** The names of the events that lead from one status to the nearest of the others. */
function kuerzesterWeg(
  von: string,
  ziele: readonly string[],
  schritte: readonly Schritt[],
): string[] | null {
  // Breadth-first search: each round holds the statuses one event further away, so the first
  // target met is the nearest.
  const besucht = new Set([von]);
  let rand: { readonly status: string; readonly weg: string[] }[] = [{ status: von, weg: [] }];
  while (rand.length > 0) {
    const naechster: typeof rand = [];
    for (const { status, weg } of rand) {
      for (const { name, danach } of schritte.filter(({ gilt }) => gilt.includes(status))) {
        if (ziele.includes(danach)) return [...weg, name];
        if (besucht.has(danach)) continue;
        // Marking a status as soon as it is queued ends loops such as "in-fahrt" to "vor-anker"
        // and back.
        besucht.add(danach);
        naechster.push({ status: danach, weg: [...weg, name] });
      }
    }
    rand = naechster;
  }
  return null;
}
