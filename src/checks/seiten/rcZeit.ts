import * as Hilfen from '../../kern/regeln/hilfen/index.ts';

/** An instant as the pages of checks, account and lending show it: 03.11.2026, 13:30 Uhr. */
export function rcZeit(instant: string | null | undefined): string {
  const zeitpunkt = Hilfen.zeitpunkt(instant);
  return zeitpunkt && `${zeitpunkt} Uhr`;
}
