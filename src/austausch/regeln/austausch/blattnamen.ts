const LAENGSTER_NAME = 31;
/** Leaves room for a blank and a number of two digits. */
const VOR_DER_NUMMER = 28;

/** Names that spreadsheet programs accept for the sheets of one workbook, each only once. */
export function blattnamen(namen: readonly string[]): string[] {
  const vergeben = new Set<string>();
  return namen.map((roh) => {
    const name = erlaubt(roh);
    let frei = name;
    for (let nummer = 2; vergeben.has(frei.toLowerCase()); nummer++) {
      frei = `${name.slice(0, VOR_DER_NUMMER)} ${nummer}`;
    }
    vergeben.add(frei.toLowerCase());
    return frei;
  });
}

function erlaubt(name: string): string {
  return (
    name
      .replace(/[[\]:*?/\\]/g, ' ')
      .trim()
      .slice(0, LAENGSTER_NAME) || 'Blatt'
  );
}
