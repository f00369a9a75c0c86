import { beschaeftigt } from '../ablauf/beschaeftigt.ts';
import { formularOffen } from '../ablauf/eingabe.ts';
import { entwuerfeOffen } from '../ablauf/entwurf.ts';
import { haeltImSpeicher, unbedingtNeuLaden } from '../ablauf/imSpeicher.ts';
import { h } from '../h.ts';
import { bauErsetzt } from '../teile.ts';

const FRAGE = 'Beim Neuladen geht verloren, was noch nicht gespeichert ist. Trotzdem neu laden?';

/**
 * Registers the offline worker once the page has loaded, and offers a reload when a newer one takes
 * charge. The first worker of all replaces none, and there is nothing to reload for; but the window of
 * that visit may stay open for weeks, and hears of the next one. A window that doesn't hold the whole
 * program yet reloads by itself, where that disturbs nobody.
 */
export function neueVersionAnbieten(dienste: ServiceWorkerContainer): void {
  let hatteVersion = dienste.controller !== null;
  dienste.addEventListener('controllerchange', () => {
    const erste = !hatteVersion;
    hatteVersion = true;
    if (erste) return;
    if (!bauErsetzt(etwasGetippt) && !beschaeftigt() && !etwasGetippt()) location.reload();
    else if (!document.querySelector('.neue-version')) document.body.append(hinweis());
  });
  const anmelden = () => {
    dienste.register('./sw.js', { updateViaCache: 'none' }).catch(() => {});
  };
  if (document.readyState === 'complete') anmelden();
  else addEventListener('load', anmelden, { once: true });
}

/** Stands outside the page root, so that no new page removes it. */
function hinweis(): HTMLElement {
  return h(
    'div',
    { class: 'update-hinweis neue-version', role: 'status' },
    h('span', { text: 'Eine neue Version von Drovalin ist bereit.' }),
    h('button', {
      type: 'button',
      class: 'knopf klein',
      text: 'Jetzt neu laden',
      onclick: () => {
        if (!(formularOffen() || etwasGetippt()) || confirm(FRAGE)) unbedingtNeuLaden();
      },
    }),
  );
}

/** On any page that its user can still come back to. */
function etwasGetippt(): boolean {
  return entwuerfeOffen() || haeltImSpeicher();
}
