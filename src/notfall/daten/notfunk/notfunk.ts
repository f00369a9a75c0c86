import * as Rudergaenger from '../../../aktivitaeten/regeln/rudergaenger.ts';
import type { Fahrzeugstand } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { type LeihInfo, leihInfo } from '../../../freigaben/regeln/leihe.ts';
import { abschnitt } from '../../../kern/daten/daten.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { tageZwischen } from '../../../kern/regeln/zeit.ts';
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
/** So long after the end of a lending its crew may still be out: held up by the weather, or by a mistake. */
const VERSPAETUNG_TAGE = 14;

const notfunkDaten = abschnitt({
  async notfunkFahrzeuge(): Promise<Fahrzeugstand[]> {
    const boote = (await this.fahrzeugListe({ alle: true })).filter(
      ({ fahrzeug }) => Fahrzeugarten.artSicher(fahrzeug.art).welt === 'wasser',
    );
    const heute = this.heute();
    return [
      ...boote.filter(({ fahrzeug }) => !fahrzeug.abgabe && !leihInfo(fahrzeug)?.beendet),
      ...boote.filter(({ fahrzeug }) => vielleichtAnBord(leihInfo(fahrzeug), heute)),
    ];
  },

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

function vielleichtAnBord(leihe: LeihInfo | null, heute: string): boolean {
  if (!leihe?.beendet || !leihe.beendetAm) return false;
  return (tageZwischen(leihe.beendetAm, heute) ?? 0) <= VERSPAETUNG_TAGE;
}
