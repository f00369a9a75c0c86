import { onTestFinished } from 'vitest';
import type { Plugins, Umgebung } from '../../kern/daten/huelle/plugins.ts';

/**
 * Puts the test into the Android shell until it ends. The application asks for each plugin only once,
 * so a file keeps one object for each and changes what its methods answer.
 */
export function inHuelle(plugins: Partial<Record<keyof Plugins, object>>): void {
  const DrovalinHuelle: Umgebung['DrovalinHuelle'] = {
    istNativ: () => true,
    plugin: (name) => plugins[name as keyof Plugins] ?? null,
  };
  Object.assign(globalThis, { DrovalinHuelle });
  onTestFinished(() => {
    Reflect.deleteProperty(globalThis, 'DrovalinHuelle');
  });
}
