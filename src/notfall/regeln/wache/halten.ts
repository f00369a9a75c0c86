/**
 * A button that nobody presses by accident: a first tap arms it, and only a second one that is held
 * fires.
 */
export type Haltelage = 'ruhe' | 'scharf' | 'halten';

/**
 * Only the two timer functions that are used, so a test can hand in a clock of its own.
 */
interface Uhr {
  setTimeout(tun: () => void, ms: number): unknown;
  clearTimeout(timer: never): void;
}

export const SCHARF_MS = 3000;
export const HALTE_MS = 5000;

export function halteSteuerung(
  zeigen: (lage: Haltelage) => void,
  ausloesen: () => void,
  uhr: Uhr = globalThis as unknown as Uhr,
) {
  let lage: Haltelage = 'ruhe';
  // True from press to release, so a repeated press or a stray release changes nothing.
  let gedrueckt = false;
  let timer: unknown = null;
  return {
    lage: () => lage,
    druecken(): void {
      if (gedrueckt) return;
      gedrueckt = true;
      if (lage !== 'scharf') return;
      wechseln('halten', HALTE_MS, () => {
        // Cleared before firing, or the release that follows would find `ruhe` and arm the button
        // again.
        gedrueckt = false;
        wechseln('ruhe');
        ausloesen();
      });
    },
    loslassen(): void {
      if (!gedrueckt) return;
      gedrueckt = false;
      if (lage === 'ruhe') wechseln('scharf', SCHARF_MS, () => wechseln('ruhe'));
      else if (lage === 'halten') wechseln('ruhe');
    },
    abbrechen(): void {
      gedrueckt = false;
      wechseln('ruhe');
    },
  };

  function wechseln(neu: Haltelage, ms = 0, danach?: () => void): void {
    // One timer serves both waits: a press that begins the hold also drops the 3 s after which the
    // button would disarm.
    uhr.clearTimeout(timer as never);
    timer = danach ? uhr.setTimeout(danach, ms) : null;
    if (neu === lage) return;
    lage = neu;
    zeigen(neu);
  }
}
