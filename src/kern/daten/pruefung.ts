import type { Meldungen } from '../regeln/ergebnis.ts';
import { lokaleDatumZeit, lokalesDatum } from '../regeln/zeit.ts';
import { abschnitt } from './daten.ts';

/** The clock of the door in the forms that checks and records need, and the check of references. */
const pruefungDaten = abschnitt({
  heute(): string {
    return lokalesDatum(this.jetzt());
  },

  jetztLokal(): string {
    return lokaleDatumZeit(this.jetzt());
  },

  jahrVon(): number {
    return Number(this.heute().slice(0, 4));
  },

  /**
   * Nothing when the vehicle exists, can be written on and the component belongs to it, otherwise the
   * messages.
   */
  async pruefeObjekt(
    fahrzeugId: string,
    komponenteId?: string | null,
    { kosten = false } = {},
  ): Promise<Meldungen | null> {
    const [fahrzeug, komponente] = await Promise.all([
      this.speicher.holen('fahrzeuge', fahrzeugId),
      komponenteId ? this.speicher.holen('komponenten', komponenteId) : null,
    ]);
    if (!fahrzeug) return { allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' };
    if (komponenteId && komponente?.['fahrzeugId'] !== fahrzeugId) {
      return { allgemein: 'Diese Komponente wurde nicht gefunden.' };
    }
    return this.nurLesbar('fahrzeuge', fahrzeugId, { kosten });
  },
});

type PruefungDaten = typeof pruefungDaten;
declare module './daten.ts' {
  interface Daten extends PruefungDaten {}
}
