import { angelegt, gelungen, idVon, neueTuer } from '../../../anwendung/beispiele/tuer.ts';
import type { Geliehen } from '../../../freigaben/regeln/leihe.ts';
import type { Rohwerte, Werte } from '../../../kern/regeln/werte.ts';

export const INHALT_80 = [{ name: 'Tankinhalt', wert: '80', einheit: 'l' }];

/** A motorhome, and short ways to fit it with components and to look at them. */
export async function neuesBord(tuer = neueTuer()) {
  const fz = await angelegt(tuer, 'wohnmobil', 'Wanderer');

  async function laden(id: string) {
    const c = await tuer.komponenteLaden(id);
    if (!c) throw new Error(`no component ${id}`);
    return c;
  }

  return {
    tuer,
    fz,
    laden,
    werte: async (id: string) => (await laden(id)).aktuell.werte,
    haupt: (art: string, bezeichnung: string, roh: Rohwerte = {}) =>
      idVon(tuer.komponenteAnlegen(fz, null, art, { bezeichnung, ...roh })),
    teil: (oben: string, bezeichnung: string, roh: Rohwerte = {}) =>
      idVon(tuer.komponenteAnlegen(fz, oben, null, { bezeichnung, ...roh })),

    /** Changes some values and hands in all others as they are. */
    async aendern(id: string, roh: Rohwerte) {
      return gelungen(
        await tuer.komponenteAendern(id, { ...(await laden(id)).aktuell.werte, ...roh }),
      );
    },

    /** Writes values past every check, as they would come from another device or a file. */
    async unterschieben(id: string, werte: Werte) {
      const { aktuell } = await laden(id);
      const eintrag = { ...aktuell, werte: { ...aktuell.werte, ...werte } };
      await tuer.speicher.speichern('komponenteneintraege', eintrag);
    },

    /** Makes it a borrowed vehicle, with all its components so far those of the owner. */
    async leihen(leihe: Partial<Geliehen>) {
      const geladen = await tuer.fahrzeugLaden(fz);
      if (!geladen) throw new Error('no vehicle');
      const geliehen = { freigabeId: 'fg-1', ...leihe };
      await tuer.speicher.speichern('fahrzeuge', { ...geladen.fahrzeug, geliehen });
      for (const { komponente } of await tuer.komponentenListe(fz)) {
        await tuer.speicher.speichern('komponenten', { ...komponente, vomBesitzer: 'fg-1' });
      }
    },
  };
}
