import { tageImMonat, zweistellig } from '../../../kern/regeln/zeit.ts';

const TAG_MS = 86_400_000;

/** The date so many months later; a day that this month lacks becomes its last one. */
export function addMonate(datum: unknown, n: number): string | null {
  const von = zerlegt(datum);
  if (!von || !Number.isInteger(n)) return null;
  const monate = von.jahr * 12 + von.monat - 1 + n;
  const jahr = Math.floor(monate / 12);
  const monat = monate - jahr * 12 + 1;
  const tag = Math.min(von.tag, tageImMonat(jahr, monat));
  return `${String(jahr).padStart(4, '0')}-${zweistellig(monat)}-${zweistellig(tag)}`;
}

/** Whole days from one calendar date to another; nothing when either is unreadable. */
export function tageZwischen(a: unknown, b: unknown): number | null {
  const von = mitternacht(a);
  const bis = mitternacht(b);
  return von === null || bis === null ? null : Math.round((bis - von) / TAG_MS);
}

/** In universal time, so that summer time never shifts a day. */
function mitternacht(datum: unknown): number | null {
  const teile = zerlegt(datum);
  return teile && Date.UTC(teile.jahr, teile.monat - 1, teile.tag);
}

function zerlegt(datum: unknown): { jahr: number; monat: number; tag: number } | null {
  const teile = /^(\d{4})-(\d{2})-(\d{2})$/.exec(typeof datum === 'string' ? datum : '');
  return teile && { jahr: Number(teile[1]), monat: Number(teile[2]), tag: Number(teile[3]) };
}
