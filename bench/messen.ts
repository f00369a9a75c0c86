import type { TestContext } from 'vitest';

export type Messzeile = { was: string; ms: number; laeufe: number; bemerkung: string };

declare module 'vitest' {
  interface TaskMeta {
    messzeilen?: Messzeile[];
  }
}

/** Runs `arbeit` once to warm up and `laeufe` times by the clock; the median becomes a row of the table. */
export async function messe(
  { task }: Pick<TestContext, 'task'>,
  was: string,
  laeufe: number,
  arbeit: () => unknown,
  bemerkung = '',
): Promise<number> {
  await arbeit();
  const zeiten: number[] = [];
  for (let i = 0; i < laeufe; i++) {
    const beginn = performance.now();
    await arbeit();
    zeiten.push(performance.now() - beginn);
  }
  const ms = median(zeiten);
  zeileMelden({ task }, { was, ms, laeufe, bemerkung });
  return ms;
}

export function zeileMelden({ task }: Pick<TestContext, 'task'>, zeile: Messzeile): void {
  task.meta.messzeilen = [...(task.meta.messzeilen ?? []), zeile];
}

export function median(werte: readonly number[]): number {
  const sortiert = [...werte].sort((a, b) => a - b);
  return sortiert[Math.floor(sortiert.length / 2)] ?? Number.NaN;
}
