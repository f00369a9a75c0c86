import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { inhaltVon, type Teil } from '../dokumentteile.ts';
import { feldweise, type Regel } from './feldweise.ts';

/** An entry of a settings document that two devices have changed. */
export interface Vereintes<T> {
  readonly gilt: T;
  /** The same with the values of this device, where those of the other one count in their place. */
  readonly eigenes: T | null;
}

/** The documents whose entries are filled in like a form; any other entry is one statement. */
const REGELN: Readonly<Record<string, (sonst: Regel) => Regel>> = {
  schadensberichte: (sonst) =>
    feldweise({ werte: feldweise({}, sonst), geaendertAm: dasNeuere }, sonst),
};

/**
 * Lays the version of this device and that of the service together; `basis` is the content from which both
 * come. Of a value that both have changed that of the service counts.
 */
export function beideVersionen<T extends Partial<Teil>>(
  hier: T,
  dort: T,
  basis: unknown,
): Vereintes<T> {
  const [eigener, dortiger] = [inhaltVon(hier)?.wert, inhaltVon(dort)?.wert];
  let verdraengt = false;
  const zusammen = (vorrang: Regel) => {
    const beide: Regel = (...werte) => {
      verdraengt = true;
      return vorrang(...werte);
    };
    const regel = REGELN[hier.dokument ?? '']?.(beide) ?? beide;
    return regel(eigener, dortiger, basis);
  };
  const gilt = mitInhalt(
    dort,
    zusammen((_, anderer) => anderer),
  );
  const eigenes = mitInhalt(
    hier,
    zusammen((einer) => einer),
  );
  return { gilt, eigenes: verdraengt ? eigenes : null };
}

function mitInhalt<T extends Partial<Teil>>(teil: T, wert: unknown): T {
  return 'verdeckt' in teil ? { ...teil, verdeckt: wert } : { ...teil, wert };
}

function dasNeuere(eines: unknown, anderes: unknown): unknown {
  return vergleicheTexte(String(eines), String(anderes)) > 0 ? eines : anderes;
}
