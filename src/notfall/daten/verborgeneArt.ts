import type { Daten } from '../../kern/daten/daten.ts';
import { heisst, zuordnungFuerKnoten } from '../../logbuch/regeln/logbuch/index.ts';

/** The kind of event that an emergency writes with. No button offers it. */
export async function verborgeneArt(tuer: Daten, bezeichnung: string): Promise<string | undefined> {
  const zuordnung = zuordnungFuerKnoten(['wasser']);
  await tuer.ereignisartenSichern([
    { bezeichnung, ausgeblendet: 'ja', zuordnung, fragen: [], wirkungen: [] },
  ]);
  const arten = await tuer.ereignisartenListe();
  return arten.find(({ aktuell }) => heisst(aktuell.werte.bezeichnung, bezeichnung))?.objekt.id;
}
