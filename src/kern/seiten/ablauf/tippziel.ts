const TASTEN = 'a[href], button, summary, label';
const NAH_PX = 10;
/** A touch that is no tap by then is a hand that rests. */
const TIPP_MS = 1500;

let gedrueckt: { taste: HTMLElement; lage: DOMRect; x: number; y: number } | null = null;

/**
 * Gives a tap to the button that the finger came down on. When an answer comes late, the page grows
 * above it, and the finger goes up from another one.
 */
export function tippzielHalten(): void {
  addEventListener('pointerdown', merken, true);
  for (const art of ['keydown', 'pointercancel']) addEventListener(art, vergessen, true);
  addEventListener('click', zustellen, true);
}

/** Ends when no tap is under way: a page that is built anew between touch and release loses it. */
export async function tippAbwarten(): Promise<void> {
  if (!gedrueckt) return;
  await new Promise<void>((weiter) => {
    setTimeout(weiter, TIPP_MS);
    // Only after the button has done its work.
    const danach = () => setTimeout(weiter);
    for (const art of ['click', 'pointercancel']) {
      addEventListener(art, danach, { capture: true, once: true });
    }
  });
}

function merken({ target, clientX: x, clientY: y }: PointerEvent): void {
  const taste = target instanceof Element ? target.closest<HTMLElement>(TASTEN) : null;
  gedrueckt = taste && { taste, lage: taste.getBoundingClientRect(), x, y };
}

function vergessen(): void {
  gedrueckt = null;
}

function zustellen(klick: MouseEvent): void {
  const druck = gedrueckt;
  vergessen();
  if (!druck || !klick.isTrusted || druck.taste.contains(klick.target as Node)) return;
  const { taste, lage, x, y } = druck;
  // Whoever draws the finger off a button wants no tap.
  const gezogen = Math.hypot(klick.clientX - x, klick.clientY - y) > NAH_PX;
  const { left, top } = taste.getBoundingClientRect();
  if (gezogen || !taste.isConnected || (left === lage.left && top === lage.top)) return;
  klick.preventDefault();
  klick.stopImmediatePropagation();
  taste.click();
}
