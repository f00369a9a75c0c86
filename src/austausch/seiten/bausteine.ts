// What the pages of backups, tables and hand-overs are made of.

import { istQuotaFehler, KEIN_PLATZ, meldungVon } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { pluralisiert } from '../../kern/regeln/hilfen/zahlen.ts';
import { absatz, knopfreihe, vorweg, warnkarte } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { kurzMeldung } from '../../kern/seiten/kurzMeldung.ts';

export const UNVERAENDERT = 'Es wurde nichts verändert.';

/** A line that shows, while it holds a text, that long work goes on. */
export function arbeitszeile(): HTMLElement {
  return h('p', { class: 'arbeitet', role: 'status' });
}

/** Whoever left the page while it worked must not believe that it succeeded. */
export function fehlerMelden(zeile: HTMLElement, meldung: string): void {
  if (zeile.isConnected) zeile.textContent = meldung;
  else kurzMeldung(meldung);
}

/** The button that sets long work going, with what is said about it above and the way back below. */
export function ausloeser(meldungen: Kind, knopf: HTMLElement, zurueck?: HTMLElement): HTMLElement {
  return h(
    'div',
    { class: 'ausloeser' },
    meldungen,
    vorweg(knopfreihe(knopf)),
    knopfreihe(zurueck),
  );
}

/** What long work came to. Its heading takes the focus, to be read out. */
export function ergebnisblock(titel: string, ...inhalt: Kind[]): HTMLElement {
  return h('section', { class: 'block' }, h('h2', { tabindex: -1, text: titel }), inhalt);
}

export function dateienAnzahl(n: number): string {
  return pluralisiert(n, 'Datei', 'Dateien');
}

/** Such as „3 Dateien, 1,5 MB“. */
export function dateienUmfang(n: number, bytes: number): string {
  return `${dateienAnzahl(n)}, ${Hilfen.groesse(bytes)}`;
}

/** Another device of the user has them. Whoever relies on the finished file would never get them back. */
export function fehlendeDateien(
  { ohneInhalt }: { readonly ohneInhalt: number },
  ergebnis: string,
): Kind {
  if (ohneInhalt === 0) return null;
  const fehlen = pluralisiert(
    ohneInhalt,
    'Datei fehlt, denn sie liegt',
    'Dateien fehlen, denn sie liegen',
  );
  return warnkarte(
    'warnung',
    null,
    absatz(
      `${fehlen} nicht auf diesem Gerät. Tippe unter Einstellungen › Deine Daten › Konto auf „Jetzt abgleichen“ und erstelle ${ergebnis} danach neu, oder erstelle sie auf dem Gerät, auf dem du die Dateien hinzugefügt hast.`,
    ),
  );
}

/**
 * What failed, and what that left behind. Some messages end in a full stop, some in this very
 * sentence, and some in neither.
 */
export function nichtGeklappt(ursache: unknown, stand = UNVERAENDERT): string {
  const meldung = istQuotaFehler(ursache) ? KEIN_PLATZ : meldungVon(ursache);
  const kern = meldung.replace(UNVERAENDERT, '').trim().replace(/\.$/, '');
  return `Das hat nicht geklappt: ${kern || 'unbekannter Fehler'}. ${stand}`.trim();
}
