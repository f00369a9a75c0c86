import { absage, type Ergebnis } from '../regeln/ergebnis.ts';
import type { Feld } from '../regeln/feld.ts';
import type { Pruefung } from '../regeln/pruefung.ts';
import type { VerlaufEintrag } from '../regeln/verlauf.ts';
import { abschnitt } from './daten.ts';

const aenderungDaten = abschnitt({
  /**
   * The usual end of a change: the refusal of the check, or its values laid over the entry that the
   * user started from. Values that the form does not show are carried along.
   */
  async gepruefteAenderung(
    aktuell: VerlaufEintrag,
    { ok, werte, fehler }: Pruefung,
    felder: readonly Feld[],
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    if (!ok) return absage(fehler);
    const neu = { ...aktuell.werte, ...werte };
    return this.mitVerlaufAendern(aktuell.objektTyp, aktuell.objektId, { aktuell }, neu, felder);
  },
});

type AenderungDaten = typeof aenderungDaten;
declare module './daten.ts' {
  interface Daten extends AenderungDaten {}
}
