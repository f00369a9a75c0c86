const UMSCHRIFT: Readonly<Record<string, string>> = {
  ä: 'ae',
  ö: 'oe',
  ü: 'ue',
  Ä: 'Ae',
  Ö: 'Oe',
  Ü: 'Ue',
  ß: 'ss',
};

const LAENGSTER = 40;

/** The name of a vehicle as a part of a file name that every system takes. */
export function dateiNameSauber(name: string | null | undefined): string {
  const rein = String(name ?? '')
    .replace(/[äöüÄÖÜß]/g, (zeichen) => UMSCHRIFT[zeichen] ?? '')
    .replace(/[^A-Za-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');
  return rein.slice(0, LAENGSTER) || 'Fahrzeug';
}
