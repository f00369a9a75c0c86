import { h } from '../h.ts';

/** One thing to tick, for pages that read it themselves; the whole line is the target. */
export function kaestchen(text: string, angekreuzt: boolean, erklaerung?: string) {
  const eingabe = h('input', { type: 'checkbox', checked: angekreuzt });
  const worte = h('span', null, text, erklaerung && [' ', h('small', { text: erklaerung })]);
  return { eingabe, zeile: h('label', { class: 'wahl-zeile' }, eingabe, worte) };
}
