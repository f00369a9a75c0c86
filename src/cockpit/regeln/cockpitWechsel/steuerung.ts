/*
 * Runs the rotation of the views on a single timer, with clock, timers and visibility passed in
 * from outside. When the timer fires, it either shows the next view or, while something holds it
 * up, sets itself again for later. Starting and stopping both replace the pending timer, so two
 * never run side by side.
 */
import { type AnsichtId, type Einstellung, naechste } from './einstellung.ts';

/** Seconds of rest after the last input before the rotation goes on. */
export const RUHEZEIT = 60;

/**
 * While hidden or paused nothing reports the end of it, so the timer looks again at this interval.
 */
const NACHSEHEN_MS = 10_000;

export interface Umgebung<Zeitgeber> {
  jetzt(): number;
  setzeZeitgeber(aufgabe: () => void, ms: number): Zeitgeber;
  loescheZeitgeber(zeitgeber: Zeitgeber): void;
  sichtbar(): boolean;
  pausiert(): boolean;
}

export type Steuerung = ReturnType<typeof steuerung>;

/** The current view and the time of the last input outlive a stop, so a rebuilt cockpit goes on. */
export function steuerung<Zeitgeber>(
  umgebung: Umgebung<Zeitgeber>,
  beiWechsel: (ansicht: AnsichtId) => void,
) {
  let laufend: Einstellung | null = null;
  let ansicht: AnsichtId | null = null;
  let zeitgeber: Zeitgeber | null = null;
  // Lies endlessly far back, so that no rest is due before the first input.
  let eingabeMs = Number.NEGATIVE_INFINITY;

  return {
    starten(einstellung: Einstellung, start?: AnsichtId | null): AnsichtId | null {
      const { an, takt, ansichten } = einstellung;
      laufend = an && ansichten.length > 0 ? einstellung : null;
      // The view is set even when the rotation is off, so the caller still learns where to begin.
      ansicht = ansichten.find((eine) => eine === start) ?? ansichten[0] ?? null;
      planen(takt * 1000);
      return ansicht;
    },
    anhalten(): void {
      laufend = null;
      planen(0);
    },
    eingabe(): void {
      // Leaves the timer alone: `weiter` works out the remaining rest when it fires.
      eingabeMs = umgebung.jetzt();
    },
    aktuell: () => ansicht,
    laeuft: () => laufend !== null,
    setzeAktuell(neue: AnsichtId | null): void {
      ansicht = neue;
    },
  };

  function planen(ms: number): void {
    if (zeitgeber !== null) umgebung.loescheZeitgeber(zeitgeber);
    zeitgeber = laufend && umgebung.setzeZeitgeber(weiter, ms);
  }

  function weiter(): void {
    zeitgeber = null;
    if (!laufend) return;
    const warten = wartezeitMs();
    // Planned before `beiWechsel` runs, so that a stop or a new start from within that callback
    // replaces this timer and is not undone by it.
    planen(warten ?? laufend.takt * 1000);
    if (warten !== null) return;
    ansicht = naechste(laufend.ansichten, ansicht);
    if (ansicht) beiWechsel(ansicht);
  }

  /** Nothing when the view may change now. */
  function wartezeitMs(): number | null {
    if (!umgebung.sichtbar() || umgebung.pausiert()) return NACHSEHEN_MS;
    const ruheMs = RUHEZEIT * 1000 - (umgebung.jetzt() - eingabeMs);
    // An input 15 seconds ago leaves 45 to wait. A tiny remainder is raised to one second.
    return ruheMs > 0 ? Math.max(1000, ruheMs) : null;
  }
}

export function frageOffen(karten: readonly ({ readonly hidden: unknown } | null)[]): boolean {
  return karten.some((karte) => karte && !karte.hidden);
}
