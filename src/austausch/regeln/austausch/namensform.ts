/** A name for comparing: only the letters a to z and digits, and nothing that stands in parentheses. */
export function norm(name: unknown): string {
  return normMitKlammer(String(name ?? '').replace(/\([^)]*\)/g, ' '));
}

/** The same with what stands in parentheses, so that „Länge (m)“ is „Länge m“. */
export function normMitKlammer(name: unknown): string {
  return String(name ?? '')
    .toLowerCase()
    .replace(/[äöüß]/g, (zeichen) => UMSCHRIFT[zeichen] ?? '')
    .replace(/[^a-z0-9]/g, '');
}

const UMSCHRIFT: Readonly<Record<string, string>> = { ä: 'ae', ö: 'oe', ü: 'ue', ß: 'ss' };
