import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import type { Ereigniskern } from '../../../logbuch/regeln/geladen.ts';
import { fallzeit, laeuft } from '../../regeln/mob/grundlage.ts';

/** An answer that took longer says too little about the moment in which it was given. */
const MAX_WEG_MS = 5000;
/** Less is only a clock that is kept in time. */
const GESTELLT_MS = 2000;

/** What two devices that search together have for a common clock. */
const mobUhrDaten = abschnitt({
  /** Now, or an instant of this device, by the clock of the case. */
  mobZeit(w: Rohwerte, ms?: number): number {
    return fallzeit(w, ms ?? Date.parse(this.jetzt()), this.dienstVersatz ?? null);
  },

  /** For a case that began without a network: only this device knows by which clock it goes. */
  async mobUhrNachtragen(ereignisId: string, w: Rohwerte): Promise<void> {
    const { dienstVersatz: mobVersatz } = this;
    if (!laeuft(w) || istZahl(w['mobVersatz']) || mobVersatz === undefined) return;
    const schritt = async ({ aktuell: { werte } }: Ereigniskern) =>
      ({
        ok: true,
        werte: { mobVersatz, ...werte },
        quelle: 'aktion',
        auchOhnePlatz: true,
      }) as const;
    await this.ereignisFortschreiben(ereignisId, schritt, { auchStorniert: true });
    this.mobSignalErneuern();
  },

  /** The service has told its time in answer to a question of `gefragtMs`. */
  dienstzeitMerken(dienstMs: unknown, gefragtMs: number): void {
    const jetztMs = Date.parse(this.jetzt());
    const weg = jetztMs - gefragtMs;
    if (!istZahl(dienstMs) || weg < 0 || weg > MAX_WEG_MS) return;
    this.dienstVersatz = Math.round(dienstMs - jetztMs + weg / 2);
    this.uhrVorlauf = vorlauf(this);
  },

  /**
   * What the service has told goes on to hold when somebody sets this device's clock back while there is
   * no network. One that is set forward looks like a device that has slept, so this is asked often.
   */
  uhrPruefen(): void {
    if (this.dienstVersatz === undefined || this.uhrVorlauf === undefined) return;
    const neuer = vorlauf(this);
    const zurueck = this.uhrVorlauf - neuer;
    this.uhrVorlauf = neuer;
    if (zurueck > GESTELLT_MS) this.dienstVersatz += Math.round(zurueck);
  },
});

type MobUhrDaten = typeof mobUhrDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends MobUhrDaten {
    /** By how much the service's clock is ahead of this device's. */
    dienstVersatz?: number;
    /** By how much this device's clock was ahead of the time that it has run, when that was last asked. */
    uhrVorlauf?: number;
  }
}

function vorlauf(tuer: Daten): number {
  return Date.parse(tuer.jetzt()) - performance.now();
}
