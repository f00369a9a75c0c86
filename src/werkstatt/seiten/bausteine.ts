/*
 * Marks elements with an urgency, as a class for the level and a data attribute for its display
 * state.
 */
import { type Chipzustand, chip } from '../../kern/seiten/bloecke.ts';
import type { Faelligkeit } from '../regeln/fristen.ts';

/** Deadlines and cases tell their urgency in the same four ways. */
export const ZUSTAND: Readonly<Record<Faelligkeit, Chipzustand>> = {
  ueberfaellig: 'gefahr',
  bald: 'warnung',
  unbekannt: 'neutral',
  ok: 'gut',
};

/**
 * Changes the given element and returns it: 'bald' adds the class `status-bald` and sets
 * `data-zustand` to 'warnung'.
 */
export function mitStatus(element: HTMLElement, status: Faelligkeit): HTMLElement {
  element.classList.add(`status-${status}`);
  element.dataset['zustand'] = ZUSTAND[status];
  return element;
}

export function statusChip(text: string, status: Faelligkeit): HTMLElement {
  return mitStatus(chip(text), status);
}
