import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { WEG_DATEN } from '../../../kern/seiten/einstellungenSeite.ts';
import { h } from '../../../kern/seiten/h.ts';
import type { Krume } from '../../../kern/seiten/rahmen.ts';

export const UEBERSICHT = '#/einstellungen/sicherung';

/** The trail of the pages below „Sicherung“. */
export const WEG_SICHERUNG: readonly Krume[] = [...WEG_DATEN, ['Sicherung', UEBERSICHT]];

const UNVERAENDERT = 'Es wurde nichts verändert.';

/** A line that shows, while it holds a text, that long work goes on. */
export function arbeitszeile(): HTMLElement {
  return h('p', { class: 'arbeitet', role: 'status' });
}

/** One thing to agree to; the whole line is the target. */
export function kaestchen(text: string, angekreuzt: boolean) {
  const eingabe = h('input', { type: 'checkbox', checked: angekreuzt });
  return {
    eingabe,
    zeile: h('label', { class: 'wahl-zeile' }, eingabe, h('span', { text })),
  };
}

export function dateienAnzahl(n: number): string {
  return pluralisiert(n, 'Datei', 'Dateien');
}

/** Such as „3 Dateien, 1,5 MB“. */
export function dateienUmfang(n: number, bytes: number): string {
  return `${dateienAnzahl(n)}, ${Hilfen.groesse(bytes)}`;
}

/** Some messages end in a full stop, some in this very sentence, and some in neither. */
export function nichtGeklappt(ursache: unknown): string {
  const meldung = ursache instanceof Error ? ursache.message : '';
  const kern = meldung.replace(UNVERAENDERT, '').trim().replace(/\.$/, '');
  return `Das hat nicht geklappt: ${kern || 'unbekannter Fehler'}. ${UNVERAENDERT}`;
}
