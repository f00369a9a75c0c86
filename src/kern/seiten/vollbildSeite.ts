import { istSuchseite, notfunkKnopf } from './notfunk.ts';
import { teileVon } from './wegweiser.ts';
import { wurzel } from './zustand.ts';

/** A page without header and footer. The distress radio floats at its edge, unless it has its own. */
export function vollbildSeite(titel: string, inhalt: HTMLElement): void {
  document.title = `${titel} – Drovalin`;
  const eigener = istSuchseite(teileVon(location.hash)) || inhalt.querySelector('.cockpit-kopf');
  const notfunk = eigener ? null : notfunkKnopf('notfunk-knopf schwebend');
  wurzel().replaceChildren(inhalt, ...(notfunk ? [notfunk] : []));
  scrollTo(0, 0);
}
