const TAG_MS = 86_400_000;

/** Whole days from one calendar date to another; nothing when either is unreadable. */
export function tageZwischen(a: unknown, b: unknown): number | null {
  const von = mitternacht(a);
  const bis = mitternacht(b);
  return von === null || bis === null ? null : Math.round((bis - von) / TAG_MS);
}

/** In universal time, so that summer time never shifts a day. */
function mitternacht(datum: unknown): number | null {
  const teile = /^(\d{4})-(\d{2})-(\d{2})$/.exec(typeof datum === 'string' ? datum : '');
  return teile ? Date.UTC(Number(teile[1]), Number(teile[2]) - 1, Number(teile[3])) : null;
}
