/*
 * Keeps two settings documents, one for learned places and one for own kinds of documents. Changes
 * go through einstellungAendern with a function of the present state, so that earlier entries are
 * carried over. Rules for merging and for own kinds are loaded when a method needs them.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import type { Box, EigeneArt } from '../regeln/erfassung/index.ts';
import type { Vorlagen } from '../regeln/vorlagen.ts';

const ERFASSUNG_DOK = 'erfassungsvorlagen';
const ERFASSUNG_ARTEN_DOK = 'erfassungsarten';
const regeln = () => import('../regeln/ablage.ts');

/** What makes later captures better: learned places, and the user's own kinds of documents. */
const vorlagenDaten = abschnitt({
  async erfassungVorlagen(): Promise<Vorlagen> {
    return (await this.einstellungLesen(ERFASSUNG_DOK))?.vorlagen ?? {};
  },

  async erfassungVorlageMerken(schluessel: string, rolle: string, box: Box | null) {
    if (!schluessel || !rolle || !box) return { ok: false };
    const { mitGelernter } = await regeln();
    // The merge happens inside the function: with a state read beforehand, two calls at the same
    // time could start alike and one place would be lost.
    await this.einstellungAendern(ERFASSUNG_DOK, (bisher) => {
      return {
        id: ERFASSUNG_DOK,
        vorlagen: mitGelernter(bisher?.vorlagen ?? {}, schluessel, rolle, box),
      };
    });
    return { ok: true };
  },

  async erfassungVorlagenZuruecksetzen(): Promise<{ ok: true }> {
    await this.einstellungAendern(ERFASSUNG_DOK, (bisher) => bisher && { ...bisher, vorlagen: {} });
    return { ok: true };
  },

  /** Puts them into the table of kinds as well. */
  async erfassungEigeneArten(): Promise<EigeneArt[]> {
    const { eigeneArtRegistrieren } = await regeln();
    const arten = Object.values((await this.einstellungLesen(ERFASSUNG_ARTEN_DOK))?.arten ?? {});
    for (const art of arten) eigeneArtRegistrieren(art);
    return arten;
  },

  // Stores the kind without registering it. The same id replaces the earlier entry; a blank name
  // or an id that is no own one stores nothing.
  async erfassungEigeneArtMerken(art: EigeneArt | null | undefined) {
    const { alsEigeneArt, istEigeneArt } = await regeln();
    if (!art || !istEigeneArt(art.id) || !art.name.trim()) return { ok: false };
    await this.einstellungAendern(ERFASSUNG_ARTEN_DOK, (bisher) => {
      return {
        id: ERFASSUNG_ARTEN_DOK,
        arten: { ...bisher?.arten, [art.id]: alsEigeneArt(art) },
      };
    });
    return { ok: true };
  },
});

type VorlagenDaten = typeof vorlagenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends VorlagenDaten {}
}
