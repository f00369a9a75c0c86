/**
 * A read that runs one at a time. Those who ask before it has begun share it; a running one may be
 * too old for them.
 */
export function gemeinsam<E>(lesen: () => Promise<E>): () => Promise<E> {
  let laufend: Promise<unknown> = Promise.resolve();
  let wartend: Promise<E> | null = null;
  return () => {
    wartend ??= laufend.then(() => {
      wartend = null;
      return lesen();
    });
    laufend = wartend.catch(() => {});
    return wartend;
  };
}
