/** What the planning service answers, read without trusting it. */
import { alsListe, alsText, gekuerzt, istTafel } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import type { Planort } from './ort.ts';
import { MAX_ROUTENNAME } from './route.ts';
import { nurPosition, type Planwarnung, type Position, type Wegpunkt } from './routen/index.ts';

/**
 * Length and duration are null where the service gave no readable number; the points alone decide
 * whether there is an answer at all.
 */
export interface Planantwort {
  /** At least two; the first and the last carry the names of start and goal. */
  readonly punkte: readonly Wegpunkt[];
  readonly laengeKm: number | null;
  readonly dauerMin: number | null;
  readonly warnungen: readonly Planwarnung[];
}

const MAX_WARNUNGEN = 30;

export function planantwortAus(
  route: unknown,
  start: Planort | null,
  ziel: Planort | null,
): Planantwort | null {
  if (!istTafel(route)) return null;
  // Unreadable points are gone before the ends are taken, so start and goal get the first and last
  // usable position. With a single point innere is empty, pop gives undefined and the answer is
  // null.
  const [erster, ...innere] = positionen(route['punkte']);
  const letzter = innere.pop();
  if (!erster || !letzter) return null;
  return {
    punkte: [
      { ...erster, name: start?.name ?? '' },
      ...innere,
      { ...letzter, name: ziel?.name ?? '' },
    ],
    laengeKm: zahlOderNull(route['laengeKm']),
    dauerMin: zahlOderNull(route['dauerMin']),
    warnungen: planWarnungen(route['warnungen']),
  };
}

/**
 * Also reads the warnings stored with a route, so both come out in the same form. Entries that are
 * no objects are dropped before the limit is applied and use up none of it. An unknown stufe
 * counts as 'hinweis'.
 */
export function planWarnungen(liste: unknown): Planwarnung[] {
  return alsListe(liste)
    .filter(istTafel)
    .slice(0, MAX_WARNUNGEN)
    .map(({ code, stufe, titel, grund, ort }) => ({
      code: gekuerzt(alsText(code), 60),
      stufe: stufe === 'kritisch' ? 'kritisch' : 'hinweis',
      titel: gekuerzt(alsText(titel), 160),
      grund: gekuerzt(alsText(grund), 200),
      ort: nurPosition(ort),
    }));
}

/** Such as „Bozen – Verona“. */
export function planname(
  start?: string | null,
  ziel?: string | null,
  datum?: string | null,
): string {
  // Without a start, the goal Verona gives „Start – Verona“.
  return gekuerzt(
    `${start || 'Start'} – ${ziel || 'Ziel'}${datum ? ` ${datum}` : ''}`,
    MAX_ROUTENNAME,
  );
}

function positionen(liste: unknown): Position[] {
  return alsListe(liste).flatMap((punkt) => nurPosition(punkt) ?? []);
}
