/** A second touch this soon after the first and this near to it belongs to the first. */
const DOPPELT_MS = 350;
const NAH_PX = 40;

let letzter: { x: number; y: number; zeit: number; geschrieben: boolean } | null = null;
let verschluckt = false;

/**
 * Makes the second half of a double tap do nothing when the first half wrote. A button cannot guard
 * that alone: when the finger comes down again, another page with another button is there.
 */
export function doppeltippAbfangen(): void {
  addEventListener('pointerdown', beruehrt, true);
  for (const art of ['mousedown', 'click']) addEventListener(art, verschlucken, true);
  for (const art of ['keydown', 'wheel', 'pointercancel']) {
    addEventListener(art, vergessen, { capture: true, passive: true });
  }
}

/** The tap that is being handled writes something. */
export function tippSchreibt(): void {
  if (letzter) letzter.geschrieben = true;
}

/** For whoever listens to the touch itself, which is never swallowed. */
export function istZweiteHaelfte(): boolean {
  return verschluckt;
}

function beruehrt({ clientX: x, clientY: y, timeStamp: zeit }: PointerEvent): void {
  verschluckt =
    letzter?.geschrieben === true &&
    zeit - letzter.zeit < DOPPELT_MS &&
    Math.hypot(x - letzter.x, y - letzter.y) < NAH_PX;
  if (!verschluckt) letzter = { x, y, zeit, geschrieben: false };
}

function verschlucken(ereignis: Event): void {
  // The click that starts a download is the first tap's work, whenever it comes.
  if (!verschluckt || !ereignis.isTrusted) return;
  ereignis.preventDefault();
  ereignis.stopImmediatePropagation();
  if (ereignis.type === 'click') verschluckt = false;
}

function vergessen(): void {
  letzter = null;
  verschluckt = false;
}
