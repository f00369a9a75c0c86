import { abschnitt } from '../../../kern/daten/daten.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import * as Aktionen from '../../regeln/aktionen.ts';
import * as Baukasten from '../../regeln/baukasten/index.ts';
import * as Logbuch from '../../regeln/logbuch/index.ts';

/** A fixed button of the cockpit; with `ablauf` its tap leads on to the questions of its kind. */
export interface Ablaufknopf {
  readonly typ: 'ereignis';
  readonly id: string;
  readonly name: string;
  readonly ablauf: boolean;
}

/** Where the kit meets the kinds of events. */
const baukastenArten = abschnitt({
  baukastenPruefen(roh?: Rohwerte | null): Baukasten.Baukastenpruefung {
    return Baukasten.pruefeZusammenstellung(roh);
  },

  aktionNormal(id: unknown): string {
    return Aktionen.normal(id);
  },

  /** The kinds that begin and end a leg in a world. Those that exist stay as the user left them. */
  async ablaufArtenSichern(welt: string): Promise<{ ok: true; anzahl: number }> {
    const namen = Logbuch.ABLAUF[welt];
    if (!namen) return { ok: true, anzahl: 0 };
    const zuordnung = Logbuch.zuordnungFuerKnoten([welt]);
    return this.ereignisartenSichern(namen.map((bezeichnung) => ({ bezeichnung, zuordnung })));
  },

  async ablaufArten(fahrzeugArtId: string, welt: string): Promise<Ablaufknopf[]> {
    await this.ereignisartenAusVorschlaegen();
    await this.ablaufArtenSichern(welt);
    const arten = await this.ereignisartenFuerFahrzeugart(fahrzeugArtId);
    return (Logbuch.ABLAUF[welt] ?? []).flatMap((name): Ablaufknopf[] => {
      const art = arten.find(({ aktuell }) => Logbuch.heisst(aktuell.werte.bezeichnung, name));
      if (!art) return [];
      const { werte } = art.aktuell;
      return [
        {
          typ: 'ereignis',
          id: art.objekt.id,
          name: werte.bezeichnung,
          ablauf: Baukasten.hatAblauf(werte),
        },
      ];
    });
  },
});

type BaukastenArten = typeof baukastenArten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends BaukastenArten {}
}
