import type { TestContext } from 'vitest';

export type Messzeile = { was: string; ms: number; laeufe: number; bemerkung: string };

declare module 'vitest' {
  interface TaskMeta {
    messzeilen?: Messzeile[];
  }
}

/** Runs `arbeit` once to warm up and `laeufe` times by the clock; the median becomes a row of the table. */
export async function messe(
  kontext: Pick<TestContext, 'task'>,
  was: string,
  laeufe: number,
  arbeit: () => unknown,
  bemerkung = '',
): Promise<number> {
  const zeiten: number[] = [];
  await arbeit();
  for (let i = 0; i < laeufe; i++) zeiten.push(await dauer(arbeit));
  const ms = median(zeiten);
  zeileMelden(kontext, { was, ms, laeufe, bemerkung });
  return ms;
}

/**
 * The same work over little and over much data, in turns, so that a busy moment of the machine hits
 * both. The row shows the second and how the two compare.
 */
export async function messeVergleich(
  kontext: Pick<TestContext, 'task'>,
  was: string,
  laeufe: number,
  wenig: () => unknown,
  viel: () => unknown,
): Promise<void> {
  const zeiten: [wenig: number[], viel: number[]] = [[], []];
  await wenig();
  await viel();
  for (let i = 0; i < laeufe; i++) {
    zeiten[0].push(await dauer(wenig));
    zeiten[1].push(await dauer(viel));
  }
  const [vorher, ms] = [median(zeiten[0]), median(zeiten[1])];
  const bemerkung = `${(ms / vorher).toFixed(2)} × one year (${vorher.toFixed(1)} ms)`;
  zeileMelden(kontext, { was, ms, laeufe, bemerkung });
}

/** Work that runs in a page measures itself there and returns its milliseconds. */
async function dauer(arbeit: () => unknown): Promise<number> {
  const beginn = performance.now();
  const selbstGemessen = await arbeit();
  return typeof selbstGemessen === 'number' ? selbstGemessen : performance.now() - beginn;
}

export function zeileMelden({ task }: Pick<TestContext, 'task'>, zeile: Messzeile): void {
  task.meta.messzeilen = [...(task.meta.messzeilen ?? []), zeile];
}

export function median(werte: readonly number[]): number {
  const sortiert = [...werte].sort((a, b) => a - b);
  return sortiert[Math.floor(sortiert.length / 2)] ?? Number.NaN;
}
