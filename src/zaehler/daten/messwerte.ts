/*
 * Stores readings in the one settings document `messwerte`, which is shared by the components, and
 * reads them back for a single component. A reading is built and checked first and its component
 * looked up second, so a refused value or an unknown component leaves the document as it was.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { type Messwert, type Messwertherkunft, neuerMesswert } from '../regeln/messwert.ts';

/** Values that sensors deliver for components. */
const messwerteDaten = abschnitt({
  async messwertErfassen(
    komponenteId: string,
    art: unknown,
    wert: unknown,
    herkunft: Messwertherkunft = {},
  ): Promise<Ergebnis<{ id: string }>> {
    const neu = neuerMesswert(komponenteId, art, wert, herkunft, this.jetzt());
    if (!neu.ok) return neu;
    if (!(await this.komponenteLaden(komponenteId))) {
      return absage({ allgemein: 'Diese Komponente wurde nicht gefunden.' });
    }
    // The new list is built from `bisher` inside the callback; a document that does not exist yet
    // counts as an empty list.
    await this.einstellungAendern('messwerte', (bisher) => ({
      id: 'messwerte',
      werte: [...(bisher?.werte ?? []), neu.messwert],
    }));
    return { ok: true, id: neu.messwert.id };
  },

  /** Newest first. */
  async messwerteListe(komponenteId: string, art?: string | null): Promise<Messwert[]> {
    // `filter` makes a new array, so the sorting below does not reorder the stored list.
    const alle = (await this.einstellungLesen('messwerte'))?.werte ?? [];
    return alle
      .filter(
        (messwert) => messwert.komponenteId === komponenteId && (!art || messwert.art === art),
      )
      .sort((a, b) => Date.parse(b.zeit) - Date.parse(a.zeit));
  },
});

type MesswerteDaten = typeof messwerteDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends MesswerteDaten {}
}
