import * as Rudergaenger from '../../../aktivitaeten/regeln/rudergaenger.ts';
import { abschnitt } from '../../../kern/daten/daten.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { cockpitMoeglich } from '../../../logbuch/regeln/logbuch/index.ts';
import type { Funknotiz } from '../../regeln/notfunk/dokumente.ts';
import type { Alarmposition } from '../mob/alarm.ts';
import { verborgeneArt } from '../verborgeneArt.ts';

export interface Funkboot {
  readonly id: string;
  readonly art: string;
  readonly werte: Rohwerte;
  /** The trip whose logbook takes entries today. */
  readonly aktivitaetId: string | null;
  readonly personen: number;
}

const ART = 'Notfunk';

const notfunkDaten = abschnitt({
  async notfunkBoote(): Promise<Funkboot[]> {
    const boote = await this.notfunkFahrzeuge();
    if (boote.length === 0) return [];
    const reisen = await this.aktivitaetenListe();
    const heute = this.heute();
    return Promise.all(
      boote.map(async ({ fahrzeug: { id, art }, aktuell: { werte } }) => {
        const reise = reisen.find(
          ({ aktuell }) =>
            aktuell.werte.fahrzeugId === id && cockpitMoeglich(aktuell.werte, heute).moeglich,
        );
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
  ): Promise<{ ok: true; logbuch: true; id: string } | { ok: true; logbuch: false }> {
    const boot = (await this.notfunkBoote()).find(({ id }) => id === fahrzeugId);
    const eintrag =
      boot?.aktivitaetId &&
      (await verborgeneArt(this, ART)
        .then((artId) =>
          this.ereignisSchnell(boot.aktivitaetId ?? '', ART, { artId, text, position }),
        )
        .catch(() => null));
    if (eintrag && 'id' in eintrag && eintrag.ok)
      return { ok: true, logbuch: true, id: eintrag.id };
    const id = `notfunk-${fahrzeugId}-${ms}` as const;
    await this.einstellungSchreiben({ id, fahrzeugId, ms, datum: this.heute(), text });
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
