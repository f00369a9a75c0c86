import { expect, onTestFinished, vi } from 'vitest';
import { positionsdienst } from '../../../anwendung/beispiele/position.ts';
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { finde, knopf, neueSeiten, oeffnen, texte } from '../../../anwendung/beispiele/seiten.ts';
import { neueTuer } from '../../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../../daten.ts';
import { MemorySpeicher } from '../../../kern/daten/speicher/index.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { anzeige } from '../../../kern/seiten/anzeige.ts';
import { sichtbareEreignisse } from '../laden.ts';

interface Umstaende {
  readonly reise?: Rohwerte;
  /** Runs before the cockpit is opened. */
  readonly vorher?: (tuer: Daten, reise: { id: string; fahrzeugId: string }) => Promise<unknown>;
}

/** The open cockpit of a trip of today, at noon. Clock and timers move only with `warten`. */
export async function imCockpit(fahrzeugArt: string, { reise: werte, vorher }: Umstaende = {}) {
  vi.useFakeTimers({
    now: Date.parse('2026-06-15T12:00'),
    toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
  });
  const speicher = new MemorySpeicher();
  const tuer = neueSeiten(neueTuer(speicher, { jetzt: () => new Date().toISOString() }));
  // Written once by whichever run asks first, which would take the place of a write that a test stops.
  await tuer.geraetKennung();
  const gps = positionsdienst();
  onTestFinished(async () => {
    await oeffnen('#/auswahl');
    vi.useRealTimers();
  });
  anzeige.cockpitSeite = null;
  const reise = await laufendeReise(tuer, { fahrzeugArt, ...werte });
  await vorher?.(tuer, reise);
  const adresse = `#/aktivitaet/${reise.id}`;
  await oeffnen(adresse);
  let breite = 50;
  return {
    ...reise,
    tuer,
    speicher,
    gps,
    adresse,
    /** So many fixes, each half a minute later and 556 m further north. */
    async fahren(schritte: number): Promise<void> {
      for (let i = 0; i < schritte; i++) {
        await warten(30);
        breite += 0.005;
        gps.fix({ breite, laenge: 8 });
      }
    },
    stehen: () => gps.fix({ breite, laenge: 8 }),
    async eintraege() {
      const logbuch = await tuer.logbuchLaden(reise.id);
      return logbuch ? sichtbareEreignisse(logbuch) : [];
    },
  };
}

export async function warten(sekunden: number): Promise<void> {
  // Hours pass in one go: a pause after each timer would take long.
  if (sekunden > 60) vi.advanceTimersByTime(sekunden * 1000);
  else await vi.advanceTimersByTimeAsync(sekunden * 1000);
}

/** Taps, and waits for the page that follows. Gives its message. */
export async function tippen(ziel: string | HTMLElement): Promise<string | undefined> {
  const [bisher, adresse] = [finde('main'), location.hash];
  (typeof ziel === 'string' ? knopf(ziel) : ziel).click();
  await bis(() => !bisher.isConnected || location.hash !== adresse);
  if (location.hash !== adresse) await zeige();
  return texte('.meldung')[0];
}

/** Waits without moving the clock, which the waiting of the test library would. */
export async function bis(erreicht: () => boolean | Promise<boolean>): Promise<void> {
  for (let bilder = 0; !(await erreicht()); bilder++) {
    expect(bilder, String(erreicht)).toBeLessThan(7200);
    await new Promise(requestAnimationFrame);
  }
}
