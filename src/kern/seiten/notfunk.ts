import { h } from './h.ts';
import { teileVon } from './wegweiser.ts';

/** Whether this device shows the two emergency buttons. One pair, refreshed before every page. */
const zeigen = { notfunk: false, scan: false };

/** A failing read leaves the buttons as they were. */
export async function notfunkPruefen(lesen: () => Promise<typeof zeigen>): Promise<void> {
  const neue = await lesen().catch(() => null);
  if (neue) Object.assign(zeigen, neue);
}

/** The search for a person over board fills the screen, and has a distress call of its own. */
export function istSuchseite([art, , bereich, seite]: readonly string[]): boolean {
  return art === 'aktivitaet' && bereich === 'cockpit' && seite === 'mob';
}

const NOTSEITEN = ['notruf', 'notfunk', 'scan', 'wiederfinden'];

/** Whoever calls for help or looks for it here must not have the page rebuilt under his eyes. */
export function istNotseite(teile: readonly string[]): boolean {
  return istSuchseite(teile) || NOTSEITEN.includes(teile[0] ?? '');
}

/**
 * The link to the distress radio page, which works without a network. On the pages of a trip it names
 * that trip. Like the next it stands on the start page, which can't ask yet whether a page is there.
 */
export function notfunkKnopf(klasse: string): HTMLElement | null {
  const [art, id] = teileVon(location.hash);
  if (!zeigen.notfunk || art === 'notfunk') return null;
  const href = art === 'aktivitaet' && id ? `#/notfunk/${id}` : '#/notfunk';
  return h('a', { class: klasse, href, text: 'Notfunk' });
}

/** The large button to the page that reads an emergency QR code. */
export function scanKnopf(): HTMLElement | null {
  if (!zeigen.scan) return null;
  return h('a', { class: 'scan-knopf', href: '#/scan', text: 'Notruf-Code scannen' });
}
