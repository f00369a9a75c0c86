import { knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import type { Lesestand, Sitzung } from '../sitzung.ts';

/** Tells how far the photos are, with a button for one that could not be read. */
export function lesezeile(
  { lesestand }: Sitzung,
  nochEinmal: (misslungen: NonNullable<Lesestand['misslungen']>) => void,
): HTMLElement[] {
  const zeile = h('p', { class: 'lesestand', role: 'status' });
  const darunter = h('div');
  lesestand.auffrischen = () => {
    const { text, misslungen } = lesestand;
    zeile.textContent = text;
    const knopf =
      misslungen &&
      h('button', {
        type: 'button',
        class: 'knopf leise',
        text: misslungen.nurGeraet ? 'Stattdessen auf dem Gerät lesen' : 'Noch einmal lesen',
        onclick: () => nochEinmal(misslungen),
      });
    darunter.replaceChildren(knopfreihe(knopf) ?? '');
  };
  lesestand.auffrischen();
  return [zeile, darunter];
}

/** Says it on the page of the capture, now or when somebody comes back to it. */
export function sagen({ lesestand }: Sitzung, text: string): void {
  lesestand.text = text;
  lesestand.auffrischen();
}
