/**
 * Waits for work at most `ms` milliseconds: its result, or nothing when it fails or the time runs
 * out first. The work itself runs on. Page builders wait for the network only through this.
 */
export function mitZeitgrenze<T>(arbeit: Promise<T>, ms: number): Promise<T | undefined> {
  return new Promise((fertig) => {
    const uhr = setTimeout(() => fertig(undefined), ms);
    arbeit
      .then(fertig, () => fertig(undefined))
      .finally(() => {
        clearTimeout(uhr);
      });
  });
}
