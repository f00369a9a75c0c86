import { rufen } from './eigene.ts';
import type { Pluginsuche } from './plugins.ts';

/** The shell's own watch service, which keeps a watch running without the pages. */
export function waechter(suche: Pluginsuche) {
  const plugin = () => {
    const gefunden = suche('Waechter');
    return gefunden?.starten ? gefunden : null;
  };

  return {
    da: (): boolean => plugin() !== null,

    async starten(wache: object): Promise<boolean> {
      return (await rufen(plugin(), 'starten', { wache })) !== null;
    },

    /** The service's current state as it tells it. */
    async stand(): Promise<Record<string, unknown> | null> {
      const stand = (await rufen(plugin(), 'stand'))?.stand;
      return typeof stand === 'object' ? (stand as Record<string, unknown> | null) : null;
    },

    quittieren: () => rufen(plugin(), 'quittieren'),
    beenden: () => rufen(plugin(), 'beenden'),
  };
}
