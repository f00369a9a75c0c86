import { nichtGespeichert } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { abgelaufenMelden } from '../bausteine.ts';

interface Absage {
  readonly abgelaufen?: boolean;
  readonly fehler: Readonly<Record<string, string>>;
}

export function statuszeile(text = ''): HTMLElement {
  return h('p', { class: 'hilfe', role: 'status', text });
}

/** The one sentence of a refusal, whichever field it is about. */
export function grund({ fehler }: Absage): string {
  return fehler['allgemein'] ?? Object.values(fehler)[0] ?? '';
}

/** Tells a refusal in its own line; an expired sign-in concerns the whole page. */
export async function absageZeigen(zeile: HTMLElement, absage: Absage): Promise<void> {
  if (absage.abgelaufen) return abgelaufenMelden(zeile, grund(absage));
  if (!zeile.isConnected) return nichtGespeichert(absage.fehler, 'Das hat nicht geklappt.');
  zeile.textContent = grund(absage);
}
