import { rufen } from './eigene.ts';
import type { Pluginsuche } from './plugins.ts';

export interface Stromstand {
  /** On the charger. */
  readonly angesteckt: boolean;
  readonly prozent: number | null;
}

/** Charging state, the waking processor and what Android's battery saving allows the app. */
export function strom(einmal: Pluginsuche, jedesMal: Pluginsuche) {
  return {
    async strom(): Promise<Stromstand | null> {
      const antwort = await rufen(einmal('Strom'), 'status');
      if (typeof antwort?.angesteckt !== 'boolean') return null;
      const { angesteckt, prozent } = antwort;
      return { angesteckt, prozent: typeof prozent === 'number' ? prozent : null };
    },

    /** Keeps the processor awake, or lets it sleep again. */
    async wachHalten(an: boolean): Promise<boolean> {
      return (await rufen(jedesMal('Strom'), 'wachHalten', { an })) !== null;
    },

    async akkuEingeschraenkt(): Promise<boolean | null> {
      const antwort = await rufen(jedesMal('Strom'), 'akku');
      return typeof antwort?.eingeschraenkt === 'boolean' ? antwort.eingeschraenkt : null;
    },

    /** Opens the battery settings of the app. */
    async akkuEinstellungen(): Promise<boolean> {
      return (await rufen(jedesMal('Strom'), 'akkuEinstellungen')) !== null;
    },
  };
}
