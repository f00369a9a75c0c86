/*
 * Stores and reads the recorded points of a case. They lie in one settings document per activity,
 * as a table from event id to points, so several cases of one activity share a document. Reading
 * also takes in a document of the event's own, and both directions join their points through
 * wegZusammen.
 */
import { abschnitt } from '../../../kern/daten/daten.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import { type MobPunkt, wegZusammen } from '../../regeln/mob/weg.ts';

const mobWegDaten = abschnitt({
  async mobAktivitaet(ereignisId: string): Promise<string | null> {
    return (await this.speicher.holen('ereignisse', ereignisId))?.aktivitaetId ?? null;
  },

  async mobWegLesen(ereignisId: string): Promise<MobPunkt[]> {
    const [frueher, aktivitaetId] = await Promise.all([
      this.einstellungLesen(`mobweg-${ereignisId}`),
      this.mobAktivitaet(ereignisId),
    ]);
    // Without an activity this stays null, and only the points from the event's own document go
    // in.
    const dokument = aktivitaetId && (await this.einstellungLesen(`gpsmob-${aktivitaetId}`));
    return wegZusammen(frueher?.punkte, dokument ? wegeVon(dokument)[ereignisId] : null);
  },

  /** Merges: another window may record the same case, and no stored point is ever lost. */
  async mobWegSpeichern(
    ereignisId: string,
    punkte: readonly MobPunkt[],
  ): Promise<null | undefined> {
    const aktivitaetId = await this.mobAktivitaet(ereignisId);
    // null tells the caller that there was no activity to file the points under; undefined means
    // that the write went through.
    if (!aktivitaetId) return null;
    const id = `gpsmob-${aktivitaetId}` as const;
    // Builds on the document handed over at the change, not on an earlier read; spreading `wege`
    // keeps the points of the other cases.
    const dazu = (bisher: { readonly mob?: unknown } | null) => {
      const wege = wegeVon(bisher);
      const mob = { ...wege, [ereignisId]: wegZusammen(wege[ereignisId], punkte) };
      return { id, aktivitaetId, mob, geaendertAm: this.jetzt() };
    };
    await this.einstellungAendern(id, dazu, { auchOhnePlatz: true });
    return undefined;
  },
});

type MobWegDaten = typeof mobWegDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends MobWegDaten {}
}

/**
 * A missing document or a `mob` that is no table counts as having no points.
 */
function wegeVon(dokument: { readonly mob?: unknown } | null): Record<string, readonly MobPunkt[]> {
  return istTafel(dokument?.mob) ? (dokument.mob as Record<string, readonly MobPunkt[]>) : {};
}
