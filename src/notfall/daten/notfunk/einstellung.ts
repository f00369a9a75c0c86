/*
 * Decides whether the two emergency buttons show, and gathers the boats on which that depends. A
 * choice stored in the device settings wins for its own button; without one, the button follows
 * whether notfunkFahrzeuge finds a boat.
 */
import type { Fahrzeugstand } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { type LeihInfo, leihInfo } from '../../../freigaben/regeln/leihe.ts';
import { abschnitt } from '../../../kern/daten/daten.ts';
import { vielleichtNochAus } from '../../regeln/notfunk/verspaetung.ts';

export const NOTRUF_HAKEN = { notfunk: 'notrufeNotfunk', scan: 'notrufeScan' } as const;

export type Notrufknopf = keyof typeof NOTRUF_HAKEN;

/** Which emergency buttons this device shows: with a boat both, until the user decides. */
const notrufeDaten = abschnitt({
  async notfunkFahrzeuge(): Promise<Fahrzeugstand[]> {
    const boote = (await this.fahrzeugListe({ alle: true })).filter(
      ({ fahrzeug }) => Fahrzeugarten.artSicher(fahrzeug.art).welt === 'wasser',
    );
    // The two filters exclude each other, since one wants a lending that is not over and the other
    // one that is, so no boat appears twice. Boats still in hand come first.
    const heute = this.heute();
    return [
      ...boote.filter(({ fahrzeug }) => !fahrzeug.abgabe && !leihInfo(fahrzeug)?.beendet),
      ...boote.filter(({ fahrzeug }) => vielleichtAnBord(leihInfo(fahrzeug), heute)),
    ];
  },

  async notrufeEinstellung(): Promise<Record<Notrufknopf, boolean>> {
    const [geraet, boote] = await Promise.all([
      this.einstellungLesen('geraet'),
      this.notfunkFahrzeuge(),
    ]);
    // `??` lets a stored false stand; only a missing choice falls back to the boats.
    const zeigen = (knopf: Notrufknopf) => geraet?.[NOTRUF_HAKEN[knopf]] ?? boote.length > 0;
    return { notfunk: zeigen('notfunk'), scan: zeigen('scan') };
  },

  async notrufeSetzen(knopf: string, an: boolean): Promise<{ ok: boolean }> {
    // Any string may arrive here, and hasOwn refuses inherited names such as `__proto__` before
    // one is used as a key.
    if (!Object.hasOwn(NOTRUF_HAKEN, knopf)) return { ok: false };
    await this.rcSchreiben({ [NOTRUF_HAKEN[knopf as Notrufknopf]]: an });
    return { ok: true };
  },
});

type NotrufeDaten = typeof notrufeDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends NotrufeDaten {}
}

function vielleichtAnBord(leihe: LeihInfo | null, heute: string): boolean {
  if (!leihe?.beendet || !leihe.beendetAm) return false;
  return vielleichtNochAus(leihe.beendetAm, heute);
}
