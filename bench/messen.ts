import type { TestContext } from 'vitest';

export interface Messzeile {
  readonly was: string;
  readonly ms: number;
  readonly laeufe: number;
  readonly bemerkung?: string;
  /** The same work with one year of data. */
  readonly einJahr?: number;
  /** The first time after a start. */
  readonly zuerst?: number;
  readonly grenze?: Grenze;
}

export interface Grenze {
  readonly ms: number;
  /** It must not grow with the years either. */
  readonly gleichbleibend?: boolean;
}

export const GRENZEN = {
  einDing: { ms: 100, gleichbleibend: true },
  alleJahre: { ms: 300 },
  karte: { ms: 300 },
  tipp: { ms: 100, gleichbleibend: true },
  fix: { ms: 2 },
  alarm: { ms: 300, gleichbleibend: true },
  suchsekunde: { ms: 16 },
  langsamerTipp: { ms: 400 },
  start: { ms: 200 },
  startInsCockpit: { ms: 500 },
  datei: { ms: 1000 },
  vorschau: { ms: 100 },
} satisfies Record<string, Grenze>;

const ZUERST_MS = 500;
const WACHSTUM = 1.3;
/** Below this, nobody feels growth. */
const UNMERKLICH_MS = 30;

type Kontext = Pick<TestContext, 'task'>;

declare module 'vitest' {
  interface TaskMeta {
    messzeilen?: Messzeile[];
  }
}

/** Runs `arbeit` once to warm up and `laeufe` times by the clock; the median becomes a row of the table. */
export async function messe(
  kontext: Kontext,
  was: string,
  laeufe: number,
  arbeit: () => unknown,
  bemerkung = '',
  grenze?: Grenze,
): Promise<number> {
  const zeiten: number[] = [];
  await arbeit();
  for (let i = 0; i < laeufe; i++) zeiten.push(await dauer(arbeit));
  const ms = median(zeiten);
  zeileMelden(kontext, { was, ms, laeufe, bemerkung, ...(grenze && { grenze }) });
  return ms;
}

/** The same work with one year and with ten, in turns, so that a busy moment of the machine hits both. */
export async function messeVergleich<G>(
  kontext: Kontext,
  zeile: Omit<Messzeile, 'ms' | 'einJahr'>,
  [wenig, viel]: readonly [G, G],
  arbeit: (geraet: G) => unknown,
): Promise<void> {
  const zeiten: [wenig: number[], viel: number[]] = [[], []];
  await arbeit(wenig);
  await arbeit(viel);
  for (let i = 0; i < zeile.laeufe; i++) {
    zeiten[0].push(await dauer(() => arbeit(wenig)));
    zeiten[1].push(await dauer(() => arbeit(viel)));
  }
  zeileMelden(kontext, { ...zeile, einJahr: median(zeiten[0]), ms: median(zeiten[1]) });
}

export function zeileMelden({ task }: Kontext, zeile: Messzeile): void {
  task.meta.messzeilen = [...(task.meta.messzeilen ?? []), zeile];
}

/** The limits that a row misses. */
export function verfehlt({ ms, einJahr = ms, zuerst = 0, grenze }: Messzeile): string[] {
  const waechst = grenze?.gleichbleibend && ms >= UNMERKLICH_MS && ms > WACHSTUM * einJahr;
  return [
    grenze && ms > grenze.ms && `${grenze.ms} ms`,
    waechst && `${WACHSTUM} × one year`,
    zuerst > ZUERST_MS && `${ZUERST_MS} ms the first time`,
  ].filter((text) => typeof text === 'string');
}

export function median(werte: readonly number[]): number {
  const sortiert = [...werte].sort((a, b) => a - b);
  return sortiert[Math.floor(sortiert.length / 2)] ?? Number.NaN;
}

/** Work that runs in a page measures itself there and returns its milliseconds. */
async function dauer(arbeit: () => unknown): Promise<number> {
  const beginn = performance.now();
  const selbstGemessen = await arbeit();
  return typeof selbstGemessen === 'number' ? selbstGemessen : performance.now() - beginn;
}
