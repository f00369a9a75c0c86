/*
 * Simulates a voyage minute by minute. Each minute driven moves the shared clock, derives the new
 * position from the count of minutes and feeds the same fix to three recordings. These stay in
 * memory until speichern() hands them over, so it belongs after the last drive. The planned route
 * comes from the same formula without moving anything.
 */
import type { Uhr } from '../../src/anwendung/beispiele/uhr.ts';
import * as Fahrt from '../../src/cockpit/regeln/fahrt/index.ts';
import type { Daten } from '../../src/daten.ts';
import { wegNeu, wegPunkt } from '../../src/karte/regeln/weg.ts';
import * as Routen from '../../src/routen/regeln/routen/index.ts';

const ROUTENPUNKTE = 200;
/** About as many as the trip is under way. */
const MINUTEN = 2_200;

/** A winding line to the north, and what the position watch records of it: a fix a minute. */
export class Strecke {
  position = positionNach(0);
  private minuten = 0;
  private weg = wegNeu();
  private spur = Routen.spurNeu();
  private fahrt = Fahrt.neu();
  private readonly uhr: Uhr;
  private readonly welt: string;

  constructor(uhr: Uhr, welt: string) {
    this.uhr = uhr;
    this.welt = welt;
  }

  gpx(): string {
    const punkte = Array.from({ length: ROUTENPUNKTE }, (_, i) => {
      // 2200 / 200 puts a point every 11 minutes; the last, i = 199, stands for minute 2189.
      const { breite, laenge } = positionNach((i * MINUTEN) / ROUTENPUNKTE);
      return `<trkpt lat="${breite}" lon="${laenge}"/>`;
    });
    return `<gpx version="1.1"><trk><trkseg>${punkte.join('')}</trkseg></trk></gpx>`;
  }

  fahren(minuten: number): void {
    for (let i = 0; i < minuten; i++) {
      // The clock goes first, so that the fix bears the time of arrival.
      this.uhr.weiter({ minuten: 1 });
      this.position = positionNach(++this.minuten);
      const fix = { ...this.position, zeitMs: Date.parse(this.uhr.jetzt()) };
      this.weg = wegPunkt(this.weg, fix, this.welt);
      this.spur = Routen.spurPunkt(this.spur, fix, this.welt);
      this.fahrt = Fahrt.punkt(this.fahrt, fix, this.welt);
    }
  }

  async speichern(tuer: Daten, aktivitaetId: string): Promise<void> {
    await tuer.gpsWegSpeichern(aktivitaetId, this.weg);
    await tuer.gpsSpurSpeichern(aktivitaetId, this.spur);
    await tuer.gpsFahrtSpeichern(aktivitaetId, this.fahrt);
  }
}

/**
 * Depends on the minutes alone, so route and drive follow one line. Minute 60 gives 54.572 and
 * about 10.542; the longitude swings between 10.45 and 10.55.
 */
function positionNach(minuten: number) {
  return {
    breite: 54.5 + minuten * 0.0012,
    laenge: 10.5 + Math.sin(minuten / 60) / 20,
    genauigkeit: 8,
  };
}
