/** The members by the key that each one gives, in their order. */
export function gruppiere<T, K>(liste: Iterable<T>, schluessel: (glied: T) => K): Map<K, T[]> {
  const gruppen = new Map<K, T[]>();
  for (const glied of liste) {
    const key = schluessel(glied);
    const gruppe = gruppen.get(key);
    if (gruppe) gruppe.push(glied);
    else gruppen.set(key, [glied]);
  }
  return gruppen;
}

export function einzige<T>(liste: readonly T[]): T | undefined {
  return liste.length === 1 ? liste[0] : undefined;
}
