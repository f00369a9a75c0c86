import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { EINSTELLUNG_PRUEFUNG } from '../regeln/dienstform/umfang.ts';
import { abgleichstandAus, andererAngemeldet, fremdeDaten } from './abgleich/zustand.ts';
import type { Abgleichsergebnis } from './abgleich.ts';
import type { Dateiergebnis } from './dateien.ts';
import { type Dienstabsage, dienstFehlerAus } from './dienstfrage.ts';

/** What the tick has seen since the start. */
interface Automatik {
  /** The store's count of writes. */
  zaehler: number | null;
  aenderungAm: number;
  /** A change waits to be sent. */
  offen: boolean;
  abfrageAm: number;
  vollAm: number;
  /** Files and tracks travel with the next run. */
  gpsOffen: boolean;
  /** When what was fetched found no room. */
  vollSeit: number | null;
  /** The epoch that the service had when it was asked, until the next run. */
  epocheDort: string | null;
}

export interface Taktlage {
  readonly jetztMs?: number;
  readonly sichtbar?: boolean;
  readonly online?: boolean;
  readonly formularOffen?: boolean;
  /** Asks the service at once. */
  readonly sofort?: boolean;
  /** The application goes to the background: what does not leave now waits until it is opened again. */
  readonly abschied?: boolean;
}

export type Taktergebnis =
  | {
      readonly lief: true;
      readonly ergebnis: Extract<Abgleichsergebnis, { ok: true }> | null;
      readonly dateien: Dateiergebnis | null;
    }
  | {
      readonly lief: false;
      readonly grund: string;
      readonly ergebnis?: Abgleichsergebnis | Dienstabsage;
    };

/**
 * The sign-in is lost, the data here belongs to another account, the first run or another one by hand is
 * due, the keyword of the account is missing, before the first run or later, or another one is in its place.
 */
export type Ruhegrund =
  'anmeldung' | 'fremd' | 'erster' | 'erstesWort' | 'vonHand' | 'wort' | 'falschesWort';

/** After the last change, so that several go together. */
export const AUTO_RUHE_MS = 15_000;
export const AUTO_TAKT_MS = 60_000;
export const AUTO_VOLL_MS = 300_000;

const automatikDaten = abschnitt({
  /**
   * Decides whether the records, the files or nothing are due. With nothing due it looks only at
   * numbers in memory. Never rejects.
   */
  async abgleichAutomatikTakt(lage: Taktlage = {}): Promise<Taktergebnis> {
    const jetztMs = lage.jetztMs ?? Date.now();
    this.auto ??= neueAutomatik(jetztMs);
    const { auto } = this;
    if (this.abgleichLaeuft || this.dateienLaeuft || this.autoLaeuft) return nicht('laeuft');
    if (lage.sichtbar === false) return nicht('unsichtbar');
    if (lage.online === false) return nicht('offline');
    const { aenderungen } = this.speicher;
    if (aenderungen !== auto.zaehler) {
      // On a full device only deleting succeeds, and that makes room.
      Object.assign(auto, {
        zaehler: aenderungen,
        aenderungAm: jetztMs,
        offen: true,
        vollSeit: null,
      });
    }
    if (auto.vollSeit !== null && !istHer(jetztMs, auto.vollSeit, AUTO_VOLL_MS)) {
      return nicht('kein Platz');
    }
    const ruhig = lage.abschied || istHer(jetztMs, auto.aenderungAm, AUTO_RUHE_MS);
    const sendenFaellig = auto.offen && ruhig;
    const abfrageFaellig = lage.sofort || istHer(jetztMs, auto.abfrageAm, AUTO_TAKT_MS);
    if (abfrageFaellig && (this.gpsGeaendert || this.gpsAktiv)) {
      auto.gpsOffen = true;
      this.gpsGeaendert = false;
    }
    if (!sendenFaellig && !abfrageFaellig) return nicht('nichts faellig');
    if (lage.formularOffen) return nicht('formular');
    this.autoLaeuft = true;
    try {
      return await faellig(this, auto, jetztMs, sendenFaellig, lage.abschied);
    } catch (fehler) {
      const ergebnis = await dienstFehlerAus(this, fehler).catch(() => undefined);
      return { ...nicht('fehler'), ...(ergebnis && { ergebnis }) };
    } finally {
      this.autoLaeuft = false;
    }
  },

  /** Why nothing leaves this device by itself, though its user takes that for granted. */
  async abgleichRuhe(): Promise<Ruhegrund | null> {
    const geraet = await this.rcGeraet();
    if (!geraet.kontoToken || !geraet.kontoEmail) {
      return geraet.anmeldungVerloren ? 'anmeldung' : null;
    }
    if (fremdeDaten(geraet)) return 'fremd';
    const ohneWort = !(await this.geheimWortGesetzt());
    if (!(await this.abgleichGeht())) {
      // The run that was due is on its way.
      if (this.abgleichLaeuft) return null;
      // Without any state it has never been in step. One that was given up is null.
      if (geraet.abgleich !== undefined) return 'vonHand';
      return geraet.kontoWort && ohneWort ? 'erstesWort' : 'erster';
    }
    if (!ohneWort) return geraet.abgleich?.falschesWort ? 'falschesWort' : null;
    return (await this.einstellungLesen(EINSTELLUNG_PRUEFUNG)) ? 'wort' : null;
  },

  /**
   * Asks whether another device has emptied the service since the last run. Tells whether it has answered.
   */
  async abgleichNachfragen(): Promise<boolean> {
    this.auto ??= neueAutomatik(Date.now());
    const { auto } = this;
    try {
      const { epocheUndStand } = await import('./abgleich/dienst.ts');
      auto.epocheDort = (await epocheUndStand(this)).epoche;
      return true;
    } catch (fehler) {
      await dienstFehlerAus(this, fehler);
      return false;
    }
  },

  /** Whether the account that is signed in has what was entered here, until the last run at least. */
  async abgleichGeht(): Promise<boolean> {
    const geraet = await this.rcGeraet();
    const { letzter, epoche } = abgleichstandAus(geraet);
    const geleert = (this.auto?.epocheDort ?? epoche) !== epoche;
    return Boolean(
      geraet.kontoToken &&
        letzter &&
        !geleert &&
        !fremdeDaten(geraet) &&
        !andererAngemeldet(geraet),
    );
  },

  /** New positions never start a run of their own; they travel with the next one. */
  abgleichSpurMerken(): void {
    if (!this.gpsGeaendert) return;
    this.gpsGeaendert = false;
    this.auto ??= neueAutomatik(Date.now());
    this.auto.gpsOffen = true;
  },
});

