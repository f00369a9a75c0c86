/*
 * Gathers the vehicle and the component that a record points to into one object. Both reads run
 * side by side, and the component list is read only when the record names a component.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { findeKomponente } from '../../komponenten/regeln/komponente.ts';
import type { Bezug } from '../regeln/bezug.ts';

const bezugDaten = abschnitt({
  /** Nothing when the vehicle is missing; a missing component only leaves its fields empty. */
  async bezugLaden(satz: {
    fahrzeugId: string;
    komponenteId?: string | null;
  }): Promise<Bezug | null> {
    const { fahrzeugId, komponenteId } = satz;
    const [fahrzeug, komponenten] = await Promise.all([
      this.fahrzeugLaden(fahrzeugId),
      komponenteId ? this.komponentenListe(fahrzeugId) : [],
    ]);
    // Without a component id the list is empty, so nothing is found and both component fields
    // become null.
    const teil = findeKomponente(komponenten, komponenteId ?? '');
    return (
      fahrzeug && {
        fahrzeug: fahrzeug.fahrzeug,
        fahrzeugAktuell: fahrzeug.aktuell,
        komponente: teil?.komponente ?? null,
        komponenteAktuell: teil?.aktuell ?? null,
      }
    );
  },
});

type BezugDaten = typeof bezugDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends BezugDaten {}
}
