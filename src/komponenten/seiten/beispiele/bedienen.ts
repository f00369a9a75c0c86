import { expect } from 'vitest';
import { finde, knopf, oeffnen } from '../../../anwendung/beispiele/seiten.ts';
import { zeige } from '../../../kern/seiten/zyklus.ts';

/** Types or chooses, and leaves the control. */
export function setze(selektor: string, wert: string): void {
  const steuerung = finde(selektor);
  steuerung.value = wert;
  for (const art of ['input', 'change']) steuerung.dispatchEvent(new Event(art, { bubbles: true }));
}

/** Taps a button that leads to another address, and waits for the page there. */
export async function weiterMit(text: string): Promise<void> {
  const bisher = location.hash;
  knopf(text).click();
  await expect.poll(() => location.hash).not.toBe(bisher);
  await zeige();
}

export async function folge(text: string): Promise<void> {
  const verweis = [...document.querySelectorAll('a')].find((a) => a.textContent === text);
  if (!verweis) throw new Error(`no link „${text}“`);
  await oeffnen(verweis.getAttribute('href') ?? '');
}