type AutomatikDaten = typeof automatikDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AutomatikDaten {
    auto?: Automatik;
    autoLaeuft?: boolean;
  }
}

async function faellig(
  tuer: Daten,
  auto: Automatik,
  jetztMs: number,
  sendenFaellig: boolean,
  eilig = false,
): Promise<Taktergebnis> {
  const geraet = await tuer.rcGeraet();
  if (!geraet.kontoToken || !geraet.kontoEmail) return nicht('nicht angemeldet');
  const { letzter, epoche, seit } = abgleichstandAus(geraet);
  if (!letzter || !epoche) return nicht('erster Abgleich von Hand');
  const vollFaellig = istHer(jetztMs, auto.vollAm, AUTO_VOLL_MS);
  // The run asks the same, and for a second answer there may be no time.
  if (!(eilig && sendenFaellig)) {
    const { epocheUndStand } = await import('./abgleich/dienst.ts');
    const dort = await epocheUndStand(tuer);
    auto.abfrageAm = jetztMs;
    auto.epocheDort = dort.epoche;
    // Only a run by hand takes over another epoch: it may be that of an emptied service.
    if (dort.epoche !== epoche) return nicht('Dienst geleert, Abgleich von Hand');
    if (dort.seq === seit && !sendenFaellig && !vollFaellig) {
      if (!auto.gpsOffen) return nicht('kein neuer Stand');
      return { lief: true, ergebnis: null, dateien: await dateienAbgleichen(tuer, auto) };
    }
  }
  const zaehler = tuer.speicher.aenderungen;
  const ergebnis = await tuer.abgleichAusfuehren(undefined, { vonHand: false, eilig });
  auto.vollAm = jetztMs;
  // Else the same page would come over a mobile network again with every tick.
  auto.vollSeit = !ergebnis.ok && ergebnis.voll ? jetztMs : null;
  if (!ergebnis.ok) return { ...nicht('fehler'), ergebnis };
  // What the user wrote meanwhile counts as a change at the next tick.
  Object.assign(auto, { offen: false, zaehler });
  const { gesendet, geholt, dateiAngaben } = ergebnis;
  const mitDateien = gesendet + geholt + dateiAngaben > 0 || auto.gpsOffen || vollFaellig;
  return {
    lief: true,
    ergebnis,
    dateien: mitDateien ? await dateienAbgleichen(tuer, auto) : null,
  };
}

async function dateienAbgleichen(tuer: Daten, auto: Automatik): Promise<Dateiergebnis> {
  const ergebnis = await tuer.dateienAbgleichen();
  if (ergebnis.ok) auto.gpsOffen = false;
  return ergebnis;
}

/** A clock that was wrong by a year and is set right must not silence the device for that year. */
function istHer(jetztMs: number, seitMs: number, dauerMs: number): boolean {
  return Math.abs(jetztMs - seitMs) >= dauerMs;
}

function neueAutomatik(jetztMs: number): Automatik {
  return {
    zaehler: null,
    aenderungAm: 0,
    offen: false,
    abfrageAm: Number.NEGATIVE_INFINITY,
    vollAm: jetztMs,
    gpsOffen: true,
    vollSeit: null,
    epocheDort: null,
  };
}

function nicht(grund: string) {
  return { lief: false, grund } as const;
}
