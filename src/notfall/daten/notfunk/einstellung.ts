import { abschnitt } from '../../../kern/daten/daten.ts';

export const NOTRUF_HAKEN = { notfunk: 'notrufeNotfunk', scan: 'notrufeScan' } as const;

export type Notrufknopf = keyof typeof NOTRUF_HAKEN;

/** Which emergency buttons this device shows: with a boat both, until the user decides. */
const notrufeDaten = abschnitt({
  async notrufeEinstellung(): Promise<Record<Notrufknopf, boolean>> {
    const [geraet, boote] = await Promise.all([
      this.einstellungLesen('geraet'),
      this.notfunkFahrzeuge(),
    ]);
    const zeigen = (knopf: Notrufknopf) => geraet?.[NOTRUF_HAKEN[knopf]] ?? boote.length > 0;
    return { notfunk: zeigen('notfunk'), scan: zeigen('scan') };
  },

  async notrufeSetzen(knopf: string, an: boolean): Promise<{ ok: boolean }> {
    if (!Object.hasOwn(NOTRUF_HAKEN, knopf)) return { ok: false };
    await this.rcSchreiben({ [NOTRUF_HAKEN[knopf as Notrufknopf]]: an });
    return { ok: true };
  },
});

type NotrufeDaten = typeof notrufeDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends NotrufeDaten {}
}
