import { type Weg, wegLag } from '../../../karte/regeln/weg.ts';
import { lokaleDatumZeit } from '../../../kern/regeln/zeit.ts';
import type { Position } from '../../../routen/regeln/routen/index.ts';
import { fahrtenVon, type Stand, standUeberNacht } from './stand.ts';

/**
 * Since when a vehicle is under way, by the clock of the place; nothing for who lies still. `abfahrt` is
 * the last one that was entered, without an arrival.
 */
export function unterwegsSeit(
  abfahrt: string | null,
  stand: Stand | null,
  weg: Weg | null,
  hier: Position | null,
  jetztMs: number,
): string | null {
  const fahrten = stand ? fahrtenVon(stand) : [];
  if (fahrten.length === 0) return abfahrt;
  // Whoever has slept since his departure has arrived, though nobody said so.
  const nacht = fahrten.findLastIndex(({ tagDatum, schlussMs }, i) => {
    const weiterMs = fahrten[i + 1]?.startMs ?? jetztMs;
    const ueberNacht = standUeberNacht({ bewegtMs: schlussMs, tagDatum }, weiterMs);
    return ueberNacht && wegLag(weg, schlussMs, weiterMs, hier);
  });
  const geschlafen = fahrten[nacht];
  if (abfahrt && !(geschlafen && lokaleDatumZeit(geschlafen.schlussMs) > abfahrt)) return abfahrt;
  const beginn = fahrten[nacht + 1];
  return beginn ? lokaleDatumZeit(beginn.startMs) : null;
}
