import { dauertAn } from '../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import * as Rudergaenger from '../../../aktivitaeten/regeln/rudergaenger.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import type { Funknotiz } from '../../regeln/notfunk/dokumente.ts';
import type { Alarmposition } from '../mob/alarm.ts';
import { verborgeneArt } from '../verborgeneArt.ts';

export interface Funkboot {
  readonly id: string;
  readonly art: string;
  readonly werte: Rohwerte;
  /** The trip that it is on. */
  readonly aktivitaetId: string | null;
  readonly personen: number;
}

const ART = 'Notfunk';

const notfunkDaten = abschnitt({
  /**
   * Of two trips of a boat the one that is named counts, whatever has become of its plan, else the one on
   * which it has departed.
   */
  async notfunkBoote(gemeinte?: string | null): Promise<Funkboot[]> {
    const boote = await this.notfunkFahrzeuge();
    if (boote.length === 0) return [];
    const heute = this.heute();
    const reisen = (await this.aktivitaetenListe()).filter(
      (reise) => reise.objekt.id === gemeinte || dauertAn(reise, heute),
    );
    return Promise.all(
      boote.map(async ({ fahrzeug: { id, art }, aktuell: { werte } }) => {
        const fahrt = await this.offeneFahrt(id);
        const eigene = reisen.filter(({ aktuell }) => aktuell.werte.fahrzeugId === id);
        const reise =
          eigene.find(({ objekt }) => objekt.id === gemeinte) ??
          eigene.find(({ objekt }) => objekt.id === fahrt) ??
          eigene[0];
        const geladen = reise && (await this.aktivitaetLaden(reise.objekt.id));
        const crew = geladen?.besatzung ?? [];
        const dabei = crew.filter((m) => Rudergaenger.dabei(m.aktuell.werte, this.jetztLokal()));
        return { id, art, werte, aktivitaetId: reise?.objekt.id ?? null, personen: dabei.length };
      }),
    );
  },

  /** Keeps a call that went out: in the logbook, and where that takes no entry, with the boat. */
  async notfunkMerken(
    fahrzeugId: string,
    text: string,
    position: Alarmposition,
    ms: number,
    aktivitaetId?: string | null,
  ): Promise<{ ok: true; logbuch: true; id: string } | { ok: true; logbuch: false }> {
    const boot = (await this.notfunkBoote(aktivitaetId)).find(({ id }) => id === fahrzeugId);
    const eintrag =
      boot?.aktivitaetId &&
      (await insLogbuch(this, boot.aktivitaetId, text, position).catch(() => null));
    if (eintrag && 'id' in eintrag && eintrag.ok)
      return { ok: true, logbuch: true, id: eintrag.id };
    const id = `notfunk-${fahrzeugId}-${ms}` as const;
    await this.einstellungAendern(id, () => ({ id, fahrzeugId, ms, datum: this.heute(), text }));
    return { ok: true, logbuch: false };
  },

  /** The newest first. */
  async notfunkListe(fahrzeugId: string): Promise<Funknotiz[]> {
    const anfang = `notfunk-${fahrzeugId}-`;
    const notizen = await this.speicher.woBeginnt('einstellungen', 'id', anfang);
    return (notizen as unknown as Funknotiz[]).sort((a, b) => b.ms - a.ms);
  },
});

type NotfunkDaten = typeof notfunkDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends NotfunkDaten {}
}

async function insLogbuch(
  tuer: Daten,
  aktivitaetId: string,
  text: string,
  position: Alarmposition,
): Promise<Ergebnis<{ id: string }>> {
  const tag = await tuer.tagAufJedenFall(aktivitaetId);
  if (!tag.ok) return tag;
  const artId = await verborgeneArt(tuer, ART);
  return tuer.ereignisSchnell(aktivitaetId, ART, { artId, text, position });
}
