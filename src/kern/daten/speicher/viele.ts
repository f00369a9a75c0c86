import { praefixVon } from '../../regeln/kennung.ts';
import { gruppiere } from '../../regeln/listen.ts';
import type { SatzVon } from '../../regeln/saetze.ts';
import type { Tabelle } from '../../regeln/tabellen.ts';
import type { Schluesselfeld } from './schema.ts';
import type { Speicher } from './speicher.ts';

/** Reading the records of one key by itself takes as long as reading so many records in a row. */
const SAETZE_JE_EINZELLESUNG = 6;
/** For fewer keys, asking which way is the cheaper costs more than it saves. */
const IMMER_EINZELN = 20;
const IN_SCHEIBEN_AB = 5000;

/**
 * The records that name these objects, and maybe more. Identifiers begin with the prefix of their
 * kind, so one range of keys holds a whole kind: the cheaper read when most of it is asked for.
 */
export async function vieleLesen<T extends Tabelle>(
  speicher: Speicher,
  tabelle: T,
  feld: Schluesselfeld<T>,
  ids: readonly string[],
): Promise<SatzVon<T>[]> {
  const gelesen = [...gruppiere(new Set(ids), praefixVon)].map(async ([praefix, gruppe]) => {
    const einzeln =
      !praefix ||
      gruppe.length < IMMER_EINZELN ||
      (await speicher.mehrAls(gruppe.length * SAETZE_JE_EINZELLESUNG, tabelle, feld, praefix));
    if (einzeln) return speicher.woEines(tabelle, feld, gruppe);
    const scheiben = scheibenVon(gruppe, praefix);
    return (await Promise.all(scheiben.map((s) => speicher.woBeginnt(tabelle, feld, s)))).flat();
  });
  return (await Promise.all(gelesen)).flat();
}

/** Years of data in one piece would freeze the page while they come in. */
function scheibenVon(ids: readonly string[], praefix: string): string[] {
  if (ids.length < IN_SCHEIBEN_AB) return [praefix];
  const anfaenge = new Set(ids.map((id) => id.slice(0, praefix.length + 1)));
  return anfaenge.has(praefix) ? [praefix] : [...anfaenge];
}
