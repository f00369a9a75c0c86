/** At most two decimals, such as 1.234,5. */
export function zahl(n: number): string {
  return ZAHL(n);
}

/** A number with its unit where it has one, such as 22.345,6 km. */
export function zahlMit(n: number, einheit?: string | null): string {
  return einheit ? `${zahl(n)} ${einheit}` : zahl(n);
}

/** A count with its noun, such as 1 Foto or 3 Fotos. */
export function pluralisiert(n: number, eins: string, viele: string): string {
  return `${n} ${n === 1 ? eins : viele}`;
}

/** An amount, such as 1.234,50 €. */
export function euro(n: number): string {
  const betrag = BETRAG(n);
  return betrag && `${betrag} €`;
}

/** A price per litre is quoted in tenths of a cent and sometimes finer, such as 1,759. */
export function literpreis(n: number): string {
  return LITERPREIS(n);
}

/** Five decimals of a degree are about one metre. */
export function koordinate(grad: number): string {
  return KOORDINATE(grad);
}

/** A count of bytes, such as 1,5 KB; the unit is chosen before rounding. */
export function groesse(bytes: number): string {
  if (!Number.isFinite(bytes) || bytes < 0) return '';
  if (bytes < KB) return `${bytes} Byte`;
  if (bytes < KB ** 2) return `${zahl(bytes / KB)} KB`;
  if (bytes < KB ** 3) return `${zahl(bytes / KB ** 2)} MB`;
  return `${zahl(bytes / KB ** 3)} GB`;
}

const KB = 1024;

const ZAHL = notation({ maximumFractionDigits: 2 });
const BETRAG = notation({ minimumFractionDigits: 2, maximumFractionDigits: 2 });
const LITERPREIS = notation({ minimumFractionDigits: 3, maximumFractionDigits: 4 });
const KOORDINATE = notation({
  minimumFractionDigits: 5,
  maximumFractionDigits: 5,
  useGrouping: false,
});

/**
 * Rounds half away from zero; what rounds to nothing loses its minus sign. It goes through the
 * number's digits as people see them: as a binary fraction 1.005 is a little less and would be
 * rounded down. What is no finite number gives the empty text.
 */
function notation(stellen: Intl.NumberFormatOptions): (n: number) => string {
  // Made with its first number: the start would wait for all of them.
  let format: Intl.NumberFormat | undefined;
  return (n) => {
    format ??= new Intl.NumberFormat('de-DE', { signDisplay: 'negative', ...stellen });
    return Number.isFinite(n) ? format.format(`${n}`) : '';
  };
}
