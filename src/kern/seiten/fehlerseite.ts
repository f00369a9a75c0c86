import { h } from './h.ts';
import { kopf } from './rahmen.ts';
import { wurzel } from './zustand.ts';

/** What the user sees when something failed. Needs no data, so that a failed start can show it. */
export function fehlerSeite(fehler?: unknown): void {
  wurzel().replaceChildren(
    kopf(),
    h(
      'main',
      { class: 'inhalt fehlerseite' },
      h('h1', { text: 'Das hat nicht geklappt' }),
      h('p', { text: meldungVon(fehler) || 'Es ist ein unbekannter Fehler aufgetreten.' }),
      h('p', null, h('a', { class: 'knopf', href: '#/auswahl', text: 'Zum Hauptmenü' })),
    ),
  );
}

function meldungVon(fehler: unknown): string {
  if (typeof fehler !== 'object' || fehler === null || !('message' in fehler)) return '';
  return String(fehler.message ?? '');
}
