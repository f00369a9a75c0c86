/*
 * Builds the button that stores a call that has been sent, and pairs it with the status line
 * handed in by the caller. A click writes the text through the data layer, and the line then tells
 * whether the logbook or the boat holds it, or that saving failed.
 */
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { frischePosition } from '../../../kern/seiten/geraet/position.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
import type { Funkboot } from '../../daten/notfunk/notfunk.ts';
import { uhr } from '../../regeln/mob/grundlage.ts';
import * as Notfunk from '../../regeln/notfunk/index.ts';

/** The button that keeps that a call went out, and the line that says where. */
export function gesendetTeile(
  { id, aktivitaetId }: Funkboot,
  angaben: () => Notfunk.Funkangaben,
  status: HTMLElement,
): Kind[] {
  const knopf = aktionsknopf('Gesendet – ins Logbuch', 'knopf', async () => {
    // One instant serves the text, the stored record and the message, so they agree even when
    // saving is slow or fails.
    const ms = jetztMs();
    const text = Notfunk.logbuchText(angaben(), ms);
    try {
      const { logbuch } = await daten().notfunkMerken(
        id,
        text,
        frischePosition(),
        ms,
        aktivitaetId,
      );
      const wo = logbuch ? 'Im Logbuch' : 'Beim Boot';
      status.textContent = `${wo} gespeichert: ${uhr(ms)} Uhr.`;
      knopf.disabled = true;
    } catch {
      status.textContent = `Das konnte nicht gespeichert werden. Notiere die Uhrzeit: ${uhr(ms)}`;
    }
  });
  return [knopf, status];
}
