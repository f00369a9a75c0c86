import type { EigenesPlugin } from './plugins.ts';

/** Calls a method of an own plugin. Never fails: what is missing or goes wrong gives null. */
export async function rufen(
  plugin: Partial<EigenesPlugin> | null,
  methode: string,
  angaben: object = {},
): Promise<Record<string, unknown> | null> {
  const ruf = plugin?.[methode];
  if (typeof ruf !== 'function') return null;
  try {
    return { ...(await ruf.call(plugin, angaben)) };
  } catch {
    return null;
  }
}
